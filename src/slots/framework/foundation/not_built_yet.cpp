// What the machine core uses of this folder and is not built yet. Whoever builds one takes its
// lines from here.
#include "engine/format.h"
#include "slots/framework/foundation/asset_bundle.h"
#include "slots/framework/foundation/singletons.h"
#include "slots/framework/foundation/slot_preset.h"
#include "slots/framework/foundation/sound_player.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots {

FIELDS(SlotPresetGeneral, id, name, version, properties, machineUiType, orientation)
FIELDS(SlotPresetCheatkey, id, name)
FIELDS(SlotPreset, general, cheatkeyList)

const Class& SoundPlayer::StaticClass() {
  static const Class made{.name = "SoundPlayer",
                          .fullName = TypeName<SoundPlayer>(),
                          .base = &Component::StaticClass()};
  return made;
}
void SoundPlayer::Play() {}
void SoundPlayer::OnPointerDown(PointerEvent&) {}
void SoundPlayer::OnCreated() {}
void SoundPlayer::OnEnabled() {}
void SoundPlayer::OnDisabled() {}
void SoundPlayer::OnDestroyed() {}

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
