/*
 * Drives the popup that lists card rooms against the practice operator and its house, from opening
 * the list to asking for a seat. The fixture puts the player into the poker chip lobby with an
 * empty house. A test then opens rooms in the house or scripts an answer, opens the popup, waits
 * until the loading indicator is gone and checks the screen, the requests that the operator has
 * received or the rows of the view. Rooms and scripted answers have to be in place before the
 * popup opens or Refresh is pressed, because that is when the list is asked for.
 */
#include "lobby/rooms/room_list_view.h"

#include "app/base/command.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/ui/tabs.h"
#include "engine/text/format.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/lobby_app.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "practice/house.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/RoomList_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Mode = PopupGameRoomList::CustomMode;
using Room = Kavrin::RoomListItem;

// Joins all refresh commands into one string, so a single comparison covers their number, order
// and content. An empty string means that the lobby was told nothing.
class RefreshWatcher : public Component {
  COMPONENT(RefreshWatcher, Component)
 public:
  std::string seen;

 protected:
  void OnCreated() override {
    Managers::Command().AddCommandListener(this, &RefreshWatcher::OnRefresh);
  }

 private:
  void OnRefresh(const LobbySceneCommand_RefreshChannelView& c) {
    // The space at the end parts the entries: "1001/1/1 1004/1/1 " stands for two commands.
    seen += Format("{0}/{1}/{2} ", c.GameCode, c.ChannelMode, c.BaccaratCustom);
  }
};
FIELDS(RefreshWatcher)

class RoomListTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;
  practice::House& house = practice::House::Current();

  RoomListTest() {
    // Enough for the rooms that the tests mean to be open to the player, but less than the
    // 90'000'000 that one room asks for in the sorting test.
    MyInfo::Instance().userInfo_client.coin = 5'000'000;
    house.isLively = false;
    // Tests count rows and expect the text for an empty list, so they must see no rooms but their
    // own.
    house.rooms.clear();
    app.GoTo(LOBBY_POKERCHIP);
    // EXPECT and not ASSERT, because gtest's ASSERT macros return from the function and cannot be
    // used in a constructor.
    EXPECT_EQ(app.Outcome(LobbyTasks::EnterMainLobby(LOBBY_POKERCHIP, "me", {})), "done");
  }

  // Returns once the popup has been found and its first loading is over, whether that brought
  // rooms, a refusal or a timeout. The reference is of use only while the popup stays open.
  PopupGameRoomList& Open(int gameCode) {
    PopupGameRoomList::Open(gameCode, Mode::None);
    Ref<PopupGameRoomList> popup;
    EXPECT_TRUE(app.Until([&] {
      // The assignment is also the condition: the search is repeated until it yields a popup,
      // which is then kept.
      return popup = Managers::Popup().FindPopup<PopupGameRoomList>(PopupGameRoomList::PopupName);
    }));
    Wait();
    return *popup;
  }
  // The indicator covers the request. The half second after it lets the result reach the screen
  // before a test looks at it.
  void Wait() {
    EXPECT_TRUE(app.Until([] { return !Managers::Indicator().IsShow(); }));
    app.Run(0.5);
  }
  // Numbers of the rooms, from above.
  std::string Rooms(const CardRoomListView& view) {
    std::string all;
    for (const Room& room : view.RoomItems) all += std::to_string(room.no) + " ";
    return all;
  }
  // The found component is dereferenced at once, so the popup with this kind of view has to be
  // open already.
  template <class T>
  T& View() {
    return *World::Current().FindComponent<T>();
  }
};

TEST_F(RoomListTest, ShowsTheRoomsOfTheChosenTab) {
  house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 101, .players = 3});
  PopupGameRoomList& popup = Open(GAME_CODE_HOLDEM);
  EXPECT_EQ(popup.GetTabIndex(), 5);
  EXPECT_TRUE(app.Shows("Join"));
  EXPECT_TRUE(app.Shows("3/9") && app.Shows("from 10000"));
  // Take removes the request that it returns. A second one would be found only if opening the
  // popup had asked twice.
  EXPECT_TRUE(op.Take<RoomList_Req>());
  EXPECT_FALSE(op.Take<RoomList_Req>());  // once

  // A full room is still listed, but marked as closed to the player.
  house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 101, .players = 9});
  app.Press("Refresh");
  Wait();
  EXPECT_TRUE(app.Shows("9/9"));
  EXPECT_TRUE(app.Shows("Closed to you"));

  // The house has no Badugi room, so the Hold'em rows must make way for the empty text. The
  // locator moves along while the popup is still open.
  app.Press("Badugi");
  Wait();
  EXPECT_TRUE(app.Shows("No room is open."));
  EXPECT_FALSE(app.Shows("9/9"));
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_PokerChip > Location_Lobby_Channel_Badugi");
}

TEST_F(RoomListTest, TheLobbyBehindFollowsTheLastTab) {
  // Has to exist before the first popup closes, as it records only what is sent after it was
  // added.
  auto watcher = SceneObject::Create("Watcher")->AddComponent<RefreshWatcher>();
  Open(GAME_CODE_BADUKI);
  app.Press("Close");
  app.Run(1);
  EXPECT_EQ(watcher->seen, "");
  Open(GAME_CODE_BADUKI);
  app.Press("Hold'em");
  Wait();
  app.Press("Seven Poker");
  Managers::Popup().FindPopup(PopupGameRoomList::PopupName)->OnClickClose();  // in mid-move
  // There was no wait after the last press, so the popup closed while the change to Seven Poker
  // was still running. The lobby must hear of that tab once and not of Hold'em in between, and the
  // indicator must not stay on.
  app.Run(1);
  EXPECT_EQ(watcher->seen, "1001/1/1 ");
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_PokerChip > Location_Lobby_Channel_SPoker");
  EXPECT_FALSE(Managers::Indicator().IsShow());
  Open(GAME_CODE_POKER);
  app.Press("Hold'em");
  Wait();
  // Does not go through the close button, so telling the lobby must not depend on OnClickClose.
  // The record was not cleared, hence the new entry follows the old one.
  Managers::Popup().CloseAllPopup();  // as the popups for friends do
  app.Run(1);
  EXPECT_EQ(watcher->seen, "1001/1/1 1004/1/1 ");

  // With one kind of Baccarat on offer the lobby is always told, and of that kind.
  auto& games = Managers::Data().GameList().PokerChipGameList;
  // Removes however many entries there are before one is added, so that exactly one is left
  // whatever the list held.
  std::erase_if(games, [](auto& game) { return game.gameId == GAME_CODE_BACCARAT; });
  games.emplace_back().gameId = GAME_CODE_BACCARAT;
  watcher->seen.clear();
  Open(GAME_CODE_BADUKI);
  app.Press("Close");
  app.Run(1);
  // An entry comes although no tab was changed, and its last number is 0 where it was 1 before.
  EXPECT_EQ(watcher->seen, "1002/1/0 ");
}

TEST_F(RoomListTest, ARefusalClosesThePopup) {
  RoomList_Ans refusal;
  refusal.errorCode = 5;
  op.Answer(refusal);
  Open(GAME_CODE_HOLDEM);
  // The error code 5 appears as eight hexadecimal digits. The popup goes only after the message
  // has been confirmed.
  EXPECT_EQ(app.Shown(), "Error: The rooms could not be listed. 0x00000005\nv1.0.0");
  app.Press("OK");
  app.Run(1);
  EXPECT_FALSE(Managers::Popup().FindPopup(PopupGameRoomList::PopupName));
}

TEST_F(RoomListTest, MissingZonesAreGivenUp) {
  // The answer names four zones, and each zone owes one notice. The Hold'em notice is dropped
  // because the list is for another game; the one before the answer, the one after it and the
  // empty one count. That makes three of four, so the view waits until its time is up.
  op.On<RoomList_Req>([](practice::Session& client, const RoomList_Req&) {
    RoomList_Ntf notice;
    notice.gameCode = GAME_CODE_HOLDEM;  // was under way when the tab changed
    client.Send(notice);
    notice.gameCode = GAME_CODE_POKER;
    notice.roomList.lists.resize(2);
    client.Send(notice);  // before the answer
    RoomList_Ans answer;
    answer.zoneList = {"a", "b", "c", "d"};
    client.Send(answer);
    client.Send(notice);
    client.Send(RoomList_Ntf());  // of a zone without rooms
  });
  Open(GAME_CODE_POKER);
  EXPECT_TRUE(
      app.TookError("PokerRoomListView - TimeoutException : zoneList - 4 |  RoomListNtf - 3"));
  // Two rooms from each of the two filled notices: what did arrive is kept despite the timeout.
  EXPECT_EQ(View<PokerRoomListView>().RoomItems.size(), 4u);
  // Built like the empty notice that was counted, apart from its one room, so it is the lateness
  // that keeps it out.
  RoomList_Ntf late;
  late.roomList.lists.resize(1);
  op.lobby.Push(late);
  app.Run(1);
  EXPECT_EQ(View<PokerRoomListView>().RoomListNtf.size(), 3u);
}

TEST_F(RoomListTest, ASilentServerIsNotTakenForNoRooms) {
  op.Ignore<RoomList_Req>();
  Open(GAME_CODE_POKER);
  // No zones and no notices would match as 0 of 0. The missing answer has to be told apart from a
  // finished, empty list.
  EXPECT_TRUE(app.TookError("zoneList - 0"));
  EXPECT_TRUE(app.Shows("The server does not answer."));
  EXPECT_FALSE(app.Shows("No room is open."));
}

TEST_F(RoomListTest, ARoomAdmitsByItsSeatsItsMoneyAndItsChannel) {
  Open(GAME_CODE_HOLDEM);
  Kavrin::ChannelConfigInfo channel;
  channel.channelCode = 7;
  channel.config.seed = 1000;
  channel.config.max = 50'000;
  channel.config.max_player = 9;
  // The room below is given no small blind, so the 500 in the row's text "1000/500" shows that the
  // row has found this channel.
  channel.config.smallBlind = 500;
  Managers::Data().CardGameChannel().ChannelListHoldemGold = {channel};
  HoldemRoomListItem& row = app.Open<HoldemRoomListItem>();
  // Each case after the first breaks just one condition. For example, 9'999 covers the stake of
  // 1000 but misses the limit of 10'000 by one, while 999 passes its limit of 100 but not the
  // stake.
  struct {
    int64_t balance, enterLimit;
    int players;
    bool admits;
  } cases[] = {{50'000, 10'000, 8, true},   // all that the channel takes
               {50'001, 10'000, 8, false},  // too much for it
               {50'000, 10'000, 9, false},  // full
               {9'999, 10'000, 8, false},
               {999, 100, 8, false}};  // less than the stake
  for (auto& [balance, enterLimit, players, admits] : cases) {
    MyInfo::Instance().userInfo_client.coin = balance;
    Room room;
    room.seed = 1000;
    room.enterLimit = enterLimit;
    room.curUserCount = players;
    room.maxUserCount = 9;
    row.SetInfo(room);
    EXPECT_EQ(row.IsEnable(), admits) << balance << " " << players;
    // The row and the view's static check are asked separately and have to agree.
    EXPECT_EQ(CardRoomListView::CheckRoomEnableState(room), admits) << balance << " " << players;
    EXPECT_EQ(row.BBSB->text, "1000/500");
  }
}

TEST_F(RoomListTest, SortsByColumn) {
  Open(GAME_CODE_HOLDEM);
  auto& view = View<HoldemRoomListView>();
  using enum CardRoomSortType;
  // On an empty list a click must leave the chosen column as it was.
  view.OnClickSort(SeedMoney);  // nothing to sort
  EXPECT_EQ(view.CurrentSortType, RoomNumber);
  // no, entry, stake, players; all for 9. The third asks for more than the player has.
  for (auto [no, entry, seed, players] :
       {std::array{3, 100, 10, 1}, {1, 300, 30, 9}, {4, 90'000'000, 20, 2}, {2, 200, 40, 3}}) {
    Room& room = view.RoomItems.emplace_back();
    room.no = no, room.enterLimit = entry, room.seed = seed;
    room.curUserCount = players, room.maxUserCount = 9;
  }
  // A click on a new column sorts upwards, a second click on it turns the order. By state, the
  // open rooms 2 and 3 come before 4, which is too dear, and 1, which is full. Turning that swaps
  // the two groups, yet in each the higher entry limit still comes first. The last two columns
  // give the order of the room numbers.
  struct {
    CardRoomSortType column;
    const char* rooms;
  } clicks[] = {{RoomNumber, "1 2 3 4 "}, {RoomNumber, "4 3 2 1 "}, {JoinMoney, "3 2 1 4 "},
                {JoinMoney, "4 1 2 3 "},  {SeedMoney, "3 4 1 2 "},  {PlayerNumber, "3 4 2 1 "},
                {States, "2 3 4 1 "},     {States, "4 1 2 3 "},     {Event, "1 2 3 4 "},
                {ScoreBoard, "1 2 3 4 "}};
  // The column is already RoomNumber, so the first click turns the direction. Starting from
  // descending makes it ascending.
  view.IsAscending = false;
  for (auto& [column, rooms] : clicks) {
    view.OnClickSort(column);
    EXPECT_EQ(Rooms(view), rooms) << static_cast<int>(column);
  }
}

TEST_F(RoomListTest, AsksForTheRoomThatIsPressed) {
  practice::Room& room = house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 102, .players = 3});
  int64_t rid = room.rid;
  Open(GAME_CODE_HOLDEM);
  // Without an answer the player stays at the list, so the second button can be tried as well.
  op.Ignore<Lobby_QuickStart_Req>();
  auto expect = [&](int channel, int64_t rid, int type) {
    auto request = op.WaitFor<Lobby_QuickStart_Req>();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->gameCode, GAME_CODE_HOLDEM);
    EXPECT_EQ(request->channelNo, channel);
    EXPECT_EQ(request->rid, rid);
    EXPECT_EQ(static_cast<int>(request->roomType), 3);
    EXPECT_EQ(static_cast<int>(request->requestType), type);
  };
  app.Press("Join");
  expect(102, rid, 2);
  // The unanswered request would keep the indicator up, so it is taken away by hand before the
  // next press.
  Managers::Indicator().HideLoading();
  app.Press("Quick start");
  // Quick start names no room, hence rid 0, and asks for channel 101 although the listed room
  // belongs to 102.
  expect(101, 0, 1);
}

TEST_F(RoomListTest, AThousandRoomsKeepTheRowsInViewAlive) {
  for (int i = 0; i < 1000; ++i)
    house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 101, .players = i % 9});
  Open(GAME_CODE_HOLDEM);
  auto& view = View<HoldemRoomListView>();
  EXPECT_EQ(view.mLoopListView->ItemCount(), 1000);
  EXPECT_TRUE(app.Shows("Rooms: more below"));
  auto rows = [&] {
    return view.mLoopListView->content->GetComponentsInChildren<HoldemRoomListItem>(true).size();
  };
  // Jumps to the middle, to the last index and back near the top. Each target must be shown within
  // three frames, and the rows must not pile up from jump to jump: 25 is the limit for all 1000
  // rooms.
  for (int at : {0, 500, 999, 3}) {
    view.mLoopListView->MoveToItem(at);
    app.Step(3);
    EXPECT_TRUE(view.mLoopListView->GetShownItem(at));
    EXPECT_LE(rows(), 25u);
  }
}

}  // namespace
}  // namespace client
