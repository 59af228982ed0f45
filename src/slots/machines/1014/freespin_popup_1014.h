#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1014 {

// Shows the free spins without the chef's bonus, and then counts the bonus into them. Its animator
// calls OnPopupOpen and StartBonusAnimation.
class FreespinPopup1014 : public FreeSpinPopup {
  COMPONENT(FreespinPopup1014, FreeSpinPopup)
 public:
  Ref<Animator> animator;
  std::string playBonusTrigger = "PlayBonus", skipBonusTrigger = "SkipBonus";
  Ref<Text> bonusText;
  float bonusTextCountingTime = 0.3f, bonusInterval = 2;
  Ref<SoundPlayer> countSFX, bonusSFX;

  void Initialize(int bonusCount, int totalCount, bool enableAutoClose, bool useVibrate,
                  bool muteBgm);
  void OnPopupOpen();
  void StartBonusAnimation() { StartRoutine(BonuseAnimation()); }

 private:
  Routine BonuseAnimation();
  static void ScaleAnimation(Ref<SceneObject> target, float upDuration, float upScale,
                             float downDuration, float downScale);

  int bonusCount_ = 0, totalCount_ = 0;
};

}  // namespace slots::s1014
