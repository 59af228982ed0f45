// The course of a hand.
#include "practice/tables/blackjack/blackjack_table.h"

#include "app/data/game_code.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/CasinoServerNotice_Ntf.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GoldSavingBank_Ntf.h"

namespace client::practice {

using enum bj::TBLACKJACKT_ANIEND_STATE;
using enum bj::TBLACKJACKT_GAME_STATE;
using enum bj::TURNBET_BUTTONTYPE;
using BlackjackRules::Points;

namespace {

constexpr int kNotNow = static_cast<int>(Kavrin::ErrorCode::ErrorCode_InvalidRequest);
constexpr int kTooFewForInsurance = 6051, kBettingStopped = 50301, kNobodyHasBet = 50302;
// These times are announced to the clients; the waits last kLateAnswer longer, so a turn shown as
// 10 seconds is held open for 12.
constexpr int kTurnSeconds = 10, kDecisionSeconds = 5;
constexpr double kLateAnswer = 2;  // is still taken

// Cards by their face, from 2 to 14 for the ace.
constexpr int Club(int face) { return face - 2; }
// The offsets must match Suit() in the rules, 13 cards to a suit. Heart(J) is 13 + 9 = 22.
constexpr int Heart(int face) { return 13 + Club(face); }
constexpr int Diamond(int face) { return 26 + Club(face); }
constexpr int Spade(int face) { return 39 + Club(face); }
constexpr int J = 11, Q = 12, K = 13, A = 14;

// What the seats of people, from left to right, and the dealer draw first.
struct NamedHand {
  std::string_view name;
  std::deque<int> player = {}, dealer = {};
};

const std::vector<NamedHand>& NamedHands() {
  static const std::deque<int> k17{Club(9), Heart(8)}, kBust{Club(6), Heart(10), Spade(K)};
  static const std::deque<int> k20{Spade(K), Heart(Q)};
  // Cards lie in the order they are drawn. In "split" a player who splits both times gets 8 and
  // king, then 8 and 3, which he can double with the 10 to 21, and last 8 and 9. An entry without
  // cards leaves the draw to chance.
  static const std::vector<NamedHand> hands = {
      {"win", k20, k17},
      {"push", {Spade(10), Heart(7)}, k17},
      {"bust", {Spade(10), Heart(6), Club(K)}, k17},
      {"surrender", {Spade(10), Heart(6)}, {Club(10), Heart(K)}},
      {"blackjack", {Spade(A), Heart(K)}, k17},
      {"one-eyed", {Club(A), Spade(J)}, k17},
      {"double", {Spade(6), Heart(5), Club(9)}, k17},
      {"split", {Spade(8), Heart(8), Club(8), Spade(K), Heart(3), Club(10), Diamond(9)}, k17},
      {"split-aces", {Spade(A), Heart(A), Club(K), Club(5)}, k17},
      {"charlie", {Club(2), Heart(3), Spade(2), Club(3), Heart(2), Spade(4), Club(4)}, k20},
      {"side-bets", {Club(9), Club(9)}, k17},
      {"insurance", k20, {Club(A), Heart(K)}},
      {"insurance-lost", k20, {Club(A), Heart(7)}},
      {"even-money", {Spade(A), Heart(K)}, {Club(A), Heart(7)}},
      {"dealer-one-eyed", k20, {Heart(J), Club(A)}},
      {"dealer-bust", k20, kBust},
      {"all-win", k20, kBust},
      {"gold-saving", k20, k17},
      {"gold-bank", k20, k17},
      {"over-money", k20, k17},
      {"refund", k20, k17},
      {"betting-stopped", k20, k17},
      {"shuffle"},
      {"cut-card"},
      {"no-bets"}};
  return hands;
}

std::vector<Situation> BlackjackSituations() {
  std::vector<Situation> situations;
  for (const NamedHand& hand : NamedHands()) situations.push_back({std::string(hand.name), {}});
  return situations;
}

// The notice to the others says what the answer says.
template <class Notice, class Answer>
Notice NoticeLike(const Answer& answer) {
  // Copies just the fields that both decisions share; the callers add the result and its chips.
  Notice notice;
  notice.seatNum = answer.seatNum;
  notice.ownerSeatNum = answer.ownerSeatNum;
  notice.chips = answer.chips;
  return notice;
}

}  // namespace

TABLE_GAME(BlackjackTable, GAME_CODE_BLACKJACK, BlackjackSituations())

Routine BlackjackTable::PlayHand() {
  // The whole round runs in this one coroutine. Requests that arrive while it waits change the
  // spots, action_ or isAsked, and the conditions given to Phase notice that.
  co_await Begin();
  co_await TakeBets();
  if (SeatsInPlay().empty() || Is("betting-stopped")) {
    Kavrin::CasinoServerNotice_Ntf notice;
    notice.noticeCode = SeatsInPlay().empty() ? kNobodyHasBet : kBettingStopped;
    SendToAll(notice);
  }
  // End runs even without bets, so that marked seats are given up and the clients clear the table.
  if (SeatsInPlay().empty()) co_return End();
  Deal();
  co_await AllReport(TBLACKJACKT_ANIEND_STATE_CARDDEAL);
  // The clients don't wait for these to be shown.
  if (std::ranges::any_of(spots, [](const Spot& spot) { return spot.bets[2] > 0; }))
    co_await Phase(5);

  int upCard = Points(dealer.cards[0]);
  if (upCard == 1 && rules.evenMoney) co_await OfferEvenMoney();
  if (upCard == 1 && rules.insurance) co_await OfferInsurance();
  // A blackjack needs an ace and a ten, so other up cards make the peek pointless. Even money and
  // insurance must be decided before it, because it reveals the answer.
  if (upCard == 1 || upCard == 10) co_await Peek();
  // After a dealer's blackjack nobody plays. Peek has already set the state that shows both his
  // cards.
  if (!dealer.IsBlackjack()) {
    for (int seat : SeatsInPlay()) co_await PlaySeat(seat);
    co_await PlayDealer();
  }
  SendResult();
  KeepBalances();
  co_await AllReport(TBLACKJACKT_ANIEND_STATE_RESULT);
  for (const GuestPtr& guest : Players())
    if (!guest->IsComputer()) SendAccountNotices(*guest);
  End();
}

// Must run before End, because SaveBet reads the bet that End clears.
void BlackjackTable::SendAccountNotices(const Guest& guest) {
  if (Is("over-money")) MoveExcess(guest, Chips(guest) / 2);
  if (Is("refund")) PayInsurance(guest, 10 * setup.channel.stake);
  if (!Is("gold-bank")) return;
  Kavrin::GoldSavingBank_Ntf notice;
  notice.goldSavingUserData = {SaveBet(guest.seat)};
  Send(guest, notice);
}

Routine BlackjackTable::AllReport(bj::TBLACKJACKT_ANIEND_STATE animation) {
  return Reports(animation, 25, [](const Guest&) { return true; });
}

Routine BlackjackTable::Begin() {
  // Cards left over from the last hand are dropped. The chosen lists are then copied, so drawing
  // from them leaves the shared table whole.
  playerScript_ = dealerScript_ = {};
  for (const NamedHand& hand : NamedHands())
    if (Is(hand.name)) std::tie(playerScript_, dealerScript_) = std::tie(hand.player, hand.dealer);
  // An all-win needs a winning bet on every spot, so computers are added until no more can be.
  while (Is("all-win") && AddComputer()) {
  }
  state = TBLACKJACKT_GAME_STATE_START;
  bj::BlackJackGameStart_Ntf start;
  // The shoe is shuffled between hands only, once the cut card is reached. With 78 behind the cut,
  // 80 cards left still allow another hand.
  start.isShuffle = Is("shuffle") || luck.CardsLeft() <= cutCard_;
  if (start.isShuffle) {
    luck.Shuffle(BlackjackRules::kPacks);
    cutCard_ = BlackjackRules::kCardsBehindCut;
  }
  // Puts the cut two cards ahead. Even a single seat's deal takes four, so this hand passes it and
  // the next one shuffles: of 300 cards the cut is at 298, and at most 296 remain.
  if (Is("cut-card")) cutCard_ = luck.CardsLeft() - 2;
  start.remainCardForShuffle = cutCard_;
  start.beforeRoundBettingInfo = BySeat(
      [](const Spot& spot) { return spot.lastBets[0] + spot.lastBets[1] + spot.lastBets[2]; });
  start.vecSeatWinning = Streaks();
  SendToAll(start);
  co_await Phase(start.isShuffle ? 2.5 : 0.2);
}

void BlackjackTable::End() {
  state = TBLACKJACKT_GAME_STATE_WAIT;
  dealer = {};
  SendToAll(bj::BlackJackGameClean_Ntf());
  for (int seat = 0; seat < setup.seats; ++seat) {
    Spot& spot = SpotAt(seat);
    // Comes before the reset and while the seat is still held, since it needs the guest at it.
    // OnStoodUp empties the spot, so the line below then keeps nothing of his.
    if (spot.isGivenUp) GiveUpReservedSeat(*At(seat), seat);
    // Last bets, streak and top gain carry over to the next hand; bets, cards, insurance and
    // change return to their defaults.
    spot = {.lastBets = spot.lastBets, .streak = spot.streak, .isTopGain = spot.isTopGain};
  }
}

// --- the deal -----------------------------------------------------------------------------------

int BlackjackTable::DrawFrom(std::deque<int>& script) {
  if (luck.CardsLeft() == 0) luck.Shuffle(1);  // more than lay behind the cut card
  // A scripted card is laid on the shoe and drawn like any other. Once the script is used up,
  // chance decides.
  if (!script.empty()) {
    luck.Stack({script.front()});
    script.pop_front();
  }
  return luck.Draw();
}

int BlackjackTable::DrawFor(int seat) {
  // A computer gets an empty script, so the prepared cards are left for the seats of people.
  std::deque<int> byChance;
  return DrawFrom(At(seat)->IsComputer() ? byChance : playerScript_);
}

void BlackjackTable::Deal() {
  // Covers each seat of a playing guest, so a seat he left without a bet now remembers zero. A
  // guest who sat out keeps his earlier bets.
  for (const GuestPtr& guest : Guests())
    if (guest->isPlaying)
      for (int seat : SeatsOf(*guest)) SpotAt(seat).lastBets = SpotAt(seat).bets;
  // Braces fix the order of the two draws from left to right, as a script needs. Each seat gets
  // both its cards before the next one, and the dealer comes last.
  for (int seat : SeatsInPlay())
    SpotAt(seat).hands = {{.cards = {DrawFor(seat), DrawFor(seat)}, .bet = SpotAt(seat).bets[0]}};
  dealer.cards = {DrawFrom(dealerScript_), DrawFrom(dealerScript_)};

  bj::BlackJackCardDeal_Ntf deal;
  deal.aniEndState = TBLACKJACKT_ANIEND_STATE_CARDDEAL;
  deal.dealerCards = DealerCards();
  deal.curCards = static_cast<int16_t>(luck.CardsLeft());
  deal.maxCards = BlackjackRules::kShoeCards;
  for (int seat : SeatsInPlay()) {
    Spot& spot = SpotAt(seat);
    Guest& guest = *At(seat);
    auto number = static_cast<int16_t>(seat);
    // Chips get the stake back with the gain, while change counts the gain alone. A stake of 100
    // at 25 to 1 adds 2600 chips and 2500 change; a lost one adds 0 and -100.
    auto pay = [&](auto result, auto& results) {
      result.seatNum = number;
      Chips(guest) += result.sideBetChip + result.sideBetGainChip;
      spot.change += result.sideBetGainChip;
      results.push_back(result);
    };
    if (spot.bets[0] == MaxBet()) deal.maxBetSeatList.push_back(number);
    // Tested before this seat's side bets are paid, since a prize would hide that he had bet
    // everything.
    if (Chips(guest) == 0) deal.allinBetSeatList.push_back(number);
    if (spot.bets[1] > 0)
      pay(BlackjackRules::SettlePair(spot.hands[0], spot.bets[1]), deal.sideBetResultList);
    if (spot.bets[2] > 0)
      pay(BlackjackRules::Settle21Plus3(spot.hands[0], dealer.cards[0], spot.bets[2]),
          deal.sideBet21Plus3ResultList);
    if (Is("gold-saving")) deal.goldSavingUserData.push_back(SaveBet(seat));
    deal.playerCards.cardInfoList.push_back(CardsOf(seat));
    auto& offer = deal.reserveTurnButtonList.emplace_back();
    offer.seatNum = number;
    // Asked after the side bets are paid, so a prize can already cover a double or a split.
    offer.turnButtonList = ActionsOf(seat);
  }
  // Kept for SendResult, because the chips will have changed by then.
  maxBetSeats_ = deal.maxBetSeatList;
  allInSeats_ = deal.allinBetSeatList;
  SendToAll(deal);
}

// The house puts a hundredth of the bet into the player's gold bank.
Kavrin::GoldSavingUserData BlackjackTable::SaveBet(int seat) {
  // Whole chips only: a bet of 250 saves 2, and one below 100 saves nothing.
  Kavrin::GoldSavingUserData saving = SaveGold(*At(seat), SpotAt(seat).bets[0] / 100);
  saving.seatNum = static_cast<int16_t>(seat);  // perhaps not his first
  return saving;
}

// --- even money, insurance and the peek. Computers take neither. --------------------------------

Routine BlackjackTable::OfferEvenMoney() {
  bj::EvenMoney_Ntf offer;
  offer.time = kDecisionSeconds;
  for (int seat : SeatsInPlay())
    if (Spot& spot = SpotAt(seat); spot.hands[0].IsBlackjack()) {
      offer.vecSeat.push_back(seat);
      offer.vecEvenMoney.push_back(spot.bets[0]);
      // Computers are listed in the offer but not asked, so the wait doesn't depend on them.
      spot.isAsked = !At(seat)->IsComputer();
    }
  if (offer.vecSeat.empty()) co_return;
  // The state must be set before anyone can answer, because TakeQuestion refuses an answer in
  // another phase.
  state = TBLACKJACKT_GAME_STATE_EVENMONEY;
  SendToAll(offer);
  co_await AwaitDecisions(2.5);
}

Routine BlackjackTable::OfferInsurance() {
  bj::Insurance_Ntf offer;
  offer.time = kDecisionSeconds;
  for (int seat : SeatsInPlay())
    if (Spot& spot = SpotAt(seat); !spot.hands[0].IsBlackjack()) {
      bj::InsuranceUserInfo& entry = offer.vecInsuranceUserInfo.emplace_back();
      entry.seatNum = static_cast<int16_t>(seat);
      entry.insuranceChip = spot.bets[0] / 2;
      // A seat short of chips is still listed, with the reason. DecideInsurance checks the chips
      // again when the answer comes.
      entry.errorCode = Chips(*At(seat)) < entry.insuranceChip ? kTooFewForInsurance : 0;
      spot.isAsked = !At(seat)->IsComputer();
    }
  if (offer.vecInsuranceUserInfo.empty()) co_return;
  state = TBLACKJACKT_GAME_STATE_INSURANCE;
  SendToAll(offer);
  co_await AwaitDecisions(1);
}

Routine BlackjackTable::AwaitDecisions(double secondsToShow) {
  // Ends as soon as no question is open, which is at once if only computers were offered
  // something.
  co_await Phase(kDecisionSeconds + kLateAnswer,
                 [this] { return std::ranges::none_of(spots, &Spot::isAsked); });
  // Silence counts as a refusal. With the marks cleared, a later answer finds no question to take.
  for (Spot& spot : spots) spot.isAsked = false;
  co_await Phase(secondsToShow);
}

bool BlackjackTable::TakeQuestion(const Guest& guest, int seat, bj::TBLACKJACKT_GAME_STATE phase) {
  // The exchange comes last, so an answer in the wrong phase or from another guest leaves the
  // question open. It also makes a second answer from the same seat fail.
  return state == phase && Holds(guest, seat) && std::exchange(SpotAt(seat).isAsked, false);
}

void BlackjackTable::DecideEvenMoney(Guest& guest, const bj::EvenMoneyDecide_Req& request,
                                     bj::EvenMoneyDecide_Ans& answer) {
  answer.seatNum = request.seatNum;
  answer.ownerSeatNum = static_cast<int16_t>(guest.seat);
  if (!TakeQuestion(guest, request.seatNum, TBLACKJACKT_GAME_STATE_EVENMONEY)) {
    answer.errorCode = kNotNow;
    return;
  }
  if (Hand& hand = SpotAt(request.seatNum).hands[0]; request.evenMoneyResult == 1) {
    hand.tookEvenMoney = true;
    // Stake and equal gain are paid at once: 200 chips for a bet of 100. PayOut counts the gain
    // but pays nothing more for this hand.
    Chips(guest) += 2 * hand.bet;
    answer.evenMoneyResult = 1;
    answer.evenMoneyChip = hand.bet;
  }
  answer.chips = Chips(guest);
  auto notice = NoticeLike<bj::EvenMoneyResult_Ntf>(answer);
  notice.evenMoneyResult = answer.evenMoneyResult;
  notice.evenMoneyChip = answer.evenMoneyChip;
  SendToAll(notice, &guest);
}

void BlackjackTable::DecideInsurance(Guest& guest, const bj::InsuranceDecide_Req& request,
                                     bj::InsuranceDecide_Ans& answer) {
  answer.seatNum = request.seatNum;
  answer.ownerSeatNum = static_cast<int16_t>(guest.seat);
  if (!TakeQuestion(guest, request.seatNum, TBLACKJACKT_GAME_STATE_INSURANCE)) {
    answer.errorCode = kNotNow;
    return;
  }
  Spot& spot = SpotAt(request.seatNum);
  // A guest with two seats pays for both from the same chips, so the first insurance may leave too
  // little for the second. That request is then answered as a refusal, without an error.
  if (request.InsuranceResult == 1 && Chips(guest) >= spot.bets[0] / 2) {
    answer.InsuranceResult = 1;
    answer.InsuranceChip = spot.insurance = spot.bets[0] / 2;
    Chips(guest) -= spot.insurance;
  }
  answer.chips = Chips(guest);
  auto notice = NoticeLike<bj::InsuranceDecideResult_Ntf>(answer);
  notice.InsuranceResult = answer.InsuranceResult;
  notice.InsuranceChip = answer.InsuranceChip;
  SendToAll(notice, &guest);
}

Routine BlackjackTable::Peek() {
  bool hasBlackjack = dealer.IsBlackjack();
  // Set before DealerCards is called, as the state decides whether the second card is shown.
  state = hasBlackjack ? TBLACKJACKT_GAME_STATE_DEALERTURN : TBLACKJACKT_GAME_STATE_USERTURN;
  bj::DealerCardFake_Ntf peek;
  peek.dealerCards = DealerCards();
  for (int seat : SeatsInPlay()) {
    Spot& spot = SpotAt(seat);
    if (spot.insurance == 0) continue;
    // Insurance pays 2 to 1. With 50 on a bet of 100, a blackjack returns 150 chips, a gain of 100
    // that makes up for the lost bet. Otherwise the gain is -50 and nothing comes back.
    int64_t gain = hasBlackjack ? 2 * spot.insurance : -spot.insurance;
    Chips(*At(seat)) += spot.insurance + gain;
    spot.change += gain;
    peek.vecInsuranceDecideSeat.push_back(static_cast<int16_t>(seat));
    peek.vecInsuranceChip.push_back(gain);
    peek.vecChips.push_back(Chips(*At(seat)));
    peek.vecOwnerSeat.push_back(static_cast<int16_t>(At(seat)->seat));
  }
  SendToAll(peek);
  co_await Phase(peek.vecChips.empty() ? 2.5 : 4.5);
}

// --- turns --------------------------------------------------------------------------------------

bj::TurnButtonInfoList BlackjackTable::ActionsOf(int seat) {
  using enum bj::EBlackJackTurnBtnComment;
  const Spot& spot = SpotAt(seat);
  const Hand& hand = spot.hands.at(spot.current);
  bool isFresh = hand.cards.size() == 2;
  bj::TurnButtonInfoList actions;
  auto offer = [&](bj::TURNBET_BUTTONTYPE action, bool isLegal, bool costsBet) {
    // Doubling and splitting cost one more bet of the same size. An action that is legal but too
    // dear is listed as unusable with the reason, so the client can explain it.
    bool isShort = costsBet && Chips(*At(seat)) < hand.bet;
    bj::TurnButtonInfo& info = actions.lists.emplace_back();
    info.buttonType = action;
    info.bUse = isLegal && !hand.IsOver() && !isShort;
    if (isLegal && isShort) info.comment = EBlackJackTurnBtnCommentNotEnoughMoney;
  };
  offer(TBET_TYPE_SURRENDER, isFresh && !hand.isSplit && rules.turnBtnInfo.surrender, false);
  offer(TBET_TYPE_HIT, true, false);
  offer(TBET_TYPE_STAND, true, false);
  offer(TBET_TYPE_DOUBLEDOWN, isFresh, true);
  // Three hands are the limit, which allows two splits. Points are compared and not ranks, so a
  // king and a jack may be split.
  offer(TBET_TYPE_SPLIT,
        isFresh && spot.hands.size() < 3 && Points(hand.cards[0]) == Points(hand.cards[1]), true);
  return actions;
}

// Reads the same list the clients are shown, so what is offered and what is accepted can't differ.
bool BlackjackTable::Allows(int seat, bj::TURNBET_BUTTONTYPE action) {
  return std::ranges::any_of(ActionsOf(seat).lists, [&](const bj::TurnButtonInfo& info) {
    return info.buttonType == action && info.bUse == 1;
  });
}

void BlackjackTable::Act(Guest& guest, const bj::BlackJackUserTurn_Req& request,
                         bj::BlackJackUserTurn_Ans& answer) {
  bj::TURNBET_BUTTONTYPE action = request.buttonType;
  if (action == TBET_TYPE_DEALERRULE_HIT) action = TBET_TYPE_HIT;
  if (action == TBET_TYPE_DEALERRULE_STAND) action = TBET_TYPE_STAND;
  // One action is taken for each turn: while action_ is set, a second press is refused. Setting it
  // ends the wait in PlaySeat, which then carries it out.
  if (request.seatNum != turnSeat || !Holds(guest, turnSeat) || action_ ||
      !Allows(turnSeat, action))
    answer.errorCode = kNotNow;
  else
    action_ = action;
}

// A rough form of the basic strategy.
bj::TURNBET_BUTTONTYPE BlackjackTable::ComputersAction(int seat) {
  const Hand& hand = SpotAt(seat).hands.at(SpotAt(seat).current);
  int total = hand.Total(), upCard = Points(dealer.cards[0]), first = Points(hand.cards[0]);
  bool isDealerWeak = upCard >= 2 && upCard <= 6;
  // The dealer's script for this situation makes 6 + 10 + 10 = 26, so standing is enough to win.
  if (Is("all-win")) return TBET_TYPE_STAND;
  if ((first == 1 || first == 8) && Allows(seat, TBET_TYPE_SPLIT)) return TBET_TYPE_SPLIT;
  if ((total == 11 || (total == 10 && isDealerWeak)) && Allows(seat, TBET_TYPE_DOUBLEDOWN))
    return TBET_TYPE_DOUBLEDOWN;
  if (total == 16 && upCard == 10 && Allows(seat, TBET_TYPE_SURRENDER)) return TBET_TYPE_SURRENDER;
  // Against a weak up card a hard total stands from 12, otherwise from 17. A hard 13 stands
  // against a 5 but draws against a 10; ace and five make a soft 16 and draw against both.
  return total >= (isDealerWeak && total == hand.HardTotal() ? 12 : 17) ? TBET_TYPE_STAND
                                                                        : TBET_TYPE_HIT;
}

Routine BlackjackTable::PlaySeat(int seat) {
  Spot& spot = SpotAt(seat);
  // Looks the hand up anew each time, since a split adds to the vector and can move its hands, and
  // CarryOut may go on to the next one.
  auto hand = [&]() -> Hand& { return spot.hands.at(spot.current); };
  while (!hand().IsOver()) {
    state = TBLACKJACKT_GAME_STATE_USERTURN;
    // A hand made by a split waits with one card until its turn. It gets the second without a
    // decision, and may be over with it.
    if (hand().cards.size() == 1) {
      co_await Phase(CarryOut(seat, TBET_TYPE_SPLIT_CARDDEAL));
      continue;
    }
    bj::BlackJackUserTurn_Ntf turn;
    turn.seatNum = static_cast<int16_t>(turnSeat = seat);
    turn.time = kTurnSeconds;
    turn.turnButtonList = ActionsOf(seat);
    // Kept for the snapshots, so that someone who comes in during a turn sees the seconds left.
    deadline_ = Clock::Real() + kTurnSeconds;
    SendToAll(turn);
    // Drops the action of the turn before, which would otherwise end this wait immediately.
    action_.reset();
    bool isComputer = At(seat)->IsComputer();
    co_await Phase(isComputer ? 0.8 : kTurnSeconds + kLateAnswer, [this] { return !!action_; });
    // Closes the turn before the action is shown, so that presses during the animation are
    // refused. A player who hasn't answered stands.
    turnSeat = -1;
    co_await Phase(
        CarryOut(seat, isComputer ? ComputersAction(seat) : action_.value_or(TBET_TYPE_STAND)));
  }
}

// Returns how long the clients take to show it.
double BlackjackTable::CarryOut(int seat, bj::TURNBET_BUTTONTYPE action) {
  Spot& spot = SpotAt(seat);
  int64_t& chips = Chips(*At(seat));
  auto hand = [&]() -> Hand& { return spot.hands.at(spot.current); };
  bj::BlackJackUserTurnResult_Ntf result;
  double seconds = 1.2;
  if (action == TBET_TYPE_DOUBLEDOWN || action == TBET_TYPE_SPLIT) {
    // Must come before the bet is doubled, as the extra chips equal the bet so far.
    chips -= result.extraBettingChip = hand().bet;
    seconds = 2.6;
  }
  if (action == TBET_TYPE_DOUBLEDOWN) {
    hand().bet *= 2;
    hand().isDoubled = true;
  } else if (action == TBET_TYPE_SPLIT) {
    hand().isSplit = true;
    // The second card moves to a new hand at the end of the list with a bet of its own. The first
    // hand gets its replacement from the draw below, in the same step.
    spot.hands.push_back({.cards = {hand().cards[1]}, .bet = hand().bet, .isSplit = true});
    hand().cards.pop_back();
  }
  if (action == TBET_TYPE_STAND) {
    hand().isStood = true;
  } else if (action == TBET_TYPE_SURRENDER) {
    hand().isSurrendered = true;
    // Half the bet goes back at once, so PayOut later counts the loss without paying again.
    chips += result.returnChips = hand().bet / 2;
    seconds = 3;
  } else {
    hand().cards.push_back(DrawFor(seat));
  }
  // Moves on before the result is filled in, so curCardBundle already names the hand that plays
  // next. On the last hand the index stays, and PlaySeat's loop ends.
  if (hand().IsOver() && spot.current + 1 < std::ssize(spot.hands)) {
    ++spot.current;
    seconds += 0.6;
  }

  result.buttonType = action;
  result.curCardBundle = static_cast<int16_t>(spot.current);
  result.cardInfoList = CardsOf(seat);
  result.seatNum = static_cast<int16_t>(seat);
  result.ownerSeatNum = static_cast<int16_t>(At(seat)->seat);
  result.curCards = static_cast<int16_t>(luck.CardsLeft());
  result.maxCards = BlackjackRules::kShoeCards;
  result.chips = chips;
  SendToAll(result);
  return seconds;
}

Routine BlackjackTable::PlayDealer() {
  state = TBLACKJACKT_GAME_STATE_DEALERTURN;
  // If each hand is bust, surrendered, a blackjack or a Charlie, the dealer only turns his second
  // card.
  bool hasOpponent = std::ranges::any_of(
      spots, [](const Spot& spot) { return std::ranges::any_of(spot.hands, &Hand::AwaitsDealer); });
  while (hasOpponent && dealer.Total() < 17) dealer.cards.push_back(DrawFrom(dealerScript_));
  bj::BlackJackDealerTurn_Ntf turn;
  turn.dealerCards = DealerCards();
  turn.aniEndState = TBLACKJACKT_ANIEND_STATE_DEALERTURN;
  turn.curCards = static_cast<int16_t>(luck.CardsLeft());
  turn.maxCards = BlackjackRules::kShoeCards;
  SendToAll(turn);
  co_await AllReport(TBLACKJACKT_ANIEND_STATE_DEALERTURN);
}

// --- the result ---------------------------------------------------------------------------------

bj::GameResultUserInfo BlackjackTable::PayOut(int seat) {
  Spot& spot = SpotAt(seat);
  Guest& guest = *At(seat);
  bj::GameResultUserInfo user;
  user.seatNum = static_cast<int16_t>(seat);
  user.ownerSeatNum = static_cast<int16_t>(guest.seat);
  int64_t gain = 0;
  for (const Hand& hand : spot.hands) {
    bj::GameResultMainBet result = BlackjackRules::Settle(hand, dealer);
    result.seatNum = user.seatNum;
    result.bundleIndex = static_cast<int16_t>(user.mainBetgResultList.size());
    user.mainBetgResultList.push_back(result);
    gain += result.ResultChip;
    // Even money and a surrender were paid at once.
    if (!hand.tookEvenMoney && !hand.isSurrendered) Chips(guest) += hand.bet + result.ResultChip;
  }
  // By now change holds the side bets and the insurance, so the sum covers the whole round. The
  // streak below looks at the main hands alone: a gain of 0 leaves it, and a loss ends it.
  user.changeChips = spot.change += gain;
  if (gain != 0) spot.streak = gain > 0 ? spot.streak + 1 : 0;

  bj::PlayerProfile& profile = records_[guest.Id()].profile;
  profile.changeMoney += spot.change;
  profile.win += gain > 0;
  profile.lose += gain < 0;
  profile.blackJack += spot.hands[0].IsBlackjack();
  // Counts one for each seat and round, however many hands a split made of it.
  ++guest.record->hands;
  guest.record->wins += gain > 0;
  guest.record->blackjacks += spot.hands[0].IsBlackjack();
  return user;
}

void BlackjackTable::SendResult() {
  state = TBLACKJACKT_GAME_STATE_RESULT;
  bj::BlackJackGameResult_Ntf result;
  result.aniEndState = TBLACKJACKT_ANIEND_STATE_RESULT;
  result.maxBetSeatList = maxBetSeats_;
  result.allinBetSeatList = allInSeats_;
  for (int seat : SeatsInPlay()) result.userInfos.push_back(PayOut(seat));
  // This needs every seat paid first. Spots out of play count as 0, so topGain is above 0 only if
  // somebody gained, and seats with equal gains share the mark.
  int64_t topGain = std::ranges::max(spots, {}, &Spot::change).change;
  for (Spot& spot : spots) spot.isTopGain = topGain > 0 && spot.change == topGain;
  result.bAllWin = result.userInfos.size() == spots.size();
  // A second pass, because a guest with several seats has his final chips only after the last of
  // them is paid.
  for (bj::GameResultUserInfo& user : result.userInfos) {
    user.chips = Chips(*At(user.seatNum));
    if (SpotAt(user.seatNum).isTopGain) result.topGainChipList.push_back(user.seatNum);
    // A single hand that loses or pushes ends the all-win, and so does a spot without a bet, by
    // the count above.
    for (const auto& hand : user.mainBetgResultList) result.bAllWin &= hand.nWinResult > 0;
  }
  allWins_ = result.bAllWin ? allWins_ + 1 : 0;
  result.nAllWinningCount = static_cast<int16_t>(allWins_);
  if (result.bAllWin)
    for (int seat : SeatsInPlay()) result.goldSavingUserData.push_back(SaveBet(seat));
  SendToAll(result);
}

}  // namespace client::practice
