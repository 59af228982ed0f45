/*
 * Checks the rules of pick games and free games by handing them small made-up inputs, without
 * playing a round on a machine. IdleGame supplies components whose rule methods are then called
 * like plain functions, while the static rules need no object at all. The tests share no state,
 * and just the moving box needs game time, which TestApp runs for it in measured pieces.
 */
#include "slots/legacy/bonus/select/variants.h"
#include "slots/legacy/themes/vizudur/bonus_game.h"
#include "slots/legacy/themes/zevad_azuviz/free_game.h"
#include "slots/legacy/themes/zevad_azuviz/wiring.h"
#include "test_app.h"

namespace client::legacy {
namespace {

template <class Game>
Ref<Game> IdleGame() {
  // The holder is switched off before the component is added, so the component joins an object
  // that is already inactive.
  Ref<SceneObject> holder = SceneObject::Create("Game");
  holder->SetActive(false);
  return holder->AddComponent<Game>();
}

TEST(SelectRules, EachGameFindsItsEndingPick) {
  TestApp app;
  auto plain = IdleGame<SelectBonusGameManager>();
  // Values are read from index 3 on and multiplied by 100, but -1 comes through unchanged: 3 gives
  // 300 and -4 gives -400.
  EXPECT_EQ(plain->ScoreListSetting({5, 7, 2, 3, 0, -1, -4}, 3, 100),
            (std::vector<int64_t>{300, 0, -1, -400}));
  // The result counts from the start index: the 0 stands at 5, and 5 - 3 = 2. A list without a 0
  // gives 0.
  EXPECT_EQ(plain->GetEndIndex({5, 7, 2, 3, 4, 0, 8}, 3), 2);
  EXPECT_EQ(plain->GetEndIndex({5, 7, 2, 3, 4}, 3), 0);
  auto objects = IdleGame<SelectObjectBonusGameManager>();
  // Whichever of -6 and 0 comes first ends these lists, while -5 is passed over.
  EXPECT_EQ(objects->GetEndIndex({4, -2, 3, -5, -6, 0, 2}, 0), 4);
  EXPECT_EQ(objects->GetEndIndex({4, -2, 0, -5, -6}, 0), 2);
  EXPECT_EQ(objects->GetEndIndex({4, -2, -5, -6}, 0), 3);
  // The symbol sits in the top byte, so sign(0) is 5 and differs from a bare 0. Symbol 2 ends the
  // first list below, the bare 0 the second.
  auto sign = [](int symbol) { return symbol << 24 | 5; };
  auto formula = IdleGame<SelectFormulaBonusGameManager>();
  EXPECT_EQ(formula->GetEndIndex({sign(0), sign(3), sign(1), sign(4), sign(2), 0}, 0), 4);
  EXPECT_EQ(formula->GetEndIndex({sign(12), sign(13), sign(14), 0}, 0), 3);
}

TEST(SelectRules, ZevadAzuvizPaysRowsAndClimbsWithEachWin) {
  // Each inner list is a reel, so the top row of the winning grid reads 0, 6, 6.
  const Grid<int> win{{0, 0, 0}, {6, 1, 3}, {6, 6, 5}}, none{{7, 7, 7}, {1, 1, 2}, {1, 6, 6}};
  const auto spins = ZevadAzuvizFreeGameInfo::Prepare({win, none, win, win, win, win, win}, 1, 10);
  EXPECT_EQ(spins[0].lineScores, (std::array<int64_t, 3>{250, 10, 20}));
  EXPECT_EQ(spins[0].winInfo[0], (std::vector{200, 206, 206}));
  EXPECT_EQ(spins[0].animationInfo[1], (std::array{true, false, true}));
  EXPECT_EQ(spins[0].isROT, (std::array{true, false, false}));
  std::vector<int64_t> multiples;
  // A win is worth 250 + 10 + 20 = 280 before its multiple. The losing spin scores 0 but does not
  // reset the climb: the next win gets 3, and the multiple stays at 10 once there.
  for (const auto& spin : spins) multiples.push_back(spin.score / 280);
  EXPECT_EQ(multiples, (std::vector<int64_t>{1, 0, 3, 5, 7, 10, 10}));

  const Vec3 levels[] = {{0.258f, 0.2f, 0}, {0.4f, 0.2f, 0}};
  EXPECT_FLOAT_EQ(ZevadAzuvizFreeGameManager::ViewportOf(levels, 1, {720, 1280}).y, 0.4f);
  EXPECT_FLOAT_EQ(ZevadAzuvizFreeGameManager::ViewportOf(levels, 0, {720, 1600}).y, 0.30f);
  EXPECT_FLOAT_EQ(ZevadAzuvizFreeGameManager::ViewportOf(levels, 1, {720, 1600}).y, 0.42f);
}

TEST(SelectRules, ACopiedComponentHasTheFieldsOfItsSource) {
  TestApp app;
  auto source = IdleGame<SelectBonusGameManager>();
  source->cameraName = "Stage";
  using Finder = ZevadAzuvizResourceFinder;
  auto copy = Finder::CopyComponent<SelectBonusGameManager>(*source, *source->object);
  ASSERT_TRUE(copy && copy != source);
  EXPECT_EQ(copy->cameraName, "Stage");
  EXPECT_FALSE(Finder::CopyComponent<Camera>(*source, *source->object));
}

TEST(SelectRules, VizudursBoxRunsForItsTimeAndRestsOnItsTarget) {
  using Row = PharaohBonusGameUpDown::STATE;
  TestApp app;
  auto box = SceneObject::Create("Box")->AddComponent<PharaohBonusGameUpDown>();
  box->target = box->object;
  box->topPosition = {0, 1, 0};
  box->bottomPosition = {0, -1, 0};
  box->gapTime = 0.1f;
  // The box keeps changing state until shortly before its second is up, hence the change awaited
  // between 0.8 and 1.0. The extra second lets it settle before position and state must hold
  // still.
  for (auto [row, y] : {std::pair(Row::TOP, 1), {Row::MIDDLE, 0}, {Row::BOTTOM, -1}}) {
    box->targetState = row;
    box->MoveStart(1);
    app.Run(0.8);
    const Row before = box->state;
    EXPECT_TRUE(app.Until([&] { return box->state != before; }, 0.2));
    app.Run(1);
    EXPECT_EQ(box->object->Position().y, y);
    EXPECT_FALSE(app.Until([&] { return box->state != row; }, 1));
  }
}

TEST(SelectRules, VizudurChecksItsRecords) {
  auto bonusWith = [](size_t at, uint8_t value) {
    // Seventeen bytes of value 1 form a valid record, so a fault can come just from the byte that
    // is replaced.
    Bytes record(17, 1);
    record[at] = value;
    return PharaohBonusGameManager::FaultOf(record);
  };
  EXPECT_EQ(bonusWith(0, 3), "");
  EXPECT_EQ(bonusWith(0, 4), "stageValue is inaccurate.");
  EXPECT_EQ(bonusWith(1, 3), "positionValue is inaccurate.");
  EXPECT_EQ(bonusWith(16, 10), "symbolIndex is inaccurate.");
  EXPECT_EQ(PharaohBonusGameManager::FaultOf(Bytes(16)), "restoreData.Length not equals 17.");
  const auto opening = SlotMachineStatePharaohFreeOpeningGameRun::FaultOf;
  EXPECT_EQ(opening({5, 105, 205, 109}), "");
  EXPECT_EQ(opening({0, 105, 205, 109}), "reelIndex is inaccurate.");
  EXPECT_EQ(opening({1, 105, 100, 109}), "symbolIndex is inaccurate.");
}

}  // namespace
}  // namespace client::legacy
