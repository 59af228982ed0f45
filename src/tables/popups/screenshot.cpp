/*
 * Captures the screen through the current platform and then notifies the player.
 * CorCaptureScreenshot hands OnCaptured over as a callback, which receives the gallery permission
 * and picks the notice by game code.
 */
#include "tables/popups/screenshot.h"

#include "app/data/game_code.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator.h"
#include "app/screen.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(ScreenshotManager)
METHODS(ScreenshotManager, CaptureScreenshot)

namespace {

void OnCaptured(GalleryPermission permission) {
  DebugLog::KELog("CorCaptureScreenshot = " + EnumName(permission));
  // A refusal leaves a log entry and no notice.
  if (permission != GalleryPermission::Granted) return;
  std::string text = LocalizeWapper::GetString("TEXT_CAPTURESCREENSHOT");
  auto place = Managers::Locator().FindLast<ILocation_GameRelatedData>();
  // Outside any game the null code leads to the general popup below.
  int gameCode = place ? place->GameCode() : GAME_CODE_NULL;
  if (gameCode == GAME_CODE_BLACKJACK) {
    // If the table's scene is already gone, no notice appears.
    if (auto table = Managers::Context().BlackjackScene()) table->ShowToast1(text, 0, 201);
  } else if (gameCode == GAME_CODE_BACCARAT) {
    if (auto table = Managers::Context().BaccaratScene()) table->ShowToast2(text);
  } else {
    Managers::Popup().ShowAlramPopup(text, 2);
  }
}

}  // namespace

Routine ScreenshotManager::CorCaptureScreenshot() {
  // Waits until the frame has been drawn, so the picture is a complete one.
  co_await EndOfFrame();
  Managers::Publisher().CurrentPlatform().CaptureScreenshot(OnCaptured);
}

}  // namespace client
