#include "app/device/permission.h"

#include "app/base/log.h"
#include "app/device/build.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "engine/io/preferences.h"

namespace client {

FIELDS(PermissionManager)
METHODS(PermissionManager, CheckPermission, PermissionResult)

namespace {
using Receivers = std::map<std::string, Ref<SceneObject>, std::less<>>;
Receivers& AllReceivers() { return RunState<Receivers>(); }
PlatformBase& ThisPlatform() { return Managers::Publisher().CurrentPlatform(); }
}  // namespace

void PermissionManager::SetPlayerPrefs(std::string_view key, int value) {
  Preferences::SetInt(key, value);
}
int PermissionManager::GetPlayerPrefs_int(std::string_view key) { return Preferences::GetInt(key); }
std::string PermissionManager::GetPermissionStr(AndroidPermission permission) {
  return "android.permission." + EnumName(permission);
}

void PermissionManager::AddResultCallbackReceiever(Ref<SceneObject> object) {
  if (object) AllReceivers()[object->name] = object;
}
void PermissionManager::RemoveResultCallbackReceiever(std::string_view name) {
  Receivers& all = AllReceivers();
  if (auto found = all.find(name); found != all.end()) all.erase(found);
}
void PermissionManager::OnResultPermission(bool granted) {
  Managers::Indicator().HideLoading();
  // Iterate over a copy, since a receiver may unregister itself.
  for (const auto& [name, object] : Receivers(AllReceivers()))
    if (object) object->SendMessage("OnPermissionCallBack", granted);
}

std::vector<std::string> PermissionManager::Wanted() const {
  if (Utils::Platform::IsIOSPlatform) return {"microphone"};
  std::vector<std::string> names;
  for (AndroidPermission each : PermissionList) names.push_back(GetPermissionStr(each));
  return names;
}
bool PermissionManager::HasUnactivatedPermission() const {
  return std::ranges::all_of(Wanted(),
                             [](auto& name) { return ThisPlatform().IsGotPermission(name); });
}

void PermissionManager::CheckPermission() {
  if (!IsCheckingPermission()) checking_ = StartRoutine(CorCheckAllPermissions());
}

Routine PermissionManager::CorCheckAllPermissions() {
  Managers::Indicator().ShowLoading(true, true, false, true);
  for (std::string permission : Wanted()) {
    co_await EndOfFrame();
    if (ThisPlatform().IsGotPermission(permission)) continue;
    IsPermissionProcessing = true;
    ThisPlatform().RequestPermission(permission);
    DebugLog::KELog(permission);
    double end = Clock::Real() + kAnswerLimit;
    while (IsPermissionProcessing && Clock::Real() < end) co_await EndOfFrame();
    IsPermissionProcessing = false;
  }
  if (Utils::Platform::IsIOSPlatform) DebugLog::KELog("CorCheckAllPermissions_iOS ended");
  OnResultPermission(HasUnactivatedPermission());
}

void PermissionManager::PermissionResult(std::string) { IsPermissionProcessing = false; }

}  // namespace client
