/*
 * Decides before the login whether the player may go on, and shows the notices for maintenance and
 * updates. CheckMaintenance loads the zone data that CheckAppUpdate and the store address read, so
 * it has to come first. The notices share one path, which builds a parameter object, shows the
 * popup and waits for it to go. Where the player may not pass, the routine asks the application to
 * quit and then never ends, which holds back whoever awaits it.
 */
#include "startup/boot/maintenance_manager.h"

#include "app/data/config.h"
#include "app/data/zone_data.h"
#include "app/device/permission.h"
#include "app/device/publisher.h"
#include "app/popups/popup_maintenance.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(MaintenanceManager)

namespace {

// Returns a reference to the holder, not a copy, so a wait on it sees the data once it arrives.
const Held<ZoneData>& Zone() { return Managers::Data().Config().ZoneData; }

std::shared_ptr<PopupMaintenance_Param> Notice(std::string_view title, std::string message) {
  auto notice = std::make_shared<PopupMaintenance_Param>();
  notice->Title = LocalizeWapper::GetString(title);
  notice->Msg = std::move(message);
  // An empty action, so that a notice without one of its own can still be confirmed; callers
  // replace it where confirming does something.
  notice->OnConfirm = [] {};
  return notice;
}

Routine ShowUntilGone(std::shared_ptr<PopupMaintenance_Param> notice) {
  Loading& indicator = Managers::Indicator();
  // Remembered before hiding, so that an indicator that was not showing is not switched on
  // afterwards.
  const bool isLoginCovered = indicator.IsShow();
  indicator.ShowLoading(false);  // it would cover the buttons
  PopupMaintenance::CreatePopup(notice);
  co_await notice->Gone;
  indicator.ShowLoading(isLoginCovered);
  indicator.SetCheckTime(false);  // until the login ends
}

void OpenStore() { Device::Current().OpenAddress(Zone()->MarketUrl); }
void Quit() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

}  // namespace

// --- maintenance --------------------------------------------------------------------------------

Routine MaintenanceManager::CheckMaintenance() {
  DebugLog::KELog("[CheckMaintenance]");
  DebugLog::KELog("1. ZoneData 불러오기");
  co_await Managers::Data().LoadZoneData();
  co_await Until([] { return static_cast<bool>(Zone()); });
  // Comes before IsMaintenance, which is asked about the times prepared here.
  Zone()->InitMaintenanceTime();
  if (!Zone()->IsMaintenance()) co_return;

  std::string deviceKey = Managers::VyrexAuth().GetDeviceKey();
  DebugLog::KELog("2. 점검 팝업");
  co_await OpenPopupMaintenance();
  DebugLog::KELog("3. 화이트리스트 불러오기");
  // Loaded only during maintenance and after the notice is gone, so a listed device sees the
  // notice too and then goes on.
  co_await Managers::Data().LoadWhitelistData();
  if (IsWhitelist(deviceKey)) co_return;
  DebugLog::KELog("4. 앱 종료");
  Quit();
  co_await Completion<>();  // nothing follows
}

bool MaintenanceManager::IsWhitelist(std::string_view deviceKey) const {
  // Trimmed and lowered before an exact comparison: " AB12 " is looked up as "ab12", so a list
  // entry has to be in lower case to match.
  std::string key = text::ToLower(text::Trim(deviceKey));
  return std::ranges::count(Managers::Data().Config().Whitelist, key) > 0 ||
         Zone()->IsWhiteListVersion();
}

Routine MaintenanceManager::OpenPopupMaintenance() {
  co_await ShowUntilGone(Notice("MAINTENANCE_ZONE_TITLE", Zone()->GetMaintenanceMessage()));
  co_await EndOfFrame();
}

// --- updates of the application -----------------------------------------------------------------

Routine MaintenanceManager::CheckAppUpdate() {
  DebugLog::KELog("[CheckAppUpdate]");
  // With a type other than 1 or 2 the routine ends at once without a notice.
  switch (Zone()->GetAppUpdateType()) {
    case 1: co_await OpenForceAppUpdatePopup(); break;
    case 2: co_await OpenRecommendAppUpdatePopup(); break;
  }
}

Routine MaintenanceManager::OpenForceAppUpdatePopup() {
  auto notice = Notice("MAINTENANCE_APP_UPDATE_FORCE_TITLE",
                       LocalizeWapper::GetString("MAINTENANCE_APP_UPDATE_FORCE_INFO"));
  notice->OnConfirm = OpenStore;
  co_await ShowUntilGone(notice);
  // Runs however the popup was left, so confirming opens the store and then quits as well.
  Quit();
  co_await Completion<>();  // there is no way past it
}

Routine MaintenanceManager::OpenRecommendAppUpdatePopup() {
  auto notice = Notice("MAINTENANCE_APP_UPDATE_RECOMMEND_TITLE",
                       LocalizeWapper::GetString("MAINTENANCE_APP_UPDATE_RECOMMEND_INFO"));
  notice->OnConfirm = OpenStore;
  // Only declining stores the time, in UTC and in a culture-independent format, so that it reads
  // the same under another device language.
  notice->OnCancel = [] {
    Preferences::SetString(ConfigData::AppUpdateCheckTime_SaveKey,
                           DateTime::UtcNow().ToText("G", InvariantCulture()));
  };
  co_await ShowUntilGone(notice);
  co_await NextFrame();
}

// --- notifications ------------------------------------------------------------------------------

Routine MaintenanceManager::CheckNotificationsPermission() {
  std::string permission =
      PermissionManager::GetPermissionStr(PermissionManager::AndroidPermission::POST_NOTIFICATIONS);
  PlatformBase& platform = Managers::Publisher().CurrentPlatform();
  if (platform.IsGotPermission(permission)) co_return;
  platform.RequestPermission(permission);
  // Gives the system's question a second to appear; the answer is not read, and the start goes on
  // either way.
  co_await Seconds(1);
}

}  // namespace client
