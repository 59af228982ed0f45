/*
 * Finds the singletons' root object by name in the current world, or creates one that outlives
 * scene loads.
 */
#include "slots/framework/foundation/singletons.h"

namespace slots {

Ref<SceneObject> SingletonRoot::CreateRoot() {
  Ref<SceneObject> root = SceneObject::Create(std::string(ROOT_NAME));
  root->KeepOnLoad();
  return root;
}

Ref<SceneObject> SingletonRoot::FindOrCreate() {
  Ref<SceneObject> root = World::Current().Find(ROOT_NAME);
  return root ? root : CreateRoot();
}

}  // namespace slots
