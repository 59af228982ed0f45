/*
 * Moves decorations sideways by smooth noise while a reel is in motion. The reel's state events
 * start the Wiggle routine at Wind and stop it at Stop or Idle; in between it turns the reel's
 * speed on each frame into an offset from the positions saved at the start.
 */
#include "slots/framework/reels/vertical_reel_wiggle.h"

#include "slots/framework/reels/vertical_reel.h"

namespace slots {

FIELDS(VerticalReelWiggle, targetObjects, amplitude, frequency, diffLimit)

void VerticalReelWiggle::OnStarted() {
  reel_ = GetComponent<VerticalReel>();
  reel_->OnStateStart.Add(this, &VerticalReelWiggle::OnStateStart);
  // Saved once, in the order of targetObjects. Wiggle pairs the two lists by index, so
  // targetObjects must not be reordered or shortened afterwards.
  for (const Ref<SceneObject>& target : targetObjects)
    initialPositions_.push_back(target->LocalPosition());
}

void VerticalReelWiggle::OnStateStart(ReelState state) {
  // A reel that is forced to idle skips its Stop state.
  if (state == ReelState::Stop || state == ReelState::Idle) wiggling_.Stop();
  if (state == ReelState::Wind) wiggling_ = StartRoutine(Wiggle());
}

Routine VerticalReelWiggle::Wiggle() {
  float whole = reel_->symbolSize.y + static_cast<float>(reel_->reelStrip.Length());
  // A random start keeps several reels from shaking alike.
  for (float pivot = RandomFloat(0, whole);; co_await NextFrame()) {
    // std::clamp needs a diffLimit that is not negative.
    float speed = std::clamp(reel_->DeltaSpeed, -diffLimit, diffLimit);
    pivot += speed;
    // One step brings pivot back into range as long as diffLimit is no larger than whole.
    if (pivot > whole) pivot -= whole;
    if (pivot < 0) pivot += whole;
    // The noise is centred on 0 and scaled by the speed: noise 0.75 at speed 0.8 and amplitude 1
    // gives 0.2, and a reel at rest gives 0.
    float way = speed * amplitude * (PerlinNoise(pivot / whole * frequency, 1) - 0.5f);
    for (size_t i = 0; i < initialPositions_.size(); ++i)
      targetObjects[i]->SetLocalPosition(initialPositions_[i] + Vec3(way, 0));
  }
}

float VerticalReelWiggle::PerlinNoise(float x, float y) {
  // Each corner of the lattice has a diagonal slope, from a scrambled number of its place.
  auto slope = [](int column, int row, float dx, float dy) {
    // Unsigned arithmetic lets the products wrap around, also for negative places.
    uint32_t hash =
        static_cast<uint32_t>(column) * 0x9E3779B1u ^ static_cast<uint32_t>(row) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    // The two top bits choose the signs, which makes four possible slopes.
    return (hash >> 30 & 1 ? dx : -dx) + (hash >> 31 ? dy : -dy);
  };
  // Flat at both ends, so neighbouring cells join without a kink; fade(0.5) is 0.5.
  auto fade = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
  // Measured from the floor, so -0.25 lies at 0.75 in column -1.
  float dx = x - std::floor(x), dy = y - std::floor(y);
  float below = std::lerp(slope(column, row, dx, dy), slope(column + 1, row, dx - 1, dy), fade(dx));
  float above = std::lerp(slope(column, row + 1, dx, dy - 1),
                          slope(column + 1, row + 1, dx - 1, dy - 1), fade(dx));
  // The blend lies between -1 and 1; this brings it to 0 to 1, with 0.5 on every corner.
  return 0.5f + std::lerp(below, above, fade(dy)) / 2;
}

}  // namespace slots
