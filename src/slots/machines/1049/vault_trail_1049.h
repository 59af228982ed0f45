#pragma once
// The train of small pictures that follows a vault's trail.
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1049 {

// Draws pictures in another order once a target has left the box around its first place.
class SortingBounds1049 : public Component {
  COMPONENT(SortingBounds1049, Component)
 public:
  struct Info {
    RECORD(Info)
    Ref<SpriteRenderer> sprite;
    int sortingOrder = 0;         // outside of the box
    int defaultSortingOrder = 0;  // taken from the picture
  };

  Ref<SceneObject> target;
  Vec2 bounds;
  std::vector<Info> infoList;

 protected:
  void OnCreated() override;
  void OnDisabled() override { centre_.reset(); }
  void OnLateFrame() override;

 private:
  std::optional<Vec2> centre_;
};

class VaultTrailItem1049 : public Component {
  COMPONENT(VaultTrailItem1049, Component)
 public:
  Ref<SceneObject> target;
  Ref<CurveMovement> curveMovement;
  std::vector<Ref<Sprite>> displaySpriteList;
  Ref<SpriteRenderer> display;  // the mover's animation shows it
  Ref<SortingBounds1049> sortingBounds;
  float delay = 0;
  float rotationRangeMin = -1, rotationRangeMax = 1;
  float scaleRangeMin = 0.8f, scaleRangeMax = 1.2f;
  float offsetRangeMin = -0.15f, offsetRangeMax = 0.15f;

  void Play(Vec3 start, Vec3 end);

 private:
  Routine MoveTo(Vec3 end);
};

// Sends its items after the head of a trail, each time that the head appears.
class VaultTrailItemGroup1049 : public Component {
  COMPONENT(VaultTrailItemGroup1049, Component)
 public:
  Ref<CurveMovement> target;
  float interval = 0.1f;

  void PlayItems(Vec3 start, Vec3 end);

 protected:
  void OnCreated() override;
  void OnEnabled() override { StartRoutine(Follow()); }

 private:
  Routine Follow();

  std::vector<Ref<VaultTrailItem1049>> items_;
  bool isOn_ = false;
};

}  // namespace slots::s1049
