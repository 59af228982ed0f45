/*
 * Lets a test play Hold'em as a person would: it sits down, waits for the turn and presses visible
 * buttons. What the player sees comes from the client's seat, and whose turn it is from the
 * operator's dealer, so both must agree before anything is pressed.
 */
#pragma once
// A player at a Hold'em table of the practice operator.
#include "engine/ui/button.h"
#include "practice/tables/holdem/holdem_table.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/table/holdem_bet_buttons.h"
#include "tables/table_app.h"

namespace client {

struct HoldemApp : TableApp {
  HoldemApp() { app.SetLocale("en"); }

  bool Sit(std::string_view situation = {}, Entry entry = {}) {
    // Asked before entering, so that the first hand can already use it.
    if (!situation.empty()) EXPECT_TRUE(tables.Ask(situation));
    entry.gameCode = GAME_CODE_HOLDEM;
    return Enter(entry);
  }
  std::shared_ptr<practice::HoldemTable> Dealer() { return Table<practice::HoldemTable>(); }

  static Ref<HoldemBetButton> Button(TBET_BUTTONTYPE type) {
    return holdem::Manager().BetBtnMng->GetBetBtn(type);
  }
  bool IsMyTurn() {
    // The order matters: without a table there is no dealer to ask. A bet that was sent but not
    // yet answered no longer counts as his turn.
    return IsAtTable() && Dealer()->IsTurnOf(Me()) && !holdem::MySeat().IsSendPacket &&
           IsShown(holdem::MySeat().AniGauge);
  }
  bool WaitsForTurn() {
    return app.Until([&] { return IsMyTurn(); }, 120);
  }
  // On his turn, presses the first of these buttons that is there.
  void Choose(std::initializer_list<TBET_BUTTONTYPE> wishes) {
    if (!IsMyTurn()) return;
    for (TBET_BUTTONTYPE type : wishes)
      if (IsShown(Button(type))) return app.Press(Button(type)->GetComponent<engine::Button>());
  }
  void CheckOrCall() {
    using enum TBET_BUTTONTYPE;
    Choose({TBET_BUTTONTYPE_CHECK, TBET_BUTTONTYPE_CALL, TBET_BUTTONTYPE_ALLIN});
  }
  bool CallsDown(int hands = 1) {
    return PlaysHands(hands, [this] { CheckOrCall(); });
  }
  // Checks and calls until the screen shows the text.
  testing::AssertionResult CallsUntil(std::string_view text) {
    // Looks before it acts, so a text already shown isn't played past. The limit is 600 * 0.2 =
    // 120 of the app's time.
    for (int looks = 0; looks < 600; ++looks) {
      if (app.Shows(text)) return testing::AssertionSuccess();
      CheckOrCall();
      app.Run(0.2);
    }
    return testing::AssertionFailure() << "no \"" << text << "\" in\n" << app.ScreenInWords();
  }
  static int64_t ShownChips() { return holdem::MySeat().PlayerInfo->chips; }
};

}  // namespace client
