#pragma once
#include "app/base/held.h"
#include "app/navigation/scene_root.h"

namespace vyrex {
struct LinkResult;
}

namespace client {

// What "Scene_Login" is entered with.
struct LoginSceneParam : ISceneParam {
  Held<vyrex::LinkResult> LinkResult;  // of a link that another account has: sign in to that one
  bool IsIncludePatch = true;  // the next login asks for maintenance, updates, configuration

  LoginSceneParam() = default;
  explicit LoginSceneParam(bool isIncludePatch) : IsIncludePatch(isIncludePatch) {}
  explicit LoginSceneParam(Held<vyrex::LinkResult> linkResult)
      : LinkResult(std::move(linkResult)) {}
};

void GoToLoginScene();

}  // namespace client
