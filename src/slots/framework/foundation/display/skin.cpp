#include "slots/framework/foundation/display/skin.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace slots {

FIELDS(Skin, useGlobalSkin, currentSkin)
FIELDS(GameObjectSkin::SkinInfo, skinType, target)
FIELDS(GameObjectSkin, skinInfoList)
FIELDS(AnimatorSkin::SkinInfo, skinType, target)
FIELDS(AnimatorSkin, skinInfoList)

void Skin::SetGlobalSkin(SkinType skin) {
  Global& global = RunState<Global>();
  if (std::exchange(global.skin, skin) == skin) return;
  LogInfo(Format("Global skin changed : {0}", ConvertToSkinName(skin)));
  global.onChanged(skin);
}
SkinType Skin::GetGlobalSkin() { return RunState<Global>().skin; }
std::string Skin::ConvertToSkinName(SkinType skin) { return text::ToLower(EnumName(skin)); }
SkinType Skin::ConvertToSkinType(std::string_view text) {
  return text::ToLower(text) == "christmas" ? SkinType::Christmas : SkinType::None;
}

void Skin::SetSkin(SkinType skin) {
  if (useGlobalSkin) {
    currentSkin = GetGlobalSkin();
    LogInfo("global skin 값을 사용중임.");
    return;
  }
  if (std::exchange(currentSkin, skin) == skin) return;
  LogInfo(Format("Skin changed : {0}", ConvertToSkinName(skin)));
  UpdateSkin();
}
void Skin::OnEnabled() {
  if (!std::exchange(isSubscribed_, true))
    RunState<Global>().onChanged.Add(this, &Skin::OnUpdateSkin);
  UpdateSkin();
}

namespace {
Ref<SceneObject> ObjectOf(const Ref<SceneObject>& target) { return target; }
Ref<SceneObject> ObjectOf(const Ref<Animator>& target) { return target->object; }

template <class T>
void ShowSkin(T& component, SkinType skin) {
  auto& infos = component.skinInfoList;
  if (std::ranges::count(infos, skin, [](auto& info) { return info.skinType; }) == 0) return;
  for (auto& info : infos) {
    bool isShown = info.skinType == skin;
    if (info.target) ObjectOf(info.target)->SetActive(isShown);
    if (isShown) component.Current = info.target;
  }
}
}  // namespace
void GameObjectSkin::OnUpdateSkin(SkinType skin) { ShowSkin(*this, skin); }
void AnimatorSkin::OnUpdateSkin(SkinType skin) { ShowSkin(*this, skin); }

}  // namespace slots
