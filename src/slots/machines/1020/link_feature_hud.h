#pragma once
#include "slots/framework/types.h"

namespace slots::s1020 {

// The respins that are left, and what the coins have brought.
class LinkFeatureHUD : public Component {
  COMPONENT(LinkFeatureHUD, Component)
 public:
  Ref<Animator> hudAnimator;
  Ref<Text> countText, winCoinText;
  Ref<SkeletonAnimation> lightSkeleton;
  float lightLoopDelay = 4.6f;
  Ref<Animator> countEffectAnimator;

  void Show();
  void Hide();
  void StartLightLoop();
  void StopLightLoop();
  void ChangeWin();  // from the count to the win, which begins at 0
  void SetCount(int count, bool animate);
  void ShowCountEffect();
  void SetWinCoin(int64_t coins);  // counts up
  Vec3 GetWinCoinPosition() const;
  void ShakeWinCoin();

 private:
  Routine FeaturePanelLightLoop();

  int currentCount_ = -1;
  RoutineHandle lightLoop_;
};

}  // namespace slots::s1020
