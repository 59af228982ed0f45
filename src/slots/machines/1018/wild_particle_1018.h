#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1018 {

// Flies a particle of its colour from a blue or red wild to a totem.
class WildParticle1018 : public Component {
  COMPONENT(WildParticle1018, Component)
 public:
  Ref<CurveMovement> wildParticleReference;
  Ref<SceneObject> wildParticlePool, wildParticleRoot;
  std::string blueWildSymbolID, redWildSymbolID;
  float particleSequenceTime = 0, particleLiftTime = 0;
  Color blueColor, redColor, finalBlueColor, finalRedColor;
  Ref<SoundPlayer> blue_particle_sound, red_particle_sound;

  float PlayParticleSequnece(const Symbol& symbol, Vec3 target);  // returns the seconds to wait

 protected:
  void OnCreated() override;

 private:
  GameObjectPool<CurveMovement> pool_;
};

// Takes a particle from the pool and starts its flight in the plane of `root`.
Ref<CurveMovement> LaunchParticle(GameObjectPool<CurveMovement>& pool, Ref<SceneObject> root,
                                  Vec3 from, Vec3 to);

}  // namespace slots::s1018
