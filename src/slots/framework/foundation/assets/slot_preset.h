#pragma once
#include "engine/core/asset.h"
#include "slots/framework/types.h"

namespace slots {

struct SlotPresetGeneral {
  RECORD(SlotPresetGeneral)
  int id = 0;
  std::string name;
  std::string version = "1.0";
  std::string properties;
  MachineUiType machineUiType = MachineUiType::General;
  SlotOrientationType orientation = SlotOrientationType::Landscape;
};
struct SlotPresetCheatkey {
  RECORD(SlotPresetCheatkey)
  int id = 0;
  std::string name;
};

// The general settings of a machine; its bundle has one.
class SlotPreset : public Asset {
  ASSET(SlotPreset, Asset)
 public:
  SlotPresetGeneral general;
  std::vector<SlotPresetCheatkey> cheatkeyList;
};

struct SlotPosterItem {
  RECORD(SlotPosterItem)
  int id = 0;  // of the machine
  std::string name;
  SlotOrientationType orientation = SlotOrientationType::Landscape;
  bool show = false;
  bool buildInDev = false;
};

// A catalogue of machines, and how their classes and bundles are named.
class SlotPresetList : public Asset {
  ASSET(SlotPresetList, Asset)
 public:
  std::vector<SlotPosterItem> items;
  std::string slotNameSpace = "Sample.Slot";
  std::string slotBaseClass = "SlotMachine";
  std::string slotAssetbundlePath, slotScritpsPath;
  std::string slotAssetbundleVariant = "ludra3d";

  // These two look at `items` on their first call only.
  const std::vector<SlotPosterItem>& FindShown();
  const SlotPosterItem* Find(int slotID);  // throws std::invalid_argument if ids occur twice
  bool IsSlotInDev(int slotID);            // it is not listed, or not shown
  // These throw std::out_of_range for a machine that is not listed.
  bool IsLandscape(int slotID) { return OrientationOf(slotID) == SlotOrientationType::Landscape; }
  bool IsPortrait(int slotID) { return OrientationOf(slotID) == SlotOrientationType::Portrait; }

 private:
  SlotOrientationType OrientationOf(int slotID);

  std::optional<std::vector<SlotPosterItem>> itemsToShow_;
  std::optional<std::map<int, SlotPosterItem>> itemDic_;
};

}  // namespace slots
