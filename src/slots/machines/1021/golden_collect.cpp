/*
 * Counts collected buffaloes in two stages, circles and then panels, and drives an animator for
 * each. Collecting_Open adds one and raises isCollected_ when a panel opens; the caller then shows
 * the feature and calls SetIsCollected, which also moves the panel on. RestoreCollect sets both
 * counts from a total instead.
 */
#include "slots/machines/1021/golden_collect.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1021 {

FIELDS(GoldenCollect1021, pannelAnimator, circleAnimator, circleOnTime, pannelOnTime, holeFadeTime,
       holeCanvasGroup, circleHole, free_gauge_sound, free_gauge_buffalo_sound)

void GoldenCollect1021::Initialize() {
  isCollected_ = false;
  circleCount_ = pannelCount_ = 0;
  pannelAnimator->Rebind();
  circleAnimator->Rebind();
  holeCanvasGroup->alpha = 1;
}

Vec3 GoldenCollect1021::GetCircleTargetPos() const {
  // The number of filled circles is also the index of the next one, so this must be read before
  // Collecting_Open raises it.
  Vec3 hole = circleHole.at(circleCount_)->Position();
  return {hole.x, hole.y, -10};
}

Routine GoldenCollect1021::Collecting_Open() {
  circleAnimator->SetInteger(CIRCLE_TRIGGER, ++circleCount_);
  co_await Seconds(circleOnTime);
  if (circleCount_ < MAX_COUNT) co_return;

  circleAnimator->SetInteger(CIRCLE_TRIGGER, circleCount_ = 0);
  // With all panels open the circles still empty after the fourth, but isCollected_ stays as it
  // was.
  if (pannelCount_ == MAX_COUNT) co_return;  // there is no further panel
  pannelAnimator->SetInteger(PANNEL_TRIGGER_OPEN, ++pannelCount_);
  isCollected_ = true;
  Play(free_gauge_sound);
  co_await Seconds(pannelOnTime / 2);
  Play(free_gauge_buffalo_sound);
  co_await Seconds(pannelOnTime / 2);
}

void GoldenCollect1021::SetIsCollected(bool isCollected) {
  Collecting_Change();
  isCollected_ = isCollected;
}

void GoldenCollect1021::Collecting_Change() {
  if (pannelCount_ >= MAX_COUNT) Tween::Fade(holeCanvasGroup, 0, holeFadeTime);
  pannelAnimator->SetInteger(PANNEL_TRIGGER_CHANGE, pannelCount_);
}

void GoldenCollect1021::RestoreCollect(int collectCount) {
  collectCount = std::max(collectCount, 0);
  // A total of 6 gives 2 circles and 1 panel; from 16 on the panels stay at 4.
  circleCount_ = collectCount % MAX_COUNT;
  pannelCount_ = std::min(collectCount / MAX_COUNT, MAX_COUNT);
  circleAnimator->SetTrigger(Format("{0}{1}", CIRCLE_TRIGGER, circleCount_));
  pannelAnimator->SetTrigger(Format("{0}{1}", PANNEL_TRIGGER_OPEN, pannelCount_));
}

void GoldenCollect1021::Describe(Description& out) {
  out.Line(Format("Golden buffaloes: {0} of {2}, panels: {1} of {2}", circleCount_, pannelCount_,
                  MAX_COUNT));
}

}  // namespace slots::s1021
