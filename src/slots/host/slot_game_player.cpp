/*
 * Stands between a numbered slot machine, the scene that hosts it and the server. The machine's
 * events become requests or calls to the scene, and the server's answers come back through the
 * Receive methods and SetSlotSpecial. Two flags hold back requests: enalbleBetRequest is open only
 * while the machine is idle and no bet is under way, and enableSpinRequset lets one request
 * through per spin. InitSlotGamePlayer has to run before Play, because the handlers use the scene
 * without checking it.
 */
#include "slots/host/slot_game_player.h"

#include "app/assets/resources.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "devtools/cheat_info.h"
#include "engine/content/assets.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_s2.h"

namespace client {

using Kavrin::Lobby::Slot_S2_Req;
using slots::SlotMachineState;

void SlotGamePlayer::InitSlotGamePlayer(Ref<SlotGameScene_S2> scene) { ParentScript = scene; }

void SlotGamePlayer::Play(std::string id, const slots::EnterData& enterData,
                          const slots::BetData& betData, Ref<slots::SlotMachine> machine,
                          Ref<SceneObject> uiContainer) {
  // The machine must be stored before the setup, which reads it from the member, as do the event
  // handlers.
  slotID = std::move(id);
  slotMachine = machine;
  SetupSlotMachine(enterData, betData, uiContainer);
}

void SlotGamePlayer::SetupSlotMachine(const slots::EnterData& enterData,
                                      const slots::BetData& betData, Ref<SceneObject> uiContainer) {
  Ref<slots::SlotMachine> machine = slotMachine;
  // All handlers are attached before Initialize, so events that it raises already find them.
  machine->OnStateChange.Add(this, &SlotGamePlayer::OnStateChangeHandler);
  machine->OnPayCoins.Add(this, &SlotGamePlayer::OnPayCoinsHandler);
  machine->OnEarnCoins.Add(this, &SlotGamePlayer::OnEarnCoinsHandler);
  machine->OnMoreCoins.Add(this, &SlotGamePlayer::OnMoreCoinsHander);
  machine->OnChoice.Add(this, &SlotGamePlayer::OnChoiceHandler);
  machine->OnSpecialRequest.Add(this, &SlotGamePlayer::OnSpecialRequestHandler);
  // Picked numbers travel as a special request with the act "pick".
  machine->OnKenoRequest.Add(
      this, [this](const std::vector<int>& numbers) { SpecialRequest("pick", numbers); });
  machine->OnUiActive.Add(this, &SlotGamePlayer::OnUiActiveHandler);
  machine->OnTotalBetRequest.Add(this, &SlotGamePlayer::OnTotalBetChangeHandler);
  machine->OnError.Add(this, [this](auto&&...) { ParentScript->OnMachineFailed(); });
  machine->OnPaytable.Add(this, &SlotGamePlayer::OnPaytableHandler);

  slots::BuyFeatureOptions options{
      .coinDisplay = {.price = OnPrice, .bet = OnBet, .popup = OnPopupPrice},
      .coinIconTexture =
          Managers::Resource().GetAssetFromResources<Texture>("Texture/Slot/Slot_BuyFeature_Chip"),
      .isBetChanging = [this] { return !enalbleBetRequest; }};
  machine->Initialize(enterData, betData, 1, uiContainer, slots::HoldType::Off,
                      slots::MaxbetType::Coin, options);
  machine->SetCoins(SlotGameProcess::Instance().TotalBit());
}

void SlotGamePlayer::OnSpinStartHandler() { slotMachine->StartSpin(); }
void SlotGamePlayer::OnAutoSpinValueChangeHandler(bool on) { slotMachine->SetAutoSpin(on); }
int64_t SlotGamePlayer::GetCurrentBettingValue() const { return slotMachine->GetCurrentTotalBet(); }
bool SlotGamePlayer::GetAutoSpinState() const { return slotMachine->autoSpin; }

// --- requests -----------------------------------------------------------------------------------

Slot_S2_Req SlotGamePlayer::MakeRequest(std::string_view req) {
  Slot_S2_Req request;
  request.req = req;
  request.slotid = SlotGameProcess::Instance().GameID();
  return request;
}

void SlotGamePlayer::BetRequest(int64_t totalBet) {
  if (!ParentScript) return;
  // Closed before sending, so further bet changes are ignored until the answer arrives or the
  // machine becomes idle again.
  enalbleBetRequest = false;
  ParentScript->Send_Slot_S2_Req_Bet(totalBet);
}

void SlotGamePlayer::SpinRequest() {
  const CheatInfo& cheat = CheatInfo::Current();
  ParentScript->Send_Slot_S2_Req_Spin(cheat.symbols, slotMachine->Info->BuyFeatureValue(),
                                      cheat.cheatkey);
}

void SlotGamePlayer::ChoiceRequest(int choice) { ParentScript->Send_Slot_S2_Req_Choice(choice); }

// Numbers are packed as JSON, so 3 and 7 become {"extras":[3,7]}. Without numbers, that field
// keeps its default. An ordinary machine sends through the scene, while one that can repeat
// requests sends through SlotGameProcess and marks that an answer is due.
void SlotGamePlayer::SpecialRequest(std::string act, const std::vector<int>& numbers) {
  Slot_S2_Req request = MakeRequest("special");
  request.act = std::move(act);
  if (!numbers.empty()) request.request = Json::Object({{"extras", ToJson(numbers)}}).Write();
  // The exchange makes the key count for one request only. A negative key is sent as 0.
  request.cheat = std::max(std::exchange(CheatInfo::Current().cheatkey, 0), 0);
  if (!slotMachine->canRepeatRequests) return ParentScript->Send(request);
  // Set before sending, so that even an immediate answer is matched to this request.
  awaitsAnswer_ = true;
  SlotGameProcess::Instance().Send(request);
}

// --- answers ------------------------------------------------------------------------------------

void SlotGamePlayer::AllowBetRequest() {
  // If the machine has left idle before the answer comes, the flag stays closed, and
  // OnStateChangeHandler opens it at the next idle state.
  if (slotMachine->CurrentState == SlotMachineState::IDLE) enalbleBetRequest = true;
}
void SlotGamePlayer::Receive_BetRequest(const slots::BetData& betData) {
  AllowBetRequest();
  slotMachine->SetBet(betData);
}
void SlotGamePlayer::Receive_Spin(const slots::SpinData& spinData) {
  slotMachine->StopSpin(spinData);
}
void SlotGamePlayer::Receive_Choice(const slots::ChoiceData& choiceData) {
  slotMachine->Choice(choiceData);
}
void SlotGamePlayer::SetSlotSpecial(const std::optional<slots::SpecialData>& specialData) {
  // An answer without special data, or one that comes before Play, is ignored.
  if (specialData && slotMachine) slotMachine->SetSpecial(*specialData);
}
bool SlotGamePlayer::IsAnswerToRepetition() {
  // The first answer after a special request clears the mark and gives false. A further one, with
  // no new request between, gives true. For machines that can't repeat requests the mark is not
  // touched.
  return slotMachine && slotMachine->canRepeatRequests && !std::exchange(awaitsAnswer_, false);
}

// --- the machine's events -----------------------------------------------------------------------

void SlotGamePlayer::OnStateChangeHandler(const std::string& state) {
  bool isIdle = state == SlotMachineState::IDLE;
  // Leaving idle closes bet changes for the whole spin, and coming back opens them.
  enalbleBetRequest = isIdle;
  if (isIdle) {
    slotMachine->reelGroup->ignoreInterval = false;
    // Rearms the spin request. SPIN_START takes the flag when it sends, so a repeated SPIN_START
    // before the next idle state asks the server for nothing.
    enableSpinRequset = true;
  } else if (state == SlotMachineState::SPIN_START && std::exchange(enableSpinRequset, false)) {
    SpinRequest();
  }
  ParentScript->OnStateChangeHandler(
      state);  // may credit a jackpot, so the balance is set after it
  if (isIdle) slotMachine->SetCoins(SlotGameProcess::Instance().TotalBit());
}

void SlotGamePlayer::OnPayCoinsHandler(int64_t coins) {
  DebugLog::KELog(Format("- {0}", coins));
  ParentScript->OnPayCoinsHandler(coins);
}
void SlotGamePlayer::OnEarnCoinsHandler(int64_t coins) {
  DebugLog::KELog(Format("+ {0}", coins));
  ParentScript->OnEarnCoinsHandler(coins);
}

void SlotGamePlayer::OnMoreCoinsHander() {
  SlotGameProcess::Instance().ShowMessageBox(
      0, LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDMONEY"));
}

void SlotGamePlayer::OnUiActiveHandler(bool on, slots::OutsideUIType type, bool) {
  // Other parts of the outside interface are left alone. The third argument has no influence here.
  if (type != slots::OutsideUIType::Top) return;
  if (on)
    ParentScript->ShowTopUI();
  else
    ParentScript->HideTopUI();
}

void SlotGamePlayer::OnTotalBetChangeHandler(int64_t totalBet) {
  // A change that comes while the flag is closed is dropped, not kept for later.
  if (enalbleBetRequest) BetRequest(totalBet);
}

void SlotGamePlayer::OnPaytableHandler() { SlotGameProcess::Instance().OnClick_Help(); }

// --- money --------------------------------------------------------------------------------------

std::string SlotGamePlayer::OnBet(int64_t amount) {
  return Utils::Money::GetMoneyMarkString(amount, 2, " ");
}
std::string SlotGamePlayer::OnPrice(int64_t amount) {
  std::string price = OnBet(amount);
  // Short prices stay on one line.
  if (text::Length(price) < 6) return price;
  // The units run from the largest to the smallest (10^12, 10^8, 10^4), so the break comes after
  // the largest one in the price: "12억 3400만" is split behind "억".
  for (std::string_view unit : {"조", "억", "만"})
    if (size_t at = price.find(unit); at != price.npos) {
      // Both `at` and unit.size() count bytes. A Hangul syllable takes three in UTF-8, so the line
      // break lands behind it and not inside it.
      price.insert(at + unit.size(), "\n");
      break;
    }
  return price;
}

}  // namespace client
