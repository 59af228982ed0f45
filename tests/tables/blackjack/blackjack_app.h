#pragma once
// A player at a Blackjack table of the practice operator.
#include "practice/tables/blackjack/blackjack_table.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/table_app.h"

namespace client {

struct BlackjackApp : TableApp {
  static constexpr int64_t kStake = 10'000;  // of the channel that a new player enters

  BlackjackApp() { app.SetLocale("en"); }

  static BlackjackGameSceneRoot& Root() { return *Managers::Context().BlackjackScene(); }
  std::shared_ptr<practice::BlackjackTable> Server() { return Table<practice::BlackjackTable>(); }
  bool Sit(Way way = Way::ROOM_REQUEST_TYPE_QUICKSTART) {
    return Enter({.gameCode = GAME_CODE_BLACKJACK, .way = way});
  }

  // Waits until a control of exactly these words can be pressed, and presses it.
  bool Presses(std::string_view words, double seconds = 60) {
    for (double end = Clock::Real() + seconds; Clock::Real() < end; app.Run(0.25))
      if (auto item = ScreenText::Reach(words); item && item->text == words && item->usable) {
        app.Press(words);
        app.Step(3);
        return true;
      }
    ADD_FAILURE() << "cannot press " << words << ":\n" << app.ScreenInWords();
    return false;
  }
  bool Acts(std::string_view action) {
    return app.Until([] { return Root().IsMyTurn(); }, 90) && Presses(action);
  }
  // The named hand comes next, and the player sits this one out.
  bool SkipsTo(std::string_view situation) {
    return Presses("Pass") && tables.Ask(situation) && PlaysHands(1);
  }

  // Whether every seat shows the balance that the operator keeps.
  testing::AssertionResult BalancesAgree() {
    const std::shared_ptr<practice::BlackjackTable> table = Server();
    if (!table) return testing::AssertionFailure() << "the player is at no table";
    for (const auto& seat : Root().playerList) {
      practice::GuestPtr guest = table->At(seat->SeatNum);
      if (!guest || !seat->IsSeat || seat->PlayerInfo().playerId != guest->Id()) continue;
      int64_t chips = table->Chips(*guest);
      if (seat->PlayerInfo().chips != chips || seat->money->text != MoneyText(chips))
        return testing::AssertionFailure() << "seat " << seat->SeatNum << " has "
                                           << seat->PlayerInfo().chips << ", not " << chips;
    }
    return testing::AssertionSuccess();
  }
};

}  // namespace client
