/*
 * Spins several machines through the dealer and feeds the answers to the client's own
 * SlotMachineInfo, so that both must agree on wins, free spins and features. Requests go straight
 * to SlotDealer without a network. A client enters first, then sets a bet, then spins, and answers
 * an offered choice before it spins again.
 */
#include "practice/slot_dealer.h"

#include "engine/text/json.h"
#include "engine/text/text.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/machine/slot_machine_info.h"
#include "test_app.h"

namespace client::practice {
namespace {

using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;

struct Dealer {
  TestApp app;
  Player player = NewPlayer("me");
  int slotID;

  explicit Dealer(int slotID) : slotID(slotID) {}
  template <class T>
  T Ask(std::string req, int64_t bet = 0, int choice = 0, Slot_S2_Ans* whole = nullptr) {
    Slot_S2_Req request;
    request.req = std::move(req);
    request.slotid = slotID;
    request.bet = bet;
    request.choice = choice;
    Slot_S2_Ans answer;
    SlotDealer::Current().Answer(player, request, answer);
    EXPECT_EQ(answer.errorCode, 0);
    if (whole) *whole = answer;
    return slots::ReadSlotAnswer<T>(answer.response);
  }
  // In thousandths of a chip, the unit of bets and wins: 5 chips and a coinFloat of 250 make 5250.
  int64_t Balance() const { return player.account.coin * 1000 + player.account.coinFloat; }
};

// As a client sees it: the reels can stop there, the wins add up, features come and end.
TEST(SlotDealer, DealsWhatAMachineCanShow) {
  for (int slotID : {1001, 1012, 1020, 1067}) {
    SCOPED_TRACE(slotID);
    Dealer dealer(slotID);
    auto enter = dealer.Ask<slots::EnterData>("enter");
    int64_t bet = dealer.Ask<slots::BetData>("bet", enter.bets[1]).bet;
    EXPECT_EQ(bet, enter.bets[1]);
    slots::SlotMachineInfo info(5, 3, slots::SlotOrientationType::Landscape,
                                slots::JackpotWinType::Normal);
    info.SetData(enter);
    info.SetData(slots::BetData{.bet = bet});

    int64_t paid = 0, won = 0;
    int freeGames = 0, linkGames = 0, multiplied = 0;
    for (int i = 0; i < 1500; ++i) {
      // Read before the new spin goes into info, as the state left by the last spin decides
      // whether this one is free.
      int64_t stake = info.IsFreespin ? 0 : bet;
      // Filled up before each spin, so that 1500 spins can't fail for want of chips.
      dealer.player.account.coin = 1'000'000;
      int64_t before = dealer.Balance();
      auto spin = dealer.Ask<slots::SpinData>("spin");
      ASSERT_EQ(dealer.Balance(), before - stake + spin.earn);
      // The symbols lie row by row, so column 2 is made of the cells 2, 7 and 12.
      for (int column = 0; column < 5; ++column) {
        std::string window;
        for (int row = 0; row < 3; ++row)
          window += "," + std::to_string(spin.syms[static_cast<size_t>(column + 5 * row)]);
        std::string strip = "," + enter.reels[static_cast<size_t>(column)];
        // The strip is doubled because a reel may stop across its end: 3,4,5 also shows 5,3,4. The
        // commas keep a 1 from matching within 11.
        ASSERT_NE((strip + strip + ",").find(window + ","), std::string::npos);
      }
      info.SetData(spin, 1, 5, 3, false);
      ASSERT_EQ(info.SpinResult.WinCoinsTotal, spin.earn);
      ASSERT_FALSE(info.IsFreespin && info.FreespinCurrentCount > info.FreespinTotalCount);
      if (spin.free_choice > 0) {
        auto choice = dealer.Ask<slots::ChoiceData>("choice", 0, 1);
        EXPECT_EQ(choice.free_total, 8);
        info.Update(choice);
      }
      paid += stake;
      won += spin.earn;
      freeGames += info.IsFreespinStart;
      linkGames += info.SpinResult.WinCoinsFeature > 0;
      multiplied += spin.allwins_mul > 1;
    }
    EXPECT_GT(freeGames, 2);
    // Link wins must come often on machine 1020 and stay rare on the others; the next line asks
    // the same of multiplied wins on 1001.
    EXPECT_EQ(linkGames > 10, slotID == 1020);
    EXPECT_EQ(multiplied > 10, slotID == 1001);
    double returned = static_cast<double>(won) / static_cast<double>(paid);
    // Wide bounds, as the deals are random and a few large wins move the ratio.
    EXPECT_GT(returned, 0.4);
    EXPECT_LT(returned, 2);
  }
}

TEST(SlotDealer, KeepsAGameThatIsLeft) {
  Dealer dealer(1067);
  dealer.Ask<slots::EnterData>("enter");
  SlotDealer::Current().Queue(
      "spin",
      R"({"earn":5000,"syms":[9,1,1,1,1],"free_start":true,"free_remained":8,"free_total":8})");
  dealer.Ask<slots::SpinData>("spin");
  int64_t before = dealer.Balance();
  auto spin = dealer.Ask<slots::SpinData>("spin");  // free, and dealt again
  EXPECT_EQ(dealer.Balance(), before + spin.earn);
  auto enter = dealer.Ask<slots::EnterData>("enter");
  EXPECT_EQ(enter.free_remained, spin.free_remained);
  EXPECT_EQ(enter.syms, spin.syms);
  // Counts only what the free spin won; the 5000 of the spin that began the feature are not in it.
  EXPECT_EQ(enter.free_coin, spin.earn);
}

}  // namespace
}  // namespace client::practice
