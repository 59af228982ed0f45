/*
 * Runs a keno game with super balls, from the free numbers shown before the base ends the spin to
 * the multiplier and free game popups. EnterState subscribes to the keno manager, whose events
 * lead to the match sound and the banner. The super ball count lives for one game: IdleState
 * clears it and OnSuperBallHit raises it. The pot is switched along with the free games.
 */
#include "slots/machines/1059/slot_machine_1059.h"

#include "slots/machines/common/common.h"

namespace slots::s1059 {

FIELDS(SlotMachine1059, freeBlockCreatTime, freeChangeTime, multiOpenTime, hitWait4XTime,
       hitWait16XTime, bgmBase, freeAppearSound, freeAppearSound2, freeMatchSound, freeHitSound,
       multiPopupSound)

void SlotMachine1059::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<PopupBehaviour>(*this, POPUP_FREE_START);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_RESULT_WIN);
}

void SlotMachine1059::OnReelModeChanged(ReelMode mode) {
  SelectWinSounds(*this, mode == ReelMode::Free ? JUKE_BOX_FREE : JUKE_BOX_BASE);
}

Routine SlotMachine1059::EnterState() {
  kenoManager->OnSpecialBallHit.Add(this, &SlotMachine1059::OnSuperBallHit);
  kenoManager->OnFreeMatch.Add(this, &SlotMachine1059::OnFreeBlockMatch);
  // A player can enter in the middle of free games, where FreespinStartState doesn't run to set
  // the pot.
  if (Info->IsFreespin) Pot()->SetFreeSpin();
  return Base::EnterState();
}

Routine SlotMachine1059::IdleState() {
  superballHitCount = 0;
  return Base::IdleState();
}

// --- the draw

Routine SlotMachine1059::SpinEndState() {
  Play(CurrentReelMode == ReelMode::Free ? freeAppearSound2 : freeAppearSound);
  // Reads extras 10, 11 and 12 and marks those blocks one by one. The base continues only after
  // the last pause.
  for (int number : SpinExtras(*Info).Ints(EXTRA_INDEX_FREE, EXTRA_COUNT_FREE)) {
    kenoManager->SetFreeBlock(number);
    co_await WaitForSeconds(freeBlockCreatTime);
  }
  co_await WaitForSeconds(freeChangeTime);
  co_await Base::SpinEndState();
}

void SlotMachine1059::OnFreeBlockMatch() { Play(freeMatchSound); }

// Hits count only while the special balls win. The first shows 4x and the second 16x, as the count
// is compared before it is raised.
void SlotMachine1059::OnSuperBallHit(int) {
  if (SpecialBallWins())
    Banner()->OnMultiplier(superballHitCount++ == 0 ? MULTI_COUNT_4X : MULTI_COUNT_16X);
}

// --- wins

Routine SlotMachine1059::HitNormalState() {
  // The wait depends on the multiplier: 0 means a plain win, and any value other than 0 and 4
  // takes the 16x time.
  int multiple = Multiple();
  co_await WaitForSeconds(multiple == 0                ? hitWaitTime
                          : multiple == MULTI_COUNT_4X ? hitWait4XTime
                                                       : hitWait16XTime);
  co_await Base::HitNormalState();
}

Routine SlotMachine1059::OpenMultiplierPopup(int64_t multiple) {
  co_await WaitForSeconds(multiOpenTime);
  // The banner's multiplier text fades before the popup shows the same value.
  rollingMsg->FadeMultiText();
  Play(multiPopupSound);
  std::string_view name = multiple == MULTI_COUNT_4X ? POPUP_MULTI_4X : POPUP_MULTI_16X;
  co_await OpenOwnPopup<PopupBehaviour>(*this, name).WaitForClose();
}

// --- free games

Routine SlotMachine1059::ScatterState() {
  Banner()->OnFreeSpin();
  return Base::ScatterState();
}

void SlotMachine1059::HitScatterSymbols() {
  Play(freeHitSound);
  Base::HitScatterSymbols();
}

Routine SlotMachine1059::FreespinStartState() {
  Stop(bgmBase);
  co_await Base::FreespinStartState();
  Pot()->SetFreeSpin();
}

Routine SlotMachine1059::OpenFreespinPopup() {
  return OpenOwnPopup<PopupBehaviour>(*this, POPUP_FREE_START).WaitForClose();
}

Routine SlotMachine1059::FreespinEndState() {
  co_await Base::FreespinEndState();
  Pot()->SetNormal();
}

Routine SlotMachine1059::OpenResultWinPopup() {
  return OpenOwnPopup<ResultWinPopup>(*this, POPUP_RESULT_WIN)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, IsAutoClose(), {})
      .WaitForStartClosing();
}

}  // namespace slots::s1059
