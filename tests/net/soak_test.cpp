// Mixed traffic on the real I/O thread, with random delays and connections that end at any moment.
// SOAK=1000000 exchanges that many messages.
#include "app/hub/managers.h"
#include "environment.h"
#include "heap.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "practice/operator.h"
#include "protocol/Kavrin/Lobby/MyMoney_Req.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "test_app.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Time = std::chrono::steady_clock;

TEST(Soak, AnswersAndNoticesComeInOrderAndMemoryDoesNotGrow) {
  const std::optional<unsigned> wanted = EnvironmentNumber("SOAK");
  const int messages = wanted.value_or(30'000);
  App app({.seed = 1, .quiet = true});
  practice::Operator& op = practice::Operator::Current();
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  lobby.LSIP = "127.0.0.1";
  lobby.LSPort = op.lobby.Port();

  int total = 0, drops = 0;
  // Requests are numbered; the server writes down what it has done before it answers.
  int32_t asked = 0, done = 0, noticesSent = 0;
  // What must come next: on one connection nothing is left out. Notices that a drop has taken are
  // not known here, so the first after it may be any.
  int32_t nextAnswer = 1, nextNotice = 0;
  ServerNotice_Ntf notice;
  op.On<MyMoney_Req>([&](practice::Session& client, const MyMoney_Req& request) {
    ASSERT_GT(request.moneyType, done);
    done = request.moneyType;
    MyMoney_Ans answer;
    answer.moneyType = request.moneyType;
    client.Send(answer);
    for (int i = RandomInt(0, 4); i-- > 0;) {
      notice.Kind = ++noticesSent;
      notice.strChat.key.assign(RandomInt(0, 100) ? 20 : 20'000, 'x');
      client.Send(notice);
    }
    if (RandomInt(0, 2000) == 0) client.SendLater(0.01, std::make_shared<ServerNotice_Ntf>());
    if (RandomInt(0, 500) == 0) client.Close();
  });
  NetworkBroadcaster::On<MyMoney_Ans>().Add([&](Msg<MyMoney_Ans> answer) {
    ++total;
    EXPECT_EQ(answer->moneyType, nextAnswer++);
    EXPECT_LE(answer->moneyType, done);
  });
  NetworkBroadcaster::On<ServerNotice_Ntf>().Add([&](Msg<ServerNotice_Ntf> received) {
    ++total;
    if (received->Kind == 0) return;  // the late one
    if (nextNotice != 0) EXPECT_EQ(received->Kind, nextNotice);
    nextNotice = received->Kind + 1;
  });

  size_t before = 0;
  for (auto last = Time::now(); total < messages;) {
    auto now = Time::now();
    app.Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    if (!lobby.IsLSSocketActive()) {
      ++drops;
      nextAnswer = asked + 1;
      nextNotice = 0;
      lobby.LSConnect();
    }
    for (int i = RandomInt(0, 3); i-- > 0 && lobby.IsLSConnected() && asked - nextAnswer < 1000;) {
      MyMoney_Req request;
      request.moneyType = ++asked;
      lobby.LobbySend(request);
      ++total;
    }
    if (before == 0 && total > messages / 10) before = AllocatedBytes();
    if (testing::Test::HasFailure()) return;
  }
  lobby.Disconnect();
  auto after = static_cast<double>(AllocatedBytes());
  EXPECT_LT(after, static_cast<double>(before) * 1.05 + 1e6);
  EXPECT_GT(drops, 1);
  if (wanted)
    std::cout << total << " messages, " << drops << " connections, " << before
              << " bytes at first, " << after << " at the end\n";
}

}  // namespace
}  // namespace client
