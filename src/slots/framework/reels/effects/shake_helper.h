#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/types.h"

namespace slots {

// Registers objects under ids, so that other code can shake them by name.
class ShakeHelper : public Component {
  COMPONENT(ShakeHelper, Component)
 public:
  struct ShakeInfo {
    RECORD(ShakeInfo)
    std::string id;
    Ref<SceneObject> target;
    float delay = 0, duration = 0.3f, strength = 0.2f;
    int vibrato = 10;
    float randomness = 90;
    Curve ease = Curve::Linear();
  };
  std::vector<ShakeInfo> shakeInfoList;

  static void Shake(std::string_view id);
  static void Stop(std::string_view id);  // back where the shake began
  static void StopAndShake(std::string_view id);
  void ForceUpdate();  // the list has changed

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

// For content and animations.
class ShakeTrigger : public Component {
  COMPONENT(ShakeTrigger, Component)
 public:
  bool shakeOnEnable = false;
  bool stopOnDisable = true;
  std::string shakeID;

  void Shake(const std::string& id) { ShakeHelper::Shake(id); }
  void Stop(const std::string& id) { ShakeHelper::Stop(id); }
  void StopAndShake(const std::string& id) { ShakeHelper::StopAndShake(id); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace slots
