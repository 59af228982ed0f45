/*
 * Runs the keno game around its mega ball. The ball's landing updates the banner and puts the
 * multiplier or jackpot on its cell, where it stays until the next spin, an erase or a new pick. A
 * multiplied win is presented in steps: the original amount counts up, the multiplier flies to the
 * control bar, and the popup then takes over with the multiplied amount.
 */
#include "slots/machines/1058/slot_machine_1058.h"

#include "slots/machines/common/common.h"

namespace slots::s1058 {

FIELDS(SlotMachine1058, multiBlock, bottomTarget, multiPopupOpenTime, normalSpinInterval)

void SlotMachine1058::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<KenoMultiplePopup1058>(*this, POPUP_MULTIPLE);
}

Routine SlotMachine1058::EnterState() {
  // This is no coroutine itself: the handler is added and the block hidden as soon as it is
  // called, before the base's routine is awaited.
  kenoManager->OnSpecialBallHit.Add(this, &SlotMachine1058::OnMegaBallHit);
  multiBlock->Initialize();
  return Base::EnterState();
}

void SlotMachine1058::DispatchErase() {
  multiBlock->OnStopImmediatly();
  Base::DispatchErase();
}

void SlotMachine1058::OnUserPickBlock() {
  multiBlock->OnStopImmediatly();
  Base::OnUserPickBlock();
}

Routine SlotMachine1058::SpinStartState() {
  // Not awaited, so the spin starts while the block is still returning to idle.
  StartRoutine(multiBlock->OnStop());
  return Base::SpinStartState();
}

float SlotMachine1058::GetResultEndDelay() {
  // The condition covers both cases: free spins and auto spins keep the base's delay, and only a
  // spin started by hand uses normalSpinInterval.
  return Info->IsFreespin || autoSpin ? Base::GetResultEndDelay() : normalSpinInterval;
}

// --- the mega ball

void SlotMachine1058::OnMegaBallBounce(int number) {
  Banner()->OnMultiplier(kenoManager->GetHitCount());
  OnMultiBlock(number);
}

void SlotMachine1058::OnMegaBallHit(int number) {
  // A single hit is left out, as the banner's multiplier states begin at 2 hits.
  if (!SpecialBallWins() || kenoManager->GetHitCount() <= 1) return;
  Banner()->OnMegaMultiplier(kenoManager->GetHitCount());
  OnMultiBlock(number);
}

// A jackpot takes precedence over a multiplier. With neither, or with a multiple of 1, no block
// appears.
void SlotMachine1058::OnMultiBlock(int number) {
  Vec3 cell = kenoManager->GetBlock(number)->object->Position();
  if (Info->SpinResult.IsJackpot())
    multiBlock->OnPlayJackpot(Info->SpinResult.JackpotGrade, cell);
  else if (Multiple() > 1)
    multiBlock->OnPlayMultiple(Multiple(), cell);
}

// --- wins

Routine SlotMachine1058::HitNormalState() {
  // Only a multiplied win waits, which leaves the block on show before the win is counted.
  if (Multiple() >= 2) co_await WaitForSeconds(hitWaitTime);
  co_await Base::HitNormalState();
}

// The multiplied win counts up in the popup alone.
Routine SlotMachine1058::HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal,
                                   int64_t winCoins, int64_t totalWinCoinsOriginal,
                                   int64_t totalWinCoins, int64_t multiple) {
  // With 100 originally and 300 after the multiplier, the bar counts to 100, the popup receives
  // 300, and the last call sets the bar to 300 with no duration.
  float duration = ChooseWinSound(winCoinsOriginal, WinGrade::None);
  CountWins(winCoinsOriginal, totalWinCoinsOriginal, duration, WinGrade::None);
  co_await HitSymbols(duration);
  if (multiple >= 2) {
    // Sets the original amount without a duration, so the count is finished before the multiplier
    // flies.
    CountWins(winCoinsOriginal, totalWinCoinsOriginal, 0, WinGrade::None);
    // A skip during the first count must not carry over to the multiplier's popup.
    skipResult = false;
    co_await OpenMultiplierPopup(multiple);
    winSoundInfo.reset();
  }
  co_await ShowWinPopup(winType, std::move(ballRefs), winCoins, totalWinCoins);
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
}

Routine SlotMachine1058::OpenMultiplierPopup(int64_t multiple) {
  co_await WaitForSeconds(multiPopupOpenTime);
  rollingMsg->FadeMultiText();
  // Both positions are read after the wait, so the flight starts from where the block is at that
  // moment.
  Vec3 from = multiBlock->cachedTransform->Position(), to = bottomTarget->Position();
  // The popup starts to close when the multiplier arrives, so the caller goes on to the win popup
  // at that point.
  co_await OpenOwnPopup<KenoMultiplePopup1058>(*this, POPUP_MULTIPLE)
      .OnInitialize(&KenoMultiplePopup1058::Initialize, multiple, from, to)
      .WaitForStartClosing();
}

}  // namespace slots::s1058
