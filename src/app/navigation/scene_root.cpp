/*
 * Ties a scene's root to the navigator's parameter and the context on creation, and runs its
 * set-up as a routine once started.
 */
#include "app/navigation/scene_root.h"

#include "app/base/command.h"
#include "app/hub/context_manager.h"
#include "app/hub/managers.h"
#include "app/navigation/scene_navigator.h"

namespace client {

FIELDS(SceneRootBase)

void SceneRootBase::OnCreated() {
  SceneParam = Managers::Scene().SceneParam;
  Managers::Context().SceneRoot = this;
}
void SceneRootBase::OnStarted() { StartRoutine(SetUp()); }

// Ends without calling Ready, so a scene must do that itself.
Routine SceneRootBase::SetUp() { co_await EndOfFrame(); }
Routine SceneRootBase::LoadResources() { co_await EndOfFrame(); }

void SceneRootBase::Ready() { Managers::Command().InvokeCommand(SceneRootReadyCommnad()); }

}  // namespace client
