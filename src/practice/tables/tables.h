#pragma once
// The game server of the practice operator: its games, its open tables, and the ways to them.
//
//   TABLE_GAME(BaccaratTable, GAME_CODE_BACCARAT, {{"tie", {8, 21, 5, 18}}, {"shuffle"}})
//
//   Tables::Current().Ask("tie");      the next hand; in ./run: hand tie
#include "practice/tables/table.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"

namespace Kavrin {
struct ReconnectGameServerInfo;
}

namespace client::practice {

struct TableGame {
  std::function<std::shared_ptr<Table>(const TableSetup&)> open;
  std::vector<Situation> situations;

  template <class T>
  static TableGame Of(std::vector<Situation> situations = {}) {
    return {[](const TableSetup& setup) { return std::make_shared<T>(setup); },
            std::move(situations)};
  }
};

// What the tickets of card and casino games have in common.
struct Ticket {
  std::string pid, token;
  int64_t rid;
  Kavrin::ROOM_REQUEST_TYPE requestType;
  Kavrin::GAMEROOM_TYPE roomType = Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
  int seats = 0;  // of a room to create; 0: as the game has
  int64_t buyIn = 0;
};

class Tables {
 public:
  static Tables& Current() { return RunState<Tables>(); }
  Tables();
  static bool AddGame(int gameCode, TableGame game);  // by TABLE_GAME

  std::map<int, TableGame> games;  // by game code; a test may replace one for its run
  std::optional<int> computers;    // at every table; none: they come and go

  // Of the tables' luck. Their own, so that a draw elsewhere doesn't change the cards.
  std::mt19937_64 seeds{App::Current().options.seed};

  // Queues the situation for the next hand of a game that has it. False if no game has it.
  bool Ask(std::string_view situation);
  // The next hand of any game begins with these cards or dice.
  void Stack(std::vector<int> values) { asked_.push_back({"", std::move(values)}); }
  std::shared_ptr<Table> TableOf(const Player& player) const { return Find(player).first; }
  // What a player receives or pays at the lobby is no part of the hand that he is in.
  void AddBesideHand(const Player& player, int64_t money, int64_t chips) const;

  // --- for the rules. On success, 0, the table has answered the request.
  int Enter(Session& client, const Ticket& ticket, const IRuxMsg& request);
  int ReEnter(Session& client, const std::string& pid, const std::string& token,
              const IRuxMsg& request);
  // The way back for a player who signs in while he still is at a table.
  Kavrin::ReconnectGameServerInfo WayBack(const Player& player) const;

 private:
  friend class Table;
  Situation TakeSituation(int gameCode);
  std::pair<std::shared_ptr<Table>, GuestPtr> Find(const Player& player) const;
  std::shared_ptr<Table> Open(Room& room, const Ticket& ticket);
  void GiveUpSeat(const Player& player);

  std::map<int64_t, std::weak_ptr<Table>> tables_;  // by room
  std::deque<Situation> asked_;
};

// In the game's source file, once for each game code; then its situations.
#define TABLE_GAME(Class, gameCode, ...)                                   \
  [[maybe_unused]] static const bool ENGINE_JOIN(tableGame, __COUNTER__) = \
      ::client::practice::Tables::AddGame(gameCode,                        \
                                          ::client::practice::TableGame::Of<Class>(__VA_ARGS__));

}  // namespace client::practice
