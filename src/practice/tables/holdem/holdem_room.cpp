/*
 * Runs the room around a Hold'em hand: it greets guests, describes the table to them, and keeps
 * the buy-ins, records and kicks that outlast a hand. Entering and reconnecting both build their
 * answer through Describe, which reads the running hand from hands_ and what is remembered of
 * seated guests from regulars_. OnSat makes a guest's entry in regulars_ and OnStoodUp erases it,
 * so money, profiles and bans depend on that pair. Kick and CancelKick only change marks in an
 * entry; CarryOutKicks spends the owner's kicks on them later. NoteRecords needs the winnings of
 * the hand, so it must run before hands_ is emptied.
 */
#include "app/data/game_code.h"
#include "practice/rules.h"
#include "practice/tables/holdem/holdem_table.h"
#include "protocol/Kavrin/BanishRemindCount_Ntf.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/JackpotMoney_Ntf.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"

namespace client::practice {

namespace {

constexpr int kKicksOfOwner = 2;
constexpr int kMovedToLobby = 50201;
constexpr size_t kHandsRemembered = 3;
// Serves both as the limit shown to players and, negated, as the day's total in the loss
// situations.
constexpr int64_t kLossWarning = 1'000'000'000'000;

}  // namespace

// A client that was sent away with a result still reports the end of that result.
RULE(Holdem::HoldemAnimationEnd_Req) {}

// The jackpot is requested with a thousand stakes, so a stake of 100 passes 100,000.
HoldemTable::HoldemTable(const TableSetup& setup)
    : Table(setup),
      jackpot_(House::Current().Jackpot(kJackpotInStakes * setup.channel.stake)),
      kicksLeft_(kKicksOfOwner) {
  On(&HoldemTable::Welcome);
  On(&HoldemTable::WelcomeBack);
  On(&HoldemTable::Bet);
  On(&HoldemTable::ShowCards);
  On(&HoldemTable::RoomProfile);
  On(&HoldemTable::PlayerProfile);
  On(&HoldemTable::Kick);
  On(&HoldemTable::CancelKick);
  ServeLeave<Holdem::HoldemLeaveRoom_Req>();
  ServeMove<Holdem::HoldemMoveRoom_Req>();
  ServeEmoji<Holdem::HoldemEmoji_Req, Holdem::HoldemEmoji_Ntf>();
  ServeReports<Holdem::HoldemAnimationEnd_Req>();
}

// --- snapshots ----------------------------------------------------------------------------------

template <class Snapshot>
void HoldemTable::Describe(const Guest& viewer, Snapshot& snapshot) {
  // The template serves the entering and the reconnecting message alike, and relies only on the
  // field names they share.
  Holdem::RoomInfo& room = snapshot.roomInfo;
  room.rid = room.no = setup.room.rid;
  room.channelCode = setup.channel.code;
  room.roomType = setup.roomType;
  room.maxSeat = setup.seats;
  // The cast keeps the number, so both enums must give the same kind of money the same value.
  room.moneyType = static_cast<Kavrin::MONEYTYPE>(ChipType());
  room.minChips = setup.channel.min;
  room.maxChips = setup.channel.max;
  room.buyin = setup.buyIn;
  snapshot.gameInfo = GameInfoFor(viewer);
  snapshot.playerInfos = SeatedPlayers();
  snapshot.ownerInfo = OwnerInfo();
  snapshot.seatInfo.seatStatus.resize(static_cast<size_t>(setup.seats));

  // These go out after the snapshot.
  TellJackpot(viewer);
  if (Owner().get() == &viewer) OnOwnerChanged();
}

void HoldemTable::Welcome(Guest& guest, const Kavrin::QuickStart_Req&,
                          Kavrin::QuickStart_Ans& answer) {
  answer.ei = CardRoomInfo();
  // A guest without a seat has a negative one and gets the snapshot alone.
  if (guest.seat >= 0) {
    Holdem::HoldemTakeSeatMyInfo_Ntf seated;
    seated.playerInfo = PlayerInfoOf(guest);
    seated.buyin = setup.buyIn;
    Send(guest, seated);
  }
  Describe(guest, answer.holdemInfo.emplace_back());
  if (bettor_) TellTurn(guest);
}

// This snapshot names the turn, so its notice isn't sent again.
void HoldemTable::WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                              Kavrin::ReconnectGameServer_Ans& answer) {
  Holdem::HoldemReEntryInfo& info = answer.holdemReEntryInfo;
  info.ei = CardRoomInfo();
  Describe(guest, info);
  // These repeat what Describe has just put into gameInfo, so they have to follow it. Between
  // hands they stay at their defaults.
  info.potsInfo = info.gameInfo.potsInfo;
  info.currentState = state_;
  info.currentBetPlayerId = info.gameInfo.playerId;
  info.buttonList = info.gameInfo.betButtonList;
}

Kavrin::TCHIP_TYPE HoldemTable::ChipType() const {
  return IsForChips() ? Kavrin::TCHIP_TYPE::TCHIP_TYPE_GOLD : Kavrin::TCHIP_TYPE::TCHIP_TYPE_MONEY;
}

Kavrin::EnterRoomInfo HoldemTable::CardRoomInfo() const {
  Kavrin::EnterRoomInfo info;
  info.ri.roomType = setup.roomType;
  info.ri.gameCode = GAME_CODE_HOLDEM;
  info.ri.roomNum = setup.room.rid;
  info.ri.roomPWD = setup.room.password;
  info.ri.pid = OwnerInfo().playerId;
  // Counts seated guests only; those who merely watch are left out.
  info.ri.nowUserNum = static_cast<int>(SeatedPlayers().size());
  info.ri.maxUserNum = setup.seats;
  info.ri.channel = setup.channel.code;
  info.ri.seedMoney = setup.channel.stake;
  info.ri.buyinMoney = setup.buyIn;
  info.ri.moneyType = static_cast<int>(ChipType());
  return info;
}

// Fills the answer in stages: the state and the hand count at any time, cards and bets during a
// hand, and the turn only while somebody has to bet.
Holdem::GameInfo HoldemTable::GameInfoFor(const Guest& viewer) const {
  Holdem::GameInfo game;
  game.gameState = state_;
  game.cntRounds = handsPlayed;
  // Between hands there is no last hand and no blind to index, so the lines below would read
  // outside the vector.
  if (hands_.empty()) return game;
  game.dealer.seatNum = dealerSeat_;
  game.dealer.playerId = hands_.back().guest->Id();
  // The stake is the big blind: with a stake of 100 the blinds are 50 and 100.
  game.smallBlindInfo = BetOf(hands_[smallBlind_], setup.channel.stake / 2);
  game.bigBlindInfo = BetOf(hands_[bigBlind_], setup.channel.stake);
  game.potsInfo = PotInfos();
  // The board may already hold more cards than are open. With openCards_ at 3 only the first three
  // are sent; it must never exceed the size of the board.
  game.commCards.card.assign(board_.begin(), board_.begin() + static_cast<ptrdiff_t>(openCards_));
  for (const Hand& hand : hands_)
    if (hand.guest->seat >= 0) {
      // A player who left in mid-hand keeps his place in hands_ but is skipped here. Open cards
      // are asked for only in the viewer's own hand.
      game.handCards.CardInfo.push_back(CardsOf(hand, hand.guest.get() == &viewer));
      game.playersBettingInfo.push_back(BetOf(hand, hand.paidInStreet));
    }
  if (!bettor_) return game;
  game.playerId = bettor_->guest->Id();
  game.remainSec = static_cast<int>(SecondsLeft());
  // A viewer who was not dealt in has no hand, so ButtonsOf must accept null.
  game.betButtonList = ButtonsOf(HandOf(viewer));
  return game;
}

Holdem::PlayerInfo HoldemTable::PlayerInfoOf(const Guest& guest) const {
  auto info = InfoOf<Holdem::PlayerInfo>(guest);
  // Null for a guest who sits out this hand; the checks below then leave him neither folded nor
  // all-in.
  const Hand* hand = HandOf(guest);
  info.chips = Stack(guest);
  info.chipType = ChipType();
  info.reservation = guest.reservation;
  info.isJoinPlay = hand != nullptr;
  info.isFold = hand && hand->hasFolded;
  info.isAllinBet = hand && hand->isAllIn;
  info.lawLimitMoneyInfo.lawLimitWarning = kLossWarning;
  // In both situations the day's loss lands exactly on the warning limit.
  if (Is("loss-limit") || Is("over-loss-limit"))
    info.lawLimitMoneyInfo.dailyTotalMoney = -kLossWarning;
  return info;
}

std::vector<Holdem::PlayerInfo> HoldemTable::SeatedPlayers() const {
  std::vector<Holdem::PlayerInfo> players;
  for (const GuestPtr& guest : Guests())
    if (guest->seat >= 0) players.push_back(PlayerInfoOf(*guest));
  return players;
}

Holdem::RoomOwnerInfo HoldemTable::OwnerInfo() const {
  Holdem::RoomOwnerInfo info;
  if (GuestPtr owner = Owner()) {
    info.seatNum = static_cast<int16_t>(owner->seat);
    info.playerId = owner->Id();
  }
  info.banRemainCount = kicksLeft_;
  info.banMaxCount = kKicksOfOwner;
  return info;
}

// --- money --------------------------------------------------------------------------------------

int64_t HoldemTable::Stack(const Guest& guest) const {
  // Looks the guest up without creating an entry. Someone without a seat has nothing kept back, so
  // his whole balance counts.
  auto regular = regulars_.find(&guest);
  int64_t keptBack = regular == regulars_.end() ? 0 : regular->second.keptBack;
  return std::max<int64_t>(0, Chips(guest) - keptBack);
}

void HoldemTable::BuyIn(const Guest& guest) {
  if (setup.buyIn <= 0) return;
  int64_t stack = std::max(setup.buyIn, setup.channel.stake);
  // With a buy-in of 10,000 and a balance of 50,000, 40,000 is kept back and Stack gives 10,000. A
  // balance of 6,000 keeps nothing back and is played whole. Wins and losses then move the stack,
  // because the part kept back stays fixed until the next call.
  regulars_[&guest].keptBack = std::max<int64_t>(0, Chips(guest) - stack);
}

void HoldemTable::TellJackpot(const Guest& guest) {
  Kavrin::JackpotMoney_Ntf notice;
  notice.gameCode = GAME_CODE_HOLDEM;
  notice.channelCode = setup.channel.code;
  notice.jackpotMoney = jackpot_;
  Send(guest, notice);
}

// --- who comes and goes -------------------------------------------------------------------------

void HoldemTable::OnSat(Guest& guest, int) {
  // Starts from an empty entry, so marks and results of an earlier sitting are gone. BuyIn has to
  // come before the notice, whose chips are read through Stack.
  regulars_[&guest] = {};
  BuyIn(guest);
  ++profile_.playUserCount;
  Holdem::HoldemTakeSeatOtherUser_Ntf notice;
  notice.playerInfo = PlayerInfoOf(guest);
  SendToAll(notice, &guest);
}

void HoldemTable::OnStoodUp(Guest& guest, int seat) {
  // The keys are plain pointers that keep no guest alive, so the entry must not outlast his stay.
  // The balance below is the whole one, including what was kept back.
  regulars_.erase(&guest);
  Holdem::HoldemStandUp_Ans balance;
  balance.chipType = ChipType();
  balance.chips = Chips(guest);
  balance.seatNum = static_cast<int16_t>(seat);
  balance.playerId = guest.Id();
  Send(guest, balance);
  Holdem::HoldemLeaveRoomUser_Ntf notice;
  notice.playerId = guest.Id();
  notice.nickName = guest.player->account.nickName;
  SendToAll(notice, &guest);
}

// Only the out-room notice makes a client tell its player why he had to go.
void HoldemTable::Expel(Guest& guest, Kavrin::REASON_OUTROOM reason) {
  Kavrin::UserOutRoom_Ntf notice;
  notice.roomNum = setup.room.rid;
  notice.pid = guest.Id();
  notice.nickName = guest.player->account.nickName;
  notice.reason = reason;
  // The notice has to go out before SendAway, while the guest can still be reached at this table.
  SendToAll(notice);
  SendAway(guest,
           reason == Kavrin::REASON_OUTROOM::REASON_OUTROOM_BANNED ? kKicked : kMovedToLobby);
}

void HoldemTable::OnReservationChanged(Guest& guest) {
  // The two notices are separate types with the same two fields, hence a generic lambda.
  auto tell = [&](auto notice) {
    notice.playerId = guest.Id();
    notice.seatNum = static_cast<int16_t>(guest.seat);
    SendToAll(notice);
  };
  if (guest.reservation == Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_NONE)
    tell(Holdem::ReservationCancle_Ntf());
  else
    tell(Holdem::LeaveReservation_Ntf());
}

void HoldemTable::OnOwnerChanged() {
  Holdem::RoomOwnerInfo_Ntf notice;
  notice.ownerInfo = OwnerInfo();
  SendToAll(notice);
}

// --- profiles -----------------------------------------------------------------------------------

void HoldemTable::RoomProfile(Guest& guest, const Holdem::HoldemRoomProfileInRoom_Req&,
                              Holdem::HoldemRoomProfileInRoom_Ans& answer) {
  answer.profile = profile_;
  // Indexing regulars_ without this check would create an entry for a mere onlooker, and
  // PlayerProfile would then find him as if he were seated.
  if (regulars_.contains(&guest)) answer.profile.results = regulars_[&guest].lastHands;
}

void HoldemTable::PlayerProfile(Guest& guest, const Holdem::HoldemPlayerProfileInRoom_Req& request,
                                Holdem::HoldemPlayerProfileInRoom_Ans& answer) {
  answer.playerId = request.playerId;
  // Stays an error unless a seated guest has the requested id.
  answer.errorCode = 1;
  for (const auto& [shown, regular] : regulars_)
    if (shown->Id() == request.playerId) {
      answer.errorCode = 0;
      answer.seatNum = static_cast<int16_t>(shown->seat);
      answer.profile = regular.profile;
      answer.profile.buddyType = Introduce(guest, *shown);
      const TableRecord& total = *shown->record;
      answer.profile.totalWinCount = total.wins;
      answer.profile.totalLoseCount = total.hands - total.wins;
      answer.profile.totalWinChip = static_cast<uint64_t>(total.chipsWon);
      // Whole percent, rounded down: 3 all-ins in 40 hands give 7. Without hands there is nothing
      // to divide by.
      answer.profile.allinPercent = total.hands > 0 ? 100 * total.allIns / total.hands : 0;
    }
}

void HoldemTable::NoteRecords() {
  uint64_t pot = 0;
  for (const Hand& hand : hands_) {
    // Chips of players who have left still belong to the pot, so they are added before the skip.
    // Going on for such a player would bring his erased entry back.
    pot += static_cast<uint64_t>(hand.paid);
    if (hand.guest->seat < 0) continue;
    Regular& regular = regulars_[hand.guest.get()];
    Holdem::MiniProfile& profile = regular.profile;
    ++profile.roomPlayCount;
    // Picks the counter first and then raises it. Everyone who shares a pot counts as a winner.
    ++(hand.won > 0 ? profile.roomWinCount : profile.roomLoseCount);
    TableRecord& total = *hand.guest->record;
    ++total.hands;
    total.wins += hand.won > 0;
    total.allIns += hand.isAllIn;
    total.chipsWon += hand.won;

    HoldemHand best = BestOf(hand);
    // The newest result goes to the front, so the fourth one pushes the oldest off the end.
    Holdem::MiniGameResult& result = *regular.lastHands.emplace(regular.lastHands.begin());
    // handsPlayed doesn't include this hand yet, so the records must be noted before it is raised.
    result.round = handsPlayed + 1;
    result.winJokbo = best.rank;
    result.winCards = best.made;
    result.isFold = hand.hasFolded;
    result.isWin = hand.won > 0;
    if (regular.lastHands.size() > kHandsRemembered) regular.lastHands.pop_back();
  }
  allPots_ += pot;
  // The count is raised before the division, so it is never zero. Pots of 300 and 500 give an
  // average of 300, then 400.
  profile_.potAverage = allPots_ / static_cast<uint64_t>(++profile_.gameCount);
  profile_.potMax = std::max(profile_.potMax, pot);
}

// --- kicks --------------------------------------------------------------------------------------

std::vector<Kavrin::BanStatus> HoldemTable::Bans() const {
  std::vector<Kavrin::BanStatus> bans;
  for (const auto& [guest, regular] : regulars_)
    if (regular.ban.banReserve || regular.ban.banWarningCount > 0) {
      // Seat and name are written into a copy, so they always show where the guest sits now. The
      // order follows the map's pointers, not the seats.
      Kavrin::BanStatus& ban = bans.emplace_back(regular.ban);
      ban.seatNum = static_cast<int16_t>(guest->seat);
      ban.nickName = guest->player->account.nickName;
    }
  return bans;
}

// An owner without a membership has to warn first.
void HoldemTable::Kick(Guest& guest, const Kavrin::Banish_Req& request,
                       Kavrin::Banish_Ans& answer) {
  using enum Kavrin::ErrorCode;
  GuestPtr target = At(request.seatNum);
  Kavrin::ErrorCode outcome = ErrorCode_Banish_Reserved;
  // An empty seat has to be ruled out before regulars_ is indexed below, or a null key would be
  // added.
  if (Owner().get() != &guest || !target || target.get() == &guest) {
    outcome = ErrorCode_Banish_TargetUserNotFound;
  } else if (kicksLeft_ == 0) {
    outcome = ErrorCode_Banish_OverCount;
  } else if (Kavrin::BanStatus& ban = regulars_[target.get()].ban;
             guest.player->account.members_grade == 0 && ban.banWarningCount == 0) {
    ban.banWarningCount = 1;
    ban.isWarningRound = true;
    outcome = ErrorCode_Banish_MarkWarning;
  } else if (ban.isWarningRound) {
    outcome = ErrorCode_Banish_MarkWarning_Ban_NextRound;
  } else {
    ban.banReserve = true;
  }
  answer.errorCode = static_cast<int>(outcome);
  answer.bs = Bans();
}

void HoldemTable::CancelKick(Guest& guest, const Kavrin::BanishCancel_Req& request,
                             Kavrin::BanishCancel_Ans& answer) {
  using enum Kavrin::ErrorCode;
  // An empty seat gives a null pointer, which is never a key, and so ends up as not reserved.
  auto target = regulars_.find(At(request.seatNum).get());
  if (Owner().get() != &guest || target == regulars_.end())
    answer.errorCode = static_cast<int>(ErrorCode_Banish_Not_Reserved);
  else if (target->second.ban.isWarningRound)
    answer.errorCode = static_cast<int>(ErrorCode_Banish_MarkWarning_Ban_NextRound);
  else
    target->second.ban.banReserve = false;
  answer.bs = Bans();
}

void HoldemTable::CarryOutKicks() {
  for (auto& [guest, regular] : regulars_) regular.ban.isWarningRound = false;
  // Works on the copy from Bans, because sending a guest away may erase his entry and would upset
  // a loop over regulars_ itself.
  for (const Kavrin::BanStatus& ban : Bans()) {
    // Checked for each ban, since the loop uses the kicks up: with one left and two reservations,
    // the second stays reserved.
    if (!ban.banReserve || kicksLeft_ == 0) continue;
    Kavrin::BanishRemindCount_Ntf notice;
    notice.remainCount = --kicksLeft_;
    Send(*Owner(), notice);
    Expel(*At(ban.seatNum), Kavrin::REASON_OUTROOM::REASON_OUTROOM_BANNED);
  }
}

// --- what happens only when it is asked for -----------------------------------------------------

void HoldemTable::SendAskedNotices(const Guest& guest) {
  // At most one of these is sent in a call, the first that was asked for.
  if (Is("gold-saving")) {
    Kavrin::GoldSavingBank_Ntf notice;
    notice.goldSavingUserData = {SaveGold(guest, setup.channel.stake / 10)};
    Send(guest, notice);
  } else if (Is("over-money")) {
    MoveExcess(guest, setup.channel.stake);
  } else if (Is("chat")) {
    Holdem::HoldemEmoji_Ntf notice;
    notice.emojiType = Holdem::TEMOJI_TYPE::TEMOJI_TYPE_CHAT_THANKS;
    for (const GuestPtr& other : Players())
      if (other->IsComputer()) {
        notice.playerId = other->Id();
        Send(guest, notice);
      }
  }
}

}  // namespace client::practice
