/*
 * Declares a row of the Blackjack room list and the view that holds the rows. The view gets its
 * base from a template over the notice and the room type, and its overrides supply what differs by
 * game: the game code, the rooms inside a notice and the making of a row.
 */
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
  // The room last passed to SetInfo, on which a press acts.
  Room _roomItemData;
  std::function<void(const Room&)> _enterGameRoomButtonEvent;
};

class BlackJackRoomListView
    : public RoomListViewOf<Kavrin::Lobby::BlackJackRoomList_Ntf, Kavrin::BlackJack::RoomItem> {
  COMPONENT(BlackJackRoomListView, BaseRoomListView)
 public:
  BlackJackSortType CurrentSortType = BlackJackSortType::None;

  void OnClickSort(BlackJackSortType type);
  void OnClick_Refresh() { ReequestRoomList(); }
  void OnClick_Create();
  void OnClick_Quick();
  void OnClick_EnterGameRoom(const Room& room);

 protected:
  int GameCode() const override;
  // Returns a reference into the notice, valid only as long as the notice itself.
  const std::vector<Room>& RoomsOf(
      const Kavrin::Lobby::BlackJackRoomList_Ntf& notice) const override {
    return notice.roomList;
  }
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
};

}  // namespace client
