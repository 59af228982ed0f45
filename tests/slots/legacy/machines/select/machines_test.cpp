/*
 * Plays five machines whose bonus games are mostly a matter of picking boxes, doors or reels, and
 * checks their words, their saved bytes and what they pay. A bonus records its progress in
 * restoreData; when the machine is opened again those bytes are replayed or, where they don't fit
 * the game, the whole bonus is paid at once. The tests get there by running a round to a saved
 * step, leaving and entering.
 */
#include "engine/ui/graphic_effects.h"
#include "practice/slots/named_rounds.h"
#include "slots/legacy/bonus/select/animated_select.h"
#include "slots/legacy/bonus/select/select_game.h"
#include "slots/legacy/bonus/select_window.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {
namespace {

// Used both as macro arguments and inside braces. The order matters: a game of boxes takes 3, 1
// and 4, and the tests below expect these picks in the record.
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
        {"formula", {"Sign 3 2,000,000", "Signs 0 to 2: 2 of 3", "The formula is complete: 2X"}},
        {"objects", {"Gem 2,000,000", "Collected: 3 of 3"}}}},
      {931, {{"collect", {"Missed key (not picked)"}}, {"multiply", {"Key", "3X"}}}},
      {56, {{"multiply", {"Key", "Door 3: 3X", "6X (not picked)"}}, {"minor", {"Minor bonus"}}}},
      {932,
       {{"bonus", {"Stage 2 of 2", "<- box"}},
        {"free", {"Reel 4 brings 3 free games"}},
        {"mystery", {"Reel 3 turns into symbol 4"}}}},
      {45,
       {{"levels",
         {"Level 5 pays x10. Spins left: 0", "Row 1 pays 21,000,000", "Three of 0: 75,000,000",
          "205"}}}}};
  LegacyPlayer player(GetParam());
  player.app.SetLocale("en");
  player.answers = {"Collect", SELECT_ANSWERS};
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (const auto& [round, expected] : cases.at(GetParam()))
    ASSERT_TRUE(player.PlayAndExpectShown(round, expected));
}

// Starts a round, and plays until that step is saved.
bool ReachStep(LegacyPlayer& player, const std::string& round,
               int step = SavedStep::kBonusRunning) {
  return practice::NamedRounds::Current().Request(round) &&
         player.app.Until([&] { return player.TryPress("Spin"); }) &&
         player.PlayUntil([step] { return Hub().restoreData.restoreStep == step; });
}

TEST(SelectMachines, AReusedBoardSavesItsOwnPicksAndEndsAfterAnEarlierWin) {
  LegacyPlayer player(930);
  player.answers = {"Collect", SELECT_ANSWERS};
  ASSERT_TRUE(player.Enter() && player.Play("collect") && ReachStep(player, "multiply"));
  // Adds 77 that belong to no prize of the bonus, so the game can't find its end by comparing the
  // whole win with its own score.
  Hub().money->SetWinPoint(Hub().money->WinPoint + 77);
  ASSERT_TRUE(player.PlayUntil([] { return !Hub().IsBonusGame; }));
  // 1 for the second game, then the picks 3, 1 and 4; none of the board's earlier use is left in
  // front of them.
  EXPECT_EQ(Hub().restoreData.restoreData, (Bytes{1, 3, 1, 4}));
}

TEST(SelectMachines, TheCharacterAndTheLightsFollowTheGame) {
  LegacyPlayer player(930);
  player.answers = {"Collect", SELECT_ANSWERS};
  ASSERT_TRUE(player.Enter() && ReachStep(player, "multiply"));
  const Ref<Animator> character = FindInScene<CharacterManager>()->interactionAnimator;
  ASSERT_TRUE(character);
  // The character counts boxes from 1, so box 3 is 4. Second stays false during the first game and
  // is true by the time the lights get the 3 of the 3X.
  ASSERT_TRUE(player.PlayUntil([&] { return character->GetInteger("Select") == 4; }));  // Box3
  EXPECT_FALSE(character->GetBool("Second"));
  const auto lights =
      World::Current().Find("StateEventAnimators")->GetComponentInChildren<Animator>();
  ASSERT_TRUE(player.PlayUntil([&] { return lights->GetInteger("Multiple") == 3; }));
  EXPECT_TRUE(character->GetBool("Second"));
  ASSERT_TRUE(player.PlayToEnd());
}

// The step of the pick stays in the record, as nothing is saved after it.
TEST(SelectMachines, WithoutSavingEachSeriesBeginsWithItsPick) {
  LegacyPlayer player(932);
  player.app.SetLocale("en");
  player.answers = {"Collect", SELECT_ANSWERS};
  player.whileLoading = [] { RestoreLevel::CurrentLevel() = RestoreLevel::Level::None; };
  player.isWatching = true;
  ASSERT_TRUE(player.Enter());
  for (int series = 0; series < 2; ++series)
    ASSERT_TRUE(player.PlayAndExpectShown("free", {"Pick a reel"}));
}

// A record that fits has 17 bytes: the stage, then here 1 throughout. Another size makes one that
// is refused.
Bytes VizudurRecord(uint8_t stage, size_t size = 17) {
  Bytes record(size, 1);
  record[0] = stage;
  return record;
}

TEST_P(SelectMachines, ReplaySavedBytesOrPayThemOut) {
  struct Case {
    Bytes saved;
    int paidAtOnce;                  // in total bets
    std::string round = "multiply";  // which has the prizes 2 and 1, then the key, and pays 9
    std::string error = {};
  };
  // In `multiply` the first byte for 931 is 0 in the first game and 1 in the second, and the picks
  // follow: {0, 3, 1} replays 2 + 1 = 3 bets, and {1, 3, 1, 4} has the 3X as well, 3 x 3 = 9. A
  // repeated box, a box 6 or a pick after the key doesn't fit, so the full 9 is paid. The wheel of
  // 930 makes 3 x 4 = 12 of the same picks. For 56 the second byte is a seed, and the picks come
  // after it.
  const std::map<int, std::vector<Case>> cases = {
      {930,
       {{{1, 3, 1, 4}, 12, "wheel"},
        {{0, 3, 1}, 3, "formula"},
        {{0, 3, 1}, 4, "objects"},
        {{0, 3, 3}, 21, "objects"}}},
      {931,
       {{{0}, 0},
        {{0, 3, 1}, 3},
        {{0, 3, 1, 4}, 3},
        {{1, 3, 1, 4}, 9},
        {{0, 3, 3}, 9},
        {{2, 1}, 9},
        {{0, 6}, 9},
        {{0, 1, 2, 3, 4}, 9}}},
      {56,
       {{{0, 17}, 0},
        {{3, 17, 4, 0}, 3},
        {{3, 17, 4, 0, 2}, 3},
        {{6, 17, 4, 0, 2, 3}, 9},
        {{6, 17, 4, 0, 2, 5}, 9},
        {{3, 255}, 9},
        {{3, 17, 6}, 9},
        {{6, 17, 4}, 9},
        {{3}, 9}}},
      {932,
       {{VizudurRecord(0), 0, "bonus"},
        {VizudurRecord(2), 7, "bonus"},
        {VizudurRecord(3), 19, "bonus"},
        {VizudurRecord(1, 16), 19, "bonus", "restoreData.Length not equals 17."}}},
      {45, {{{3, 0}, 7, "levels"}, {{6, 1}, 58, "levels"}, {{7, 0}, 58, "levels"}}}};
  LegacyPlayer player(GetParam());
  ASSERT_TRUE(player.Enter());
  for (const Case& each : cases.at(GetParam())) {
    SCOPED_TRACE(each.round + testing::PrintToString(each.saved));
    // Without answers, a game that waits for picks stays where it is while its record is replaced.
    player.answers = {};
    ASSERT_TRUE(ReachStep(player, each.round));
    Hub().OnSaveBonusGame(each.saved);
    player.app.Run(1);
    const std::string step = player.Round()->step;
    ASSERT_TRUE(player.Leave());
    player.Round()->step = step;  // a game that plays by itself has saved again meanwhile
    player.loadingError = each.error;
    ASSERT_TRUE(player.Enter());
    player.app.Run(0.5);
    EXPECT_EQ(player.loadingError, "");
    const int64_t bet = Hub().money->BetMoney();
    EXPECT_EQ(Hub().money->WinPoint, each.paidAtOnce * bet);
    player.answers = {"Collect", "Box5", SELECT_ANSWERS};
    ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
    // Replayed or paid out, the round must end on the same total: the bonus score in bets plus the
    // line wins.
    EXPECT_EQ(Hub().money->WinPoint,
              Hub().Result().BonusGameScore() * bet + Hub().Result().TotalLineScore);
  }
}

TEST_P(SelectMachines, StartAfreshWhenLeftBeforeTheirFirstStep) {
  const std::map<int, std::string> rounds = {
      {930, "collect"}, {931, "collect"}, {56, "collect"}, {932, "bonus"}, {45, "short"}};
  LegacyPlayer player(GetParam());
  player.answers = {"Collect", SELECT_ANSWERS};
  // The bytes of the first game must not be taken for those of the second.
  ASSERT_TRUE(player.Enter() && player.Play(rounds.at(GetParam())));
  // The second game is left without a pick. Had the bytes of the finished one been replayed, the
  // win would not be 0.
  player.answers = {};
  ASSERT_TRUE(ReachStep(player, rounds.at(GetParam())) && player.Leave() && player.Enter());
  player.app.Run(0.5);
  EXPECT_TRUE(Hub().IsBonusGame);
  EXPECT_EQ(Hub().money->WinPoint, 0);
}

TEST(SelectMachines, AFormulaOfVersion0IsPaidWithoutPicks) {
  LegacyPlayer player(930);
  ASSERT_TRUE(player.Enter() && practice::NamedRounds::Current().Request("formula"));
  ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }));
  // A reference and not a copy, so that it follows when the answer to the spin is filled in.
  const auto& result = Hub().Model().gameStartInfo;
  ASSERT_TRUE(player.PlayUntil([&] { return result && result->IsWinBonus(); }));
  // Changed once the win is known and before the bonus is paid. The answers hold no box, so the 20
  // bets have to come without picks.
  result->version = 0;
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  EXPECT_EQ(Hub().money->WinPoint, 20 * Hub().money->BetMoney());
}

TEST(SelectMachines, VizudurSavesWhatItsReelsShow) {
  LegacyPlayer player(932);
  player.answers = {"Collect", SELECT_ANSWERS};
  auto saved = [] { return Hub().restoreData.restoreData; };
  ASSERT_TRUE(player.Enter() && ReachStep(player, "bonus"));
  ASSERT_TRUE(player.PlayUntil([&] { return saved().size() == 17 && saved()[0] == 2; }));
  Bytes wonRow;
  // 17 = 2 + 5 x 3: the stage, the won row, then three rows for each reel. With row 1 won, reel 2
  // is read at 2 + 6 + 1 = 9.
  for (int reel = 0; reel < 5; ++reel) wonRow.push_back(saved().at(2 + 3 * reel + saved()[1]));
  EXPECT_EQ(wonRow, (Bytes{9, 3, 9, 9, 7}));  // the values 0, 10, 0, 0 and 2

  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  ASSERT_TRUE(ReachStep(player, "plainfree", SavedStep::kPharaohOpening));
  // The second and fourth byte are compared with themselves, so their values are left open.
  EXPECT_EQ(saved(), (Bytes{4, saved().at(1), 201, saved().at(3)}));  // four games, no prize
}

TEST(SelectMachines, TheScoresTakeTheShadowAndOutlineColoursOfTheDesign) {
  LegacyPlayer player(930);
  ASSERT_TRUE(player.Enter());
  const auto font = FindInScene<QuadrupleSelectWindow>()
                        ->object->Find("Plain")
                        ->GetComponent<SelectBonusGameFontManager>();
  // Red for the shadow in the first game and green for the outline in the second, so that a mix-up
  // would show.
  font->fontShadowColor = {1, 0, 0, 1};
  font->secondFontOutLineColor = {0, 1, 0, 1};
  const auto shadow = font->object->Find("1stGame/Scores/Score0")->AddComponent<Shadow>();
  const auto outline = font->object->Find("2ndGame/Scores/Score0")->AddComponent<Outline>();
  player.answers = {"Collect", SELECT_ANSWERS};
  ASSERT_TRUE(player.Play("multiply"));
  EXPECT_EQ(shadow->effectColor, font->fontShadowColor);
  EXPECT_EQ(outline->effectColor, font->secondFontOutLineColor);
}

TEST(SelectMachines, APickGetsTheEffectsThatItsFormHas) {
  LegacyPlayer player(56);
  ASSERT_TRUE(player.Enter());
  const auto game = FindInScene<SlotMachineSelectBonusGame>();
  game->firstSelectedTextColor->object->AddComponent<Outline>()->effectDistance = {3, 4};
  player.answers = {"Collect", SELECT_ANSWERS};
  // Played twice: a pick that simply added the effect would have two outlines by then. The form
  // has no shadow, so the box must get none.
  ASSERT_TRUE(player.Play("multiply") && player.Play("multiply"));
  const SceneObject& picked = *game->bonusGameFirstObjects[3].targetCasinoString->object;
  ASSERT_EQ(picked.GetComponents<Outline>().size(), 1);
  EXPECT_EQ(picked.GetComponent<Outline>()->effectDistance, (Vec2{3, 4}));
  EXPECT_FALSE(picked.GetComponent<Shadow>());
}

TEST(SelectMachines, TheSavedSeedBringsTheSameMultipliersBack) {
  LegacyPlayer player(56);
  // "Collect" is left out, so the game stays at its result and can be left there.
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
  ASSERT_TRUE(player.Enter() && ReachStep(player, "multiply"));
  const std::vector<std::string> shown = doors();
  EXPECT_EQ(shown[2], "3X");
  const Bytes saved = Hub().restoreData.restoreData;
  // The step, the seed, the three boxes and door 2. The seed is compared with itself, so its value
  // is open. The multipliers of the doors are not in the record, so after the reopening they have
  // to come from the seed.
  EXPECT_EQ(saved, (Bytes{6, saved.at(1), 3, 1, 4, 2}));
  ASSERT_TRUE(player.Leave() && player.Enter());
  EXPECT_EQ(doors(), shown);
}

}  // namespace
}  // namespace client::legacy
