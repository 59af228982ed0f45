#pragma once

#include "app/base/held.h"
#include "app/data/game_code.h"

namespace Kavrin {
struct HotTimeEventData;
namespace Lobby {
struct HotTimeEvent_Ntf;
}
}  // namespace Kavrin

namespace client {

// Bonus hours of the games. One game at a time is watched for the view that shows it.
class HotTimeDatas : public Component {
  COMPONENT(HotTimeDatas, Component)
 public:
  Held<Kavrin::Lobby::HotTimeEvent_Ntf> HotTimeEVent;
  int curGameCode = GAME_CODE_NULL;

  // Set by the view before it starts the watcher; stopping clears them.
  std::function<void(bool)> OnTriggerBegin;
  std::function<void(bool)> OnTriggerEnd;
  std::function<void(int64_t)> OnTriggerOnTimeUpdate;       // seconds left
  std::function<void(int64_t)> OnTriggerPrepareTimeUpdate;  // seconds until it begins
  std::function<void(bool)> OnTriggerChange;
  std::function<void(bool)> OnTriggerPrepareChange;

  void SetHotTimeEvent(Held<Kavrin::Lobby::HotTimeEvent_Ntf> event);
  const Kavrin::HotTimeEventData* GetHotTimeEvent(int eGameCode) const;  // null: none
  bool CheckHotTimeOnTime(int gameCode) const;
  bool CheckHotTimeOnDate(int gameCode) const;
  bool IsHotTimeOn(int gameCode) const;
  int64_t GetHotTimePrepareRemainSeconds(int gameCode) const;
  int64_t GetHotTimeOnRemainSeconds(int gameCode) const;
  void StartHotTimeEvent(int gameCode);
  void StopHotTimeEvent();

 private:
  Routine Watch();
  RoutineHandle watcher_;
};

}  // namespace client
