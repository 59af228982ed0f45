/*
 * Plays the link respins on a grid of its own, in which each cell is a separate reel. Initialize
 * puts this grid in place of the main machine's reels and LinkEnd gives them back. In between, a
 * respin goes through SpinStart, SpinPreStop, SpinStop and SpinEnd. The shared state is spinOrder:
 * it starts with the full order, loses cells as pinatas stick or join a block, and what remains is
 * what spins next. Pinatas stick as their reels stop, while blocks are formed in SpinEnd.
 */
#include "slots/machines/1042/link_feature_1042.h"

#include "engine/ui/renderer.h"
#include "slots/machines/1042/displays_1042.h"
#include "slots/machines/1042/link_merge_1042.h"
#include "slots/machines/1042/slot_machine_1042.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

FIELDS(LinkFeature1042, slotMachine, reelGroup, feed, stickyRoots, spinUI, linkMerge,
       defaultStripChunk, wildSymbolID, pinataSymbolID, linkSubstitutableIds, playStartDelayTime,
       spinStartDelayTime, spinEndDelayTime, transitionTime, mergeTime, resultStartDelayTime,
       appearStartDelayTime, defaultIntervalTime, reelStopSound, MAIN_SYMBOL_INDEX, appearVisual)
METHODS(LinkFeature1042, SetSuperBonusMerge)
FIELDS(LinkMultiplePinata1042, onAppearMerge, onSetMergeSymbol, onSpinCountAdd, onEnd)
METHODS(LinkMultiplePinata1042, AppearMerge, SetMergeSymbol, SetSpinCountAdd, OnEnd)

void LinkFeature1042::OnCreated() {
  sortingGroups_ = object->GetComponentsInChildren<SortingGroup>(true);
}

void LinkFeature1042::OnDisabled() {
  SetShown(spinUI, false);
  EnableSortingGroups(false);
}

void LinkFeature1042::EnableSortingGroups(bool on) {
  for (const Ref<SortingGroup>& group : sortingGroups_)
    if (group) group->SetEnabled(on);
}

// --- start and end

Routine LinkFeature1042::Initialize(std::vector<std::string> startSymbolIDList, bool isSuper) {
  isSuperBonus = isSuper;
  linkMerge->Initialize(reelGroup);
  OverrideReelGroup();
  // The order must be full before SetupReelGroup, which already takes out the cells that start
  // with a pinata.
  spinOrder.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  SetupReelGroup(startSymbolIDList);
  spinUI->object->SetActive(true);
  // The entrance, which plays only at the start of a super game, adds the respins that this holds
  // back.
  spinUI->Initiailze(isSuper && !startSymbolIDList.empty());
  // Without start symbols the grid comes from the current result, so its blocks are merged right
  // away. A super game with start symbols just stores its block here; GetSuperBonusPos and
  // SetSuperBonusMerge use it later.
  if (startSymbolIDList.empty())
    co_await OnPinataMerge(true);
  else if (isSuper)
    superBonusSymPos_ = GetMergeSymbolPosForSuperBonusInit(SpinExtras(*slotMachine->Info));
  co_await Seconds(playStartDelayTime);
}

void LinkFeature1042::OverrideReelGroup() {
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
}

void LinkFeature1042::SetupReelGroup(const std::vector<std::string>& startIds) {
  FeedToReelStrip();
  startIds.empty() ? InitializeReels() : InitializeReels(startIds);
  for (int cell = 0; cell < reelGroup->Column(); ++cell) SetStickySymbol(cell, 0);
  // Both handlers are registered under this object, and LinkEnd removes them by it. Skipping
  // LinkEnd would make them run twice in the next game.
  reelGroup->OnStateStart.Add(this, &LinkFeature1042::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &LinkFeature1042::OnReelStateEnd);
}

void LinkFeature1042::FeedToReelStrip() {
  LogDebug("FeedToReelStrip");
  FeedWithDefaultStrip(*feed, slotMachine->Info->GetReelsAt(0), defaultStripChunk);
}

void LinkFeature1042::SubstituteIdleLooks() {
  // Substitutes are global, so old ones are cleared before new ones are added, and OnResult clears
  // them again at the end.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (const std::string& id : linkSubstitutableIds)
    Symbol::AddSubstituteVisualAtGlobal(id, SymbolVisualType::Idle, 0, SymbolVisualType::Idle, 1);
}

void LinkFeature1042::InitializeReels() {
  LogDebug("InitializeReels to start");
  SubstituteIdleLooks();
  ReelStripJumpToSyms();
  InitializeEachReel(*reelGroup);
}

void LinkFeature1042::InitializeReels(const std::vector<std::string>& startIds) {
  LogDebug("InitializeReels");
  SubstituteIdleLooks();
  for (int cell = 0; const std::string& id : startIds) {
    // Start ids are matched to cells by position, so the list must not be longer than the grid.
    BaseReel& reel = *reelGroup->GetReel(cell++);
    reel.Initialize();
    SetReelStripIndexExceptSymbol(reel);
    reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
  }
}

void LinkFeature1042::ReelStripJumpToSyms() {
  JumpStripsToGrid(*reelGroup, reelStripHelper_, slotMachine->Info->GetSyms(),
                   [](std::vector<std::string>& ids, int) { SetNoSymbols(ids); });
}

void LinkFeature1042::SetNoSymbols(std::vector<std::string>& ids) {
  for (std::string& id : ids)
    if (SlotMachine1042::IsNoLinkSymbol(id)) id = std::to_string(RandomInt(1, 10));
}

// A strip of nothing but wilds is left after one turn.
void LinkFeature1042::SetReelStripIndexExceptSymbol(BaseReel& reel) {
  ReelStrip& strip = reel.reelStrip;
  strip.Jump(RandomInt(1, strip.Length()));
  // Moves on from the random position until the current symbol is no wild: if the strip shows
  // wild, wild, 4 from there, it stops at 4 after two steps.
  for (int i = 0; i < strip.Length() && strip.GetCurrentID() == wildSymbolID; ++i) strip.Next();
}

void LinkFeature1042::SetStickySymbol(int cell, int visualIndex) {
  using enum SymbolVisualType;
  Ref<BaseReel> reel = reelGroup->GetReel(cell);
  Ref<Symbol> landed = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  // Cells that are already sticky or hold something else are left alone, so the method can be
  // called for any cell, and more than once.
  if (reel->IsStickyMainSymbol(MAIN_SYMBOL_INDEX) || landed->id != pinataSymbolID) return;
  StickWithValue(*reel, MAIN_SYMBOL_INDEX, pinataSymbolID, {}, stickyRoots)
      ->SetVisual(Etc3, visualIndex);
  std::erase(spinOrder, cell);
  // The landed symbol stays on the reel under its sticky copy. Its look and its idle look are both
  // switched to Etc7 and its value is emptied, so that a return to idle doesn't bring the usual
  // picture back.
  landed->SetVisual(Etc7, 0);
  landed->AddSubstituteVisual(Idle, 0, Etc7, 0);
  landed->SetValue({});
}

int LinkFeature1042::GetSuperBonusPos() {
  // More than a lookup: the cells of the stored block also leave the spin order.
  SetSpinOrderbyMerge(superBonusSymPos_);
  return GetMainMergeReelIndex(superBonusSymPos_);
}

void LinkFeature1042::SetSuperBonusMerge() {
  linkMerge->SetMergeForSuperBonusInit(superBonusSymPos_);
}

void LinkFeature1042::LinkEnd() {
  LogDebug("LinkEnd");
  reelGroup->OnStateStart.RemoveAllOf(this);
  reelGroup->OnStateEnd.RemoveAllOf(this);
  for (BaseReel& reel : reelGroup->Reels()) reel.RemoveAllStickySymbols();
  linkMerge->OnEnd();
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotMachine->ResetSpinReelIndex();
}

// --- a respin

Routine LinkFeature1042::SpinStart() {
  slotMachine->SetSpinReelIndex(spinOrder);
  co_await Seconds(spinStartDelayTime);
  spinUI->OnHitRespinText();
}

void LinkFeature1042::SpinPreStop() {
  // Reads the count from the slot machine's info, so the answer of this respin has to be in place
  // by now.
  spinUI->UpdateRespinCount();
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip();
}

void LinkFeature1042::SpinStop() { KeepStopsInOrder(slotMachine->Info->SpinResult, spinOrder); }

void LinkFeature1042::OnReelStateStart(int, ReelState state, Ref<BaseReel>) {
  if (state == ReelState::Slowdown) Play(reelStopSound);
  if (state == ReelState::Spin) SetReelInfoForReelStopInterval();
}

// Every cell takes one beat of the stop rhythm, whether it spins or not.
void LinkFeature1042::SetReelInfoForReelStopInterval() {
  // With an interval of 0.1 and cells A, B, C, D of which B and C are held, A gets 0.1, the sum
  // grows to 0.2 at B and 0.3 at C, and D gets 0.3. D thus stops as late after A as if B and C had
  // stopped in between.
  float interval = defaultIntervalTime;
  for (int cell : SPIN_ORDERS) {
    bool spins = std::ranges::count(spinOrder, cell) > 0;
    if (!spins) interval += defaultIntervalTime;
    reelGroup->GetReelInfo(cell).stopIntervalDefault = interval;
    if (spins) interval = defaultIntervalTime;
  }
}

void LinkFeature1042::OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (symbol->id == pinataSymbolID) StartRoutine(OnAppear(reel, symbol, cell));
}

Routine LinkFeature1042::OnAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int cell) {
  Ref<SortingGroup> group = reel->GetComponent<SortingGroup>();
  // The group is off just while the appear visual plays and must be on again before the symbol
  // sticks.
  if (group) group->SetEnabled(false);
  symbol->SetVisual(appearVisual, 0);
  co_await Seconds(appearStartDelayTime);
  if (group) group->SetEnabled(true);
  SetStickySymbol(cell, 0);
}

Routine LinkFeature1042::SpinEnd() {
  // The same delay that OnAppear waits, so that pinatas which have landed are sticky before blocks
  // are formed.
  co_await Seconds(appearStartDelayTime);
  if (slotMachine->Info->IsLinkRespinEnd)
    co_await OnResult();
  else
    co_await OnPinataMerge(false);
  co_await Seconds(spinEndDelayTime);
}

// --- blocks

Routine LinkFeature1042::OnPinataMerge(bool isAtStart) {
  return OnTransitionMergeSymbol(GetMergeSymbolPos(SpinExtras(*slotMachine->Info)), isAtStart);
}

Routine LinkFeature1042::OnTransitionMergeSymbol(std::vector<Cells> groups, bool isAtStart) {
  bool changed = false, merged = false;
  for (const Cells& cells : groups) {
    SetSpinOrderbyMerge(cells);
    // All groups change first and share one wait, then all merge and share another; with nothing
    // to change or merge, the wait is dropped. The |= still calls the method once a group has
    // returned true, whereas || would skip the remaining groups.
    changed |= linkMerge->OnTransitionSymbol(cells, isAtStart);
  }
  if (changed) co_await Seconds(transitionTime);
  for (int i = 0; const Cells& cells : groups)
    merged |= linkMerge->OnMergeSymbol(cells, GetVisualIndex(i++));
  if (merged) co_await Seconds(mergeTime);
}

void LinkFeature1042::SetSpinOrderbyMerge(const Cells& cells) {
  for (int cell : cells) std::erase(spinOrder, cell);
}

Routine LinkFeature1042::OnResult() {
  LogDebug("OnResult ");
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  spinUI->OnResult();
  // The result blocks must be set before the two calls below, whose return values decide whether
  // there is a wait. The single symbols then play to their end before the merged ones.
  linkMerge->SetResultMerge(*slotMachine->Info);
  if (linkMerge->OnResultTransition()) co_await Seconds(transitionTime);
  if (linkMerge->OnResultMerge()) co_await Seconds(mergeTime);
  co_await Seconds(resultStartDelayTime);
  co_await linkMerge->OnResultNormal();
  co_await linkMerge->OnResultMergePress();
}

}  // namespace slots::s1042
