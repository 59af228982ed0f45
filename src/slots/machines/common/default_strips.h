#pragma once
// Reel groups of features, for which the server may not have sent strips yet.
#include "engine/text/text.h"
#include "slots/framework/framework.h"

namespace slots {

// `ids` has commas between them.
inline void FillEmptyStrips(ReelGroup& reels, std::string_view ids) {
  for (const ReelGroup::ReelInfo& info : reels.reelInfoList)
    if (info.reel->reelStrip.Length() == 0) info.reel->reelStrip.Setup(text::Split(ids, ","));
}

// Moves the strips to where they show a grid of the server; nothing for a grid of another size.
inline void JumpStripsToGrid(ReelGroup& reels, ReelStripHelper& helper,
                             const std::vector<int>& syms) {
  if (std::ssize(syms) != reels.Column() * reels.Row()) return;
  int column = 0;
  for (const auto& ids : SlotMachineUtils::ConvertSymsToList(syms, reels.Column(), reels.Row())) {
    ReelStrip& strip = reels.GetReel(column++)->reelStrip;
    strip.Jump(helper.FindStopIndexOnReelStrip(strip, ids));
  }
}

inline void InitializeEachReel(ReelGroup& reels) {
  for (const ReelGroup::ReelInfo& info : reels.reelInfoList) info.reel->Initialize();
}

}  // namespace slots
