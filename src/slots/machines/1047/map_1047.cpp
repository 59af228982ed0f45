/*
 * Shows the road of steps, moves the marker along it and scrolls the content behind the view. The
 * index of a step in the list is its order, and index 0 is the start. Setup measures the view and
 * must come before Open, which refreshes every step from the machine's progress. MoveNavi advances
 * the current order at the end of its animation, and EpickToStart sets it back to 0. Dragging,
 * arrows and animated moves all shift the same content, so a new move first stops the one before,
 * and LockScroll keeps the player out while a bonus plays.
 */
#include "slots/machines/1047/map_1047.h"

#include "engine/content/word_table.h"
#include "engine/ui/caption.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

FIELDS(UIStep1047, stepType, naviTarget, rectTransorm, stepNum, freeSpinCount, animator,
       stikcyImage, stikcySprites, normalObject, multiplierObject)
FIELDS(UIMap1047::ParallelChild, target, ratio)
FIELDS(UIMap1047, anim, naviAnim, scrollRect, steps, viewPort, content, naviTransform,
       resetAnimator, leftArrow, rightArrow, txtAverageBet, parallelChilds, sfxMapResetCastle,
       sfxMapResetPurple, sfxMapResetDia, sfxMapReset2X, OnOpen, OnClose, arrowMoveDuration,
       arrowMoveRatio, arrowHoldMoveSpeed, naviMoveDelay, naviBounceMoveDuration, naviMoveDuration,
       naviNowWheelDuration, naviNowMegaDuration, naviNowEpickDuration, mapMoveDurationViaNavi,
       moveToMegaOrEpickHalfWidth, moveToMegaOrEpickDelay, moveToMegaOrEpickDuration,
       addExtraTextCountDuration, resetMapDelay, resetMapAnimDuration, resetAnimationDuration,
       resetTransitionTime, multiplierChangeAllDuration, arrowMoveCurve, naviMoveCurve,
       mapMoveCurve, moveToMegaOrEpickCurve)
METHODS(UIMap1047, OnCloseAnimComplete)

// --- a place

void UIStep1047::SetStepOrder(int number) {
  // Some places have no number to fill in.
  if (stepNum) stepNum->text = std::to_string(number);
}
void UIStep1047::SetStage(int stage) {
  if (stikcyImage) stikcyImage->sprite = ItemAt(stikcySprites, stage);
}

void UIStep1047::UpdateMultiplierWheel(int value, bool playAnimation) {
  // Only wheels have a multiplier, so callers can pass every step without sorting them first.
  if (stepType != StepType::Wheel) return;
  multiplier_ = value;
  // Values of 0 and 1 both show the normal wheel, and 2 is the first to show the multiplier.
  SetShown(normalObject, value < 2);
  SetShown(multiplierObject, value >= 2);
  if (value >= 2 && playAnimation) Multiplier();
}

void UIStep1047::SetFreeSpin(int value, float duration) {
  if (stepType == StepType::Empty || !freeSpinCount) return;
  // Holds the final value at once, while the text may still be counting up to it.
  freeSpinCountValue = value;
  SetNumber(freeSpinCount, value, {.useComma = false}, duration);
}
// Adds to the stored value and not to the number on screen, so two quick additions don't lose
// spins.
void UIStep1047::AddFreeSpin(int value, float duration) {
  int before = freeSpinCountValue;
  // The sum is made in 64 bits and then cut to the range of int, so adding 1 to INT32_MAX stays at
  // INT32_MAX instead of overflowing.
  SetFreeSpin(static_cast<int>(std::clamp<int64_t>(int64_t{before} + value, INT32_MIN, INT32_MAX)),
              duration);
  LogDebug("AddFreeSpin: {0} > {1}", before, freeSpinCountValue);
}

// Sets both flags each time, so the new look fully replaces the old one.
void UIStep1047::SetLook(bool isNow, bool isCollect) {
  if (!animator) return;
  animator->SetBool("IsNow", isNow);
  animator->SetBool("IsCollect", isCollect);
}
void UIStep1047::AddCount() { SetTrigger(animator, "AddCount"); }
void UIStep1047::Multiplier() { SetTrigger(animator, "Multiplier"); }
void UIStep1047::Highlight() { SetTrigger(animator, "Highlight"); }
void UIStep1047::ResetMap() { SetTrigger(animator, "Reset"); }

std::string UIStep1047::InWords() const {
  if (stepType == StepType::Empty) return "start";
  if (GivesFreeSpins()) return Format("{0} {1} spins", stepType, GetNumber(freeSpinCount));
  // Follows the same limit as the picture: 1 is a plain wheel, 3 is "wheel x3".
  return multiplier_ < 2 ? "wheel" : Format("wheel x{0}", multiplier_);
}

// --- opening and closing

void UIMap1047::OnSlotMachineAwake() {
  for (int order = 0; const Ref<UIStep1047>& step : steps) {
    step->SetStepOrder(order);
    // The order is raised here, after both calls have used it.
    step->SetStage(MapProgress1047::GetStageIndexFrom(order++));
  }
  SetShown(resetAnimator, false);
}

void UIMap1047::Setup(int stepOrder) {
  viewPortW_ = viewPort->Size().x;
  // The leftmost position of the content. A view of 1000 and a content of 3000 give -2000. Content
  // narrower than the view gives 0, which means no scrolling.
  contentMinX_ = std::min(viewPortW_ - content->Size().x, 0.f);
  // The same difference for each background layer: with a view of 1000, a layer of 1400 can travel
  // -400.
  for (ParallelChild& layer : parallelChilds)
    if (layer.target) layer.maxDistance = viewPortW_ - layer.target->Size().x;
  currentStepOrder = stepOrder;
  ShowMultipliers(false);
  leftArrow->OnButtonHold.Add(this, &UIMap1047::OnLeftHold);
  rightArrow->OnButtonHold.Add(this, &UIMap1047::OnRightHold);
  // The release serves as the click, so OnArrowClick has to tell a short press from the end of a
  // hold.
  leftArrow->OnButtonRelease.Add(this, &UIMap1047::OnLeftClick);
  rightArrow->OnButtonRelease.Add(this, &UIMap1047::OnRightClick);
}

void UIMap1047::Open() {
  // Opening an open map does nothing, so the position the player scrolled to isn't lost.
  if (std::exchange(IsOpen, true)) return;
  object->SetActive(true);
  anim->SetBool("Open", true);
  // The current step may have changed while the map was closed, so the marker is placed anew.
  naviTransform->SetLocalPosition(CurrentStep()->NaviPos());
  UnlockScroll();
  UpdateSteps();
  UpdateAverageBet();
  MapMoveTo(*CurrentStep());
  // Called directly so that the layers already fit in the first frame, without waiting for
  // OnFrame.
  UpdatParallelObjects();
  OnOpen();
}

// Only starts the closing. The object stays active until OnCloseAnimComplete, or the animation
// would not be seen.
void UIMap1047::Close(bool direct) {
  IsOpen = false;
  // Set before Open changes, so that the animator has it when it chooses how to close.
  anim->SetBool("Direct", direct);
  anim->SetBool("Open", false);
  OnClose();
}

void UIMap1047::OnCloseAnimComplete() {
  // The map may have been opened again during the closing animation, and then it must stay.
  if (!IsOpen) object->SetActive(false);
}

void UIMap1047::UpdateSteps() {
  for (int order = 0; order < std::ssize(steps); ++order) {
    UIStep1047& step = *steps[order];
    if (step.stepType == StepType::Empty) continue;
    // Added spins are stored under the order before the place that gives them, so step 5 reads
    // entry 4.
    step.UpdateFreeSpin(machine->progress.GetAddedFreeSpin(order - 1));
    // The current step counts as collected. At order 3, steps 1 to 3 are collected and the rest
    // idle.
    order <= currentStepOrder ? step.Collect() : step.Idle();
  }
}

void UIMap1047::UpdateAverageBet() {
  txtAverageBet->text = StringUtils::ToGeneralKMB(machine->progress.AverageBet);
}

void UIMap1047::ShowMultipliers(bool playAnimation) {
  // Takes the values from the progress, unlike ResetAllMultiplier, which sets 1 everywhere.
  for (int order = 0; const Ref<UIStep1047>& step : steps)
    step->UpdateMultiplierWheel(machine->progress.GetMultiplierValue(order++), playAnimation);
}

void UIMap1047::Describe(Description& out) {
  out.HideChildren();
  if (machine->lockMap) out.Hint(machine->uiMapCloseButton, std::string(kDisabledHint));
  // The start is not counted, so 21 places read as "of 20".
  out.Line(Format("Map: step {0} of {1}, average bet {2}", currentStepOrder, steps.size() - 1,
                  txtAverageBet->text));
  // Collects places until one gives free spins, which ends the line. Two wheels before such a
  // place make one line of three parts joined by " > ", with the current place between asterisks.
  std::string stage;
  for (int order = 1; order < std::ssize(steps); ++order) {
    const UIStep1047& step = *steps[order];
    stage += Format(order == currentStepOrder ? "*{0}*" : "{0}", Say(step.InWords()));
    if (step.GivesFreeSpins())
      out.Line(std::exchange(stage, {}));
    else
      stage += " > ";
  }
}

// --- the pot bonus

Routine UIMap1047::StartMapBonus(int nextStepOrder) {
  // Locked before the delay, so the player can't scroll away before the marker moves. The scroll
  // is still locked when this returns, and Open unlocks it.
  LockScroll();
  co_await Seconds(naviMoveDelay);
  LogDebug("Move Navi. order: {0} > {1}", currentStepOrder, nextStepOrder);
  co_await MoveNavi(nextStepOrder - currentStepOrder, {});
}

// Chooses by the order of the tests. Leaving the start needs no look at the target, and any place
// that is neither start nor wheel uses "megaToWheel". From a wheel, Mega and Epic share one
// trigger.
static std::string_view NaviTrigger(StepType from, StepType to) {
  if (from == StepType::Empty) return "emptyToWheel";
  if (from != StepType::Wheel || to == StepType::Empty) return "megaToWheel";
  return to == StepType::Wheel ? "wheelToWheel" : "wheelToMega";
}

Routine UIMap1047::MoveNavi(int stepCount, std::optional<float> nowDuration) {
  // Kept inside the road: with 21 places, 3 steps from order 19 end at 20.
  int nextOrder = std::clamp(currentStepOrder + stepCount, 0, static_cast<int>(steps.size()) - 1);
  isNaviMoving = nextOrder != currentStepOrder;
  // Without a change of place there is no animation, no pause and no trigger.
  if (!isNaviMoving) co_return;
  Ref<UIStep1047> next = steps[nextOrder];
  naviAnim->SetTrigger(NaviTrigger(CurrentStep()->stepType, next->stepType));
  co_await Seconds(naviBounceMoveDuration);
  // Not awaited, so the map scrolls while the marker moves.
  MapMoveTo(*next, mapMoveDurationViaNavi, mapMoveCurve);
  co_await Tween::LocalMove(naviTransform, next->NaviPos(), naviMoveDuration)
      .SetEase(naviMoveCurve);
  next->Now();
  // A duration from the caller wins over the one for the kind of step.
  co_await Seconds(nowDuration.value_or(GetStepNowDuration(next->stepType)));
  isNaviMoving = false;
  // Changed last, so whoever reads the order during the animation still gets the old place.
  currentStepOrder = nextOrder;
}

float UIMap1047::GetStepNowDuration(StepType type) const {
  switch (type) {
    case StepType::Wheel: return naviNowWheelDuration;
    case StepType::Mega: return naviNowMegaDuration;
    case StepType::Epic: return naviNowEpickDuration;
    default: return 0;
  }
}

// The search begins behind the current step, so a place the marker stands on is not found again.
// Null means that none is left ahead.
Ref<UIStep1047> UIMap1047::GetNearestMegaOrEpickStep() const {
  for (auto order = static_cast<size_t>(currentStepOrder) + 1; order < steps.size(); ++order)
    if (steps[order]->GivesFreeSpins()) return steps[order];
  return {};
}

// Brings the next free-spin place into view if it lies too far right, and returns where it will
// be, measured from the middle of the view.
float UIMap1047::MoveToMegaOrEpickForExtraSpin() {
  Ref<UIStep1047> step = GetNearestMegaOrEpickStep();
  if (!step) {
    LogWarning("megaOrEpickStep is not found");
    return 0;
  }
  // A place at 2500 with the content at -1000 appears at 1500. In a view of 1000 with a half width
  // of 200, the limit is 800, so the content moves to 800 - 2500 = -1700.
  float inView = step->AnchoredX() + ContentX();
  float rightmost = viewPortW_ - moveToMegaOrEpickHalfWidth;
  if (inView >= rightmost)
    MapMoveTo(ClampContentX(rightmost - step->AnchoredX()), moveToMegaOrEpickDuration,
              moveToMegaOrEpickCurve, moveToMegaOrEpickDelay);
  // The lesser value is the position after the move: 800 - 500 = 300 right of the middle in that
  // example. A place already in view gives its present offset.
  return std::min(inView, rightmost) - viewPortW_ / 2;
}

void UIMap1047::AddExtraSpinCount(int extraCount) {
  // Done even if no place ahead can take the extra spins.
  CurrentStep()->Collect();
  if (Ref<UIStep1047> step = GetNearestMegaOrEpickStep()) {
    step->AddCount();
    step->AddFreeSpin(extraCount, addExtraTextCountDuration);
  }
}

// Plays the reset on the last place, then covers the map with an animation and puts everything
// back to the start beneath it. The callback lets the caller change its own state at the same
// moment.
Routine UIMap1047::EpickToStart(std::function<void()> onTransition) {
  LockScroll();
  co_await Seconds(resetMapDelay);
  steps.back()->ResetMap();
  Play(sfxMapResetCastle);
  Play(sfxMapResetPurple);
  co_await Seconds(resetMapAnimDuration);

  // The end is fixed before the transition. With a duration of 3 and a transition time of 1, the
  // last wait takes the remaining 2 seconds, less whatever the work in between used.
  double end = Clock::Game() + resetAnimationDuration;
  SetShown(resetAnimator, true);
  co_await Seconds(resetTransitionTime);
  // Comes first, because UpdateSteps and CurrentStep below depend on it.
  currentStepOrder = 0;
  UpdateSteps();
  ResetAllMultiplier();
  naviTransform->SetLocalPosition(CurrentStep()->NaviPos());
  naviAnim->SetTrigger("Appear");
  MapMoveTo(*CurrentStep());
  Play(sfxMapResetDia);
  if (onTransition) onTransition();
  co_await Until([end] { return Clock::Game() >= end; });
  SetShown(resetAnimator, false);
}

Routine UIMap1047::ResetMultiplierStep() {
  ShowMultipliers(true);
  Play(sfxMapReset2X);
  // Holds the caller until the change on all the wheels has been seen.
  co_await Seconds(multiplierChangeAllDuration);
}

void UIMap1047::ResetAllMultiplier() {
  // Without animation, as this happens under the cover of the reset.
  for (const Ref<UIStep1047>& step : steps) step->UpdateMultiplierWheel(1, false);
}

// --- scrolling

void UIMap1047::MapMoveTo(const UIStep1047& step) { SetContentX(ContentXToCentre(step)); }
void UIMap1047::MapMoveTo(const UIStep1047& step, float duration, const Curve& curve) {
  MapMoveTo(ContentXToCentre(step), duration, curve, 0);
}
void UIMap1047::MapMoveTo(float targetX, float duration, const Curve& curve, float delay) {
  // Otherwise two tweens would set the position in the same frame.
  contentMove_.Kill();
  contentMove_ = Tween::AnchoredMoveX(content, targetX, duration).SetEase(curve).SetDelay(delay);
}

void UIMap1047::OnFrame() {
  // Comparing positions catches every kind of movement, whether by drag, arrow or tween, and
  // spares the work while the map is still.
  if (IsOpen && ContentX() != lastContentX_) UpdatParallelObjects();
}

void UIMap1047::UpdatParallelObjects() {
  lastContentX_ = ContentX();
  // The share of the way scrolled, from 0 to 1. With a minimum of -2000 and the content at -500 it
  // is 0.25, so a layer with a distance of -400 and a ratio of 1 goes to -100. A map that can't
  // scroll would divide by zero, so it gives 0.
  float scrolled = contentMinX_ < 0 ? Clamp01(lastContentX_ / contentMinX_) : 0;
  for (const ParallelChild& layer : parallelChilds)
    if (layer.target)
      layer.target->SetAnchoredPosition(
          {scrolled * layer.maxDistance * layer.ratio, layer.target->AnchoredPosition().y});
}

void UIMap1047::LockScroll() {
  // A move already under way doesn't depend on scrollRect, so it is stopped separately. The
  // disabled scrollRect then also tells the arrow handlers to ignore input.
  StopMapMove();
  scrollRect->SetEnabled(false);
}

// A held arrow reports in every frame.
void UIMap1047::OnArrowHold(int direction) {
  // The first report starts the routine, and the later ones find it running and leave it alone.
  if (scrollRect->IsEnabled() && !holdScroll_.IsRunning()) MapMove(direction);
}

void UIMap1047::OnArrowClick(const UIHoldButton& arrow, int direction) {
  if (!scrollRect->IsEnabled()) return;
  // Comes before the test for a hold, because releasing a held arrow has to end its scrolling.
  StopMapMove();
  if (arrow.IsHoldTriggerd) return;
  // A share of the view's width, signed by the direction: a width of 1000, a ratio of 0.5 and a
  // direction of -1 give -500.
  float page = viewPortW_ * arrowMoveRatio * static_cast<float>(direction);
  MapMoveTo(ClampContentX(ContentX() + page), arrowMoveDuration, arrowMoveCurve, 0);
}

void UIMap1047::MapMove(int direction) {
  StopMapMove();
  // The handle is what OnArrowHold checks to avoid a second start.
  holdScroll_ = StartRoutine(HoldScroll(direction));
}

Routine UIMap1047::HoldScroll(int direction) {
  float speed = arrowHoldMoveSpeed * static_cast<float>(direction);
  // Moves by speed times frame time, so the pace doesn't depend on the frame rate: 1000 units a
  // second and a frame of 0.02 seconds give 20. The loop also ends by itself when the map closes
  // during a hold.
  for (; IsOpen; co_await NextFrame())
    SetContentX(ClampContentX(ContentX() + speed * Clock::Delta()));
}

}  // namespace slots::s1047
