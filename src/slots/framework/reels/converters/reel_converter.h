#pragma once
#include "slots/framework/reels/converters/long_symbol.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots {

// Keeps symbols that are taller than a cell whole: on the strips, in the server's columns and where
// a reel jumps or lands. The group is on the same object; it may have several of these.
class ReelConverter : public Component {
  COMPONENT(ReelConverter, Component)
 public:
  using SubstituteVisualInfo = slots::SubstituteVisualInfo;
  enum class ConvertType { Long, Stack, Group, None };
  struct Converter {
    RECORD(Converter)
    ConvertType convertType = ConvertType::None;
    std::string longSymbolID, emptySymbolID;  // of its lowest cell, and of those above
    std::string stackSymbolID;
    std::vector<std::string> groupingSymbolIDs;  // each a set, with commas
    std::vector<int> reelIndexes;
    int count = 0;          // its height in cells
    std::string randomIds;  // what may replace a cut piece
  };

  bool initializeWhenEnter = true;
  bool freezeOnDisable = true;
  bool isBlank = false;  // every second cell is blank
  std::string blankSymbolID;
  Converter converter;
  std::vector<SubstituteVisualInfo> substituteVisualInfos;
  bool useVisualDelegate = false;

  // Set by machines. True keeps a cell, counted from the lowest buffer cell, from showing what its
  // symbol's lowest cell shows.
  using OnLongSymbolCondition = std::function<bool(int reelIndex, int mainSymbolIndex)>;
  OnLongSymbolCondition LongSymbolCondition;
  Held<ReelStripHelper> reelStripHelper;  // none: the machine's

  void SetCustomDelegateTrigger() { AddSubstituteAndDelegateVisual(true); }
  void RemoveDelegateTrigger() { RemoveSubstituteVisual(); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnSlotMachineStateChange(const std::string& state);
  void OnJumpReelStripChange(Ref<BaseReel> reel);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);

  bool IsFrozen() const { return freezeOnDisable && !object->IsActive(); }
  bool IsLong() const { return converter.convertType == ConvertType::Long; }
  bool IsConfigured(int reelIndex) const {
    return std::ranges::count(converter.reelIndexes, reelIndex) > 0;
  }
  LongSymbol Long() const {
    return {converter.longSymbolID, converter.emptySymbolID, converter.count};
  }
  // Which of the tall symbols an id is a piece of; -1: none.
  int KindOf(std::string_view id) const;
  const std::string& RandomId() const;

  void Initialize();
  void ConvertReelStrip(ReelStrip& strip) const;
  void AddSubstituteAndDelegateVisual(bool useCustom);
  void RemoveSubstituteVisual() { LongSymbol::TakeBackVisuals(visualSubstituteList_); }
  void OnConvertSlowdown(BaseReel& reel, int reelIndex);
  bool IsConvertSlowdown(BaseReel& reel, int newIndex, int& pass);
  void OnNudgeConvert(BaseReel& reel);

  Ref<SlotMachine> slotMachine_;
  Ref<ReelGroup> reelGroup_;
  std::vector<std::vector<std::string>> groups_;
  std::vector<std::string> randomList_;
  std::vector<Ref<Symbol>> visualSubstituteList_;
  bool isInitialized_ = false;
};
ENUM_NAMES(ReelConverter::ConvertType, Long, Stack, Group, None)

}  // namespace slots
