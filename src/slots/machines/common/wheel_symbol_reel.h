#pragma once
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

// A reel that can lie inside a wheel symbol. Such a reel is made long after the machine has
// started, so the symbol lays it out with these two calls.
class WheelSymbolReel : public VerticalReel {
  COMPONENT(WheelSymbolReel, VerticalReel)
 public:
  void SetPosition();
  void OnInitializeSymbolPosition();

  Routine KeepStepping(float stepTime, Curve curve);  // one symbol after the other, until stopped
  Routine SpinTo(std::string id, float duration);     // ends when the reel begins to stop
};

}  // namespace slots
