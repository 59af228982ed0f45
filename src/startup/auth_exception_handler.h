#pragma once
#include "platform_sdk/exceptions.h"

namespace client {

// Shows why a sign-in or a link has failed, and leads on from there. Both return at once.
struct VyrexAuthExceptionHandler {
  static void OnAuthLoginException(const VyrexException::Auth::AuthLoginException& e);
  static void OnLinkException(const VyrexException::Auth::LinkException& e);
};

}  // namespace client
