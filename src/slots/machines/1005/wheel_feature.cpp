/*
 * Lets the player pick one of several prize wheels, spins it and reports when it has stopped.
 * Initialize must come first, because it prices the grades, stores the two callbacks and clears
 * the previous round. The opening then steps through the grades the pot has reached and frees the
 * spin button, with a countdown if the feature is to run by itself. StartSpin hands the chosen
 * index to the first callback; the owner later calls StopSpin with the item to land on, and the
 * second callback follows when the wheel rests.
 */
#include "slots/machines/1005/wheel_feature.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1005 {

namespace {
constexpr Vec3 kTooltipDrop{0, 20};

void Restart(SkeletonGraphic& skeleton, std::string_view animation) {
  // Initialized again so that an animation that has already played starts from its beginning.
  skeleton.Initialize(true);
  skeleton.SetAnimation(0, animation, false);
}
}  // namespace

FIELDS(WheelFeature::GradeItem, name, pointText, wheel, frame, buttonAnim, startIndex)
FIELDS(WheelFeature, openingGradeInterval, wheel, wheelDim, wheelDimAlpha, wheelDimDuration,
       GradeItemList, spinSpeed, frameGradeCanvasGroup, totalBetText, gradeText,
       startCountDownValue, countDownRoot, countDownText, spinButton, spinButtonImage,
       spinButtonAnimCurve, spinButtonAnimDuration, needMorePointsTooltip, gradeSkel, hitSkel,
       spinSFX, stopSFX, winSFX, correctSFX, incorrectSFX)
METHODS(WheelFeature, SelectGrade, StartSpin)

void WheelFeature::OnCreated() {
  // Remembered once, because the tooltip's moves change its position and both showing and hiding
  // are measured from this place.
  needMorePointsTooltipDefaultPos_ = needMorePointsTooltip->object->LocalPosition();
  wheelDim->object->SetActive(true);
}

void WheelFeature::Initialize(WheelGrade wheelGrade, bool autoFreeGameAndFeature, int64_t myPoint,
                              int64_t totalBet, std::function<void(int)> onSelectd,
                              std::function<void()> onStop) {
  wheelGrade_ = wheelGrade;
  autoFreeGameAndFeature_ = autoFreeGameAndFeature;
  onSelectd_ = std::move(onSelectd);
  onStop_ = std::move(onStop);
  spinButtonImage->color = Color();
  SetNumber(totalBetText, totalBet);
  gradeText->text.clear();
  needMorePointsTooltip->color.a = 0;
  // Must be cleared before the Select below, which does nothing while a spin is marked.
  isSpin_ = false;
  SetEnableSpinButton(false);
  SetupGradeList(myPoint, totalBet);
  currentIndex_ = INT32_MIN;  // so that the reset counts as a change
  Select(-1, true);
  Restart(*hitSkel, "idle");
}

// --- grades

void WheelFeature::SetupGradeList(int64_t myPoint, int64_t totalBet) {
  for (int bets = 0; GradeItem & item : GradeItemList) {
    // Prices rise by one bet for each entry, so the order of the list matters. With a bet of 100
    // they are 0, 100 and 200, and a pot of 100 enables the first two. The first is free and so
    // can be played with an empty pot.
    item.point = bets++ * totalBet;
    item.isEnabled = myPoint >= item.point;
    SetNumber(item.pointText, item.point);
  }
}

const WheelFeature::GradeItem* WheelFeature::Selected() const {
  // The cast turns negative indexes into huge ones, so a single comparison rejects -1 and the
  // reset value as well as an index past the end.
  auto index = static_cast<size_t>(currentIndex_);
  return index < GradeItemList.size() ? &GradeItemList[index] : nullptr;
}

// Index -1 selects none, and shows the wheel of the lowest grade.
void WheelFeature::Select(int index, bool ignoreSound) {
  // Choosing the same grade again does not replay its sound and effects, and the choice is fixed
  // once the wheel spins.
  if (isSpin_ || index == currentIndex_) return;
  currentIndex_ = index;
  if (gradeSkel->object->IsActive()) Restart(*gradeSkel, "hit");

  const GradeItem* selected = Selected();
  const GradeItem& shown = selected ? *selected : GradeItemList.at(0);
  for (const GradeItem& item : GradeItemList) {
    item.wheel->SetActive(&item == &shown);
    item.frame->SetActive(&item == &shown);
    std::string_view look =
        item.isEnabled ? GradeItem::ANIM_READY : GradeItem::ANIM_INCORRECT_CHOICE;
    // Replaces either look, so a grade that is too expensive can be selected and looked at too.
    // Its wheel is then dimmed and the other sound plays.
    if (&item == selected) look = GradeItem::ANIM_CORRECT_CHOICE;
    LudraExtensions::SetTriggerDistinct(*item.buttonAnim, look);
  }
  wheel->GoTo(shown.startIndex);
  Tween::KillOf(wheelDim);
  if (!selected) {
    wheelDim->color.a = 0;
    return;
  }

  gradeText->text = Say(selected->name.empty() ? GradeItemList[0].name : selected->name);
  Tween::KillOf(frameGradeCanvasGroup);
  frameGradeCanvasGroup->alpha = 0;
  Tween::Fade(frameGradeCanvasGroup, 1, 0.3);
  Tween::Fade(wheelDim, selected->isEnabled ? 0 : wheelDimAlpha, wheelDimDuration);
  if (!ignoreSound) Play(selected->isEnabled ? correctSFX : incorrectSFX);
}

Routine WheelFeature::Opening() {
  // Ends on the highest grade the pot has reached, which stays selected. For gold, index 2, that
  // makes three selections, and the button appears after the last interval.
  for (int index = 0; index <= static_cast<int>(wheelGrade_); ++index) {
    SelectGrade(index);
    co_await Seconds(openingGradeInterval);
  }
  SetEnableSpinButton(true);
  countDown_.Stop();
  countDownRoot->SetActive(false);
  if (autoFreeGameAndFeature_) countDown_ = StartRoutine(CountDown());
}

// --- the spin

void WheelFeature::SetEnableSpinButton(bool isOn) {
  Ref<SceneObject> button = spinButton->object;
  spinButton->blocksRaycasts = spinButton->interactable = isOn;
  Tween::KillOf(spinButton);
  Tween::KillOf(button);
  button->SetActive(isOn);
  // The button pops up from 0.3 to full size. When turned off it is hidden at once and its scale
  // is put back.
  button->SetLocalScale(isOn ? Vec3(0.3f, 0.3f, 1) : Vec3(1, 1, 1));
  if (!isOn) return;
  spinButton->alpha = 0;
  Tween::Fade(spinButton, 1, spinButtonAnimDuration);
  Tween::Scale(button, 1, spinButtonAnimDuration).SetEase(spinButtonAnimCurve);
}

Routine WheelFeature::CountDown() {
  countDownRoot->SetActive(true);
  for (int left = startCountDownValue; left >= 1; --left) {
    countDownText->text = std::to_string(left);
    co_await Seconds(1);
  }
  // A missing or too expensive choice is replaced by the best one the pot allows. Otherwise
  // StartSpin would show the tooltip and the wheel would never turn by itself.
  if (!Selected() || !Selected()->isEnabled) SelectGrade(static_cast<int>(wheelGrade_));
  StartSpin();
}

void WheelFeature::StartSpin() {
  if (isSpin_) return;
  if (!Selected() || !Selected()->isEnabled) {
    // Pressing again restarts the tooltip, so its three seconds count from the last press.
    tooltip_.Stop();
    tooltip_ = StartRoutine(ShowTooltip());
    return;
  }
  SetEnableSpinButton(false);
  countDown_.Stop();
  countDownRoot->SetActive(false);
  HideTooltip();
  // Stays set after the wheel has stopped, until Initialize clears it, so each opening allows a
  // single spin and the choice cannot change after it.
  isSpin_ = true;
  wheel->Spin(spinSpeed);
  Play(spinSFX);
  if (onSelectd_) onSelectd_(currentIndex_);
}

void WheelFeature::StopSpin(int stopWheelIndex) {
  // Without a running spin nothing is stopped and the stop callback does not come, so a caller
  // that waits for it must have started one.
  if (!isSpin_) return;
  wheel->Stop(stopWheelIndex, [this] { OnStop(); });
}

void WheelFeature::OnStop() {
  Play(stopSFX);
  Play(winSFX);
  Restart(*hitSkel, "hit");
  if (onStop_) onStop_();
}

// --- the tooltip

Routine WheelFeature::ShowTooltip() {
  Ref<SceneObject> tip = needMorePointsTooltip->object;
  Tween::KillOf(needMorePointsTooltip);
  Tween::KillOf(tip);
  Tween::Fade(needMorePointsTooltip, 1, 0.3);
  tip->SetLocalPosition(needMorePointsTooltipDefaultPos_ - kTooltipDrop);
  Tween::LocalMove(tip, needMorePointsTooltipDefaultPos_, 0.5).SetEase(Ease::OutBack);
  co_await Seconds(3);
  // This stops the very routine that is calling, so it has to be the last step.
  HideTooltip();
}

void WheelFeature::HideTooltip() {
  Ref<SceneObject> tip = needMorePointsTooltip->object;
  tooltip_.Stop();
  Tween::KillOf(needMorePointsTooltip);
  Tween::KillOf(tip);
  Tween::Fade(needMorePointsTooltip, 0, 0.3);
  Tween::LocalMove(tip, needMorePointsTooltipDefaultPos_ - kTooltipDrop, 0.3)
      .SetEase(Ease::OutQuint);
}

void WheelFeature::Describe(Description& out) {
  if (tooltip_) out.Line("The pot is too small for this wheel");
  if (!isSpin_) return;
  // The spin mark outlives the turning, so the wheel's own state is needed to tell whether it
  // rests.
  bool rests = wheel->currentState == Wheel::State::IdleState;
  out.Line(rests ? "The wheel has stopped" : "The wheel turns");
}

}  // namespace slots::s1005
