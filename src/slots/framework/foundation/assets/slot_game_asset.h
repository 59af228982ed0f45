#pragma once
#include "slots/framework/foundation/assets/asset_bundle.h"
#include "slots/framework/foundation/assets/slot_preset.h"

namespace slots {

// The bundles of the machine that is being played.
struct SlotGameAsset {
  Ref<AssetBundle> commonAsset;
  Ref<AssetBundle> slotAsset;
  Ref<SlotPreset> slotPreset;

  static SlotGameAsset& Current() { return RunState<SlotGameAsset>(); }
  // Takes them from the bundle system, which must have loaded them.
  void Initialize(std::string_view slotID);
  void Initialize(int slotID) { Initialize(std::to_string(slotID)); }
  // The machine of its bundle; none without one.
  Ref<SlotMachine> InstantiateSlotMachine(Ref<SceneObject> parent) const;
};

}  // namespace slots
