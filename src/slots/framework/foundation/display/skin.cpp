/*
 * Keeps one skin for the whole run and one for each component, and passes the skin to show to
 * OnUpdateSkin. Enabling subscribes to global changes and then shows the current skin, which
 * catches up on changes made before.
 */
#include "slots/framework/foundation/display/skin.h"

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
  // The new value is stored before the event, so listeners that read it see it; setting the same
  // skin again raises nothing.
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
  // The requested skin is dropped here, and the display is not refreshed.
  if (useGlobalSkin) {
    currentSkin = GetGlobalSkin();
    LogInfo("global skin 값을 사용중임.");
    return;
  }
  if (std::exchange(currentSkin, skin) == skin) return;
  LogInfo(Format("Skin changed : {0}", ConvertToSkinName(skin)));
  UpdateSkin();
}

void Skin::SubscribeGlobalEvent() {
  // The flag keeps repeated enabling from adding the handler twice.
  if (!std::exchange(isSubscribed_, true)) onGlobalSkinChanged().Add(this, &Skin::OnUpdateSkin);
}
void Skin::UnsubscribeGlobalEvent() {
  if (std::exchange(isSubscribed_, false)) onGlobalSkinChanged().Remove(this, &Skin::OnUpdateSkin);
}

void Skin::OnEnabled() {
  SubscribeGlobalEvent();
  UpdateSkin();
}

}  // namespace slots
