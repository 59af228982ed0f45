#pragma once
// The boxes that are part of a seven-card, joker or Badugi scene.
#include "tables/poker/views/result_views.h"

namespace client {

class PopupEmoticon : public TableBox {
  COMPONENT(PopupEmoticon, TableBox)
 public:
  void OnClickEmoticon(int emoticon);  // it is shown when the server passes it round
};

// The room's rules, its figures and its latest winning hands.
class PopupRoomInfoController : public TableBox {
  COMPONENT(PopupRoomInfoController, TableBox)
 public:
  Ref<Text> Text_RoomOption, Text_TotalGameCount, Text_TotalPlayerCount;
  Ref<Text> Text_AvgPotMoney, Text_MaxPotMoney;
  Ref<SceneObject> Box_GameHistory;
  Ref<Image> NP_Image;  // with NP_Text: whether it is a joker or a bomb room
  Ref<Text> NP_Text;

  void RefreshRoomHistory();
  void SettingGameHistoryBox();
  void OnButtonClose() { Hide(); }
};

// "Joker" or "Bomb", as the room was opened.
std::string FormKindName();

}  // namespace client
