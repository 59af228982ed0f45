#pragma once
#include "slots/framework/reels/reel_strip_helper.h"

namespace slots {

// Keeps symbols that are taller than a cell whole: on the strips, in the server's columns and where
// a reel jumps or lands. The group is on the same object; it may have several of these.
class ReelConverter : public Component {
  COMPONENT(ReelConverter, Component)
 public:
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
  struct SubstituteVisualInfo {
    RECORD(SubstituteVisualInfo)
    SymbolVisualType targetVisualType = SymbolVisualType::Idle;
    int targetIndex = 0;
    SymbolVisualType newVisualType = SymbolVisualType::Idle;
    int newIndex = 0;
  };

  bool initializeWhenEnter = true;
  bool freezeOnDisable = true;
  bool isBlank = false;  // every second cell is blank
  std::string blankSymbolID;
  Converter converter;
  std::vector<SubstituteVisualInfo> substituteVisualInfos;
  bool useVisualDelegate = false;

  // Set by machines. True keeps a cell from showing what its symbol's lowest cell shows.
  std::function<bool(int reelIndex, int mainSymbolIndex)> LongSymbolCondition;
  Held<ReelStripHelper> reelStripHelper;

  void SetCustomDelegateTrigger();
  void RemoveDelegateTrigger();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};
ENUM_NAMES(ReelConverter::ConvertType, Long, Stack, Group, None)

}  // namespace slots
