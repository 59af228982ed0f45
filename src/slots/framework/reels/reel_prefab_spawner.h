#pragma once
#include "slots/framework/types.h"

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
  bool IsPlaying = false;

  Ref<slots::ReelGroup> ReelGroup();
  void SpawnReelEffect(int reelIndex);
  void SpawnReelEffect(Ref<BaseReel> reel);
  ReelPrefabSpawner& SetOffsetPosition(float x, float y, float z);

 protected:
  void OnStarted() override;
};

}  // namespace slots
