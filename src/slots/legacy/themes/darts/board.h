#pragma once
// The dart and the board of the darts game.
#include "engine/animation/animator.h"
#include "engine/ui/describable.h"

namespace client::legacy {

class RiziDazevBigMoneyShootingManager;

// Marks a field of the board.
class RiziDazevBigMoneyShootingTarget : public Component {
  COMPONENT(RiziDazevBigMoneyShootingTarget, Component)
 public:
  bool isTargeting = false;
};

class RiziDazevBigMoneyShootingDartBoard : public Component, public Describable {
  COMPONENT(RiziDazevBigMoneyShootingDartBoard, Component)
 public:
  // The throws that are no multiple of the bet.
  static constexpr int kCollect = 0, kSecondCollect = -1;

  // The parents of the fields of each value.
  Ref<SceneObject> targetOne, targetTwo, targetThree, targetFour, targetFive, targetSix, targetNine;
  Ref<SceneObject> targetCollect, targetSecondCollect;
  Ref<SceneObject> boardScoreDesign;  // its children are named after their multiples of the bet
  Ref<Animator> effectAnimator;
  Ref<AnimationClip> effectClip;

  Ref<SceneObject> FindTarget(int value) const;  // any field of it; without one, the board itself
  void BoardScoreDesignSetting(int64_t bet);
  Routine ScoreEffect(Ref<SceneObject> target);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  std::map<int, std::vector<Ref<RiziDazevBigMoneyShootingTarget>>> targetArray;  // by value
};

// On a child of the game's object.
class RiziDazevBigMoneyShootingDart : public Component {
  COMPONENT(RiziDazevBigMoneyShootingDart, Component)
 public:
  Ref<SceneObject> dart;  // what flies
  Ref<Animator> dartAnimator;
  float dartSpeed = 7;

  void ScoreListSetting(std::vector<int> throws) { scoreList = std::move(throws); }
  void DartOriginalSetting() { dart->SetPosition(originalPosition); }
  Routine DartShooting();
  void DartBoardScoreEffect();

 protected:
  void OnCreated() override;

 private:
  Ref<RiziDazevBigMoneyShootingManager> manager;
  Vec3 originalPosition;
  std::vector<int> scoreList;
  Ref<SceneObject> target;  // of the last throw
};

}  // namespace client::legacy
