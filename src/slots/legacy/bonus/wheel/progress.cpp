/*
 * Packs a wheel game's state into seven bytes and reads it back.
 */
#include "slots/legacy/bonus/wheel/progress.h"

namespace client::legacy {

FIELDS(WheelProgress)

float WheelProgress::GetRotation() const {
  float angle = 0;
  Serializer::ReadData(angle, data, 0);
  return angle;
}

bool WheelProgress::Fits(int spins) const {
  // The size is tested first, because the reads after it need all the bytes.
  return data.size() >= kSize && std::isfinite(GetRotation()) && GetCount() <= spins;
}

void WheelProgress::Write(float angle, int count, bool isResult, bool isWheelRunning) {
  data.clear();
  Serializer::WriteData(data, angle);
  data.insert(data.end(), {static_cast<uint8_t>(count), isResult, isWheelRunning});
}

}  // namespace client::legacy
