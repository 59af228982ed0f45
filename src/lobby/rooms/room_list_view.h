#pragma once
// The rooms of one game: a tab of the room-list popup.

#include "engine/ui/loop_list_view.h"
#include "lobby/rooms/game_room_list.h"
#include "net/broadcaster.h"
#include "protocol/Kavrin/Lobby/RoomList_Ntf.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"

namespace client {

class PopupGameRoomList;

class BaseRoomListView : public Component {
  COMPONENT(BaseRoomListView, Component)
 public:
  Ref<SceneObject> Contents;
  Ref<LoopListView> mLoopListView;
  Ref<SceneObject> _emptyTextObject;
  Ref<PopupGameRoomList> _parentScript;

  void SetParent(Ref<PopupGameRoomList> popup) { _parentScript = popup; }
  void SetActiveView(bool isActive);  // showing it asks for its rooms
  void ReequestRoomList();            // one at a time

 protected:
  void OnCreated() override;
  void OnDisabled() override;

  virtual int GameCode() const = 0;
  virtual GameRoomListTasks::CustomMode CustomMode() const;
  // The notices that have come since the request, one per zone.
  virtual void ListenToRooms(bool listen) = 0;
  virtual size_t NoticeCount() const = 0;
  virtual void ClearRooms() = 0;
  // What else the rows show; asked for once all notices are there.
  virtual Routine RequestDetails() { co_return; }
  virtual int TakeRooms() = 0;  // from the notices; their number
  virtual Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) = 0;

  void RefreshListView();

 private:
  void OnListViewStart(Ref<LoopListView> list);
  Routine RequestTask();
  void EndRequest();
  RoutineHandle request_;
};

// A list whose rooms arrive in messages of the type Notice.
template <class Notice, class RoomRecord>
class RoomListViewOf : public BaseRoomListView {
 public:
  using Room = RoomRecord;

  std::vector<Room> RoomItems;  // as they are shown
  std::vector<Msg<Notice>> RoomListNtf;
  bool IsAscending = true;

 protected:
  virtual const std::vector<Room>& RoomsOf(const Notice& notice) const = 0;
  // Games may share a type of notice: that of another one can be late.
  virtual bool IsMine(const Notice&) const { return true; }

  // The filled row for an index. A new row is first given `handlers`, for its buttons.
  template <class Row, class... Handlers>
  Ref<LoopListItem> MakeRow(Ref<LoopListView> list, int index, Handlers... handlers) {
    if (index < 0 || index >= std::ssize(RoomItems)) return {};
    return ProvideRow<Row>(
        *list, "RoomListItem", [&](Row& row) { row.Init(std::move(handlers)...); },
        [&](Row& row) { row.SetInfo(RoomItems[index]); });
  }

 private:
  void ListenToRooms(bool listen) override {
    if (listen)
      NetworkBroadcaster::On<Notice>().Add(this, &RoomListViewOf::OnNotice);
    else
      NetworkBroadcaster::On<Notice>().Remove(this, &RoomListViewOf::OnNotice);
  }
  void OnNotice(Msg<Notice> notice) {
    if (IsMine(*notice)) RoomListNtf.push_back(std::move(notice));
  }
  size_t NoticeCount() const override { return RoomListNtf.size(); }
  void ClearRooms() override {
    RoomItems.clear();
    RoomListNtf.clear();
  }
  int TakeRooms() override {
    for (const Msg<Notice>& notice : RoomListNtf)
      std::ranges::copy(RoomsOf(*notice), std::back_inserter(RoomItems));
    return static_cast<int>(RoomItems.size());
  }
};

// The hot time and the ranking of a row's game and channel.
class RoomListActiveEvent : public Component {
  COMPONENT(RoomListActiveEvent, Component)
 public:
  Ref<SceneObject> EmptyObject, EventObject, HotTimeEvent, RankingEvent;
  void SetActiveEvent(int gameCode, int channelCode);

 protected:
  void OnCreated() override;

 private:
  void Show(bool hotTime, bool ranking);
};

// --- card games, played for poker chips

enum class CardRoomSortType : int {
  None = -1,
  RoomNumber,
  Event,
  JoinMoney,
  SeedMoney,
  ScoreBoard,
  PlayerNumber,
  States,
  Max
};

// A press on the heading of a column; a second one turns the order round. `sortByColumn` is given a
// sort by any member, and returns false for a column that the list doesn't have.
template <class Room, class F>
void SortRooms(std::vector<Room>& rooms, CardRoomSortType pressed, CardRoomSortType& current,
               bool& isAscending, F sortByColumn) {
  auto sortBy = [&](auto Room::* key) {
    if (isAscending)
      std::ranges::stable_sort(rooms, std::less(), key);
    else
      std::ranges::stable_sort(rooms, std::greater(), key);
  };
  isAscending = pressed != current || !isAscending;
  current = pressed;
  if (!rooms.empty()) {
    if (pressed == CardRoomSortType::RoomNumber) return sortBy(&Room::no);
    if (sortByColumn(sortBy)) return;
  }
  isAscending = true;
  current = CardRoomSortType::RoomNumber;
  sortBy(&Room::no);
}

using PokerSortType = CardRoomSortType;
using BadukiSortType = CardRoomSortType;
using HoldemSortType = CardRoomSortType;

class CardRoomListItem : public Component {
  COMPONENT(CardRoomListItem, Component)
 public:
  using Room = Kavrin::RoomListItem;
  using EnterCall = std::function<void(const Room&, JOIN_BTN_STATE)>;

  Ref<Text> RoomNum, JoinMoney, SeedMoney, Personnel;
  Ref<Button> JoinStateBtn;
  Ref<RoomListActiveEvent> ActiveEvent;

  void Init(EnterCall enter);
  virtual void SetInfo(const Room& room);
  bool IsEnable();  // whether the player can join, by the room's data
  void SetJoinButtonState();
  void OnClick_EnterGameRoom();

 protected:
  virtual int GameCode() const = 0;

 private:
  Room _roomItemData;
  EnterCall _enterGameRoomButtonEvent;
  JOIN_BTN_STATE _enteringState{};
};

class CardRoomListView : public RoomListViewOf<Kavrin::Lobby::RoomList_Ntf, Kavrin::RoomListItem> {
  COMPONENT(CardRoomListView, BaseRoomListView)
 public:
  CardRoomSortType CurrentSortType = CardRoomSortType::None;

  void OnClickSort(CardRoomSortType type);
  void OnClick_Refresh() { ReequestRoomList(); }
  void OnClick_Create();
  void OnClick_Friend();
  void OnClick_Quick();
  void OnClick_EnterGameRoom(const Room& room, JOIN_BTN_STATE state);
  static bool CheckRoomEnableState(const Room& room);

 protected:
  const std::vector<Room>& RoomsOf(const Kavrin::Lobby::RoomList_Ntf& notice) const override {
    return notice.roomList.lists;
  }
  bool IsMine(const Kavrin::Lobby::RoomList_Ntf& notice) const override {
    return notice.gameCode == GameCode() || notice.gameCode == 0;  // 0: a zone without rooms
  }
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;

 private:
  void SortByStates();
  void Enter(int channelCode, int64_t rid, Kavrin::ROOM_REQUEST_TYPE type);
};

class PokerRoomListItem : public CardRoomListItem {
  COMPONENT(PokerRoomListItem, CardRoomListItem)
 protected:
  int GameCode() const override;
};
class BadukiRoomListItem : public CardRoomListItem {
  COMPONENT(BadukiRoomListItem, CardRoomListItem)
 protected:
  int GameCode() const override;
};
class HoldemRoomListItem : public CardRoomListItem {
  COMPONENT(HoldemRoomListItem, CardRoomListItem)
 public:
  Ref<Text> BBSB;  // the blinds
  void SetInfo(const Room& room) override;

 protected:
  int GameCode() const override;
};

class PokerRoomListView : public CardRoomListView {
  COMPONENT(PokerRoomListView, CardRoomListView)
 protected:
  int GameCode() const override;
};
class BadukiRoomListView : public CardRoomListView {
  COMPONENT(BadukiRoomListView, CardRoomListView)
 protected:
  int GameCode() const override;
};
class HoldemRoomListView : public CardRoomListView {
  COMPONENT(HoldemRoomListView, CardRoomListView)
 protected:
  int GameCode() const override;
};

}  // namespace client
