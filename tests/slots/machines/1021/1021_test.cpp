#include "slots/machines/1021/slot_machine_1021.h"

#include "engine/text/text.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/host/slot_game_player.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"

namespace slots::s1021 {
namespace {

MACHINE_CASE(1021)

TEST(Machine1021, EveryFourthGoldenBuffaloConvertsOneMoreKind) {
  MachinePlayer player({.id = 1021});
  ASSERT_TRUE(player.Enter());
  auto reachResultOf = [&](int freeSpin) {
    return player.PlayUntil([&] {
      return player.Machine()->GetCurrentFreeSpinIndex() == freeSpin &&
             player.Machine()->CurrentState == "ResultEndState";
    });
  };
  auto middleRow = [&] {
    std::vector<std::string> ids = VisibleSymbolIds(*player.Machine()->reelGroup);
    return text::Join({ids.begin() + 5, ids.begin() + 9}, " ");
  };

  player.Begin("free");
  ASSERT_TRUE(reachResultOf(1));
  EXPECT_TRUE(player.app.Shows("Golden buffaloes: 3 of 4, panels: 0 of 4"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Symbol 10 turns into buffaloes"); }));
  ASSERT_TRUE(reachResultOf(2));
  EXPECT_FALSE(player.app.Shows("turns into"));
  EXPECT_EQ(middleRow(), "11 11 11 9");

  ASSERT_TRUE(player.Leave() && player.Enter());
  player.app.Run(0.2);
  EXPECT_TRUE(player.app.Shows("Golden buffaloes: 1 of 4, panels: 1 of 4"));
  ASSERT_TRUE(reachResultOf(3));
  EXPECT_EQ(middleRow(), "11 11 11 11");
}

TEST(Machine1021, FreeSpinsCanBeBought) {
  MachinePlayer player({.id = 1021});
  ASSERT_TRUE(player.Enter());
  auto offer = player.Machine()->object->GetComponentInChildren<BuyFeatureUI>();
  auto bet = [&](int index) {
    int64_t totalBet = player.Machine()->Info->GetTotalBet(index);
    player.Machine()->DispatchTotalBetRequest(totalBet);
    EXPECT_TRUE(
        player.app.Until([&] { return player.Machine()->GetCurrentTotalBet() == totalBet; }, 5));
    player.app.Run(0.5);
  };
  bet(0);
  EXPECT_TRUE(offer->betUpButton->IsActive() && !offer->purchaseButton->IsActive());
  bet(1);
  player.Machine()->DispatchTotalBetRequest(player.Machine()->Info->GetTotalBet(2));
  player.app.Press(offer->purchaseButton);  // at a price that is about to change
  player.app.Run(1);
  EXPECT_FALSE(World::Current().FindComponent<BuyFeaturePopup>());
  bet(1);
  int64_t price = player.Machine()->Info->BuyFeaturePrice;
  int64_t before = player.Machine()->Info->coins;
  const std::string inChips =
      Format("({0} chips)", client::SlotGamePlayer::OnPopupPrice(price / 1000));
  EXPECT_TRUE(player.app.Shows(inChips));
  player.app.Press(offer->purchaseButton);
  player.app.Run(1);
  EXPECT_TRUE(player.app.Shows(inChips));
  player.app.Press(World::Current().FindComponent<BuyFeaturePopup>()->purchaseButton);
  ASSERT_TRUE(player.PlayUntil([&] { return player.Machine()->Info->IsFreespin; }));
  EXPECT_EQ(player.Machine()->Info->coins, before - price);
  ASSERT_TRUE(player.PlayUntil([&] {
    return !player.Machine()->Info->IsFreespin && player.Machine()->CurrentState == "IdleState";
  }));
  player.app.Run(0.5);
  EXPECT_TRUE(offer->purchaseButton->IsActive());
  EXPECT_TRUE(player.Finish());  // and the balance is the operator's
}

TEST(Machine1021, TheScattersComeBackAfterTheFreeSpins) {
  MachinePlayer player({.id = 1021});
  ASSERT_TRUE(player.Enter() && player.Play("stampede"));
  Ref<ReelGroup> reels = player.Machine()->reelGroup;
  for (int cell : {0, 7, 14}) EXPECT_EQ(SymbolAtCell(*reels, cell)->id, "13");
  EXPECT_NEAR(reels->object->LocalPosition().Length(), 0, 0.01);
  EXPECT_FALSE(player.app.Shows("Golden buffaloes"));
  EXPECT_TRUE(player.Machine<SlotMachine1021>()->regularBGM->IsInPlay());
}

}  // namespace
}  // namespace slots::s1021
