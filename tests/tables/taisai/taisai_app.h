#pragma once
// A player at the practice operator's Taisai table, in the channel whose lowest bet is 10,000.
#include "practice/tables/taisai/taisai_table.h"
#include "tables/table_app.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

struct TaisaiApp : TableApp {
  TaisaiApp() { app.SetLocale("en"); }

  bool Sits(Way way = Way::ROOM_REQUEST_TYPE_QUICKSTART) {
    return Enter({.gameCode = GAME_CODE_TAISAI, .way = way, .channel = 3}) && ReachesBets();
  }
  static bool TakesBets() {
    return TableRoot().CurGameState == TTAISAI_GAME_STATE_BETTING && Board().IsBettingTime();
  }
  bool ReachesBets() { return app.Until(TakesBets, 90); }
  bool Reaches(TTAISAI_GAME_STATE state) {
    return app.Until([=] { return TableRoot().CurGameState == state; }, 90);
  }
  // Presses each control, and lets the server answer.
  void Presses(std::initializer_list<std::string_view> controls) {
    for (std::string_view control : controls) {
      app.Press(control);
      app.Run(0.3);
    }
  }
  int64_t StakeAtOperator() {
    auto table = Table<practice::dice_game::TaisaiTable>();
    for (const practice::GuestPtr& guest : table->Guests())
      if (!guest->IsComputer()) return table->StakeOf(*guest);
    return 0;
  }
};

}  // namespace client::taisai
