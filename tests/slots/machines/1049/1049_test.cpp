/*
 * Checks how the 1049 machine reads its extras, completes jackpot words and remembers a prize on
 * its map. The first test hands spin data straight to FeatureInfo1049, with no spin played. The
 * other two let MachinePlayer play a named feature and stop at certain texts or objects. They keep
 * the player away from the map button and the lock, so that the map opens just when the test
 * presses for it.
 */
#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1049 {
namespace {

MACHINE_CASE(1049, .avoid = {"mapButton", "lockView"})

TEST(Machine1049, ReadsVaultBonusesAndNudgesUpToWhereTheExtrasEnd) {
  SlotRig<SlotMachine1049> rig(1049);
  rig.Enter();
  SpinData spin{.extras = std::vector<int64_t>(99), .syms = std::vector(15, 1)};
  // The 41s begin at index 4 of each strip. The expected nudges are that index less the stop: 4 -
  // 0 = 4, 4 - 8 = -4 and 4 - 4 = 0.
  spin.reels.assign(5, "1,2,3,4,41,41,41,41,41,41");
  spin.reel_stops = {0, 8, 4, 0, 0};
  std::fill_n(spin.extras->begin() + 93, 3, 1);
  spin.extras->insert(spin.extras->end(), {9, 3, 0, 4, 2, 2, 5, 6, 4, 1, 1000, 1});
  // Update takes the spin from the machine, so the data must be in place before the info is set
  // up.
  rig->Info->SetData(spin, 1, 5, 3, false);
  FeatureInfo1049 info;
  info.Initialize(*rig.machine).Update(false);

  std::vector<std::string> bonuses;
  for (int i = 0; i < info.GetBonusVaultSymbolCount(); ++i)
    bonuses.push_back(ConvertVaultBonusToReelStripValue(info.GetBonusVaultSymbol(i)));
  EXPECT_EQ(text::Join(bonuses, " "), "Grand:D:4 Major:J:2 ExtraSpin:+5:5 None::0 DP:1K:1000");
  EXPECT_EQ((std::array{info.GetNudgeCount(0), info.GetNudgeCount(1), info.GetNudgeCount(2)}),
            (std::array{4, -4, 0}));
}

TEST(Machine1049, LettersCompleteAJackpotWord) {
  MachinePlayer player({.id = 1049, .avoid = {"mapButton", "lockView"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("red");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("24:M of Mini"); }));
  EXPECT_FALSE(player.app.Shows("24:I of Mini") || player.app.Shows("24:Mini"));  // still closed
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Mini MI__"); }));
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Mini jackpot"); }));
  Ref<ResultWinPopup1049> result;
  ASSERT_TRUE(player.PlayUntil([&] {
    // The condition also stores what it finds, so result is set as soon as the wait succeeds.
    result = PopupSystem::Instance().object->GetComponentInChildren<ResultWinPopup1049>();
    return result != nullptr;
  }));
  EXPECT_TRUE(result->red->IsActive());
  // One popup is set up again for each mix that contains red. Two colours have a look of their
  // own, all three share mega, and the plain red look must be off each time.
  for (auto [green, purple, look] : {std::tuple(true, false, result->redGreen),
                                     {false, true, result->redPurple},
                                     {true, true, result->mega}}) {
    result->Initialize(true, green, purple, result->coins, false, {});
    EXPECT_TRUE(look->IsActive() && !result->red->IsActive());
  }
  ASSERT_TRUE(player.Finish());
}

TEST(Machine1049, PicksAddUpToThePrizeAndTheMapRemembersIt) {
  MachinePlayer player({.id = 1049, .avoid = {"mapButton", "lockView"}});
  ASSERT_TRUE(player.Enter());
  player.Begin("mega");
  auto machine = player.Machine<SlotMachine1049>();
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Box 5"); }));
  ASSERT_TRUE(player.PlayUntil([&] { return !machine->megaBonusGame->IsPlaying; }));
  // The prize is copied before the player leaves, because the map of the next visit is compared
  // with it.
  int64_t prize = machine->CurrentFeatureInfo().MapFeatureWinCoins;
  EXPECT_EQ(GetNumber(machine->megaBonusGame->coinText), prize);
  ASSERT_TRUE(player.Finish() && player.Leave() && player.Enter());

  player.app.Press("Raise the bet to unlock the map");
  player.app.Run(1);
  player.app.Press("Show the map");
  EXPECT_TRUE(player.app.Shows("<" + FeatureInfo1049::ToKmbForMegaBonus(prize) + ">"));
  player.app.Press("Close the map");
  // A tenth of a second later the map is opened again. The closing that was under way must not
  // hide it afterwards.
  player.app.Run(0.1f);
  player.app.Press("Show the map");
  player.app.Run(1);
  EXPECT_TRUE(player.app.Shows("Bonus map"));
  player.app.Press("Close the map");
  player.app.Run(1);
  EXPECT_FALSE(player.app.Shows("Bonus map"));
}

}  // namespace
}  // namespace slots::s1049
