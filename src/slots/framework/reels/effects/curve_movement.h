#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/types.h"

namespace slots {

// Flies its object to a point, along an arc whose bend is drawn for every flight.
class CurveMovement : public Component {
  COMPONENT(CurveMovement, Component)
 public:
  enum class MovementType { Curve, Linear };

  float MIN_CURVE = -1, MAX_CURVE = 1;  // bounds of the bend
  float duration = 0.6f;
  MovementType movementType = MovementType::Curve;
  float min = -0.5f, max = 0.5f;  // of the bend
  engine::Curve animationCurve = engine::Curve::Linear();
  bool useScale = false;
  Vec3 startScale{1, 1, 1}, endScale{1, 1, 1};
  engine::Curve scaleCurve = engine::Curve::Linear();

  // Of the last flight.
  Vec3 CurrentStartPosition, CurrentTargetPosition;
  bool IsLocalPosition = false;

  // A new flight stops a running one, whose onComplete is then never called.
  void Move(Vec3 to, std::function<void()> onComplete = {}) { Move(to, false, onComplete); }
  void LocalMove(Vec3 to, std::function<void()> onComplete = {}) { Move(to, true, onComplete); }
  void Move(Vec3 to, bool isLocalPosition, std::function<void()> onComplete);
  void Stop();
  Routine WaitForMoveComplete(Vec3 to, bool isLocalPosition = false);
  Routine WaitForLocalMoveComplete(Vec3 to) { return WaitForMoveComplete(to, true); }

  // Place and scale the object for a fraction of the current flight's time.
  void UpdateMove(float fraction);
  void UpdateScale(float fraction);

  Ref<SceneObject> CachedTransfom() const { return object; }

 private:
  Routine MoveRoutine(Vec3 to, bool isLocalPosition, std::function<void()> onComplete);

  RoutineHandle move_;
  Vec3 centre_;  // around which it turns
};
ENUM_NAMES(CurveMovement::MovementType, Curve, Linear)

}  // namespace slots
