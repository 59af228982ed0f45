#pragma once

#include "features/profile/settings/settings_widgets.h"
#include "platform_sdk/auth_types.h"

namespace client {

class SettingsToggle;

// The account: its id, linked providers, money exchange, second password, signing out and deletion.
class AuthSettingsView : public ASettingsView {
  COMPONENT(AuthSettingsView, ASettingsView)
 public:
  struct LinkButton {
    RECORD(LinkButton)
    vyrex::AuthPlatform provider{};
    Ref<Button> button;
  };

  Ref<SceneObject> _goMobileContainer, _goPcContainer;
  std::vector<LinkButton> _btnLinks;
  Ref<Button> _btnDownload, _btnAccountSettingGuide;
  Ref<Text> _txtPid;
  Ref<Button> _btnCopyPid, _btnLogout;
  Ref<SceneObject> _goExchange;
  Ref<SettingsToggle> _btnExchange;
  Ref<Button> _btn3rdPwSetting, _btnAccountWithdraw;
  std::string _makerSite;  // where the desktop version is downloaded, without "/" at the end

  void RefreshLinkButtons();

 protected:
  void OnStarted() override;
  void OnEnabled() override;

 private:
  Routine Link(vyrex::AuthPlatform provider);
  void OnExchangeSwitched(bool isOn) { Forget(SwitchExchange(isOn)); }
  Routine SwitchExchange(bool isOn);
  void ShowExchangeState(bool isOn);
};

}  // namespace client
