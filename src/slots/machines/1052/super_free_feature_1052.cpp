/*
 * Runs the super free spins on a reel group of their own, with the wild cells of the current wedge
 * held as sticky symbols. Initialize comes first and stores the extra info and the scatter time;
 * OnStart then copies the wild cells, swaps in the reel group, feeds the strips and adds the wilds
 * after a delay. In a spin, SpinStart cuts the links between covered symbols and their sticky
 * ones, SpinPreStop sets the anticipation times, and SpinEnd restores those times and links again.
 * Nearly all steps work from currentWildInfo, so it must be filled before them.
 */
#include "slots/machines/1052/super_free_feature_1052.h"

#include "engine/text/format.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1052/anticipation_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(SuperFreeFeature1052, slotMachine, feed, reelGroup, stickyManager, reelBlock, reelEffect,
       wildToOhterSymbols, wildStickyDelayTime, appearTime, spinEndDelayTime, unblockTime,
       wildInitStickyTime, wildTransitionDelayTime, defaultReelEffectDuration,
       shortReelEffetcDuration, reelEffectSound, reelEffectHitSound, wildAttachSound, loopVisual,
       appearVisual)
METHODS(SuperFreeFeature1052, OnSignalStart, OnSignalEnd)

void SuperFreeFeature1052::OnCreated() {
  // The strip feed may be left unset if it sits on the same object.
  if (!feed) feed = GetComponent<ReelStripFeed>();
  reelBlock->object->SetActive(false);
}

void SuperFreeFeature1052::Initialize(Ref<ExtraInfo1052> extras) {
  extraInfo = extras;
  reelGroup->OnStateEnd.Add(this, &SuperFreeFeature1052::OnReelStateEnd);
  ListenToAnticipation(*reelEffect, this);
  // Remembered now because a signal later sets the preset's time to 0, and ResetReelEffectDuration
  // needs the original to put back.
  reelEffectDuration = reelEffect->GetPreset(kScatterPreset).duration;
}

void SuperFreeFeature1052::OnStart(bool init) {
  currentWildInfo = extraInfo->GetCurrentWedgeInfo();
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
  // The strips have to be in place before InitializeReels jumps to stop indexes on them.
  FeedToReelStrip();
  InitializeReels(init);
  // This only starts a timer, so the wilds are not yet on the reels when OnStart returns.
  AddWildSticky(init);
}

RoutineHandle SuperFreeFeature1052::AddWildSticky(bool init) {
  return After(wildStickyDelayTime, [this, init] { AddStickySymbol(init); });
}

void SuperFreeFeature1052::OnEnd() {
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotMachine->ResetSpinReelIndex();
  ReelGroupHelper(reelGroup).RemoveAllStickySymbols();
}

void SuperFreeFeature1052::FeedToReelStrip() {
  LogDebug("FeedToReelStrip");
  feed->Feed(slotMachine->Info->GetReelsAt(0));
}

void SuperFreeFeature1052::InitializeReels(bool init) {
  const SpinResult& result = slotMachine->Info->SpinResult;
  for (int reelIndex = 0; reelIndex < reelGroup->Column(); ++reelIndex) {
    Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
    // With no result yet there is no stop to jump to, and the reels keep their position.
    if (result.UpdatedCount > 0)
      reel->reelStrip.Jump(result.GetStopInfo(reelIndex).stopIndexOnReelStrip);
    reel->Initialize();
    for (int row = 0; row < reel->mainSymbolsLength; ++row) {
      Ref<Symbol> symbol = reel->GetMainSymbol(row);
      // Link symbols are replaced only in a new game; otherwise they stay on the first screen.
      // Wilds and scatters are replaced in both cases.
      bool isSpecial = symbol->isWild || symbol->isScatter || (init && symbol->isLink);
      if (const std::string* id = isSpecial ? DrawOne(wildToOhterSymbols) : nullptr) {
        LogDebug("Wild symbol to {0} :reelindex / mainIndex: {1} - {2}", *id, reelIndex, row);
        // The replacement is taken over here so that the Idle below reaches it and not the symbol
        // it displaced.
        symbol = reel->ChangeMainSymbol(row, *id);
      }
      symbol->SetVisual(SymbolVisualType::Idle);
    }
  }
}

// --- the wilds

void SuperFreeFeature1052::AddStickySymbol(bool init) {
  for (auto [reelIndex, row] : currentWildInfo)
    stickyManager->SetWildStickyForSuperFreeStart(reelIndex, row, init);
  // A new game leaves its wilds to OnWildStickyEffect, which shows them one by one; otherwise they
  // appear at once.
  if (!init) OnWildStickyEffectImmediately();
}

void SuperFreeFeature1052::OnWildStickyEffectImmediately() {
  for (auto [reelIndex, row] : currentWildInfo)
    stickyManager->OnWildStickyImmediatly(reelIndex, row);
}

Routine SuperFreeFeature1052::OnReelUnBlock() {
  // Makes a second call harmless: with the block already hidden there is neither a trigger nor a
  // wait.
  if (!reelBlock->object->IsActiveSelf()) co_return;
  reelBlock->SetTrigger(TRIGGER_UNBLOCK);
  // The block has to stay active while its animation plays, and is hidden only afterwards.
  co_await Seconds(unblockTime);
  reelBlock->object->SetActive(false);
}

Routine SuperFreeFeature1052::OnWildStickyEffect() {
  // Sorting works on a copy because GetWildWedgeIndex returns positions in the original order.
  std::vector<SymbolPosition> cells = currentWildInfo;
  std::ranges::sort(cells, {},
                    [](SymbolPosition cell) { return std::pair(cell.reelIndex, -cell.mainIndex); });
  for (SymbolPosition cell : cells) {
    Play(wildAttachSound);
    // Started without waiting for its end, so the effects overlap if one lasts longer than
    // wildInitStickyTime.
    StartRoutine(stickyManager->OnWildStickyEffect(cell.reelIndex, cell.mainIndex));
    co_await Seconds(wildInitStickyTime);
  }
  co_await Seconds(wildTransitionDelayTime);
  LogDebug("OnWildStickyEffect End");
}

int SuperFreeFeature1052::GetWildWedgeIndex(int reelIndex, int mainSymbolIndex) const {
  return LudraExtensions::IndexOf(currentWildInfo, SymbolPosition{reelIndex, mainSymbolIndex});
}

Ref<Symbol> SuperFreeFeature1052::StickyIn(SymbolPosition cell) const {
  Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
  // Callers use the null for a cell without a sticky symbol as their test.
  return reel->IsStickyMainSymbol(cell.mainIndex) ? reel->GetMainSymbol(cell.mainIndex, true)
                                                  : nullptr;
}

// Also when the feature is left: these symbols go back to the pool that all reels share.
void SuperFreeFeature1052::RemoveDelegateSymbol() {
  // The list is emptied before the walk, so a repeated call finds nothing left to clear.
  for (const Ref<Symbol>& symbol : std::exchange(delegateList, {}))
    if (symbol) symbol->ClearVisualDelegate();
}

// --- a spin

void SuperFreeFeature1052::SpinStart() {
  // Only the first reel gets its time here; SpinPreStop sets it for all reels before they stop.
  OnInitializeFirstReelEffectDuration();
  // The links go first, so that Idle is set on symbols that no longer pass their looks on.
  RemoveDelegateSymbol();
  ReelGroupHelper(reelGroup).SetVisualAllSymbols(SymbolVisualType::Idle);
}

void SuperFreeFeature1052::SpinPreStop() {
  // New strips must be fed before the reels stop on them.
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip();
  SetReelEffectDuration();
}

Routine SuperFreeFeature1052::SpinEnd() {
  ResetReelEffectDuration();
  LinkCoveredSymbols();
  co_await Seconds(spinEndDelayTime);
  LinkCoveredSymbols();  // a merge has meanwhile put its wild back into the pool
}

void SuperFreeFeature1052::LinkCoveredSymbols() {
  // Drops the old links first, as the symbols in these cells may have changed since the last call.
  RemoveDelegateSymbol();
  // Cells whose wild is not sticky yet are passed over. The list keeps exactly the symbols that
  // got a delegate, which is what RemoveDelegateSymbol has to undo.
  for (SymbolPosition cell : currentWildInfo)
    if (Ref<Symbol> sticky = StickyIn(cell))
      delegateList.emplace_back(SymbolIn(*reelGroup, cell))->SetVisualDelegate(sticky);
}

void SuperFreeFeature1052::LinkRespinScatterState() {
  for (SymbolPosition cell : currentWildInfo) {
    if (Ref<Symbol> sticky = StickyIn(cell))
      sticky->SetVisual(sticky->isLink ? loopVisual : SymbolVisualType::Idle, 1);
    if (Ref<Symbol> symbol = SymbolIn(*reelGroup, cell, true); symbol->isLink)
      symbol->AddSubstituteVisual(SymbolVisualType::Hit, 0, SymbolVisualType::Hit, 2);
  }
}

void SuperFreeFeature1052::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // The end of the slowdown is taken as the landing of the reel; other states do not matter here.
  if (state != ReelState::Slowdown) return;
  for (int row = 0; row < reel->mainSymbolsLength; ++row)
    if (Ref<Symbol> symbol = reel->GetMainSymbol(row); symbol->isLink)
      StartRoutine(
          SetVisualAppear(reel, symbol, reelIndex, row, GetWildWedgeIndex(reelIndex, row)));
  // After the last reel there is nothing left to anticipate, so a sound still running is cut off.
  if (reelIndex == reelGroup->Column() - 1 && reelEffectSound->IsInPlay()) Stop(reelEffectSound);
}

Routine SuperFreeFeature1052::SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex,
                                              int row, int wedgeIndex) {
  // A link on a wild cell is handed straight to the sticky manager, without the appear visual or
  // its wait.
  if (wedgeIndex >= 0) {
    stickyManager->SetStickyForSuperFree(symbol, reelIndex, row);
    co_return;
  }
  symbol->SetVisual(appearVisual);
  symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, loopVisual, 0);
  // Gives the appear visual its time before the symbol is made sticky.
  co_await Seconds(appearTime);
  co_await stickyManager->OnSticky(reel, reelIndex, row, false);
}

// --- anticipation

void SuperFreeFeature1052::OnSignalStart() {
  slotMachine->IsSignalOn = true;
  // Sets both anticipation times to 0 for this spin; SpinEnd brings them back.
  OnInitializeReelEffectDuration();
}

void SuperFreeFeature1052::OnSignalEnd() { slotMachine->IsSignalOn = false; }

void SuperFreeFeature1052::OnReelEffectAppear(int, int, Ref<BaseReel>) {
  // With a signal on, the effect is hidden as soon as it appears. Otherwise the sound starts only
  // if it is not yet running, so several reels share one.
  if (slotMachine->IsSignalOn)
    reelEffect->HideAll(true);
  else if (!reelEffectSound->IsInPlay())
    Play(reelEffectSound);
}

void SuperFreeFeature1052::OnSymbolAppeared(const ReelEffect::TriggeredInfo& info) {
  ShowCountedSymbol(*reelGroup, info, appearVisual, reelEffectSound, reelEffectHitSound);
}

void SuperFreeFeature1052::OnInitializeReelEffectDuration() {
  SetAnticipationTimes(*reelEffect, 0, 0);
}

void SuperFreeFeature1052::ResetReelEffectDuration() {
  SetAnticipationTimes(*reelEffect, reelEffectDuration, defaultReelEffectDuration);
}

void SuperFreeFeature1052::SetReelEffectDuration() {
  for (int reelIndex = 0; reelIndex < reelGroup->Column(); ++reelIndex)
    SetReelEffectDuration(reelIndex);
}

void SuperFreeFeature1052::SetReelEffectDuration(int reelIndex) {
  // The short time needs a sticky link in each row: with the default times, four of four rows give
  // 0.5 seconds, three of four give 1.9.
  bool isFull = true;
  for (int row = 0; row < reelGroup->Row(); ++row) {
    Ref<Symbol> sticky = StickyIn({reelIndex, row});
    isFull &= sticky && sticky->isLink;
  }
  SetLinkAnticipationTime(*reelEffect, reelIndex,
                          isFull ? shortReelEffetcDuration : defaultReelEffectDuration);
}

}  // namespace slots::s1052
