/*
 * Finds the object under a screen point and turns the moves of one pointer into events for its
 * components. A hit test sends a ray through the canvases from the topmost down, then through the
 * colliders that cameras see. Pointer remembers between Down, Move and Up who was pressed, who may
 * be clicked and who is dragged, and tells the handlers in that order of calls. Press, Hold and
 * EnterText use the same path, but first work out where to aim and what stands in the way.
 */
#include "engine/ui/event_system.h"

#include "engine/core/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/ui_system.h"

namespace engine {

FIELDS(EventSystem, pixelDragThreshold)
FIELDS(InputModule, kind, forceModuleActive)

namespace {
// Existing and active systems are tracked apart to tell a scene without any event system, which
// takes touches, from one whose systems are all disabled, which doesn't.
struct EventSystems {
  int existing = 0;
  std::vector<EventSystem*> active;
};
}  // namespace

void EventSystem::OnCreated() { ++RunState<EventSystems>().existing; }
void EventSystem::OnEnabled() { RunState<EventSystems>().active.push_back(this); }
void EventSystem::OnDisabled() { std::erase(RunState<EventSystems>().active, this); }
void EventSystem::OnDestroyed() { --RunState<EventSystems>().existing; }

Ref<EventSystem> EventSystem::Current() {
  const auto& active = RunState<EventSystems>().active;
  return active.empty() ? nullptr : active.front();
}
bool EventSystem::TakesTouches() {
  const EventSystems& all = RunState<EventSystems>();
  return all.existing == 0 || !all.active.empty();
}

// --- geometry -----------------------------------------------------------------------------------

namespace {

// A canvas has the last word even if its event camera is null, which RayThrough then treats as an
// overlay. Outside of canvases it is the last camera that sees the object's layer.
Ref<Camera> EyeOf(const SceneObject& object) {
  if (auto canvas = object.GetComponentInParent<Canvas>(true)) return canvas->EventCamera();
  std::vector<Ref<Camera>> cameras = Camera::All();
  std::erase_if(cameras, [&](const auto& camera) { return !camera->Sees(object.layer); });
  return cameras.empty() ? nullptr : cameras.back();
}

// An overlay lies on the screen itself, one unit a pixel.
Ray RayThrough(Ref<Camera> eye, Vec2 screen) {
  return eye ? eye->ScreenRay(screen) : Ray{{screen.x, screen.y, -1000}, {0, 0, 1}};
}

// Where a ray, given in an object's own space, meets the plane of its rectangle.
std::optional<Vec2> OnPlane(Vec3 origin, Vec3 direction) {
  if (direction.z == 0) return std::nullopt;
  // The direction needn't have length 1, as the distance is counted in multiples of it. From z =
  // -1000 with a direction of z = 2, the plane is 500 steps away. A negative distance means that
  // the plane lies behind the origin.
  float distance = -origin.z / direction.z;
  if (distance < 0) return std::nullopt;
  return Vec2(origin + direction * distance);
}

std::optional<Vec2> LocalPointThrough(Ref<Camera> eye, const SceneObject& object, Vec2 screen) {
  Ray ray = RayThrough(eye, screen);
  Vec3 origin = object.ToLocal(ray.origin);
  // The direction is the difference of two converted points, so that the object's own position
  // cancels out.
  return OnPlane(origin, object.ToLocal(ray.origin + ray.direction) - origin);
}

}  // namespace

std::optional<Vec2> ScreenToLocal(const SceneObject& object, Vec2 screen) {
  return LocalPointThrough(EyeOf(object), object, screen);
}

Vec2 LocalToScreen(const SceneObject& object, Vec2 local) {
  Vec3 world = object.ToWorld(local);
  Ref<Camera> eye = EyeOf(object);
  return eye ? Vec2(eye->WorldToScreen(world)) : Vec2(world);
}

bool ScreenPointInside(const SceneObject& object, Vec2 screen) {
  return ScreenPointInside(object, screen, EyeOf(object));
}
bool ScreenPointInside(const SceneObject& object, Vec2 screen, Ref<Camera> camera) {
  auto local = LocalPointThrough(camera, object, screen);
  return local && object.GetRect().Contains(*local);
}

// --- hit test -----------------------------------------------------------------------------------

namespace {

// Walks a tree from the topmost object to the bottommost.
struct HitTest {
  const Canvas* canvas;
  // The wanted object always counts as hit, since content may give it neither image nor size.
  const SceneObject* wanted;

  // Takes the ray in the space of the object's parent. Children are tried from last to first and
  // before the object itself, because later siblings lie above earlier ones and children above
  // their parent. `blocked` is passed by value, so a canvas group affects its own branch and not
  // its siblings.
  SceneObject* Find(SceneObject& object, Vec3 origin, Vec3 direction, bool blocked) const {
    if (!object.IsActive()) return nullptr;
    // Transform the ray into this object's local space.
    Vec3 from = object.FromParent(origin), along = object.FromParent(origin + direction) - from;
    Rect rect = object.GetRect();
    auto point = OnPlane(from, along);
    bool inside = point && rect.Contains(*point), touchable = &object == wanted;

    for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
      if (!c->IsActive() || !c->GetClass().Is(UIBehaviour::StaticClass())) continue;
      if (auto* graphic = detail::As<Graphic>(c)) {
        touchable |= graphic->raycastTarget && inside;
      } else if (auto* group = detail::As<CanvasGroup>(c)) {
        // The inherited block is lifted before the group's own setting is applied, so a group that
        // ignores its parents can still block touches itself.
        if (group->ignoreParentGroups) blocked = false;
        if (!group->blocksRaycasts) blocked = true;
      } else if (detail::As<Mask>(c)) {
        // Outside of the mask the whole branch is skipped, even children that reach beyond it. A
        // mask without a size cuts nothing off.
        if (!inside && rect.width > 0 && rect.height > 0) return nullptr;
      } else if (auto* other = detail::As<Canvas>(c)) {
        if (other != canvas && other->overrideSorting) return nullptr;  // tested separately
      }
    }
    for (size_t i = object.ChildCount(); i-- > 0;)
      if (SceneObject* hit = Find(*object.Children()[i], from, along, blocked)) return hit;
    // The wanted object is subject to blocking as well: inside a blocking group it isn't hit.
    return touchable && !blocked ? &object : nullptr;
  }
};

bool TakesTouches(const Canvas& canvas) {
  // The nearest raycaster at or above the canvas decides, and those further up aren't asked.
  // Without one the canvas takes touches.
  for (const SceneObject* at = canvas.object.Get(); at; at = at->Parent())
    if (auto raycaster = at->GetComponent<GraphicRaycaster>()) return raycaster->IsActive();
  return true;
}

SceneObject* HitIn(const Canvas& canvas, Vec2 screen, const SceneObject* wanted) {
  if (!TakesTouches(canvas)) return nullptr;
  Ray ray = RayThrough(canvas.EventCamera(), screen);
  Vec3 origin = ray.origin, direction = ray.direction;
  bool blocked = false;
  // Find expects a ray in the parent's space, and the walk starts at the canvas, so the groups
  // above it have to be evaluated here.
  if (const SceneObject* parent = canvas.object->Parent()) {
    origin = parent->ToLocal(ray.origin);
    direction = parent->ToLocal(ray.origin + ray.direction) - origin;
    for (const SceneObject* at = parent; at; at = at->Parent())
      if (auto group = at->GetComponent<CanvasGroup>(); group && group->IsActive()) {
        if (!group->blocksRaycasts) blocked = true;
        // Going upwards, the first group that blocks settles the matter, and one that ignores its
        // parents hides those above it.
        if (blocked || group->ignoreParentGroups) break;
      }
  }
  return HitTest{&canvas, wanted}.Find(*canvas.object, origin, direction, blocked);
}

// A screen that a test or the terminal has opened by itself, outside of all canvases: it lies above
// them, one unit a pixel.
bool IsLoose(const SceneObject& object) {
  return !object.GetComponentInParent<Canvas>(true) && !object.GetComponentInParent<Collider>(true);
}

// Tries the wanted object's own tree if it is loose, then the canvases from the last drawn to the
// first, then the colliders. `wanted` makes that object touchable without an image, but doesn't
// lift it above what covers it. With null this is the plain hit test.
Ref<SceneObject> Hit(Vec2 screen, SceneObject* wanted) {
  if (wanted && IsLoose(*wanted)) {
    Ray ray = RayThrough({}, screen);
    if (SceneObject* hit =
            HitTest{nullptr, wanted}.Find(wanted->Root(), ray.origin, ray.direction, false))
      return hit;
  }
  std::vector<Canvas*> canvases = UISystem::Current().DrawnCanvases();
  for (size_t i = canvases.size(); i-- > 0;)
    if (SceneObject* hit = HitIn(*canvases[i], screen, wanted)) return hit;
  // Then the colliders that cameras see, starting with the topmost camera.
  std::vector<Ref<Camera>> cameras = Camera::All();
  for (size_t i = cameras.size(); i-- > 0;) {
    const Camera& eye = *cameras[i];
    if (!eye.PixelRect().Contains(screen)) continue;
    // Takes the bit of the ignored layer out of the camera's mask, so colliders on it let the ray
    // through.
    int mask = eye.cullingMask & ~(1 << Layers::kIgnoreRaycast);
    Ray ray = eye.ScreenRay(screen);
    RayHit hit = Raycast(ray, mask);
    if (!hit) continue;
    // Colliders that content has not placed coincide, so prefer the wanted one among the nearest.
    if (wanted && wanted->GetComponent<Collider>() &&
        wanted->Position() == hit.collider->object->Position())
      return wanted;
    return hit.collider->object;
  }
  // Without any camera no collider can be found by a ray, so a wanted object that isn't loose is
  // taken as hit. With cameras, a miss stays a miss.
  return cameras.empty() && wanted && !IsLoose(*wanted) ? wanted : nullptr;
}

}  // namespace

Ref<SceneObject> TopmostAt(Vec2 screen) { return Hit(screen, nullptr); }

bool IsOverUI(Vec2 screen) {
  Ref<SceneObject> hit = TopmostAt(screen);
  return hit && hit->GetComponentInParent<Canvas>();
}

Ref<SceneObject> GraphicRaycaster::Raycast(Vec2 screenPoint) const {
  Ref<SceneObject> hit = TopmostAt(screenPoint);
  // The test covers the whole screen, so an object of another canvas in front makes the result
  // null instead of revealing what lies beneath.
  return hit && hit->IsUnder(*object) ? hit : Ref<SceneObject>();
}

// --- the pointer --------------------------------------------------------------------------------

namespace {

// The nearest object at or above `from` with an active component that implements H.
template <class H>
Ref<SceneObject> FindHandler(Ref<SceneObject> from) {
  for (SceneObject* at = from.Get(); at; at = at->Parent())
    for (Component* c = at->FirstComponent(); c; c = SceneObject::NextComponent(*c))
      if (c->IsActive() && detail::As<H>(c)) return at;
  return {};
}

// Calls every active component of the object that implements H, not just the first. Each is
// checked right before its call, since an earlier handler may have destroyed or disabled it.
template <class H>
void Tell(Ref<SceneObject> object, void (H::*call)(PointerEvent&), PointerEvent& event) {
  if (!object) return;
  for (const Ref<Component>& component : object->Components()) {
    H* handler = component && component->IsActive() ? detail::As<H>(component.Get()) : nullptr;
    if (handler) Try(component->GetClass().name, [&] { (handler->*call)(event); });
  }
}

}  // namespace

void Pointer::Enter(Ref<SceneObject> target) {
  std::vector<Ref<SceneObject>> now;
  for (SceneObject* at = target.Get(); at; at = at->Parent()) now.push_back(at);
  // The new chain is stored before any handler runs. Objects in both chains hear nothing: going
  // from one button to its neighbour in the same panel sends an exit and an enter to the buttons,
  // but none to the panel.
  std::vector<Ref<SceneObject>> before = std::exchange(entered_, now);
  auto in = [](const auto& list, const Ref<SceneObject>& object) {
    return std::ranges::find(list, object) != list.end();
  };
  for (const auto& left : before)
    if (left && !in(now, left)) Tell(left, &PointerExitHandler::OnPointerExit, event_);
  for (const auto& reached : now)
    if (!in(before, reached)) Tell(reached, &PointerEnterHandler::OnPointerEnter, event_);
}

void Pointer::Select(Ref<SceneObject> object) {
  if (object == selected_) return;
  selected_ = object;
  // Moving the selection elsewhere, or to nothing, also ends the input in a focused field.
  if (Ref<InputField> field = InputField::Focused(); field && field->object != object)
    field->Deactivate();
}

void Pointer::Down(Vec2 screen) { Down(screen, TopmostAt(screen)); }

void Pointer::Down(Vec2 screen, Ref<SceneObject> target) {
  // A second press during the first is ignored, which keeps the pointer to a single touch.
  if (down_ || !EventSystem::TakesTouches()) return;
  down_ = true;
  // Starts from a fresh event, so nothing of the last drag or its lost click carries over.
  event_ = {.position = screen, .pressPosition = screen, .pressTime = Clock::Real()};
  event_.target = target;
  Enter(event_.target);
  auto control = event_.target ? event_.target->GetComponentInParent<Selectable>() : nullptr;
  Select(control ? control->object : nullptr);

  // The three roles are looked up separately and may fall to different objects: a button inside a
  // scrolling list can be pressed and clicked while the list takes the drag.
  event_.pressed = FindHandler<PointerDownHandler>(event_.target);
  clickable_ = FindHandler<PointerClickHandler>(event_.target);
  event_.dragged = FindHandler<DragHandler>(event_.target);
  Tell(event_.pressed, &PointerDownHandler::OnPointerDown, event_);
  // Set after OnPointerDown was told. An object that only handles clicks thus counts as pressed
  // too, and loses its click when another object takes the drag.
  if (!event_.pressed) event_.pressed = clickable_;
  Tell(event_.dragged, &PotentialDragHandler::OnInitializePotentialDrag, event_);
}

void Pointer::Move(Vec2 screen) {
  if (!down_ || screen == event_.position) return;
  event_.delta = screen - event_.position;
  event_.position = screen;
  event_.target = TopmostAt(screen);
  Enter(event_.target);
  if (!event_.dragged) return;
  if (!event_.dragging) {
    auto system = EventSystem::Current();
    auto threshold = static_cast<float>(system ? system->pixelDragThreshold : 10);
    // With a threshold of 10, a press at x = 100 starts no drag at 106, but does at 110. The
    // distance is measured from the press and not from the last move.
    if (event_.useDragThreshold && (screen - event_.pressPosition).Length() < threshold) return;
    event_.dragging = true;
    Tell(event_.dragged, &BeginDragHandler::OnBeginDrag, event_);
    // Release the pressed object when a different one takes the drag.
    if (event_.pressed != event_.dragged) {
      Tell(event_.pressed, &PointerUpHandler::OnPointerUp, event_);
      event_.pressed = {};
      event_.canClick = false;
    }
  }
  // The move that begins the drag also counts as its first step, right after OnBeginDrag.
  Tell(event_.dragged, &DragHandler::OnDrag, event_);
}

void Pointer::Up(Vec2 screen) {
  if (!down_) return;
  // Brings target, enter and exit events and the drag up to the final position before the release
  // is judged.
  Move(screen);
  Release(true);
}

void Pointer::Cancel() {
  if (down_) Release(false);
}

void Pointer::Release(bool click) {
  // Cleared first, so handlers that ask IsDown already see the pointer as released.
  down_ = false;
  Ref<SceneObject> target = event_.target;
  Tell(event_.pressed, &PointerUpHandler::OnPointerUp, event_);
  // Compares the click handlers and not the objects hit: pressing a button's label and letting go
  // on its icon is still a click, while letting go on another button is none.
  if (click && event_.canClick && clickable_ &&
      FindHandler<PointerClickHandler>(target) == clickable_)
    Tell(clickable_, &PointerClickHandler::OnPointerClick, event_);
  if (event_.dragging) {
    // The drop is told before the end of the drag, so the receiver can still read event_.dragged.
    // A cancelled touch skips the drop, but the dragged object still gets its OnEndDrag.
    if (click) Tell(FindHandler<DropHandler>(target), &DropHandler::OnDrop, event_);
    Tell(event_.dragged, &EndDragHandler::OnEndDrag, event_);
  }
  event_.dragging = false;
  event_.pressed = event_.dragged = {};
  Enter({});
}

// --- for the terminal and tests -----------------------------------------------------------------

namespace {

// Either an obstacle in words, or, if that is empty, the point to touch and the object that the
// touch hits there.
struct Aim {
  std::string obstacle;
  Vec2 screen;
  Ref<SceneObject> hit;
};

// Returns the first reason why a player couldn't touch the control. The hit test comes last, after
// the checks that need no position.
Aim AimAt(Ref<Component> control) {
  if (!control) return {"there is no such control"};
  SceneObject& object = *control->object;
  std::string name = object.Path();
  if (!object.IsActive()) return {name + " is not shown"};
  if (!control->IsEnabled()) return {name + " is switched off"};
  if (auto* selectable = detail::As<Selectable>(control.Get());
      selectable && !selectable->IsInteractable())
    return {name + " can't be used now"};
  if (!EventSystem::TakesTouches()) return {"the screen takes no touches now"};
  Canvas::UpdateAll();
  bool loose = IsLoose(object);
  Vec2 center = object.GetRect().Center();
  if (auto* collider = detail::As<Collider>(control.Get())) center = Vec2(collider->center);
  // A loose object lies one unit a pixel, so its world position already is the screen position.
  Vec2 at = loose ? Vec2(object.ToWorld(center)) : LocalToScreen(object, center);
  Vec2 screen = Screen::Current().Size(), size = object.Size();
  // The far edges are excluded: on a screen 1080 wide, x = 1079 is the last column inside.
  bool outside = at.x < 0 || at.y < 0 || at.x >= screen.x || at.y >= screen.y;
  if (outside && !loose && size.x > 0 && size.y > 0) return {name + " is outside of the screen"};
  // If content gives the object no size, its position is meaningless too.
  if (!loose) at = {std::clamp(at.x, 0.f, screen.x - 1), std::clamp(at.y, 0.f, screen.y - 1)};
  Ref<SceneObject> hit = Hit(at, &object);
  if (!hit) return {name + " takes no touches"};
  // Hitting a descendant is fine, as the search for handlers climbs from there to the control.
  // Anything else lies in front of it.
  if (!hit->IsUnder(object)) return {name + " is covered by " + hit->Path()};
  return {{}, at, hit};
}

void TouchAt(const Aim& aim) {
  // Down would ignore the new touch if an earlier one were still held.
  Pointer::Current().Cancel();
  // Hands over the object that was found. A new hit test wouldn't know the wanted control and
  // could miss one without an image.
  Pointer::Current().Down(aim.screen, aim.hit);
}

}  // namespace

PressResult CanPress(Ref<Component> control) { return {AimAt(control).obstacle}; }

PressResult Hold(Ref<Component> control) {
  Aim aim = AimAt(control);
  if (aim.obstacle.empty()) TouchAt(aim);
  return {aim.obstacle};
}

PressResult Press(Ref<Component> control) {
  Aim aim = AimAt(control);
  if (!aim.obstacle.empty()) return {aim.obstacle};
  // Looks from the hit object upwards, so a parent's handler is enough for a real press.
  if (!FindHandler<PointerDownHandler>(aim.hit) && !FindHandler<PointerClickHandler>(aim.hit)) {
    Input::Current().Tap(aim.screen);  // for code that polls the touches
    return {};
  }
  TouchAt(aim);
  // Released at the same position, where Move returns at once, so the target found by the aim
  // stays in place for the click.
  Pointer::Current().Up();
  return {};
}

PressResult EnterText(Ref<Component> inputField, std::string_view text) {
  Ref<InputField> field = inputField ? detail::As<InputField>(inputField.Get()) : nullptr;
  if (!field) return {"there is no such input field"};
  // The tap goes first, so a field that is covered or disabled keeps its text and the obstacle is
  // returned.
  PressResult result = Press(field);
  if (!result) return result;
  if (text.empty()) {
    // Empties the field by typing: one backspace for each element of the old text, 3 for "abc".
    field->Type(std::string(field->GetText().size(), '\b'));
  } else {
    // The old text goes without notice, so that listeners hear of the typed text and not of an
    // empty field in between.
    field->SetTextWithoutNotify({});
    field->Type(text);
  }
  return {};
}

}  // namespace engine
