#pragma once
// Refusals of the friend and message requests, and the toasts that tell of them.

#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/irux_msg.h"

namespace client {

struct FriendMsgErrorException : std::runtime_error {
  explicit FriendMsgErrorException(int errorCode)
      : runtime_error("request refused with error " + std::to_string(errorCode)),
        ErrorCode{errorCode} {}
  Kavrin::ErrorCode ErrorCode;
};
struct FriendManageErrorException : FriendMsgErrorException {
  using FriendMsgErrorException::FriendMsgErrorException;
};
struct BlockManageErrorException : FriendMsgErrorException {
  using FriendMsgErrorException::FriendMsgErrorException;
};
struct MsgSendErrorException : FriendMsgErrorException {
  using FriendMsgErrorException::FriendMsgErrorException;
};

namespace FriendMsgExceptionHandler {

// A code without a text of its own is told as a number.
void OnFriendManageErrorException(const FriendManageErrorException& e);
void OnBlockManageErrorException(const BlockManageErrorException& e);
void OnFriendMsgAnsErrorException(const MsgSendErrorException& e);
void OnTimeout();

// Shows any of the three refusals. Other failures pass; of a silent server the player is told.
Routine TryCatchFriendMsgException(Routine task);

// Shows the refusal of a message request and gives null for it.
template <class T>
Task<Msg<T>> TryCatchFriendMsgException(Task<Msg<T>> task) {
  try {
    co_return co_await task;
  } catch (const MsgSendErrorException& e) {
    OnFriendMsgAnsErrorException(e);
  } catch (const TimeoutError&) {
    OnTimeout();
    throw;
  }
  co_return nullptr;
}

}  // namespace FriendMsgExceptionHandler

// Starts a friend or block request in the background.
inline void StartFriendTask(Routine task) {
  Forget(FriendMsgExceptionHandler::TryCatchFriendMsgException(std::move(task)));
}

}  // namespace client
