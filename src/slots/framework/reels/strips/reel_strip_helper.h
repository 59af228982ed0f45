#pragma once
#include "slots/framework/types.h"

namespace slots {

// Finds where a strip shows what the server has decided.
class ReelStripHelper {
 public:
  // A position from which the reel shows the column, ids from the top row down; one of them by
  // chance. A column that the strip lacks is written to its end.
  int FindStopIndexOnReelStrip(ReelStrip& reelStrip, const std::vector<std::string>& symbolIdList);
  // One of the values that the last search met with that id, by chance; empty without any.
  std::string GetSymbolValues(std::string_view symbolID) const;
  // Puts an id from a range under every sticky symbol of the stopping reels.
  void ReplaceStickySymbolWithRandom(ReelGroup& reelGroup, const SpinResult& spinResult,
                                     int minRange, int maxRange);

  // Places with the replacement count as places with the id as well.
  void AddConvertReplaceID(std::string_view id, std::string_view replaceId);
  void ClearConvertReplacetID() { convertReplaceIds_.clear(); }

 private:
  void Search(const ReelStrip& reelStrip, const std::vector<std::string>& symbolIdList);

  std::vector<int> stopIndexList_;                   // found by the last search
  ById<std::vector<std::string>> symbolValuesById_;  // met by it
  ById<std::string> convertReplaceIds_;
};

}  // namespace slots
