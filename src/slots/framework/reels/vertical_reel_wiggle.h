#pragma once
#include "slots/framework/types.h"

namespace slots {

// Shakes decorations sideways while the reel on the same object spins, the more the faster it is.
class VerticalReelWiggle : public Component {
  COMPONENT(VerticalReelWiggle, Component)
 public:
  std::vector<Ref<SceneObject>> targetObjects;
  float amplitude = 1;
  float frequency = 1;
  float diffLimit = 1;  // of the speed that counts

  static float PerlinNoise(float x, float y);  // from 0 to 1

 protected:
  void OnStarted() override;

 private:
  void OnStateStart(ReelState state);
  Routine Wiggle();

  Ref<VerticalReel> reel_;
  std::vector<Vec3> initialPositions_;
  RoutineHandle wiggling_;
};

}  // namespace slots
