#include "practice/slots/named_rounds.h"
#include "slots/legacy/bonus/select/animated_select.h"
#include "slots/legacy/bonus/select/select_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/machines/legacy_player.h"

namespace client::legacy {
namespace {

#define SELECT_ANSWERS "Box3", "Box1", "Box4", "Box0", "Door2", "Turn", "Pick4"
LEGACY_BONUS_TESTS(930, SELECT_ANSWERS)
LEGACY_BONUS_TESTS(931, SELECT_ANSWERS)
LEGACY_BONUS_TESTS(56, SELECT_ANSWERS)
LEGACY_BONUS_TESTS(932, SELECT_ANSWERS)
LEGACY_BONUS_TESTS(45)

class SelectMachines : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Each, SelectMachines, testing::Values(930, 931, 56, 932, 45));

TEST_P(SelectMachines, ShowTheirGamesInWordsAndClearThem) {
  using Words = std::vector<std::string>;
  const std::map<int, std::map<std::string, Words>> cases = {
      {930,
       {{"multiply", {"Key", "3X"}},
        {"wheel", {"The wheel stops at 4X"}},
        {"formula", {"Sign 3 2,000,000", "The formula is complete: 2X"}},
        {"objects", {"Gem 2,000,000", "Collected: 3 of 3"}}}},
      {931, {{"collect", {"Missed key"}}, {"multiply", {"Key", "3X"}}}},
      {56, {{"multiply", {"Key", "3X"}}, {"minor", {"Minor bonus"}}}},
      {932,
       {{"bonus", {"Stage 2 of 2", "<- box"}},
        {"free", {"Reel 4 brings 3 free games"}},
        {"mystery", {"Reel 3 turns into symbol 4"}}}},
      {45, {{"levels", {"Level 5 pays x10. Spins left: 0", "Row 1 pays 21,000,000", "205"}}}}};
  LegacyPlayer player(GetParam());
  player.app.SetLocale("en");
  player.answers = {"Collect", SELECT_ANSWERS};
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (const auto& [round, expected] : cases.at(GetParam())) {
    player.seen.clear();
    ASSERT_TRUE(player.Play(round) && player.Play("lose"));
    for (const std::string& words : expected) {
      EXPECT_NE(player.seen.find(words), player.seen.npos) << round << ": " << words;
      EXPECT_FALSE(player.app.Shows(words)) << round << ": " << words;
    }
  }
}

// Starts a round, and plays up to its bonus game.
bool ReachBonus(LegacyPlayer& player, const std::string& round) {
  return practice::NamedRounds::Current().Request(round) &&
         player.app.Until([&] { return player.TryPress("Spin"); }) &&
         player.PlayUntil([] { return Hub().restoreData.restoreStep == SavedStep::kBonusRunning; });
}

TEST(SelectMachines, AReusedBoardSavesItsOwnPicksAndEndsAfterAnEarlierWin) {
  LegacyPlayer player(930);
  player.answers = {"Collect", SELECT_ANSWERS};
  ASSERT_TRUE(player.Enter() && player.Play("collect") && ReachBonus(player, "multiply"));
  Hub().money->SetWinPoint(Hub().money->WinPoint + 77);
  ASSERT_TRUE(player.PlayUntil([] { return !Hub().IsBonusGame; }));
  EXPECT_EQ(Hub().restoreData.restoreData, (Bytes{1, 3, 1, 4}));
}

// The round has the prizes 2 and 1, then the key, and pays 9 in all.
TEST(SelectMachines, SavedBytesAreReplayedOrPaidOut) {
  struct Case {
    int machine;
    Bytes saved;
    int paidAtOnce;
  };
  const Case cases[] = {{931, {0}, 0},
                        {931, {0, 3, 1}, 3},
                        {931, {0, 3, 1, 4}, 3},
                        {931, {1, 3, 1, 4}, 9},
                        {931, {0, 3, 3}, 9},
                        {931, {2, 1}, 9},
                        {931, {0, 6}, 9},
                        {931, {0, 1, 2, 3, 4}, 9},
                        {56, {0, 17}, 0},
                        {56, {3, 17, 4, 0}, 3},
                        {56, {3, 17, 4, 0, 2}, 3},
                        {56, {6, 17, 4, 0, 2, 3}, 9},
                        {56, {6, 17, 4, 0, 2, 5}, 9},
                        {56, {3, 255}, 9},
                        {56, {3, 17, 6}, 9},
                        {56, {6, 17, 4}, 9},
                        {56, {3}, 9}};
  for (int machine : {931, 56}) {
    LegacyPlayer player(machine);
    ASSERT_TRUE(player.Enter());
    for (const Case& each : cases) {
      if (each.machine != machine) continue;
      SCOPED_TRACE(testing::PrintToString(each.saved));
      player.answers = {};
      ASSERT_TRUE(ReachBonus(player, "multiply"));
      Hub().OnSaveBonusGame(each.saved);
      player.app.Run(1);
      ASSERT_TRUE(player.Leave() && player.Enter());
      player.app.Run(0.5);
      EXPECT_EQ(Hub().money->WinPoint, each.paidAtOnce * Hub().money->BetMoney());
      player.answers = {"Collect", "Box5", SELECT_ANSWERS};
      ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
      EXPECT_EQ(Hub().money->WinPoint, 9 * Hub().money->BetMoney() + Hub().Result().TotalLineScore);
    }
  }
}

TEST(SelectMachines, TheSavedSeedBringsTheSameMultipliersBack) {
  LegacyPlayer player(56);
  player.answers = {SELECT_ANSWERS};
  auto game = [] { return FindInScene<SlotMachineSelectBonusGame>(); };
  auto doors = [&] {
    std::vector<std::string> texts;
    EXPECT_TRUE(player.PlayUntil(
        [&] { return game()->CompareState(SlotMachineSelectBonusGame::GAMESTATE::Result); }));
    for (const auto& door : game()->bonusGameSecondObjects)
      texts.push_back(door.targetCasinoString->TextValue());
    return texts;
  };
  ASSERT_TRUE(player.Enter() && ReachBonus(player, "multiply"));
  const std::vector<std::string> shown = doors();
  EXPECT_EQ(shown[2], "3X");
  const Bytes saved = Hub().restoreData.restoreData;
  EXPECT_EQ(saved, (Bytes{6, saved.at(1), 3, 1, 4, 2}));
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_EQ(doors(), shown);
}

}  // namespace
}  // namespace client::legacy
