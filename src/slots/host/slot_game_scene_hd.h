#pragma once
#include "slots/host/slot_game_scene_base.h"

namespace client {

// Root of the scenes of machines up to 1000. Not built yet: this is what others use of it.
class SlotGameScene_HD : public SlotGameScene_Base {
  COMPONENT(SlotGameScene_HD, SlotGameScene_Base)
 public:
  Event<bool> onPlayGame;  // a spin begins or has ended

  bool IsPlaying() const;
  void SetInGameTouchEnable(bool enable);
  void SetBottomButtonSatate(bool enable);
  int AutoSpinCount() const;  // those still to come
  void StopAutoSpin();
  void SetSound(bool on);
};

}  // namespace client
