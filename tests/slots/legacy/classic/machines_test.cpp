// The classic machines and the Vud Evori.
#include "engine/io/crypto.h"
#include "practice/slots/named_rounds.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/support/legacy_player.h"
#include "slots/legacy/themes/classic/hidden_reels.h"
#include "slots/legacy/themes/classic/respin.h"
#include "slots/legacy/themes/classic/scarab_bonus.h"
#include "slots/legacy/themes/classic/wheel_bonus.h"
#include "slots/legacy/themes/vud_evori/game.h"

namespace client::legacy {
namespace {

LEGACY_MACHINE_TESTS(200)
LEGACY_BONUS_TESTS(201, "Turn")
LEGACY_BONUS_TESTS(202, "Start")
LEGACY_MACHINE_TESTS(204)
LEGACY_MACHINE_TESTS(205)
LEGACY_MACHINE_TESTS(206)
LEGACY_MACHINE_TESTS(207)
LEGACY_MACHINE_TESTS(209)
LEGACY_BONUS_TESTS(213)
LEGACY_MACHINE_TESTS(214)
LEGACY_BONUS_TESTS(215)

class ClassicPlayer : public LegacyPlayer {
 public:
  // The tests compare words and amounts as they appear on screen, such as "20,000,000", so the
  // locale is fixed before the machine is entered. The answers are the buttons that may be pressed
  // while a round is played. A test that wants to press by itself empties the list.
  explicit ClassicPlayer(int id) : LegacyPlayer(id) {
    app.SetLocale("en");
    answers = {"Collect", "Turn", "Start"};
  }
  // The steps run in this order because && stops at the first that fails: the round is named
  // before the press that asks for it. It returns as soon as the player is no longer idle, so the
  // round is still going on and Finish or PlayUntil has to carry it to its end.
  bool Begin(const std::string& round) {
    return practice::NamedRounds::Current().Request(round) &&
           app.Until([&] { return TryPress("Spin"); }) && PlayUntil([&] { return !IsIdle(); });
  }
  // This is meant for a round that has begun, since for an idle player the condition holds
  // already.
  bool Finish() {
    return PlayUntil([&] { return IsIdle(); });
  }
  // Plays a round, and returns what its bonus game has saved.
  std::vector<Bytes> Records(const std::string& round) {
    std::vector<Bytes> records;
    // The condition given to PlayUntil doubles as a probe: while it waits for the idle state, it
    // looks at the saved data and keeps a copy when it has changed. Saves of A, A, B, A give the
    // records A, B, A. Of two saves between two looks, only the later one is seen.
    EXPECT_TRUE(Begin(round) && PlayUntil([&] {
                  const Bytes& data = Hub().restoreData.restoreData;
                  if (Hub().restoreData.restoreStep == SavedStep::kBonusRunning && !data.empty() &&
                      (records.empty() || records.back() != data))
                    records.push_back(data);
                  return IsIdle();
                }));
    // EXPECT_TRUE doesn't stop the test, so a round that fails still returns what was gathered.
    // That is why callers assert the number of records before they index them.
    return records;
  }
};

// One row of the table below: a machine, a named round and what must be seen and paid. The win is
// counted in bets, so the rows don't depend on the size of the bet. The words are looked up one by
// one as parts of the text seen, in no particular order.
struct ShownRound {
  int id;
  std::string round;
  int winInBets;
  std::vector<int> line;  // at the end; empty: not a classic machine
  std::vector<std::string> words;
};
// GoogleTest finds this by the type of its argument, so it has to stay in the namespace of
// ShownRound. A failure then names its row as "200 triple" instead of dumping the bytes of the
// struct.
void PrintTo(const ShownRound& shown, std::ostream* out) { *out << shown.id << ' ' << shown.round; }

class ClassicRounds : public testing::TestWithParam<ShownRound> {};
// Words and wins have to agree when a row is changed. The amounts fit a bet of 1,000,000: machine
// 201 shows 20,000,000 and 5,000,000 and wins 25 bets. Machine 202 shows 30X and 8X and wins 38.
// On machine 204 the same line wins 28 with 7X and 40 with 10X, 4 bets times the multiplier.
INSTANTIATE_TEST_SUITE_P(
    StandIns, ClassicRounds,
    testing::Values(ShownRound{200, "triple", 12, {5, 5, 5}, {"Wheel (turning)", ">3<"}},
                    ShownRound{200, "suspense", 200, {1, 1, 1}, {">2<"}},
                    ShownRound{201, "wheel", 25, {4, 20, 10}, {">20,000,000<", ">5,000,000<"}},
                    ShownRound{202, "gold", 38, {4, 20, 10}, {">30X<", ">8X<", "300X"}},
                    ShownRound{204, "low", 28, {5, 0, 5}, {"Mystery: 7X", "70"}},
                    ShownRound{204, "high", 40, {5, 0, 5}, {"Mystery: 10X"}},
                    ShownRound{205, "wild", 4, {5, 0, 5}, {}},
                    ShownRound{206, "up", 8, {6, 6, 6}, {}},
                    ShownRound{206, "down", 4, {9, 9, 0}, {}},
                    ShownRound{207, "pull", 8, {0, 4, 0}, {}},
                    ShownRound{209, "triple", 12, {5, 5, 5}, {"Multiplier: 3X"}},
                    ShownRound{209, "jackpot", 132, {1, 1, 1}, {"Jackpot!"}},
                    ShownRound{213, "respin", 12, {4, 0, 4}, {"Respin!"}},
                    ShownRound{214, "rewind", 12, {5, 5, 5}, {"Rewind!"}},
                    ShownRound{215, "respin", 32, {2, 0, 3}, {"on set 1", "on set 2", "on set 3"}},
                    ShownRound{30, "wheel", 8, {}, {">3,000,000<", ">5,000,000<", ">Collect<"}},
                    ShownRound{30, "jackpot", 70, {}, {">10,000,000<", ">Jackpot<", ">Giga<"}}));

// The second round on the same objects must not inherit anything of the first.
TEST_P(ClassicRounds, SaysWhatItShowsAndPaysTwiceInARow) {
  const ShownRound& expected = GetParam();
  ClassicPlayer player(expected.id);
  ASSERT_TRUE(player.Enter());
  player.isWatching = true;
  for (int round = 0; round < 2; ++round) {
    // Without this, words seen in the first round would satisfy the search in the second.
    player.seen.clear();
    ASSERT_TRUE(player.Play(expected.round));
    for (const std::string& words : expected.words)
      EXPECT_NE(player.seen.find(words), player.seen.npos) << words;
    // A win carried over would show here: the second "triple" of machine 200 would come to 24 bets
    // instead of 12.
    EXPECT_EQ(Hub().money->WinPoint, expected.winInBets * Hub().money->BetMoney());
    // The rows of machine 30 leave the line empty, so Classic::MainReels() isn't asked there.
    if (!expected.line.empty()) EXPECT_EQ(Classic::MainReels()->GetFirstLineValue(), expected.line);
  }
}

// The test stops in the middle of an award, skips its count-up with one press of the spin button,
// and checks that a second press is taken as the order to turn the wheel.
TEST(BigWheel, ASkippedWinLeavesTheSpinButtonToTurnTheWheelAgain) {
  using State = BigWheelController::State;
  ClassicPlayer player(30);
  ASSERT_TRUE(player.Enter() && player.Begin("wheel"));
  const auto wheel = FindInScene<BigWheelController>();
  ASSERT_TRUE(player.PlayUntil(
      [&] { return wheel->state == State::AwardStart && Hub().money->IsPlayingShowScore; }));
  // With no answers left, PlayUntil presses none of these buttons, and the two presses below are
  // the test's own.
  player.answers = {};
  player.app.Run(0.3);
  ASSERT_TRUE(player.TryPress("Spin"));
  ASSERT_TRUE(player.PlayUntil([&] { return wheel->state == State::GameWait; }));
  player.app.Run(0.5);
  EXPECT_TRUE(player.TryPress("Spin"));
  // The short limit ties the change of state to the press, so a wheel that gets going much later
  // doesn't pass.
  EXPECT_TRUE(player.app.Until([&] { return wheel->state != State::GameWait; }, 1));
}

TEST(ClassicRespins, TheBigWinSignShowsWhatTheRespinPays) {
  ClassicPlayer player(215);
  ASSERT_TRUE(player.Enter() && player.Begin("respin"));
  ASSERT_TRUE(player.PlayUntil([] {
    // Both conditions are needed: the count-up has to be running, and it has to be the one that is
    // rated as a huge win.
    return Hub().money->IsPlayingShowScore &&
           Hub().money->Multiple == SlotGameMoneyBase::MultipleType::HUGE_WIN;
  }));
  player.app.Step(2);
  Hub().money->StopShowScore();
  player.app.Step(2);
  // The whole round pays 32 bets, as its row in the table says. At a bet of 1,000,000 a sign with
  // the total would read 32,000,000, so this text shows that the sign has the respin's own part.
  EXPECT_EQ(FindInScene<SlotMachineWinScoreEffect>()->scoreText->Text(), "20,000,000");
}

// Copies count bytes starting at from. Nothing is checked here: from + count must not exceed the
// size. Slice({9, 1, 5}, 0, 2) gives {9, 1}.
Bytes Slice(const Bytes& bytes, size_t from, size_t count) {
  return {bytes.begin() + from, bytes.begin() + from + count};
}

TEST(ClassicWheelBonus, SavesEachSpinWithTheCellsOfTheReels) {
  ClassicPlayer player(201);
  ASSERT_TRUE(player.Enter());
  std::vector<Bytes> records = player.Records("wheel");
  ASSERT_EQ(records.size(), 3u);
  // A record with cells has 7 bytes of progress followed by 27 cells.
  ASSERT_EQ(records[0].size(), 7u + 27);
  EXPECT_EQ(Slice(records[0], 4, 3), (Bytes{1, 0, 1}));
  // The cells lie in three runs of nine, one per reel. Offsets 4, 13 and 22 are the middles of
  // these runs, and they hold the line {4, 20, 10} that this round ends with.
  EXPECT_EQ((Bytes{records[0][7 + 4], records[0][7 + 13], records[0][7 + 22]}), (Bytes{4, 20, 10}));
  EXPECT_EQ(Slice(records[1], 4, 3), (Bytes{0, 0, 1}));
  // Once the last spin is over, the record consists of the progress alone, without cells.
  ASSERT_EQ(records[2].size(), 7u);
  EXPECT_EQ(Slice(records[2], 4, 3), (Bytes{0, 1, 0}));

  // The level decides how often progress is saved. At Min the same round leaves two records
  // instead of three, and the first of them ends in 0 instead of 1.
  RestoreLevel::CurrentLevel() = RestoreLevel::Level::Min;
  records = player.Records("wheel");
  ASSERT_EQ(records.size(), 2u);
  EXPECT_EQ(Slice(records[0], 4, 3), (Bytes{1, 0, 0}));
  EXPECT_EQ(Slice(records[1], 4, 3), (Bytes{0, 1, 0}));
}

TEST(ClassicWheelBonus, TheEndOfAnotherWheelDoesNotEndItsSpin) {
  ClassicPlayer player(201);
  ASSERT_TRUE(player.Enter() && player.Begin("wheel"));
  const auto game = FindInScene<ClassicBonusGameController>();
  // The game's own wheel has to be turning first, or there would be no spin that the foreign event
  // could end by mistake.
  ASSERT_TRUE(player.PlayUntil([&] { return game->GetComponent<BaseWheelRotator>()->IsRunning; }));
  // The event is raised through Any() and not by the game's rotator, which is how the end of some
  // other wheel reaches a listener.
  BaseWheelRotator::Any().EndAction.Raise();
  player.app.Run(0.5);
  EXPECT_EQ(game->state, ClassicBonusGameController::State::WheelStart);
}

TEST(ScarabBonus, SavesThePieceAndTheTurn) {
  ClassicPlayer player(202);
  ASSERT_TRUE(player.Enter());
  const std::vector<Bytes> records = player.Records("gold");
  ASSERT_EQ(records.size(), 2u);
  ASSERT_EQ(records[1].size(), 2u + 27);
  // The first byte is the piece and the second the turn: piece 9 on turn 1, then piece 7 on turn
  // 2. The light lands on the same pieces in ALightThatLeapsLandsOnItsPiece.
  EXPECT_EQ(Slice(records[0], 0, 2), (Bytes{9, 1}));
  EXPECT_EQ(Slice(records[1], 0, 2), (Bytes{7, 2}));
}

TEST(ScarabBonus, PiecesHaveTiersAndMoves) {
  TestApp app;
  ScarabBonusGameGold gold;
  gold.ValueChange(0);
  // A row holds a multiple, the piece it leads to and the tier of that piece. Multiples 15 and 9
  // both give piece 0, so both have tier 30.
  for (auto [multiple, piece, tier] :
       {std::array{6, 1, 10}, {7, 10, 20}, {12, 4, 20}, {15, 0, 30}, {100, 11, 40}, {9, 0, 30}}) {
    EXPECT_EQ(gold.GetScoreListNumber(multiple), piece);
    EXPECT_EQ(gold.GetGoldNumber(piece), tier);
  }
  // The lookups depend on the value set last, so 300 is looked up only after this change.
  gold.ValueChange(1);
  EXPECT_EQ(gold.MoveGoldObject(gold.GetScoreListNumber(300)), 211);
}

TEST(ScarabBonus, ALightThatLeapsLandsOnItsPiece) {
  ClassicPlayer player(202);
  ASSERT_TRUE(player.Enter());
  const auto light = FindInScene<ScarabBonusGame>();
  // This has to be set before the round is played, so that the light leaps instead of moving from
  // piece to piece.
  light->actionType = ScarabBonusGame::ActionType::RANDOM;
  std::vector<int> steps, landings;
  ScarabBonusGame::Any().RunAction.Add(&*light, [&] { steps.push_back(light->currentNumber); });
  // The landing is taken from the last step reported and not from the light itself. This shows
  // that the final piece was announced as a step before the end was, and it needs at least one
  // step to have come first.
  ScarabBonusGame::Any().EndAction.Add(&*light, [&] { landings.push_back(steps.back()); });
  ASSERT_TRUE(player.Play("gold"));
  EXPECT_EQ(landings, (std::vector{9, 7}));
  steps.resize(10);
  // The twelve pieces form a ring, so going from 11 to 0 is an ordinary step, since (11 + 1) % 12
  // is 0, while going from 3 to 7 is a leap.
  auto leaps = [](int from, int to) { return to != (from + 1) % 12; };
  EXPECT_NE(std::ranges::adjacent_find(steps, leaps), steps.end());
}

TEST(ScarabBonus, TheChaseGoesRoundUntilItIsStopped) {
  TestApp app;
  const auto chase = SceneObject::Create("Chase")->AddComponent<ScarabBonusGameGoldAnimation>();
  for (int piece = 0; piece < 3; ++piece)
    chase->gold.push_back(SceneObject::Create("Piece")->AddComponent<Image>()->object);
  auto litAfter = [&](double seconds) {
    app.Run(seconds);
    std::string lit;
    for (const auto& piece : chase->gold)
      lit += piece->GetComponent<Image>()->color.r > 0.9 ? '*' : '.';
    return lit;
  };
  // Stopping a chase that hasn't started must do no harm and must not keep it from starting
  // afterwards.
  chase->StopGoldAnimation();
  chase->PlayGoldAnimation();
  // Half a second puts the readings between two changes: they fall at 1.5, 2.5 and 3.5 seconds.
  // The third shows the first piece lit again, so the chase has gone round.
  app.Run(0.5);
  for (const char* lit : {".*.", "..*", "*.."}) EXPECT_EQ(litAfter(1), lit);
  chase->StopGoldAnimation();
  // Two seconds would be enough for the next piece to light up if the chase were still running.
  EXPECT_EQ(litAfter(2), "...");
}

TEST(ClassicBonusGames, WheelsTickOnceForEachPin) {
  // The second number is the count of pins on the wheel: 8 for machine 201 and 15 for machine 30.
  for (auto [id, pins] : {std::pair(201, 8), {30, 15}}) {
    ClassicPlayer player(id);
    ASSERT_TRUE(player.Enter() && player.Begin("wheel"));
    const auto classic = FindInScene<WheeelPinPunchSoundManager>();
    // Without a classic pin manager this is the big wheel, whose pin may not be in the scene yet
    // when the round has begun.
    if (!classic) ASSERT_TRUE(player.PlayUntil([] { return !!FindInScene<BigWheelPin>(); }));
    const auto big = FindInScene<BigWheelPin>();
    auto isTurning = [&] { return classic ? classic->IsSoundEnable : big->IsSoundActive; };
    const Ref<SceneObject> flap = classic ? classic->object : big->object;
    const Ref<SceneObject> disc = flap->Parent()->Find("Disc");
    const auto sound = flap->GetComponent<AudioSource>();
    sound->clip->length = TestApp::kFrame / 2;  // it is heard in the frame of its tick alone

    ASSERT_TRUE(player.PlayUntil(isTurning));
    float turned = 0;
    int ticks = 0;
    while (isTurning()) {
      const float before = disc->Angles().z;
      player.app.Step();
      // The remainder takes the short way round, between -180 and 180 degrees. From 350 to 5 the
      // difference is -345, which counts as 15. This holds as long as the disc turns less than
      // half a turn in a frame.
      turned += std::remainder(disc->Angles().z - before, 360.f);
      ticks += sound->IsPlaying();
    }
    // More ticks than pins means more than about one full turn, so the comparison below can't pass
    // on a wheel that hardly moved.
    EXPECT_GT(ticks, pins);
    // Two full turns with 8 pins have to give 720 / 360 * 8 = 16 ticks. The tolerance covers the
    // gaps between pins that are cut off at the start and the end.
    EXPECT_NEAR(ticks, std::abs(turned) / 360 * pins, 2) << id;
  }
}

TEST(ClassicBonusGames, DamagedProgressPaysTheTotalOnce) {
  for (auto [id, round] : {std::pair(201, "wheel"), {202, "gold"}, {30, "wheel"}}) {
    ClassicPlayer player(id);
    ASSERT_TRUE(player.Enter() && player.Begin(round));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().IsBonusGame; }));
    player.app.Run(4);
    // Seven bytes is also the length of a real record of machine 201, so there the length alone
    // doesn't give the damage away.
    Hub().OnSaveBonusGame({1, 9, 77, 2, 200, 0, 0});
    player.app.Run(1);
    ASSERT_TRUE(player.Leave());
    // The error is announced beforehand for machine 30 only. The check below wants the field empty
    // again, so an announced error that never came fails the test as well.
    if (id == 30) player.loadingError = "RestoreData failed.";
    ASSERT_TRUE(player.Enter() && player.Finish());
    EXPECT_EQ(player.loadingError, "");
    EXPECT_EQ(Hub().money->WinPoint, Hub().Result().TotalScore);
  }
}

TEST(ClassicHiddenReels, APressSkipsTheAnticipation) {
  ClassicPlayer player(204);
  ASSERT_TRUE(player.Enter());
  const auto event = FindInScene<ClassicHiddenReelManager>();
  const Ref<ReelManager> reels = event->hiddenLowReelController->hiddenReelManager;
  // Indexed by the loop's bool: [0] is the time without a press and [1] the time with one.
  double seconds[2];
  for (bool presses : {false, true}) {
    ASSERT_TRUE(player.Begin("low"));
    ASSERT_TRUE(player.PlayUntil([&] { return reels->Reel(0).addStopTime > 0; }));
    // Both times count from the moment the first hidden reel gets extra stopping time, so the
    // earlier part of the round doesn't matter.
    const double start = Clock::Game();
    if (presses) ASSERT_TRUE(player.TryPress("Spin"));
    ASSERT_TRUE(player.PlayUntil([&] { return reels->IsStopAll(); }));
    seconds[presses] = Clock::Game() - start;
    // The result has to be the same with and without the press, which may only shorten the wait.
    EXPECT_EQ(reels->GetReelValue(0, 0), 70);
    ASSERT_TRUE(player.Finish());
  }
  EXPECT_GT(seconds[false], seconds[true] + 1.5);
}

TEST(ClassicRespin, EachWinMovesOnToTheNextSetAndALossStays) {
  ClassicPlayer player(215);
  ASSERT_TRUE(player.Enter() && player.Play("respin"));
  Grid<int> lines;
  for (const auto& set : FindInScene<ClassicMultiReelBonusGameManager>()->targetReelManagers)
    lines.push_back(set->GetFirstLineValue().value());
  EXPECT_EQ(lines, (Grid<int>{{2, 0, 3}, {5, 5, 5}, {4, 4, 4}, {3, 0, 3}}));
  const auto& respins = FindInScene<ClassicRespinController>()->respinBonusInfo.spinInfo;
  EXPECT_TRUE(!respins.at(0).isROT && respins.at(1).isROT);
}

TEST(VudEvori, SavesBeforeAndAfterEachSpin) {
  ClassicPlayer player(30);
  ASSERT_TRUE(player.Enter());
  // Plays a round and keeps bytes 4 to 6 of its records, the part that changes as the spins go by.
  auto steps = [&](const std::string& round) {
    std::vector<Bytes> tails;
    for (const Bytes& record : player.Records(round)) tails.push_back(Slice(record, 4, 3));
    return tails;
  };
  // The record after the last spin gives way to that of the result in the same frame.
  EXPECT_EQ(steps("jackpot"),
            (std::vector<Bytes>{{2, 0, 1}, {1, 0, 0}, {1, 0, 1}, {0, 0, 0}, {0, 0, 1}, {0, 1, 0}}));
  RestoreLevel::CurrentLevel() = RestoreLevel::Level::Min;
  // These are the six records above without the three that end in 1.
  EXPECT_EQ(steps("jackpot"), (std::vector<Bytes>{{1, 0, 0}, {0, 0, 0}, {0, 1, 0}}));
}

TEST(ClassicBonusGames, ARestoreAfterTheirEndShowsWhatTheyPaid) {
  for (const auto& [id, round, winInBets] :
       {std::tuple(30, "wheel", 8), {30, "jackpot", 70}, {201, "wheel", 25}}) {
    ClassicPlayer player(id);
    ASSERT_TRUE(player.Enter() && player.Begin(round));
    ASSERT_TRUE(player.PlayUntil([] { return Hub().IsBonusGame; }) && player.Leave());
    // The step is replaced while the player is out of the machine, so the running game can't save
    // over it. It says that the bonus is over and carries no data, so the win has to come from the
    // result of the round.
    player.Round()->step =
        crypto::Base64(SlotInfoGameRestore::GetBytes(SavedStep::kBonusOver, Bytes()));
    ASSERT_TRUE(player.Enter() && player.PlayToEnd());
    EXPECT_EQ(Hub().money->WinPoint, winInBets * Hub().money->BetMoney()) << round;
  }
}

TEST(ClassicBonusGames, WhoComesBackSeesWhatBeginsAnew) {
  for (const auto& [id, round, words] : {std::tuple(200, "triple", "Wheel (turning)"),
                                         {213, "respin", "Respin!"},
                                         {215, "respin", "on set 1"}}) {
    ClassicPlayer player(id);
    ASSERT_TRUE(player.Enter() && player.Begin(round));
    const bool isWheel = id == 200;
    // The wheel of machine 200 shows up as a break of the game, while the respins count as a bonus
    // game.
    ASSERT_TRUE(
        player.PlayUntil([=] { return isWheel ? Hub().isGameBreak() : Hub().IsBonusGame; }));
    ASSERT_TRUE(player.Leave() && player.Enter());
    EXPECT_EQ(Hub().money->WinPoint, 0) << id << " has played behind the loading screen";
    // Watching starts only after the return, so what was shown before leaving can't satisfy the
    // search.
    player.isWatching = true;
    ASSERT_TRUE(player.Finish());
    EXPECT_NE(player.seen.find(words), player.seen.npos) << id;
  }
}

// The harness answers no count-up, so only presses end the awards.
TEST(VudEvori, TheKeyboardHarnessPlaysItToTheResult) {
  ClassicPlayer player(30);
  // A whole round is played first, because the harness is fed with the bonus info of its result.
  ASSERT_TRUE(player.Enter() && player.Play("wheel"));
  const auto game = FindInScene<BigWheelController>();
  const auto harness = SceneObject::Create("Harness")->AddComponent<TestBigWheelBonusGame>();
  harness->target = game->object;
  harness->bonusInfo = Hub().Result().BonusGameInfo;
  harness->betPoint = 2;
  using enum BigWheelController::State;
  auto leadsTo = [&](char key, BigWheelController::State state) {
    Input::Current().PressKey(Key(key));
    player.app.Step(3);
    return player.app.Until([&] { return game->state == state; });
  };
  ASSERT_TRUE(leadsTo('0', GameWait));
  // Six presses make three spins: one press turns the wheel and leads to the award, the next ends
  // the award. After the third award comes the result instead of another wait.
  for (auto next : {AwardStart, GameWait, AwardStart, GameWait, AwardStart, ResultStart})
    ASSERT_TRUE(leadsTo('2', next));
}

TEST(VudEvori, ReadsItsSpinsInEachLayout) {
  TestApp app;
  // Builds a list with four leading entries, filled up with ones to 19, so that the tail starts at
  // index 19 whatever it holds.
  auto read = [](int layout, std::vector<int> tail, int others = 16) {
    std::vector<int> list{8, 0, layout, others};
    list.resize(19, 1);
    list.insert(list.end(), tail.begin(), tail.end());
    return BigWheelInfo(SlotBonusGameInfo({}, 0, 0, 0, 2, list), 50);
  };
  using Spins = std::vector<int64_t>;
  BigWheelInfo info = read(0, {9, 3, 5, 0});
  // In layout 0 the first entry of the tail isn't a spin. The others are multiplied by 100 here,
  // so 3 becomes 300.
  EXPECT_EQ(info.point, (Spins{300, 500, 0}));
  info.count = 2;
  // Of the points 300, 500 and 0 only the first is counted, which fits a count of 2 spins still to
  // come out of three.
  EXPECT_EQ(info.GetWinTotalPoint(), 300);
  // In layout 1 the tail starts with a spin at once, and a negative entry is passed on as it is,
  // without being multiplied.
  EXPECT_EQ(read(1, {8, -2}).point, (Spins{800, -2}));
  EXPECT_EQ(read(-1, {8, 0}).point, Spins{});
  // 1000 is far more than the list has entries, so no spins are read, as with the unknown layout
  // -1.
  EXPECT_EQ(read(0, {9, 8, 0}, 1000).point, Spins{});
}

}  // namespace
}  // namespace client::legacy
