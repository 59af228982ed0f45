// What the machine core uses of this folder and is not built yet. Whoever builds one takes its
// lines from here.
#include "engine/format.h"
#include "slots/framework/foundation/asset_bundle.h"
#include "slots/framework/foundation/singletons.h"
#include "slots/framework/foundation/slot_preset.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots {

FIELDS(SlotPresetGeneral, id, name, version, properties, machineUiType, orientation)
FIELDS(SlotPresetCheatkey, id, name)
FIELDS(SlotPreset, general, cheatkeyList)

std::string StringUtils::ToComma(int64_t value) { return ToText(value, "#,##0"); }

bool AssetBundle::ContainsAssetName(std::string_view) const { return false; }
Ref<SceneObject> AssetBundle::Instantiate(std::string_view name, Ref<SceneObject> parent) const {
  Ref<SceneObject> original = GetAsset<SceneObject>(name);
  return original ? engine::Instantiate(original, parent) : original;
}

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
