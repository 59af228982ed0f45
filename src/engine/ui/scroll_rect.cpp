/*
 * Moves a content object behind a viewport by dragging, by inertia and by springing back from the
 * ends. OnDrag places the content relative to where the drag began, while OnLateFrame measures the
 * speed during the drag and afterwards uses it to carry the content on. Both ask Overrun for the
 * way back inside the ends and write through MoveContent, and Tell reports a changed normalized
 * position.
 */
#include "engine/ui/scroll_rect.h"

#include "engine/ui/event_system.h"

namespace engine {

FIELDS(ScrollRect, content, viewport, horizontal, vertical, movementType, elasticity, inertia,
       decelerationRate, onValueChanged, onBeginDrag, onDrag, onEndDrag)
METHODS(ScrollRect, SetHorizontalNormalizedPosition, SetVerticalNormalizedPosition, StopMovement)

namespace {

// Rubber-band damping of a pull past the end: it grows ever slower and stays below the view's size.
float Rubber(float past, float length) {
  // A pull of 100 past the end of a view of 200 shows as about 43. The sign of the pull is kept.
  return length <= 0
             ? 0
             : (1 - 1 / (std::abs(past) * 0.55f / length + 1)) * length * (past < 0 ? -1.0f : 1.0f);
}

float Hidden(float content, float view) { return std::max(content - view, 0.0f); }

}  // namespace

Rect ScrollRect::ContentBounds() const {
  const SceneObject& view = View();
  // Starts inverted, so that the first corner replaces both limits.
  Vec2 low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
  Vec2 high = low * -1;
  for (Vec3 corner : content->WorldCorners()) {
    Vec2 at = view.ToLocal(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 ScrollRect::Overrun(Vec2 move) const {
  if (movementType == MovementType::Unrestricted || !content) return {};
  Rect view = ViewBounds(), inner = ContentBounds();
  inner.x += move.x;
  inner.y += move.y;
  auto back = [](float viewLow, float viewHigh, float low, float high, bool lowFirst) {
    if (high - low < viewHigh - viewLow) return lowFirst ? viewLow - low : viewHigh - high;
    // With a view from 0 to 100, content from 20 to 220 leaves a gap of 20 at the low end and must
    // move by -20. The tolerance ignores rounding errors.
    if (low > viewLow + 0.001f) return viewLow - low;
    if (high < viewHigh - 0.001f) return viewHigh - high;
    return 0.0f;
  };
  // Smaller contents rest at the left and at the top.
  return {back(view.x, view.Right(), inner.x, inner.Right(), true),
          back(view.y, view.Top(), inner.y, inner.Top(), false)};
}

void ScrollRect::MoveContent(Vec2 position) {
  Vec2 now = content->AnchoredPosition();
  // A locked axis keeps its present coordinate, whatever the caller asked for.
  if (!horizontal) position.x = now.x;
  if (!vertical) position.y = now.y;
  if (!(position == now)) content->SetAnchoredPosition(position);
}

Vec2 ScrollRect::NormalizedPosition() const {
  if (!content) return {};
  Rect view = ViewBounds(), inner = ContentBounds();
  auto part = [](float viewLow, float low, float hidden) {
    // With nothing hidden there is no fraction to compute, so the result is one of the two ends.
    if (hidden <= 0.001f) return viewLow > low ? 1.0f : 0.0f;
    return (viewLow - low) / hidden;
  };
  return {part(view.x, inner.x, Hidden(inner.width, view.width)),
          part(view.y, inner.y, Hidden(inner.height, view.height))};
}

void ScrollRect::SetNormalizedPosition(Vec2 position) {
  SetNormalized(Axis::Horizontal, position.x);
  SetNormalized(Axis::Vertical, position.y);
}

void ScrollRect::SetNormalized(Axis axis, float part) {
  if (!content) return;
  Rect view = ViewBounds(), inner = ContentBounds();
  // The inverse of NormalizedPosition: with 100 units hidden, part 0.25 puts the content's low
  // edge 25 before the view's.
  Vec2 move;
  if (axis == Axis::Horizontal)
    move.x = view.x - part * Hidden(inner.width, view.width) - inner.x;
  else
    move.y = view.y - part * Hidden(inner.height, view.height) - inner.y;
  if (std::abs(move.x) + std::abs(move.y) < 0.01f) return;
  content->SetAnchoredPosition(content->AnchoredPosition() + move);
  (axis == Axis::Horizontal ? velocity_.x : velocity_.y) = 0;
  Tell();
}

void ScrollRect::Tell() {
  Vec2 now = NormalizedPosition();
  if ((now - lastNormalized_).Length() < 1e-6f) return;
  // Stored before the event, so that a listener that sets the position again is compared with this
  // one.
  lastNormalized_ = now;
  onValueChanged.Raise(now);
}

// The two stored positions shift along; otherwise the next OnDrag would undo the shift and
// OnLateFrame would take it for movement. Content must be set.
void ScrollRect::RebaseContent(Vec2 by) {
  content->SetAnchoredPosition(content->AnchoredPosition() + by);
  contentStart_ += by;
  lastPosition_ += by;
}

void ScrollRect::OnEnabled() {
  if (!content) return;
  lastPosition_ = content->AnchoredPosition();
  lastNormalized_ = NormalizedPosition();
}
void ScrollRect::OnDisabled() {
  dragging_ = false;
  velocity_ = {};
}

void ScrollRect::OnBeginDrag(PointerEvent& event) {
  auto at = ScreenToLocal(View(), event.position);
  if (!content || !at) return;
  pointerStart_ = *at;
  contentStart_ = content->AnchoredPosition();
  dragging_ = true;
  onBeginDrag.Raise();
}

void ScrollRect::OnDrag(PointerEvent& event) {
  auto at = ScreenToLocal(View(), event.position);
  if (!dragging_ || !content || !at) return;
  // Counted from the start of the drag and not summed up, so the content returns exactly when the
  // finger does.
  Vec2 position = contentStart_ + *at - pointerStart_;
  Vec2 back = Overrun(position - content->AnchoredPosition());
  // The position is first brought fully inside the ends. As `back` points inwards, subtracting its
  // damped amount then lets an elastic content stick out a little.
  position += back;
  if (movementType == MovementType::Elastic) {
    Vec2 view = ViewBounds().Size();
    position -= {Rubber(back.x, view.x), Rubber(back.y, view.y)};
  }
  MoveContent(position);
  Tell();
  onDrag.Raise();
}

void ScrollRect::OnEndDrag(PointerEvent&) {
  // A drag that never began here, for instance for lack of content, raises no end event.
  if (!std::exchange(dragging_, false)) return;
  onEndDrag.Raise();
}

bool ScrollRect::IsAtRest() const {
  return atRest_ && !dragging_ && velocity_ == Vec2() && changes_ == World::Current().Changes() &&
         content->AnchoredPosition() == lastPosition_;
}

void ScrollRect::OnLateFrame() {
  if (!content || IsAtRest()) return;
  // Read before the content is moved, so that changes counted from here on are noticed in the next
  // frame.
  changes_ = World::Current().Changes();
  float time = Clock::RealDelta();
  Vec2 position = content->AnchoredPosition();
  if (dragging_) {
    // Smoothed, so that the last instant before the finger leaves does not decide alone.
    if (inertia && time > 0)
      velocity_ = Lerp(velocity_, (position - lastPosition_) * (1 / time), Clamp01(time * 10));
  } else if (time > 0) {
    // No further move is assumed: this is how far the content lies outside already.
    Vec2 back = Overrun({});
    auto move = [&](float& at, float& speed, float way) {
      if (way != 0 && movementType == MovementType::Elastic) {
        // Spring back, covering most of the distance in `elasticity` seconds.
        float step = elasticity > 0 ? 1 - std::exp(-3 * time / elasticity) : 1;
        // With elasticity 0.1, a frame of 0.02 seconds covers about 45% of the way. The last half
        // unit is taken at once, as the exponential approach would only creep towards the end.
        at += std::abs(way) < 0.5f ? way : way * step;
        speed = 0;
      } else if (inertia && speed != 0) {
        // The power of the elapsed time makes the slowdown independent of the frame rate: at a
        // rate of 0.135, a speed of 1000 is 135 after one second.
        speed *= std::pow(decelerationRate, time);
        // Ends the glide; otherwise the speed would shrink for a long time and keep IsAtRest
        // false.
        if (std::abs(speed) < 1) speed = 0;
        at += speed * time;
      } else {
        speed = 0;
      }
    };
    if (!(back == Vec2()) || !(velocity_ == Vec2())) {
      Vec2 next = position;
      move(next.x, velocity_.x, back.x);
      move(next.y, velocity_.y, back.y);
      // The limit applies to the planned position, so clamped content does not show a gap even for
      // one frame.
      if (movementType == MovementType::Clamped) next += Overrun(next - position);
      MoveContent(next);
    }
  }
  // Compared with the last frame's position, so movement by a drag or by other code counts too.
  atRest_ = content->AnchoredPosition() == lastPosition_;
  if (atRest_) return;
  lastPosition_ = content->AnchoredPosition();
  Tell();
}

}  // namespace engine
