#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_behaviour.h"
#include "slots/framework/types.h"

namespace slots {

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

  // At once, or over a time.
  void GoTo(int index, float time = 0) { GoTo(index, align, time); }
  void GoTo(int index, Align align, float time = 0);
  void GoToFirst(float time = 0) { GoTo(0, time); }
  void GoToLast(float time = 0) { GoTo(std::max(0, GetCount() - 1), time); }
  void GoToNext(float time = 0);
  void GoToPrev(float time = 0);
  void Stop();
  bool IsStop() const;
  virtual void ForceUpdate();

  virtual int GetCount() const = 0;
  int GetActiveCount() const;
  Ref<SceneObject> GetActiveItem(int index) const;  // none while it is out of view
  int GetFirstActiveItemIndex() const;              // -1: nothing is shown
  int GetLastActiveItemIndex() const;
  int TargetIndex() const;
  bool IsDragging() const;
  Ref<SceneObject> Content() const;

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnLateFrame() override;
};
ENUM_NAMES(BaseListView::Direction, Horizontal, Vertical)
ENUM_NAMES(BaseListView::Align, Default, Center)
ENUM_NAMES(BaseListView::Bounce, Clamped, Elastic, Infinity)
ENUM_NAMES(BaseListView::Movement, Default, Page)
ENUM_NAMES(BaseListView::SiblingOrder, None, First, Last)

// A list of objects that are there already.
class ListView : public BaseListView {
  COMPONENT(ListView, BaseListView)
 public:
  void AddItem(Ref<SceneObject> item, int index = INT32_MAX);
  int RemoveItem(Ref<SceneObject> item, bool destroy);  // its place; -1: it was not in the list
  void RemoveItem(int index, bool destroy);
  void RemoveAllItems(bool destroy);
  Ref<SceneObject> GetItem(int index) const;
  int GetCount() const override;
};

}  // namespace slots
