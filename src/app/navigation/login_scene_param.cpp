/*
 * Loads the login scene with default parameters: IsIncludePatch true, no LinkResult.
 */
#include "app/navigation/login_scene_param.h"

#include "app/hub/managers.h"
#include "app/navigation/scene_navigator.h"

namespace client {

void GoToLoginScene() {
  Managers::Scene().LoadScene("Scene_Login", std::make_shared<LoginSceneParam>());
}

}  // namespace client
