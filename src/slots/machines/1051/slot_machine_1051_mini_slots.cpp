/*
 * Runs the mini slot feature: diamonds on the main reels fly up to the top diamonds, the mini
 * slots spin, and the end state brings back the slot type from before. The spin counts are read
 * from the answer into miniSlotSpinCountList, one for each top diamond, and decide which diamonds
 * have the focus. Counts, triggers and animations then follow that focus, so it has to be set
 * first. A player who comes back in the middle goes through RestoreMiniSlotFeature, which skips
 * the trails and the start popup.
 */
#include "engine/ui/text.h"
#include "slots/machines/1051/mini_slot_record_1051.h"
#include "slots/machines/1051/slot_machine_1051.h"
#include "slots/machines/common/common.h"

namespace slots::s1051 {

// --- the start of the feature

void SlotMachine1051::SetupMiniSlotExtraValues() {
  miniSlotSpinCountList = SpinExtras(*Info).Ints(EXTRA_MINISLOT_SPIN_COUNT_INDEX, MINISLOT_COUNT);
}

// Needs miniSlotSpinCountList from the current answer. The diamond lists built here are what
// SetVisualDiamondSymbol and DiamondTrail work on later in the start state.
void SlotMachine1051::SetupMiniSlotStartFeature() {
  miniSlotFeatureWinCoin = 0;
  SetupDiamondEffectQueue();
  SetupTopDiamondFocus();
}

Routine SlotMachine1051::MiniSlotFeatureStartState() {
  MiniSlotRecord::Begin(*Info, miniSlotSpinCountList);
  isFirstMiniSlotSpin = true;
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  SetupMiniSlotStartFeature();
  // The totals stay hidden during the trails, because the count text then shows the spins being
  // added up and not a progress out of a total.
  ToggleTopDiamondTotalCount(false);
  SetTextMiniSlotStartFeature();
  ShowDimPanel();
  SetVisualDiamondSymbol(SymbolVisualType::Hit);
  Play(sfxDiamondWin);
  TopDiamondTriggerHitAndFocusout();
  co_await DiamondTrail();

  miniSlotFeature->InitializeMiniSlotFeature(miniSlotSpinCountList);
  co_await OpenMiniSlotStartPopup();
  SetupCurrentSlotType(SlotType::MiniSlot);
  // The focus is kept, since TopDiamondCountOn below has to find the same diamonds again.
  TopDiamondCountOff(false);
  co_await WaitForSeconds(0.25f);

  LockBottonUI();
  ToggleTopDiamondTotalCount(true);
  // The trails left the number of spins won in these texts. From here on they show spins played,
  // so they go back to 0.
  SetTextMiniSlotAllSpinCount(0);
  co_await MiniSlotStartEffect(false);
  TopDiamondCountOn();
  co_await miniSlotFeature->StartMiniSlot(false);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1051::RestoreMiniSlotFeature() {
  SetupMiniSlotExtraValues();
  SetupTopDiamondFocus();
  SetTextMiniSlotStartFeature();
  // The recorded numbers replace the focus and the texts that were just taken from the answer.
  // With 3 of 10 spins played the diamond reads 3 and /10.
  if (MiniSlotRecord::IsRestartMiniSlot())  // the answer has only the spins that are left
    for (int i = 0; TopDiamond & diamond : topDiamondList) {
      int total = MiniSlotRecord::TotalSpins(i);
      diamond.isFocus = total > 0;
      // The index moves on only here, so TotalSpins and PlayedSpins are asked about the same
      // diamond.
      diamond.count->text = std::to_string(MiniSlotRecord::PlayedSpins(i++));
      diamond.totalCount->text = Format("/{0}", total);
    }
  TopDiamondTriggerHitAndFocusout();
  co_await MiniSlotStartEffect(true);
  ToggleTopDiamondTotalCount(true);
  TopDiamondCountOn();
  co_await miniSlotFeature->StartMiniSlot(true);
}

// The flag is true when the player returns to a running feature. That case picks a trigger by
// whether free spins are on, while a fresh start uses the same trigger in both.
Routine SlotMachine1051::MiniSlotStartEffect(bool isEntering) {
  SetTriggerAnimators(!isEntering    ? ANIM_TRIGGER_MINISLOT
                      : IsFreespin() ? ANIM_TRIGGER_FREESPIN_MINISLOT
                                     : ANIM_TRIGGER_MINISLOT_NOT_INTRO,
                      {uiAnimator, backgroundAnimator, reelGroupAnimator});
  co_await WaitForSeconds(miniSlotStartEffectDelay, true);
}

// --- its spins

void SlotMachine1051::OverrideReelGroup(Ref<ReelGroup> group, bool setActive) {
  MainMachine()->SetOverrideReelGroup(group, setActive);
}
void SlotMachine1051::ClearReelGroup() { MainMachine()->ClearOverrideReelGroup(false); }
void SlotMachine1051::ChangeSymbolsWithCurrentReelStripIndex() {
  reelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();
}

void SlotMachine1051::SpinMiniSlot() {
  PlayMiniSlotSpinSound();
  // The count goes up before it is shown, so the first spin reads 1. ResultEndState compares the
  // same counter with the slot's total to see when the slot is used up.
  if (auto* current = CurrentMiniSlot()) SetTextMiniSlotSpinCount(++current->spinCount);
  SetTrigger(currentCountAnimator(), ANIM_TRIGGER_SPINCOUNT);
  miniSlotFeature->SpinEffect();
  Play(sfxMiniSlotLeverPull);
}

// Brings back what the top diamonds showed before the player left.
void SlotMachine1051::ShowRecordedSpins() {
  SetupCurrentMiniSlotIndex();
  // The index is one ahead of the diamond's position, so 2 means the diamond at 1. Without a
  // running feature the -1 matches no position, and no diamond is dimmed or marked as current.
  int64_t current = IsMiniSlotFeature() ? currentMiniSlotIndex - 1 : -1;
  for (int i = 0; i < std::ssize(topDiamondList); ++i) {
    int total = MiniSlotRecord::TotalSpins(i);
    if (total <= 0) continue;
    TopDiamond& diamond = *GetTopDiamond(i);
    // Diamonds before the current one are finished, so they are dimmed and show their full total
    // as played.
    if (i < current) {
      ActiveDimTopDiamond(i);
      diamond.count->text = std::to_string(total);
    } else if (i == current) {
      diamond.count->text = std::to_string(MiniSlotRecord::CountSpin(i));
    }
    SetShown(diamond.pluralExpression, total > 1);
    diamond.totalCount->text = Format("/{0}", total);
    SetTrigger(diamond.animator, i == current ? ANIM_TRIGGER_SPINCOUNT : ANIM_TRIGGER_APPEAR);
  }
}

void SlotMachine1051::HitMiniSlot() {
  const SpinResult& result = Info->SpinResult;
  miniSlotFeature->ShowDimPanel();
  // A jackpot rings its bell and leaves the flag alone. Any other win raises it, and
  // ResultEndState lowers it again when it runs HitEndEffect.
  if (result.IsJackpot())
    Play(sfxMiniSlotJackpotBell);
  else
    isMiniSlotHit = true;
  miniSlotFeature->HitEffect();
  miniSlotFeature->PayTableHitEffect();
  // Sums the wins since SetupMiniSlotStartFeature set it to 0. RespinEndState tests the sum for a
  // big win.
  miniSlotFeatureWinCoin += result.WinCoinsHit;
  MiniSlotRecord::AddWin(result);
}

void SlotMachine1051::PlayMiniSlotSpinSound() {
  // Steps to the next sound and wraps round: with three sounds, 2 becomes 3 and then 0. The index
  // then stays put until the next spin, which lets StopMiniSlotSpinSound stop the sound that was
  // started here.
  if (++currentMiniSlotSpinSoundIndex >= std::ssize(sfxMiniSlotSpinList))
    currentMiniSlotSpinSoundIndex = 0;
  Play(ItemAt(sfxMiniSlotSpinList, currentMiniSlotSpinSoundIndex));
}
void SlotMachine1051::StopMiniSlotSpinSound() {
  Stop(ItemAt(sfxMiniSlotSpinList, currentMiniSlotSpinSoundIndex));
}

// --- its end

Routine SlotMachine1051::MiniSlotFeatureEndState() {
  MiniSlotRecord::ClearSpins();
  miniSlotFeatureWinCoin = MiniSlotRecord::FeatureWin(miniSlotFeatureWinCoin);
  co_await OpenMiniSlotResultPopup();
  HideDimPanel();
  TopDiamondTriggerIdle();
  co_await miniSlotFeature->EndMiniSlot();
  // Hands over the old value of the flag and clears it in the same step.
  miniSlotFeature->DisposeMiniSlotFeature(std::exchange(isMiniSlotStarted, false));
  co_await MiniSlotEndEffect();

  bool isInFreeGame = IsFreespin() || Info->IsFreespinEnd;
  SlotType byAnswer = isInFreeGame ? SlotType::Freespin : SlotType::Normal;
  // Null means that no earlier type was kept, and then the answer decides between free spins and
  // the normal game.
  SetupCurrentSlotType(previousSlotType == SlotType::Null ? byAnswer : previousSlotType);
  NextState(GetStateBeforeEnd());
  UnlockBottomUI();
}

Routine SlotMachine1051::MiniSlotEndEffect() {
  // Free spins that this very answer has triggered do not count yet, as their scene is brought in
  // by FreespinStartState. A feature that began within free spins is caught by the first test,
  // even with a retrigger pending.
  bool isFree =
      previousSlotType == SlotType::Freespin ||
      ((IsFreespin() || Info->IsFreespinEnd) && !isFreespinTrigger && !isFreespinRetrigger);
  SetTriggerAnimators(isFree ? ANIM_TRIGGER_FREESPIN : ANIM_TRIGGER_NORMAL,
                      {uiAnimator, backgroundAnimator, reelGroupAnimator});
  if (isFree) freeGameReelBackground->SetActive(true);
  co_await WaitForSeconds(miniSlotEndEffectDelay, true);
}

// --- the top diamonds

auto SlotMachine1051::GetTopDiamond(int64_t index) -> TopDiamond* {
  // A negative index becomes a huge unsigned number, so the one comparison rejects both ends: -1
  // gives nullptr just as an index past the last diamond does.
  auto at = static_cast<size_t>(index);
  return at < topDiamondList.size() ? &topDiamondList[at] : nullptr;
}

// Gives an empty Ref when no mini slot is running or the index names no diamond.
Ref<Animator> SlotMachine1051::currentCountAnimator() {
  TopDiamond* diamond =
      IsMiniSlotFeature() ? GetTopDiamond(ExtraCurrentMiniSlotIndex() - 1) : nullptr;
  return diamond ? diamond->animator : Ref<Animator>();
}

// Counts of 0, 5, 0 put the focus on the second diamond alone. Counts beyond the last diamond are
// ignored.
void SlotMachine1051::SetupTopDiamondFocus() {
  for (int i = 0; int count : miniSlotSpinCountList)
    if (TopDiamond* diamond = GetTopDiamond(i++)) diamond->isFocus = count > 0;
}

void SlotMachine1051::SetTextTopDiamondTotalCount() {
  for (int i = 0; int count : miniSlotSpinCountList)
    if (TopDiamond* diamond = GetTopDiamond(i++)) diamond->totalCount->text = Format("/{0}", count);
}

void SlotMachine1051::SetTextMiniSlotAllSpinCount(int count) {
  for (TopDiamond& diamond : topDiamondList) diamond.count->text = std::to_string(count);
}

void SlotMachine1051::SetTextMiniSlotStartFeature() {
  SetTextTopDiamondTotalCount();
  SetTextMiniSlotAllSpinCount(0);
}

void SlotMachine1051::SetTextMiniSlotSpinCount(int count) {
  if (TopDiamond* diamond = GetTopDiamond(miniSlotFeature->GetCurrentMiniSlotIndex()))
    diamond->count->text = std::to_string(count);
}

void SlotMachine1051::SetTextTopDiamondTrailCount(TopDiamond& diamond, int count) {
  SetShown(diamond.pluralExpression, count > 1);
  diamond.count->text = std::to_string(count);
}

void SlotMachine1051::ToggleTopDiamondTotalCount(bool show) {
  for (TopDiamond& diamond : topDiamondList) diamond.totalCount->object->SetActive(show);
}

void SlotMachine1051::ActiveDimTopDiamond(int index) {
  if (TopDiamond* diamond = GetTopDiamond(index)) SetShown(diamond->dim, true);
}
void SlotMachine1051::DeactiveDimTopDiamond() {
  for (TopDiamond& diamond : topDiamondList) SetShown(diamond.dim, false);
}

void SlotMachine1051::TopDiamondCountOn() {
  for (TopDiamond& diamond : topDiamondList)
    if (diamond.isFocus) diamond.animator->SetTrigger(ANIM_TRIGGER_COUNTON);
}

void SlotMachine1051::TopDiamondCountOff(bool resetFocus) {
  for (TopDiamond& diamond : topDiamondList) {
    if (!diamond.isFocus) continue;
    // A count-on trigger that is still pending is dropped first, or it could switch the count on
    // again after this.
    diamond.animator->ResetTrigger(ANIM_TRIGGER_COUNTON);
    diamond.animator->SetTrigger(ANIM_TRIGGER_COUNTOFF);
    if (resetFocus) diamond.isFocus = false;
  }
}

void SlotMachine1051::TopDiamondTriggerHitAndFocusout() {
  for (TopDiamond& diamond : topDiamondList)
    diamond.animator->Play(diamond.isFocus ? ANIM_CLIPNAME_HIT : ANIM_CLIPNAME_FOCUSOUT);
}
// Leaves out the diamonds in focus, so it reaches those that TopDiamondTriggerHitAndFocusout sent
// to the focus-out clip.
void SlotMachine1051::TopDiamondTriggerIdle() {
  for (TopDiamond& diamond : topDiamondList)
    if (!diamond.isFocus) diamond.animator->SetTrigger(ANIM_TRIGGER_IDLE);
}

// --- the diamonds fly up

void SlotMachine1051::SetupDiamondEffectQueue() {
  // Both lists are rebuilt together in the order of the loop. PlayDiamondTrail empties the queue,
  // while the symbol list stays for the sorting orders set in ScatterState and FreespinEndState.
  diamondTrailPositionQueue.clear();
  diamondSymbolList.clear();
  ActionLoopMainSymbols(
      [this](SymbolPosition cell, Symbol& symbol) {
        if (!symbol.isExtra) return;
        diamondTrailPositionQueue.push_back(cell);
        diamondSymbolList.push_back(&symbol);
      },
      true);
}

void SlotMachine1051::SetVisualDiamondSymbol(SymbolVisualType visual) {
  for (const Ref<Symbol>& symbol : diamondSymbolList) symbol->SetVisual(visual);
}

Routine SlotMachine1051::DiamondTrail() {
  co_await WaitForSeconds(topDiamondDelay, true);
  co_await PlayDiamondTrail();
}

Routine SlotMachine1051::PlayDiamondTrail() {
  int reel = 0, count = 0;
  // The loop takes the queue over, so the member is already empty during the waits below.
  for (SymbolPosition cell : std::exchange(diamondTrailPositionQueue, {})) {
    // The count starts again when the reel changes, which relies on the cells coming reel by reel.
    // Cells on reels 0, 0 and 2 get the counts 1, 2 and 1.
    if (std::exchange(reel, cell.reelIndex) != cell.reelIndex) count = 0;
    Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
    symbol->SetVisual(SymbolVisualType::Etc1);
    symbol->LockVisual();
    // Not awaited, so trails overlap: the next one starts after the term delay, whether or not
    // this one has landed.
    StartRoutine(DiamondTrail(cell, ++count));
    co_await WaitForSeconds(diamondTrailTermDelay, true);
  }
}

Routine SlotMachine1051::DiamondTrail(SymbolPosition from, int count) {
  auto reel = static_cast<size_t>(from.reelIndex);
  TopDiamond& diamond = topDiamondList.at(reel);
  // The trail objects are ordered against the rows. With three rows, main index 0 takes child 2.
  Ref<SceneObject> trail = ItemAt(ChildrenOf(diamondsTrailTransformList.at(reel)),
                                  reelGroup->Row() - 1 - from.mainIndex);
  SetShown(trail, true);
  Play(sfxDiamondTrailStart);
  SetTriggerAnimators(ANIM_TRIGGER_ADDSPIN,
                      {backgroundAnimator, diamond.animator, reelGroupAnimator});
  co_await WaitForSeconds(topDiamondCountDelay, true);
  // Written between two equal waits, so the number changes halfway through the trail's time on
  // screen.
  SetTextTopDiamondTrailCount(diamond, count);
  Play(sfxDiamondTrailEnd);
  co_await WaitForSeconds(topDiamondCountDelay, true);
  SetShown(trail, false);
}

}  // namespace slots::s1051
