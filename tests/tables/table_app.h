#pragma once
// A signed-in player on his way from the lobby to a table of the practice operator.
//
//   TableApp run;
//   run.tables.Ask("tie");
//   ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BACCARAT}));
//   run.app.Press("Player");
//   ASSERT_TRUE(run.PlaysHands(1));
//   EXPECT_EQ(MyInfo::Instance().Coin(), run.Me().account.coin);
#include "app/data/game_code.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "engine/platform/device.h"
#include "lobby/flows/enter_table.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "net/network_controller_game.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "startup/start_app.h"

namespace client {

struct TableApp : StartApp {
  using Way = Kavrin::ROOM_REQUEST_TYPE;
  using RoomType = Kavrin::GAMEROOM_TYPE;
  struct Entry {
    int gameCode = 0;
    Way way = Way::ROOM_REQUEST_TYPE_QUICKSTART;
    int64_t rid = 0;  // of a listed room, to join or to watch: house.Open(...).rid
    int channel = 0;  // 0: the lowest that admits the player, also after a win
    RoomType roomType = RoomType::GAMEROOM_TYPE_GOLD;  // the joker game has only COMMON
    int seats = 0;                                     // of a created card room
    int64_t buyIn = 0;
    bool isClassic = false;  // of Baccarat
  };

  // The house has no rooms of its own, and two computers sit at every table.
  explicit TableApp(AppOptions options = {}) : StartApp(std::move(options)) {
    house.isLively = false;
    house.rooms.clear();
    tables.computers = 2;
    SignIn();
    EXPECT_TRUE(Reaches("Scene_Lobby"));
  }

  practice::House& house = practice::House::Current();
  practice::Tables& tables = practice::Tables::Current();

  practice::Player& Me() { return op.Player(MyInfo::Instance().PID()); }
  // The operator's table where the player is; null: at none.
  template <class T = practice::Table>
  std::shared_ptr<T> Table() {
    return std::dynamic_pointer_cast<T>(tables.TableOf(Me()));
  }

  // A hand takes its time.
  testing::AssertionResult Sees(std::string_view words, double seconds = 60) {
    return app.Sees(words, seconds);
  }

  // Through the game's channels; true once the table's scene is ready.
  bool Enter(Entry entry) {
    bool isChips = entry.roomType == RoomType::GAMEROOM_TYPE_GOLD ||
                   entry.roomType == RoomType::GAMEROOM_TYPE_GOLD_FRIEND;
    if (entry.channel == 0) entry.channel = LowestChannel(entry, isChips);
    RoutineHandle move = Forget(QuickMenuLinkTasks::MoveLobbyTask(
        {.GameCode = entry.gameCode,
         .ChannelMode =
             isChips ? CARD_GAME_CHANNEL_MODE::POKERCHIP : CARD_GAME_CHANNEL_MODE::FYXCOIN,
         .BaccaratCustom = static_cast<QuickMenuLinkMgr::CustomMode>(
             entry.gameCode == GAME_CODE_BACCARAT ? entry.isClassic : -1)}));
    if (!app.Until([&] { return !move.IsRunning(); })) return false;
    if (entry.gameCode <= GAME_CODE_HOLDEM) {
      auto request = RequestFor<Kavrin::Lobby::Lobby_QuickStart_Req>(entry);
      request.roomType = entry.roomType;
      request.number = entry.seats;
      request.buyinMoney = entry.buyIn;
      EnterTable(request);
    } else {
      auto request = RequestFor<Kavrin::Lobby::Lobby_CasinoQuickStart_Req>(entry);
      request.baccaratClassicMode = entry.isClassic;
      EnterTable(request);
    }
    return ReachesTable();
  }

  bool IsAtTable() {
    NetworkController_Game& game = Managers::GameNetwork();
    return game.joinGameType == NetworkController_Game::JoinGameType::GameRoom &&
           !game.dontDispatchMsg && !Scenes::Current().IsLoaded("Scene_MoveScene") && Table();
  }
  bool ReachesTable() {
    return app.Until([&] { return IsAtTable(); }, 60);
  }

  // Until so many more hands are over; `eachFrame` may play. False if the player is no longer at
  // that table, or if the client has let the operator wait in vain for a report.
  bool PlaysHands(int count, const std::function<void()>& eachFrame = {}) {
    std::shared_ptr<practice::Table> table = Table();
    if (!table) return false;
    int last = table->handsPlayed + count, missed = table->missedReports;
    app.Until(
        [&] {
          if (table->handsPlayed >= last || Table() != table) return true;
          if (eachFrame) eachFrame();
          return false;
        },
        300.0 * count);
    return Table() == table && table->handsPlayed >= last && table->missedReports == missed;
  }

  // The phone is without a network for so long; true once the player is back at his table.
  bool LosesNetworkAndComesBack(double seconds = 2) {
    Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
    app.Run(seconds);
    Device::Current().reachability = before;
    return op.WaitFor<Kavrin::ReconnectGameServer_Req>() && ReachesTable();
  }

 private:
  int LowestChannel(const Entry& entry, bool isChips) {
    if (const practice::Room* room = house.Find(entry.rid)) return room->channel;
    int64_t balance = isChips ? Me().account.coin : Me().account.money;
    RoomType list = isChips ? RoomType::GAMEROOM_TYPE_GOLD : entry.roomType;
    for (const practice::Channel& channel : practice::House::Channels(entry.gameCode, list))
      if (balance >= channel.min && (channel.max == -1 || 2 * balance <= channel.max))
        return channel.code;
    return 0;
  }

  template <class Request>
  static Request RequestFor(const Entry& entry) {
    Request request;
    request.gameCode = entry.gameCode;
    request.channelNo = entry.channel;
    request.rid = entry.rid;
    request.requestType = entry.way;
    return request;
  }
};

}  // namespace client
