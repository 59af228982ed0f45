#pragma once
#include "slots/framework/types.h"

namespace slots {

struct ReelStripPreset;

// Fills the strips of the reel group on the same object: from presets, by reel mode or key, or with
// what the server sends. A reel that moves gets its strip when the machine says so.
class ReelStripFeed : public Component, public ISlotMachineListener {
  COMPONENT(ReelStripFeed, Component)
 public:
  enum class FeedType { ReelMode, Key, Server };
  enum class ViewerType { String, Sprite, Both };
  enum class OrderType { Forward, Reverse };

  std::vector<ReelStripPreset> presets;
  ViewerType viewerType = ViewerType::String;  // how the layout editor shows the presets
  OrderType orderType = OrderType::Forward;
  int relatvieMachineItemIndex = 0;  // the grid whose strips it takes
  int startColumnIndex = 0;          // first of them for this group
  std::string fallbackReelStrip;     // for columns that the server leaves empty

  ReelMode CurrentReelMode = ReelMode::None;  // of what was fed last
  std::string CurrentPresetKey;

  void Feed(ReelMode reelMode);
  void Feed(std::string_view key, ReelMode reelMode);
  void Feed(const std::vector<std::string>& serverReels);
  void OnChangeReelMode(ReelMode reelMode) { Feed(reelMode); }  // for content to bind
  void OnReelStripChanged();  // feeds the machine's current strips
  void OnSlotMachineStageChange(const std::string& state);

  // Where the reels stopped; -1: not known.
  void SetStopIndex(int reelIndex, int stopIndex);
  int GetStopIndex(int reelIndex) const;
  void ClearStopIndex();

  Ref<slots::ReelGroup> ReelGroup();
  Ref<slots::SlotMachine> SlotMachine();
  int ReelColumns();
  int ReelRows();

  void OnSlotMachineAwake() override;

 private:
  void SetReelStrips(const ReelStripPreset& preset, bool reverse);

  Ref<slots::ReelGroup> reelGroup_;
  Ref<slots::SlotMachine> slotMachine_;
  std::vector<int> stopIndexes_;  // per column
};
ENUM_NAMES(ReelStripFeed::FeedType, ReelMode, Key, Server)
ENUM_NAMES(ReelStripFeed::ViewerType, String, Sprite, Both)
ENUM_NAMES(ReelStripFeed::OrderType, Forward, Reverse)

struct ReelStripPreset {
  RECORD(ReelStripPreset)
  ReelStripFeed::FeedType feedType = ReelStripFeed::FeedType::ReelMode;
  ReelMode mode = ReelMode::Regular;
  std::string key;
  std::vector<std::string> symbolChunks;  // per column, ids with commas between them
};

}  // namespace slots
