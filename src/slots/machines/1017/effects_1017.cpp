/*
 * Plays two timed effects, the hit that ends a bonus icon's flight and the fall of a wild, and
 * fills one extra text of a popup. Both effects start hidden and hide themselves again when done,
 * so the same object can be played many times.
 */
#include "slots/machines/1017/effects_1017.h"

#include "engine/animation/skeleton.h"
#include "engine/animation/tween.h"
#include "engine/ui/text.h"

namespace slots::s1017 {

FIELDS(BonusIcon1017, curveMovement, skeletonAnimation, effectTime)
FIELDS(WildEffect1017, wildEffect, wildAppear, wildEffectDelayTime, wildEffectMoveTime,
       appearStartPos, appearEndPos, particlePos)
FIELDS(FreeSpinPopup1017, freeSpinCountAddText)

Routine BonusIcon1017::StartEffect() {
  skeletonAnimation->object->SetActive(true);
  skeletonAnimation->SetAnimation(0, "hit", false);
  co_await Seconds(effectTime);
  EndEffect();
}

void BonusIcon1017::EndEffect() { skeletonAnimation->object->SetActive(false); }

void WildEffect1017::Init() {
  wildEffect->SetActive(false);
  wildAppear->SetActive(false);
  // Undoes the last fall: PlayEffect changes only the height and starts from wherever wildAppear
  // stands.
  wildAppear->SetPosition(appearStartPos->Position());
}

void WildEffect1017::Play(Vec3 position, OnReturnObject onLanded) {
  object->SetPosition(position);
  wildEffect->SetActive(true);
  wildAppear->SetActive(true);
  StartRoutine(PlayEffect(std::move(onLanded)));
}

Routine WildEffect1017::PlayEffect(OnReturnObject onLanded) {
  co_await Seconds(wildEffectDelayTime);
  co_await Tween::MoveY(wildAppear, appearEndPos->Position().y, wildEffectMoveTime)
      .SetEase(Ease::InCirc);
  // The callback comes before Init, so both parts are still switched on when the receiver is
  // handed the effect.
  onLanded(this, particlePos);
  Init();
}

void FreeSpinPopup1017::Initialize(int count, bool enableAutoClose, bool useVibrate, bool muteBgm) {
  Base::Initialize(count, enableAutoClose, useVibrate, muteBgm);
  freeSpinCountAddText->text = std::to_string(count);
}

}  // namespace slots::s1017
