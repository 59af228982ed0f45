/*
 * Slides a column of symbols along y and recycles those that leave it, through wind, spin,
 * slowdown, bounce and nudge. The symbols are ordered from the lowest to the highest, and each
 * keeps its place only in its object's position, which MoveSymbols reads back, shifts and writes.
 * SwapSymbolsInInvalidArea then takes steps on the strip until the leading symbol is inside the
 * limits again. Spin ends right after such a step, and the slowdown relies on that to work out its
 * distance to the landing.
 */
#include "slots/framework/reels/vertical_reel.h"

#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(OverrideSpinData, appliesTo, spinSpeed, accelerationTime, accelerationAnimationCurve)
FIELDS(VerticalReel, reverse, windRelativeY, windDuration, windAnimationCurve, spinSpeed,
       useAcceleration, accelerationTime, accelerationAnimationCurve, slowdownRelativeY,
       slowdownDuration, slowdownAnimationCurve, swapVisualOnSlowdown, bounceDuration,
       bounceAnimationCurve, swapVisualOnBounce, nudgeInterval, nudgeMovingAtOnce, nudgeDuration,
       nudgeCurve, symbolPosOffset, defaultVisualIndex, reverseOrderZ)

void VerticalReel::OnSlotMachineStart() {
  Base::OnSlotMachineStart();
  // The valid limits lie half a cell beyond the outermost centres. With 5 symbols of height 2 the
  // centres run from -4 to 4 and the limits are -5 and 5.
  validTopPositionY = symbolSize.y * static_cast<float>(AllSymbolsLength()) / 2;
  validBottomPositionY = -validTopPositionY;
  baseTopPositionY = validTopPositionY - symbolSize.y / 2;
  baseBottomPositionY = -baseTopPositionY;
}

void VerticalReel::StartSpin() {
  Base::StartSpin();
  SetStartSpintSymbolVisual();
}

void VerticalReel::ForceSpinToIdle() {
  if (CurrentState != ReelState::Spin) return;
  InterrupState(ReelState::Idle);
  StopSpin(StopIndexOnReelStrip, NudgeCount, 0);
}

// --- settings of a spin

float VerticalReel::GetSpinSpeed() const {
  return overrideSpinData && overrideSpinData->Contains(OverrideSpinData::OverrideType::Speed)
             ? overrideSpinData->spinSpeed
             : spinSpeed;
}
bool VerticalReel::GetUseAcceleration() const {
  // An override can switch acceleration on but not off, and one with a time of 0 counts as absent,
  // here and in GetAccelerationTime.
  return useAcceleration ||
         (overrideSpinData && overrideSpinData->Contains(OverrideSpinData::OverrideType::Accel) &&
          overrideSpinData->accelerationTime != 0);
}
float VerticalReel::GetAccelerationTime() const {
  return overrideSpinData && overrideSpinData->Contains(OverrideSpinData::OverrideType::Accel) &&
                 overrideSpinData->accelerationTime != 0
             ? overrideSpinData->accelerationTime
             : accelerationTime;
}
const Curve& VerticalReel::GetSpinAccelerationCurve() const {
  return overrideSpinData && overrideSpinData->Contains(OverrideSpinData::OverrideType::Curve)
             ? overrideSpinData->accelerationAnimationCurve
             : accelerationAnimationCurve;
}
float VerticalReel::CalculateSpinSpeed(int direction, float speed) const {
  // Only the direction gives the sign: a speed of -15 with direction 1 becomes 15.
  return direction == 1 ? std::abs(speed) : -std::abs(speed);
}

// --- looks

void VerticalReel::SetStartSpintSymbolVisual() {
  if (!StartFlag) return;
  // Without a wind the spin look is due at once; otherwise the symbols stay idle during the pull.
  SetVisualAllSymbols(windDuration == 0 ? SymbolVisualType::Spin : SymbolVisualType::Idle,
                      defaultVisualIndex);
}
void VerticalReel::SetSpinStateStartSymbolVisual() {
  SetVisualAllSymbols(SymbolVisualType::Spin, defaultVisualIndex);
}
void VerticalReel::SetSlowDownStateStartSymbolVisual() {
  SetVisualAllSymbols(SymbolVisualType::Idle, defaultVisualIndex);
}
void VerticalReel::SetSlowDownStateEndSymbolVisual() {
  SetVisualAllMainSymbols(SymbolVisualType::Appear, defaultVisualIndex);
}
void VerticalReel::SetBounceStateEndSymbolVisual() {
  SetVisualAllSymbols(SymbolVisualType::Stop, defaultVisualIndex);
}

// --- places

float VerticalReel::GetSymbolLocalPositionY(int index) const {
  return baseBottomPositionY + symbolSize.y * static_cast<float>(index);
}
void VerticalReel::SetSymbolLocalPosition(Ref<Symbol> symbol, float y) {
  symbol->object->SetLocalPosition(
      {symbolPosOffset.x, y + symbolPosOffset.y, GetLocalPositionZ(y)});
}
// Must undo SetSymbolLocalPosition exactly. Moves build on the value read back here, so an
// override of one needs a matching override of the other, or symbols drift with each frame.
float VerticalReel::CalculatePositionY(Vec3 localPosition) const {
  return localPosition.y - symbolPosOffset.y;
}

Ref<Symbol> VerticalReel::GetFirstSymbol(int direction) const {
  return direction == 1 ? symbols.back() : symbols.front();
}

void VerticalReel::Next() { Next(SymbolVisualType::Idle, defaultVisualIndex); }
void VerticalReel::Prev() { Prev(SymbolVisualType::Idle, defaultVisualIndex); }

void VerticalReel::Next(SymbolVisualType visualType, int visualIndex) {
  Base::Next();
  Ref<Symbol> added = symbols.back(), below = symbols[symbols.size() - 2];
  // Placed by its neighbour and not by the grid, so that the spacing holds in the middle of a
  // motion. This needs at least two symbols.
  SetSymbolLocalPosition(added, CalculatePositionY(below->object->LocalPosition()) + symbolSize.y);
  added->SetVisual(visualType, visualIndex);
}
void VerticalReel::Prev(SymbolVisualType visualType, int visualIndex) {
  Base::Prev();
  Ref<Symbol> added = symbols.front(), above = symbols[1];
  SetSymbolLocalPosition(added, CalculatePositionY(above->object->LocalPosition()) - symbolSize.y);
  added->SetVisual(visualType, visualIndex);
}

bool VerticalReel::SwapSymbolsInInvalidArea(int direction, SymbolVisualType visualType,
                                            int visualIndex) {
  // Repeats because a long frame can cross several cells. With limits of -5 and 5 and a cell
  // height of 2, a lowest symbol at -9.5 on the way down takes three steps, to -7.5, -5.5 and
  // -3.5. A symbol exactly on the limit stays.
  for (bool swapped = false;; swapped = true) {
    float y = CalculatePositionY(GetFirstSymbol(direction)->object->LocalPosition());
    if (direction == 1 ? y <= validTopPositionY : y >= validBottomPositionY) return swapped;
    if (direction == 1)
      Prev(visualType, visualIndex);
    else
      Next(visualType, visualIndex);
  }
}

// --- motion

void VerticalReel::MoveSymbols(float speed, float deltaTime) {
  DeltaSpeed = speed * deltaTime;
  for (const Ref<Symbol>& symbol : symbols)
    SetSymbolLocalPosition(symbol,
                           CalculatePositionY(symbol->object->LocalPosition()) + DeltaSpeed);
}

Routine VerticalReel::MoveReel(float movePos, float duration, Curve curve) {
  return MoveReel(movePos, duration, std::move(curve), SymbolVisualType::Idle);
}

// A duration below 0 moves it at once, one of 0 not at all.
Routine VerticalReel::MoveReel(float movePos, float duration, Curve curve,
                               SymbolVisualType swapVisualType) {
  if (duration == 0) co_return;
  // The tiny duration is used up by the first step, which then covers the whole distance.
  duration = std::max(duration, 0.00001f);
  for (float time = 0; time < duration;) {
    // Each step moves by the curve's increase since the last one. The steps add up to movePos for
    // a curve from 0 to 1, whatever the frame rate, as the time is capped at the duration.
    float before = curve(time / duration);
    time = std::min(time + GetSmoothDeltaTime(), duration);
    MoveSymbols((curve(time / duration) - before) * movePos, 1);
    // The direction comes from the actual step, not from movePos, since a curve may run back for a
    // while.
    SwapSymbolsInInvalidArea(DeltaSpeed < 0 ? -1 : 1, swapVisualType, defaultVisualIndex);
    co_await NextFrame();
  }
}

Routine VerticalReel::OnIdleState() {
  // Back onto the exact grid, which clears any offset or rounding that the last motion left.
  for (size_t i = 0; i < symbols.size(); ++i)
    SetSymbolLocalPosition(symbols[i], GetSymbolLocalPositionY(static_cast<int>(i)));
  co_await Until([this] { return StartFlag; });
  // Read only once the start is asked for, so a change of reverse while idle counts for the next
  // spin.
  currentSpinDirection = reverse ? 1 : -1;
}

Routine VerticalReel::OnWindState() {
  return MoveReel(windRelativeY * static_cast<float>(-currentSpinDirection), windDuration,
                  windAnimationCurve);
}

Routine VerticalReel::OnSpinState() {
  SetSpinStateStartSymbolVisual();
  swapSymbolIntervalForSpinStop = 0;
  for (float rampTime = 0;;) {
    float speed = CalculateSpinSpeed(currentSpinDirection, GetSpinSpeed());
    if (GetUseAcceleration()) {
      rampTime += GetDeltaTime();
      // With a linear curve, a speed of 15 and a time of 0.36, the reel runs at 7.5 after 0.18
      // seconds.
      speed *= GetSpinAccelerationCurve()(rampTime / GetAccelerationTime());
    }
    MoveSymbols(speed, GetSmoothDeltaTime());
    bool stepped =
        SwapSymbolsInInvalidArea(currentSpinDirection, SymbolVisualType::Spin, defaultVisualIndex);
    if (StopFlag && !keepSpinning) {
      if (stepped) co_return;  // a landing always begins right after a step
      // Time spent waiting for the step after the stop was asked for; the slowdown is shortened by
      // it.
      swapSymbolIntervalForSpinStop += GetDeltaTime();
    }
    co_await NextFrame();
  }
}

namespace {
// For moves that decide where the reel lands: they happen even when no time is left for them.
float NotZero(float duration) { return duration == 0 ? -1 : duration; }
}  // namespace

// Puts the strip so far before its stop that the symbols on the reel, and those that are to pass,
// run out before it shows.
Routine VerticalReel::OnSlowdownState() {
  SetSlowDownStateStartSymbolVisual();
  // The nudge comes after the landing, so the reel lands NudgeCount cells off its stop and the
  // nudge brings it there.
  int landing = StopIndexOnReelStrip + NudgeCount;
  int cells = AllSymbolsLength();
  bool upwards = currentSpinDirection == 1;
  reelStrip.Jump(upwards ? landing + cells + PassStripCount : landing - cells - PassStripCount);
  // The trailing symbol must end just outside the far end. With 5 cells, none to pass, a stop at
  // 20 and no nudge, a downward spin jumps to 15 and takes the top symbol to cell -1, which is
  // five steps.
  int target = upwards ? cells + PassStripCount : -1 - PassStripCount;
  Ref<Symbol> last = GetLastSymbol(currentSpinDirection);
  // The last term adds the overshoot: -0.3 on the way down moves the reel 0.3 further down, and
  // the bounce takes it back up.
  float distance = GetSymbolLocalPositionY(target) -
                   CalculatePositionY(last->object->LocalPosition()) +
                   slowdownRelativeY * static_cast<float>(-currentSpinDirection);
  float duration = slowdownDuration - OverTime - swapSymbolIntervalForSpinStop;
  co_await MoveReel(distance, NotZero(duration), slowdownAnimationCurve, swapVisualOnSlowdown);
  // Only now, as both the jump and the target above count these cells.
  ClearPassStripCount();
  SetSlowDownStateEndSymbolVisual();
}

Routine VerticalReel::OnBounceState() {
  co_await MoveReel(slowdownRelativeY * static_cast<float>(currentSpinDirection), bounceDuration,
                    bounceAnimationCurve, swapVisualOnBounce);
  SetBounceStateEndSymbolVisual();
}

Routine VerticalReel::OnNudgeState() {
  int steps = std::abs(NudgeCount);
  // Upward steps go back on the strip: with a stop at 20 and a NudgeCount of 2 the reel lands at
  // 22 and moves up two cells.
  float distance = NudgeCount < 0 ? -symbolSize.y : symbolSize.y;
  if (nudgeMovingAtOnce && steps > 0) {
    // Three cells of height 2 become one move of 6, with a single interval and duration.
    distance *= static_cast<float>(steps);
    steps = 1;
  }
  for (; steps > 0; --steps) {
    if (nudgeInterval > 0) co_await Seconds(nudgeInterval);
    co_await MoveReel(distance, NotZero(nudgeDuration), nudgeCurve);
  }
}

Routine VerticalReel::OnStopState() { co_await NextFrame(); }

}  // namespace slots
