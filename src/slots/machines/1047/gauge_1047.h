/*
 * Holds what the gauge shows at the moment: the fill, the step reached and the goal beside it.
 * Setup gives all of it a first value, and after that AddGauge and SetStepOrder change it piece by
 * piece. Timings and curves are fields, so an animation can be tuned without touching the code
 * that runs it.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "engine/ui/slider.h"
#include "slots/framework/types.h"

namespace slots::s1047 {

// Declared only, as the header needs no more than a reference to it.
class SlotMachine1047;

// The bar that diamonds fill. Beside it is the goal: what the next step of the map gives.
class UIGauge1047 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(UIGauge1047, Component)
 public:
  Ref<Animator> anim;
  Ref<CanvasGroup> canvasGroup;
  Ref<SceneObject> gaugeDestination;
  Ref<Slider> slider;
  // One of these is current at a time. The one it replaced stays active until goalCloseDuration
  // has passed.
  Ref<Animator> goalWheel, goalWheelMega, goalMega, goalEpick;
  std::vector<Ref<Sprite>> stikcySprits;  // by stage
  Ref<Image> megaStickyImage;
  Ref<Text> textMegaFreespin, textEpickFreespin;
  Ref<Animator> cannotOpenInfo;

  float addGaugeDelay = 0, addGaugeDuration = 0.5f;
  float hideDuration = 0.4f, hideDelay = 0, showDuration = 0.4f, showDelay = 0;
  // With these values the wheel is at full speed 0.3 + 0.3 = 0.6 seconds after the call.
  float wheelMaxSpeed = 10, wheelMaxSpeedDelay = 0.3f, wheelMaxSpeedDuration = 0.3f;
  // Should cover the closing animation, because the object is switched off after it.
  float goalCloseDuration = 0.5f;
  float potBonusHitDelay = 0, potBonusHitAnimationTime = 2;
  float cannotOpenInfoDuration = 2;
  Curve addGaugeCurve = Curve::Linear(), wheelMaxSpeedCUrve = Curve::Linear();
  Curve hideCurve = Curve::Linear(), showCurve = Curve::Linear();

  // Read by SetStepOrder for the progress, so it must be set before Setup.
  Ref<SlotMachine1047> machine;
  // A fraction, where 1 is a full bar.
  float gaugeValue = 0;
  int currentStepOrder = -1;  // the goal is the step after it
  // Null until a step order with a goal has been set.
  Ref<Animator> currentGoalObject;

  void Setup(int stepOrder, float gaugePercent, bool isGaugeUnlock);
  void SetStepOrder(int stepOrder);
  void SetGauge(float value);
  void UnlockGauge(bool value);
  void Show();
  void Hide(bool immediately);
  Vec3 GaugePos() const { return gaugeDestination->Position(); }

  void Collect();
  void AddGauge(float endValue);
  // Covers the fill alone, and not the speed-up of the goal that starts when it ends.
  bool IsAdding() const { return fill_.IsActive(); }
  void SpeedUpGoalObject();
  Routine Hit();
  void Idle();
  void ShowCanNotOpenInfo();
  void UnloadCommon();

  void OnSlotMachineAwake() override;
  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  Ref<Animator> PrepareGoal();
  Routine ShowNotice();
  void Fade(float alpha, float duration, float delay, const Curve& curve);
  std::string GoalInWords() const;

  // One handle for each animated value, so that restarting one leaves the others running.
  Tween fill_, speedUp_, fade_;
  RoutineHandle notice_;
};

}  // namespace slots::s1047
