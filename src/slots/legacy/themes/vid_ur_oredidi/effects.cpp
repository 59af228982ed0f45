#include "slots/legacy/themes/vid_ur_oredidi/effects.h"

#include "engine/content/assets.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace client::legacy {

FIELDS(VidUrOredidiElectricEffectLookAt)

namespace {

struct FadedParts {
  explicit FadedParts(const SceneObject& target)
      : renderers(target.GetComponentsInChildren<Renderer>(true)),
        texts(target.GetComponentsInChildren<Text>(true)) {}

  void SetAlpha(float alpha) const {
    for (const Ref<Renderer>& renderer : renderers)
      renderer->GetMaterial()->color = {1, 1, 1, alpha};
    for (const Ref<Text>& text : texts) text->SetAlpha(alpha);
  }

  std::vector<Ref<Renderer>> renderers;
  std::vector<Ref<Text>> texts;
};

}  // namespace

void VidUrOredidiFadeEffect::FadeSetting(const SceneObject& target, bool isVisible) {
  FadedParts(target).SetAlpha(isVisible ? 1 : 0);
}

Routine VidUrOredidiFadeEffect::FadeInOut(Ref<SceneObject> target, bool isFadeIn, float fadeTime,
                                          std::function<void()> callback) {
  const FadedParts parts(*target);
  for (float part = 0; part <= 1; co_await NextFrame()) {
    part += Clock::Delta() / fadeTime;
    parts.SetAlpha(Clamp01(isFadeIn ? part : 1 - part));
  }
  if (callback) callback();
}

void VidUrOredidiElectricEffectLookAt::OnFrame() {
  constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
  if (!target) return;
  const auto [x, y, z] = target->Position() - object->Position();
  object->SetAngles({-std::atan2(y, std::hypot(x, z)) * kDegrees, std::atan2(x, z) * kDegrees, 0});
}

}  // namespace client::legacy
