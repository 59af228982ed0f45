#pragma once
#include "slots/legacy/records/game_id.h"
#include "slots/legacy/records/serializer.h"

namespace client::legacy {

enum class SlotGameMode : int32_t { SlotMode, PickemMode };

// What the server says of a machine when it is opened.
struct SlotInfoGameInit {
  int version = 0;
  CasinoGameInfo::SlotGameID GameID{};  // the caller's: the record has none
  SlotGameMode GameMode = SlotGameMode::SlotMode;
  int Row = 0, Col = 0;
  std::vector<int> WildIndexes, SpecialIndexes, FreeIndexes, BonusIndexes;
  Grid<int> MainReelStrips, FreeReelStrips;  // by reel
  Grid<int> PayLines;                        // each the row on every reel
  std::vector<int> lineStep;                 // the bet panel shows the first
  std::vector<float> probStep;

  int PayLineCount() const { return static_cast<int>(PayLines.size()); }
  int WildSymbol() const { return WildIndexes.empty() ? -1 : WildIndexes[0]; }
  bool IsWildSymbol(int symbolIndex) const { return Has(WildIndexes, symbolIndex); }
  bool IsSpecialSymbol(int symbolIndex) const { return Has(SpecialIndexes, symbolIndex); }
  bool IsFreeSymbol(int symbolIndex) const { return Has(FreeIndexes, symbolIndex); }
  bool IsBonusSymbol(int symbolIndex) const { return Has(BonusIndexes, symbolIndex); }
  SlotInfoGameInit Copy() const { return *this; }

 private:
  static bool Has(const std::vector<int>& list, int symbol) {
    return std::ranges::find(list, symbol) != list.end();
  }
};

}  // namespace client::legacy
