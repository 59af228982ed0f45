/*
 * Keeps the event's period, told by a server message, and answers whether the event runs now and
 * whether its popup was asked about before in this run. The functions share one State; until
 * SetEventDate has filled it, IsChristmasEvent says no.
 */
#include "features/events/christmas_event.h"

#include <utility>

#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "protocol/Kavrin/Lobby/PXmas2023_Login_Ntf.h"

namespace client::ChristmasEvent_Common {

namespace {
struct State {
  DateTime start, end;  // the earliest moment: not announced
  bool isOpenedPopup = false;
};
}  // namespace

void SetEventDate(const Kavrin::Lobby::PXmas2023_Login_Ntf& notice) {
  State& state = RunState<State>();
  state.start = Utils::Time::ConvertTime(notice.xmasEventStart);
  state.end = Utils::Time::ConvertTime(notice.xmasEventEnd);
}

bool IsChristmasEvent() {
  const State& state = RunState<State>();
  if (state.start == DateTime() || state.end == DateTime()) return false;
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  // The start belongs to the period, the end does not.
  return state.start <= now && now < state.end;
}

bool IsOpenedPopup() { return std::exchange(RunState<State>().isOpenedPopup, true); }

}  // namespace client::ChristmasEvent_Common
