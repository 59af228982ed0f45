/*
 * Runs a slot machine whose free spins have a bonus symbol that can expand over whole reels for a
 * second pay. The framework calls the state routines; those for results and hits hand over to
 * ExpandingPay once the line win is done, and it drives the ExpandPay1075 component and the win
 * counter side by side. Reel events feed a separate path that counts landing scatters and starts
 * or ends their sounds, loops and shaking. The expansion overwrites symbols, so scatter cells are
 * noted at the end of the spin and restored for the scatter hit. Popups hold their state until
 * they report that they are closed.
 */
#include "slots/machines/1075/slot_machine_1075.h"

#include "engine/ui/button.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1075/expand_pay_1075.h"
#include "slots/machines/1075/popups_1075.h"
#include "slots/machines/common/common.h"

namespace slots::s1075 {

FIELDS(ScatterSymbol1075, symbol, lockLoopVisual)
FIELDS(SlotMachine1075, changeBonusSymbolDelay, changeBonusAfterSpinDelay, expandPayBeforeDelayTime,
       longSpinStopSoundDelay, freespinIntroDelay, rootAnimator, expandPay, shakeTrigger,
       scatterDimmedPanel, sfxIntro, bgmBase, bgmFree, sfxLongSpin, sfxAppearBonusSymbol,
       sfxScatterHit, sfxAppearScatterArray, sfxChangeBonusSymbolArray)
METHODS(SlotMachine1075, StopLongSpinSound, TestFreespinStartPopup, TestExtraSpinPopup,
        TestFreespinResultPopup)

void SlotMachineInfo1075::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  SlotMachineInfo::SetData(spinData, machineCount, reelColumn, reelRow, includeFeatureToLineWin);
  // Must follow the base call, which stores the data that the extras are read from.
  IsExpandPay = JudgementExpandPay();
}

bool SlotMachineInfo1075::JudgementExpandPay() const {
  return std::ranges::any_of(EXPAND_REEL_INDICES, [this](int index) {
    // Tests that the extra exists before reading it, so an answer without these extras means no
    // expansion.
    return IsValidExtra(index) && GetExtraValue(index) == 1;
  });
}

void ScatterSymbol1075::StartLockLoop() {
  // PlayLockLoop comes back to the same scatters after later reels stop; only the first call sets
  // the visual, or the loop would be set again each time.
  if (!std::exchange(isLockLoop, true)) symbol->SetVisual(lockLoopVisual);
}

void ScatterSymbol1075::StopLockLoop() {
  isLockLoop = false;
  symbol->SetVisual(SymbolVisualType::Idle);
}

// --- set-up

void SlotMachine1075::OnSlotMachineStart() {
  spinPanel = object->GetComponentInChildren<SpinPanel>();
  // Taps on the panel go straight to the expanding pay, which ignores them outside its own phases.
  if (spinPanel) spinPanel->button->onClick.Add(expandPay.Get(), &ExpandPay1075::OnClickSpinPanel);
  // Both handlers hear the end of every reel state and pick out their own by the state argument.
  reelGroup->OnStateEnd.Add(this, &SlotMachine1075::OnStateSlowdownEndHandler);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1075::OnStateStopEndHandler);
  if (Ref<ReelEffect> effect = reelGroup->GetComponent<ReelEffect>())
    effect->onReelEffecAppear.Add(this, &SlotMachine1075::OnReelEffectAppear);
}

void SlotMachine1075::TriggerAnimation(std::string_view trigger) {
  SetTrigger(rootAnimator, trigger);
}

void SlotMachine1075::PlayMusic(Ref<SoundPlayer> bgm, int jukebox) {
  Play(bgm);
  SelectWinSounds(*this, jukebox);
}

// --- states

Routine SlotMachine1075::EnterState() {
  if (Info->IsFreespin) {
    PlayMusic(bgmFree, INDEX_JUKEBOX_FREE);
  } else {
    Play(sfxIntro);
    PlayMusic(bgmBase, INDEX_JUKEBOX_BASE);
  }
  co_await Base::EnterState();
  if (!InFreeSpins()) co_return;
  // Entering with free spins already under way does not pass through FreespinStartState, so the
  // bonus symbol is dressed here as well.
  expandPay->SetupBonusSymbol();
  TriggerAnimation(ANIM_TRIGGER_FREESPIN);
}

Routine SlotMachine1075::SpinEndState() {
  co_await Base::SpinEndState();
  if (!InFreeSpins()) co_return;
  // ClearExpandReel later turns whole reels into the bonus symbol, scatters included. The cells
  // are noted now, while the reels still show what landed, so that HitScatterSymbols can put the
  // scatters back.
  scatterInfo_.clear();
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (SymbolIn(*reelGroup, cell)->isScatter) scatterInfo_.emplace(cell.reelIndex, cell.mainIndex);
}

Routine SlotMachine1075::ResultStartState() {
  co_await Base::ResultStartState();
  // Without a line win there is no hit to wait for, so the expansion starts here; otherwise
  // HitNormalState or HitBigwinState starts it after the line win has been shown.
  if (Info->SpinResult.WinGrade == WinGrade::None) co_await ExpandingPay();
}

Routine SlotMachine1075::HitNormalState() {
  co_await Base::HitNormalState();
  co_await ExpandingPay();
}

Routine SlotMachine1075::HitBigwinState() {
  co_await Base::HitBigwinState();
  co_await ExpandingPay();
}

Routine SlotMachine1075::ScatterState() {
  constexpr SymbolVisualInfo kHit{SymbolVisualType::Hit, 0};
  // While this state lasts, a scatter's hit look 0 is replaced by look 1. The swap is global, so
  // it has to be removed under the same key, kHit, before the state ends.
  Symbol::AddSubstituteVisualAtGlobal(SYMBOL_SCATTER_ID, kHit, {SymbolVisualType::Hit, 1});
  Play(sfxScatterHit);
  SetShown(scatterDimmedPanel, true);
  co_await Base::ScatterState();
  SetShown(scatterDimmedPanel, false);
  Symbol::RemoveSubstituteVisualAtGlobal(SYMBOL_SCATTER_ID, kHit);
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(SymbolVisualType::Idle); });
}

void SlotMachine1075::HitScatterSymbols() {
  if (!InFreeSpins()) return Base::HitScatterSymbols();
  // Restores the scatters on the cells noted in SpinEndState, as an expansion may have covered
  // them.
  for (auto [reel, row] : scatterInfo_)
    reelGroup->GetReel(reel)
        ->ChangeMainSymbol(row, SYMBOL_SCATTER_ID)
        ->SetVisual(SymbolVisualType::Hit);
}

Routine SlotMachine1075::FreespinStartState() {
  // Comes before the base call because OpenFreespinPopup reads the bonus id from expandPay.
  expandPay->SetupBonusSymbol();
  PlayMusic(bgmFree, INDEX_JUKEBOX_FREE);
  co_await Base::FreespinStartState();
  // Started without waiting: the symbols change one by one while the intro plays, and the state
  // lasts freespinIntroDelay however many there are.
  StartRoutine(ChangeBonusSymbol());
  TriggerAnimation(ANIM_TRIGGER_FREESPIN);
  co_await WaitForSeconds(freespinIntroDelay, true);
}

Routine SlotMachine1075::FreespinEndState() {
  co_await Base::FreespinEndState();
  // The substitute looks go first, so that setting Idle below gives the symbols their normal look
  // again.
  expandPay->ClearBonusSymbol();
  TriggerAnimation(ANIM_TRIGGER_BASE);
  for (BaseReel& reel : reelGroup->Reels()) reel.SetVisualAllMainSymbols(SymbolVisualType::Idle);
  PlayMusic(bgmBase, INDEX_JUKEBOX_BASE);
}

Routine SlotMachine1075::ChangeBonusSymbol() {
  int count = 0;
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
    if (symbol->id != expandPay->GetBonusSymbolID()) continue;
    // One pause before the first symbol and one after each: three matches take four pauses of
    // changeBonusSymbolDelay and then changeBonusAfterSpinDelay. With no match the routine ends
    // without waiting.
    if (count == 0) co_await WaitForSeconds(changeBonusSymbolDelay, true);
    Play(ItemAt(sfxChangeBonusSymbolArray, count++));
    symbol->SetVisual(SymbolVisualType::Etc4);
    co_await WaitForSeconds(changeBonusSymbolDelay, true);
  }
  if (count > 0) co_await WaitForSeconds(changeBonusAfterSpinDelay, true);
}

// --- the expanding pay

Routine SlotMachine1075::ExpandingPay() {
  if (!info1075->IsExpandPay) co_return;
  co_await WaitForSeconds(expandPayBeforeDelayTime, true);
  // Reset before Pay starts, or the value left by an earlier pay would end the wait below at once.
  isFinishExpandPay_ = false;
  // The line win may still be repeating its paylines; they are cleared so that they do not run
  // over the expansion.
  paylinesHelper->Clear();
  StopRepeatWinningLines(true);
  // ExpandReel and Pay both work on the reel list that this fills.
  expandPay->SetupExpandPay();
  co_await expandPay->ExpandReel();

  int64_t winCoins = Info->SpinResult.WinCoinsFeature, totalWinCoins = Info->TotalWinCoins;
  // The grade comes from the feature's coins alone, while the counters also get the total of the
  // spin.
  WinGrade winGrade = GetWinGrade(winCoins);
  // Started and not awaited, so the lines are drawn while the coins count up.
  RoutineHandle pay = StartRoutine(expandPay->Pay([this] { FinishExpandPay(); }));
  LogInfo(Format("[Expanding Pay Info] - coins : {0}, grade : {1}, includeLinePay : {2}", winCoins,
                 winGrade, totalWinCoins));
  if (IsBigWin(winGrade)) {
    co_await HitBigwin(winGrade, winCoins, winCoins, false, false);
    ChooseExpandPaySound(winCoinDuration);
    CountWins(winCoins, totalWinCoins, winCoinDuration, winGrade);
    co_await WaitForSeconds(winCoinDuration, true);
    // The counter has finished, so the lines still to come are dropped; the one on show ends its
    // time first.
    expandPay->StopAllPaylines();
    co_return co_await pay;  // or its symbols would hang over the next spin
  }
  // The time of one line times their number, so ten lines at 0.5 count for 5 seconds and the
  // counter keeps pace with the lines. The pauses before and after them are not included.
  float duration = expandPay->GetExpandPayTime();
  ChooseExpandPaySound(duration);
  CountWins(winCoins, totalWinCoins, duration, winGrade);
  // Also ends when the pay routine has stopped without calling back, or the machine would wait for
  // good.
  co_await Until([&] { return isFinishExpandPay_ || !pay.IsRunning(); });
  if (winSoundPlayer) winSoundPlayer->Stop();
  // A tap can end the pay in the middle of the count; a duration of 0 brings the counter to its
  // final amount.
  CountWins(winCoins, totalWinCoins, 0, winGrade);
}

void SlotMachine1075::ChooseExpandPaySound(float duration) {
  constexpr int kEntry = 15;
  winSoundInfo = winSoundPlayer ? winSoundPlayer->GetInfo(kEntry) : std::nullopt;
  // Stretches the sound to the length of the count. Without a player or an entry the info stays
  // empty, and nothing is set.
  if (winSoundInfo) winSoundInfo->duration = duration;
}

// --- landing scatters

void SlotMachine1075::OnReelEffectAppear(int, int, Ref<BaseReel>) {
  // The effect can appear on several reels in one spin; the sound that is already playing is left
  // to run.
  if (sfxLongSpin && !sfxLongSpin->IsInPlay()) sfxLongSpin->Play();
}

Routine SlotMachine1075::StopLongSpinSound() {
  co_await WaitForSeconds(longSpinStopSoundDelay);
  Stop(sfxLongSpin);
}

void SlotMachine1075::OnStateSlowdownEndHandler(int reelIndex, ReelState state,
                                                Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  // The count begins anew with reel 0, so it relies on that reel slowing down before the others.
  if (reelIndex == 0) scatterCount_ = 0;
  bool isAppearedBonusSymbol = false;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel)) {
    if (!symbol->isScatter) {
      isAppearedBonusSymbol |= symbol->id == expandPay->GetBonusSymbolID();
      continue;
    }
    // The count rises even when the test fails. On five reels, a first scatter on reel 2 still has
    // two reels for the two it lacks and is celebrated; on reel 3 only one is left, and it stays
    // quiet.
    if (IsPotentialHit(reelIndex, ++scatterCount_, 3)) {
      Play(ItemAt(sfxAppearScatterArray, scatterCount_ - 1));
      symbol->SetVisual(SymbolVisualType::Etc4);
    }
    // Only one scatter per reel enters the count.
    break;
  }
  if (isAppearedBonusSymbol && InFreeSpins()) Play(sfxAppearBonusSymbol);
}

bool SlotMachine1075::IsPotentialHit(int reelIndex, int scatterCount, int hitCount) const {
  // Compares the reels still to come with the scatters still needed; once enough have landed, the
  // right side is 0 or less and the test holds even on the last reel.
  return reelGroup->Column() - 1 - reelIndex >= hitCount - scatterCount;
}

void SlotMachine1075::OnStateStopEndHandler(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Stop) return;
  // The last reel settles the matter, so the sound, loops and shaking end whatever the scatters
  // turned out to be.
  if (reelIndex + 1 == reelGroup->Column()) {
    if (sfxLongSpin && sfxLongSpin->IsInPlay()) sfxLongSpin->Stop();
    ResetLockLoop();
    ShakeOffLockLoop();
  } else if (IsLockLoop(reelIndex)) {
    ShakeOnLockLoop();
    PlayLockLoop(reelIndex);
  }
}

std::vector<Ref<Symbol>> SlotMachine1075::ScattersUpTo(int reelIndex) const {
  std::vector<Ref<Symbol>> scatters;
  // Includes reelIndex itself, so ResetLockLoop passes the last index to reach every reel.
  for (int reel = 0; reel <= reelIndex; ++reel)
    for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup->GetReel(reel)))
      if (symbol->isScatter) scatters.push_back(symbol);
  return scatters;
}

void SlotMachine1075::PlayLockLoop(int reelIndex) {
  for (const Ref<Symbol>& symbol : ScattersUpTo(reelIndex))
    if (auto scatter = symbol->GetComponent<ScatterSymbol1075>()) scatter->StartLockLoop();
}

void SlotMachine1075::ResetLockLoop() {
  for (const Ref<Symbol>& symbol : ScattersUpTo(reelGroup->Column() - 1))
    if (auto scatter = symbol->GetComponent<ScatterSymbol1075>()) scatter->StopLockLoop();
}

void SlotMachine1075::ShakeOnLockLoop() { SetShown(shakeTrigger, true); }
void SlotMachine1075::ShakeOffLockLoop() { SetShown(shakeTrigger, false); }

// --- popups

constexpr float kPopupAlpha = 0.75f;

void SlotMachine1075::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreespinPopup1075>(*this, POPUP_FREESPIN);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_EXTRA_SPIN);
  CacheOwnPopup<FreespinResultPopup1075>(*this, POPUP_FREESPIN_RESULT);
}

Routine SlotMachine1075::OpenFreespinPopup() {
  return OpenFreespinPopup(expandPay->GetBonusSymbolID(), Info->FreespinTotalCount);
}

Routine SlotMachine1075::OpenFreespinPopup(std::string bonusSymbolID, int spinCount) {
  // Cleared before opening, or a true left by the previous popup would end the wait at once.
  isPopupClose = false;
  Ref<SlotMachine1075> self = this;
  // Holds its own Ref and tests it, since the callback can run after the machine is gone.
  auto release = [self] {
    if (self) self->isPopupClose = true;
  };
  // Opens without waiting for the close; the flag ends the wait instead. The popup's animation can
  // set it before the popup closes, and an error sets it too, so a popup that fails to open does
  // not hold up the free spins. The popup starts by itself only when holdType is Off.
  OpenOwnPopup<FreespinPopup1075>(*this, POPUP_FREESPIN)
      .OnInitialize(&FreespinPopup1075::Open, self, bonusSymbolID, spinCount,
                    holdType == HoldType::Off, useVibrate, true)
      .Async()
      .SetBackgroundAlpha(kPopupAlpha)
      .OnError(release)
      .OnClose(release);
  co_await Until([this] { return isPopupClose; });
}

Routine SlotMachine1075::OpenExtraSpinPopup(int extraSpinCount) {
  return OpenOwnPopup<ExtraSpinPopup>(*this, POPUP_EXTRA_SPIN)
      .OnInitialize(&FreeSpinPopup::Initialize, extraSpinCount, true, useVibrate,
                    muteBgmWhenExtraPopupOpens)
      .SetBackgroundAlpha(kPopupAlpha)
      .WaitForClose();
}

Routine SlotMachine1075::OpenResultWinPopup() {
  return OpenFreespinResultPopup(Info->TotalWinCoins, Info->FreespinTotalCount);
}

Routine SlotMachine1075::OpenFreespinResultPopup(int64_t coins, int totalSpinCount) {
  // The share callback is passed empty, so no action of this machine hangs on sharing.
  return OpenOwnPopup<FreespinResultPopup1075>(*this, POPUP_FREESPIN_RESULT)
      .OnInitialize(&FreespinResultPopup1075::Open, coins, totalSpinCount, true, {})
      .SetBackgroundAlpha(kPopupAlpha)
      .WaitForClose();
}

void SlotMachine1075::TestFreespinStartPopup(std::string symbolID) {
  // Takes the symbol as an argument, so the reveal can be tried with different ids and a fixed
  // count of 10 spins.
  StartRoutine(OpenFreespinPopup(std::move(symbolID), 10));
}

}  // namespace slots::s1075
