/*
 * Animates the mouse and the respin counter beside the reels. Animation names are put together
 * from the current and previous FeatureKind, so ChangeKind has to run at the right point in each
 * transition. One-shot animations are followed by a timed wait and then a looping idle, while the
 * counter works apart from this through animator triggers and delayed sounds.
 */
#include "slots/machines/1024/mouse_spine_control_1024.h"

#include "engine/animation/skeleton.h"
#include "slots/machines/common/coin_link/board.h"
#include "slots/machines/common/common.h"

namespace slots::s1024 {

FIELDS(MouseSpineControl1024, mouseSpineAnimation, mouseRespinAnimator, jumpoutTime, jumpupTime,
       featureChangeTime, featureChangeInterval, scatterTime, piperTime,
       respinCountSoundIntroDelayTime, respinCountSoundDelayTime, respinDownDelayTime,
       mouseBingoEndSound, respinCountSound)

constexpr std::string_view NORMAL_IDLE[] = {"idle", "idle2", "idle3"};
constexpr std::string_view FEATURE_IDLE[] = {"idle1", "idle2"};

// Indexed by the enum's value, so the names have to stay in the order of FeatureKind.
std::string_view LowerName(FeatureKind kind) {
  constexpr std::string_view names[] = {"normal", "free", "link", "wild"};
  return names[static_cast<int>(kind)];
}

void MouseSpineControl1024::OnCreated() {
  mouseSpineAnimation->ClearTracks();
  mouseRespinAnimator->object->SetActive(false);
}

// --- the mouse

void MouseSpineControl1024::Animate(std::string_view name, bool loop) {
  mouseSpineAnimation->SetAnimation(0, name, loop);
}

void MouseSpineControl1024::Initialize(FeatureKind kind) {
  OffBingoLink();
  SetMouseKind(kind);
}

void MouseSpineControl1024::SetMouseKind(FeatureKind kind) {
  ChangeKind(kind);
  RandomPlayIdle();
}

void MouseSpineControl1024::RandomPlayIdle() {
  // The normal mouse uses the bare names; other kinds add their own, as in "idle2_free".
  currentIdleName = currentKind == FeatureKind::Normal
                        ? std::string(*DrawOne(NORMAL_IDLE))
                        : StringUtils::Merge(*DrawOne(FEATURE_IDLE), "_", LowerName(currentKind));
  Animate(currentIdleName, true);
}

void MouseSpineControl1024::FeatureStart(FeatureKind kind) {
  // Comes first, so that prevKind is the look being left: normal to link plays "link", free to
  // link plays "free_link".
  ChangeKind(kind);
  StartRoutine(FeatureChange(prevKind == FeatureKind::Normal
                                 ? std::string(LowerName(kind))
                                 : StringUtils::Merge(LowerName(prevKind), "_", LowerName(kind))));
}

// Takes the name by value, because the routine still needs it after its first wait, when the
// caller's temporary is gone.
Routine MouseSpineControl1024::FeatureChange(std::string name) {
  co_await Seconds(featureChangeInterval);
  Animate(name, false);
  co_await Seconds(featureChangeTime);
  RandomPlayIdle();
}

void MouseSpineControl1024::FeatureEnd(ReelMode mode) {
  StartRoutine(FeatureEndChange(mode));
  Play(mouseBingoEndSound);
}

Routine MouseSpineControl1024::FeatureEndChange(ReelMode mode) {
  // Named after the feature being left, so it has to play before ChangeKind.
  Animate(StringUtils::Merge("jumpout_", LowerName(currentKind)), false);
  co_await Seconds(jumpoutTime);
  // Other modes keep the present kind and skip the jump up, but still wait and return to an idle.
  if (mode == ReelMode::Free || mode == ReelMode::Regular) {
    ChangeKind(mode == ReelMode::Free ? FeatureKind::Free : FeatureKind::Normal);
    Animate(mode == ReelMode::Free ? "jumpup_free" : "jumpup", false);
  }
  co_await Seconds(jumpupTime);
  RandomPlayIdle();
}

Routine MouseSpineControl1024::SetLookingPiper() {
  bool isFree = currentKind == FeatureKind::Free;
  // Does nothing for link and wild. For the other two, the last animation loops until another call
  // replaces it.
  if (!isFree && currentKind != FeatureKind::Normal) co_return;
  Animate(isFree ? "free_piper" : "piper", false);
  co_await Seconds(piperTime);
  Animate(isFree ? "free_piper_idle" : "piper_idle", true);
}

Routine MouseSpineControl1024::SetLookingScatterHit() {
  if (currentKind == FeatureKind::Free) Animate("free_scatter", true);
  if (currentKind == FeatureKind::Normal) Animate("scatter", true);
  // Link and wild keep their present animation for this time, then draw a new idle.
  co_await Seconds(scatterTime);
  RandomPlayIdle();
}

// --- the counter

void MouseSpineControl1024::OnBingoLink() { mouseRespinAnimator->object->SetActive(true); }

void MouseSpineControl1024::OffBingoLink() {
  mouseRespinAnimator->SetTrigger("end");
  // Leaves half a second for the "end" animation before the counter is hidden.
  Sequence::Create(this).AppendInterval(0.5).AppendCallback(
      [counter = mouseRespinAnimator] { counter->object->SetActive(false); });
}

void MouseSpineControl1024::SetBingoLinkRespinCount(int count, int beforeCount) {
  // Clears the previous trigger, so that one not yet consumed can't fire alongside the new one.
  if (!respinTrigger_.empty()) mouseRespinAnimator->ResetTrigger(respinTrigger_);
  if (count != beforeCount) StartRoutine(RespinResetSound(count - beforeCount));
  // A full count has its own trigger, "reset"; a count of 1 gives "respin1".
  respinTrigger_ = count == kLinkRespins ? "reset" : Format("respin{0}", count);
  mouseRespinAnimator->SetTrigger(respinTrigger_);
}

// One sound for each step of the counter.
Routine MouseSpineControl1024::RespinResetSound(int gap) {
  int steps = std::abs(gap);
  // A single step down from 2 to 1 waits respinDownDelayTime, a single step up
  // respinCountSoundDelayTime. Going from 0 to the full count takes the longer intro below.
  if (steps == 1) co_await Seconds(gap < 0 ? respinDownDelayTime : respinCountSoundDelayTime);
  if (steps == kLinkRespins) co_await Seconds(respinCountSoundIntroDelayTime);
  for (; steps > 0; --steps) {
    Play(respinCountSound);
    co_await Seconds(respinCountSoundDelayTime);
  }
}

}  // namespace slots::s1024
