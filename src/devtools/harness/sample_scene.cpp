/*
 * Drives the harness scene from its creation to its teardown. OnCreated settles the machine id and
 * initializes the shared systems; the routine started afterwards loads the machine, fits the
 * canvas to its preset and passes it to the player. OnDestroyed takes the machine down first and
 * the systems after it. An id given to the command reaches the newly loaded scene through run
 * state, since the component that plays it does not exist yet when the command runs.
 */
#include "devtools/harness/sample_scene.h"

#include "app/screen.h"
#include "devtools/cheat_info.h"
#include "devtools/harness/sample_my_info.h"
#include "devtools/harness/sample_network_manager.h"
#include "engine/core/scenes.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/assets/slot_preset.h"
#include "slots/framework/foundation/localization_system.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/layout/slot_canvas_scaler.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/framework/ui/set_number.h"
#include "terminal/commands.h"

namespace slots::sample {

FIELDS(SampleScene, SCREEN_SIZE_WIDTH, SCREEN_SIZE_HEIGHT, slotID, slotMachineRoot,
       slotCanvasScaler, uiRoot, loadingScreen)
FIELDS(SampleTopUI, myCoin)

namespace {

constexpr char kHarnessScene[] = "Scene_SlotSample";

// Carries a choice from Open to the OnCreated of the scene that it loads.
struct ChosenMachine {
  std::optional<std::string> slotID;  // in place of the scene's own
};

}  // namespace

COMMAND(machine, "ID", "the slot harness plays that machine") {
  // The command only swaps machines within a loaded harness; it does not start the harness from
  // another scene.
  if (!Scenes::Current().IsLoaded(kHarnessScene))
    throw client::CommandError(std::string("start the harness with --scene ") + kHarnessScene);
  SampleScene::Open(arguments);
  return "";
}

void SampleScene::Open(std::string slotID) {
  // Stored before the load, because the new scene's OnCreated looks for it there.
  RunState<ChosenMachine>().slotID = std::move(slotID);
  Scenes::Current().Load(kHarnessScene);
}

void SampleScene::OnCreated() {
  // Taking the choice also empties it, so it holds for one load. Without a choice the scene's own
  // id stays.
  if (auto chosen = std::exchange(RunState<ChosenMachine>().slotID, {})) slotID = *chosen;
  SetupLocalization();
  SetupManagers();
}

void SampleScene::OnDestroyed() {
  // The machine goes first: it closes its popups through the popup system.
  if (player_.slotMachine) player_.slotMachine->object->DestroyNow();
  // When the app itself is ending, the shared systems and records are left as they are.
  if (!App::IsRunning()) return;
  ReleaseManagers();
  // Nothing that was applied here may reach another machine, and the next login must count as a
  // change of the balance to be shown.
  client::CheatInfo::Current() = {};
  SampleMyInfo::Current().Update({});
}

void SampleScene::SetupLocalization() {
  LocalizationSystem::Instance().SetLanguage(SystemLanguage::Korean);
  LocalizationSystem::Instance().SetFallbackLanguage(SystemLanguage::English);
}

void SampleScene::SetupManagers() {
  PopupSystem::Instance().Initialize("S_Popup", SCREEN_SIZE_WIDTH, SCREEN_SIZE_HEIGHT,
                                     ScreenMatchMode::Expand, 100, 0);
  SoundSystem::Instance().Initialize();
  AssetBundleSystem::Instance().Initialize(true);
  SampleNetworkManager::Instance().Initialize();
}

void SampleScene::ReleaseManagers() {
  // By now OnDestroyed has destroyed the machine, so nothing of it still plays a sound or uses a
  // bundle. Sounds are stopped, bundles unloaded and the connection closed before the system in
  // charge of each is released.
  PopupSystem::Instance().Release();
  SoundSystem::Instance().StopAll();
  SoundSystem::Instance().Release();
  AssetBundleSystem::Instance().UnloadAll(true);
  AssetBundleSystem::Instance().Release();
  SampleNetworkManager::Instance().Disconnect();
  SampleNetworkManager::Instance().Release();
}

Routine SampleScene::Run() {
  std::optional<Data> data = co_await Loading(slotID);
  // After a failure the player never gets a machine, which is why OnDestroyed tests for one.
  if (!data) co_return;
  SetupSlotCanvasScaler(*slotCanvasScaler, *data);
  PlayGame(*data);
}

auto SampleScene::Loading(std::string id) -> Task<std::optional<Data>> {
  ShowLoadingScreen();
  SampleSlotGameLoader loader;
  // The callback only logs. Success is read from the loader's data, which a failure clears.
  co_await loader.Load(id, OnLoadFailed);
  if (loader.data) {
    // Data that is still there includes a machine, because the loader treats a missing one as a
    // failure.
    loader.data->slotMachine->object->SetParent(slotMachineRoot);
    HideLoadingScreen();
  }
  co_return loader.data;
}

void SampleScene::SetupSlotCanvasScaler(SlotCanvasScaler& scaler, const Data& data) {
  // The orientation comes from the machine's own bundle and the size from the scene. Both are set
  // before UpdateCanvas.
  Ref<SlotPreset> preset = data.slotAssetbundle->GetAsset<SlotPreset>("SlotPreset");
  scaler.SetReferenceSize(static_cast<float>(SCREEN_SIZE_WIDTH),
                          static_cast<float>(SCREEN_SIZE_HEIGHT));
  scaler.SetOrientation(preset->general.orientation);
  scaler.UpdateCanvas();
}

void SampleScene::PlayGame(const Data& data) {
  player_.Play(data.slotID, data.enterData, data.betData, data.slotMachine, uiRoot);
}

void SampleTopUI::OnCreated() {
  SampleMyInfo::Current().OnCoinsChanged.Add(this, &SampleTopUI::OnCoinsChanged);
}

void SampleTopUI::OnCoinsChanged(int64_t coin) {
  if (IsActive()) SetNumber(myCoin, coin, {.prefix = "My Coin : "}, 0.5f);
}

}  // namespace slots::sample
