/*
 * Drives the link feature's panel through animator triggers. Show starts a light that repeats on a
 * timer, ChangeWin swaps the count for the win and ends that light, and Hide ends it too and
 * forgets the count.
 */
#include "slots/machines/1020/link_feature_hud.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/animation/tween.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/set_number.h"

namespace slots::s1020 {

FIELDS(LinkFeatureHUD, hudAnimator, countText, winCoinText, lightSkeleton, lightLoopDelay,
       countEffectAnimator)

void LinkFeatureHUD::Show() {
  hudAnimator->SetTrigger("Show");
  StartLightLoop();
}
void LinkFeatureHUD::Hide() {
  // No real count is -1, so the first SetCount of the next feature isn't dropped as a repeat.
  currentCount_ = -1;
  hudAnimator->SetTrigger("Hide");
  StopLightLoop();
}

void LinkFeatureHUD::StartLightLoop() {
  // Ends a loop that may still run, so that a repeated call leaves one loop with a fresh wait.
  lightLoop_.Stop();
  lightSkeleton->object->SetActive(true);
  lightLoop_ = StartRoutine(FeaturePanelLightLoop());
}
void LinkFeatureHUD::StopLightLoop() {
  lightLoop_.Stop();
  lightSkeleton->object->SetActive(false);
}
Routine LinkFeatureHUD::FeaturePanelLightLoop() {
  for (;;) {
    co_await Seconds(lightLoopDelay);
    lightSkeleton->SetAnimation(0, "idle", false);
  }
}

// --- the count

void LinkFeatureHUD::SetCount(int count, bool animate) {
  if (count == currentCount_) return;
  currentCount_ = count;
  countText->text = std::to_string(count);
  if (!animate) return;
  // A pop still running from the last change would pull at the same scale as the new one.
  Tween::KillOf(countText->object);
  countText->object->SetLocalScale({2, 2, 1});
  Tween::Scale(countText->object, {1, 1, 1}, 0.3).SetEase(Ease::OutBack);
}
void LinkFeatureHUD::ShowCountEffect() { countEffectAnimator->SetTrigger("On"); }

// --- the win

void LinkFeatureHUD::ChangeWin() {
  SetNumber(winCoinText, 0);
  hudAnimator->SetTrigger("ChangeWin");
  StopLightLoop();
}
void LinkFeatureHUD::SetWinCoin(int64_t coins) { SetNumber(winCoinText, coins, {}, 0.3f); }

Vec3 LinkFeatureHUD::GetWinCoinPosition() const {
  return winCoinText->object->Position() - Vec3(0, 0.02f);
}
void LinkFeatureHUD::ShakeWinCoin() {
  Tween::KillOf(winCoinText->object, true);
  Tween::ShakePosition(winCoinText->object, 0.5, 15, 20);
}

}  // namespace slots::s1020
