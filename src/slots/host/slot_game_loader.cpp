#include "slots/host/slot_game_loader.h"

#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/layout/resolution_transform.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/host/downloads/slot_bundle_manager.h"

namespace client {

using slots::AssetBundleName;
using slots::ScreenSystem;

Routine SlotGameLoader::LoadAssetBundle(std::string bundleName) {
  std::string url = SlotBundleManager::GetSlotAssetBundleLocalUrl(bundleName);
  if (!co_await slots::AssetBundleSystem::Instance().Load(url, bundleName))
    throw std::runtime_error("Failed to load asset bundles");
}

Routine SlotGameLoader::Load(int gameID, Ref<SceneObject> parent) {
  co_await LoadAssetBundle(std::string(AssetBundleName::COMMON));
  co_await LoadAssetBundle(AssetBundleName::Slot(gameID));
  slots::SlotGameAsset& assets = slots::SlotGameAsset::Current();
  assets.Initialize(gameID);
  slots::ResolutionBehaviour::ClearFixedScreenSize();
  slots::PopupSystem::Instance().FixedPopupScaleMode.Clear();

  bool isPortrait = assets.slotPreset->general.orientation == slots::SlotOrientationType::Portrait;
  ScreenSystem& screen = ScreenSystem::Instance();
  screen.Initialize(true);
  screen.SetLetterBox({{.condition = ScreenSystem::LetterBox::Condition::Greater,
                        .aspectRatio = {isPortrait ? 0.7562f : 2.055f, 1},
                        .boxMode = ScreenSystem::LetterBox::BoxMode::Pillar}});
  data.slotMachine = assets.InstantiateSlotMachine(parent);
  if (!data.slotMachine) throw std::runtime_error("The bundle has no slot machine");
}

}  // namespace client
