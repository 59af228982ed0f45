#pragma once
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/texts/time.h"
#include "lobby/lobby_app.h"
#include "practice/content_server.h"
#include "practice/social/community.h"

namespace client {

// A connected player with the friends, messages and gifts that the practice operator starts him on.
class SocialApp : public LobbyApp {
 public:
  SocialApp() {
    practice::ContentServer::Current().BringBundles();
    Utils::Time::SetServerTime(practice::WallSeconds());
    Player().account.pid = "me";
    MyInfo::Instance().userInfo_client = Player().account;
    MyInfo::Instance().Message_size = 100;
  }

  practice::Player& Player() { return op.Player(""); }
  practice::SocialLife& Life() { return practice::Community::Current().Of(Player()); }
  static const practice::Resident& Resident(size_t index) {
    return practice::Community::Current().residents.at(index);
  }

  // The open popup, once no request is out any more.
  template <class T>
  T& Await(std::string_view name = T::PopupName) {
    Ref<T> popup;
    Until([&] { return popup = Managers::Popup().FindPopup<T>(name); });
    Settle();
    return *popup;
  }
  void Settle() {
    Run(0.5);
    EXPECT_FALSE(Managers::Indicator().IsShow());
  }
  void Tap(std::string_view control) {
    Press(control);
    Settle();
  }
  // The server hangs up. Everything that was waiting for it must release the screen.
  void LoseConnection() {
    Step(2);
    op.lobby.Close();
    Settle();
  }
  void Reconnect() {
    CloseMessages();
    EXPECT_TRUE(ConnectLobby());
  }
  template <class R>
  int Requests() {
    int count = 0;
    while (op.Take<R>()) ++count;
    return count;
  }
};

}  // namespace client
