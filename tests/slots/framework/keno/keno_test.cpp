/*
 * Tests keno at two levels. The board tests build a bare KenoManager and drive it with touches,
 * quick picks and drawn numbers, then read back its marks and the looks of its blocks. The machine
 * tests put the same board into a TryKeno inside a SlotRig, which plays prepared answers, and
 * follow a spin from the request that tells the marks, through the drawn numbers, to the win
 * display and the balance. Touches depend on Lay and Stroke using the same grid.
 */
#include "slots/framework/keno/keno.h"

#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Look = KenoBlockVisualType;

// Two panels of 40 numbers, ten in a row from the lower left corner of the screen.
Ref<KenoManager> MakeBoard(Ref<SceneObject> parent) {
  auto board = SceneObject::Create("Board", parent);
  board->AddComponent<Canvas>();
  auto manager = board->AddComponent<KenoManager>();
  manager->graphicRaycaster = board->AddComponent<GraphicRaycaster>();
  auto original = SceneObject::Create("Block");
  // The template stays inactive; the board's blocks are made from it. The dim object is its child,
  // so that a block has one of its own.
  original->SetActive(false);
  original->SetSize({40, 40});
  original->AddComponent<Image>();
  manager->kenoBlock = original->AddComponent<KenoBlock>();
  manager->kenoBlock->dimdObject = SceneObject::Create("Dim", original);
  // The left panel takes the numbers 1 to 40 and the right one 41 to 80.
  manager->kenoBoards = {SceneObject::Create("Left", board), SceneObject::Create("Right", board)};
  return manager;
}
void Lay(KenoManager& board) {
  // Places count from 0, so number 12 is place 11: column 1, row 1, centre at (60, 60). Blocks are
  // 40 wide and touch without gaps, so a stroke passes straight from one to the next.
  for (const Ref<KenoBlock>& block : board.allBlockList) {
    int place = block->Number - 1;
    block->object->SetPosition({20.f + 40.f * static_cast<float>(place % 10),
                                20.f + 40.f * static_cast<float>(place / 10), 0});
  }
}

class KenoBoardTest : public testing::Test {
 protected:
  // The listeners are added before Initialize so that they hear of the picks it sets. Lay comes
  // last because it needs the blocks that Initialize makes.
  void Make(const std::vector<int>& picks = {}) {
    board = MakeBoard({});
    board->OnStateChange("IdleState");
    board->OnMarkCountUpdate.Add([this](int count) { marks = count; });
    board->OnSpinStateLock.Add([this](bool on) { isSpinLocked = on; });
    board->Initialize(picks);
    Lay(*board);
  }
  // Runs a finger upward through the numbers, with frames in between so that the board sees every
  // stop. With from equal to to it is a plain tap; a smaller to would not move at all.
  void Stroke(int from, int to) {
    auto at = [](int number) {
      int place = number - 1;
      return Vec2{20.f + 40.f * static_cast<float>(place % 10),
                  20.f + 40.f * static_cast<float>(place / 10)};
    };
    Input::Current().TouchDown(at(from));
    app.Step();
    for (int number = from + 1; number <= to; ++number) {
      Input::Current().TouchMove(at(number));
      app.Step();
      // A second move within the same block must not switch its mark again. Five units stay well
      // inside the 20 between centre and edge.
      Input::Current().TouchMove(at(number) + Vec2{5, 0});  // it stays on the number
      app.Step();
    }
    Input::Current().TouchUp(at(to));
    app.Step(2);
  }

  // Declared first so that it is destroyed last, after the reference to the board.
  TestApp app;
  Ref<KenoManager> board;
  // Starts at -1, which no count of marks can be, so an update that never came shows.
  int marks = -1;
  bool isSpinLocked = false;
};

TEST_F(KenoBoardTest, AStrokeMarksOrClearsAllThatItRunsOver) {
  Make({3, 41});
  EXPECT_THAT(board->GetUserPickInfo(), ElementsAre(3, 41));
  EXPECT_EQ(board->GetBlock(41)->object->Parent(), board->kenoBoards[1]);
  // Two marks are too few to spin; five, after the stroke below, are enough.
  EXPECT_TRUE(isSpinLocked);
  Stroke(1, 4);
  // Picks keep the order in which they were made. The stroke finds 3 already marked and leaves it
  // in place, and 1, 2 and 4 go to the end.
  EXPECT_THAT(board->GetUserPickInfo(), ElementsAre(3, 41, 1, 2, 4));
  EXPECT_EQ(marks, 5);
  EXPECT_FALSE(isSpinLocked);
  Stroke(4, 6);  // begins on a mark: clears
  // The first number decides for the whole stroke: 4 is cleared, and 5 and 6, which had no mark,
  // do not gain one.
  EXPECT_THAT(board->GetUserPickInfo(), ElementsAre(3, 41, 1, 2));

  Stroke(11, 20);  // there is room for six
  // Four marks and a maximum of ten let 11 to 16 in; the stroke runs on over 17 to 20 without
  // effect.
  EXPECT_EQ(board->GetPickCount(), 10);
  EXPECT_EQ(board->GetBlock(16)->CurrentState(), Look::UserPick);
  EXPECT_EQ(board->GetBlock(17)->CurrentState(), Look::Idle);
  Stroke(17, 18);
  EXPECT_EQ(board->GetPickCount(), 10);
  // Clearing 16 makes room, so 17, refused a moment ago, can now be marked.
  Stroke(16, 16);
  Stroke(17, 17);
  EXPECT_EQ(board->GetUserPickInfo().back(), 17);

  // Two separate locks hold the board. Releasing the one for user input must not lift the one for
  // automatic play, or the tap would clear 17.
  board->OnDispatchLockAutoSpin(true);
  board->OnDispatchLockUserInput(false);  // free games have ended, automatic play goes on
  Stroke(17, 17);
  EXPECT_EQ(board->GetBlock(17)->CurrentState(), Look::UserPick);
  EXPECT_EQ(board->GetPickCount(), 10);
}

TEST_F(KenoBoardTest, ASecondFingerMarksNothing) {
  Make({});
  Input::Current().TouchDown({20, 20});
  app.Step();
  // The second finger lands on number 2 while the first still rests on number 1.
  Input::Current().TouchDown({60, 20}, 1);
  app.Step(2);
  EXPECT_THAT(board->GetUserPickInfo(), ElementsAre(1));
}

TEST_F(KenoBoardTest, DrawnNumbersCountWhereTheyAreMarked) {
  Make({1, 2, 3, 4});
  // The free number is not a mark: drawing it returns false and does not add to the hits, though
  // it gets a look of its own further down.
  board->SetFreeBlock(9);
  EXPECT_TRUE(board->GetResultBlock(1));
  EXPECT_FALSE(board->GetResultBlock(5));
  EXPECT_FALSE(board->GetResultBlock(9));
  // A number beyond the 80 of the board is answered with false.
  EXPECT_FALSE(board->GetResultBlock(81));
  EXPECT_EQ(board->GetHitCount(), 1);
  EXPECT_EQ(board->GetBlock(5)->CurrentState(), Look::KenoPick);
  // Drawing a number does not give it the look of a hit yet; these two calls do.
  board->OnHitBlock();
  board->OnFreeHitBlock();
  EXPECT_EQ(board->GetBlock(1)->CurrentState(), Look::Hit);
  EXPECT_EQ(board->GetBlock(9)->CurrentState(), Look::FreeHit);
  board->OnDimd(false);
  board->OnDimd(true);
  // Dimming spares the hit and the free hit. It covers 2, which is marked but not drawn, as well
  // as 5, which is drawn but not marked.
  for (auto [number, isDim] : {std::pair(1, false), {2, true}, {5, true}, {9, false}})
    EXPECT_EQ(board->GetBlock(number)->dimdObject->IsActive(), isDim) << number;

  // A number that shows a match keeps its mark under a stroke that marks.
  board->GetResultBlock(2);
  // The tap takes the mark from 1, so the next stroke begins on an unmarked number and marks. 1
  // joins at the end, and 2 stays where it was in the order.
  Stroke(1, 1);
  Stroke(1, 2);
  EXPECT_THAT(board->GetUserPickInfo(), ElementsAre(2, 3, 4, 1));
  // A reset takes back the looks and hits of the draw but keeps the player's marks.
  board->ResetBlock();
  EXPECT_EQ(board->GetBlock(1)->CurrentState(), Look::UserPick);
  EXPECT_EQ(board->GetBlock(5)->CurrentState(), Look::Idle);
  EXPECT_EQ(board->GetHitCount(), 0);

  board->OnErase();
  EXPECT_EQ(marks, 0);
  EXPECT_TRUE(isSpinLocked);
}

TEST_F(KenoBoardTest, QuickPicksAreTenNumbersOfAll) {
  Make();
  std::set<int> seen;
  for (int i = 0; i < 100; ++i) {
    board->OnQuickPick();
    auto picks = board->GetUserPickInfo();
    // A set drops duplicates, so a size of ten means ten different numbers.
    ASSERT_EQ(std::set(picks.begin(), picks.end()).size(), 10u);
    seen.insert(picks.begin(), picks.end());
  }
  // If the draws are even, a given number is missed by all 100 rounds with a chance of (7/8)^100.
  // Over 80 numbers that makes about one failure in eight thousand runs.
  EXPECT_EQ(seen.size(), 80u);
  board->PICK_MAX_COUNT = 7;
  board->OnQuickPick();
  EXPECT_EQ(board->GetPickCount(), 7);
}

TEST_F(KenoBoardTest, DigitsStandAroundTheMiddle) {
  auto number = SceneObject::Create("Number")->AddComponent<KenoBlockNumber>();
  number->space = 4;
  auto digit = MakeAsset<Sprite>("digit");
  digit->rect = {0, 0, 10, 20};
  // The numbers 80 and 7 need no digits but these.
  number->spriteNum0 = number->spriteNum7 = number->spriteNum8 = digit;
  auto places = [&] {
    std::vector<float> x;
    for (const auto& image : number->object->GetComponentsInChildren<Image>())
      x.push_back(image->object->LocalPosition().x);
    return x;
  };
  number->SetNumber(80);
  // Digits 10 wide with a space of 4 have their centres 14 apart, which puts two of them at -7 and
  // 7.
  EXPECT_THAT(places(), ElementsAre(-7, 7));
  number->SetNumber(7);
  // A new number replaces the digits of the one before, with no frame needed for the old ones to
  // go.
  EXPECT_THAT(places(), ElementsAre(0));
  number->Clear();
  EXPECT_THAT(places(), IsEmpty());
}

// --- the machine

// A keno machine whose extras are the drawn numbers; a win is shown by its hits.
class TryKeno : public Keno {
  COMPONENT(TryKeno, Keno)
 public:
  // Tests set this to have a win shown first without the multiplier and then with it.
  int64_t multiple = 1;
  void DispatchQuickPick() override { kenoManager->OnQuickPick(); }
  void DispatchErase() override { kenoManager->OnErase(); }
  Routine SpinStopState() override {
    // The draw has to be on the board before HitNormalState asks for the hit count. This is not a
    // coroutine, so the loop runs as soon as the state is called, ahead of the base state's
    // routine.
    for (int i = 0; i < Info->GetExtrasCount(); ++i)
      kenoManager->GetResultBlock(static_cast<int>(Info->GetExtraValue(i)));
    return Base::SpinStopState();
  }
  Routine HitNormalState() override {
    const SpinResult& result = Info->SpinResult;
    int hits = kenoManager->GetHitCount();
    // Fewer than five hits are shown as amounts, before and after the multiplier; from five on a
    // popup shows a ball for every hit number.
    if (hits < 5) {
      co_await HitNormal(result.WinGrade, result.WinCoinsHit / multiple, result.WinCoinsHit,
                         Info->TotalWinCoins / multiple, Info->TotalWinCoins, multiple);
    } else {
      Balls balls;
      for (const Ref<KenoBlock>& block : kenoManager->GetHitBlocks()) {
        // The balls are borrowed from a pool and have to be back in it once the popup is done.
        balls.push_back(popupBallOP.Get());
        balls.back()->Initialize(std::to_string(block->Number), false);
      }
      co_await HitNormal(GetWinType(false, hits), balls, result.WinCoinsHit, result.WinCoinsHit,
                         Info->TotalWinCoins, Info->TotalWinCoins, 1);
    }
    // Both branches end here; without it the machine would stay in this state.
    NextState(GetStateBeforeEnd());
  }
};
FIELDS(TryKeno)

class KenoTest : public testing::Test {
 protected:
  KenoTest() {
    SlotGameAsset::Current().slotPreset->general.machineUiType = MachineUiType::Keno;
    rig->kenoManager = MakeBoard(rig->object);
    // Of the extras that the server sends on entering, four numbers from index 1 on are the marks
    // of the last visit: 11, 12, 13 and 14.
    rig->userInputCount = 4;
    rig->userInputStartIndex = 1;
    rig->popupBallRoots = SceneObject::Create("Balls", rig->object);
    auto ball = SceneObject::Create("Ball");
    ball->SetActive(false);
    rig->popupBallRef = ball->AddComponent<KenoWinPopupBall>();
    rig->popupBallRef->hitBall = SceneObject::Create("Hit", ball);
    rig->popupBallRef->freeHitBall = SceneObject::Create("Free", ball);
    rig.enter = R"({"bets":[100],"extras":[0,11,12,13,14]})";
    rig->OnKenoRequest.Add(
        [this](const std::vector<int>& numbers) { requests.push_back(numbers); });
  }
  SlotRig<TryKeno> rig;
  std::vector<std::vector<int>> requests;
};

TEST_F(KenoTest, NewMarksAreToldBeforeTheSpin) {
  rig.Enter();
  EXPECT_THAT(rig->userInputList, IsEmpty());
  // One answer for each of the two spins that are paid for below.
  rig.answers = {"{}", "{}"};
  rig->KenoUI->OnSpinButtonClick();
  rig.app.Run(1);
  EXPECT_THAT(requests, ElementsAre(ElementsAre(11, 12, 13, 14)));  // those of the last visit
  // The machine waits here, with the buttons locked, until the "pick" message confirms the marks;
  // the spin itself comes after that.
  EXPECT_EQ(rig->CurrentState, "KenoPickState");
  EXPECT_FALSE(rig->KenoUI->quickPickButton->interactable);
  rig->SetSpecial({.act = "pick"});
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig.balance, 900);
  EXPECT_TRUE(rig->KenoUI->quickPickButton->interactable);

  rig->KenoUI->OnSpinButtonClick();  // the same again
  rig.RunUntil("IdleState");
  // Unchanged marks are not told again, so this spin needs no "pick" message and still costs its
  // 100.
  EXPECT_EQ(requests.size(), 1u);
  EXPECT_EQ(rig.balance, 800);

  rig.app.Press(rig->KenoUI->eraseButton);
  rig->KenoUI->OnSpinButtonClick();
  rig.app.Run(0.5);
  // With all marks erased, the click starts nothing.
  EXPECT_EQ(rig->CurrentState, "IdleState");
  rig.app.Press(rig->KenoUI->quickPickButton);
  // 50 coins do not cover the bet of 100. The new marks are still told, but no spin follows and
  // automatic play is switched off.
  rig->SetCoins(rig.balance = 50);
  rig->SetAutoSpin(true);
  rig->KenoUI->OnSpinButtonClick();
  rig->SetSpecial({.act = "pick"});
  rig.RunUntil("IdleState");
  EXPECT_EQ(requests.back().size(), 10u);
  EXPECT_FALSE(rig->autoSpin);  // it can't pay for more
  EXPECT_EQ(rig.balance, 50);
}

TEST_F(KenoTest, AMultiplierIsShownBetweenTheAmounts) {
  rig->multiple = 3;
  rig.Enter();
  std::string shown;
  rig->OnWinCoins.Add([&](int64_t coins, float, WinGrade, bool) {
    // Reports of zero coins are left out, so the text keeps just the amounts and the popup in the
    // order they appear.
    if (coins > 0) shown += Format("{0} ", coins);
  });
  PopupSystem::Instance().onPopupOpen.Add([&](Ref<PopupBehaviour> popup) {
    shown += popup->GetComponent<KenoMultiplePopup>()->multipleText->text + " ";
  });
  // 11 and 12 are marked and 50 is not. Two hits lead to the display by amounts, where 300 / 3 =
  // 100 comes first.
  rig.answers = {R"({"earn":300,"extras":[11,12,50],"pays":[{"line":1,"pay":300}]})"};
  rig->StartSpin();
  rig->SetSpecial({.act = "pick"});
  rig.RunUntil("IdleState");
  EXPECT_EQ(shown, "100 100 3X 300 300 ");
  // 1000 at the start, less the bet of 100, plus the win of 300.
  EXPECT_EQ(rig.balance, 1200);
}

TEST_F(KenoTest, TheWinPopupShowsItsBallsBeforeItCloses) {
  rig.Enter();
  // With 11 to 14 from the last visit this makes six marks. All six are drawn, enough for the
  // popup with balls.
  for (int number : {15, 16}) rig->kenoManager->GetBlock(number)->OnInitializePickState();
  Ref<KenoWinPopup> popup;
  PopupSystem::Instance().onPopupOpen.Add(
      [&](Ref<PopupBehaviour> opened) { popup = opened->GetComponent<KenoWinPopup>(); });
  rig.answers = {R"({"earn":300,"extras":[11,12,13,14,15,16],"pays":[{"line":1,"pay":300}]})"};
  rig->StartSpin();
  rig->SetSpecial({.act = "pick"});
  ASSERT_TRUE(rig.app.Until([&] { return popup; }));
  EXPECT_EQ(rig->popupBallOP.BusyCount(), 6);
  // Confirming this early must not close the popup: it has to bring out all six balls first and
  // leave them in view for a while.
  popup->OnConfirm();  // before any ball
  rig.app.Run(0.35);
  EXPECT_TRUE(popup->IsActive());
  rig.app.Step(8);  // ball after ball
  EXPECT_EQ(popup->ballRoot->ChildCount(), 6u);
  rig.app.Run(0.3);
  EXPECT_TRUE(popup->IsActive());
  rig.RunUntil("IdleState");
  EXPECT_FALSE(popup->IsActive());
  // By the time the machine is idle again, the pool has all its balls back.
  EXPECT_EQ(rig->popupBallOP.BusyCount(), 0);
}

TEST_F(KenoTest, ATapThatCutsAWinShortLeavesTheFreeGamesAlone) {
  rig.Enter();
  rig.answers = {R"({"earn":300,"extras":[11,12,50],"pays":[{"line":1,"pay":300}],
                     "free_start":true,"free_total":2,"free_remained":2})"};
  rig->StartSpin();
  rig->SetSpecial({.act = "pick"});
  rig.RunUntil("HitNormalState");
  // Stands for the tap. The flag must be down again one frame into ScatterState, or it would carry
  // over into what follows the win.
  rig->skipResult = true;
  rig.RunUntil("ScatterState");
  rig.app.Step();
  EXPECT_FALSE(rig->skipResult);
}

TEST_F(KenoTest, WinTypes) {
  using W = KenoWinPopup::WinType;
  // For a jackpot the number is an index, where 0 is the grand one and 3 is past the end.
  // Otherwise it is the count of hits, and a single hit has no type.
  for (auto [jackpot, count, type] : {std::tuple(true, 0, W::JACKPOT_GRAND),
                                      {true, 2, W::JACKPOT_MINOR},
                                      {true, 3, W::NONE},
                                      {false, 1, W::NONE},
                                      {false, 2, W::HIT_2},
                                      {false, 5, W::HIT_5},
                                      {false, 9, W::HIT_9}})
    EXPECT_EQ(rig->GetWinType(jackpot, count), type) << count;
}

}  // namespace
}  // namespace slots
