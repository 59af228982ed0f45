/*
 * Runs one hand of hold'em as a coroutine, from the wait for players through blinds, streets and
 * showdown to the result. The steps share hands_: DealIn fills it and turns it so that the dealer
 * comes last, and it must keep its length and order until PlayHand clears it, because blinds, pots
 * and betting refer to it by index or pointer. openCards_ sets how much of the board BestOf sees.
 * PayPots starts result_ afresh, then SettleJackpot and SendResult add to it, so they have to
 * follow in that order.
 */
#include "app/data/game_code.h"
#include "practice/tables/holdem/holdem_table.h"
#include "practice/tables/tables.h"

namespace client::practice {

using enum Holdem::THOLDEM_ANIEND_STATE;
using enum Holdem::THOLDEM_GAME_STATE;

namespace {

// A stack gives the board, then the cards of the human players, then those of the computers.
std::vector<Situation> HoldemSituations() {
  // The first five cards are the board, so the player makes four kings. `loss` puts a 3 and a 4
  // before the same two kings, which then go to a computer.
  const std::vector<int> win = HoldemCards("Kh Ks 2c 7d 9d Kc Kd");
  const std::vector<int> loss = HoldemCards("Kh Ks 2c 7d 9d 3h 4s Kc Kd");
  // In "split" the board alone is a royal flush, so hole cards make no difference.
  return {{"win", win},
          {"loss", loss},
          {"split", HoldemCards("Ts Js Qs Ks As")},
          {"royal-flush", HoldemCards("Ts Js Qs 2c 7d Ks As")},
          {"wheel", HoldemCards("3h 4s 5c 9d Kh Ac 2d")},
          {"fold-win", win},
          {"show-hand", loss},
          {"all-in", win},
          {"broke", loss},
          {"all-in-rescue", loss},
          // The shortest stack has the best hand, and so on; the player beats only the longest.
          {"side-pots", HoldemCards("2c 7d 9h 4s 3d Qc Qd Ac Ad Kc Kd Jc Jd")},
          {"antes", win},
          {"short-blind", win},
          {"jackpot", HoldemCards("Ts Js Qs 2c 7d Ks As")},
          {"chance", win},
          {"chance-low", loss},
          {"chance-all-in", win},
          {"gold-saving", win},
          {"over-money", win},
          {"loss-limit", loss},
          {"over-loss-limit", loss},
          {"chat", win},
          {"kicked", loss}};
}

constexpr std::pair<std::string_view, Kavrin::ChanceItemGoal> kChances[] = {
    {"chance", Kavrin::ChanceItemGoal::GOAL_JOKBO_HIGH},
    {"chance-low", Kavrin::ChanceItemGoal::GOAL_JOKBO_LOW},
    {"chance-all-in", Kavrin::ChanceItemGoal::GOAL_ALLIN}};

// Tells the made cards of a hand apart by where they lie.
template <class Message>
void TellMadeCards(const HoldemHand& best, const std::vector<int>& holeCards, Message& message) {
  message.jokbo = best.rank;
  for (int card : best.made)
    (std::ranges::count(holeCards, card) > 0 ? message.jokboHandList : message.jokboCommList)
        .push_back(card);
}

}  // namespace

TABLE_GAME(HoldemTable, GAME_CODE_HOLDEM, HoldemSituations())

Routine HoldemTable::PlayHand() {
  state_ = THOLDEM_GAME_STATE_WAIT;
  if (Is("side-pots")) ArrangeSidePots();
  SendToAll(Holdem::HoldemGameWait_Ntf());
  co_await Shown(THOLDEM_ANIEND_STATE_WAIT, 1);
  if (std::ssize(Players()) < FewestPlayers()) co_return;

  DealIn();
  PostBlinds();
  co_await Shown(THOLDEM_ANIEND_STATE_START, 3);
  SendHoleCards();
  co_await Shown(THOLDEM_ANIEND_STATE_PREFLOP, 2);
  // The hand after the big blind opens. With two players that is index 1, the dealer; with three
  // it is index 2, again the dealer.
  co_await BettingRound(THOLDEM_GAME_STATE_PREFLOP_BET_WAIT, bigBlind_ + 1);

  struct Street {
    size_t cards;
    State dealing, betting;
    Holdem::THOLDEM_ANIEND_STATE animation;
    double seconds;
  };
  static constexpr Street kStreets[] = {
      {3, THOLDEM_GAME_STATE_FLOP, THOLDEM_GAME_STATE_FLOP_BET_WAIT, THOLDEM_ANIEND_STATE_FLOP, 3},
      {4, THOLDEM_GAME_STATE_TURN, THOLDEM_GAME_STATE_TURN_BET_WAIT, THOLDEM_ANIEND_STATE_TURN,
       2.5},
      {5, THOLDEM_GAME_STATE_RIVER, THOLDEM_GAME_STATE_RIVER_BET_WAIT, THOLDEM_ANIEND_STATE_RIVER,
       4}};
  for (const Street& street : kStreets) {
    // With fewer than two hands able to bet, the remaining streets are skipped: the showdown opens
    // the rest of the board, or the pots go to the one hand that hasn't folded.
    if (std::ranges::count_if(hands_, &Hand::CanBet) < 2) break;
    state_ = street.dealing;
    SendBoard(street.cards, false);
    co_await Shown(street.animation, street.seconds);
    co_await BettingRound(street.betting, 0);
  }

  // Must be read before ShowDown, which opens the whole board.
  bool isRunOut = IsContested() && openCards_ < board_.size();
  if (IsContested()) co_await ShowDown();
  PayPots();
  SettleJackpot();
  KeepBalances();
  result_.state = !IsContested() ? Holdem::GAMEENDTYPE::GAMEENDTYPE_FOLD
                  : isRunOut     ? Holdem::GAMEENDTYPE::GAMEENDTYPE_ALLIN
                                 : Holdem::GAMEENDTYPE::GAMEENDTYPE_NORMAL;
  SendResult();
  if (Is("show-hand")) {
    co_await Phase(1);
    Show(*std::ranges::find(hands_, false, &Hand::hasFolded));
  }
  co_await Shown(THOLDEM_ANIEND_STATE_RESULT, 9);

  for (const GuestPtr& guest : Guests()) TellJackpot(*guest);  // the result has been seen
  hands_.clear();
  state_ = THOLDEM_GAME_STATE_WAIT;
  CarryOutKicks();
}

// `seconds`: what the animation takes, and so how long a table without clients waits for watchers.
Routine HoldemTable::Shown(Holdem::THOLDEM_ANIEND_STATE animation, double seconds) {
  // The flop's 3 seconds become 15 with a connected player and stay 3 without one.
  constexpr double kForWhatIsStillQueued = 12;
  bool isSeen = std::ranges::any_of(Players(), &Guest::IsConnected);
  return Reports(animation, isSeen ? seconds + kForWhatIsStillQueued : seconds);
}

// --- the deal -----------------------------------------------------------------------------------

void HoldemTable::ArrangeSidePots() {
  while (std::ranges::count_if(Players(), &Guest::IsComputer) < 3 && AddComputer()) {
  }
  // Three computers end up with 10, 20 and 30 stakes, so their all-ins differ in height. Adding
  // the difference to the present stack sets it to that amount.
  int64_t chips = 0;
  for (const GuestPtr& guest : Players())
    if (guest->IsComputer()) Chips(*guest) += (chips += 10 * setup.channel.stake) - Stack(*guest);
}

void HoldemTable::DealIn() {
  // ComputersAction goes by rank and chance when this is false, so a named situation isn't upset
  // by a random raise or fold.
  isArranged_ = std::ranges::any_of(Tables::Current().games.at(GAME_CODE_HOLDEM).situations,
                                    [this](const Situation& each) { return Is(each.name); });
  for (const GuestPtr& guest : Players()) {
    Hand& hand = hands_.emplace_back();
    hand.guest = guest;
    hand.seat = guest->seat;
    guest->isPlaying = true;
    if (Stack(*guest) < setup.channel.stake) BuyIn(*guest);
    // Lifts the computer to the largest stack among the players as they stand at this point, so
    // that it can win all of the player's chips: 500 against 800 gets 300 more.
    if (guest->IsComputer() && (Is("broke") || Is("all-in-rescue")))
      for (const GuestPtr& other : Players())
        Chips(*guest) += std::max<int64_t>(0, Stack(*other) - Stack(*guest));
  }

  // The order of draws must match the stacks in HoldemSituations: the board, then the humans, then
  // the computers. The board is drawn now but stays hidden through openCards_.
  luck.Shuffle();
  board_.resize(5);
  openCards_ = 0;
  for (int& card : board_) card = luck.Draw();
  for (bool toComputers : {false, true})
    for (Hand& hand : hands_)
      if (hand.guest->IsComputer() == toComputers) hand.cards = {luck.Draw(), luck.Draw()};

  // The next higher seat deals, or else the lowest; the search needs hands_ sorted by seat. With
  // seats 1, 4 and 6 and 6 the last dealer, seat 1 deals and the rotation gives 4, 6, 1, so index
  // 0 is the first after the dealer.
  auto dealer = std::ranges::upper_bound(hands_, dealerSeat_, {}, &Hand::seat);
  if (dealer == hands_.end()) dealer = hands_.begin();
  dealerSeat_ = dealer->seat;
  std::ranges::rotate(hands_, dealer + 1);
}

void HoldemTable::PostBlinds() {
  // Of two players, the dealer has the small blind.
  bool isHeadsUp = hands_.size() == 2;
  smallBlind_ = isHeadsUp ? 1 : 0;
  bigBlind_ = isHeadsUp ? 0 : 1;
  // A computer in a blind is left with half a stake: as small blind it pays all of it, and as big
  // blind it is all-in for half the amount.
  if (Is("short-blind"))
    for (size_t index : {smallBlind_, bigBlind_})
      if (const Guest& guest = *hands_[index].guest; guest.IsComputer())
        Chips(guest) += setup.channel.stake / 2 - Stack(guest);

  // Antes are dead money: they don't count towards a call. Clients show a blind only along with an
  // ante, so the blinds get a record also where there is none.
  Holdem::HoldemGameStart_Ntf notice;
  const int64_t ante = Is("antes") ? setup.channel.stake / 10 : 0;
  for (size_t index = 0; index < hands_.size(); ++index) {
    Hand& hand = hands_[index];
    // Put adds the ante to both sums; paid keeps it for the pots, and paidInStreet is set back.
    // The record is taken before the blinds go in, so it tells the ante alone.
    Put(hand, ante);
    hand.paidInStreet = 0;
    if (ante > 0 || index == smallBlind_ || index == bigBlind_)
      notice.antiBlind.push_back(BetOf(hand, hand.paid));
  }
  Put(hands_[smallBlind_], setup.channel.stake / 2);
  Put(hands_[bigBlind_], setup.channel.stake);
  // A big blind that is all-in for less still leaves a full stake to match, and the smallest raise
  // goes to two stakes.
  toMatch_ = lastRaise_ = setup.channel.stake;

  state_ = THOLDEM_GAME_STATE_START;
  notice.dealerInfo.seatNum = dealerSeat_;
  notice.dealerInfo.playerId = hands_.back().guest->Id();
  notice.smallBlindInfo = BetOf(hands_[smallBlind_], hands_[smallBlind_].paidInStreet);
  notice.bigBlineInfo = BetOf(hands_[bigBlind_], hands_[bigBlind_].paidInStreet);
  notice.playersinfo = SeatedPlayers();
  SendToAll(notice);
}

void HoldemTable::SendHoleCards() {
  state_ = THOLDEM_GAME_STATE_PREFLOP;
  for (const GuestPtr& guest : Guests()) {
    if (!guest->IsConnected()) continue;
    Holdem::HandCardsInfo_Ntf notice;
    notice.currentState = state_;
    for (const Hand& hand : hands_)
      notice.handCardInfo.CardInfo.push_back(CardsOf(hand, hand.guest == guest));
    if (const Hand* own = HandOf(*guest)) TellMadeCards(BestOf(*own), own->cards, notice);
    Send(*guest, notice);
  }
}

void HoldemTable::SendBoard(size_t count, bool isRunOut) {
  // Set first, since BestOf below names the hand by the open cards.
  openCards_ = count;
  for (const GuestPtr& guest : Guests()) {
    if (!guest->IsConnected()) continue;
    Holdem::CommunityCardsInfo_Ntf notice;
    notice.isGameEnd = isRunOut;
    notice.currentState = state_;
    notice.commCardInfo.card.assign(board_.begin(), board_.begin() + static_cast<ptrdiff_t>(count));
    if (const Hand* own = HandOf(*guest)) TellMadeCards(BestOf(*own), own->cards, notice);
    Send(*guest, notice);
  }
}

// --- the result ---------------------------------------------------------------------------------

Routine HoldemTable::ShowDown() {
  size_t openBefore = std::exchange(openCards_, board_.size());  // hands are named by all cards
  Holdem::HoldemGameShowDown_Ntf notice;
  notice.handsCards = LiveCards();
  SendToAll(notice);
  if (openBefore == board_.size()) co_return;
  SendBoard(board_.size(), true);
  state_ = THOLDEM_GAME_STATE_RIVER_BET_WAIT;  // a snapshot then has the whole board
  co_await Phase(5);                           // clients do not report a run-out
}

void HoldemTable::PayPots() {
  result_ = {};
  int16_t potIndex = 0;
  for (const Pot& pot : Pots()) PayPot(pot, ++potIndex);
  // Winnings are gathered in hand.won over the pots and paid out once, so a hand that wins the
  // main pot and a side pot gets both.
  for (Hand& hand : hands_) Chips(*hand.guest) += hand.won;
}

// Odd chips go to those who sit first after the dealer.
void HoldemTable::PayPot(const Pot& pot, int16_t potIndex) {
  auto valueOf = [this](size_t index) { return BestOf(hands_[index]).Value(); };
  auto top = valueOf(std::ranges::max(pot.claimants, {}, valueOf));
  std::vector<size_t> winners = pot.claimants;
  std::erase_if(winners, [&](size_t index) { return valueOf(index) != top; });

  // 101 chips for two winners give a share of 50 and 1 odd: the first gets 51, the second 50.
  auto [share, odd] = std::div(pot.chips, static_cast<int64_t>(winners.size()));
  for (size_t index : winners) {
    Hand& hand = hands_[index];
    Holdem::PotResultChipInfo& paid = result_.resultPots.emplace_back();
    paid.potIndex = potIndex;
    paid.winnerPlayerId = hand.guest->Id();
    paid.winnerSeatNum = static_cast<int16_t>(hand.seat);
    paid.winnerChip = share + (odd-- > 0);
    paid.winnerBettingChips = hand.paid;
    paid.kickerCard = -1;
    paid.isMultiWinner = winners.size() > 1;
    paid.isFoldWin = !IsContested();
    if (IsContested()) TellMadeCards(BestOf(hand), hand.cards, paid);  // else his cards stay secret
    hand.won += paid.winnerChip;
  }
}

// The jackpot grows at the house's expense. In the public coin rooms it goes to a royal flush that
// is made with both hole cards and shown down.
void HoldemTable::SettleJackpot() {
  const bool isOffered = setup.roomType == Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_COMMON;
  if (!isOffered && !Is("jackpot")) return;
  // Each hand's part is rounded down by itself: paid sums of 250 and 199 add 2 and 1.
  for (const Hand& hand : hands_) jackpot_ += hand.paid / 100;
  for (const Hand& hand : hands_) {
    // A hand that has won something has an entry in resultPots, which the search at the end relies
    // on.
    if (hand.won == 0 || !IsContested()) continue;
    HoldemHand best = BestOf(hand);
    auto isMade = [&](int card) { return std::ranges::count(best.made, card) > 0; };
    if (best.rank != Holdem::THOLDEMJOKBO::THOLDEM_ROYALFLUSH ||
        !std::ranges::all_of(hand.cards, isMade))
      continue;
    // The jackpot starts again at its base amount. The win goes to his chips but not to hand.won,
    // so gainChips and changeChips leave it out.
    int64_t won = std::exchange(jackpot_, kJackpotInStakes * setup.channel.stake);
    Chips(*hand.guest) += won;
    // The result shows it with the first pot that he has won.
    std::ranges::find(result_.resultPots, hand.guest->Id(),
                      &Holdem::PotResultChipInfo::winnerPlayerId)
        ->winnerChip += won;
  }
}

void HoldemTable::SendResult() {
  state_ = THOLDEM_GAME_STATE_RESULT;
  if (IsContested()) result_.handsCards = LiveCards();
  result_.commCard.card.assign(board_.begin(), board_.begin() + static_cast<ptrdiff_t>(openCards_));
  for (const Hand& hand : hands_) {
    const Guest& guest = *hand.guest;
    if (guest.seat < 0) continue;
    Holdem::ResultUserChipInfo& user = result_.resultUserChips.emplace_back();
    // The rescue comes before user.chips is read, so the result shows the new stack of 100 stakes.
    if (Is("all-in-rescue") && Stack(guest) == 0) {
      Chips(guest) += 100 * setup.channel.stake;
      user.enableAllinAngel = true;
      user.countAllinAngel = 1;
      user.maxCountAllinAngel = 3;
    }
    user.isActiveSeat = true;
    user.playerId = guest.Id();
    user.gainChips = hand.won;
    user.bettingChips = hand.paid;
    user.changeChips = hand.won - hand.paid;
    user.chips = Stack(guest);
    for (auto [situation, goal] : kChances)
      if (Is(situation) && !guest.IsComputer()) {
        Holdem::PlayerEffect& effect = result_.playerEffects.emplace_back();
        effect.chanceGoal = goal;
        effect.PlayerId = guest.Id();
      }
    if (!guest.IsComputer()) SendAskedNotices(guest);
  }
  SendToAll(result_);
  NoteRecords();

  // A client handles running out of chips at the end of a result, so the notice must come before.
  for (const Hand& hand : hands_) {
    Guest& guest = *hand.guest;
    if (!guest.IsConnected() || guest.seat < 0) continue;
    // At most one of these applies, and lack of chips goes first. The stack already includes pots,
    // jackpot and rescue.
    if (Chips(guest) < setup.channel.stake)
      SendAway(guest, kOutOfChips);
    else if (Is("kicked") || HasGoneAway(guest))
      Expel(guest, Kavrin::REASON_OUTROOM::REASON_OUTROOM_BANNED);
    else if (Is("over-loss-limit"))
      Expel(guest, Kavrin::REASON_OUTROOM::REASON_OUTROOM_DAILY_LIMIT_MONEY);
  }
}

void HoldemTable::ShowCards(Guest& guest, const Holdem::HoldemHandShow_Req&,
                            Holdem::HoldemHandShow_Ans& answer) {
  const Hand* hand = HandOf(guest);
  // Cards can be shown until PlayHand goes back to the waiting state, and a folded hand may be
  // shown too.
  if (hand && state_ == THOLDEM_GAME_STATE_RESULT)
    Show(*hand);
  else
    answer.errorCode = 1;
}

void HoldemTable::Show(const Hand& hand) {
  Holdem::HoldemHandShow_Ntf notice;
  notice.seatNum = static_cast<int16_t>(hand.seat);
  notice.playerId = hand.guest->Id();
  notice.handCardInfo = CardsOf(hand, true);
  SendToAll(notice);
}

// --- the hand as messages tell it ---------------------------------------------------------------

const HoldemTable::Hand* HoldemTable::HandOf(const Guest& guest) const {
  // Null for a guest who isn't in this hand. The pointer holds until hands_ is cleared.
  auto found = std::ranges::find(hands_, &guest, [](const Hand& hand) { return hand.guest.get(); });
  return found == hands_.end() ? nullptr : &*found;
}

bool HoldemTable::IsContested() const {
  // False with no hands at all, and once a single hand is left.
  return std::ranges::count(hands_, false, &Hand::hasFolded) > 1;
}

HoldemHand HoldemTable::BestOf(const Hand& hand) const {
  // Before the flop a hand is judged by its two hole cards alone, so the answer changes as the
  // streets open.
  std::vector<int> cards = hand.cards;
  cards.insert(cards.end(), board_.begin(), board_.begin() + static_cast<ptrdiff_t>(openCards_));
  return BestHoldemHand(cards);
}

Holdem::HandCardsInfo HoldemTable::CardsOf(const Hand& hand, bool isOpen) const {
  Holdem::HandCardsInfo info;
  info.playerId = hand.guest->Id();
  info.seatNum = hand.seat;
  info.cards = isOpen ? hand.cards : std::vector{-1, -1};
  // Rank and made cards stay out of a hidden hand, as they would give it away.
  if (!isOpen) return info;
  HoldemHand best = BestOf(hand);
  info.jokbo = best.rank;
  info.jokbocards = best.made;
  return info;
}

Holdem::HandCardsInfos HoldemTable::LiveCards() const {
  Holdem::HandCardsInfos infos;
  for (const Hand& hand : hands_)
    if (!hand.hasFolded) infos.CardInfo.push_back(CardsOf(hand, true));
  return infos;
}

// `chips` is the payment being told, such as an ante or a blind; the other sums come from the hand
// as it stands now.
Holdem::BettingInfo HoldemTable::BetOf(const Hand& hand, int64_t chips) const {
  Holdem::BettingInfo info;
  info.playerId = hand.guest->Id();
  info.seatNum = hand.seat;
  info.betChips = chips;
  info.betRoundChips = hand.paidInStreet;
  info.betTotalChips = hand.paid;
  info.bankroll = Stack(*hand.guest);
  info.isAllIn = hand.isAllIn;
  return info;
}

// The stakes keep the order of hands_, so the claimants of a pot are indices into hands_.
std::vector<Pot> HoldemTable::Pots() const {
  return FormPots(std::vector<Stake>(hands_.begin(), hands_.end()));
}

std::vector<Holdem::PotInfo> HoldemTable::PotInfos() const {
  std::vector<Holdem::PotInfo> infos;
  for (const Pot& pot : Pots()) {
    Holdem::PotInfo& info = infos.emplace_back();
    info.potChips = pot.chips;
    for (size_t index : pot.claimants) {
      info.potInSeats.push_back(static_cast<int16_t>(hands_[index].seat));
      info.potInPlayerId.push_back(hands_[index].guest->Id());
    }
  }
  return infos;
}

}  // namespace client::practice
