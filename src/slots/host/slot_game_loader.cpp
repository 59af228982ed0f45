/*
 * Opens the bundles of a numbered machine, creates the machine from them and adapts the screen to
 * its orientation. InitSlotGameLoader has to come first, because it sets the id that names the
 * bundle and the callback for failures. Load then collects its results in `data`. A bundle that
 * can't be loaded leads through OnLoadFailed, which empties `data` before it tells the caller.
 */
#include "slots/host/slot_game_loader.h"

#include "engine/platform/device.h"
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

bool SlotGameLoader::IsDesktop() {
  return engine::Device::Current().platform.starts_with("Windows");
}
void SlotGameLoader::FixUprightScreenSize() {
  slots::ResolutionBehaviour::SetFixedScreenSize(720, 1280);
}

void SlotGameLoader::InitSlotGameLoader(int gameID, FailureCallback onFailed) {
  onLoadFailed = std::move(onFailed);
  // Assigning a new record also drops the bundles and machine of an earlier game.
  data = {.slotID = std::to_string(gameID)};
  SlotID = gameID;
}

void SlotGameLoader::OnLoadFailed(const std::string& error) {
  // The data goes first, so the callback never sees a half-loaded machine. SlotID keeps its value.
  data = {};
  if (onLoadFailed) onLoadFailed(error);
}

// The strings are taken by value so that they live in the coroutine for as long as the load is
// suspended.
Task<bool> SlotGameLoader::LoadAssetBundle(std::string url, std::string bundleName) {
  if (co_await slots::AssetBundleSystem::Instance().Load(url, bundleName)) co_return true;
  OnLoadFailed(std::string(ERROR_ASSETBUNDLE));
  co_return false;
}

Task<bool> SlotGameLoader::Load(Ref<SceneObject> parent) {
  // The shared bundle is loaded before the machine's own, and the first failure ends the loop. The
  // same two names fetch the loaded bundles below.
  const std::string names[] = {std::string(AssetBundleName::COMMON), AssetBundleName::Slot(SlotID)};
  for (const std::string& name : names)
    if (!co_await LoadAssetBundle(SlotBundleManager::GetSlotAssetBundleLocalUrl(name), name))
      co_return false;
  slots::SlotGameAsset& assets = slots::SlotGameAsset::Current();
  assets.Initialize(SlotID);
  data.commonAssetBundle = slots::AssetBundleSystem::Instance().GetLoadedAssetBundle(names[0]);
  data.slotAssetbundle = slots::AssetBundleSystem::Instance().GetLoadedAssetBundle(names[1]);
  data.slotMachine = assets.InstantiateSlotMachine(parent);
  if (!data.slotMachine) throw std::runtime_error("The bundle has no slot machine");

  // Removes what a previous machine may have set. This has to happen before FixUprightScreenSize,
  // or it would undo the new size.
  slots::ResolutionBehaviour::ClearFixedScreenSize();
  slots::PopupSystem::Instance().FixedPopupScaleMode.Clear();

  isPortraitSlot = assets.slotPreset->general.orientation == slots::SlotOrientationType::Portrait;
  // A desktop leaves here, so the screen system and the letterbox below are set up on other
  // platforms only.
  if (IsDesktop()) {
    if (isPortraitSlot) FixUprightScreenSize();
    co_return true;
  }
  ScreenSystem& screen = ScreenSystem::Instance();
  screen.Initialize(true);
  // Bars at the sides limit the picture on wide screens. For a landscape machine, 2400 x 1080 is
  // about 2.22 and exceeds 2.055, while 1920 x 1080 is about 1.78 and does not.
  screen.SetLetterBox({{.condition = ScreenSystem::LetterBox::Condition::Greater,
                        .aspectRatio = {isPortraitSlot ? 0.7562f : 2.055f, 1},
                        .boxMode = ScreenSystem::LetterBox::BoxMode::Pillar}});
  co_return true;
}

}  // namespace client
