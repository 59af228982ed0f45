#pragma once
#include "app/base/singleton.h"
#include "engine/animation/tween.h"
#include "engine/ui/pointer.h"
#include "tables/taisai/board/betting_point.h"

namespace client {
class ObjectPool;
}

namespace client::taisai {

class TaisaiChipResult;
class TaisaiPlayer;

enum class MyBettingState : int32_t {
  NoBetAndNoRebet,
  NoBetAndRebet,
  Betting,
  BettingComplete,
  BettingTimeEnd
};

// The betting board: its spots, the chip selector, the clock and the buttons. It sends the player's
// requests, and changes when the server has answered.
class TaisaiBettingManager : public MonoSingleton<TaisaiBettingManager>, public Describable {
  COMPONENT(TaisaiBettingManager, MonoSingleton<TaisaiBettingManager>)
 public:
  using Results = std::map<TBET_TYPE, BetPointResult>;

  Ref<TaisaiBettingRow1> Row1;
  Ref<TaisaiBettingRow2> Row2;
  Ref<TaisaiBettingRow3> Row3;
  Ref<TaisaiBettingRow4> Row4;
  std::vector<Ref<Sprite>> NumSpriteWhiteArr;  // the numbers from 1 on
  // The faces 1 to 6 and "any triple": at rest, won, and with the player's bet.
  std::vector<Ref<Sprite>> DiceSpriteArr, DiceSpriteWhiteArr, DiceSpriteBetArr;
  Ref<Text> TxtBettingTimer, TxtMyTotalBetChip, TxtMyTotalBetTitle;
  Ref<Image> ImgResetTip;
  Ref<Text> TxtResetTip;
  Ref<Text> TxtTotalRebetChip;  // its parent is the rebet panel
  Ref<Animator> AniTimer;
  std::vector<Ref<TaisaiSelectChip>> SelectChipArr;
  Ref<Image> ImgSelectChipBorder;
  Ref<TaisaiChipPool> ChipPool;
  Ref<ObjectPool> BetMoneyTextPool;
  Ref<SceneObject> BetTypeChipRoot;  // shares the coordinates of the spots
  Ref<ObjectPool> DoubleLuckyIconPool;
  Ref<SceneObject> ResetDisableBtn, RebetBtn, RebetDisableBtn, BetCompleteBtn, BetCompleteCancelBtn;
  Ref<SceneObject> BlackOutRoot;  // the dark cover's parent during the result
  Ref<TaisaiChipResult> ChipResult;
  Ref<SceneObject> SelectChipRoot, MaxWinEffect;
  float PressBtnTime = 1;  // holding the reset button so long takes back all bets

  std::vector<Ref<TaisaiBettingPoint>> BetPointList;
  Results ResultChipDic;  // the winning spots, while the result is shown
  ChipUnits ChipUnitArr{};
  Ref<TaisaiSelectChip> CurSelectChip;
  Ref<TaisaiBettingPoint> HotPlace;  // the spot with the highest stakes
  Kavrin::Taisai::ChannelConfig ChannelConfig;
  float CurBetTime = 0;  // seconds left; counts down by itself
  int CurRound = 0;
  int64_t TotalMyBetChip = 0;
  bool IsShowOnlyMyChip = false;
  bool IsReserveShowOnlyMyChip = false;  // for the next round
  bool IsMaxWin = false;
  MyBettingState MyBetState{};

  void Init();
  void InitChipUnit();
  void Clear();
  Ref<TaisaiBettingPoint> GetBettingPoint(TBET_TYPE type) const;
  Ref<TaisaiChip> AllocChip() { return ChipPool->AllocChip(); }
  void DeallocChip(Ref<TaisaiChip> chip) { ChipPool->DeallocChip(chip); }
  void SortChip();
  void AllResetMyBetting();
  void ReturnBettetPoint();  // darkens the table for the dice
  void PlaySFX(SND snd);     // unless it is still playing

  // --- the player
  void SetMyTotalBettingChip(int64_t chip);
  void SetMyBettingState(MyBettingState state);
  bool IsMaxBetChip() const;
  void SetSelectChip(Ref<TaisaiSelectChip> chip);
  void CheckDisableSelectChip();
  void ActiveSelectChips(bool isActive);

  // --- the betting time
  bool IsBettingTime() const { return CurBetTime > 0; }
  void ShowPlaceYourBets();
  Routine CorBettingTime();
  void SyncTimerDial();  // with CurBetTime
  void CheckHotPlace();
  void SetHotPlace(bool isOn);
  void SetDoubleMark(const TaisaiDoubleBonus_Ntf& m);
  void SetJackPotMark(const TaisaiJackPot_Ntf& m);

  // --- buttons and requests
  void OnClickDown() { SetPressing(true); }
  void OnClickUp() { SetPressing(false); }
  void OnExit() { SetPressing(false); }
  void OnlickReset();
  void OnPressAllReset();
  Routine OnlickReBetting();
  void OnClickBettingComplete();
  void OnClickBettingCompleteCancel();
  void Request_TSBettingReset(bool isAllRest);
  void Request_TSBettingReBetting();
  void Request_TSBettingComplete();
  void Request_TSBettingCompleteCancel();

  // --- the result: board_result.cpp
  Routine CorShowGameResult(Msg<TaisaiGameResult_Ntf> m, std::vector<Ref<TaisaiPlayer>> playerList);
  Routine ShowResultChip(Results winResultDic, bool isChipShow);
  void ShowMaxWin();

  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  void InitSpots();
  void InitChannel();
  void SetPressing(bool isPressing);
  void ShowResetTip(float imageAlpha, int textAlpha);
  void StopTicking();
  Routine CorPlaceYourBets();
  Routine CorResetTip();
  void CollectResults(const TaisaiGameResult_Ntf& m, const TaisaiPlayer& firstSeat);

  std::map<SND, Ref<AudioSource>> PlaySFXDic;
  bool IsOnHotPlace = false;
  bool IsPressing = false;
  float CurPressTime = 0;
  RoutineHandle resetTip_;
  Tween resetTipFade_;
  Ref<AudioSource> ticking_;
};

inline TaisaiBettingManager& Board() { return TaisaiBettingManager::Instance(); }

// Beside the reset button: tells the board while a finger is on it.
class TaisaiResetHold : public Component,
                        public PointerDownHandler,
                        public PointerUpHandler,
                        public PointerExitHandler {
  COMPONENT(TaisaiResetHold, Component)
 public:
  void OnPointerDown(PointerEvent&) override { Board().OnClickDown(); }
  void OnPointerUp(PointerEvent&) override { Board().OnClickUp(); }
  void OnPointerExit(PointerEvent&) override { Board().OnExit(); }
};

}  // namespace client::taisai
