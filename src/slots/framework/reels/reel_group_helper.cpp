/*
 * Changes the look of a group's symbols, mostly to show wins, and passes a few settings on to its
 * reels. The win methods narrow down from a whole result through single wins to the cells of one
 * win, while the scatter, link and jackpot methods pick symbols by a flag and share one loop over
 * the visible rows. Nothing is cached: each call walks the reels as they stand, so reelGroup must
 * be set before the first one. The disabling pass has to come before the hits, because it covers
 * the winning symbols too.
 */
#include "slots/framework/reels/reel_group_helper.h"

#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

namespace {

// Goes column by column, rows counting up from 0 to the reel's own mainSymbolsLength, so reels of
// different heights work. The result of GetMainSymbol is dereferenced unchecked: each visible row
// must hold a symbol.
template <class F>
void ForEachVisible(const ReelGroup& reels, bool includeStickySymbol, F&& action) {
  for (BaseReel& reel : reels.Reels()) {
    for (int row = 0; row < reel.mainSymbolsLength; ++row)
      action(*reel.GetMainSymbol(row, includeStickySymbol));
  }
}

// The flag is a pointer to a bool member of Symbol, which lets one loop serve isScatter, isLink
// and isJackpot. Symbols without the flag keep the look they have.
void HitWhere(const ReelGroup& reels, bool Symbol::* flag, int visualIndex,
              bool includeStickySymbol) {
  ForEachVisible(reels, includeStickySymbol, [&](Symbol& symbol) {
    if (symbol.*flag) symbol.SetVisual(SymbolVisualType::Hit, visualIndex);
  });
}

}  // namespace

void ReelGroupHelper::RemoveAllStickySymbols() {
  for (BaseReel& reel : reelGroup->Reels()) reel.RemoveAllStickySymbols();
}

// --- wins

void ReelGroupHelper::HitAllSymbols(const SpinResult& spinResult,
                                    PaylineIgnoreType paylineIgnoreType,
                                    SymbolVisualType symbolVisualType, int visualIndex,
                                    bool includeStickySymbol, bool disableOtherSymbols) {
  // Disables once, before the loop, and passes false on below. If each win did its own disabling,
  // it would wipe out the hits of the wins shown before it.
  if (disableOtherSymbols) SetVisualAllSymbols(SymbolVisualType::Disable, 0, includeStickySymbol);
  for (const SpinResult::WinInfo& win : spinResult.AllWins())
    HitSymbols(win, paylineIgnoreType, symbolVisualType, visualIndex, includeStickySymbol, false);
}

void ReelGroupHelper::HitAllSymbols(int machineIndex, const SpinResult& spinResult,
                                    PaylineIgnoreType paylineIgnoreType,
                                    SymbolVisualType symbolVisualType, int visualIndex,
                                    bool includeStickySymbol, bool disableOtherSymbols) {
  if (disableOtherSymbols) SetVisualAllSymbols(SymbolVisualType::Disable, 0, includeStickySymbol);
  // Goes through the wins of one machine only; the disabling above still covers the whole group.
  for (int i = 0; i < spinResult.GetWinInfoCount(machineIndex); ++i)
    HitSymbols(*spinResult.GetWinInfo(machineIndex, i), paylineIgnoreType, symbolVisualType,
               visualIndex, includeStickySymbol, false);
}

void ReelGroupHelper::HitSymbols(const SpinResult::WinInfo& winInfo,
                                 PaylineIgnoreType paylineIgnoreType,
                                 SymbolVisualType symbolVisualType, int visualIndex,
                                 bool includeStickySymbol, bool disableOtherSymbols) {
  // Has to stay ahead of the disabling: an ignored win then leaves the symbols untouched instead
  // of greying them with nothing hit.
  if (IsIgnored(paylineIgnoreType, winInfo.feature)) return;
  if (disableOtherSymbols) SetVisualAllSymbols(SymbolVisualType::Disable, 0, includeStickySymbol);
  // The outer index is the column, the inner values are rows: {{1}, {0, 2}} hits row 1 of column 0
  // and rows 0 and 2 of column 1. An empty inner list skips its column.
  for (size_t column = 0; column < winInfo.hitSymbolPositions.size(); ++column)
    for (int row : winInfo.hitSymbolPositions[column]) {
      Ref<Symbol> symbol =
          reelGroup->GetReel(static_cast<int>(column))->GetMainSymbol(row, includeStickySymbol);
      // With -1 the symbol's present index is read and passed back, so just the visual type
      // changes.
      symbol->SetVisual(symbolVisualType,
                        visualIndex == -1 ? symbol->GetVisual().index : visualIndex);
    }
}

int ReelGroupHelper::HitSymbol(int reelIndex, std::string_view symbolId, int visualIndex,
                               bool includeStickySymbol, bool disableOtherSymbols) {
  if (disableOtherSymbols) SetVisualAllSymbols(SymbolVisualType::Disable, 0, includeStickySymbol);
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  int highest = -1;
  // Every match is hit, not just the one returned. Rows count up, so the last match is the
  // highest: an id in rows 0 and 2 gives 2, and no match leaves -1.
  for (int row = 0; row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row, includeStickySymbol);
    if (symbol->id != symbolId) continue;
    symbol->SetVisual(SymbolVisualType::Hit, visualIndex);
    highest = row;
  }
  return highest;
}

void ReelGroupHelper::HitScatterSymbols(int visualIndex, bool includeStickySymbol) {
  HitWhere(*reelGroup, &Symbol::isScatter, visualIndex, includeStickySymbol);
}
void ReelGroupHelper::HitScatterSymbols(int mainSymbolIndex, int visualIndex,
                                        bool includeStickySymbol) {
  // Looks at the same row in each reel, so mainSymbolIndex has to be a valid row in all of them.
  for (BaseReel& reel : reelGroup->Reels()) {
    Ref<Symbol> symbol = reel.GetMainSymbol(mainSymbolIndex, includeStickySymbol);
    if (symbol->isScatter) symbol->SetVisual(SymbolVisualType::Hit, visualIndex);
  }
}
void ReelGroupHelper::HitLinkSymbols(int visualIndex, bool includeStickySymbol) {
  HitWhere(*reelGroup, &Symbol::isLink, visualIndex, includeStickySymbol);
}
void ReelGroupHelper::HitJackpotSymbols(int visualIndex, bool includeStickySymbol) {
  HitWhere(*reelGroup, &Symbol::isJackpot, visualIndex, includeStickySymbol);
}

// --- looks

void ReelGroupHelper::SetVisualSymbolsByID(std::string_view symbolID, SymbolVisualType visualType,
                                           int visualIndex, bool includeStickySymbol,
                                           bool ignoreSameVisualType) {
  ForEachVisible(*reelGroup, includeStickySymbol, [&](Symbol& symbol) {
    if (symbol.id != symbolID) return;
    // Compares the type alone: a symbol already in visualType keeps its index even if visualIndex
    // differs.
    if (ignoreSameVisualType && symbol.GetVisual().visualType == visualType) return;
    symbol.SetVisual(visualType, visualIndex);
  });
}

void ReelGroupHelper::SetVisualAllSymbols(SymbolVisualType visualType, int visualIndex,
                                          bool includeStickySymbol) {
  // The empty list means that no type is excepted.
  SetVisualAllSymbols(visualType, {}, visualIndex, includeStickySymbol);
}
void ReelGroupHelper::SetVisualAllSymbols(SymbolVisualType visualType,
                                          std::span<const SymbolVisualType> exceptTypes,
                                          int visualIndex, bool includeStickySymbol) {
  for (BaseReel& reel : reelGroup->Reels())
    reel.SetVisualAllSymbols(visualType, visualIndex, includeStickySymbol, exceptTypes);
}
void ReelGroupHelper::SetVisualSymbolsAtReelIndex(int reelIndex, SymbolVisualType visualType,
                                                  int visualIndex, bool includeStickySymbol) {
  reelGroup->GetReel(reelIndex)->SetVisualAllSymbols(visualType, visualIndex, includeStickySymbol);
}

void ReelGroupHelper::RemoveAllSubstituteVisualSymbols() {
  ForEachVisible(*reelGroup, true, [](Symbol& symbol) { symbol.RemoveAllSubstituteVisuals(); });
}

// --- reels

void ReelGroupHelper::SetTimeRateAll(float rate) {
  for (BaseReel& reel : reelGroup->Reels()) reel.SetTimeSpeedRate(rate);
}
void ReelGroupHelper::SetKeepSpinning(bool isOn) {
  for (BaseReel& reel : reelGroup->Reels()) reel.keepSpinning = isOn;
}

int ReelGroupHelper::GetCountBySymbolID(std::string_view symbolID, bool includeStickySymbol) const {
  int count = 0;
  // The comparison adds 1 for a match and 0 otherwise.
  ForEachVisible(*reelGroup, includeStickySymbol,
                 [&](Symbol& symbol) { count += symbol.id == symbolID; });
  return count;
}

void ReelGroupHelper::ChangeSymbolsWithCurrentReelStripIndex() {
  for (BaseReel& reel : reelGroup->Reels()) {
    for (int i = 0; i < static_cast<int>(reel.symbols.size()); ++i) {
      // Entry i of symbols lies SubSymbolsHalfLength cells before its strip position, as the list
      // begins with symbols ahead of the visible ones. With CurrentIndex 10 and a half length of
      // 2, entry 0 takes strip cell 8 and entry 2 takes cell 10. Near the strip's start the index
      // can go below zero and reaches GetInfo that way.
      const ReelStripItem& item =
          reel.reelStrip.GetInfo(reel.reelStrip.CurrentIndex + i - reel.SubSymbolsHalfLength());
      // The value is set on the symbol that ChangeSymbol returns, so it lands on the new one.
      reel.ChangeSymbol(i, item.id)->SetValue(item.value);
    }
  }
}

}  // namespace slots
