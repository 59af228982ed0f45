// The lobby connection and the game connection against the practice operator.
#include "net/broadcaster.h"
#include "net/net_app.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"

namespace client {
namespace {
using namespace Kavrin::Lobby;

TEST(Connections, Login) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  Login_Req request;
  request.loginInfo.pid = "anna";
  Msg<Login_Ans> answer;
  auto login = [](Login_Req request, Msg<Login_Ans>& to) -> Routine {
    to = co_await NetworkHelper::SendToLobbyServer(request);
  };
  Forget(login(request, answer));
  ASSERT_TRUE(app.Until([&] { return answer != nullptr; }));
  EXPECT_EQ(answer->userInfo_client.nickName, "anna");
  EXPECT_EQ(app.lobby.joinLobbyType, NetworkController_Lobby::JoinLobbyType::JoinLobbyComplete);
}

}  // namespace
}  // namespace client
