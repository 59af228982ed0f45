#pragma once
#include "slots/framework/types.h"

namespace slots {

// For reels on which every second cell is blank: keeps them so where a reel jumps or lands, and
// keeps the pieces of tall symbols together.
class BlankConverter : public Component {
  COMPONENT(BlankConverter, Component)
 public:
  struct GroupingSymbol {
    RECORD(GroupingSymbol)
    int count = 0;  // its height in cells
    std::vector<std::string> groupingSymbolIDs;
  };

  std::string SEPARATOR = ",";
  std::string blankSymbolID;
  std::vector<std::string> groupingSymbolIDs;  // each a list of ids that may touch
  std::vector<GroupingSymbol> groups;

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void OnConverting(Ref<BaseReel> reel);
  int GetPassChange(const BaseReel& reel) const;
  void OnJumpReelStripChange(Ref<BaseReel> reel);
  int GroupOf(const std::string& id) const;  // -1: none

  Ref<ReelGroup> reelGroup_;
  std::vector<std::vector<std::string>> groupingIDsList_;
};

}  // namespace slots
