#pragma once
#include "slots/legacy/components/display/win_effects.h"

namespace client::legacy {

// The variant of the newer machines, on their main animator.
class SlotMachineFreeRetrigger : public ScatterEffectCommon {
  COMPONENT(SlotMachineFreeRetrigger, ScatterEffectCommon)
 public:
  Ref<CasinoString> freeCountText, freeScoreText;
  float ScatterDelay = 0;  // the time that the count of free games takes to rise

  void SetInfo() override;
  void ShowRetrigger() override;
  void HideRetrigger();

 protected:
  float CountSeconds() const override { return ScatterDelay; }
};

}  // namespace client::legacy
