// What a machine makes of the results of its spins: wins, their lines, and features.
#include <gmock/gmock.h>

#include "engine/ui/button.h"
#include "slots/framework/machine/machine_triggers.h"
#include "slots/machines/common/spin_steps.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;

// Earn, pay and ori are the same amount, so the whole win comes from one line. The cells of a line
// are bits in pos: 992 is 32+64+128+256+512, bits 5 to 9, which are the five columns of the middle
// row. A jp of -1 means no jackpot, while 0 is already one.
std::string Win(int64_t coins, int jackpot = -1) {
  return Format(
      "{\"earn\":{0},\"pays\":[{\"line\":1,\"pos\":992,\"ori\":{0},\"pay\":{0},\"jp\":{1}}]}",
      coins, jackpot);
}

class SlotResultsTest : public testing::Test {
 protected:
  SlotResultsTest() {
    PopupSystem::Instance().onPopupOpen.Add([this](Ref<PopupBehaviour> popup) {
      std::string name = popup->object->name;
      // Instances carry "(Clone)" behind the name of their template. Where it is absent, find
      // returns npos and substr keeps the whole name.
      popups.push_back(name.substr(0, name.find("(Clone)")));
    });
  }
  // A spin, and those that follow by themselves. The states of each result: "Hit HitNormal
  // ResultEnd"
  std::vector<std::string> Play(std::vector<std::string> answers) {
    // A test may play several times on one rig, so the records of the spin before have to go
    // first.
    rig.states.clear();
    rig.events.clear();
    popups.clear();
    rig.answers.assign(answers.begin(), answers.end());
    rig->StartSpin();
    // One wait per answer, though just the first spin is started by hand: free spins and respins
    // leave idle by themselves. Fewer answers than the feature has spins leave the machine idle in
    // the middle of it.
    for (size_t i = 0; i < answers.size(); ++i) rig.RunUntil("IdleState");
    std::vector<std::string> results;
    bool isResult = false;
    // ResultStartState opens an entry and IdleState closes it. The order of the checks keeps both
    // names out: idle clears the flag before the append, and the start sets it after.
    // "HitNormalState" loses its last five letters and is noted as "HitNormal".
    for (const std::string& state : rig.states) {
      if (state == "IdleState") isResult = false;
      if (isResult)
        results.back() += (results.back().empty() ? "" : " ") + state.substr(0, state.size() - 5);
      if (state != "ResultStartState") continue;
      isResult = true;
      results.emplace_back();
    }
    return results;
  }
  // at() throws if the spin never reached a result, so a stalled machine does not pass for one
  // with an empty list of states.
  std::string Spin(std::string answer) { return Play({std::move(answer)}).at(0); }

  SlotRig<> rig;
  std::vector<std::string> popups;
};

// A spin costs 100, so the wins with a popup are 10, 30, 50 and 100 times the bet, while 3 and 5
// times go without. A jackpot goes by its grade instead: 300 coins with grade 5 open a popup that
// 300 coins alone do not.
TEST_F(SlotResultsTest, WinsAreShownByTheirSize) {
  struct Case {
    int64_t coins;
    int jackpot;
    const char* states;
    std::vector<std::string> popup;
  } cases[] = {
      {300, -1, "Hit HitNormal ResultEnd", {}},
      {500, -1, "Hit HitNormal ResultEnd", {}},  // a mini win
      {1000, -1, "Hit HitBigwin ResultEnd", {"CommonBigWinPopup"}},
      {3000, -1, "Hit HitBigwin ResultEnd", {"CommonHugeWinPopup"}},
      {5000, -1, "Hit HitBigwin ResultEnd", {"CommonMegaWinPopup"}},
      {10000, -1, "Hit HitBigwin ResultEnd", {"CommonEpicWinPopup"}},
      {300, 5, "Hit HitJackpot ResultEnd", {"CommonJackpotPopup"}},
      {300, 6, "Hit HitNormal ResultEnd", {}},  // beyond those with a popup of their own
  };
  rig.Enter();
  for (const Case& each : cases) {
    SCOPED_TRACE(each.coins);
    // All cases run on one machine, so the balance carries over. The first case takes 1000 to 1000
    // - 100 + 300 = 1200, from which the second starts.
    int64_t before = rig.balance;
    EXPECT_EQ(Spin(Win(each.coins, each.jackpot)), each.states);
    EXPECT_EQ(popups, each.popup);
    EXPECT_EQ(rig.balance, before - 100 + each.coins);
    EXPECT_EQ(std::ranges::count(rig.events, Format("total {0}", each.coins)),
              2);  // and at its end
    EXPECT_FALSE(rig->skipResult);
  }
}

TEST_F(SlotResultsTest, AWinCountsUpAsLongAsItsSizeWants) {
  std::vector<std::pair<int64_t, float>> counts;
  // Events with zero coins are dropped, which leaves two for a win: the count with its duration,
  // then the final amount with duration 0.
  rig->OnWinCoins.Add([&](int64_t coins, float duration, WinGrade, bool) {
    if (coins > 0) counts.emplace_back(coins, duration);
  });
  rig.Enter();
  Spin(Win(300));
  Spin(Win(500));
  EXPECT_THAT(counts, ElementsAre(std::pair(300, 1.3f), std::pair(300, 0), std::pair(500, 5),
                                  std::pair(500, 0)));

  // The player skips it.
  rig.Spin(Win(500), "HitNormalState");
  // Half a second into a count of five, so there is plenty left to skip.
  rig.app.Run(0.5);
  double time = Clock::Game();
  // During a result this call skips what is being shown instead of starting another spin. The
  // count jumps to its final amount, and idle must follow within 0.2 s.
  rig->StartSpin();
  rig.RunUntil("IdleState");
  EXPECT_LT(Clock::Game() - time, 0.2);
  EXPECT_EQ(counts.back(), std::pair(int64_t{500}, 0.f));
  EXPECT_TRUE(rig->IsRepeatWinningLinesOn());  // the hit of all lines is over, too
}

// Pays 500 by a wheel behind the line win.
class WheelMachine : public SlotMachine {
  COMPONENT(WheelMachine, SlotMachine)
 public:
  // The state is registered by name, since states are chosen by the strings that GetStateBeforeEnd
  // and NextState deal in.
  WheelMachine() { AddState("WheelState", &WheelMachine::WheelState); }
  bool playerIsFast = false;

  Routine WheelState() {
    // Sets the flag anew, whatever the skipped line win left in it. With true it imitates a player
    // who is already skipping when the wheel begins; the test wants the full show in both cases.
    skipResult = playerIsFast;
    // 800 is the 300 of the line win plus the 500 of the wheel.
    co_await HitFeatureWin(*this, 500, 800);
    NextState(SlotMachineState::RESULT_END);
  }
  using Base::GetStateBeforeEnd;
  // Sends every result through the wheel, whatever its flags. The using declaration above keeps
  // other overloads of this name visible, which the override would otherwise hide.
  std::string GetStateBeforeEnd(const StateBeforeEndFlags&) override { return "WheelState"; }
};
FIELDS(WheelMachine)

TEST(SkippedWinTest, TheFeatureBehindItShowsInFull) {
  for (bool playerIsFast : {false, true}) {
    SlotRig<WheelMachine> rig;
    rig->playerIsFast = playerIsFast;
    rig.Enter();
    rig.Spin(Win(300), "HitNormalState");
    rig.app.Run(0.5);
    double time = Clock::Game();
    rig->StartSpin();
    rig.RunUntil("WheelState");
    // The skip cuts the line win short and leads straight to the wheel.
    EXPECT_LT(Clock::Game() - time, 0.2);
    rig.RunUntil("ResultEndState");
    // Measured from the same moment as the check above. As the line win took less than 0.2 s of
    // it, nearly all of this time belongs to the feature.
    EXPECT_GT(Clock::Game() - time, 5);
  }
}

// --- lines

class WinningLinesTest : public SlotResultsTest {
 protected:
  // A middle row, an upper row paid by a feature, and one without cells.
  const char* const kThreeLines = R"({"earn":300,"pays":[
      {"line":1,"pos":992,"pay":100}, {"line":2,"pos":31,"pay":100,"feature":1},
      {"line":3,"pos":0,"pay":100}]})";

  // Adds its listeners on every call, so a test that calls it again has to clear both events
  // first, or each line would be noted twice. What is drawn during the spin and its hit is thrown
  // away; the seconds count from idle.
  void SpinAndWatch(const char* answer, double seconds) {
    rig->paylinesHelper->OnPaylineDrawEvent.Add([this](const SpinResult::WinInfo& win) {
      drawn += std::to_string(win.paylineIndex + 1) + " ";
    });
    rig->paylinesHelper->OnPaylineDrawAllEvent.Add([this] { drawn += "all "; });
    Spin(answer);
    drawn.clear();
    rig.app.Run(seconds);
  }
  std::string drawn;
};

TEST_F(WinningLinesTest, TheyAreRepeatedUntilTheNextSpin) {
  rig.Enter();
  SpinAndWatch(kThreeLines, 9);
  EXPECT_EQ(drawn, "1 2 3 all 1 ");  // 2 s each
  EXPECT_TRUE(rig->IsRepeatWinningLinesOn());
  rig->StartSpin();
  rig.app.Run(5);
  EXPECT_EQ(drawn, "1 2 3 all 1 ");
  EXPECT_FALSE(rig->IsRepeatWinningLinesOn());
}

TEST_F(WinningLinesTest, SettingsLeaveLinesAndStepsOut) {
  struct Case {
    WinningLinesRepeatType repeat;
    PaylineIgnoreType ignore;
    bool skipWithoutPos;
    const char* drawn;
  } cases[] = {
      {WinningLinesRepeatType::None, {}, false, ""},
      {WinningLinesRepeatType::AllLines, {}, false, "all all all "},
      {WinningLinesRepeatType::SingleLine, PaylineIgnoreType::Feature1, false, "1 3 1 "},
      {WinningLinesRepeatType::SingleLine, PaylineIgnoreType::None, true, "1 2 3 1 "},
      {WinningLinesRepeatType::SingleLine, PaylineIgnoreType::Normal, true, "2 2 2 "},
      {WinningLinesRepeatType::JackpotSymbols, {}, false, ""},  // there is none
  };
  rig.Enter();
  for (const Case& each : cases) {
    rig->repeatWinningLines = each.repeat;
    rig->paylineIgnoreType = each.ignore;
    rig->skipRepeatWinningSingleLineWithoutPos = each.skipWithoutPos;
    // SpinAndWatch is about to add its listeners again.
    rig->paylinesHelper->OnPaylineDrawEvent.Clear();
    rig->paylinesHelper->OnPaylineDrawAllEvent.Clear();
    SpinAndWatch(kThreeLines, 5);
    EXPECT_EQ(drawn, each.drawn);
  }
}

TEST_F(WinningLinesTest, TheHighestJackpotLightsItsLineToo) {
  rig->repeatWinningLines = WinningLinesRepeatType::JackpotSymbols;
  rig->enabledJackpotGrade = -1;  // without a popup
  rig.Enter();
  SpinAndWatch(R"({"earn":200,"pays":[{"line":1,"pos":992,"pay":100,"jp":0},
      {"line":2,"pos":31,"pay":100,"jp":-1}]})",
               5);
  EXPECT_EQ(drawn, "1 1 1 ");
}

// A cycle whose only line takes no time must not hold the frame for ever.
TEST_F(WinningLinesTest, LinesThatTakeNoTimeDoNotHoldTheFrame) {
  rig->repeatWinningLines = WinningLinesRepeatType::SingleLine;
  rig->skipRepeatWinningSingleLineWithoutPos = true;
  rig.Enter();
  // A cycle without any wait would never give the frame back, and this call would not return. That
  // it does is the main check; the next line makes sure that the repeat was not simply given up.
  SpinAndWatch(R"({"earn":100,"pays":[{"line":3,"pos":0,"pay":100}]})", 1);
  EXPECT_TRUE(rig->IsRepeatWinningLinesOn());
}

TEST_F(WinningLinesTest, SymbolsOfALineAreHitAndTheOthersDarkened) {
  rig.Enter();
  // Gives the symbols both looks, so that a change to either can be read back from GetVisual.
  for (const auto& symbol : rig->object->GetComponentsInChildren<Symbol>(true))
    for (SymbolVisualType look : {SymbolVisualType::Hit, SymbolVisualType::Disable})
      symbol->visualGroups.push_back({.visualType = look});
  SpinAndWatch(kThreeLines, 1);
  // Rows count from the bottom here: pos 992 is row 1, and pos 31, the upper row, is row 2.
  auto look = [&](int column, int row) {
    return rig->reelGroup->GetReel(column)->GetMainSymbol(row)->GetVisual().visualType;
  };
  EXPECT_EQ(look(0, 1), SymbolVisualType::Hit);
  EXPECT_EQ(look(0, 2), SymbolVisualType::Disable);
  rig.app.Run(2);
  EXPECT_EQ(look(0, 1), SymbolVisualType::Disable);
  EXPECT_EQ(look(0, 2), SymbolVisualType::Hit);
  // Stopping in the middle of a line must also undo the looks it gave, or the symbols would stay
  // lit or dark.
  rig->StopRepeatWinningLines(true);
  EXPECT_EQ(look(0, 2), SymbolVisualType::Idle);
}

TEST_F(WinningLinesTest, AutomaticPlayRepeatsOnlyLargerWins) {
  rig->AutoSpinInterval = 1;
  rig.Enter();
  for (auto [coins, repeats] : {std::pair(300, false), std::pair(500, true)}) {
    rig->autoSpin = true;
    rig.Spin(Win(coins), "ResultEndState");
    EXPECT_EQ(rig->IsRepeatWinningLinesOn(), repeats);
    // Switched off before idle is reached, or the machine would start the next spin by itself.
    rig->autoSpin = false;
    rig.RunUntil("IdleState");
  }
}

// --- features

TEST_F(SlotResultsTest, FreeSpinsFromTheirScattersToTheirResult) {
  rig.Enter();
  // The last result goes through its own hit before FreespinEnd, so its 100 coins are part of the
  // total of the free game.
  EXPECT_THAT(
      Play({R"({"syms":[2,2,2,2,2, 3,3,3,3,3, 4,4,4,4,4],
                "free_start":true,"free_total":2,"free_remained":2})",
            R"({"earn":900,"pays":[{"line":1,"pay":900}],"free_total":2,"free_remained":1})",
            R"({"earn":100,"pays":[{"line":1,"pay":100}],"free_total":2,"free_remained":0})"}),
      ElementsAre("Scatter FreespinStart ResultEnd", "Hit HitNormal ResultEnd",
                  "Hit HitNormal FreespinEnd ResultEnd"));
  // Neither win reaches 10 times the bet by itself, 900 and 100 against 1000. Their sum does, so
  // the big win popup comes at the end of the free game.
  EXPECT_THAT(popups, ElementsAre("CommonFreeSpinPopup", "CommonResultWinPopup",
                                  "CommonBigWinPopup"));  // 1,000 in all
  // Three spins, but the bet of 100 is taken once: free spins cost nothing.
  EXPECT_EQ(rig.balance, 1000 - 100 + 1000);
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
  // The answer gave the first column 2, 3 and 4; Ids reads them from the other end, as the 432 in
  // the middle.
  EXPECT_EQ(Ids(*rig->reelGroup->GetReel(0)), "54321");  // as they stood before
}

// The grid to return to is that of the base game.
TEST_F(SlotResultsTest, FreeSpinsThatStartAnewKeepTheSymbolsFromBefore) {
  rig.Enter();
  Play({R"({"syms":[2,2,2,2,2, 3,3,3,3,3, 4,4,4,4,4],
            "free_start":true,"free_total":1,"free_remained":1})",
        R"({"free_start":true,"free_total":1,"free_remained":1})",
        R"({"free_total":1,"free_remained":0})"});
  EXPECT_EQ(popups.size(), 3u);
  // The second answer starts free spins from within a free spin. If that start saved the grid
  // again, the reel would come back with the symbols of the free game.
  EXPECT_EQ(Ids(*rig->reelGroup->GetReel(0)), "54321");
}

// Its reels start late, when the answer is here already.
class LateReelsMachine : public SlotMachine {
  COMPONENT(LateReelsMachine, SlotMachine)
 public:
  Routine SpinStartState() override {
    // The wait comes before the base state, which is still run in full, so the spin is merely
    // delayed.
    co_await Seconds(0.5);
    co_await Base::SpinStartState();
  }
};
FIELDS(LateReelsMachine)

TEST(LastFreeSpinTest, ItBelongsToTheFreeGameUntilTheResultIsShown) {
  SlotRig<LateReelsMachine> rig;
  rig.Enter();
  rig.answers = {
      R"({"free_start":true,"free_total":1,"free_remained":1})",
      R"({"earn":100,"free_total":1,"free_remained":0,"link_respin":1,"link_respin_cnt":0})",
      R"({"earn":100,"free_total":1,"free_remained":0,"link_respin":0,"link_respin_cnt":1})"};
  rig->StartSpin();
  rig.RunUntil("FreespinStartState");
  // The answer that starts the free game still belongs to the base game.
  EXPECT_FALSE(rig->Info->IsFreespinResult());
  rig.RunUntil("LinkRespinStartState");
  // With free_remained at 0 this is the last free spin, and it also wins a link respin. It has to
  // count as a free spin until that is over as well.
  EXPECT_TRUE(rig->Info->IsFreespinResult());
  // Cleared here so that the check for "total 0" covers the link game alone: its end must not
  // reset what the free game has won so far.
  rig.events.clear();
  rig.RunUntil("FreespinEndState");
  EXPECT_TRUE(rig->Info->IsFreespinResult());
  // The link game returns to the mode it came from, not to Regular.
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Free);
  EXPECT_THAT(rig.events, testing::Not(testing::Contains("total 0")));
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
}

TEST_F(SlotResultsTest, FreeSpinsThatWinNothingEndWithComfort) {
  rig.Enter();
  Play({R"({"free_start":true,"free_total":1,"free_remained":1})",
        R"({"free_total":1,"free_remained":0})"});
  EXPECT_THAT(popups, ElementsAre("CommonFreeSpinPopup", "CommonResultLosePopup"));
}

// Cases with two flags fix the precedence. The start of a respin goes before its end, a respin
// before free spins, and a link respin before them too. The end of free spins has to wait while a
// respin or link respin is running, so those cases lead to ResultEndState.
TEST_F(SlotResultsTest, WhereAResultLeads) {
  struct Case {
    StateBeforeEndFlags flags;
    const char* state;
  } cases[] = {
      {{}, "ResultEndState"},
      {{.isFreespinStart = true, .isRespinEnd = true}, "RespinEndState"},
      {{.isRespinStart = true, .isRespinEnd = true}, "RespinStartState"},
      {{.isFreespinStart = true, .isLinkRespinStart = true}, "LinkRespinScatterState"},
      {{.isFreespinEnd = true, .isLinkRespinEnd = true}, "LinkRespinEndState"},
      {{.isExtraSpin = true}, "ScatterState"},
      {{.isFreeChoiceStart = true}, "ScatterState"},
      {{.isFreespinEnd = true}, "FreespinEndState"},
      {{.isFreespinEnd = true, .isRespin = true}, "ResultEndState"},
      {{.isFreespinEnd = true, .isLinkRespin = true}, "ResultEndState"},
  };
  // Asked without entering the machine, as the answer depends on the flags passed in.
  for (const Case& each : cases) EXPECT_EQ(rig->GetStateBeforeEnd(each.flags), each.state);
}

TEST_F(SlotResultsTest, ARespinPassesOnToTheFeatureThatItWon) {
  rig.Enter();
  // One result visits several states in turn: the respin is closed first, then the scatters and
  // the start of the free spins follow. Those two free spins are not played, as there are just two
  // answers.
  EXPECT_THAT(Play({R"({"respin":1,"respin_start":true})",
                    R"({"respin":0,"free_start":true,"free_total":2,"free_remained":2})"}),
              ElementsAre("RespinStart ResultEnd", "RespinEnd Scatter FreespinStart ResultEnd"));
}

TEST_F(SlotResultsTest, ALinkGameAndARespinMayEndWithOneAnswer) {
  rig.Enter();
  // Both features start with the first answer and end with the second, and the respin goes first
  // each time.
  EXPECT_THAT(Play({R"({"link_respin":1,"respin":1,"respin_start":true})",
                    R"({"link_respin":0,"link_respin_cnt":1,"respin":0})"}),
              ElementsAre("RespinStart LinkRespinScatter LinkRespinStart ResultEnd",
                          "RespinEnd LinkRespinEnd ResultEnd"));
}

TEST_F(SlotResultsTest, LinkRespinsHaveAModeOfTheirOwn) {
  rig.Enter();
  // The remaining spins and the count together tell the phase: 2 and 0 start the link game, 1 and
  // 1 go on with it and pass straight to ResultEnd, 0 and 2 end it.
  EXPECT_THAT(
      Play({R"({"link_respin":2,"link_respin_cnt":0})", R"({"link_respin":1,"link_respin_cnt":1})",
            R"({"link_respin":0,"link_respin_cnt":2})"}),
      ElementsAre("LinkRespinScatter LinkRespinStart ResultEnd", "ResultEnd",
                  "LinkRespinEnd ResultEnd"));
  EXPECT_THAT(rig.events, testing::Contains("mode LinkRespin"));
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
}

TEST_F(SlotResultsTest, AChoiceWaitsForTheServer) {
  SlotGameAsset::Current().slotAsset = &rig.common;  // a bundle without a popup for it
  rig.Enter();
  std::vector<int> chosen;
  rig->OnChoice.Add([&](int index) { chosen.push_back(index); });
  rig.Spin(R"({"free_choice":1})", "ChoiceStartState");
  rig.app.Run(1);
  // Index 0 was chosen automatically, but choosing is not enough to move on: the state holds until
  // Choice delivers the server's reply.
  EXPECT_EQ(rig->CurrentState, "ChoiceStartState");
  EXPECT_THAT(chosen, ElementsAre(0)) << "nobody else can choose";
  rig->Choice(Answer<ChoiceData>(R"({"free_total":5,"choice":0})"));
  rig.RunUntil("IdleState");
  EXPECT_THAT(rig.events, testing::IsSupersetOf({"> ChoiceEndState", "mode Free"}));
}

// --- what content binds to them

TEST_F(SlotResultsTest, TriggersTellContentOfThem) {
  std::string heard;
  // Makes a listener that appends its word, so that heard shows the order of the events as well as
  // their number.
  auto note = [&heard](const char* what) { return [&heard, what] { heard += what; }; };
  auto wins = SceneObject::Create("Wins", rig->object)->AddComponent<WinCoinsTrigger>();
  wins->enableNone = false;
  wins->onWinCoinsOccured.Add([&heard](float seconds) { heard += Format("{0}s ", seconds); });
  auto jackpots = SceneObject::Create("Jackpots", rig->object)->AddComponent<JackpotTrigger>();
  jackpots->onJackpotBegin.Add(note("jackpot "));
  jackpots->onJackpotEnd.Add(note("over "));
  auto hits =
      SceneObject::Create("Hits", rig->object)->AddComponent<SlotMachineStateMatchTrigger>();
  hits->targetState = "HitState";
  hits->onMatched.Add(note("hit "));
  int64_t earned = 0;
  auto above = SceneObject::Create("Above");
  // The relay listens from an object above the machine, while the other triggers sit on children
  // of it.
  rig->object->SetParent(above);
  auto relay = above->AddComponent<SlotMachineEventTrigger>();
  relay->OnEarnCoins.Add([&](int64_t coins) { earned += coins; });

  rig.Enter();
  Spin(Win(300));
  EXPECT_EQ(heard, "hit 1.3s 0s ");
  heard.clear();
  Spin(Win(500));  // a mini win, which it leaves out
  EXPECT_EQ(heard, "hit ");
  // From here on a win still passes through HitState, but the inactive trigger must not report it.
  hits->object->SetActive(false);
  heard.clear();
  Spin(Win(300, 2));
  EXPECT_EQ(heard, "jackpot over ");
  // 300 + 500 + 300, so the relay passes on wins of every kind played here, the mini win and the
  // jackpot included.
  EXPECT_EQ(earned, 1100);
  // Once destroyed, the relay must have let go of the machine: the next 300 coins leave the sum at
  // 1100.
  relay->DestroyNow();
  Spin(Win(300));
  EXPECT_EQ(earned, 1100);
}

TEST_F(SlotResultsTest, SymbolsWithoutTheAnimationAreNotWaitedFor) {
  rig.Enter();
  // Not running right after its start means that the routine finished without waiting for a single
  // frame.
  EXPECT_FALSE(Forget(rig->WaitForEndOfSymbolsSpineAnimation("appear")).IsRunning());
}

TEST_F(SlotResultsTest, StickySymbolsThatAreLeftOutOfWinsAreNotDisabled) {
  rig->ignoreStickySymbolsLineWin = true;
  rig.Enter();
  // Given a Disable look on purpose: without one, the symbol could not show that it had been
  // darkened.
  Ref<Symbol> sticky =
      MakeSymbolTemplate(rig->object, {SymbolVisualType::Sticky, SymbolVisualType::Disable});
  sticky->object->SetActive(true);
  // Row 0 lies below the winning middle row, where a symbol would normally be darkened during the
  // hit.
  rig->reelGroup->GetReel(0)->AddStickyMainSymbol(0, sticky, 0, 0);
  Spin(Win(100));
  EXPECT_EQ(sticky->GetVisual().visualType, SymbolVisualType::Sticky);
}

// Overrides the long form of a popup, and holds the change of strips back for two passes.
class ReluctantMachine : public SlotMachine {
  COMPONENT(ReluctantMachine, SlotMachine)
 public:
  std::string opened;
  int passes = 0;

  using Base::OpenFreespinPopup;
  // Records its arguments and finishes at once, so no popup opens and the cycle goes on without a
  // player.
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override {
    opened = Format("{0} {1}", name, freeSpinCount);
    co_return;
  }
  bool TryChangeReelStrip(Ref<BaseReel> reel) override {
    // The comparison comes first, so passes counts the calls for the first reel alone. Calls 1 and
    // 2 are refused, and the third goes to the base; other reels are never held back.
    if (reel == reelGroup->GetReel(0) && ++passes < 3) return false;
    return Base::TryChangeReelStrip(reel);
  }
};
FIELDS(ReluctantMachine)

TEST(SlotOverridesTest, TheCycleReachesThem) {
  SlotRig<ReluctantMachine> rig;
  rig.Enter();
  rig.Spin(
      R"({"free_start":true,"free_remained":7,"free_total":7,"reels":["6,1,2,3","","","",""]})",
      "ResultEndState");
  EXPECT_EQ(rig->opened, "CommonFreeSpinPopup 7");
  // Exactly three: the machine asks again after each refusal, and stops asking once the strip has
  // changed.
  EXPECT_EQ(rig->passes, 3);
}

}  // namespace
}  // namespace slots
