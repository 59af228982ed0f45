/*
 * Turns a target like a wheel of fortune and brings it to rest on a chosen segment. The commands
 * only set the state and its parameters, and Loop acts on them: it waits while idle, turns each
 * frame while spinning, and then runs ComeToRest, which leads back to idle, where the stop
 * callback is called. Alongside it, ChangeSpeed moves currentSpeed towards the wanted speed. Stop
 * counts only after Spin, and a new Spin is ignored until the wheel has come to rest.
 */
#include "slots/framework/machine/wheel.h"

namespace slots {

FIELDS(WheelVariation, speed, accelerateTime, accelerateAnimation, decelerateSpinCount,
       decelerateTime, decelerateAnimation)
FIELDS(Wheel::WheelItem, weight)
FIELDS(Wheel, MAX_SPEED, MIN_SPEED, SPEED_RANGE, MIN_DECELERATE_SPIN_COUNT, target, items,
       speedChangeTime, speedChangeAnimation, decelerateTime, decelerateSpinCount,
       decelerateAnimation, direction, debugMode, debugColor, debugDistance)

void Wheel::OnCreated() {
  if (!target) target = object;
  SetupItems();
}

// The first segment's centre is under the pointer while the target is not turned.
void Wheel::SetupItems() {
  float sum = 0;
  for (WheelItem& item : items) sum += item.weight = std::max(item.weight, 1.f);
  // Starting half a segment before -90 puts the first centre at -90. Weights 1, 1 and 2 give
  // sweeps of 90, 90 and 180 degrees and centres at -90, 0 and 135.
  float end = items.empty() ? 0 : -90 - 180 * items[0].weight / sum;
  for (WheelItem& item : items) {
    float sweep = 360 * item.weight / sum;
    item.startAngle = end;
    item.centerAngle = end + sweep / 2;
    item.endAngle = end += sweep;
  }
}

void Wheel::OnEnabled() { loop_ = StartRoutine(Loop()); }
void Wheel::OnDisabled() {
  loop_.Stop();
  speedChange_.Stop();
}

// --- commands

void Wheel::GoTo(int index) {
  if (currentState == State::IdleState && !items.empty()) SetAngle(GetRestAngle(index));
}

void Wheel::Spin(const WheelVariation& variation) {
  // These are stored before the spin starts, because ChangeSpeed reads the time and curve from the
  // members.
  speedChangeTime = variation.accelerateTime;
  speedChangeAnimation = variation.accelerateAnimation;
  decelerateSpinCount = variation.decelerateSpinCount;
  decelerateTime = variation.decelerateTime;
  decelerateAnimation = variation.decelerateAnimation;
  Spin(variation.speed);
}
void Wheel::Spin(float speed) {
  if (currentState == State::EndState) return;
  currentState = State::SpinState;
  // Two speed changes at once would both write currentSpeed.
  speedChange_.Stop();
  speedChange_ = StartRoutine(ChangeSpeed(GetSpeedValue(std::clamp(speed, MIN_SPEED, MAX_SPEED))));
}

void Wheel::Stop(int index, std::function<void()> onStop) {
  // A call in another state is dropped together with its callback.
  if (currentState != State::SpinState) return;
  onStop_ = std::move(onStop);
  stopIndex_ = index;
  currentState = State::EndState;
}

// --- motion

float Wheel::Angle() const { return target->LocalAngles().z; }
void Wheel::SetAngle(float angle) {
  Vec3 angles = target->LocalAngles();
  target->SetLocalAngles({angles.x, angles.y, angle});
}

float Wheel::GetRestAngle(int index) const {
  // The list must not be empty, which both callers check. Centres of -90, 0 and 135 give rest
  // angles of 360, 90 and 225.
  index = std::clamp(index, 0, static_cast<int>(items.size()) - 1);
  float angle = items[index].centerAngle + 360 + 90;
  return angle > 360 ? angle - 360 : angle;
}

Routine Wheel::Loop() {
  currentState = State::IdleState;
  for (;;) {
    switch (currentState) {
      case State::IdleState: co_await Idle(); break;
      case State::SpinState:
        // The direction is read once per spin, so changing it midway takes effect with the next
        // one.
        currentDirectionValue_ = direction == Direction::Left ? 1 : -1;
        for (; currentState == State::SpinState; co_await NextFrame()) Turn();
        break;
      case State::EndState: co_await ComeToRest(); break;
    }
  }
}

Routine Wheel::Idle() {
  speedChange_.Stop();
  currentSpeed = 0;
  // The callback is taken out before it runs, so it is called once and may itself start a new
  // spin. Stopping the old speed change first keeps that new spin's change alive.
  if (auto onStop = std::exchange(onStop_, {})) onStop();
  co_await While([this] { return currentState == State::IdleState; });
}

float Wheel::GetStep() const { return Clock::Delta() * currentSpeed * currentDirectionValue_; }
void Wheel::Turn() { SetAngle(std::fmod(Angle() + GetStep(), 360.f)); }

Routine Wheel::ChangeSpeed(float speed) {
  float from = currentSpeed;
  for (float time = 0; time < speedChangeTime;) {
    time = std::min(time + Clock::Delta(), speedChangeTime);
    currentSpeed = Lerp(from, speed, speedChangeAnimation(time / speedChangeTime));
    co_await NextFrame();
  }
  // With no time to spend the loop is skipped, which also avoids dividing by zero.
  if (speedChangeTime <= 0) currentSpeed = speed;
}

Routine Wheel::ComeToRest() {
  float rest = items.empty() ? 0 : GetRestAngle(stopIndex_);

  // On to the rest angle at the speed it has, so that it slows down from there by whole turns.
  for (;; co_await NextFrame()) {
    // This is the way left in the direction of travel, from 0 up to 360. From 350 to a rest angle
    // of 90 it is 100 turning left and 260 turning right.
    float way = std::fmod((rest - Angle()) * currentDirectionValue_, 360.f);
    if (way < 0) way += 360;
    if (way <= std::abs(GetStep())) break;
    Turn();
  }
  // Whole turns make the end of the curve, at value 1, look the same as the rest angle: 90 plus
  // two turns is 810, which is 90 again.
  float turns = 360.f * std::max(decelerateSpinCount, MIN_DECELERATE_SPIN_COUNT);
  for (float time = 0; time < decelerateTime;) {
    time = std::min(time + Clock::Delta(), decelerateTime);
    SetAngle(rest + decelerateAnimation(time / decelerateTime) * turns * currentDirectionValue_);
    co_await NextFrame();
  }
  // This removes the extra turns from the angle and also places the wheel when decelerateTime is
  // 0.
  SetAngle(rest);
  currentState = State::IdleState;
}

}  // namespace slots
