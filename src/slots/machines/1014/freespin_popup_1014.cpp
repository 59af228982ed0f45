/*
 * Opens a free-spin popup on the count without the bonus and then adds the bonus in view.
 * Initialize stores both counts, which OnPopupOpen needs to choose the trigger and BonuseAnimation
 * needs for its final number.
 */
#include "slots/machines/1014/freespin_popup_1014.h"

#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1014 {

FIELDS(FreespinPopup1014, animator, playBonusTrigger, skipBonusTrigger, bonusText,
       bonusTextCountingTime, bonusInterval, countSFX, bonusSFX)
METHODS(FreespinPopup1014, OnPopupOpen, StartBonusAnimation)

void FreespinPopup1014::Initialize(int bonusCount, int totalCount, bool enableAutoClose,
                                   bool useVibrate, bool muteBgm) {
  bonusCount_ = bonusCount;
  totalCount_ = totalCount;
  // totalCount includes the bonus: 13 with a bonus of 3 opens at 10 and later counts up to 13.
  FreeSpinPopup::Initialize(totalCount - bonusCount, enableAutoClose, useVibrate, muteBgm);
  SetNumber(freeSpinCountText, totalCount - bonusCount, {.useComma = false}, 0);
  SetNumber(bonusText, bonusCount, {.useComma = false}, 0);
}

void FreespinPopup1014::OnPopupOpen() {
  // A bonus of zero or less takes the skip trigger.
  animator->SetTrigger(bonusCount_ < 1 ? skipBonusTrigger : playBonusTrigger);
}

Routine FreespinPopup1014::BonuseAnimation() {
  Play(bonusSFX);
  // The count down to 0 is not awaited; bonusInterval alone sets when the total starts to rise.
  SetNumber(bonusText, 0, {.useComma = false}, bonusTextCountingTime);
  ScaleAnimation(bonusText->object, 0.2f, 2.5f, 0.3f, 1);
  co_await Seconds(bonusInterval);
  Play(countSFX);
  SetNumber(freeSpinCountText, totalCount_, {.useComma = false}, 0.3f);
  ScaleAnimation(freeSpinCountText->object, 0.08f, 1.5f, 0.3f, 1);
}

void FreespinPopup1014::ScaleAnimation(Ref<SceneObject> target, float upDuration, float upScale,
                                       float downDuration, float downScale) {
  Sequence::Create(target)
      .Append(Tween::Scale(target, {upScale, upScale, 0}, upDuration).SetEase(Ease::Linear))
      .Append(Tween::Scale(target, {downScale, downScale, 0}, downDuration).SetEase(Ease::OutBack));
}

}  // namespace slots::s1014
