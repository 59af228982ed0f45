/*
 * Checks a machine with a lion that fills its reel by nudging, coins with amounts, a pot and
 * wheels that award jackpots or free games. The first tests give spin data directly to the info
 * class through Reader and look at what it derives, without any reels. The fixture tests then play
 * named rounds and stop at a phase or at words on the screen, to compare symbols and sums with the
 * server's before the round goes on.
 */
#include "engine/ui/renderer.h"
#include "slots/machines/1063/slot_machine_1063.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1063 {
namespace {

MACHINE_CASE(1063, .asksInAuto = {{"FreespinStartState", "he starts the wheel"},
                                  {"PostFeatureState", "he starts the wheel"}})

using Machine1063Test = EnteredMachineTest<SlotMachine1063, 1063>;

// Extras that are not named stay 0. The list has 43 entries and the indexes are not checked.
SpinData SpinWith(std::vector<int> syms, std::map<size_t, int64_t> extras) {
  SpinData spin{.extras = std::vector<int64_t>(43), .syms = std::move(syms)};
  for (auto [index, value] : extras) (*spin.extras)[index] = value;
  return spin;
}

// Fixes five columns and a bet of 100, so that a test chooses only the number of rows. The bet has
// to be set before spin data is read.
struct Reader : SlotMachineInfo1063 {
  explicit Reader(int rows)
      : SlotMachineInfo1063(5, rows, SlotOrientationType::Landscape, JackpotWinType::Feature) {
    SetTotalBets({100});
  }
  void Read(const SpinData& spin) { SetData(spin, 1, ReelColumn, ReelRow, false); }
};

TEST(Machine1063, TheLionNudgesTowardsItsMissingRows) {
  TestApp app;
  // The size of the nudge is the number of missing rows, and its sign tells on which side they
  // are: with the last row missing it is -1, with the first two missing it is 2. In the column of
  // six, the pair at the end counts and not the single lion at the start; it lacks one row, so the
  // nudge is 1.
  for (auto [column, nudge] : std::vector<std::pair<std::vector<int>, int>>{
           {{21, 21, 21}, 0}, {{21, 21, 1}, -1}, {{1, 1, 21}, 2}, {{21, 1, 1, 1, 21, 21}, 1}}) {
    Reader info(static_cast<int>(column.size()));
    std::vector<int> syms;
    // Cells are listed row by row, so each id of the column is followed by four fillers.
    for (int id : column) syms.insert(syms.end(), {id, 2, 2, 2, 2});
    info.Read(SpinWith(syms, {{4, 1}}));
    EXPECT_EQ(info.FuLionFeatureNudgeCount, nudge);
  }
}

TEST(Machine1063, CoinsOfTheLastFreeSpinLieInItsActiveRows) {
  TestApp app;
  Reader info(6);
  // Entry 40 sets four active rows, so the list has four entries although the grid has six rows.
  // Entries 10 and 25 are three rows of five apart and belong to the same column. The list starts
  // with the lowest row, so 38 comes first and 31 last.
  SpinData spin = SpinWith(std::vector(30, 11), {{4, 1}, {40, 4}, {10, 31}, {25, 38}});
  spin.free_total = 5;
  info.Read(spin);
  EXPECT_EQ(info.DpSymbolList[1], (std::vector<int64_t>{38, 0, 0, 31}));
  EXPECT_TRUE(info.PotDataQueue.empty());
}

TEST(Machine1063, OneWildCarriesTheRiseOfThePot) {
  TestApp app;
  Reader info(3);
  // Three wilds land while the pot rises to 3. If each of them carried the rise, it would be
  // counted three times. The next spin reports 0 again, which is a reset.
  info.Read(SpinWith({1, 11, 11, 1, 11, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3}, {{0, 3}}));
  EXPECT_EQ(info.PotDataQueue.size(), 3u);
  EXPECT_EQ(std::ranges::count(info.PotDataQueue, 3, &PotData::upgradeLevel), 1);
  info.Read(SpinWith(std::vector(15, 1), {}));
  EXPECT_TRUE(info.IsPotReset);
}

// The operator adds the coins up by itself, so the two sums check each other.
TEST_F(Machine1063Test, TheLionFillsItsReelAndCollectsWhatTheServerPays) {
  using Phase = SlotMachine1063::FuLionFeatureState;
  for (PlayStyle style : {PlayStyle::ByHand, PlayStyle::Skipping})
    for (std::string round : {"nudgeDown", "nudgeUp", "mystery", "allCoins", "moreLions"}) {
      SCOPED_TRACE(round);
      player.Begin(round, style);
      ASSERT_TRUE(player.PlayUntil([&] { return machine->fuLionFeatureState == Phase::Result; }));
      for (int row = 0; row < 3; ++row)
        EXPECT_EQ(machine->MainMachine()->reelGroup()->GetReel(0)->GetMainSymbol(row)->id, "21");
      int64_t collected = 0;
      Object listener;
      // Wins can also be reported in other phases, so only those of the result phase are added up.
      machine->OnWinCoins.Add(&listener, [&](int64_t coins, auto...) {
        if (machine->fuLionFeatureState == Phase::Result) collected += coins;
      });
      ASSERT_TRUE(player.PlayUntil([&] { return machine->fuLionFeatureState != Phase::Result; }));
      EXPECT_EQ(collected, player.Game().LastSpin().pays.back().pay);
      ASSERT_TRUE(player.Finish());
    }
}

TEST_F(Machine1063Test, WheelsStopOnTheServersSegmentAndFreeGamesGiveTheReelsBack) {
  auto comes = [&](std::string words) {
    return player.PlayUntil([&] { return player.app.Shows(words); });
  };
  player.Begin("jackpot");  // the last segment, whose neighbour is the first
  ASSERT_TRUE(comes("Jackpot won: Minor") && comes("Minor jackpot") && player.Finish());

  player.Begin("moreWilds");
  ASSERT_TRUE(comes("Free spins won: 8"));
  // Noted while the normal reels are still as the triggering spin left them. The same symbols must
  // be back when the free games are over.
  std::vector<std::string> before = VisibleSymbolIds(*machine->normalReelGroup);
  ASSERT_TRUE(comes("More wilds: here they come"));
  // The extra wilds can only be checked once the larger reels stand still.
  ASSERT_TRUE(player.PlayUntil([&] { return !machine->expandedReelGroup->IsBusy(); }));
  for (auto [column, row] : machine->Info->MoreWildSymbolPositions)
    EXPECT_EQ(machine->expandedReelGroup->GetReel(column)->GetMainSymbol(row, true)->id, "11");
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(VisibleSymbolIds(*machine->normalReelGroup), before);

  player.Begin("moreLions");
  ASSERT_TRUE(comes("Free spins won: 5"));
  before = VisibleSymbolIds(*machine->normalReelGroup);
  ASSERT_TRUE(comes("The lowest 6 rows are in play"));
  auto effect =
      machine->expandReelEffect->object->GetComponentInChildren<ReelEffectElement1063>(true);
  effect->OnShowEffect(effect->object, 0, 3);
  EXPECT_NEAR(effect->spriteRenderers[0]->size->x, 2 * 1.5 + 0.1 + 0.2, 0.001);
  EXPECT_NEAR(effect->spriteRenderers[0]->size->y, 6 + 0.2, 0.001);
  ASSERT_TRUE(player.Finish());
  EXPECT_EQ(VisibleSymbolIds(*machine->normalReelGroup), before) << "after a second free game";
  // A plain spin afterwards must not bring back the words about the rows of the free game.
  ASSERT_TRUE(player.Play("lose"));
  EXPECT_FALSE(player.app.Shows("rows are in play"));
}

TEST_F(Machine1063Test, PlainSymbolsAreDimmedFromTheLionsArrivalToTheNextSpin) {
  // The order of the rounds matters: the first leaves the symbols at half brightness, and the next
  // spin has to restore them. In the last round the lions come again, but the symbols end up
  // bright.
  for (auto [round, brightness] : {std::pair{"lion", 0.5f}, {"lose", 1.f}, {"moreLions", 1.f}}) {
    ASSERT_TRUE(player.Play(round));
    auto plain = machine->normalReelGroup->object->GetComponentInChildren<DimmedSymbol1063>();
    ASSERT_TRUE(plain);
    EXPECT_EQ(plain->object->GetComponentInChildren<SpriteRenderer>()->color.r, brightness)
        << round;
  }
}

TEST(Machine1063, OddExtrasStopNothing) {
  SlotRig<SlotMachine1063> rig(1063);
  rig.Enter();
  // The lists are empty, too short and with a negative value, or cut off directly after entry 4,
  // which is set in the lion tests above. The last one has values at the coin places that no
  // normal spin would send.
  for (std::string_view extras : {"", "-3,7", "0,0,0,0,1", "0,0,0,0,2,0,0,0,0,99,-1,31"})
    PlayWithExtras(rig, "1,11,1,1,1,2,2,2,2,2,3,3,3,3,3", extras);
}

}  // namespace
}  // namespace slots::s1063
