/*
 * Launches pooled particles along a curve and colours those that fly from a wild to its totem.
 * LaunchParticle places a particle and starts its flight for any pool, and the machine's key
 * particles use it too. PlayParticleSequnece adds colour and sound, returns the time that the
 * caller should wait, and gives the particle back by a timer of its own.
 */
#include "slots/machines/1018/wild_particle_1018.h"

#include "engine/ui/particle_system.h"
#include "slots/framework/framework.h"

namespace slots::s1018 {

FIELDS(WildParticle1018, wildParticleReference, wildParticlePool, wildParticleRoot,
       blueWildSymbolID, redWildSymbolID, particleSequenceTime, particleLiftTime, blueColor,
       redColor, finalBlueColor, finalRedColor, blue_particle_sound, red_particle_sound)

Ref<CurveMovement> LaunchParticle(GameObjectPool<CurveMovement>& pool, Ref<SceneObject> root,
                                  Vec3 from, Vec3 to) {
  Ref<CurveMovement> particle = pool.Get();
  // Both ends take the root's depth, so the flight stays in one plane.
  from.z = to.z = root->Position().z;
  particle->object->SetParent(root);
  // Position and scale are set after the parent, so that they hold under the new one, and before
  // Move, which starts from there.
  particle->object->SetPosition(from);
  particle->object->SetLocalScale({1, 1, 1});
  particle->Move(to);
  return particle;
}

void WildParticle1018::OnCreated() { pool_ = {wildParticleReference, wildParticlePool, 5}; }

float WildParticle1018::PlayParticleSequnece(const Symbol& symbol, Vec3 target) {
  bool isBlue = symbol.id == blueWildSymbolID;
  if (!isBlue && symbol.id != redWildSymbolID) {
    LogInfo("Symbol ID is Not Wild");
    // A wild of another kind launches nothing, but the caller still waits as long as for a
    // coloured one.
    return particleLiftTime;
  }
  auto particle = LaunchParticle(pool_, wildParticleRoot, symbol.object->Position(), target);
  particle->GetComponent<ParticleSystem>()->startColor = isBlue ? blueColor : redColor;
  // The prefab's first child needs a ParticleSystem of its own, which takes the second colour.
  particle->object->Child(0)->GetComponent<ParticleSystem>()->startColor =
      isBlue ? finalBlueColor : finalRedColor;
  Play(isBlue ? blue_particle_sound : red_particle_sound);
  // The return runs on particleSequenceTime, while the caller waits particleLiftTime, so a
  // particle may still be out when the next one starts.
  After(particleSequenceTime, [this, particle] {
    pool_.Return(particle);
    particle->object->SetPosition({});
    particle->object->SetLocalScale({1, 1, 1});
  });
  return particleLiftTime;
}

}  // namespace slots::s1018
