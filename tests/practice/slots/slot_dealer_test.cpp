/*
 * Tests machines that are described in JSON: how their rounds are dealt step by step, what they
 * cost and pay, and what a player finds when he comes back. Described adds one small machine with
 * the members a test gives, and its helpers send requests straight to the dealer. Deal asks for a
 * named round and spins its first step; later spins, choices or special requests walk through the
 * others. Amounts like 2x are multiples of the bet, and balances count in thousandths of a chip.
 */
#include "practice/slots/slot_dealer.h"

#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "practice/slots/machine_rules.h"
#include "practice/slots/named_rounds.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/machine/slot_machine_info.h"
#include "test_app.h"

namespace client::practice {
namespace {

using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;
using testing::ElementsAre;

// A player at a machine with the bets 1000 and 2000 that deals rounds only on request.
struct Described {
  TestApp app;
  Player player = NewPlayer("me");
  // Must stay below player, since members are initialized in the order of their declaration and
  // Balance reads player.
  int64_t start = Balance();
  // Kept between calls: a bet, choice, act or bought feature stays set for later requests until a
  // test changes it.
  Slot_S2_Req request;

  explicit Described(std::string_view members) {
    // The given members follow a comma, so they can't be empty. With roundEvery at 0 no round
    // comes unasked.
    SlotDealer::Current().AddMachine(
        "test", R"({"id": 9, "name": "Test", "bets": [1000, 2000], "roundEvery": 0, )" +
                    std::string(members) + "}");
    request.slotid = 9;
  }
  Slot_S2_Ans Send(std::string req) {
    request.req = std::move(req);
    Slot_S2_Ans answer;
    SlotDealer::Current().Answer(player, request, answer);
    return answer;
  }
  template <class T>
  T Ask(std::string req) {
    return slots::ReadSlotAnswer<T>(Send(std::move(req)).response);
  }
  slots::EnterData Enter() { return Ask<slots::EnterData>("enter"); }
  slots::SpinData Spin() { return Ask<slots::SpinData>("spin"); }
  // Enters before it asks for the round, and a name that the machine does not know fails the test
  // here.
  slots::SpinData Deal(std::string_view round) {
    Enter();
    EXPECT_TRUE(NamedRounds::Current().Request(round));
    return Spin();
  }
  slots::BetData Bet(int64_t bet) {
    request.bet = bet;
    return Ask<slots::BetData>("bet");
  }
  slots::SpecialData Special(std::string act) {
    request.act = std::move(act);
    return Ask<slots::SpecialData>("special");
  }
  int64_t Balance() const { return player.account.coin * 1000 + player.account.coinFloat; }
};

// Unlike a real reel, a window may not run across the end of its strip here. Cells lie row by row:
// with 3 strips and 6 symbols, column 1 is made of the cells 1 and 4. No strips at all count as a
// failure, as the loop would otherwise pass without a check.
bool StripsShow(const std::vector<std::string>& strips, const std::vector<int>& syms) {
  for (size_t column = 0; column < strips.size(); ++column) {
    std::string window;
    for (size_t cell = column; cell < syms.size(); cell += strips.size())
      window += "," + std::to_string(syms[cell]);
    if (("," + strips[column] + ",").find(window + ",") == std::string::npos) return false;
  }
  return !strips.empty();
}

// As a client sees it: the reels can stop there, the wins add up, and no trigger comes by chance.
TEST(SlotDealer, PlainSpinsFitTheStripsAndTheMoney) {
  for (std::string grid : {R"("grid": [5, 3])", R"("grid": [6, 4], "lines": 0, "wilds": [1])"}) {
    SCOPED_TRACE(grid);
    Described machine(grid + R"(, "rounds": {"free": [{"syms": "9 9 9 .*21", "free": 1}]})");
    slots::EnterData enter = machine.Enter();
    // Holds for both grids: 5 columns have 3 rows and 6 have 4.
    int columns = static_cast<int>(enter.reels.size()), rows = columns - 2, wins = 0;
    slots::SpinResult result(slots::JackpotWinType::Normal);
    int64_t won = 0;
    for (int i = 0; i < 200; ++i) {
      slots::SpinData spin = machine.Spin();
      ASSERT_TRUE(StripsShow(enter.reels, spin.syms));
      ASSERT_EQ(std::ranges::count(spin.syms, 9), 0);
      result.SetData(spin, 1000, 1, columns, rows, false);
      ASSERT_EQ(result.WinCoinsTotal, spin.earn);
      won += spin.earn;
      wins += spin.earn > 0;
    }
    // Each of the 200 spins stakes 1000, which makes 200,000.
    EXPECT_EQ(machine.Balance(), machine.start - 200'000 + won);
    // Loose bounds that only rule out a machine that hardly ever wins or nearly always does.
    EXPECT_THAT(wins, testing::AllOf(testing::Gt(20), testing::Lt(190)));
  }
}

TEST(SlotDealer, StatedAnswersAreInBetsAndOnTheStrips) {
  Described machine(R"("wilds": [12], "jackpots": [100, 10], "rounds": {"all": [{
      "syms": ".*5 / 2 12 2 11 . / .*5", "payLines": true, "extras": ["2.5x 3L", "7*2 #0.3"],
      "pays": [{"pay": "jp1+1x", "jp": 1}]}]})");
  machine.Bet(2000);
  slots::SpinData spin = machine.Deal("all");
  // At a bet of 2000, 2.5x is 5000 and 3L is 300; 7*2 repeats the 7, and #0.3 arrives as 9, the
  // sum of bits 0 and 3.
  EXPECT_THAT(*spin.extras, ElementsAre(5000, 300, 7, 7, 9));
  EXPECT_TRUE(StripsShow(machine.Enter().reels, spin.syms));
  // The positions are a bit for each cell: 0b111 << 5 marks cells 5 to 7, the 2 12 2 that starts
  // the middle row, where the wild 12 completes three of a kind.
  EXPECT_EQ(std::tuple(spin.pays.front().line, spin.pays.front().pos, spin.pays.front().pay),
            std::tuple(1, 0b111 << 5, 4000));
  // The second jackpot is 10 times the bet plus the 10 it has grown by, and 1x adds another 2000.
  EXPECT_EQ(spin.pays.back().pay, 20'010 + 2000);
  EXPECT_THAT(spin.progs, ElementsAre(200'010, 20'000));  // the one that was won starts anew
}

TEST(SlotDealer, CountsFreeSpinsLinkRespinsAndRespins) {
  Described machine(R"("rounds": {"all": [
      {"free": 2}, {"link": 2}, {"link": 2}, {"respin": 1}, {"times": 2}, {"free": 1}]})");
  std::vector<std::string> counters;
  for (slots::SpinData spin = machine.Deal("all"); counters.size() < 9; spin = machine.Spin())
    counters.push_back(Format("{0}{1}/{2} link {3}+{4} respin {5}{6}", spin.free_start ? "!" : "",
                              spin.free_remained, spin.free_total, spin.link_respin_cnt,
                              spin.link_respin, spin.respin, spin.respin_start ? "!" : ""));
  // The first link step uses up one free spin, and the others leave that count alone. A second
  // link of 2 sets the respins left back to 2 and does not add to them; a respin does not count as
  // a link respin. The last step plays one free spin and grants one, so 1 stays left while the
  // total rises to 3.
  EXPECT_THAT(
      counters,
      ElementsAre("!2/2 link 0+0 respin 0", "1/2 link 0+2 respin 0", "1/2 link 1+2 respin 0",
                  "1/2 link 2+1 respin 1!", "1/2 link 2+1 respin 0", "1/2 link 3+0 respin 0",
                  "1/3 link 0+0 respin 0", "0/3 link 0+0 respin 0", "0/0 link 0+0 respin 0"));
}

TEST(SlotDealer, ALinkGameIsCreditedBeforeTheFreeSpinsThatCameWithIt) {
  // The second pass enters again in the middle of the link game, which must lead to the same end.
  for (bool comesBack : {false, true}) {
    Described machine(R"("rounds": {"both": [
        {"free": 2, "link": 2}, {"syms": ".*15"}, {"syms": ".*15", "pays": [{"pay": "7x"}]}]})");
    slots::SlotMachineInfo info(5, 3, {}, {});
    info.SetData(machine.Enter());
    info.SetData(machine.Deal("both"), 1, 5, 3, false);
    info.SetData(machine.Spin(), 1, 5, 3, false);
    if (comesBack) info.SetData(machine.Enter());
    // The free spins are already won, but they wait until the link game is over.
    EXPECT_FALSE(info.IsFreespin);

    info.SetData(machine.Spin(), 1, 5, 3, false);
    EXPECT_TRUE(info.IsLinkRespinEnd && info.IsFreespinStart);
    EXPECT_FALSE(info.IsStackedTotalWin);
    EXPECT_EQ(info.TotalWinCoins, 7000);
    // Nothing is left to credit: the 7000 were paid with the end of the link game and must not
    // count again among the free spins.
    EXPECT_EQ(machine.Enter().free_coin, 0);
  }
}

TEST(SlotDealer, RespinsThatPayTogetherComeBackWithTheWinThatBeganThem) {
  Described machine(R"("rounds": {"both": [
      {"free": 1, "respin": 2, "syms": ".*15", "pays": [{"pay": "1x"}]},
      {"respin": 2, "syms": ".*15", "pays": [{"pay": "2x"}]},
      {"syms": ".*15", "pays": [{"pay": "4x"}]}]})");
  machine.Deal("both");
  EXPECT_EQ(machine.Enter().free_coin, 1000);
  machine.Spin();
  // The 1x that began the respins and the 2x of the first one are held together: 1000 + 2000.
  EXPECT_EQ(machine.Enter().free_coin, 3000);
  machine.Spin();
  EXPECT_EQ(machine.Enter().free_coin, 0);  // credited before the free spins begin
}

TEST(SlotDealer, ReelSetsChangeWithTheFeatureAndComeBackWithThePlayer) {
  Described machine(R"("reelSets": {"four": {"grid": [3, 2], "grids": 4, "symbols": "21 22 23"}},
      "freeSpin": {"reelSet": "four"}, "rounds": {"free": [{"free": 2}, {"resume": {"extras": "4"},
        "multi_result": [{"syms": "30*6", "pays": [{"pay": "3x"}]}, {"syms": ".*6"}]}]})");
  // The spin that wins the free spins is still dealt on the machine's usual reels, so it sends no
  // new ones.
  EXPECT_TRUE(machine.Deal("free").reels.empty());
  slots::SpinData first = machine.Spin();
  // The round states two results for this spin, which replace the four grids of the reel set.
  ASSERT_EQ(first.multi_result->size(), 2);
  // The set has only the symbols 21 to 23, so its strips must be changed to hold the stated 30s.
  EXPECT_TRUE(StripsShow(first.multi_result->at(0).reels, std::vector(6, 30)));

  slots::EnterData enter = machine.Enter();
  EXPECT_EQ(std::tuple(enter.free_remained, enter.free_coin, enter.bet), std::tuple(1, 3000, 1000));
  EXPECT_THAT(*enter.extras, ElementsAre(4));
  EXPECT_TRUE(StripsShow(enter.multi_result->at(0).reels, enter.multi_result->at(0).syms));
  // The bet can't be changed while free spins are left, as they are paid by the bet that won them.
  EXPECT_EQ(machine.Bet(2000).bet, 1000);

  // The round says nothing about this spin, so it is dealt on all four grids of the set.
  EXPECT_EQ(machine.Spin().multi_result->size(), 4);
  slots::SpinData after = machine.Spin();
  EXPECT_FALSE(after.multi_result);
  // The free spins are over, and the five usual strips are sent again to replace the set's.
  EXPECT_EQ(after.reels.size(), 5);
}

TEST(SlotDealer, RoundsBranchByWhatThePlayerAsks) {
  Described machine(R"("rounds": {"offer": [{"syms": ".*15"}, {"special": {
      "take": {"earn": "5x", "extras": "5x"},
      "try": {"then": [{"choice": [{"free_total": 3}, {"free_total": 1}]}]}}}]})");
  machine.Deal("offer");
  EXPECT_THAT(machine.Special("take").extras, ElementsAre(5000));
  // The stake of 1000 is taken and 5x pays 5000, which leaves 4000 more than at the start.
  EXPECT_EQ(machine.Balance(), machine.start + 4000);

  machine.Deal("offer");
  // A refused spin does not end the round: the special request after it is still answered.
  EXPECT_NE(machine.Send("spin").errorCode, 0);
  EXPECT_TRUE(machine.app.TookError("awaits a choice or special request"));
  machine.Special("try");
  // Choices count from 0, so 1 takes the second branch with its single free spin.
  machine.request.choice = 1;
  EXPECT_EQ(machine.Ask<slots::ChoiceData>("choice").free_total, 1);
  EXPECT_EQ(machine.Spin().free_total, 1);
  EXPECT_NE(machine.Send("special").errorCode, 0);
  EXPECT_TRUE(machine.app.TookError("not awaited"));
}

TEST(SlotDealer, LeavingEndsARoundThatDoesNotResume) {
  Described machine(
      R"("rounds": {"pick": {"resumes": false, "steps": [{"free": 2}, {"special": {"open": {}}}]}})");
  machine.Deal("pick");
  // Entering again drops the two free spins and the awaited special request, so the spin below is
  // an ordinary one.
  EXPECT_EQ(machine.Enter().free_total, 0);
  EXPECT_EQ(machine.Send("spin").errorCode, 0);
}

TEST(SlotDealer, KeepsValuesForThePlayerAndForEachBet) {
  Described machine(R"("kept": {"map": 0}, "keptPerBet": {"board": "0*2"},
      "bet": {"extras": "$map $board"},
      "rounds": {"step": [{"keep": {"map": "$map+1", "board": "1x 7"}, "extras": "$map"}]})");
  // The new value is kept before the extras are read, so the answer already shows 1 and not 0.
  EXPECT_THAT(*machine.Deal("step").extras, ElementsAre(1));
  // The map is shared by all bets, but the board was filled at a bet of 1000 and is still empty at
  // 2000.
  EXPECT_THAT(*machine.Bet(2000).extras, ElementsAre(1, 0, 0));
  EXPECT_THAT(*machine.Bet(1000).extras, ElementsAre(1, 1000, 7));
  machine.player = NewPlayer("another");
  EXPECT_THAT(*machine.Bet(1000).extras, ElementsAre(0, 0, 0));
}

TEST(SlotDealer, ABoughtFeatureCostsItsPriceAndDealsItsRound) {
  Described machine(R"("buy": {"list": [{"feature": "free", "coin": "80x"}]},
      "rounds": {"free": [{"syms": ".*15", "free": 1}]})");
  machine.request.buyFeatureValue = "free";
  EXPECT_TRUE(machine.Spin().free_start);
  // The price takes the place of the stake: 80 times 1000, not 81.
  EXPECT_EQ(machine.Balance(), machine.start - 80'000);
}

// A board of numbers: pays a bet for each number that the player has marked.
struct MarksRules : MachineRules {
  void Spin(SlotGame& game, slots::SpinData& spin) override {
    // Three marks at a bet of 1000 pay 3000; with no marks the pay is 0.
    spin.pays.push_back({.pay = game.TotalBet() * std::ssize(game.Kept("marks"))});
  }
};
MACHINE_RULES("marks of a test", MarksRules)

TEST(SlotDealer, RulesAnswerByThePlayersMarks) {
  Described machine(R"("grid": [0, 0], "rules": "marks of a test", "enter": {"extras": "$marks"})");
  // The marks travel as the extras of a special request and are kept, so the spin and the next
  // entry both find them.
  machine.request.request = R"({"extras": [4, 15, 80]})";
  machine.Special("pick");
  EXPECT_EQ(machine.Spin().earn, 3000);
  EXPECT_THAT(*machine.Enter().extras, ElementsAre(4, 15, 80));
}

TEST(SlotDealer, AMistakeInAnyBranchShowsOnEntering) {
  // The wrong step sits behind the second choice, where no play gets without that choice. Checking
  // the whole description on entering names the place of the mistake before a player could run
  // into it.
  for (auto [step, message] : std::initializer_list<std::pair<std::string, std::string>>{
           {R"({"extra": "1"})", "test:1: rounds.a[1].choice[1].then[0].extra: SpinData has no"},
           {R"({"extras": "2y"})", "\"2y\" is no number"},
           {R"({"extras": "$pot"})", "$pot is not kept"},
           {R"({"syms": "1 2 3"})", "3 symbols for 15 cells"},
           {R"({"reelSet": "free"})", "names no reel set"},
           {R"("b")", "names no round"}}) {
    Described machine(R"("rounds": {"a": [{}, {"choice": [{}, {"then": [)" + step + "]}]}]}");
    EXPECT_NE(machine.Send("enter").errorCode, 0);
    EXPECT_TRUE(machine.app.TookError(message)) << step;
  }
}

}  // namespace
}  // namespace client::practice
