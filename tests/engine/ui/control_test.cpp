/*
 * Works the controls as a player would, through presses, drags and typed text, and checks both
 * their state and the events they send. Press looks up where a control lies, touches there and, if
 * the touch can't arrive, names the obstacle. Many tests collect events in a string or list named
 * heard and empty it with std::exchange, so that each comparison covers just the steps since the
 * last one. Positions are given in the 1280 by 720 space of the test canvas.
 */
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_test.h"

namespace engine {
namespace {

class ControlTest : public UITest {
 protected:
  // Without a parent the button ends up under the canvas, as the paths in the tests show. The
  // Graphic gives it an area that can be touched and can cover others.
  Ref<Button> MakeButton(std::string name, Rect place, Ref<SceneObject> parent = {}) {
    auto button = Make<Button>(std::move(name), place, parent);
    button->object->AddComponent<Graphic>();
    return button;
  }
};

TEST_F(ControlTest, PressGoesTheWayOfATouch) {
  auto button = MakeButton("Spin", {100, 100, 200, 50});
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  EXPECT_TRUE(Press(button));
  EXPECT_EQ(clicks, 1);

  button->interactable = false;
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin can't be used now");
  button->interactable = true;
  // Made after the button, so it lies on top of it, and it fills the whole screen.
  auto cover = Make<Graphic>("Popup", {0, 0, 1280, 720});
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin is covered by Canvas/Popup");
  cover->object->AddComponent<CanvasGroup>()->blocksRaycasts = false;
  EXPECT_TRUE(Press(button));
  button->object->SetActive(false);
  EXPECT_EQ(Press(button).obstacle, "Canvas/Spin is not shown");
  // Only the two presses that got through have clicked; a refused press must leave no trace.
  EXPECT_EQ(clicks, 2);
}

// Content may state no more than that there is a button.
TEST_F(ControlTest, PressNeedsNeitherPictureNorSize) {
  // Once below the canvas and once as a root of its own. A and B have no place or size of their
  // own, so each press must still find the button it was meant for.
  for (Ref<SceneObject> parent : {canvas, Ref<SceneObject>()}) {
    auto screen = SceneObject::Create("Screen", parent);
    auto button = SceneObject::Create("A", screen)->AddComponent<Button>();
    auto other = SceneObject::Create("B", screen)->AddComponent<Button>();
    std::string clicked;
    button->onClick.Add([&] { clicked += 'A'; });
    other->onClick.Add([&] { clicked += 'B'; });
    EXPECT_TRUE(Press(button) && Press(other));
    EXPECT_EQ(clicked, "AB");
    auto cover = SceneObject::Create("Cover", screen);
    cover->SetSizeDelta({100, 100});
    cover->AddComponent<Graphic>();
    EXPECT_EQ(Press(button).obstacle, button->object->Path() + " is covered by " + cover->Path());
  }
}

// A list and a drop-down of a screen that is opened by itself, as content makes them up.
TEST_F(ControlTest, MadeUpLists) {
  auto screen = SceneObject::Create("Screen");
  auto dropdown = SceneObject::Create("Sort", screen)->AddComponent<Dropdown>();
  dropdown->AddOptions({"A", "B"});
  EXPECT_TRUE(Press(dropdown));
  EXPECT_TRUE(Press(dropdown->ShownItems()[1]));
  EXPECT_EQ(dropdown->Value(), 1);

  int clicked = -1;
  auto list = SceneObject::Create("List", canvas)->AddComponent<LoopListView>();
  list->Init(50, [&](Ref<LoopListView> view, int index) {
    auto row = view->NewItem("Button");
    // If NewItem hands back a row that was used before, its old listener would still report
    // another index. So listeners are cleared before the new one is added, which holds its index
    // by value.
    row->GetComponent<Button>()->onClick.Clear();
    row->GetComponent<Button>()->onClick.Add([&clicked, index] { clicked = index; });
    return row;
  });
  EXPECT_TRUE(Press(list->GetShownItem(9)->GetComponent<Button>()));
  EXPECT_EQ(clicked, 9);
}

TEST_F(ControlTest, ScalerFitsTheReferenceResolution) {
  auto scaler = canvas->AddComponent<CanvasScaler>();
  scaler->uiScaleMode = ScaleMode::ScaleWithScreenSize;
  scaler->referenceResolution = {1280, 720};
  Screen::Current().width = 2400;
  Screen::Current().height = 1080;
  // At 1 the height decides: 1080 / 720 is a scale of 1.5, and 2400 / 1.5 gives a width of 1600.
  // At 0 the width decides: 2400 / 1280 is 1.875, and 1080 / 1.875 gives a height of 576. The
  // canvas takes on a change only in UpdateAll.
  scaler->matchWidthOrHeight = 1;
  Canvas::UpdateAll();
  EXPECT_EQ(canvas->Size(), (Vec2{1600, 720}));
  EXPECT_EQ(Vec2(canvas->WorldCorners()[2]), (Vec2{2400, 1080}));
  scaler->matchWidthOrHeight = 0;
  Canvas::UpdateAll();
  EXPECT_EQ(canvas->Size(), (Vec2{1280, 576}));
}

TEST_F(ControlTest, TogglesOfAGroup) {
  auto group = canvas->AddComponent<ToggleGroup>();
  std::vector<Ref<Toggle>> toggles;
  std::string heard;
  for (int i = 0; i < 3; ++i) {
    auto toggle = Make<Toggle>("T" + std::to_string(i), {100.f * static_cast<float>(i), 0, 50, 50});
    toggle->group = group;
    toggle->graphic = Make<Graphic>("Mark", {}, toggle->object);
    toggle->onValueChanged.Add(
        [&heard, i](bool on) { heard += std::to_string(i) + (on ? "+ " : "- "); });
    // The toggle was already active when its group was set, so it is switched off and on again to
    // make it join.
    toggle->object->SetActive(false);
    toggle->object->SetActive(true);  // takes part from here on
    toggles.push_back(toggle);
  }
  auto marked = [&] {
    std::string marks;
    for (const auto& toggle : toggles) marks += toggle->graphic->IsEnabled() ? 'x' : '.';
    return marks;
  };
  EXPECT_EQ(marked(), "...");
  toggles[0]->SetIsOn(true);
  EXPECT_EQ(marked(), "x..");
  EXPECT_TRUE(Press(toggles[2]));
  EXPECT_EQ(marked(), "..x");
  // The toggle that loses its mark reports before the one that gains it, so a listener never hears
  // of two being on.
  EXPECT_EQ(std::exchange(heard, ""), "0+ 0- 2+ ");
  EXPECT_TRUE(Press(toggles[2]));  // one has to stay on
  // The group still turns the third toggle off, but neither of them reports it.
  toggles[1]->SetIsOnWithoutNotify(true);
  EXPECT_EQ(heard, "");
  EXPECT_EQ(group->ActiveToggle(), toggles[1]);
  group->allowSwitchOff = true;
  EXPECT_TRUE(Press(toggles[1]));
  EXPECT_FALSE(group->AnyOn());
}

TEST_F(ControlTest, SliderFollowsTheFinger) {
  auto slider = Make<Slider>("Slider", {100, 100, 200, 20});
  slider->object->AddComponent<Graphic>();
  slider->maxValue = 10;
  slider->wholeNumbers = true;
  std::vector<float> heard;
  slider->onValueChanged.Add([&](float value) { heard.push_back(value); });
  slider->SetValue(3.4f);
  slider->SetValue(3);
  slider->SetValue(99);
  // The slider spans x from 100 to 300 for values 0 to 10. Pressing at 110 gives 0.5, rounded to
  // 1, and 201 gives 5.05, rounded to 5. The finger is followed although it leaves the slider
  // upwards. Setting 3 again is silent, and 99 is held at 10.
  Drag({110, 110}, {201, 400}, 1);
  EXPECT_EQ(heard, (std::vector<float>{3, 10, 1, 5}));
}

TEST_F(ControlTest, InputField) {
  auto field = Make<InputField>("Name", {100, 100, 200, 20});
  field->textComponent = Make<Text>("Text", {}, field->object);
  std::string heard;
  field->onValueChanged.Add([&](const std::string& text) { heard += "=" + text; });
  field->onEndEdit.Add([&](const std::string& text) { heard += "." + text; });

  field->characterLimit = 4;  // an emoji counts as two
  // 가, the emoji and b fill 1 + 2 + 1 units, so the second emoji no longer fits and sends no
  // event.
  EXPECT_TRUE(EnterText(field, "가😀b😀"));
  EXPECT_EQ(std::exchange(heard, ""), "=가=가😀=가😀b");
  // The first backspace takes b and the second the whole emoji, never half of it.
  field->Type("\b\b");
  EXPECT_EQ(field->GetText(), "가");
  auto other = MakeButton("Other", {400, 100, 50, 50});
  EXPECT_TRUE(Press(other));  // takes the focus away
  EXPECT_EQ(std::exchange(heard, ""), "=가😀=가.가");
  // Typing without the focus does nothing. SetText works regardless, but is cut to the limit of 4.
  field->Type("x");
  field->SetText("12345");
  EXPECT_EQ(std::exchange(heard, ""), "=1234");

  struct Case {
    ContentType type;
    const char* typed;
    const char* taken;
  };
  // Characters are judged one by one against the text so far: a minus counts only at the start,
  // and a second point or @ is dropped while the rest goes on.
  const Case cases[] = {{ContentType::IntegerNumber, "-1-2.3a", "-123"},
                        {ContentType::DecimalNumber, "1.2.3", "1.23"},
                        {ContentType::Alphanumeric, "a 1_한B", "a1B"},
                        {ContentType::EmailAddress, "a@b@c.d e", "a@bc.de"},
                        {ContentType::Standard, "한 글", "한 글"}};
  // Zero means no limit; the e-mail row alone needs seven characters.
  field->characterLimit = 0;
  for (const Case& each : cases) {
    field->contentType = each.type;
    EXPECT_TRUE(EnterText(field, each.typed));
    EXPECT_EQ(field->GetText(), each.taken);
  }
  field->contentType = ContentType::Password;
  // Returning 0 drops the character.
  field->onValidateInput = [](const std::string&, int, char32_t c) { return c == 'x' ? 0 : c; };
  // The line break isn't taken as text but ends the editing, which is why the focus is gone. The
  // text component shows only dots, while GetText keeps what was typed.
  EXPECT_TRUE(EnterText(field, "axb\n"));
  EXPECT_EQ(field->GetText(), "ab");
  EXPECT_EQ(field->textComponent->text, "●●");
  EXPECT_FALSE(field->IsFocused());

  auto name = Make<InputField>("Name", {100, 200, 200, 20});
  // The listener changes the text while it is being told of a change. This comes to an end only
  // because setting the same text again sends no event: abc becomes ab, and ab stays.
  name->onValueChanged.Add([&](const std::string& text) { name->SetText(text.substr(0, 2)); });
  EXPECT_TRUE(EnterText(name, "abccc"));
  EXPECT_EQ(name->GetText(), "ab");
}

TEST_F(ControlTest, Dropdown) {
  auto dropdown = Make<Dropdown>("Sort", {100, 400, 200, 30});
  dropdown->captionText = Make<Text>("Caption", {}, dropdown->object);
  EXPECT_TRUE(Press(dropdown));
  EXPECT_FALSE(dropdown->IsExpanded());  // the options are still to come
  dropdown->AddOptions({"Name", "Money", "Level"});
  std::vector<int> heard;
  dropdown->onValueChanged.Add([&](int value) { heard.push_back(value); });
  // Lies right under the drop-down, where the opened list will cover it.
  auto button = MakeButton("Below", {100, 310, 200, 30});

  EXPECT_TRUE(Press(dropdown));
  ASSERT_TRUE(dropdown->IsExpanded());
  EXPECT_FALSE(Press(button));  // the list lies over it
  EXPECT_TRUE(Press(dropdown->ShownItems()[2]));
  EXPECT_FALSE(dropdown->IsExpanded());
  EXPECT_EQ(dropdown->captionText->text, "Level");
  EXPECT_TRUE(Press(button));

  // Neither call is heard: 2 is already chosen, and 7 is held at the last option, which is 2 as
  // well.
  dropdown->SetValue(2);
  dropdown->SetValue(7);
  EXPECT_EQ(heard, std::vector{2});
  EXPECT_TRUE(Press(dropdown));
  Input::Current().Tap({900, 50});  // beside the list
  // The tap is only queued above and needs time to be carried out.
  app.Step(2);
  EXPECT_FALSE(dropdown->IsExpanded());
}

TEST_F(ControlTest, SpritesShowTheState) {
  auto button = Make<Button>("Spin", {100, 100, 50, 50});
  auto image = button->object->AddComponent<Image>();
  auto plain = MakeAsset<Sprite>(), pressed = MakeAsset<Sprite>(), off = MakeAsset<Sprite>();
  image->sprite = plain;
  button->targetGraphic = image;
  button->transition = Transition::SpriteSwap;
  button->spriteState = {.pressed = pressed, .disabled = off};
  EXPECT_EQ(button->ShownSprite(), plain);
  Pointer::Current().Down({125, 125});
  EXPECT_EQ(button->ShownSprite(), pressed);
  // The finger is still down here, so being disabled has to win over being pressed.
  button->interactable = false;
  EXPECT_EQ(button->ShownSprite(), off);
}

TEST_F(ControlTest, AnAnimatorShowsTheState) {
  auto button = MakeButton("Spin", {100, 100, 50, 50});
  auto animator = button->object->AddComponent<Animator>();
  button->transition = Transition::Animation;
  // Collects the name of each state that is set, so one left on from before would show up beside
  // the new one. The names of SelectionState serve as the animator's parameter names.
  auto set = [&] {
    std::string names;
    for (const EnumEntry& state : EnumEntries<SelectionState>())
      if (animator->GetBool(state.name)) names += state.name;
    return names;
  };
  Pointer::Current().Down({125, 125});
  EXPECT_EQ(set(), "Pressed");
  Pointer::Current().Up({125, 125});
  EXPECT_EQ(set(), "Normal");

  auto events = canvas->AddComponent<EventSystem>();
  // With the event system off no touch is handed out at all, so the obstacle is the screen and not
  // a control.
  events->SetEnabled(false);
  EXPECT_EQ(Press(button).obstacle, "the screen takes no touches now");
  events->SetEnabled(true);
  EXPECT_TRUE(Press(button));
}

}  // namespace
}  // namespace engine
