#pragma once
#include "app/hub/managers.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/popup_common_msg.h"
#include "engine/content/localization.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "net/net_app.h"
#include "startup/developer/develop_helper.h"
#include "startup/network_reachability_controller.h"

namespace client {

// A player who is connected to the practice lobby server, and what he sees.
class LobbyApp : public NetApp {
 public:
  LobbyApp() {
    Localization::Current().SetLanguage("en");
    Managers::NetworkReachability().SetEnabled(false);  // nobody signs in here
    DevelopHelper::Data().ID = "me";
    EXPECT_TRUE(ConnectLobby());
  }

  // Runs it to its end, and says how it ended: "done", or its error.
  std::string Outcome(Routine task, double seconds = 60) {
    auto outcome = std::make_shared<std::string>();
    Forget(Watch(std::move(task), outcome));
    Until([&] { return !outcome->empty(); }, seconds);
    return *outcome;
  }

  void GoTo(int lobby, int channel = 0) {
    Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(lobby));
    if (channel != 0)
      Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(channel, 1));
  }
  std::string Place() const { return Managers::Locator().ToString(); }

  Ref<PopupCommonMsg> Message() {
    Ref<PopupCommonMsg> popup;
    Until([&] { return popup = World::Current().FindComponent<PopupCommonMsg>(); }, 0.5);
    Step(2);
    return popup;
  }
  // "title: text code", as far as the message has them; empty: no message.
  std::string Shown() {
    Ref<PopupCommonMsg> popup = Message();
    if (!popup) return {};
    std::string text = popup->txtMsg->text;
    if (auto* titled = dynamic_cast<PopupCommonMsg_Title*>(popup.Get()))
      text = titled->txtTitle->text + ": " + text;
    if (popup->txtErrorCode && popup->txtErrorCode->object->IsActive())
      text += " " + popup->txtErrorCode->text;
    return text;
  }
  void CloseMessages() {
    Managers::Popup().CloseAllPopup();
    Step(2);
  }

 private:
  static Routine Watch(Routine task, std::shared_ptr<std::string> outcome) {
    try {
      co_await task;
      *outcome = "done";
    } catch (const std::exception& e) {
      *outcome = e.what();
    }
  }
};

}  // namespace client
