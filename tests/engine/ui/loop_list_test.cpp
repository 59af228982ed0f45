/*
 * Checks a scrolling list that keeps row objects just for the part near its view and uses them
 * again as it moves. Build() sets up a list whose Init() gets Row() as its callback; the list
 * calls that with an index whenever it needs a row, and Row() takes one from the list, names and
 * sizes it. InView() then reads back which rows the player would see and where. The counters made
 * and filled tell new rows from refilled ones, and the lists finished and nearest record the
 * snapping events in order.
 */
#include "engine/ui/loop_list_view.h"

#include <sanitizer/allocator_interface.h>

#include "engine/ui/layout.h"
#include "engine/ui/ui_test.h"

namespace engine {
namespace {

// A list of 600 units; its rows are 100 long unless a test changes that, and named after their
// index.
class LoopListTest : public UITest {
 protected:
  Ref<LoopListView> list;
  // Rows created, and calls of Row(): a row that is used again adds to filled but not to made.
  int made = 0, filled = 0;
  std::function<float(int)> lengthOf = [](int) { return 100.f; };
  std::vector<int> finished, nearest;

  void Build(Axis axis, int count, LoopListParams params = {}, int columns = 1) {
    Rect place{100, 50, 600, 600};
    auto frame = MakeObject("List", place);
    frame->SetActive(false);  // until it is set up, as content does
    frame->AddComponent<Graphic>();
    list = frame->AddComponent<LoopListView>();
    list->axis = axis;
    list->columns = columns;
    list->itemTemplates = {{MakeObject("Row", {0, 0, 100, 100}, frame), 0}};
    // Init() is called from the start event, so it runs after the frame has been made active with
    // its axis, columns and templates in place.
    list->onStart.Add([this, count, params](Ref<LoopListView> started) {
      started->Init(count, [this](Ref<LoopListView>, int index) { return Row(index); }, params);
    });
    list->onSnapFinished.Add([this](Ref<LoopListView>, Ref<LoopListItem> item) {
      finished.push_back(item->ItemIndex());
    });
    list->onSnapNearestChanged.Add([this](Ref<LoopListView>, Ref<LoopListItem> item) {
      nearest.push_back(item->ItemIndex());
    });
    frame->SetActive(true);
    app.Step();
  }
  Ref<LoopListItem> Row(int index) {
    Ref<LoopListItem> row = list->NewItem("Row");
    // The flag stays set on a row that comes back for another index, so exchange() gives false
    // just once for each object.
    if (!std::exchange(row->isInitialized, true)) ++made;
    ++filled;
    row->object->name = std::to_string(index);
    // Only the length along the scrolling axis is set; the other side keeps the size the row came
    // with.
    Vec2 size = row->object->Size();
    (list->axis == Axis::Horizontal ? size.x : size.y) = lengthOf(index);
    row->object->SetSize(size);
    return row;
  }
  // The rows in view, each with its distance from the view's beginning: "3@-20 4@80".
  std::string InView() {
    std::string text;
    for (const auto& row : list->ShownItems()) {
      float at = list->DistanceFromStart(*row);
      // The list may hold rows beyond both ends of the view, and these are left out. The small
      // margins keep rounding from adding a row that merely touches an edge, such as one at 600.
      if (at + row->ItemSize() <= 0.01f || at >= 599.99f) continue;
      EXPECT_EQ(row->object->name, std::to_string(row->ItemIndex()));
      EXPECT_TRUE(row->object->IsActive());
      if (!text.empty()) text += ' ';
      text += row->object->name + '@' + std::to_string(std::lround(at));
    }
    return text;
  }
};

TEST_F(LoopListTest, OnlyRowsInViewExist) {
  Build(Axis::Vertical, 1000);
  EXPECT_EQ(InView(), "0@0 1@100 2@200 3@300 4@400 5@500");
  // Twenty drags of 500 upwards move the list about 10000 units, or 100 rows, which is well past
  // row 50.
  for (int i = 0; i < 20; ++i) Drag({400, 100}, {400, 600}, 4);
  EXPECT_GT(list->ShownItems().front()->ItemIndex(), 50);
  list->SetNormalizedPosition({0, 0});
  app.Run(1);
  EXPECT_EQ(InView(), "994@0 995@100 996@200 997@300 998@400 999@500");
  // A thousand rows have been within reach and the list has jumped to its end, yet no more than 14
  // objects were made for it.
  EXPECT_LE(made, 14);

  list->MoveToItem(500, 30);
  EXPECT_EQ(InView(), "499@-70 500@30 501@130 502@230 503@330 504@430 505@530");
  // Row 500 begins at 500 * 100 = 50000 and is to stand 30 below the top, so the content has moved
  // by 49970. It can move 100000 - 600 = 99400 in all, and the normalized position counts down
  // from 1 at the top.
  EXPECT_FLOAT_EQ(list->content->AnchoredPosition().y, 49970);
  EXPECT_NEAR(list->VerticalNormalizedPosition(), 1 - 49970. / 99400, 1e-4);
  list->MoveToItem(5000);  // no further than the end
  EXPECT_EQ(InView(), "994@0 995@100 996@200 997@300 998@400 999@500");

  // The list stood at its end, which is now nearer, so it moves back to show the last six of 997
  // rows.
  list->SetListItemCount(997, false);
  EXPECT_EQ(InView(), "991@0 992@100 993@200 994@300 995@400 996@500");
  list->SetListItemCount(2, false);
  EXPECT_EQ(InView(), "0@0 1@100");
  list->SetListItemCount(0);
  EXPECT_EQ(InView(), "");
  EXPECT_LE(made, 14);
}

TEST_F(LoopListTest, RowsOfDifferentLengths) {
  lengthOf = [](int index) { return index % 2 ? 150.f : 50.f; };
  Build(Axis::Vertical, 100);
  EXPECT_EQ(InView(), "0@0 1@50 2@200 3@250 4@400 5@450");
  list->MoveToItem(51);
  EXPECT_EQ(InView(), "51@0 52@150 53@200 54@350 55@400 56@550");
  // A row above the view grows: what the player sees stays.
  list->GetShownItem(50)->object->SetSize({100, 90});
  app.Step();
  EXPECT_EQ(InView(), "51@0 52@150 53@200 54@350 55@400 56@550");
  for (int i = 0; i < 12; ++i) Drag({400, 600}, {400, 100}, 4);
  app.Run(2);
  EXPECT_EQ(InView(), "0@0 1@50 2@200 3@250 4@400 5@450");
  // The way back passes the row whose length changed, and the content must still end at 0, with no
  // rest of that correction.
  EXPECT_NEAR(list->content->AnchoredPosition().y, 0, 0.01);
}

TEST_F(LoopListTest, RefreshKeepsRowsInPlace) {
  Build(Axis::Vertical, 20);
  auto third = list->GetShownItem(3);
  filled = 0;
  list->RefreshItem(3);
  EXPECT_EQ(filled, 1);
  list->RefreshAllShownItem();
  // All held rows are filled again, including those out of view, so the count comes from
  // ShownItems() and not from the six visible ones.
  EXPECT_EQ(filled, 1 + static_cast<int>(list->ShownItems().size()));
  EXPECT_EQ(list->GetShownItem(3), third);
  EXPECT_EQ(InView(), "0@0 1@100 2@200 3@300 4@400 5@500");

  list->OnTemplateChanged("Row");
  // The old row object is destroyed, so this reference to it now tests false, and new rows stand
  // in the same places.
  EXPECT_FALSE(third);
  EXPECT_EQ(InView(), "0@0 1@100 2@200 3@300 4@400 5@500");
}

TEST_F(LoopListTest, PagesWithoutEndSnap) {
  lengthOf = [](int) { return 600.f; };
  Build(Axis::Horizontal, LoopListView::kUnlimited, {.smoothRate = 0.1f});
  list->snapEnabled = true;
  app.Step();
  EXPECT_EQ(finished, std::vector{0});

  list->SnapTo(3);
  ASSERT_TRUE(app.Until([&] { return finished.size() == 2; }, 2));
  EXPECT_EQ(InView(), "3@0");
  // The move from page 0 to page 3 reports the pages between as nearest, while finished gets just
  // the page it stops at.
  EXPECT_EQ(nearest, (std::vector{0, 1, 2, 3}));

  // The page moves by 450 of its 600 units, which leaves page 2 at -150 and page 3 at 450, so the
  // snap goes to 2.
  Drag({200, 300}, {650, 300}, 60);  // more than half a page to the right
  ASSERT_TRUE(app.Until([&] { return finished.size() == 3; }, 2));
  EXPECT_EQ(InView(), "2@0");
  // Four pages at 600 units a second take four seconds: after two of them the list is at page 0,
  // and after three more it has come to rest.
  list->SnapTo(-2, 600);  // at most a page a second
  app.Run(2);
  EXPECT_EQ(InView(), "0@0");
  app.Run(3);
  EXPECT_EQ(InView(), "-2@0");

  list->SnapTo(400);  // far enough for the numbers to be brought back
  app.Run(3);
  EXPECT_EQ(InView(), "400@0");
  // Page 400 is 240000 units from page 0, so the content's position can be this small only if it
  // has been moved back to a nearer origin.
  EXPECT_LT(std::abs(list->content->AnchoredPosition().x), 1.1e5f);
}

#if __has_feature(address_sanitizer)  // it counts them
// A global, since the hooks are plain function pointers and their lambdas can't capture anything.
int allocations = 0;

TEST_F(LoopListTest, AnIdleScreenAllocatesNothing) {
  Build(Axis::Vertical, 1000);
  auto column = MakeObject("Column", {800, 0, 200, 500});
  column->AddComponent<VerticalLayoutGroup>()->childControlHeight = true;
  auto text = Make<Text>("Text", {}, column);
  text->text = "a text that is too long to be kept in the string itself";
  // Lets the first rows, layout and text be made before counting, as those do allocate.
  app.Run(1);
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  int before = allocations;
  app.Run(1);
  EXPECT_EQ(allocations, before);
  // A hundred characters don't fit in the string itself, so this has to allocate. Without this
  // check, a hook that never ran would pass the test too.
  text->text = std::string(100, 'x');
  EXPECT_GT(allocations, before);  // they are heard at all
}
#endif

TEST_F(LoopListTest, FilledWhileHidden) {
  auto hidden = SceneObject::Create("Hidden", canvas);
  hidden->SetActive(false);
  auto original = MakeObject("Row", {0, 0, 100, 100});
  auto frame = MakeObject("List", {0, 0, 600, 600}, hidden);
  list = frame->AddComponent<LoopListView>();
  list->itemTemplates = {{original, 0}};
  // Count and position are given while a parent is inactive. They have to be kept, as the rows are
  // expected right after SetActive(true), without a step between.
  list->Init(0, [this](Ref<LoopListView>, int index) { return Row(index); });
  list->SetListItemCount(30);
  list->MoveToItem(10);
  hidden->SetActive(true);
  EXPECT_EQ(InView(), "10@0 11@100 12@200 13@300 14@400 15@500");
}

TEST_F(LoopListTest, GridOfColumns) {
  Build(Axis::Vertical, 10, {}, 4);
  EXPECT_EQ(InView(), "0@0 1@0 2@0 3@0 4@100 5@100 6@100 7@100 8@200 9@200");
  auto corner = [&](int index) { return list->GetShownItem(index)->object->WorldCorners()[1]; };
  // The outer columns touch the sides of the view and the space is shared between: (600 - 100) / 3
  // from one column to the next. Item 9 is in column 9 % 4 = 1, below item 1.
  EXPECT_FLOAT_EQ(corner(1).x - corner(0).x, 500 / 3.f);
  EXPECT_FLOAT_EQ(corner(9).x, corner(1).x);
}

}  // namespace
}  // namespace engine
