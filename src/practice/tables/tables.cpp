/*
 * Registers the practice games, keeps track of their open tables and seats players at them. Games
 * add themselves to a static map while the program starts, and each Tables works on its own copy.
 * Enter checks a ticket, gives up the player's former seat, opens the room's table or joins it and
 * connects the client; ReEnter connects him to a seat he still holds. Find links a player with his
 * guest for all of this, and a guest without a token counts as gone. Situations that were asked
 * for wait in a queue until a hand of a fitting game takes them.
 */
#include "practice/tables/tables.h"

#include "app/texts/localize.h"
#include "engine/text/format.h"
#include "practice/rules.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/BlackJack/BlackJackQuickStart_Req.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/ReconnectGameServerInfo.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Req.h"
#include "terminal/commands.h"

namespace client::practice {

namespace {

// Also the answer when the room's game isn't offered here, and when a returning player holds no
// seat.
constexpr int kTableHasEnded =
    static_cast<int>(Kavrin::ErrorCode::ErrorCode_Reconnect_Invalid_RoomID);
constexpr int kBadTicket = static_cast<int>(Kavrin::ErrorCode::ErrorCode_InvalidToken);

// Built on first use, so games in other source files can register whatever the order in which
// their statics are initialized.
std::map<int, TableGame>& BuiltInGames() {
  static std::map<int, TableGame> games;  // complete before the program begins
  return games;
}

// The pointer leads into the game's own vector and holds only while that stays unchanged.
const Situation* FindSituation(const TableGame& game, std::string_view name) {
  auto found = std::ranges::find(game.situations, name, &Situation::name);
  return found == game.situations.end() ? nullptr : &*found;
}

}  // namespace

Tables::Tables() : games(BuiltInGames()) {}

// The lobby's situations go behind the game's own. FindSituation takes the first match, so the
// game's own wins if both have the same name.
bool Tables::AddGame(int gameCode, TableGame game) {
  for (const LobbySituation& shared : LobbySituations())
    game.situations.push_back({std::string(shared.name)});
  // A second game with the same code isn't stored. TABLE_GAME calls this during static
  // initialization, where the exception ends the program.
  if (BuiltInGames().emplace(gameCode, std::move(game)).second) return true;
  throw std::logic_error("two games have the code " + std::to_string(gameCode));
}

// --- situations ---------------------------------------------------------------------------------

bool Tables::Ask(std::string_view situation) {
  // A name that no game has would stay in the queue for good, so it is refused here.
  if (std::ranges::none_of(games,
                           [&](auto& game) { return FindSituation(game.second, situation); }))
    return false;
  // Only the name is queued. Its values are looked up in the game that takes it, since games may
  // give one name different values.
  asked_.push_back({std::string(situation), {}});
  return true;
}

// Takes the oldest entry that fits the game. One without a name, from Stack, fits any game; a
// named one that this game lacks keeps its place for another. With an unfitting name first and
// "triple" second, a Taisai hand takes "triple" and leaves the first.
Situation Tables::TakeSituation(int gameCode) {
  for (auto asked = asked_.begin(); asked != asked_.end(); ++asked)
    if (const Situation* known =
            asked->name.empty() ? &*asked : FindSituation(games.at(gameCode), asked->name)) {
      // Copied before the erase, because the pointer may lead to the very entry that goes.
      Situation situation = *known;
      asked_.erase(asked);
      return situation;
    }
  return {};
}

COMMAND(hand, "SITUATION", "the next hand at a practice table is that situation") {
  if (Tables::Current().Ask(arguments)) return "";
  std::string known;
  for (auto& [gameCode, game] : Tables::Current().games) {
    known += Format("\n  {0} ({1}):", gameCode, Utils::Localize::GameCodeTo(gameCode));
    for (const Situation& situation : game.situations) known += " " + situation.name;
  }
  throw CommandError(Say("no table knows the situation \"{0}\"", arguments) + known);
}

// --- entry --------------------------------------------------------------------------------------

std::pair<std::shared_ptr<Table>, GuestPtr> Tables::Find(const Player& player) const {
  // Compares players by address. A guest whose token GiveUpSeat has cleared is passed over, even
  // while his stake keeps him at the table.
  for (auto& [rid, open] : tables_)
    if (std::shared_ptr<Table> table = open.lock())
      for (const GuestPtr& guest : table->Guests())
        if (guest->player == &player && !guest->token_.empty()) return {table, guest};
  return {};
}

// Moves the remembered balances along with the account: with 1000 remembered and 200 received,
// 1200 is remembered, and the difference to the account stays the same. A balance that isn't set
// is left unset.
void Tables::AddBesideHand(const Player& player, int64_t money, int64_t chips) const {
  auto [table, guest] = Find(player);
  if (!guest) return;
  for (std::optional<int64_t>* before : {&guest->chipsBeforeHand, &guest->chipsAtDeal_})
    if (*before) **before += table->IsForChips() ? chips : money;
}

std::shared_ptr<Table> Tables::Open(Room& room, const Ticket& ticket) {
  using enum Kavrin::GAMEROOM_TYPE;
  using enum Kavrin::ROOM_REQUEST_TYPE;
  bool isCreated = ticket.requestType == ROOM_REQUEST_TYPE_CREATEROOM;
  bool isForFriends =
      ticket.roomType == GAMEROOM_TYPE_FRIEND || ticket.roomType == GAMEROOM_TYPE_GOLD_FRIEND;
  // Friends enter by five digits.
  if (isForFriends && room.password == 0) room.password = 10'000 + static_cast<int>(room.rid);
  // The ticket can only lower the number: in a room of 7 seats, 4 gives 4, 9 stays at 7, and 0 or
  // 1 changes nothing.
  if (isCreated && ticket.seats >= 2) room.seats = std::min(ticket.seats, room.seats);
  room.isInPlay = true;

  const Channel channel = House::FindChannel(room.gameCode, room.type, room.channel).value();
  std::shared_ptr<Table> table =
      games.at(room.gameCode).open({room, channel, ticket.roomType, room.seats, ticket.buyIn});
  // The map holds tables weakly and doesn't keep them alive, so entries of ended tables are swept
  // out whenever a new one opens.
  std::erase_if(tables_, [](auto& each) { return each.second.expired(); });
  tables_[room.rid] = table;

  // Computers stand for those whom the room list showed. The ticket's seat stays free.
  int own = ticket.requestType == ROOM_REQUEST_TYPE_ENTER_OBSERVER ? 0 : 1;
  // With 5 players listed, 7 seats and a player who enters, min(5 - 1, 7 - 1) gives 4 computers;
  // for a watcher it is 5. A result below 0 adds none. Only the first computer gets the room's
  // host, as the exchange empties it.
  int others = isCreated ? 0 : std::min(computers.value_or(room.players - own), room.seats - own);
  while (others-- > 0) table->AddComputer(std::exchange(room.host, {}));
  return table;
}

// A player who takes a new ticket won't come back. His stake stays until its hand is over.
void Tables::GiveUpSeat(const Player& player) {
  auto [table, guest] = Find(player);
  if (!guest) return;
  // From here on Find misses this guest, so neither WayBack nor ReEnter leads to the old seat.
  guest->token_.clear();
  guest->session_.reset();
  // Holds a plain pointer: a shared one stored in the guest would keep the table alive.
  guest->reserved_ = [table = table.get()](Guest& him) { table->SendAway(him, Table::kAsked); };
  if (!guest->isPlaying) table->SendAway(*guest, Table::kAsked);
}

int Tables::Enter(Session& client, const Ticket& ticket, const IRuxMsg& request) {
  Player& player = Operator::Current().Player(ticket.pid);
  // Room and token must both match. The empty token is refused first, as it would equal that of a
  // player without a ticket.
  if (ticket.token.empty() || player.ticket != std::pair(ticket.rid, ticket.token))
    return kBadTicket;
  // The ticket is used up even if the room turns out to be gone; a second try with it gets
  // kBadTicket.
  player.ticket = {};
  player.followsInvitation = false;
  Room* room = House::Current().Find(ticket.rid);
  // Open looks the game up with at, which throws for an unknown code.
  if (!room || !games.contains(room->gameCode)) return kTableHasEnded;

  // Must come before the new guest gets his token, or Find could return him and the new seat would
  // be given up.
  GiveUpSeat(player);
  std::shared_ptr<Table> table = tables_[ticket.rid].lock();
  bool isNew = !table;
  if (isNew) table = Open(*room, ticket);
  GuestPtr guest = table->Admit(
      player, ticket.requestType == Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTER_OBSERVER);
  guest->token_ = ticket.token;
  table->Connect(*guest, client, request);
  // Runs only once the first guest is connected, so his request is answered before the first hand.
  // The routine gets the shared pointer, since tables_ holds only a weak one.
  if (isNew) Forget(Table::Run(table));
  return 0;
}

// The client hands the pid and token back to ReEnter, which compares the token with the guest's.
// Without a seat the result stays as constructed.
Kavrin::ReconnectGameServerInfo Tables::WayBack(const Player& player) const {
  Kavrin::ReconnectGameServerInfo way;
  auto [table, guest] = Find(player);
  if (!guest) return way;
  way.isReconnect = true;
  way.gameServerInfo.ip = "127.0.0.1";
  way.gameServerInfo.port = Operator::Current().game.Port();
  way.gameServerInfo.gameCode = table->setup.room.gameCode;
  way.reconnectInfo.pid = guest->Id();
  way.reconnectInfo.token = guest->token_;
  return way;
}

int Tables::ReEnter(Session& client, const std::string& pid, const std::string& token,
                    const IRuxMsg& request) {
  auto [table, guest] = Find(Operator::Current().Player(pid));
  if (!guest) return kTableHasEnded;
  if (guest->token_ != token) return kBadTicket;
  // A guest has one connection. The former one is closed first, unless the request came over that
  // same session.
  if (auto former = guest->session_.lock(); former && former.get() != &client) former->Close();
  table->Connect(*guest, client, request);
  return 0;
}

// --- rules: they answer only what is refused ----------------------------------------------------

namespace {

// The cast holds because AddEntryRules registers each instance under the message id of its own R.
template <class R>
void PresentTicket(Session& client, const IRuxMsg& message) {
  const R& request = static_cast<const R&>(message);
  typename R::Answer refusal;
  // Decided at compile time by the field that R has. The casino form has no room type, seats or
  // buy-in, so Ticket's defaults stand in for them.
  if constexpr (requires { request.quickStartInfo; }) {
    const auto& info = refusal.quickStartInfo = request.quickStartInfo;
    refusal.errorCode = Tables::Current().Enter(client,
                                                {info.pid, info.token, info.rid, info.requestType,
                                                 info.roomType, info.number, info.buyinMoney},
                                                request);
  } else {
    const auto& info = refusal.casinoQuickStartInfo = request.casinoQuickStartInfo;
    refusal.errorCode = Tables::Current().Enter(
        client, {info.pid, info.token, info.rid, info.requestType}, request);
  }
  if (refusal.errorCode != 0) client.Send(refusal);
}

void ComeBack(Session& client, const IRuxMsg& request) {
  const auto& info = static_cast<const Kavrin::ReconnectGameServer_Req&>(request).reconnectInfo;
  Kavrin::ReconnectGameServer_Ans refusal;
  refusal.errorCode = Tables::Current().ReEnter(client, info.pid, info.token, request);
  if (refusal.errorCode != 0) client.Send(refusal);
}

// The fold stops at the first AddRule that returns false, and the later rules are then not added.
template <class... R>
bool AddEntryRules() {
  return (AddRule(R::msgid_, &PresentTicket<R>) && ...) &&
         AddRule(Kavrin::ReconnectGameServer_Req::msgid_, &ComeBack);
}
// Its initialization does the registering; the value itself isn't read.
[[maybe_unused]] const bool kEntryRules =
    AddEntryRules<Kavrin::QuickStart_Req, Kavrin::Baccarat::BaccaratQuickStart_Req,
                  Kavrin::BlackJack::BlackJackQuickStart_Req,
                  Kavrin::Taisai::TaisaiQuickStart_Req>();

}  // namespace

}  // namespace client::practice
