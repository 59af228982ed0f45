/*
 * Carries a hand from the start button to the result. PlayHand deals, leaves the betting rounds
 * and draws to the game's PlayRounds, and then settles. In a betting turn bettor_ marks whose
 * choice is awaited; a client's bet, a computer's decision and a timeout all end in Act, which
 * moves the money and clears bettor_. The hands live in hands_ from DealFirstCards to Settle, so
 * pointers to them are good for that span alone. Bets leave a player's stack at once, and ResultOf
 * pays back what he wins or has returned.
 */
#include "practice/tables/poker/card_room.h"
#include "practice/tables/poker/pots.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"
#include "protocol/Kavrin/BettingTurn_Ntf.h"
#include "protocol/Kavrin/EndGame_Ntf.h"
#include "protocol/Kavrin/GameOverResult_Ntf.h"
#include "protocol/Kavrin/StartBtnEnable_Ntf.h"
#include "protocol/Kavrin/StartCard_Ntf.h"
#include "protocol/Kavrin/UserBetting_Ntf.h"

namespace client::practice {

using Kavrin::BETBUTTON_INDEX;
using enum BETBUTTON_INDEX;

namespace {

constexpr int kRaisesInRound = 2;  // of each player
// Raw codes of buttons. The last two have the kind of bet added.
constexpr int kOpenButton = 1, kAllInButton = 200, kMaxButton = 300;

constexpr size_t IndexOf(BETBUTTON_INDEX button) { return static_cast<size_t>(button); }

}  // namespace

// Gives null for onlookers and between hands. The pointer refers into hands_, so it must not be
// kept beyond Settle.
CardRoom::Hand* CardRoom::HandOf(const Guest& guest) {
  auto found = std::ranges::find(hands_, &guest, [](const Hand& hand) { return hand.guest.get(); });
  return found == hands_.end() ? nullptr : &*found;
}

std::vector<CardRoom::Hand*> CardRoom::LiveFromBoss() {
  std::vector<Hand*> live;
  for (Hand& hand : hands_)
    if (!hand.hasFolded) live.push_back(&hand);
  // Relies on hands_ being in seat order. With live seats 1, 3, 4 and boss 3 the order is 3, 4, 1.
  // If the boss has folded, the next live seat leads; with boss 5 none follows, and it starts
  // again at 1.
  std::ranges::rotate(live, std::ranges::lower_bound(live, game_.nBossSeatNum, {}, &Hand::seat));
  return live;
}

bool CardRoom::IsContested() const {
  return std::ranges::count(hands_, false, &Hand::hasFolded) > 1;
}

// --- the course of a hand -----------------------------------------------------------------------

Routine CardRoom::PlayHand() {
  DealFirstCards();
  // Betting waits until the cards have been shown, so that no turn runs out behind the dealing.
  co_await DealShown(4);
  co_await PlayRounds();
  Settle();
  KeepBalances();
  co_await Phase(ResultSeconds());
  SendToAll(Kavrin::EndGame_Ntf());
  // A list of its own, as guests may be sent away while the steps below still go through the
  // players.
  const std::vector<GuestPtr> players = Players();
  for (const GuestPtr& player : players)
    if (!player->IsComputer()) SendAskedNotices(*player);
  // True ranks above false, so this picks a computer if one is present, and the vote succeeds.
  // Among people alone it picks a person, and the vote is rejected.
  if (Is("vote") && !players.empty()) HoldVote(*std::ranges::max(players, {}, &Guest::IsComputer));
  for (const GuestPtr& player : players)
    if (Is("losslimit") && !player->IsComputer()) SendAway(*player, kOverLossLimit);
  // By now Settle has emptied hands_, so nobody who is sent away still has a part in a hand.
  CarryOutKicks();
  // Players are asked for again, because the steps above may have removed some.
  for (const GuestPtr& player : Players())
    if (HasGoneAway(*player)) SendAway(*player, kKicked);
}

// The last winner starts the next hand; without one, a person rather than a computer.
Routine CardRoom::WaitForStart() {
  const std::vector<GuestPtr> players = Players();
  auto winner = std::ranges::find(players, startSeat_, &Guest::seat);
  // False ranks below true, so the minimum is a person if there is one. The list must not be empty
  // here.
  const GuestPtr starter =
      winner != players.end() ? *winner : std::ranges::min(players, {}, &Guest::IsComputer);
  startSeat_ = starter->seat;
  isStarted_ = false;
  Prompt([this](const Guest& guest) {
    Kavrin::StartBtnEnable_Ntf notice;
    notice.seatNum = startSeat_;
    Send(guest, notice);
  });
  // When the time is up the hand starts without the button. It also starts early if the starter
  // gives up his seat, as nobody else may press it.
  co_await Phase(starter->IsComputer() ? 1 : kTurnSeconds,
                 [&] { return isStarted_ || starter->seat < 0; });
  prompt_ = nullptr;
}

void CardRoom::Start(Guest& guest, const Kavrin::GameStart_Req&, Kavrin::GameStart_Ans& answer) {
  // A press during a hand is refused. One that comes before the wait has no effect, because
  // WaitForStart resets isStarted_.
  if (guest.seat == startSeat_ && hands_.empty())
    isStarted_ = true;
  else
    answer.errorCode = kInvalidState;
}

void CardRoom::Dealt(Guest& guest, const Kavrin::WindCardEnd_Req&, Kavrin::WindCardEnd_Ans&) {
  ReportDeal(guest);
}

Routine CardRoom::DealShown(double seconds) {
  // With no one connected no report could arrive, so the plain showing time is waited. Otherwise
  // the reports end the wait, with 20 s of grace: a deal of 4 s may take up to 24.
  if (std::ranges::any_of(Guests(), &Guest::IsConnected))
    co_await Reports(0, seconds + 20, [](const Guest&) { return true; });
  else
    co_await Phase(seconds);
}

void CardRoom::DealFirstCards() {
  const int64_t ante = setup.channel.stake;
  isArranged_ = !Is("");
  for (const GuestPtr& guest : Players()) {
    guest->isPlaying = true;
    // Added before the stack is set below, whose size depends on the number of hands so far: with
    // an ante of 100, a computer in the second hand gets 300.
    hands_.push_back({.guest = guest, .seat = guest->seat});
    // Short stacks of different sizes, for the computers to go all in with.
    if (Is("sidepots") && guest->IsComputer())
      Chips(*guest) = regulars_[guest.get()].buyIn = ante * (1 + std::ssize(hands_));
  }
  luck.Shuffle();
  // Two passes let people draw first, and so receive the stacked cards, while hands_ itself stays
  // in seat order.
  for (bool computers : {false, true})
    for (Hand& hand : hands_)
      if (hand.guest->IsComputer() == computers) DrawCards(hand);
  game_.nRound = 0;
  // LiveFromBoss reads this value, so the old starter's seat goes in first and is then replaced by
  // that of a player who is really there. With starter 3 and players at 1 and 4, the boss is 4.
  game_.nBossSeatNum = startSeat_;
  game_.nBossSeatNum = LiveFromBoss().front()->seat;  // the next player, if the starter has left

  Kavrin::StartCard_Ntf notice;
  notice.roomNum = setup.room.rid;
  notice.goldenStageActive = Is("gauge");
  notice.pSC.distUser = game_.nBossSeatNum;
  notice.pSC.seedMoney = ante;
  for (Hand& hand : hands_) {
    Kavrin::StartUserInfo& player = notice.pSC.startUi.emplace_back();
    player.seatNum = hand.seat;
    player.pid = hand.guest->Id();
    // The amounts are noted before the ante is taken, so clients receive what each player had at
    // the start.
    player.money = Chips(*hand.guest);
    player.buyinMoney = Stack(*hand.guest);
    // A player with less than the ante puts in all he has and stays in the hand.
    Put(hand, std::min(ante, Stack(*hand.guest)));
  }
  for (const GuestPtr& guest : Guests()) {
    const Hand* own = HandOf(*guest);
    notice.pid = guest->Id();
    // One notice serves all guests in turn. Filling it with backs removes the previous guest's
    // cards, and onlookers see nothing else.
    notice.pSC.card.fill(kBackOfCard);
    if (own) std::ranges::copy(own->cards, notice.pSC.card.begin());
    // Comes after the cards are copied, because a game may derive its fields from them, as Badugi
    // does with sortCard.
    DescribeStart(own, notice.pSC);
    Send(*guest, notice);
  }
}

// --- betting ------------------------------------------------------------------------------------

void CardRoom::Put(Hand& hand, int64_t amount) {
  // paid lasts for the whole hand and decides the pots; paidInRound starts again in each betting
  // round and decides what there is to call.
  Pay(*hand.guest, -amount);
  hand.paid += amount;
  hand.paidInRound += amount;
}

int64_t CardRoom::Pot() const {
  int64_t pot = 0;
  // Folded hands are counted too, since their money stays in the pot.
  for (const Hand& hand : hands_) pot += hand.paid;
  return pot;
}

int64_t CardRoom::ToCall(const Hand& hand) const {
  // Compares with the highest bet of the round, even if its owner has folded since. The result is
  // never negative, and hands_ must not be empty.
  return std::ranges::max_element(hands_, {}, &Hand::paidInRound)->paidInRound - hand.paidInRound;
}

// A raise is the call and then a part of the pot as it would be after the call.
Kavrin::ButtonInfo CardRoom::Offer(const Hand& hand) {
  using enum Kavrin::GAMEROOM_TYPE;
  // With 1000 in the pot and 200 to call, pot is 1200 here: half a pot costs 200 + 600 = 800, and
  // a full one 1400.
  const int64_t stack = Stack(*hand.guest), call = ToCall(hand), pot = Pot() + call;
  int64_t reach = 0;  // the most that another player could match
  for (const Hand& other : hands_)
    if (&other != &hand && !other.hasFolded)
      reach = std::max(reach, other.paidInRound + Stack(*other.guest) - hand.paidInRound);

  Kavrin::ButtonInfo offer;
  offer.seatNum = hand.seat;
  // A code of 0 means that the button is closed, so whatever isn't opened below can't be pressed.
  offer.bBtn.resize(IndexOf(BETBUTTON_COUNT));
  offer.betMoney.resize(IndexOf(BETBUTTON_COUNT));
  auto open = [&](BETBUTTON_INDEX button, int64_t amount) {
    const int kind = static_cast<int>(button);
    // A bet that takes the whole stack is marked as all in, with the kind of bet added so that Bet
    // can recover it. The amount is capped at the stack, which lets a short player call for less.
    offer.bBtn[IndexOf(button)] = amount >= stack           ? kAllInButton + kind
                                  : button == BETBUTTON_MAX ? kMaxButton + kind
                                                            : kOpenButton;
    offer.betMoney[IndexOf(button)] = std::min(amount, stack);
  };
  open(BETBUTTON_DIE, 0);
  open(call == 0 ? BETBUTTON_CHECK : BETBUTTON_CALL, call);
  // No raise is offered after two in this round, nor when the stack covers no more than the call,
  // nor when no opponent could match more than the call.
  if (hand.raises >= kRaisesInRound || stack <= call || reach <= call) return offer;
  // With nothing to call, the smallest bet is one stake; against a bet, the corresponding button
  // costs twice the call.
  if (call == 0) open(BETBUTTON_BASIC, setup.channel.stake);
  if (call > 0) open(BETBUTTON_DOUBLE, 2 * call);
  open(BETBUTTON_QUATER, call + pot / 4);
  open(BETBUTTON_HALF, call + pot / 2);
  open(BETBUTTON_FULL, call + pot);
  if (setup.roomType == GAMEROOM_TYPE_1VS1 || setup.roomType == GAMEROOM_TYPE_GOLD_FRIEND)
    open(BETBUTTON_MAX, reach);
  return offer;
}

// Round the table from the boss, until all who still can have acted and matched the highest bet.
Routine CardRoom::BettingRound() {
  // What was paid in earlier rounds, or as the ante, no longer counts towards a call. It remains
  // in paid.
  for (Hand& hand : hands_) {
    hand.paidInRound = hand.raises = 0;
    hand.hasActed = false;
  }
  auto canBet = [this](const Hand& hand) { return !hand.hasFolded && Stack(*hand.guest) > 0; };
  auto isDue = [&](const Hand* hand) {
    // Whoever has chips must answer a higher bet. Without one he gets a turn just if he hasn't
    // acted and at least two can still bet, so a single player with chips among others who are all
    // in isn't asked to check.
    return IsContested() && canBet(*hand) &&
           (ToCall(*hand) > 0 || (!hand->hasActed && std::ranges::count_if(hands_, canBet) > 1));
  };
  const std::vector<Hand*> order = LiveFromBoss();
  // Conditions are tested anew before each turn, because every action can change who is due. A
  // raise makes earlier players due again, and the limit on raises brings the round to an end.
  while (std::ranges::any_of(order, isDue))
    for (Hand* hand : order)
      if (isDue(hand)) co_await BettingTurn(*hand);
}

Routine CardRoom::BettingTurn(Hand& hand) {
  Kavrin::BettingTurn_Ntf notice;
  notice.turn.round = game_.nRound;
  notice.turn.seatNum = game_.curPlayer = hand.seat;
  notice.turn.pid = hand.guest->Id();
  notice.turn.betInfo = Offer(hand);
  // The other players' possible bets are sent along, as they stand before this turn. Those without
  // chips have no choice to make and are left out.
  for (const Hand* other : LiveFromBoss())
    if (other != &hand && Stack(*other->guest) > 0)
      notice.turn.betInfoList.push_back(Offer(*other));
  Prompt([this, notice](const Guest& guest) { Send(guest, notice); });

  // Set before the wait, as Bet refuses requests while it is null and the wait ends when Act
  // clears it.
  bettor_ = &hand;
  const bool isComputer = hand.guest->IsComputer();
  // The bet arrived in time and Bet has already carried it out; going on would make him act twice.
  if (co_await Phase(isComputer ? kThinkingSeconds : kTurnSeconds, [&] { return !bettor_; }))
    co_return;
  if (!isComputer) NoteMissedTurn(*hand.guest);
  // An absent player keeps his hand as long as that costs nothing.
  Act(hand, isComputer ? ComputersBet(hand) : ToCall(hand) == 0 ? BETBUTTON_CHECK : BETBUTTON_DIE);
}

// Only the kind of bet is the client's; the amount is that of the offer.
void CardRoom::Bet(Guest& guest, const Kavrin::UserBetting_Req& request,
                   Kavrin::UserBetting_Ans& answer) {
  auto button = static_cast<BETBUTTON_INDEX>(request.betInfo.btn);
  // An all-in button carries 200 plus the kind of bet, so the remainder by 100 gives the kind
  // back.
  if (button == BETBUTTON_ALLIN)
    button = static_cast<BETBUTTON_INDEX>(request.betInfo.buttonType % 100);
  // The range is checked before the button is used as an index. The offer is then worked out
  // afresh, so a button that isn't open now is refused.
  if (!bettor_ || bettor_->guest.get() != &guest || button < BETBUTTON_CHECK ||
      button >= BETBUTTON_COUNT || Offer(*bettor_).bBtn[IndexOf(button)] == 0) {
    answer.errorCode = kInvalidState;
    return;
  }
  if (HasTimedOut(request)) NoteMissedTurn(guest);
  Act(*bettor_, button);
}

// Clients fold by themselves before the operator would.
bool CardRoom::HasTimedOut(const Kavrin::UserBetting_Req& fold) {
  return fold.betInfo.buttonType ==
         static_cast<int>(Kavrin::BETBUTTON_STATE::BETBUTTON_STATE_TIMEOVER);
}

// The better its hand, the more often a computer raises, and the dearer a call may be.
BETBUTTON_INDEX CardRoom::ComputersBet(const Hand& hand) {
  const Kavrin::ButtonInfo offer = Offer(hand);
  auto isOpen = [&](BETBUTTON_INDEX button) { return offer.bBtn[IndexOf(button)] != 0; };
  const BETBUTTON_INDEX stay = isOpen(BETBUTTON_CHECK) ? BETBUTTON_CHECK : BETBUTTON_CALL;
  // Arranged hands come before any judgement of the cards. With "sidepots" the computers bet the
  // full pot while that is open, and in the other arranged hands they stay in, so that the hand
  // reaches its showdown.
  if (Is("foldwin")) return BETBUTTON_DIE;
  if (Is("sidepots") && isOpen(BETBUTTON_FULL)) return BETBUTTON_FULL;
  if (isArranged_) return stay;

  const int grade = std::min(Rank(hand.cards).code, 5);
  // A hand of code 5 or better raises in 5 of 20 cases, one of code 0 in none. A computer raises
  // of its own accord at most once in a round.
  if (hand.raises == 0 && luck.Below(20) < grade) {
    constexpr BETBUTTON_INDEX kRaises[] = {BETBUTTON_BASIC, BETBUTTON_DOUBLE, BETBUTTON_QUATER,
                                           BETBUTTON_HALF,  BETBUTTON_HALF,   BETBUTTON_FULL};
    // Half a pot stands twice in the list and so has double the chance. If the chosen button is
    // closed, the computer goes on as if it hadn't wanted to raise.
    if (BETBUTTON_INDEX raise = kRaises[luck.Below(std::size(kRaises))]; isOpen(raise))
      return raise;
  }
  const bool isDear = ToCall(hand) > 2 * setup.channel.stake;
  // Below gives 0 to 6. With grade 0, the values 2 to 6 fold, in 5 of 7 cases; with grade 5 none
  // exceeds 6, so it stays in at any price.
  return isDear && luck.Below(7) > grade + 1 ? BETBUTTON_DIE : stay;
}

void CardRoom::Act(Hand& hand, BETBUTTON_INDEX button) {
  // The offer depends on the stack and the bets, so it is taken before Put changes them. The same
  // goes for the comparison that counts a raise.
  const Kavrin::ButtonInfo offer = Offer(hand);
  const int64_t amount = offer.betMoney[IndexOf(button)];
  if (amount > ToCall(hand)) ++hand.raises;
  Put(hand, amount);
  hand.hasActed = true;
  hand.hasFolded = button == BETBUTTON_DIE;
  // A player who has folded is no longer held to the table, so ForceOut can send him away before
  // the hand is over.
  hand.guest->isPlaying = !hand.hasFolded;
  // Ends the wait in BettingTurn. Clearing the prompt keeps newcomers from being shown the turn
  // that has just ended.
  bettor_ = nullptr;
  prompt_ = nullptr;
  game_.curPlayer = -1;

  Kavrin::UserBetting_Ntf notice;
  notice.lawLimitWarning = notice.lawLimitMax = kLossWarning;
  if (Is("losslimit") && !hand.guest->IsComputer()) notice.playLimitMoney = -kLossWarning;
  Kavrin::BettingInfo& bet = notice.bet;
  bet.round = game_.nRound;
  bet.seatNum = hand.seat;
  bet.pid = hand.guest->Id();
  bet.btn = static_cast<int>(button);
  bet.buttonType = offer.bBtn[IndexOf(button)];
  bet.money = Chips(*hand.guest);
  bet.buyinMoney = Stack(*hand.guest);
  // Stack and pot are reported as they are after the bet, together with the bet itself.
  bet.nowBat = amount;
  bet.totBat = Pot();
  bet.bossSeatNum = game_.nBossSeatNum;
  for (const GuestPtr& guest : Guests()) {
    const Hand* own = HandOf(*guest);
    // Differs from guest to guest, so it is filled in just before sending. Onlookers and folded
    // players get 0.
    bet.myCallMoney = own && !own->hasFolded ? ToCall(*own) : 0;
    Send(*guest, notice);
  }
}

// --- the result ---------------------------------------------------------------------------------

void CardRoom::Settle() {
  std::vector<PotClaim> claims;
  // Claims stand in the same order as hands_, so an index fits both. A folded hand brings its
  // money but no strength, and so can't win.
  for (const Hand& hand : hands_)
    claims.push_back(
        {hand.paid, hand.hasFolded ? std::nullopt : std::optional(Rank(hand.cards).strength)});
  const std::vector<PotShare> shares = SharePots(claims);
  // An empty strength ranks below any other, so this is the strongest hand still in. Of equal
  // hands the one at the lowest seat is taken.
  const Hand& best =
      hands_[std::ranges::max_element(claims, {}, &PotClaim::strength) - claims.begin()];

  Kavrin::GameOverResult_Ntf notice;
  Kavrin::GameOverResult& result = notice.result;
  result.gameCode = setup.room.gameCode;
  result.playerCnt = static_cast<int>(hands_.size());
  result.bOpen = IsContested();
  result.isFoldWin = !IsContested();
  // The jackpot needs a showdown and a hand that is good enough. Unless it was asked for, it also
  // needs a room that isn't for chips and at least four hands.
  result.bJackPot = IsContested() && Rank(best.cards).code >= LowestJackpotHand() &&
                    (Is("jackpot") || (!IsForChips() && hands_.size() >= 4));
  if (result.bJackPot) {
    // A winner takes the whole jackpot and a new one begins at 1000 stakes. The hundredth of the
    // pot added below then goes to the new one.
    result.JackPotMoney = std::exchange(jackpot_, 1000 * setup.channel.stake);
    Pay(*best.guest, result.JackPotMoney);
  }
  jackpot_ += Pot() / 100;  // the house's contribution

  for (size_t i = 0; i < hands_.size(); ++i) {
    // His entry in regulars_ is gone, so paying him would throw. What he bet is already in the
    // shares of the others.
    if (hands_[i].guest->seat < 0) continue;  // he has folded and left
    result.Ui.at(i) = ResultOf(hands_[i], shares[i].won, shares[i].returned);
    if (shares[i].won > 0) result.nWinnerSeatNum.push_back(hands_[i].seat);
    // Has to follow ResultOf, which fills in the name of the hand, and precede the clearing of
    // hands_, which Pot needs.
    if (&hands_[i] == &best) NoteHistory(result.Ui[i].jokbo);
    hands_[i].guest->isPlaying = false;
  }
  // The variable best refers into hands_, so its seat is read before the hands are cleared.
  startSeat_ = best.seat;
  lastResult_ = result;
  hands_.clear();
  game_.nBossSeatNum = -1;
  SendToAll(notice);
  for (const GuestPtr& guest : Guests()) SendJackpot(*guest);
}

Kavrin::GameOverInfo CardRoom::ResultOf(const Hand& hand, int64_t won, int64_t returned) {
  const Guest& guest = *hand.guest;
  Pay(guest, won + returned);
  // Asked after the payment, so that just those who can't pay the next stake bring new money from
  // their remaining chips.
  if (Stack(guest) < setup.channel.stake) BuyIn(guest);
  Kavrin::RoomGameRecord& record = regulars_[&guest].record;
  // Players who split a pot each count a win. Getting back an unmatched bet alone counts as a
  // loss.
  ++(won > 0 ? record.win : record.lose);
  if (record.win + record.lose == 1) ++history_.totPlayerCount;  // his first hand here
  ++hand.guest->record->hands;
  hand.guest->record->wins += won > 0;
  record.winning = won > 0 ? record.winning + 1 : 0;

  Kavrin::GameOverInfo result;
  result.pid = guest.Id();
  result.seatNum = hand.seat;
  result.nickName = guest.player->account.nickName;
  result.roomGameRecord = record;
  // A winner is shown the whole sum he won, his own bets not deducted. Someone who paid 500 and
  // had 200 returned is shown -300.
  result.nResultMoney = won > 0 ? won : returned - hand.paid;
  // Cards are laid open just at a showdown and for those still in. Otherwise the name of the hand
  // stays empty, which NoteHistory takes as a win by folding.
  if (IsContested() && !hand.hasFolded) {
    const HandValue value = Rank(hand.cards);
    result.nCard = hand.cards;
    result.jokbo.key = value.nameKey;
    result.nJokbo = value.code;
  }
  // Comes before the account is copied into the result, since it may change the gold bank.
  if (!guest.IsComputer()) AddAskedExtras(guest, result);
  const Kavrin::UserInfo_VPClient& account = guest.player->account;
  result.money = Chips(guest);
  result.buyinMoney = Stack(guest);
  result.buyinMoneyResidual = Chips(guest) - Stack(guest);
  result.gold = account.coin;
  result.goldBank = account.goldBank;
  result.goldBankFloat = account.goldBankFloat;
  result.members_grade = account.members_grade;
  return result;
}

void CardRoom::AddAskedExtras(const Guest& guest, Kavrin::GameOverInfo& result) {
  constexpr int64_t kGold = 12, kGauge = 100;
  Kavrin::UserInfo_VPClient& account = guest.player->account;
  if (Is("gold") || Is("gauge")) {
    // The sum is written into the result and added to the bank in one step, so both agree.
    account.goldBank += result.nResultGold = kGold;
    result.goldEventMuliply = 2;
  }
  if (Is("gauge")) {
    result.goldenGageMax = result.goldenGageGet = kGauge;
    result.goldenGageToGold = kGold;
  }
  if (Is("bankfull")) {
    // Fills the bank up to its limit, but doesn't lower one that already holds more.
    account.goldBank = std::max(account.goldBank, account.members_limitGoldBank);
    result.nResultGold = -1;
  }
  if (Is("chance")) result.chanceGoal = Kavrin::ChanceItemGoal::GOAL_JOKBO_HIGH;
  if (Is("angel")) {
    result.enableAllinAngel = true;
    result.countAllinAngel = 1;
    result.maxCountAllinAngel = 3;
    result.chanceGoal = Kavrin::ChanceItemGoal::GOAL_ALLIN;
  }
}

void CardRoom::NoteHistory(const Kavrin::KeyString& winningHand) {
  constexpr size_t kHandsKept = 5;
  Kavrin::GameResult hand;
  // Counted first, as the average below divides by it; for the first hand it is 1.
  hand.playCount = ++history_.totPlayCount;
  hand.jokbo = winningHand;
  if (hand.jokbo.key.empty()) hand.jokbo.key = "TEXT_GCTR_GAMEOVERRESULT_GIVEUPWIN";
  history_.gameResult.insert(history_.gameResult.begin(), hand);
  // The newest result stands in front, so the oldest falls off. The minimum keeps resize from
  // padding a short list with empty results.
  history_.gameResult.resize(std::min(history_.gameResult.size(), kHandsKept));
  history_.maxPot = std::max(history_.maxPot, Pot());
  // Pots of 300 and 500 give a sum of 800 over two hands, and so an average of 400. The sum is
  // kept in allPots_, so rounding doesn't build up.
  history_.averagePot = (allPots_ += Pot()) / history_.totPlayCount;
}

}  // namespace client::practice
