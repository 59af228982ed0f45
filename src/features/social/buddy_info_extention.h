#pragma once
#include "protocol/Kavrin/Buddy_Info.h"

namespace client {

// A friend in a list, with the state of the invitation that his row has sent.
struct Buddy_InfoExtention {
  Kavrin::Buddy_Info info;
  float timestampStart = 0;
  int64_t remainTime = 0;
  int btnState = 0;
  float InviteTime = 0;   // seconds left of the running invitation
  bool IsInvite = false;  // from the press until the invitation is sent
};

}  // namespace client
