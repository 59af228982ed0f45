#pragma once
// Link games in which the server deals every respin: their strips, and the order of their stops.
#include "slots/framework/machine/spin_result.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"

namespace slots {

inline void FeedWithDefaultStrip(ReelStripFeed& feed, std::vector<std::string> strips,
                                 const std::string& defaultStrip) {
  std::ranges::replace(strips, std::string(), defaultStrip);
  feed.Feed(strips);
}

// Leaves only the stops of these reels of the main grid, so that they stop in this order.
inline void KeepStopsInOrder(SpinResult& result, const std::vector<int>& reels) {
  std::vector<ReelStopInfo> stops;
  for (int reel : reels) stops.push_back(result.GetStopInfo(reel));
  result.ReelStopInfoList = std::move(stops);
}

}  // namespace slots
