#pragma once
// What content binds to the events of a machine.
#include "slots/framework/types.h"

namespace slots {

// Passes the machine's events on, from anywhere above or beside the machine.
class SlotMachineEventTrigger : public Component {
  COMPONENT(SlotMachineEventTrigger, Component)
 public:
  Ref<SlotMachine> slotMachine;  // none: the first below it

  Event<const std::string&> OnSkinChange, OnStateChange;
  Event<int64_t> OnPayCoins, OnEarnCoins;
  Event<int64_t, float, WinGrade, bool> OnWinCoins;
  Event<int64_t, float> OnTotalWinCoins;
  Event<> OnMoreCoins;
  Event<int, int64_t, bool> OnChangeJackpotCoins;
  Event<ReelMode> OnChangeReelMode;
  Event<int, int> OnChangeFreespins;
  Event<int> OnChoice;
  Event<bool> OnAutoSpin, OnFastSpin;
  Event<> OnForceStop, OnReelStripChanged;

  void RegisterEvent();
  void UnregisterEvent();

 protected:
  void OnCreated() override;
  void OnDestroyed() override { UnregisterEvent(); }
};

// The others belong to the machine that they are below.

// Tells when the machine enters a state, while its own object is active.
class SlotMachineStateMatchTrigger : public Component {
  COMPONENT(SlotMachineStateMatchTrigger, Component)
 public:
  std::string targetState;
  int targetStateIndex = 0;  // for the editor of content
  Event<> onMatched;

  void OnStageChange(const std::string& state);

 protected:
  void OnStarted() override;
};

// Tells the seconds for which a win counts up, by its grade. Displays that are cleared, and
// jackpots, have none.
class WinCoinsTrigger : public Component {
  COMPONENT(WinCoinsTrigger, Component)
 public:
  bool enableNone = true, enableNormal = true, enableMini = false;
  bool enableBig = true;  // and above
  Event<float> onWinCoinsOccured;

 protected:
  void OnStarted() override;

 private:
  void OnWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit);
};

// Tells when a jackpot is shown, and when that has ended.
class JackpotTrigger : public Component {
  COMPONENT(JackpotTrigger, Component)
 public:
  Event<> onJackpotBegin, onJackpotEnd;
  bool isJackpot = false;  // run-time state

 protected:
  void OnStarted() override;

 private:
  void OnStateChange(const std::string& state);
};

// Turns events with true into the name of a music.
class BgmChangingTrigger : public Component {
  COMPONENT(BgmChangingTrigger, Component)
 public:
  Event<const std::string&> onBgmChanging;

  void OnRegular(bool value);
  void OnFree(bool value);
};

}  // namespace slots
