#pragma once

namespace client::legacy {

// Both reach every renderer and every canvas text of the target and below it.
namespace VidUrOredidiFadeEffect {
void FadeSetting(const SceneObject& target, bool isVisible);
Routine FadeInOut(Ref<SceneObject> target, bool isFadeIn, float fadeTime,
                  std::function<void()> callback = {});
}  // namespace VidUrOredidiFadeEffect

// Keeps one end of an electric arc turned towards the other.
class VidUrOredidiElectricEffectLookAt : public Component {
  COMPONENT(VidUrOredidiElectricEffectLookAt, Component)
 public:
  Ref<SceneObject> target;

 protected:
  void OnFrame() override;
};

}  // namespace client::legacy
