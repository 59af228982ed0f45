#pragma once
// A request and its answer as one call:
//
//   auto answer = co_await NetworkHelper::SendToLobbyServer(request);
//   auto answer = co_await NetworkHelper::SendToLobbyServer<Login_Ans>(request);
//
// The request leaves at once. Throws TimeoutError after 15 seconds of game time, without those in
// which the connection is stuck, and CancelledError when the connection has ended without the
// answer or the request could not be sent. The answer's errorCode is the caller's to judge.
#include "net/broadcaster.h"

namespace client {

class NetworkController;

class NetworkHelper {
 public:
  template <class U>
  static Task<Msg<U>> SendToLobbyServer(const IRuxMsg& request) {
    return SendTo<U>(Lobby(), request);
  }
  template <class R>
    requires requires { typename R::Answer; }
  static Task<Msg<typename R::Answer>> SendToLobbyServer(const R& request) {
    return SendTo<typename R::Answer>(Lobby(), request);
  }
  template <class U>
  static Task<Msg<U>> SendToGameServer(const IRuxMsg& request) {
    return SendTo<U>(Game(), request);
  }
  template <class R>
    requires requires { typename R::Answer; }
  static Task<Msg<typename R::Answer>> SendToGameServer(const R& request) {
    return SendTo<typename R::Answer>(Game(), request);
  }

  static constexpr double kTimeout = 15;

 private:
  // Takes any answer of its class, because answers don't identify their request.
  struct Pending : Object {
    Msg<IRuxMsg> answer;
    bool isSent = false;
  };

  template <class U>
  static Task<Msg<U>> SendTo(Ref<NetworkController> network, const IRuxMsg& request) {
    auto pending = std::make_unique<Pending>();
    NetworkBroadcaster::On<U>().Add(pending.get(),
                                    [to = pending.get()](Msg<U> m) { to->answer = m; });
    pending->isSent = Send(network, request);
    return Wait<U>(network, std::move(pending), Clock::Game() + kTimeout);
  }
  template <class U>
  static Task<Msg<U>> Wait(Ref<NetworkController> network, std::unique_ptr<Pending> pending,
                           double due) {
    co_await Until([&] { return pending->answer || IsOver(network, *pending, due); });
    co_return std::static_pointer_cast<U>(pending->answer);
  }

  static Ref<NetworkController> Lobby();
  static Ref<NetworkController> Game();
  static bool Send(const Ref<NetworkController>& network, const IRuxMsg& request);
  // Returns false while the answer can still come. Throws after a time-out or a disconnect.
  static bool IsOver(const Ref<NetworkController>& network, const Pending& pending, double& due);
};

}  // namespace client
