/*
 * Declares the display of the safe, with its timings, sounds and open state; its owner works out
 * the totals and passes them in.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1030 {

// The safe, whose counter adds up the values of the bonus symbols.
class BonusHUD1030 : public Component, public Describable {
  COMPONENT(BonusHUD1030, Component)
 public:
  Ref<Animator> bonusHudAnimator;
  Ref<Text> bonusHudText;
  float bonusHudTextScale = 1.5f;
  float bonusHudTextScaleUpDuration = 0.1f, bonusHudTextScaleDownDuration = 0.7f;
  Ease bonusHudTextScaleUpEase = Ease::OutQuint, bonusHudTextScaleDownEase = Ease::Linear;
  Ref<SoundPlayer> sfxOpenSafe, sfxCloseSafe, sfxCountCoin1, sfxCountCoin2;

  bool IsShow = false;

  void Show();
  void Hide();
  void HandleAnimation();
  void PopAnimation();
  // Takes the whole new total, not an amount to add, and the seconds over which to count.
  void SetCoin(int64_t coin, float duration);
  void Describe(Description& out) override;

 private:
  Tween pulse_;
};

}  // namespace slots::s1030
