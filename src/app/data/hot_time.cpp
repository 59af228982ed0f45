/*
 * Tells whether a game's bonus hours are running and watches one game for a view. SetHotTimeEvent
 * stores the server's notice; the Check and Remain methods compare it with the server clock, times
 * as seconds of the day and dates apart from them. StartHotTimeEvent runs Watch, which asks these
 * methods once a second and reports through the OnTrigger callbacks until StopHotTimeEvent.
 */
#include "app/data/hot_time.h"

#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "protocol/Kavrin/Lobby/HotTimeEvent_Ntf.h"

namespace client {

FIELDS(HotTimeDatas)

namespace {

constexpr int64_t kPrepareSeconds = 3600;

int64_t SecondOfDay() {
  return Utils::Time::GetNowOnServerClock().TimeOfDay().Ticks() / TimeSpan::kTicksPerSecond;
}

// A hot time from 22:00 to 02:00 belongs to the date of its evening.
bool IsOverMidnight(const Kavrin::HotTimeEventData& event) {
  return event.startTime > event.endTime;
}

// A callback may stop the watcher, which clears it while it runs.
template <class T>
void Tell(std::function<void(T)> callback, T value) {
  if (callback) callback(value);
}

}  // namespace

void HotTimeDatas::SetHotTimeEvent(Held<Kavrin::Lobby::HotTimeEvent_Ntf> event) {
  HotTimeEVent = std::move(event);
}

const Kavrin::HotTimeEventData* HotTimeDatas::GetHotTimeEvent(int eGameCode) const {
  if (!HotTimeEVent) return nullptr;
  const auto& events = HotTimeEVent->eventInfo;
  auto found = std::ranges::find(events, eGameCode, &Kavrin::HotTimeEventData::gameCode);
  return found == events.end() ? nullptr : &*found;
}

bool HotTimeDatas::CheckHotTimeOnTime(int gameCode) const {
  const Kavrin::HotTimeEventData* event = GetHotTimeEvent(gameCode);
  int64_t now = SecondOfDay();
  if (!event || !event->isOn) return false;
  // Over midnight one half is enough. From 22:00 (79200) to 02:00 (7200), 23:00 has begun and
  // 01:00 still lasts, while 12:00 is neither.
  bool begun = event->startTime <= now, lasts = now <= event->endTime;
  return IsOverMidnight(*event) ? begun || lasts : begun && lasts;
}
bool HotTimeDatas::CheckHotTimeOnDate(int gameCode) const {
  const Kavrin::HotTimeEventData* event = GetHotTimeEvent(gameCode);
  if (!event || !event->isOn) return false;
  DateTime today = Utils::Time::GetNowOnServerClock().Date();
  // At 01:00 on the 2nd the date tested is the 1st, so a night that starts on the last date runs
  // to its end.
  if (IsOverMidnight(*event) && SecondOfDay() <= event->endTime) today = today.AddDays(-1);
  return Utils::Time::ToServerClock(event->startDate) <= today &&
         today <= Utils::Time::ToServerClock(event->endDate);
}
bool HotTimeDatas::IsHotTimeOn(int gameCode) const {
  return CheckHotTimeOnDate(gameCode) && CheckHotTimeOnTime(gameCode);
}

int64_t HotTimeDatas::GetHotTimePrepareRemainSeconds(int gameCode) const {
  const Kavrin::HotTimeEventData* event = GetHotTimeEvent(gameCode);
  // Negative once the start has passed today; Watch accepts only 1 to kPrepareSeconds.
  return event ? event->startTime - SecondOfDay() : 0;
}
int64_t HotTimeDatas::GetHotTimeOnRemainSeconds(int gameCode) const {
  const Kavrin::HotTimeEventData* event = GetHotTimeEvent(gameCode);
  if (!event) return 0;
  int64_t left = event->endTime - SecondOfDay();
  // At 23:00 with an end at 02:00, 7200 - 82800 is -75600; adding a day gives 10800, three hours.
  return left < 0 && IsOverMidnight(*event) ? left + Utils::Time::SECOND_PER_DAY : left;
}

void HotTimeDatas::StartHotTimeEvent(int gameCode) {
  curGameCode = gameCode;
  watcher_.Stop();
  watcher_ = StartRoutine(Watch());
}

void HotTimeDatas::StopHotTimeEvent() {
  // The callback is taken out before it runs, so a nested stop finds it empty and does not call it
  // again. It gets false here, and true from Watch when the time has run out.
  Tell(std::exchange(OnTriggerEnd, nullptr), false);
  curGameCode = GAME_CODE_NULL;
  watcher_.Stop();
  OnTriggerBegin = OnTriggerEnd = OnTriggerChange = OnTriggerPrepareChange = nullptr;
  OnTriggerOnTimeUpdate = OnTriggerPrepareTimeUpdate = nullptr;
}

Routine HotTimeDatas::Watch() {
  bool wasOn = IsHotTimeOn(curGameCode), wasPreparing = false, preparing = false;
  Tell(OnTriggerBegin, wasOn);
  // The wait is the loop's step, so the first pass runs at once.
  for (;; co_await RealSeconds(1)) {
    bool inDates = CheckHotTimeOnDate(curGameCode);
    bool on = inDates && CheckHotTimeOnTime(curGameCode);
    if (on) {
      int64_t left = GetHotTimeOnRemainSeconds(curGameCode);
      // The end second still counts as on, with 0 left; the next pass finds the event off and
      // tells OnTriggerChange.
      if (left < 1)
        Tell(OnTriggerEnd, true);
      else
        Tell(OnTriggerOnTimeUpdate, left);
    } else if (inDates) {
      int64_t ahead = GetHotTimePrepareRemainSeconds(curGameCode);
      preparing = ahead >= 1 && ahead <= kPrepareSeconds;
      if (preparing) Tell(OnTriggerPrepareTimeUpdate, ahead);
    }
    // One change at most is told per pass. If both differ, preparing waits for a later pass, as
    // wasPreparing is not updated here.
    if (on != wasOn)
      Tell(OnTriggerChange, wasOn = on);
    else if (preparing != wasPreparing)
      Tell(OnTriggerPrepareChange, wasPreparing = preparing);
  }
}

}  // namespace client
