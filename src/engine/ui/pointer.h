#pragma once
// Handler interfaces for touches. An event goes to the first object, from the touched one upwards,
// with a component that implements the handler.
#include "engine/core/math.h"
#include "engine/core/scene_object.h"

namespace engine {

// One touch from its beginning to its end.
struct PointerEvent {
  Vec2 position;             // on the screen, in pixels from its lower left corner
  Vec2 pressPosition;        // where it began
  Vec2 delta;                // since the last call
  double pressTime = 0;      // real time
  Ref<SceneObject> target;   // the topmost object under the pointer
  Ref<SceneObject> pressed;  // the object that handled the press
  Ref<SceneObject> dragged;  // the object that handles the drag
  bool dragging = false;
  bool canClick = true;          // cleared by a drag, or by a handler
  bool useDragThreshold = true;  // off: the first movement begins the drag
};

struct PointerDownHandler {
  virtual void OnPointerDown(PointerEvent&) = 0;
};
struct PointerUpHandler {  // also called if the finger has left the object
  virtual void OnPointerUp(PointerEvent&) = 0;
};
struct PointerClickHandler {  // released over what was pressed
  virtual void OnPointerClick(PointerEvent&) = 0;
};
struct PointerEnterHandler {
  virtual void OnPointerEnter(PointerEvent&) = 0;
};
struct PointerExitHandler {
  virtual void OnPointerExit(PointerEvent&) = 0;
};
// At the press, before anything has moved: may switch the drag threshold off.
struct PotentialDragHandler {
  virtual void OnInitializePotentialDrag(PointerEvent&) = 0;
};
struct BeginDragHandler {
  virtual void OnBeginDrag(PointerEvent&) = 0;
};
struct DragHandler {
  virtual void OnDrag(PointerEvent&) = 0;
};
struct EndDragHandler {
  virtual void OnEndDrag(PointerEvent&) = 0;
};
struct DropHandler {  // under the pointer where a drag ends
  virtual void OnDrop(PointerEvent&) = 0;
};

}  // namespace engine
