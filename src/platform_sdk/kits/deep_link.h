#pragma once
// Announces the link with which the application was launched.
#include "platform_sdk/sdk.h"

namespace vyrex {

class DeepLinkHanlder : public Component {
  COMPONENT(DeepLinkHanlder, Component)
 public:
  static Event<const std::string&>& deepLinkActivated();

  Ref<SceneObject> GoPopup;  // may be none

  void OnReceiveDeeplink(std::string url);
  void MakePopup(std::string deeplink);  // shows it for three seconds

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  double PopupTimer = 0;
};

}  // namespace vyrex
