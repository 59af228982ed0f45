#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/toggle.h"
#include "slots/framework/types.h"

namespace slots::s1009 {

class SlotMachine1009;

// The timing of a jump over one number of reels.
struct DolphinJumpSetting {
  RECORD(DolphinJumpSetting)
  std::string name = "Jump";
  float preDelay = 0.2f, postDelay = 0.2f;  // of its animation, in which the dolphin stays in place
  Curve curve = Curve::Linear();
};

// The timings of all jumps. Its children are a panel for trying them out, which is hidden in play.
class DolphinJumpSettings : public Component {
  COMPONENT(DolphinJumpSettings, Component)
 public:
  std::vector<DolphinJumpSetting> values;  // the first for a jump of one reel

  bool testMode = false;
  Ref<SlotMachine1009> slotMachine;
  Ref<Button> resetButton;
  std::vector<Ref<Button>> jumpButtons;   // the first for jumps of one reel
  std::vector<Ref<Button>> jump5Buttons;  // by row
  Ref<Toggle> skipWildToggle;

  DolphinJumpSetting GetValue(int index) const;  // the defaults where it has none

 protected:
  void OnCreated() override;

 private:
  void Reset();
  void JumpAtRandom(int reelsPerJump);
};

}  // namespace slots::s1009
