#pragma once
#include "slots/legacy/hub/common.h"

namespace client::legacy {

// What a wheel game saves: the wheel's angle as a float, then a byte each for the spins left, for
// whether the result is reached, and for whether the wheel is running.
class WheelProgress : public Component {
  COMPONENT(WheelProgress, Component)
 public:
  static constexpr size_t kCount = 4, kResult = 5, kRunning = 6, kSize = 7;

  Bytes data = Bytes(kSize);

  float GetRotation() const;
  int GetCount() const { return data.at(kCount); }
  bool GetIsResult() const { return data.at(kResult) != 0; }
  bool GetIsWheelRunning() const { return data.at(kRunning) != 0; }
  bool Fits(int spins) const;  // it can be the progress of a game of so many spins

 protected:
  void Write(float angle, int count, bool isResult, bool isWheelRunning);
};

}  // namespace client::legacy
