#pragma once
#include "slots/framework/keno/keno.h"
#include "slots/machines/common/keno/ball_pot.h"
#include "slots/machines/common/keno/panels.h"
#include "slots/machines/common/keno/rolling_message.h"

namespace slots {

// A ball of the win popup that plays the look that it shows.
class PlayingWinPopupBall : public KenoWinPopupBall {
  COMPONENT(PlayingWinPopupBall, KenoWinPopupBall)
 public:
  static constexpr std::string_view TRIGGER_PLAY = "Play";
  void Play() override;
};

// What 1058, 1059 and 1060 have in common: the layout of the extras, the side panel, the banner
// and the choice of how a win is shown.
class KenoMachine : public Keno {
  COMPONENT(KenoMachine, Keno)
 public:
  static constexpr int EXTRA_INDEX_RESULT = 13, EXTRA_COUNT_RESULT = 20;  // in the order drawn
  static constexpr int EXTRA_INDEX_HIT_COUNT = 33, EXTRA_INDEX_MULTI_VALUE = 35;
  static constexpr int EXTRA_INDEX_HOT = 36, EXTRA_COUNT_HOT = 10;
  static constexpr int EXTRA_INDEX_COLD = 46, EXTRA_COUNT_COLD = 10;
  static constexpr int EXTRA_INDEX_SUPER = 56, EXTRA_COUNT_SUPER = 10;

  Ref<KenoSidePanel> kenoUI;
  Ref<RollingMessage> rollingMsg;
  float resultOpenTime = 0;  // after each drawn number

  Routine EnterState() override;
  Routine IdleState() override;
  Routine HitNormalState() override;
  void DispatchChangeTotalBet(int64_t totalBet) override;
  void DispatchErase() override;
  void DispatchQuickPick() override;

  // --- the board's events
  virtual void OnSpinStateToUserInput(bool locked) { DispatchEnableSpinButton(!locked); }
  virtual void SetHitCount(int count);
  void SetMarkCount(int count);
  virtual void ShowHitBar(int count);
  void HideHitBar() { kenoUI->HideHitBar(); }

 protected:
  virtual int Multiple() const;  // below 2: none
  virtual bool IsSpecialHit(int number) const = 0;
  virtual Balls MakeWinBalls();  // one for each hit
  virtual Routine AfterJackpot() { co_return; }

  KenoHotCold::Numbers NumbersAt(int first, int count) const;  // none unless all are there
  // Opens the win popup, and counts the total up along with it.
  Routine ShowWinPopup(WinType winType, Balls balls, int64_t winCoins, int64_t totalWinCoins);
};

// 1058 and 1059: the numbers fall into a pot, and the last ones land on their cells first.
class KenoPotMachine : public KenoMachine {
  COMPONENT(KenoPotMachine, KenoMachine)
 public:
  Ref<KenoBallPot> kenoBallPot;
  Ref<SceneObject> targetBallPos;                     // the height from which a special ball falls
  float spinEndWaitTime = 0, spinEndHitWaitTime = 0;  // after the draw: without and with a multiple
  float hitWaitTime = 0;
  Ref<SoundPlayer> normalMatchSound, userPickSound, serverPickSound;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  void UpdateJackpotCoins() override;
  using Base::StartSpin;
  void StartSpin() override;

  void OnNormalBlockMatch();
  virtual void OnUserPickBlock();
  void OnServerPickBlock();

 protected:
  virtual int SpecialBallCount() const { return 1; }
  virtual void BeforeBall() {}
  bool IsSpecialHit(int number) const override { return kenoBallPot->IsLastHitBall(number); }
  bool SpecialBallWins() const;  // logs if not
};

}  // namespace slots
