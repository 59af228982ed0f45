#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/keno/keno_board.h"
#include "slots/framework/keno/keno_ui.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

// Base of the keno machines: the player marks numbers on a board in place of reels. New marks are
// told to the server before the spin. Machines read the drawn numbers from the extras, put them on
// the board, and show the wins with the routines below; they override HitNormalState for that.
class Keno : public SlotMachine {
  COMPONENT(Keno, SlotMachine)
 public:
  using WinType = KenoWinPopup::WinType;
  using Balls = std::vector<Ref<KenoWinPopupBall>>;
  static constexpr int POPUP_BALL_COUNT = 10;

  Keno();

  Event<> OnErase, OnQuickPick;

  // Where the extras of "enter" have the marks of the last visit.
  int userInputStartIndex = 0, userInputCount = 0;
  Ref<slots::KenoManager> kenoManager;
  Ref<KenoWinPopupBall> popupBallRef;  // the original of the balls in the win popup
  Ref<SceneObject> popupBallRoots;     // where idle ones are

  // --- run-time state
  Ref<KenoBottomUI> KenoUI;
  bool IsPickWaiting = false;  // the server has not answered to the marks
  GameObjectPool<KenoWinPopupBall> popupBallOP;
  std::vector<int> userInputList;  // the marks of the last spin

  void SetKenoDimd(bool on) { kenoManager->OnDimd(on); }
  void SpecialResponse(const SpecialData& specialData);
  void StartSpin(bool isPaid);  // from KenoPickState; free spins begin as those of other machines

  virtual void DispatchErase() { OnErase(); }
  virtual void DispatchQuickPick() { OnQuickPick(); }
  virtual Routine KenoPickState();

  // --- wins. The original amounts are those before the multiplier, which is shown in between.
  using SlotMachine::HitJackpot;
  using SlotMachine::HitNormal;
  virtual Routine HitNormal(WinGrade winGrade, int64_t winCoinsOriginal, int64_t winCoins,
                            int64_t totalWinCoinsOriginal, int64_t totalWinCoins, int64_t multiple);
  virtual Routine HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal,
                            int64_t winCoins, int64_t totalWinCoinsOriginal, int64_t totalWinCoins,
                            int64_t multiple);  // in a popup
  virtual Routine HitJackpot(WinType winType, Balls ballRefs, int64_t winCoins,
                             int64_t totalWinCoins);
  virtual Routine OpenMultiplierPopup(int64_t multiple);
  virtual void HitKenoBlock();
  virtual WinType GetWinType(bool jackpot, int64_t count);  // its grade, or the number of hits

  virtual void KenoSetup();
  virtual void SetKenoGroup();
  virtual void SetPopupBalls();

  // --- what differs from machines with reels
  void DispatchChangeAutoSpin(bool on) override;
  void DispatchKenoSpecialRequest(const std::vector<int>& numbers) override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinPreStopState() override;
  Routine ChangeReels() override { co_return; }
  void UpdateEnableReelGroupList() override {}
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine HitNormalState() override { co_return; }
  Routine HitSymbols(float delayTime) override;
  Routine ScatterState() override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  void StopRepeatWinningLines(bool) override {}
  Routine RepeatWinningLines(int, const SpinResult&, WinningLinesRepeatType,
                             PaylineIgnoreType) override {
    co_return;
  }
  void SetupInfo(const EnterData& enterData, const BetData& betData,
                 SlotOrientationType orientation) override;
  void SetupUI(Ref<SceneObject> container, MachineUiType uiType, int layoutIndex,
               SlotOrientationType orientation) override;
  void OnStartButtonClicked() override;
  void ReelStripJumpToStartIndex(const EnterData&) override {}
  void SetupPopups() override;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;
  void SaveSymbols(bool) override {}
  void LoadSymbols() override {}

 protected:
  void OnDestroyed() override;

  float GetBlockHitTime(float duration) const;  // of a win that counts up for so long
  bool Vibrates(int64_t winCoins) const;
  // The balls go back to their pool when it has closed.
  PopupObject<KenoWinPopup> OpenWinPopup(WinType winType, Balls balls, int64_t winCoins,
                                         bool vibrate);

 private:
  std::vector<int64_t> enterExtras_;
};

}  // namespace slots
