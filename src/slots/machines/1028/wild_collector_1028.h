#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/1028/pot_1028.h"

namespace slots::s1028 {

// The flight of one wild.
class WildEffect1028 : public Component {
  COMPONENT(WildEffect1028, Component)
 public:
  Ref<CurveMovement> curve;
  std::vector<Ref<ParticleSystem>> particles;
  float durationMove = 0.7f;

  void Appear(Ref<SceneObject> parent, Vec3 start);
  Routine Move(Vec3 dest, int col);  // the further out the column, the wider its arc
  Routine Disappear();
};

// Sends wilds to the pot, and records the cells that it has handled in this spin.
class WildCollector1028 : public Component {
  COMPONENT(WildCollector1028, Component)
 public:
  Ref<Pot1028> pot;
  Ref<SoundPlayer> collectStartSFX;
  Ref<WildEffect1028> effectTemplate;

  void Clear() { collectedInfoList_.clear(); }
  bool CanCollect(int col, int row) const;
  bool HasWilds() const { return !addedInfoQueue_.empty(); }
  bool HasMovingWilds() const { return movingWilds_ > 0; }
  void Collect(Vec3 symbolPosition, int col, int row);
  void Add(Vec3 symbolPosition, int col, int row);  // waits for CollectAll
  void CollectAll();

 protected:
  void OnCreated() override;

 private:
  struct CollectInfo {
    Vec3 startPos, destPos;
    int col, row;
  };
  CollectInfo MakeInfo(Vec3 symbolPosition, int col, int row) const;
  Routine CollectEffect(CollectInfo info);

  GameObjectPool<WildEffect1028> effectPool_;
  std::vector<CollectInfo> addedInfoQueue_, collectedInfoList_;
  int movingWilds_ = 0;
};

// Lets a clip switch an object off.
class AnimationEventHelper1028 : public Component {
  COMPONENT(AnimationEventHelper1028, Component)
 public:
  Ref<SceneObject> target;  // none: its own

  void AnimataionEventTargetDeactive();
};

}  // namespace slots::s1028
