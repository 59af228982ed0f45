/*
 * Fades the free games' views through the shared bonus effects, and turns an object towards its
 * target on each frame.
 */
#include "slots/legacy/themes/vid_ur_oredidi/effects.h"

#include "slots/legacy/bonus/hosted/effects.h"

namespace client::legacy {

FIELDS(VidUrOredidiElectricEffectLookAt)

void VidUrOredidiFadeEffect::FadeSetting(const SceneObject& target, bool isVisible) {
  BonusEffects::FadeSetting(target, isVisible, true);
}

Routine VidUrOredidiFadeEffect::FadeInOut(Ref<SceneObject> target, bool isFadeIn, float fadeTime,
                                          std::function<void()> callback) {
  co_await BonusEffects::FadeInOut(target, isFadeIn, fadeTime, true);
  // Runs after the fade has finished; an empty callback is allowed.
  if (callback) callback();
}

void VidUrOredidiElectricEffectLookAt::OnFrame() {
  constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
  if (!target) return;
  const auto [x, y, z] = target->Position() - object->Position();
  // Pitch comes from the height over the horizontal distance, yaw from x and z: a target straight
  // along +x gives a yaw of 90 degrees and no pitch.
  object->SetAngles({-std::atan2(y, std::hypot(x, z)) * kDegrees, std::atan2(x, z) * kDegrees, 0});
}

}  // namespace client::legacy
