// The practice operator's Baccarat: a shoe of eight packs, classic or Super Six.
#include "app/data/game_code.h"
#include "practice/tables/baccarat/baccarat_rules.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/BErrorCode.h"
#include "protocol/Kavrin/BanishFromRoom_Ntf.h"
#include "protocol/Kavrin/CasinoServerNotice_Ntf.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/baccarat.h"

namespace client::practice {
namespace {

using namespace Kavrin::Baccarat;
using namespace BaccaratRules;
using Kavrin::BErrorCode;
using Kavrin::ErrorCode;
using enum TBACCARAT_ANIEND_STATE;
using enum TBACCARAT_GAME_STATE;
using enum TBUTTON_TYPE;

// With eight packs, 416 cards, the cut card turns up once 371 have been drawn.
constexpr int kPacks = 8, kBehindCutCard = 45;
constexpr int kMostIdleRounds = 10;  // then the player is stood up
constexpr double kPatience = 20;     // with a client that is late

using Stakes = std::array<int64_t, kSpots>;

// Without a start value std::reduce begins from a zero of the element type, so the sum stays 64
// bits wide.
int64_t Sum(const Stakes& stakes) { return std::reduce(stakes.begin(), stakes.end()); }
constexpr int CodeOf(auto code) { return static_cast<int>(code); }

// The client explains a refused bet by this general code, not by the finer ones of bets.
constexpr auto kNotAllowed = static_cast<BErrorCode>(ErrorCode::ErrorCode_InvalidRequest);

// One table, whose rounds run in PlayHand while requests are answered during its waits. A stake
// leaves the guest's chips when Raise accepts it and lies in his Seat until Settle pays it out or
// a reset returns it, so chips and stakes must change together.
class BaccaratTable : public Table {
 public:
  explicit BaccaratTable(const TableSetup& setup);

 protected:
  Routine PlayHand() override;
  void OnSat(Guest& guest, int seat) override;
  void OnStoodUp(Guest& guest, int seat) override;
  void OnKicked(Guest& guest) override;
  void OnOwnerChanged() override;

 private:
  // The state of a seat since its present player sat down.
  struct Seat {
    Stakes stakes{};
    // Whole rounds, side bets included: Settle stores the stakes in the one or the other by the
    // main bet they held.
    Stakes lastOnPlayer{}, lastOnBanker{};  // for rebets
    // Closes the seat to further buttons until TakeBets clears it for the next round.
    bool hasPassed = false;
    // TakeBets counts up in advance and Act sets it back to 0, so what is left after the round is
    // the number of rounds without a button.
    int idleRounds = 0;
    int16_t streak = 0;
    PlayerProfile record;
  };

  // --- the room
  bool IsClassic() const { return setup.room.customMode != 0; }
  // The limit holds for one spot, not for the sum of a player's stakes.
  int64_t MaxBet() const { return setup.channel.stake * 1000; }
  // The guest must be seated: a watcher's seat is negative, which at() rejects by throwing.
  Seat& SeatOf(const Guest& guest) { return seats_.at(guest.seat); }
  PlayerInfo RecordOf(const Guest& guest);
  BettingInfo BetsOf(const Guest& guest);
  RoomOwnerInfo OwnerRecord() const;
  template <class Snapshot>
  void Describe(Snapshot& snapshot, const Guest& forWhom);
  void Welcome(Guest& guest, const BaccaratQuickStart_Req&, BaccaratQuickStart_Ans& answer);
  void WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans& answer);
  void TakeSeat(Guest& guest, const BaccaratTakeSeat_Req& request, BaccaratTakeSeat_Ans& answer);
  void ShowProfile(Guest&, const ProfileInRoom_Req& request, ProfileInRoom_Ans& answer);

  // --- bets
  void Bet(Guest& guest, const BaccaratBetting_Req& request, BaccaratBetting_Ans& answer);
  BErrorCode Act(Guest& guest, TBUTTON_TYPE button, int64_t amount);
  BErrorCode Raise(Guest& guest, const Stakes& more);
  template <class Message>
  void DescribeBet(Message& message, const Guest& guest, TBUTTON_TYPE button, int64_t amount);
  void ActFor(Guest& guest, TBUTTON_TYPE button, int64_t amount = 0);
  Routine ComputersBet();

  // --- a round
  Routine Show(TBACCARAT_GAME_STATE state, TBACCARAT_ANIEND_STATE report, double seconds);
  bool ShuffleIfDue();
  Routine TakeBets();
  void Draw(Hand& hand, BaccaratCardInfo& shown);
  Road Deal();
  void PayOut(const Road& result);
  GameResultUserInfo Settle(Guest& guest, const Road& result);
  void CancelRound();
  void NoteIdlePlayers();
  void SendAccountNotices(Guest& guest);

  std::vector<Seat> seats_;
  GameInfo game_;
  // The Clock::Real time at which the running phase is due to end. Show sets it and Describe
  // derives the remaining seconds from it.
  double shownUntil_ = 0;
  // Set by Draw in the middle of a deal, but acted on by ShuffleIfDue at the start of the next
  // round, so the current one is played out.
  bool isShoeOver_ = false;
  bool hasSomebodyReturned_ = false;  // during the running phase
  std::set<std::string> lateComers_;  // they found the cards dealt, and may skip the result
};

BaccaratTable::BaccaratTable(const TableSetup& setup)
    : Table(setup), seats_(static_cast<size_t>(setup.seats)) {
  On(&BaccaratTable::Welcome);
  On(&BaccaratTable::WelcomeBack);
  On(&BaccaratTable::TakeSeat);
  On(&BaccaratTable::ShowProfile);
  On(&BaccaratTable::Bet);
  ServeLeave<BaccaratLeaveRoom_Req>();
  ServeMove<BaccaratMoveRoom_Req>();
  ServeMakeRoom<BaccaratMakeRoom_Req>();
  ServeStandUp<BaccaratStandUp_Req>();
  ServeOwner();
  ServeEmoji<BaccaratEmoji_Req, BaccaratEmoji_Ntf>();
  ServeReports<BaccaratAnimationEnd_Req>();

  // The shoe that the room list has shown goes on.
  game_.mainRoad.roads = setup.room.roads;
  game_.cntRounds = static_cast<int>(setup.room.roads.size());
  game_.maxCards = kPacks * 52;
  luck.Shuffle(kPacks);
  // Five cards stand for each past round: after 10 rounds 50 are gone and 366 remain. The loop
  // stops at the cut card, so a long history can't run the shoe empty.
  for (int i = 0; i < 5 * game_.cntRounds && luck.CardsLeft() > kBehindCutCard; ++i) luck.Draw();
  // With no history the first round counts as due for a shuffle, and clients are told of a new
  // shoe.
  isShoeOver_ = game_.cntRounds == 0;
}

// --- the room -----------------------------------------------------------------------------------

PlayerInfo BaccaratTable::RecordOf(const Guest& guest) {
  auto record = InfoOf<PlayerInfo>(guest);
  record.cntWinning = SeatOf(guest).streak;
  return record;
}

BettingInfo BaccaratTable::BetsOf(const Guest& guest) {
  BettingInfo bets;
  bets.seatNum = static_cast<int16_t>(guest.seat);
  // Empty spots are left out. The spot's index is sent as the bet type, so the order of Spot must
  // match TBET_TYPE.
  for (size_t spot = 0; spot < kSpots; ++spot)
    if (int64_t stake = SeatOf(guest).stakes[spot]; stake > 0) {
      BetInfo& bet = bets.betting.emplace_back();
      bet.betType = static_cast<TBET_TYPE>(spot);
      bet.betChips = stake;
    }
  return bets;
}

RoomOwnerInfo BaccaratTable::OwnerRecord() const {
  RoomOwnerInfo record;
  GuestPtr owner = Owner();
  record.seatNum = static_cast<int16_t>(owner ? owner->seat : -1);
  if (owner) record.playerId = owner->Id();
  return record;
}

// Fills the parts that a first entry and a re-entry have in common; the two message types need
// only share these field names.
template <class Snapshot>
void BaccaratTable::Describe(Snapshot& snapshot, const Guest& forWhom) {
  RoomInfo& room = snapshot.roomInfo;
  room.rid = setup.room.rid;
  room.no = setup.room.rid % 1000;
  room.channelCode = static_cast<TCHANNEL_CODE>(setup.channel.code);
  room.maxSeat = setup.seats;
  room.minChips = setup.channel.min;
  room.maxChips = setup.channel.max;
  snapshot.ownerInfo = OwnerRecord();
  snapshot.channelCriterion.channelCode = setup.channel.code;
  snapshot.channelCriterion.controlSeat = snapshot.channelCriterion.controlBanish = true;

  auto state = static_cast<TBACCARAT_GAME_STATE>(game_.gameState);
  // The reference is to the snapshot's copy, so the card count, seconds and bets filled in below
  // leave game_ as it is.
  GameInfo& game = snapshot.gameInfo = game_;
  game.curCards = static_cast<int16_t>(luck.CardsLeft());
  // Relies on the order of the enumerators: states before the betting time have no countdown and
  // send -1.
  game.remainSec = state < TBACCARAT_GAME_STATE_BETTIME
                       ? -1
                       : static_cast<int>(std::max(0.0, shownUntil_ - Clock::Real()));
  // Show doesn't wait for the reports of these guests. The set is emptied when the round has been
  // cleaned up.
  if (state == TBACCARAT_GAME_STATE_CARDDEAL) lateComers_.insert(forWhom.Id());

  for (int seat = 0; seat < setup.seats; ++seat) {
    // Both lists get one entry per seat, empty ones too, so that the index is the seat number.
    snapshot.seatInfo.seatStatus.push_back(closedSeats.contains(seat));
    PlayerInfo& record = snapshot.playerInfos.emplace_back();
    record.seatNum = -1;
    if (GuestPtr guest = At(seat)) {
      record = RecordOf(*guest);
      game.bettingInfo.push_back(BetsOf(*guest));
    }
  }
}

void BaccaratTable::Welcome(Guest& guest, const BaccaratQuickStart_Req&,
                            BaccaratQuickStart_Ans& answer) {
  Describe(answer, guest);
  answer.casinoQuickStartInfo.customMode = setup.room.customMode;
}

void BaccaratTable::WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                                Kavrin::ReconnectGameServer_Ans& answer) {
  BaccaratReEntryInfo& info = answer.baccaratReEntryInfo;
  Describe(info, guest);
  // Makes a Show that is under way last its full time, even if the other clients have reported
  // already.
  hasSomebodyReturned_ = true;
  info.reservation = guest.reservation;
  info.customMode = setup.room.customMode;
  // The seat is tested first because SeatOf would throw for a watcher. The same goes for the next
  // line.
  info.wasPlayerBet = guest.seat >= 0 && Sum(SeatOf(guest).lastOnPlayer) > 0;
  info.wasBankerBet = guest.seat >= 0 && Sum(SeatOf(guest).lastOnBanker) > 0;
}

void BaccaratTable::TakeSeat(Guest& guest, const BaccaratTakeSeat_Req& request,
                             BaccaratTakeSeat_Ans& answer) {
  // The chips are checked before Sit is tried, so a guest below the channel's minimum takes no
  // seat. One who is seated already gets the same code as one whose seat is refused.
  if (Chips(guest) < setup.channel.min)
    answer.errorCode = CodeOf(ErrorCode::ErrorCode_NotEnoughCoin);
  else if (guest.seat >= 0 || Sit(guest, request.seatNum) != 0)
    answer.errorCode = CodeOf(ErrorCode::ErrorCode_AlreadyUsed);
  // Filled in after a refusal as well, and then tells where the guest really is.
  answer.seatNum = static_cast<int16_t>(guest.seat);
  answer.chips = Chips(guest);
}

void BaccaratTable::OnSat(Guest& guest, int) {
  // Clears what the previous player left, before RecordOf reads the streak for the notice.
  SeatOf(guest) = {};
  BaccaratTakeSeat_Ntf notice;
  notice.playerInfo = RecordOf(guest);
  SendToAll(notice, &guest);
}

void BaccaratTable::OnStoodUp(Guest& guest, int seat) {
  BaccaratStandUp_Ntf notice;
  notice.seatNum = static_cast<int16_t>(seat);
  notice.nickName = guest.player->account.nickName;
  notice.playerId = guest.Id();
  SendToAll(notice, &guest);
  for (int state = 0; state < static_cast<int>(TBACCARAT_ANIEND_STATE_SIZE); ++state)
    Report(guest, state);  // a watcher reports nothing

  // The base tells only of a new owner, not of the last one's going.
  if (std::ranges::all_of(Guests(),
                          [&](auto& each) { return each->seat < 0 || &*each == &guest; })) {
    // The search above passes over the guest who is leaving, so this goes out when nobody else is
    // seated.
    RoomOwnerInfo_Ntf nobody;
    nobody.ownerInfo.seatNum = -1;
    SendToAll(nobody);
  }
}

void BaccaratTable::OnOwnerChanged() {
  RoomOwnerInfo_Ntf notice;
  notice.ownerInfo = OwnerRecord();
  SendToAll(notice);
}

void BaccaratTable::OnKicked(Guest& guest) {
  Kavrin::BanishFromRoom_Ntf notice;
  notice.seatNum = static_cast<int16_t>(guest.seat);
  notice.playerId = guest.Id();
  SendToAll(notice, &guest);
}

void BaccaratTable::ShowProfile(Guest&, const ProfileInRoom_Req& request,
                                ProfileInRoom_Ans& answer) {
  answer.seatNum = request.seatNum;
  const GuestPtr shown = At(request.seatNum);
  if (!shown) {
    answer.errorCode = CodeOf(ErrorCode::ErrorCode_NotFoundData);
    return;
  }
  answer.profile = SeatOf(*shown).record;
  // The totals come from the guest's own record, while the other figures were gathered in the Seat
  // since he sat down.
  answer.profile.totalBet = shown->record->hands;
  answer.profile.totalWin = shown->record->wins;
}

// --- bets ---------------------------------------------------------------------------------------

void BaccaratTable::Bet(Guest& guest, const BaccaratBetting_Req& request,
                        BaccaratBetting_Ans& answer) {
  // Act does the work, and a refusal goes to the asker alone. After a success he gets the new
  // state in his answer, so the notice leaves him out.
  answer.errorCode = CodeOf(Act(guest, request.buttonType, request.bettingChips));
  if (answer.errorCode != 0) return;
  DescribeBet(answer, guest, request.buttonType, request.bettingChips);
  BaccaratBetting_Ntf notice;
  DescribeBet(notice, guest, request.buttonType, request.bettingChips);
  SendToAll(notice, &guest);
}

// Presses a button on behalf of a guest. No request is waiting for an answer, so the notice goes
// to him too, and a refusal passes silently.
void BaccaratTable::ActFor(Guest& guest, TBUTTON_TYPE button, int64_t amount) {
  if (Act(guest, button, amount) != BErrorCode::ErrorCode_Success) return;
  BaccaratBetting_Ntf notice;
  DescribeBet(notice, guest, button, amount);
  SendToAll(notice);
}

template <class Message>
void BaccaratTable::DescribeBet(Message& message, const Guest& guest, TBUTTON_TYPE button,
                                int64_t amount) {
  message.buttonType = button;
  message.bettingChips = amount;
  message.bettingInfo = BetsOf(guest);
  message.playerInfo = RecordOf(guest);
  // Added up afresh from the seats, so a reset or a double needs no correction of a running total.
  message.totalChips.assign(kSpots, 0);
  for (const Seat& seat : seats_)
    for (size_t spot = 0; spot < kSpots; ++spot) message.totalChips[spot] += seat.stakes[spot];
}

// Takes special buttons first and reads the rest as the number of a spot. Outside the betting
// time, and for watchers, it refuses before it touches a seat.
BErrorCode BaccaratTable::Act(Guest& guest, TBUTTON_TYPE button, int64_t amount) {
  using enum BErrorCode;
  if (game_.gameState != static_cast<int>(TBACCARAT_GAME_STATE_BETTIME) || guest.seat < 0)
    return kNotAllowed;
  Seat& seat = SeatOf(guest);
  bool hasStake = Sum(seat.stakes) > 0;
  if (seat.hasPassed) return kNotAllowed;
  // Even a button that is refused further down counts as a sign of life.
  seat.idleRounds = 0;
  switch (button) {
    case TBUTTON_TYPE_RESET:
      // The exchange empties the seat as it yields the sum, so a second reset returns 0 and no
      // chips are paid back twice.
      Chips(guest) += Sum(std::exchange(seat.stakes, {}));
      guest.isPlaying = false;
      return ErrorCode_Success;
    case TBUTTON_TYPE_PASS:
      // With a stake his client sits out its countdown anyway.
      seat.hasPassed = !hasStake;
      // Reports the phase as shown for him, so that Show needn't wait for a seat that can bet no
      // more.
      if (!hasStake) Report(guest, static_cast<int>(TBACCARAT_ANIEND_STATE_BETTIME));
      return ErrorCode_Success;
    // The present stakes are added once more on each spot: 100 on Player and 20 on the tie become
    // 200 and 40.
    case TBUTTON_TYPE_DOUBLE: return hasStake ? Raise(guest, seat.stakes) : kNotAllowed;
    case TBUTTON_TYPE_P_REBET:
    case TBUTTON_TYPE_B_REBET: {
      const Stakes& last = button == TBUTTON_TYPE_P_REBET ? seat.lastOnPlayer : seat.lastOnBanker;
      // The missing memory is reported before a standing stake is, so the client gets the more
      // telling code.
      if (Sum(last) == 0) return ErrorCode_NotHaveRebetData;
      return hasStake ? kNotAllowed : Raise(guest, last);
    }
    case TBUTTON_TYPE_COMPLETE:
      // Accepted when a single seat is open and it has a stake. The stakes stay as they are.
      return hasStake && setup.seats - std::ssize(closedSeats) == 1 ? ErrorCode_Success
                                                                    : kNotAllowed;
    default: break;
  }
  // A negative button turns into a huge number here and fails the range check with the others.
  auto spot = static_cast<size_t>(button);
  if (spot >= kSpots || (spot == kSuperSix && IsClassic()) || amount < 1) return kNotAllowed;
  // Raise checks the limit again with the stake already there; this early test also keeps its
  // addition small.
  if (amount > MaxBet()) return ErrorCode_NotAllowActionByMaxBet;
  Stakes more{};
  more[spot] = amount;
  return Raise(guest, more);
}

// Adds the stakes to a seat or changes nothing. The new total is built in a copy, and the seat and
// chips are touched after the last check.
BErrorCode BaccaratTable::Raise(Guest& guest, const Stakes& more) {
  using enum BErrorCode;
  Stakes stakes = SeatOf(guest).stakes;
  std::ranges::transform(stakes, more, stakes.begin(), std::plus());
  // A Super Six bet counts as the Banker's side: with 100 on Player, 10 on Super Six is refused.
  // Tie and pairs go with either side.
  if (stakes[kPlayer] > 0 && stakes[kBanker] + stakes[kSuperSix] > 0) return kNotAllowed;
  if (std::ranges::max(stakes) > MaxBet()) return ErrorCode_NotAllowActionByMaxBet;
  if (Sum(more) > Chips(guest)) return ErrorCode_NotEnoughChip;
  // Must come before the assignment below. For a double, more is the seat's own stakes, and its
  // sum would be twice as high afterwards.
  Chips(guest) -= Sum(more);
  SeatOf(guest).stakes = stakes;
  guest.isPlaying = true;
  return ErrorCode_Success;
}

// Runs beside the betting phase. The wait before the first bet matters, as Act refuses until Show
// has opened the betting.
Routine BaccaratTable::ComputersBet() {
  bool wantsSqueeze = Is("squeeze");
  for (const GuestPtr& guest : Players()) {
    if (!guest->IsComputer()) continue;
    co_await RealSeconds(0.2 + 0.1 * luck.Below(4));
    int64_t amount = setup.channel.stake * (1 + luck.Below(3)) * (luck.OneIn(3) ? 10 : 1);
    // The exchange lets one computer alone bet the maximum, and its chips are topped up so that
    // Raise can't refuse for lack of them.
    if (std::exchange(wantsSqueeze, false))
      Chips(*guest) = std::max(Chips(*guest), amount = MaxBet());
    ActFor(*guest, luck.OneIn(2) ? TBUTTON_TYPE_PLAYER : TBUTTON_TYPE_BANKER, amount);
    // Picks one of the four side bets. On a classic table the Super Six is among them, and Act
    // turns it down without a notice.
    if (luck.OneIn(4))
      ActFor(*guest, static_cast<TBUTTON_TYPE>(kTie + static_cast<size_t>(luck.Below(4))),
             setup.channel.stake);
  }
}

// --- a round ------------------------------------------------------------------------------------

Routine BaccaratTable::PlayHand() {
  // This scenario needs a computer to place the maximum bet, so one is added if none is playing.
  if (Is("squeeze") && std::ranges::none_of(Players(), &Guest::IsComputer)) AddComputer();
  if (Is("redraw")) {
    Kavrin::CasinoServerNotice_Ntf notice;
    notice.noticeCode = 50301;
    SendToAll(notice);
  }
  BaccaratGameStart_Ntf start;
  start.isShuffle = ShuffleIfDue();
  SendToAll(start);
  co_await Show(TBACCARAT_GAME_STATE_START, TBACCARAT_ANIEND_STATE_START,
                start.isShuffle ? 3.5 : 0.5);

  co_await TakeBets();
  if (Is("cancelled")) {
    CancelRound();
  } else {
    // Has to be found out before PayOut, because Settle empties the seats. One spot at its maximum
    // is enough to slow the deal for the whole table.
    bool isSqueezed = std::ranges::any_of(
        seats_, [this](const Seat& seat) { return std::ranges::max(seat.stakes) == MaxBet(); });
    Road result = Deal();
    // Counts the entries shown, so a cut card gets its time too: five cards and the cut card take
    // 12 seconds, or 18 when squeezed.
    auto cards = game_.playerCards.cardInfos.size() + game_.bankerCards.cardInfos.size();
    co_await Show(TBACCARAT_GAME_STATE_CARDDEAL, TBACCARAT_ANIEND_STATE_CARDDEAL,
                  (isSqueezed ? 3.0 : 2.0) * static_cast<double>(cards));
    PayOut(result);
    KeepBalances();
    co_await Show(TBACCARAT_GAME_STATE_RESULT, TBACCARAT_ANIEND_STATE_RESULT, 8);
  }

  game_.gameState = static_cast<int>(TBACCARAT_GAME_STATE_WAIT);
  game_.playerCards = game_.bankerCards = {};
  lateComers_.clear();
  SendToAll(BaccaratGameClean_Ntf());
  // Players are stood up this late because by now Settle or the reset has emptied their stakes.
  NoteIdlePlayers();
  for (const GuestPtr& guest : Players())
    if (!guest->IsComputer()) SendAccountNotices(*guest);
}

// The phase takes so many seconds, or until the seated clients have shown it.
Routine BaccaratTable::Show(TBACCARAT_GAME_STATE state, TBACCARAT_ANIEND_STATE report,
                            double seconds) {
  // Set before any wait, as Act and Describe go by the state while the phase runs.
  game_.gameState = static_cast<int>(state);
  shownUntil_ = Clock::Real() + seconds;
  // Watchers, lost connections and latecomers are not waited for. The test is made anew on each
  // call, since guests come and go during a phase.
  auto reports = [this](const Guest& guest) {
    return guest.seat >= 0 && guest.IsConnected() && !lateComers_.contains(guest.Id());
  };
  auto isAwaited = [&] {
    return std::ranges::any_of(Guests(), [&](auto& guest) { return reports(*guest); });
  };
  // Cleared here so that a return in an earlier phase doesn't prolong this one.
  hasSomebodyReturned_ = false;
  // The extra time is granted only if a client is awaited: the result then has up to 28 seconds
  // instead of 8.
  co_await Reports(report, isAwaited() ? seconds + kPatience : seconds, reports);
  // A player who has stood up or lost his connection has not seen the animation to its end.
  if (!isAwaited() || hasSomebodyReturned_) co_await Phase(shownUntil_ - Clock::Real());
}

bool BaccaratTable::ShuffleIfDue() {
  // The exchange stands first so that the flag is cleared even when a shuffle was asked for by
  // name; otherwise the next round would shuffle again.
  if (!std::exchange(isShoeOver_, false) && !Is("shuffle")) return false;
  luck.Shuffle(kPacks);
  game_.mainRoad.roads.clear();
  ++game_.shuffleNumber;
  return true;
}

Routine BaccaratTable::TakeBets() {
  for (Seat& seat : seats_) {
    seat.hasPassed = false;
    ++seat.idleRounds;
  }
  // A cancelled round adds nothing to the roads, so the next one bears the same number.
  game_.cntRounds = static_cast<int>(game_.mainRoad.roads.size()) + 1;
  BaccaratBettingTime_Ntf notice;
  notice.limitBettingTime = kBettingSeconds;
  notice.curRoundCount = static_cast<int16_t>(game_.cntRounds);
  notice.curCards = static_cast<int16_t>(luck.CardsLeft());
  notice.maxCards = game_.maxCards;
  SendToAll(notice);

  std::vector<Routine> both;
  both.push_back(
      Show(TBACCARAT_GAME_STATE_BETTIME, TBACCARAT_ANIEND_STATE_BETTIME, kBettingSeconds));
  both.push_back(ComputersBet());
  // The round goes on when both are done, so no computer is still betting when the cards are
  // dealt.
  co_await WhenAll(std::move(both));
}

// The round in which the cut card comes out is the last of its shoe.
void BaccaratTable::Draw(Hand& hand, BaccaratCardInfo& shown) {
  // The flag lets the cut card out once per shoe. When asked for by name it waits for a hand that
  // has a card, which is first the Player's second.
  if (!isShoeOver_ && (luck.CardsLeft() <= kBehindCutCard || (Is("cut-card") && !hand.empty()))) {
    isShoeOver_ = true;
    // It goes into what is shown and not into the hand, so it affects neither the points nor the
    // third-card rules.
    shown.cardInfos.emplace_back().index = Kavrin::TCARD_INDEX::TCARD_YELLOW_CARD;
  }
  hand.push_back(luck.Draw());
  BaccaratCard& card = shown.cardInfos.emplace_back();
  card.index = static_cast<Kavrin::TCARD_INDEX>(hand.back());
  card.rank = static_cast<int16_t>(Points(hand.back()));
  shown.totalRank = static_cast<int16_t>(Score(hand));
}

Road BaccaratTable::Deal() {
  Hand player, banker;
  BaccaratCardDeal_Ntf deal;
  for (int i = 0; i < 2; ++i) {
    Draw(player, deal.player);
    Draw(banker, deal.banker);
  }
  // The Player's card must be in his hand before BankerDraws is asked, because it picks its rule
  // by the size of that hand.
  if (PlayerDraws(player, banker)) Draw(player, deal.player);
  if (BankerDraws(player, banker)) Draw(banker, deal.banker);
  // Kept for guests who enter or return during the round and get them with the snapshot.
  game_.playerCards = deal.player;
  game_.bankerCards = deal.banker;
  SendToAll(deal);

  Road result = Judge(player, banker, IsClassic());
  result.round = static_cast<int16_t>(game_.cntRounds);
  return result;
}

void BaccaratTable::PayOut(const Road& result) {
  game_.mainRoad.roads.push_back(result);
  // The room keeps a copy of the history, the same field from which the constructor resumes a
  // shoe. The room may be gone, hence the test.
  if (Room* room = House::Current().Find(setup.room.rid)) room->roads = game_.mainRoad.roads;
  BaccaratGameResult_Ntf notice;
  notice.gameResult = result;
  // Seated guests without a stake get an entry as well, with includeResult false.
  for (const GuestPtr& guest : Guests())
    if (guest->seat >= 0) notice.userInfos.push_back(Settle(*guest, result));
  // Of several equal winners the first is marked. An empty list yields end(), which is tested
  // before the entry is read.
  auto best = std::ranges::max_element(notice.userInfos, {}, &GameResultUserInfo::changeChips);
  if (best != notice.userInfos.end() && best->changeChips > 0) best->isMaxWin = true;
  SendToAll(notice);
}

// Empties the seat, pays what is due and updates the records. Gain is 0 for a spot without a
// stake, so all spots can go through the same loop.
GameResultUserInfo BaccaratTable::Settle(Guest& guest, const Road& result) {
  Seat& seat = SeatOf(guest);
  Stakes stakes = std::exchange(seat.stakes, {});
  GameResultUserInfo outcome;
  outcome.seatNum = static_cast<int16_t>(guest.seat);
  outcome.bettingChips = Sum(stakes);
  outcome.includeResult = outcome.bettingChips > 0;
  outcome.betInfo.assign(stakes.begin(), stakes.end());
  for (size_t spot = 0; spot < kSpots; ++spot) {
    int64_t gain = Gain(spot, stakes[spot], result, IsClassic());
    outcome.pureGainChipInfo.push_back(std::max<int64_t>(gain, 0));
    outcome.changeChips += gain;
  }
  // The stakes were taken when they were placed, so they are added back here. With 100 on Player
  // and 10 on the tie, a Player win changes 100 - 10 = 90 and returns 110 + 90 = 200.
  outcome.gainChips = outcome.bettingChips + outcome.changeChips;
  outcome.chips = Chips(guest) += outcome.gainChips;

  // Raise never lets both main bets stand, so at most one memory changes. A round of side bets
  // alone leaves both as they were.
  if (stakes[kPlayer] > 0) seat.lastOnPlayer = stakes;
  if (stakes[kBanker] > 0) seat.lastOnBanker = stakes;
  // A round that breaks even, or has no stake, neither lengthens nor ends the streak.
  if (outcome.changeChips > 0) ++seat.streak;
  if (outcome.changeChips < 0) seat.streak = 0;
  outcome.cntWinning = seat.streak;
  seat.record.gainChips += outcome.changeChips;
  const bool isWon = outcome.changeChips > 0;
  seat.record.cntRounds += outcome.includeResult;
  seat.record.cntWins += isWon;
  guest.record->hands += outcome.includeResult;
  guest.record->wins += isWon;
  return outcome;
}

// Must run while the state is still the betting time, since Act refuses a reset in any other. A
// seat with a stake can't have passed, so the reset isn't refused for that either.
void BaccaratTable::CancelRound() {
  for (const GuestPtr& guest : Guests())
    if (guest->isPlaying) ActFor(*guest, TBUTTON_TYPE_RESET);
  Kavrin::CasinoServerNotice_Ntf notice;
  notice.noticeCode = 50302;
  SendToAll(notice);
}

void BaccaratTable::NoteIdlePlayers() {
  for (const GuestPtr& guest : Players()) {
    NonAction_Ntf notice;
    // Sent with 0 too, which tells the client that an earlier warning no longer holds.
    notice.curNonAction = SeatOf(*guest).idleRounds;
    notice.maxNonAction = kMostIdleRounds;
    Send(*guest, notice);
    if (notice.curNonAction < kMostIdleRounds) continue;
    BaccaratStandUp_Ans stoodUp;
    // Client and chips are dealt with while the guest is still seated. He gets the usual answer to
    // a request he never made.
    stoodUp.chips = Chips(*guest);
    Send(*guest, stoodUp);
    StandUp(*guest);
  }
}

// What a real server sends when an account calls for it; here it is asked for by name.
void BaccaratTable::SendAccountNotices(Guest& guest) {
  if (Is("gold-saving")) {
    Kavrin::GoldSavingBank_Ntf notice;
    notice.goldSavingUserData = {SaveGold(guest, setup.channel.stake)};
    SendToAll(notice);
  } else if (Is("over-money")) {
    MoveExcess(guest, Chips(guest) / 2);
  } else if (Is("chip-insurance")) {
    PayInsurance(guest, 10 * setup.channel.stake);
  } else if (Is("money-insurance")) {
    PayInsurance(guest, 1'000'000, false);
  }
}

}  // namespace

// Cards are drawn in the order Player, Banker, Player, Banker, then the third cards.
TABLE_GAME(BaccaratTable, GAME_CODE_BACCARAT,
           {{"player", {7, 3, 11, 13}},              // 9 K against 5 2
            {"banker", {5, 6, 11, 10}},              // 7 K against 8 Q
            {"tie", {5, 18, 11, 10}},                // 7 K against 7 Q
            {"player-pair", {2, 3, 15, 13}},         // 4 4 against 5 2
            {"banker-pair", {5, 2, 11, 15}},         // 7 K against 4 4
            {"pairs", {2, 1, 15, 14}},               // 4 4 against 3 3
            {"super-six", {0, 4, 1, 10, 11}},        // 2 3 K against 6 Q
            {"third-cards", {0, 12, 1, 14, 2, 27}},  // 2 3 4 against A 3 3
            {"squeeze", {0, 12, 1, 14, 2, 27}},      // a computer bets the maximum
            {"shuffle"},
            {"cut-card"},
            {"cancelled"},
            {"redraw"},
            {"gold-saving"},
            {"over-money"},
            {"chip-insurance"},
            {"money-insurance"}})

}  // namespace client::practice
