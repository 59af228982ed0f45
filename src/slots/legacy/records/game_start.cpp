/*
 * Derives winning lines from the record's rows, tests its grids for events and resets a result
 * between uses.
 */
#include "slots/legacy/records/game_start.h"

namespace client::legacy {

namespace {

bool IsPositive(int64_t value) { return value > 0; }

bool AnyCell(const Grid<int64_t>& grid, bool (*test)(int64_t)) {
  return std::ranges::any_of(grid, [&](const auto& row) { return std::ranges::any_of(row, test); });
}

}  // namespace

// The count is taken before the list is moved away, which relies on the order in which the fields
// are declared.
LineScore::LineScore(int lineNum, int64_t score, std::vector<int64_t> list)
    : lineNum(lineNum),
      score(score),
      count(static_cast<int>(std::ranges::count_if(list, IsPositive))),
      scoreList(std::move(list)) {}

LineScore::LineScore(const std::vector<int64_t>& row) {
  if (row.empty()) return;
  auto first = std::find_if(row.begin() + 1, row.end(), IsPositive);
  *this = LineScore(static_cast<int>(row[0]), first == row.end() ? 0 : *first,
                    {row.begin() + 1, row.end()});
}

bool SlotInfoGameStart::IsAnyGameOnlyEvent() const {
  return AnyCell(WinEventInfo, [](int64_t value) { return value != 0; });
}

bool SlotInfoGameStart::IsSymbolEvent() const { return AnyCell(WinReelInfo, IsPositive); }

// Fields not named here return to their defaults, so a new field that must survive has to be
// added, in order of declaration.
void SlotInfoGameStart::ClearInfo() {
  *this = {.version = version,
           .cryptoVersion = cryptoVersion,
           .BetPerLine = 1,
           .SelectLine = SelectLine,
           .ExtraInfo = ExtraInfo,
           .ReelStopOrder = ReelStopOrder,
           .HasUserSelect = HasUserSelect,
           .DidUserSelect = DidUserSelect};
}

}  // namespace client::legacy
