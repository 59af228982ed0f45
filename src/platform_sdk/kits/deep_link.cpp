/*
 * Reads the link from the Android intent that launched the application and raises it as an event,
 * once, when the component starts. A separate countdown hides the popup that MakePopup shows;
 * nothing here connects the two, so a listener has to call MakePopup itself.
 */
#include "platform_sdk/kits/deep_link.h"

#include "app/base/settings.h"
#include "engine/platform/android.h"
#include "engine/platform/platform.h"
#include "engine/ui/text.h"

namespace vyrex {

FIELDS(DeepLinkHanlder, GoPopup)
METHODS(DeepLinkHanlder, OnReceiveDeeplink, MakePopup)

Event<const std::string&>& DeepLinkHanlder::deepLinkActivated() {
  struct Activated : Event<const std::string&> {};
  return RunState<Activated>();
}

void DeepLinkHanlder::OnStarted() {
  using platform::AndroidRef;
  AndroidRef player =
      engine::Platform::Current().android->FindClass(client::Settings::Current().playerClass);
  // Any missing step yields null and passes it on, so the one test of intent covers them all.
  AndroidRef activity = player ? player->Get("currentActivity").As<AndroidRef>() : nullptr;
  AndroidRef intent = activity ? activity->Call("getIntent").As<AndroidRef>() : nullptr;
  if (!intent) return;
  LogInfo("====== _action" + intent->Call("getAction").As<std::string>());
  auto data = intent->Call("getDataString").As<std::string>();
  LogInfo("====== _data " + data);
  OnReceiveDeeplink(std::move(data));
}

void DeepLinkHanlder::OnReceiveDeeplink(std::string url) {
  if (url.empty()) return;
  LogInfo("=== OnReceiveDeepLink w/ url : " + url);
  deepLinkActivated().Raise(url);
}

void DeepLinkHanlder::MakePopup(std::string deeplink) {
  if (!GoPopup) return;
  GoPopup->SetActive(true);
  if (Ref<Text> label = GoPopup->GetComponentInChildren<Text>()) label->text = std::move(deeplink);
  // A further call while the popup is up starts the three seconds again.
  PopupTimer = 3;
}

void DeepLinkHanlder::OnFrame() {
  if (PopupTimer <= 0) return;
  PopupTimer -= Clock::Delta();
  // The early return above makes this hide happen once per countdown.
  if (PopupTimer <= 0 && GoPopup) GoPopup->SetActive(false);
}

}  // namespace vyrex
