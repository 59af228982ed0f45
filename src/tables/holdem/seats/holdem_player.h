#pragma once
#include "engine/ui/describable.h"
#include "tables/holdem/seats/holdem_card.h"

namespace client {

class Avatar;
class FrameView;
class HoldemChip;
class HoldemSpeechBubble;
class Members;
class SpriteSetter;
enum class GENDERTYPE : int32_t;

// One seat: its player, his chips, bet and cards, and what he did last.
class HoldemPlayer : public Component, public Describable {
  COMPONENT(HoldemPlayer, Component)
 public:
  // --- the player
  Ref<SceneObject> LossMoneyLimit, WaitingGameImage;
  Ref<Image> ImgRoomOnwer;
  Ref<Avatar> ImgProfile;
  Ref<Members> ImgMembers;
  Ref<client::FrameView> FrameView;
  Ref<Text> TxtNickName, TxtMyChip;
  Ref<Animator> AniPlayer, AniReserveLeave;
  Ref<HoldemSpeechBubble> Chat;
  std::vector<Ref<SceneObject>> EmoticonArr;  // by emoji type, from 1
  // --- his turn and his bet
  Ref<Animator> AniGauge, AniGaugeFX, AniTurnArrow;
  Ref<Animator> AniBettingCall;      // the label of his last action
  Ref<Animator> AniBettingChipText;  // its parent is the anchor of the bet plate
  Ref<Text> TxtBetChip;              // its parent is the bet plate
  Ref<SceneObject> RectTextBetBG, MyBetChipRoot;
  Ref<Animator> AniFullBetBackFx, AniFullBetFrontFx, AniAllinBetFx;
  // --- his cards and his win
  Ref<SceneObject> CardRoot;
  Ref<HoldemCard> Card1, Card2;
  Ref<Animator> AniCardJokbo;
  Ref<Text> TxtJokboConfirm, TxtJokbo;
  Ref<Animator> AniWinFx;
  Ref<Text> TxtWinChip1, TxtWinChip2;
  Ref<SpriteSetter> SprSetterUnit1, SprSetterUnit2;
  Ref<SceneObject> GetWinChipTrans;

  int UISeatNum = 0;      // on screen, from 1
  int ServerSeatNum = 0;  // from 0
  Held<Holdem::PlayerInfo> PlayerInfo;
  Held<Holdem::HandCardsInfo> CardsInfo;  // none between hands
  bool IsSit = false;
  bool IsReserveLeave = false;
  GENDERTYPE AvataGender{};
  int64_t MainWinChip = 0, SideWinChip = 0;
  int64_t MyPotBetChip = 0;
  std::vector<Ref<HoldemChip>> ChipList;
  std::vector<int> JokboCardList;  // the cards that make his hand

  virtual bool IsMine() const { return false; }
  bool Holds(std::string_view id) const { return PlayerInfo && PlayerInfo->playerId == id; }
  bool IsJoinPlay() const { return PlayerInfo && PlayerInfo->isJoinPlay; }
  bool IsFold() const { return PlayerInfo && PlayerInfo->isFold; }
  bool IsInHand() const { return IsJoinPlay() && !IsFold(); }
  int MembersGrade() const { return PlayerInfo ? PlayerInfo->members_grade : 0; }
  std::array<Ref<HoldemCard>, 2> Cards() const { return {Card1, Card2}; }

  // --- seating
  virtual void InitSetting(int uiSeatNum);
  virtual void SetPlayer(const Holdem::PlayerInfo& info);
  virtual void SetPlayerInfo(const Holdem::PlayerInfo& info);
  virtual void SetFrame(std::string pid, int itemID);
  virtual void LeaveRoom() {}
  virtual void ReserveLeaveRoom(bool /*isReserve*/) {}
  void NoteLeaveReservation();  // without the badge while the loss-limit mark has its place
  void SetMyChip();
  void SetMembers(int members_grade);
  void SetLossMoneyLimit(bool isLossMoneyLimit);
  void ShowEmoticonChat(TEMOJI_TYPE type);
  void OnCliCkProfile();

  // --- a hand
  void SetCardInfo(const Holdem::HandCardsInfo& cardsInfo);
  virtual void MoveCardFreeFlop(bool /*isFirstCard*/, Vec3 /*position*/) {}
  void StartTurn();
  void SetTurnTimeLeft(double seconds);
  void HoldemBettingResult_Ntf(const Holdem::HoldemBettingResult_Ntf& m);
  virtual void ShowBettingCall(TBET_BUTTONTYPE buttonType);
  void OffBettingCall();  // a fold or an all-in stays
  void SetBettigChip(int64_t bettingChips, TBET_BUTTONTYPE btnType);
  void ClearChip();
  virtual void FoldCard();
  virtual void ShowMyCard(const Holdem::HandCardsInfo& /*info*/, bool /*isShowPacket*/) {}
  virtual void ShowWinFx(int64_t winChip, bool isMultiWin);
  virtual void Clear();

  void Describe(Description& out) override;

 protected:
  void SetPortrait();
  void PlayActionLabel(std::string_view statePrefix, TBET_BUTTONTYPE buttonType);
  Ref<HoldemCard> DealCard(bool isFirstCard, Vec3 to);
  // A single winner's amount is shown by the table's effect for big hands.
  bool HasBigHandEffect(bool isMultiWin) const;
  virtual std::string NameInWords() const;
  virtual std::string HandInWords() const;

 private:
  void AlignBetPlate(float side, float distance);
  void ShowBetEffects(TBET_BUTTONTYPE btnType);
  Routine CorTurnSound();
  std::string StateInWords() const;

  TBET_BUTTONTYPE lastAction_{};
};

}  // namespace client
