/*
 * Drives machine 1065 through its pot bonus, its free games and its sticky reels, and checks
 * states, payments and music. The pot tests use PotRig, which spins into the waiting state. Where
 * a test goes on from there, it hands over the pick result through SetSpecial, as a server would,
 * and may then press the tiles itself. The tests on Machine1065Test instead let a player run named
 * scripts and stop at chosen moments to look into the machine. Order matters in the pot tests: the
 * result has to be set before the board is played, because the tiles take their kinds from it.
 */
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/1065/slot_machine_1065.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1065 {
namespace {

MACHINE_CASE(1065, .asksInAuto = {{"JackpotPickGameState", "he picks tiles"},
                                  {"ResultEndState", "he starts the wheel"}})

using Machine1065Test = EnteredMachineTest<SlotMachine1065, 1065>;

using Acts = std::vector<std::string>;

// The handler for special requests is added after Enter(), since the machine has to exist first.
// Requests made while entering are therefore not in acts.
struct PotRig : SlotRig<SlotMachine1065> {
  Acts acts;

  PotRig() : SlotRig(1065) {
    bet = R"({"bet":100,"progs":[900,800,700,600,500]})";
    Enter();
    machine->OnSpecialRequest.Add([this](const std::string& act) { acts.push_back(act); });
  }
  void SpinToFullPot() {
    Spin(R"({"progs":[900,800,700,600,500],"extras":[5,1,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0]})",
         "RequestSuperPickGameState");
  }
  // Opens tiles for as long as the board takes them, and counts their kinds.
  std::map<int, int> PlayBoard(const Pick1065& board) {
    // A tile can still be pressed only while its button is both active and interactable.
    auto isOpen = [](const Ref<PickSymbol1065>& tile) {
      return tile->button->IsActive() && tile->button->interactable;
    };
    app.Run(6);
    std::map<int, int> found;
    for (const Ref<PickSymbol1065>& tile : board.pickSymbolList) {
      // Asked again for each tile, because an earlier press may have ended the game. The rest then
      // stays closed and uncounted, which is why a winning kind ends at exactly three.
      if (!isOpen(tile)) continue;
      tile->OnClickButton();
      ++found[tile->GetPickIndex()];
      app.Run(0.1);
    }
    return found;
  }
};

TEST(Machine1065, TheServersResultComesThreeTimesFirstAndIsPaid) {
  struct Case {
    int mode, first, second;
    int64_t prize;
  };
  PotRig rig;
  for (auto [mode, first, second, prize] :
       {Case{1, 6, 0, 600}, {2, 9, 0, 600}, {3, 6, 8, 900}, {4, 5, 0, 600}}) {
    SCOPED_TRACE(mode);
    int64_t before = rig.balance;
    rig.acts.clear();
    rig.events.clear();
    rig.SpinToFullPot();
    // Three seconds pass without an answer, and the machine must still be waiting. In later rounds
    // this shows that the result of the round before isn't taken again.
    rig.app.Run(3);
    ASSERT_EQ(rig->CurrentState, "RequestSuperPickGameState") << "an earlier answer has counted";
    // Index 2 holds the mode. Indexes 3 to 5 hold the first kind, its prize and its jackpot's new
    // value, and 6 to 8 hold the same for the second kind. Mode 3 thus pays 600 + 300 = 900, while
    // the others have second = 0 and pay 600.
    std::vector<int64_t> extras{0, 0, mode, first, 600, 55, second, 300, 66, 5, 6, 7, 8, 9};
    rig->SetSpecial({.act = "superPick", .extras = extras});
    std::map<int, int> found = rig.PlayBoard(*rig->superPick);
    // Looking up a kind that never turned up gives 0, so absent kinds pass as not won.
    for (int kind = 1; kind <= 4; ++kind) EXPECT_EQ(found[kind] == 3, kind == mode) << kind;

    rig.RunUntil("RequestJackpotPickGameState");
    rig->SetSpecial({.act = "jackpotPick", .extras = extras});
    found = rig.PlayBoard(*rig->jackpotPick);
    for (int kind = 5; kind <= 9; ++kind)
      EXPECT_EQ(found[kind] == 3, kind == first || kind == second) << kind;
    // In mode 1 not even a single tile of kind 5 may turn up.
    EXPECT_TRUE(mode != 1 || found[5] == 0);
    EXPECT_EQ(rig->jackpotPick->jackpotHUD->jackpotUIList[0]->jackpotText->text,
              mode == 2 ? "9" : "900");
    ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "IdleState"; }, 60));
    EXPECT_EQ(rig.balance, before - 100 + prize);
    // The won jackpots keep their new values.
    EXPECT_EQ(std::ranges::count(rig.events, Format("jackpot {0} 55", 9 - first)), 1);
    // Kind k belongs to jackpot 9 - k. In mode 3, kind 6 sets jackpot 3 to 55 and kind 8 sets
    // jackpot 1 to 66.
    if (second) EXPECT_EQ(std::ranges::count(rig.events, Format("jackpot {0} 66", 9 - second)), 1);
    EXPECT_EQ(rig.acts, (Acts{"superPick", "jackpotPick"}));
    EXPECT_EQ(rig->pot->potStep, 0);
  }
}

TEST(Machine1065, TheTeaserLeavesTheMusicOffForWhoHasSwitchedItOff) {
  for (float volume : {0.f, 1.f}) {
    PotRig rig;
    // At 100 percent the teaser doesn't depend on luck. The volume afterwards must equal the
    // limit, so restoring it to a fixed 1 would fail for the player with 0.
    rig->misteryPotPercent = 100;
    SoundSystem::Instance().SetBgmVolumeLimit(volume);
    rig.SpinToFullPot();
    EXPECT_EQ(SoundSystem::Instance().BgmVolume(), volume);
  }
}

TEST(Machine1065, OddAnswersPlayOnOrEndInTheErrorBox) {
  PotRig rig;
  // An empty list, one that is too short, and one with negative and far too large numbers.
  for (std::string_view extras : {"", "99,7", "-1,0,0,0,0,0,0,0,0,0,0,0,0,0,40,99,99"})
    PlayWithExtras(rig, "11,21,1,1,11,2,2,2,2,2,3,3,3,3,3", extras);
  bool hasFailed = false;
  rig->OnError.Add([&](auto&&...) { hasFailed = true; });
  rig.SpinToFullPot();
  // A result without extras leaves the mode at 0, a kind that no tile has, so the board can't be
  // built.
  rig->SetSpecial({.act = "superPick"});
  rig.app.Run(3);
  EXPECT_TRUE(rig.app.TookError("no tiles of the kind 0"));
  EXPECT_TRUE(hasFailed);
}

TEST_F(Machine1065Test, JackpotSymbolsOpenSetAfterSetAndPlanTheAnticipation) {
  std::vector<int> totals;
  machine->OnChangeFreespins.Add([&](int, int total) { totals.push_back(total); });
  player.Begin("unlock");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Wild reels: 3"); }));
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentState == "SpinStopState"; }));
  // The fourth jackpot symbol is on the fourth reel of the only open set.
  auto sets = machine->multiReel->multiReelItemList;
  // The reel that brings the fourth symbol isn't slowed itself; the delay starts with the reel
  // after it. The second set is still closed, so it gets no delay and doesn't turn.
  EXPECT_EQ(sets[0]->reelGroup->GetExtraStopDelayTime(3), 0);
  EXPECT_GT(sets[0]->reelGroup->GetExtraStopDelayTime(4), 0);
  EXPECT_EQ(sets[1]->reelGroup->GetExtraStopDelayTime(0), 0);
  EXPECT_FALSE(sets[1]->reelGroup->GetReel(2)->IsBusy());
  ASSERT_TRUE(player.PlayUntil([&] { return player.states.back() == "ExtraspinState"; }));
  // Each further set adds three spins to the total: 7, then 10, then 13.
  EXPECT_EQ(totals, (std::vector{7, 7, 10, 13}));
  EXPECT_TRUE(player.app.Shows("Set 3 is open"));
  EXPECT_TRUE(player.app.Shows("Set 4 opens after 11 more"));
  ASSERT_TRUE(player.Finish());
}

TEST_F(Machine1065Test, FreeGamesKeepTheirMusicBehindPicksThatAVisitHasCutShort) {
  player.Begin("potAndFree");
  // The first special request marks the moment when the picks have begun but aren't finished.
  // Leaving there cuts them short.
  ASSERT_TRUE(player.PlayUntil([&] { return !player.acts.empty(); }));
  ASSERT_TRUE(player.Leave() && player.Enter());
  // Entering again makes another machine, so the fixture's reference has to be renewed before it
  // is used.
  machine = player.Machine<SlotMachine1065>();
  ASSERT_TRUE(player.PlayUntil([&] { return machine->Info->FreespinCurrentCount == 1; }));
  EXPECT_TRUE(machine->bgmFree->IsInPlay());
}

TEST_F(Machine1065Test, AnticipationBeginsInALaterSetThoughTheLastReelIsSticky) {
  player.Begin("lateJackpots");
  auto isAnticipating = [&] { return machine->multiReel->longSpinObject->IsActive(); };
  // The third free spin is only a stop for the search, so a missing anticipation fails the checks
  // below instead of running on.
  ASSERT_TRUE(player.PlayUntil(
      [&] { return isAnticipating() || machine->Info->FreespinCurrentCount == 3; }));
  EXPECT_EQ(machine->Info->FreespinCurrentCount, 2);
  EXPECT_TRUE(isAnticipating());
}

TEST_F(Machine1065Test, FiveStickyReelsStayWhereTheyAre) {
  bool hasSpun = false;
  // Every set is watched, because a spin in just one of them would already break the rule.
  for (const auto& set : machine->multiReel->multiReelItemList)
    set->reelGroup->OnSpinStateChange.Add([&](bool) { hasSpun = true; });
  ASSERT_TRUE(player.Play("allWild"));
  EXPECT_FALSE(hasSpun);
}

}  // namespace
}  // namespace slots::s1065
