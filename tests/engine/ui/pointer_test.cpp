/*
 * Checks what a touch hits and which handlers hear of it, for canvas elements, for objects with
 * colliders seen by a camera, and for a scrolling area. Listener and Dragged write each call into
 * one shared string, so the tests compare the exact order of events across objects. Touches are
 * queued or simulated by Input, Drag() and Press(), and frames have to run before their events
 * arrive. Take() returns the string and empties it, so each expectation covers just what came
 * since the last one.
 */
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/collider.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/ui_test.h"

namespace engine {
namespace {

// Notes every call, with its object's name in front: "A:down A:up A:click".
class Listener : public UIBehaviour,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public PointerEnterHandler,
                 public PointerExitHandler {
  COMPONENT(Listener, UIBehaviour)
 public:
  // Not owned; it has to point to a string before the first event, as Note() writes through it
  // unchecked. MakeListener() sets it.
  std::string* heard = nullptr;
  void Note(const char* what) { *heard += object->name + ':' + what + ' '; }
  void OnPointerDown(PointerEvent&) override { Note("down"); }
  void OnPointerUp(PointerEvent&) override { Note("up"); }
  void OnPointerClick(PointerEvent&) override { Note("click"); }
  void OnPointerEnter(PointerEvent&) override { Note("enter"); }
  void OnPointerExit(PointerEvent&) override { Note("exit"); }
};
FIELDS(Listener)

class Dragged : public Listener,
                public PotentialDragHandler,
                public BeginDragHandler,
                public DragHandler,
                public EndDragHandler,
                public DropHandler {
  COMPONENT(Dragged, Listener)
 public:
  bool atOnce = false;
  void OnInitializePotentialDrag(PointerEvent& event) override {
    // Called before the drag has begun, so clearing the flag here lets the very first movement
    // start it.
    if (atOnce) event.useDragThreshold = false;
  }
  void OnBeginDrag(PointerEvent&) override { Note("begin"); }
  void OnDrag(PointerEvent& event) override {
    *heard += std::to_string(std::lround(event.delta.x)) + ' ';
  }
  void OnEndDrag(PointerEvent&) override { Note("end"); }
  void OnDrop(PointerEvent&) override { Note("drop"); }
};
FIELDS(Dragged, atOnce)

class PointerTest : public UITest {
 protected:
  std::string heard;
  template <class T = Listener>
  Ref<T> MakeListener(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    auto made = Make<T>(std::move(name), place, parent);
    // The graphic gives the listener an area that touches can hit. The word template is needed
    // because the type of made depends on T.
    made->object->template AddComponent<Graphic>();
    made->heard = &heard;
    return made;
  }
  std::string Take() { return std::exchange(heard, ""); }
};

TEST_F(PointerTest, PressReleaseClick) {
  auto a = MakeListener("A", {0, 0, 100, 100});
  MakeListener("B", {200, 0, 100, 100});
  Make<Graphic>("Picture", {0, 0, 100, 100}, a->object);  // passes touches on
  Input& input = Input::Current();
  // A tap takes two frames, one for the press and one for the release, as the two expectations
  // below show.
  input.Tap({50, 50});
  app.Step();
  EXPECT_EQ(Take(), "A:enter A:down ");
  app.Step();
  EXPECT_EQ(Take(), "A:up A:click A:exit ");

  input.TouchDown({50, 50});
  input.TouchMove({250, 50});
  input.TouchUp({250, 50});
  app.Step(3);
  // A was pressed, so A hears the release even though the touch is over B by then. There is no
  // click, because press and release weren't on the same object, and B hears no up.
  EXPECT_EQ(Take(), "A:enter A:down A:exit B:enter A:up B:exit ");

  input.TouchDown({50, 50});
  input.TouchCancel();
  app.Step(2);
  // A cancelled touch still ends the press with up, so a handler can undo what it did on down, but
  // it gives no click.
  EXPECT_EQ(Take(), "A:enter A:down A:up A:exit ");
}

TEST_F(PointerTest, DragBeginsPastTheThreshold) {
  canvas->AddComponent<EventSystem>()->pixelDragThreshold = 20;
  auto a = MakeListener<Dragged>("A", {0, 0, 100, 100});
  MakeListener("Button", {0, 0, 50, 50}, a->object);
  MakeListener<Dragged>("B", {200, 0, 100, 100});
  // Fifteen pixels stay under the threshold of 20, so the button is still clicked. Both objects
  // are entered, as A is the button's parent, but down goes to the nearest handler alone.
  Drag({25, 25}, {40, 25}, 1);
  EXPECT_EQ(Take(), "Button:enter A:enter Button:down Button:up Button:click Button:exit A:exit ");
  // Two moves of 100 pixels. The first passes the threshold: A begins to drag, and the button gets
  // its up early and no click. The drop on B comes before A's end.
  Drag({25, 25}, {225, 25}, 2);
  EXPECT_EQ(Take(),
            "Button:enter A:enter Button:down Button:exit A:exit A:begin Button:up 100 B:enter 100 "
            "B:drop A:end B:exit ");
  // Here one pixel is enough. A is both the pressed and the dragged object, so its press isn't
  // taken away and it gets a click along with its own drop.
  a->atOnce = true;
  Drag({75, 75}, {76, 75}, 1);
  EXPECT_EQ(Take(), "A:enter A:down A:begin 1 A:up A:click A:drop A:end A:exit ");
}

TEST_F(PointerTest, TopmostElement) {
  auto low = Make<Graphic>("Low", {0, 0, 300, 300});
  auto high = Make<Graphic>("High", {100, 100, 100, 100});
  auto at = [](float x, float y) {
    Ref<SceneObject> hit = TopmostAt({x, y});
    return hit ? hit->name : "";
  };
  EXPECT_EQ(at(150, 150), "High");
  EXPECT_EQ(at(50, 50), "Low");
  EXPECT_EQ(at(400, 50), "");
  high->object->SetLocalAngles({0, 0, 45});  // about its lower left corner
  // The turned square stands on its corner at 100,100 and reaches up to about 100,241. So 190,110
  // is now outside it, though inside the unturned one, and with 100,230 it is the other way round.
  EXPECT_EQ(at(190, 110), "Low");
  EXPECT_EQ(at(100, 230), "High");
  high->object->SetLocalAngles({});
  low->object->SetAsLastSibling();
  EXPECT_EQ(at(150, 150), "Low");

  auto above = high->object->AddComponent<Canvas>();
  above->sortingOrder = 1;
  // The sorting order has no effect until overrideSorting is set; until then the nested canvas
  // keeps its place among its siblings.
  EXPECT_EQ(at(150, 150), "Low");
  above->overrideSorting = true;
  EXPECT_EQ(at(150, 150), "High");
  auto raycaster = high->object->AddComponent<GraphicRaycaster>();
  EXPECT_EQ(raycaster->Raycast({150, 150}), high->object);
  // With its raycaster disabled, the nested canvas no longer catches touches, and they reach what
  // lies below.
  raycaster->SetEnabled(false);
  EXPECT_EQ(at(150, 150), "Low");

  low->object->AddComponent<RectMask>();
  Make<Graphic>("Inside", {200, 200, 200, 200}, low->object);
  EXPECT_EQ(at(250, 250), "Inside");
  // The child reaches to 400, but its parent's mask cuts it off at 300, for touches too.
  EXPECT_EQ(at(350, 350), "");
  // Holds for the object and its children, so neither Low nor Inside is hit at 250,250.
  low->object->AddComponent<CanvasGroup>()->blocksRaycasts = false;
  EXPECT_EQ(at(250, 250), "");
}

TEST_F(PointerTest, CamerasAndColliders) {
  auto eye = SceneObject::Create("Camera")->AddComponent<Camera>();
  eye->object->tag = "MainCamera";
  eye->object->SetPosition({10, 0, -100});
  eye->orthographic = true;
  eye->orthographicSize = 3.6f;
  // The third number is the distance from the camera: 100 ahead of z = -100 is z = 0. Half the
  // height is 3.6 units for 360 pixels, so a unit is 100 pixels and the right edge is 6.4 units
  // from the middle.
  EXPECT_EQ(eye->ScreenToWorld({640, 360, 100}), Vec3(10, 0, 0));
  Vec3 corner = eye->WorldToScreen({10 + 6.4f, 3.6f, 0});
  EXPECT_NEAR(corner.x, 1280, 1e-3);
  EXPECT_NEAR(corner.y, 720, 1e-3);
  EXPECT_NEAR(corner.z, 100, 1e-3);

  auto put = [&](std::string name, Vec3 place) {
    auto object = SceneObject::Create(std::move(name));
    object->SetPosition(place);
    return object;
  };
  auto box = put("Box", {10, 0, 5})->AddComponent<BoxCollider>();
  auto ball = put("Ball", {11, 0, 0})->AddComponent<SphereCollider>();
  RayHit hit = Raycast(eye->ScreenRay({640, 360}));
  EXPECT_EQ(hit.collider, box);
  // The box is one unit deep around z = 5, so the ray meets its near face at 4.5. The ball is one
  // unit to the right, which is 100 pixels, at 740.
  EXPECT_EQ(hit.point, Vec3(10, 0, 4.5f));
  EXPECT_EQ(Raycast(eye->ScreenRay({740, 360})).collider, ball);
  EXPECT_FALSE(Raycast(eye->ScreenRay({640, 360}), Layers::Mask("UI")));

  // The same through a camera that sees in perspective, turned about.
  eye->orthographic = false;
  eye->object->SetPosition({10, 0, 105});
  // The camera is now behind the box and looks back along z, so the box is in the middle of the
  // screen again, 100 units away.
  eye->object->SetAngles({0, 180, 0});
  EXPECT_EQ(Raycast(eye->ScreenRay({640, 360})).collider, box);
  // There and back works because the screen point keeps its distance from the camera as z.
  Vec3 there = eye->ScreenToWorld(eye->WorldToScreen({3, -2, 1}));
  EXPECT_LT((there - Vec3(3, -2, 1)).Length(), 1e-3f);

  // Touches reach what has a collider, unless a canvas is in front.
  auto listener = box->object->AddComponent<Listener>();
  listener->heard = &heard;
  EXPECT_TRUE(Press(listener));
  EXPECT_EQ(Take(), "Box:enter Box:down Box:up Box:click Box:exit ");
  EXPECT_TRUE(Press(ball));  // nobody listens there: the touch is to be seen
  app.Step();
  EXPECT_TRUE(Input::Current().PointerWentDown());
  // Covers the middle of the screen, where the box is seen.
  Make<Graphic>("Cover", {600, 300, 100, 100});
  EXPECT_EQ(Press(listener).obstacle, "Box is covered by Canvas/Cover");
}

TEST_F(PointerTest, CanvasSeenByACamera) {
  auto eye = SceneObject::Create("Camera")->AddComponent<Camera>();
  eye->orthographic = true;
  auto seen = canvas->GetComponent<Canvas>();
  seen->renderMode = RenderMode::ScreenCamera;
  seen->worldCamera = eye;
  auto button = Make<Graphic>("Button", {1000, 600, 100, 100});
  app.Step();
  EXPECT_EQ(canvas->Size(), (Vec2{1280, 720}));
  // The canvas fills the camera's view, so its upper edge is at the camera's half height, which is
  // 5 here as nothing has set it.
  EXPECT_NEAR(canvas->WorldCorners()[1].y, 5, 1e-4);
  EXPECT_EQ(TopmostAt({1050, 650}), button->object);
  eye->orthographicSize = 1;
  // The camera now draws to the right half of the screen, so the canvas is 640 wide. The button
  // begins at 1000 on it and lies outside the view.
  eye->rect = {0.5f, 0, 0.5f, 1};
  app.Step();
  EXPECT_EQ(canvas->Size(), (Vec2{640, 720}));
  EXPECT_EQ(TopmostAt({1050, 650}), nullptr);
}

TEST_F(PointerTest, ScrollRect) {
  auto scroll = Make<ScrollRect>("Scroll", {0, 0, 200, 200});
  scroll->object->AddComponent<Graphic>();
  scroll->content = MakeObject("Content", {0, -800, 200, 1000}, scroll->object);
  scroll->horizontal = false;
  int begun = 0, ended = 0, moved = 0;
  scroll->onBeginDrag.Add([&] { ++begun; });
  scroll->onEndDrag.Add([&] { ++ended; });
  scroll->onValueChanged.Add([&](Vec2) { ++moved; });
  EXPECT_FLOAT_EQ(scroll->VerticalNormalizedPosition(), 1);
  scroll->SetVerticalNormalizedPosition(0.5f);
  // The content is 800 higher than the view. At 1 its top is in line and its position is -800, at
  // 0 it is 0, so one half gives -400.
  EXPECT_FLOAT_EQ(scroll->content->AnchoredPosition().y, -400);
  EXPECT_EQ(moved, 1);

  Drag({100, 50}, {150, 150}, 30);
  EXPECT_EQ(begun + ended, 2);
  float released = scroll->content->AnchoredPosition().y;
  EXPECT_NEAR(released, -300, 10);  // less what it takes to begin
  // The drag also went 50 to the side, which must not move the content with horizontal switched
  // off.
  EXPECT_EQ(scroll->content->AnchoredPosition().x, 0);
  app.Run(2);
  EXPECT_GT(scroll->content->AnchoredPosition().y, released + 20);  // it runs on
  scroll->inertia = false;
  Drag({100, 190}, {100, 10});
  Drag({100, 10}, {100, 190});
  Drag({100, 10}, {100, 190});
  Drag({100, 10}, {100, 190});
  // Three drags up against one down take the content beyond 0. It comes back even without inertia,
  // and once it rests, onValueChanged must fall silent.
  EXPECT_GT(scroll->content->AnchoredPosition().y, 10);  // past its end, and back
  app.Run(1);
  EXPECT_NEAR(scroll->content->AnchoredPosition().y, 0, 1e-3);
  int before = moved;
  app.Run(1);
  EXPECT_EQ(moved, before);
}

}  // namespace
}  // namespace engine
