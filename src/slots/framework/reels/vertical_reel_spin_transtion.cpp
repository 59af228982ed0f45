/*
 * Swaps the wind, spin, slowdown, bounce and nudge settings of a reel while the game runs. An info
 * record holds the five parts with a flag for each; Copy takes the flagged parts from a reel and
 * Paste writes them back. The component keeps a full record from its creation, which SetDefault
 * pastes.
 */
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

template <class From, class To>
void CopyEnabled(const VerticalReelSpinTranstionInfo& which, const From& from, To& to) {
  // Each cast picks one base part of the record or reel, so the assignment copies that part whole.
  // The flags are no part of these bases and stay as they are.
  if (which.enableWind) static_cast<ReelWind&>(to) = from;
  if (which.enableSpin) static_cast<ReelSpin&>(to) = from;
  if (which.enableSlowdown) static_cast<ReelSlowdown&>(to) = from;
  if (which.enableBounce) static_cast<ReelBounce&>(to) = from;
  if (which.enableNudge) static_cast<ReelNudge&>(to) = from;
}

}  // namespace

VerticalReelSpinTranstionInfo VerticalReelSpinTranstionInfo::Of(const VerticalReel& reel,
                                                                bool enableAll) {
  VerticalReelSpinTranstionInfo info;
  // The flags must be set before Copy, which reads them. With enableAll false nothing is copied
  // and the parts keep their defaults.
  info.SetEnalbeAll(enableAll);
  info.Copy(reel);
  return info;
}
void VerticalReelSpinTranstionInfo::Copy(const VerticalReel& reel) {
  CopyEnabled(*this, reel, *this);
}
void VerticalReelSpinTranstionInfo::Paste(VerticalReel& reel) const {
  CopyEnabled(*this, *this, reel);
}
void VerticalReelSpinTranstionInfo::SetEnalbeAll(bool on) {
  enableWind = enableSpin = enableSlowdown = enableBounce = enableNudge = on;
}

void VerticalReelSpinTranstion::OnCreated() {
  reel_ = GetComponent<VerticalReel>();
  // Needs a VerticalReel on the same object. All five flags are on, so SetDefault undoes a change
  // to any part.
  originInfo_ = VerticalReelSpinTranstionInfo::Of(*reel_);
}
void VerticalReelSpinTranstion::Set(int index) {
  auto at = static_cast<size_t>(index);
  // Parts that are not enabled keep what an earlier Set gave them: wind from setting 0 stays when
  // setting 1 only changes the spin. An index out of range, also a negative one, changes nothing.
  if (at < settings.size()) settings[at].Paste(*reel_);
}
void VerticalReelSpinTranstion::SetDefault() { originInfo_.Paste(*reel_); }
void VerticalReelSpinTranstion::AddSetting(const VerticalReelSpinTranstionInfo& info) {
  // Equality takes in the flags too, so the same values with another flag count as a new setting.
  if (std::ranges::count(settings, info) == 0) settings.push_back(info);
}

}  // namespace slots
