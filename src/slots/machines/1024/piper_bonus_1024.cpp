/*
 * Runs a one-reel bonus whose outcome is known before the player pulls. OnStart sets up the round
 * and lets the player or a countdown press the button; the pull spins the reel to the prepared
 * stop, and the reel's stop event starts OnResult. That routine shows the feature, changes the
 * mouse and finally sets isEnded_, which OnStart waits for, so awaiting OnStart covers the whole
 * round.
 */
#include "slots/machines/1024/piper_bonus_1024.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/common/coin_link/board.h"
#include "slots/machines/common/common.h"

namespace slots::s1024 {

FIELDS(PiperBonus1024, reelGroup, wheelSymbolAnimation, caverMultiply, wheelParticle,
       caverMultiplyTime, animationTimeIn, animationTimeStart, animationTimeWheelResultStart,
       animationTimeWheelSymbol, animationTimeWheelOut, autoStartTime, autoStartDelayTime,
       pullButton, autoCount, autoCountText, mouseSpine, fountainUpSound, fountainPullSound,
       fountainWinSound, fountainDownSound)
METHODS(PiperBonus1024, OnClickBtn_Pull)

void PiperBonus1024::OnCreated() {
  pullButton->interactable = false;
  autoCount->SetActive(false);
  autoCountText->text = ToText(autoStartTime);
  caverMultiply->color.a = 0;
  wheelParticle->Stop();
}

void PiperBonus1024::Initialize(FeatureKind kind) {
  Tween::Fade(caverMultiply, 1, caverMultiplyTime);
  wheelSymbolAnimation->ClearTracks();
  pullButton->interactable = false;
  currentKind_ = kind;
  isEnded_ = false;
  FeedBoard(*reelGroup);
  ReelStrip& strip = reelGroup->GetReel(0)->reelStrip;
  // The stop is looked up now, by the name of the kind on the strip, and used in OnPlay. There is
  // one entry because one reel spins.
  reelStopInfoList_ = {{.stopIndexOnReelStrip =
                            ReelStripHelper().FindStopIndexOnReelStrip(strip, {EnumName(kind)})}};
  // Added for each round and removed at the end of OnResult; a handler left behind would start
  // OnResult twice in the next round.
  reelGroup->OnStateEnd.Add(this, [this](int, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Stop) StartRoutine(OnResult());
  });
}

Routine PiperBonus1024::OnStart(FeatureKind kind, bool isAutoSpin) {
  co_await NextFrame();
  Initialize(kind);
  Play(fountainUpSound);
  if (isAutoSpin) countdown_ = StartRoutine(AutoClickButton());
  wheelParticle->Play();
  co_await Seconds(animationTimeIn);
  pullButton->interactable = true;
  reelGroup->enableFastSpin = true;
  co_await Until([this] { return isEnded_; });
}

Routine PiperBonus1024::AutoClickButton() {
  co_await Seconds(autoStartDelayTime);
  // The button becomes active after animationTimeIn, so autoStartDelayTime has to be longer than
  // that for the countdown to begin.
  if (!pullButton->interactable) co_return;
  autoCount->SetActive(true);
  // OnCreated has already put the full time in the text. With 5 seconds the loop shows 4, 3, 2, 1
  // and 0 for a second each and pulls after the fifth.
  for (int left = static_cast<int>(autoStartTime) - 1; left >= 0; --left) {
    autoCountText->text = std::to_string(left);
    co_await Seconds(1);
  }
  // Let go of first, because OnClickBtn_Pull stops countdown_, which would be this very routine.
  countdown_ = {};
  OnClickBtn_Pull();
}

void PiperBonus1024::OnClickBtn_Pull() {
  // Reads and clears the flag in one step, so a second click or a late countdown can't start
  // another spin.
  if (!std::exchange(pullButton->interactable, false)) return;
  LogDebug("Pull");
  countdown_.Stop();
  autoCount->SetActive(false);
  Play(fountainPullSound);
  wheelParticle->Stop();
  StartRoutine(OnPlay());
}

Routine PiperBonus1024::OnPlay() {
  GetComponent<Animator>()->SetTrigger(WHEEL_STATE_PULL);
  co_await Seconds(animationTimeStart);
  reelGroup->StartSpin();
  // Gives the spin a frame to start before it is told where to stop.
  co_await NextFrame();
  reelGroup->StopSpin(reelStopInfoList_);
}

void PiperBonus1024::StopSpin() { reelGroup->ignoreInterval = true; }

Routine PiperBonus1024::OnResult() {
  LogDebug("OnResult");
  co_await Seconds(animationTimeWheelResultStart);
  Play(fountainWinSound);
  wheelSymbolAnimation->SetAnimation(0, GetAnimationStateByCurrentKind(), false);
  mouseSpine->FeatureStart(currentKind_);
  co_await Seconds(animationTimeWheelSymbol);
  GetComponent<Animator>()->SetTrigger(WHEEL_STATE_OUT);
  Play(fountainDownSound);
  Tween::Fade(caverMultiply, 0, caverMultiplyTime);
  co_await Seconds(animationTimeWheelOut);
  reelGroup->OnStateEnd.RemoveAllOf(this);
  // Comes last, as it releases OnStart and with it the caller.
  isEnded_ = true;
}

std::string_view PiperBonus1024::GetAnimationStateByCurrentKind() const {
  return currentKind_ == FeatureKind::Normal ? "" : LowerName(currentKind_);
}

}  // namespace slots::s1024
