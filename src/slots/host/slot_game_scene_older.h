#pragma once
#include "slots/host/slot_game_scene_base.h"

namespace client {

// What the host asks of the scene root of an older machine. SlotGameScene_HD implements it, and is
// linked only with those machines.
class SlotGameScene_Older : public SlotGameScene_Base {
 public:
  Event<bool> onPlayGame;  // a spin begins or has ended

  virtual bool IsPlaying() const = 0;
  virtual int AutoSpinCount() const = 0;  // those still to come
  virtual void SetInGameTouchEnable(bool enable) = 0;
  virtual void SetSound(bool on) = 0;

 protected:
  void HoldMachine(bool hold) override { SetInGameTouchEnable(!hold); }
};

}  // namespace client
