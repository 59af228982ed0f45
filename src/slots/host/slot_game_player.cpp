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
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_s2.h"

namespace client {

using Kavrin::Lobby::Slot_S2_Req;
using slots::SlotMachineState;

namespace {
void Send(const Slot_S2_Req& request) { Managers::LobbyNetwork().LobbySend(request); }
}  // namespace

void SlotGamePlayer::SetupSlotMachine(Ref<slots::SlotMachine> machine,
                                      const slots::EnterData& enterData,
                                      const slots::BetData& betData, Ref<SceneObject> uiContainer) {
  slotMachine = machine;
  machine->OnStateChange.Add(this, &SlotGamePlayer::OnStateChangeHandler);
  machine->OnPayCoins.Add(&ParentScript, &SlotGameScene_S2::OnPayCoinsHandler);
  machine->OnEarnCoins.Add(&ParentScript, &SlotGameScene_S2::OnEarnCoinsHandler);
  machine->OnMoreCoins.Add(this, &SlotGamePlayer::OnMoreCoinsHander);
  machine->OnChoice.Add(this, &SlotGamePlayer::Send_Slot_S2_Req_Choice);
  machine->OnSpecialRequest.Add(this,
                                [this](const std::string& act) { Send_Slot_S2_Req_Special(act); });
  machine->OnKenoRequest.Add(
      this, [this](const std::vector<int>& numbers) { Send_Slot_S2_Req_Special("pick", numbers); });
  machine->OnUiActive.Add(this, &SlotGamePlayer::OnUiActiveHandler);
  machine->OnTotalBetRequest.Add(this, &SlotGamePlayer::OnTotalBetChangeHandler);
  machine->OnError.Add(&ParentScript, [this](auto&&...) { ParentScript.OnMachineFailed(); });
  machine->OnPaytable.Add(this, [] { SlotGameProcess::Instance().OnClick_Help(); });

  slots::BuyFeatureOptions options{
      .coinDisplay = {.price = OnPrice, .bet = OnBet, .popup = OnBet},
      .coinIconTexture =
          Managers::Resource().GetAssetFromResources<Texture>("Texture/Slot/Slot_BuyFeature_Chip")};
  machine->Initialize(enterData, betData, 1, uiContainer, slots::HoldType::Off,
                      slots::MaxbetType::Coin, options);
  machine->SetCoins(SlotGameProcess::Instance().TotalBit());
}

// --- requests -----------------------------------------------------------------------------------

Slot_S2_Req SlotGamePlayer::MakeRequest(std::string_view req) {
  Slot_S2_Req request;
  request.req = req;
  request.slotid = SlotGameProcess::Instance().GameID();
  return request;
}

void SlotGamePlayer::Send_Slot_S2_Req_Enter() {
  DebugLog::KELog("Send_Slot_S2_Req_Enter");
  const SlotGameProcess& process = SlotGameProcess::Instance();
  Slot_S2_Req request = MakeRequest("enter");
  request.displayArea = process.SlotDisplayArea;
  request.displayIndex = process.SlotDisplayAreaIndex;
  request.lobbyLocation = process.SlotDisplaylocation;
  Send(request);
}

void SlotGamePlayer::Send_Slot_S2_Req_Bet(int64_t totalBet) {
  enalbleBetRequest = false;
  Slot_S2_Req request = MakeRequest("bet");
  request.bet = totalBet;
  Send(request);
}

void SlotGamePlayer::Send_Slot_S2_Req_Spin() {
  DebugLog::KELog(Format("FastSpin : {0}", slotMachine->fastSpin));
  DebugLog::KELog(Format("MaxBet : {0}", slotMachine->IsMaxTotalBet()));
  Slot_S2_Req request = MakeRequest("spin");
  request.is_autospin = slotMachine->autoSpin;
  request.is_fast = slotMachine->fastSpin;
  request.is_maxbet = slotMachine->IsMaxTotalBet();
  request.buyFeatureValue = slotMachine->Info->BuyFeatureValue();
  request.syms = CheatInfo::Current().symbols;
  request.cheat = CheatInfo::Current().cheatkey;
  Send(request);
}

void SlotGamePlayer::Send_Slot_S2_Req_Choice(int choice) {
  Slot_S2_Req request = MakeRequest("choice");
  request.choice = choice;
  Send(request);
}

void SlotGamePlayer::Send_Slot_S2_Req_Special(std::string act, const std::vector<int>& numbers) {
  Slot_S2_Req request = MakeRequest("special");
  request.act = std::move(act);
  if (!numbers.empty()) request.request = Json::Object({{"extras", ToJson(numbers)}}).Write();
  request.cheat = std::max(std::exchange(CheatInfo::Current().cheatkey, 0), 0);
  Send(request);
}

// --- the machine's events -----------------------------------------------------------------------

void SlotGamePlayer::OnStateChangeHandler(const std::string& state) {
  bool isIdle = state == SlotMachineState::IDLE;
  enalbleBetRequest = isIdle;
  if (isIdle) {
    slotMachine->reelGroup->ignoreInterval = false;
    enableSpinRequset = true;
  } else if (state == SlotMachineState::SPIN_START && std::exchange(enableSpinRequset, false)) {
    Send_Slot_S2_Req_Spin();
  }
  ParentScript.OnStateChangeHandler(state);  // a jackpot may be paid out
  if (isIdle) slotMachine->SetCoins(SlotGameProcess::Instance().TotalBit());
}

void SlotGamePlayer::OnMoreCoinsHander() {
  SlotGameProcess::Instance().ShowMessageBox(
      LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDMONEY"));
}

void SlotGamePlayer::OnUiActiveHandler(bool on, slots::OutsideUIType type, bool) {
  if (type == slots::OutsideUIType::Top) ParentScript.SetActiveTopUI(on);
}

void SlotGamePlayer::OnTotalBetChangeHandler(int64_t totalBet) {
  if (enalbleBetRequest) Send_Slot_S2_Req_Bet(totalBet);
}
void SlotGamePlayer::Receive_BetRequest(const slots::BetData& betData) {
  if (slotMachine->CurrentState == SlotMachineState::IDLE) enalbleBetRequest = true;
  slotMachine->SetBet(betData);
}

// --- money --------------------------------------------------------------------------------------

std::string SlotGamePlayer::OnBet(int64_t amount) {
  return Utils::Money::GetMoneyMarkString(amount, 2, " ");
}
std::string SlotGamePlayer::OnPrice(int64_t amount) {
  std::string price = OnBet(amount);
  if (text::Length(price) < 6) return price;
  for (std::string_view unit : {"조", "억", "만"})
    if (size_t at = price.find(unit); at != price.npos) {
      price.insert(at + unit.size(), "\n");
      break;
    }
  return price;
}

}  // namespace client
