#pragma once
// The tab on which tickets are earned and spent in the operator's web game, and their history.
#include "app/popups/popup_base.h"
#include "engine/text/datetime.h"
#include "features/events/christmas/christmas_event.h"
#include "features/events/christmas/popup_christmas_event.h"
#include "protocol/Kavrin/Lobby/WebViewEventData.h"
#include "protocol/Kavrin/Lobby/WebViewEventDataList.h"
#include "protocol/Kavrin/Lobby/WebViewEventReload_Ntf.h"
#include "protocol/Kavrin/Lobby/XmasRPSDailyLog.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog.h"
#include "protocol/irux_msg.h"

namespace client {

// One of today's missions.
class ChristmasEventView_MiniGame_Mission : public Component {
  COMPONENT(ChristmasEventView_MiniGame_Mission, Component)
 public:
  Ref<Text> txtMissionState;
  Ref<Image> imgComplete, imgProgress;
  int missionCode = 0;  // MISSION_TYPE

  void UpdateData(const Kavrin::Lobby::XmasRPSLog* entry);  // null: nothing done yet
  static std::string GetMissionStateI2Key(ChristmasEvent_Common::MISSION_TYPE type);
};

class ChristmasEventView_MiniGame : public ChristmasEventView {
  COMPONENT(ChristmasEventView_MiniGame, ChristmasEventView)
 public:
  Ref<Text> txtTicketCount;
  Ref<Button> btnPlayGame;
  Ref<SceneObject> goTooltip;
  Ref<Button> btnHistory;
  Ref<Image> imgHistoryButtonNew;
  std::vector<Ref<ChristmasEventView_MiniGame_Mission>> missions;
  Ref<SceneObject> goCloseEvent, tfCloseEvent_HitoryButtonPos;

  Routine Refresh();  // asks when the game is open
  void SetTicketCount(int count);
  void UpdateTodayMissionUI();
  void UpdateNewTicketUI();
  static bool IsEventTime(std::string_view start, std::string_view end);
  // Empty unless the page is an https one: the address carries the player's token. Never log it.
  static std::string GameAddress(const Kavrin::Lobby::WebViewEventData& event,
                                 std::string_view accessToken);

  void OnClick_PlayGame();
  Routine OnClick_MiniGameRecordPopup();
  void OnClick_Tooltip() { goTooltip->SetActive(!goTooltip->IsActiveSelf()); }

 protected:
  void OnEnabled() override;

 private:
  void WebViewEventReload_Ntf(Msg<Kavrin::Lobby::WebViewEventReload_Ntf>) {
    StartRoutine(Refresh());
  }
  Routine LoadTickets();
  Routine CloseGameAt(DateTime end);
  Routine PlayGame();

  Kavrin::Lobby::WebViewEventDataList eventDataList;
  RoutineHandle closing_, playing_;
};

// The tickets of one day.
class MiniGameHistoryItem : public Component {
  COMPONENT(MiniGameHistoryItem, Component)
 public:
  Ref<Text> txtInfo1, txtInfo2;
  Ref<SceneObject> rectTransform;

  void Init() { rectTransform = object; }
  void SetItemData(const Kavrin::Lobby::XmasRPSDailyLog& day);
  // Empty where the mission earned no ticket.
  static std::string GetHistoryText(const Kavrin::Lobby::XmasRPSDailyLog& day,
                                    ChristmasEvent_Common::MISSION_TYPE type);
  static std::string GetTimeText(int64_t time);
};

class PopupChristmasEventMiniGameHistory : public PopupBase {
  COMPONENT(PopupChristmasEventMiniGameHistory, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupChristmasEventMiniGame";

  Ref<LoopListView> loopListView;
  Ref<Text> txtTotalTicket, txtUsableTicket;

  static Routine Open();  // ends when it has closed

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  std::vector<Kavrin::Lobby::XmasRPSDailyLog> historyDatas;
};

}  // namespace client
