/*
 * Lays overlay symbols above reel cells and keeps one record for each link symbol in
 * stickySymbolList, which the spin, bet and wild code all work from. A feature change or a new bet
 * clears that list, then starts a routine per cell that waits for its reel, asks extraInfo what
 * the cell holds and makes it stick or leaves it loose. Before a spin the badges count down and
 * run-out entries give their cells back; afterwards the remaining ones get new values and visuals.
 * Reels are reached through currentInfo, so a feature must be set first.
 */
#include "slots/machines/1052/sticky_manager_1052.h"

#include "engine/animation/skeleton.h"
#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "slots/machines/1052/link_symbols_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(StickyManager1052::StickyFeatureInfo, featureKind, reelGroup, stickyRoots, stickyWheelRoots)
FIELDS(StickyManager1052, stickyFeatureInfos, wildCombineTime, wildStickyTime,
       wildStickyCombineTime, loopVisual, wildCombineVisual, emptyVisual, wildHitVisual,
       stickSymbolLocalZ)
METHODS(StickyManager1052, OnChangeFeature)

// --- one symbol

void StickyManager1052::StickyLinkSymbol::SetSkin(std::string_view skinName) const {
  symbol->SetSkin(skinName);
}
void StickyManager1052::StickyLinkSymbol::DecreaseCount() const { symbol->DecreaseBadgeCount(); }
void StickyManager1052::StickyLinkSymbol::ScaleUp(bool update) const { symbol->ScaleUp(update); }

// Three kinds of entry keep their size: those merged with a wild, those UpdateInfo has not yet
// reached, and those whose badge is above MAX_STICKY_LINK_COUNT. A badge of 3 still scales down, a
// badge of 4 does not.
void StickyManager1052::StickyLinkSymbol::ScaleDown() const {
  if (!IsWildCombine && !isFirstShow && symbol->GetBadgeCount() <= MAX_STICKY_LINK_COUNT)
    symbol->ScaleDown();
}

// Ends the first show, which lets a later ScaleDown take effect. Outside free spins a symbol whose
// badge has run out keeps the value it last showed.
void StickyManager1052::StickyLinkSymbol::UpdateInfo(int64_t value, bool isFree) {
  isFirstShow = false;
  if (isFree || symbol->GetBadgeCount() > 0) symbol->Show(value);
}

// --- features and bets

void StickyManager1052::OnSlotMachineAwake() {
  // The handlers capture only this and read the list when the event fires, so symbols added or
  // removed later need no registration of their own.
  OnDecreaseCount.Add(
      this, [this] { std::ranges::for_each(stickySymbolList, &StickyLinkSymbol::DecreaseCount); });
  OnScaleDown.Add(
      this, [this] { std::ranges::for_each(stickySymbolList, &StickyLinkSymbol::ScaleDown); });
  OnScaleUp.Add(this, [this](bool update) {
    for (const StickyLinkSymbol& entry : stickySymbolList) entry.ScaleUp(update);
  });
}

// Has to run before a feature is set, because the placing code uses both references without a null
// check.
void StickyManager1052::Initialize(Ref<LinkSymbolManager1052> linkManager,
                                   Ref<ExtraInfo1052> extras) {
  linkSymbolManager = linkManager;
  extraInfo = extras;
}

// Asking for the current feature again does nothing, so its symbols are not rebuilt. Going from
// free spins back to the base game removes the overlays but leaves the covered cells as they are.
void StickyManager1052::OnChangeFeature(FeatureKind kind) {
  // Read before currentInfo moves on, as IsLink answers for the feature that is current at the
  // moment of the call.
  bool isPrevLink = IsLink();
  if (currentInfo) {
    if (kind == Kind()) return;
    // Must come before currentInfo changes: the removal finds its reels through it, and the
    // entries belong to the old feature's reel group.
    RemoveStickySymbol(true, Kind() == FeatureKind::Free && kind == FeatureKind::Normal);
  }
  saveSymsList.clear();  // those were cells of the base game
  auto found = std::ranges::find(stickyFeatureInfos, kind, &StickyFeatureInfo::featureKind);
  // This points into stickyFeatureInfos, so that vector must not grow or be reassigned while a
  // feature is set.
  if (found != stickyFeatureInfos.end()) currentInfo = &*found;
  if (!currentInfo) return;
  IsFreeKind(kind) ? SetFreeFeature(isPrevLink) : SetSticky();
}

// Rebuilds the overlays from what the extras hold for the new bet. The order matters: the grid is
// saved first, because OnSticky may put a saved symbol back into a cell that no longer sticks.
void StickyManager1052::OnTotalBetChanged() {
  if (!currentInfo) return;
  // A late answer comes during a spin, whose symbols are only passing by.
  if (!currentInfo->reelGroup->IsBusy()) SaveSymbolToChangeTotalBet();
  RemoveStickySymbol(true, true);
  SetSticky();
}

Ref<BaseReel> StickyManager1052::Reel(int reelIndex) const {
  return currentInfo ? currentInfo->reelGroup->GetReel(reelIndex) : nullptr;
}

// The pointer leads into stickySymbolList. Adding or removing an entry can invalidate it, so don't
// keep it across a co_await.
auto StickyManager1052::FindSticky(int reelIndex, int row) -> StickyLinkSymbol* {
  for (StickyLinkSymbol& entry : stickySymbolList)
    if (entry.ReelIndex == reelIndex && entry.MainSymbolIndex == row) return &entry;
  return nullptr;
}

// --- placing

void StickyManager1052::SetSticky() {
  if (IsLink()) return;  // the link feature does it, once its board stands
  LogDebug("-- SetSticky");
  // The first null reel ends the loop, which also means that nothing happens while no feature is
  // set.
  for (int reelIndex = 0; Reel(reelIndex); ++reelIndex) SetSticky(reelIndex, true);
}

void StickyManager1052::SetSticky(int reelIndex, bool init) {
  Ref<BaseReel> reel = Reel(reelIndex);
  // Every row gets its own routine, so a cell waits for its own reel only and none holds up the
  // others.
  for (int row = 0; row < reel->mainSymbolsLength; ++row)
    StartRoutine(OnSticky(reel, reelIndex, row, init));
}

// After a link game the extras still list what it has paid, and that must not stick again.
void StickyManager1052::SetFreeFeature(bool isPrevLink) {
  LogDebug("SetFreeFeature = {0}", isPrevLink);
  if (!isPrevLink) {
    // Coming from anything but a link game, the extras are placed as usual, unless they say that
    // IsLinkNextFree; then nothing is placed here.
    if (!extraInfo->IsLinkNextFree) SetSticky();
    return;
  }
  // Only link symbols already on the board are dressed here, and no entry is added to the list.
  // Those with a record show its value; wheels keep their present visual instead of taking the
  // loop.
  for (SymbolPosition cell : CellsFromBottom(*currentInfo->reelGroup)) {
    Ref<Symbol> symbol = SymbolIn(*currentInfo->reelGroup, cell, true);
    if (!symbol->isLink) continue;
    if (auto record = extraInfo->GetRespinInfo(cell.reelIndex, cell.mainIndex))
      SetLinkSymbol(symbol, *record);
    if (!linkSymbolManager->IsWheelSymbol(symbol->id)) symbol->SetVisual(loopVisual);
  }
}

// Settles one cell. Without a record or a matching symbol info it stays untouched; a landing on a
// cell that is already sticky only refreshes badge and value; otherwise IsStickyEnable decides
// between Stick and ShowLoose.
Routine StickyManager1052::OnSticky(Ref<BaseReel> reel, int reelIndex, int row, bool init) {
  LogDebug("OnSticky -- Idle Waiting... Reel State : {0}", reel->CurrentState);
  co_await While([&] { return reel->IsBusy(); });
  LogDebug("OnSticky - reelIndex : {0} , mainSymbolIndex : {1}", reelIndex, row);
  // Symbol and record are fetched after the wait, so they describe the stopped reel and include
  // data that arrived while it was turning.
  Ref<Symbol> symbol = reel->GetMainSymbol(row, true);
  std::optional<RespinInfo> record = extraInfo->GetRespinInfo(reelIndex, row);
  if (!record) {
    LogDebug("respinInfo null : {0} - {1}", reelIndex, row);
    co_return;
  }
  const LinkSymbolInfo* linkInfo =
      GetLinkSymbolInfo(init, record->PayValue, record->BedgeCount, symbol->id);
  if (!linkInfo) {
    LogDebug("linkInfo null - init : {0} , PayValue : {1} , BedgeCount : {2} , id : {3}", init,
             record->PayValue, record->BedgeCount, symbol->id);
  } else if (!init && reel->IsStickyMainSymbol(row)) {
    LogDebug("Already Sticky : {0} - {1}", reelIndex, row);
    SetLinkSymbol(symbol, *record);
  } else if (IsStickyEnable(*record)) {
    Stick(reel, reelIndex, row, *linkInfo, *record);
  } else {
    // A cell that sticks no longer gets its symbol from the saved grid, if there is one. ShowLoose
    // then fetches the main symbol afresh, since this may have replaced it.
    if (init) ChangeSaveSymbol(reel, reelIndex, row);
    ShowLoose(reel, reelIndex, row);
  }
}

void StickyManager1052::Stick(Ref<BaseReel> reel, int reelIndex, int row,
                              const LinkSymbolInfo& linkInfo, const RespinInfo& respinInfo) {
  LogDebug("Sticky Link Symbol : {0} - {1}", reelIndex, row);
  LogDebug("linkCount : {0}, payValue : {1}, id : {2}", respinInfo.BedgeCount, respinInfo.PayValue,
           linkInfo.id);
  bool isWheel = linkInfo.IsWheelType();
  Ref<Symbol> sticky = CreateStickySymbol(reel, reelIndex, row, linkInfo.id, isWheel, 0);
  Ref<LinkSymbol1052> link = SetLinkSymbol(sticky, respinInfo);
  // In a link game the cell underneath is emptied, but only after CreateStickySymbol has looked at
  // the covered symbol to stop its wheel. RestoreCell later fills the cell with a random plain
  // symbol.
  if (IsLink()) reel->ChangeMainSymbol(row, EMPTY_SYMBOL_ID);
  SetStickyInfo(link, reelIndex, row);
  if (isWheel) StartWheelSymbol(reel, sticky, row, true);
}

// A link symbol that will spin away. A wheel gets a copy all the same, which turns until then.
void StickyManager1052::ShowLoose(Ref<BaseReel> reel, int reelIndex, int row) {
  Ref<Symbol> symbol = reel->GetMainSymbol(row, true);
  if (!symbol->isLink) return;
  // The two zeros clear the badge and show the value that belongs to the symbol's id, not the one
  // in the record.
  SetLinkSymbol(symbol, 0, 0)->SetSkin(SKIN_NORMAL);
  if (!linkSymbolManager->IsWheelSymbol(symbol->id)) return symbol->SetVisual(loopVisual);
  Ref<Symbol> sticky = CreateStickySymbol(reel, reelIndex, row, symbol->id, true, 0);
  SetStickyInfo(SetLinkSymbol(sticky, 0, 0), reelIndex, row);
  StartWheelSymbol(reel, sticky, row, false);
}

// Adds the overlay to the reel and hangs it under the root of its row, but does not enter it in
// stickySymbolList.
Ref<Symbol> StickyManager1052::AddSticky(BaseReel& reel, int reelIndex, int row,
                                         std::string_view id, bool isWheel) {
  Vec3 at = reel.GetMainSymbolWoldPosition(row);
  Ref<Symbol> sticky = reel.AddStickyMainSymbol(row, id, at.x, at.y);
  // Roots are listed from the top. In a link game the reel index runs through the cells in rows of
  // five, so index 7 gives 7 / 5 = row 1. Elsewhere rows count from the bottom: with three rows,
  // row 0 gives 3 - 1 - 0 = 2.
  int rowFromTop = IsLink() ? reelIndex / COLUMN_COUNT : reel.mainSymbolsLength - 1 - row;
  const auto& roots = isWheel ? currentInfo->stickyWheelRoots : currentInfo->stickyRoots;
  if (Ref<SceneObject> root = ItemAt(roots, rowFromTop)) sticky->object->SetParent(root, true);
  sticky->object->SetAsFirstSibling();
  return sticky;
}

// Builds the overlay and quiets the symbol below it. Callers still have to set badge and value
// with SetLinkSymbol and record the result with SetStickyInfo.
Ref<Symbol> StickyManager1052::CreateStickySymbol(Ref<BaseReel> reel, int reelIndex, int row,
                                                  std::string_view linkID, bool isWheel,
                                                  int visualIndex) {
  Ref<Symbol> sticky = AddSticky(*reel, reelIndex, row, linkID, isWheel);
  Vec3 at = sticky->object->LocalPosition();
  // The depth is local to the row's root, so it can only be set once AddSticky has changed the
  // parent.
  sticky->object->SetLocalPosition({at.x, at.y, stickSymbolLocalZ});
  sticky->SetVisual(loopVisual, visualIndex);
  sticky->AddSubstituteVisual(SymbolVisualType::Idle, visualIndex, loopVisual, visualIndex);

  Ref<Symbol> covered = reel->GetMainSymbol(row);
  Ref<LinkSymbol1052> link = covered->GetComponent<LinkSymbol1052>();
  Ref<LinkReelSymbol1052> wheel = covered->GetComponent<LinkReelSymbol1052>();
  // In the base game the covered badge is hidden so that it doesn't show along with the overlay's.
  // A wheel laid over a link symbol that has no wheel leaves that badge alone.
  if (Kind() == FeatureKind::Normal && link && (wheel || !isWheel))
    link->SetActiveSwitchBadge(false);
  if (isWheel) {
    // The covered wheel stops here; StartWheelSymbol then reads its strip index, so the overlay
    // can carry on from the same place.
    if (wheel) wheel->StopWheelReel(false);
    covered->SetVisual(SymbolVisualType::Idle);
  }
  return sticky;
}

void StickyManager1052::SetStickyInfo(Ref<LinkSymbol1052> linkSymbol, int reelIndex, int row) {
  StickyLinkSymbol* entry = FindSticky(reelIndex, row);  // a cell must never be paid twice
  // Reusing the entry keeps one per cell. The assignment replaces all its fields, and isFirstShow,
  // not being named, returns to true.
  if (!entry) entry = &stickySymbolList.emplace_back();
  *entry = {.ReelIndex = reelIndex,
            .MainSymbolIndex = row,
            .symbol = linkSymbol,
            .id = linkSymbol->Symbol->id,
            .IsWildCombine = IsSuper() && extraInfo->IsLinkSymbolCombineWild(reelIndex, row)};
  entry->SetSkin(GetSkinName(entry->IsWildCombine));
}

std::string_view StickyManager1052::GetSkinName(bool isWildCombine) const {
  if (!isWildCombine || !IsSuper()) return SKIN_NORMAL;
  return IsLink() ? SKIN_WILD_LINK : SKIN_WILD;
}

Ref<LinkSymbol1052> StickyManager1052::SetLinkSymbol(Ref<Symbol> symbol,
                                                     const RespinInfo& respinInfo) {
  Ref<LinkSymbol1052> link = linkSymbolManager->GetLinkSymbol(symbol);
  link->SetBadgeCount(respinInfo.BedgeCount, Kind() == FeatureKind::Normal, false);
  link->Show(respinInfo.PayValue);
  return link;
}

Ref<LinkSymbol1052> StickyManager1052::SetLinkSymbol(Ref<Symbol> symbol, int, int64_t payValue) {
  Ref<LinkSymbol1052> link = linkSymbolManager->GetLinkSymbol(symbol);
  link->SetBadgeCount(0, false, false);
  link->Show(payValue != 0 ? payValue : linkSymbolManager->GetValue(symbol->id));
  return link;
}

// includeSticky picks who gets the loop visual: the overlay when true, the covered symbol when
// false. The wheel that starts is the overlay's in both cases.
void StickyManager1052::StartWheelSymbol(Ref<BaseReel> reel, Ref<Symbol> stickySymbol, int row,
                                         bool includeSticky) {
  reel->GetMainSymbol(row, includeSticky)->SetVisual(loopVisual);
  Ref<LinkReelSymbol1052> wheel = stickySymbol->GetComponent<LinkReelSymbol1052>();
  if (!wheel) return;
  if (auto covered = reel->GetMainSymbol(row)->GetComponent<LinkReelSymbol1052>()) {
    if (Kind() == FeatureKind::Normal) covered->SetActiveSwitchBadge(true);
    // Set before OnWheelStart, so that the overlay's wheel starts from where the covered one
    // stands.
    wheel->SetReelStripIndex(covered->GetReelStripIndex());
  }
  wheel->OnWheelStart();
}

// Chooses between a lookup by value and one by id. With init, a PayValue of 500 and a badge of 2
// look up by value, while a PayValue of 0 falls back to the id in the cell. For a landed symbol
// only the link game goes by value. The result may be null, which OnSticky checks.
auto StickyManager1052::GetLinkSymbolInfo(bool init, int64_t payValue, int badgeCount,
                                          std::string_view id) const -> const LinkSymbolInfo* {
  bool byValue = init ? payValue != 0 : IsLink();
  return byValue ? linkSymbolManager->GetLinkStickySymbolInfo(payValue, badgeCount > 0)
                 : linkSymbolManager->GetLinkSymbolInfo(id);
}

// The base game goes by the badge, the features by the pay. A record with badge 0 and value 500
// stays loose in the base game but sticks in free spins.
bool StickyManager1052::IsStickyEnable(const RespinInfo& respinInfo) const {
  if (Kind() == FeatureKind::Normal) return respinInfo.BedgeCount > 0;
  return (IsLink() || IsFree()) && respinInfo.PayValue != 0;
}

// --- wilds

void StickyManager1052::SetWildStickyForSuperFreeStart(int reelIndex, int row, bool init) {
  Ref<Symbol> wild = AddSticky(*Reel(reelIndex), reelIndex, row, WILD_SYMBOL_ID, false);
  if (Ref<Symbol> delegate = wild->GetVisualDelegate()) {
    LogDebug("wildSticky has delegate : " + delegate->id);
    wild->ClearVisualDelegate();
  }
  auto log = [&](std::string_view step) {
    LogDebug(std::string(step) +
             Format("reel {0} main {1}, init {2} wildStickyVisual {3}, index {4}, lock {5}",
                    reelIndex, row, init, wild->GetVisual().visualType, wild->GetVisual().index,
                    wild->IsVisualLocked()));
  };
  log("SetWildStickyForSuperFreeStart : ");
  // With init the wild starts on emptyVisual; otherwise it goes straight to the second idle, the
  // same one OnWildStickyEffect registers for later.
  init ? wild->SetVisual(emptyVisual, 0) : wild->SetVisual(SymbolVisualType::Idle, 1);
  log(" -- after visual setting : ");
}

// Starts the merge only where a sticky wild already lies on the cell, and doesn't wait for it to
// end.
void StickyManager1052::SetStickyForSuperFree(Ref<Symbol> targetSymbol, int reelIndex, int row) {
  Ref<BaseReel> reel = Reel(reelIndex);
  Ref<Symbol> wild = reel->GetMainSymbol(row, true);
  if (reel->IsStickyMainSymbol(row) && wild->isWild)
    StartRoutine(WildStickyCombine(reelIndex, row, targetSymbol, wild));
}

// Plays the arrival of a wild. If the cell already has a link entry the two merge; otherwise the
// wild plays its effect alone and the routine waits wildStickyTime.
Routine StickyManager1052::OnWildStickyEffect(int reelIndex, int row) {
  LogDebug("OnWildStickyEffect = reelIndex :  {0}, mainIndex : {1}", reelIndex, row);
  Ref<BaseReel> reel = Reel(reelIndex);
  Ref<Symbol> wild = reel->GetMainSymbol(row, true);
  if (const StickyLinkSymbol* entry = FindSticky(reelIndex, row)) {
    // The link symbol is put back under the wild by its stored id, to give the merge a partner.
    // The entry is not used after the wait, when the list may have changed.
    Ref<Symbol> target = reel->ChangeMainSymbol(row, entry->id);
    co_await WildStickyCombine(reelIndex, row, target, wild);
    co_return;
  }
  LogDebug(" -- wildStickySymbol :  id {0} - visual {1} - index {2}", wild->id,
           wild->GetVisual().visualType, wild->GetVisual().index);
  wild->SetVisual(STICKY_SYMBOL_VISUAL_EFFECT);
  wild->AddSubstituteVisual(SymbolVisualType::Idle, 0, SymbolVisualType::Idle, 1);
  wild->AddSubstituteVisual(SymbolVisualType::Hit, 0, wildHitVisual, 0);
  LogDebug(" -- wildStickySymbol setVisual :  id {0} - visual {1} - index {2}", wild->id,
           wild->GetVisual().visualType, wild->GetVisual().index);
  co_await Seconds(wildStickyTime);
}

// Reaches the resting state of OnWildStickyEffect at once, without the effect visuals or the
// waits.
void StickyManager1052::OnWildStickyImmediatly(int reelIndex, int row) {
  Ref<BaseReel> reel = Reel(reelIndex);
  if (const StickyLinkSymbol* entry = FindSticky(reelIndex, row)) {
    PlaceWildLink(reelIndex, row, reel->ChangeMainSymbol(row, entry->id)->id);
    return;
  }
  Ref<Symbol> wild = reel->GetMainSymbol(row, true);
  // Registered before the idle visual is set, so that this first idle already uses the second
  // variant.
  wild->AddSubstituteVisual(SymbolVisualType::Idle, 0, SymbolVisualType::Idle, 1);
  wild->SetVisual(SymbolVisualType::Idle);
  wild->AddSubstituteVisual(SymbolVisualType::Hit, 0, wildHitVisual, 0);
}

// Both symbols play the merge, then the joint overlay takes the cell. With the default times this
// lasts 0.833 + 0.5 = 1.333 seconds, or 0.833 when PlaceWildLink returns false.
Routine StickyManager1052::WildStickyCombine(int reelIndex, int row, Ref<Symbol> targetSymbol,
                                             Ref<Symbol> wildSymbol) {
  // The id is copied before the wait, as the symbol object may serve another cell by the time it
  // is needed.
  std::string linkID = targetSymbol->id;
  wildSymbol->SetVisual(wildCombineVisual);
  targetSymbol->SetVisual(wildCombineVisual);
  co_await Seconds(wildCombineTime);
  if (PlaceWildLink(reelIndex, row, linkID)) co_await Seconds(wildStickyCombineTime);
}

bool StickyManager1052::PlaceWildLink(int reelIndex, int row, const std::string& linkID) {
  Ref<BaseReel> reel = Reel(reelIndex);
  bool isWheel = linkSymbolManager->IsWheelSymbol(linkID);
  Ref<Symbol> sticky = CreateStickySymbol(reel, reelIndex, row, linkID, isWheel, 1);
  std::optional<RespinInfo> record = extraInfo->GetRespinInfo(reelIndex, row);
  if (!record) return false;
  Ref<LinkSymbol1052> link = SetLinkSymbol(sticky, *record);
  sticky->AddSubstituteVisual(SymbolVisualType::Idle, 0, loopVisual, 1);
  // StartWheelSymbol below asks for the loop without an index; this keeps the merged look, index
  // 1, in that case too.
  sticky->AddSubstituteVisual(loopVisual, 0, loopVisual, 1);
  sticky->AddSubstituteVisual(SymbolVisualType::Hit, 0, wildHitVisual, 0);
  // An existing entry keeps its id and flags and only gets the new symbol and skin. A wild that
  // had no entry is recorded here for the first time.
  if (StickyLinkSymbol* entry = FindSticky(reelIndex, row)) {
    entry->symbol = link;
    entry->SetSkin(SKIN_WILD);
  } else {
    SetStickyInfo(link, reelIndex, row);
  }
  if (isWheel) StartWheelSymbol(reel, sticky, row, true);
  return true;
}

// --- during a spin

void StickyManager1052::UpdateStickySymbolBefore() {
  // The order counts: badges go down, are brought level, and only then decide which entries leave.
  // The saved grid is dropped because the spin will replace those symbols.
  saveSymsList.clear();
  OnDecreaseCount();
  SyncStickySymbolCount(false);
  RemoveStickySymbol(false, false);
}

// Brings all entries to the highest badge among them: 1 and 2 both become 2. With forceMaxCount
// they go to BADGE_MAX_COUNT instead. An empty list changes nothing.
void StickyManager1052::SyncStickySymbolCount(bool forceMaxCount) {
  int count = 0;
  for (const StickyLinkSymbol& entry : stickySymbolList)
    count = std::max(count, entry.symbol->GetBadgeCount());
  if (forceMaxCount) count = LinkSymbol1052::BADGE_MAX_COUNT;
  for (const StickyLinkSymbol& entry : stickySymbolList) {
    entry.symbol->SetBadgeCount(count, true, false);
    if (count == LinkSymbol1052::BADGE_MAX_COUNT) entry.symbol->UpgradeBadgeCount();
  }
}

void StickyManager1052::UpdateStickySymbol() {
  UpdateInfo();
  OnScaleUp(true);
  SetStickySymbolVisual(STICKY_SYMBOL_VISUAL_EFFECT, 0);
}

// Cells without a record keep their old value and also stay in their first show.
void StickyManager1052::UpdateInfo() {
  for (StickyLinkSymbol& entry : stickySymbolList)
    if (auto record = extraInfo->GetRespinInfo(entry.ReelIndex, entry.MainSymbolIndex))
      entry.UpdateInfo(record->PayValue, IsFree());
}

void StickyManager1052::SetStickySymbolVisual(SymbolVisualType visualType, int visualIndex) {
  for (const StickyLinkSymbol& entry : stickySymbolList) {
    if (!entry.symbol->Symbol->FindVisualGroup(visualType)) continue;
    entry.symbol->Symbol->SetVisual(visualType, visualIndex);
    entry.symbol->SetAnimation("Loop", true);
  }
}

// A landed link symbol with a badge sets every held symbol back to the full count; one without
// only plays its appearance.
void StickyManager1052::OnUpdateAppearSymbol(Ref<Symbol> symbol) {
  Ref<LinkSymbol1052> link = linkSymbolManager->GetLinkSymbol(symbol);
  link->OnAppear();
  if (link->GetBadgeCount() <= 0) return;
  // The landed symbol is upgraded by itself, as the sync below reaches only symbols in
  // stickySymbolList.
  link->UpgradeBadgeCount();
  SyncStickySymbolCount(true);
}

// --- removing

void StickyManager1052::RemoveStickySymbol(bool allClear, bool isNormalToFree) {
  LogDebug("RemoveStickySymbol allClear {0}, isNormalToFree {1}", allClear, isNormalToFree);
  // Taking the old list out first allows kept entries to be pushed back into the member while the
  // loop runs over the old one.
  for (const StickyLinkSymbol& entry : std::exchange(stickySymbolList, {})) {
    if (!allClear && entry.symbol->GetBadgeCount() >= 1) {
      stickySymbolList.push_back(entry);
      continue;
    }
    LogDebug(" -- remove at : reelIndex {0}, mainIndex {1}, id {2}", entry.ReelIndex,
             entry.MainSymbolIndex, entry.id);
    // Done while the overlay still exists, because RestoreCell reads the value from it.
    if (!isNormalToFree) RestoreCell(entry);
    Reel(entry.ReelIndex)->RemoveStickyMainSymbol(entry.MainSymbolIndex);
  }
}

void StickyManager1052::RestoreCell(const StickyLinkSymbol& entry) {
  Ref<BaseReel> reel = Reel(entry.ReelIndex);
  if (IsLink()) return ChangeRandomSymbol(*reel, entry.MainSymbolIndex);
  // Read before the cell changes, so that the symbol put back shows the amount the overlay had. A
  // value of 0 becomes the one belonging to its id.
  int64_t value = entry.symbol->GetValue();
  Ref<Symbol> symbol = reel->ChangeMainSymbol(entry.MainSymbolIndex, entry.id);
  symbol->SetVisual(SymbolVisualType::Idle);
  SetLinkSymbol(symbol, 0, value);
}

void StickyManager1052::ChangeRandomSymbol(BaseReel& reel, int row) {
  reel.ChangeMainSymbol(row, RandomPlainSymbol());
}

void StickyManager1052::SaveSymbolToChangeTotalBet() {
  // Several bet changes in a row keep the first grid, until a spin or a change of feature clears
  // it.
  if (!saveSymsList.empty()) return;
  saveSymsList = VisibleSymbolIds(*currentInfo->reelGroup);
  // Ids above the plain range are swapped for random plain ones, so a restored cell can't bring
  // back a special symbol of the old bet.
  for (std::string& id : saveSymsList)
    if (std::atoi(id.c_str()) > kLastPlainSymbol) id = RandomPlainSymbol();
  LogDebug("saveSyms : {0}", LudraExtensions::ToEachString(saveSymsList));
}

void StickyManager1052::ChangeSaveSymbol(Ref<BaseReel> reel, int reelIndex, int row) {
  const ReelGroup& reels = *currentInfo->reelGroup;
  // The saved grid runs from the top row, left to right, while row counts from the bottom. With 5
  // columns and 3 rows, reel 2 at row 0 is 2 + 5 * 2 = 12. With nothing saved, the size check
  // leaves the cell alone.
  auto cell = static_cast<size_t>(reelIndex + reels.Column() * (reels.Row() - 1 - row));
  if (cell < saveSymsList.size()) reel->ChangeMainSymbol(row, saveSymsList[cell]);
}

// Counts only entries with a badge: 2, 2 and 0 give two held symbols with badge 2. If there are
// none, no line is written.
void StickyManager1052::Describe(Description& out) {
  int held = 0, count = 0;
  for (const StickyLinkSymbol& entry : stickySymbolList) {
    held += entry.symbol->GetBadgeCount() > 0;
    count = std::max(count, entry.symbol->GetBadgeCount());
  }
  if (held > 0) out.Line(Format("Held symbols: {0}, their badge: {1}", held, count));
}

}  // namespace slots::s1052
