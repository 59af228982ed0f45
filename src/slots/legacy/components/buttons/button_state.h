#pragma once
// Which controls the player can use in which state of the flow, and how the spin control looks.
#include "engine/animation/animator.h"
#include "engine/ui/button.h"
#include "slots/legacy/hub/button_controller.h"

namespace client::legacy {

class ButtonAutoSpin;
class ButtonBase;
class ButtonBet;
class ButtonBetList;
class SlotGameBottomUICanvasButtons;
class SlotGameButton;
class SlotGameFiveOfKinds;
class SlotMachineButtonAutoSpin;
class SlotMachineButtonBet;
class SlotMachineGameButton;
class StateBase;
class StateMachine;

// What both generations do alike.
class SlotGameButtonStateCommon : public SlotGameControllerButtonExtension {
  EXTENSION(SlotGameButtonStateCommon, SlotGameControllerButtonExtension)
 public:
  Ref<Animator> buttonSpinAnimator;
  Vec3 buttonAutoSpinPos;  // where the control that stops auto spin is shown
  Ref<SlotGameBottomUICanvasButtons> slotGameBottomUICanvasButtons;
  Ref<SlotGameFiveOfKinds> slotGameFiveOfKinds;
  int spinActiveLimit = 10;  // from this win on, the spin control skips the count-up
  std::string parameterNameStop = "Stop", parameterNameSkip = "Skip", parameterNameAuto = "Auto";
  std::string parameterNameHoldForAuto = "HoldForAuto";

  void OnDisableSpin() { EnableSpin(false); }
  void OnEnableSpin() { StartRoutine(OnEnableSpinScore()); }  // for as long as a win is counted
  void SetStop(bool stop) { SetLook(parameterNameStop, stop); }
  void SetSkip(bool skip);
  void SetHoldForAuto(bool active) { SetLook(parameterNameHoldForAuto, active); }
  void AutoSpinButtonInOuttro(bool intro);  // out only during auto spin in the main game
  void OnHelpButton(bool on);               // the whole bar, while the flow is ready

  static bool IsAutoSpin();
  static bool IsLastAutoSpin();
  static bool IsFreeGame();
  static bool IsBonusGame();
  static bool BeFreeGame();  // the result wins free games
  static bool BeBonusGame();

 protected:
  void OnCreated() override;
  virtual void EnableSpin(bool enable) = 0;
  virtual bool IsReady() const = 0;
  virtual Ref<SceneObject> AutoStopObject() const = 0;

  void SetLook(std::string_view parameter, bool value);
  void EnableBar(bool enable);
  void MoveAutoStop(bool intro);
  bool StartsReservedSpin();
  Routine OnAwardFiveOfKinds();
  static bool HasNothingToSkip();  // after the reels have stopped

 private:
  Routine OnEnableSpinScore();
};

class SlotMachineGameButtonState : public SlotGameButtonStateCommon {
  EXTENSION(SlotMachineGameButtonState, SlotGameButtonStateCommon)
 public:
  Ref<SlotMachineGameButton> slotMachineGameButton;
  Ref<Selectable> buttonSpin;
  Ref<SlotMachineButtonBet> slotMachineButtonBet;
  Ref<Button> buttonAutoSpinStop;
  Ref<SlotMachineButtonAutoSpin> buttonAutoSpin;
  std::string parameterNameNormal = "Normal", parameterNameDisable = "Disabled";

  void OnStateBegin(Ref<StateMachine> machine);
  void OnStateEnd(Ref<StateMachine> machine);
  void OnSpinButtonEnable(bool active);
  void AutoSpinButtonInOuttroSetPos(bool intro) { MoveAutoStop(intro); }
  void EndReelEventAll();
  Ref<SlotMachineGameButton> GetSlotMachineGameButton() const { return slotMachineGameButton; }

  Routine HideSkipButton() override;
  void HideBetEffect() override;
  void OnRestoreMainInit() override { OnMainInit(); }
  void OnRestoreFreeGame() override { OnFeatureStart(); }
  void OnRestoreBonusGame() override { OnFeatureStart(); }

 protected:
  void OnCreated() override;
  void EnableSpin(bool enable) override { OnSpinButtonEnable(enable); }
  bool IsReady() const override;
  Ref<SceneObject> AutoStopObject() const override;

 private:
  void Lock();
  void OfferSkip();
  void OnMainInit();
  void OnMainReady();
  void OnMainStart();
  void OnFeatureStart();
  void OnFeatureEnd();
  Routine OnAwardPrize();

  Ref<StateBase> currentState;
  Ref<StateBase> currentStatePrev, currentStateNext;  // the last that began, and that ended
};

// The variant of the older machines.
class SlotGameButtonState : public SlotGameButtonStateCommon {
  EXTENSION(SlotGameButtonState, SlotGameButtonStateCommon)
 public:
  Ref<SlotGameController> gameController;  // not read: Hub() is the same
  Ref<SlotGameButton> slotGameButton;
  Ref<ButtonBase> buttonSpin, buttonBet, buttonAutoSpinStop, buttonExit;
  Ref<ButtonAutoSpin> buttonAutoSpin;
  // A design has one of the two.
  Ref<ButtonBet> buttonBetListBox;
  Ref<ButtonBetList> buttonBetList;

  void SetState(SlotGameState state, bool start) override;
  void OnDisabledButtonSpin(bool disabled);
  void OnDisabledButtonBet(bool disabled);
  void OnDisabledButtonExit(bool disabled);
  void OnEnableSpinForce() { OnDisabledButtonSpin(false); }
  bool SpinIsAvailable() const;
  static bool IsReturnButtonSpin();
  void EndReelEventAll();
  void CloseBetLists();
  Routine ShowSkipButton() { co_return; }
  void SetNextState(SlotGameState) {}

  Routine HideSkipButton() override;
  void HideBetEffect() override;
  void OnRestoreMainInit() override;
  void OnRestoreFreeGame() override { OnFeatureStart(); }
  void OnRestoreBonusGame() override { OnFeatureStart(); }

 protected:
  void EnableSpin(bool enable) override { OnDisabledButtonSpin(!enable); }
  bool IsReady() const override { return currentState == SlotGameState::MainReady; }
  Ref<SceneObject> AutoStopObject() const override;

 private:
  void OnRunStart(SlotGameState state);
  void OnRunEnd(SlotGameState state);
  void EnableAll(bool enable);
  void LockBet();
  void OnMainInit();
  void OnMainReady();
  void OnMainStart();
  void OnFeatureStart();
  Routine OnAwardPrize();

  SlotGameState currentState{};
  SlotGameState currentStatePrev{}, currentStateNext{};  // the last whose run began, and ended
};

}  // namespace client::legacy
