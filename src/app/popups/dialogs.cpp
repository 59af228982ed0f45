/*
 * Turns common messages into calls to the popup manager, looking up texts by key. Boxes give a
 * task with the player's answer, while toasts return nothing to wait for.
 */
#include "app/popups/dialogs.h"

#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "platform_sdk/wrappers.h"

namespace client {

namespace {

constexpr double kLeaveSeconds = 10;

}  // namespace

Task<bool> Dialogs::Tell(std::string_view titleKey, std::string_view textKey) {
  return Managers::Popup().OpenConfirmPopupWithOneBtn(LocalizeWapper::GetString(titleKey),
                                                      LocalizeWapper::GetString(textKey));
}

Task<bool> Dialogs::TellErrorCode(int errorCode) {
  return Managers::Popup().OpenConfirmPopupWithOneBtn(
      LocalizeWapper::GetString(kAlarmTitle),
      LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", errorCode));
}

Task<bool> Dialogs::AskForCertification() {
  return Managers::Popup().OpenConfirmPopupWithTwoBtn(
      LocalizeWapper::GetString(kAlarmTitle),
      LocalizeWapper::GetString("VYREX_AUTH_CERTIFICATION_SERVICE"));
}

void Dialogs::Toast(std::string text) { Managers::Popup().ShowAlramPopup(std::move(text), 1); }

void Dialogs::ToastInGame(std::string text) {
  Managers::Popup().ShowAlramPopup(std::move(text), 3, 0, -1, 26, false);
}

void Dialogs::ToastErrorCode(int errorCode) {
  ToastInGame(LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", errorCode));
}

void Dialogs::ShowErrorCode(int errorCode) {
  // In a game the code goes into a toast; elsewhere it opens a box whose answer nobody waits for.
  if (LocatorHelper::IsInGame())
    ToastErrorCode(errorCode);
  else
    Forget(TellErrorCode(errorCode));
}

Routine Dialogs::OpenSupport(SupportPage page) {
  PlatformBase& platform = Managers::Publisher().CurrentPlatform();
  co_await platform.PermissionImage();
  // The permission is checked after the prompt has ended. Without it the routine ends and no page
  // opens.
  if (platform.CheckPermissionImage())
    co_await (Managers::VyrexWebView().*page)(MyInfo::Instance().PID(), {});
}

Task<bool> Dialogs::WaitForNextScene() {
  const SceneNavigator& scenes = Managers::Scene();
  const double end = Clock::Game() + kLeaveSeconds;
  // Called at game time 100, this gives up at 110 unless a change has begun.
  co_await Until([&] { return scenes.IsChangingScene() || Clock::Game() >= end; });
  if (!scenes.IsChangingScene()) co_return false;
  // This second wait has no deadline, since a change is already under way.
  co_await While([&] { return scenes.IsChangingScene(); });
  co_return true;
}

Routine Dialogs::ShowUntilGone(std::string name, std::shared_ptr<Popup_Param> param,
                               POPUP_DEPTH depth) {
  // The param is shared, not moved, and its Gone is read only afterwards, because queueing a used
  // param gives it a new one.
  Managers::Popup().CreatePopup<PopupBase>(std::move(name), depth, param);
  co_await param->Gone;
}

}  // namespace client
