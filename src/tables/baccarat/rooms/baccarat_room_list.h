/*
 * Declares a page in three layers: the view takes rooms from a notice and supplies rows, a row
 * shows one room, and its score board draws the road and the counts. Rooms go down through SetInfo
 * and SetRoom, clicks come back through the callbacks given to Init.
 */
#pragma once
// The Baccarat page of the room-list popup.
#include "app/base/held.h"
#include "engine/ui/describable.h"
#include "lobby/rooms/room_list_view.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Ntf.h"

namespace client {

class EventProcess;
class LobbyScoreBoardManager;
class WonmeBoard;

using BaccaratSortType = CardRoomSortType;

// The big road of a row, and the counts of its shoe.
class BaccaratScoreBoard : public Component {
  COMPONENT(BaccaratScoreBoard, Component)
 public:
  using Road = Kavrin::Baccarat::Road;

  Ref<Text> PlayerCount, BankerCount, TieCount, Super6Count, PlayerPairCount, BankerPairCount;
  Ref<WonmeBoard> wonmeBoardItem;
  // Has to be the one on the object of wonmeBoardItem, which finds its own with GetComponent.
  // Results raised at another would not reach the board.
  Ref<EventProcess> eventProcess;
  // The results last imported, from which the counts are made.
  std::vector<Road> scoreBoardList;
  Held<Kavrin::Baccarat::RoomItem> RoomItemData;

  void SetRoom(Held<Kavrin::Baccarat::RoomItem> room);
  void ImportScoreBoard(std::vector<Road> roads);
  void ChildDataProcess(const Road& road);
  void ScoreBoadrCount();
  std::string CountsInWords() const;
};

class BaccaratRoomListItem : public Component, public Describable {
  COMPONENT(BaccaratRoomListItem, Component)
 public:
  using Room = Kavrin::Baccarat::RoomItem;

  Ref<Text> RoomNum, JoinMoney, SeedMoney, Personnel;
  Ref<Button> JoinStateBtn, ScoreBtn;
  Ref<BaccaratScoreBoard> ScoreBoard;
  Ref<RoomListActiveEvent> ActiveEvent;
  Ref<SceneObject> _objClassicMode, _objSuper6Mode;
  // The room of the last SetInfo; the click handlers act on it.
  Held<Room> RoomItemData;

  void Init(std::function<void(const Room&)> enter, std::function<void(Ref<SceneObject>)> detail);
  void SetInfo(const Room& room);
  void SetJoinButtonState();
  void OnClick_EnterGameRoom();
  void OnClick_DetailScore();

  void Describe(Description& out) override;

 private:
  // Both are empty until Init, so the click handlers test them before calling.
  std::function<void(const Room&)> _enterGameRoomButtonEvent;
  std::function<void(Ref<SceneObject>)> _detailScoreBoardButtonEvent;
};

class BaccaratRoomListView
    : public RoomListViewOf<Kavrin::Lobby::BaccaratRoomList_Ntf, Kavrin::Baccarat::RoomItem> {
  COMPONENT(BaccaratRoomListView, BaseRoomListView)
 public:
  BaccaratSortType CurrentSortType = BaccaratSortType::None;
  // May be null; the clicks that use it check first.
  Ref<LobbyScoreBoardManager> ScoreBoardMgr;

  void OnClickSort(BaccaratSortType type);
  void OnClick_Refresh() { ReequestRoomList(); }
  void OnClick_Create();
  void OnClick_Quick();
  void OnClick_EnterGameRoom(const Room& room);
  void OnClick_DetailScoreBoard(Ref<SceneObject> row);
  // The detailed board enters a room by itself; these only close it.
  void OnClick_ScoreBoard_Close();
  void OnClick_ScoreBoard_Join() { OnClick_ScoreBoard_Close(); }
  void OnClick_ScoreBoard_JoinObserve() { OnClick_ScoreBoard_Close(); }

 protected:
  int GameCode() const override;
  GameRoomListTasks::CustomMode CustomMode() const override;
  // The result refers into the notice, so it must not be kept longer than the notice lives.
  const std::vector<Room>& RoomsOf(
      const Kavrin::Lobby::BaccaratRoomList_Ntf& notice) const override {
    return notice.roomList;
  }
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
};

}  // namespace client
