/*
 * Declares the score board of a single room on top of the general ScoreBoardManager, adding the
 * room's data, the totals and the entry buttons.
 */
#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/Baccarat/RoomItem.h"
#include "tables/baccarat/roads/score_board.h"

namespace Kavrin {
// Declaring the enum with its underlying type is enough to pass it by value in Enter, so this
// header needs no protocol include for it. The type must match the full definition.
enum class ROOM_REQUEST_TYPE : int32_t;
}

namespace client {

// The past rounds of a Baccarat room, and the way in.
class LobbyScoreBoardManager : public ScoreBoardManager {
  COMPONENT(LobbyScoreBoardManager, ScoreBoardManager)
 public:
  // A copy of the room's rounds, so made-up ones added here don't reach channelData.
  std::vector<Road> scoreDataList;
  Ref<SceneObject> lobbyScoreBoard;
  // Replaced by each successful BoardView and kept when the board is closed.
  Held<Kavrin::Baccarat::RoomItem> channelData;
  Ref<SceneObject> Panel_Wonme, Area_2_ManualRoad, Area_3;
  Ref<Button> Button_Enter, Button_Observe;
  Ref<Text> Text_PlayerPer, Text_BankerPer, Text_TiePer, Text_PlayerPairPer, Text_BankerPairPer,
      Text_Super6;
  Ref<SceneObject> PPairObject, BPairObject;
  bool IsTest = false;  // the space key adds made-up rounds

  void OnClickOpenScoreBoard(Ref<SceneObject> roomEntry) { BoardView(roomEntry); }
  void OnClickCloseScoreBoard();
  void OnClickEnterGameroom();
  void OnClickObserveGameroom();

  void BoardView(Ref<SceneObject> roomEntry);
  void Reset();
  void ProcImportData();
  void ScoreBoadrCount_Top();
  Road CreateResultData(Kavrin::Baccarat::TWIN_STATE winState, int rank,
                        Kavrin::Baccarat::TPAIR_STATE pairState);

 protected:
  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void Enter(Kavrin::ROOM_REQUEST_TYPE type);
};

}  // namespace client
