// The cocktail, darts, mask and ladder games, and those of the warrior.
#include "practice/slots/named_rounds.h"
#include "slots/legacy/bonus/multi_step/sequencers.h"
#include "slots/legacy/bonus/warrior/game.h"
#include "slots/legacy/bonus/warrior/mystery.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/support/legacy_player.h"
#include "slots/legacy/themes/cocktail/game.h"
#include "slots/legacy/themes/darts/game.h"
#include "slots/legacy/themes/masks/game.h"

namespace client::legacy {
namespace {

LEGACY_BONUS_TESTS(23, "Top1", "Middle0", "Bottom2", "Fruit3")
LEGACY_BONUS_TESTS(25, "Throw", "Turn")
LEGACY_BONUS_TESTS(44, "Throw", "Turn")
LEGACY_BONUS_TESTS(48, "Strike", "Turn")
LEGACY_BONUS_TESTS(937, "Roll", "Turn")
LEGACY_BONUS_TESTS(938, "Pick2", "Turn")

constexpr int kAnyByte = -1;

// One row of the table below. The record is held as int and not as bytes, so that kAnyByte fits in
// beside the values 0 to 255.
struct Game {
  int id;
  std::string round;
  std::vector<int> lastRecord;
  std::vector<std::string> words;
};
void PrintTo(const Game& game, std::ostream* out) { *out << game.id << ' ' << game.round; }

class HostedGames : public testing::TestWithParam<Game> {
 protected:
  // If entering fails, the fatal assertion keeps GoogleTest from running the test body on a
  // machine that isn't there.
  void SetUp() override {
    player.app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
  }
  // Stops as soon as the bonus game has begun. Tests call it before Answer, so the game hasn't
  // been given any of its presses yet.
  bool Begin() {
    return practice::NamedRounds::Current().Request(GetParam().round) &&
           player.app.Until([&] { return player.TryPress("Spin"); }) &&
           player.PlayUntil([] { return Hub().IsBonusGame; });
  }
  // Holds the buttons of all the games in the table, so that one list serves them all. It is kept
  // apart from Begin to let a test choose when the game may go on.
  void Answer() {
    player.answers = {"Collect", "Top1",   "Middle0", "Bottom2", "Fruit3",
                      "Throw",   "Strike", "Roll",    "Pick2",   "Turn"};
  }

  LegacyPlayer player{GetParam().id};
};

// A short name that keeps the records in the table readable.
constexpr int _ = kAnyByte;
INSTANTIATE_TEST_SUITE_P(
    StandIns, HostedGames,
    testing::Values(
        Game{23,
             "cocktail",
             {2, _, 1, 0, 2, 1, 0, 2, 3, 255},
             {"Bottom: 19 89 >49<", "Mixed: 4,999,999", "Mixed: 7,000,001", "Fruit 4: 3X"}},
        Game{25,
             "darts",
             {0, 3},
             {"Dart board: 1,000,000 2,000,000", "Dart 2: 5,000,000", "Dart 3: Collect"}},
        Game{25, "wheel", {1, 3}, {"Dart 3: 2nd Collect", "Wheel: 3X"}},
        Game{48, "warrior", {2, 2, _, 2, 2, 2, 1, 1, _, _, _, _, _}, {"Shield", ">4X<"}},
        Game{937,
             "masks",
             {5, 2, 2, 2, 1},
             {"4,000,000 for 331 332 111", "Spins left: 4", "Masks: 2 2 2",
              "The last roll is for the wheel", "Masks: wheel 0 wheel"}},
        Game{937, "wheel", {5, _, _, _, 2}, {"Masks: 3 3 3", "Masks: wheel wheel wheel"}},
        Game{
            938, "picks", {2, 2, 2, 2, 2, 2, 0}, {"Line 1: Collect >1,000,000< 2,000,000", ">3X<"}},
        Game{938, "collect", {2, 2, 0, 0, 0, 0, 0}, {"Line 2: 3,000,000 >Collect< 5,000,000"}},
        Game{938,
             "cards",
             {2, 2, 2, 2, 2, 4, 4, _, _, _, _, _, _, _, _, _, _},
             {"Line 5, higher than", "Wheel: 4X"}}));

// The second game on the same objects must not inherit anything of the first.
TEST_P(HostedGames, SaysWhatItShowsAndSavesItsProgressTwiceInARow) {
  for (int game = 0; game < 2; ++game) {
    // Emptied again for the second game, which would otherwise start with the answers of the first
    // and could move on before watching begins.
    player.answers = {};
    ASSERT_TRUE(Begin());
    Answer();
    player.isWatching = true;
    player.seen.clear();
    Bytes saved;
    // The condition also copies the progress while it waits. Copying ends when the step is no
    // longer kBonusRunning, so what remains is the last record of the running game.
    ASSERT_TRUE(player.PlayUntil([&] {
      if (Hub().restoreData.restoreStep == SavedStep::kBonusRunning)
        saved = Hub().restoreData.restoreData;
      return player.IsIdle();
    }));
    for (const std::string& words : GetParam().words)
      EXPECT_NE(player.seen.find(words), player.seen.npos) << words;
    const std::vector<int>& expected = GetParam().lastRecord;
    // This has to be fatal, because the loop below indexes both lists by the size of the saved
    // one.
    ASSERT_EQ(saved.size(), expected.size());
    // The plus sign in the message turns the byte into a number, which would otherwise be printed
    // as a character.
    for (size_t i = 0; i < saved.size(); ++i)
      EXPECT_TRUE(expected[i] == kAnyByte || expected[i] == saved[i]) << i << ": " << +saved[i];
  }
}

TEST_P(HostedGames, ADamagedRecordPaysTheTotalOnce) {
  ASSERT_TRUE(Begin());
  // No answers have been given yet, so the bonus game isn't played to its end before its record is
  // replaced.
  player.app.Run(8);
  Hub().OnSaveBonusGame({1, 9, 77, 200, 9, 9, 9, 60, 3});
  player.app.Run(1);
  ASSERT_TRUE(player.Leave() && player.Enter());
  Answer();
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  // Paying nothing and paying twice both fail here.
  EXPECT_EQ(Hub().money->WinPoint, Hub().Result().TotalScore);
}

// Records of the right length that would be read out of range, or would pay a part twice.
TEST(HostedRecords, ThoseThatCannotBeResumedGoStraightToTheResult) {
  // The lengths are those of real records: 10 bytes for a finished cocktail, 2 for darts and 5 for
  // masks, as in the table above. Only the values rule them out.
  const std::tuple<int, std::string, std::vector<Bytes>> games[] = {
      {23, "cocktail", {{0, 7, 4}, {0, 7, 1, 1, 1, 1}, {2, 7, 0, 0, 0, 0, 0, 0, 5, 255}}},
      {25, "darts", {{0, 5}, {1, 3}}},
      {937, "masks", {{3, 1, 2, 7, 0}, {2, 1, 2, 1, 1}}}};
  for (const auto& [id, round, records] : games) {
    // A game that was resumed after all would wait for a press that never comes, and the wait for
    // the idle state would fail.
    LegacyPlayer player(id);  // which answers nothing but the result panel
    ASSERT_TRUE(player.Enter());
    for (const Bytes& record : records) {
      // One player goes through several records, so a failure has to say which of them it belongs
      // to.
      SCOPED_TRACE(round + testing::PrintToString(record));
      ASSERT_TRUE(practice::NamedRounds::Current().Request(round));
      ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }));
      ASSERT_TRUE(player.PlayUntil([] { return Hub().IsBonusGame; }));
      player.app.Run(8);
      Hub().OnSaveBonusGame(record);
      player.app.Run(1);
      ASSERT_TRUE(player.Leave() && player.Enter());
      ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
      EXPECT_EQ(Hub().money->WinPoint, Hub().Result().TotalScore);
    }
  }
}

TEST(WarriorMystery, AWheelThatWasSpunIsNotSpunAgainAndPaysOnce) {
  LegacyPlayer player(48);
  ASSERT_TRUE(player.Enter() && practice::NamedRounds::Current().Request("mystery"));
  ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }));
  // "Collect" is left out, so the win can't be collected before the player leaves.
  player.answers = {"Turn"};
  ASSERT_TRUE(
      player.PlayUntil([] { return Hub().restoreData.restoreStep == SavedStep::kMysteryMain; }));
  // The angle has to be read now, since the saved data changes once the round goes on.
  const float angle = AngleFromBytes(Hub().restoreData.restoreData);
  player.app.Run(1);
  ASSERT_TRUE(player.Leave() && player.Enter());
  // "Turn" is left out this time: a wheel that wanted to be turned again would hold up the round
  // and fail the test.
  player.answers = {"Collect"};
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  const BaseWheelRotator& wheel = *FindInScene<WarriorMysteryMainDesign>()->wheelRotator;
  const int64_t won = 30 * Hub().money->BetMoney();
  // The wheel has to stand where it stopped before. The saved angle is brought into one turn
  // before the two are compared.
  EXPECT_NEAR(wheel.WheelRotation(), WithinOneTurn(angle), 0.01);
  EXPECT_EQ(wheel.wheelPieceManager->pieceValues[1]->Score, won);  // the second highest
  // Paid twice, this would be 60 bets.
  EXPECT_EQ(Hub().money->WinPoint, won);
}

TEST(WarriorMystery, TheWheelHasItsOwnMusicAndLightsThePieceAtItsPointer) {
  LegacyPlayer player(48);
  ASSERT_TRUE(player.Enter());
  SlotGameSoundBase& sound = *Hub().sound;
  (sound.audioMainBgmSource->clip = MakeAsset<AudioClip>("Main"))->length = 100;
  // The main music has to be playing before the round, or there would be nothing for the wheel to
  // interrupt and bring back.
  sound.PlayMainBgm();
  ASSERT_TRUE(player.Begin("mystery"));
  player.answers = {"Turn"};
  std::set<int> lit;
  ASSERT_TRUE(player.PlayUntil([&] {
    // The pointer may not be in the scene during the first part of the round, hence the check. The
    // lights are numbered from 1, and the set counts a light once however often it is lit.
    if (const auto pointer = FindInScene<MultiBonusGameWarriorColliderEvent>())
      for (int i = 0; const auto& light : pointer->ledObjectArray)
        if (++i; light->IsActive()) lit.insert(i);
    return Hub().money->IsPlayingShowScore;
  }));
  EXPECT_EQ(lit.size(), 5);
  // Read during the count-up, while the wheel is still there. The main music may return only after
  // the award is collected.
  EXPECT_FALSE(sound.IsBgmStaying());
  player.answers = {"Collect"};
  ASSERT_TRUE(player.PlayToEnd());
  EXPECT_TRUE(sound.IsBgmStaying());
}

TEST(WarriorMystery, TheEndOfTheCountdownSkipsTheCountUp) {
  LegacyPlayer player(48);
  ASSERT_TRUE(player.Enter() && practice::NamedRounds::Current().Request("mystery"));
  ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }));
  player.answers = {"Turn"};
  ASSERT_TRUE(player.PlayUntil([] { return Hub().money->IsPlayingShowScore; }));
  // The method is called by its name as text, so renaming it doesn't break the build.
  // kRequireReceiver makes a message that nobody takes count as an error.
  FindInScene<WarriorMysteryMain>()->object->SendMessage("StoEndCallBack", {}, kRequireReceiver);
  // A tenth of a second is too short for the count-up to get to the end by itself.
  player.app.Run(0.1);
  EXPECT_EQ(Hub().money->WinPoint, 30 * Hub().money->BetMoney());
}

TEST(WarriorWheelLights, LightTheNearestPlaceThatWasNotLitLast) {
  TestApp app;
  const Ref<SceneObject> pointer = SceneObject::Create("Pointer");
  pointer->AddComponent<AudioSource>();
  const auto lights = pointer->AddComponent<MultiBonusGameWarriorColliderEvent>();
  lights->pinLedObjectTarget = pointer;
  // The places are 10 apart, and their depth grows much faster than x. Seen from 19, the place at
  // 20 is nearest by x. With depth counted it would be about 180 away, and the place at 0 would
  // win with 19.
  for (float x : {0.f, 10.f, 20.f}) {
    lights->ledCheckObjectArray.push_back(SceneObject::Create(Format("Place{0}", x)));
    lights->ledCheckObjectArray.back()->SetPosition({x, 0, x * 9});  // depth doesn't count
    lights->ledObjectArray.push_back(SceneObject::Create("Light"));
  }
  const Ref<Collider> pin = SceneObject::Create("Pin")->AddComponent<BoxCollider>();
  // The order matters, because the light lit last is remembered. At 19 the third place is clearly
  // the nearest and is lit twice in a row. At 5 the first two are equally near: the first pin
  // lights 0, and the next lights 1 because 0 was last.
  for (auto [x, lit] : {std::pair(19.f, 2), {19.f, 2}, {5.f, 0}, {5.f, 1}}) {
    pointer->SetPosition({x, 0, 0});
    lights->OnTriggerEnter(pin);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(lights->ledObjectArray[i]->IsActive(), i == lit) << x;
  }
}

TEST(DragHandle, AShortDragSlidesBackAndALongOneThrows) {
  // The player has no answers, so no throw is made but those of the handle.
  LegacyPlayer player(25);
  ASSERT_TRUE(player.Enter() && practice::NamedRounds::Current().Request("darts"));
  ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }));
  ASSERT_TRUE(player.PlayUntil([] { return FindInScene<MultiStepBonusDragButton>() != nullptr; }));
  const Ref<MultiStepBonusDragButton> handle = FindInScene<MultiStepBonusDragButton>();
  // 0.9 is the least that throws. The short drag comes first because the game count isn't reset in
  // between.
  for (auto [value, throws] : {std::pair(0.89f, 0), {0.9f, 1}}) {
    handle->sliderHandle->SetValue(value);
    handle->PointerUp();
    player.app.Run(1);
    EXPECT_EQ(handle->fillImage->fillAmount, 0);
    EXPECT_EQ(FindInScene<RiziDazevBigMoneyShootingManager>()->CurrentGameCount(), throws);
  }
}

TEST(Cocktail, SplitsAnAmountIntoThreeGroups) {
  using Groups = ZedaruzerIdidiBonusManager::DigitGroups;
  // A third of the digits goes to each group, and those left over go to the last groups: 7 digits
  // split into 2, 2 and 3, and 5 digits into 1, 2 and 2. A group that gets no digit shows "0".
  const std::map<int64_t, Groups> cases = {{5, {"0", "0", "5"}},
                                           {4999, {"4", "9", "99"}},
                                           {12345, {"1", "23", "45"}},
                                           {1234567, {"12", "34", "567"}}};
  TestApp app;
  for (const auto& [amount, groups] : cases)
    EXPECT_EQ(ZedaruzerIdidiBonusManager::SplitDigits(amount), groups);
}

TEST(HostedDraws, WhatIsDrawnAgreesWithWhatIsPaid) {
  TestApp app;
  // The draws are random, so they are repeated to give a rare wrong one a chance to turn up.
  for (int draw = 0; draw < 200; ++draw) {
    // The first card is paid nothing and has to rank below 5. The other two are paid 300 and have
    // to rank above 6, the second exactly one higher than the first.
    const auto cards = MultiStepServe::GetRandomOtherCardIndex(5, {0, 300, 300}, 255);
    // A remainder of 0 ranks as 12 and not as the lowest, so card 26 beats card 24, whose rank is
    // 11.
    auto rank = [&](int index) { return cards[index] % 13 == 0 ? 12 : cards[index] % 13; };
    EXPECT_TRUE(rank(0) < 5 && rank(1) > 6 && rank(2) == rank(1) + 1);

    // A win of 4 shows the symbol 2 twice with a different third one. A third 2 would promise
    // another prize.
    const Bytes pair = MultiBonusGameWarrior::DrawSymbols(4);
    EXPECT_TRUE(pair[0] == 2 && pair[1] == 2 && pair[2] != 2 && pair[2] < 5);
    const Bytes loss = MultiBonusGameWarrior::DrawSymbols(-1);
    EXPECT_EQ(std::set(loss.begin(), loss.end()).size(), 3u);

    // A roll that pays nothing has exactly one '0' among its masks.
    EXPECT_EQ(std::ranges::count(MatchingMaskManager::FindMaskIndex(0), '0'), 1);
    const std::string four = MatchingMaskManager::FindMaskIndex(4);
    // These are the combinations that the masks game names for its prize of 4,000,000, as the
    // table above expects.
    EXPECT_TRUE(four == "331" || four == "332" || four == "111");
  }
}

}  // namespace
}  // namespace client::legacy
