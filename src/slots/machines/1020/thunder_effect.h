#pragma once
#include "slots/framework/foundation/pools.h"

namespace slots::s1020 {

// A bolt from one place to another.
class ThunderEffect : public Component {
  COMPONENT(ThunderEffect, Component)
 public:
  Ref<SceneObject> thunder;  // lies along its x axis, from its pivot on
  float size = 3;            // its length in the world
  Ref<SceneObject> targetflareEffect;

  void Play(Vec3 start, Vec3 end);
};

class ThunderEffectManager : public Component {
  COMPONENT(ThunderEffectManager, Component)
 public:
  Ref<ThunderEffect> thunderEffectObject;
  std::vector<Ref<AudioClip>> sfxList;  // one of them with each bolt
  float playTimePerEffect = 1.5f;

  void Play(Vec3 start, Vec3 end) { StartRoutine(PlayEffect(start, end)); }

 protected:
  void OnStarted() override;

 private:
  Routine PlayEffect(Vec3 start, Vec3 end);

  GameObjectPool<ThunderEffect> pool_;
  int sfxIndex_ = 0;  // makes their keys
};

}  // namespace slots::s1020
