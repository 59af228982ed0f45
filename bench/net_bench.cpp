#include <benchmark/benchmark.h>

#include "app/hub/managers.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "practice/operator.h"
#include "protocol/Kavrin/Lobby/ChannelUser_Ntf.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

// A run with the lobby connected, over loopback and with the I/O thread.
struct Connected {
  App app{{.seed = 1, .quiet = true}};
  practice::Operator& op = practice::Operator::Current();
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();

  Connected() {
    app.Step(0);
    lobby.LSIP = "127.0.0.1";
    lobby.LSPort = op.lobby.Port();
    lobby.LSConnect();
    while (op.lobby.Sessions().empty() || !lobby.IsLSConnected()) app.Step(0);
  }
};

// Encoded by the server, sent, received, decoded and handled: all in this process.
template <class T>
void Notices(benchmark::State& state) {
  Connected run;
  int64_t handled = 0, sent = 0;
  NetworkBroadcaster::On<T>().Add([&](auto) { ++handled; });
  T notice;
  for (auto _ : state) {
    for (int i = 0; i < 1000; ++i) run.op.lobby.Push(notice);
    sent += 1000;
    // The server is never more than a few thousand ahead.
    while (sent - handled > 20'000) run.app.Step(0);
  }
  while (handled < sent) run.app.Step(0);
  state.SetItemsProcessed(sent);
}
BENCHMARK(Notices<ChannelUser_Ntf>)->Name("Net/SmallNotices")->UseRealTime();

// From a server's Send to the client's handler, with frames that follow each other at once.
void NoticeLatency(benchmark::State& state) {
  Connected run;
  bool isHandled = false;
  NetworkBroadcaster::On<ChannelUser_Ntf>().Add([&](auto) { isHandled = true; });
  for (auto _ : state) {
    isHandled = false;
    run.op.lobby.Push(ChannelUser_Ntf());
    while (!isHandled) run.app.Step(0);
  }
}
BENCHMARK(NoticeLatency)->Name("Net/NoticeLatency")->UseRealTime();

}  // namespace
}  // namespace client
