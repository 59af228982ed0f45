/*
 * Checks which items of a scrolling list are active and where they stand after jumps, timed moves,
 * drags and changes of its content. Positions count from the middle of the view: in a list 350
 * high the top edge is 175 and the bottom edge -175, and items follow at 110. Moves and drags need
 * frames of the app before their end can be read.
 */
#include "slots/framework/ui/base_list_view.h"

#include <gmock/gmock.h>

#include "engine/ui/canvas.h"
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
    // The list is set up while inactive, so that its direction and spacing are in place when it
    // wakes.
    object->SetActive(false);
    list = object->AddComponent<ListView>();
    list->direction = direction;
    list->space = 10;
    object->SetActive(true);
    // An index beyond the end appends.
    for (int i = 0; i < count; ++i) Add(INT32_MAX);
    app.Step();
  }
  Ref<SceneObject> Add(int index) {
    Ref<SceneObject> item = SceneObject::Create(std::to_string(list->GetCount()));
    item->SetSize({100, 100});
    // With the pivot in the top left corner, Top() gives the upper edge.
    item->SetPivot({0, 1});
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
    // The finger moves after each frame and lifts right after the last move: 150 in 10 frames is
    // let go at 15 a frame.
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
  // Item 3 starts at 175 - 3 * 110 = -155 and still shows 20 of its height; item 4 would start at
  // -265, out of view.
  EXPECT_THAT(t.Shown(), ElementsAre(0, 1, 2, 3));
  EXPECT_EQ(t.Top(0), 175);
  EXPECT_EQ(t.Top(3), -155);
  EXPECT_EQ(t.list->GetItem(0)->LocalPosition().x, -50);  // in the middle, whatever its pivot is

  t.list->GoTo(10);
  t.app.Step();
  EXPECT_THAT(t.Shown(), ElementsAre(10, 11, 12, 13));
  t.list->GoToLast();  // ends with the view
  t.app.Step();
  EXPECT_EQ(t.Top(19) - 100, -175);
  t.list->GoTo(10, BaseListView::Align::Center);
  EXPECT_EQ(t.Top(10), 50);
}

TEST(SlotList, MovesOverATimeAndLandsExactly) {
  for (bool useCurve : {false, true}) {
    Items t(20);
    t.list->useAnimationCurve = useCurve;
    t.list->GoTo(8, 0.5f);
    t.app.Run(0.1);
    EXPECT_GT(t.list->Velocity(), 0);
    EXPECT_FALSE(t.list->GetActiveItem(8) && t.Top(8) == 175);
    t.app.Run(0.5);
    EXPECT_NEAR(t.Top(8), 175, 0.01);
    EXPECT_TRUE(t.list->IsStop());
    t.list->GoTo(19, 0.2f);  // stops at the end
    t.app.Run(0.4);
    // The last item ends with the view, so its top is at -175 + 100 = -75 and not at 175.
    EXPECT_NEAR(t.Top(19), -75, 0.01);
  }
}

TEST(SlotList, ItemsComeAndGo) {
  Items t(6);
  t.list->GoTo(2);
  t.app.Step();
  Ref<SceneObject> third = t.list->GetItem(2);
  t.Add(0);  // what is in view stays where it is
  t.app.Step();
  EXPECT_EQ(t.list->GetItem(3), third);
  EXPECT_EQ(third->LocalPosition().y, 175);
  // An item that is already in the list is moved, not doubled, so the count stays 7.
  t.list->AddItem(third, 1);
  EXPECT_EQ(t.list->GetItem(0), third);
  EXPECT_EQ(t.list->GetCount(), 7);
  // The answer is the index the item had, or -1 once it is not in the list.
  EXPECT_EQ(t.list->RemoveItem(third, true), 0);
  EXPECT_EQ(t.list->RemoveItem(third, true), -1);
  t.app.Step();
  EXPECT_FALSE(third);
  t.list->RemoveAllItems(true);
  t.app.Step();
  EXPECT_EQ(t.list->TargetIndex(), -1);
  t.Add(0);
  EXPECT_THAT(t.Shown(), ElementsAre(0));
}

TEST(SlotList, NeedsNoContentThatStatesSizes) {
  TestApp app;
  auto list = SceneObject::Create("List")->AddComponent<ListView>();
  for (int i = 0; i < 20; ++i) list->AddItem(SceneObject::Create("Item"));
  list->GoTo(5, 0.2f);
  app.Run(0.3);
  EXPECT_EQ(list->GetFirstActiveItemIndex(), 5);
  EXPECT_EQ(list->GetLastActiveItemIndex(), 14);
}

TEST(SlotList, AnEndlessOneRunsInACircle) {
  Items t(5);
  t.list->bounce = BaseListView::Bounce::Infinity;
  // -1 wraps to the last of the five, which then stands 110 above item 0; item 3 is the one out of
  // view.
  t.list->GoTo(-1);
  EXPECT_EQ(t.list->TargetIndex(), 4);
  t.app.Step();
  EXPECT_THAT(t.Shown(), ElementsAre(0, 1, 2, 4));
  EXPECT_EQ(t.Top(4) - t.Top(0), 110);
  t.list->GoToNext(0.2f);
  t.app.Run(0.3);
  EXPECT_EQ(t.list->TargetIndex(), 0);
  EXPECT_NEAR(t.Top(0), 175, 0.01);
}

TEST(SlotList, FollowsTheFingerAndSpringsBack) {
  Items t(20);
  t.Drag({0, 150}, 10);
  EXPECT_GT(t.Top(0), 175);
  t.app.Run(3);  // it coasts on
  EXPECT_TRUE(t.list->IsStop());
  t.list->GoToFirst();
  // Pulling down at the first item opens a gap above it that closes after the release. Clamped,
  // further below, leaves none.
  t.Drag({0, -150}, 10);
  EXPECT_LT(t.Top(0), 170);
  t.app.Run(2);
  EXPECT_NEAR(t.Top(0), 175, 0.01);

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
  // 40 is less than half of the 110 between pages, so it is the speed, 10 a frame, that turns the
  // page. The later drag makes 1 a frame.
  t.Drag({-40, 0}, 4);
  t.app.Run(1);
  EXPECT_EQ(t.list->TargetIndex(), 1);
  EXPECT_NEAR(t.list->GetItem(1)->LocalPosition().x, -50, 0.5);
  t.Drag({4, 0}, 4);  // too slow
  t.app.Run(1);
  EXPECT_EQ(t.list->TargetIndex(), 1);
}

TEST(SlotList, ATouchStopsAMovingListAndReachesNoItem) {
  Items t(20);
  // Item 1 reaches from 65 down to -35 and covers the middle. While the list moves, a press on the
  // same point meets a RaycastLayer instead.
  EXPECT_EQ(TopmostAt(LocalToScreen(*t.list->object, {0, 0})), t.list->GetItem(1));
  t.list->GoToLast(2);
  t.app.Run(0.3);
  Pointer::Current().Down(LocalToScreen(*t.list->object, {0, 0}));
  EXPECT_TRUE(t.list->IsStop());
  EXPECT_TRUE(Pointer::Current().Event().target->GetComponent<RaycastLayer>());
  // The finger is still down, and the list must not take up its move again.
  float top = t.Top(t.list->GetFirstActiveItemIndex());
  t.app.Run(0.3);
  EXPECT_EQ(t.Top(t.list->GetFirstActiveItemIndex()), top);
}

}  // namespace
}  // namespace slots
