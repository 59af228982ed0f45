#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "slots/framework/types.h"

namespace slots {

// Lies behind the items while a list rests, and in front of them while it moves: a touch then stops
// the list and reaches no item.
class RaycastLayer : public Graphic, public PointerDownHandler {
  COMPONENT(RaycastLayer, Graphic)
 public:
  Event<const PointerEvent&> OnDown;
  void OnPointerDown(PointerEvent& event) override { OnDown(event); }
};

// The corners of a box.
struct VertexPosition {
  Vec2 lt, rt, lb, rb;

  VertexPosition(Vec2 position, Vec2 size, Vec2 pivot);
  float l() const { return lt.x; }
  float r() const { return rt.x; }
  float t() const { return lt.y; }
  float b() const { return lb.y; }
  Vec2& operator[](int corner) {
    return corner == 0 ? lt : corner == 1 ? rt : corner == 2 ? lb : rb;
  }
  std::string ToString() const;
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

  // The list's record of one item. By default all values are those of the item's rectangle.
  class BaseListItemInfo {
   public:
    virtual ~BaseListItemInfo() = default;

    Ref<SceneObject> rt;  // a recycled item has none while it is hidden

    virtual Vec2 Size() const { return rt->Size(); }
    virtual Vec2 Pivot() const { return rt->Pivot(); }
    virtual Vec3 Position() const { return rt->Position(); }
    virtual void SetPosition(Vec3 position) { rt->SetPosition(position); }
    virtual Vec3 LocalPosition() const { return rt->LocalPosition(); }
    virtual void SetLocalPosition(Vec3 position) { rt->SetLocalPosition(position); }
    virtual void SetActive(bool on, int index) = 0;
    virtual bool GetActive() const { return rt && rt->IsActive(); }
    virtual void SetParent(Ref<SceneObject> parent) {
      if (rt) rt->SetParent(parent);
    }
    virtual void SetAsFirstSibling() { rt->SetAsFirstSibling(); }
    virtual void SetAsLastSibling() { rt->SetAsLastSibling(); }
    virtual void SetSiblingIndex(int index) { rt->SetSiblingIndex(index); }
    virtual int GetSiblingIndex() const { return rt->SiblingIndex(); }

    VertexPosition LocalBox() const { return {LocalPosition(), Size(), Pivot()}; }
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

  // Brings an item to the start, at once or over a time. A timed move uses the list's own `align`.
  void GoTo(int index, float time = 0) { GoTo(index, align, time); }
  void GoTo(int index, Align align, float time = 0);
  void GoToFirst(float time = 0) { GoTo(0, time); }
  void GoToLast(float time = 0) { GoTo(std::max(0, GetCount() - 1), time); }
  void GoToNext(float time = 0) { GoToNext(align, time); }
  void GoToPrev(float time = 0) { GoToPrev(align, time); }
  void GoToNext(Align align, float time = 0);
  void GoToPrev(Align align, float time = 0);
  void Stop();
  bool IsStop() const;
  virtual void ForceUpdate();  // the frame's update, now
  virtual void Initialize();   // runs at creation; only the first call counts
  bool IsInitialize() const { return static_cast<bool>(content_); }

  int GetCount() const { return static_cast<int>(items_.size()); }
  int GetActiveCount() const { return static_cast<int>(shown_.size()); }
  // These throw std::out_of_range where there is no such item.
  BaseListItemInfo& GetItemInfo(int index) const { return *items_.at(index); }
  BaseListItemInfo& GetFirstItem() const { return GetItemInfo(0); }
  BaseListItemInfo& GetLastItem() const { return GetItemInfo(GetCount() - 1); }
  bool IsItemActive(int index) const;
  Ref<SceneObject> GetActiveItem(int index) const;  // none while it is out of view
  int GetFirstActiveItemIndex() const { return shown_.empty() ? -1 : shown_.front(); }
  int GetLastActiveItemIndex() const { return shown_.empty() ? -1 : shown_.back(); }
  int TargetIndex() const { return targetIndex_; }
  void SetTargetIndex(int index);
  bool IsDragging() const { return isDragging_; }
  int LatestDragDirection() const { return latestDragDirection_; }  // +1: right or down; -1; or 0
  float Velocity() const;                                           // per frame
  Ref<SceneObject> Content() const { return content_; }

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnLateFrame() override { ForceUpdate(); }

  virtual void AddActiveItem(int index);
  virtual void RemoveActiveItem(int index);
  void RemoveAllActiveItems();
  void EraseItem(int index);  // hides it and takes it out; the later indices move up
  // Centres the rectangle's anchors, keeping its size, so that the list can place it.
  static void SetDrivenRectTransform(SceneObject& rect);

  std::vector<std::shared_ptr<BaseListItemInfo>> items_;
  std::vector<int> shown_;  // the indices of the active items, ascending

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
  float Overrun() const;                // the shift that brings an end item back to its bound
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
  bool isResting_ = true;

  bool isDragging_ = false;
  float dragPosition_ = 0;
  float dragOffset_ = 0;  // what the items have yet to follow
  float lastDrag_ = 0;
  int latestDragDirection_ = 0;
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

// A list of rectangles that its user makes and hands over.
class ListView : public BaseListView {
  COMPONENT(ListView, BaseListView)
 public:
  struct ListItemInfo : BaseListItemInfo {
    explicit ListItemInfo(Ref<SceneObject> rectangle = {}) { rt = rectangle; }
    void SetActive(bool on, int) override { rt->SetActive(on); }
  };

  // An item that is in the list already is moved.
  void AddItem(Ref<SceneObject> item, int index = INT32_MAX);
  int RemoveItem(Ref<SceneObject> item, bool destroy);  // its place; -1: it was not in the list
  void RemoveItem(int index, bool destroy);
  void RemoveAllItems(bool destroy);
  Ref<SceneObject> GetItem(int index) const;
};

}  // namespace slots
