// One round, from the call to bet to the pay-out.
#include "app/data/game_code.h"
#include "practice/tables/tables.h"
#include "practice/tables/taisai/taisai_table.h"
#include "protocol/Kavrin/GoldSavingBank_Ntf.h"

namespace client::practice::dice_game {

using enum TBET_TYPE;
using enum TJACKPOT_TYPE;
using enum TTAISAI_ANIEND_STATE;
using enum TTAISAI_GAME_STATE;

// The situations of the double bonus and the lucky pot fall on the spots that the player has bet
// on.
TABLE_GAME(TaisaiTable, GAME_CODE_TAISAI,
           {{"small", {1, 2, 6}},
            {"big", {5, 5, 1}},
            {"triple", {4, 4, 4}},
            {"doublebonus", {1, 2, 6}},
            {"lucky", {1, 2, 6}},
            {"minor", {1, 2, 6}},
            {"major", {1, 2, 6}},
            {"grand", {1, 2, 6}},
            {"maxwin", {4, 4, 4}},
            {"saving"},
            {"refund"},
            {"over-money"}})

namespace {

constexpr int16_t kBettingSeconds = 25, kShakeSeconds = 5;
constexpr int kMostIdleRounds = 5, kIdleTooLong = 6120;
constexpr size_t kRoundsRemembered = 200;

// 1 is added because the spots are numbered from 1 to 50.
TBET_TYPE AnySpot(Luck& luck) { return static_cast<TBET_TYPE>(1 + luck.Below(kTaisaiSpots)); }

}  // namespace

// Plays a round as a chain of waits, during which the guests' requests are handled. The handlers
// judge by state what is allowed, so each part sets state before it sends its notice.
Routine TaisaiTable::PlayHand() {
  // Only a created room is in this state. It waits for the owner's CreateStart, and after 15
  // seconds the round begins without it.
  co_await Phase(15, [this] { return state != TTAISAI_GAME_STATE_CREATE; });
  state = TTAISAI_GAME_STATE_WAIT;
  SendToAll(TaisaiWait_Ntf());
  co_await ShownByAll(TTAISAI_ANIEND_STATE_WAIT, 10);

  // Taken before the bets, so that a guest who sits down during the round isn't charged with an
  // idle one.
  std::vector<GuestPtr> dealtIn = Players();
  co_await TakeBets();
  DrawDoubleBonus();
  co_await Phase(1.5);
  DrawLuckySpot();
  co_await Phase(2);
  co_await ThrowDice();
  PayOut();
  KeepBalances();
  for (const GuestPtr& guest : Players())
    if (Is("over-money") && !guest->IsComputer()) MoveExcess(*guest, Chips(*guest) / 2);
  co_await ShownByAll(TTAISAI_ANIEND_STATE_RESULT, 15);

  // Goes before CountIdleRounds, which may send guests away; a computer's comment needs its
  // Bettor, and that goes with the seat.
  for (const GuestPtr& guest : Players()) SendExtras(*guest);
  CountIdleRounds(dealtIn);
  state = TTAISAI_GAME_STATE_WAIT;
}

// Watchers report too.
Routine TaisaiTable::ShownByAll(TTAISAI_ANIEND_STATE animation, double limit) {
  return Reports(animation, limit, [](const Guest&) { return true; });
}

// --- bets ---------------------------------------------------------------------------------------

Routine TaisaiTable::TakeBets() {
  state = TTAISAI_GAME_STATE_START;
  TaisaiGameStart_Ntf start;
  start.jackpotInfo = pots_;
  start.ownerPID = OwnerId();
  SendToAll(start);
  co_await Phase(1.5);

  state = TTAISAI_GAME_STATE_BETTING;
  TaisaiBettingStart_Ntf betting;
  betting.bettingTime = kBettingSeconds;
  // handsPlayed counts finished rounds, so the current one is one more; ThrowDice numbers the
  // history in the same way.
  betting.curRoundCount = handsPlayed + 1;
  betting.jackpotInfo = pots_;
  SendToAll(betting);
  RoutineHandle computers = Forget(LetComputersBet());
  // Ends early once all who sit here, computers included, have declared their bets final. With no
  // bettors at all the condition holds at once.
  co_await Phase(kBettingSeconds, [this] {
    return std::ranges::all_of(bettors_, [](auto& each) { return each.second.isComplete; });
  });
  // Time may run out while computers are still betting; they must not go on into the next state.
  computers.Stop();

  state = TTAISAI_GAME_STATE_BETTINGCOMPLETE;
  SendToAll(TaisaiBettingComplete_Ntf());
  co_await Phase(1);
}

// The computers bet one after another, each after its own pause. Act leads to the handlers that
// serve the clients, so the same limits and refusals apply to them.
Routine TaisaiTable::LetComputersBet() {
  for (const GuestPtr& guest : Players()) {
    if (!guest->IsComputer()) continue;
    co_await RealSeconds(0.4 + 0.1 * luck.Below(6));
    PlaceComputersBets(*guest);
    // Without this the betting would last its full 25 seconds in each round with a computer.
    Act(*guest, &TaisaiTable::Complete);
  }
}

void TaisaiTable::PlaceComputersBets(Guest& computer) {
  // Rebet is refused after a round without bets, as their sum of 0 is below the lowest bet. The
  // computer then bets afresh.
  if (luck.OneIn(4) && Act(computer, &TaisaiTable::Rebet) == 0) return;
  for (int bets = 1 + luck.Below(4); bets > 0; --bets) {
    TaisaiUserBetting_Req bet;
    // One bet in three goes to spot 1 or 2, the others anywhere. A refused bet, such as Small
    // after Big, is simply dropped.
    bet.betType = luck.OneIn(3) ? static_cast<TBET_TYPE>(1 + luck.Below(2)) : AnySpot(luck);
    bet.betValue = setup.channel.stake * (luck.OneIn(3) ? 10 : 1);
    Act(computer, &TaisaiTable::Bet, bet);
  }
  if (!luck.OneIn(6)) return;
  TaisaiUserBettingReset_Req secondThoughts;
  secondThoughts.isAllReset = luck.OneIn(3);
  Act(computer, &TaisaiTable::Reset, secondThoughts);
}

// --- the draws ----------------------------------------------------------------------------------

void TaisaiTable::DrawDoubleBonus() {
  // A set, because Settle counts how often a spot occurs in doubled_: one listed twice would pay
  // three times its gain.
  std::set<TBET_TYPE> spots;
  if (Is("doublebonus")) {
    for (const GuestPtr& guest : Players())
      for (const BetInfo& bet : bettors_.at(guest->Id()).bets)
        if (!guest->IsComputer()) spots.insert(bet.betType);
  } else if (Is("")) {  // a hand that was asked for pays its plain odds
    // Equal draws merge, so fewer spots than count may come out.
    for (int count = luck.Below(4); count > 0; --count) spots.insert(AnySpot(luck));
  }
  state = TTAISAI_GAME_STATE_DOUBLE;
  TaisaiDoubleBonus_Ntf notice;
  notice.vecBetType = doubled_ = {spots.begin(), spots.end()};
  notice.jackpotInfo = pots_;
  // Remembers who may shake the dice in this round. Bounce compares with this, even if the table
  // has another owner by then.
  notice.ownerPID = shaker_ = OwnerId();
  SendToAll(notice);
}

void TaisaiTable::DrawLuckySpot() {
  // In a hand that was asked for there is no lucky spot, except in the four situations below.
  lucky_ = Is("") ? AnySpot(luck) : TBET_TYPE_None;
  // The spot is the first bet of a human player; if several have bet, the last of them in the list
  // decides.
  if (Is("lucky") || Is("minor") || Is("major") || Is("grand"))
    for (const GuestPtr& guest : Players())
      if (!guest->IsComputer() && StakeOf(*guest) > 0)
        lucky_ = bettors_.at(guest->Id()).bets.front().betType;
  state = TTAISAI_GAME_STATE_JACKPOT;
  TaisaiJackPot_Ntf notice;
  notice.betType = lucky_;
  notice.jackpotInfo = pots_;
  SendToAll(notice);

  TaisaiJackPotWin_Ntf winners;
  for (const GuestPtr& guest : Guests()) {
    // All bets of the guest count, not just those on the lucky spot: with a lowest bet of 100 he
    // needs 1000 in total. StakeOf gives 0 for a watcher, who has no Bettor and must not reach the
    // at below.
    if (StakeOf(*guest) < setup.channel.stake * kStakesForLuckyPot) continue;
    Bettor& bettor = bettors_.at(guest->Id());
    if (bettor.On(lucky_) == 0) continue;
    WinJackPotInfo& win = winners.vecWinJackPot.emplace_back();
    win.playerId = guest->Id();
    // Only remembered here; Settle pays it after the dice.
    win.jackpotType = bettor.prize = DrawPrize(*guest);
  }
  if (!winners.vecWinJackPot.empty()) SendToAll(winners);
}

// Tries the rarest prize first, so the 1 in 20 for the minor applies only to draws that missed the
// grand and the major. In a hand that was asked for, chance plays no part: a human player gets the
// named jackpot, and computers fall through to the small prizes.
TJACKPOT_TYPE TaisaiTable::DrawPrize(const Guest& guest) {
  auto draws = [&](std::string_view situation, int oneIn) {
    return Is("") ? luck.OneIn(oneIn) : Is(situation) && !guest.IsComputer();
  };
  if (draws("grand", 1000)) return TJACKPOT_TYPE_GrandJackPot;
  if (draws("major", 100)) return TJACKPOT_TYPE_Major;
  if (draws("minor", 20)) return TJACKPOT_TYPE_Minor;
  // The small prizes 1 to 7 are also the indices into kUnitsOfPrize in TakePrize.
  return static_cast<TJACKPOT_TYPE>(1 + luck.Below(7));
}

// --- the dice -----------------------------------------------------------------------------------

Routine TaisaiTable::ThrowDice() {
  DiceHistoryInfo thrown;
  thrown.dice1 = dice_.dice1 = static_cast<int8_t>(luck.ThrowDie());
  thrown.dice2 = dice_.dice2 = static_cast<int8_t>(luck.ThrowDie());
  thrown.dice3 = dice_.dice3 = static_cast<int8_t>(luck.ThrowDie());
  thrown.round = handsPlayed + 1;
  // Drops the oldest throw, so the list that goes to entering guests never exceeds 200.
  if (history_.size() == kRoundsRemembered) history_.erase(history_.begin());
  history_.push_back(thrown);

  state = TTAISAI_GAME_STATE_DICE;
  TaisaiDice_Ntf notice;
  notice.gauge = luck.Below(11);
  notice.aniReady1 = 1 + luck.Below(2);
  notice.aniShoot = 1 + luck.Below(2);
  notice.aniRotation = luck.Below(360);
  notice.diceCastTime = kShakeSeconds;
  notice.diceInfo = dice_;
  notice.jackpotInfo = pots_;
  SendToAll(notice);
  RoutineHandle computer = Forget(LetComputerShake());
  // Waits 5 + 10 = 15 seconds at most for the reports about the animation.
  co_await ShownByAll(TTAISAI_ANIEND_STATE_DICE, kShakeSeconds + 10);
  computer.Stop();
}

Routine TaisaiTable::LetComputerShake() {
  co_await RealSeconds(1);
  TaisaiDiceBounce_Req shake;
  shake.gauge = 1 + luck.Below(5);
  // The owner is looked up after the pause, as he may have changed. If he isn't the one that
  // DrawDoubleBonus remembered, Bounce refuses.
  if (GuestPtr owner = Owner(); owner && owner->IsComputer())
    Act(*owner, &TaisaiTable::Bounce, shake);
}

// --- the pay-out --------------------------------------------------------------------------------

JackPotInfo TaisaiTable::StartingPots() const {
  // With a lowest bet of 100 the pots start at 5,000, 50,000 and 500,000.
  JackPotInfo pots;
  pots.minor = setup.channel.stake * 50;
  pots.major = setup.channel.stake * 500;
  pots.grandjackpot = setup.channel.stake * 5000;
  return pots;
}

// A jackpot starts again once it is won.
int64_t TaisaiTable::TakePrize(TJACKPOT_TYPE prize) {
  // The channel's code must be 1 to 5. Prize 4 in channel 3 gives 20 * 100 = 2,000; prize 0, a
  // guest who has won nothing, gives 0.
  constexpr int64_t kUnitOfChannel[] = {1, 10, 100, 1'000, 5'000};
  constexpr int64_t kUnitsOfPrize[] = {0, 3, 5, 10, 20, 30, 40, 50};
  switch (prize) {
    // If two guests win the same pot in one round, the first gets what has built up and the second
    // the starting amount.
    case TJACKPOT_TYPE_Minor: return std::exchange(pots_.minor, StartingPots().minor);
    case TJACKPOT_TYPE_Major: return std::exchange(pots_.major, StartingPots().major);
    case TJACKPOT_TYPE_GrandJackPot:
      return std::exchange(pots_.grandjackpot, StartingPots().grandjackpot);
    default: return kUnitsOfPrize[static_cast<int>(prize)] * kUnitOfChannel[setup.channel.code - 1];
  }
}

// Pays one seated guest and readies his Bettor for the next round. The stakes left his account
// when he bet, so a winning spot returns its stake along with the gain, and a losing one needs no
// booking.
GameResultUserInfo TaisaiTable::Settle(Guest& guest, const ThreeDice& dice) {
  Bettor& bettor = bettors_.at(guest.Id());
  GameResultUserInfo result;
  result.seatNum = static_cast<int16_t>(guest.seat);
  result.playerId = guest.Id();
  int64_t paid = result.winJackPotChips = TakePrize(std::exchange(bettor.prize, {}));
  // One allowance for all spots together, used up in the order of their numbers. With 1,000
  // allowed, a gain of 1,500 is cut to 1,000, and later spots return only their stakes. The
  // jackpot doesn't count towards it.
  int64_t allowed = Is("maxwin") ? setup.channel.stake * 10 : MaxBet() * 100;
  for (int number = 1; number <= kTaisaiSpots; ++number) {
    GameResultWinBetInfo win;
    win.betType = static_cast<TBET_TYPE>(number);
    win.betChips = bettor.On(win.betType);
    // 100 on Small at odds of 1 gain 100, or 200 if the spot is doubled; with the stake, 300 are
    // then paid.
    int64_t gain = win.betChips * TaisaiOdds(win.betType, dice) *
                   (1 + std::ranges::count(doubled_, win.betType));
    if (gain == 0) continue;
    result.isMaxWin |= gain >= allowed;
    allowed -= win.gainChips = std::min(gain, allowed);
    paid += win.betChips + win.gainChips;
    result.vecWinBetInfo.push_back(win);
  }
  // The net of the round: with 100 on each of two spots, one of which wins at odds of 1, 200 are
  // paid and the net is 0. That counts as lost below and ends a winning streak.
  result.gainChips = paid - bettor.Total();
  result.chips = Chips(guest) += paid;

  if (!bettor.bets.empty()) {
    MiniProfile& record = bettor.record;
    record.accrueChips += result.gainChips;
    ++(result.gainChips > 0 ? record.winCnt : record.loseCnt);
    record.continueWinCnt = result.gainChips > 0 ? record.continueWinCnt + 1 : 0;
  }
  // A round without bets empties lastBets too. Rebet then has nothing to repeat, and
  // CountIdleRounds recognizes the idle round by it.
  bettor.lastBets = std::exchange(bettor.bets, {});
  bettor.isComplete = false;
  return result;
}

void TaisaiTable::PayOut() {
  state = TTAISAI_GAME_STATE_RESULT;
  ThreeDice dice{dice_.dice1, dice_.dice2, dice_.dice3};
  TaisaiGameResult_Ntf notice;
  for (int number = 1; number <= kTaisaiSpots; ++number)
    if (auto spot = static_cast<TBET_TYPE>(number); TaisaiOdds(spot, dice) > 0)
      notice.vecWinBetType.push_back(spot);
  int64_t stakes = 0;
  for (const GuestPtr& guest : Guests()) {
    // Must be read before Settle, which empties the bets.
    stakes += StakeOf(*guest);
    if (guest->seat >= 0) notice.vecGameResultUserInfo.push_back(Settle(*guest, dice));
  }
  // Each pot grows by a 300th of all stakes, rounded down: 30,000 add 100, and less than 300 add
  // nothing. This follows the prizes, so a round's stakes don't raise its own jackpots.
  for (int64_t* pot : {&pots_.minor, &pots_.major, &pots_.grandjackpot}) *pot += stakes / 300;
  notice.jackpotInfo = pots_;
  SendToAll(notice);
  // Guests who enter before the next draw are told of these two, so they must not outlast the
  // round.
  doubled_.clear();
  lucky_ = TBET_TYPE_None;
}

// Computers comment on their luck; the player gets the notice about his account that he asked for.
void TaisaiTable::SendExtras(Guest& guest) {
  if (guest.IsComputer()) {
    TaisaiEmoji_Req comment;
    // Settle has already updated the streak; above 0 means that the last round with bets was won.
    comment.emojiType = bettors_.at(guest.Id()).record.continueWinCnt > 0
                            ? TEMOJI_TYPE::TEMOJI_TYPE_HAHA
                            : TEMOJI_TYPE::TEMOJI_TYPE_SAD;
    if (luck.OneIn(4)) Act(guest, &TaisaiTable::Emoji, comment);
  } else if (Is("saving")) {
    Kavrin::GoldSavingBank_Ntf notice;
    notice.goldSavingUserData = {SaveGold(guest, setup.channel.stake / 100)};
    Send(guest, notice);
  } else if (Is("refund")) {
    PayInsurance(guest, 10 * setup.channel.stake);
  }
}

// A player who lets too many rounds pass loses his seat.
void TaisaiTable::CountIdleRounds(const std::vector<GuestPtr>& dealtIn) {
  for (const GuestPtr& guest : dealtIn) {
    // Who has stood up since the bets has no Bettor any more, and at would throw.
    if (guest->seat < 0) continue;
    Bettor& bettor = bettors_.at(guest->Id());
    // Only idle rounds in a row count: four and then a bet start again at 0, while the fifth costs
    // the seat. Settle has just moved this round's bets to lastBets.
    bettor.idleRounds = bettor.lastBets.empty() ? bettor.idleRounds + 1 : 0;
    NonAction_Ntf notice;
    notice.curNonAction = bettor.idleRounds;
    notice.maxNonAction = kMostIdleRounds;
    Send(*guest, notice);
    if (bettor.idleRounds >= kMostIdleRounds) SendAway(*guest, kIdleTooLong);
  }
}

}  // namespace client::practice::dice_game
