#pragma once
#include "net/network_helper.h"
#include "protocol/Kavrin/ErrorCode.h"

namespace client {

namespace detail {

template <class Answer>
Routine RefuseIfSilent(Task<Msg<Answer>> answer) {
  try {
    co_await std::move(answer);
    co_return;
  } catch (const TimeoutError&) {
  }
  auto refusal = std::make_shared<Answer>();
  refusal->errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_TimeOut);
  NetworkBroadcaster::On<Answer>().Raise(refusal);
}

}  // namespace detail

// Asks the game server for something that the player waits for. The table handles the answer as any
// other message; if none comes, it gets a refusal.
template <class Request>
void AskGame(const Request& request) {
  Forget(
      detail::RefuseIfSilent<typename Request::Answer>(NetworkHelper::SendToGameServer(request)));
}

}  // namespace client
