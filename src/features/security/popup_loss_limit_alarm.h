#pragma once

#include "app/popups/popup_base.h"

namespace client {

struct Popup_LossLimit_Alarm_Param : Popup_Param {
  bool isRectriction = false;
  int gameCode = 0, channelCode = 0, gameRoomType = 0;  // of the table that was held back
  std::function<void()> playOn;                         // how to get there; none: a quick start
};

// A loss limit stands before a table: a restriction that blocks all games, or a warning.
class Popup_LossLimit_Alarm : public PopupBase {
  COMPONENT(Popup_LossLimit_Alarm, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_LossLimit_Alarm";

  Ref<SceneObject> PopupSize, WarningGroup, RestrictionGroup;
  Ref<Text> Title, WarningInfo, LossMoney_NewPoker, LossMoney_7Poker, LossMoney_LowBaduki,
      LossMoney_Holdem, RestrictionInfo, RestrctionTime;

  static void Open(bool isResctriction, int gameCode, int channelCode, int gameRoomType,
                   std::function<void()> playOn = nullptr);
  // Ends when it has closed.
  static Routine OpenAsync(bool isResctriction, int gameCode, int channelCode, int gameRoomType,
                           std::function<void()> playOn = nullptr);
  void Init();
  static std::string GetGameName(int gameCode);
  static std::string GetLossMoneyString(int gameCode);
  void OnClickConfirm() { OnClickClose(); }
  void OnClickGameStop();
  void OnClickGameContinue();

 protected:
  void OnStarted() override { Init(); }
};

}  // namespace client
