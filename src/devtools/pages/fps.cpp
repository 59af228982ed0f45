/*
 * Turns each frame's real duration into a whole rate, kept in a ring whose mean is reported.
 */
#include "devtools/pages/fps.h"

namespace slots::devtools {

using namespace engine;

void FPS::Start() {
  if (!target_) return;
  Stop();
  sampling_ = target_->StartRoutine(Sample());
}

Routine FPS::Sample() {
  constexpr float kShortestFrame = 1e-6f;  // shorter ones count as no sample
  std::array<int, FRAME_RANGE> buffer{};
  for (size_t index = 0;; index = (index + 1) % buffer.size()) {
    float duration = Clock::RealDelta();
    buffer[index] = duration < kShortestFrame ? 0 : static_cast<int>(1 / duration);
    // Slots not yet filled count as 0, so a first sample of 120 is reported as 2.
    if (onUpdate_) onUpdate_(std::accumulate(buffer.begin(), buffer.end(), 0) / FRAME_RANGE);
    co_await NextFrame();
  }
}

}  // namespace slots::devtools
