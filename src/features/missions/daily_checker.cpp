#include "features/missions/daily_checker.h"

#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/missions/mission_datas.h"
#include "protocol/Kavrin/Lobby/DailyUserData.h"
#include "protocol/Kavrin/Lobby/UpdateDailyUserData_Req.h"

namespace client {

FIELDS(DailyChecker)

namespace {

// By the operator's clock, whose midnight it is.
DateTime ReadDayChange(std::string_view text) {
  return Utils::Time::ToServerClock(Utils::Time::ReadServerDate(text));
}

bool HasDayChanged() {
  if (LocatorHelper::IsInGame()) return false;
  const std::string& next = MyInfo::Instance().userInfo_client.nextUpdateDateForDailyUserData;
  return !next.empty() && Utils::Time::GetNowOnServerClock() > ReadDayChange(next);
}

// Whether a new day has begun. A server whose midnight has yet to come repeats the date that is
// known already.
bool BeginDay(const Kavrin::Lobby::DailyUserData& day) {
  DateTime last = ReadDayChange(day.lastUpdateDate), next = ReadDayChange(day.nextUpdateDate);
  // It may name the change that has just been, or none.
  if (last.Date() >= next.Date()) next = std::max(next, last.Date()).AddDays(1);
  auto& account = MyInfo::Instance().userInfo_client;
  if (next <= ReadDayChange(account.nextUpdateDateForDailyUserData)) return false;
  account.visitCount = day.dailyBonusDayIndex;
  account.updateDateForDailyUserData = day.lastUpdateDate;
  account.nextUpdateDateForDailyUserData = next.ToText("G", InvariantCulture());
  Managers::Command().InvokeCommand(DailyUserDataUpdateCommand());
  return true;
}

Task<bool> UpdateDay() {
  try {
    auto answer =
        co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::UpdateDailyUserData_Req());
    co_return answer->errorCode == 0 && BeginDay(answer->dailyUserData);
  } catch (const std::exception& error) {
    LogWarning(Format("DailyChecker : {0}", error.what()));
    co_return false;
  }
}

}  // namespace

Routine DailyChecker::Watch() {
  for (;;) {
    co_await Seconds(1);
    if (!HasDayChanged()) continue;
    bool isUpdated = co_await UpdateDay();
    if (!isUpdated) co_await Seconds(kRetrySeconds);
  }
}

}  // namespace client
