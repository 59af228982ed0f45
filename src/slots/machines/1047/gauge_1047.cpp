/*
 * Shows how full the bar is and which prize comes next, and fades the whole gauge in and out.
 * SetStepOrder asks the machine's progress for the next step and swaps the goal object. AddGauge
 * moves the fill through SetGauge and, at its end, makes the goal react and its wheel speed up.
 * Fill, wheel speed and fade each have a tween handle, and a running one is killed before its
 * successor starts. The machine must be set before the first step order.
 */
#include "slots/machines/1047/gauge_1047.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

FIELDS(UIGauge1047, anim, canvasGroup, gaugeDestination, slider, goalWheel, goalWheelMega, goalMega,
       goalEpick, stikcySprits, megaStickyImage, textMegaFreespin, textEpickFreespin,
       cannotOpenInfo, addGaugeDelay, addGaugeDuration, hideDuration, hideDelay, showDuration,
       showDelay, wheelMaxSpeed, wheelMaxSpeedDelay, wheelMaxSpeedDuration, goalCloseDuration,
       potBonusHitDelay, potBonusHitAnimationTime, cannotOpenInfoDuration, addGaugeCurve,
       wheelMaxSpeedCUrve, hideCurve, showCurve)
METHODS(UIGauge1047, UnloadCommon)

void UIGauge1047::OnSlotMachineAwake() {
  // Starts with no goal and no notice on screen. SetStepOrder switches on the goal that fits.
  for (Ref<Animator> part : {goalWheel, goalWheelMega, goalMega, goalEpick, cannotOpenInfo})
    part->object->SetActive(false);
}

void UIGauge1047::Setup(int stepOrder, float gaugePercent, bool isGaugeUnlock) {
  SetStepOrder(stepOrder);
  SetGauge(gaugePercent);
  UnlockGauge(isGaugeUnlock);
}

void UIGauge1047::UnlockGauge(bool value) { anim->SetBool("Unlock", value); }

// --- the goal

void UIGauge1047::SetStepOrder(int stepOrder) {
  // Stores the order before PrepareGoal reads it, and stops if nothing changed. The initial -1
  // lets a first order of 0 through.
  if (std::exchange(currentStepOrder, stepOrder) == stepOrder) return;
  Ref<Animator> goal = PrepareGoal();
  // When the next step has no goal, the one shown before stays.
  if (!goal) return;
  Ref<Animator> shown = std::exchange(currentGoalObject, goal);
  goal->object->SetActive(true);
  // The first goal has nothing to replace, so it is only activated, without the Open trigger.
  if (!shown) return;
  if (shown != goal) {
    shown->SetTrigger("Close");
    // The old goal stays active for its closing animation. If it has become the current goal again
    // by then, it must not be switched off.
    After(goalCloseDuration, [this, goal = shown] {
      if (goal != currentGoalObject) goal->object->SetActive(false);
    });
  }
  // Also reached when one wheel follows another. The object is the same then, so it skips closing
  // and only opens anew.
  goal->SetTrigger("Open");
}

// Picks the object for the step after the current one and fills in its texts. At order 4 it looks
// at step 5. An order that hasn't changed never gets here, so the texts stay as they were.
Ref<Animator> UIGauge1047::PrepareGoal() {
  const MapProgress1047& progress = machine->progress;
  switch (progress.GetStepType(currentStepOrder + 1)) {
    case StepType::Wheel:
      // A multiplier of 1 is the plain wheel, and from 2 on the other one is shown.
      return progress.GetMultiplierValue(currentStepOrder + 1) > 1 ? goalWheelMega : goalWheel;
    case StepType::Mega:
      megaStickyImage->sprite = ItemAt(stikcySprits, progress.GetStageIndexFrom(currentStepOrder));
      textMegaFreespin->text = std::to_string(progress.AccumulatedFreeSpinCount);
      return goalMega;
    case StepType::Epic:
      textEpickFreespin->text = std::to_string(progress.AccumulatedFreeSpinCount);
      return goalEpick;
    default: return {};
  }
}

void UIGauge1047::SpeedUpGoalObject() {
  constexpr std::string_view kSpeed = "wheelSpeed";
  // Goals without this parameter have no wheel to speed up.
  if (!currentGoalObject || !currentGoalObject->HasParameter(kSpeed)) return;
  speedUp_.Kill();
  // Set at once, since the tween waits for its delay before it raises the speed from 1 to
  // wheelMaxSpeed.
  currentGoalObject->SetFloat(kSpeed, 1);
  speedUp_ = Tween::Value(this, 1.f, wheelMaxSpeed, wheelMaxSpeedDuration,
                          [=, this](float speed) { currentGoalObject->SetFloat(kSpeed, speed); })
                 .SetEase(wheelMaxSpeedCUrve)
                 .SetDelay(wheelMaxSpeedDelay);
}

void UIGauge1047::OnFrame() {
  // The G key starts the speed-up by hand.
  if (Input::Current().WentDown(Key('G'))) SpeedUpGoalObject();
}

// --- the fill

void UIGauge1047::SetGauge(float value) {
  // Remembered as the starting point of the next AddGauge and for the description.
  gaugeValue = value;
  slider->SetValue(value);
}

void UIGauge1047::Collect() { anim->SetTrigger("Collect"); }

void UIGauge1047::AddGauge(float endValue) {
  Collect();
  LogDebug("AddGauge: {0:0.000} > {1:0.000}", gaugeValue, endValue);
  // The new fill starts from gaugeValue, which SetGauge updates on the way. A fill from 0.2 to 0.6
  // interrupted at 0.4 goes on from 0.4 without a jump.
  fill_.Kill();
  fill_ = Tween::Value(this, gaugeValue, endValue, addGaugeDuration,
                       [this](float value) { SetGauge(value); })
              .SetEase(addGaugeCurve)
              .SetDelay(addGaugeDelay)
              .OnComplete([this] {
                SetTrigger(currentGoalObject, "Collect");
                SpeedUpGoalObject();
              });
}

Routine UIGauge1047::Hit() {
  co_await Seconds(potBonusHitDelay);
  // Stays on after this routine ends, until Idle turns it off.
  anim->SetBool("Full", true);
  SetTrigger(currentGoalObject, "Win");
  co_await Seconds(potBonusHitAnimationTime);
}

void UIGauge1047::Idle() {
  anim->SetBool("Full", false);
  SetTrigger(currentGoalObject, "Idle");
}

// --- showing and hiding

void UIGauge1047::Show() {
  // Input is accepted from the start of the fade, before the gauge is fully visible.
  canvasGroup->interactable = canvasGroup->blocksRaycasts = true;
  Fade(1, showDuration, showDelay, showCurve);
}

void UIGauge1047::Hide(bool immediately) {
  // Input is cut off at once, so a gauge that is fading out can't be pressed.
  canvasGroup->interactable = canvasGroup->blocksRaycasts = false;
  Fade(0, immediately ? 0 : hideDuration, immediately ? 0 : hideDelay, hideCurve);
}

// With neither duration nor delay, the alpha is set directly and no tween is left behind. Hide
// uses this when it has to be immediate.
void UIGauge1047::Fade(float alpha, float duration, float delay, const Curve& curve) {
  fade_.Kill();
  if (duration == 0 && delay == 0)
    canvasGroup->alpha = alpha;
  else
    fade_ = Tween::Fade(canvasGroup, alpha, duration).SetEase(curve).SetDelay(delay);
}

void UIGauge1047::ShowCanNotOpenInfo() {
  // While the notice is up, further requests are ignored and don't prolong it.
  if (!notice_.IsRunning()) notice_ = StartRoutine(ShowNotice());
}

Routine UIGauge1047::ShowNotice() {
  cannotOpenInfo->object->SetActive(true);
  co_await Seconds(cannotOpenInfoDuration);
  cannotOpenInfo->object->SetActive(false);
}

void UIGauge1047::UnloadCommon() {
  LogDebug("UnloadCommon");
  AssetBundleSystem::Instance().Unload(std::string(machine->commonAssets->Name), true);
}

// Expects a goal to be set, which Describe checks first. The texts are read from the goal itself,
// so the words match the picture.
std::string UIGauge1047::GoalInWords() const {
  if (currentGoalObject == goalMega) return textMegaFreespin->text + " Mega free spins";
  if (currentGoalObject == goalEpick) return textEpickFreespin->text + " Epic free spins";
  return currentGoalObject == goalWheelMega ? "wheel with a multiplier" : "wheel";
}

void UIGauge1047::Describe(Description& out) {
  out.HideChildren();
  if (!currentGoalObject) return;
  bool isUnlocked = anim->GetBool("Unlock");
  // The fill is a fraction, so 0.456 is given as 46%.
  out.Line(Format("Diamonds: {0}%{1}, next: {2}", std::lround(gaugeValue * 100),
                  isUnlocked ? "" : " (locked)", GoalInWords()));
  out.Label(machine->uiUnlockButton, isUnlocked ? "Map" : "Raise the bet to unlock");
  if (notice_.IsRunning()) out.Line("The map can't be opened now");
}

}  // namespace slots::s1047
