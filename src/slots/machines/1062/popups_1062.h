/*
 * Declares the popups for free spins, jackpots and mini games, each a thin layer over a shared
 * popup base. Callers pass in values through a setter, while opening behaviour sits in the
 * OnCreated and OnEnabled overrides. SpinMatchStartPopup1062 inherits its close button from the
 * general mini-game start popup and adds a sound.
 */
#pragma once
#include "slots/machines/common/common.h"
#include "slots/machines/common/skippable_popups.h"

namespace slots::s1062 {

// The scene changes behind it, at a moment that its animation marks.
class FreeStart1062 : public FreeSpinPopup {
  COMPONENT(FreeStart1062, FreeSpinPopup)
 public:
  // Must be called before StartBackgroundSetting, which otherwise waits 0 seconds and changes
  // nothing.
  void SetChangeBackgroundCallback(float delay, std::function<void()> callback);
  Routine StartBackgroundSetting();

 private:
  float setDelay = 0;
  std::function<void()> backgroundSetCallback;
};

class FreeEnd1062 : public FreeEndPopup {
  COMPONENT(FreeEnd1062, FreeEndPopup)
};

class FreeRetrigger1062 : public PopupBehaviour {
  COMPONENT(FreeRetrigger1062, PopupBehaviour)
 public:
  Ref<Text> freeNumText;
  void SetFreeNum(int count);
};

class JackpotPopup1062 : public SkippablePopup {
  COMPONENT(JackpotPopup1062, SkippablePopup)
 public:
  Ref<Animator> animator;
  Ref<SetNumberPlayer> jackpotCoinText;
  Ref<Text> gradeText;
  // The order must follow the grade index of Set: Grand first, Mini last.
  std::vector<Ref<SoundPlayer>> jackpotSound;  // by grade

  void Set(int64_t coin, int jackpot);
};

class MiniGameStartPopup1062 : public PopupBehaviour {
  COMPONENT(MiniGameStartPopup1062, PopupBehaviour)
 public:
  Ref<Button> closeButton;

 protected:
  void OnCreated() override;
};

class SpinMatchStartPopup1062 : public MiniGameStartPopup1062 {
  COMPONENT(SpinMatchStartPopup1062, MiniGameStartPopup1062)
 public:
  std::vector<Ref<SoundPlayer>> openSound;

 protected:
  void OnEnabled() override;
};

class MiniGameEndPopup1062 : public PopupBehaviour {
  COMPONENT(MiniGameEndPopup1062, PopupBehaviour)
 public:
  Ref<Text> totalWin;
  float winTextDuration = 1;
  // winTextDuration is read at the call, so changing it later does not affect a win already set.
  void SetTotalWin(int64_t win) { SetNumber(totalWin, win, {}, winTextDuration); }
};

}  // namespace slots::s1062
