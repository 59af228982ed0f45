/*
 * Plays the link feature, the beetles and the coin records of machine 1020, mostly with
 * hand-written answers. The fixture moves time on frame by frame and notes on the way which texts
 * could be read and which sounds began, so the tests can check a whole sequence after it has
 * passed. For that they have to wait through the fixture's own functions; time spent in the app's
 * run leaves no notes. The last tests skip the play and give the coin classes their data directly.
 */
#include <gmock/gmock.h>

#include "engine/animation/skeleton.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "slots/machines/1020/link_feature.h"
#include "slots/machines/1020/link_feature_hud.h"
#include "slots/machines/1020/slot_machine_1020.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1020 {
namespace {

MACHINE_CASE(1020)

using testing::ElementsAre;

// What a text shows for long enough to be read, one after the other.
struct ReadTexts {
  Ref<Text> text;
  std::vector<std::string> read;
  std::string last;
  int frames = 0;

  void Look() {
    // The exchange stores the new text and returns the old one, so the frame count starts again
    // whenever the text changes.
    if (text->text != std::exchange(last, text->text)) frames = 0;
    // Equality with 10 notes a text once, however long it stays. Shorter glimpses and empty texts
    // are left out, and a text that returns later is noted again: 3, 2, 3.
    if (++frames == 10 && !last.empty()) read.push_back(last);
  }
};

class Machine1020Test : public testing::Test {
 protected:
  // Must stay ahead of the two members below, which take their texts from the machine in it.
  SlotRig<SlotMachine1020> rig{1020};
  ReadTexts counts{rig->linkFeatureHUD->countText}, wins{rig->linkFeatureHUD->winCoinText};
  std::map<std::string, int> sounds;  // how often each was played

  Machine1020Test() {
    rig.enter = R"({"slotid":"1020","bets":[300],"paylines":[],
        "reels":["1,2,3,10,4,5,6","1,2,3,10,4,5,6","1,2,3,10,4,5,6","1,2,3,10,4,5,6","1,2,3,10,4,5,6"]})";
    rig.bet = R"({"bet":300,"progs":[3000000,300000,60000,15000]})";
    rig.Enter();
    // Remembers what is playing already, so that music begun on entry doesn't count as a new
    // start.
    for (Ref<SoundPlayer> sound : rig->object->GetComponentsInChildren<SoundPlayer>(true))
      players_.push_back({sound, sound->IsInPlay()});
    // Drops the records of the entry, so that the tests compare just the states and events of
    // their own spins.
    rig.states.clear();
    rig.events.clear();
  }

  void Spin(std::string_view answer) {
    rig.answers = {std::string(answer)};
    rig->StartSpin();
  }
  // Moves on by one frame and takes the notes after it, so that they match what the frame shows.
  void Step() {
    rig.app.Step();
    counts.Look();
    wins.Look();
    for (auto& [sound, wasPlaying] : players_) {
      bool isPlaying = sound->IsInPlay();
      // Counts the change from silent to playing. A sound that goes on over many frames counts
      // once.
      if (isPlaying && !wasPlaying) ++sounds[sound->object->name];
      wasPlaying = isPlaying;
    }
  }
  template <class F>
  bool Until(F condition, double seconds = 120) {
    // The condition is tested before the first step, so one that already holds passes no time. The
    // limit is in real seconds, not game time.
    for (double end = Clock::Real() + seconds; !condition(); Step())
      if (Clock::Real() >= end) return false;
    return true;
  }
  bool UntilState(std::string_view state) {
    return Until([&] { return rig->CurrentState == state; });
  }
  bool UntilIdle() {
    // Reads the list of past states, which is empty after the constructor: the idle state from
    // before the spin can't end the wait.
    return Until([&] { return !rig.states.empty() && rig.states.back() == "IdleState"; });
  }
  // A cell of the main reels: its symbol and what is written on it.
  std::string Cell(int column, int row) {
    // Rows count from the bottom, so cell 0 of an answer is column 0, row 2, and cell 14 is column
    // 4, row 0.
    Ref<Symbol> symbol = rig->reelGroup->GetReel(column)->GetMainSymbol(row);
    return symbol->id + " " + symbol->Value();
  }
  std::string BoardCell(int cell) {
    // On the board each cell is a reel of its own with one row, so the number of the cell is that
    // of the reel.
    Ref<Symbol> symbol = rig->linkFeature->reelGroup->GetReel(cell)->GetMainSymbol(0, true);
    return symbol->id + " " + symbol->Value();
  }
  bool ShowsBoard() {
    return rig->GetCurrentReelGrouopType() == SlotMachine1020::ReelGroupType::Link;
  }

 private:
  std::vector<std::pair<Ref<SoundPlayer>, bool>> players_;
};

// Coins on the cells 0 and 14; one more lands on cell 7 in the first respin.
constexpr std::string_view kLinkSpin = R"({"earn":1800,"progs":[3000000,300000,60000,15000],
    "syms":[10,1,1,1,2, 4,2,2,2,3, 5,3,3,3,10],
    "pays":[{"line":0,"pos":0,"ori":1800,"pay":1800,"jp":-1,"mul":1,"feature":1}],
    "extras":[-1,-1,-1, 0,0,1,-1, 0,14,2,-1, 1,7,3,-1]})";

TEST_F(Machine1020Test, LinkFeatureLandsAndCollectsTheCoinsOfTheAnswer) {
  // Behind three leading extras come groups of four: the respin, the cell, the value and a jackpot
  // or -1. At a bet of 300 the values 1, 2 and 3 are coins of 300, 600 and 900, together the earn
  // of 1800.
  Spin(kLinkSpin);
  ASSERT_TRUE(UntilState("SpinEndState"));
  EXPECT_EQ(Cell(0, 2), "10 300");
  EXPECT_EQ(Cell(4, 0), "10 600");

  ASSERT_TRUE(UntilState("LinkFeatureEndState"));
  // The coin on cell 7 lands in the first respin and sets the count back from 2 to 3; then three
  // empty respins run it down to 0.
  EXPECT_THAT(counts.read, ElementsAre("3", "2", "3", "2", "1", "0"));
  // The coins are collected by cell and not by landing: 300 from cell 0, 900 from cell 7, 600 from
  // cell 14.
  EXPECT_THAT(wins.read, ElementsAre("0", "300", "1,200", "1,800"));
  EXPECT_EQ(BoardCell(7), "10 900");
  EXPECT_TRUE(rig->linkFeature->reelGroup->GetReel(7)->IsStickyMainSymbol(0));

  ASSERT_TRUE(UntilIdle());
  EXPECT_THAT(rig.states,
              ElementsAre("SpinStartState", "SpinUpdateState", "SpinPreStopState", "SpinStopState",
                          "SpinEndState", "ResultStartState", "LinkFeatureStartState",
                          "LinkFeatureEndState", "ResultEndState", "IdleState"));
  EXPECT_EQ(std::ranges::count(rig.events, "earn 1800"), 1);
  EXPECT_EQ(std::ranges::count(rig.events, "win 1800 Mini"), 2);  // counts up, and stays
  EXPECT_EQ(rig.balance, 1000 - 300 + 1800);
  EXPECT_FALSE(ShowsBoard());
  EXPECT_FALSE(rig->linkFeature->reelGroup->GetReel(7)->ContainsStickySymbols());
  for (std::string name : {"linkFeatureHitSFX", "gateCloseSound", "gateOpenSound", "bonusBgm"})
    EXPECT_EQ(sounds[name], 1) << name;
  EXPECT_EQ(sounds["resetSFX"], 2);
  EXPECT_EQ(PopupSystem::Instance().Count(), 0);
}

TEST_F(Machine1020Test, PlayerMayStartTheFeatureAndItsRespins) {
  Spin(kLinkSpin);
  ASSERT_TRUE(Until([&] { return rig->featureStartButton->object->IsActive(); }));
  double closed = Clock::Game();
  rig->StartSpin();  // dropped: the gate is closed
  EXPECT_TRUE(ShowsBoard());
  rig->OnFeatureStartTrigger();
  ASSERT_TRUE(Until([&] { return !counts.read.empty(); }));
  // The trigger has to save the wait: the first count is readable less than 3 seconds after the
  // gate closed.
  EXPECT_LT(Clock::Game() - closed, 3);

  rig->SetAutoSpin(false);
  // With auto spin off no respin may start by itself, so the count still stands at 3 after five
  // seconds.
  rig.app.Run(5);
  EXPECT_EQ(counts.text->text, "3");
  rig->StartSpin();
  // The count drops in the call itself, before another frame has run.
  EXPECT_EQ(counts.text->text, "2");
  Step();
  double start = Clock::Game();
  rig->StartSpin();  // the reels stop at once
  ASSERT_TRUE(Until([&] { return counts.text->text == "3"; }));
  EXPECT_LT(Clock::Game() - start, 1.5);
  rig->SetAutoSpin(true);
  ASSERT_TRUE(UntilState("LinkFeatureEndState"));
  rig->SetAutoSpin(false);
  ASSERT_TRUE(UntilIdle());
  EXPECT_EQ(rig.balance, 1000 - 300 + 1800);
}

TEST_F(Machine1020Test, RespinsOfTheLastFreeSpinStartByThemselves) {
  Spin(R"({"free_start":true,"free_remained":1,"free_total":1,"extras":[-1,-1,-1]})");
  // Cutting off the opening brace lets the fields of the free spin be put in front of the same
  // link answer.
  rig.answers.push_back(R"({"free_remained":0,"free_total":1,)" + std::string(kLinkSpin.substr(1)));
  ASSERT_TRUE(Until([&] { return ShowsBoard(); }));
  // Nobody starts the respins after this, and the series has to reach its end all the same.
  rig->SetAutoSpin(false);
  EXPECT_TRUE(UntilState("FreespinEndState"));
}

TEST_F(Machine1020Test, ARespinOfTheSameAnswerFollowsTheLinkFeature) {
  Spin(R"({"respin_start":true,"respin":1,)" + std::string(kLinkSpin.substr(1)));
  ASSERT_TRUE(UntilState("ResultEndState"));
  EXPECT_THAT(rig.states, testing::Contains("RespinStartState"));
  // The respin must not bring the feature of the same answer up a second time.
  EXPECT_EQ(std::ranges::count(rig.states, "LinkFeatureStartState"), 1);
}

// Major coin on the grid, then a respin that fills the board, and the grand jackpot with it.
TEST_F(Machine1020Test, FullBoardWinsTheGrandJackpot) {
  std::string extras = "-1,-1,-1, 0,0,310000,1";
  // Fills the cells 1 to 14 with coins of one bet, 14 * 300 = 4200. With the 310000 of the major
  // coin that is 314200, and the grand jackpot of 3000000 makes it 3314200.
  for (int cell = 1; cell < 15; ++cell) extras += Format(", 1,{0},1,-1", cell);
  Spin(Format(
      R"({"earn":3314200,"syms":[10,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3],"extras":[{0}, 2,0,3000000,0],
      "progs":[3000000,300000,60000,15000],
      "pays":[{"ori":3314200,"pay":3314200,"feature":1}]})",
      extras));
  ASSERT_TRUE(UntilState("SpinEndState"));
  EXPECT_EQ(Cell(0, 2), "10 major");
  EXPECT_EQ(std::ranges::count(rig.events, "jackpot 1 310000"), 1);  // not below its coin

  ASSERT_TRUE(Until([&] { return rig->linkFeature->grandJackpotObject->IsActive(); }));
  // The first respin fills the board, so the count goes back to 3 and no further respin follows.
  EXPECT_THAT(counts.read, ElementsAre("3", "2", "3"));
  EXPECT_EQ(wins.read.back(), "314,200");
  ASSERT_TRUE(UntilState("LinkFeatureEndState"));
  EXPECT_EQ(wins.read.back(), "3,314,200");
  ASSERT_TRUE(Until([&] { return PopupSystem::Instance().IsOpen("CommonJackpotPopup"); }));
  ASSERT_TRUE(UntilIdle());
  EXPECT_EQ(std::ranges::count(rig.events, "earn 3314200"), 1);
}

TEST_F(Machine1020Test, BoardOfCoinsOnlyDoesNotHang) {
  auto feed = rig->linkFeature->reelGroup->GetComponent<ReelStripFeed>();
  // Leaves the board's strips without a symbol that isn't a coin, so a search for another one
  // would find none.
  for (std::string& strip : feed->presets.at(0).symbolChunks) strip = "10,10";
  Spin(kLinkSpin);
  EXPECT_TRUE(UntilIdle());
}

// --- beetles

TEST_F(Machine1020Test, BeetlesMakeCoinsInFreeSpins) {
  Spin(
      R"({"free_start":true,"free_remained":2,"free_total":2,"syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3],
      "extras":[-1,-1,-1]})");
  // The first three extras belong to the beetles: the ones with 8 and 14 turn those cells into
  // coins, and -1 is a loss. With the three coins already on the grid that makes five of 300, the
  // earn of 1500.
  rig.answers.push_back(R"({"earn":1500,"free_remained":1,"free_total":2,
      "syms":[10,10,10,1,1, 4,4,4,2,2, 5,5,5,3,3],"pays":[{"ori":1500,"pay":1500,"feature":1}],
      "extras":[8,-1,14, 0,0,1,-1, 0,1,1,-1, 0,2,1,-1, 0,8,1,-1, 0,14,1,-1]})");
  rig.answers.push_back(R"({"free_remained":0,"free_total":2,
      "syms":[10,10,10,1,1, 4,4,4,2,2, 5,5,5,3,3],"extras":[-1,-1,-1, 0,0,1,-1, 0,1,1,-1, 0,2,1,-1]})");
  ASSERT_TRUE(UntilState("BeetleState"));
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Free);
  // Cell 8 still shows the 2 of the answer while the beetles are at work; it becomes a coin before
  // the link feature starts.
  EXPECT_EQ(Cell(3, 1), "2 ");
  ASSERT_TRUE(UntilState("LinkFeatureStartState"));
  EXPECT_EQ(Cell(3, 1), "10 300");
  EXPECT_EQ(Cell(4, 0), "10 300");
  ASSERT_TRUE(UntilState("LinkFeatureEndState"));
  EXPECT_EQ(BoardCell(14), "10 300");
  EXPECT_EQ(wins.read.back(), "1,500");

  // All of them lose, and nothing else changes.
  ASSERT_TRUE(Until([&] { return std::ranges::count(rig.states, "BeetleState") == 2; }));
  ASSERT_TRUE(Until([&] { return rig->CurrentState != "BeetleState"; }));
  EXPECT_EQ(rig->reelGroupHelper->GetCountBySymbolID("10"), 3);
  // Two sounds for the two coins of the first spin, and none from the second, where the beetles
  // lose.
  EXPECT_EQ(sounds["beetleToCoinSfx"], 2);
}

TEST(Machine1020, EachModeHasItsMusicFromTheEndOfTheIntro) {
  MachinePlayer player({.id = 1020});
  ASSERT_TRUE(player.Enter());
  auto machine = player.Machine<SlotMachine1020>();
  // Names both tracks if both play, so the comparisons also rule out that one runs over the other.
  auto music = [&] {
    return std::string(machine->regularBgm->IsInPlay() ? "regular " : "") +
           (machine->freeBgm->IsInPlay() ? "free " : "");
  };
  EXPECT_EQ(music(), "regular ");
  player.Begin("free");
  ASSERT_TRUE(player.PlayUntil([&] { return machine->CurrentReelMode == ReelMode::Free; }));
  player.app.Run(1);
  EXPECT_EQ(music(), "free ");
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(music(), "regular ");
}

// --- records

TEST_F(Machine1020Test, ReadsCoinsFromTheExtras) {
  rig->Info->SetData(Answer<SpinData>(R"({"syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3],
      "extras":[4,5,6, 0,7,5,-1, 1,3,500000,2, 1,7,9,-1, 2,15,1,-1,
                2,4,9000000000000000,-1, 3,0,90000000000000000,0, 1,1]})"),
                     1, 5, 3, false);
  CoinManager coins;
  coins.UpdateCoins(*rig->Info);
  // Without the one on no cell, the one out of range, and what is left over.
  ASSERT_EQ(coins.GetCount(), 4);
  EXPECT_EQ(coins.GetCountAtOrder(1), 2);
  // Two records name cell 7, and the earlier one is returned. Its 5 bets of 300 read 1.5K; cell 7
  // is reel 2 in the middle row, which is index 1.
  const CoinInfo& first = *coins.GetCoinInfoAtPos(7);
  EXPECT_EQ(std::tuple(first.Order, first.ReelIndex, first.MainSymbolIndex, first.Value),
            std::tuple(0, 2, 1, "1.5K"));
  const CoinInfo& minor = *coins.GetCoinInfoAtPos(3);
  EXPECT_EQ(std::tuple(minor.Order, minor.ReelIndex, minor.MainSymbolIndex, minor.Value),
            std::tuple(1, 3, 2, "minor"));
  EXPECT_EQ(coins.GetCoinInfoAtPos(0), nullptr);
  ASSERT_TRUE(coins.GetGrand());
  EXPECT_EQ(coins.GetGrand()->Order, -1);
}

TEST_F(Machine1020Test, CoinsThatMeanNothingShowValuesByWeight) {
  ReelStrip& strip = rig->reelGroup->GetReel(1)->reelStrip;
  strip.Setup({"1", "10", "10"});
  // A weight of 0 is not drawn, so both coins must read mini. The symbol 1 isn't a coin and keeps
  // an empty value.
  CoinHelper({{0, "7"}, {1, "mini"}}).SetRandomReelStripsValueForCoins(*rig->reelGroup, "10", 300);
  EXPECT_EQ(strip.GetValue(0) + "," + strip.GetValue(1) + "," + strip.GetValue(2), ",mini,mini");
  std::map<std::string, int> drawn;
  for (int i = 0; i < 200; ++i) {
    CoinHelper({{3, "5"}, {1, "1"}}).SetRandomReelStripsValueForCoins(*rig->reelGroup, "10", 300);
    ++drawn[strip.GetValue(2)];
  }
  // The weights 3 and 1 give the 5 three quarters of 200 draws, so 150. The deviation of such a
  // count is about 6, and 25 leaves four times that.
  EXPECT_NEAR(drawn["1.5K"], 150, 25);
  // The two counts must make up all the draws, so no third value came up.
  EXPECT_EQ(drawn["1.5K"] + drawn["300"], 200);
}

}  // namespace
}  // namespace slots::s1020
