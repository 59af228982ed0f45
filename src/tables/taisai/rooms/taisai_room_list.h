/*
 * Declares the rows and the page that list Taisai rooms. The page takes its rooms out of a server
 * notice, while a row holds one room by value and tests chips and seats against it. The callback
 * given to Init carries that room and the state of the join button, the same pair that the page's
 * own enter handler takes.
 */
#pragma once
// The Taisai page of the room-list popup.
#include "lobby/rooms/room_list_view.h"
#include "protocol/Kavrin/Lobby/TaisaiRoomList_Ntf.h"

namespace client {

// The values run from RoomNumber at 0 to EntryButtonStatus at 5, so Max is 6 and None lies outside
// the range.
enum class TaisaiSortType : int {
  None = -1,
  RoomNumber,
  EntryChipLimit,
  AvailableLuckyPot,
  TodaysHighestWinningRate,
  PeopleNumbers,
  EntryButtonStatus,
  Max
};

class TaisaiRoomListItem : public Component {
  COMPONENT(TaisaiRoomListItem, Component)
 public:
  using Room = Kavrin::Taisai::RoomInfo;
  using EnterCall = std::function<void(const Room&, JOIN_BTN_STATE)>;

  Ref<Text> RoomNum, JoinMoney, SeedMoney, Personnel, JackpotMoney;
  Ref<Button> JoinStateBtn;
  Ref<RoomListActiveEvent> ActiveEvent;

  void Init(EnterCall enter);
  void SetInfo(const Room& room);
  void SetJoinButtonState();
  void InitEnteringStates();  // without the caption
  bool IsAvailableCondition() const { return HasEnoughChips() && HasSeat() && !IsOverMaxMoney(); }
  bool HasEnoughChips() const;  // false in a channel that is unknown
  bool IsOverMaxMoney() const;
  // With 3 of 4 seats taken there is room; with 4 of 4 there is none.
  bool HasSeat() const { return _roomItemData.cntCurrentSeat < _roomItemData.maxSeat; }
  void OnClick_EnterGameRoom();

 private:
  Room _roomItemData;
  EnterCall _enterGameRoomButtonEvent;
  JOIN_BTN_STATE _enteringState{};
};

class TaisaiRoomListView
    : public RoomListViewOf<Kavrin::Lobby::TaisaiRoomList_Ntf, Kavrin::Taisai::RoomInfo> {
  COMPONENT(TaisaiRoomListView, BaseRoomListView)
 public:
  TaisaiSortType CurrentSortType = TaisaiSortType::None;

  void OnClickSort(TaisaiSortType type);
  void OnClick_Refresh() { ReequestRoomList(); }
  void OnClick_Create();
  void OnClick_Quick();
  void OnClick_EnterGameRoom(const Room& room, JOIN_BTN_STATE state);

 protected:
  int GameCode() const override;
  // The result refers into the notice and must not outlive it.
  const std::vector<Room>& RoomsOf(const Kavrin::Lobby::TaisaiRoomList_Ntf& notice) const override {
    return notice.roomItem.roomList;
  }
  Routine RequestDetails() override;
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
};

}  // namespace client
