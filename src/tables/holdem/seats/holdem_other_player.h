#pragma once
#include "tables/holdem/seats/holdem_player.h"

namespace client {

// The seat of another player, made from the template "HD_Other_Player".
class HoldemOtherPlayer : public HoldemPlayer {
  COMPONENT(HoldemOtherPlayer, HoldemPlayer)
 public:
  Ref<SceneObject> TransScaleRoot;
  Ref<Text> TxtName;
  Ref<SceneObject> LeftCardRoot, RightCardRoot, DefaultCardRoot;
  std::vector<Ref<Image>> ImgFoldDimArr;
  bool IsOpenMyCard = false;  // in this hand

  void InitSetting(int uiSeatNum) override;
  void SetPlayer(const Holdem::PlayerInfo& info) override;
  void LeaveRoom() override;
  void ReserveLeaveRoom(bool isReserve) override;
  void MoveCardFreeFlop(bool isFirstCard, Vec3 position) override;
  void ShowBettingCall(TBET_BUTTONTYPE buttonType) override;
  void FoldCard() override;
  void ShowMyCard(const Holdem::HandCardsInfo& info, bool isShowPacket) override;
  void ShowWinFx(int64_t winChip, bool isMultiWin) override;
  void Clear() override;

 private:
  bool IsOnLeft() const;
  int AnimationSeat() const;  // the number in the names of its deal and fold poses; 0: none
  void Undim();

  RoutineHandle CorDimColor;
};

}  // namespace client
