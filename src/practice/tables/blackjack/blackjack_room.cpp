// The room: snapshots, seats, its owner's rights and the players' records.
#include "practice/tables/blackjack/blackjack_table.h"
#include "protocol/Kavrin/ErrorCode.h"

namespace client::practice {

using enum bj::TBLACKJACKT_GAME_STATE;
using enum Kavrin::TRESERVATION_TYPE;

namespace {
// These codes go into the errorCode of an answer. kStandUpIsReserved doesn't mean a lost request:
// LeaveSeat sends it when the wish is kept and carried out later.
constexpr int kRefused = static_cast<int>(Kavrin::ErrorCode::ErrorCode_InvalidRequest);
constexpr int kSeatIsTaken = 15, kTooFewChips = 1009, kStandUpIsReserved = 50103;
}  // namespace

BlackjackTable::BlackjackTable(const TableSetup& setup)
    : Table(setup), rules(BlackjackRules::OfChannel(setup.channel.code)) {
  // The shoe is filled before any guest is served, because a snapshot reports the cards left even
  // when no hand has begun.
  luck.Shuffle(BlackjackRules::kPacks);
  On(&BlackjackTable::Welcome);
  On(&BlackjackTable::WelcomeBack);
  // One template serves both requests. The request type alone decides whether the first-seat rule
  // or the further-seat rule applies.
  On(&BlackjackTable::TakeSeat<bj::BlackJackTakeSeat_Req>);
  On(&BlackjackTable::TakeSeat<bj::BlackJackTakeSeatMulti_Req>);
  On(&BlackjackTable::LeaveSeat);
  On(&BlackjackTable::Cancel);
  On(&BlackjackTable::ShowProfile);
  On(&BlackjackTable::Bet);
  On(&BlackjackTable::DecideEvenMoney);
  On(&BlackjackTable::DecideInsurance);
  On(&BlackjackTable::Act);
  ServeLeave<bj::BlackJackLeaveRoom_Req>();
  ServeMove<bj::BlackJackMoveRoom_Req>();
  ServeMakeRoom<bj::BlackJackMakeRoom_Req>();
  ServeOwner();
  ServeEmoji<bj::BlackJackEmoji_Req, bj::BlackJackEmoji_Ntf>();
  ServeReports<bj::BlackJackAnimationEnd_Req>();
}

// Walks the seats in rising order, so the list is sorted and holds the guest's further seats as
// well as his first.
std::vector<int> BlackjackTable::SeatsOf(const Guest& guest) const {
  std::vector<int> seats;
  for (int seat = 0; seat < setup.seats; ++seat)
    if (Holds(guest, seat)) seats.push_back(seat);
  return seats;
}

// The main bet alone puts a seat in play; a side bet without one doesn't count. Each call builds a
// new list from the bets of that moment, so it is empty once End has reset the spots.
std::vector<int> BlackjackTable::SeatsInPlay() const {
  std::vector<int> seats;
  for (size_t seat = 0; seat < spots.size(); ++seat)
    if (spots[seat].bets[0] > 0) seats.push_back(static_cast<int>(seat));
  return seats;
}

// --- snapshots ----------------------------------------------------------------------------------

bj::PlayerInfo BlackjackTable::RecordOf(int seat) const {
  // An empty seat keeps -1 in both numbers. For a taken one the exchange moves the number InfoOf
  // gave into ownerSeatNum and writes the asked seat in its place. A guest whose first seat is 2
  // and who also holds 3 appears for seat 3 as seatNum 3, ownerSeatNum 2.
  bj::PlayerInfo record;
  record.seatNum = record.ownerSeatNum = -1;
  if (GuestPtr guest = At(seat)) {
    record = InfoOf<bj::PlayerInfo>(*guest);
    record.ownerSeatNum = std::exchange(record.seatNum, static_cast<int16_t>(seat));
  }
  return record;
}

bj::RoomOwnerInfo BlackjackTable::OwnerInfo() const {
  bj::RoomOwnerInfo info;
  GuestPtr owner = Owner();
  info.seatNum = static_cast<int16_t>(owner ? owner->seat : -1);
  if (owner) info.playerId = owner->Id();
  return info;
}

// Lists all hands of the seat, which are several after a split; curCardListIndex tells which of
// them is being played.
bj::BlackJackCardInfo BlackjackTable::CardsOf(int seat) {
  bj::BlackJackCardInfo cards;
  cards.seatNum = static_cast<int16_t>(seat);
  cards.curCardListIndex = static_cast<int16_t>(SpotAt(seat).current);
  for (const Hand& hand : SpotAt(seat).hands) cards.cardList.push_back(hand.Record());
  return cards;
}

// Before the dealer's turn nothing tells of his second card.
bj::BlackJackCardInfo BlackjackTable::DealerCards() const {
  bj::BlackJackCardInfo cards;
  cards.seatNum = -1;
  if (dealer.cards.empty()) return cards;
  // The comparison relies on the order of the enum: the dealer's turn and the states after it show
  // everything. Before that a hand of the first card alone is recorded, so the sums can't betray
  // the second, and -1 takes its place. With an ace up the sums are 1 and 11.
  if (state >= TBLACKJACKT_GAME_STATE_DEALERTURN)
    cards.cardList.push_back(dealer.Record());
  else
    cards.cardList.emplace_back(Hand{{dealer.cards[0]}}.Record()).lists.push_back(-1);
  return cards;
}

bj::GameInfo BlackjackTable::GameSnapshot() {
  bj::GameInfo game;
  game.gameState = state;
  game.cntRounds = handsPlayed;
  game.maxCards = BlackjackRules::kShoeCards;
  game.curCards = static_cast<int16_t>(luck.CardsLeft());
  // The deadline may already have passed, so the difference is held at 0. The cast drops the
  // fraction: 4.9 seconds become 4.
  game.remainSec = static_cast<int>(std::max(0.0, deadline_ - Clock::Real()));
  game.turnSeatNum = static_cast<int16_t>(turnSeat);
  // ActionsOf looks up the current hand with at(), which throws if the seat has no hands, so it is
  // asked only while somebody has the turn.
  if (turnSeat >= 0) game.turnButtonList = ActionsOf(turnSeat);
  game.dealerCards = DealerCards();
  for (int seat : SeatsInPlay()) {
    game.bettingInfo.push_back(BetsOf(seat));
    // Between the bet and the deal a seat is in play without cards; it then appears among the bets
    // alone.
    if (!SpotAt(seat).hands.empty()) game.playerCards.cardInfoList.push_back(CardsOf(seat));
    if (SpotAt(seat).insurance == 0) continue;
    auto& insurance = game.insuranceInfo.emplace_back();
    insurance.seatNum = static_cast<int16_t>(seat);
    insurance.insuranceChip = SpotAt(seat).insurance;
  }
  return game;
}

template <class Snapshot>
void BlackjackTable::FillSnapshot(Snapshot& snapshot) {
  // The game part must come first, since the room part below copies its card counts.
  snapshot.gameInfo = GameSnapshot();
  bj::RoomInfo& room = snapshot.roomInfo;
  room.rid = setup.room.rid;
  // The room number is the last three digits of the id: 12345 gives 345.
  room.no = room.rid % 1000;
  room.channelCode = static_cast<bj::TCHANNEL_CODE>(setup.channel.code);
  room.maxSeat = setup.seats;
  room.minChips = setup.channel.min;
  room.maxChips = setup.channel.max;
  room.curCards = snapshot.gameInfo.curCards;
  room.maxCards = snapshot.gameInfo.maxCards;
  room.remainCardForShuffle = cutCard_;
  // Empty and closed seats get an entry too, so that a position in either list is the seat number.
  for (int seat = 0; seat < setup.seats; ++seat) {
    snapshot.playerInfos.push_back(RecordOf(seat));
    snapshot.seatInfo.seatStatus.push_back(closedSeats.contains(seat));
  }
  snapshot.ownerInfo = OwnerInfo();
  snapshot.channelCriterion = rules;
}

void BlackjackTable::Welcome(Guest&, const bj::BlackJackQuickStart_Req&,
                             bj::BlackJackQuickStart_Ans& answer) {
  FillSnapshot(answer);
}

void BlackjackTable::WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                                 Kavrin::ReconnectGameServer_Ans& answer) {
  bj::BlackJackReEntryInfo& info = answer.blackJackReEntryInfo;
  FillSnapshot(info);
  info.reservation = guest.reservation;
  // Sums the main bet and both side bets of the guest's last round, for his first seat only. A
  // guest without a seat has no spot to read.
  if (guest.seat >= 0)
    for (int64_t bet : SpotAt(guest.seat).lastBets) info.totalSamebetMoney += bet;
  info.vecCompleteBetting = CompleteSeats();
  info.vecSeatWinning = Streaks();
  info.topGainChipList = BySeat([](const Spot& spot) -> int16_t { return spot.isTopGain; });
}

// --- seats --------------------------------------------------------------------------------------

template <class R>
void BlackjackTable::TakeSeat(Guest& guest, const R& request, typename R::Answer& answer) {
  constexpr bool isFurther = std::same_as<R, bj::BlackJackTakeSeatMulti_Req>;
  int seat = request.seatNum;
  // A first seat is for a guest who has none. A further one must lie right beside his first: from
  // seat 3 he may ask for 2 or 4, but not for 5, even if he already holds 4.
  if (seat < 0 ||
      (isFurther ? guest.seat < 0 || std::abs(seat - guest.seat) != 1 : guest.seat >= 0))
    answer.errorCode = kRefused;
  else if (Chips(guest) < setup.channel.stake)
    answer.errorCode = kTooFewChips;
  if (answer.errorCode != 0) return;

  // While Sit runs, asking_ names the guest whom OnSat leaves out of its notice, as he gets the
  // answer instead. It must be cleared afterwards, or later notices would pass him over.
  asking_ = &guest;
  if (Sit(guest, seat) != 0) answer.errorCode = kSeatIsTaken;
  asking_ = nullptr;
  // This is filled in after a failed Sit too, so the answer then shows whoever holds the seat.
  answer.playerInfo = RecordOf(seat);
  answer.seatNum = request.seatNum;
  answer.ownerSeatNum = static_cast<int16_t>(guest.seat);
  answer.chips = Chips(guest);
}

void BlackjackTable::OnSat(Guest& guest, int seat) {
  auto tell = [&](auto notice) {
    notice.playerInfo = RecordOf(seat);
    SendToAll(notice, asking_);
  };
  // Relies on guest.seat being set by now: if it equals this seat, it is his first, otherwise a
  // further one.
  if (seat == guest.seat)
    tell(bj::BlackJackTakeSeat_Ntf());
  else
    tell(bj::BlackJackTakeSeatMulti_Ntf());
}

void BlackjackTable::LeaveSeat(Guest& guest, const bj::BlackJackStandUp_Req& request,
                               bj::BlackJackStandUp_Ans& answer) {
  int seat = answer.seatNum = request.seatNum;
  // There are four cases: a seat that isn't his is refused; his first seat during a hand is
  // reserved; a further seat with a bet is marked and given up in End; any other is given up at
  // once.
  if (!Holds(guest, seat)) {
    answer.errorCode = kRefused;
  } else if (seat == guest.seat && guest.isPlaying) {
    answer.errorCode = kStandUpIsReserved;
    Reserve(guest, TRESERVATION_TYPE_STANDUP,
            [this](Guest& him) { GiveUpReservedSeat(him, him.seat); });
  } else if (SpotAt(seat).bets[0] > 0) {
    answer.errorCode = kStandUpIsReserved;
    SpotAt(seat).isGivenUp = true;
  } else {
    answer = GiveUpSeat(guest, seat);
  }
}

bj::BlackJackStandUp_Ans BlackjackTable::GiveUpSeat(Guest& guest, int seat) {
  bj::BlackJackStandUp_Ans answer;
  answer.seatNum = static_cast<int16_t>(seat);
  // The answer is filled in before StandUp, while the guest still has his seat number.
  answer.ownerSeatNum = static_cast<int16_t>(guest.seat);
  answer.playerId = guest.Id();
  answer.chips = Chips(guest);
  StandUp(guest, seat);
  return answer;
}

// Runs when a reservation falls due. No request is waiting then, so the answer is sent as a
// message of its own.
void BlackjackTable::GiveUpReservedSeat(Guest& guest, int seat) {
  Send(guest, GiveUpSeat(guest, seat));
}

// The guest himself needs no notice: he gets an answer, or has left.
void BlackjackTable::OnStoodUp(Guest& guest, int seat) {
  // Clears the last bets and the streak too, so the next guest on this seat inherits nothing.
  SpotAt(seat) = {};
  bj::BlackJackStandUp_Ntf notice;
  notice.vecSeatNum = {static_cast<int16_t>(seat)};
  notice.playerId = guest.Id();
  SendToAll(notice, &guest);
}

// The record is keyed by player id and not by seat, so it outlasts a change of seat and ends when
// he leaves the room.
void BlackjackTable::OnLeft(Guest& guest) { records_.erase(guest.Id()); }

void BlackjackTable::Cancel(Guest& guest, const Kavrin::ReservationCancle_Req& request,
                            Kavrin::ReservationCancle_Ans& answer) {
  answer.reservation = request.reservation;
  int seat = answer.seatNum = request.seatNum;
  // A marked further seat is tried first. The exchange both clears the mark and tells whether
  // there was one; if so, the reservation of the guest himself stays as it is.
  if (Holds(guest, seat) && std::exchange(SpotAt(seat).isGivenUp, false)) return;
  // What is cancelled must be what is reserved now, so an outdated request can't remove a newer
  // reservation.
  if (guest.reservation == TRESERVATION_TYPE_NONE || guest.reservation != request.reservation)
    answer.errorCode = kRefused;
  else
    Reserve(guest, TRESERVATION_TYPE_NONE, nullptr);
}

// --- the owner ----------------------------------------------------------------------------------

void BlackjackTable::OnOwnerChanged() {
  bj::RoomOwnerInfo_Ntf notice;
  notice.ownerInfo = OwnerInfo();
  SendToAll(notice);
}

void BlackjackTable::ShowProfile(Guest&, const bj::BlackJackProfileInRoom_Req& request,
                                 bj::BlackJackProfileInRoom_Ans& answer) {
  answer.seatNum = request.seatNum;
  GuestPtr shown = At(request.seatNum);
  if (!shown) {
    answer.errorCode = kRefused;
    return;
  }
  // The index creates an empty record for a player who has not finished a hand here. The room's
  // own counts come from PayOut; the totals below come from the player's lasting record.
  answer.profile = records_[shown->Id()].profile;
  answer.profile.nickName = shown->player->account.nickName;
  answer.profile.totalBet = shown->record->hands;
  answer.profile.totalWin = shown->record->wins;
  answer.profile.totalBJ = shown->record->blackjacks;
}

}  // namespace client::practice
