/*
 * Turns play counts and balance changes into named events for the attribution service. The free
 * functions all end in SendSingularEvent, which adds the player's identity, or merely logs the
 * name in the editor. The mediator hands the old and new value of a balance to a shared milestone
 * search, which picks thresholds from a sorted table and names an event for each. The count since
 * sign-up is kept in the preferences, while the count since login comes from the caller.
 */
#include "app/device/platform_log.h"

#include "app/base/event.h"
#include "app/base/log.h"
#include "app/data/log_datas.h"
#include "app/device/build.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/texts/time.h"
#include "engine/io/preferences.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"

namespace client {

namespace PlatformLog {

void SendLog(std::string_view eventName) { SendSingularEvent(eventName); }

void SendSingularEvent(std::string_view eventName) {
  std::string name(eventName);
  // The editor leaves here, before any player data is read, so its runs send nothing to the
  // attribution service.
  if (Utils::Platform::IsLudraEditorPlayer) return DebugLog::KELog(name);
  const MyInfo& me = MyInfo::Instance();
  Platform::Current().attribution->TrackEvent(std::move(name),
                                              {{"user_id", me.PID()},
                                               {"user_adid", Managers::Data().Log().advertisingId},
                                               {"user_name", me.NickName()}});
}

void SendPlayLog(int count, std::string_view eventSuffix) {
  SendPlayLogSinceSignUp();
  SendPlayLogSinceLogin(count, eventSuffix);
}

// Counts the plays of the first two days.
void SendPlayLogSinceSignUp() {
  const Kavrin::UserInfo_VPClient& player = MyInfo::Instance().userInfo_client;
  int64_t sinceSignUp = Utils::Time::GetNowTimeFromServer() - player.regDate;
  // Past 48 hours nothing is counted or stored any more. An empty pid is turned away because the
  // key below would then belong to no particular player.
  if (sinceSignUp > 48 * Utils::Time::SECOND_PER_HOUR || player.pid.empty()) return;
  // The pid is part of the key, so accounts that share a device are counted apart.
  std::string key = "N_A_Play_" + player.pid;
  int count = Preferences::GetInt(key) + 1;
  // The stored count grows by one per play, so equality meets a milestone once: a stored 99
  // becomes 100 and sends "N_A_Play100", and the next play, 101, sends nothing.
  if (count == 100 || count == 200 || count == 500)
    SendSingularEvent("N_A_Play" + std::to_string(count));
  Preferences::SetInt(key, count);
}

void SendPlayLogSinceLogin(int count, std::string_view eventSuffix) {
  // The count must match exactly: 5 with "Play_Slot" sends "5Play_Slot", 6 sends nothing, and a
  // caller that jumps from 4 to 6 misses the event.
  for (int milestone : {1, 5, 10, 15, 20})
    if (count == milestone) SendSingularEvent(std::to_string(count) + std::string(eventSuffix));
}

}  // namespace PlatformLog

// --- balances -----------------------------------------------------------------------------------

FIELDS(PlatformLogMediator)

namespace {

constexpr int64_t kHundredMillion = 100'000'000, kTrillion = 1'000'000'000'000;
// Both tables must stay in ascending order, because SendMilestones searches them by halves.
constexpr int64_t moneyLogConfigDatas[] = {
    10 * kHundredMillion, 100 * kHundredMillion, 1000 * kHundredMillion, kTrillion,
    10 * kTrillion,       100 * kTrillion,       300 * kTrillion,        500 * kTrillion,
    1000 * kTrillion,     10'000 * kTrillion};
constexpr int64_t goldLogConfigDatas[] = {100,       1000,      5000,      10'000,     100'000,
                                          1'000'000, 3'000'000, 5'000'000, 10'000'000, 100'000'000};

// Below kTrillion the number counts hundred millions: 1000 * kHundredMillion gives "1000_umoney",
// while 10 * kTrillion gives "10_jmoney". Division drops any remainder, so thresholds should be
// whole multiples of their unit.
std::string MoneyEvent(int64_t threshold) {
  return threshold >= kTrillion ? std::to_string(threshold / kTrillion) + "_jmoney"
                                : std::to_string(threshold / kHundredMillion) + "_umoney";
}
// The M stands for ten thousand here, not a million: 5000 gives "5000_Gold", 10'000 gives
// "1M_Gold" and 3'000'000 gives "300M_Gold".
std::string GoldEvent(int64_t threshold) {
  return threshold >= 10'000 ? std::to_string(threshold / 10'000) + "M_Gold"
                             : std::to_string(threshold) + "_Gold";
}

// A rise over a milestone reports it, and reports all lower milestones again.
void SendMilestones(std::span<const int64_t> milestones, int64_t previous, int64_t current,
                    const char* label, std::string (*eventName)(int64_t)) {
  // The search ends just past the highest milestone reached, and a balance equal to a milestone
  // has reached it. Gold from 900 to 6000 stops after 5000, which is above 900, so 100, 1000 and
  // 5000 are sent. From 6000 to 7000 the highest is still 5000, so nothing is.
  auto end = std::ranges::upper_bound(milestones, current);
  if (end == milestones.begin() || end[-1] <= previous) return;
  for (int64_t threshold : std::span(milestones.begin(), end)) {
    DebugLog::KELog(label + std::to_string(threshold));
    PlatformLog::SendSingularEvent(eventName(threshold));
  }
}

}  // namespace

void PlatformLogMediator::SendChangMoneyLog(int64_t previous, int64_t current) {
  SendMilestones(moneyLogConfigDatas, previous, current, "money : ", MoneyEvent);
}
void PlatformLogMediator::SendChangeGoldLog(int64_t previous, int64_t current) {
  SendMilestones(goldLogConfigDatas, previous, current, "gold : ", GoldEvent);
}

void PlatformLogMediator::OnEnabled() {
  for (std::string_view name : {EventName::REFRESH_MOYNEY, EventName::REFRESH_COIN})
    Managers::Event().AddEventListener(name, this, &PlatformLogMediator::OnBalance);
}
void PlatformLogMediator::OnBalance(const EventParam* param) {
  if (!param) return;
  const auto& change = param->As<ChangeEventParam<int64_t>>();
  SendChangMoneyLog(change.preValue, change.curValue);
}

}  // namespace client
