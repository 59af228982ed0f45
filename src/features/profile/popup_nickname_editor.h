#pragma once
#include "engine/core/task.h"

namespace client {

class PopupNicknameEditor {
 public:
  enum class State : int { Create, Edit };
  static Routine Open(State state);  // ends when it has closed
};

}  // namespace client
