/*
 * Declares a machine that adds respins, reel looks and cabinet animations to the common slot
 * machine. The public references are the scene parts that the state overrides switch and animate,
 * and the private helpers are shared between those states.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1006 {

// Three reels. In a respin the middle one is held and only the outer ones spin.
class SlotMachine1006 : public SlotMachine {
  COMPONENT(SlotMachine1006, SlotMachine)
 public:
  enum class ReelVisual { Normal, Highlight, Scatter };

  // Compared with the centre symbol's id when that reel stops, to decide whether respinAppearedSFX
  // plays.
  std::string respinSymbolID = "7";
  Ref<ReelEffect> reelEffect;
  Ref<SceneObject> normalReel, highlightReel, scatterReel;  // one of them shows
  // Active from the start of a respin until its SpinEndState.
  Ref<SceneObject> respinReel;
  Ref<SceneObject> blankHit;  // plays when scatters hit
  Ref<Animator> reelDotAnimator;
  Ref<SkeletonGraphic> jackpotFrame;
  Ref<SkeletonAnimation> frameAnimationLeft, frameAnimationRight;
  // Seconds from one start of the side animations to the next, not a pause after they finish.
  float frameAnimationDelay = 4.6f;
  Ref<SoundPlayer> respinAppearedSFX, respinStartSFX;
  Ref<Renderer> lineLED;
  float lineLedRegularSpeed = 5, lineLedFreeSpeed = 20;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  using Base::HitJackpot;
  Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                     bool hitSymbols) override;
  Routine ScatterState() override;
  void OnReelModeChanged(ReelMode mode) override;

 protected:
  void OnCreated() override;

 private:
  // Looks the symbol up at each call, so callers get the one that is in the centre at that moment.
  Ref<Symbol> CentreSymbol() const;
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void SetReelVisual(ReelVisual reelVisual);
  void SetRespinMode(bool isOn);
  void PlayRespinReelEffect() { respinReel->SetActive(true); }
  void StopRespinReelEffect() { respinReel->SetActive(false); }
  void PlayIdleJackpotFrameAnimation();
  void PlayWinJackpotFrameAnimation();
  Routine AnimateSideFrames();
  Routine ShowBlankHit();
};

}  // namespace slots::s1006
