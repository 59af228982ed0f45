// Long lists, strips that scroll by themselves, and the pool behind the rows.
#include "app/ui/auto_scroll.h"
#include "app/ui/massive_scroll_rect.h"
#include "app/ui/object_pool.h"
#include "engine/core/screen.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace client {
namespace {

// Stands in for a real row: the list hands it an entry through SetData, and the tests read that
// entry back to learn which number an object shows. Only Redraw raises the counter, so being given
// new data does not count as a redraw.
class Row : public Component, public IScrollItemRedraw {
  COMPONENT(Row, Component)
 public:
  int redraws = 0;
  ItemData GetData() override { return data_; }
  void SetData(ItemData data) override { data_ = std::move(data); }
  void Redraw() override { ++redraws; }
  // The cast is unchecked, so SetData must have been given a non-null pointer to an int before
  // this is called.
  int Number() const { return *std::static_pointer_cast<int>(data_); }

 private:
  ItemData data_;
};
FIELDS(Row)

Ref<SceneObject> MakeRect(std::string name, Vec2 size, Ref<SceneObject> parent = {}) {
  Ref<SceneObject> made = SceneObject::Create(std::move(name), parent);
  // Both anchors and the pivot sit in the upper left corner of the parent, so the size delta is
  // the size itself, and an object further down has a smaller y.
  made->SetAnchors({0, 1}, {0, 1});
  made->SetPivot({0, 1});
  made->SetSizeDelta(size);
  return made;
}
Ref<SceneObject> MakeTemplate(std::string name, Vec2 size) {
  Ref<SceneObject> made = MakeRect(std::move(name), size);
  SceneObject::MoveToScene(std::vector{made}, World::Current().Templates());
  return made;
}

// A window of 300 over rows of 100, with gaps of 10.
class MassiveScrollTest : public testing::Test {
 protected:
  // Declared first, so that the app is built before the objects below and outlives them when the
  // fixture is torn down.
  TestApp app;
  Ref<SceneObject> window = MakeRect("Window", {300, 300});
  Ref<SceneObject> content = MakeRect("Content", {300, 0}, window);
  Ref<ScrollRect> view;
  Ref<ObjectPool> pool;
  Ref<CustomMassiveScrollRect> list;
  ItemList numbers = std::make_shared<std::vector<ItemData>>();

  // Call it once per test, since it appends to numbers and adds the components anew. Entry i holds
  // the number i, which lets the expectations name rows by their index.
  void Open(int count, bool horizontal = false) {
    for (int i = 0; i < count; ++i) numbers->push_back(std::make_shared<int>(i));
    view = window->AddComponent<ScrollRect>();
    view->content = content;
    pool = content->AddComponent<ObjectPool>();
    pool->pooledObjectName = "free";
    pool->goPrefab = MakeTemplate("Row", {100, 100});
    pool->goPrefab->AddComponent<Row>();
    Ref<SceneObject> holder = SceneObject::Create("List");
    // The holder stays inactive until the fields are set, so that the list finds its view, content
    // and pool in place when it is switched on.
    holder->SetActive(false);
    list = holder->AddComponent<CustomMassiveScrollRect>();
    list->IsHorizontal = horizontal;
    list->spacing = 10;
    list->padding = {.left = 1, .right = 2, .top = 5, .bottom = 6};
    list->_scrollRect = view;
    list->_rtViewport = window;
    list->_rtContent = content;
    list->_itemPool = pool;
    holder->SetActive(true);
    list->SetItem(numbers);
  }
  // The normalized position counts from the bottom, hence 1 - share: 0 is the top of the list and
  // 1 its end. OnValueChange is called directly, so the rows can be checked at once.
  void ScrollTo(float share) {
    view->SetVerticalNormalizedPosition(1 - share);
    list->OnValueChange();
  }
  // The numbers of the rows shown, from the top. They are read in the order of the objects.
  std::string Shown() {
    std::string text;
    std::vector<float> places;
    for (const Ref<SceneObject>& row : list->GetIScrollRectTransformArray()) {
      // y grows upwards, so it is negated; in both directions the places then rise along the list,
      // and the sort check below proves that the array keeps the order seen on the screen.
      places.push_back(list->IsHorizontal ? row->Position().x : -row->Position().y);
      text += std::to_string(row->GetComponent<Row>()->Number()) + " ";
    }
    EXPECT_TRUE(std::ranges::is_sorted(places)) << text;
    return text;
  }
};

TEST_F(MassiveScrollTest, OnlyRowsInViewAreObjects) {
  Open(1000);
  // Rows take 100,000, the padding 5 + 6 = 11 and the 999 gaps 9,990, which makes 110,001.
  EXPECT_FLOAT_EQ(content->Size().y, 1000 * 100 + 11 + 999 * 10);
  EXPECT_EQ(Shown(), "0 1 2 3 ");
  EXPECT_FALSE(list->bScollReachedEndOfContents);
  // Row 3 starts at 5 + 3 * 110 = 335, beyond the window's 300, and has an object all the same.
  // The 1 and -2 in its offsets are the side paddings.
  const Ref<SceneObject> row = list->GetItem(list->GetIScrollRectTransformArray(), (*numbers)[3]);
  EXPECT_EQ(row->OffsetMax(), (Vec2{-2, -5 - 330}));
  EXPECT_EQ(row->OffsetMin(), (Vec2{1, -5 - 430}));

  // Moves past the top padding and two rows with their gaps, so row 2 touches the upper edge. Row
  // 3 is in view before and after, and must keep its object.
  content->SetAnchoredPosition({0, 5 + 220});
  list->OnValueChange();
  EXPECT_EQ(Shown(), "2 3 4 5 ");
  EXPECT_EQ(list->GetItem(list->GetIScrollRectTransformArray(), (*numbers)[3]), row);

  // Small steps send the whole list through the pool. Adding up 0.01f may stop short of 1, so the
  // end is set once more on its own. The window then begins at 109,701, inside row 997, which
  // spans 109,675 to 109,775.
  for (float share = 0; share <= 1; share += 0.01f) ScrollTo(share);
  ScrollTo(1);
  EXPECT_EQ(Shown(), "997 998 999 ");
  EXPECT_TRUE(list->bScollReachedEndOfContents);
  EXPECT_LE(content->ChildCount(), 5u);
}

TEST_F(MassiveScrollTest, FollowsItsData) {
  Open(6);
  list->RemoveItem(1);
  EXPECT_EQ(Shown(), "0 2 3 4 ");
  list->InsertItem(std::make_shared<int>(77), 0);
  EXPECT_EQ(Shown(), "77 0 2 3 ");
  EXPECT_EQ(numbers->size(), 6u);  // the caller's list, not a copy
  // After one removal and one insertion there are six entries again, so 6 is the first index out
  // of range.
  EXPECT_THROW(list->RemoveItem(6), std::out_of_range);
  EXPECT_THROW(list->InsertItem({}, -1), std::out_of_range);

  // The list is now 77 0 2 3 4 5, so index 2 is in view and index 5 is not. The third call passes
  // an equal number behind another pointer; entries are matched by identity, which leaves a single
  // redraw.
  list->RefreshElement((*numbers)[2]);
  list->RefreshElement((*numbers)[5]);  // not in view
  list->RefreshElement(std::make_shared<int>(2));
  int redraws = 0;
  for (const Ref<Row>& row : content->GetComponentsInChildren<Row>()) redraws += row->redraws;
  EXPECT_EQ(redraws, 1);

  // On an inactive list, SetItem resizes the content at once but leaves the rows as they were
  // until OnValueChange. An empty list has size 0, without the padding.
  list->object->SetActive(false);
  list->SetItem(std::make_shared<std::vector<ItemData>>());
  EXPECT_EQ(content->Size().y, 0);
  EXPECT_EQ(Shown(), "77 0 2 3 ");
  list->OnValueChange();
  EXPECT_EQ(Shown(), "");
}

TEST_F(MassiveScrollTest, JumpsByWholeRows) {
  Open(100);
  // Positions count from one: 11 scrolls by (11 - 1) * 110 = 1100. Row 9 ends at 1095, but the gap
  // after it reaches to 1105, and it is still shown.
  list->SetTopPosition(11);
  EXPECT_EQ(content->AnchoredPosition().y, 1100);
  EXPECT_EQ(Shown(), "9 10 11 12 13 ");
  list->Clear();
  list->SetTopPositionEnd();
  EXPECT_EQ(Shown(), "");
}

TEST_F(MassiveScrollTest, RunsToTheRightAndAsFarAsThePoolGoes) {
  content->SetAnchors({0, 0}, {0, 1});
  Open(10, true);
  EXPECT_FLOAT_EQ(content->Size().x, 10 * 100 + 3 + 9 * 10);
  EXPECT_EQ(Shown(), "0 1 2 3 ");
  const Ref<SceneObject> row = list->GetItem(list->GetIScrollRectTransformArray(), (*numbers)[1]);
  EXPECT_EQ(row->OffsetMin(), (Vec2{1 + 110, 5}));
  EXPECT_EQ(row->OffsetMax(), (Vec2{1 + 210, -6}));
  // The pool has made four objects for the first screen and may make no more. The vertical jump in
  // the test above showed five rows; here four have to do.
  pool->willGrow = false;
  list->SetTopPosition(5);
  EXPECT_EQ(content->ChildCount(), 4u);
  EXPECT_EQ(Shown(), "4 5 6 7 ");
}

// --- pools --------------------------------------------------------------------------------------

TEST(ObjectPool, TakesFreeObjectsFirst) {
  TestApp app;
  Ref<SceneObject> holder = SceneObject::Create("Pool");
  holder->SetActive(false);
  Ref<ObjectPool> pool = holder->AddComponent<ObjectPool>();
  pool->pooledObjectName = "free";
  pool->goPrefab = MakeTemplate("Chip", {10, 10});
  pool->targetAmount = pool->pooledAmount = 2;
  holder->SetActive(true);
  EXPECT_EQ(holder->ChildCount(), 2u);
  EXPECT_EQ(pool->GetActiveChildNum(), 0);

  Ref<SceneObject> first = pool->AllocPooledObject();
  // An object that is handed out bears the name of its template, not pooledObjectName.
  EXPECT_EQ(first->name, "Chip");
  EXPECT_TRUE(first->IsActive());
  // Takes the second of two objects, so the next request finds none free: it gets an empty
  // reference while growth is off, and a third object once it is on.
  pool->AllocPooledObject();
  pool->willGrow = false;
  EXPECT_FALSE(pool->AllocPooledObject());
  pool->willGrow = true;
  EXPECT_TRUE(pool->AllocPooledObject());
  EXPECT_EQ(pool->pooledAmount, 3);
  pool->DeallocPooledObject(first);
  EXPECT_EQ(pool->GetActiveChildNum(), 2);
  // A returned object is used again before a fourth is made.
  EXPECT_EQ(pool->AllocPooledObject(), first);

  pool->ClearAllPooledObjects(true);
  EXPECT_EQ(pool->pooledAmount, 0);
  // pooledAmount is 0 by now, so the refill goes by targetAmount. A count of 2 also shows that the
  // three old objects are gone.
  pool->InitData();
  EXPECT_EQ(holder->ChildCount(), 2u);
}

TEST(ObjectPool, FillsByOneObjectAFrame) {
  TestApp app;
  Ref<SceneObject> holder = SceneObject::Create("Pool");
  holder->SetActive(false);
  Ref<ObjectPool> pool = holder->AddComponent<ObjectPool>();
  pool->goPrefab = MakeTemplate("Chip", {10, 10});
  pool->targetAmount = 5;
  Ref<ObjectPoolAdder> adder = holder->AddComponent<ObjectPoolAdder>();
  holder->SetActive(true);
  size_t before = 0;
  // The adder removes itself when its work is done, which empties the reference and ends the loop.
  while (adder) {
    app.Step();
    EXPECT_LE(holder->ChildCount(), before + 1);
    before = holder->ChildCount();
  }
  EXPECT_EQ(before, 5u);
  EXPECT_EQ(pool->pooledAmount, 5);
}

// --- strips -------------------------------------------------------------------------------------

TEST(AutoScroll, ShowsOneEntryAfterTheOther) {
  TestApp app;
  Ref<UIAutoScroll> strip = SceneObject::Create("Strip")->AddComponent<UIAutoScroll>();
  strip->viewport = strip->object;
  strip->itemPreset = MakeTemplate("Entry", {200, 30});
  strip->itemPreset->AddComponent<UIAutoScrollItem>();
  strip->direction = ScrollDirection::Left;
  std::string seen;
  // Makes a handler that writes its mark and the entry's number. The inner lambda outlives this
  // call, so it holds kind by value; seen belongs to the test and is held by reference.
  auto note = [&](char kind) {
    return [&seen, kind](ItemData data) {
      seen += kind + std::to_string(*std::static_pointer_cast<int>(data)) + " ";
    };
  };
  strip->onDisplayEvent.Add(note('='));
  strip->onScrollEvent.Add(note('>'));
  auto start = [&](int count) {
    auto entries = std::make_shared<std::vector<ItemData>>();
    for (int i = 0; i < count; ++i) entries->push_back(std::make_shared<int>(i));
    strip->SetData(entries);
    strip->StartScroll();
    // Cleared after the start, so the log holds just what later frames bring.
    seen.clear();
  };
  auto places = [&] {
    std::vector<float> all;
    for (const auto& item : strip->object->GetComponentsInChildren<UIAutoScrollItem>())
      all.push_back(item->object->AnchoredPosition().x);
    return all;
  };
  strip->StartScroll();  // without data
  start(3);
  app.Run(0.1);
  EXPECT_EQ(seen, "=0 ");
  EXPECT_EQ(places(), (std::vector<float>{0, 200, 400}));
  app.Run(3);
  EXPECT_EQ(seen, "=0 >1 =1 ");
  // One step moved all entries left by their width of 200. The first would stand at -200 and went
  // to the end of the row instead, at 400.
  EXPECT_EQ(places(), (std::vector<float>{400, 0, 200}));

  // Anew in the middle of a step, with fewer entries: what is left over stays out of it.
  app.Run(2.5);
  start(2);
  app.Run(6.5);
  EXPECT_EQ(seen, "=0 >1 =1 >0 =0 ");
  EXPECT_EQ(places(), (std::vector<float>{0, 200}));

  // A single entry has nothing to give way to: it is displayed once and no scroll event follows.
  start(1);
  app.Run(5);
  EXPECT_EQ(seen, "=0 ");
}

TEST(AutoScroll, TextsComeRoundAgain) {
  TestApp app;
  Ref<SceneObject> holder = SceneObject::Create("Strip");
  holder->SetActive(false);
  Ref<UITextAutoScroll> strip = holder->AddComponent<UITextAutoScroll>();
  strip->itemParent = holder;
  strip->itemPreset = MakeTemplate("Line", {200, 30})->AddComponent<Text>();
  strip->datas = {"one", "two"};
  strip->enableToPlay = true;
  strip->direction = ScrollDirection::Down;
  holder->SetActive(true);
  // The comparison with 0 is exact, so this finds a line only while the strip rests; in the middle
  // of a step the answer is empty.
  auto top = [&]() -> std::string {
    for (const Ref<Text>& line : holder->GetComponentsInChildren<Text>())
      if (line->object->AnchoredPosition().y == 0) return line->text;
    return {};
  };
  EXPECT_EQ(holder->GetComponentsInChildren<Text>().back()->object->AnchoredPosition().y, 30)
      << "in a strip that moves down, the next line waits above";
  std::string seen;
  // The text is noted before each run, so the four samples lie 3.02 seconds apart, and each run
  // moves the strip on by one line.
  for (int i = 0; i < 4; ++i, app.Run(3.02)) seen += top() + " ";
  EXPECT_EQ(seen, "one two one two ");
}

}  // namespace
}  // namespace client
