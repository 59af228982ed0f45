#pragma once
#include "engine/core/task.h"

namespace Kavrin::Lobby {
struct Restriction_Status_Ntf;
}

namespace client {

template <class T>
class Held;

class Popup_Restriction {
 public:
  // Ends when the player is done with it; at once for none.
  static Routine Open(Held<Kavrin::Lobby::Restriction_Status_Ntf> notice);
};

}  // namespace client
