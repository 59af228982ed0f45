#pragma once
#include "devtools/harness/sample_responses.h"

namespace slots {
class SlotMachine;
}

namespace slots::sample {

// Turns a machine's events into requests and hands it the answers. The balance is kept locally, by
// what the machine pays and earns.
class SampleSlotGamePlayer : public Object {
 public:
  Ref<SlotMachine> slotMachine;
  std::string slotID;

  void Play(std::string id, const EnterData& enterData, const BetData& betData,
            Ref<SlotMachine> machine, Ref<SceneObject> uiRoot);
  void SetupSlotMachine(const EnterData& enterData, const BetData& betData,
                        Ref<SceneObject> uiRoot);
  void OnSpinStartHandler();

 private:
  void OnStateChangeHandler(const std::string& state);
  void OnTotalBetChangeHandler(int64_t totalBet);
  void OnChoiceHandler(int index);
  void OnSpecialRequestHandler(const std::string& act);
  void OnKenoRequestHandler(const std::vector<int>& numbers);
  void OnPayCoinsHandler(int64_t coins) { OnEarnCoinsHandler(-coins); }
  void OnEarnCoinsHandler(int64_t coins);
  void BetRequest(int64_t totalBet);
  void SpinRequest();

  bool enalbleBetRequest = false;  // the machine is idle, and no bet is under way
  bool enableSpinRequset = false;  // once for each passage from idle to a spin
};

}  // namespace slots::sample
