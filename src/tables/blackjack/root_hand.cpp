// The steps of a hand but for the players' turns: deal, even money, insurance, dealer and result.
#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/device/platform_log.h"
#include "app/screen.h"
#include "tables/base/card_shoe.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/decision_popups.h"
#include "tables/blackjack/views/emoticon_panel.h"
#include "tables/blackjack/views/notice_boards.h"

namespace client {

using namespace blackjack;
using enum bj::TBLACKJACKT_ANIEND_STATE;

// --- flying cards -------------------------------------------------------------------------------

Ref<BlackjackCard> BlackjackGameSceneRoot::AllocFlyingCard(int cardIndex, bool isCounted) {
  auto card = flyingCardPool->AllocPooledObject()->GetComponent<BlackjackCard>();
  // Pooled cards come back as their last flight left them, and ClearTable rescales them, so scale
  // and place are set anew.
  card->object->SetLocalScale({1, 1, 1});
  card->object->SetPosition(flyingCardPool->object->Position());
  card->SetCard(cardIndex);
  // Only a card drawn from the shoe lowers the count. The copies that ClearTable flies to the tray
  // pass false, as they were counted when they were dealt.
  if (isCounted) SetCardCntInfo(--CurCards, MaxCards);
  return card;
}

void BlackjackGameSceneRoot::DeallocFlyingCard(Ref<BlackjackCard> card) {
  card->ReturnTo(*flyingCardPool);
}

void BlackjackGameSceneRoot::SetCardCntInfo(int cur, int max) {
  Eft_dealingchu->SetShou(cur, max);
  Text_Remain_CardNum->text = Format("<color=#c661e3>{0}</color>/{1}", cur, max);
}

std::function<void()> BlackjackGameSceneRoot::TweenAddCardOnComplete(
    Ref<BlackjackCard> card, Ref<BlackjackPlayer> seat, int cardIndex, int order, int deckIndex,
    bj::BlackJackCardList hand, bool noOpen, bool isDoubleDown) {
  // Runs when the flight ends, long after the caller's locals may be gone, so everything is
  // captured by value and the hand is moved in.
  return [=, root = Ref(this), hand = std::move(hand)] {
    root->DeallocFlyingCard(card);
    Ref<BlackjackCardDeck> deck = seat->Deck(deckIndex);
    seat->AddCard(cardIndex, order, deckIndex, noOpen)
        ->object->SetPosition(seat->GetCardMovePosition(order, deckIndex));
    // An open card updates the score at once. With noOpen the score stays untouched and the hand
    // is just kept in deckInfo.
    if (!noOpen) return deck->SetScore(hand, isDoubleDown || seat->HasSplitAces());
    deck->deckInfo = hand;
    // Either sum will do: 8 or 18 wishes good luck through the 18, while 16 and 21 lie outside the
    // range.
    auto isGood = [](int sum) { return sum >= 17 && sum <= 20; };
    if (isGood(hand.minSum) || isGood(hand.maxSum)) deck->ShowGoodLuck();
  };
}

std::function<void()> BlackjackGameSceneRoot::TweenAddCardOnComplete(Ref<BlackjackCard> card,
                                                                     Ref<BlackjackDealer> to,
                                                                     int cardIndex, int order) {
  // Unlike the seats' version this sets no score; Proc_DealerTurn does that itself after each card
  // has landed.
  return [=, root = Ref(this)] {
    root->DeallocFlyingCard(card);
    to->AddCard(cardIndex, order)->object->SetPosition(to->GetCardMovePosition(order));
  };
}

std::function<void()> BlackjackGameSceneRoot::TweenClearCardOnComplete(Ref<BlackjackCard> card) {
  return [card, root = Ref(this)] {
    // The pile grows when the card arrives, not when it leaves the table.
    root->endCardDec->AddCard();
    root->DeallocFlyingCard(card);
  };
}

// Awaited before each draw, and once more at the end of the dealer's turn. When the count differs
// from the mark it ends at once without a pause.
Routine BlackjackGameSceneRoot::CheckCutCard() {
  // Tests for equality, so draws below the mark don't bring the cut card out again.
  if (CurCards != Eft_dealingchu->yCardIndex) co_return;
  Eft_dealingchu->OffYCard();
  ShowAll(Eft_Bj_yellowfly);
  co_await WaitForEnd(Eft_Bj_yellowfly);
  // This sign goes up before the flying card is hidden, which leaves no gap between the two, and
  // it stays until the next shuffle.
  ShowAll(Eft_Bj_yellowfly_check);
  HideAll(Eft_Bj_yellowfly);
}

// Takes a card out of the shoe; the caller sends it on.
Task<Ref<BlackjackCard>> BlackjackGameSceneRoot::DrawCard(int cardIndex, Draw how) {
  // The cut card has to come out first, because AllocFlyingCard lowers the count it is compared
  // with.
  co_await CheckCutCard();
  Ref<BlackjackCard> card = AllocFlyingCard(cardIndex, true);
  // A negative index stands for a card whose face isn't known, so it leaves the shoe the same way
  // as one that is drawn face down.
  card->PlayAnimation(cardIndex < 0 || how == Draw::FaceDown ? "Eft_bj_Card002" : "Eft_bj_Card001");
  Tween::LocalMove(card->object, card->object->LocalPosition() + Vec3{-30, -50, 0}, FlyingCardTime1)
      .SetId(kFlightId);
  if (how == Draw::Loud) PlayFx("FX_BJ_card_dro");
  // As long as the move above, so the caller's second move starts from where this one ends.
  co_await Seconds(FlyingCardTime1);
  co_return card;
}

void BlackjackGameSceneRoot::FlyToSeat(Ref<BlackjackCard> card, Ref<BlackjackPlayer> seat,
                                       int deckIndex, int order, const bj::BlackJackCardList& hand,
                                       bool noOpen, bool isDoubleDown) {
  // Returns at once. The card is added to the seat by the callback when it lands, so a caller that
  // needs it there must wait FlyingCardTime2.
  Tween::Move(card->object, seat->GetFlyCardPosition(order, deckIndex), FlyingCardTime2)
      .SetId(kFlightId)
      .OnComplete(TweenAddCardOnComplete(card, seat, CardOf(hand, order), order, deckIndex, hand,
                                         noOpen, isDoubleDown));
}

void BlackjackGameSceneRoot::FlyToDealer(Ref<BlackjackCard> card, int order,
                                         const bj::BlackJackCardList& hand) {
  Tween::Move(card->object, dealer->GetFlyCardPosition(order), FlyingCardTime2)
      .SetId(kFlightId)
      .OnComplete(TweenAddCardOnComplete(card, dealer, CardOf(hand, order), order));
}

// --- what several steps do ----------------------------------------------------------------------

Routine BlackjackGameSceneRoot::WaitForSeats(std::string procName) {
  // The name is taken by value and lives as long as this routine, which the lambdas that refer to
  // it need. If no seat has such a step, the wait is over at once.
  co_await While([&] {
    return std::ranges::any_of(playerList, [&](auto& seat) { return seat->HasStep(procName); });
  });
}

void BlackjackGameSceneRoot::RefreshEmoticonPanel(bj::TBLACKJACKT_GAME_STATE state) {
  if (MySeat()) Emoticon_UI->SetEmoticon(state);
}

// Tells the server that the table has finished showing a phase. The deal, the dealer's turn and
// the result each send it just before DoneProc.
void BlackjackGameSceneRoot::Request_BJAnimationEnd(bj::TBLACKJACKT_ANIEND_STATE aniEndState) {
  bj::BlackJackAnimationEnd_Req request;
  request.aniEndState = aniEndState;
  SendToGame(request);
}

void BlackjackGameSceneRoot::ShakeTable() {
  PlayFromStart(dealerBurstShakeAni, "Eft_Bj_Dealer_bust_new_back");
}

// --- the deal -----------------------------------------------------------------------------------

Routine BlackjackGameSceneRoot::Proc_StartCardDeal(Msg<bj::BlackJackCardDeal_Ntf> m) {
  CurGameState = TBLACKJACKT_GAME_STATE_CARDDEAL;
  Emoticon_UI->Hide();
  // Kept beyond this step, which otherwise works with its own parameter.
  CardDeal_Ntf = m;
  // Without the doubles and splits that follow: the server does not repeat those.
  if (auto seat = MySeat()) Data.bljTotalSameBetMoney = seat->TotalBetMoneyForSameBet();
  for (int number : m->maxBetSeatList)
    if (auto seat = GetSeatPlayer(number)) seat->ShowMaxBetEffect(true);
  for (int number : m->allinBetSeatList)
    if (auto seat = GetSeatPlayer(number)) seat->ShowAllInBetEffect(true);
  // The pause is for the effects started above; without any the deal goes straight on.
  if (!m->maxBetSeatList.empty() || !m->allinBetSeatList.empty()) co_await Seconds(1);
  PrepareDeal(*m);

  // Two full rounds, each over the seats in the server's order and then the dealer. With seats A
  // and B that is A, B, dealer, A, B, dealer.
  for (int order : {0, 1}) {
    for (const bj::BlackJackCardInfo& hands : m->playerCards.cardInfoList) {
      Ref<BlackjackPlayer> seat = GetSeatPlayer(hands.seatNum);
      if (!seat) continue;
      const bj::BlackJackCardList& hand = HandOf(hands);
      // Waits for the card to leave the shoe but not for it to land, so the next one can be drawn
      // while this one is still flying.
      FlyToSeat(co_await DrawCard(CardOf(hand, order), Draw::Loud), seat, 0, order, hand);
      co_await Seconds(StartCardDealTime);
    }
    const bj::BlackJackCardList& hand = HandOf(m->dealerCards);
    FlyToDealer(co_await DrawCard(CardOf(hand, order), Draw::Loud), order, hand);
    co_await Seconds(StartCardDealTime);
  }

  // Each seat runs its side bets as a step of its own, so they show side by side; the wait below
  // is needed only if there are results at all.
  for (const auto& seat : playerList)
    if (seat->IsSeat) seat->ShowSideBettingResult(m);
  if (!m->sideBetResultList.empty()) co_await WaitForSeats("Proc_SideBettingResult");
  Request_BJAnimationEnd(TBLACKJACKT_ANIEND_STATE_CARDDEAL);
  procScript->DoneProc();
}

void BlackjackGameSceneRoot::PrepareDeal(const bj::BlackJackCardDeal_Ntf& deal) {
  // Passes false to show every saving of the player, as he may have several seats in this deal.
  ShowMyGoldSaving(deal.goldSavingUserData, false);
  for (const auto& seat : playerList) {
    if (seat->IsMyPlayer() && seat->MadeBet()) HideAll(pass_noti);
    seat->HideBettingAids();
    HideAll(seat->BetCompleteMark);
  }
  // A choice can be reserved only by who plays exactly one seat; with two or more the check marks
  // are switched off.
  bool canReserve = MySeats().size() == 1;
  for (const auto& button : handBettingRoot->handButtons) button->SetCheckBtnActive(canReserve);
}

// --- even money, insurance and the peek ---------------------------------------------------------

void BlackjackGameSceneRoot::Request_BjEvenMoneyDecide(int result, int seat) {
  bj::EvenMoneyDecide_Req request;
  request.seatNum = static_cast<int16_t>(seat);
  request.evenMoneyResult = static_cast<int16_t>(result);
  SendToGame(request);
}

void BlackjackGameSceneRoot::Request_BjInsuranceDecide(int result, int seat) {
  bj::InsuranceDecide_Req request;
  request.seatNum = static_cast<int16_t>(seat);
  request.InsuranceResult = static_cast<int16_t>(result);
  SendToGame(request);
}

// Asks only those of the player's seats that the server names. The step then stays open until no
// decision popup is shown on any seat.
Routine BlackjackGameSceneRoot::Proc_EvenMoney(Msg<bj::EvenMoney_Ntf> m) {
  CurGameState = TBLACKJACKT_GAME_STATE_EVENMONEY;
  for (const auto& seat : MySeats()) {
    if (std::ranges::count(m->vecSeat, seat->SeatNum) == 0) continue;
    // Reads the old mark and sets it in one go, so only the first notice gets past this line.
    if (std::exchange(seat->WasOfferedEvenMoney, true)) continue;  // a repeated notice
    // With the automatic rule on, 0 is answered for the player at once and no popup appears.
    if (dealerRuleAutoButton->IsOn())
      Request_BjEvenMoneyDecide(0, seat->SeatNum);
    else
      seat->PopupEvenMoney->Show();
  }
  co_await WaitForDecisions("Eft_Bj_Popuptimer_evenmoney");
  procScript->DoneProc();
}

// Works like Proc_EvenMoney, but each offer carries its own error code, which decides between an
// alert, an automatic answer and the question.
Routine BlackjackGameSceneRoot::Proc_Insurance(Msg<bj::Insurance_Ntf> m) {
  CurGameState = TBLACKJACKT_GAME_STATE_INSURANCE;
  for (const auto& seat : MySeats()) {
    auto offer =
        std::ranges::find(m->vecInsuranceUserInfo, seat->SeatNum, &bj::InsuranceUserInfo::seatNum);
    if (offer == m->vecInsuranceUserInfo.end()) continue;
    if (std::exchange(seat->WasOfferedInsurance, true)) continue;  // a repeated notice
    // Who can't pay isn't asked: the alert only informs, and 0 is sent right away. Any other code
    // than this one and 0 shows and sends nothing.
    if (offer->errorCode == kNotEnoughGold) {
      seat->PopupInsuranceAlert->Show();
      Request_BjInsuranceDecide(0, seat->SeatNum);
    } else if (offer->errorCode == 0 && dealerRuleAutoButton->IsOn()) {
      Request_BjInsuranceDecide(0, seat->SeatNum);
    } else if (offer->errorCode == 0) {
      seat->PopupInsurance->Show();
    }
  }
  co_await WaitForDecisions("Eft_Bj_Popuptimer_insurance");
  procScript->DoneProc();
}

// Serves both steps, so it looks at all three popups. It hides none of them itself, and one that
// stays open holds up the hand. With none shown it goes on at once.
Routine BlackjackGameSceneRoot::WaitForDecisions(std::string timerState) {
  if (!dealerRuleAutoButton->IsOn()) PlayFromStart(InsuranceEvenMoneyTimer, timerState);
  co_await While([this] {
    return std::ranges::any_of(playerList, [](const Ref<BlackjackPlayer>& seat) {
      return IsShown(seat->PopupEvenMoney) || IsShown(seat->PopupInsurance) ||
             IsShown(seat->PopupInsuranceAlert);
    });
  });
}

Routine BlackjackGameSceneRoot::Proc_DealerCardFake(Msg<bj::DealerCardFake_Ntf> m) {
  Ref<BlackjackCardDeck> deck = dealer->cardDeck;
  const bj::BlackJackCardList& hand = HandOf(m->dealerCards);
  // The deal reports its end while its last card is still in the air.
  if (deck->CardCount() < 2) co_await Seconds(FlyingCardTime2);
  // Index 1 is the dealer's second card. It moves for the peek whatever the outcome is, and its
  // end is awaited before that outcome shows.
  if (Ref<BlackjackCard> hole = deck->GetCard(1)) {
    hole->PlayAnimation("Eft_bj_Card005");
    co_await WaitForEnd(hole->animator);
  }
  // There are three outcomes: a blackjack of either kind is revealed, an ace without one shows the
  // sign for no blackjack, and any other first card goes on without a word.
  if (hand.jokbo == TBJ_BlackJack || hand.jokbo == TBJ_EyeJack) {
    co_await RevealDealerBlackjack(hand);
  } else if (IsAce(CardOf(hand, 0))) {
    deck->ShowDealerNoBJ(true);
    // Gives the sign that was just shown one frame to start its animation before the end of it is
    // awaited.
    co_await NextFrame();
    co_await WaitForEnd(deck->dealerNoBJAni);
  }
  deck->ShowDealerNoBJ(false);

  if (!m->vecInsuranceDecideSeat.empty()) {
    co_await Seconds(0.5);
    // The lists run in parallel: entry i of each belongs to the seat at i. If vecChips is shorter,
    // the later seats keep their balance but still show their result.
    for (int i = 0; i < std::ssize(m->vecInsuranceDecideSeat); ++i) {
      Ref<BlackjackPlayer> seat = GetSeatPlayer(ItemAt(m->vecInsuranceDecideSeat, i));
      if (!seat) continue;
      if (i < std::ssize(m->vecChips)) seat->SetBalance(ItemAt(m->vecChips, i));
      seat->ShowInsuranceResult(ItemAt(m->vecInsuranceChip, i));
    }
    co_await WaitForSeats("Proc_InsuranceResult");
  }
  procScript->DoneProc();
}

// Takes the hand by value, so it stays valid through the waits below.
Routine BlackjackGameSceneRoot::RevealDealerBlackjack(bj::BlackJackCardList hand) {
  CurGameState = TBLACKJACKT_GAME_STATE_DEALERTURN;
  RefreshEmoticonPanel(TBLACKJACKT_GAME_STATE_WAIT);
  // The dealer has decided the hand, so no button may be pressed any longer.
  handBettingRoot->DisableAll();
  co_await dealer->OpenSecondCard(hand);
  co_await NextFrame();
  // Decks that still show two possible scores are reduced to the final one, now that no more cards
  // will be taken.
  for (const auto& seat : playerList)
    for (const auto& deck : seat->deckList)
      if (IsShown(deck->secondScore)) deck->ShowFinalScore();
  Ref<BlackjackCardDeck> deck = dealer->cardDeck;
  // The caller comes here with one of two hands only, so whatever isn't TBJ_BlackJack is
  // TBJ_EyeJack.
  co_await WaitForEnd(hand.jokbo == TBJ_BlackJack ? deck->dealerBJAni : deck->dealerOneEyeBJAni);
}

// --- the dealer's turn --------------------------------------------------------------------------

Routine BlackjackGameSceneRoot::Proc_DealerTurn(Msg<bj::BlackJackDealerTurn_Ntf> m) {
  const bj::BlackJackCardList& hand = HandOf(m->dealerCards);
  Emoticon_UI->Hide();
  handBettingRoot->Show(false, false);
  // No seat has the number -1, so none counts as having the turn while the dealer draws.
  CurTurnSeatNum = -1;
  CurGameState = TBLACKJACKT_GAME_STATE_DEALERTURN;
  // Each seat is awaited before the next one starts, so the seats open one after another, and all
  // of them before the dealer.
  for (const auto& seat : playerList) co_await seat->OpenDeckCard();
  co_await Seconds(1);
  RefreshEmoticonPanel(TBLACKJACKT_GAME_STATE_WAIT);
  co_await dealer->OpenSecondCard(hand);
  co_await Seconds(1.5);

  // The first two cards lie there from the deal. A hand of four draws orders 2 and 3; a hand of
  // two skips the loop.
  for (int order = 2; order < CardsIn(hand); ++order) {
    // Drawn silently, because the sound is played below when the card flies on to the dealer.
    Ref<BlackjackCard> card = co_await DrawCard(CardOf(hand, order), Draw::Silent);
    // Makes room for the card on its way: at order 2 the row is centred for three cards while two
    // are lying.
    dealer->SortDeckCenter(order + 1, FlyingCardTime2);
    FlyToDealer(card, order, hand);
    dealer->SortCard(FlyingCardTime2);
    PlayFx("FX_BJ_card_dro");
    // Lets the flight finish, so the card is on the table before its points are shown.
    co_await Seconds(FlyingCardTime2);
    // The message holds the whole hand, so the number of cards limits the score to those already
    // turned up and doesn't give away the end.
    dealer->SetScore(hand, order + 1);
    co_await Seconds(1.5);
  }
  Emoticon_UI->Hide();
  // The last draw may have brought the count down to the mark, and no further draw in this hand
  // would notice it.
  co_await CheckCutCard();
  Request_BJAnimationEnd(TBLACKJACKT_ANIEND_STATE_DEALERTURN);
  procScript->DoneProc();
}

// --- the result ---------------------------------------------------------------------------------

Routine BlackjackGameSceneRoot::Proc_GameResult(Msg<bj::BlackJackGameResult_Ntf> m) {
  CurGameState = TBLACKJACKT_GAME_STATE_RESULT;
  StopClocks();
  // The bank takes the player's savings here, ahead of the outcomes; the effects at the seats come
  // later in ShowAllWin.
  for (const Kavrin::GoldSavingUserData& saving : m->goldSavingUserData)
    if (IsMySaving(saving)) Mediator::TakeGoldBank(saving);
  RefreshEmoticonPanel(TBLACKJACKT_GAME_STATE_CLEAN);
  // Awaited one by one, so the losses are shown first, then the pushes, and the wins as the
  // climax.
  for (int sign : {-1, 0, 1}) co_await ShowOutcomes(m, sign);

  // The gains are started for all the seats together and awaited together. Only then do the seats
  // show their totals.
  for (const auto& seat : playerList)
    if (seat->IsSeat) seat->ShowGainChip(m);
  co_await WaitForSeats("Proc_ShowGainChip");
  for (const auto& seat : playerList) {
    if (seat->IsSeat) seat->ShowGameResult(m);
    // Set for every seat, the empty ones too, so a mark from an earlier hand is taken away.
    SetShown(seat->LargestGetMoneyMark, std::ranges::count(m->topGainChipList, seat->SeatNum) > 0);
  }
  ShowAllWin(*m);
  co_await WaitForSeats("Proc_GameResult");

  ClearTable();
  // ClearTable only starts the flights to the tray, so this pause comes before the server is told
  // that the table is ready.
  co_await Seconds(GameCleanTime);
  CheckMyPlayGameLog(*m);
  Request_BJAnimationEnd(TBLACKJACKT_ANIEND_STATE_RESULT);
  procScript->DoneProc();
}

// The losses (sign -1), the pushes (0) or the wins (1).
Routine BlackjackGameSceneRoot::ShowOutcomes(Msg<bj::BlackJackGameResult_Ntf> m, int sign) {
  std::vector<bj::GameResultMainBet> outcomes;
  std::vector<int> maxWinners;
  for (const bj::GameResultUserInfo& user : m->userInfos)
    for (const bj::GameResultMainBet& bet : user.mainBetgResultList) {
      // Only the direction counts: a result of 2 is clamped to 1 and belongs to the wins, -3
      // belongs to the losses.
      if (std::clamp<int>(bet.nWinResult, -1, 1) != sign) continue;
      outcomes.push_back(bet);
      // A surrendered bet gets no big effect, even from a seat with the maximum bet.
      if (sign > 0 && !bet.bSurrender && std::ranges::count(m->maxBetSeatList, bet.seatNum) > 0)
        maxWinners.push_back(bet.seatNum);
    }
  if (!maxWinners.empty()) {
    MaxWinEffMng->PlayEffect(maxWinners);
    // The table shakes 0.75 seconds into the effect; the second wait makes up the rest of
    // MaxWinAniTime.
    co_await Seconds(0.75);
    ShakeTable();
    co_await Seconds(MaxWinAniTime - 0.75);
  }
  for (const auto& seat : playerList)
    if (seat->IsSeat) seat->ShowWinResult(outcomes);
  // A round without outcomes costs no time. Wins stay half a second longer than losses and pushes.
  if (!outcomes.empty()) co_await Seconds(ResultAniTime + (sign > 0 ? 0.5 : 0));
}

void BlackjackGameSceneRoot::ShowAllWin(const bj::BlackJackGameResult_Ntf& result) {
  SetShown(ContinueWinEffect, result.bAllWin);
  // Without a common win only the players are counted anew, and the savings and notices below are
  // skipped.
  if (!result.bAllWin) return CountPlayers();
  for (const Kavrin::GoldSavingUserData& saving : result.goldSavingUserData)
    if (auto seat = GetSeatPlayer(saving.seatNum);
        seat && Data.bljRoomInfo && (saving.savingChips > 0 || saving.savingChipsFloat > 0))
      seat->ShowAllWinGoldMileageEft(saving, result.nAllWinningCount);
  // The effect gets at least 1, while the notice below is given the count as it came.
  AllWinEffectCtrl->PlayEffect(std::max<int>(result.nAllWinningCount, 1));
  NoticeAllPlayerWin->PlayAllWin(result.nAllWinningCount);
}

void BlackjackGameSceneRoot::ClearTable() {
  CurGameState = TBLACKJACKT_GAME_STATE_CLEAN;
  PlayFx("FX_BJ_Ending");
  // Where the pile takes its cards: the regular point if it is active, the first one otherwise.
  Vec3 tray = (endCardDec->CardClearPoint->IsActive() ? endCardDec->CardClearPoint
                                                      : endCardDec->FirstClearPoint)
                  ->Position();
  // Lays a flying copy exactly over each card on the table, with the same face, scale and place.
  // The originals go with Clear, so this has to run before it.
  auto discard = [&](const BlackjackCardDeck& deck) {
    for (const Ref<BlackjackCard>& lying : deck.cardList) {
      Ref<BlackjackCard> card = AllocFlyingCard(lying->cardIndex, false);
      card->object->SetLocalScale(deck.cardScaleRoot->LocalScale());
      card->object->SetPosition(lying->object->Position());
      card->PlayAnimation("Eft_bj_Card006");
      Tween::Move(card->object, tray, FlyingCardClearTime)
          .SetId(kFlightId)
          .OnComplete(TweenClearCardOnComplete(card));
    }
  };
  for (const auto& seat : playerList) {
    for (const auto& deck : seat->deckList) discard(*deck);
    seat->Clear();
    seat->SetPlayerInfo();
  }
  discard(*dealer->cardDeck);
  dealer->Clear();
  HideAll(AllWinEffectCtrl);
}

void BlackjackGameSceneRoot::CheckMyPlayGameLog(const bj::BlackJackGameResult_Ntf& result) {
  const bj::PlayerInfo* me = Data.GetMyBljPlayerInfo();
  // Only a hand with a result for the player's own seat counts, so watching or sitting out leaves
  // the number alone. It is raised first, so the log gets the new value.
  if (me && std::ranges::count(result.userInfos, me->seatNum, &bj::GameResultUserInfo::seatNum) > 0)
    PlatformLog::SendPlayLog(++Managers::Data().Log().BljPlayCnt, "Play_Blackjack");
}

}  // namespace client
