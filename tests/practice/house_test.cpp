/*
 * Plays a lobby client against the practice house and checks that its rooms, entrance rules and
 * winners agree with what the lobby tells. The fixture connects to the lobby first; then Ask sends
 * a request and waits for its answer, while room lists arrive as separate notices that need their
 * own listener. Tests that count on exact rooms stop the house's own life and empty it before they
 * open a room.
 */
#include "practice/house.h"

#include "app/data/game_code.h"
#include "net/broadcaster.h"
#include "net/net_app.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/RoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/RoomList_Req.h"
#include "protocol/Kavrin/Lobby/WinningInfo_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using enum Kavrin::GAMEROOM_TYPE;
using enum Kavrin::ROOM_REQUEST_TYPE;

class PracticeHouse : public testing::Test {
 protected:
  NetApp app;
  practice::House& house = practice::House::Current();

  PracticeHouse() { EXPECT_TRUE(app.ConnectLobby()); }

  template <class R>
  Msg<typename R::Answer> Ask(const R& request) {
    // The listener is added before the request goes out, so the answer can't be missed. It writes
    // to a local variable and has to be cleared before the return, or a later answer would write
    // to a variable that is gone.
    Msg<typename R::Answer> answer;
    NetworkBroadcaster::On<typename R::Answer>().Add([&](auto m) { answer = m; });
    app.lobby.LobbySend(request);
    EXPECT_TRUE(app.Until([&] { return answer; }));
    NetworkBroadcaster::On<typename R::Answer>().Clear();
    return answer;
  }
  // Players by room.
  std::map<int64_t, int> Holdem() {
    std::map<int64_t, int> rooms;
    // The answer to RoomList_Req names the zones, and the rooms follow in one notice for each
    // zone. Counting starts before the request, as notices may come before Ask returns.
    size_t notices = 0;
    NetworkBroadcaster::On<RoomList_Ntf>().Add([&](Msg<RoomList_Ntf> notice) {
      ++notices;
      for (const auto& room : notice->roomList.lists) rooms[room.rid] = room.curUserCount;
    });
    RoomList_Req request;
    request.gameCode = GAME_CODE_HOLDEM;
    request.roomType = GAMEROOM_TYPE_GOLD;
    size_t zones = Ask(request)->zoneList.size();
    EXPECT_TRUE(app.Until([&] { return notices == zones; }, 10));
    NetworkBroadcaster::On<RoomList_Ntf>().Clear();
    return rooms;
  }
  // Callers pass 0 as rid when the request names no room, as for a quick start, a new room or an
  // entry by password.
  int Enter(Kavrin::ROOM_REQUEST_TYPE type, int64_t rid, int password = 0, int channel = 102) {
    Lobby_QuickStart_Req request;
    request.gameCode = GAME_CODE_HOLDEM;
    request.roomType = GAMEROOM_TYPE_GOLD;
    request.channelNo = channel;
    request.requestType = type;
    request.rid = rid;
    request.roomPWD = password;
    return Ask(request)->errorCode;
  }
};

TEST_F(PracticeHouse, RoomsOpenFillAndClose) {
  auto before = Holdem();
  app.Run(240);
  auto after = Holdem();
  int opened = 0, changed = 0, closed = 0;
  // For example, {1: 3, 2: 5} before and {2: 6, 3: 1} after count one opened (3), one changed (2)
  // and one closed (1).
  for (const auto& [rid, players] : after) {
    auto earlier = before.find(rid);
    if (earlier == before.end())
      ++opened;
    else if (earlier->second != players)
      ++changed;
  }
  for (const auto& [rid, players] : before) closed += !after.contains(rid);
  EXPECT_GT(opened, 0);
  EXPECT_GT(changed, 0);
  EXPECT_GT(closed, 0);
}

TEST_F(PracticeHouse, WhoMayEnterIsWhatTheListSays) {
  // A lively house would open, fill and close rooms by itself, and the exact numbers below would
  // not hold.
  house.isLively = false;
  house.rooms.clear();
  // Eight players leave one seat: the first entry makes nine, the next is refused with 1106, and
  // an observer, who needs no seat, still gets in.
  int64_t free = house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 102, .players = 8}).rid;
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTERROOM, free), 0);
  EXPECT_EQ(Holdem(), (std::map<int64_t, int>{{free, 9}}));
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTERROOM, free), 1106);
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTER_OBSERVER, free), 0);
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTERROOM, 77), 1103);
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_QUICKSTART, 0, 0, 101), 1013);  // he has too many chips
  // The upper limit of channel 101 is exclusive: 10,000,000 chips are refused, one chip less is
  // let in.
  for (int64_t chips : {10'000'000, 9'999'999}) {
    practice::Operator::Current().Player("").account.coin = chips;
    EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_QUICKSTART, 0, 0, 101), chips < 10'000'000 ? 0 : 1013);
  }

  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_CREATEROOM, 0, 4321), 0);
  // With rid 0 the password alone finds the room. A wrong one gives 1103, the same answer as for a
  // room that does not exist.
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTERROOM, 0, 1234), 1103);
  EXPECT_EQ(Enter(ROOM_REQUEST_TYPE_ENTERROOM, 0, 4321), 0);
  // The one who creates the room counts as its first player, and the entry with the right password
  // as the second.
  EXPECT_EQ(house.rooms.back().players, 2);
}

TEST_F(PracticeHouse, ACasinoRoomIsClosedToABalanceThatItsChannelRefuses) {
  using enum Kavrin::Baccarat::TENTRANCE_STATE;
  house.isLively = false;
  house.rooms.clear();
  house.Open({.gameCode = GAME_CODE_BACCARAT, .channel = 2, .players = 1});
  auto state = TENTRANCE_STATE_NONE;
  NetworkBroadcaster::On<BaccaratRoomList_Ntf>().Add([&](Msg<BaccaratRoomList_Ntf> notice) {
    for (const auto& room : notice->roomList) state = room.entranceState;
  });
  // The lower limit is inclusive, as 99,999 is refused and 100,000 is enough; 100,000,000 is
  // already too much.
  for (auto [chips, expected] :
       {std::pair(99'999, TENTRANCE_STATE_DISABLE), std::pair(100'000, TENTRANCE_STATE_JOIN),
        std::pair(100'000'000, TENTRANCE_STATE_DISABLE)}) {
    practice::Operator::Current().Player("").account.coin = chips;
    // Reset so that the wait below ends with the notice for this balance and not with the state
    // left from the one before.
    state = TENTRANCE_STATE_NONE;
    Ask(BaccaratRoomList_Req());
    EXPECT_TRUE(app.Until([&] { return state != TENTRANCE_STATE_NONE; }, 10));
    EXPECT_EQ(state, expected) << chips;
  }
  NetworkBroadcaster::On<BaccaratRoomList_Ntf>().Clear();
}

TEST_F(PracticeHouse, TheLobbyNamesTheFirstOfTheWinners) {
  // Copied out of the message, which may be gone once this statement ends.
  const auto channels = Ask(HoldemEnterGame_Req())->goldConfig;
  ASSERT_FALSE(channels.empty());
  for (const auto& channel : channels) {
    WinningInfo_Req request;
    request.gameCode = GAME_CODE_HOLDEM;
    request.channelCode = channel.channelCode;
    const auto winners = Ask(request)->rank_list;
    const auto& named = channel.config.winning_list.at(0);
    EXPECT_EQ(winners.at(0).pid, named.pid);
    EXPECT_EQ(winners.at(0).value, named.value);
    EXPECT_LT(winners.at(1).value, named.value);
  }
}

}  // namespace
}  // namespace client
