/*
 * Looks up machines in the catalogue and gathers the loaded bundles of the machine being played.
 * Lookups by id share one index that Find builds on first use, while the list of shown machines is
 * cached separately. Initialize only picks up bundles that are already loaded, and
 * InstantiateSlotMachine then makes the machine from what it found.
 */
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

const std::vector<SlotPosterItem>& SlotPresetList::FindShown() {
  if (!itemsToShow_)
    std::ranges::copy_if(items, std::back_inserter(itemsToShow_.emplace()), &SlotPosterItem::show);
  return *itemsToShow_;
}

const SlotPosterItem* SlotPresetList::Find(int slotID) {
  if (!itemDic_) {
    // Built aside and stored only when complete: a repeated id throws with itemDic_ still empty,
    // so the next call throws again.
    std::map<int, SlotPosterItem> byId;
    for (const SlotPosterItem& item : items)
      if (!byId.emplace(item.id, item).second)
        throw std::invalid_argument("machine " + std::to_string(item.id) + " is listed twice");
    itemDic_ = std::move(byId);
  }
  auto found = itemDic_->find(slotID);
  // Points at the index's own copy, so later edits to `items` don't show here.
  return found == itemDic_->end() ? nullptr : &found->second;
}

SlotOrientationType SlotPresetList::OrientationOf(int slotID) {
  if (const SlotPosterItem* item = Find(slotID)) return item->orientation;
  throw std::out_of_range("machine " + std::to_string(slotID) + " is not listed");
}

bool SlotPresetList::IsSlotInDev(int slotID) {
  const SlotPosterItem* item = Find(slotID);
  return !item || !item->show;
}

void SlotGameAsset::Initialize(std::string_view slotID) {
  const AssetBundleSystem& bundles = AssetBundleSystem::Instance();
  if (!bundles.IsInitialize()) {
    LogError("AssetBundleSystem 초기화 먼저 해주세요.");
    // Returning here leaves the three references as they were.
    return;
  }
  commonAsset = bundles.GetLoadedAssetBundle(AssetBundleName::COMMON);
  slotAsset = bundles.GetLoadedAssetBundle(AssetBundleName::Slot(slotID));
  // Assigned even without a bundle, so no preset of an earlier machine stays behind.
  slotPreset = slotAsset ? slotAsset->GetAsset<SlotPreset>("SlotPreset") : Ref<SlotPreset>();
}

Ref<SlotMachine> SlotGameAsset::InstantiateSlotMachine(Ref<SceneObject> parent) const {
  Ref<SceneObject> made = slotAsset ? slotAsset->Instantiate("SlotMachine", parent) : nullptr;
  return made ? made->GetComponent<SlotMachine>() : nullptr;
}

}  // namespace slots
