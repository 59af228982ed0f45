// The players' turns: their buttons, and what each action looks like.
#include "tables/base/show_hide_script.h"
#include "tables/blackjack/cards/blackjack_card_deck.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/controls/small_controls.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/emoticon_panel.h"

namespace client {

using namespace blackjack;

// --- buttons ------------------------------------------------------------------------------------

bool BlackjackGameSceneRoot::IsMyTurn() const {
  // Nobody may hold the turn, for instance after a notice for an unknown seat, so the empty case
  // counts as not mine.
  return CurTurnPlayer && CurTurnPlayer->IsMyPlayer();
}

// Whether one of the player's first hands is neither bust nor a blackjack.
bool BlackjackGameSceneRoot::HasHandToPlay(const bj::BlackJackCardInfoList& cards) const {
  return std::ranges::any_of(cards.cardInfoList, [this](const bj::BlackJackCardInfo& hands) {
    return Data.IsMine(hands.seatNum) && HandOf(hands).jokbo == TBJ_NumCard;
  });
}

void BlackjackGameSceneRoot::SetHandButton(const bj::BlackJackCardInfoList& cards,
                                           const bj::TurnButtonInfoList& buttons) {
  if (!IsMyTurn()) return;
  for (const auto& button : handBettingRoot->Offer(buttons)) button->SetCheckBtnEnable(false);
  // The buttons are prepared in either case, but the panel opens only if there is a hand left to
  // play.
  if (HasHandToPlay(cards)) handBettingRoot->Show(true, true);
}

void BlackjackGameSceneRoot::SetHandButton() {
  // The offers to reserve an action come with the deal, so without that message there is nothing
  // to show.
  if (!CardDeal_Ntf) return;
  const auto& offers = CardDeal_Ntf->reserveTurnButtonList;
  // Reserving works for a player with exactly one seat. With several, the panel can still open,
  // but with its buttons disabled.
  if (MySeats().size() != 1) {
    handBettingRoot->DisableAll();
  } else if (auto offer =
                 std::ranges::find(offers, MySeat()->SeatNum, &bj::ReserveTurnButtonInfo::seatNum);
             offer != offers.end()) {
    for (const auto& button : handBettingRoot->Offer(offer->turnButtonList)) {
      button->SetCheckBtnEnable(false);
      // The first entry in the list gets no check marks, while the seats after it can choose in
      // advance.
      if (offer == offers.begin()) button->SetCheckBtnActive(false);  // no time to reserve
    }
  }
  if (HasHandToPlay(CardDeal_Ntf->playerCards)) handBettingRoot->Show(true, false);
}

void BlackjackGameSceneRoot::SetAutoOption() {
  // Also serves watchers: they get the notice and neither button. For a seated player both options
  // start switched off, so no choice carries over from an earlier seat.
  bool isSeated = MySeat() != nullptr;
  if (isSeated) {
    autoBettingAutoButton->SetOn(false);
    dealerRuleAutoButton->SetOn(false);
  } else {
    Notice_Watching->Show();
  }
  SetShown(autoBettingAutoButton, isSeated);
  SetShown(
      dealerRuleAutoButton,
      isSeated && Data.ChannelCode() >= static_cast<int>(bj::TCHANNEL_CODE::TCHANNEL_CODE_GRAND));
}

void BlackjackGameSceneRoot::OnClickApplyDealerRule() {
  PlayFx("FX_BJ_BJ_bet_botton");
  // Switching the option on during the player's own turn acts at once, if both stand and hit can
  // be pressed. Otherwise it waits for Proc_UserTurn to find it on.
  if (dealerRuleAutoButton->IsOn() && IsMyTurn() && handBettingRoot->object->IsActive() &&
      handBettingRoot->GetHandBettingButton(TBET_TYPE_STAND)->IsInteractable() &&
      handBettingRoot->GetHandBettingButton(TBET_TYPE_HIT)->IsInteractable())
    ApplyDealerRule(CurTurnPlayer, "OnClickApplyDealerRule()");
}

void BlackjackGameSceneRoot::ApplyDealerRule(Ref<BlackjackPlayer> seat, std::string_view caller) {
  // The seat may name no action, and then nothing is pressed. Otherwise the choice goes through
  // the button itself.
  if (auto action = seat->DealerRuleAction(caller))
    handBettingRoot->GetHandBettingButton(*action)->OnDealerRuleClick();
}

// --- a turn begins ------------------------------------------------------------------------------

// The clock of a seat whose result never came would hold up what its queue shows next.
void BlackjackGameSceneRoot::StopClocks() {
  for (const auto& seat : playerList) seat->StopTurnTime();
}

Routine BlackjackGameSceneRoot::Proc_UserTurn(Msg<bj::BlackJackUserTurn_Ntf> m) {
  // Tested before the state changes on the next line, so the buttons from the deal are prepared
  // only at the first turn of a round.
  if (CurGameState != TBLACKJACKT_GAME_STATE_USERTURN) SetHandButton();
  CurGameState = TBLACKJACKT_GAME_STATE_USERTURN;
  StopClocks();
  // An unknown seat leaves CurTurnPlayer empty. The step then shows no turn but still reaches
  // DoneProc.
  Ref<BlackjackPlayer> seat = GetSeatPlayer(m->seatNum);
  if (seat) seat->PlayerTurnCheck();
  CurTurnPlayer = seat;

  if (IsMyTurn()) {
    Emoticon_UI->Hide();
    for (const auto& button : handBettingRoot->Offer(m->turnButtonList))
      button->SetCheckBtnActive(false);
    handBettingRoot->Show(true, false);
    // Reserved by the offers of the deal: it may be none of this turn's.
    if (auto reserved = handBettingRoot->reserverBtn) {
      // Cleared right after the click, so a choice made for this turn is not pressed again in the
      // next one.
      reserved->OnClick();
      handBettingRoot->ClearReservation();
    }
    // A repeated notice must not draw a second card.
    if (IsMyTurn() && !ActingSeat && dealerRuleAutoButton->IsOn())
      ApplyDealerRule(seat, "Proc_UserTurn");
  } else if (seat && MySeat() && MySeat()->SeatNum < seat->ownerSeatNum()) {
    // The turn has moved past the player. A further seat is judged by its owner: with the player
    // at 2 and the turn on a further seat of the owner at 4, the test is 2 < 4.
    RefreshEmoticonPanel(TBLACKJACKT_GAME_STATE_WAIT);
  }
  procScript->DoneProc();
  co_return;
}

// --- an action ----------------------------------------------------------------------------------

Routine BlackjackGameSceneRoot::Proc_UserTurnResult(Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  Ref<BlackjackPlayer> seat = GetSeatPlayer(m->seatNum);
  // The hand that play goes on with, which may already differ from the one this action was made
  // on.
  int next = m->curCardBundle;
  if (seat && seat->CurrentTurnDeck() && seat->Deck(next)) {
    // Runs while CurTurnDeckIndex still names the played hand, because the action is drawn there.
    // If hand 0 stands and hand 1 is next, the stand is shown on 0, the hands change places, and
    // only then does the index become 1.
    co_await ShowAction(seat, m);
    if (int played = seat->CurTurnDeckIndex; played != next) {
      seat->SwapDrawingOrder(played, next);
      seat->SortDeckCenter(m->cardInfoList, next, DeckChangeTime);
      seat->SortCard(next, m->cardInfoList, DeckChangeTime);
      // Lasts as long as the two sorting movements above, so the index changes after they have
      // ended.
      co_await Seconds(DeckChangeTime);
      seat->PrevTurnDeckIndex = played;
    }
    seat->CurTurnDeckIndex = next;
    co_await Seconds(UserTurnResultTime);
  }
  // Reached for a missing seat or deck as well, so the script is not held up by a result that
  // cannot be shown.
  procScript->DoneProc();
}

Routine BlackjackGameSceneRoot::ShowAction(Ref<BlackjackPlayer> seat,
                                           Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  bj::TURNBET_BUTTONTYPE action = m->buttonType;
  // An action chosen by the dealer's rule looks the same as one pressed by hand.
  if (action == TBET_TYPE_DEALERRULE_HIT) action = TBET_TYPE_HIT;
  if (action == TBET_TYPE_DEALERRULE_STAND) action = TBET_TYPE_STAND;
  seat->ShowUserTurnResult(action);
  switch (action) {
    case TBET_TYPE_SURRENDER:
      seat->Deck(0)->ShowFinalScore();
      seat->Deck(0)->SetDimScore(true);
      seat->SurrenderMoveChip();
      seat->IsSurrender = true;
      // Holds the result until the chips have moved. The step is matched by its name as text.
      co_await WaitForSeats("Proc_SurrenderMoveChip");
      break;
    case TBET_TYPE_STAND:
      // Takes the score of the played hand, since the message may already point to the next one.
      seat->CurrentTurnDeck()->SetScore(HandOf(m->cardInfoList, seat->CurTurnDeckIndex), true);
      break;
    case TBET_TYPE_HIT: co_await ShowHit(seat, m); break;
    case TBET_TYPE_DOUBLEDOWN: co_await ShowDoubleDown(seat, m); break;
    case TBET_TYPE_SPLIT: co_await ShowSplit(seat, m); break;
    case TBET_TYPE_SPLIT_CARDDEAL:
      // An unchanged hand gets its card like a hit. If play moves on, the card is the second one
      // of the hand being left.
      co_await (seat->CurTurnDeckIndex == m->curCardBundle ? ShowHit(seat, m)
                                                           : DealSecondCard(seat, m));
      break;
    default: break;
  }
}

Routine BlackjackGameSceneRoot::ShowHit(Ref<BlackjackPlayer> seat,
                                        Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  // The card that ends a split hand comes with the move to the next hand.
  int played = seat->CurTurnDeckIndex, next = m->curCardBundle;
  // A new index alone is not enough. With hand 0 showing two cards and the message listing three,
  // the card belongs to 0. If the message also lists two, it belongs to the next hand.
  bool endsHand =
      played != next && seat->Deck(played)->CardCount() != CardsIn(HandOf(m->cardInfoList, played));
  int target = endsHand ? played : next;
  const bj::BlackJackCardList& hand = HandOf(m->cardInfoList, target);
  // The new card is the last in the list, so a hand of three cards gives position 2.
  int order = CardsIn(hand) - 1;
  Ref<BlackjackCard> card = co_await DrawCard(CardOf(hand, order), Draw::Loud);
  seat->SortDeckCenter(m->cardInfoList, next, FlyingCardTime2);
  if (!endsHand && CardsIn(hand) >= 7) seat->SortCard(next, m->cardInfoList, FlyingCardTime2);
  FlyToSeat(card, seat, target, order, hand);
  // Only the ending card is waited for here, because the change of hands follows at once.
  // Otherwise the pause in Proc_UserTurnResult covers the flight.
  if (endsHand) co_await Seconds(FlyingCardTime2);
}

Routine BlackjackGameSceneRoot::ShowDoubleDown(Ref<BlackjackPlayer> seat,
                                               Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  seat->SetChipBettingResult(TBUTTON_TYPE_MAIN_BET, m->extraBettingChip, seat->PlayerInfo(), true,
                             false);
  // The extra chips have to land before the card is drawn.
  co_await While([&] { return seat->HasFlyingChips(); });

  // A hand of 9 to 11 gets its card face down.
  int played = seat->CurTurnDeckIndex;
  const auto& before = seat->Deck(played)->deckInfo;
  auto hidesCard = [](int sum) { return sum >= 9 && sum <= 11; };
  // Judged by the sums before the new card, and either one is enough: 10 and 20 hide the card, 12
  // and 12 do not. Without deckInfo it is dealt open.
  bool noOpen = before && (hidesCard(before->minSum) || hidesCard(before->maxSum));
  const bj::BlackJackCardList& hand = HandOf(m->cardInfoList, played);
  int order = CardsIn(hand) - 1;
  Ref<BlackjackCard> card =
      co_await DrawCard(CardOf(hand, order), noOpen ? Draw::FaceDown : Draw::Silent);
  seat->SortDeckCenter(m->cardInfoList, played, FlyingCardTime2);
  FlyToSeat(card, seat, played, order, hand, noOpen, true);
  co_await Seconds(FlyingCardTime2);

  bool isLastToPlay = std::ranges::none_of(playerList, [&](const Ref<BlackjackPlayer>& other) {
    return other->SeatNum > seat->SeatNum && other->MadeBet();
  });
  // If seats 1, 3 and 4 have bet, only a face-down card at 4 is waited for, since the others are
  // followed by another player's turn.
  if (noOpen && isLastToPlay) co_await WaitForEnd(seat->handDoubleDown);
}

Routine BlackjackGameSceneRoot::ShowSplit(Ref<BlackjackPlayer> seat,
                                          Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  seat->SetChipBettingResult(TBUTTON_TYPE_MAIN_BET, m->extraBettingChip, seat->PlayerInfo(), true,
                             false);
  // The raised count is also the index of the new hand, so the first split creates hand 1.
  int played = seat->CurTurnDeckIndex, added = ++seat->SplitCount;
  if (!seat->Deck(added) || played >= added) co_return;
  seat->MoveSecondCard(played, added);
  seat->SortCard(added == 1 ? played : m->curCardBundle, m->cardInfoList, DeckChangeTime);
  // A first split waits 0.5 longer than the movement and a later one 0.7.
  co_await Seconds(DeckChangeTime + (added == 1 ? 0.5 : 0.7));
  // The played hand has given away its second card, so it is dealt a new one here.
  co_await DealSecondCard(seat, m);
}

Routine BlackjackGameSceneRoot::DealSecondCard(Ref<BlackjackPlayer> seat,
                                               Msg<bj::BlackJackUserTurnResult_Ntf> m) {
  int played = seat->CurTurnDeckIndex;
  const bj::BlackJackCardList& hand = HandOf(m->cardInfoList, played);
  // Position 1 is fixed, because after a split the hand holds a single card.
  FlyToSeat(co_await DrawCard(CardOf(hand, 1), Draw::Silent), seat, played, 1, hand);
  co_await Seconds(FlyingCardTime2 + 0.3);
}

}  // namespace client
