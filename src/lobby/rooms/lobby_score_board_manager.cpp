/*
 * Shows the past rounds of one Baccarat room picked from a list, and takes the player into that
 * room to play or to watch. BoardView gets the room's data from the row, keeps it in channelData,
 * copies its rounds into scoreDataList and sets the buttons by the entrance state. ProcImportData
 * then feeds the rounds one by one to the inherited board and writes the totals. Both entry
 * buttons end in Enter, which reads channelData, so a room must have been shown before either is
 * pressed.
 */
#include "lobby/rooms/lobby_score_board_manager.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "engine/ui/input.h"
#include "lobby/flows/enter_table.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"
#include "tables/baccarat/rooms/baccarat_room_list.h"

namespace client {

FIELDS(LobbyScoreBoardManager, lobbyScoreBoard, Panel_Wonme, Area_2_ManualRoad, Area_3,
       Button_Enter, Button_Observe, Text_PlayerPer, Text_BankerPer, Text_TiePer,
       Text_PlayerPairPer, Text_BankerPairPer, Text_Super6, PPairObject, BPairObject, IsTest)
METHODS(LobbyScoreBoardManager, OnClickOpenScoreBoard, OnClickCloseScoreBoard, OnClickEnterGameroom,
        OnClickObserveGameroom)

using namespace Kavrin::Baccarat;

void LobbyScoreBoardManager::OnCreated() { eventProcess = GetComponent<EventProcess>(); }

void LobbyScoreBoardManager::BoardView(Ref<SceneObject> roomEntry) {
  auto entry = roomEntry ? roomEntry->GetComponent<BaccaratRoomListItem>() : nullptr;
  // Nothing has changed yet at this point, so a row without its component or data leaves the
  // previous room and its board as they were.
  if (!entry || !entry->RoomItemData) {
    DebugLog::KELog("SetData Casting Error");
    return;
  }
  channelData = entry->RoomItemData;
  // Has to come before the rounds are copied: with IsTest set, Reset empties scoreDataList and
  // would wipe them.
  Reset();
  scoreDataList = channelData->mainRoads.roads;
  using enum TENTRANCE_STATE;
  TENTRANCE_STATE state = channelData->entranceState;
  SetShown(Button_Enter, state == TENTRANCE_STATE_JOIN);
  // Two states lead to watching. In a state other than these and JOIN, both buttons are hidden.
  SetShown(Button_Observe,
           state == TENTRANCE_STATE_OBSERVE || state == TENTRANCE_STATE_OBSERVE_PURE);
  // Hides the parent rather than the text, so whatever else sits under that parent disappears with
  // the number.
  SetShown(Text_Super6->object->Parent(), !channelData->isModFlag);
  ProcImportData();
}

void LobbyScoreBoardManager::Reset() {
  if (IsTest) scoreDataList.clear();
  for (const Ref<Text>& text : {Text_PlayerPer, Text_BankerPer, Text_TiePer, Text_PlayerPairPer,
                                Text_BankerPairPer, Text_Super6})
    WriteText(text, "0");
  ShowAll(PPairObject, BPairObject);
  if (eventProcess) eventProcess->AfterReset.Raise();
}

void LobbyScoreBoardManager::ProcImportData() {
  SetShown(lobbyScoreBoard, true);
  if (channelData) ShowAll(Panel_Wonme, Area_2_ManualRoad, Area_3);
  // The board is built from one round at a time, in stored order. The totals don't depend on this
  // loop: they are counted from the list afterwards.
  for (const Road& road : scoreDataList) TotalPosProcess(road);
  ScoreBoadrCount_Top();
}

void LobbyScoreBoardManager::ScoreBoadrCount_Top() {
  // Counts the whole list afresh, so calling this again replaces the figures instead of adding to
  // them.
  RoadCounts counts(scoreDataList);
  auto show = [&](const Ref<Text>& text, int number) { WriteText(text, counts.WithShare(number)); };
  show(Text_PlayerPer, counts.player);
  show(Text_BankerPer, counts.banker);
  show(Text_TiePer, counts.tie);
  show(Text_PlayerPairPer, counts.playerPair);
  show(Text_BankerPairPer, counts.bankerPair);
  show(Text_Super6, counts.superSix);
}

void LobbyScoreBoardManager::OnClickCloseScoreBoard() {
  StopAllRoutines();
  SetShown(lobbyScoreBoard, false);
}

// Its room may be gone when the list is shown again.
void LobbyScoreBoardManager::OnDisabled() { OnClickCloseScoreBoard(); }

// --- into the room ------------------------------------------------------------------------------

void LobbyScoreBoardManager::OnClickEnterGameroom() {
  Enter(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM);
}
void LobbyScoreBoardManager::OnClickObserveGameroom() {
  Enter(Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTER_OBSERVER);
}

void LobbyScoreBoardManager::Enter(Kavrin::ROOM_REQUEST_TYPE type) {
  // Room, channel and isModFlag come from the item kept by the last successful BoardView; the two
  // buttons differ only in the request type.
  EnterCasinoTable(GAME_CODE_BACCARAT, static_cast<int>(channelData->channelCode), channelData->rid,
                   type, channelData->isModFlag);
}

// --- made-up rounds -----------------------------------------------------------------------------

auto LobbyScoreBoardManager::CreateResultData(TWIN_STATE winState, int rank, TPAIR_STATE pairState)
    -> Road {
  return AddMadeUpRound(scoreDataList, winState, rank, pairState);
}

void LobbyScoreBoardManager::OnFrame() {
  // Reacts to the press itself, so holding the key doesn't add a round every frame.
  if (!IsTest || !Input::Current().WentDown(Key::Space)) return;
  TotalPosProcess(CreateResultData(WinnerForLongRuns(), RandomInt(1, 10),
                                   static_cast<TPAIR_STATE>(RandomInt(0, 4))));
}

}  // namespace client
