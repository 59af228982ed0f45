#pragma once
// Hit testing, and the dispatch of pointer events to components.
#include "engine/ui/pointer.h"
#include "engine/ui/ui_behaviour.h"

namespace engine {

class Camera;

// A scene's touch settings. Without an event system the defaults apply; while the only one is
// disabled, nothing takes touches.
class EventSystem : public UIBehaviour {
  COMPONENT(EventSystem, UIBehaviour)
 public:
  int pixelDragThreshold = 10;
  static Ref<EventSystem> Current();  // the first active one
  static bool TakesTouches();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
};

// The input source of the event system on the same object. Every kind reads from Input.
enum class InputKind { Touch, Standalone };
ENUM_NAMES(InputKind, Touch, Standalone)
class InputModule : public UIBehaviour {
  COMPONENT(InputModule, UIBehaviour)
 public:
  InputKind kind = InputKind::Touch;
  bool forceModuleActive = false;
};

// The topmost touchable object at a screen point: graphics first, then colliders.
Ref<SceneObject> TopmostAt(Vec2 screen);
bool IsOverUI(Vec2 screen);  // the topmost object is on a canvas
// Projects a screen point onto the plane of an object's rectangle, in local space. Empty if the
// view ray misses the plane.
std::optional<Vec2> ScreenToLocal(const SceneObject& object, Vec2 screen);
// Converts a point in an object's local space to a screen point.
Vec2 LocalToScreen(const SceneObject& object, Vec2 local);
bool ScreenPointInside(const SceneObject& object, Vec2 screen);
// The same through a given camera instead of the one of the object's canvas.
bool ScreenPointInside(const SceneObject& object, Vec2 screen, Ref<Camera> camera);

// The single pointer: of simultaneous touches only the first counts. Each frame's touches are fed
// into it; tests and the terminal may also drive it directly.
class Pointer {
 public:
  static Pointer& Current() { return RunState<Pointer>(); }
  void Down(Vec2 screen);
  void Down(Vec2 screen, Ref<SceneObject> target);  // skips the hit test
  void Move(Vec2 screen);
  void Up(Vec2 screen);
  void Up() { Up(event_.position); }
  void Cancel();  // the touch is lost: a release without a click
  bool IsDown() const { return down_; }
  const PointerEvent& Event() const { return event_; }
  // The control that was touched last; null after a touch that hit no control.
  Ref<SceneObject> Selected() const { return selected_; }
  void Select(Ref<SceneObject> object);

 private:
  void Enter(Ref<SceneObject> target);
  void Release(bool click);

  PointerEvent event_;
  Ref<SceneObject> clickable_, selected_;
  std::vector<Ref<SceneObject>> entered_;  // the target and its parents
  bool down_ = false;
};

// The result of an attempt to use a control, with the reason if it failed.
struct PressResult {
  std::string obstacle;  // empty: it worked
  explicit operator bool() const { return obstacle.empty(); }
};
// Taps the middle of a component's rectangle as a player would, so a covered, hidden or disabled
// control is not clicked. The click is complete on return. If no handler takes it, the tap appears
// in Input during the next frames, for code that polls touches.
PressResult Press(Ref<Component> control);
PressResult CanPress(Ref<Component> control);
// The same, but the finger stays until Pointer::Current().Up().
PressResult Hold(Ref<Component> control);
// The same for an input field: a tap, then the new text in place of the old.
PressResult EnterText(Ref<Component> inputField, std::string_view text);

}  // namespace engine
