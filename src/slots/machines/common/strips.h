#pragma once
// Filling the strips of a reel group, placing them, and changing where a spin stops.
#include "engine/text/text.h"
#include "slots/framework/framework.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"

namespace slots {

// For reels whose strips the server has not sent yet. `ids` has commas between them.
inline void FillEmptyStrips(ReelGroup& reels, std::string_view ids) {
  for (BaseReel& reel : reels.Reels())
    if (reel.reelStrip.Length() == 0) reel.reelStrip.Setup(text::Split(ids, ","));
}

inline void FeedWithDefaultStrip(ReelStripFeed& feed, std::vector<std::string> strips,
                                 const std::string& defaultStrip) {
  std::ranges::replace(strips, std::string(), defaultStrip);
  feed.Feed(strips);
}

inline void InitializeEachReel(const ReelGroup& reels) {
  for (BaseReel& reel : reels.Reels()) reel.Initialize();
}

// Moves the strips to where they show a grid of the server; nothing for a grid of another size.
// `replace` may change the ids of each column first.
inline void JumpStripsToGrid(
    ReelGroup& reels, ReelStripHelper& helper, const std::vector<int>& syms,
    const std::function<void(std::vector<std::string>& ids, int column)>& replace = {}) {
  if (std::ssize(syms) != reels.Column() * reels.Row()) return;
  int column = 0;
  for (auto& ids : SlotMachineUtils::ConvertSymsToList(syms, reels.Column(), reels.Row())) {
    if (replace) replace(ids, column);
    ReelStrip& strip = reels.GetReel(column++)->reelStrip;
    strip.Jump(helper.FindStopIndexOnReelStrip(strip, ids));
  }
}

// Moves each strip to a random position, from `first` on.
inline void JumpStripsAtRandom(const ReelGroup& reels, int first = 0) {
  for (BaseReel& reel : reels.Reels())
    reel.reelStrip.Jump(RandomInt(first, reel.reelStrip.Length()));
}

// Moves the strip to a random position that shows none of the ids. Looks at each position once;
// if there is none, logs a warning and returns false.
inline bool JumpToPositionWithout(ReelStrip& strip, const std::vector<std::string>& ids) {
  strip.Jump(RandomInt(0, strip.Length()));
  for (int i = 0; i < strip.Length(); ++i, strip.Next())
    if (std::ranges::count(ids, strip.GetCurrentID()) == 0) return true;
  LogWarning("[LinkFeature] a reel has coins only: " + strip.GetStripString());
  return false;
}

// Gives a spinning reel the strip and the stop of another, so that both land on the same symbols.
inline void CloneReel(ReelGroup& reels, SpinResult& result, int source, int clone) {
  const ReelStrip& original = reels.GetReel(source)->reelStrip;
  ReelStrip& copy = reels.GetReel(clone)->reelStrip;
  copy.RemoveAllIds();
  for (int i = 0; i < original.Length(); ++i) copy.AddID(original.GetID(i));
  copy.Jump(original.CurrentIndex);
  ReelStopInfo stop = result.GetStopInfo(clone);
  stop.reelIndex = clone;
  stop.stopIndexOnReelStrip = result.GetStopInfo(source).stopIndexOnReelStrip;
  result.SetStopInfo(stop);
}

// Leaves only the stops of these reels of the main grid, so that they stop in this order.
inline void KeepStopsInOrder(SpinResult& result, std::span<const int> reels) {
  std::vector<ReelStopInfo> stops;
  for (int reel : reels) stops.push_back(result.GetStopInfo(reel));
  result.ReelStopInfoList = std::move(stops);
}

}  // namespace slots
