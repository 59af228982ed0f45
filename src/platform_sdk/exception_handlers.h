#pragma once
// What becomes of the failures of the platform's services.
#include "app/base/log.h"
#include "platform_sdk/exceptions.h"

namespace client {

namespace detail {
std::string DescribeCurrentException();  // its type and what it says

template <class T>
Task<Held<T>> IgnoreException(Task<Held<T>> call) {
  try {
    co_return co_await std::move(call);
  } catch (const CancelledError&) {
    throw;
  } catch (const std::exception&) {
    DebugLog::KELog(DescribeCurrentException());
  }
  co_return nullptr;
}
}  // namespace detail

// Shows why a sign-in or a link has failed, and leads on from there. Both return at once.
struct VyrexAuthExceptionHandler {
  static void OnAuthLoginException(const VyrexException::Auth::AuthLoginException& e);
  static void OnLinkException(const VyrexException::Auth::LinkException& e);
};

struct VyrexIAPExceptionHandler {
  // None where the call fails.
  template <class T>
  static Task<Held<T>> IgnoreException(Task<Held<T>> call) {
    return detail::IgnoreException(std::move(call));
  }
};

struct VyrexPushExceptionHandler {
  template <class T>
  static Task<Held<T>> IgnoreException(Task<Held<T>> call) {
    return detail::IgnoreException(std::move(call));
  }
};

}  // namespace client
