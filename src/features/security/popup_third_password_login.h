#pragma once
#include "engine/core/app.h"

namespace client {

// Asks for the second password at the login.
class Popup_ThirdPassword_Login {
 public:
  static void Open();
  // The lobby server has accepted it.
  static bool& isLoginComplete() { return engine::RunState<Accepted>().is; }

 private:
  struct Accepted {
    bool is = false;
  };
};

}  // namespace client
