#include "slots/framework/foundation/singletons.h"

namespace slots {

namespace {
struct SingletonObjects {
  Ref<SceneObject> holder;
};
}  // namespace

Ref<SceneObject> detail::SingletonHolder() {
  Ref<SceneObject>& holder = RunState<SingletonObjects>().holder;
  if (!holder) {
    holder = SceneObject::Create("SingletonObjects");
    holder->KeepOnLoad();
  }
  return holder;
}

}  // namespace slots
