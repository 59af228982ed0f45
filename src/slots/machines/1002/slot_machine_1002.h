#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1002 {

using BigWinPopupStateEvent = Event<>;

// A dragon burps while a big win shows, and free spins are chosen from three scrolls.
class SlotMachine1002 : public SlotMachine {
  COMPONENT(SlotMachine1002, SlotMachine)
 public:
  BigWinPopupStateEvent onBigWinPopupOpened, onBigWinPopupClosed;
  float shakeDuration = 0, shakeStrength = 0;  // of the reels
  int shakeVibrato = 0;
  float shakeRandomness = 0;
  std::vector<Ref<SceneObject>> bgObjectlist;
  float shakeBgDuration = 0, shakeBgStrength = 0;
  int shakeBgVibrato = 0;
  float shakeBgRandomness = 0;

  void Shake();

  using Base::HitBigwin;
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                    bool dispatchWinCoins, bool hitSymbols) override;
};

// Raises onBurp at random intervals for as long as the machine above it shows a big win.
class DragonBurpInCoinShower : public Component {
  COMPONENT(DragonBurpInCoinShower, Component)
 public:
  float duration = 1.2f;  // after each burp
  Vec2 delay;             // the shortest and the longest wait before one
  Event<> onBurp;

 protected:
  void OnStarted() override;

 private:
  void OnBigWinPopupOpened();
  void OnBigWinPopupClosed() { endFlag_ = true; }
  bool IsReelModeRegular() const;
  Routine Burp();

  Ref<SlotMachine1002> slotMachine_;
  bool endFlag_ = false;
};

}  // namespace slots::s1002
