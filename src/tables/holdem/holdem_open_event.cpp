/*
 * Keeps the schedule of the opening event and shows its badge on the table. SetEventInfo fills the
 * schedule from the server's notice, and the Is... queries compare it with the current time on the
 * server clock. The badge asks them once when it starts and then every ten seconds, changes its
 * animation when the daily hours begin or end, and destroys itself when the event or the room no
 * longer fits.
 */
#include "tables/holdem/holdem_open_event.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/events/popup_hd_open_event.h"
#include "protocol/Kavrin/ChannelConfigInfo.h"
#include "tables/holdem/holdem_common.h"

namespace client {

using namespace holdem;

FIELDS(HoldemOpenEvent_InGame, AniRoot)

void HoldemOpenEvent::SetEventInfo(const Holdem::GoldSavingMutipleEvent_Ntf& m) {
  auto read = [](DateTime& date, std::string_view field, const std::string& text) {
    // A text that can't be read leaves the previous date in place and is logged with its field
    // name, so one bad field doesn't spoil the other three.
    if (std::optional<DateTime> parsed = Utils::Time::TryReadServerDate(text))
      date = Utils::Time::ToServerClock(*parsed);
    else
      KELog(Format("HoldemOpenEvent : SetEventInfo : m.{0} : {1}", field, text));
  };
  read(StartDate, "startDate", m.startDate);
  read(EndDate, "endDate", m.endDate);
  read(StartTimeZone, "startTime", m.startTime);
  read(EndTimeZone, "endTime", m.endTime);
  multiple = m.multiple;
  Ante = m.ante;
}

bool HoldemOpenEvent::IsEventOpen() const {
  DateTime now = Utils::Time::GetNowOnServerClock();
  // The start counts and the end doesn't: at exactly EndDate the event is over.
  return StartDate <= now && now < EndDate;
}

bool HoldemOpenEvent::IsEventRoom(int ante, Kavrin::GAMEROOM_TYPE roomType) const {
  return IsEventOpen() && ante >= Ante && roomType == GAMEROOM_TYPE_GOLD;
}

bool HoldemOpenEvent::IsEventTime() const {
  TimeSpan now = Utils::Time::GetNowOnServerClock().TimeOfDay();
  // Only the times of day are compared. With hours from 18:00 to 20:00, 19:59 is inside and 20:00
  // is not, whatever dates the two fields carry.
  return StartTimeZone.TimeOfDay() <= now && now < EndTimeZone.TimeOfDay();
}

void HoldemOpenEvent::ShowHoldemEventPopup() {
  if (TableRoot().Data.HDOpenEvent.IsEventOpen()) Popup_HDOpenEventPopup::CreatePopup();
}

void HoldemOpenEvent_InGame::OnStarted() {
  const HoldemOpenEvent& event = TableRoot().Data.HDOpenEvent;
  if (!event.IsEventOpen() || Room().roomType != GAMEROOM_TYPE_GOLD) return object->Destroy();
  IsEventTimeZone = event.IsEventTime();
  SetEventState(IsEventTimeZone);
  StartRoutine(CorCheckEventTime());
}

// Outside the hours isForce makes no difference. Inside them OnStarted passes true and gets the
// Show clip, while a later change passes false and gets the Hide clip.
void HoldemOpenEvent_InGame::SetEventState(bool isForce) {
  PlayFromStart(AniRoot, !IsEventTimeZone ? "HD_OpenEvent_EventOff_Hide"
                         : isForce        ? "HD_OpenEvent_EventOn_Show"
                                          : "HD_OpenEvent_EventOn_Hide");
}

Routine HoldemOpenEvent_InGame::CorCheckEventTime() {
  while (true) {
    co_await Seconds(10);
    const Kavrin::ChannelConfigInfo* channel = Channel();
    // Without a channel the ante can't be checked, so the badge goes just as it does when the
    // event has ended.
    if (!channel || !TableRoot().Data.HDOpenEvent.IsEventRoom(
                        static_cast<int>(channel->config.ante), Room().roomType))
      break;
    CheckEventTimeZone();
  }
  object->Destroy();
}

void HoldemOpenEvent_InGame::CheckEventTimeZone() {
  bool isOpen = TableRoot().Data.HDOpenEvent.IsEventTime();
  // Stores the new value and compares it with the old one in one go, so the clip restarts only on
  // a change and not at every check.
  if (std::exchange(IsEventTimeZone, isOpen) != isOpen) SetEventState(false);
}

void HoldemOpenEvent_InGame::OnPointerDown(PointerEvent&) {
  PlayFromStart(AniRoot,
                IsEventTimeZone ? "HD_OpenEvent_EventOn_Show" : "HD_OpenEvent_EventOff_Show");
  KELog(Format("IsEventTimeZone : {0}", IsEventTimeZone));
  KELog(Format("IsShowState : {0}", IsShowState));
}

}  // namespace client
