/*
 * Runs the scenes that lead up to the login. The brand scene sets the language and the platform,
 * waits out its animation and loads the grade scene. The grade scene starts the preparation as a
 * routine of its own, repeats it after a failure, and then loads the login scene. Each scene
 * pushes its own location to the locator.
 */
#include "startup/boot/brand_scenes.h"

#include "app/data/settings_datas.h"
#include "app/device/publisher.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/content/localization.h"
#include "engine/core/screen.h"
#include "features/profile/prohibited_words_manager.h"
#include "platform_sdk/wrappers.h"
#include "startup/boot/maintenance_manager.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"

namespace client {

// --- the brand ----------------------------------------------------------------------------------

FIELDS(BISceneRoot, animationLength)

void BISceneRoot::OnCreated() {
  Base::OnCreated();
  Managers::Locator().Push(LocationFactory::CreateLoaction<Location_BI>());
}

Routine BISceneRoot::SetUp() {
  co_await Base::SetUp();
  SetLocalizationLanguage();
  PlatformBase& platform = Managers::Publisher().CurrentPlatform();
  platform.InitFromCommandArgs();
  platform.CreateShortcut();
  // A second instance stops here: it neither calls Ready nor loads the next scene.
  if (platform.IsAppAlreadyRunning()) co_return;
  Ready();
  co_await CorGoOnNextScene();
}

void BISceneRoot::SetLocalizationLanguage() { Localization::Current().SetLanguage("Korean"); }

Routine BISceneRoot::CorGoOnNextScene() {
  // The animation time starts to count only once the screen is at least as wide as it is high.
  co_await Until([] { return Screen::Current().width >= Screen::Current().height; });
  co_await Seconds(animationLength);
  Managers::Scene().LoadScene("Scene_Grade");
}

// --- the grade ----------------------------------------------------------------------------------

FIELDS(GradeSceneRoot)

Routine GradeSceneRoot::SetUp() {
  co_await Base::SetUp();
  Ready();
  Managers::Locator().Push(LocationFactory::CreateLoaction<Location_Grade>());
  // Started rather than awaited, so SetUp ends while the preparation goes on behind the rating.
  StartRoutine(PrepareGameAsync());
}

// Retries a failure that has no notice of its own, for as long as the player confirms.
Routine GradeSceneRoot::PrepareGameAsync() {
  // Set once, before the first attempt, so retries count towards it: after 1 second of work 2 more
  // are waited, after 5 none.
  const double end = Clock::Real() + 3;  // the rating must stay in sight for so long
  for (;;) {
    // Kept outside the try block because C++ allows no co_await in a catch handler, and the popup
    // has to be awaited.
    std::string error;
    try {
      co_await Prepare();
      break;
    } catch (const std::exception& e) {
      error = e.what();
    }
    DebugLog::KELog("the preparation failed: " + error);
    co_await Managers::Popup().OpenErrorPopup(
        0, LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", error));
  }
  co_await Until([end] { return Clock::Real() > end; });
  Managers::Scene().LoadScene("Scene_Login", std::make_shared<LoginSceneParam>(false));
}

// The steps run strictly one after another. An exception in one skips the rest, and the next
// attempt begins again with the patch.
Routine GradeSceneRoot::Prepare() {
  co_await LoginManager::Patch();
  co_await Managers::ProhibitedWords().LoadAsync();
  co_await LoginManager::StartPlatform();
  co_await Managers::VyrexAuth().ShowAccessAuthority();
  co_await Managers::Maintenance().CheckNotificationsPermission();
}

// --- a panel ------------------------------------------------------------------------------------

FIELDS(LogPrintUI, closeButton, showingPanel)
METHODS(LogPrintUI, OnClickClose)

void LogPrintUI::OnClickClose() { showingPanel->SetActive(false); }

}  // namespace client
