#include "slots/framework/foundation/assets/slot_game_asset.h"

#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

FIELDS(SlotPresetGeneral, id, name, version, properties, machineUiType, orientation)
FIELDS(SlotPresetCheatkey, id, name)
FIELDS(SlotPreset, general, cheatkeyList)
FIELDS(SlotPosterItem, id, name, orientation, show, buildInDev)
FIELDS(SlotPresetList, items, slotNameSpace, slotBaseClass, slotAssetbundlePath, slotScritpsPath,
       slotAssetbundleVariant)

std::vector<SlotPosterItem> SlotPresetList::FindShown() const {
  std::vector<SlotPosterItem> shown;
  std::ranges::copy_if(items, std::back_inserter(shown), &SlotPosterItem::show);
  return shown;
}
const SlotPosterItem* SlotPresetList::Find(int slotID) const {
  auto found = std::ranges::find(items, slotID, &SlotPosterItem::id);
  return found == items.end() ? nullptr : &*found;
}
bool SlotPresetList::IsSlotInDev(int slotID) const {
  const SlotPosterItem* item = Find(slotID);
  return !item || !item->show;
}

void SlotGameAsset::Initialize(int slotID) {
  const AssetBundleSystem& bundles = AssetBundleSystem::Instance();
  if (!bundles.IsInitialize()) {
    LogError("AssetBundleSystem 초기화 먼저 해주세요.");
    return;
  }
  commonAsset = bundles.GetLoadedAssetBundle(AssetBundleName::COMMON);
  slotAsset = bundles.GetLoadedAssetBundle(AssetBundleName::Slot(slotID));
  slotPreset = slotAsset ? slotAsset->GetAsset<SlotPreset>("SlotPreset") : Ref<SlotPreset>();
}

Ref<SlotMachine> SlotGameAsset::InstantiateSlotMachine(Ref<SceneObject> parent) const {
  Ref<SceneObject> made = slotAsset ? slotAsset->Instantiate("SlotMachine", parent) : nullptr;
  return made ? made->GetComponent<SlotMachine>() : nullptr;
}

}  // namespace slots
