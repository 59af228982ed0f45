// The betting time.
#include "practice/tables/blackjack/blackjack_table.h"
#include "protocol/Kavrin/ErrorCode.h"

namespace client::practice {

using enum bj::TBLACKJACKT_GAME_STATE;
using enum bj::TCHIP_BET_BUTTONTYPE;

namespace {
constexpr int kBadBet = static_cast<int>(Kavrin::ErrorCode::ErrorCode_InvalidRequest);
constexpr int kCannotAfford = 6051, kCannotAffordRepeat = 6052, kSideBetTooHigh = 6053,
              kBetTooHigh = 6115, kNothingToRepeat = 6119;
constexpr int kMostIdleHands = 5;
}  // namespace

// Before the deal the main bet is the one placed. Once there are hands it is their sum: a bet of
// 100, split and then doubled on one hand, shows as 300.
bj::ChipBettingInfo BlackjackTable::BetsOf(int seat) {
  const Spot& spot = SpotAt(seat);
  Bets bets = spot.bets;
  if (!spot.hands.empty()) bets[0] = 0;
  for (const Hand& hand : spot.hands) bets[0] += hand.bet;  // with doubles and splits
  bj::ChipBettingInfo info;
  info.seatNum = static_cast<int16_t>(seat);
  for (size_t pot = 0; pot < bets.size(); ++pot)
    if (bets[pot] > 0) {
      bj::ChipBetInfo& bet = info.betting.emplace_back();
      bet.betPotType = static_cast<bj::TCHIP_BET_POTTYPE>(pot);
      bet.betChips = bets[pot];
    }
  return info;
}

std::vector<int16_t> BlackjackTable::CompleteSeats() const {
  return BySeat([](const Spot& spot) -> int16_t { return spot.isComplete; });
}

std::vector<int16_t> BlackjackTable::Streaks() const {
  return BySeat([](const Spot& spot) { return static_cast<int16_t>(spot.streak); });
}

// --- requests -----------------------------------------------------------------------------------

void BlackjackTable::Bet(Guest& guest, const bj::BlackJackUserChipBetting_Req& request,
                         bj::BlackJackUserChipBetting_Ans& answer) {
  // Answers one button for a guest who may hold several seats. A refusal returns before any seat
  // is marked or anyone else is told.
  int seat = answer.seatNum = request.seatNum;
  auto type = answer.buttonType = request.buttonType;
  if (state != TBLACKJACKT_GAME_STATE_BETTIME || !Holds(guest, seat) ||
      std::ranges::count(Players(), At(seat)) == 0) {
    answer.errorCode = kBadBet;
    return;
  }
  // The first list holds the seats whose completion changes, the second those whose bets are
  // reported back.
  std::vector<int> seats = SeatsOf(guest), listed = seats;
  bool completes = false;
  switch (type) {
    case TBUTTON_TYPE_STARTBET:
    case TBUTTON_TYPE_AUTOBET:
      // The client places whatever the answer to an automatic bet lists.
      if (guest.isPlaying && type == TBUTTON_TYPE_AUTOBET) listed.clear();
      // A guest without a main bet repeats his last bets; for one who has bet, the button just
      // closes his betting.
      if (!guest.isPlaying) answer.errorCode = RepeatBets(guest);
      completes = true;
      break;
    case TBUTTON_TYPE_PASS:
      if (guest.isPlaying) answer.errorCode = kBadBet;
      completes = true;
      break;
    case TBUTTON_TYPE_RESET:
      // A reset at the guest's main seat clears all his seats, at another one that seat alone.
      if (seat != guest.seat) listed = {seat};
      for (int each : listed)
        for (size_t pot : {0u, 1u, 2u}) TakeBack(guest, each, pot);
      break;
    case TBUTTON_TYPE_SIDE_RESET: TakeBack(guest, seat, 1); break;
    default: answer.errorCode = AddBet(guest, request, answer.bettingChips);
  }
  if (answer.errorCode != 0) return;

  // Any accepted button that doesn't complete opens the seats again, so a player who adds chips
  // after finishing is waited for once more.
  for (int each : seats) SpotAt(each).isComplete = completes;
  // Judged by the main bets alone, after the button has taken effect.
  guest.isPlaying = std::ranges::any_of(seats, [&](int each) { return SpotAt(each).bets[0] > 0; });
  for (int each : listed) answer.vecBettingInfo.push_back(BetsOf(each));
  bj::BlackJackChipBettingResult_Ntf notice;
  notice.seatNum = answer.seatNum;
  notice.buttonType = type;
  notice.bettingChips = answer.bettingChips;
  notice.vecBettingInfo = answer.vecBettingInfo;
  notice.playerInfo = answer.playerInfo = RecordOf(seat);
  notice.vecCompleteBetting = answer.vecCompleteBetting = CompleteSeats();
  SendToAll(notice, &guest);
}

// Returns an error code. A side bet may be as high as the main bet.
int BlackjackTable::AddBet(Guest& guest, const bj::BlackJackUserChipBetting_Req& request,
                           int64_t& amount) {
  Bets& bets = SpotAt(request.seatNum).bets;
  bool doubles = request.buttonType == TBUTTON_TYPE_X2;
  size_t pot = doubles ? 0 : static_cast<size_t>(request.buttonType);
  if (pot >= bets.size() || (pot == 2 && !rules.sidePot21Plus3Info.use)) return kBadBet;
  // What the pot can still take: with a main bet of 100 and 30 on the side, 70 more. Without a
  // main bet a side pot has no room at all.
  int64_t room = (pot == 0 ? MaxBet() : bets[0]) - bets[pot];
  // Doubling adds the main bet once more. A maximum bet is cut down to the guest's chips instead
  // of being refused.
  amount = doubles            ? bets[0]
           : request.isMaxBet ? std::min(room, Chips(guest))
                              : request.bettingChips;
  if (room <= 0 || amount > room) return pot == 0 ? kBetTooHigh : kSideBetTooHigh;
  if (amount > Chips(guest) || Chips(guest) == 0) return kCannotAfford;
  // The minimum applies to the pot as a whole, so a small addition to a sufficient bet is fine.
  // Doubling an empty bet ends here with 0.
  if (amount < 1 || bets[pot] + amount < setup.channel.stake) return kBadBet;
  Chips(guest) -= amount;
  bets[pot] += amount;
  return 0;
}

// Repeats the bets on all the guest's seats or on none: the total is checked before any chips
// move.
int BlackjackTable::RepeatBets(Guest& guest) {
  int64_t total = 0;
  for (int seat : SeatsOf(guest))
    for (int64_t bet : SpotAt(seat).lastBets) total += bet;
  if (total == 0) return kNothingToRepeat;
  if (total > Chips(guest)) return kCannotAffordRepeat;
  Chips(guest) -= total;
  // Replaces the bets without returning any, which relies on Bet calling this only while the guest
  // isn't playing.
  for (int seat : SeatsOf(guest)) SpotAt(seat).bets = SpotAt(seat).lastBets;
  return 0;
}

void BlackjackTable::TakeBack(Guest& guest, int seat, size_t pot) {
  // Returns and clears in one step, so an empty pot gives back 0.
  Chips(guest) += std::exchange(SpotAt(seat).bets[pot], 0);
}

// Goes through Bet like a client's request, so the same limits and notices apply. The answers are
// dropped.
void BlackjackTable::BetAsComputer(Guest& guest) {
  auto ask = [&](bj::TCHIP_BET_BUTTONTYPE type, int64_t stakes) {
    bj::BlackJackUserChipBetting_Req request;
    request.seatNum = static_cast<int16_t>(guest.seat);
    request.buttonType = type;
    request.bettingChips = stakes * setup.channel.stake;
    bj::BlackJackUserChipBetting_Ans answer;
    Bet(guest, request, answer);
  };
  ask(TBUTTON_TYPE_MAIN_BET, 1 + luck.Below(10));
  if (luck.OneIn(5)) ask(TBUTTON_TYPE_SIDE_BET, 1);
  if (luck.OneIn(5)) ask(TBUTTON_TYPE_21PLUS3SIDE_BET, 1);
  // Either button marks the seat complete, without which the table would wait out the whole
  // betting time. Passing covers a main bet that was refused.
  ask(guest.isPlaying ? TBUTTON_TYPE_STARTBET : TBUTTON_TYPE_PASS, 0);
}

// --- the phase ----------------------------------------------------------------------------------

Routine BlackjackTable::TakeBets() {
  constexpr double kThinking = 1.5, kGrace = 0.5, kLastChips = 0.6;
  state = TBLACKJACKT_GAME_STATE_BETTIME;
  deadline_ = Clock::Real() + BlackjackRules::kBettingSeconds;
  bj::BlackJackChipBettingStart_Ntf start;
  start.limitBettingTime = BlackjackRules::kBettingSeconds;
  start.curRoundCount = static_cast<int16_t>(handsPlayed);
  start.curCards = static_cast<int16_t>(luck.CardsLeft());
  start.maxCards = BlackjackRules::kShoeCards;
  SendToAll(start);

  co_await Phase(kThinking);
  for (const GuestPtr& guest : Players())
    if (guest->IsComputer() && !Is("no-bets")) BetAsComputer(*guest);
  // The thinking time is taken off, so both waits together make the betting time and half a
  // second. It ends early once all seated guests are complete.
  co_await Phase(BlackjackRules::kBettingSeconds - kThinking + kGrace, [this] {
    return std::ranges::all_of(Guests(), [this](const GuestPtr& guest) {
      return guest->seat < 0 || SpotAt(guest->seat).isComplete;
    });
  });

  // Changed before the end is announced, so that Bet refuses whatever arrives from now on.
  state = TBLACKJACKT_GAME_STATE_CARDDEAL;
  bj::BlackJackChipBettingEnd_Ntf end;
  for (int seat : SeatsInPlay()) end.vecBettingInfo.push_back(BetsOf(seat));
  end.vecSeatWinning = Streaks();
  SendToAll(end);
  CountIdleHands();
  co_await Phase(kLastChips);
}

// A player who neither bets nor passes is warned, and in the end becomes a watcher.
void BlackjackTable::CountIdleHands() {
  for (const GuestPtr& guest : Players()) {
    if (guest->IsComputer()) continue;
    int& idle = records_[guest->Id()].idleHands;
    // Five idle hands in a row are needed; one bet or pass starts the count again.
    idle = guest->isPlaying || SpotAt(guest->seat).isComplete ? 0 : idle + 1;
    bj::NonAction_Ntf warning;
    warning.curNonAction = idle;
    warning.maxNonAction = kMostIdleHands;
    Send(*guest, warning);
    if (idle < kMostIdleHands) continue;
    // The count belongs to the player's id, not to the seat. Left at 5, it would unseat him on his
    // next idle hand.
    idle = 0;
    GiveUpReservedSeat(*guest, guest->seat);
  }
}

}  // namespace client::practice
