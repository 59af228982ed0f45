/*
 * Runs a gauge of lights and boxes and the arrow that jumps along it. The gauge passes a value or
 * a reset to its steps, and each step responds according to its type, so a light ignores calls
 * meant for boxes and a box those meant for lights. A jump of the arrow triggers an animation,
 * waits until that calls StartJump, and then moves the arrow sideways.
 */
#include "slots/machines/1053/views/gauge_1053.h"

namespace slots::s1053 {

FIELDS(Step1053, type, step, isMakeExpect, animator, target, trailTarget)

void Step1053::Light(bool on, bool isForce) {
  // isForce sends the trigger even if the light already has that state.
  if (type != StepType::Normal || (IsOn == on && !isForce)) return;
  IsOn = on;
  SetTrigger(animator, on ? "LightOn" : "LightOff");
}

void Step1053::JumpReaction() {
  if (IsBox()) SetTrigger(animator, "JumpReaction");
}
void Step1053::Down(bool isEnter) {
  if (type == StepType::Mega) SetTrigger(animator, isEnter ? "EnterDown" : "Down");
}
void Step1053::Expect() {
  if (!IsBox()) return;
  // Remembered so that PlayExpectStep does not trigger a box that is already shaking; Idle clears
  // it.
  IsExpect = true;
  SetTrigger(animator, "Expect");
}
void Step1053::Idle() {
  if (!IsBox()) return;
  IsExpect = false;
  SetTrigger(animator, "Idle");
}

FIELDS(Gauge1053, stepArr)

void Gauge1053::LoopStep(const std::function<void(int, Step1053&)>& action) const {
  for (int index = 1; index < GetLength(); ++index)
    if (Ref<Step1053> step = GetStep(index)) action(index, *step);
}

void Gauge1053::UpdateGauge(int value, bool isForce, bool isEnter) {
  LoopStep([=](int index, Step1053& step) {
    // With a value of 3, lights up to step 3 go on and those from 4 on go off. On entering, mega
    // boxes up to step 3 also go down.
    index > value ? step.LightOff(isForce) : step.LightOn(isForce);
    if (isEnter && index <= value) step.Down(true);
  });
}

void Gauge1053::ResetGauge() {
  LoopStep([](int, Step1053& step) { step.IsBox() ? step.Idle() : step.LightOff(true); });
}

Ref<Step1053> Gauge1053::CanBeNextExpectStep(int from) const {
  // The search includes the starting step itself, and a negative start counts as 0. With boxes at
  // 5 and 10, a start of 4 or 5 finds 5, and 11 finds none.
  for (int index = std::max(from, 0); index < GetLength(); ++index)
    if (Ref<Step1053> step = GetStep(index); step && step->IsBox()) return step;
  return {};
}

void Gauge1053::PlayExpectStep(int from) {
  if (Ref<Step1053> step = CanBeNextExpectStep(from); step && !step->IsExpect) step->Expect();
}

FIELDS(Arrow1053, animator, normalJumpCurve, megaJumpCurve, superJumpCurve, introJumpCurve)
METHODS(Arrow1053, StartJump)

void Arrow1053::SetupStep(const Step1053& at) {
  step = at.GetStepValue();
  SetupPosition(at);
}

void Arrow1053::Intro(const Step1053& at) {
  object->SetActive(true);
  SetupStep(at);
  JumpAnimation("Jump_Intro", false);
}

void Arrow1053::JumpAnimation(std::string_view trigger, bool isDelay) {
  // Set before the trigger, so that a StartJump from the new animation clears the flag and is not
  // overwritten.
  if (isDelay) isJumpDelay_ = true;
  SetTrigger(animator, trigger);
}

// A hidden arrow plays no animation that could end the wait.
Routine Arrow1053::JumpDelay() {
  co_await While([this] { return isJumpDelay_ && IsActive(); });
}

Routine Arrow1053::Move(const Step1053& start, const Step1053& next) {
  // The step being jumped to picks the kind of jump; the one left behind has no say.
  JumpType type = next.type == Step1053::StepType::Mega    ? JumpType::Mega
                  : next.type == Step1053::StepType::Super ? JumpType::Super
                                                           : JumpType::Normal;
  return Move(start.Position(), next.Position(), type);
}

Routine Arrow1053::Move(Vec3 start, Vec3 end, JumpType type) {
  struct Jump {
    std::string_view trigger;
    float seconds;
    Ease curve;
  };
  // Indexed by JumpType, so the rows must keep the order of that enum.
  const Jump jumps[] = {{"Jump_Basic", 0.5f, normalJumpCurve},
                        {"Jump_Mega", 0.5f, megaJumpCurve},
                        {"Jump_Super", 0.45f, superJumpCurve},
                        {"Jump_Intro", 0.6f, introJumpCurve}};
  const Jump& jump = jumps[ToInt(type)];
  object->SetPosition(start);
  JumpAnimation(jump.trigger, true);
  co_await JumpDelay();
  // Only x is tweened; the y and z of the end position are not used.
  co_await Tween::MoveX(object, end.x, jump.seconds).SetEase(jump.curve);
}

}  // namespace slots::s1053
