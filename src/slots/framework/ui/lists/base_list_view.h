#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots {

// Behind the items while a list rests, and before them while it moves: a touch then stops the list
// and reaches no item.
class RaycastLayer : public Graphic, public PointerDownHandler {
  COMPONENT(RaycastLayer, Graphic)
 public:
  Event<> OnDown;
  void OnPointerDown(PointerEvent&) override { OnDown(); }
};

// A list that lays its items out itself, along one axis, and keeps only those in view active. The
// player drags it; it coasts, settles on pages, springs back, or runs in a circle.
class BaseListView : public UIBehaviour,
                     public BeginDragHandler,
                     public DragHandler,
                     public EndDragHandler {
  COMPONENT(BaseListView, UIBehaviour)
 public:
  enum class Direction { Horizontal, Vertical };
  enum class Align { Default, Center };
  enum class Bounce { Clamped, Elastic, Infinity };
  enum class Movement { Default, Page };
  enum class SiblingOrder { None, First, Last };
  struct Margin {
    RECORD(Margin)
    float up = 0, down = 0, left = 0, right = 0;
  };

  bool enableDrag = true;
  Direction direction = Direction::Horizontal;
  Align align = Align::Default;
  BaseListView::Margin margin;
  float space = 0;
  Movement movement = Movement::Default;
  bool useAnimationCurve = false;
  Curve animationCurve = Curve::Linear();
  float scrollInertia = 0.34f;
  Bounce bounce = Bounce::Elastic;
  SiblingOrder forceSiblingOrder = SiblingOrder::None;
  float elasticInertia = 0.135f;
  float pageMoveTime = 0.45f;
  float pageSensitivity = 3;

  Event<int> onTargetIndexChanged;
  Event<> onUpdate;
  Event<float, bool, bool> onMoveItems;  // by, dragged, bouncing

  // At once, or over a time; then to where the list's own `align` says.
  void GoTo(int index, float time = 0) { GoTo(index, align, time); }
  void GoTo(int index, Align align, float time = 0);
  void GoToFirst(float time = 0) { GoTo(0, time); }
  void GoToLast(float time = 0) { GoTo(std::max(0, GetCount() - 1), time); }
  void GoToNext(float time = 0);
  void GoToPrev(float time = 0);
  void Stop();
  bool IsStop() const;
  void ForceUpdate();
  void Initialize();  // once; by itself when it is created

  int GetCount() const { return static_cast<int>(items_.size()); }
  int GetActiveCount() const { return static_cast<int>(shown_.size()); }
  Ref<SceneObject> GetActiveItem(int index) const;  // none while it is out of view
  int GetFirstActiveItemIndex() const { return shown_.empty() ? -1 : shown_.front(); }
  int GetLastActiveItemIndex() const { return shown_.empty() ? -1 : shown_.back(); }
  int TargetIndex() const { return targetIndex_; }
  void SetTargetIndex(int index);
  bool IsDragging() const { return isDragging_; }
  float Velocity() const;  // in a frame
  Ref<SceneObject> Content() const { return content_; }

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnLateFrame() override { ForceUpdate(); }

  void Hide(int index);
  bool IsShown(int index) const;

  std::vector<Ref<SceneObject>> items_;
  std::vector<int> shown_;  // their indices, ascending

 private:
  // Lengths and places run along the list, from its middle towards its end: to the right, or down.
  struct Span {
    float begin, end;
  };
  bool IsHorizontal() const { return direction == Direction::Horizontal; }
  bool IsEndless() const { return bounce == Bounce::Infinity; }
  bool IsMoving() const { return moveTime_ < moveTotalTime_; }
  float Along(Vec2 v) const { return IsHorizontal() ? v.x : -v.y; }
  float Length() const;  // of the view
  float LengthOf(int index) const;
  Span SpanOf(int index) const;
  bool IsInView(int index) const;
  void Place(int index, float begin);
  int Wrap(int index) const;

  float StartPosition(Align at) const;  // where the first item belongs
  float EndPosition() const;            // where the last one ends
  float Overrun() const;  // what the items have to move for their ends to be where they belong
  void Layout(float begin, int first);
  void MoveItems(float by, bool isDragging, bool isBounce);
  void Advance();
  void FollowPointer(float overrun);
  void Coast();
  void ComeBack(float overrun);
  float MoveStep();
  float PlaceOfTarget() const;
  int ValidPageIndex() const;
  void UpdateOrder();

  Ref<SceneObject> content_;
  Ref<RaycastLayer> raycastLayer_;
  Direction currentDirection_ = Direction::Horizontal;
  int targetIndex_ = 0;
  int pageScrollDir_ = 0;
  std::vector<int> ordered_;  // what was brought into order last
  bool isResting_ = true;

  bool isDragging_ = false;
  float dragPosition_ = 0;
  float dragOffset_ = 0;  // what the items have yet to follow
  float lastDrag_ = 0;
  int64_t lastDragFrame_ = 0;

  float scrollOffset_ = 0;  // in this frame
  float scrollVelocity_ = 0;
  float moveTime_ = 0, moveTotalTime_ = 0;
  float moved_ = 0;  // in the running move
};
ENUM_NAMES(BaseListView::Direction, Horizontal, Vertical)
ENUM_NAMES(BaseListView::Align, Default, Center)
ENUM_NAMES(BaseListView::Bounce, Clamped, Elastic, Infinity)
ENUM_NAMES(BaseListView::Movement, Default, Page)
ENUM_NAMES(BaseListView::SiblingOrder, None, First, Last)

// What its user puts into it and takes out.
class ListView : public BaseListView {
  COMPONENT(ListView, BaseListView)
 public:
  // One that is in the list already moves.
  void AddItem(Ref<SceneObject> item, int index = INT32_MAX);
  int RemoveItem(Ref<SceneObject> item, bool destroy);  // its place; -1: it was not in the list
  void RemoveItem(int index, bool destroy);
  void RemoveAllItems(bool destroy);
  Ref<SceneObject> GetItem(int index) const;
};

}  // namespace slots
