/*
 * Checks what a Paylines component puts into the scene for a win, down to the coordinates. The
 * fixture builds a bare reel group with no slot machine around it, so it wakes and starts the
 * reels by hand and lets the app step until their symbols lie in place. A test then calls Lay to
 * choose how wins are drawn and to hand over the three lines, calls Draw for its wins, and
 * compares the active children of the component, mostly as text read back by Lines or Markers.
 */
#include "slots/framework/machine/paylines.h"

#include <gmock/gmock.h>

#include "engine/ui/renderer.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Type = Paylines::PaylinesType;
using Line = Paylines::LineType;

// Five reels, 2 apart, of cells of 2 by 1. Line 0 is the middle row, line 1 falls to the bottom and
// ends there, line 2 jumps between the top and the bottom row.
class PaylinesTest : public testing::Test {
 protected:
  PaylinesTest() {
    paylines = SceneObject::Create("Paylines", reels->object)->AddComponent<Paylines>();
    paylines->reelGroup = reels;
    reels->GetComponent<ReelStripFeed>()->Feed(ReelMode::Regular);
    for (int i = 0; i < 5; ++i) {
      // The centres are at x 0, 2, 4, 6 and 8, and a cell reaches 1 to either side, so a full line
      // runs from x -1 to 9. The rows are at y 1, 0 and -1.
      reels->GetReel(i)->object->SetPosition({static_cast<float>(i) * 2, 0, 0});
      reels->GetReel(i)->symbolSize = {2, 1};
      reels->GetReel(i)->OnSlotMachineAwake();
      reels->GetReel(i)->OnSlotMachineStart();
    }
    app.Step(2);  // the reels lay their symbols out
    paylines->paylinePrefab = SceneObject::Create("Original");
    // Boxes stay inside their cell by half of this width: around 0,0 the corners are at 0.9 and
    // 0.4 instead of 1 and 0.5.
    paylines->paylinePrefab->AddComponent<LineRenderer>()->startWidth = 0.2f;
    paylines->colors = {{1, 0, 0}, {0, 1, 0}};
  }
  void Lay(Type type, Line line = Line::Default) {
    paylines->paylinesType = type;
    paylines->lineType = line;
    // Rows count from the bottom, so 2 is the top row, and -1 means that the line has no cell on
    // that reel.
    paylines->SetPaylinesData(false, {{1, 1, 1, 1, 1}, {2, 1, 0, -1, -1}, {2, 0, 2, 0, 2}});
  }
  // What is drawn: renderers by their points, markers by their place.
  std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    for (SceneObject* each : paylines->object->Children()) {
      auto line = each->GetComponent<LineRenderer>();
      if (!line || !each->IsActive()) continue;
      std::string& points = lines.emplace_back();
      for (Vec3 point : line->positions) points += Format("{0:0.##},{1:0.##} ", point.x, point.y);
    }
    return lines;
  }
  std::vector<std::string> Markers() {
    std::vector<std::string> places;
    // The child named Pool is a holder and no marker, so it must not be counted.
    for (SceneObject* each : paylines->object->Children())
      if (each->IsActive() && each->name != "Pool")
        places.push_back(Format("{0:0.#},{1:0.#}", each->Position().x, each->Position().y));
    return places;
  }

  // Members are initialised in this order and destroyed in reverse. The app therefore exists
  // before the scene objects, and the reels find the root they are made under.
  TestApp app;
  Ref<SceneObject> root = SceneObject::Create("Machine");
  Ref<ReelGroup> reels = MakeReels(root);
  Ref<Paylines> paylines;
};

TEST_F(PaylinesTest, LinesRunThroughTheirCells) {
  struct Case {
    Line type;
    int line, length;
    bool reversed;
    std::vector<std::string> drawn;
  } cases[] = {
      {Line::Default, 1, 3, false, {"-1,1 0,1 2,0 4,-1 5,-1 "}},
      {Line::Dotline,
       0,
       5,
       false,
       {"0.9,0 1.1,0 ", "2.9,0 3.1,0 ", "4.9,0 5.1,0 ", "6.9,0 7.1,0 "}},
      {Line::BoxOnlyHit, 0, 1, false, {"-0.9,-0.4 -0.9,0.4 0.9,0.4 0.9,-0.4 "}},
      {Line::BoxOnlyHit, 0, 1, true, {"7.1,-0.4 7.1,0.4 8.9,0.4 8.9,-0.4 "}},
      {Line::BoxAndCenterLineOnlyHit,
       1,
       2,
       false,
       {"-0.9,0.6 -0.9,1.4 0.9,1.4 0.9,0.6 ", "1.1,-0.4 1.1,0.4 2.9,0.4 2.9,-0.4 ", "1,1 1,0 "}},
      {Line::BoxAndEdgeLineOnlyHit,
       1,
       2,
       false,
       {"-0.9,0.6 -0.9,1.4 0.9,1.4 0.9,0.6 ", "1.1,-0.4 1.1,0.4 2.9,0.4 2.9,-0.4 ",
        "1,0.5 1,0.5 "}},
      {Line::BoxAndHarmonyLine,
       2,
       1,
       false,
       {"-0.9,0.6 -0.9,1.4 0.9,1.4 0.9,0.6 ", "0.5,0.5 2,-1 4,1 6,-1 8,1 9,1 "}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(EnumName(each.type));
    Lay(Type::Line, each.type);
    // The last argument replaces what was drawn before; with false the win is added to it.
    paylines->Draw(each.line, each.length, each.reversed, true);
    EXPECT_EQ(Lines(), each.drawn);
  }
  // Box frames all five cells of the line though only three of them win, unlike BoxOnlyHit.
  Lay(Type::Line, Line::Box);
  paylines->Draw(0, 3, false, true);
  EXPECT_EQ(Lines().size(), 5u);  // around all of it
}

TEST_F(PaylinesTest, LinesFollowSymbolsThatAreOffTheirCells) {
  reels->GetReel(1)->GetMainSymbol(1)->object->SetPosition({2, 0.25f, 0});
  Lay(Type::Line);
  paylines->Draw(1, 3, false, true);
  EXPECT_THAT(Lines(), ElementsAre("-1,1 0,1 2,0.25 4,-1 5,-1 "));
}

TEST_F(PaylinesTest, LinesShareTheBoxesOfTheirCells) {
  Lay(Type::Line, Line::BoxOnlyHit);
  paylines->Draw(1, 3, false, true);
  paylines->Draw(2, 3, false, false);
  paylines->Draw(2, 3, false, false);  // it is drawn already
  EXPECT_EQ(Lines().size(), 5u);       // both begin in the same cell
  auto shared = paylines->object->Child(1)->GetComponent<LineRenderer>();
  EXPECT_EQ(shared->startColor, (Color{1, 0, 0}));  // that of the last
  paylines->Clear();
  EXPECT_THAT(Lines(), IsEmpty());
  // Renderers have to be reused from one draw to the next. The count below includes inactive ones,
  // so renderers that were merely hidden and left behind would push it over the pool's size.
  for (int i = 0; i < 50; ++i) paylines->Draw(i % 3, 5, false, true);
  EXPECT_LE(root->GetComponentsInChildren<LineRenderer>(true).size(),
            static_cast<size_t>(Paylines::INITIAL_POOL_SIZE));
}

TEST_F(PaylinesTest, OnlyWinsOfItsDirectionOnKnownLinesAreShown) {
  Lay(Type::Line);
  paylines->directionType = Paylines::DirectionType::LeftToRight;
  // A win counted from the right is dropped here, and so are the indexes -1 and 3, which lie
  // outside the three lines.
  paylines->Draw(0, 3, true, true);
  paylines->Draw(-1, 3, false, true);
  paylines->Draw(3, 3, false, true);
  EXPECT_THAT(Lines(), IsEmpty());
  paylines->directionType = Paylines::DirectionType::RightToLeft;
  paylines->Draw(0, 3, false, true);
  EXPECT_THAT(Lines(), IsEmpty());
  paylines->Draw(0, 3, true, true);
  EXPECT_EQ(Lines().size(), 1u);
}

TEST_F(PaylinesTest, MarkersAreOnTheSymbolsThatWin) {
  Lay(Type::Object);
  paylines->Draw(1, 2, false, true);
  // Both lines start in the cell at 0,1, which gets one marker and not two.
  paylines->Draw(2, 2, false, false);
  EXPECT_THAT(Markers(), ElementsAre("0,1", "2,0", "2,-1"));
  // A reversed win reads the line's rows from the right: rows 2 and 1 fall on the reels at x 8 and
  // 6.
  paylines->Draw(1, 2, true, true);
  EXPECT_THAT(Markers(), ElementsAre("8,1", "6,0"));
  paylines->invalidIdList = {reels->GetReel(0)->GetMainSymbol(1)->id};
  paylines->Draw(0, 5, false, true);
  EXPECT_THAT(Markers(), IsEmpty());  // all reels show the same

  paylines->invalidIdList.clear();
  paylines->objectType = Paylines::ObjectType::SequentialByReel;
  paylines->Draw(0, 3, false, true);
  EXPECT_EQ(Markers().size(), 1u);
  app.Run(0.15);
  EXPECT_EQ(Markers().size(), 2u);
  // Clearing has to end the sequence as well, or the third marker would still appear during the
  // next second.
  paylines->Clear();
  app.Run(1);
  EXPECT_THAT(Markers(), IsEmpty());
}

TEST_F(PaylinesTest, AMarkerRunsAlongEachLine) {
  Lay(Type::Railway);
  paylines->Draw(0, 5, false, true);
  paylines->Draw(2, 5, true, false);
  app.Step(2);
  EXPECT_EQ(Markers().size(), 2u);
  app.Run(0.25);  // half of the way
  // The two run in opposite directions between x -1 and 9, so halfway both are near 4.
  EXPECT_NEAR(paylines->object->Child(1)->Position().x, 4, 0.5);
  EXPECT_NEAR(paylines->object->Child(2)->Position().x, 4, 0.5);
  app.Run(0.5);
  EXPECT_THAT(Markers(), ElementsAre("9,0", "-1,1"));
}

TEST_F(PaylinesTest, ObjectsOfLinesShowTheLengthOfTheWin) {
  for (int i = 0; i < 2; ++i) {
    auto line = SceneObject::Create("Line", root);
    for (const char* length : {"3", "4"}) SceneObject::Create(length, line);
    auto element = line->AddComponent<PaylineObjectArrayElement>();
    element->initializeType = PaylineObjectArrayElement::InitializeType::Children;
    // The offset maps a win's length to a child: length 3 shows child 0 and length 4 shows child
    // 1.
    element->lengthOffset = 2;
    element->Initialize();
    paylines->paylineObjects.push_back(line);
  }
  Lay(Type::ObjectArray);
  const auto& lines = paylines->paylineObjects;
  EXPECT_FALSE(lines[0]->IsActive() || lines[1]->IsActive());
  paylines->Draw(1, 4, false, true);
  EXPECT_FALSE(lines[0]->IsActive() || lines[1]->Child(0)->IsActive());
  EXPECT_TRUE(lines[1]->Child(1)->IsActive());
  paylines->Draw(1, 3, false, false);  // a second win on the same line
  EXPECT_TRUE(lines[1]->Child(0)->IsActive());
}

}  // namespace
}  // namespace slots
