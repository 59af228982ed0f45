#include "slots/framework/machine/machine_triggers.h"

#include "slots/framework/machine/slot_machine.h"

namespace slots {

FIELDS(SlotMachineEventTrigger, slotMachine, OnSkinChange, OnStateChange, OnPayCoins, OnEarnCoins,
       OnWinCoins, OnTotalWinCoins, OnMoreCoins, OnChangeJackpotCoins, OnChangeReelMode,
       OnChangeFreespins, OnChoice, OnAutoSpin, OnFastSpin, OnForceStop, OnReelStripChanged)
FIELDS(SlotMachineStateMatchTrigger, targetState, targetStateIndex, onMatched)
METHODS(SlotMachineStateMatchTrigger, OnStageChange)
FIELDS(WinCoinsTrigger, enableNone, enableNormal, enableMini, enableBig, onWinCoinsOccured)
FIELDS(JackpotTrigger, onJackpotBegin, onJackpotEnd)
FIELDS(BgmChangingTrigger, onBgmChanging)
METHODS(BgmChangingTrigger, OnRegular, OnFree)

// --- all events

void SlotMachineEventTrigger::OnCreated() {
  if (!slotMachine) slotMachine = object->GetComponentInChildren<SlotMachine>(true);
  RegisterEvent();
}

namespace {

// Each of the machine's events with the trigger's of the same name.
template <class F>
void ForEachEvent(SlotMachine& from, SlotMachineEventTrigger& to, F&& action) {
  action(from.OnSkinChange, to.OnSkinChange);
  action(from.OnStateChange, to.OnStateChange);
  action(from.OnPayCoins, to.OnPayCoins);
  action(from.OnEarnCoins, to.OnEarnCoins);
  action(from.OnWinCoins, to.OnWinCoins);
  action(from.OnTotalWinCoins, to.OnTotalWinCoins);
  action(from.OnMoreCoins, to.OnMoreCoins);
  action(from.OnChangeJackpotCoins, to.OnChangeJackpotCoins);
  action(from.OnChangeReelMode, to.OnChangeReelMode);
  action(from.OnChangeFreespins, to.OnChangeFreespins);
  action(from.OnChoice, to.OnChoice);
  action(from.OnAutoSpin, to.OnAutoSpin);
  action(from.OnFastSpin, to.OnFastSpin);
  action(from.OnForceStop, to.OnForceStop);
  action(from.OnReelStripChanged, to.OnReelStripChanged);
}

}  // namespace

void SlotMachineEventTrigger::RegisterEvent() {
  if (!slotMachine) return;
  ForEachEvent(*slotMachine, *this,
               [this]<class... Args>(Event<Args...>& from, Event<Args...>& to) {
                 from.Add(this, [&to](Args... args) { to(args...); });
               });
}

void SlotMachineEventTrigger::UnregisterEvent() {
  if (!slotMachine) return;
  ForEachEvent(*slotMachine, *this, [this](auto& from, auto&) { from.RemoveAllOf(this); });
}

// --- states

void SlotMachineStateMatchTrigger::OnStarted() {
  object->GetComponentInParent<SlotMachine>()->OnStateChange.Add(
      this, &SlotMachineStateMatchTrigger::OnStageChange);
}
void SlotMachineStateMatchTrigger::OnStageChange(const std::string& state) {
  if (object->IsActive() && state == targetState) onMatched();
}

void JackpotTrigger::OnStarted() {
  object->GetComponentInParent<SlotMachine>()->OnStateChange.Add(this,
                                                                 &JackpotTrigger::OnStateChange);
}
void JackpotTrigger::OnStateChange(const std::string& state) {
  if (state == SlotMachineState::HIT_JACKPOT) {
    isJackpot = true;
    onJackpotBegin();
  } else if (std::exchange(isJackpot, false)) {
    onJackpotEnd();
  }
}

// --- wins

void WinCoinsTrigger::OnStarted() {
  object->GetComponentInParent<SlotMachine>()->OnWinCoins.Add(this, &WinCoinsTrigger::OnWinCoins);
}
void WinCoinsTrigger::OnWinCoins(int64_t, float duration, WinGrade grade, bool) {
  bool passes = grade == WinGrade::None     ? enableNone
                : grade == WinGrade::Normal ? enableNormal
                : grade == WinGrade::Mini   ? enableMini
                                            : enableBig;
  if (passes) onWinCoinsOccured(duration);
}

// --- music

void BgmChangingTrigger::OnRegular(bool value) {
  if (value) onBgmChanging("regular");
}
void BgmChangingTrigger::OnFree(bool value) {
  if (value) onBgmChanging("free");
}

}  // namespace slots
