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
  Ref<slots::SlotMachine> slotMachine;
  std::string slotID;

  void InitSlotGamePlayer(Ref<SlotGameScene_S2> scene);
  // Takes the machine and sets it up.
  void Play(std::string id, const slots::EnterData& enterData, const slots::BetData& betData,
            Ref<slots::SlotMachine> machine, Ref<SceneObject> uiContainer);
  void SetupSlotMachine(const slots::EnterData& enterData, const slots::BetData& betData,
                        Ref<SceneObject> uiContainer);

  // --- controlling the machine
  void OnSpinStartHandler();
  void OnAutoSpinValueChangeHandler(bool on);
  int64_t GetCurrentBettingValue() const;
  bool GetAutoSpinState() const;
  // The machine's own bar and the scene do these two.
  void SetButtonState(bool /*enable*/) {}
  void StopAutoSpin() {}

  // --- requests
  static Kavrin::Lobby::Slot_S2_Req MakeRequest(std::string_view req);  // for the open machine
  void BetRequest(int64_t totalBet);
  void SpinRequest();
  void ChoiceRequest(int choice);

  // --- answers
  void AllowBetRequest();  // while the machine is idle
  void Receive_BetRequest(const slots::BetData& betData);
  void Receive_Spin(const slots::SpinData& spinData);
  void Receive_Choice(const slots::ChoiceData& choiceData);
  void SetSlotSpecial(const std::optional<slots::SpecialData>& specialData);
  // To be called with each answer to a special request. True: nothing has been asked since the last
  // one, which was late, so this one answers a repetition.
  bool IsAnswerToRepetition();

  // --- amounts as the buy-feature bar and its popup show them
  static std::string OnPrice(int64_t amount);  // a long price is broken into two lines
  static std::string OnBet(int64_t amount);
  static std::string OnPopupPrice(int64_t amount) { return OnBet(amount); }

 private:
  void OnStateChangeHandler(const std::string& state);
  void OnPayCoinsHandler(int64_t coins);
  void OnEarnCoinsHandler(int64_t coins);
  void OnMoreCoinsHander();
  void OnChoiceHandler(int choice) { ChoiceRequest(choice); }
  void OnSpecialRequestHandler(const std::string& act) { SpecialRequest(act, {}); }
  void OnUiActiveHandler(bool on, slots::OutsideUIType type, bool isAnimated);
  void OnTotalBetChangeHandler(int64_t totalBet);
  void OnPaytableHandler();
  // `numbers` are the picks of a keno machine.
  void SpecialRequest(std::string act, const std::vector<int>& numbers);

  Ref<SlotGameScene_S2> ParentScript;
  bool enalbleBetRequest = false;
  bool enableSpinRequset = false;
  bool awaitsAnswer_ = false;  // to a request that the machine may repeat
};

}  // namespace client
