/*
 * Feeds JSON answers of the server into a SlotMachineInfo and checks the state that comes out:
 * wins, strips, paylines, jackpots and the flags of free spins and respins. The fixture wraps a
 * payload the way the server does, parses it to the type of the answer and passes it to SetData.
 * One info lives through a whole test, so the order of the answers matters: much of what is
 * checked is how an answer changes, keeps or clears what earlier ones left. A few tests call the
 * static conversions of SlotMachineUtils directly.
 */
#include "slots/framework/machine/slot_machine_info.h"

#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Strip = std::vector<std::string>;

class SlotMachineInfoTest : public testing::Test {
 protected:
  TestApp app;
  // Five reels and three rows, as in the calls of Spin below. Cells are numbered row by row from
  // the top left, so cell 6 is on reel 1 in the middle row, while rows in a position count from
  // the bottom.
  SlotMachineInfo info{5, 3, SlotOrientationType::Landscape, JackpotWinType::Normal};

  SlotMachineInfoTest() { Enter(R"({"bets":[100,200,500]})"); }
  template <class T>
  static T Read(std::string_view data) {
    // The payload has to sit under the key data; an answer without that key is refused, as the
    // list of broken ones shows.
    return ReadSlotAnswer<T>(Format("{\"data\":{0}}", data));
  }
  void Enter(std::string_view data) { info.SetData(Read<EnterData>(data)); }
  void Bet(std::string_view data) { info.SetData(Read<BetData>(data)); }
  void Spin(std::string_view data, int machines = 1, bool includeFeature = false) {
    info.SetData(Read<SpinData>(data), machines, 5, 3, includeFeature);
  }
};

TEST_F(SlotMachineInfoTest, AnswersReadByTheirKeys) {
  // The position is 2 to the power of 62, so it is only right if the mask is read as a 64-bit
  // integer and never passes through a double or an int. Unknown keys are skipped, and missing
  // numbers take their default, here -1.
  SpinData spin = Read<SpinData>(R"({"pays":[{"line":0,"pay":5,"pos":4611686018427387904}],
                                     "unknown":[1],"extras":[]})");
  EXPECT_EQ(spin.pays[0].jp, -1);
  EXPECT_EQ(spin.pays[0].pos, int64_t{1} << 62);
  // An empty list counts as present and a missing one as absent. Later tests rely on this
  // difference.
  EXPECT_TRUE(spin.extras);
  EXPECT_FALSE(spin.multi_result);
  EXPECT_EQ(Read<EnterData>("{}").choice, -1);
  for (const char* broken :
       {"", "{", "[]", R"({"ret":0})", R"({"data":[1]})", R"({"data":{"syms":"none"}})"})
    EXPECT_ANY_THROW(ReadSlotAnswer<SpinData>(broken)) << broken;
  // Numbers that could not be calculated with are refused while reading: 13 more than the largest
  // int64_t, a product of 2e9 and 9e12, which is 1.8e22 and far beyond about 9.2e18, and the
  // smallest 32-bit int as a number of spins.
  for (std::string extreme : {R"("pays":[{"pay":13},{"pay":9223372036854775807}])",
                              R"("allwins_mul":2000000000,"pays":[{"pay":9000000000000}])",
                              R"("free_remained":-2147483648)"})
    EXPECT_ANY_THROW(ReadSlotAnswer<SpinData>(R"({"data":{)" + extreme + "}}")) << extreme;
}

TEST_F(SlotMachineInfoTest, AnExtraTooLargeToAddUpCountsAsZero) {
  // The last one is a jackpot of 10,000 bets of a billion chips.
  const char* answer = R"({"extras":[9223372036854775807,-200000000000000000,10000000000000000]})";
  // The same list goes into three separate stores, for spins, choices and specials, and each has
  // to apply the limit itself.
  Spin(answer);
  info.Update(Read<ChoiceData>(answer));
  info.Update(Read<SpecialData>(answer));
  for (int index = 0; int64_t expected : {0L, 0L, 10'000'000'000'000'000L}) {
    EXPECT_EQ(info.GetExtraValue(index), expected);
    EXPECT_EQ(info.GetChoiceExtraValue(index), expected);
    // The index moves on in this last check, so it has to stay behind the other two.
    EXPECT_EQ(info.GetSpecialExtraValue(index++), expected);
  }
}

TEST_F(SlotMachineInfoTest, AWinTakesOtherHitCellsAndOutlivesItsAnswer) {
  Spin(R"({"earn":5,"pays":[{"pay":5,"pos":1,"feature":2}]})");
  SpinResult::WinInfo* win = info.SpinResult.GetFeatureWinInfo(2);
  // Bits 6 and 11 are both on reel 1, in the middle and the bottom row, which gives rows 1 and 0.
  // The cell of the answer, bit 0 on reel 0, is replaced and not added to.
  info.SpinResult.SetHitSymbols(*win, 1 << 6 | 1 << 11, 5, 3);
  EXPECT_EQ(win->hitSymbolPositions, (std::vector<std::vector<int>>{{}, {1, 0}, {}, {}, {}}));
  EXPECT_EQ(win->paylineHitLength, 2);
  // The pointer is still held when the next answer arrives. It must go on pointing to a live
  // object, which then has no cells any more.
  Spin("{}");
  EXPECT_TRUE(info.SpinResult.AllWins().empty());
  EXPECT_TRUE(win->hitSymbolPositions.empty());
}

// --- wins

TEST_F(SlotMachineInfoTest, WinsAreGradedByTheBet) {
  // Grades begin at multiples of the bet, with the limit itself included: at a bet of 100, 499 is
  // still Normal and 500, five bets, is Mini; 2999 is Big and 3000 is Huge.
  for (auto [win, grade] : {std::pair(0, "None"),
                            {1, "Normal"},
                            {499, "Normal"},
                            {500, "Mini"},
                            {999, "Mini"},
                            {1000, "Big"},
                            {2999, "Big"},
                            {3000, "Huge"},
                            {5000, "Mega"},
                            {10000, "Epic"}})
    EXPECT_EQ(EnumName(SlotMachineUtils::GetWinGrade(win, 100)), grade) << win;
}

TEST_F(SlotMachineInfoTest, WinsAddUpByTheirKind) {
  struct Case {
    const char* pays;
    JackpotWinType jackpotWinType;
    bool includeFeature;
    int64_t hit, feature, jackpot, total;
    int jackpotGrade;
  };
  // The multiplier of 3 applies to plain wins only: (100 + 50) * 3 = 450, and the feature's 200
  // stays as it is. If features are included, the 200 joins the hit sum, still without the
  // multiplier.
  const char* lines = R"([{"pay":100,"ori":100},{"pay":50,"ori":50},{"pay":200,"feature":1}])";
  // With Normal all three pays are hits, (300 + 5000 + 100) * 3 = 16200, and the 5000 of the
  // jackpot is already part of that. ExcludeHitWin takes it out, leaving 11200. Feature moves both
  // jackpots over without the multiplier, 300 + 5000 = 5300, and only 100 * 3 remains as hits.
  const char* jackpot = R"([{"pay":300,"jp":1},{"pay":5000,"jp":2},{"pay":100}])";
  for (const Case& each : {
           Case{lines, JackpotWinType::Normal, false, 450, 200, 0, 650, -1},
           Case{lines, JackpotWinType::Normal, true, 650, 0, 0, 650, -1},
           Case{jackpot, JackpotWinType::Normal, false, 16200, 0, 5000, 16200, 2},
           Case{jackpot, JackpotWinType::Feature, false, 300, 5300, 5000, 5600, 2},
           Case{jackpot, JackpotWinType::ExcludeHitWin, false, 11200, 0, 5000, 16200, 2},
       }) {
    SCOPED_TRACE(Format("{0} {1}", each.jackpotWinType, each.pays));
    // This has to be set before the answer arrives, because the sums are made while it is taken
    // in.
    info.SpinResult.JackpotWinType = each.jackpotWinType;
    Spin(Format("{\"allwins_mul\":3,\"earn\":{0},\"pays\":{1}}", each.total, each.pays), 1,
         each.includeFeature);
    EXPECT_EQ(info.SpinResult.WinCoinsHit, each.hit);
    EXPECT_EQ(info.SpinResult.WinCoinsFeature, each.feature);
    EXPECT_EQ(info.SpinResult.WinCoinsJackpot, each.jackpot);
    EXPECT_EQ(info.SpinResult.WinCoinsTotal, each.total);
    EXPECT_EQ(info.SpinResult.JackpotGrade, each.jackpotGrade);
  }
}

TEST_F(SlotMachineInfoTest, WinsKnowTheirCells) {
  // The position 4161 is 4096 + 64 + 1, so bits 0, 6 and 12: the diagonal from the top left. Its
  // symbols are 7, 7 and 8, and its rows, counted from the bottom, are 2, 1 and 0.
  Spin(R"({"earn":60,"syms":[7,1,1,1,1, 1,7,1,1,1, 1,1,8,1,1],
           "pays":[{"line":7,"pos":4161,"pay":10},{"line":3,"pay":20,"feature":2},
                   {"line":12,"pay":30,"feature":2,"r":1}]})");
  const SpinResult& result = info.SpinResult;
  const SpinResult::WinInfo& diagonal = result.GetWinInfoFromAllMachines(0);
  EXPECT_THAT(diagonal.hitSymbolPositions,
              ElementsAre(ElementsAre(2), ElementsAre(1), ElementsAre(0), IsEmpty(), IsEmpty()));
  EXPECT_EQ(diagonal.paylineHitLength, 3);
  EXPECT_THAT(diagonal.hitSymbolIdList, ElementsAre(std::pair("7", 2), std::pair("8", 1)));
  EXPECT_EQ(result.GetWinInfoGroup(0)->lowestPaylineIndex, 2);
  EXPECT_EQ(result.GetWinInfoGroup(0)->highestPaylineIndex, 11);
  // Two wins belong to feature 2; the single getter returns the first of them, and a feature
  // without a win gives null.
  EXPECT_EQ(result.GetFeatureWinInfo(2)->winCoins, 20);
  EXPECT_EQ(result.GetFeatureWinInfoList(2).size(), 2);
  EXPECT_EQ(result.GetFeatureWinInfo(9), nullptr);
  EXPECT_EQ(result.GetWinInfo(1, 0), nullptr);

  Spin("{}");  // the next answer forgets them
  EXPECT_EQ(result.GetWinInfoCountOfAllMachines(), 0);
  EXPECT_FALSE(result.IsJackpot());
}

TEST_F(SlotMachineInfoTest, CellsAndGridsConvertBothWays) {
  for (int cell = 0; cell < 15; ++cell) {
    SymbolPosition at = SlotMachineUtils::ConvertIndexToSymbolPosition(cell, 5, 3);
    EXPECT_EQ(SlotMachineUtils::ConvertSymbolPositionToIndex(at, 5, 3), cell);
  }
  // This sets bits 0 and 3. In a grid of 2 by 2 those are the top left cell, reel 0 row 1, and the
  // bottom right one, reel 1 row 0.
  int64_t mask = SlotMachineUtils::ConvertSymbolIndexesToBinaryPos(std::vector{1, 0, 0, 1});
  EXPECT_THAT(SlotMachineUtils::ConvertBinaryPosAsSymbolPos(2, 2, mask),
              ElementsAre(SymbolPosition{0, 1}, SymbolPosition{1, 0}));
  std::vector syms{1, 2, 3, 4};
  auto columns = SlotMachineUtils::ConvertSymsToList(syms, 2, 2);
  EXPECT_THAT(columns, ElementsAre(ElementsAre("1", "3"), ElementsAre("2", "4")));
  // The two conversions use opposite orders: ConvertSymsToList gives columns from the top down,
  // ConvertListToSyms expects them from the bottom up. Without the reversal the rows would come
  // back upside down.
  for (auto& column : columns) std::ranges::reverse(column);
  EXPECT_THAT(SlotMachineUtils::ConvertListToSyms(columns), ElementsAre("1", "2", "3", "4"));
  EXPECT_EQ(SlotMachineUtils::ConvertSymbolIDFromSyms(syms, 2, 2, 1, 0), "4");
  // A grid of three rows would need six symbols. Its bottom right cell is number 5, beyond the
  // four given, and yields an empty id.
  EXPECT_EQ(SlotMachineUtils::ConvertSymbolIDFromSyms(syms, 2, 3, 1, 0), "");
}

// --- what is missing in an answer

TEST_F(SlotMachineInfoTest, MissingExtrasAreZeros) {
  Spin(R"({"extras":[1,2,3]})");
  Bet(R"({"bet":200})");  // bets of this machine have none
  EXPECT_EQ(info.GetExtraValue(2), 3);
  // A spin without extras keeps their number and sets the values to zero, while the bet above left
  // them alone.
  Spin("{}");
  EXPECT_EQ(info.GetExtrasCount(), 3);
  EXPECT_EQ(info.GetExtraValue(2), 0);
  Bet(R"({"bet":200,"extras":[4]})");
  // An empty list in a bet also keeps the one entry and makes it zero. In a spin, as below, it
  // removes the entries.
  Bet(R"({"bet":200,"extras":[]})");
  EXPECT_EQ(info.GetExtrasCount(), 1);
  EXPECT_EQ(info.GetExtraValue(0), 0);
  Spin(R"({"extras":[]})");
  EXPECT_FALSE(info.IsValidExtra(0));
}

TEST_F(SlotMachineInfoTest, MissingStripsKeepWhatWasThere) {
  // With no strips from before to fall back on, the empty entries take the only strip that is
  // given.
  Bet(R"({"bet":100,"reels":["","1,2,3",""]})");
  EXPECT_THAT(info.GetReels(), ElementsAre("1,2,3", "1,2,3", "1,2,3"));
  Bet(R"({"bet":100,"reels":["a","b","c"]})");
  // Now there are strips, so the empty entries keep a and c. The next strips of the same answer
  // are only stored and change nothing yet.
  Spin(R"({"reels":["","1,2,3",""],"next_reels":["x","",""]})");
  EXPECT_TRUE(info.IsReelChanged);
  EXPECT_THAT(info.GetReels(), ElementsAre("a", "1,2,3", "c"));

  Spin("{}");  // next strips are dropped by an answer without any
  EXPECT_FALSE(info.IsReelChanged);
  info.UpdateNextReels();
  EXPECT_FALSE(info.IsReelChanged);
  // Next strips fill their gaps from their own list and not from the current strips, so all three
  // reels become x.
  Spin(R"({"next_reels":["x","",""]})");
  info.UpdateNextReels();
  EXPECT_TRUE(info.IsReelChanged);
  EXPECT_THAT(info.GetReels(), ElementsAre("x", "x", "x"));
}

TEST_F(SlotMachineInfoTest, StripsOfSomeGridsStayWithThem) {
  Enter(R"({"bets":[100],"multi_result":[{"reels":["1"]},{"reels":["2"]},{"reels":["3"]}]})");
  // Each grid is handled on its own: the first keeps its strip, the second changes at once, and
  // the third changes when the next strips are applied. An index beyond the grids gives an empty
  // list.
  Spin(R"({"multi_result":[{},{"reels":["5"]},{"next_reels":["6"]}]})", 3);
  EXPECT_THAT(info.GetReelsAt(0), ElementsAre("1"));
  EXPECT_THAT(info.GetReelsAt(1), ElementsAre("5"));
  info.UpdateNextReels();
  EXPECT_THAT(info.GetReelsAt(1), ElementsAre("5"));
  EXPECT_THAT(info.GetReelsAt(2), ElementsAre("6"));
  EXPECT_THAT(info.GetReelsAt(3), IsEmpty());
}

TEST_F(SlotMachineInfoTest, GridsLinesAndVariableSymbols) {
  // The mask 992 has bits 5 to 9 set, the whole middle row. The variable symbols come as pairs, 7
  // to 1 and 8 to 2, and the 9 left over has no partner and is ignored.
  Enter(R"({"bets":[100],"paylines":[4161,992],"paylines2":[1],"syms":[1,2],"vs":[7,1,8,2,9]})");
  EXPECT_THAT(info.GetPaylines(),
              ElementsAre(ElementsAre(2, 1, 0, -1, -1), ElementsAre(1, 1, 1, 1, 1)));
  // The bet of 100 is shared by two lines.
  EXPECT_EQ(info.CurrentLineBet(), 50);
  info.SwitchPaylines(1);
  EXPECT_EQ(info.GetPaylinesCount(), 1);
  // There is no third set of lines, which means that all ways win. The line bet is then 0 and
  // nothing is divided by a count of zero.
  info.SwitchPaylines(2);
  EXPECT_TRUE(info.IsAllWays());
  EXPECT_EQ(info.CurrentLineBet(), 0);

  // A bet without symbols keeps the grid from before, whereas an empty list clears it.
  Bet(R"({"bet":100})");
  EXPECT_EQ(info.GetSymsListCount(), 1);
  Bet(R"({"bet":100,"syms":[]})");
  EXPECT_EQ(info.GetSymsListCount(), 0);
  EXPECT_EQ(SlotMachineInfo::GetPrettySyms(std::vector{1, 12, 3, 4}, 2), "01, 12, \n03, 04, \n");

  // Pairs are merged by their first symbol: 7 now turns into 5, the pair of 8 stays, and the count
  // is still two.
  Spin(R"({"vs":[7,5]})");
  EXPECT_EQ(info.GetVariableSymbolsCount(), 2);
  EXPECT_EQ(info.GetVariableSymol(0).current, "5");
  EXPECT_EQ(info.GetVariableSymol(5).origin, "");
}

// --- bets and jackpots

TEST_F(SlotMachineInfoTest, HigherBetsUnlockGrades) {
  Enter(R"({"bets":[100],"benefit_ranges":[3,6,9]})");
  Enter(R"({"bets":[100]})");  // keeps them
  // The grade is the number of limits reached, the limit itself included: 8 has passed 3 and 6, so
  // it is 2.
  for (auto [bet, grade] : {std::pair(2, 0), {3, 1}, {8, 2}, {9, 3}})
    EXPECT_EQ(info.GetBenefitGrade(bet), grade) << bet;
  EXPECT_EQ(info.GetBenefitMinIndex(0), 0);
  EXPECT_EQ(info.GetBenefitMinIndex(2), 6);
}

TEST_F(SlotMachineInfoTest, AJackpotShowsWhatWasWonUntilTheNextAnswer) {
  const char* jackpot = R"({"earn":900,"progs":[10,20],"avg_progs":[11,21],
                            "pays":[{"pay":900,"jp":1}]})";
  // The grade that was won shows the 900 paid instead of its pot of 20. The final list holds the
  // pots without the win.
  Spin(jackpot);
  EXPECT_THAT(info.GetSuggestJackpotCoins(), ElementsAre(10, 900));
  EXPECT_THAT(info.GetSuggestFinalJackpotCoins(), ElementsAre(10, 20));
  // With an average bet set, the averaged pots are shown, though jackpotCoins keeps the regular
  // ones.
  info.SetAverageTotalBet(150);
  Spin(jackpot);
  EXPECT_THAT(info.GetSuggestJackpotCoins(), ElementsAre(11, 900));
  EXPECT_THAT(info.jackpotCoins, ElementsAre(10, 20));
  // Grade 4 lies outside the list of one pot, so no entry is replaced. The average bet is still
  // set, but as this answer has no averaged pots the regular one is shown.
  Spin(R"({"earn":900,"progs":[10],"pays":[{"pay":900,"jp":4}]})");  // a grade without a value
  EXPECT_THAT(info.GetSuggestJackpotCoins(), ElementsAre(10));
}

// --- features

TEST_F(SlotMachineInfoTest, AFreeGameFromItsStartToItsEnd) {
  struct Step {
    const char* spin;
    const char* flags;  // what holds after it
    int extra;
    int64_t total;
    bool stacked;
  };
  // Joins the flags that are set into one text, so that a flag too many fails as surely as a
  // missing one.
  auto flags = [&] {
    std::string text;
    if (info.IsFreespinStart) text += "start ";
    if (info.IsFreespinRestart) text += "restart ";
    if (info.IsFreespin) text += "free ";
    if (info.IsFreespinEnd) text += "end ";
    if (info.IsExtraSpin) text += "extra ";
    return text;
  };
  // The win of the spin that starts the game, 50, is not stacked, and the game's own sum begins at
  // 0 after it: 7, then 12, then 13 at the end. When the total goes from 10 to 13, three spins
  // were added. A start during a running game is a restart and neither clears the sum nor counts
  // as more extra spins.
  for (const Step& step : {
           Step{R"({"free_start":true,"free_remained":10,"free_total":10,"earn":50,
                    "pays":[{"pay":50}]})",
                "start free ", 0, 50, false},
           Step{R"({"free_remained":9,"free_total":10})", "free ", 0, 0, true},
           Step{R"({"free_remained":8,"free_total":10,"earn":7,"pays":[{"pay":7}]})", "free ", 0, 7,
                true},
           Step{R"({"free_remained":10,"free_total":13,"earn":5,"pays":[{"pay":5}]})",
                "free extra ", 3, 12, true},
           Step{R"({"free_start":true,"free_remained":13,"free_total":13})", "start restart free ",
                3, 12, true},
           Step{R"({"free_remained":0,"free_total":13,"earn":1,"pays":[{"pay":1}]})", "end ", 0, 13,
                false},
           Step{R"({"earn":3,"pays":[{"pay":3}]})", "", 0, 3, false},
       }) {
    SCOPED_TRACE(step.spin);
    Spin(step.spin);
    EXPECT_EQ(flags(), step.flags);
    EXPECT_EQ(info.ExtraSpinCount, step.extra);
    EXPECT_EQ(info.TotalWinCoins, step.total);
    EXPECT_EQ(info.IsStackedTotalWin, step.stacked);
  }
}

TEST_F(SlotMachineInfoTest, RespinsThatPayTogetherAddUp) {
  // Unlike with free spins, the win of the starting spin belongs to the sum: 10 + 5 + 1 = 16. An
  // answer without respins closes the run, and the next win stands alone.
  for (auto [spin, total, stacked] :
       {std::tuple(R"({"respin_start":true,"respin":2,"earn":10,"pays":[{"pay":10}]})", 10, true),
        {R"({"respin":2,"earn":5,"pays":[{"pay":5}]})", 15, true},
        {R"({"earn":1,"pays":[{"pay":1}]})", 16, false},
        {R"({"earn":2,"pays":[{"pay":2}]})", 2, false}}) {
    Spin(spin);
    EXPECT_EQ(info.TotalWinCoins, total) << spin;
    EXPECT_EQ(info.IsStackedTotalWin, stacked) << spin;
  }
}

TEST_F(SlotMachineInfoTest, EveryWinIsPaidOnce) {
  struct Round {
    const char* name;
    std::vector<std::pair<const char*, int>> spins;  // the answer's flags, and its win
  };
  const char* withRespins =
      R"("free_start":true,"free_remained":2,"free_total":2,"respin_start":true,"respin":2,)";
  const char* oneFreeSpin = R"("free_start":true,"free_remained":1,"free_total":1,)";
  // The rounds share one info, so each has to end with an answer that is not stacked, or its sum
  // would run into the next round.
  for (const Round& round : {
           Round{"winless respins before free spins, after a win",
                 {{"", 50},
                  {withRespins, 0},
                  {R"("free_remained":2,"free_total":2,)", 0},
                  {R"("free_remained":1,"free_total":2,)", 3},
                  {R"("free_total":2,)", 4}}},
           Round{"a single winless free spin", {{oneFreeSpin, 50}, {R"("free_total":1,)", 0}}},
           Round{"respins that win at their end, after a winless free game",
                 {{oneFreeSpin, 0},
                  {R"("free_total":1,)", 0},
                  {R"("respin_start":true,"respin":2,)", 0},
                  {"", 9}}},
       }) {
    int64_t won = 0, paid = 0;
    for (auto [flags, win] : round.spins) {
      Spin("{" + Format(R"({0}"earn":{1},"pays":[{"pay":{1}}]})", flags, win));
      won += win;
      // A stacked total is still growing and will be part of a later one. Adding up only the
      // totals that are not stacked must give each win once, whichever features follow each other.
      if (!info.IsStackedTotalWin) paid += info.TotalWinCoins;
    }
    EXPECT_EQ(paid, won) << round.name;
  }
}

TEST_F(SlotMachineInfoTest, LinkRespinsStartGrowAndEnd) {
  // Extra is recognised by the remaining respins going up, here from 2 to 3 in the third answer.
  // The end needs a count above zero with none remaining; zero for both means that no respins are
  // on.
  for (auto [count, remain, flags] : {std::tuple(0, 3, "start on "),
                                      {1, 2, "on "},
                                      {2, 3, "extra on "},
                                      {5, 0, "end "},
                                      {0, 0, ""}}) {
    Spin(Format("{\"link_respin_cnt\":{0},\"link_respin\":{1}}", count, remain));
    std::string text;
    if (info.IsLinkRespinStart) text += "start ";
    if (info.IsExtraLinkRespin) text += "extra ";
    if (info.IsLinkRespin) text += "on ";
    if (info.IsLinkRespinEnd) text += "end ";
    EXPECT_EQ(text, flags) << count << " " << remain;
  }
  // Free spins won in it begin after it.
  Spin(R"({"link_respin_cnt":0,"link_respin":3})");
  Spin(R"({"link_respin_cnt":1,"link_respin":2,"free_start":true,"free_total":5,
           "free_remained":5})");
  EXPECT_FALSE(info.IsFreespinStart || info.IsFreespin);
}

}  // namespace
}  // namespace slots
