/*
 * Checks how machine 1041 collects goldbars for each reel, turns full reels wild and runs its
 * super free spins. In the extras used here the first number is the super bonus count, the next
 * five are the goldbars of the reels and the last five their spin counters, -1 where none runs.
 * Most tests enter and spin with hand-written extras and compare Reel's short text; the last one
 * uses a simulated player, because it leaves the machine and comes back.
 */
#include "slots/machines/1041/slot_machine_1041.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1041 {
namespace {

MACHINE_CASE(1041)

class Machine1041Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1041> rig{1041};

  void Enter(std::string_view extras) {
    rig.balance = 100'000;
    // Position 1 is just behind the opening brace of the JSON, hence the trailing comma. This has
    // to happen before rig.Enter() uses the text.
    rig.enter.insert(1, Format("\"extras\":[{0}],", extras));
    rig.Enter();
  }
  // Also waits for the goldbars, which are collected beside the states.
  void Spin(std::string_view extras) {
    rig.Spin("{\"extras\":[" + std::string(extras) + "]}");
    rig.app.Run(2);
  }
  // Gives texts such as "3/3 (2 spins) wild", the last word only while the golden wild of that
  // reel is shown.
  std::string Reel(int index) {
    return rig->collectionHUD->GetView(index)->InWords() +
           (rig->goldenWildList.at(index)->IsShow() ? " wild" : "");
  }
};

TEST_F(Machine1041Test, FullReelIsWildFromTheNextSpinUntilItsCounterHasRunOut) {
  Enter("0, 1,0,0,0,0, -1,-1,-1,-1,-1");
  EXPECT_EQ(Reel(0), "1/3");
  // Goldbars and counter as sent, then the text expected. The spin that fills the reel shows no
  // wild yet; the wild stays for counters 2, 1 and 0, and -1 begins a new collection.
  const std::tuple<int, int, std::string> spins[] = {{3, 3, "3/3 (3 spins)"},
                                                     {3, 2, "3/3 (2 spins) wild"},
                                                     {3, 1, "3/3 (1 spins) wild"},
                                                     {3, 0, "3/3 (0 spins) wild"},
                                                     {1, -1, "1/3"}};
  for (const auto& [goldbars, counter, shown] : spins) {
    Spin(Format("0, {0},0,0,0,0, {1},-1,-1,-1,-1", goldbars, counter));
    EXPECT_EQ(Reel(0), shown);
  }
}

TEST_F(Machine1041Test, ShortExtrasReadAsEmptyCollections) {
  Enter("0, 2,2,2,2,2, -1,-1,-1,-1,-1");
  // Only two of eleven numbers arrive. Reel 4 had 2 goldbars at entry and must drop to 0 instead
  // of keeping them.
  Spin("0, 2");
  EXPECT_EQ(Reel(0), "2/3");
  EXPECT_EQ(Reel(4), "0/3");
}

TEST_F(Machine1041Test, SuperFreeSpinsLastThroughTheAnswerThatEmptiesTheMeter) {
  Enter("9, 0,0,0,0,0, -1,-1,-1,-1,-1");
  // The first answer raises the count from 9 to 10 and starts one free spin. The second already
  // carries the emptied count, 2, yet the super mode must still hold in FreespinEndState.
  rig.answers = {
      R"({"free_start":true,"free_remained":1,"free_total":1,"extras":[10, 3,0,0,0,0, -1,-1,-1,-1,-1]})",
      R"({"free_remained":0,"free_total":1,"extras":[2, 3,0,0,0,0, 2,-1,-1,-1,-1]})"};
  rig->StartSpin();
  ASSERT_TRUE(
      rig.app.Until([] { return PopupSystem::Instance().IsOpen("SuperFreeSpinPopup1041"); }));
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(Reel(0), "3/3 (3 spins)");
  rig.RunUntil("FreespinEndState");
  EXPECT_TRUE(rig->IsSuperFree);
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->superBonusHUD->GetCount(), 2);
  EXPECT_EQ(rig->collectionHUD->currentCollectionType, CollectionHUD1041::CollectionType::Normal);
  Spin("2, 3,0,0,0,0, 1,-1,-1,-1,-1");
  EXPECT_FALSE(rig->IsSuperFree);
}

TEST_F(Machine1041Test, AChangeOfBetEndsTheLightingOfTheOldBetsGoldbars) {
  Enter("0, 0,0,0,0,0, -1,-1,-1,-1,-1");
  rig.answers = {R"({"extras":[0, 3,0,0,0,0, 3,-1,-1,-1,-1]})"};
  rig->StartSpin();
  // The answer brings three goldbars, but they light up one by one, so the bet changes while two
  // are still to come. Had they gone on, the text two seconds later would be that of the old bet.
  ASSERT_TRUE(rig.app.Until([&] { return Reel(0) == "1/3"; }));
  rig->SetBet({.bet = 200, .extras = std::vector<int64_t>{0, 1, 0, 0, 0, 0, -1, -1, -1, -1, -1}});
  rig.app.Run(2);
  EXPECT_EQ(Reel(0), "1/3");
}

TEST(Machine1041, GoldbarsAreKeptForEachBetAndBetweenVisits) {
  MachinePlayer player({.id = 1041});
  ASSERT_TRUE(player.Enter());
  // Asks the player for the machine at each call, so that it also works after leaving and entering
  // again.
  auto thirdReel = [&] {
    player.app.Run(2);
    return player.Machine<SlotMachine1041>()->collectionHUD->GetView(2)->InWords();
  };
  ASSERT_TRUE(player.Play("goldbars"));
  EXPECT_EQ(thirdReel(), "2/3");
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_EQ(thirdReel(), "2/3");
  // The hint must be absent here, so that its appearance below can only come from the change of
  // bet.
  EXPECT_FALSE(player.app.Shows("Each bet has goldbars of its own"));
  player.Machine()->MachineUI->OnBetUpButtonClick();
  EXPECT_EQ(thirdReel(), "0/3");
  EXPECT_TRUE(player.app.Shows("Each bet has goldbars of its own"));
  player.Machine()->MachineUI->OnBetDownButtonClick();
  EXPECT_EQ(thirdReel(), "2/3");
}

}  // namespace
}  // namespace slots::s1041
