/*
 * Brings a machine from its two asset bundles to the end of its loading screen. Load keeps a fixed
 * order: bundles, binding of the design, themes, request to the server, then the waits for the
 * data and for a restore. The derived loaders supply only the binding and the themes. A failed
 * binding, or a standard exception before the request, ends in LeaveUnloaded. The calls of
 * LoadingProgress share progress_, so the bar goes on from where the last one left it.
 */
#include "slots/legacy/loading/loaders.h"

#include "app/texts/localize.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/hub/casino_controller.h"
#include "slots/legacy/hub/game_function.h"
#include "slots/legacy/loading/loading_screen.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/themes/classic/hidden_reels.h"
#include "slots/legacy/themes/classic/wiring.h"
#include "slots/legacy/themes/raruv_irazerev/free_game.h"
#include "slots/legacy/themes/ridazorizo_darod/wiring.h"
#include "slots/legacy/themes/vid_ur_oredidi/wiring.h"
#include "slots/legacy/themes/vizudur/wiring.h"
#include "slots/legacy/themes/zevad_azuviz/wiring.h"
#include "zqlibs/assets/bundle_loader.h"

namespace client::legacy {

FIELDS(SlotDesignLoader, endTime)
FIELDS(SlotMachineLoader, slotMachineQAButton)
FIELDS(SlotResourceLoader, slotResourceFinder, raruvIrazerevFreeGame, vidUrOredidiResourceFinder,
       classicHiddenReelManager, slotQAButton)

void SlotDesignLoader::OnCreated() {
  BaseClient::GetProbID();
  // For game 42 the bundles are "42", which holds the scene, and "42_ext", which holds the loading
  // picture.
  gameAsset = std::to_string(BaseClient::GameID());
  loadingAsset = gameAsset + "_ext";
}

void SlotDesignLoader::OnStarted() {
  assetBundleLoader = FindInScene<zqAssetBundleLoader>();
  if (!assetBundleLoader) return zqDebug::LogError("The scene has no zqAssetBundleLoader.");
  inGameNetwork = FindInScene<InGameNetwork>();
  slotGameLoading = FindInScene<SlotGameLoading>();
  StartRoutine(Load());
}

void SlotDesignLoader::OnDeleteAssetsBundle(std::string_view bundleName, bool allObjects) {
  assetBundleLoader->UnLoadAssetBundle(bundleName, allObjects);
}

Routine SlotDesignLoader::CheckFinderError() {
  co_await Seconds(endTime);
  if (!findOK) BaseClient::POPUP_ErrorFinder("Finder is Error");
}

void SlotDesignLoader::LeaveUnloaded() {
  SlotGameProcess::Instance().ErrorMoveSlotLobby(
      LocalizeWapper::Format("TEXT_SLOTGS_LOAD_ERROR", "L1"));
}

Routine SlotDesignLoader::Load() {
  try {
    co_await LoadBundles();
    // Started but not awaited, so that the bar's way to 0.8 and the binding overlap. BindDesign
    // doesn't suspend, so the bar's frames come after it, and the await below lets it arrive
    // before the themes are set up.
    RoutineHandle progress = StartRoutine(LoadingProgress(0.8f));
    findOK = BindDesign();
    if (!findOK) {  // the finder has named what is missing
      // Without this the bar would go on filling while the player is sent away.
      progress.Stop();
      co_return LeaveUnloaded();
    }
    co_await progress;
    SetUpThemes();
  } catch (const CancelledError&) {
    // Passed on, so that stopping this routine isn't taken for a failed load. For that, this
    // handler has to stand before the general one.
    throw;
  } catch (const std::exception& error) {
    zqDebug::LogError(error.what());
    co_return LeaveUnloaded();
  }
  // Sent only after the binding and the themes, so that the answer meets a machine that is
  // complete.
  inGameNetwork->SendMessage_GameInit();
  co_await OnShowSlotGameLoading();
}

Routine SlotDesignLoader::LoadBundles() {
  using enum zqLoadAssetInfo::AssetType;
  for (const auto& [name, type] : {std::pair(gameAsset, AddtiveScene), {loadingAsset, Prefab}})
    assetBundleLoader->assetInfos.push_back({.name = name,
                                             .url = name + std::string(extensionName),
                                             .assetType = type,
                                             .isInstalled = true});
  // The loading picture comes first, so that it can be shown while the scene's bundle is still
  // loading.
  co_await assetBundleLoader->LoadAssetBundle(loadingAsset);
  CasinoController::Instance().OnGameLoadingStart();
  // Has to be taken before the second load, since the field holds the object that was loaded last.
  slotGameLoading->loadingAssetObject = assetBundleLoader->lastLoadedGameObject;
  co_await assetBundleLoader->LoadAssetBundle(gameAsset);
  OnDeleteAssetsBundle(loadingAsset, false);
  OnDeleteAssetsBundle(gameAsset, false);
}

Routine SlotDesignLoader::OnShowSlotGameLoading() {
  co_await LoadingProgress(0.85f);
  co_await Until([this] { return inGameNetwork->isDataDone; });
  co_await LoadingProgress(0.9f);
  // Looked at only once the data has arrived; the bar then stays at 0.9 until the restore has
  // ended.
  co_await While([this] { return inGameNetwork->isRestore; });
  co_await LoadingProgress(0.95f);
  co_await LoadingProgress(1);
  CasinoController::Instance().OnGameLoadingComplete();
  OutGameInterface::SetSound(OutGameInterface::IsSound());
}

Routine SlotDesignLoader::LoadingProgress(float target) {
  // A target that is already reached ends the routine at once, and the bar doesn't go back. The
  // speed is a tenth of the target per second: from 0 to 0.8 takes 0.8 / 0.08 = 10 seconds, from
  // 0.8 to 0.85 about 0.6. The minimum keeps a long frame from overshooting.
  for (; progress_ < target; co_await NextFrame()) {
    progress_ = std::min(target, progress_ + Clock::Delta() * 0.1f * target);
    CasinoController::Instance().OnGameLoadingProgress(progress_);
  }
}

// --- the two generations ------------------------------------------------------------------------

namespace {

template <class Finder>
void SetUpTheme(Flag flag, void (Finder::*setUp)()) {
  // A theme is set up only if its flag is on and the scene has its finder. A missing finder is
  // passed over without a message.
  if (!UseFunc(flag)) return;
  if (Ref<Finder> finder = FindInScene<Finder>()) ((*finder).*setUp)();
}

}  // namespace

// The scene must contain the finder, as the result of the search is used untested. False makes
// Load give up.
bool SlotMachineLoader::BindDesign() { return FindInScene<SlotMachineFinder>()->FinderInit(); }

void SlotMachineLoader::SetUpThemes() {
  SetUpTheme(Flag::GAME_ZEVADAZUVIZ, &ZevadAzuvizResourceFinder::ZevadAzuvizSetFinder);
  SetUpTheme(Flag::GAME_PARAOHILLUSION, &PharaohFinder::SetFinder);
  SetUpTheme(Flag::GAME_RIDAZORIZODAROD, &RidazorizoDarodFinder::SetRidazorizoDarodFinder);
  SetUpTheme(Flag::CLASSIC_SINGLE_SECOND_REEL, &ClassicFinder::SetHiddenReelManager);
  SetUpTheme(Flag::CLASSIC_VALUE_WITH_SPIN, &ClassicFinder::SetMultipleValueController);
}

bool SlotResourceLoader::BindDesign() { return slotResourceFinder->SetFinder(); }

void SlotResourceLoader::SetUpThemes() {
  if (UseFunc(Flag::RARUVIRAZEREV_FREE)) raruvIrazerevFreeGame->SetRaruvIrazerev();
  if (UseFunc(Flag::GOD_MAIN)) vidUrOredidiResourceFinder->SphereBonusInit();
  if (UseFunc(Flag::GOD_FREE)) vidUrOredidiResourceFinder->PearlBonusInit();
  // Only this manager may be left unset. The objects used above must be assigned wherever their
  // flags are on.
  if (UseFunc(Flag::CLASSIC) && classicHiddenReelManager) classicHiddenReelManager->Init();
}

}  // namespace client::legacy
