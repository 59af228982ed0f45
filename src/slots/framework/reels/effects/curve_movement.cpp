/*
 * Moves an object to a target, straight or along an arc, and can scale it on the way. Move starts
 * a routine that stores both end points and the centre, then calls UpdateMove and UpdateScale once
 * a frame. UpdateMove reads these stored values, so it needs a flight that has set them.
 */
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots {

FIELDS(CurveMovement, MIN_CURVE, MAX_CURVE, duration, movementType, min, max, animationCurve,
       useScale, startScale, endScale, scaleCurve)

void CurveMovement::Move(Vec3 to, bool isLocalPosition, std::function<void()> onComplete) {
  Stop();
  move_ = StartRoutine(MoveRoutine(to, isLocalPosition, std::move(onComplete)));
}
void CurveMovement::Stop() { std::exchange(move_, {}).Stop(); }

Routine CurveMovement::WaitForMoveComplete(Vec3 to, bool isLocalPosition) {
  // Only the arrival sets this, so whoever stops the flight must stop the waiting routine too.
  Completion<> arrived;
  Move(to, isLocalPosition, [arrived] { arrived.Set(); });
  // Queued behind the flight in every frame, so that it ends in the frame of the arrival.
  while (!arrived.IsDone()) co_await NextFrame();
}

Routine CurveMovement::MoveRoutine(Vec3 to, bool isLocalPosition,
                                   std::function<void()> onComplete) {
  Vec3 start = isLocalPosition ? object->LocalPosition() : object->Position();
  // The depth of the target is ignored; the object keeps its own.
  to.z = start.z;
  CurrentStartPosition = start;
  CurrentTargetPosition = to;
  IsLocalPosition = isLocalPosition;

  // The flight turns around a centre below or above the way: the nearer, the more it bows.
  centre_ = Lerp(start, to, 0.5f);
  if (movementType == MovementType::Curve) {
    float low = std::clamp(min, MIN_CURVE, MAX_CURVE), high = std::clamp(max, MIN_CURVE, MAX_CURVE);
    float bend = high >= low ? RandomFloat(low, high) : low;
    // With bounds of -1 and 1, a bend of 0.5 puts the centre 5 below the midpoint and -0.5 puts it
    // 5 above.
    centre_.y -= ((bend < 0 ? MIN_CURVE : MAX_CURVE) - bend) * 10;
  }

  for (float elapsed = 0;; elapsed += Clock::SmoothDelta()) {
    float fraction = duration > 0 ? elapsed / duration : 1;
    UpdateMove(fraction);
    if (useScale) UpdateScale(fraction);
    // Tested after the update, so the last one runs with a fraction above 1.
    if (elapsed > duration) break;
    co_await NextFrame();
  }
  if (onComplete) onComplete();
}

void CurveMovement::UpdateMove(float fraction) {
  Vec3 rise = CurrentStartPosition - centre_, set = CurrentTargetPosition - centre_;
  float progress = Clamp01(animationCurve(fraction));
  Vec3 offset = Lerp(rise, set, progress);
  if (movementType == MovementType::Curve) {
    // The signed angle from one arm to the other, at most half a turn either way.
    float turn = std::atan2(rise.x * set.y - rise.y * set.x, rise.x * set.x + rise.y * set.y);
    float angle = std::atan2(rise.y, rise.x) + turn * progress;
    float length = Lerp(rise.Length(), set.Length(), progress);
    offset = {std::cos(angle) * length, std::sin(angle) * length};
  }
  Vec3 at = centre_ + offset;
  if (IsLocalPosition)
    object->SetLocalPosition(at);
  else
    object->SetPosition(at);
}

void CurveMovement::UpdateScale(float fraction) {
  object->SetLocalScale(Lerp(startScale, endScale, Clamp01(scaleCurve(fraction))));
}

}  // namespace slots
