/*
 * Declares a component that moves one fish about through a state machine, and a component that
 * shows a sea with its corals and fish, level by level. The fish's machine starts when the
 * component is enabled and stops when it is disabled, while Setup brings the rectangle to swim in.
 * Slow and fast swimming go through the same routines and differ in the Pace handed to them. The
 * sea looks its levels up in a list and offers two ways to reach one: Set as a plain call, Upgrade
 * as a routine that takes time.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1013 {

// Lets a fish idle, cruise and dart within a rectangle, for as long as it is enabled.
class FishAI1013 : public Component {
  COMPONENT(FishAI1013, Component)
 public:
  enum class State { WaitState, SlowSwimState, FastSwimState };
  // The values double as signs: Sign casts them to -1 or 1, so a speed of 0.2 times LEFT gives
  // -0.2. Any other value would scale the result as well as turn it.
  enum class Direction { LEFT = -1, Right = 1 };
  struct TransitionWeight {
    RECORD(TransitionWeight)
    State state = State::WaitState;
    int weight = 0;
  };
  using Weights = std::vector<TransitionWeight>;

  Ref<SceneObject> visual;
  float visualScaleMin = 0.7f, visualScaleMax = 1;
  Ref<SkeletonAnimation> skeletonAnimation;
  Weights startTransitionWeightList;

  float waitStateRotationMin = -10, waitStateRotationMax = 5;
  float waitStateTimeMin = 1, waitStateTimeMax = 3;
  float waitStateSpeedPerSec = 0.1f, waitStateSwimTime = 0.5f;
  int waitStateTransitionProbability = 50;
  Weights waitStateTransitionWeightList;

  float slowSwimStateAnimScale = 1, slowSwimStateTimeMin = 3, slowSwimStateTimeMax = 15;
  float slowSwimStateSpeedMinX = 0.1f, slowSwimStateSpeedMaxX = 0.2f;
  float slowSwimStatePosMinY = -0.3f, slowSwimStatePosMaxY = 0.3f;
  int slowSwimStateDirProbability = 50, slowSwimStateTransitionProbability = 50;
  Weights slowSwimStateTransitionWeightList;

  // With these defaults a dart is at least three times as fast as a cruise (0.6 against at most
  // 0.2) and lasts 0.5 to 3, where a cruise lasts 3 to 15.
  float fastSwimStateAnimScale = 3, fastSwimStateTimeMin = 0.5f, fastSwimStateTimeMax = 3;
  float fastSwimStateSpeedMinX = 0.6f, fastSwimStateSpeedMaxX = 2;
  float fastSwimStatePosMinY = -0.6f, fastSwimStatePosMaxY = 0.6f;
  int fastSwimStateDirProbability = 50, fastSwimStateTransitionProbability = 50;
  Weights fastSwimStateTransitionWeightList;

  Direction CurrentDirection = Direction::Right;

  void Setup(float areaLeft, float areaRight, float areaTop, float areaBottom);
  void Play();
  void Stop() { stateMachine_.Stop(); }
  void SetDirection(Direction direction);
  void ChangeDirection();
  void SetAnimationTimeScale(float endValue, float duration, Ease ease);
  void SetAnimationTimeScale(float startValue, float endValue, float duration, Ease ease);
  Vec3 GetLocalPosition() const { return object->LocalPosition(); }
  // Turns the fish a little from `angle` towards its way; returns the new angle.
  float LeanTowards(float angle, Vec2 from, Vec2 to);

  static float GetAngle(Vec2 start, Vec2 end);  // degrees, from 0 to 360
  static State GetState(const Weights& transitionWeights);

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override { Play(); }
  void OnDisabled() override { Stop(); }

 private:
  // Gathers the settings that slow and fast swimming each have, so that one pair of routines can
  // serve both. The weight lists for the next state are not part of it.
  struct Pace {
    float animScale;
    Vec2 time, posY, speedX;  // ranges
    int dirProbability, transitionProbability;
  };

  float Sign() const { return static_cast<float>(static_cast<int>(CurrentDirection)); }
  void Face(Direction direction);
  Routine FSM();
  Routine WaitState();
  Routine SwimState(Pace pace);
  Routine Swim(Pace pace);

  // All four start at 0, a rectangle of no size, until Setup brings the real limits.
  float areaLeft_ = 0, areaRight_ = 0, areaTop_ = 0, areaBottom_ = 0;
  float currentSpeed_ = 0, currentAngle_ = 0;
  // Kept so that Stop can end the machine from outside the routine.
  RoutineHandle stateMachine_;
};
ENUM_NAMES(FishAI1013::State, WaitState, SlowSwimState, FastSwimState)

// The aquarium beside the reels. Each level adds a coral and a group of fish.
class MySea1013 : public Component, public Describable {
  COMPONENT(MySea1013, Component)
 public:
  struct LevelInfo {
    RECORD(LevelInfo)
    std::string seaName;
    Ref<Animator> coral;    // may be none
    Ref<SceneObject> fish;  // its children; may be none
  };

  Ref<Text> seaNameText;
  float upgradeStartDelay = 0.2f, upgradeEndDelay = 1.5f;
  float upgradeSeaNameDuration = 0.5f, upgradeCoralInterval = 0.2f;
  // By default the area is 6.56 wide (0.32 + 6.24) and 4.14 high (2.76 + 1.38).
  Vec2 fishAreaMin{-6.24f, -1.38f}, fishAreaMax{0.32f, 2.76f};
  float fishSpawnDistX = 8, fishSpawnRangeY = 1, fishSpawnInterval = 0.2f, fishSwimDuration = 0.7f;
  Ease fishSwimEase = Ease::OutExpo;
  Ref<Animator> upgradeAnimator;
  std::vector<LevelInfo> levelInfoList;

  // Levels count from 1.
  void Set(int level);
  Routine Upgrade(int level);
  void AppearNewFish(Ref<FishAI1013> fish, Vec3 localPos, float duration, Ease ease);
  void ShowSeaNameText();
  void HideSeaNameText();
  static void SetAtiveChildren(Ref<SceneObject> item, bool isOn);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override { SetupObjects(); }

 private:
  void SetupObjects();
  const LevelInfo* FindLevel(int level) const;
  Routine LetFishSwimIn(Ref<SceneObject> group);
};

}  // namespace slots::s1013
