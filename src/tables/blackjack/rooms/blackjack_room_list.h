#pragma once
// The Blackjack page of the room-list popup.
#include "lobby/rooms/room_list_view.h"
#include "protocol/Kavrin/Lobby/BlackJackRoomList_Ntf.h"

namespace client {

using BlackJackSortType = CardRoomSortType;

class BlackJackRoomListItem : public Component {
  COMPONENT(BlackJackRoomListItem, Component)
 public:
  using Room = Kavrin::BlackJack::RoomItem;

  Ref<Text> RoomNum, JoinMoney, SeedMoney, CardNum, Personnel;
  Ref<Button> JoinStateBtn;
  Ref<RoomListActiveEvent> ActiveEvent;

  void Init(std::function<void(const Room&)> enter);
  void SetInfo(const Room& room);
  void SetJoinButtonState();
  void OnClick_EnterGameRoom();

 private:
  Room _roomItemData;
  std::function<void(const Room&)> _enterGameRoomButtonEvent;
};

class BlackJackRoomListView : public BaseRoomListView {
  COMPONENT(BlackJackRoomListView, BaseRoomListView)
 public:
  using Room = Kavrin::BlackJack::RoomItem;

  std::vector<Room> RoomItems;  // as they are shown
  std::vector<Msg<Kavrin::Lobby::BlackJackRoomList_Ntf>> RoomListNtf;
  bool IsAscending = true;
  BlackJackSortType CurrentSortType = BlackJackSortType::None;

  void BlackJackRoomList_Ntf(Msg<Kavrin::Lobby::BlackJackRoomList_Ntf> notice);
  void OnClickSort(BlackJackSortType type);
  void OnClick_Refresh() { ReequestRoomList(); }
  void OnClick_Create();
  void OnClick_Quick();
  void OnClick_EnterGameRoom(const Room& room);

 protected:
  int GameCode() const override;
  void ListenToRooms(bool listen) override;
  size_t NoticeCount() const override { return RoomListNtf.size(); }
  void ClearRooms() override;
  int TakeRooms() override;
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
};

}  // namespace client
