// Buttons, lists of values, numbers made of pictures, and touches on objects of the world.
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/ui/anchors.h"
#include "app/ui/buttons.h"
#include "app/ui/input_settings.h"
#include "app/ui/sprite_number.h"
#include "app/ui/touch_buttons.h"
#include "engine/content/assets.h"
#include "engine/core/screen.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

Ref<SceneObject> MakeButton(Ref<SceneObject> parent, Vec2 at = {}) {
  Ref<SceneObject> made = SceneObject::Create("Button", parent);
  // The place is relative to the parent's anchor: on the canvas, -200 ends up at x = 640 - 200 =
  // 440.
  made->SetAnchoredPosition(at);
  made->SetSizeDelta({100, 50});
  made->AddComponent<Image>();
  return made;
}

TEST(SpriteNumber, ShowsDigitsAndCommas) {
  TestApp app;
  Ref<UISpriteNumber> widget = SceneObject::Create("Number")->AddComponent<UISpriteNumber>();
  // Each sprite is named after its digit so that the shown number can be read back from the names.
  for (int i = 0; i < 10; ++i) widget->spriteNumber.push_back(MakeAsset<Sprite>(std::to_string(i)));
  for (int i = 0; i < 7; ++i)
    widget->imageTarget.push_back(
        SceneObject::Create("Digit", widget->object)->AddComponent<Image>());
  // The gap in the middle stands for a comma that was not assigned and has to be passed over.
  widget->objectComma = {SceneObject::Create("Comma"), {}, SceneObject::Create("Comma")};
  // The first image is the ones digit, so each further digit goes in front. Commas are added at
  // the end, which makes their count visible but not their place.
  auto shown = [&] {
    std::string text;
    for (const Ref<Image>& image : widget->imageTarget)
      if (image->object->IsActive()) text.insert(0, image->sprite->name);
    for (const Ref<SceneObject>& comma : widget->objectComma)
      if (comma && comma->IsActive()) text += ',';
    return text;
  };
  // Seven images hold the lowest seven digits, so 2012345678 shows 2345678, and INT32_MIN shows
  // the end of 2147483648 without a sign. 1234567 needs two commas but the second is the empty
  // entry, so one appears; ten digits need three and show two.
  struct {
    int number;
    const char* shown;
  } cases[] = {{0, "0"},
               {999, "999"},
               {1000, "1000,"},
               {1234567, "1234567,"},
               {2012345678, "2345678,,"},
               {INT32_MIN, "7483648,,"}};
  for (auto& [number, expected] : cases) {
    widget->SetNumber(number);
    EXPECT_EQ(shown(), expected);
  }
  widget->SetNumber(5);
  widget->SetNumberColorTint(1, 0, 0, 1);
  // With 5 shown, the seventh image is hidden, and it must take the tint all the same for when a
  // longer number needs it.
  EXPECT_EQ(widget->imageTarget[6]->color, (Color{1, 0, 0, 1}));
  TweenUISpriteNumber::TweenNumber(widget, 105, 1);
  app.Run(0.5);
  EXPECT_GT(widget->GetNumber(), 5);
  // Passing true finishes the tween, so the number lands on 105 and does not stay at its halfway
  // value.
  Tween::KillOf(widget, true);
  EXPECT_EQ(shown(), "105");
}

class ControlsTest : public testing::Test {
 protected:
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  void SetUp() override { canvas->AddComponent<Canvas>(); }
};

TEST_F(ControlsTest, AScalerGivesWayUnderTheFinger) {
  Ref<SceneObject> holder = MakeButton(canvas);
  Ref<Button> button = holder->AddComponent<Button>();
  // A scale other than 1 shows that the scaler works from the object's own size: 2 shrinks to 1.9
  // and returns to 2.
  holder->SetLocalScale({2, 2, 1});
  holder->AddComponent<UIButtonScaler>();
  Input& input = Input::Current();
  input.TouchDown({640, 360});
  app.Run(0.2);
  EXPECT_FLOAT_EQ(holder->LocalScale().x, 1.9f);
  input.TouchUp({640, 360});
  app.Run(0.2);
  EXPECT_FLOAT_EQ(holder->LocalScale().x, 2);
  input.TouchDown({640, 360});
  app.Run(0.05);
  // Hiding in mid-press must bring back the full size. If the half-shrunk scale were taken as the
  // new rest size, the button would get smaller with each such press.
  holder->SetActive(false);  // while it gives way
  holder->SetActive(true);
  app.Run(0.2);
  EXPECT_FLOAT_EQ(holder->LocalScale().x, 2);
  input.TouchUp({640, 360});
  app.Step(2);
  // A button that cannot be used gives no sign of being pressed.
  button->interactable = false;
  input.TouchDown({640, 360});
  app.Run(0.2);
  EXPECT_FLOAT_EQ(holder->LocalScale().x, 2);
}

TEST_F(ControlsTest, TheMarkerGoesToAButton) {
  Ref<ButtonAni> row = canvas->AddComponent<ButtonAni>();
  row->SourceButton = {MakeButton(canvas, {-200, 30}), MakeButton(canvas, {200, 30})};
  row->Target = SceneObject::Create("Marker", canvas);
  row->fTime = 0.5f;
  // The row has buttons 0 and 1, so a call for 2 leaves the marker in the middle of the screen.
  row->SetAniX(2, true);
  app.Run(1);
  EXPECT_EQ(row->Target->Position(), Vec3(640, 360));
  row->SetAniX(1, false);
  app.Run(0.6);
  // The marker takes only x from the button, 640 + 200 = 840. The button's height of 30 does not
  // move it from 360.
  EXPECT_EQ(row->Target->Position(), Vec3(840, 360));
  EXPECT_TRUE(row->SourceButton[0]->IsActive());
  row->SetPosX(1);
  row->SetPosX(0);  // the later call counts
  app.Step();
  EXPECT_EQ(row->Target->Position(), Vec3(440, 360));
  EXPECT_FALSE(row->SourceButton[1]->IsActive());
}

class BetButton : public Component {
  COMPONENT(BetButton, Component)
 public:
  // The number followed by the exclamation mark shows that the bet is set before the money is
  // updated, since the second call relies on no argument of its own.
  std::string got;
  void SetBetPerLine(int bet) { got += std::to_string(bet); }
  void UpdateBetMoney() { got += "!"; }
};
FIELDS(BetButton)
METHODS(BetButton, SetBetPerLine, UpdateBetMoney)

TEST_F(ControlsTest, AListBoxSendsTheChosenNumber) {
  Ref<BetButton> target = canvas->AddComponent<BetButton>();
  Ref<ButtonListBox> box = canvas->AddComponent<ButtonListBox>();
  box->listBox = MakeButton(canvas, {10, 20});
  box->sendMessageTarget = canvas;
  box->sendMessageName = "SetBetPerLine";
  box->InitListBox();
  // A choice arrives as text and is turned into a number, with a minus sign allowed.
  box->SelectedListBox("-1");
  EXPECT_EQ(target->got, "-1!");
  EXPECT_FALSE(box->IsActive);
  // A closed list is not switched off but moved far to the side. Opening it again brings it back
  // to the place it had before.
  EXPECT_EQ(box->listBox->LocalPosition(), Vec3(3000, 0, 0));
  box->RepressListBoxButton();
  EXPECT_TRUE(box->IsActive);
  EXPECT_EQ(box->listBox->LocalPosition(), Vec3(10, 20));
  // Text that is no number throws before a message is sent, so the target's record stays as it
  // was. The list is closed even so.
  EXPECT_THROW(box->SelectedListBox("many"), std::invalid_argument);
  EXPECT_EQ(target->got, "-1!");
  EXPECT_FALSE(box->IsActive);
}

TEST_F(ControlsTest, TheArrowOfAnOpenDropdownPointsUp) {
  Ref<UIDropdown> dropdown = MakeButton(canvas)->AddComponent<UIDropdown>();
  Ref<SceneObject> arrow = SceneObject::Create("Arrow", dropdown->object);
  arrow->AddComponent<UIDropdownArrow>();
  dropdown->AddOptions({"a", "b"});
  app.Press(dropdown);
  // Turning the arrow is a mirrored y scale, undone when the list is hidden.
  EXPECT_EQ(arrow->LocalScale(), Vec3(1, -1, 1));
  dropdown->Hide();
  EXPECT_EQ(arrow->LocalScale(), Vec3(1, 1, 1));
}

// --- touches on colliders -----------------------------------------------------------------------

class Touched : public Component {
  COMPONENT(Touched, Component)
 public:
  // The trailing space after each entry keeps the messages apart when a touch causes several.
  std::string got;
  void OnMouseDownAction() { got += "down "; }
  void OnMouseExitAction() { got += "exit "; }
  void OnMouseUpAsButtonAction() { got += "click "; }
  void OnMouseTab() { got += "long "; }
};
FIELDS(Touched)
METHODS(Touched, OnMouseDownAction, OnMouseExitAction, OnMouseUpAsButtonAction, OnMouseTab)

class TouchTest : public testing::Test {
 protected:
  TestApp app;
  Ref<SceneObject> eye = SceneObject::Create("Camera");
  Ref<Touched> button = SceneObject::Create("Button")->AddComponent<Touched>();
  void SetUp() override {
    eye->SetPosition({0, 0, -10});
    // Without perspective the button's size in pixels does not depend on its distance, which the
    // pixel limits in these tests rely on.
    eye->AddComponent<Camera>()->orthographic = true;
    button->object->AddComponent<BoxCollider>();
  }
  // Down in the middle, where the button is 72 pixels wide; then up somewhere, some time later.
  std::string Touch(Vec2 move, double seconds = 0.1) {
    Input& input = Input::Current();
    input.TouchDown({640, 360});
    app.Run(seconds);
    if (move != Vec2{}) input.TouchMove(Vec2{640, 360} + move);
    // Frames have to pass between moving and letting go, so that leaving the button is noticed
    // before the release.
    app.Step(2);
    input.TouchUp(Vec2{640, 360} + move);
    app.Step(2);
    // The record is emptied on return, so each touch is judged by itself.
    return std::exchange(button->got, "");
  }
};

TEST_F(TouchTest, PressesClicksAndLongPresses) {
  eye->AddComponent<ButtonTouch>();
  EXPECT_EQ(Touch({}), "down click ");
  // The button reaches 36 pixels to each side of the middle: 20 is still on it and clicks, 100 is
  // off it and cancels.
  EXPECT_EQ(Touch({20, 0}), "down click ");
  EXPECT_EQ(Touch({100, 0}), "down exit ");
  // A press held for one second sends the long message, then ends with an exit. No click follows,
  // so one touch does not cause both actions.
  EXPECT_EQ(Touch({}, 1), "down long exit ");
  Ref<SceneObject> shield = SceneObject::Create("Shield");
  shield->SetPosition({0, 0, 5});  // also from behind
  shield->AddComponent<BoxCollider>();
  // A collider on this layer blocks the button for touches even though it lies further from the
  // camera, at z 5 against 0.
  shield->layer = Layers::kIgnoreRaycast;
  EXPECT_EQ(Touch({}), "");
}

TEST_F(TouchTest, NothingBehindAPopupIsPressed) {
  eye->AddComponent<ButtonTouch>();
  Ref<SceneObject> picture = SceneObject::Create("Canvas");
  picture->AddComponent<Canvas>();
  SceneObject::Create("Picture", picture)->AddComponent<Image>();
  // A canvas of its own does not block touches on the world. The popup and the loading display
  // opened below do.
  EXPECT_EQ(Touch({}), "down click ") << "a machine's own picture";
  Managers::Popup().CreateBasicMsgPopup("Title", "Text");
  app.Run(1);
  EXPECT_EQ(Touch({}), "");
  Managers::Popup().CloseAllPopup();
  Managers::Indicator().ShowLoading(true);
  EXPECT_EQ(Touch({}), "");
  Managers::Indicator().ShowLoading(false);
  app.Run(0.5);  // the dim background of a popup fades out
  EXPECT_EQ(Touch({}), "down click ");
}

TEST_F(TouchTest, TapsEndNearWhereTheyBegan) {
  eye->AddComponent<ButtonTouchTab>();
  // Here a long hold sends nothing extra and still clicks. What decides is the distance: 4 pixels
  // are allowed, while 6 cancel the tap although the finger is still on the button.
  EXPECT_EQ(Touch({4, 0}, 1), "down click ");
  EXPECT_EQ(Touch({6, 0}), "down exit ");
  EXPECT_EQ(Touch({100, 0}), "down exit ");
}

// --- places, times and input settings -----------------------------------------------------------

TEST(Anchors, FollowTheOldestOfAName) {
  TestApp app;
  Ref<UITarget> first = SceneObject::Create("Spot")->AddComponent<UITarget>();
  Ref<UITarget> second = SceneObject::Create("Other")->AddComponent<UITarget>();
  // A custom name takes the place of the object's own, so both targets now answer to Spot and the
  // older one wins.
  second->customName = "Spot";
  first->object->SetPosition({1, 2});
  second->object->SetPosition({3, 4});
  second->object->SetSize({50, 60});
  Ref<UITargetTrack> track = SceneObject::Create("Track")->AddComponent<UITargetTrack>();
  track->isTrackRectSize = true;
  app.Step();
  EXPECT_EQ(track->object->Position(), Vec3());
  track->targetName = "Spot";
  app.Step();
  EXPECT_EQ(track->object->Position(), Vec3(1, 2));
  // Once the older target is gone, the track moves on to the next of the same name, taking its
  // size too because isTrackRectSize is set. With no target left it keeps its last place.
  first->object->DestroyNow();
  app.Step();
  EXPECT_EQ(track->object->Position(), Vec3(3, 4));
  EXPECT_EQ(track->object->Size(), (Vec2{50, 60}));
  second->object->DestroyNow();
  app.Step();
  EXPECT_EQ(track->object->Position(), Vec3(3, 4));
}

TEST(Anchors, AnIntervalBeginsAnewWithEveryShowing) {
  TestApp app;
  Ref<SceneObject> notice = SceneObject::Create("Notice");
  Ref<ActiveInterval> interval = notice->AddComponent<ActiveInterval>();
  app.Run(1.5);
  notice->SetActive(false);
  // Showing again restarts the time. Were it to run on, the notice would be gone after 1.5 + 1.5
  // seconds; instead it goes within 2.1 seconds of the second showing.
  notice->SetActive(true);
  app.Run(1.5);
  EXPECT_TRUE(notice->IsActive());
  app.Run(0.6);
  EXPECT_FALSE(notice->IsActive());
  // With this set, the end of the interval destroys the object, so the reference itself becomes
  // empty.
  interval->IsDestroy = true;
  notice->SetActive(true);
  app.Run(2.1);
  EXPECT_FALSE(notice);
}

TEST(InputSettings, TheDragThresholdIsALength) {
  TestApp app;
  // The threshold in pixels is worked out from the screen's density, so the density has to be set
  // before the controller is added.
  Screen::Current().dpi = 440;
  Ref<EventSystem> events = SceneObject::Create("Events")->AddComponent<EventSystem>();
  events->object->AddComponent<EventSystemDragController>();
  EXPECT_EQ(events->pixelDragThreshold, 86);
  events->object->AddComponent<UGUIEventSystem>();
  EXPECT_EQ(events->GetComponent<InputModule>()->kind, InputKind::Touch);
}

}  // namespace
}  // namespace client
