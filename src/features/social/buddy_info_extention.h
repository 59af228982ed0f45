#pragma once
#include "protocol/Kavrin/Buddy_Info.h"

namespace client {

// A listed player, with the state of his row at a table: it must survive the reuse of rows.
struct Buddy_InfoExtention {
  Kavrin::Buddy_Info info;
  double timestampStart = 0;  // real time at which the countdown began
  int64_t remainTime = 0;     // its length; 0: none runs
  int btnState = 0;
  double InviteTime = 0;  // real time at which the wish to invite him, or the invitation, ends
  bool IsInvite = false;  // from the press until the invitation is sent
};

}  // namespace client
