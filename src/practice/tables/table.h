#pragma once
// What all games of the practice operator have in common: a room with seats, its guests and their
// money, computer players who come and go, and the loop of hands. A game adds PlayHand and the
// handlers of its own requests. src/tables/README.md has an example.

#include "practice/house.h"
#include "practice/operator.h"
#include "practice/tables/luck.h"
#include "protocol/Kavrin/TRESERVATION_TYPE.h"

namespace Kavrin {
struct BanishFromRoom_Ans;
struct BanishFromRoom_Req;
struct ChangeSeatStatus_Ans;
struct ChangeSeatStatus_Req;
struct GoldSavingUserData;
}  // namespace Kavrin

namespace client::practice {

// What a player has done in one game and for one currency, in all rooms.
struct TableRecord {
  RECORD(TableRecord)
  int hands = 0, wins = 0, blackjacks = 0, allIns = 0;
  int64_t chipsWon = 0;
};
using TableRecords = std::map<std::string, TableRecord>;  // of a player, by game and currency

// A player or watcher in the room.
class Guest : public std::enable_shared_from_this<Guest> {
 public:
  Player* player = nullptr;
  int seat = -1;  // the first one he took; -1: he watches
  // Whether the guest has a stake in the running hand; leaving and standing up are then reserved
  // until its end. The game sets it, and may clear it for a fold; the end of the hand clears it.
  bool isPlaying = false;
  Kavrin::TRESERVATION_TYPE reservation{};
  std::optional<int64_t> chipsBeforeHand;   // until its stakes are settled
  TableRecord* record = &computersRecord_;  // in which the game counts his hands, for profiles

  const std::string& Id() const { return player->account.pid; }
  bool IsComputer() const { return computer_ != nullptr; }
  bool IsConnected() const { return !session_.expired(); }

 private:
  friend class Table;
  friend class Tables;
  std::unique_ptr<Player> computer_;
  TableRecord computersRecord_;  // he plays in one room only
  std::weak_ptr<Session> session_;
  std::string token_;  // with which he may come back
  std::function<void(Guest&)> reserved_;
  std::optional<int64_t> chipsAtDeal_;  // until the hand is noted
  std::set<int> reports_;
  std::set<int> missedHands_;  // in which his time to bet ran out, since he last did something
  std::optional<double> absentSince_;
  bool isMoving_ = false;  // his move is granted: he is dealt in no more
};
using GuestPtr = std::shared_ptr<Guest>;

// A hand that can be asked for by name. Its stack is on the cards or dice when the hand begins.
struct Situation {
  std::string name;
  std::vector<int> stack;
};

// A situation that all games share: a notice of the lobby server during the hand.
struct LobbySituation {
  std::string_view name;
  Msg<IRuxMsg> (*happenTo)(Player& player, bool isForChips);  // gives the notice of it
};
std::span<const LobbySituation> LobbySituations();

// What is fixed when a room opens.
struct TableSetup {
  Room room;
  Channel channel;
  Kavrin::GAMEROOM_TYPE roomType;  // tells friend rooms too, unlike the room's own
  int seats;
  int64_t buyIn;
};

bool IsComputersName(std::string_view nickname);  // at the tables

class Table : public std::enable_shared_from_this<Table> {
 public:
  // Why a guest leaves, as the answers to a leave request say it.
  static constexpr int kAsked = 0, kOutOfChips = 50115, kKicked = 50401;
  static constexpr int kOverLossLimit = -1;  // only the poker games have this reason

  explicit Table(const TableSetup& setup);
  virtual ~Table() = default;

  const TableSetup setup;
  Luck luck;
  std::set<int> closedSeats;  // by the room's owner: nobody can take them
  int handsPlayed = 0;
  int missedReports = 0;  // that a connected client did not send in time

  // --- who is there
  const std::vector<GuestPtr>& Guests() const { return guests_; }  // in the order of arrival
  GuestPtr At(int seat) const;                                     // null: empty, or no such seat
  std::vector<GuestPtr> Players() const;  // who can be dealt in, by seat, each once
  GuestPtr Owner() const;                 // of the seated, the first to have come
  bool IsForChips() const;                // else for FyxCoins
  int64_t& Chips(const Guest& guest) const;

  // Returns an error code. Seat -1: any. A seated guest takes it as a further seat.
  int Sit(Guest& guest, int seat = -1);
  void StandUp(Guest& guest, int seat = -1);  // -1 or his first seat: from all his seats
  void SendAway(Guest& guest, int reason);
  GuestPtr AddComputer(std::string name = {});  // null if no seat is free
  void NotePaidHand(const Player& player);      // for a program that ends while it is shown

 protected:
  // --- what a game adds
  virtual Routine WaitForStart() { co_return; }  // before the hand, if a player has to start it
  // One hand from its first notice to its pay-out. Between two hands reservations are carried out,
  // and guests come and go.
  virtual Routine PlayHand() = 0;
  virtual int FewestPlayers() const;  // 2 at card tables, else 1
  // For the notices about it. A guest who is just entering gets none of them.
  virtual void OnSat(Guest&, int /*seat*/) {}
  virtual void OnStoodUp(Guest&, int /*seat*/) {}
  virtual void OnLeft(Guest&) {}    // after he has stood up
  virtual void OnKicked(Guest&) {}  // before he leaves
  virtual void OnReservationChanged(Guest&) {}
  virtual void OnOwnerChanged() {}
  // Whether a client sends that by itself, also if nobody sits before it.
  virtual bool IsAutomatic(const IRuxMsg& /*request*/) const { return false; }

  // --- requests, one line each in the game's constructor
  // The answer goes out before whatever the handler sends. Every game handles its quick-start
  // request and ReconnectGameServer_Req; the guest is in the room by then.
  template <class Game, class R>
  void On(void (Game::*handler)(Guest&, const R&, typename R::Answer&));
  template <class R>
  void ServeLeave();
  template <class R>
  void ServeMove() {
    ServeRoomChange<R>(Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_MOVEROOM);
  }
  template <class R>
  void ServeMakeRoom() {
    ServeRoomChange<R>(Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_CREATEROOM);
  }
  template <class R>
  void ServeStandUp();
  template <class R, class Notice>
  void ServeEmoji();
  template <class R>
  void ServeReports();  // a request with an aniEndState
  void ServeOwner();    // who may close seats, and send other players away
  // Leaving and emoticons of the seven-card, joker and Badugi tables. MovingRoom_Req and
  // ReservationCancle_Req are served at every table.
  void ServeCardRoom();
  // For the end of the hand, in place of an earlier reservation. NONE cancels it.
  void Reserve(Guest& guest, Kavrin::TRESERVATION_TYPE kind, std::function<void(Guest&)> carryOut);

  // --- notices
  template <class M>
  void Send(const Guest& guest, const M& message);
  template <class M>
  void SendToAll(const M& message, const Guest* except = nullptr) {
    for (const GuestPtr& guest : guests_)
      if (guest.get() != except) Send(*guest, message);
  }
  static void SendFromLobby(const Guest& guest, const IRuxMsg& notice);
  // What may happen to an account at a table, and its notice; that of savings is the game's.
  void MoveExcess(const Guest& guest, int64_t amount);  // of what is played for: above his limit
  void PayInsurance(const Guest& guest, int64_t amount, bool inChips = true);
  static Kavrin::GoldSavingUserData SaveGold(const Guest& guest, int64_t amount);
  // For a profile: returns the BuddyType, and registers the shown guest with the lobby.
  int Introduce(const Guest& viewer, const Guest& shown) const;
  // The fields that the player records of all games share.
  template <class Info>
  Info InfoOf(const Guest& guest) const;

  // --- inside PlayHand
  void KeepBalances();  // once the hand is paid out, also if the program ends while that is shown
  bool Is(std::string_view situation) const { return situation_ == situation; }
  // A timed phase. Returns whether it ended early, because the condition held.
  Task<bool> Phase(double seconds, std::function<bool()> isOver = {});
  double SecondsLeft() const;  // of the running phase
  // Who misses his turns in three hands, and does nothing else meanwhile, has gone away. The card
  // tables then send him off after the hand: each one costs him an ante.
  void NoteMissedTurn(Guest& guest) const { guest.missedHands_.insert(handsPlayed); }
  static bool HasGoneAway(const Guest& guest) { return guest.missedHands_.size() >= 3; }
  // Until the seated clients have reported the end of that animation, at most so long. Where none
  // of them is connected it takes all that time, which lets watchers keep up.
  template <class State>
  Routine Reports(State state, double limit, std::function<bool(const Guest&)> whose = {}) {
    return WaitForReports(static_cast<int>(state), limit, std::move(whose));
  }
  void Report(Guest& guest, int state) { guest.reports_.insert(state); }

 private:
  friend class Tables;
  template <class R, class F>
  void OnRequest(F handler);
  template <class R>
  void Reply(const Guest& guest, int errorCode);
  template <class R>
  void ServeReservable(Kavrin::TRESERVATION_TYPE kind, std::function<void(Guest&)> carryOut);
  template <class R>
  void ServeRoomChange(Kavrin::TRESERVATION_TYPE kind);
  void ServeEveryRoom();
  void ChangeSeat(Guest& guest, const Kavrin::ChangeSeatStatus_Req& request,
                  Kavrin::ChangeSeatStatus_Ans& answer);
  void Kick(Guest& guest, const Kavrin::BanishFromRoom_Req& request,
            Kavrin::BanishFromRoom_Ans& answer);
  void SendDeferred();

  GuestPtr Admit(Player& player, bool watches);
  void Connect(Guest& guest, Session& client, const IRuxMsg& request);
  static Routine Run(std::shared_ptr<Table> table);
  static Routine SendLobbySituation(std::shared_ptr<Table> table, LobbySituation situation);
  void SettleGuests();
  void ChangeComputers();
  void NoteSeating();
  void NoteHand(Guest& guest);
  std::vector<int> FreeSeats() const;
  Routine WaitForReports(int state, double limit, std::function<bool(const Guest&)> whose);

  std::vector<GuestPtr> guests_, seats_;
  std::weak_ptr<Guest> owner_;
  std::map<uint32_t, std::function<void(Guest&, const IRuxMsg&)>> handlers_;
  std::function<void(Guest&, int reason)> tellDeparture_;
  bool isAnswering_ = false;
  std::vector<std::pair<std::weak_ptr<Session>, Msg<IRuxMsg>>> deferred_;
  std::string situation_;
  double phaseEnd_ = 0;
  int computersMade_ = 0;
};

// ------------------------------------------------------------------------------------------------

template <class M>
void Table::Send(const Guest& guest, const M& message) {
  std::shared_ptr<Session> client = guest.session_.lock();
  if (client && isAnswering_)
    deferred_.emplace_back(client, std::make_shared<M>(message));
  else if (client)
    client->Send(message);
}

template <class Info>
Info Table::InfoOf(const Guest& guest) const {
  const Kavrin::UserInfo_VPClient& account = guest.player->account;
  Info info;
  info.nickName = account.nickName;
  info.seatNum = static_cast<decltype(info.seatNum)>(guest.seat);
  if constexpr (requires { info.playerId; }) {
    info.playerId = account.pid;
    info.avatarCode = account.curAvatarItemGroupCode;
    info.frameCode = account.curFrameItemGroupCode;
    info.chips = Chips(guest);
  } else {
    info.pid = account.pid;
    info.curFrameItemGroupCode = account.curFrameItemGroupCode;
    info.curCardDeckItemGroupCode = account.curCardDeckItemGroupCode;
    info.money = Chips(guest);
  }
  if constexpr (requires { info.curAvatarItemGroupCode; })
    info.curAvatarItemGroupCode = account.curAvatarItemGroupCode;
  if constexpr (requires { info.members_grade; }) info.members_grade = account.members_grade;
  if constexpr (requires { info.isJoinPlay; }) {
    info.isActive = true;
    info.isJoinPlay = guest.isPlaying;
  }
  return info;
}

template <class R, class F>
void Table::OnRequest(F handler) {
  handlers_[R::msgid_] = [handler](Guest& guest, const IRuxMsg& request) {
    handler(guest, static_cast<const R&>(request));
  };
}

template <class R>
void Table::Reply(const Guest& guest, int errorCode) {
  typename R::Answer answer;
  answer.errorCode = errorCode;
  Send(guest, answer);
}

template <class Game, class R>
void Table::On(void (Game::*handler)(Guest&, const R&, typename R::Answer&)) {
  OnRequest<R>([this, handler](Guest& guest, const R& request) {
    typename R::Answer answer;
    if constexpr (requires { answer.quickStartInfo; })
      answer.quickStartInfo = request.quickStartInfo;
    else if constexpr (requires { answer.casinoQuickStartInfo; })
      answer.casinoQuickStartInfo = request.casinoQuickStartInfo;
    else if constexpr (requires { request.reconnectInfo; })
      answer.gameCode = setup.room.gameCode;
    isAnswering_ = true;
    (static_cast<Game*>(this)->*handler)(guest, request, answer);
    isAnswering_ = false;
    Send(guest, answer);
    SendDeferred();
  });
}

template <class R>
void Table::ServeReservable(Kavrin::TRESERVATION_TYPE kind, std::function<void(Guest&)> carryOut) {
  OnRequest<R>([this, kind, carryOut](Guest& guest, const R&) {
    if (!guest.isPlaying) return carryOut(guest);
    using enum Kavrin::TRESERVATION_TYPE;
    const bool isInvited = kind == TRESERVATION_TYPE_LEAVEROOM && guest.player->followsInvitation;
    const auto reserved = isInvited ? TRESERVATION_TYPE_INVITE : kind;
    Reply<R>(guest, 50100 + static_cast<int>(reserved));  // "reserved", for that kind
    Reserve(guest, reserved, carryOut);
  });
}

template <class R>
void Table::ServeLeave() {
  tellDeparture_ = [this](Guest& guest, int reason) { Reply<R>(guest, reason); };
  ServeReservable<R>(Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_LEAVEROOM,
                     [this](Guest& guest) { SendAway(guest, kAsked); });
}

// Once it is granted, the client asks to leave and gets its next ticket from the lobby.
template <class R>
void Table::ServeRoomChange(Kavrin::TRESERVATION_TYPE kind) {
  ServeReservable<R>(kind, [this](Guest& guest) {
    guest.isMoving_ = true;
    Reply<R>(guest, 0);
  });
}

template <class R>
void Table::ServeStandUp() {
  ServeReservable<R>(Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_STANDUP, [this](Guest& guest) {
    typename R::Answer answer;
    answer.errorCode = guest.seat < 0 ? 1 : 0;
    answer.chips = Chips(guest);
    if constexpr (requires { answer.seatNum; }) {
      answer.seatNum = static_cast<int16_t>(guest.seat);
      answer.playerId = guest.Id();
    }
    Send(guest, answer);
    StandUp(guest);
  });
}

template <class R, class Notice>
void Table::ServeEmoji() {
  OnRequest<R>([this](Guest& guest, const R& request) {
    typename R::Answer answer;
    if constexpr (requires { answer.emojiType; }) answer.emojiType = request.emojiType;
    answer.errorCode = guest.seat < 0 ? 1 : 0;
    Send(guest, answer);
    if (guest.seat < 0) return;
    Notice notice;
    notice.seatNum = static_cast<int16_t>(guest.seat);
    notice.emojiType = request.emojiType;
    if constexpr (requires { notice.playerId; }) notice.playerId = guest.Id();
    if constexpr (requires { notice.targetSeatNum; }) notice.targetSeatNum = request.targetSeatNum;
    SendToAll(notice);
  });
}

template <class R>
void Table::ServeReports() {
  OnRequest<R>([this](Guest& guest, const R& request) {
    Report(guest, static_cast<int>(request.aniEndState));
    Reply<R>(guest, 0);
  });
}

}  // namespace client::practice
