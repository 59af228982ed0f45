#pragma once
#include "slots/framework/types.h"

namespace slots::s1019 {

// The laser over the first reel of a block.
class ExpandingLazer1019 : public Component {
  COMPONENT(ExpandingLazer1019, Component)
 public:
  static constexpr std::string_view TRIGGER_UP = "up";

  Ref<Animator> anim;
  float hideDuration = 1, upDuration = 0.3f;
  std::vector<Ref<ParticleSystem>> startPtcs;

  void Show(Vec3 position);
  Seconds Up();
  void Hide();

 protected:
  void OnCreated() override;

 private:
  void StopParticles();
};

// Lets an animation hide its own object.
class AutoDeactivator1019 : public Component {
  COMPONENT(AutoDeactivator1019, Component)
 public:
  void Deactive() { object->SetActive(false); }
};

}  // namespace slots::s1019
