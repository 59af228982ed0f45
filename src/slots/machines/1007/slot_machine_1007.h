#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1007 {

// An extra reel stands dimmed beside the others. When the answer names a symbol for it, it spins
// after them, before the result.
class SlotMachine1007 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1007, SlotMachine)
 public:
  static constexpr std::string_view STATE_EXREEL_SPIN = "ExReelSpinState";
  static constexpr std::string_view EXREEL_BLANK_SYMBOL_ID = "8";

  SlotMachine1007();

  Ref<VerticalReel> exReel;
  std::string exReelStrip;                            // ids with commas between them
  float exReelStartDelay = 1, exReelStartDelay2 = 1;  // before it lights up, and before it spins
  float exReelStopDelay = 0.8f, exReelResultDelay = 0.5f;
  Ref<SoundPlayer> exReelSpinSound, exReelStopSound;
  Ref<SkeletonAnimation> exReelEffect;
  Ref<SpriteRenderer> exReelDim, exReelLight;
  float exReelDimOffAlpha = 0.8f, exReelLightOffAlpha = 0.3f;
  std::vector<Ref<SoundPlayer>> spinSoundList;  // one for each spin, in turn

  bool HasExtraReel() const;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  void ForceStop() override;
  void Describe(Description& out) override;

 private:
  void SetupExReel();
  void OnExReelStateStart(ReelState state);
  Routine ExReelSpinState();
  void EnableExReel(bool isOn, float duration);
  void ShowExReelEffect();
  void HideExReelEffect();
  void ShowExReelHit();
  void HideExReelHit();

  int currentSpinSoundindex_ = 0;
  bool isExReelOn_ = false;
};

}  // namespace slots::s1007
