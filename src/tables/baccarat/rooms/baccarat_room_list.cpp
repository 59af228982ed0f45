/*
 * Fills the rows of the Baccarat room list and turns their clicks into requests. OnGetItemByIndex
 * gives a row two callbacks into the view; SetInfo writes a room into the row, whose score board
 * resets its small road, replays the room's results through the EventProcess and counts them. A
 * click goes from the row through its callback to the view, which enters the table or opens the
 * detailed board. Rows are used again, so filling one has to replace what the last room left.
 */
#include "tables/baccarat/rooms/baccarat_room_list.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/rooms/casino_create_room_popups.h"
#include "lobby/rooms/casino_rooms.h"
#include "lobby/rooms/lobby_score_board_manager.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "lobby/scene/lobby_helper.h"
#include "tables/baccarat/roads/main_roads.h"
#include "tables/base/table_common.h"

namespace client {

using enum Kavrin::Baccarat::TENTRANCE_STATE;
using enum Kavrin::ROOM_REQUEST_TYPE;

FIELDS(BaccaratScoreBoard, PlayerCount, BankerCount, TieCount, Super6Count, PlayerPairCount,
       BankerPairCount, wonmeBoardItem, eventProcess)
FIELDS(BaccaratRoomListItem, RoomNum, JoinMoney, SeedMoney, Personnel, JoinStateBtn, ScoreBtn,
       ScoreBoard, ActiveEvent, _objClassicMode, _objSuper6Mode)
FIELDS(BaccaratRoomListView, ScoreBoardMgr)
METHODS(BaccaratRoomListView, OnClickSort, OnClick_Refresh, OnClick_Create, OnClick_Quick,
        OnClick_ScoreBoard_Close, OnClick_ScoreBoard_Join, OnClick_ScoreBoard_JoinObserve)

// --- the road of a row --------------------------------------------------------------------------

void BaccaratScoreBoard::SetRoom(Held<Kavrin::Baccarat::RoomItem> room) {
  RoomItemData = std::move(room);
  // Comes before the import: the board refuses rounds up to the last it drew. After a room at
  // round 40, the 12 rounds of the next would all be refused.
  wonmeBoardItem->Reset();
  // Passed by value, so the room keeps its own results when the import moves its list.
  ImportScoreBoard(RoomItemData->mainRoads.roads);
  ScoreBoadrCount();
}

void BaccaratScoreBoard::ImportScoreBoard(std::vector<Road> roads) {
  // Drawn before the move, which leaves this vector without its results. The order of the vector
  // is the order of drawing, so it has to be oldest first.
  for (const Road& road : roads) ChildDataProcess(road);
  scoreBoardList = std::move(roads);
  DebugLog::KELog(Format("Set Score : {0}", scoreBoardList.size()));
}

void BaccaratScoreBoard::ChildDataProcess(const Road& road) {
  eventProcess->AfterCreateResult.Raise(road);
}

void BaccaratScoreBoard::ScoreBoadrCount() {
  // Counts scoreBoardList, so the import must have run. Super Six rounds are left out of the
  // banker number: five banker wins with one Super Six show as 4 and 1.
  RoadCounts counts(scoreBoardList);
  PlayerCount->text = std::to_string(counts.player);
  BankerCount->text = std::to_string(counts.banker);
  TieCount->text = std::to_string(counts.tie);
  // A round with both pairs is counted apart in bothPairs and raises neither of these two numbers.
  PlayerPairCount->text = std::to_string(counts.playerPair);
  BankerPairCount->text = std::to_string(counts.bankerPair);
  Super6Count->text = std::to_string(counts.superSix);
  // The parent is switched, so what stands beside the number goes with it.
  Super6Count->object->Parent()->SetActive(!RoomItemData->isModFlag);  // rows are used again
}

std::string BaccaratScoreBoard::CountsInWords() const {
  // Reads the texts back, so it says what ScoreBoadrCount last wrote.
  return Format("Player {0}, Banker {1}, Tie {2}{3}", PlayerCount->text, BankerCount->text,
                TieCount->text,
                Super6Count->object->IsActive() ? ", Super Six " + Super6Count->text : "");
}

// --- a row --------------------------------------------------------------------------------------

void BaccaratRoomListItem::Init(std::function<void(const Room&)> enter,
                                std::function<void(Ref<SceneObject>)> detail) {
  // Meant to run once for a row, as a second call would add the click handlers again. Which room a
  // click means is settled later, by RoomItemData.
  _enterGameRoomButtonEvent = std::move(enter);
  _detailScoreBoardButtonEvent = std::move(detail);
  ScoreBtn->onClick.Add(this, &BaccaratRoomListItem::OnClick_DetailScore);
  JoinStateBtn->onClick.Add(this, &BaccaratRoomListItem::OnClick_EnterGameRoom);
}

void BaccaratRoomListItem::SetInfo(const Room& room) {
  // Kept first, because the score board, the join button and later clicks read this and not the
  // argument.
  RoomItemData = room;
  int channelCode = static_cast<int>(room.channelCode);
  RoomNum->text = std::to_string(room.no);
  JoinMoney->text = LocalizeWapper::Format("TEXT_ICNB_MONEY_MIN", MoneyText(room.minChips));
  SetShown(_objClassicMode, room.isModFlag);
  SetShown(_objSuper6Mode, !room.isModFlag);
  // Without a configuration for the channel, SeedMoney keeps its earlier text. A maxBet of -1 is
  // written as "-", so the text ends in "/-".
  if (const auto* channel = Managers::Data()
                                .CasinoGameChannel()
                                .GetChannelConfig<Kavrin::Baccarat::ChannelConfigInfo>(channelCode))
    SeedMoney->text = MoneyText(channel->config.minBet) + "/" +
                      (channel->config.maxBet == -1 ? "-" : MoneyText(channel->config.maxBet));
  Personnel->text = Format("{0}/{1}", room.cntCurrentSeat, room.maxSeat);
  // A row may have no score board; then no road is drawn, and Describe adds no label.
  if (ScoreBoard) ScoreBoard->SetRoom(RoomItemData);
  SetJoinButtonState();
  ActiveEvent->SetActiveEvent(GAME_CODE_BACCARAT, channelCode);
}

void BaccaratRoomListItem::SetJoinButtonState() {
  LabelJoinButton(JoinStateBtn->object, *RoomItemData);
}

void BaccaratRoomListItem::Describe(Description& out) {
  if (ScoreBoard)
    out.Label(ScoreBtn,
              LocalizeWapper::GetString("BCT_ROADS") + ": " + ScoreBoard->CountsInWords());
}

void BaccaratRoomListItem::OnClick_EnterGameRoom() {
  // The state is the one from the last SetInfo. The view tests again for a disabled room before it
  // enters.
  if (LobbyHelper::IsEnterRoom(static_cast<int>(RoomItemData->entranceState)) &&
      _enterGameRoomButtonEvent)
    _enterGameRoomButtonEvent(*RoomItemData);
}

void BaccaratRoomListItem::OnClick_DetailScore() {
  // Passes the row's object instead of the room, as that is what the manager of the detailed board
  // takes.
  if (_detailScoreBoardButtonEvent) _detailScoreBoardButtonEvent(object);
}

// --- asking for the rooms -----------------------------------------------------------------------

int BaccaratRoomListView::GameCode() const { return GAME_CODE_BACCARAT; }

GameRoomListTasks::CustomMode BaccaratRoomListView::CustomMode() const {
  // A reference, so the default of Classic is written back to the parent. OnClick_Create reads the
  // same field and then opens with that mode too.
  GameRoomListTasks::CustomMode& mode = _parentScript->OpenCustomMode;
  if (mode == GameRoomListTasks::CustomMode::None) mode = GameRoomListTasks::CustomMode::Classic;
  return mode;
}

Ref<LoopListItem> BaccaratRoomListView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  return MakeRow<BaccaratRoomListItem>(
      list, index, [view = Ref(this)](const Room& room) { view->OnClick_EnterGameRoom(room); },
      [view = Ref(this)](Ref<SceneObject> row) { view->OnClick_DetailScoreBoard(row); });
}

// --- sorting ------------------------------------------------------------------------------------

void BaccaratRoomListView::OnClickSort(BaccaratSortType type) {
  size_t count = RoomItems.size();
  SortCasinoRooms(RoomItems, type, CurrentSortType, IsAscending);
  // RoomItems may come back from the sort with another size. The list view is told the new count
  // before the refresh, so that it does not ask for rows by the old one.
  if (RoomItems.size() != count)
    mLoopListView->SetListItemCount(static_cast<int>(RoomItems.size()));
  RefreshListView();
}

// --- into a room --------------------------------------------------------------------------------

void BaccaratRoomListView::OnClick_Create() {
  Forget(Popup_BaccaratCreateRoom::Open(_parentScript->OpenCustomMode));
}

void BaccaratRoomListView::OnClick_Quick() { EnterTable(CasinoQuickStart(GAME_CODE_BACCARAT)); }

void BaccaratRoomListView::OnClick_EnterGameRoom(const Room& room) {
  // A disabled room is not entered at all. JOIN asks for a seat in the room, and whatever other
  // state remains asks to enter as an observer.
  if (room.entranceState == TENTRANCE_STATE_DISABLE) return;
  EnterCasinoTable(GAME_CODE_BACCARAT, static_cast<int>(room.channelCode), room.rid,
                   room.entranceState == TENTRANCE_STATE_JOIN ? ROOM_REQUEST_TYPE_ENTERROOM
                                                              : ROOM_REQUEST_TYPE_ENTER_OBSERVER,
                   room.isModFlag);
}

void BaccaratRoomListView::OnClick_DetailScoreBoard(Ref<SceneObject> row) {
  // Without a manager this click and the closing one do nothing.
  if (ScoreBoardMgr) ScoreBoardMgr->OnClickOpenScoreBoard(row);
}

void BaccaratRoomListView::OnClick_ScoreBoard_Close() {
  if (ScoreBoardMgr) ScoreBoardMgr->OnClickCloseScoreBoard();
}

}  // namespace client
