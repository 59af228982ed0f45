/*
 * Declares the data of a slot machine's preset: an asset that holds one record of general
 * settings, landscape unless set otherwise, and a list of cheat keys with an id and a name.
 */
#pragma once
#include "engine/asset.h"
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

}  // namespace slots
