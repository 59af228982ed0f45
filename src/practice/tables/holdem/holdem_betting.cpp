// A raise is a quarter, half or all of the pot after the call, and at least as much as the last
// raise. All-in takes the place of the full pot once that costs all of a player's chips.
#include "practice/tables/holdem/holdem_table.h"

namespace client::practice {

using enum Holdem::TBET_BUTTONTYPE;

namespace {

constexpr double kHoldemThinkingSeconds = 0.6;

}  // namespace

// `first` is an index into hands_ and may run past its end, since the loop wraps it. The condition
// is asked again before each step, so a raise that clears hasActed keeps the loop going round.
Routine HoldemTable::BettingRound(State state, size_t first) {
  state_ = state;
  auto owesAction = [this](const Hand& hand) { return OwesAction(hand); };
  for (size_t i = first; std::ranges::any_of(hands_, owesAction); ++i)
    if (Hand& hand = hands_[i % hands_.size()]; OwesAction(hand)) co_await Turn(hand);
  ReturnUncalledBet();  // the blinds alone may have ended the betting
  // These sums hold for a single street, while paid runs on through the hand for the pots.
  for (Hand& hand : hands_) {
    hand.paidInStreet = 0;
    hand.hasActed = false;
  }
  toMatch_ = 0;
  lastRaise_ = setup.channel.stake;
}

bool HoldemTable::HasRivalWithChips(const Hand& hand) const {
  return std::ranges::any_of(hands_,
                             [&](const Hand& other) { return &other != &hand && other.CanBet(); });
}

// When the others just call the big blind, he has paid enough but has not acted, so he still gets
// his turn. If no rival can bet any more and he has matched the bet, he isn't asked.
bool HoldemTable::OwesAction(const Hand& hand) const {
  if (!hand.CanBet() || !IsContested()) return false;
  return hand.paidInStreet < toMatch_ || (!hand.hasActed && HasRivalWithChips(hand));
}

// bettor_ points into hands_, which must not grow or shrink during a turn. Act clears it, and that
// ends the wait for a human player.
Routine HoldemTable::Turn(Hand& hand) {
  bettor_ = &hand;
  for (const GuestPtr& guest : Guests()) TellTurn(*guest);
  if (hand.guest->IsComputer()) {
    co_await Phase(kHoldemThinkingSeconds);
    Act(ComputersAction(hand), false);
    co_return;
  }
  co_await Phase(kTurnSeconds, [this] { return !bettor_; });
  if (!bettor_) co_return;
  NoteMissedTurn(*hand.guest);
  Holdem::TimeOutBetting_Ntf notice;
  // The test is for having a value, not for the amount: a check costs 0 and still counts as
  // allowed.
  notice.buttonType =
      CostOf(hand, TBET_BUTTONTYPE_CHECK) ? TBET_BUTTONTYPE_CHECK : TBET_BUTTONTYPE_FOLD;
  notice.playerInfo = PlayerInfoOf(*hand.guest);
  SendToAll(notice);
  Act(notice.buttonType, false);
}

// Everybody gets his own buttons, so that he can choose ahead of his turn.
void HoldemTable::TellTurn(const Guest& guest) {
  if (!guest.IsConnected()) return;
  Holdem::HoldemBettingStart_Ntf notice;
  notice.currentBetPlayerId = bettor_->guest->Id();
  notice.currentBetSeatNum = static_cast<int16_t>(bettor_->seat);
  notice.limitBettingTime = static_cast<int>(kTurnSeconds);
  notice.buttonList = ButtonsOf(HandOf(guest));
  Send(guest, notice);
}

Holdem::BattingButtonInfoList HoldemTable::ButtonsOf(const Hand* hand) const {
  Holdem::BattingButtonInfoList buttons;
  for (int type = 1; type <= static_cast<int>(TBET_BUTTONTYPE_FOLD); ++type) {
    Holdem::BattingButtonInfo& button = buttons.lists.emplace_back();
    button.buttonType = static_cast<Action>(type);
    std::optional<int64_t> cost = hand ? CostOf(*hand, button.buttonType) : std::nullopt;
    button.bUse = cost.has_value();
    button.chips = cost.value_or(0);
  }
  return buttons;
}

// No value means that the action is not allowed; 0 means that it is free.
std::optional<int64_t> HoldemTable::CostOf(const Hand& hand, Action action) const {
  if (!hand.CanBet()) return std::nullopt;
  int64_t chips = Stack(*hand.guest), call = toMatch_ - hand.paidInStreet, pot = call;
  for (const Hand& each : hands_) pot += each.paid;
  // An all-in below a full raise does not reopen the betting for those who have acted.
  bool mayRaise = HasRivalWithChips(hand) && (!hand.hasActed || &hand != bettor_);
  bool isAllInAskedFor = Is("all-in") || Is("broke") || Is("all-in-rescue") ||
                         Is("chance-all-in") || (Is("side-pots") && hand.guest->IsComputer());
  // With a stake of 100 and blinds of 50 and 100, the next player has call 100 and pot 250. A
  // quarter is 62, lifted to the last raise of 100, so it costs 200; half costs 225 and full 350.
  // With 300 chips he gets all-in in place of full.
  auto raise = [&](int part) { return call + std::max(pot / part, lastRaise_); };
  auto when = [](bool isAllowed, int64_t cost) {
    return isAllowed ? std::optional(cost) : std::nullopt;
  };
  switch (action) {
    case TBET_BUTTONTYPE_FOLD: return 0;
    case TBET_BUTTONTYPE_CHECK: return when(call == 0, 0);
    // A call that takes the whole stack is offered as all-in instead, even to a hand that may not
    // raise.
    case TBET_BUTTONTYPE_CALL: return when(call > 0 && call < chips, call);
    case TBET_BUTTONTYPE_QUARTER: return when(mayRaise && raise(4) < chips, raise(4));
    case TBET_BUTTONTYPE_HARF: return when(mayRaise && raise(2) < chips, raise(2));
    case TBET_BUTTONTYPE_FULL:
      return when(mayRaise && raise(1) < chips && !isAllInAskedFor, raise(1));
    case TBET_BUTTONTYPE_ALLIN:
      return when(call >= chips || (mayRaise && (raise(1) >= chips || isAllInAskedFor)), chips);
    default: return std::nullopt;
  }
}

void HoldemTable::Bet(Guest& guest, const Holdem::HoldemUserBetting_Req& request,
                      Holdem::HoldemUserBetting_Ans& answer) {
  answer.buttonType = request.buttonType;
  if (bettor_ && bettor_->guest.get() == &guest && CostOf(*bettor_, request.buttonType))
    return Act(request.buttonType, request.isReserve);
  answer.errorCode = 1;
  ++refusedBets;
}

HoldemTable::Action HoldemTable::ComputersAction(const Hand& hand) {
  std::vector<Action> wishes;
  if (Is("fold-win")) {
    wishes = {TBET_BUTTONTYPE_FOLD};
  } else if (Is("show-hand")) {  // the first computer gets the pot without a showdown
    auto first = std::ranges::find_if(hands_, [](auto& each) { return each.guest->IsComputer(); });
    wishes = {&*first == &hand ? TBET_BUTTONTYPE_FULL : TBET_BUTTONTYPE_FOLD};
  } else if (Is("side-pots")) {
    wishes = {TBET_BUTTONTYPE_ALLIN};
  } else if (!isArranged_) {
    // By the rank of its hand and by chance.
    int mood = luck.Below(10) + 2 * static_cast<int>(BestOf(hand).rank);
    bool isExpensive = toMatch_ - hand.paidInStreet > 4 * setup.channel.stake;
    // If the draw is 7 and the rank counts 1, mood is 9: half the time it asks for a smaller
    // raise, otherwise no wish is added. An expensive call makes moods 3 to 5 check or fold too.
    if (mood >= 12 && luck.OneIn(2))
      wishes = {TBET_BUTTONTYPE_FULL, TBET_BUTTONTYPE_ALLIN};
    else if (mood >= 9 && luck.OneIn(2))
      wishes = {luck.OneIn(2) ? TBET_BUTTONTYPE_HARF : TBET_BUTTONTYPE_QUARTER};
    else if (mood < (isExpensive ? 6 : 3))
      wishes = {TBET_BUTTONTYPE_CHECK, TBET_BUTTONTYPE_FOLD};
  }
  // One of these three is always allowed.
  wishes.insert(wishes.end(), {TBET_BUTTONTYPE_CHECK, TBET_BUTTONTYPE_CALL, TBET_BUTTONTYPE_ALLIN});
  return *std::ranges::find_if(wishes, [&](Action wish) { return CostOf(hand, wish).has_value(); });
}

void HoldemTable::Act(Action action, bool isReserve) {
  Hand& hand = *bettor_;
  // The cost must be taken before bettor_ is cleared, as CostOf tells by it whether a hand that
  // has acted may raise. value() throws for an action that isn't allowed, so callers pick or check
  // it with CostOf.
  int64_t cost = CostOf(hand, action).value();
  bettor_ = nullptr;
  Put(hand, cost);
  // Say 100 is to be matched and the last raise was 100. All-in to 150 raises by 50: the others
  // owe 50 but keep hasActed. A bet to 250 raises by 150, which becomes the new minimum and clears
  // the flags.
  if (int64_t raise = hand.paidInStreet - toMatch_; raise >= lastRaise_) {
    lastRaise_ = raise;
    for (Hand& each : hands_) each.hasActed = false;
  }
  toMatch_ = std::max(toMatch_, hand.paidInStreet);
  hand.hasActed = true;
  if (action == TBET_BUTTONTYPE_FOLD) {
    hand.hasFolded = true;
    hand.guest->isPlaying = false;
  }

  Holdem::HoldemBettingResult_Ntf notice;
  notice.currTurnBetMoney = cost;
  notice.totalBetMoney = hand.paidInStreet;
  if (std::ranges::none_of(hands_, [this](const Hand& each) { return OwesAction(each); }))
    ReturnUncalledBet();
  notice.seatNum = static_cast<int16_t>(hand.seat);
  notice.playerId = hand.guest->Id();
  notice.buttonType = action;
  notice.isReserve = isReserve;
  notice.playerInfo = PlayerInfoOf(*hand.guest);
  notice.potsInfo = PotInfos();
  notice.playLimitMoney = notice.playerInfo.lawLimitMoneyInfo.dailyTotalMoney;
  notice.lawLimitWarning = notice.playerInfo.lawLimitMoneyInfo.lawLimitWarning;
  SendToAll(notice);
}

// Pays no more than the stack holds, so a blind that is too large puts the hand all-in.
void HoldemTable::Put(Hand& hand, int64_t chips) {
  chips = std::min(chips, Stack(*hand.guest));
  Chips(*hand.guest) -= chips;
  hand.paid += chips;
  hand.paidInStreet += chips;
  hand.isAllIn = Stack(*hand.guest) == 0;
}

void HoldemTable::ReturnUncalledBet() {
  Hand& top = *std::ranges::max_element(hands_, {}, &Hand::paid);
  int64_t matched = 0;
  // Folded hands count as well. If 500 stands against 300 and 200, matched is 300 and 200 go back.
  // A repeated call returns nothing more.
  for (const Hand& other : hands_)
    if (&other != &top) matched = std::max(matched, other.paid);
  Chips(*top.guest) += top.paid - matched;
  top.paidInStreet -= top.paid - matched;
  top.paid = matched;
  // Otherwise a hand whose excess came back would be short of the old amount and could owe another
  // action.
  toMatch_ = 0;  // the round is over
}

}  // namespace client::practice
