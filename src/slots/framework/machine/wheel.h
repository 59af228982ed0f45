#pragma once
#include "engine/animation/curve.h"
#include "engine/core/asset.h"
#include "slots/framework/types.h"

namespace slots {

// Speeds and times for a spin of a wheel.
class WheelVariation : public Asset {
  ASSET(WheelVariation, Asset)
 public:
  float speed = 0.5f;
  float accelerateTime = 1.5f;
  Curve accelerateAnimation = Curve::Linear();
  int decelerateSpinCount = 2;
  float decelerateTime = 2;
  Curve decelerateAnimation = Curve::EaseInOut();
};

// A prize wheel: turns until it is told which segment wins, and comes to rest on that.
class Wheel : public Component {
  COMPONENT(Wheel, Component)
 public:
  enum class Direction { Left, Right };
  enum class State { IdleState, SpinState, EndState };
  struct WheelItem {
    RECORD(WheelItem)
    float weight = 1;                                     // its size beside the others'
    float startAngle = 0, endAngle = 0, centerAngle = 0;  // computed
  };

  float MAX_SPEED = 1, MIN_SPEED = 0.01f;
  float SPEED_RANGE = 800;  // degrees a second at speed 1
  int MIN_DECELERATE_SPIN_COUNT = 1;
  Ref<SceneObject> target;  // what turns; none: its own object
  std::vector<WheelItem> items;
  float speedChangeTime = 1.5f;
  Curve speedChangeAnimation = Curve::Linear();
  float decelerateTime = 2;
  int decelerateSpinCount = 2;
  Curve decelerateAnimation = Curve::EaseInOut();
  Direction direction = Direction::Left;
  bool debugMode = true;  // these three only serve the layout editor
  Color debugColor{0, 1, 1};
  float debugDistance = 3;

  State currentState = State::IdleState;
  float currentSpeed = 0;

  void GoTo(int index);  // at once, while it is idle
  void Spin(float speed);
  void Spin(const WheelVariation& variation);
  void Stop(int index, std::function<void()> onStop = {});  // only while it spins
  float GetSpeedValue(float rate) const { return SPEED_RANGE * rate; }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void SetupItems();
  float Angle() const;
  void SetAngle(float angle);
  float GetRestAngle(int index) const;
  float GetStep() const;  // of this frame
  void Turn();
  Routine Loop();
  Routine Idle();
  Routine ChangeSpeed(float speed);
  Routine ComeToRest();

  int stopIndex_ = 0;
  float currentDirectionValue_ = 1;
  std::function<void()> onStop_;
  RoutineHandle loop_, speedChange_;
};
ENUM_NAMES(Wheel::Direction, Left, Right)
ENUM_NAMES(Wheel::State, IdleState, SpinState, EndState)

}  // namespace slots
