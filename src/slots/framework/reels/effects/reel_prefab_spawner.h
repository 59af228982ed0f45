#pragma once
#include "slots/framework/foundation/pools.h"

namespace slots {

// Shows a short effect over a reel, several at a time.
class ReelPrefabSpawner : public Component {
  COMPONENT(ReelPrefabSpawner, Component)
 public:
  Ref<slots::ReelGroup> reelGroup;  // none: the machine's first
  int poolSize = 5;
  Ref<SceneObject> prefab;
  float duration = 1;
  Vec3 offsetPosition;
  bool IsPlaying = false;  // until the first of them ends

  Ref<slots::ReelGroup> ReelGroup();
  void SpawnReelEffect(int reelIndex);
  void SpawnReelEffect(Ref<BaseReel> reel) { StartRoutine(Show(reel)); }
  ReelPrefabSpawner& SetOffsetPosition(float x, float y, float z);

 protected:
  void OnStarted() override;

 private:
  Routine Show(Ref<BaseReel> reel);

  std::optional<ObjectPool<Ref<SceneObject>>> effectPool_;
};

}  // namespace slots
