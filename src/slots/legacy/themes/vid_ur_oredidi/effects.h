#pragma once

namespace client::legacy {

// Keeps one end of an electric arc turned towards the other.
class VidUrOredidiElectricEffectLookAt : public Component {
  COMPONENT(VidUrOredidiElectricEffectLookAt, Component)
 public:
  Ref<SceneObject> target;

 protected:
  void OnFrame() override;
};

}  // namespace client::legacy
