#include "slots/framework/reels/vertical_reel_spin_transtion.h"

namespace slots {

FIELDS(VerticalReelSpinTranstionInfo, enableWind, windRelativeY, windDuration, windAnimationCurve,
       enableSpin, spinSpeed, useAcceleration, accelerationTime, accelerationAnimationCurve,
       enableSlowdown, slowdownRelativeY, slowdownDuration, slowdownAnimationCurve,
       swapVisualOnSlowdown, enableBounce, bounceDuration, bounceAnimationCurve, swapVisualOnBounce,
       enableNudge, nudgeInterval, nudgeMovingAtOnce, nudgeDuration, nudgeCurve)
FIELDS(VerticalReelSpinTranstion, settings)
METHODS(VerticalReelSpinTranstion, Set, SetDefault)

namespace {

// Visits each enabled setting of the record together with the same setting of the reel.
template <class Info, class Reel, class F>
void ForEachSetting(Info& info, Reel& reel, F&& assign) {
  if (info.enableWind) {
    assign(info.windRelativeY, reel.windRelativeY);
    assign(info.windDuration, reel.windDuration);
    assign(info.windAnimationCurve, reel.windAnimationCurve);
  }
  if (info.enableSpin) {
    assign(info.spinSpeed, reel.spinSpeed);
    assign(info.useAcceleration, reel.useAcceleration);
    assign(info.accelerationTime, reel.accelerationTime);
    assign(info.accelerationAnimationCurve, reel.accelerationAnimationCurve);
  }
  if (info.enableSlowdown) {
    assign(info.slowdownRelativeY, reel.slowdownRelativeY);
    assign(info.slowdownDuration, reel.slowdownDuration);
    assign(info.slowdownAnimationCurve, reel.slowdownAnimationCurve);
    assign(info.swapVisualOnSlowdown, reel.swapVisualOnSlowdown);
  }
  if (info.enableBounce) {
    assign(info.bounceDuration, reel.bounceDuration);
    assign(info.bounceAnimationCurve, reel.bounceAnimationCurve);
    assign(info.swapVisualOnBounce, reel.swapVisualOnBounce);
  }
  if (info.enableNudge) {
    assign(info.nudgeInterval, reel.nudgeInterval);
    assign(info.nudgeMovingAtOnce, reel.nudgeMovingAtOnce);
    assign(info.nudgeDuration, reel.nudgeDuration);
    assign(info.nudgeCurve, reel.nudgeCurve);
  }
}

}  // namespace

VerticalReelSpinTranstionInfo VerticalReelSpinTranstionInfo::Of(const VerticalReel& reel,
                                                                bool enableAll) {
  VerticalReelSpinTranstionInfo info;
  info.SetEnalbeAll(enableAll);
  info.Copy(reel);
  return info;
}
void VerticalReelSpinTranstionInfo::Copy(const VerticalReel& reel) {
  ForEachSetting(*this, reel, [](auto& own, const auto& of) { own = of; });
}
void VerticalReelSpinTranstionInfo::Paste(VerticalReel& reel) const {
  ForEachSetting(*this, reel, [](const auto& own, auto& of) { of = own; });
}
void VerticalReelSpinTranstionInfo::SetEnalbeAll(bool on) {
  enableWind = enableSpin = enableSlowdown = enableBounce = enableNudge = on;
}

void VerticalReelSpinTranstion::OnCreated() {
  reel_ = GetComponent<VerticalReel>();
  originInfo_ = VerticalReelSpinTranstionInfo::Of(*reel_);
}
void VerticalReelSpinTranstion::Set(int index) {
  auto at = static_cast<size_t>(index);
  if (at < settings.size()) settings[at].Paste(*reel_);
}
void VerticalReelSpinTranstion::SetDefault() { originInfo_.Paste(*reel_); }
void VerticalReelSpinTranstion::AddSetting(const VerticalReelSpinTranstionInfo& info) {
  if (std::ranges::count(settings, info) == 0) settings.push_back(info);
}

}  // namespace slots
