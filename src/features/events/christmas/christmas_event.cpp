/*
 * Keeps the Christmas event's state for the run and answers questions about it. The login notice
 * fills the periods and the attendance, and RecieveMiniGameHistoryData fills the mission log, on
 * which the ticket and mission queries depend. What must survive a restart, the popup's pause and
 * the last attendance animation, goes to the preferences under a key for each player. Times are
 * compared with the server's clock.
 */
#include "features/events/christmas/christmas_event.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/io/preferences.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog_Ans.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog_Req.h"

namespace client {

namespace ChristmasEvent_Common {
namespace {

struct Period {
  DateTime start, end;  // the earliest moment: not announced

  Period() = default;
  Period(int64_t from, int64_t to)
      : start(Utils::Time::ConvertTime(from)), end(Utils::Time::ConvertTime(to)) {}
  // The start belongs to the period and the end does not: from 10:00 to 12:00 it runs at 10:00 but
  // no longer at 12:00. A default start means no notice has come, so the period cannot run.
  bool IsRunning() const {
    DateTime now = Utils::Time::GetNowDateTimeFromServer();
    return start != DateTime() && start <= now && now < end;
  }
};

struct Season {
  Period whole, miniGame, hotTime;
  int attendanceDays = -1;
  std::string openedFor;  // the player who has seen the popup in this run
  int usableTicketCount = 0;
  Kavrin::Lobby::XmasRPSLog_Ans xmasHistoryLog;
};

Season& Current() { return RunState<Season>(); }

std::string KeyOfPlayer(std::string_view key) {
  return std::string(key) + MyInfo::Instance().PID();
}

}  // namespace

// --- periods ------------------------------------------------------------------------------------

void SetEventDate(const Kavrin::Lobby::PXmas2023_Login_Ntf& notice) {
  Season& season = Current();
  season.whole = {notice.xmasEventStart, notice.xmasEventEnd};
  season.miniGame = {notice.beforeXmasStart, notice.beforeXmasEnd};
  season.hotTime = {notice.whiteXmasStart, notice.whiteXmasEnd};
  season.attendanceDays = notice.loginCount;
}

bool IsChristmasEvent() { return Current().whole.IsRunning(); }
bool IsChristmasEvent_MiniGame() { return Current().miniGame.IsRunning(); }
bool IsChristmasEvent_HotTime() { return Current().hotTime.IsRunning(); }

// Turns negative once the hot time has begun.
TimeSpan GetRemainStartHotTime() {
  return Current().hotTime.start - Utils::Time::GetNowDateTimeFromServer();
}
TimeSpan GetRemainExpireMiniGameTime() {
  return Current().miniGame.end - Utils::Time::GetNowDateTimeFromServer();
}
TimeSpan GetRemainExpirePackageTime() { return GetRemainExpireMiniGameTime(); }

// --- what the player has seen -------------------------------------------------------------------

bool IsOpenedPopup() {
  std::string pid = MyInfo::Instance().PID();
  // Stores the current player while returning the previous one, so the question itself marks the
  // popup as opened. After a change of player the answer is false again.
  return std::exchange(Current().openedFor, pid) == pid;
}

// The pause ends at the first 06:00 that is not before the saved moment. Saved at 23:00 on the
// 3rd, it lasts until 06:00 on the 4th; saved at 02:00 on the 4th, until 06:00 that same day. Text
// that is no date, such as the empty one, means no pause.
bool IsStopWatchingTodayState() {
  std::optional<DateTime> since =
      DateTime::TryParse(Preferences::GetString(KeyOfPlayer(ChristmasEventKey)));
  if (!since) return false;
  DateTime morning = since->Date().AddHours(6);
  if (*since > morning) morning = morning.AddDays(1);
  return Utils::Time::GetNowDateTimeFromServer() <= morning;
}

void SaveStopWatchingTodayState(std::string_view since) {
  Preferences::SetString(KeyOfPlayer(ChristmasEventKey), since);
}

int GetAttendanceDays() { return Current().attendanceDays; }

bool IsWatchingAttendanceAni(int day) {
  std::string key = KeyOfPlayer(ChristmasEventKey_Attendance);
  // Only the last day is stored. Has comes first so that a default value is not taken for a day.
  return Preferences::Has(key) && Preferences::GetInt(key) == day;
}

void SaveWatchingAttendanceAni(int day) {
  Preferences::SetInt(KeyOfPlayer(ChristmasEventKey_Attendance), day);
}

// --- missions and tickets -----------------------------------------------------------------------

Routine RecieveMiniGameHistoryData(int notifyServer) {
  Kavrin::Lobby::XmasRPSLog_Req request;
  request.bCheck = notifyServer;
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0) co_return DebugLog::KELog("XmasRPSLog_Ans Error");
  // Replaces the whole log, so pointers and references obtained from the getters below must not be
  // kept across this call. After an error the former log remains.
  Current().xmasHistoryLog = *answer;
  // The getters take the front as the newest day, so this order must be kept.
  std::ranges::reverse(Current().xmasHistoryLog.logs);
}

const std::vector<DailyLog>& GetHistoryDataa() { return Current().xmasHistoryLog.logs; }
int GetTotalTicketCount() { return GetTodayDailyLog() ? Current().xmasHistoryLog.totalTicket : 0; }
bool IsNewHistoryTicket() { return GetTodayDailyLog() && Current().xmasHistoryLog.bCheck == 1; }
bool IsNewDailyHistoryData(const DailyLog& day) {
  return std::ranges::count(day.dailyList, 1, &MissionLog::bCheck) > 0;
}
bool IsNewDailyGameHistoryData(const MissionLog* entry) { return entry && entry->bCheck == 1; }

void UpdateWatchingHistoryDatas() {
  Current().xmasHistoryLog.bCheck = 0;
  for (DailyLog& day : Current().xmasHistoryLog.logs)
    for (MissionLog& entry : day.dailyList) entry.bCheck = 0;
}

const DailyLog* GetTodayDailyLog() {
  return GetHistoryDataa().empty() ? nullptr : &GetHistoryDataa().front();
}

// The pointer leads into the given day and is valid only as long as that day's list is unchanged.
const MissionLog* FindMissionLog(const DailyLog& day, MISSION_TYPE type) {
  auto found = std::ranges::find(day.dailyList, static_cast<int>(type), &MissionLog::gameCode);
  return found == day.dailyList.end() ? nullptr : &*found;
}

const MissionLog* GetTodayMissionLog(MISSION_TYPE type) {
  const DailyLog* today = GetTodayDailyLog();
  return today ? FindMissionLog(*today, type) : nullptr;
}

// Progress 3 of goal 4 gives 0.75, and 6 of 4 is cut to 1. The goal counts as at least 1, which
// avoids a division by zero; without an entry the result is 0.
float GetTodayMissionProgress(MISSION_TYPE type) {
  const MissionLog* entry = GetTodayMissionLog(type);
  return entry ? Clamp01(static_cast<float>(entry->progress) /
                         static_cast<float>(std::max<int64_t>(entry->goal, 1)))
               : 0;
}

void SetUsableTicketCount(int count) { Current().usableTicketCount = count; }
int GetUsableTicketCount() { return Current().usableTicketCount; }

}  // namespace ChristmasEvent_Common

}  // namespace client
