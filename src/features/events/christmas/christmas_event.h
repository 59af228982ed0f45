#pragma once
// What the client knows of the Christmas event: its periods, the player's attendance, and the
// missions that earn tickets for the mini game. It lasts for the run.
#include "engine/text/datetime.h"
#include "protocol/Kavrin/Lobby/PXmas2023_Login_Ntf.h"
#include "protocol/Kavrin/Lobby/XmasRPSDailyLog.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog.h"

namespace client {

namespace ChristmasEvent_Common {

using DailyLog = Kavrin::Lobby::XmasRPSDailyLog;
using MissionLog = Kavrin::Lobby::XmasRPSLog;

// A history entry's gameCode.
enum class MISSION_TYPE : int {
  None = -1,
  Attendance = 0,
  Betting = 2000,
  BaccaratPlay = 2001,
  BlackjackPlay = 2002,
  SlotPlay = 2004
};

// Preferences, each followed by the player's id.
inline constexpr std::string_view ChristmasEventKey = "Christmas2023Event";
inline constexpr std::string_view ChristmasEventKey_Attendance = "Christmas2023Event_Attendance";

// --- periods, by the server's clock. None runs before the first notice.
void SetEventDate(const Kavrin::Lobby::PXmas2023_Login_Ntf& notice);
bool IsChristmasEvent();
bool IsChristmasEvent_MiniGame();
bool IsChristmasEvent_HotTime();
TimeSpan GetRemainStartHotTime();
TimeSpan GetRemainExpireMiniGameTime();
TimeSpan GetRemainExpirePackageTime();

// --- what the player has seen
bool IsOpenedPopup();                                     // false at the first call of a run
bool IsStopWatchingTodayState();                          // until the next 06:00
void SaveStopWatchingTodayState(std::string_view since);  // a local time; empty: off
int GetAttendanceDays();                                  // -1: no notice
bool IsWatchingAttendanceAni(int day);
void SaveWatchingAttendanceAni(int day);

// --- missions and tickets
Routine RecieveMiniGameHistoryData(int notifyServer);  // 1: the player has seen it
const std::vector<DailyLog>& GetHistoryDataa();        // the newest day first
int GetTotalTicketCount();
bool IsNewHistoryTicket();
inline bool IsNewHistoryData() { return IsNewHistoryTicket(); }
bool IsNewDailyHistoryData(const DailyLog& day);
bool IsNewDailyGameHistoryData(const MissionLog* entry);
void UpdateWatchingHistoryDatas();   // marks all as seen, on this device only
const DailyLog* GetTodayDailyLog();  // null: none
const MissionLog* FindMissionLog(const DailyLog& day, MISSION_TYPE type);
const MissionLog* GetTodayMissionLog(MISSION_TYPE type);
float GetTodayMissionProgress(MISSION_TYPE type);  // 0 to 1
void SetUsableTicketCount(int count);
int GetUsableTicketCount();

}  // namespace ChristmasEvent_Common

}  // namespace client
