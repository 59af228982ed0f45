// What the machine core uses of this folder and is not built yet. Whoever builds one takes its
// lines from here.
#include "engine/format.h"
#include "slots/framework/foundation/singletons.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots {

std::string StringUtils::ToComma(int64_t value) { return ToText(value, "#,##0"); }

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
