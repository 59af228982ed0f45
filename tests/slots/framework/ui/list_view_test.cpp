/*
 * Tests scrolling lists and what is built around them: a list that holds an object per item, a
 * recycling list that lends a few rows to a thousand numbers, panels of step buttons and a
 * paytable with page markers. Items builds a list of fixed measures, so that expected positions
 * can be worked out: coordinates count from the middle of the list, the view reaches from 175 down
 * to -175, and each item starts 110 after the one before. Jumps are checked after a frame and
 * timed moves after their duration has passed, because activity and button states follow the
 * scrolling position.
 */
#include "slots/framework/ui/lists/base_list_view.h"

#include <gmock/gmock.h>

#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/ui/lists/list_control_panels.h"
#include "slots/framework/ui/lists/paytable_list.h"
#include "slots/framework/ui/lists/recycler_list_view.h"
#include "test_app.h"

namespace slots {
namespace {

using ::testing::ElementsAre;

// A list of 400 x 350 with items of 100 x 100, 10 apart.
struct Items {
  TestApp app;
  Ref<ListView> list;

  explicit Items(int count, BaseListView::Direction direction = BaseListView::Direction::Vertical) {
    Ref<SceneObject> canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    Ref<SceneObject> object = SceneObject::Create("List", canvas);
    object->SetSize({400, 350});
    // Kept inactive until direction and space are set, so that the list first becomes active with
    // its final settings.
    object->SetActive(false);
    list = object->AddComponent<ListView>();
    list->direction = direction;
    list->space = 10;
    object->SetActive(true);
    for (int i = 0; i < count; ++i) Add(INT32_MAX);
    app.Step();
  }
  Ref<SceneObject> Add(int index) {
    Ref<SceneObject> item = SceneObject::Create(std::to_string(list->GetCount()));
    item->SetSize({100, 100});
    // With the pivot in the upper left corner, an item's position is its upper edge, which is what
    // Top returns; the lower edge is Top - 100.
    item->SetPivot({0, 1});
    // Gives the pointer something to hit: the touch test expects to find the item itself under a
    // point.
    item->AddComponent<Graphic>();
    list->AddItem(item, index);
    return item;
  }
  float Top(int index) { return list->GetItem(index)->LocalPosition().y; }
  std::vector<int> Shown() {
    std::vector<int> shown;
    for (int i = 0; i < list->GetCount(); ++i)
      if (list->GetItem(i)->IsActive()) shown.push_back(i);
    return shown;
  }
  // In steps of a frame each.
  void Drag(Vec2 by, int frames) {
    // Starts in the middle of the list; the distance is in the list's own units and is converted
    // to screen points. Each move follows a frame, so the drag has a speed: 150 in 10 frames is 15
    // a frame. The release comes straight after the last move, while that speed still counts.
    Vec2 from = LocalToScreen(*list->object, {0, 0}), to = LocalToScreen(*list->object, by);
    Pointer::Current().Down(from);
    for (int i = 1; i <= frames; ++i) {
      app.Step();
      Pointer::Current().Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    }
    Pointer::Current().Up();
  }
};

TEST(SlotList, OnlyWhatIsInViewIsActive) {
  Items t(20);
  // Item 3 starts at 175 - 330 = -155 and is partly in view; item 4 would start at -265, below the
  // edge at -175.
  EXPECT_THAT(t.Shown(), ElementsAre(0, 1, 2, 3));
  EXPECT_EQ(t.Top(0), 175);
  EXPECT_EQ(t.Top(3), -155);
  EXPECT_EQ(t.list->GetItem(0)->LocalPosition().x, -50);  // in the middle, whatever its pivot is

  t.list->GoTo(10);
  t.app.Step();
  EXPECT_THAT(t.Shown(), ElementsAre(10, 11, 12, 13));
  t.list->GoToLast();  // ends with the view
  t.app.Step();
  // The lower edge of the last item meets the lower edge of the view.
  EXPECT_EQ(t.Top(19) - 100, -175);
  t.list->GoTo(10, BaseListView::Align::Center);
  // An item of 100 whose middle is at 0 has its upper edge at 50. No frame is needed here, because
  // GoTo without a time places the items at once.
  EXPECT_EQ(t.Top(10), 50);
}

TEST(SlotList, MovesOverATimeAndLandsExactly) {
  for (bool useCurve : {false, true}) {
    Items t(20);
    t.list->useAnimationCurve = useCurve;
    t.list->GoTo(8, 0.5f);
    // A fifth of the way in time: the list must be moving and must not have arrived. The next half
    // second takes it past the end of the move.
    t.app.Run(0.1);
    EXPECT_GT(t.list->Velocity(), 0);
    EXPECT_FALSE(t.list->GetActiveItem(8) && t.Top(8) == 175);
    t.app.Run(0.5);
    EXPECT_NEAR(t.Top(8), 175, 0.01);
    EXPECT_TRUE(t.list->IsStop());
    // Item 19 cannot reach the top, because nothing follows it. The list stops with its lower edge
    // at -175, which puts its top at -75.
    t.list->GoTo(19, 0.2f);  // stops at the end
    t.app.Run(0.4);
    EXPECT_NEAR(t.Top(19), -75, 0.01);
  }
}

TEST(SlotList, ItemsComeAndGo) {
  Items t(6);
  t.list->GoTo(2);
  t.app.Step();
  Ref<SceneObject> third = t.list->GetItem(2);
  // Inserting before the view moves the third item from index 2 to 3, but its place on the screen
  // stays at 175.
  t.Add(0);  // what is in view stays where it is
  t.app.Step();
  EXPECT_EQ(t.list->GetItem(3), third);
  EXPECT_EQ(third->LocalPosition().y, 175);
  // Adding an item that is already in the list moves it, so the count stays at 7.
  t.list->AddItem(third, 1);
  EXPECT_EQ(t.list->GetItem(0), third);
  EXPECT_EQ(t.list->GetCount(), 7);
  // The result is the index the item had, or -1 if it is not in the list. Passing true also
  // destroys the object, so the reference is empty after the next frame.
  EXPECT_EQ(t.list->RemoveItem(third, true), 0);
  EXPECT_EQ(t.list->RemoveItem(third, true), -1);
  t.app.Step();
  EXPECT_FALSE(third);
  t.list->RemoveAllItems(true);
  t.app.Step();
  // An empty list has no target, which is reported as -1, and it has to accept items again
  // afterwards.
  EXPECT_EQ(t.list->TargetIndex(), -1);
  t.Add(0);
  EXPECT_THAT(t.Shown(), ElementsAre(0));
}

TEST(SlotList, NeedsNoContentThatStatesSizes) {
  TestApp app;
  auto list = SceneObject::Create("List")->AddComponent<ListView>();
  // Neither the list nor the items are given a size and there is no canvas, so everything rests on
  // default sizes; items 5 to 14 are the ten that then fit into the view.
  for (int i = 0; i < 20; ++i) list->AddItem(SceneObject::Create("Item"));
  list->GoTo(5, 0.2f);
  app.Run(0.3);
  EXPECT_EQ(list->GetFirstActiveItemIndex(), 5);
  EXPECT_EQ(list->GetLastActiveItemIndex(), 14);
}

TEST(SlotList, AnEndlessOneRunsInACircle) {
  Items t(5);
  t.list->bounce = BaseListView::Bounce::Infinity;
  // In a circle -1 means the last item. Item 4 is then at 175, followed by 0, 1 and 2 at 65, -45
  // and -155, while item 3 would start at -265. Shown reports in order of index, not of place.
  t.list->GoTo(-1);
  EXPECT_EQ(t.list->TargetIndex(), 4);
  t.app.Step();
  EXPECT_THAT(t.Shown(), ElementsAre(0, 1, 2, 4));
  EXPECT_EQ(t.Top(4) - t.Top(0), 110);
  // The step after item 4 leads forward to item 0, not back through the whole list.
  t.list->GoToNext(0.2f);
  t.app.Run(0.3);
  EXPECT_EQ(t.list->TargetIndex(), 0);
  EXPECT_NEAR(t.Top(0), 175, 0.01);
}

TEST(SlotList, FollowsTheFingerAndSpringsBack) {
  Items t(20);
  // An upward drag carries the content with it, so item 0 leaves through the top.
  t.Drag({0, 150}, 10);
  EXPECT_GT(t.Top(0), 175);
  t.app.Run(3);  // it coasts on
  EXPECT_TRUE(t.list->IsStop());
  t.list->GoToFirst();
  // Pulled down at the start, the list gives way beyond its end and returns by itself once
  // released.
  t.Drag({0, -150}, 10);
  EXPECT_LT(t.Top(0), 170);
  t.app.Run(2);
  EXPECT_NEAR(t.Top(0), 175, 0.01);

  // With Clamped the end does not give way at all, so one frame is enough to find item 0 in its
  // place.
  t.list->bounce = BaseListView::Bounce::Clamped;
  t.Drag({0, -150}, 10);
  t.app.Step();
  EXPECT_NEAR(t.Top(0), 175, 0.01);
}

TEST(SlotList, PagesTurnByAFlick) {
  Items t(5, BaseListView::Direction::Horizontal);
  t.list->movement = BaseListView::Movement::Page;
  t.list->align = BaseListView::Align::Center;
  t.list->GoToFirst();
  // 40 units in 4 frames are quick enough to turn the page although they cover less than half an
  // item; 4 units in the same time are not, and the list settles on page 1 again.
  t.Drag({-40, 0}, 4);
  t.app.Run(1);
  EXPECT_EQ(t.list->TargetIndex(), 1);
  // A centred item of 100 has its left edge at -50.
  EXPECT_NEAR(t.list->GetItem(1)->LocalPosition().x, -50, 0.5);
  t.Drag({4, 0}, 4);  // too slow
  t.app.Run(1);
  EXPECT_EQ(t.list->TargetIndex(), 1);
}

TEST(SlotList, ATouchStopsAMovingListAndReachesNoItem) {
  Items t(20);
  // At rest the middle of the list lies in item 1, which reaches from 65 to -35. During the move
  // the same point hits a RaycastLayer instead, so a touch meant to stop the list cannot press an
  // item.
  EXPECT_EQ(TopmostAt(LocalToScreen(*t.list->object, {0, 0})), t.list->GetItem(1));
  t.list->GoToLast(2);
  t.app.Run(0.3);
  Pointer::Current().Down(LocalToScreen(*t.list->object, {0, 0}));
  EXPECT_TRUE(t.list->IsStop());
  EXPECT_TRUE(Pointer::Current().Event().target->GetComponent<RaycastLayer>());
  // The finger stays down while time runs; any movement left over would change this value.
  float top = t.Top(t.list->GetFirstActiveItemIndex());
  t.app.Run(0.3);
  EXPECT_EQ(t.Top(t.list->GetFirstActiveItemIndex()), top);
}

// --- the buttons and pages around lists

using Panel = BaseListViewControlPanel;

// With a button for each behaviour, of which "on" writes the letters.
template <class T>
struct Buttons {
  Ref<T> panel;
  // The target is not handed to the panel: the panel has to find it from its place in the tree,
  // and the parameter serves to check that it did.
  explicit Buttons(Ref<Component> target, Ref<SceneObject> at) {
    Ref<SceneObject> object = SceneObject::Create("Panel", at);
    object->SetActive(false);
    panel = object->AddComponent<T>();
    // This order gives the indices for Click: 0 is Prev, 1 Next, 2 First and 3 Last.
    for (auto behaviour : {Panel::ButtonBehaviour::Prev, Panel::ButtonBehaviour::Next,
                           Panel::ButtonBehaviour::First, Panel::ButtonBehaviour::Last})
      panel->buttonInfoList.push_back(
          {SceneObject::Create(EnumName(behaviour), object)->AddComponent<Button>(), behaviour,
           Panel::ButtonDisableType::Noninteractive, true, 0});
    object->SetActive(true);
    EXPECT_TRUE(panel->target == target);
  }
  // Joins the first letters of the buttons that can be used: "NL" at the start, where only Next
  // and Last lead anywhere, "PNFL" in between and "PF" at the end.
  std::string On() {
    std::string on;
    for (const auto& info : panel->buttonInfoList)
      if (info.button->interactable) on += info.button->object->name[0];
    return on;
  }
  void Click(int index) { panel->buttonInfoList[index].button->Click(); }
};

TEST(SlotListPanel, StepsByPagesAndSwitchesOffWhatLeadsNowhere) {
  for (auto direction : {BaseListView::Direction::Vertical, BaseListView::Direction::Horizontal}) {
    Items t(20, direction);
    Buttons<ListViewControlPanel> buttons(t.list, t.list->object);
    // The page is the number of items in view, and the offset is added to the signed step. With 4
    // in view, Next goes from 0 to 0 + 4 + 1 = 5 and Prev from 5 to 5 - 4 + 1 = 2.
    buttons.panel->autoPageCount = true;
    buttons.panel->autoPageCountOffset = 1;
    t.app.Step();
    EXPECT_EQ(buttons.On(), "NL");
    int shown = t.list->GetActiveCount();
    buttons.Click(1);
    t.app.Step();
    EXPECT_EQ(t.list->TargetIndex(), shown + 1);
    EXPECT_EQ(buttons.On(), "PNFL");
    buttons.Click(0);
    EXPECT_EQ(t.list->TargetIndex(), 2);
    buttons.Click(3);
    t.app.Step();
    EXPECT_EQ(buttons.On(), "PF");
    buttons.panel->GoToFirst();  // in its own time
    t.app.Step();
    // The target changes at once, but the buttons go by the position: all four stay on until the
    // list has arrived.
    EXPECT_EQ(t.list->TargetIndex(), 0);
    EXPECT_EQ(buttons.On(), "PNFL");
    t.app.Run(0.5);
    EXPECT_EQ(buttons.On(), "NL");
    t.list->RemoveAllItems(true);
    t.app.Step();
    EXPECT_EQ(buttons.On(), "");
  }
}

TEST(SlotListPanel, MovesAScrollViewChildByChild) {
  for (bool across : {true, false}) {
    TestApp app;
    Ref<SceneObject> canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    auto view = SceneObject::Create("View", canvas)->AddComponent<ScrollRect>();
    view->object->SetSize({300, 300});
    view->horizontal = across;
    view->vertical = !across;
    view->content = SceneObject::Create("Content", view->object);
    view->content->SetPivot({0, 1});
    view->content->SetSize(across ? Vec2{1000, 300} : Vec2{300, 1000});
    for (int i = 0; i < 10; ++i) {
      Ref<SceneObject> child = SceneObject::Create("Child", view->content);
      child->SetSize({100, 100});
      // The children's middles lie at 50, 150, 250 and so on, which fills the content of 1000
      // without gaps.
      float at = 50 + 100 * static_cast<float>(i);
      child->SetLocalPosition(across ? Vec3{at, -50} : Vec3{50, -at});
    }
    view->SetNormalizedPosition({0, 1});
    Buttons<ScrollViewControlPanel> buttons(view, view->object);
    auto passed = [&] {
      Vec2 at = view->NormalizedPosition();
      // Content of 1000 in a view of 300 leaves 700 to scroll, which is 7 children. Vertically the
      // normalized position is 1 at the top, so it has to be turned round.
      return (across ? at.x : 1 - at.y) * 7;  // children
    };
    app.Step(2);
    EXPECT_EQ(buttons.On(), "NL");
    buttons.panel->pageCount = 2;
    buttons.Click(1);
    app.Step(2);
    EXPECT_NEAR(passed(), 2, 0.01);
    EXPECT_EQ(buttons.On(), "PNFL");
    buttons.Click(3);
    app.Step(2);
    EXPECT_NEAR(passed(), 7, 0.01);
    EXPECT_EQ(buttons.On(), "PF");
  }
}

TEST(SlotPaytable, HasAMarkerForEachPage) {
  Items t(0, BaseListView::Direction::Horizontal);
  Ref<SceneObject> marker = SceneObject::Create("Marker");
  auto reference = marker->AddComponent<GameObjectVisibleToggle>();
  reference->onTarget = SceneObject::Create("On", marker);
  marker->AddComponent<Button>();
  Ref<SceneObject> object = SceneObject::Create("Paytable");
  // Inactive until the list, the marker and the title are assigned, since the table needs them
  // once it is active.
  object->SetActive(false);
  auto table = object->AddComponent<PaytableList>();
  table->listView = t.list;
  table->pageIndicatorRoot = SceneObject::Create("Markers", object);
  table->pageIndicatorReference = reference;
  table->titleText = SceneObject::Create("Title", object)->AddComponent<Text>();
  object->SetActive(true);
  for (const char* title : {"Wilds", "Lines", "Rules"}) {
    Ref<SceneObject> page = SceneObject::Create(title);
    // Each page is as large as the view, so exactly one is in view when the list rests.
    page->SetSize({400, 350});
    table->Add(title, page);
  }
  auto shown = [&] {
    std::string on;
    // One character per marker and then the title: "*..Wilds" is the first of three pages. Three
    // characters also show that the reference marker is not among the children.
    for (const SceneObject* each : table->pageIndicatorRoot->Children())
      on += each->GetComponent<GameObjectVisibleToggle>()->IsOn() ? '*' : '.';
    return on + table->titleText->text;
  };
  table->GoTo(0, false);
  EXPECT_EQ(shown(), "*..Wilds");
  table->pageIndicatorRoot->Child(2)->GetComponent<Button>()->Click();
  // Marker and title change with the click; the list itself takes a moment to get there.
  EXPECT_EQ(shown(), "..*Rules");
  t.app.Run(1);
  EXPECT_THAT(t.Shown(), ElementsAre(2));
  t.list->GoToPrev();  // as by a finger
  // Here the list is moved without the table being asked, and the table has to follow.
  EXPECT_EQ(shown(), ".*.Lines");
}

// A recycling list of 400 x 350 over numbers; each rectangle is 100 high and named by its number.
struct SlotRecycler : testing::Test {
  struct Numbers : Object, IRecyclingItemProvider {
    std::vector<int> data;
    int created = 0;

    int GetItemsCount() override { return static_cast<int>(data.size()); }
    Ref<SceneObject> CreateItem() override {
      ++created;
      return SceneObject::Create("Row");
    }
    // The later numbers move down by one, so indices handed out before a removal no longer fit.
    void RemoveItem(int index) override { data.erase(data.begin() + index); }
    InitializationItemInfo OnItemInitialize(int, Ref<SceneObject> item) override {
      item->SetSize({100, 100});
      return InitializationItemInfo(*item);
    }
    void OnItemEnable(int index, Ref<SceneObject> item) override {
      // The name is set when a row is enabled and not when it is created, because the same row
      // object serves different numbers in turn.
      item->name = std::to_string(data.at(index));
    }
    void OnItemDisable(int, Ref<SceneObject>) override {}
  };

  SlotRecycler() {
    for (int i = 0; i < 1000; ++i) numbers.data.push_back(i);
    list->object->SetSize({400, 350});
    list->direction = BaseListView::Direction::Vertical;
    list->SetItemProvider(Ref<Numbers>(numbers));
    app.Step();
  }
  std::string Rows() {  // in the order of the tree
    std::string names;
    for (const SceneObject* row : list->Content()->Children()) names += row->name + " ";
    return names;
  }

  // Members are created in this order and destroyed in reverse: the app exists before the list is
  // made, and the numbers outlive the reference to the list that reads them.
  TestApp app;
  Numbers numbers;
  Ref<RecyclerListView> list = SceneObject::Create("List")->AddComponent<RecyclerListView>();
};

TEST_F(SlotRecycler, OnlyRowsInViewHaveRectangles) {
  EXPECT_EQ(Rows(), "0 1 2 3 ");
  list->GoTo(500);
  list->GoTo(497, 0.5f);
  app.Run(0.6);
  EXPECT_EQ(Rows(), "497 498 499 500 ");
  EXPECT_NEAR(list->GetItemInfo(497).LocalBox().t(), 175, 0.01);
  // The view of 350 cuts at most five rows of 100: at rest there are four, and between two
  // positions a fifth can come in. More created rows would mean that they are not reused.
  EXPECT_LE(numbers.created, 5);
}

TEST_F(SlotRecycler, FollowsTheProvidersCount) {
  list->GoTo(500);
  // The list is not told; it has to notice the new count in the next frame. Six rows are 600 high,
  // so the last full view covers 250 to 600, which is rows 2 to 5.
  numbers.data.resize(6);
  app.Step();
  EXPECT_EQ(Rows(), "2 3 4 5 ");
  list->SetItemProvider(nullptr);
  app.Step();
  EXPECT_EQ(Rows(), "");
}

TEST_F(SlotRecycler, AShrinkingRowIsRemovedWhereverItHasMoved) {
  list->RemoveItem(2, RecyclerListView::RemoveType::ScaleDown, 0.3f, EasingFunction::Ease::Linear);
  app.Run(0.15);
  // Half of a linear 0.3 seconds leaves half the height; the tolerance is for the length of a
  // frame.
  EXPECT_NEAR(list->GetActiveItem(2)->LocalScale().y, 0.5, 0.06);
  // Moves the shrinking row from index 2 to 1 before it is done. If its removal held on to the old
  // index, number 3 would go and number 2 would stay.
  list->RemoveItem(1);
  app.Run(0.3);
  EXPECT_EQ(Rows(), "0 3 4 5 ");
  EXPECT_EQ(list->GetCount(), 998);
}

}  // namespace
}  // namespace slots
