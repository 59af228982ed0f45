/*
 * Shows a golden clock with animators, a hand, digits and a gauge. The time's events drive it:
 * each new second redraws the digits, and each change drains the gauge, though only after
 * FillGauge has filled it and subscribed. UpdateMode chooses the gauge and starts it anew. While
 * ManualMove is set, the regular updates leave hand and gauge alone, and SweepHand clears it at
 * its end.
 */
#include "slots/machines/1010/golden_clock.h"

#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1010 {

FIELDS(GoldenClock1010, time, clockAnim, coverAnim, gaugeAnim, minuteHand, timeText, gaugeGolden,
       gaugeSuperGolden, coverResumeSFX, gaugeSFX, tickingTimeSFX, scatterTimeAddSFX, flashTemplate,
       flashParent, scatterEffectDuration, scatterEffectMinuteDelay, scatterEffectMinuteDuration)

void GoldenClock1010::OnCreated() {
  effectPool_ = GameObjectPool<SceneObject>(flashTemplate, flashParent, 5);
  gaugeGolden->fillAmount = gaugeSuperGolden->fillAmount = 0;
  time->OnSecondTick.Add(this, &GoldenClock1010::DisplayTime);
}

void GoldenClock1010::DisplayTime(Ref<GoldenTime1010>) {
  if (timeText) timeText->text = GoldenTime1010::ConveretDigitalTime(time->currentSecond);
}

void GoldenClock1010::UpdateMinuteHand(float angle) {
  if (!ManualMove) minuteHand->SetAngles({0, 0, angle});
}

void GoldenClock1010::UpdateMode(GoldenMode mode) {
  // None changes nothing, so the clock keeps the mode it had.
  if (mode == GoldenMode::None) return;
  mode_ = mode;
  clockAnim->SetInteger(PARAM_MODE, static_cast<int>(mode));
  gaugeAnim->SetInteger(PARAM_MODE, static_cast<int>(mode));
  coverAnim->SetBool(BOOL_ISGOLDEN, mode != GoldenMode::Normal);
  if (mode == GoldenMode::Normal) return StopGaugeProgress();
  StartGaugeProgress(mode == GoldenMode::Super ? gaugeSuperGolden : gaugeGolden);
  if (!isPause_) Play(gaugeSFX);
}

void GoldenClock1010::Describe(Description& out) {
  out.HideChildren();
  out.Line("Clock " + GoldenTime1010::ConveretDigitalTime(time->currentSecond));
  if (mode_ == GoldenMode::Golden) out.Add("golden time");
  if (mode_ == GoldenMode::Super) out.Add("super golden time");
  if (isPause_) out.Add("paused");
}

// --- pauses

void GoldenClock1010::SetPause(bool isPause) {
  isPause_ = isPause;
  for (Ref<Animator> part : {clockAnim, gaugeAnim, coverAnim})
    part->SetBool(BOOL_ISACTIVE, !isPause);
}

void GoldenClock1010::Pause() {
  if (isPause_) return;
  SetPause(true);
  if (coverResumeSFX) coverResumeSFX->PlayWithPitch(1);
}

void GoldenClock1010::Resume() {
  if (!isPause_) return;
  SetPause(false);
  Play(coverResumeSFX);
}

// Leaves isPause_ and the cover as they are, so a later Resume still does its full work.
void GoldenClock1010::StartAtFreeSpin() {
  clockAnim->SetBool(BOOL_ISACTIVE, true);
  gaugeAnim->SetBool(BOOL_ISACTIVE, true);
}

// --- the gauge

void GoldenClock1010::StartGaugeProgress(Ref<Image> gauge) {
  // Stopping first empties the old gauge and drops its subscription, so that DisplayGauge is never
  // subscribed twice.
  StopGaugeProgress();
  if (gauge) gaugeRoutine_ = StartRoutine(FillGauge(gauge));
}

// Fills it within a second, to where the time will be then.
Routine GoldenClock1010::FillGauge(Ref<Image> gauge) {
  currentGauge_ = gauge;
  gauge->fillAmount = 0;
  // The target is read a second ahead, because the time runs on during the fill. At 2,700,000 ms
  // the progress is taken at 2,701,000, about 0.502, so the gauge fills to about 0.498.
  // DisplayGauge is added only afterwards, as it would write over the tween.
  Tween::Fill(gauge, 1 - time->GetModeTimeInfo(1000).GetProgress(), 1).SetEase(Ease::InOutQuad);
  co_await Seconds(1);
  time->OnChange.Add(this, &GoldenClock1010::DisplayGauge);
}

void GoldenClock1010::StopGaugeProgress() {
  time->OnChange.Remove(this, &GoldenClock1010::DisplayGauge);
  // Without this the next period, which begins near 0, would be held back by the progress of the
  // last one.
  lastProgress_ = 0;
  gaugeRoutine_.Stop();
  if (Ref<Image> gauge = std::exchange(currentGauge_, {})) {
    Tween::KillOf(gauge);
    gauge->fillAmount = 0;
  }
  Stop(tickingTimeSFX);
  isTickingBomb_ = false;
}

void GoldenClock1010::DisplayGauge(Ref<GoldenTime1010>) {
  ModeTimeInfo period = time->GetModeTimeInfo();
  // Progress may not fall within a period, so a time that is set back doesn't refill the gauge.
  // This also skips the 0 that is reported outside the golden periods once some progress has been
  // shown.
  if (!currentGauge_ || ManualMove || period.GetProgress() < lastProgress_) return;
  lastProgress_ = period.GetProgress();
  currentGauge_->fillAmount = 1 - lastProgress_;
  if (isTickingBomb_ || isPause_ || period.GetRemainTime() > TICKING_TIME_BOMB) return;
  Play(tickingTimeSFX);
  isTickingBomb_ = true;
}

// --- a minute is added

void GoldenClock1010::ManualMoveStart() {
  // Each call gets a flash of its own, but no sweep starts while sweep_ still holds one, since two
  // would pull the hand to different angles.
  StartRoutine(Flash());
  if (!sweep_) sweep_ = StartRoutine(SweepHand());
}

Routine GoldenClock1010::Flash() {
  Ref<SceneObject> flash = effectPool_.Get();
  co_await Seconds(scatterEffectDuration);
  effectPool_.Return(flash);
}

Routine GoldenClock1010::SweepHand() {
  co_await Seconds(scatterEffectMinuteDelay);
  clockAnim->SetTrigger(PARAM_MOVE);
  Play(scatterTimeAddSFX);

  // Angles fall as time passes. From 10 to 350 the end becomes -10, so the hand turns 20 degrees
  // on through zero and not 340 back.
  float startAngle = minuteHand->Angles().z, endAngle = time->GetClockAngle();
  if (startAngle <= 0) startAngle += 360;
  if (endAngle > startAngle) endAngle -= 360;  // always clockwise
  float startProgress = currentGauge_ ? 1 - currentGauge_->fillAmount : 0;
  float endProgress = time->GetModeTimeInfo().GetProgress();
  // Less progress than the gauge shows means that the time has left the period, so the gauge
  // drains fully. A gauge at 0.3 starts at 0.7 and goes to 1.
  if (endProgress < startProgress) endProgress = 1;
  auto show = [&](float part) {
    minuteHand->SetAngles({0, 0, Lerp(startAngle, endAngle, part)});
    if (currentGauge_) currentGauge_->fillAmount = 1 - Lerp(startProgress, endProgress, part);
  };
  for (float passed = 0; passed < scatterEffectMinuteDuration; passed += Clock::SmoothDelta()) {
    show(passed / scatterEffectMinuteDuration);
    co_await NextFrame();
  }
  // The loop ends before the part reaches 1, so the final position is set here.
  show(1);
  ManualMove = false;
}

}  // namespace slots::s1010
