/*
 * Plays a card game through the client's own buttons, so that a test can say what it waits for and
 * not how to get there. The lookups read the current room, its view and the practice dealer afresh
 * at each call, and nothing is kept between calls. PlayAlong makes the next move that keeps the
 * player in the hand, and the waiting helpers repeat it until their condition holds or time runs
 * out. A test has to enter a room before it calls what depends on the view or the dealer.
 */
#pragma once
// A player at a seven-card, joker or Badugi table of the practice operator.
#include "app/base/proc_script.h"
#include "app/popups/popup.h"
#include "app/texts/format.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/view_helpers.h"
#include "net/broadcaster.h"
#include "practice/tables/poker/card_room.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/views/bet_views.h"
#include "tables/poker/views/player_info_controller.h"
#include "tables/table_app.h"

namespace client {

struct PokerApp : TableApp {
  using enum BETBUTTON_INDEX;

  PokerApp() { app.SetLocale("en"); }

  // The joker game has no chip rooms.
  static Entry At(int gameCode) {
    return {.gameCode = gameCode,
            .roomType = gameCode == GAME_CODE_NEWPOKER ? RoomType::GAMEROOM_TYPE_COMMON
                                                       : RoomType::GAMEROOM_TYPE_GOLD};
  }

  static GameRoomInfo& Room() { return GameRoomInfo::Instance(); }
  template <class T = CardTableController>
  static T& View() {
    // A cast to a reference throws if the controller is of another kind, so a wrong T can't go on
    // as a null pointer.
    return dynamic_cast<T&>(*Room().pGameController);
  }
  std::shared_ptr<practice::CardRoom> Dealer() { return Table<practice::CardRoom>(); }
  // Null between hands.
  const practice::CardRoom::Hand* MyHand() {
    for (const auto& hand : Dealer()->Hands())
      if (hand.guest->player == &Me()) return &hand;
    return nullptr;
  }
  // The client's own figure in the currency of the room. OperatorsBalance chooses by the same
  // test, so the two can be compared directly.
  int64_t Balance() {
    return Room().IsGoldTypeGame() ? MyInfo::Instance().Coin() : MyInfo::Instance().Money();
  }
  int64_t OperatorsBalance() {
    return Room().IsGoldTypeGame() ? Me().account.coin : Me().account.money;
  }

  // The visible cards of a seat, by the server's numbers.
  static std::vector<int> CardsAt(int seat) {
    std::vector<int> cards;
    // Children of the grid without a card controller are skipped, so the size of the result is the
    // number of cards and not of places.
    for (const auto& held : ChildrenOf(View().GetPlayerInfo(seat)->Grid_HandCard->object))
      if (auto card = held->GetComponentInChildren<CardController>())
        cards.push_back(card->FinalCardNum);
    return cards;
  }
  // None if the row has no open button of that kind for now, or for reserving.
  static Ref<Button> BetButton(BETBUTTON_INDEX kind, bool toReserve = false) {
    for (const auto& button : View().Box_BetButton->GetComponentsInChildren<BetButtonController>())
      if (button->BetCode == kind && button->Enable && button->ReserveMode == toReserve)
        return button->GetComponent<Button>();
    return {};
  }
  // The turn is read from the fold button: it must be enabled and out of reserve mode, so a fold
  // that can only be reserved doesn't count.
  static bool IsMyBet() { return static_cast<bool>(BetButton(BETBUTTON_DIE)); }

  // Does what the hand needs of the player, and stays in it.
  void PlayAlong() {
    CardTableController& view = View();
    if (view.Button_GameStart->IsActive() && Dealer()->Hands().empty())
      view.Button_GameStart->Click();
    if (auto cards = view.object->GetComponentsInChildren<CardButtonController>();
        cards.size() == 4) {
      // This runs again and again while the choice is open, so the first card is selected only if
      // it isn't marked yet.
      if (!IsShown(cards[0]->Image_Selected)) cards[0]->OnButtonSelect();
      cards[1]->OnButtonSelect();
    }
    // The order prefers the cheapest way to stay in. The return after a click keeps it to one bet
    // a call.
    for (BETBUTTON_INDEX kind : {BETBUTTON_CHECK, BETBUTTON_CALL, BETBUTTON_ALLIN})
      if (Ref<Button> button = BetButton(kind)) return button->Click();
    auto* badugi = dynamic_cast<BadugiGameController*>(&view);
    if (badugi && IsShown(badugi->CardChangeBoard))
      badugi->FinishCardSelect(IsShown(badugi->Button_CardChange_Enable));
  }
  template <class F>
  bool PlaysUntil(F condition, double seconds = 200) {
    // The condition is tested before each move, so nothing more is pressed once it holds. The
    // comma makes the whole false after a move, which keeps Until waiting.
    return app.Until([&] { return condition() || (PlayAlong(), false); }, seconds);
  }
  bool PlaysToResult() {
    return PlaysUntil([&] { return IsShown(View().ResultObj); });
  }
  bool FinishesHand() {
    return PlaysHands(1, [&] { PlayAlong(); });
  }
};

}  // namespace client
