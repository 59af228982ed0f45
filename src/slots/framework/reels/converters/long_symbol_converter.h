#pragma once
#include "slots/framework/reels/converters/long_symbol.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots {

// Keeps long symbols whole, as ReelConverter does. But it gives each the fillers that a strip
// lacks, and lets a symbol that is coming in scroll in whole before the reel lands.
class LongSymbolConverter : public Component {
  COMPONENT(LongSymbolConverter, Component)
 public:
  using SubstituteVisualInfo = slots::SubstituteVisualInfo;

  Ref<ReelGroup> reelGroup;
  bool initializeWhenEnter = true;
  std::string longSymbolID, emptySymbolID;  // of its lowest cell, and of those above
  int symbolHeight = 0;
  std::vector<int> reelIndexes;
  std::vector<SubstituteVisualInfo> substituteVisualInfos;
  bool useVariableSymbols = false;
  bool useVisualDelegate = true;
  bool freezeOnDisable = false;

  Event<Ref<BaseReel>> OnStateEnd;  // the reel's landing is prepared

  // What machines have changed on a strip, to be written back: the long symbol where it was
  // inserted, else the id.
  void SetChangedReelStripInfo(Ref<BaseReel> reel, int reelStripIndex, std::string symbolID,
                               bool isInsert);
  void RestoreConvertReelStrip();
  const std::string& GetCurrentShowingSymbolID(const BaseReel& reel) const;  // at the top
  const std::string& GetNextShowingSymbolID(const BaseReel& reel) const;     // above it

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override;

 private:
  struct ChangedReelStripInfo {
    Ref<BaseReel> reel;
    int reelStripIndex;
    std::string symbolID;
    bool isInsert;
  };

  void OnSlotStateChange(const std::string& state);
  void OnReelStripChangedListener();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);

  bool IsFrozen() const { return freezeOnDisable && !object->IsActive(); }
  bool IsConfigured(int reelIndex) const { return std::ranges::count(reelIndexes, reelIndex) > 0; }
  LongSymbol Long() const { return {longSymbolID, emptySymbolID, symbolHeight}; }
  void LendVisuals();
  void ConvertLongSymbolOnReelstrip(bool moveReel);
  int GetStripPassCount(BaseReel& reel) const;

  Ref<SlotMachine> slotMachine_;
  ReelStripHelper reelStripHelper_;
  std::vector<Ref<Symbol>> visualSubstituteList_;
  std::map<int, int> needEmptyCount_;  // fillers that the landing under way needs
  std::vector<ChangedReelStripInfo> restoreInfo_;
};

}  // namespace slots
