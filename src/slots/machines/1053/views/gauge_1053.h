#pragma once
// The parts of the super-bonus display.
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// A normal step is a light; a mega or super step is a box that moves.
class Step1053 : public Component {
  COMPONENT(Step1053, Component)
 public:
  enum class StepType { None, Normal, Mega, Super };

  StepType type = StepType::Normal;
  int step = 0;
  bool isMakeExpect = false;  // with the arrow here, the next box shakes
  Ref<Animator> animator;
  Ref<SceneObject> target, trailTarget;  // of the arrow, and of the scatters' trails

  bool IsOn = false, IsExpect = false;

  int GetStepValue() const { return step; }
  Vec3 Position() const { return target->Position(); }
  Vec3 TrailPosition() const { return trailTarget->Position(); }
  bool IsBox() const { return type == StepType::Mega || type == StepType::Super; }

  void LightOn(bool isForce) { Light(true, isForce); }
  void LightOff(bool isForce) { Light(false, isForce); }
  void JumpReaction();
  void Down(bool isEnter);
  void Expect();
  void Idle();
  void Hit() { SetTrigger(animator, "Hit"); }

 private:
  void Light(bool on, bool isForce);
};
ENUM_NAMES(Step1053::StepType, None, Normal, Mega, Super)

class Gauge1053 : public Component {
  COMPONENT(Gauge1053, Component)
 public:
  std::vector<Ref<Step1053>> stepArr;  // entry 0 is never lit or reset

  Ref<Step1053> GetStep(int index) const { return ItemAt(stepArr, index); }
  int GetLength() const { return static_cast<int>(stepArr.size()); }
  void LoopStep(const std::function<void(int index, Step1053&)>& action) const;
  void UpdateGauge(int value, bool isForce, bool isEnter);
  void ResetGauge();
  Ref<Step1053> CanBeNextExpectStep(int from) const;  // the first box from there on
  void PlayExpectStep(int from);
};

class Arrow1053 : public Component {
  COMPONENT(Arrow1053, Component)
 public:
  enum class JumpType { Normal, Mega, Super, Intro };

  Ref<Animator> animator;
  Ease normalJumpCurve = Ease::Linear, megaJumpCurve = Ease::Linear;
  Ease superJumpCurve = Ease::Linear, introJumpCurve = Ease::Linear;

  int step = 0;

  void SetupStep(const Step1053& at);
  void SetupPosition(const Step1053& at) { object->SetPosition(at.Position()); }
  void Intro(const Step1053& at);
  void Idle() { SetTrigger(animator, "Idle"); }
  void JumpAnimation(std::string_view trigger, bool isDelay);
  Routine Move(const Step1053& start, const Step1053& next);
  Routine Move(Vec3 start, Vec3 end, JumpType type);
  void StartJump() { isJumpDelay_ = false; }  // its animations call this as it leaves the ground

 private:
  Routine JumpDelay();

  bool isJumpDelay_ = true;
};

}  // namespace slots::s1053
