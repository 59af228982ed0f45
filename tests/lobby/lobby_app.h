#pragma once
#include "app/managers.h"
#include "app/popup_common_msg.h"
#include "engine/localization.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "lobby/location_factory.h"
#include "lobby/locator.h"
#include "net/net_app.h"
#include "net/network_reachability_controller.h"

namespace client {

// A player who is connected to the practice lobby server, and what he sees.
class LobbyApp : public NetApp {
 public:
  LobbyApp() {
    Localization::Current().SetLanguage("en");
    Managers::NetworkReachability().SetEnabled(false);  // nobody signs in here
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

  Ref<PopupCommonMsg_Title> Message() {
    Ref<PopupCommonMsg_Title> popup;
    Until([&] { return popup = World::Current().FindComponent<PopupCommonMsg_Title>(); }, 0.5);
    Step(2);
    return popup;
  }
  // "title: text", with the code of an error; empty: no message.
  std::string Shown() {
    Ref<PopupCommonMsg_Title> popup = Message();
    if (!popup) return {};
    std::string code = popup->txtErrorCode && popup->txtErrorCode->object->IsActive()
                           ? " " + popup->txtErrorCode->text
                           : std::string();
    return popup->txtTitle->text + ": " + popup->txtMsg->text + code;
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
