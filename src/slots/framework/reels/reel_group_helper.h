#pragma once
#include "slots/framework/machine/spin_result.h"

namespace slots {

// What a machine does to all reels of a group at once.
class ReelGroupHelper {
 public:
  explicit ReelGroupHelper(Ref<ReelGroup> reelGroup) : reelGroup(reelGroup) {}

  Ref<ReelGroup> reelGroup;
  void SetReelGroup(Ref<ReelGroup> group) { reelGroup = group; }

  void RemoveAllStickySymbols();

  // Show wins: of all machines or of one, or a single one. Index -1: each symbol keeps its own.
  void HitAllSymbols(const SpinResult& spinResult, PaylineIgnoreType paylineIgnoreType,
                     SymbolVisualType symbolVisualType = SymbolVisualType::Hit, int visualIndex = 0,
                     bool includeStickySymbol = true, bool disableOtherSymbols = true);
  void HitAllSymbols(int machineIndex, const SpinResult& spinResult,
                     PaylineIgnoreType paylineIgnoreType,
                     SymbolVisualType symbolVisualType = SymbolVisualType::Hit, int visualIndex = 0,
                     bool includeStickySymbol = true, bool disableOtherSymbols = true);
  void HitSymbols(const SpinResult::WinInfo& winInfo, PaylineIgnoreType paylineIgnoreType,
                  SymbolVisualType symbolVisualType = SymbolVisualType::Hit, int visualIndex = 0,
                  bool includeStickySymbol = true, bool disableOtherSymbols = true);
  // The highest row that shows the id; -1: none.
  int HitSymbol(int reelIndex, std::string_view symbolId, int visualIndex = 0,
                bool includeStickySymbol = true, bool disableOtherSymbols = false);
  void HitScatterSymbols(int visualIndex = 0, bool includeStickySymbol = true);
  void HitScatterSymbols(int mainSymbolIndex, int visualIndex, bool includeStickySymbol);  // a row
  void HitLinkSymbols(int visualIndex = 0, bool includeStickySymbol = true);
  void HitJackpotSymbols(int visualIndex = 0, bool includeStickySymbol = true);

  // Visible symbols with an id; all symbols; those of one reel.
  void SetVisualSymbolsByID(std::string_view symbolID, SymbolVisualType visualType,
                            int visualIndex = 0, bool includeStickySymbol = true,
                            bool ignoreSameVisualType = false);
  void SetVisualAllSymbols(SymbolVisualType visualType, int visualIndex = 0,
                           bool includeStickySymbol = true);
  void SetVisualAllSymbols(SymbolVisualType visualType,
                           std::span<const SymbolVisualType> exceptTypes, int visualIndex = 0,
                           bool includeStickySymbol = true);
  void SetVisualSymbolsAtReelIndex(int reelIndex, SymbolVisualType visualType, int visualIndex = 0,
                                   bool includeStickySymbol = true);

  void SetTimeRateAll(float rate);
  void SetKeepSpinning(bool isOn);
  int GetCountBySymbolID(std::string_view symbolID, bool includeStickySymbol = true) const;
  void ChangeSymbolsWithCurrentReelStripIndex();  // shows the strips where they stand
  void RemoveAllSubstituteVisualSymbols();
};

}  // namespace slots
