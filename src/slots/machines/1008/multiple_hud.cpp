/*
 * Shows a multiplier as "X" and a number, either at once or by a timed count. SetOn switches the
 * display and resets it to X1 at its rest position, so a caller that wants another value calls
 * SetCount after it. An animated SetCount starts CountUp, which lifts the parts, steps the number,
 * lowers them and then calls back.
 */
#include "slots/machines/1008/multiple_hud.h"

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1008 {

FIELDS(MultipleHUD, animationSpeed, onRoot, offRoot, highlightBg, multipleObject, multipleTextRoot,
       multipleText, multipleSFX, multipleAnimator)

void MultipleHUD::OnCreated() {
  // Must be read before SetOn, which writes these positions back to the parts.
  objectRest_ = multipleObject->LocalPosition();
  textRest_ = multipleTextRoot->LocalPosition();
  SetOn(false);
}

void MultipleHUD::SetOn(bool isOn) {
  onRoot->SetActive(isOn);
  offRoot->SetActive(!isOn);
  // Ends a count under way before the positions are restored, or its remaining moves would shift
  // the parts again.
  StopAllRoutines();
  Tween::KillOf(multipleObject);
  Tween::KillOf(multipleTextRoot, true);
  multipleObject->SetLocalPosition(objectRest_);
  multipleTextRoot->SetLocalPosition(textRest_);
  SetCount(1, false);
}

void MultipleHUD::SetCount(int64_t count, bool animation,
                           std::function<void()> onAnimationComplete) {
  multipleAnimator->object->SetActive(count > 1);
  if (animation)
    StartRoutine(CountUp(count, std::move(onAnimationComplete)));
  else
    ShowCount(count);
}

void MultipleHUD::ShowCount(int64_t count) {
  currentCount_ = count;
  multipleText->text = Format("X{0}", count);
}

Routine MultipleHUD::CountUp(int64_t count, std::function<void()> onAnimationComplete) {
  constexpr int kMostSteps = 100;  // the machine waits for them
  constexpr float kStep = 0.3f;
  // Times are divided by animationSpeed: at 2, the move of 0.15 takes 0.075 seconds. The
  // 0.3-second counting steps do not scale.
  auto move = [rate = 1 / animationSpeed](Ref<SceneObject> part, float y, float time, float delay) {
    Tween::LocalMoveY(part, y, rate * time).SetDelay(rate * delay).SetEase(Ease::OutQuint);
  };
  move(multipleObject, objectRest_.y + 20, 0.15f, 0);
  move(multipleTextRoot, textRest_.y + 8, 0.35f, 0.05f);
  co_await Seconds(0.7 / animationSpeed);

  multipleAnimator->SetTrigger("Multiple");
  highlightBg->object->SetActive(true);
  highlightBg->color.a = 1;
  // From 1 to 3 this shows X2 and X3. From 1 to 500 it stops at X101 after 100 steps, and the
  // ShowCount below jumps to X500.
  for (int step = 0; currentCount_ < count && step < kMostSteps; ++step) {
    ShowCount(currentCount_ + 1);
    Play(multipleSFX);
    Tween::KillOf(multipleTextRoot, true);
    // Read after the old tween is ended, because this scale becomes the target of the new one.
    Vec3 scale = multipleTextRoot->LocalScale();
    multipleTextRoot->SetLocalScale({5, 5, 1});
    Tween::Scale(multipleTextRoot, scale, kStep).SetEase(Ease::OutQuint);
    Tween::KillOf(highlightBg);
    highlightBg->color.a = 1;
    Tween::Fade(highlightBg, 0, kStep);
    co_await Seconds(kStep);
  }
  ShowCount(count);
  highlightBg->object->SetActive(false);
  co_await Seconds(kStep);

  move(multipleTextRoot, textRest_.y, 0.3f, 0);
  move(multipleObject, objectRest_.y, 0.35f, 0.05f);
  co_await Seconds(0.7 / animationSpeed);
  if (onAnimationComplete) onAnimationComplete();
}

}  // namespace slots::s1008
