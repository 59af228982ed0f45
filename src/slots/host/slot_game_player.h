#pragma once
// The link between a numbered machine and the slot server: its events become requests, and what the
// server answers is handed back to it. At most one request for a bet and one for a spin are under
// way.
#include "slots/framework/machine/slot_records.h"

namespace Kavrin::Lobby {
struct Slot_S2_Req;
}

namespace client {

class SlotGameScene_S2;

class SlotGamePlayer : public Object {
 public:
  explicit SlotGamePlayer(SlotGameScene_S2& scene) : ParentScript(scene) {}

  Ref<slots::SlotMachine> slotMachine;

  void SetupSlotMachine(Ref<slots::SlotMachine> machine, const slots::EnterData& enterData,
                        const slots::BetData& betData, Ref<SceneObject> uiContainer);

  // --- requests
  void Send_Slot_S2_Req_Enter();
  void Send_Slot_S2_Req_Bet(int64_t totalBet);
  void Send_Slot_S2_Req_Spin();
  void Send_Slot_S2_Req_Choice(int choice);
  // What a machine asks for beyond that; keno machines send their numbers.
  void Send_Slot_S2_Req_Special(std::string act, const std::vector<int>& numbers = {});

  // --- answers
  void Receive_BetRequest(const slots::BetData& betData);

  // Money as the offers of features show it.
  static std::string OnPrice(int64_t amount);  // a long one in two lines
  static std::string OnBet(int64_t amount);

 private:
  static Kavrin::Lobby::Slot_S2_Req MakeRequest(std::string_view req);
  void OnStateChangeHandler(const std::string& state);
  void OnMoreCoinsHander();
  void OnUiActiveHandler(bool on, slots::OutsideUIType type, bool isAnimated);
  void OnTotalBetChangeHandler(int64_t totalBet);

  SlotGameScene_S2& ParentScript;
  bool enalbleBetRequest = false;
  bool enableSpinRequset = false;
};

}  // namespace client
