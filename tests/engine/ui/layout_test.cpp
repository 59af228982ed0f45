/*
 * Checks how layout groups, size fitters and text measuring place and size boxes. The tests build
 * a small tree of objects, run one or more frames with app.Step() so that the layout is worked
 * out, and then compare rounded places or sizes with numbers that can be worked out by hand.
 * Places() turns a parent's children into one string, so a single comparison covers order,
 * position and size. LimitedWidth is a component made for these tests, which asks its own object
 * for a width while it is itself being asked.
 */
#include "engine/ui/layout.h"

#include "engine/ui/ui_test.h"

namespace engine {
namespace {

class LayoutTest : public UITest {
 protected:
  // Lower left corners and sizes of the children: "0,90:100x10 ...".
  static std::string Places(SceneObject& parent) {
    std::string text;
    for (SceneObject* child : parent.Children()) {
      // GetRect() is in an object's own space, so the child's corner is taken into the parent's
      // space and the parent's own corner is subtracted. The result doesn't depend on either
      // pivot.
      Rect own = child->GetRect(), outer = parent.GetRect();
      Vec3 at = child->ToParent({own.x, own.y});
      auto number = [](float v) { return std::to_string(std::lround(v)); };
      if (!text.empty()) text += ' ';
      text += number(at.x - outer.x) + ',' + number(at.y - outer.y) + ':' + number(own.width) +
              'x' + number(own.height);
    }
    return text;
  }
};

TEST_F(LayoutTest, RowsAndColumns) {
  struct Case {
    const char* what;
    std::function<void(LinearLayoutGroup&)> set;
    const char* horizontal;
    const char* vertical;
  };
  // In 300 x 100, children of 40 x 20 and 60 x 30.
  const Case cases[] = {
      {"spread over the room", [](auto&) {}, "0,80:40x20 140,70:60x30", "0,80:40x20 0,25:60x30"},
      {"packed at the middle",
       [](auto& g) {
         g.childForceExpandWidth = g.childForceExpandHeight = false;
         g.childAlignment = TextAnchor::MiddleCenter;
         // The row is 40 + 10 + 60 = 110 long, so it begins at (300 - 110) / 2 = 95 and the second
         // child at 95 + 40 + 10 = 145.
         g.spacing = 10;
       },
       "95,40:40x20 145,35:60x30", "130,60:40x20 120,20:60x30"},
      {"padding and order",
       [](auto& g) {
         g.childForceExpandWidth = g.childForceExpandHeight = false;
         // The first number moves the row in from the left, the third down from the top: 100 - 7 -
         // 20 = 73. With the order reversed, the 60 wide child stands at 5 and the other at 5 + 60
         // = 65.
         g.padding = {5, 6, 7, 8};
         g.reverseArrangement = true;
       },
       "65,73:40x20 5,63:60x30", "5,43:40x20 5,63:60x30"},
      {"sizes set by the group", [](auto& g) { g.childControlWidth = g.childControlHeight = true; },
       "0,0:150x100 150,0:150x100", "0,50:300x50 0,0:300x50"},
  };
  for (const Case& each : cases)
    for (bool across : {true, false}) {
      SCOPED_TRACE(each.what);
      auto box = MakeObject("Box", {0, 0, 300, 100});
      MakeObject("A", {0, 0, 40, 20}, box);
      MakeObject("B", {0, 0, 60, 30}, box);
      Ref<LinearLayoutGroup> group =
          across ? Ref<LinearLayoutGroup>(box->AddComponent<HorizontalLayoutGroup>())
                 : Ref<LinearLayoutGroup>(box->AddComponent<VerticalLayoutGroup>());
      each.set(*group);
      app.Step();
      EXPECT_EQ(Places(*box), across ? each.horizontal : each.vertical);
      // Each round builds a new box, so this one goes at once and doesn't wait for a later frame.
      box->DestroyNow();
    }
}

TEST_F(LayoutTest, Grid) {
  auto box = MakeObject("Box", {0, 0, 100, 100});
  for (int i = 0; i < 5; ++i) MakeObject("Cell", {0, 0, 1, 1}, box);
  auto grid = box->AddComponent<GridLayoutGroup>();
  grid->cellSize = {20, 10};
  // Four cells fit in a row, as 4 * 20 + 3 * 5 = 95 and a fifth would need 120. The fifth cell
  // goes 10 + 5 lower, from 90 to 75.
  grid->spacing = {5, 5};
  app.Step();
  EXPECT_EQ(Places(*box), "0,90:20x10 25,90:20x10 50,90:20x10 75,90:20x10 0,75:20x10");
  grid->constraint = GridConstraint::FixedColumnCount;
  // Two columns and three rows take 45 x 40 and still lie at the upper left of the box, from y =
  // 60 up. The first cell takes the lower right of that area, at 25,60, and the rest fill
  // leftwards, then upwards.
  grid->startCorner = GridCorner::LowerRight;
  app.Step();
  EXPECT_EQ(Places(*box), "25,60:20x10 0,60:20x10 25,75:20x10 0,75:20x10 25,90:20x10");
  EXPECT_EQ(PreferredWidth(*box), 45);
  EXPECT_EQ(PreferredHeight(*box), 40);
}

// Its own answer comes from the other components of its object, but not more than a limit.
class LimitedWidth : public LayoutElement {
  COMPONENT(LimitedWidth, LayoutElement)
 public:
  float most = 50;
  LayoutSize Measure(Axis axis) override {
    LayoutSize size = LayoutElement::Measure(axis);
    // PreferredWidth() below comes back to this method, since this component is on the object it
    // asks. The flag ends that second call here; without it the calls would never end.
    if (axis == Axis::Vertical || asking_) return size;
    asking_ = true;
    size.preferred = std::min(PreferredWidth(*object), most);
    asking_ = false;
    return size;
  }
  // While the question is out, the priority falls to -1, so that the other components' answer is
  // taken and not this one's.
  int LayoutPriority() override { return asking_ ? -1 : layoutPriority; }

 private:
  bool asking_ = false;
};
FIELDS(LimitedWidth, most)

TEST_F(LayoutTest, BoxesFollowTheirTexts) {
  auto box = MakeObject("Box", {0, 0, 0, 0});
  auto column = box->AddComponent<VerticalLayoutGroup>();
  column->childControlWidth = column->childControlHeight = true;
  column->padding = {5, 5, 0, 0};
  auto fitter = box->AddComponent<ContentSizeFitter>();
  fitter->horizontalFit = fitter->verticalFit = FitMode::PreferredSize;
  auto label = Make<Text>("Label", {}, box), note = Make<Text>("Note", {}, box);
  label->fontSize = note->fontSize = 20;
  label->text = "12345";
  note->text = "<color=#fff>잭팟</color>!";
  app.Step();
  // At font size 20 a Latin letter is 10 wide and a Hangul one 20, so both texts are 50 wide and
  // the tag adds nothing: 50 + 5 + 5 = 60. Two lines of 23 make 46.
  EXPECT_EQ(box->Size(), (Vec2{60, 46}));

  auto limit = label->object->AddComponent<LimitedWidth>();
  label->text = "12345 6789";
  app.Step();
  // The ten characters would take 100, which is cut to 50. The label then needs two lines, and
  // with the note the box is 3 * 23 = 69 high.
  EXPECT_EQ(PreferredWidth(*label->object), 50);
  EXPECT_EQ(box->Size(), (Vec2{60, 69}));  // the label wraps
  EXPECT_EQ(label->RenderedLineCount(), 2);

  note->object->SetActive(false);
  limit->most = 500;
  app.Step();
  EXPECT_EQ(box->Size(), (Vec2{110, 23}));
}

TEST_F(LayoutTest, LooksAgainOnlyWhenSomethingHasChanged) {
  auto box = MakeObject("Box", {0, 0, 200, 100});
  auto row = box->AddComponent<HorizontalLayoutGroup>();
  row->childForceExpandWidth = false;
  auto a = MakeObject("A", {0, 0, 40, 20}, box), b = MakeObject("B", {0, 0, 40, 20}, box);
  auto element = a->AddComponent<LayoutElement>();
  app.Step(2);
  // A tween may move what a group has placed.
  b->SetAnchoredPosition({150, -10});
  // A new object outside the box must not make the row place its children again, or b would jump
  // back to 40.
  MakeObject("Elsewhere", {0, 0, 10, 10});
  app.Step();
  EXPECT_EQ(Places(*box), "0,80:40x20 150,90:40x20");

  // The changes add up: each starts from what the one before has left. Places() goes by the order
  // of the children, so once b is the first sibling the first entry is b. A child that the group
  // skips keeps its last place and is still listed.
  const std::pair<std::function<void()>, const char*> changes[] = {
      {[&] { RebuildLayout(*box); }, "0,80:40x20 40,80:40x20"},
      {[&] { row->spacing = 5; }, "0,80:40x20 45,80:40x20"},
      {[&] { element->ignoreLayout = true; }, "0,80:40x20 0,80:40x20"},
      {[&] { element->SetEnabled(false); }, "0,80:40x20 45,80:40x20"},
      {[&] { b->SetAsFirstSibling(); }, "0,80:40x20 45,80:40x20"},
      {[&] { b->SetActive(false); }, "0,80:40x20 0,80:40x20"},
      {[&] { a->SetSizeDelta({10, 20}), b->SetActive(true); }, "0,80:40x20 45,80:10x20"},
  };
  for (const auto& [change, places] : changes) {
    change();
    app.Step();
    EXPECT_EQ(Places(*box), places);
  }
}

TEST_F(LayoutTest, TextMeasures) {
  struct Case {
    const char* text;
    float width;
    int lines;
    float widest;
  };
  // At font size 10 a Latin letter or blank is 5 wide and a Hangul letter 10. A width of 0 sets no
  // limit. In the last case the blank before the line break doesn't count, while the empty line
  // after it does.
  const Case cases[] = {
      {"", 0, 0, 0},
      {"abcd", 0, 1, 20},
      {"ab\ncdef", 0, 2, 20},
      {"ab cd ef", 25, 2, 25},  // at blanks
      {"abcdefgh", 20, 2, 20},  // a word longer than a line
      {"a < b", 0, 1, 25},      // no tag
      {"<b>ab</b><size=30>c</size>", 0, 1, 15},
      {"한글 ab", 25, 2, 20},
      {"ab \n", 0, 2, 10},
  };
  for (const Case& each : cases) {
    Text::Extent extent = Text::MeasureText(each.text, 10, each.width, true);
    EXPECT_EQ(extent.lines, each.lines) << each.text;
    EXPECT_FLOAT_EQ(extent.width, each.widest) << each.text;
  }
  auto text = Make<Text>("Text", {0, 0, 100, 50});
  text->text = "1234567890";
  text->bestFit = true;
  text->wrap = false;
  // Ten digits take 5 units for each unit of font size, so 20 is the largest size that fits in 100
  // without wrapping.
  EXPECT_EQ(text->RenderedFontSize(), 20);
}

}  // namespace
}  // namespace engine
