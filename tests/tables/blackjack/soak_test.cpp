// Random presses and requests, players who come and go, and lost connections. SOAK=2000 plays
// that many hands, and SEED=6 others.
#include "app/data/log_datas.h"
#include "app/hub/data.h"
#include "app/screen.h"
#include "environment.h"
#include "tables/blackjack/blackjack_app.h"

namespace client {
namespace {

TEST(BlackjackSoak, RandomPlayKeepsTheBooks) {
  const int hands = EnvironmentNumber("SOAK").value_or(12);
  BlackjackApp run;
  run.tables.computers.reset();
  run.Me().account.coin = 1'000'000'000'000;  // lasts for any length
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BLACKJACK, .channel = 4}));
  std::mt19937 random(EnvironmentNumber("SEED").value_or(5));
  auto below = [&](size_t count) { return static_cast<int>(random() % count); };
  auto sendNonsense = [&] {
    bj::BlackJackUserChipBetting_Req bet;
    bet.seatNum = static_cast<int16_t>(below(7) - 1);
    bet.buttonType = static_cast<bj::TCHIP_BET_BUTTONTYPE>(below(12) - 1);
    bet.bettingChips = (below(5) - 1) * 100'000;
    SendToGame(bet);
    BlackjackHandButton::Request_BJUserTurn(static_cast<bj::TURNBET_BUTTONTYPE>(below(9)),
                                            below(7) - 1);
  };
  auto play = [&] {
    if (below(12) != 0) return;
    if (below(15) == 0) sendNonsense();
    auto buttons = run.Root().object->GetComponentsInChildren<Button>();
    std::erase_if(buttons, [](auto& button) { return !button->IsInteractable(); });
    Ref<Button> button = ItemAt(buttons, below(buttons.size()));
    // Not out of the room, and seldom out of the seat.
    const std::string& name = button->object->name;
    if (name != "Button_Move" && name != "Button_MakeRoom" && name != "Button_Quit" &&
        name != "BtnBanish" && name != "BtnScreenShot" && name != "BtnNicknameCopy" &&
        (name != "Button_Watch" || below(10) == 0))
      static_cast<void>(Press(button));
  };
  auto cards = [] { return World::Current().FindComponents<BlackjackCard>(true).size(); };
  auto chips = [] { return World::Current().FindComponents<ChipSetter>(true).size(); };

  int played = 0;
  for (int hand = 0; hand < hands; ++hand) {
    SCOPED_TRACE(hand);
    Managers::Popup().CloseAllPopup();  // a press may have opened one over the table
    if (hand % 5 == 4) {
      for (int frames = below(1500); frames > 0; --frames, run.app.Step()) play();
      ASSERT_TRUE(run.LosesNetworkAndComesBack(1 + below(3)));
    }
    ASSERT_TRUE(run.PlaysHands(1, play)) << run.app.ScreenInWords();
    run.app.Step(5);
    ASSERT_TRUE(run.BalancesAgree());
    ASSERT_TRUE(run.Root().procScript->EmptyProc()) << run.Root().procScript->CurrentProcName();
    ASSERT_TRUE(run.app.Errors().empty());
    played = Managers::Data().Log().BljPlayCnt;
  }
  EXPECT_GT(played, hands / 10);
  // The pools have grown to their fullest hand, and no further.
  EXPECT_LT(cards(), 200u);
  EXPECT_LT(chips(), 1500u);
  EXPECT_EQ(run.Root().flyingCardPool->GetActiveChildNum(), 0);
}

}  // namespace
}  // namespace client
