/*
 * Checks machine 1039: its link game on one board or several, mystery symbols, strips sent with an
 * answer, and the full match. Player1039 plays named rounds and can halt after a given number of
 * spins, so board values are compared spin by spin, in line bets. Rig1039 takes handwritten
 * answers instead, for input that is cut short, out of range or rare.
 */
#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/machines/1039/link_feature_1039.h"
#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1039 {
namespace {

MACHINE_CASE(1039, .avoid = {"infoButton"})

using Values = std::vector<int64_t>;

// In line bets; -1 for a cell without a link symbol.
Values ValuesOn(const LinkFeatureItem1039& board) {
  Values values;
  // Values are listed in the order of SPIN_ORDERS, and a cell without a symbol still takes its
  // place so that indices stay aligned.
  for (int cell : LinkFeatureItem1039::SPIN_ORDERS)
    values.push_back(board.LinkSymbolAt(cell) ? board.LinkSymbolAt(cell)->GetDP() : -1);
  return values;
}

struct Player1039 : MachinePlayer {
  Player1039() : MachinePlayer({.id = 1039, .avoid = {"infoButton"}}) {}

  Ref<SlotMachine1039> Slot() const { return Machine<SlotMachine1039>(); }
  // Until that many spins of the round have been shown to their end.
  bool PlaySpins(int count) {
    // The count runs from the start of the round and not from the last call, so successive calls
    // must pass rising numbers.
    return PlayUntil([&] { return std::ranges::count(states, "ResultEndState") == count; });
  }
};

TEST(Machine1039, LinkGameMultipliesSumsAndCollects) {
  Player1039 player;
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachine1039> machine = player.Slot();
  Ref<LinkFeatureItem1039> board = machine->linkFeature->singleLink;
  player.Begin("link");
  ASSERT_TRUE(player.PlaySpins(1));
  EXPECT_EQ(ValuesOn(*board), (Values{4, -1, 8, -1, 16, -1, -1, -1, -1}));
  ASSERT_TRUE(player.PlaySpins(2));  // times two in cell 3, which cell 2 is no neighbour of
  EXPECT_EQ(ValuesOn(*board), (Values{8, -1, 8, -1, 32, -1, -1, -1, -1}));
  EXPECT_EQ(machine->slotUI->GetLinkCount(), 3);
  ASSERT_TRUE(player.PlaySpins(3));
  // The sum symbol adds up the others on the board: 8 + 8 + 32 = 48.
  EXPECT_EQ(ValuesOn(*board)[8], 48);
  EXPECT_TRUE(player.app.Shows("sum:48")) << player.app.ScreenInWords();

  // The jackpot board shows what the symbol pays until it is collected.
  ASSERT_TRUE(player.PlayUntil([&] { return PopupSystem::Instance().IsOpen("JackpotPopup1039"); }));
  EXPECT_EQ(machine->slotUI->jackpotHUD->GetCoins(3), machine->GetLinkCoinValue(6, 0));
  // Without this the check above would also pass on a board that shows the plain jackpot.
  EXPECT_GT(machine->GetLinkCoinValue(6, 0), machine->GetJackpotCoins(3));
  ASSERT_TRUE(player.PlayUntil([] { return PopupSystem::Instance().IsOpen("LinkResultPopup"); }));
  EXPECT_EQ(machine->slotUI->jackpotHUD->GetCoins(3), machine->GetJackpotCoins(3));
  EXPECT_EQ(GetNumber(machine->slotUI->bottomResultText), machine->Info->TotalWinCoins);

  ASSERT_TRUE(player.Finish());
  // The main grid keeps the value of the first spin, 16, though the board went on to 32.
  EXPECT_EQ(machine->mainReelGroup->GetReel(4)->GetMainSymbol(0, true)->Value(), "16");
  EXPECT_FALSE(Symbol::ContainsSubstituteVisualAtGlobal("1", Look::Idle, 0));
}

TEST(Machine1039, BonanzaPaysOnlyItsOpenBoardsAlsoWhenResumed) {
  // The second pass leaves and returns after two spins and must reach the same numbers.
  for (bool leaves : {false, true}) {
    Player1039 player;
    ASSERT_TRUE(player.Enter());
    player.Begin("bonanza");
    ASSERT_TRUE(player.PlaySpins(2));
    if (leaves) ASSERT_TRUE(player.Leave() && player.Enter());
    ASSERT_TRUE(player.PlaySpins(3));
    Ref<SlotMachine1039> machine = player.Slot();
    Ref<LinkFeature1039> feature = machine->linkFeature;
    EXPECT_EQ(ValuesOn(*feature->GetMultiLink(1)), Values(9, 32));  // full, so doubled
    EXPECT_EQ(feature->GetNextLockedLinkItem(), feature->GetMultiLink(3));
    EXPECT_EQ(ValuesOn(*feature->GetMultiLink(3))[0], 120);  // multiplied though it is locked
    EXPECT_EQ(machine->slotUI->GetLinkCount(), 1);           // but its extra spin does not count
    ASSERT_TRUE(player.PlayUntil([] { return PopupSystem::Instance().IsOpen("LinkResultPopup"); }));
    // Board 1 gives 9 * 32 = 288 of the 360, which leaves 72, so the 120 on the locked board 3 is
    // not paid.
    EXPECT_EQ(GetNumber(machine->slotUI->bottomResultText), 360 * machine->Info->CurrentLineBet());
    ASSERT_TRUE(player.Finish());
  }
}

TEST(Machine1039, OnlyTheFreeCellSpinsInTheLastChanceOfAFullBoard) {
  Player1039 player;
  ASSERT_TRUE(player.Enter());
  Ref<LinkFeatureItem1039> board = player.Slot()->linkFeature->singleLink;
  Ref<ReelGroup> reels = board->ReelGroup();
  player.Begin("full");
  ASSERT_TRUE(player.PlaySpins(2) && player.PlayUntil([&] { return reels->IsBusy(); }));
  EXPECT_TRUE(reels->ContainsReelIndexOnSpin(3));   // taken, but before the free cell
  EXPECT_FALSE(reels->ContainsReelIndexOnSpin(5));  // taken, and after it
  ASSERT_TRUE(player.PlaySpins(3) && player.PlayUntil([&] { return reels->IsBusy(); }));
  EXPECT_FALSE(reels->ContainsReelIndexOnSpin(3));
  EXPECT_EQ(reels->GetStopInterval(4), 3);
  // The eight areas go row by row around cell 0, with -1 off the board: 1 to the right, 3 below, 4
  // diagonally. The hits leave out 4, the diagonal and still free cell.
  EXPECT_EQ(board->GetMultiplierTargetIndexes(0).areas, (std::vector{-1, -1, -1, -1, 1, -1, 3, 4}));
  EXPECT_EQ(board->GetMultiplierTargetIndexes(0).hits, (std::vector{1, 3}));
  ASSERT_TRUE(player.Finish());
}

// The answer to entering has to be set before Enter is called. It gives symbols to the first strip
// and leaves the others empty.
struct Rig1039 : SlotRig<SlotMachine1039> {
  Rig1039() : SlotRig(1039) {
    enter = R"({"slotid":"1039","bets":[100],"paylines":[7],"reels":["1,2,5,9","","","","","","",
        "",""],"syms":[1,1,1,1,1,1,1,1,1]})";
    Enter();
  }
  // Starts the spin without waiting for it. The old states are dropped so that later checks see
  // those of this spin.
  void Spin(const std::string& fields) {
    answers.push_back("{" + fields + "}");
    states.clear();
    machine->StartSpin();
  }
  std::string Shown(int reel) { return machine->reelGroup->GetReel(reel)->GetMainSymbol(0)->id; }
};

// A result of 2 opens the mystery 9 on the first cell as 2, whether or not the spin is stopped
// early and even if the list ends there. The invalid -5 leaves the 9 showing.
TEST(Machine1039, MysteriesStayClosedOnlyWithoutAResult) {
  const struct {
    const char* extras;
    bool stops;
    const char* shown;
  } cases[] = {{"2,0,0,0,0,0,0,0,0", false, "2"},
               {"2,0,0,0,0,0,0,0,0", true, "2"},
               {"-5,0,0,0,0,0,0,0,0", false, "9"},
               {"2", false, "2"}};
  Rig1039 rig;
  for (const auto& each : cases) {
    rig.Spin(Format(R"("syms":[9,1,2,1,2,1,2,1,2],"extras":[{0}])", each.extras));
    rig.RunUntil("SpinStopState");
    if (each.stops) rig->ForceStop();
    rig.RunUntil("IdleState");
    EXPECT_EQ(rig.Shown(0), each.shown) << each.extras << ", stopped: " << each.stops;
  }
}

TEST(Machine1039, TheMainGridTakesTheStripsThatComeWithAnAnswer) {
  Rig1039 rig;
  rig.Spin(R"("syms":[3,4,3,4,3,4,3,4,3],"reels":["3,4,6,7,8","3,4","3,4","3,4","3,4","3,4","3,4",
      "3,4","3,4"])");
  rig.RunUntil("IdleState");
  // The strip string runs from the last symbol to the first of what the answer lists.
  EXPECT_EQ(rig->reelGroup->GetReel(0)->reelStrip.GetStripString(), "8, 7, 6, 4, 3");
  EXPECT_EQ(rig.Shown(0) + rig.Shown(1), "34");
}

TEST(Machine1039, AFullMatchIsAnticipatedAndPaidInItsOwnState) {
  Rig1039 rig;
  // 511 has its nine low bits set, one for each cell of the grid.
  rig.Spin(R"("syms":[5,5,5,5,5,5,5,5,5],"earn":300,"pays":[{"pay":300,"jp":3,"pos":511}])");
  EXPECT_TRUE(rig.app.Until([&] { return rig->slotUI->animJackpot->GetInteger("longspin") == 3; }));
  rig.RunUntil("IdleState");
  EXPECT_EQ(std::vector(rig.states.end() - 4, rig.states.end()),
            (std::vector<std::string>{"SpinEndState", "RegularFullMatchState", "ResultEndState",
                                      "IdleState"}));
  EXPECT_EQ(rig.balance, 1200);
}

TEST(Machine1039, ALinkGameEndsWhereverItsExtrasAreCutOff) {
  // Nine zeros, one for each cell, come first; the rest then breaks off at a different point or
  // holds odd numbers.
  for (const char* rest : {"", ",2", ",2,4,0", ",1,1,0,0,0,0,500", ",7,-3"}) {
    Rig1039 rig;
    std::string extras = Format(R"("extras":[0,0,0,0,0,0,0,0,0{0}],)", rest);
    std::string grid = R"("syms":[22,22,19,1,1,1,1,1,1])", board = "{" + grid + "}";
    rig.Spin(extras + grid + R"(,"link_respin":1)");
    rig.answers.push_back("{" + extras + R"("link_respin_cnt":1,"multi_result":[)" +
                          text::Join(std::vector(4, board), ",") + "]}");
    // Waiting for the link end first keeps an earlier idle state from passing as the end of the
    // game.
    EXPECT_TRUE(rig.app.Until([&] { return rig->CurrentState == "LinkRespinEndState"; }, 120));
    EXPECT_TRUE(rig.app.Until([&] { return rig->CurrentState == "IdleState"; }, 120)) << rest;
    EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
  }
}

}  // namespace
}  // namespace slots::s1039
