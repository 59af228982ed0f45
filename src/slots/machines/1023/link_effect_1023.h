#pragma once
#include "slots/framework/types.h"

namespace slots::s1023 {

// The flight of a coin's value to the win.
class LinkEffect1023 : public Component {
  COMPONENT(LinkEffect1023, Component)
 public:
  Ref<SceneObject> startParticle, moveParticle, endParticle;
  float startTime = 0.1f, moveTime = 0.4f, endTime = 0.3f;
  Ref<SoundPlayer> bonus_win1_sound, bonus_win2_sound;

  float GetTimeGoalTarget() const { return startTime + moveTime; }  // until it arrives
  Routine Play(Vec3 start, Vec3 target, std::function<void(Ref<LinkEffect1023>)> onReturn);
  Routine OnStart(Vec3 start);
  Routine OnMove(Vec3 start, Vec3 target);
  Routine OnEnd(Vec3 target);

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1023
