#pragma once
// A player at a Baccarat table of the practice operator.
#include "tables/baccarat/root_views.h"
#include "tables/table_app.h"

namespace client {

struct BaccaratApp : TableApp {
  BaccaratApp() { app.SetLocale("en"); }

  static BaccarratGameSceneRoot& Root() { return *baccarat::TableRoot(); }
  static bool Offers(int button) {
    return baccarat::TableRoot() && Root().Bet_Button.at(button)->IsActive();
  }

  bool Sits(bool isClassic = false, Way way = Way::ROOM_REQUEST_TYPE_QUICKSTART) {
    return Enter({.gameCode = GAME_CODE_BACCARAT, .way = way, .isClassic = isClassic});
  }
  bool ReachesBetting() {
    return app.Until([] { return Offers(baccarat::kPass); }, 60);
  }
  // Presses it, and waits for what follows: an answer, chips in flight, a sliding panel.
  void Press(std::string_view control) {
    app.Press(control);
    app.Run(1);
  }
  void ChooseInMenu(std::string_view entry) {
    Press("Menu");
    Press(entry);
  }
  int64_t Chips() { return Me().account.coin; }
  int64_t MinBet() { return Table()->setup.channel.stake; }
};

}  // namespace client
