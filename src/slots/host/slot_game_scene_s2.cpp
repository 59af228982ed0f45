#include "slots/host/slot_game_scene_s2.h"

#include "app/assets/assets.h"
#include "app/base/extensions.h"
#include "app/base/log.h"
#include "app/data/config.h"
#include "app/data/log_datas.h"
#include "app/device/platform_log.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/ui_util.h"
#include "engine/core/screen.h"
#include "engine/text/json.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "features/security/over_money_data.h"
#include "lobby/scene/lobby_helper.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Ans.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/back_button_system.h"
#include "slots/framework/foundation/display/skin.h"
#include "slots/framework/foundation/localization_system.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/host/downloads/slot_download_manager.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_top_ui.h"
#include "slots/host/slot_loading.h"

namespace client {

FIELDS(SlotGameScene_S2, slotMachineRoot, LoadingBackground, LoadingSlider, uiRoot, TopGroup_V,
       BottomGroup_V, scalerList, LetterBoxBottom, LetterBoxTop, LetterBoxHorizontal,
       LetterBoxVertical)
METHODS(SlotGameScene_S2, BackButtonUp)

using slots::AssetBundleSystem;
using slots::PopupSystem;
using slots::ScreenSystem;
using slots::SlotMachineState;
using slots::SoundSystem;

using LudraScriptExtension::SetActiveObject;

namespace {

SlotGameProcess& Process() { return SlotGameProcess::Instance(); }

// A game that can't go on. The code tells the operator why.
void LeaveWithError(std::string_view code) {
  Process().ErrorMoveSlotLobby(LocalizeWapper::Format("TEXT_MOVESLOTLOBBY_ERROR_S2ANS", code));
}

}  // namespace

// --- set-up -------------------------------------------------------------------------------------

void SlotGameScene_S2::OnCreated() {
  Process().S2Scene = this;
  Managers::LobbyNetwork().dontDispatchMsg = false;
  Base::OnCreated();
  slots::LocalizationSystem::Instance().SetLanguage(slots::SystemLanguage::Korean);
  slots::LocalizationSystem::Instance().SetFallbackLanguage(slots::SystemLanguage::English);
  LoadingSlider->InitSlider();
  LoadPrefabs();
  slots::SpinPanel::activation() = true;
  SetupManagers();
  StartRoutine(SetSkins());
}

void SlotGameScene_S2::LoadPrefabs() {
  isPortraitSlot = Process().ScreenType == 1;
  if (MenuScript || !UIGameObject) return;
  if (isPortraitSlot) {
    const Screen& screen = Screen::Current();
    for (const Ref<CanvasScaler>& scaler : scalerList)
      scaler->matchWidthOrHeight = screen.width > screen.height ? 1 : 0;
    TopGroup_V->SetAnchoredPosition({});
    BottomGroup_V->SetAnchoredPosition({});
  }
  for (const Ref<SceneObject>& bar :
       {LetterBoxBottom, LetterBoxTop, LetterBoxHorizontal, LetterBoxVertical})
    SetActiveObject(bar, false);
  MenuScript = Managers::AssetBundle().InstantiateFromBundle<SlotGameTopUI>(
      isPortraitSlot ? "Slot_InGame_TopUI_S2_V" : "Slot_InGame_TopUI_S2",
      isPortraitSlot ? TopGroup_V : UIGameObject);
  if (MenuScript) {
    Ref<SceneObject> bar = MenuScript->object;
    bar->SetActive(false);
    bar->SetLocalPosition({});
    bar->SetLocalScale({1, 1, 1});
    bar->SetAnchoredPosition({});
    bar->SetSizeDelta({bar->SizeDelta().x, 0});
  }
  Base::LoadPrefabs();
}

void SlotGameScene_S2::SetupManagers() {
  PopupSystem::Instance().Initialize("S_Popup", SCREEN_SIZE_WIDTH, SCREEN_SIZE_HEIGHT,
                                     slots::ScreenMatchMode::Expand, 100, 0);
  SoundSystem::Instance().Initialize();
  AssetBundleSystem::Instance().Initialize();
  StartRoutine(SetCameraDepths());
}
Routine SlotGameScene_S2::SetCameraDepths() {
  co_await Seconds(10);
  PopupSystem::Instance().Camera()->depth = 30;
  if (Ref<SceneObject> found = World::Current().Find("VirtualUICamera"))
    if (auto camera = found->GetComponent<Camera>()) camera->depth = 22;
}

Routine SlotGameScene_S2::SetSkins() {
  co_await Managers::Data().LoadGlobalConfigData();
  Held<GlobalConfigData> config = Managers::Data().Config().GlobalConfigData;
  DebugLog::KELog("[Configuration] GameID = " + config->SlotId_ApplyChristmasSkin);
  config->ParseChristmasSkinSlotIds();
  bool isChristmas =
      std::ranges::count(config->ApplyChristmasSkinSlotIdList, Process().GameID()) > 0;
  DebugLog::KELog(Format("[SetSkins] bApplyChristmasSkin = {0}", isChristmas));
  // Also back to none: the skin outlasts the machine.
  slots::Skin::SetGlobalSkin(isChristmas ? slots::SkinType::Christmas : slots::SkinType::None);
}

void SlotGameScene_S2::OnEnabled() {
  Base::OnEnabled();
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_S2_Ans>().Add(this, &SlotGameScene_S2::Slot_S2_Ans);
}
void SlotGameScene_S2::OnDisabled() {
  Base::OnDisabled();
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_S2_Ans>().Remove(this, &SlotGameScene_S2::Slot_S2_Ans);
}

void SlotGameScene_S2::OnDestroyed() {
  // The machine first: it says farewell to its popups.
  if (S2GameLoader.data.slotMachine) S2GameLoader.data.slotMachine->object->DestroyNow();
  if (ScreenSystem::IsActive()) {
    ScreenSystem::Instance().HideLetterBox();
    ScreenSystem::Instance().SetLetterBox({});
  }
  if (PopupSystem::IsActive()) PopupSystem::Instance().Release();
  if (SoundSystem::IsActive()) {
    SoundSystem::Instance().StopAll();
    SoundSystem::Instance().Release();
  }
  if (AssetBundleSystem::IsActive()) {
    AssetBundleSystem::Instance().UnloadAll(true);
    AssetBundleSystem::Instance().Release();
  }
}

// --- loading: the bar moves on with every step --------------------------------------------------

Routine SlotGameScene_S2::SetUp() {
  co_await Base::SetUp();
  SetActiveObject(LoadingBackground, true);
  co_await LoadingStep_1();
}

Routine SlotGameScene_S2::LoadingStep_1() {
  DebugLog::KELog("CorLoadingStep_1");
  co_await ZLoadAssetBundle(SLOT_ASSET_TYPE::ASSET_TYPE_LOAD);
  SetLoadingScreen(true);
  LoadingSlider->UpdateLoading(0.15f);
  co_await ZLoadAssetBundle(SLOT_ASSET_TYPE::ASSET_TYPE_HELP);
  LoadingSlider->UpdateLoading(0.15f);
  S2SlotPlayer.Send_Slot_S2_Req_Enter();
}

// Once the server has said what the machine begins with.
Routine SlotGameScene_S2::LoadingStep_2() {
  LoadingSlider->UpdateLoading(0.15f);
  try {
    co_await S2GameLoader.Load(Process().GameID(), slotMachineRoot);
    LoadingSlider->UpdateLoading(0.8f);
    co_await Until([this] { return LoadingSlider->GetLoadingValue() >= 1; });
    PlayGame();
  } catch (const CancelledError&) {
    throw;
  } catch (const std::exception& error) {
    DebugLog::KELog(error.what());
    Process().ErrorMoveSlotLobby(LocalizeWapper::Format("TEXT_SLOTGS_LOAD_ERROR", "L2"));
    co_return;
  }
  co_await EndOfFrame();
  SetLoadingScreen(false);
  OnGameLoadingComplete();
  ShowMenuUI(0);
  ShowCurrentBettingValue(Process().RecommendBet(), SlotGameTopUI::TOOLTIP_DURATION_S2);
}

void SlotGameScene_S2::SetLoadingScreen(bool show) {
  SetActiveObject(LoadingObject, show);
  LoadingSlider->object->SetActive(show);
  if (MenuScript) SetActiveObject(LoadingBackground, show);
}

void SlotGameScene_S2::PlayGame() {
  Ref<SceneObject> uiContainer = isPortraitSlot ? BottomGroup_V : uiRoot;
  const SlotGameLoader::Data& data = S2GameLoader.data;
  S2SlotPlayer.SetupSlotMachine(data.slotMachine, data.enterData, data.betData, uiContainer);
  StartRoutine(AdjustAverageBetImage(uiContainer));
}

// It comes with the control bar, which may take its time.
Routine SlotGameScene_S2::AdjustAverageBetImage(Ref<SceneObject> uiContainer) {
  auto find = [&] { return Utils::UI::FindChild(uiContainer, "AverageBetImg", true, true); };
  Ref<SceneObject> image = find();
  int waits = 0;
  while (waits < 3) {
    co_await Seconds(1);
    ++waits;
    if (image) break;
    image = find();
  }
  DebugLog::KELog(Format("Try Count : {0}", waits));
  if (image) image->SetLocalScale({.9f, .9f, .9f});
}

// --- answers ------------------------------------------------------------------------------------

void SlotGameScene_S2::Slot_S2_Ans(Msg<Kavrin::Lobby::Slot_S2_Ans> answer) {
  using enum Kavrin::ErrorCode;
  if (!answer) return LeaveWithError("A1");
  if (answer->errorCode != 0) {
    switch (static_cast<Kavrin::ErrorCode>(answer->errorCode)) {
      case ErrorCode_Slot_S2_spin_Error:
        return Process().ErrorMoveSlotLobby(
            LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDMONEY"));
      case ErrorCode_Slot_S2_spin_Disable_Buyfeature:
        return Process().ErrorMoveSlotLobby(
            LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_FREE_SPIN"));
      default: return LeaveWithError("A2");
    }
  }
  Process().serverChip = answer->coin;
  Process().serverBit = answer->bit;
  try {
    OnAnswer(answer);
  } catch (const std::exception&) {  // the machine would wait for this answer for ever
    LogCurrentException("the answer to " + answer->req);
    OnMachineFailed();
  }
}

void SlotGameScene_S2::OnAnswer(Msg<Kavrin::Lobby::Slot_S2_Ans> answer) {
  auto read = [&]<class T>(std::type_identity<T>, std::string_view errorCode) -> std::optional<T> {
    try {
      return slots::ReadSlotAnswer<T>(answer->response);
    } catch (const JsonError& error) {
      DebugLog::KELog(error.what());
      if (!errorCode.empty()) LeaveWithError(errorCode);
      return std::nullopt;
    }
  };
  if (answer->req == "enter") {
    if (auto data = read(std::type_identity<slots::EnterData>(), "A3"))
      OnEnter(*answer, *std::move(data));
  } else if (answer->req == "bet") {
    if (auto data = read(std::type_identity<slots::BetData>(), IsInitBet ? "A5" : "A4"))
      OnBet(*std::move(data));
  } else if (answer->req == "spin") {
    if (auto data = read(std::type_identity<slots::SpinData>(), "A6")) OnSpin(*answer, *data);
  } else if (answer->req == "choice") {
    if (auto data = read(std::type_identity<slots::ChoiceData>(), "A7"))
      S2SlotPlayer.slotMachine->Choice(*data);
  } else if (answer->req == "special") {
    if (auto data = read(std::type_identity<slots::SpecialData>(), ""))
      S2SlotPlayer.slotMachine->SetSpecial(*data);
    else
      Process().ErrorMoveSlotLobby("게임 시작을 실패 하였습니다.(A8)");
  }
}

void SlotGameScene_S2::OnEnter(const Kavrin::Lobby::Slot_S2_Ans& answer, slots::EnterData data) {
  SlotGameProcess& process = Process();
  process.ActiveOverMoneyNtf = answer.overMoney;
  process.SetChip(answer.coin);
  process.Bit = answer.bit;
  process.SetChipBank(answer.goldBank);
  process.SetChipBankFloat(answer.goldBankFloat);
  UpdateAllChipInfo();
  SlotGameDatas& catalogue = Managers::Data().SlotGame();
  catalogue.SetSlotGameBetList(process.GameID(), data.bets);
  process.isReconnectSlotGame = !data.syms.empty();
  if (process.isReconnectSlotGame) DebugLog::KELog("재접속한 슬롯 게임");

  std::tie(process.CurrentBetPerLineIndex, process.recommendbet) =
      catalogue.GetSlotBetPerLine(process.GameID(), answer.betPerLineIndex, false);
  if (data.bet != 0) {
    if (data.bet != process.recommendbet)
      DebugLog::KELog(Format("값이 틀림 bet : {0}   RecommendBet : {1}",
                             Utils::Money::GetCommaNumber(data.bet),
                             Utils::Money::GetCommaNumber(process.recommendbet)));
    process.recommendbet = data.bet;
  }
  S2GameLoader.data.enterData = std::move(data);
  S2SlotPlayer.Send_Slot_S2_Req_Bet(process.recommendbet);
  LoadingSlider->UpdateLoading(0.15f);
}

void SlotGameScene_S2::OnBet(slots::BetData data) {
  Process().recommendbet = data.bet;
  if (std::exchange(IsInitBet, true)) {
    S2SlotPlayer.Receive_BetRequest(data);
    ShowCurrentBettingValue(data.bet, 1);
  } else {
    S2GameLoader.data.betData = std::move(data);
    LoadingSlider->UpdateLoading(0.15f);
    StartRoutine(LoadingStep_2());
  }
}

// The chips follow when the machine pays and earns them.
void SlotGameScene_S2::OnSpin(const Kavrin::Lobby::Slot_S2_Ans& answer,
                              const slots::SpinData& data) {
  S2SlotPlayer.slotMachine->StopSpin(data);
  Process().SetChipBank(answer.goldBank);
  Process().SetChipBankFloat(answer.goldBankFloat);
  UpdateBankChip();
  Process().ActiveOverMoneyNtf =
      LobbyHelper::IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY::POKERCHIP);
  JackpotMoney = answer.jackpot;
}

// --- the machine --------------------------------------------------------------------------------

void SlotGameScene_S2::OnMachineFailed() {
  IsPlaying = false;
  PopupSystem::Instance().Clear(true, true);  // the machine's popups would cover the error box
  LeaveWithError("M1");
}

int64_t SlotGameScene_S2::GetCurrentBetting() const {
  return S2SlotPlayer.slotMachine->GetCurrentTotalBet();
}
void SlotGameScene_S2::StopAutoSpin() {
  if (S2SlotPlayer.slotMachine) S2SlotPlayer.slotMachine->SetAutoSpin(false);
}
void SlotGameScene_S2::SetActiveTopUI(bool on) {
  if (MenuScript) MenuScript->object->SetActive(on);
}
void SlotGameScene_S2::ShowCurrentBettingValue(int64_t bet, float seconds) {
  if (MenuScript && MenuScript->BetPokerChipToolTip)
    MenuScript->BetPokerChipToolTip->SetPokerChip(bet, seconds, isPortraitSlot);
}
void SlotGameScene_S2::BackButtonUp() {
  if (MenuScript && MenuScript->MenuScript) MenuScript->MenuScript->object->SetActive(false);
  SetActiveObject(HelpObject, false);
}

void SlotGameScene_S2::OnStateChangeHandler(const std::string& state) {
  bool isIdle = state == SlotMachineState::IDLE;
  IsPlaying = !isIdle && state != SlotMachineState::ENTER;
  if (MenuScript) MenuScript->SetGamePlayState(IsPlaying);
  if (!isIdle) return;
  ActiveJackPot();
  if (std::exchange(Process().IsReservation_LeaveRoom, false)) Process().Request_SlotLeaveRoom();
}

void SlotGameScene_S2::OnPayCoinsHandler(int64_t coins) {
  DebugLog::KELog(Format("- {0}", coins));
  Process().SetTotalBit(Process().TotalBit() - coins);
  UpdateChipInfo();
  PlatformLog::SendPlayLog(++Managers::Data().Log().SlotPlayCnt, "Play_Slot");
}

void SlotGameScene_S2::OnEarnCoinsHandler(int64_t coins) {
  DebugLog::KELog(Format("+ {0}", coins));
  IsPlaying = false;
  if (auto notice = std::exchange(Receive_OverMoney_Ntf, nullptr)) {
    OverMoney_Ntf(notice);  // has the balance with what was earned
    return;
  }
  SlotGameProcess& process = Process();
  if (coins > 0) {
    process.SetTotalBit(process.TotalBit() + coins);
    if (std::exchange(process.isReconnectSlotGame, false) &&
        (process.Chip() != process.serverChip || process.Bit != process.serverBit)) {
      DebugLog::KELog(
          Format("Server and Client money mismatch ### chip : {0}, serverChip : {1}, bit : {2} "
                 "serverBit : {3}",
                 process.Chip(), process.serverChip, process.Bit, process.serverBit));
      process.SetChip(process.serverChip);
      process.Bit = process.serverBit;
    }
  }
  UpdateChipInfo();
}

void SlotGameScene_S2::OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) {
  if (IsPlaying) {
    Receive_OverMoney_Ntf = notice;
    return;
  }
  Base::OverMoney_Ntf(notice);
  if (!notice) return;
  StopAutoSpin();
  UpdateAllChipInfo();
  MyInfo::Instance().ProcessOverMoney_Ntf(OverMoneyData(*notice), 2);
}

void SlotGameScene_S2::ActiveJackPot() {
  int64_t chips = std::exchange(JackpotMoney, 0);
  if (chips <= 0) return;
  StopAutoSpin();
  Process().SetChip(Process().Chip() + chips);
  StartRoutine(ShowJackpot(chips));
}
Routine SlotGameScene_S2::ShowJackpot(int64_t chips) {
  Ref<slots::AssetBundle> common =
      AssetBundleSystem::Instance().GetLoadedAssetBundle(slots::AssetBundleName::COMMON);
  if (common)
    co_await PopupSystem::Instance()
        .Open<slots::BigWinPopup>(common, slots::SlotMachine::POPUP_NAME_JACKPOT)
        .OnInitialize(
            [=](slots::BigWinPopup& popup) { popup.Initialize(chips, false, {}, false, {}); })
        .WaitForClose();
  UpdateChipInfo();
}

// The phone's back button does nothing in a slot machine; the terminal's closes what is on top.
void SlotGameScene_S2::Describe(Description& out) {
  out.OnBack([this] {
    if (slots::BackButtonSystem::Instance().Count() > 0)
      slots::BackButtonSystem::Instance().Back();
    else
      BackButtonUp();
  });
}

}  // namespace client
