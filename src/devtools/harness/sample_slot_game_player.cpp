/*
 * Subscribes to the events of one machine and sends the matching requests; the record in each
 * answer goes to the machine method that carries on the play. Two flags, moved by the machine's
 * state changes, decide whether a spin or a bet may be requested. Payments and winnings change the
 * shared balance through events of their own, and the machine is given that balance again whenever
 * it returns to idle. Play has to come first, as the handlers rely on the machine and id that it
 * stores.
 */
#include "devtools/harness/sample_slot_game_player.h"

#include "devtools/cheat_info.h"
#include "devtools/harness/sample_my_info.h"
#include "devtools/harness/sample_network_manager.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"

namespace slots::sample {

using client::CheatInfo;

namespace {

SampleNetworkManager& Network() { return SampleNetworkManager::Instance(); }

// A callback that hands an answer's record to the machine. The client has logged those without one.
template <class Record>
auto HandTo(Ref<SlotMachine> machine, void (SlotMachine::*receive)(const Record&)) {
  // The machine is tested when the answer arrives, not when the request is sent, as it may be gone
  // by then. A refused answer calls nothing.
  return [=](const auto& answer) {
    if (machine && answer.isSuccess && answer.data) ((*machine).*receive)(*answer.data);
  };
}

}  // namespace

void SampleSlotGamePlayer::Play(std::string id, const EnterData& enterData, const BetData& betData,
                                Ref<SlotMachine> machine, Ref<SceneObject> uiRoot) {
  slotID = std::move(id);
  slotMachine = machine;
  SetupSlotMachine(enterData, betData, uiRoot);
}

void SampleSlotGamePlayer::SetupSlotMachine(const EnterData& enterData, const BetData& betData,
                                            Ref<SceneObject> uiRoot) {
  using Self = SampleSlotGamePlayer;
  // The handlers are added before Initialize, so events raised while it runs already reach them.
  slotMachine->OnStateChange.Add(this, &Self::OnStateChangeHandler);
  slotMachine->OnTotalBetRequest.Add(this, &Self::OnTotalBetChangeHandler);
  slotMachine->OnChoice.Add(this, &Self::OnChoiceHandler);
  slotMachine->OnSpecialRequest.Add(this, &Self::OnSpecialRequestHandler);
  slotMachine->OnKenoRequest.Add(this, &Self::OnKenoRequestHandler);
  slotMachine->OnPayCoins.Add(this, &Self::OnPayCoinsHandler);
  slotMachine->OnEarnCoins.Add(this, &Self::OnEarnCoinsHandler);
  slotMachine->Initialize(enterData, betData, 1, uiRoot, HoldType::Off, MaxbetType::Coin, {});
  slotMachine->SetCoins(SampleMyInfo::Current().Coin());
}

void SampleSlotGamePlayer::OnSpinStartHandler() { slotMachine->StartSpin(); }

void SampleSlotGamePlayer::OnStateChangeHandler(const std::string& state) {
  // Every change of state closes the way for bets, and only idle opens it again.
  enalbleBetRequest = false;
  if (state == SlotMachineState::IDLE) {
    // Brings in what pay and earn events have done to the balance since the last time.
    slotMachine->SetCoins(SampleMyInfo::Current().Coin());
    if (slotMachine->reelGroup) slotMachine->reelGroup->ignoreInterval = false;
    enalbleBetRequest = enableSpinRequset = true;
  } else if (state == SlotMachineState::SPIN_START && std::exchange(enableSpinRequset, false)) {
    SpinRequest();
  }
}

void SampleSlotGamePlayer::SpinRequest() {
  // The cheat is not reset here, unlike the key in OnSpecialRequestHandler.
  const CheatInfo& cheat = CheatInfo::Current();
  Network().GameSpin(slotID, slotMachine->Info->BuyFeatureValue(),
                     HandTo(slotMachine, &SlotMachine::StopSpin), cheat.symbols, cheat.cheatkey);
}

void SampleSlotGamePlayer::OnTotalBetChangeHandler(int64_t totalBet) {
  // The flag starts out false, so a change of bet raised during setup sends no request.
  if (enalbleBetRequest) BetRequest(totalBet);
}

void SampleSlotGamePlayer::BetRequest(int64_t totalBet) {
  enalbleBetRequest = false;
  // The answer may outlive the player, hence the reference that is tested first.
  Network().GameBet(slotID, totalBet, [self = Ref(this)](const SampleBetResponse& answer) {
    if (!self || !self->slotMachine) return;
    // Done for refused bets too, so that one refusal does not block the next try. If a spin has
    // begun meanwhile, the next idle sets the flag instead.
    if (self->slotMachine->CurrentState == SlotMachineState::IDLE) self->enalbleBetRequest = true;
    HandTo(self->slotMachine, &SlotMachine::SetBet)(answer);
  });
}

void SampleSlotGamePlayer::OnChoiceHandler(int index) {
  Network().GameChoice(slotID, index, HandTo(slotMachine, &SlotMachine::Choice),
                       CheatInfo::Current().cheatkey);
}

void SampleSlotGamePlayer::OnSpecialRequestHandler(const std::string& act) {
  Network().GameSpecial(slotID, act, HandTo(slotMachine, &SlotMachine::SetSpecial),
                        std::exchange(CheatInfo::Current().cheatkey, -1));
}

void SampleSlotGamePlayer::OnKenoRequestHandler(const std::vector<int>& numbers) {
  Network().KenoSpecial(slotID, numbers, HandTo(slotMachine, &SlotMachine::SetSpecial));
}

void SampleSlotGamePlayer::OnEarnCoinsHandler(int64_t coins) {
  SampleMyInfo& me = SampleMyInfo::Current();
  // Payments arrive here negated: with a balance of 1000, paying 50 adds -50 and leaves 950.
  me.SetCoin(me.Coin() + coins);
}

}  // namespace slots::sample
