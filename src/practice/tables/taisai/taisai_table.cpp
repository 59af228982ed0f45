// The room, and the requests of its guests.
#include "practice/tables/taisai/taisai_table.h"

#include "protocol/Kavrin/BErrorCode.h"

namespace client::practice::dice_game {

using enum TBET_TYPE;
using enum TTAISAI_GAME_STATE;

namespace {

using enum Kavrin::BErrorCode;

constexpr int Code(Kavrin::BErrorCode code) { return static_cast<int>(code); }
constexpr int kNotNow = Code(ErrorCode_NotAllowAction),
              kOtherSideIsBet = Code(ErrorCode_NotAllowActionByBet),
              kAlreadyComplete = Code(ErrorCode_NotAllowActionByComplete),
              kAboveMaxBet = Code(ErrorCode_NotAllowActionByMaxBet),
              kBelowMinBet = Code(ErrorCode_BettingSmallThanMinBet),
              kTooFewChips = Code(ErrorCode_NotEnoughChip);

int64_t SumOf(const std::vector<BetInfo>& bets) {
  int64_t sum = 0;
  for (const BetInfo& bet : bets) sum += bet.betValue;
  return sum;
}

}  // namespace

// StartingPots reads setup, which belongs to the base class and so is ready before pots_ is
// initialized.
TaisaiTable::TaisaiTable(const TableSetup& setup) : Table(setup), pots_(StartingPots()) {
  On(&TaisaiTable::Welcome);
  On(&TaisaiTable::WelcomeBack);
  On(&TaisaiTable::GetRoomInfo);
  On(&TaisaiTable::CreateStart);
  On(&TaisaiTable::ShowProfile);
  On(&TaisaiTable::Emoji);
  On(&TaisaiTable::Bet);
  On(&TaisaiTable::Reset);
  On(&TaisaiTable::Rebet);
  On(&TaisaiTable::Complete);
  On(&TaisaiTable::CancelComplete);
  On(&TaisaiTable::Bounce);
  ServeLeave<TaisaiLeaveRoom_Req>();
  ServeMove<TaisaiMoveRoom_Req>();
  ServeMakeRoom<TaisaiMakeRoom_Req>();
  ServeReports<TaisaiAnimationEnd_Req>();
}

int64_t TaisaiTable::Bettor::Total() const { return SumOf(bets); }

// A guest may bet on the same spot repeatedly, and each bet stays a separate entry so that Reset
// can take back the last one. Hence the sum.
int64_t TaisaiTable::Bettor::On(TBET_TYPE spot) const {
  int64_t sum = 0;
  for (const BetInfo& bet : bets) sum += bet.betType == spot ? bet.betValue : 0;
  return sum;
}

// Watchers have no Bettor, and for them the stake is 0. Callers can thus ask about any guest.
int64_t TaisaiTable::StakeOf(const Guest& guest) const {
  auto bettor = bettors_.find(guest.Id());
  return bettor == bettors_.end() ? 0 : bettor->second.Total();
}

// --- the room -----------------------------------------------------------------------------------

std::string TaisaiTable::OwnerId() const { return Owner() ? Owner()->Id() : ""; }

// Rounds up, so 3.2 seconds are shown as 4, and 0 appears only when the time is over or no bets
// are taken.
int TaisaiTable::BettingSecondsLeft() const {
  return state == TTAISAI_GAME_STATE_BETTING ? static_cast<int>(std::ceil(SecondsLeft())) : 0;
}

// Also serves watchers, who aren't in bettors_; their bets are never complete.
EnterPlayerInfo TaisaiTable::PlayerInfoOf(const Guest& guest) const {
  auto info = InfoOf<EnterPlayerInfo>(guest);
  info.isOwner = Owner().get() == &guest;
  auto bettor = bettors_.find(guest.Id());
  info.isBettingComplete = bettor != bettors_.end() && bettor->second.isComplete;
  return info;
}

// Fills the answer to a new guest as well as that to a returning one; both types need the same
// field names. It copies the state as it is, so callers make their changes first.
template <class Entry>
void TaisaiTable::DescribeRoom(const Guest& guest, Entry& entry) {
  // The last three digits of the room's id: 12345 is shown as 345.
  entry.no = static_cast<int>(setup.room.rid % 1000);
  entry.ownerPID = OwnerId();
  entry.jackpotInfo = pots_;
  entry.channelCode = static_cast<TCHANNEL_CODE>(setup.channel.code);
  entry.roomState = state;
  entry.remainSec = BettingSecondsLeft();
  entry.diceInfo = dice_;
  entry.vecDoubleBonus = doubled_;
  entry.jackpotBetType = lucky_;
  entry.vecDiceHistoryInfo = history_;
  entry.myplayerInfo = PlayerInfoOf(guest);
  for (const GuestPtr& each : Guests()) {
    // Watchers are left out; the at below would throw for them.
    if (each->seat < 0) continue;
    entry.vecOrderPlayerInfo.push_back(PlayerInfoOf(*each));
    PlayerBetInfo& bets = entry.vecPlayerBetInfo.emplace_back();
    bets.seatNum = static_cast<int16_t>(each->seat);
    bets.playerID = each->Id();
    bets.vecBetInfo = bettors_.at(each->Id()).bets;
  }
}

void TaisaiTable::Welcome(Guest& guest, const TaisaiQuickStart_Req& request,
                          TaisaiQuickStart_Ans& answer) {
  answer.isCreate = request.casinoQuickStartInfo.requestType ==
                    Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM;
  // Holds PlayHand back until the owner starts the game. Enter connects the first guest before the
  // table runs, so the first round already finds this state, and DescribeRoom reports it.
  if (answer.isCreate) state = TTAISAI_GAME_STATE_CREATE;
  DescribeRoom(guest, answer);
}

// The client comes back without its declaration that the bets are final.
void TaisaiTable::WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                              Kavrin::ReconnectGameServer_Ans& answer) {
  // Comes before DescribeRoom, so that the description shows his bets as open again. If he had
  // declared nothing or the betting is over, this is refused and changes nothing.
  Act(guest, &TaisaiTable::CancelComplete);
  TaisaiReEntryInfo& entry = answer.taisaiReEntryInfo;
  DescribeRoom(guest, entry);
  entry.rid = setup.room.rid;
  entry.totalBetChips = StakeOf(guest);
}

void TaisaiTable::OnSat(Guest& guest, int) {
  // Each seated guest needs an entry, as Settle, DescribeRoom and others look him up with at. It
  // starts out empty: no bets to repeat, no record and no idle rounds.
  bettors_[guest.Id()] = {};
  TaisaiEnterRoom_Ntf notice;
  notice.enterPlayerInfo = PlayerInfoOf(guest);
  SendToAll(notice, &guest);
}

void TaisaiTable::OnStoodUp(Guest& guest, int seat) {
  // The record and the last bets go with the entry; who sits down again starts anew.
  bettors_.erase(guest.Id());
  TaisaiLeaveRoom_Ntf notice;
  notice.seatNum = static_cast<int16_t>(seat);
  notice.playerId = guest.Id();
  notice.ownerPID = OwnerId();
  SendToAll(notice, &guest);
}

void TaisaiTable::OnReservationChanged(Guest& guest) {
  Reservation_Ntf notice;
  notice.playerId = guest.Id();
  notice.reservation = guest.reservation;
  notice.isActive = guest.reservation != Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_NONE;
  SendToAll(notice, &guest);
}

void TaisaiTable::GetRoomInfo(Guest&, const TaisaiGetRoomInfo_Req&, TaisaiGetRoomInfo_Ans& answer) {
  answer.gameState = state;
  answer.remainSec = BettingSecondsLeft();
}

void TaisaiTable::CreateStart(Guest& guest, const TaisaiCreateStart_Req&,
                              TaisaiCreateStart_Ans& answer) {
  // Only the owner can start, and only once. The new state ends the wait at the top of PlayHand.
  if (state == TTAISAI_GAME_STATE_CREATE && guest.Id() == OwnerId())
    state = TTAISAI_GAME_STATE_WAIT;
  else
    answer.errorCode = kNotNow;
}

void TaisaiTable::ShowProfile(Guest&, const TaisaiProfileInRoom_Req& request,
                              TaisaiProfileInRoom_Ans& answer) {
  answer.playerId = request.playerId;
  // Only those who sit here have a record, so a watcher or a guest who has left is refused.
  if (auto bettor = bettors_.find(request.playerId); bettor != bettors_.end())
    answer.miniprofile = bettor->second.record;
  else
    answer.errorCode = kNotNow;
}

// The sender shows his own emoticon when he gets the answer.
void TaisaiTable::Emoji(Guest& guest, const TaisaiEmoji_Req& request, TaisaiEmoji_Ans& answer) {
  if (guest.seat < 0) {
    answer.errorCode = kNotNow;
    return;
  }
  TaisaiEmoji_Ntf notice;
  notice.seatNum = static_cast<int16_t>(guest.seat);
  notice.playerId = guest.Id();
  notice.emojiType = answer.emojiType = request.emojiType;
  SendToAll(notice, &guest);
}

// --- bets ---------------------------------------------------------------------------------------

int TaisaiTable::BettingRefusal(const Guest& guest) const {
  // Gives 0 if the guest may change his bets. Membership in Players is checked before the at,
  // which would throw for a watcher. kAlreadyComplete therefore also says that betting is open and
  // he takes part, which CancelComplete builds on.
  if (state != TTAISAI_GAME_STATE_BETTING ||
      std::ranges::count(Players(), &guest, &GuestPtr::get) == 0)
    return kNotNow;
  return bettors_.at(guest.Id()).isComplete ? kAlreadyComplete : 0;
}

// The highest bet applies to all of a guest's bets in the round: with a limit of 1,000 and 800
// placed, 300 more are refused. Subtracting on the right keeps a huge amount from overflowing.
// Amounts of 0 or less pass the first two checks and end as below the lowest bet.
int TaisaiTable::StakeRefusal(const Guest& guest, int64_t chips) const {
  if (chips > MaxBet() - StakeOf(guest)) return kAboveMaxBet;
  if (chips > Chips(guest)) return kTooFewChips;
  return chips < setup.channel.stake ? kBelowMinBet : 0;
}

// Callers must have checked the bet, as nothing is refused here. The chips leave the account at
// once, so Chips is what remains to bet with, and isPlaying keeps the guest at the table until the
// hand is over if he takes a new ticket.
void TaisaiTable::Place(Guest& guest, const BetInfo& bet) {
  bettors_.at(guest.Id()).bets.push_back(bet);
  Chips(guest) -= bet.betValue;
  guest.isPlaying = true;
}

void TaisaiTable::Bet(Guest& guest, const TaisaiUserBetting_Req& request,
                      TaisaiUserBetting_Ans& answer) {
  BetInfo bet;
  bet.betType = answer.betType = request.betType;
  // The largest bet is what both the limit and the account still allow: with a limit of 1,000, 400
  // placed and 250 chips left, it is 250. If less than the lowest bet remains, StakeRefusal turns
  // it down.
  bet.betValue =
      request.isMaxBet ? std::min(MaxBet() - StakeOf(guest), Chips(guest)) : request.betValue;
  // Has to pass before the at below, since a watcher has no Bettor.
  if ((answer.errorCode = BettingRefusal(guest)) != 0) return;
  const Bettor& bettor = bettors_.at(guest.Id());
  // The type comes from the client, so anything outside the range of spots is refused. Small and
  // Big exclude each other within a round, while more on the same side is allowed.
  if (bet.betType < TBET_TYPE_Small || bet.betType > TBET_TYPE_Six)
    answer.errorCode = kNotNow;
  else if ((bet.betType == TBET_TYPE_Small && bettor.On(TBET_TYPE_Big) > 0) ||
           (bet.betType == TBET_TYPE_Big && bettor.On(TBET_TYPE_Small) > 0))
    answer.errorCode = kOtherSideIsBet;
  else
    answer.errorCode = StakeRefusal(guest, bet.betValue);
  if (answer.errorCode != 0) return;

  // Precedes the notice, so that the chips and the total sent already include this bet. bettor is
  // a reference and sees the new entry.
  Place(guest, bet);
  TaisaiUserBetting_Ntf notice;
  notice.seatNum = static_cast<int16_t>(guest.seat);
  notice.playerId = guest.Id();
  notice.betType = bet.betType;
  notice.betValue = answer.betValue = bet.betValue;
  notice.chips = answer.chips = Chips(guest);
  answer.totalBetChips = bettor.Total();
  SendToAll(notice, &guest);
}

// Takes back the last bet, or all.
void TaisaiTable::Reset(Guest& guest, const TaisaiUserBettingReset_Req& request,
                        TaisaiUserBettingReset_Ans& answer) {
  // A stake of 0 is refused first, so there is at least one bet and back is valid below.
  if ((answer.errorCode = StakeOf(guest) == 0 ? kNotNow : BettingRefusal(guest)) != 0) return;
  Bettor& bettor = bettors_.at(guest.Id());
  if (request.isAllReset) {
    // The exchange empties the list and returns the old bets in one step, so each is paid back
    // once.
    Chips(guest) += SumOf(std::exchange(bettor.bets, {}));
  } else {
    BetInfo last = bettor.bets.back();
    bettor.bets.pop_back();
    Chips(guest) += last.betValue;
    answer.subbetInfo.betType = last.betType;
    answer.subbetInfo.subValue = last.betValue;
    // What is left on that spot, not in total: of 100 and then 300 on one spot, the 300 go back
    // and 100 remain.
    answer.subbetInfo.resultValue = bettor.On(last.betType);
  }
  // With no bets left he is no longer in the hand, and GiveUpSeat can send him away at once.
  guest.isPlaying = !bettor.bets.empty();
  TaisaiUserBettingReset_Ntf notice;
  notice.seatNum = static_cast<int16_t>(guest.seat);
  notice.playerId = guest.Id();
  notice.isAllReset = answer.isAllReset = request.isAllReset;
  notice.subbetInfo = answer.subbetInfo;
  notice.chips = answer.chips = Chips(guest);
  answer.totalBetChips = bettor.Total();
  SendToAll(notice, &guest);
}

void TaisaiTable::Rebet(Guest& guest, const TaisaiUserRebetting_Req&,
                        TaisaiUserRebetting_Ans& answer) {
  // Allowed only while nothing is placed. The old bets obeyed the rule about Small and Big among
  // themselves, so they can't break it now.
  if ((answer.errorCode = StakeOf(guest) > 0 ? kNotNow : BettingRefusal(guest)) != 0) return;
  const Bettor& bettor = bettors_.at(guest.Id());
  // Checks the sum as a whole, so either all the old bets are placed or none. After a round
  // without bets the sum is 0 and is refused as too low.
  if ((answer.errorCode = StakeRefusal(guest, SumOf(bettor.lastBets))) != 0) return;
  // Place adds to bets and leaves lastBets alone, so the loop's vector doesn't change under it.
  for (const BetInfo& bet : bettor.lastBets) Place(guest, bet);
  TaisaiUserRebetting_Ntf notice;
  notice.playerId = guest.Id();
  notice.vecBetInfo = answer.vecBetInfo = bettor.bets;
  notice.chips = answer.chips = Chips(guest);
  answer.totalBetChips = bettor.Total();
  SendToAll(notice, &guest);
}

void TaisaiTable::Complete(Guest& guest, const TaisaiUserBettingComplete_Req&,
                           TaisaiUserBettingComplete_Ans& answer) {
  if ((answer.errorCode = BettingRefusal(guest)) != 0) return;
  // Blocks further bets and resets until it is cancelled. When the last bettor sets it, the wait
  // in TakeBets ends early; Settle clears it for the next round.
  bettors_.at(guest.Id()).isComplete = true;
  TaisaiUserBettingComplete_Ntf notice;
  notice.playerId = guest.Id();
  SendToAll(notice, &guest);
}

void TaisaiTable::CancelComplete(Guest& guest, const TaisaiUserBettingCompleteCancel_Req&,
                                 TaisaiUserBettingCompleteCancel_Ans& answer) {
  // The one result that means there is something to cancel: a 0 says that nothing was declared,
  // and kNotNow that the betting is over or he doesn't take part.
  if (BettingRefusal(guest) != kAlreadyComplete) {
    answer.errorCode = kNotNow;
    return;
  }
  bettors_.at(guest.Id()).isComplete = false;
  TaisaiUserBettingCompleteCancel_Ntf notice;
  notice.playerId = guest.Id();
  SendToAll(notice, &guest);
}

// The strength only chooses the animation.
void TaisaiTable::Bounce(Guest& guest, const TaisaiDiceBounce_Req& request,
                         TaisaiDiceBounce_Ans& answer) {
  // Only the guest whom DrawDoubleBonus chose can shake, and only while the dice are shown.
  if (state != TTAISAI_GAME_STATE_DICE || guest.Id() != shaker_) {
    answer.errorCode = kNotNow;
    return;
  }
  // Allows one shake a round: no guest's id matches the empty one, so a second request is refused.
  shaker_.clear();
  TaisaiDiceBounce_Ntf notice;
  // Values outside the range are moved to its ends: 0 becomes 1 and 9 becomes 5.
  notice.gauge = std::clamp(request.gauge, 1, 5);
  SendToAll(notice, &guest);
}

}  // namespace client::practice::dice_game
