/*
 * Puts an opened and a closed event around the base big win, and has a dragon burp in between. The
 * dragon subscribes when it starts; an opening starts its Burp loop, while the closing only raises
 * a flag that the loop reads. Shake moves the reels and the backgrounds, each with settings of
 * their own.
 */
#include "slots/machines/1002/slot_machine_1002.h"

#include "slots/machines/common/common.h"

namespace slots::s1002 {

FIELDS(SlotMachine1002, onBigWinPopupOpened, onBigWinPopupClosed, shakeDuration, shakeStrength,
       shakeVibrato, shakeRandomness, bgObjectlist, shakeBgDuration, shakeBgStrength,
       shakeBgVibrato, shakeBgRandomness)
METHODS(SlotMachine1002, Shake)

Routine SlotMachine1002::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                                   bool dispatchWinCoins, bool hitSymbols) {
  onBigWinPopupOpened();
  co_await Base::HitBigwin(winGrade, winCoins, totalWinCoins, dispatchWinCoins, hitSymbols);
  onBigWinPopupClosed();
}

void SlotMachine1002::Shake() {
  RestartShake(reelGroup->object, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness);
  for (const Ref<SceneObject>& background : bgObjectlist)
    RestartShake(background, shakeBgDuration, shakeBgStrength, shakeBgVibrato, shakeBgRandomness);
}

// --- the dragon

FIELDS(DragonBurpInCoinShower, duration, delay, onBurp)

void DragonBurpInCoinShower::OnStarted() {
  slotMachine_ = object->GetComponentInParent<SlotMachine1002>();
  slotMachine_->onBigWinPopupOpened.Add(this, &DragonBurpInCoinShower::OnBigWinPopupOpened);
  slotMachine_->onBigWinPopupClosed.Add(this, &DragonBurpInCoinShower::OnBigWinPopupClosed);
  // Hidden until a big win opens in regular play.
  object->SetActive(false);
}

bool DragonBurpInCoinShower::IsReelModeRegular() const {
  ReelMode mode = slotMachine_->CurrentReelMode;
  return mode == ReelMode::Regular || mode == ReelMode::RespinOnRegular;
}

void DragonBurpInCoinShower::OnBigWinPopupOpened() {
  if (IsReelModeRegular()) object->SetActive(true);
  slotMachine_->StartRoutine(Burp());  // in free spins its own object stays hidden
}

Routine DragonBurpInCoinShower::Burp() {
  endFlag_ = false;
  do {
    // The flag is read only after a full round, so even a big win that closes at once gets one
    // burp. With a delay of 1 to 2 and a duration of 1.2, the last round can run up to 3.2 seconds
    // past the closing.
    co_await Seconds(RandomFloat(delay.x, delay.y));
    onBurp();
    co_await Seconds(duration);
  } while (!endFlag_);
  if (IsReelModeRegular()) object->SetActive(false);
}

}  // namespace slots::s1002
