/*
 * Searches a strip for places where a wanted column of symbols can be seen, and picks one by
 * chance. When there is none, the column is written to the end of the strip, so a stop is found
 * either way. Each search also collects the values it passes by id, which GetSymbolValues draws
 * from afterwards, also for the symbols just written. Replacement ids must be added before the
 * search that should respect them.
 */
#include "slots/framework/reels/strips/reel_strip_helper.h"

#include "engine/text/format.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/machine/spin_result.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

int ReelStripHelper::FindStopIndexOnReelStrip(ReelStrip& reelStrip,
                                              const std::vector<std::string>& symbolIdList) {
  Search(reelStrip, symbolIdList);
  if (!stopIndexList_.empty())
    return stopIndexList_[RandomInt(0, static_cast<int>(stopIndexList_.size()))];

  LogWarning(Format("Cannot find index to stop on this reel strip: {0} in\n{1}",
                    LudraExtensions::ToEachString(symbolIdList, ", "), reelStrip.GetStripString()));
  int end = reelStrip.Length();
  // Every insertion goes to the same place and pushes the earlier ones up. For T, M, B from the
  // top and an end of 10, B lands at 10, M at 11 and T at 12, which shows the column from position
  // 10.
  for (const std::string& id : symbolIdList) reelStrip.InsertID(end, id, GetSymbolValues(id));
  return end;
}

// Reads the strip upwards from the column's lowest id. Matches may reach over the strip's end; they
// don't overlap.
void ReelStripHelper::Search(const ReelStrip& reelStrip,
                             const std::vector<std::string>& symbolIdList) {
  stopIndexList_.clear();
  for (auto& [id, values] : symbolValuesById_) values.clear();
  int length = reelStrip.Length(), rows = static_cast<int>(symbolIdList.size());
  if (length == 0) return;
  int matched = 0;  // rows so far
  // The extra rows let a match run over the end. Take the strip A, B, C, A, D and the column B
  // over A: A at 0 and B at 1 match, giving stop 0. A at 3 fits but D at 4 does not, so the search
  // resumes at 4. Position 5 is A again and gives stop 5, which wraps to place 0.
  for (int position = 0; position < length + rows; ++position) {
    const ReelStripItem& item = reelStrip.GetInfo(position);
    if (!item.value.empty()) symbolValuesById_[item.id].push_back(item.value);
    // The list runs from the top down and the strip upwards, so the last id is wanted first. A
    // column without ids makes at() throw unless the strip is empty.
    const std::string& wanted = symbolIdList.at(rows - 1 - matched);
    bool fits = wanted == item.id;
    if (!fits && !convertReplaceIds_.empty()) {
      auto replaced = convertReplaceIds_.find(wanted);
      fits = replaced != convertReplaceIds_.end() && replaced->second == item.id;
    }
    if (fits && ++matched < rows) continue;
    if (fits)
      stopIndexList_.push_back(position - rows + 1);
    else
      position -= matched;  // on from the place after the one where the match began
    matched = 0;
  }
}

std::string ReelStripHelper::GetSymbolValues(std::string_view symbolID) const {
  auto found = symbolValuesById_.find(symbolID);
  if (found == symbolValuesById_.end() || found->second.empty()) return {};
  return found->second[RandomInt(0, static_cast<int>(found->second.size()))];
}

void ReelStripHelper::ReplaceStickySymbolWithRandom(ReelGroup& reelGroup,
                                                    const SpinResult& spinResult, int minRange,
                                                    int maxRange) {
  for (int column = 0; column < reelGroup.Column(); ++column) {
    Ref<BaseReel> reel = reelGroup.GetReel(column);
    ReelStrip& strip = reel->reelStrip;
    strip.Jump(spinResult.GetStopInfo(column).stopIndexOnReelStrip);
    // Row 0 is paired with the stop position, and each further row with the place above it. The
    // strip is left standing Row() places past the stop.
    for (int row = 0; row < reelGroup.Row(); ++row, strip.Next()) {
      if (!reel->IsStickyMainSymbol(row)) continue;
      // The upper bound of RandomInt is exclusive, so the 1 lets maxRange itself come up.
      std::string id = std::to_string(RandomInt(minRange, maxRange + 1));
      strip.SetID(strip.CurrentIndex, id);
      LogDebug("=== {0}x{1} Replace sticky symbol with {2}", column, row, id);
    }
  }
}

void ReelStripHelper::AddConvertReplaceID(std::string_view id, std::string_view replaceId) {
  // emplace does not overwrite: an id that already has a replacement keeps it until the list is
  // cleared.
  convertReplaceIds_.emplace(id, replaceId);
}

}  // namespace slots
