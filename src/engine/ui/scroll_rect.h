#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/ui_behaviour.h"

namespace engine {

enum class MovementType { Unrestricted, Elastic, Clamped };
ENUM_NAMES(MovementType, Unrestricted, Elastic, Clamped)

// Moves its content behind a viewport.
class ScrollRect : public UIBehaviour,
                   public PointerDownHandler,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler {
  COMPONENT(ScrollRect, UIBehaviour)
 public:
  Ref<SceneObject> content;
  Ref<SceneObject> viewport;  // null: its own rectangle
  bool horizontal = true;
  bool vertical = true;
  MovementType movementType = MovementType::Elastic;
  float elasticity = 0.1f;  // seconds to spring back from beyond an end
  bool inertia = true;
  float decelerationRate = 0.135f;  // fraction of the speed that is left after a second

  Event<Vec2> onValueChanged;  // the normalized position
  Event<> onBeginDrag;
  Event<> onDrag;
  Event<> onEndDrag;

  // 0 at the left or lower end of the content, 1 at the other.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  float HorizontalNormalizedPosition() const { return NormalizedPosition().x; }
  float VerticalNormalizedPosition() const { return NormalizedPosition().y; }
  void SetHorizontalNormalizedPosition(float x) { SetNormalized(Axis::Horizontal, x); }
  void SetVerticalNormalizedPosition(float y) { SetNormalized(Axis::Vertical, y); }

  Vec2 Velocity() const { return velocity_; }  // units a second
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  void StopMovement() { velocity_ = {}; }
  bool IsDragging() const { return dragging_; }

  void OnPointerDown(PointerEvent&) override { StopMovement(); }
  void OnInitializePotentialDrag(PointerEvent&) override { StopMovement(); }
  void OnBeginDrag(PointerEvent&) override;
  void OnDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

  // The rectangles of the view and the content, in the viewport's space.
  virtual Rect ViewBounds() const { return View().GetRect(); }
  virtual Rect ContentBounds() const;
  SceneObject& View() const { return viewport ? *viewport : *object; }

  // How far the content must move back to cover the view after a move.
  Vec2 Overrun(Vec2 move) const;
  void MoveContent(Vec2 position);
  void Tell();  // raises the event if the normalized position has changed
  // True if nothing moved in the last frame and nothing has changed that could move the content.
  bool IsAtRest() const;
  // Compensates for a shift of the content's origin, so that the player sees no movement.
  void RebaseContent(Vec2 by);

 private:
  void SetNormalized(Axis axis, float value);

  Vec2 velocity_, pointerStart_, contentStart_, lastPosition_;
  Vec2 lastNormalized_;
  uint64_t changes_ = 0;  // the world's change count at the last check
  bool atRest_ = false;
  bool dragging_ = false;
};

}  // namespace engine
