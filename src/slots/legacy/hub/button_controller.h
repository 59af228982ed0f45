#pragma once
#include "slots/legacy/hub/extension.h"
#include "slots/legacy/hub/game_state.h"

namespace client::legacy {

class SlotGameController;

// Decides which buttons can be used in which state.
class SlotGameControllerButtonExtension : public Extension {
  EXTENSION(SlotGameControllerButtonExtension, Extension)
 public:
  virtual void SetState(SlotGameState, bool /*start*/) {}
  virtual Routine HideSkipButton() { co_return; }
  virtual void HideBetEffect() {}
  virtual void OnRestoreMainInit() {}
  virtual void OnRestoreFreeGame() {}
  virtual void OnRestoreBonusGame() {}
  HOOKS(SlotGameControllerButtonExtension, HideSkipButton, HideBetEffect, OnRestoreMainInit,
        OnRestoreFreeGame, OnRestoreBonusGame)
};

// What is behind the buttons: the bet, auto spin, and the way from a press to the hub.
class SlotGameControllerButton : public Component {
  COMPONENT(SlotGameControllerButton, Component)
 public:
  Ref<SlotGameController> gameController;
  Ref<SlotGameControllerButtonExtension> extension;
  int AutoSpinCount = 0;  // still to come; below 0: without end

  virtual Routine HideSkipButton();
  virtual void HideBetEffect();
  virtual void OnRestoreMainInit();
  virtual void OnRestoreFreeGame();
  virtual void OnRestoreBonusGame();

  void SetState(SlotGameState state, bool start);
  void SetBetPerLine(int betPerLine);
  void OnClickSpin();
  void OnClickSkip();
  void OnClickStop();
  void OnClickAutoSpin(int count);
  void OnClickAutoStop() { AutoSpinCount = 0; }
  void UpdateAutoSpin();  // whenever the flow is ready
  bool IsAutoSpin() const { return AutoSpinCount != 0; }
};

}  // namespace client::legacy
