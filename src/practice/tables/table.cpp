/*
 * Keeps a table going from hand to hand: who is there and where they sit, which requests are
 * served and what becomes of the balances. Run is the loop: it adjusts the computer players, waits
 * for a start, has the derived game play the hand, books the result and settles the guests.
 * Requests come in through the callback that Connect installs; what has to wait for the end of a
 * hand is put off with Reserve and carried out by SettleGuests. guests_ holds everybody present
 * and seats_ who sits where, and one guest may have several seats.
 */
#include "practice/tables/table.h"

#include "app/data/game_code.h"
#include "engine/text/datetime.h"
#include "practice/missions/activity.h"
#include "practice/social/community.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "protocol/Kavrin/ChangeSeatStatus_Ntf.h"
#include "protocol/Kavrin/ChangeSeatStatus_Req.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/ExitSubscript_Ntf.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "protocol/Kavrin/ImageChat_Ntf.h"
#include "protocol/Kavrin/ImageChat_Req.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/OutRoom_Req.h"
#include "protocol/Kavrin/OverMoney_InGame_Ntf.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"

namespace client::practice {

using Kavrin::ErrorCode;
using enum Kavrin::TRESERVATION_TYPE;

FIELDS(TableRecord, hands, wins, blackjacks, allIns, chipsWon)

namespace {

constexpr double kSecondsBetweenHands = 0.5;
constexpr double kSecondsToComeBack = 90;
constexpr int kNoReservation = 6410, kOtherReservation = 6411;
constexpr std::string_view kComputerNames[] = {"Haneul", "Mirae", "Dotori", "Byeol", "Sora", "Bada",
                                               "Nuri",   "Garam", "Areum",  "Dasom", "Maru"};

constexpr int Code(ErrorCode code) { return static_cast<int>(code); }

Kavrin::REASON_OUTROOM CardRoomReason(int reason) {
  using enum Kavrin::REASON_OUTROOM;
  return reason == Table::kOutOfChips      ? REASON_OUTROOM_OUTOFMONEY
         : reason == Table::kOverLossLimit ? REASON_OUTROOM_DAILY_LIMIT_MONEY
         : reason == Table::kKicked        ? REASON_OUTROOM_BANNED
                                           : REASON_OUTROOM_USER_REQUEST;
}

}  // namespace

bool IsComputersName(std::string_view nickname) {
  return std::ranges::count(kComputerNames, nickname) > 0;
}

Table::Table(const TableSetup& setup)
    : setup(setup), luck(Tables::Current().seeds()), seats_(static_cast<size_t>(setup.seats)) {
  ServeEveryRoom();
}

// --- who is there -------------------------------------------------------------------------------

GuestPtr Table::At(int seat) const {
  // A seat number out of range counts as empty, so Kick can pass on what the request says.
  return seat >= 0 && seat < setup.seats ? seats_[seat] : nullptr;
}

std::vector<GuestPtr> Table::Players() const {
  std::vector<GuestPtr> players;
  // A guest with several seats appears once, at his main one; a human who is moving or has lost
  // his connection is left out.
  for (int seat = 0; seat < setup.seats; ++seat)
    if (GuestPtr guest = At(seat); guest && guest->seat == seat && !guest->isMoving_ &&
                                   (guest->IsComputer() || guest->IsConnected()))
      players.push_back(guest);
  return players;
}

GuestPtr Table::Owner() const {
  // guests_ is in order of arrival, so the table belongs to whoever has been there longest among
  // those seated.
  for (const GuestPtr& guest : guests_)
    if (guest->seat >= 0) return guest;
  return nullptr;
}

bool Table::IsForChips() const {
  return setup.room.type == Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
}

// A reference into the account itself: what is added or taken through it changes the player's
// balance.
int64_t& Table::Chips(const Guest& guest) const {
  return IsForChips() ? guest.player->account.coin : guest.player->account.money;
}

int Table::FewestPlayers() const { return setup.room.gameCode <= GAME_CODE_HOLDEM ? 2 : 1; }

std::vector<int> Table::FreeSeats() const {
  std::vector<int> free;
  for (int seat = 0; seat < setup.seats; ++seat)
    if (!At(seat) && !closedSeats.contains(seat)) free.push_back(seat);
  return free;
}

// Seat -1 asks for the first free one; a taken or closed seat, or a full table, gives HasNoSeat.
// The first seat becomes guest.seat, and any further one is an extra.
int Table::Sit(Guest& guest, int seat) {
  std::vector<int> free = FreeSeats();
  if (seat == -1 && !free.empty()) seat = free.front();
  if (std::ranges::count(free, seat) == 0) return Code(ErrorCode::ErrorCode_HasNoSeat);
  seats_[seat] = guest.shared_from_this();
  if (guest.seat < 0) guest.seat = seat;
  OnSat(guest, seat);
  NoteSeating();
  return 0;
}

void Table::StandUp(Guest& guest, int seat) {
  // Holds on to the guest while the seats, which may be the last to own him, let go.
  GuestPtr kept = guest.shared_from_this();
  // Giving up the main seat gives up all of them; an extra seat is given up on its own.
  bool isAll = seat == -1 || seat == guest.seat;
  if (isAll) NoteHand(guest);  // he has folded, or sees the result
  for (int each = 0; each < setup.seats; ++each)
    if (At(each) == kept && (isAll || each == seat)) {
      seats_[each] = nullptr;
      OnStoodUp(guest, each);
    }
  if (isAll) guest.seat = -1;
  NoteSeating();
}

void Table::SendAway(Guest& guest, int reason) {
  GuestPtr kept = guest.shared_from_this();
  // The notice goes out first, while he is still in guests_ and has his seat. He is off the list
  // before StandUp runs, so OnOwnerChanged no longer finds him there.
  if (tellDeparture_) tellDeparture_(guest, reason);
  std::erase(guests_, kept);
  StandUp(guest);
  OnLeft(guest);
  if (!guest.IsConnected()) return;
  guest.session_.lock()->hasLeftRoom = true;
  guest.player->movedFrom = guest.isMoving_ ? setup.room.rid : 0;
  SendFromLobby(guest, Kavrin::Lobby::OnUserLobby_Ntf());
}

void Table::SendFromLobby(const Guest& guest, const IRuxMsg& notice) {
  for (auto& [connector, client] : Operator::Current().lobby.Sessions())
    if (client->player == guest.player) client->Send(notice);
}

int Table::Introduce(const Guest& viewer, const Guest& shown) const {
  if (&viewer == &shown) return static_cast<int>(Kavrin::Lobby::BuddyType::BuddyType_My);
  Community& community = Community::Current();
  if (shown.IsComputer()) community.Meet(*shown.player, setup.room.gameCode);
  return community.Of(*viewer.player).RelationTo(shown.Id());
}

// The room list shows the seats that are taken.
void Table::NoteSeating() {
  if (Room* room = House::Current().Find(setup.room.rid))
    room->players = setup.seats - static_cast<int>(std::ranges::count(seats_, nullptr));
  // Checked after each change of seats. The weak owner_ gives null once the old owner is
  // destroyed, and OnOwnerChanged is not called when nobody is seated.
  if (GuestPtr owner = Owner(); owner != owner_.lock()) {
    owner_ = owner;
    if (owner) OnOwnerChanged();
  }
}

GuestPtr Table::Admit(Player& player, bool watches) {
  GuestPtr guest = guests_.emplace_back(std::make_shared<Guest>());
  guest->player = &player;
  guest->record = &RecordOf<TableRecords>(
      player)[Format("{0} {1}", setup.room.gameCode, IsForChips() ? "chips" : "FyxCoins")];
  if (!watches) Sit(*guest);
  return guest;
}

GuestPtr Table::AddComputer(std::string name) {
  // Null also ends the loop in ChangeComputers that adds players.
  if (FreeSeats().empty()) return nullptr;
  int number = computersMade_++;
  GuestPtr guest = guests_.emplace_back(std::make_shared<Guest>());
  // The guest owns a computer's Player, so both go together; a human's is only pointed to and must
  // outlive the guest.
  guest->computer_ = std::make_unique<Player>(NewPlayer("computer-" + std::to_string(number)));
  guest->player = guest->computer_.get();
  Kavrin::UserInfo_VPClient& account = guest->player->account;
  // The names repeat after eleven: computer 11 is called the same as computer 0.
  account.nickName =
      name.empty() ? std::string(kComputerNames[number % std::size(kComputerNames)]) : name;
  account.curAvatarItemGroupCode = 1501 + number % 4;
  // With a minimum of 1000 and a stake of 10 he gets at least 1000 + 10 * 500 = 6000, so
  // SettleGuests does not send him away at once for lack of chips.
  Chips(*guest) = setup.channel.min + setup.channel.stake * (500 + luck.Below(2000));
  // Who has invited the player is the one he knows.
  for (Resident& resident : Community::Current().residents)
    if (Kavrin::Buddy_Info& known = resident.info; known.nickName == name) {
      account.pid = known.playerId;
      account.curAvatarItemGroupCode = known.avatarCode;
      (IsForChips() ? known.gold : known.gameMoney) = Chips(*guest);
    }
  Sit(*guest);
  return guest;
}

// --- requests -----------------------------------------------------------------------------------

// From here on the table gets the client's requests before the operator's rules do.
void Table::Connect(Guest& guest, Session& client, const IRuxMsg& request) {
  guest.session_ = client.weak_from_this();
  guest.absentSince_.reset();
  client.player = guest.player;
  client.hasLeftRoom = false;
  // Weak pointers, because the session may outlive both table and guest and must not keep them
  // alive.
  client.room = [weakTable = weak_from_this(), weakGuest = guest.weak_from_this(),
                 from = &client](const IRuxMsg& asked) {
    std::shared_ptr<Table> table = weakTable.lock();
    GuestPtr sender = weakGuest.lock();
    // False leaves the request to the operator's rules. That happens once the table is gone, the
    // guest has left, or he has connected again through another session.
    if (!table || !sender || sender->session_.lock().get() != from ||
        std::ranges::count(table->guests_, sender) == 0)
      return false;
    auto handler = table->handlers_.find(asked.GetMessageId());
    if (handler == table->handlers_.end()) return false;
    // Only requests that are not automatic show that the player is there, so only they wipe out
    // his missed hands.
    if (!table->IsAutomatic(asked)) sender->missedHands_.clear();
    handler->second(*sender, asked);
    return true;
  };
  // The request that opened the connection goes the same way as later ones, and the table must
  // have a handler for it.
  if (!client.room(request))
    throw std::logic_error("the table has no handler for " + std::string(request.GetMessageName()));
}

void Table::SendDeferred() {
  // The list is emptied before sending, so what is deferred meanwhile waits for the next call
  // instead of disturbing the loop; messages for sessions that are gone are dropped.
  for (auto& [session, message] : std::exchange(deferred_, {}))
    if (std::shared_ptr<Session> client = session.lock()) client->Send(*message);
}

void Table::Reserve(Guest& guest, Kavrin::TRESERVATION_TYPE kind,
                    std::function<void(Guest&)> carryOut) {
  // A guest has one reservation at a time: a new one replaces the old, and NONE with a null
  // function cancels it. SettleGuests runs carryOut after the hand.
  if (kind == TRESERVATION_TYPE_NONE) guest.player->followsInvitation = false;
  guest.reservation = kind;
  guest.reserved_ = std::move(carryOut);
  OnReservationChanged(guest);
}

void Table::ServeEveryRoom() {
  // At the card tables a move can't be reserved.
  OnRequest<Kavrin::MovingRoom_Req>([this](Guest& guest, const auto&) {
    // isMoving_ takes him out of Players at once and later makes SendAway note the room he came
    // from.
    guest.isMoving_ = !guest.isPlaying;
    Reply<Kavrin::MovingRoom_Req>(guest,
                                  guest.isPlaying ? Code(ErrorCode::ErrorCode_InvalidAccess) : 0);
  });
  OnRequest<Kavrin::ReservationCancle_Req>([this](Guest& guest, const auto& request) {
    Kavrin::ReservationCancle_Ans answer;
    answer.reservation = request.reservation;
    answer.seatNum = request.seatNum;
    if (guest.reservation == TRESERVATION_TYPE_NONE)
      answer.errorCode = kNoReservation;
    else if (guest.reservation != request.reservation)
      answer.errorCode = kOtherReservation;
    // The answer goes before Reserve, whose OnReservationChanged may send something of its own.
    Send(guest, answer);
    if (answer.errorCode == 0) Reserve(guest, TRESERVATION_TYPE_NONE, nullptr);
  });
}

void Table::ServeOwner() {
  On(&Table::ChangeSeat);
  On(&Table::Kick);
}

void Table::ChangeSeat(Guest& guest, const Kavrin::ChangeSeatStatus_Req& request,
                       Kavrin::ChangeSeatStatus_Ans& answer) {
  const int seat = request.seatNum;
  if (Owner().get() != &guest || seat < 0 || seat >= setup.seats || At(seat)) {
    answer.errorCode = Code(ErrorCode::ErrorCode_InvalidRequest);
    return;
  }
  // Any status but CLOSE opens the seat. FreeSeats does not offer a closed one.
  if (request.seatStatus == Kavrin::TSEAT_STATUS::TSEAT_STATUS_CLOSE)
    closedSeats.insert(seat);
  else
    closedSeats.erase(seat);
  Kavrin::ChangeSeatStatus_Ntf notice;
  notice.seatNum = request.seatNum;
  notice.seatStatus = static_cast<Kavrin::TSEAT_STATUS>(closedSeats.contains(seat));
  SendToAll(notice);
}

// A player with a stake first sees the end of the hand.
void Table::Kick(Guest& guest, const Kavrin::BanishFromRoom_Req& request,
                 Kavrin::BanishFromRoom_Ans& answer) {
  GuestPtr target = At(request.seatNum);
  auto kick = [this](Guest& him) {
    OnKicked(him);
    SendAway(him, kKicked);
  };
  // Seat and id must belong together, so a request sent before the seat changed hands does not hit
  // the newcomer.
  if (Owner().get() != &guest || !target || target.get() == &guest ||
      target->Id() != request.playerId)
    answer.errorCode = Code(ErrorCode::ErrorCode_InvalidRequest);
  else if (target->isPlaying)
    Reserve(*target, TRESERVATION_TYPE_LEAVEROOM, kick);
  else
    kick(*target);
}

void Table::ServeCardRoom() {
  auto about = [this]<class Notice>(Notice notice, const Guest& guest) {
    notice.roomNum = setup.room.rid;
    notice.pid = guest.Id();
    notice.nickName = guest.player->account.nickName;
    return notice;
  };
  tellDeparture_ = [this, about](Guest& guest, int reason) {
    auto notice = about(Kavrin::UserOutRoom_Ntf(), guest);
    notice.reason = CardRoomReason(reason);
    SendToAll(notice);
  };
  // A second request during the hand takes the first one back.
  OnRequest<Kavrin::OutRoom_Req>([this, about](Guest& guest, const auto&) {
    // Answered before SendAway, which marks the session as having left the room.
    Reply<Kavrin::OutRoom_Req>(guest, 0);
    if (!guest.isPlaying) return SendAway(guest, kAsked);
    auto notice = about(Kavrin::ExitSubscript_Ntf(), guest);
    notice.bExit = guest.reservation == TRESERVATION_TYPE_NONE;
    if (notice.bExit)
      Reserve(guest, TRESERVATION_TYPE_LEAVEROOM, [this](Guest& him) { SendAway(him, kAsked); });
    else
      Reserve(guest, TRESERVATION_TYPE_NONE, nullptr);
    SendToAll(notice);
  });
  OnRequest<Kavrin::ImageChat_Req>([this](Guest& guest, const auto& request) {
    Reply<Kavrin::ImageChat_Req>(guest, guest.seat < 0 ? 1 : 0);
    Kavrin::ImageChat_Ntf notice;
    notice.seatNum = guest.seat;
    notice.imageNo = request.imageNo;
    if (guest.seat >= 0) SendToAll(notice);
  });
}

// --- the loop of hands --------------------------------------------------------------------------

// What a player won or lost stands for his bet; a tie counts as the channel's stake.
void Table::NoteHand(Guest& guest) {
  // The exchange below empties chipsAtDeal_, so a hand is booked once even though StandUp,
  // NotePaidHand and Run all come here.
  if (!guest.chipsAtDeal_) return;
  int64_t change = Chips(guest) - *std::exchange(guest.chipsAtDeal_, std::nullopt);
  // Without a stake and without a change he only watched. At a channel stake of 100, a loss of
  // 2500 counts as a bet of 2500 and a tie as one of 100.
  if (!guest.isPlaying && change == 0) return;
  NoteRound(*guest.player,
            {setup.room.gameCode, setup.room.channel, IsForChips(),
             std::max(std::abs(change), setup.channel.stake), change, setup.room.customMode});
}

void Table::NotePaidHand(const Player& player) {
  for (const GuestPtr& guest : guests_)
    if (guest->player == &player && !guest->chipsBeforeHand) NoteHand(*guest);
}

// The table lives as long as this routine: until its last human guest is gone.
Routine Table::Run(std::shared_ptr<Table> table) {
  auto canPlay = [&] { return std::ssize(table->Players()) >= table->FewestPlayers(); };
  // With no guests at all the condition holds too, so an empty table also ends the loop.
  while (!std::ranges::all_of(table->guests_, &Guest::IsComputer)) {
    table->ChangeComputers();
    co_await RealSeconds(kSecondsBetweenHands);
    if (canPlay()) co_await table->WaitForStart();
    // Asked again, because players may have left during WaitForStart; a situation is taken only
    // when a hand is about to be played.
    if (canPlay()) {
      Situation situation = Tables::Current().TakeSituation(table->setup.room.gameCode);
      table->situation_ = situation.name;
      table->luck.Stack(situation.stack);
      for (const LobbySituation& known : LobbySituations())
        if (table->Is(known.name)) Forget(SendLobbySituation(table, known));
      for (const GuestPtr& guest : table->guests_)  // who watches may sit down and bet
        if (!guest->IsComputer())
          guest->chipsBeforeHand = guest->chipsAtDeal_ = table->Chips(*guest);
      co_await table->PlayHand();
      table->KeepBalances();
      for (const GuestPtr& guest : table->guests_) table->NoteHand(*guest);
      table->situation_.clear();
      ++table->handsPlayed;
    }
    table->SettleGuests();
  }
  House::Current().EndPlay(table->setup.room.rid);
}

// Sends the notice once a human player has a stake, so that leaving on it has to be reserved.
// Without a bet, it is sent at the end of the hand.
Routine Table::SendLobbySituation(std::shared_ptr<Table> table, LobbySituation situation) {
  // This routine runs beside the hand without being awaited, so it shares ownership of the table
  // and takes the situation by value. The hand number tells it when the hand has ended without a
  // stake.
  const int hand = table->handsPlayed;
  auto hasStake = [](const GuestPtr& guest) { return guest->IsConnected() && guest->isPlaying; };
  co_await Until(
      [&] { return table->handsPlayed != hand || std::ranges::any_of(table->guests_, hasStake); });
  for (const GuestPtr& guest : table->guests_)
    if (guest->IsConnected())
      SendFromLobby(*guest, *situation.happenTo(*guest->player, table->IsForChips()));
}

void Table::MoveExcess(const Guest& guest, int64_t amount) {
  Kavrin::UserInfo_VPClient& account = guest.player->account;
  // An amount above the balance takes all there is. Each move starts the 72 hours anew for the
  // whole excess, not just for the new part.
  amount = std::min(amount, Chips(guest));
  Chips(guest) -= amount;
  (IsForChips() ? account.overGold : account.overMoney) += amount;
  (IsForChips() ? account.expireOverGold : account.expireOverMoney) =
      DateTime::Now().AddHours(72).ToUnixSeconds();
  Kavrin::OverMoney_InGame_Ntf notice;
  notice.pid = guest.Id();
  notice.money = account.money;
  notice.limitMoney = account.members_limitMoney;
  notice.overMoney = account.overMoney;
  notice.expireOverMoney = account.expireOverMoney;
  notice.gold = account.coin;
  notice.limitGold = account.members_limitGold;
  notice.overGold = account.overGold;
  notice.expireOverGold = account.expireOverGold;
  notice.goldBank = account.goldBank;
  notice.goldBankFloat = account.goldBankFloat;
  notice.limitGoldBank = account.members_limitGoldBank;
  SendToAll(notice);
}

void Table::PayInsurance(const Guest& guest, int64_t amount, bool inChips) {
  using enum Kavrin::Lobby::InsuranceType;
  Kavrin::UserInfo_VPClient& account = guest.player->account;
  Kavrin::Lobby::MoneyInsurance_Ntf notice;
  notice.type = static_cast<int>(inChips ? InsuranceType_GoldPayment : InsuranceType_MoneyPayment);
  notice.insurance.insuranceMoney = amount;
  // Adds first and then copies, so the notice carries the new balance.
  notice.userMoney = (inChips ? account.coin : account.money) += amount;
  SendFromLobby(guest, notice);
}

Kavrin::GoldSavingUserData Table::SaveGold(const Guest& guest, int64_t amount) {
  Kavrin::UserInfo_VPClient& account = guest.player->account;
  Kavrin::GoldSavingUserData saving;
  saving.playerId = guest.Id();
  saving.seatNum = static_cast<int16_t>(guest.seat);
  saving.savingChips = amount;
  // Only the bank grows here; the amount is not taken from the chips.
  saving.currentGold = account.goldBank += amount;
  saving.currentGoldFloat = account.goldBankFloat;
  saving.limitGoldBank = account.members_limitGoldBank;
  saving.multiply = 1;
  return saving;
}

void Table::KeepBalances() {
  for (const GuestPtr& guest : guests_) guest->chipsBeforeHand.reset();
}

void Table::SettleGuests() {
  // A copy, because SendAway erases from guests_ while the loop runs.
  for (const GuestPtr& guest : std::vector(guests_)) {
    guest->isPlaying = false;
    guest->reservation = TRESERVATION_TYPE_NONE;
    // Emptied before the call, so it is carried out once. It may send the guest away, hence the
    // check that follows.
    if (auto carryOut = std::exchange(guest->reserved_, nullptr)) carryOut(*guest);
    if (std::ranges::count(guests_, guest) == 0) continue;

    // The absence counts from the first settlement that finds him gone, not from the moment the
    // connection broke.
    if (!guest->IsComputer() && !guest->IsConnected() && !guest->absentSince_)
      guest->absentSince_ = Clock::Real();
    if (guest->absentSince_ && Clock::Real() - *guest->absentSince_ > kSecondsToComeBack)
      SendAway(*guest, kAsked);
    else if (guest->seat >= 0 && Chips(*guest) < setup.channel.stake)
      SendAway(*guest, kOutOfChips);
  }
}

// By default there is always one computer player, and computers take the last free seat only if
// there are too few players.
void Table::ChangeComputers() {
  std::vector<GuestPtr> computers;
  std::ranges::copy_if(guests_, std::back_inserter(computers), &Guest::IsComputer);
  int count = static_cast<int>(computers.size());
  int wanted = count;
  // A fixed number overrides chance. Otherwise one joins if there is none, if players are too few,
  // or one time in four while at least two seats are free; one leaves one time in five, but
  // neither the last one nor before the first hand.
  if (std::optional<int> fixed = Tables::Current().computers)
    wanted = *fixed;
  else if (count == 0 || std::ssize(Players()) < FewestPlayers() ||
           (FreeSeats().size() > 1 && luck.OneIn(4)))
    ++wanted;
  else if (count > 1 && handsPlayed > 0 && luck.OneIn(5))
    --wanted;

  while (count < wanted && AddComputer()) ++count;
  // One call either adds or removes, so count still equals computers.size() here and the random
  // index fits.
  for (; count > wanted; --count) {
    auto leaver = computers.begin() + luck.Below(count);
    SendAway(**leaver, kAsked);
    computers.erase(leaver);
  }
}

Task<bool> Table::Phase(double seconds, std::function<bool()> isOver) {
  // end is a copy, so this wait keeps its own deadline even if phaseEnd_, which SecondsLeft reads,
  // is set anew.
  double end = phaseEnd_ = Clock::Real() + seconds;
  bool isEarly = false;
  // isOver is asked before the clock, so a phase finished at the last moment still counts as
  // early. Without isOver the full time passes.
  co_await Until([&] { return (isEarly = isOver && isOver()) || Clock::Real() >= end; });
  phaseEnd_ = 0;
  co_return isEarly;
}

double Table::SecondsLeft() const { return std::max(0.0, phaseEnd_ - Clock::Real()); }

Routine Table::WaitForReports(int state, double limit, std::function<bool(const Guest&)> whose) {
  // By connection: who comes, or comes back, meanwhile has not seen the animation begin.
  std::vector<std::pair<GuestPtr, std::weak_ptr<Session>>> awaited;
  for (const GuestPtr& guest : guests_) {
    // A report of the same state from an earlier wait must not count for this one.
    guest->reports_.erase(state);
    if (guest->IsConnected() && (whose ? whose(*guest) : guest->seat >= 0))
      awaited.emplace_back(guest, guest->session_);
  }
  auto isOwed = [&](const auto& each) {
    auto& [guest, session] = each;
    // Who has lost this connection, has reported or has left the table owes nothing; nor does one
    // who has stood up, unless whose picked the guests.
    return !session.expired() && !guest->reports_.contains(state) &&
           std::ranges::count(guests_, guest) > 0 && (whose || guest->seat >= 0);
  };
  // With nobody to wait for, the whole limit passes. Those who still owe a report at the end are
  // added to missedReports.
  co_await Phase(limit, [&] { return !awaited.empty() && std::ranges::none_of(awaited, isOwed); });
  missedReports += static_cast<int>(std::ranges::count_if(awaited, isOwed));
}

}  // namespace client::practice
