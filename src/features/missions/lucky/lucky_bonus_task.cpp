/*
 * Loads the lucky bonus data, opens the game for a collected bonus and runs the local reminders
 * for the box and the dice. A collect answer becomes a reward record, updates the stored progress,
 * and goes to the game that plays it or straight to the balance. LocalPushManager ties the
 * reminders to the app's pause events: pausing schedules them from the stored nextCollectDate, and
 * returning cancels them.
 */
#include "features/missions/lucky/lucky_bonus_task.h"

#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/lucky_games.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "platform_sdk/push/push.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusType.h"

namespace client {

FIELDS(LocalPushManager)

using Kavrin::Lobby::LuckyBonusType;

namespace LuckyBonusTask {

Routine LoadAsync() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::LuckyBonusInfo_Req());
  if (answer->errorCode == 0) Managers::Data().LuckyBonus().Set(*answer);
}

Routine OpenLuckyBonusAsync(Msg<Kavrin::Lobby::LuckyBonusCollect_Ans> answer) {
  // Has to come before the wait below, because Apply writes the new balance only if the current
  // one still equals the one recorded here.
  LuckyBonusRewardData reward(*answer);  // with the balance of this moment
  const int id = answer->luckyBonusId;
  // A new enumerator between the box and pangpang would count as having a game here, while the
  // switch below would apply its reward directly.
  const bool hasGame = id >= static_cast<int>(LuckyBonusType::LuckyBox) &&
                       id <= static_cast<int>(LuckyBonusType::LuckyPangPang);
  if (hasGame && !Managers::Popup().FindPopup(PopupLuckyBonus::PopupName))
    co_await PopupLuckyBonus::HiddenOpenTask();
  Managers::Data().LuckyBonus().SetUserLuckyBonusInfo(answer->userLuckyBonusInfos);
  switch (static_cast<LuckyBonusType>(answer->luckyBonusId)) {
    case LuckyBonusType::LuckyBox: PopupLuckyBox::Open(reward); break;
    case LuckyBonusType::LuckyDice: PopupLuckyDice::Open(reward); break;
    case LuckyBonusType::LuckyPangPang: PopupLuckyPangPang::Open(reward); break;
    // There is no game to play it back, so the prize goes to the balance at once.
    default: reward.Apply();
  }
}

namespace {

// The notification is scheduled and cancelled under this id, so the two reminders need different
// ones.
struct Reminder {
  LuckyBonusType bonus;
  int id;
  std::string_view titleKey, messageKey;
};
constexpr Reminder kBoxReminder{LuckyBonusType::LuckyBox, 10000,
                                "TEXT_PUSH_TREASUREBOX_READY_TITLE", "TEXT_PUSH_TREASUREBOX_READY"};
constexpr Reminder kDiceReminder{LuckyBonusType::LuckyDice, 10001,
                                 "TEXT_PUSH_LUCKYDICE_READY_TITLE", "TEXT_PUSH_LUCKYDICE_READY"};

// Night runs from 22:00 to 07:59, as hour 7 counts in full.
bool IsAtNight(const DateTime& time) { return time.Hour() >= 22 || time.Hour() <= 7; }

void Schedule(const Reminder& reminder) {
  const auto& option = Managers::Data().Settings().MyOption;
  const LuckyBonusData* bonus = Managers::Data().LuckyBonus().Get(static_cast<int>(reminder.bonus));
  if (!option.push || !bonus || !Managers::VyrexAuth().IsLoggedIn()) return;
  int64_t left = Utils::Time::GetRemainTimeByServerTime(bonus->UserInfo.nextCollectDate);
  // The server's remaining seconds are added to the device's own time, so a device clock that is
  // off still waits the right span: with 900 left at 14:00 on the device, due is 14:15.
  DateTime due = DateTime::Now().AddSeconds(static_cast<double>(left));
  // Night is judged by the due time, not the present: pausing at 21:50 with 900 seconds left gives
  // 22:05, and no reminder unless pushNight is on.
  if (left < 0 || (!option.pushNight && IsAtNight(due))) return;

  vyrex::LocalPushSetting setting = vyrex::LocalPushBuilder()
                                        .SetId(reminder.id)
                                        .SetTitle(LocalizeWapper::GetString(reminder.titleKey))
                                        .SetMessage(LocalizeWapper::GetString(reminder.messageKey))
                                        .SetSendDate(due)
                                        .Build();
  std::string call = Format("SendLocalPushNotification({0})", EnumName(reminder.bonus));
  DebugLog::KELog(call + " Start");
  // Both are captured by value, because the callback may run after this function has returned.
  vyrex::Push::SendLocalPushNotification(setting, [call, due](const std::string& identifier) {
    DebugLog::KELog(call + " End : " + due.ToText() + " - " + identifier);
  });
}

void Cancel(const Reminder& reminder) {
  Managers::VyrexPush().CancelLocalPush(std::to_string(reminder.id));
  DebugLog::KELog(Format("CancelLocalPush({0}) : {1}", EnumName(reminder.bonus), reminder.id));
}

}  // namespace

void SendLuckyBoxNotification() { Schedule(kBoxReminder); }
void SendLuckyDiceNotification() { Schedule(kDiceReminder); }
void CancelLuckyBoxNotification() { Cancel(kBoxReminder); }
void CancelLuckyDiceNotification() { Cancel(kDiceReminder); }

void SendAllNotifications() {
  SendLuckyBoxNotification();
  SendLuckyDiceNotification();
}

void CancelAllNotifications() {
  CancelLuckyBoxNotification();
  CancelLuckyDiceNotification();
}

}  // namespace LuckyBonusTask

void LocalPushManager::OnCreated() {
  App::Current().OnPause.Add(
      this, [](bool isPaused) { isPaused ? ExitApplication() : EnterApplication(); });
}

void LocalPushManager::ExitApplication() {
  DebugLog::KELog("ExitApplication - Start");
  LuckyBonusTask::SendAllNotifications();
  DebugLog::KELog("ExitApplication - End");
}

void LocalPushManager::EnterApplication() {
  DebugLog::KELog("EnterApplication - Start");
  LuckyBonusTask::CancelAllNotifications();
  DebugLog::KELog("EnterApplication - End");
}

}  // namespace client
