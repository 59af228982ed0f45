#pragma once
#include "engine/text/datetime.h"
#include "engine/ui/pointer.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "tables/holdem/holdem_messages.h"

namespace client {

class HoldemOpenEvent_InGame;

// The opening event: on its days and in its daily hours, gold rooms save a multiple of the chips.
struct HoldemOpenEvent {
  DateTime StartDate, EndDate;
  DateTime StartTimeZone, EndTimeZone;  // only their time of day counts
  int multiple = 0;
  int Ante = 0;  // the smallest that takes part
  Ref<HoldemOpenEvent_InGame> HDOpenEvent_InGameScript;

  void SetEventInfo(const Holdem::GoldSavingMutipleEvent_Ntf& m);
  bool IsEventOpen() const;
  bool IsEventRoom(int ante, Kavrin::GAMEROOM_TYPE roomType) const;
  bool IsEventTime() const;
  static void ShowHoldemEventPopup();
};

// The event's badge on the table. It destroys itself where the event does not apply.
class HoldemOpenEvent_InGame : public Component, public PointerDownHandler {
  COMPONENT(HoldemOpenEvent_InGame, Component)
 public:
  Ref<Animator> AniRoot;
  bool IsEventTimeZone = false;  // as of the last check
  bool IsShowState = false;

  void SetEventState(bool isForce);
  void CheckEventTimeZone();
  void OnPointerDown(PointerEvent&) override;

 protected:
  void OnStarted() override;

 private:
  Routine CorCheckEventTime();
};

}  // namespace client
