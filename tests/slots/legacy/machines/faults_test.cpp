/*
 * Drives machines into unusual corners: bets that must be refused, reels that turn another way,
 * designs with a part taken out or failing while it is bound. The bet tests call the operator's
 * dealer directly, without entering the machine; elsewhere one is opened and its scene altered
 * during or after loading. Reels are judged by the symbols they rest on, in a played round or on a
 * separate reel that is built, spun and stopped by hand. Hub() and FindInScene are global, so a
 * player enters before the tests reach for them.
 */
#include "practice/slots/named_rounds.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/loaders.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/reels/anticipation.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {

// Finds that a part of the design is missing, or comes upon it unawares.
class FaultyLoader : public SlotDesignLoader {
  COMPONENT(FaultyLoader, SlotDesignLoader)
 public:
  // Faults run from 0 to 2: 0 makes BindDesign answer false, 1 fails inside it through a Ref that
  // holds no object, and 2 lets it answer true, so that the failure is left to SetUpThemes.
  static constexpr int kFaults = 3;
  int fault = 0;

 protected:
  bool BindDesign() override {
    if (fault == 1) Ref<SceneObject>()->SetActive(true);
    return fault == 2;
  }
  void SetUpThemes() override { Ref<SceneObject>()->SetActive(true); }
};
FIELDS(FaultyLoader)

namespace {

using practice::LegacyDealer;

class LegacyOperator : public testing::Test {
 protected:
  LegacyPlayer player{901};
  // Takes the first session of the lobby for the one this player opened. It reads `player`, so it
  // has to be declared after it.
  practice::Player& account = *player.app.op.lobby.Sessions().begin()->second->player;
  LegacyDealer& dealer = LegacyDealer::Current();
};

TEST_F(LegacyOperator, RefusesABetThatIsNotOfferedOrCannotBePaid) {
  const int64_t before = player.Balance();
  EXPECT_FALSE(dealer.Start(account, player.Machine(), 123));
  EXPECT_EQ(player.Balance(), before);
  account.account.coin = 999;  // the lowest bet costs 1,000 chips
  // 100,000 is the bet of one line; a spin costs ten of those, 1,000,000 bits or 1,000 chips, one
  // more than the account holds.
  EXPECT_FALSE(dealer.Start(account, player.Machine(), 100'000));
  EXPECT_EQ(account.account.coin, 999);
}

TEST_F(LegacyOperator, FreeGamesCostNothingAndARoundIsPaidOnce) {
  practice::NamedRounds::Current().Offer({"free"});
  ASSERT_TRUE(practice::NamedRounds::Current().Request("free"));
  const int64_t before = player.Balance();
  // The second start is the free game, so across both the balance falls by one total bet, 10 x
  // 100,000.
  for (int spin = 0; spin < 2; ++spin)
    ASSERT_TRUE(dealer.Start(account, player.Machine(), 100'000));
  EXPECT_EQ(before - player.Balance(), 1'000'000);
  dealer.End(account, 901);
  dealer.End(account, 901);
  // Scatters of 2 total bets, a line of 15, and a line of 20 that counts double.
  EXPECT_EQ(player.Balance() - before, (-10 + 20 + 15 + 40) * 100'000);
}

struct HeldReels {
  int machine;
  std::string round;  // with the symbols on the first, third and fifth reel
  // Reels count from 0: after symbols on the first and third reel, 902 holds back the fourth and
  // the fifth, 931 just the fifth.
  std::set<int> held;
};
void PrintTo(const HeldReels& each, std::ostream* out) { *out << each.round; }

class LegacyAnticipation : public testing::TestWithParam<HeldReels> {};
INSTANTIATE_TEST_SUITE_P(Symbols, LegacyAnticipation,
                         testing::Values(HeldReels{902, "free", {3, 4}},
                                         HeldReels{931, "collect", {4}}));

TEST_P(LegacyAnticipation, TwoSymbolsHoldBackTheLaterReelsOnly) {
  LegacyPlayer player(GetParam().machine);
  ASSERT_TRUE(player.Enter());
  // Measures in game seconds how long the break of a spin lasts. It returns a value, so it uses
  // EXPECT: the ASSERT macros need a void function.
  auto secondsToStop = [&](const std::string& round) {
    EXPECT_TRUE(practice::NamedRounds::Current().Request(round));
    EXPECT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }, 5));
    EXPECT_TRUE(player.app.Until([] { return Hub().isGameBreak(); }));
    const double start = Clock::Game();
    EXPECT_TRUE(player.app.Until([] { return !Hub().isGameBreak(); }));
    return Clock::Game() - start;
  };
  const double plain = secondsToStop("lose");
  // The break ends before the round does, so this round is played out before the next is
  // requested.
  ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
  EXPECT_GT(secondsToStop(GetParam().round), plain + 0.5);
  EXPECT_EQ(FindInScene<ROTManager>()->reelIncreaseList, GetParam().held);
}

TEST(LegacyReels, ReelsThatTurnUpwardsLandOnTheSameSymbols) {
  LegacyPlayer player(902);
  ASSERT_TRUE(player.Enter());
  for (const auto& reel : World::Current().FindComponents<ReelStripsSprite>())
    reel->moveDirection = ReelStripsSprite::ReelDirection::UP;
  EXPECT_TRUE(player.Play("win") && player.Play("lose"));
}

// A reel of its own beside those of an open machine, which gets one more flag for it.
Ref<ReelStripsSprite> MakeReel(Flag flag, int rows, std::vector<int> strip) {
  // A flag is given as a child object that bears the enum's name. Parent and child have to exist
  // before SlotGameFunctionInit runs, and the reel is created after it, with the flag in force.
  Ref<SceneObject> flags = SceneObject::Create("MoreFlags", Hub().object);
  SceneObject::Create(EnumName(flag), flags);
  SlotGameFunction::Instance()->SetParentObject(flags);
  SlotGameFunction::Instance()->SlotGameFunctionInit();
  auto reel = SceneObject::Create("Reel", Hub().object)->AddComponent<ReelStripsSprite>();
  reel->reelSize = rows;
  reel->SetReelStrips(std::move(strip));
  return reel;
}

// Symbols are listed by row from 0. The reel turns for a second before it learns them; a refused
// stop answers false at once, without waiting for the reel to end.
bool SpinTo(TestApp& app, ReelStripsSprite& reel, const std::vector<int>& symbols) {
  reel.StartReelGame();
  app.Run(1);
  reel.SelectSymbolIndex(symbols);
  return reel.StopReelGame() && app.Until([&] { return reel.isReelMoveEnding; });
}

TEST(LegacyReels, AClassicReelLandsOnSymbolsAndBlanksAndStepsByOneCell) {
  constexpr int kBlank = 9;
  LegacyPlayer player(902);
  ASSERT_TRUE(player.Enter());
  Ref<ReelStripsSprite> reel = MakeReel(
      Flag::CLASSIC, 1, {1, kBlank, 2, kBlank, 3, kBlank, 4, kBlank, 5, kBlank, 6, kBlank});
  reel->classicGameBlankSymbol = kBlank;
  for (int symbol : {3, kBlank, kBlank, 6, 2}) {
    ASSERT_TRUE(SpinTo(player.app, *reel, {symbol}));
    EXPECT_EQ(reel->GetLineValue(0), symbol);
  }
  // The reel rests on 2, the third cell. One step down shows the cell before it, a blank, and the
  // next step the 1 at the start of the strip.
  for (int symbol : {kBlank, 1}) {
    RoutineHandle step =
        reel->StartRoutine(reel->MoveReelOneShot(ReelStripsSprite::ReelDirection::DOWN));
    ASSERT_TRUE(player.app.Until([&] { return !step; }));
    EXPECT_EQ(reel->GetLineValue(0), symbol);
  }
}

TEST(LegacyReels, ASlidingReelLandsOnItsSymbols) {
  LegacyPlayer player(902);
  ASSERT_TRUE(player.Enter());
  Ref<ReelStripsSprite> reel =
      MakeReel(Flag::SLIDEREEL, 3, {1, 2, 3, 4, 5, 6, 7, 8, 1, 2, 3, 4, 5, 6, 7, 8});
  // 7, 2 and 5 are no neighbours in the strip, where 7 is followed by 8 and 1, so a reel that
  // merely halted at a 7 would fail.
  const std::vector symbols{7, 2, 5};
  ASSERT_TRUE(SpinTo(player.app, *reel, symbols));
  for (int row = 0; row < 3; ++row) EXPECT_EQ(reel->GetLineValue(row), symbols[row]);
}

TEST(LegacyFinder, ATagThatAnotherReliesOnIsNamedInABox) {
  using enum FinderID::OBJECT_ID;
  LegacyPlayer player(902);
  ASSERT_TRUE(player.Enter());
  Ref<SlotMachineFinder> finder = FindInScene<SlotMachineFinder>();
  // The first binding has destroyed the flow's object; the bet button takes its tag.
  finder->FindTarget<FinderID>(button_bet)->id = state_machine;
  // With its own tag gone, button_bet can't be found, and the binding reports that name although
  // state_machine has an object again.
  EXPECT_FALSE(finder->FinderInit());
  EXPECT_TRUE(player.app.Sees("button_bet is null", 2));
}

TEST(LegacyFinder, AMissingObjectIsNamedInABoxAndEndsTheBinding) {
  LegacyPlayer player(901);
  ASSERT_TRUE(player.Enter());
  World::Current().Find("version")->DestroyNow();
  EXPECT_FALSE(FindInScene<SlotResourceFinder>()->SetFinder());
  EXPECT_TRUE(player.app.Sees("version is null", 2));
}

TEST(LegacyFinder, ADesignThatCantBeBoundLeadsOut) {
  for (int fault = 0; fault < FaultyLoader::kFaults; ++fault) {
    SCOPED_TRACE(fault);
    LegacyPlayer player(902);
    player.app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
    zqDebug::ActiveLog() = false;
    Hub().object->AddComponent<FaultyLoader>()->fault = fault;
    ASSERT_TRUE(player.app.Sees("could not be loaded. (L1)"));
    player.app.Press("OK");
    EXPECT_TRUE(player.app.Until([] { return !SlotGameProcess::Instance().IsLoaded; }));
  }
}

TEST(LegacyFinder, FreeGamesRunToTheirEndWhereTheDesignLacksAPartOfTheirFeature) {
  struct Case {
    int machine;
    std::string round, holder, part;
    bool showsWholeWin;  // without the board, its score awards reach only the balance
  };
  for (const Case& each :
       {Case{30, "spins", "FreeActive", "AwardSpin", false},
        Case{33, "free", "PearlBonusGameManager", "PearlBonusFrameEffect", true},
        Case{33, "free", "PearlBonusGameManager", "Sound/PearlBonus_IntroBGM", true},
        Case{33, "free", "WaterBonusSphere", "CollsionCheck", true}}) {
    SCOPED_TRACE(each.part);
    LegacyPlayer player(each.machine);
    player.answers = {"Collect", "RightArrow", "green ball_symbol"};
    // Holder and part may not exist yet, or be gone already, when this is called during loading.
    // Destroying the part at this stage lets the first binding miss it.
    player.whileLoading = [&] {
      if (Ref<SceneObject> holder = World::Current().Find(each.holder))
        if (Ref<SceneObject> part = holder->Find(each.part)) part->DestroyNow();
    };
    ASSERT_TRUE(player.Enter());
    ASSERT_TRUE(player.app.Sees(each.part + " is null", 2));
    player.app.Press("OK");
    player.app.Run(1);
    // The bet is taken off in advance, so the later difference is the win alone: with 100 held, a
    // bet of 10 and a win of 30, the balance ends at 120, and 120 - 90 = 30.
    const int64_t before = player.Balance() - Hub().money->BetMoney();
    ASSERT_TRUE(player.Begin(each.round) && player.PlayToEnd());
    if (each.showsWholeWin) {
      EXPECT_EQ(Hub().money->WinPoint, player.Balance() - before);
    }
  }
}

TEST(LegacyFinder, TheWatchdogReportsOnlyADesignThatIsNotBound) {
  LegacyPlayer player(901);
  ASSERT_TRUE(player.Enter());
  // Starts the check and watches for its box for up to 11 seconds; for a bound loader the whole
  // time passes.
  auto complains = [&](Ref<SlotResourceLoader> loader) {
    Forget(loader->CheckFinderError());
    return player.app.Until([&] { return player.app.Shows("Finder is Error"); }, 11);
  };
  Ref<SlotResourceLoader> bound = FindInScene<SlotResourceLoader>();
  // The bound loader comes first: a box raised for the other one would be found here too.
  EXPECT_FALSE(complains(bound));
  Ref<SlotResourceLoader> idle = bound->object->AddComponent<SlotResourceLoader>();
  idle->SetEnabled(false);
  EXPECT_TRUE(complains(idle));
}

}  // namespace
}  // namespace client::legacy
