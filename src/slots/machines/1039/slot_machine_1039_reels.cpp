// What happens on the main grid: symbols that land, anticipations, and mysteries.
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1039/parts_1039.h"
#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {

Ref<BaseReel> SlotMachine1039::MainReel(int reelIndex) const {
  return mainReelGroup->GetReel(reelIndex);
}
Ref<Symbol> SlotMachine1039::ShownSymbol(int reelIndex) const {
  return MainReel(reelIndex)->GetMainSymbol(0, true);
}

// --- a reel lands

void SlotMachine1039::OnMainReelStateStartHandler(int reelIndex, ReelState state,
                                                  Ref<BaseReel> reel) {
  // Links are counted while the reel is still slowing down, so that the next reel can show its
  // anticipation in time; everything else waits for the bounce.
  if (state == ReelState::Slowdown) {
    CountingLinkSymbols(reelIndex, *reel);
  } else if (state == ReelState::Bounce) {
    OnMainReelLanded(reelIndex, *reel);
    if (reelIndex == kLastReel) zoomInOut->ZoomOut(Info->IsLinkRespinStart || IsFullMatch());
  }
}

// The tests are more than questions: the mystery test records the reel and the jackpot test
// updates the match counters. Each therefore runs only if the ones before it have failed. A
// running long spin ends on a symbol that is neither link, mystery nor jackpot.
void SlotMachine1039::OnMainReelLanded(int reelIndex, const BaseReel& reel) {
  if (DetectLinkSymbol(reel)) {
    StickyLinkSymbol(reelIndex, false);
  } else if (DetectMysterySymbol(reelIndex, reel)) {
    Play(sfxMysteryAppear);
  } else if (!DetectJackpotMiddleSymbol(reelIndex, reel) && IsFullMatchReelEffectStarted()) {
    StopJackpotUIAnimation();
    StopLongSpin();
  }
}

// --- link symbols

bool SlotMachine1039::DetectLinkSymbol(const BaseReel& reel) {
  return static_cast<bool>(LinkSymbol1039::Of(reel.GetMainSymbol(0)));
}

// One more would start the link game, or fill the grid.
bool SlotMachine1039::IsLastLinkSymbolDecisive() const {
  // With a trigger of 3 and nine cells, this holds for a count of 2 or 8.
  return linkCount == LINK_TRIGGER_COUNT - 1 || linkCount == kCells - 1;
}

void SlotMachine1039::CountingLinkSymbols(int reelIndex, const BaseReel& reel) {
  // The symbol has not landed yet, so its id is taken from the strip at the stop index. Counting
  // comes before the early returns, which keeps linkCount complete for the last reel too.
  if (IsLinkSymbolID(reel.reelStrip.GetID(reel.StopIndexOnReelStrip), false)) ++linkCount;
  if (reelIndex == kLastReel || mainReelGroup->ignoreInterval) return;
  if (linkCount < mainReelEffect->GetPreset(kLinkPreset).startCount) return;
  // If reel 7 slows down with two links counted, reel 8 decides about the link game, and its
  // effect gets the longer duration.
  bool isDecisive = reelIndex + 1 == kLastReel && IsLastLinkSymbolDecisive();
  mainReelEffect->ShowWithDuration(
      kLinkPreset, reelIndex + 1, isDecisive ? linkReelEffectLastDuration : linkReelEffectDuration);
}

// Leaves two symbols on the reel: the sticky link symbol, moved to the given parent, and a blank
// below it that keeps moving with the reel. The blank supplies the position here and is what
// StickyLinkSymbol syncs to.
Ref<LinkSymbol1039> SlotMachine1039::StickLinkSymbol(BaseReel& reel, int sortingOrder,
                                                     Ref<SceneObject> parent) {
  if (!DetectLinkSymbol(reel)) return {};
  // The symbol must be lifted before the next line replaces it, or the blank would be what gets
  // lifted.
  Ref<Symbol> sticky = reel.AddStickyMainSymbol(0);
  Ref<Symbol> blank = reel.ChangeMainSymbol(0, SYMBOL_NULL);
  sticky->SetAdditionalSortingOrder(sortingOrder);
  sticky->object->SetParent(parent);
  sticky->object->SetPosition(blank->object->Position());
  return SetDirecttPay(LinkSymbol1039::Of(sticky));
}

Ref<LinkSymbol1039> SlotMachine1039::StickOnMainGrid(int reelIndex) {
  return StickLinkSymbol(*MainReel(reelIndex), reelIndex, stickyContainer);
}

bool SlotMachine1039::StickyLinkSymbol(int reelIndex, bool atStart) {
  Ref<LinkSymbol1039> link = StickOnMainGrid(reelIndex);
  if (!link) return false;
  // Counts the cells from this reel to the last, itself included, plus the links already
  // activated. On reel 7 with none activated that is 9 - 7 + 0 = 2, too few, so the symbol just
  // loops; on reel 6 it is 3 and the symbol makes its appearance.
  bool canStartLinkGame = kCells - reelIndex + activatedLinkCount >= LINK_TRIGGER_COUNT;
  if (atStart || !canStartLinkGame) {
    link->Loop();
  } else {
    ++activatedLinkCount;
    link->Appear();
    Play(activatedLinkCount == kCells ? sfxLinkFullAppear
                                      : ItemAt(sfxLinkAppears, activatedLinkCount - 1));
    if (link->IsJackpot()) Play(sfxLinkJackpotAddon);
  }
  // The reel is still bouncing, so the lifted symbol follows the blank until StopSyncLinkSymbols.
  // At the start nothing moves and no sync is needed.
  if (!atStart) link->SyncYpos(MainReel(reelIndex)->GetMainSymbol(0)->object, 1);
  return true;
}

void SlotMachine1039::ForEachLinkSymbol(void (LinkSymbol1039::*action)()) {
  for (int reel = 0; reel < kCells; ++reel)
    if (Ref<LinkSymbol1039> link = LinkSymbol1039::Of(ShownSymbol(reel))) ((*link).*action)();
}

void SlotMachine1039::StopSyncLinkSymbols() {
  if (linkCount != 0) ForEachLinkSymbol(&LinkSymbol1039::StopSyncYpos);
}

void SlotMachine1039::ClearStickiedSymbols(bool restoreIds) {
  for (int reelIndex = 0; reelIndex < kCells; ++reelIndex) {
    Ref<BaseReel> reel = MainReel(reelIndex);
    if (!reel->IsStickyMainSymbol(0)) continue;
    // The id is copied because the sticky symbol is removed on the next line. Without restoreIds
    // the blank stays on the reel.
    std::string id = ShownSymbol(reelIndex)->id;
    reel->RemoveAllStickySymbols();
    if (restoreIds) SetDirecttPay(LinkSymbol1039::Of(reel->ChangeMainSymbol(0, id)));
  }
}

void SlotMachine1039::ChangeStartingSymbolsOnNormal() {
  for (int reel = 0; reel < kCells; ++reel) {
    // A mystery is resolved first, because its result may be a link symbol, which the next call
    // then lifts like one that was there from the start.
    if (ShownSymbol(reel)->isExtra)
      MainReel(reel)->ChangeMainSymbol(0, GetMysteryResultOrRandomID(reel));
    StickyLinkSymbol(reel, true);
  }
}

// --- jackpot symbols

bool SlotMachine1039::DetectJackpotMiddleSymbol(int reelIndex, const BaseReel& reel) {
  Ref<Symbol> symbol = reel.GetMainSymbol(0);
  if (!symbol->isJackpot) return false;
  if (fullMatchStartSymbolID.empty()) fullMatchStartSymbolID = symbol->id;
  if (!DetectFullMatchJackpotSymbol(reel)) return true;
  // fullMatchSameCount takes in every match, the other counter just an unbroken run. With matches
  // on reels 0, 1 and 3 but not on 2, the first ends at 3 and the second stays at 2, since no
  // later index can equal it again.
  ++fullMatchSameCount;
  if (reelIndex != fullMatchConsecutivelyCount) return true;  // the run from reel 0 is broken
  if (++fullMatchConsecutivelyCount < fullMachingSymbolAppearMinCount) return true;
  Play(ItemAt(sfxMiddleAppears, reelIndex));
  symbol->SetVisual(Look::Etc1, 0);
  if (fullMatchLongSpining) symbol->SetVisual(Look::Etc2, 1);
  return true;
}

bool SlotMachine1039::DetectFullMatchJackpotSymbol(const BaseReel& reel) const {
  Ref<Symbol> symbol = reel.GetMainSymbol(0);
  return symbol->isJackpot && symbol->id == fullMatchStartSymbolID;
}

void SlotMachine1039::StopJackpotUIAnimation() {
  fullMatchStartSymbolID.clear();
  slotUI->StopJackpotAnimation();
}

// --- anticipations

void SlotMachine1039::OnMainReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel) {
  bool isFullMatch = IsFullMatchReelEffect(presetIndex);
  // The flag is set by the test itself, so the effects of later reels do not start the loop again.
  // It must be set before PlayPiggyLongSpin starts, which runs only as long as it holds.
  if (isFullMatch && !std::exchange(fullMatchLongSpining, true)) {
    slotUI->JackpotLongspin(presetIndex);
    Play(sfxFullMatcheLongspin);
    StartRoutine(PlayPiggyLongSpin());
  }
  Play(isFullMatch ? longSpinJackpot : longSpinLink);
  // A full match zooms in on the last reel each time, a link anticipation only when that reel can
  // still decide something.
  if (reelIndex == kLastReel && (isFullMatch || IsLastLinkSymbolDecisive()))
    zoomInOut->ZoomIn(reel->object->Position(), 1);
}

void SlotMachine1039::OnReelEffectDisapperDetail(int presetIndex, int, Ref<SceneObject>) {
  Stop(IsFullMatchReelEffect(presetIndex) ? longSpinJackpot : longSpinLink);
}

// Repeats the animation on the leading jackpot symbols at each interval. Reels still in motion are
// skipped, and the first resting reel with another symbol ends the pass. StopLongSpin ends the
// loop by clearing the flag, which is noticed after the current wait.
Routine SlotMachine1039::PlayPiggyLongSpin() {
  while (fullMatchLongSpining) {
    for (int reelIndex = 0; reelIndex < kCells; ++reelIndex) {
      Ref<BaseReel> reel = MainReel(reelIndex);
      if (reel->CurrentState == ReelState::Spin || reel->CurrentState == ReelState::Slowdown)
        continue;
      Ref<Symbol> symbol = reel->GetMainSymbol(0);
      if (!symbol->isJackpot) break;
      if (auto part = symbol->GetComponent<MiddleJackpotSymbol1039>(); part && part->CanLongSpin())
        symbol->SetVisual(Look::Etc2, 0);
    }
    co_await Seconds(fullMatchLongSpinInterval);
  }
}

void SlotMachine1039::StopLongSpin() {
  if (!std::exchange(fullMatchLongSpining, false)) return;
  // Only symbols in the long spin look go back to idle; those with another look keep it.
  for (int reel = 0; reel < kCells; ++reel)
    if (Ref<Symbol> symbol = MainReel(reel)->GetMainSymbol(0);
        symbol->isJackpot && symbol->GetVisual().visualType == Look::Etc2)
      symbol->SetVisual(Look::Idle);
}

// --- mysteries

bool SlotMachine1039::DetectMysterySymbol(int reelIndex, const BaseReel& reel) {
  Ref<Symbol> symbol = reel.GetMainSymbol(0);
  if (!symbol->isExtra) return false;
  if (symbol->id == SYMBOL_M_NORMAL) mysteryNormalIndexList.push_back(reelIndex);
  if (symbol->id == SYMBOL_M_LINK) mysteryLinkIndexList.push_back(reelIndex);
  return true;
}

bool SlotMachine1039::GetChance(float rate) { return DrawAtMost(rate); }

bool SlotMachine1039::CheckWinMultiplier(float threshold) const {
  auto win = static_cast<float>(Info->SpinResult.WinCoinsHit);
  // Both amounts are cast to float so that the division keeps its fraction. With a threshold of 10
  // and a bet of 100, a win of 1000 passes and 999 does not.
  return win / static_cast<float>(GetCurrentTotalBet()) >= threshold;
}

// The cases are tried in order and the first that fits decides alone: a failed draw there does not
// fall through to the next. Each call with useChance draws anew, so normal and link mysteries may
// differ in their hint.
bool SlotMachine1039::HasMysteryExpection(bool useChance) const {
  auto holds = [useChance](float rate) { return !useChance || GetChance(rate); };
  int mysteries = static_cast<int>(mysteryNormalIndexList.size() + mysteryLinkIndexList.size());
  // Seven equal jackpot symbols and two mysteries make nine, so the mysteries complete the match.
  if (mysteries + fullMatchSameCount == kCells && IsFullMatch()) return holds(mysteryFullmatchRate);

  bool fillGrid = mysteries + linkCount == kCells;
  // The mysteries must be what reaches the trigger: two links and one mystery qualify, four links
  // and one mystery do not, unless the grid is filled.
  bool makeTrigger = linkCount < LINK_TRIGGER_COUNT && mysteries + linkCount >= LINK_TRIGGER_COUNT;
  if (Info->IsLinkRespinStart && (fillGrid || makeTrigger)) return holds(mysteryLinkRate);

  return mysteries >= mysteryBigwinMinCount && CheckWinMultiplier(mysteryBigwinMinMultiplier) &&
         holds(mysteryBigwinRate);
}

bool SlotMachine1039::IsAllFeatureComplete() const {
  // An empty list counts as complete.
  return std::ranges::none_of(featureYieldsList, &RoutineHandle::IsRunning);
}

Routine SlotMachine1039::OpenMysterySymbolAll() {
  // Both kinds open side by side, and the wait below lasts until the slower one is done.
  if (!mysteryNormalIndexList.empty()) OpenMysteryNormals();
  if (!mysteryLinkIndexList.empty()) OpenMysteryLinks();
  if (!featureYieldsList.empty()) {
    co_await Until([this] { return IsAllFeatureComplete(); });
    featureYieldsList.clear();
    // No chance is drawn here, so a great result is emphasized even if it was not hinted at
    // beforehand.
    if (HasMysteryExpection(false)) {
      EmphasizeMysteries();
      co_await Seconds(mysteryAmazingHitDelay);
    } else {
      bool hasWon = Info->TotalWinCoins > 0 || Info->IsLinkRespinStart;
      co_await Seconds(hasWon ? mysteryHitDelay : mysteryFailDelay);
    }
  }
  for (int reel = 0; reel < kCells; ++reel)
    if (ShownSymbol(reel)->isExtra) MainReel(reel)->RemoveAllStickySymbols();
}

void SlotMachine1039::EmphasizeMysteries() {
  for (int reel : mysteryNormalIndexList) SetShown(ItemAt(mysteryAreas, reel), true);
  for (int reel : mysteryLinkIndexList) SetShown(ItemAt(mysteryAreas, reel), true);
  isMysteryAmazingHit = true;
  if (Info->IsLinkRespinStart) Play(sfxOpenMysteryHit);
  zoomInOut->Emphasis();
  EmphasisMachine();
}

Routine SlotMachine1039::OpenMysteries(bool areLinks) {
  const std::vector<int>& reels = areLinks ? mysteryLinkIndexList : mysteryNormalIndexList;
  bool expectation = HasMysteryExpection(true);
  Play(expectation ? sfxOpenMysteryFocus : sfxOpenMystery);
  if (expectation) Play(sfxOpenMysteryFocsuEnd);

  std::string firstResult;
  // All shells open before any result is animated. The first result found also tells whether
  // anything opened; if none did, the routine ends without its waiting time.
  for (int reel : reels)
    if (OpenMysterySymbol(reel, GetMysteryResultID(reel), expectation) && firstResult.empty())
      firstResult = GetMysteryResultID(reel);
  if (firstResult.empty()) co_return;

  for (int reel : reels) {
    if (areLinks)
      AppearLinkFromDoor(reel, expectation);
    else if (expectation && firstResult == fullMatchStartSymbolID)
      ShownSymbol(reel)->SetVisual(Look::Etc1, 0);
  }
  // OpenMysterySymbolAll waits for this routine to finish, so this time sets how long the opening
  // lasts.
  co_await Seconds(expectation ? mysteryFeatureOpenDuration : mysteryOpenDuration);
}

// The shell opens over the result. It is no sticky symbol, since a link result needs that place.
Ref<Symbol> SlotMachine1039::OpenMysterySymbol(int reelIndex, std::string_view resultID,
                                               bool expectation) {
  // Without a result the reel is left untouched and the mystery stays closed.
  if (resultID.empty()) return {};
  Ref<BaseReel> reel = MainReel(reelIndex);
  Ref<Symbol> shell = reel->AddStickyMainSymbol(0);
  reel->ChangeMainSymbol(0, resultID);
  shell->SetVisual(Look::Hit, expectation ? 1 : 0);
  if (expectation) effectPlayer->MysteryFocus(shell->object->Position());
  shell->SetAdditionalSortingOrder(reelIndex);
  shell->object->SetParent(mysteryContainer, true);
  // The shell gives up its sticky place but lives on, because the list below still needs it until
  // ClearOpenedMysterySymbols destroys it through the same reel.
  reel->RemoveStickyMainSymbol(0, false);
  openedMysterySymbolList.push_back({reel, shell});
  return shell;
}

void SlotMachine1039::AppearLinkFromDoor(int reelIndex, bool expectation) {
  if (Ref<LinkSymbol1039> link = StickOnMainGrid(reelIndex)) link->AppearFromDoor(expectation);
}

void SlotMachine1039::ClearOpenedMysterySymbols() {
  // The list is emptied before the loop runs, so a second call finds nothing to destroy twice.
  for (auto& [reel, shell] : std::exchange(openedMysterySymbolList, {})) reel->DestorySymbol(shell);
}

}  // namespace slots::s1039
