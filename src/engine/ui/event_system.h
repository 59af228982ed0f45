#pragma once
// Finds what a touch hits and tells its components.
#include "engine/ui/pointer.h"
#include "engine/ui/ui_behaviour.h"

namespace engine {

class Camera;

// Settings of a scene for its touches. Without one, the defaults hold; while the only one is
// switched off, nothing takes touches.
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

// What feeds the event system of its object. All kinds are fed by Input.
enum class InputKind { Touch, Standalone };
ENUM_NAMES(InputKind, Touch, Standalone)
class InputModule : public UIBehaviour {
  COMPONENT(InputModule, UIBehaviour)
 public:
  InputKind kind = InputKind::Touch;
  bool forceModuleActive = false;
};

// The topmost object at a point of the screen that takes touches: graphics, and behind them what
// has a collider.
Ref<SceneObject> TopmostAt(Vec2 screen);
bool IsOverUI(Vec2 screen);  // the topmost one is on a canvas
// A point of the screen on the plane of an object's rectangle, in its own space; none where the eye
// looks past it.
std::optional<Vec2> ScreenToLocal(const SceneObject& object, Vec2 screen);
// Where a point in an object's own space is on the screen.
Vec2 LocalToScreen(const SceneObject& object, Vec2 local);
bool ScreenPointInside(const SceneObject& object, Vec2 screen);
// The same through a given camera instead of the one of the object's canvas.
bool ScreenPointInside(const SceneObject& object, Vec2 screen, Ref<Camera> camera);

// The one pointer: several touches at a time count as the first alone. The frame's touches end up
// here; tests and the terminal may call it as well.
class Pointer {
 public:
  static Pointer& Current() { return RunState<Pointer>(); }
  void Down(Vec2 screen);
  void Down(Vec2 screen, Ref<SceneObject> target);  // found already
  void Move(Vec2 screen);
  void Up(Vec2 screen);
  void Up() { Up(event_.position); }
  void Cancel();  // the touch is lost: a release without a click
  bool IsDown() const { return down_; }
  const PointerEvent& Event() const { return event_; }
  // The control that was touched last; none after a touch beside all of them.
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

// What became of an attempt to use a control; tells why where it did not work.
struct PressResult {
  std::string obstacle;  // empty: it worked
  explicit operator bool() const { return obstacle.empty(); }
};
// A finger taps the middle of a component's rectangle: what covers it, hides it or has switched it
// off stops it as it would stop a player. The click has happened when the call returns; where
// nothing handles the pointer, the tap is there for those who look at the touches of the next
// frames.
PressResult Press(Ref<Component> control);
PressResult CanPress(Ref<Component> control);
// The same, but the finger stays until Pointer::Current().Up().
PressResult Hold(Ref<Component> control);
// The same for an input field: a tap, then the new text in place of the old.
PressResult EnterText(Ref<Component> inputField, std::string_view text);

}  // namespace engine
