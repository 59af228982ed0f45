/*
 * Hands each reel of a group its strip, taken from a preset or from the machine's strips. The Feed
 * overloads choose or build a preset, and SetReelStrips splits its chunks and gives them to the
 * reels, queueing them for reels that are busy. Feeding server strips replaces the whole preset
 * list, so later feeds by mode or key find nothing. Separately, the stop positions of the last
 * spin are copied from its result when the machine reaches its stop stage.
 */
#include "slots/framework/reels/strips/reel_strip_feed.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(ReelStripPreset, feedType, mode, key, symbolChunks)
FIELDS(ReelStripFeed, presets, viewerType, orderType, relatvieMachineItemIndex, startColumnIndex,
       fallbackReelStrip)
METHODS(ReelStripFeed, OnChangeReelMode, OnReelStripChanged, OnSlotMachineStageChange)

Ref<slots::ReelGroup> ReelStripFeed::ReelGroup() {
  if (!reelGroup_) reelGroup_ = GetComponent<slots::ReelGroup>();
  return reelGroup_;
}
Ref<slots::SlotMachine> ReelStripFeed::SlotMachine() {
  if (!slotMachine_) slotMachine_ = object->GetComponentInParent<slots::SlotMachine>(true);
  return slotMachine_;
}
int ReelStripFeed::ReelColumns() { return ReelGroup()->Column(); }
int ReelStripFeed::ReelRows() { return ReelGroup()->GetReel(0)->mainSymbolsLength; }

// --- strips

void ReelStripFeed::OnSlotMachineAwake() {
  if (SlotMachine()->Info->HasReels()) OnReelStripChanged();
}
void ReelStripFeed::OnReelStripChanged() {
  Feed(SlotMachine()->Info->GetReelsAt(relatvieMachineItemIndex));
}

// The first preset with the mode wins. Without one, the strips and the current mode and key stay
// as they are.
void ReelStripFeed::Feed(ReelMode reelMode) {
  auto found = std::ranges::find_if(presets, [&](const ReelStripPreset& preset) {
    return preset.feedType == FeedType::ReelMode && preset.mode == reelMode;
  });
  if (found == presets.end()) return;
  CurrentReelMode = reelMode;
  CurrentPresetKey.clear();
  LogDebug("ReelStripFeed : {0}", reelMode);
  SetReelStrips(*found, false);
}

void ReelStripFeed::Feed(std::string_view key, ReelMode reelMode) {
  auto found = std::ranges::find_if(presets, [&](const ReelStripPreset& preset) {
    return preset.feedType == FeedType::Key && preset.key == key;
  });
  if (found == presets.end()) return;
  // None means that the key says nothing about the mode, so the former one is kept.
  if (reelMode != ReelMode::None) CurrentReelMode = reelMode;
  CurrentPresetKey = key;
  LogDebug("ReelStripFeed key: {0} CurrentMode: {1}", key, reelMode);
  SetReelStrips(*found, false);
}

// From here on the server's strips replace those of the presets.
void ReelStripFeed::Feed(const std::vector<std::string>& serverReels) {
  if (serverReels.empty() || !IsActive()) return;
  // The known stops are positions on the strips that are about to be replaced.
  ClearStopIndex();
  auto own = std::ranges::find(presets, FeedType::Server, &ReelStripPreset::feedType);
  ReelStripPreset preset =
      own == presets.end() ? ReelStripPreset{.feedType = FeedType::Server} : *own;
  // With 10 strips and a start of 5, strips 5 to 9 go to columns 0 to 4. The clamp keeps the
  // iterator within the list; a start past the end leaves no chunks, and no reel changes.
  auto skipped = std::clamp<ptrdiff_t>(startColumnIndex, 0, std::ssize(serverReels));
  preset.symbolChunks.assign(serverReels.begin() + skipped, serverReels.end());
  for (std::string& chunk : preset.symbolChunks)
    if (chunk.empty()) chunk = fallbackReelStrip;
  presets = {std::move(preset)};
  SetReelStrips(presets[0], true);
}

void ReelStripFeed::SetReelStrips(const ReelStripPreset& preset, bool reverse) {
  for (size_t i = 0; i < preset.symbolChunks.size(); ++i) {
    Ref<BaseReel> reel = ReelGroup()->GetReel(static_cast<int>(i));
    if (preset.symbolChunks[i].empty() || !reel) continue;
    std::vector<std::string> ids = text::Split(preset.symbolChunks[i], ",");
    // Places count upwards, so reversing "A,B,C" puts C at 0 and A at 2: the first id in the text
    // ends up highest.
    if (reverse) std::ranges::reverse(ids);
    // A busy reel keeps its present strip under its moving symbols; the new one waits until
    // ConsumeNextData is called on the strip.
    if (reel->IsBusy())
      reel->reelStrip.SetNextData(std::move(ids));
    else
      reel->reelStrip.Setup(std::move(ids));
  }
  if (SlotMachine()) SlotMachine()->UpdateVariableSymbols(ReelGroup());
}

// --- where the reels stopped

void ReelStripFeed::OnSlotMachineStageChange(const std::string& state) {
  if (state != SlotMachineState::SPIN_STOP) return;
  const SpinResult& result = SlotMachine()->Info->SpinResult;
  for (int column = 0; column < ReelColumns(); ++column)
    SetStopIndex(column, result.GetStopInfo(column, relatvieMachineItemIndex).stopIndexOnReelStrip);
}

void ReelStripFeed::SetStopIndex(int reelIndex, int stopIndex) {
  // Sized on first use, when the group's columns can be asked for. Clearing later refills the list
  // but keeps its size.
  if (stopIndexes_.empty()) stopIndexes_.assign(static_cast<size_t>(ReelColumns()), -1);
  // A negative index turns into a huge unsigned one, so this one comparison rejects both ends.
  if (static_cast<size_t>(reelIndex) < stopIndexes_.size()) stopIndexes_[reelIndex] = stopIndex;
}
int ReelStripFeed::GetStopIndex(int reelIndex) const {
  auto at = static_cast<size_t>(reelIndex);
  return at < stopIndexes_.size() ? stopIndexes_[at] : -1;
}
void ReelStripFeed::ClearStopIndex() { std::ranges::fill(stopIndexes_, -1); }

}  // namespace slots
