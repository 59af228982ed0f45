/*
 * Runs one slot machine from its loading screen until the player leaves. The start is a chain of
 * requests and answers: the entry's answer leads to the first bet, the bet's answer starts the
 * loading of the machine, and the loaded machine is handed to S2SlotPlayer. From then on Send puts
 * out the requests and Slot_S2_Ans sorts the answers to the handlers. Two balances run side by
 * side in SlotGameProcess: the shown one, which follows the machine's pay and earn events, and the
 * server's last one. The flags isWinPending_ and isBalanceFinal_ and a notice held back in
 * Receive_OverMoney_Ntf decide when the shown one is brought into line.
 */
#include "slots/host/slot_game_scene_s2.h"

#include "app/assets/assets.h"
#include "app/base/log.h"
#include "app/data/config.h"
#include "app/data/log_datas.h"
#include "app/device/platform_log.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/dialogs.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/ui_util.h"
#include "engine/content/localization.h"
#include "engine/core/screen.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/event_system.h"
#include "engine/ui/view_helpers.h"
#include "features/security/over_money_data.h"
#include "lobby/scene/lobby_helper.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/back_button_system.h"
#include "slots/framework/foundation/display/skin.h"
#include "slots/framework/foundation/localization_system.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/framework/ui/bottom_ui.h"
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

namespace {

SlotGameProcess& Process() { return SlotGameProcess::Instance(); }

// Shows the error box that leaves the machine. Its code tells the operator what failed.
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
  LoadingSlider->InitSlider(this);
  // Has to come before SetupManagers, which reads the isPortraitSlot that is set here.
  LoadPrefabs();
  slots::SpinPanel::activation() = true;
  SetupManagers();
  // Runs on beside the set-up, because the config with the list of skinned machines has to be
  // loaded first.
  StartRoutine(SetSkins(Process().GameID()));
}

// Finds out the screen's orientation and makes the top bar that fits it. A further call only
// refreshes isPortraitSlot: once there is a bar, or if there is no place for one, it returns
// before the base's part.
void SlotGameScene_S2::LoadPrefabs() {
  isPortraitSlot = Process().ScreenType == 1;
  if (MenuScript || !UIGameObject) return;
  if (isPortraitSlot) {
    const Screen& screen = Screen::Current();
    // A window of 1920 by 1080 gives 1, one of 1080 by 1920 gives 0, and so does a square one.
    for (const Ref<CanvasScaler>& scaler : scalerList)
      scaler->matchWidthOrHeight = screen.width > screen.height ? 1 : 0;
    TopGroup_V->SetAnchoredPosition({});
    BottomGroup_V->SetAnchoredPosition({});
  }
  HideAll(LetterBoxBottom, LetterBoxTop, LetterBoxHorizontal, LetterBoxVertical);
  MenuScript = Managers::AssetBundle().InstantiateFromBundle<SlotGameTopUI>(
      isPortraitSlot ? "Slot_InGame_TopUI_S2_V" : "Slot_InGame_TopUI_S2",
      isPortraitSlot ? TopGroup_V : UIGameObject);
  if (MenuScript) {
    Ref<SceneObject> bar = MenuScript->object;
    // The bar stays hidden while the machine loads; LoadingStep_2 calls ShowMenuUI after the
    // loading screen has gone.
    bar->SetActive(false);
    bar->SetLocalPosition({});
    bar->SetLocalScale({1, 1, 1});
    bar->SetAnchoredPosition({});
    bar->SetSizeDelta({bar->SizeDelta().x, 0});
    if (isPortraitSlot && MainCanvas) MenuScript->SetUICamera(MainCanvas->worldCamera);
  }
  Base::LoadPrefabs();
}

void SlotGameScene_S2::SetupManagers() {
  // Load errors that the loader reports by this callback end in the same error box as the
  // exceptions caught in LoadingStep_2.
  S2GameLoader.InitSlotGameLoader(Process().GameID(),
                                  [this](const std::string& error) { OnLoadFailed(error); });
  S2SlotPlayer.InitSlotGamePlayer(this);
  PopupSystem::Instance().Initialize("S_Popup", SCREEN_SIZE_WIDTH, SCREEN_SIZE_HEIGHT,
                                     slots::ScreenMatchMode::Expand, 100, 0);
  SoundSystem::Instance().Initialize();
  AssetBundleSystem::Instance().Initialize();
  After(10, [] {
    // The popups' camera gets the greater depth, 30 against 22, so that popups lie over what the
    // other camera shows.
    PopupSystem::Instance().Camera()->depth = 30;
    if (Ref<SceneObject> found = World::Current().Find("VirtualUICamera"))
      if (auto camera = found->GetComponent<Camera>()) camera->depth = 22;
  });
  // Both ways are needed: the event scales a popup that opens while the window keeps its height,
  // and the routine scales the open ones again when the height changes.
  if (isPortraitSlot && SlotGameLoader::IsDesktop()) {
    PopupSystem::Instance().onPopupOpen.Add(this, &SlotGameScene_S2::OnTikoPopupOpened);
    StartRoutine(UpdateTikoPopupScale());
  }
}
Routine SlotGameScene_S2::SetSkins(int gameID) {
  co_await Managers::Data().LoadGlobalConfigData(false);
  Held<GlobalConfigData> config = Managers::Data().Config().GlobalConfigData;
  if (!config) co_return;
  DebugLog::KELog("[Configuration] GameID = " + config->SlotId_ApplyChristmasSkin);
  config->ParseChristmasSkinSlotIds();
  const std::vector<int>& ids = config->ApplyChristmasSkinSlotIdList;
  bool isChristmas = std::ranges::count(ids, gameID) > 0;
  if (!ids.empty()) {
    DebugLog::KELog(Format("[SetSkins] GameID = {0}", gameID));
    DebugLog::KELog(Format("[SetSkins] bApplyChristmasSkin = {0}", isChristmas));
  }
  if (isChristmas)
    DebugLog::KELog(
        Format("☆★☆★☆★☆★ Christmas Skin was applied. Slot ID : [{0}] ★☆★☆★☆★☆", gameID));
  // The skin is global, so the previous machine's has to be reset.
  slots::Skin::SetGlobalSkin(isChristmas ? slots::SkinType::Christmas : slots::SkinType::None);
}

void SlotGameScene_S2::OnEnabled() {
  // The subscription below ends when the scene is disabled, so it is made anew each time that the
  // scene is enabled.
  Base::OnEnabled();
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_S2_Ans>().AddUntilDisabled(
      this, &SlotGameScene_S2::Slot_S2_Ans);
}

void SlotGameScene_S2::OnDestroyed() {
  // The player may leave before the machine has paid: free spins pay only at their end. After a new
  // login the account has the win already.
  if (App::IsRunning() && !Process().IsLoaded) {
    // The pay-out that would have raised the shown chips won't come any more. With 100 chips shown
    // and 150 at the server, the player leaves with 150.
    if (isWinPending_) Process().SetChip(Process().serverChip);
    if (Receive_OverMoney_Ntf) {  // it was waiting for the pay-out
      // Calls the base directly: this class's OverMoney_Ntf would store the notice again if
      // IsPlaying is still set, and ApplyOverMoney would also work on the machine and the top bar,
      // which are about to go.
      Base::OverMoney_Ntf(Receive_OverMoney_Ntf);
      MyInfo::Instance().StoreOverMoney(OverMoneyData(*Receive_OverMoney_Ntf));
      TakeServerBalance();
    }
  }
  // Destroy the machine first: it closes its popups through the popup system.
  if (S2GameLoader.data.slotMachine) S2GameLoader.data.slotMachine->object->DestroyNow();
  // The systems below are shared by the machines, so what this one has put into them is cleared
  // here; otherwise its letter box, sounds and bundles would remain for the next scene.
  if (ScreenSystem::IsActive()) {
    ScreenSystem::Instance().HideLetterBox();
    ScreenSystem::Instance().SetLetterBox({});
  }
  if (PopupSystem::IsActive()) {
    // Open popups use parts of the machine, and would run on until the end of the frame.
    PopupSystem::Instance().object->SetActive(false);
    PopupSystem::Instance().Release();
  }
  if (SoundSystem::IsActive()) {
    SoundSystem::Instance().StopAll();
    SoundSystem::Instance().Release();
  }
  // The bundles go last, after the machine and the popups that use their content.
  if (AssetBundleSystem::IsActive()) {
    AssetBundleSystem::Instance().UnloadAll(true);
    AssetBundleSystem::Instance().Release();
  }
}

// --- popups of an upright machine in a desktop's window -----------------------------------------

void SlotGameScene_S2::OnTikoPopupOpened(Ref<slots::PopupBehaviour> popup) {
  if (popup) AdjustTikoPopupScale(*popup);
}

// Sets a popup's canvas to a fixed scale that depends on its name and on the height of the window.
// It runs for a popup that has just opened and for those found by UpdateTikoPopupScale, so it must
// give the same result however often it is called.
void SlotGameScene_S2::AdjustTikoPopupScale(slots::PopupBehaviour& popup) {
  Ref<SceneObject> canvas = popup.object->Parent();
  Ref<CanvasScaler> scaler = canvas ? canvas->GetComponent<CanvasScaler>() : nullptr;
  if (!scaler) return;  // it is put away
  std::string name = text::ToLower(popup.object->name);
  auto has = [&](std::string_view word) { return name.find(word) != name.npos; };
  // The name is in lower case by now. "Popup_1050" and "Jackpot_Big" get 0.5, while
  // "Common_Jackpot" gets 0.3, like the names with none of these words.
  float factor = has("1050") || (has("jackpot") && !has("common")) ? 0.5f : 0.3f;
  scaler->uiScaleMode = ScaleMode::ConstantPixelSize;
  // In a window as high as SCREEN_SIZE_HEIGHT the scale is the factor itself; in one half as high,
  // 0.3 becomes 0.15. The cast keeps the division from being done in whole numbers.
  scaler->scaleFactor = factor * static_cast<float>(Screen::Current().height) / SCREEN_SIZE_HEIGHT;
  // The popup system holds a single such mode, so the popup adjusted last decides it.
  PopupSystem::Instance().FixedPopupScaleMode.SetConstantPixelSize(scaler->scaleFactor);
  LogDebug("[POPUP] {0}. Set Scale : {1}", popup.object->name, factor);
}

// Follows the height of the window.
Routine SlotGameScene_S2::UpdateTikoPopupScale() {
  for (;;) {
    // Read before FixUprightScreenSize: if that changes the height, the wait at the end finds a
    // difference, and another pass scales the popups to the new height.
    auto prevScreenHeight = Screen::Current().height;
    SlotGameLoader::FixUprightScreenSize();
    for (auto popup : World::Current().FindComponents<slots::PopupBehaviour>(true))
      AdjustTikoPopupScale(*popup);
    co_await While([&] { return Screen::Current().height == prevScreenHeight; });
  }
}

// --- loading: the bar moves on with every step --------------------------------------------------

Routine SlotGameScene_S2::SetUp() {
  // The set-up ends when the entry request is out, not when the machine is ready. OnEnter, OnBet
  // and LoadingStep_2 carry on from the server's answers.
  co_await Base::SetUp();
  SetShown(LoadingBackground, true);
  co_await LoadingStep_1();
}

Routine SlotGameScene_S2::LoadingStep_1() {
  DebugLog::KELog("CorLoadingStep_1");
  co_await ZLoadAssetBundle(SLOT_ASSET_TYPE::ASSET_TYPE_LOAD);
  // The bundle's screen is made as an inactive child, so it has to be shown explicitly. It comes
  // before the help, so that the player sees it while the help loads.
  ShowLoadingScreen();
  DebugLog::KELog("CorLoadingStep_1 - 1");
  LoadingSlider->UpdateLoading(0.15f);
  co_await ZLoadAssetBundle(SLOT_ASSET_TYPE::ASSET_TYPE_HELP);
  DebugLog::KELog("CorLoadingStep_1 - 2");
  LoadingSlider->UpdateLoading(0.15f);
  DebugLog::KELog("CorLoadingStep_1 - 3");
  // Sent only after both bundles have been dealt with, because its answer sets off the rest of the
  // loading.
  Send_Slot_S2_Req_Enter();
}

// Runs once the server has answered the entry and the first bet.
Routine SlotGameScene_S2::LoadingStep_2() {
  try {
    // Loading fills this only if the loader succeeds. If it stays empty, the step ends without
    // starting a machine.
    std::optional<SlotGameLoader::Data> loaded;
    co_await Loading(std::to_string(Process().GameID()),
                     [&](const SlotGameLoader::Data& data) { loaded = data; });
    if (!loaded) co_return;
    // The steps given to the bar amount to 1.55 by now: five of 0.15, one of 0.3 and this 0.5.
    // That is more than the 1 which the wait below asks for.
    LoadingSlider->UpdateLoading(0.5f);
    co_await Until([this] { return LoadingSlider->GetLoadingValue() >= 1; });
    PlayGame(*loaded);
  } catch (const CancelledError&) {
    // A cancelled routine is no failure of the machine, so it is passed on and doesn't reach the
    // handler below, which shows the error box.
    throw;
  } catch (const std::exception& error) {  // a mistake in the machine's content
    OnLoadFailed(error.what());
    co_return;
  }
  // The loading screen covers the machine until the end of the frame in which it has started.
  co_await EndOfFrame();
  HideLoadingScreen();
  ShowMenuUI(0);
  ShowCurrentBettingValue(Process().RecommendBet(), SlotGameTopUI::TOOLTIP_DURATION_S2);
}

Routine SlotGameScene_S2::Loading(std::string slotID,
                                  std::function<void(const SlotGameLoader::Data&)> onLoaded) {
  S2GameLoader.data.slotID = std::move(slotID);
  LoadingSlider->UpdateLoading(0.15f);
  if (!co_await S2GameLoader.Load(slotMachineRoot)) co_return;
  LoadingSlider->UpdateLoading(0.3f);  // the machine is loaded, and placed
  onLoaded(S2GameLoader.data);
}

// Takes the loading screen away by SetLoadingScreen and not by HideLoadingScreen, which would also
// report the loading as complete.
void SlotGameScene_S2::OnLoadFailed(const std::string& error) {
  DebugLog::KELog(error);
  SetLoadingScreen(false);
  Process().ErrorMoveSlotLobby(LocalizeWapper::Format("TEXT_SLOTGS_LOAD_ERROR", "L2"));
}

void SlotGameScene_S2::HideLoadingScreen() {
  SetLoadingScreen(false);
  OnGameLoadingComplete();
}
void SlotGameScene_S2::SetLoadingScreen(bool show) {
  SetShown(LoadingObject, show);
  LoadingSlider->object->SetActive(show);
  // Without a top bar the background is left as it is, whether the screen is to be shown or
  // hidden.
  if (MenuScript) SetShown(LoadingBackground, show);
}

// Needs the answers to the entry and to the first bet: OnEnter and OnBet have put their data into
// the loader before the machine was loaded.
void SlotGameScene_S2::PlayGame(const SlotGameLoader::Data& data) {
  Ref<SceneObject> uiContainer = isPortraitSlot ? BottomGroup_V : uiRoot;
  S2SlotPlayer.Play(data.slotID, data.enterData, data.betData, data.slotMachine, uiContainer);
  StartRoutine(AdjustAverageBetImage(uiContainer));
}

// The image is part of the control bar, which may be made some time after the machine.
Routine SlotGameScene_S2::AdjustAverageBetImage(Ref<SceneObject> uiContainer) {
  auto find = [&] { return Utils::UI::FindChild(uiContainer, "AverageBetImg", true, true); };
  Ref<SceneObject> image = find();
  int waits = 0;
  // Looks for the image at once and then after each wait, for three seconds at most. An image
  // found at once is scaled after one second, since the test comes after the wait. One that
  // appears after 1.5 seconds is found at 2 and scaled at 3. If there is none by then, nothing is
  // scaled.
  while (waits < 3) {
    co_await Seconds(1);
    ++waits;
    if (image) break;
    image = find();
  }
  DebugLog::KELog(Format("Try Count : {0}", waits));
  if (image) image->SetLocalScale({.9f, .9f, .9f});
}

// --- requests -----------------------------------------------------------------------------------

void SlotGameScene_S2::Send(const Kavrin::Lobby::Slot_S2_Req& request) {
  // Every request of this scene goes through here, so that awaited_ names the latest one and a
  // single watch runs for it. If the watch runs out, it calls Slot_S2_Ans with no answer, which
  // ends in the error box with code A1.
  Process().Send(request);
  awaited_ = request.req;
  // The earlier watch has to end first, or it could report silence for a request that a newer one
  // has replaced.
  answerWatch_.Stop();
  answerWatch_ = WatchAnswer([this] { Slot_S2_Ans(nullptr); });
}

void SlotGameScene_S2::Send_Slot_S2_Req_Enter() {
  DebugLog::KELog("Send_Slot_S2_Req_Enter");
  auto request = SlotGamePlayer::MakeRequest("enter");
  request.displayArea = Process().SlotDisplayArea;
  request.displayIndex = Process().SlotDisplayAreaIndex;
  request.lobbyLocation = Process().SlotDisplaylocation;
  Send(request);
}

void SlotGameScene_S2::Send_Slot_S2_Req_Bet(int64_t totalBet) {
  auto request = SlotGamePlayer::MakeRequest("bet");
  request.bet = totalBet;
  Send(request);
}

void SlotGameScene_S2::Send_Slot_S2_Req_Spin(const std::vector<int>& symbols,
                                             const std::string& buyFeatureValue, int cheat) {
  // Needs a loaded machine, whose present state fills the flags for auto spin, fast spin and
  // highest bet.
  slots::SlotMachine& machine = *S2SlotPlayer.slotMachine;
  DebugLog::KELog(Format("FastSpin : {0}", machine.fastSpin));
  DebugLog::KELog(Format("MaxBet : {0}", machine.IsMaxTotalBet()));
  auto request = SlotGamePlayer::MakeRequest("spin");
  request.is_autospin = machine.autoSpin;
  request.is_fast = machine.fastSpin;
  request.is_maxbet = machine.IsMaxTotalBet();
  request.buyFeatureValue = buyFeatureValue;
  request.syms = symbols;
  request.cheat = cheat;
  Send(request);
}

void SlotGameScene_S2::Send_Slot_S2_Req_Choice(int choice) {
  auto request = SlotGamePlayer::MakeRequest("choice");
  request.choice = choice;
  Send(request);
}

// --- answers ------------------------------------------------------------------------------------

void SlotGameScene_S2::Slot_S2_Ans(Msg<Kavrin::Lobby::Slot_S2_Ans> answer) {
  using enum Kavrin::ErrorCode;
  // The watch started in Send passes null when no answer has come in time.
  if (!answer) return LeaveWithError("A1");
  // Refusing a repetition does no harm to the game, whereas the switch below would make the player
  // leave with A2. The watch isn't stopped here, so the machine's wait stays guarded.
  if (answer->req == "special" && S2SlotPlayer.IsAnswerToRepetition() && answer->errorCode != 0)
    return DebugLog::KELog(Format("a repeated request is refused: {0}", answer->errorCode));
  // One to nothing that the machine waits for leaves it waiting. That to an earlier request may be
  // late, come twice or never.
  if (answer->req == awaited_ || answer->errorCode != 0) answerWatch_.Stop();
  if (answer->errorCode != 0) {
    // A refused bet is the one case here that may let the player stay; the others lead straight to
    // the box that leaves the machine.
    switch (static_cast<Kavrin::ErrorCode>(answer->errorCode)) {
      case ErrorCode_Slot_S2_spin_Error:
        return Process().ErrorMoveSlotLobby(
            LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDMONEY"));
      case ErrorCode_Slot_S2_spin_Disable_Buyfeature:
        return Process().ErrorMoveSlotLobby(
            LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_FREE_SPIN"));
      case ErrorCode_Slot_S2_bet_Not_Enough_vip: return OnBetRefused();
      default: return LeaveWithError("A2");
    }
  }
  // An answer to something that costs nothing may leave the balance out.
  if (answer->coin != 0 || answer->bit != 0 || answer->req == "enter" || answer->req == "spin") {
    // For "enter" and "spin" a zero is a real balance, so an emptied account is stored as 0. A
    // "bet" answer with both values 0 keeps the figures from before.
    Process().serverChip = answer->coin;
    Process().serverBit = answer->bit;
    // Not by the setter: its REFRESH_COIN would replace that of chips that change in this frame.
    MyInfo::Instance().userInfo_client.coinFloat = answer->bit;
  }
  try {
    OnAnswer(answer);
  } catch (const std::exception&) {  // the machine would wait for this answer for ever
    LogCurrentException("the answer to " + answer->req);
    OnMachineFailed();
  }
}

void SlotGameScene_S2::OnAnswer(Msg<Kavrin::Lobby::Slot_S2_Ans> answer) {
  // Turns the answer's text into the record asked for. Text that can't be read is reported here
  // under the given code, and the empty result makes the caller skip its handler. Exceptions of
  // other kinds go on to Slot_S2_Ans, which treats them as a failure of the machine.
  auto read = [&]<class T>(std::type_identity<T>, std::string_view errorCode) -> std::optional<T> {
    try {
      return slots::ReadSlotAnswer<T>(answer->response);
    } catch (const JsonError& error) {
      DebugLog::KELog(error.what());
      LeaveWithError(errorCode);
      return std::nullopt;
    }
  };
  if (answer->req == "enter") {
    if (auto data = read(std::type_identity<slots::EnterData>(), "A3"))
      OnEnter(*answer, *std::move(data));
  } else if (answer->req == "bet") {
    // A4 stands for the first bet, during the entry, and A5 for a later one: OnBet sets IsInitBet
    // at the first.
    if (auto data = read(std::type_identity<slots::BetData>(), IsInitBet ? "A5" : "A4"))
      OnBet(*std::move(data));
  } else if (answer->req == "spin") {
    if (auto data = read(std::type_identity<slots::SpinData>(), "A6")) OnSpin(*answer, *data);
  } else if (answer->req == "choice") {
    // Cleared before the machine gets the data: a choice can bring a win that the shown balance
    // doesn't hold yet, so earn events have to count again.
    isBalanceFinal_ = false;
    if (auto data = read(std::type_identity<slots::ChoiceData>(), "A7"))
      S2SlotPlayer.Receive_Choice(*data);
  } else if (answer->req == "special") {
    isBalanceFinal_ = false;
    OnSpecial(answer->response);
  }
}

// Unlike the other answers, this one may come without a record, if the machine doesn't wait for it.
void SlotGameScene_S2::OnSpecial(std::string_view response) {
  slots::GameSpecialResponse envelope;
  try {
    envelope = ReadRecord<slots::GameSpecialResponse>(response);
    // Missing data is an error only if "special" is the request being waited for; otherwise the
    // empty record is passed on to the player below.
    if (!envelope.data && awaited_ == "special") throw JsonError("the answer has no data");
  } catch (const JsonError& error) {
    DebugLog::KELog(error.what());
    return Process().ErrorMoveSlotLobby("게임 시작을 실패 하였습니다.(A8)");
  }
  S2SlotPlayer.SetSlotSpecial(envelope.data);
}

void SlotGameScene_S2::OnEnter(const Kavrin::Lobby::Slot_S2_Ans& answer, slots::EnterData data) {
  if (IsInitBet) return;  // it has come twice, and its balance is old
  SlotGameProcess& process = Process();
  process.ActiveOverMoneyNtf = answer.overMoney;
  process.SetBalance(answer.coin, answer.bit);
  process.SetChipBank(answer.goldBank);
  process.SetChipBankFloat(answer.goldBankFloat);
  UpdateAllChipInfo();
  SlotGameDatas& catalogue = Managers::Data().SlotGame();
  // The bets have to be in the catalogue before the bet for this machine is looked up in it.
  catalogue.SetSlotGameBetList(process.GameID(), data.bets);
  // Symbols or free spins left over show that a game was under way. No symbols but 3 free spins
  // count as well. OnEarnCoinsHandler uses the mark once, at the first win, to compare the
  // balances.
  process.isReconnectSlotGame = !data.syms.empty() || data.free_remained > 0;  // keno has no syms
  if (process.isReconnectSlotGame) DebugLog::KELog("재접속한 슬롯 게임");

  std::tie(process.CurrentBetPerLineIndex, process.recommendbet) =
      catalogue.GetSlotBetPerLine(process.GameID(), answer.betPerLineIndex, false);
  // The server's bet takes precedence over the catalogue's, and 0 means that it names none. With
  // 500 from the catalogue and 1000 from the server, 1000 is requested.
  if (data.bet != 0) {
    if (data.bet != process.recommendbet)
      DebugLog::KELog(Format("값이 틀림 bet : {0}   RecommendBet : {1}",
                             Utils::Money::GetCommaNumber(data.bet),
                             Utils::Money::GetCommaNumber(process.recommendbet)));
    process.recommendbet = data.bet;
  }
  // The record is moved away, so whatever reads it has to stand above this line.
  S2GameLoader.data.enterData = std::move(data);
  Send_Slot_S2_Req_Bet(process.recommendbet);
  LoadingSlider->UpdateLoading(0.15f);
}

void SlotGameScene_S2::OnBet(slots::BetData data) {
  // The bet in the answer counts, not the one requested, and the index is looked up again to match
  // it.
  Process().recommendbet = data.bet;
  Process().CurrentBetPerLineIndex =
      Managers::Data().SlotGame().GetSlotBetPerLineIndex(Process().GameID(), data.bet);
  // Reads the flag and sets it in one step, so that a repeated first answer can't start
  // LoadingStep_2 a second time. Later answers go to the running machine instead.
  if (!std::exchange(IsInitBet, true)) {
    S2GameLoader.data.betData = std::move(data);
    LoadingSlider->UpdateLoading(0.15f);
    StartRoutine(LoadingStep_2());
  } else if (S2SlotPlayer.slotMachine) {  // the first answer may come twice, while it is loaded
    S2SlotPlayer.Receive_BetRequest(data);
    ShowCurrentBettingValue(data.bet, 1);
  }
}

// The bet needs a higher VIP grade, and the machine keeps the one that it has. At the entry it has
// none yet, and gets the lowest in place of the remembered one.
void SlotGameScene_S2::OnBetRefused() {
  if (IsInitBet) {
    // The machine is freed to ask for another bet, as no bet answer will come for the refused one.
    S2SlotPlayer.AllowBetRequest();
    constexpr std::string_view kReason = "TEXT_SLOTPROC_MSG_NEEDVIP";  // not in every pack of texts
    Forget(Localization::Current().Translate(kReason).empty()
               ? Dialogs::TellErrorCode(
                     static_cast<int>(Kavrin::ErrorCode::ErrorCode_Slot_S2_bet_Not_Enough_vip))
               : Dialogs::Tell(Dialogs::kAlarmTitle, kReason));
    return;
  }
  const std::vector<int64_t>& bets = S2GameLoader.data.enterData.bets;
  int64_t lowest = bets.empty() ? 0 : std::ranges::min(bets);
  // With bets of 100, 200 and 500 and a refused 500, the next request is for 100. If that is
  // refused too, the lowest equals the recommended bet, which was stored when it was sent, and the
  // entry ends with A2 instead of asking for ever.
  if (lowest == 0 || lowest == Process().recommendbet) return LeaveWithError("A2");
  Send_Slot_S2_Req_Bet(Process().recommendbet = lowest);
}

// The chips are not set here: they follow the machine's pay and earn events.
void SlotGameScene_S2::OnSpin(const Kavrin::Lobby::Slot_S2_Ans& answer,
                              const slots::SpinData& data) {
  // Both flags are set before the machine receives the spin, so that any event it raises meanwhile
  // finds them right. From here the server's balance may be ahead of the shown one by the win.
  isWinPending_ = true;
  isBalanceFinal_ = false;
  S2SlotPlayer.Receive_Spin(data);
  Process().SetChipBank(answer.goldBank);
  Process().SetChipBankFloat(answer.goldBankFloat);
  UpdateBankChip(answer.goldBank, answer.goldBankFloat);
  Process().ActiveOverMoneyNtf =
      LobbyHelper::IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY::POKERCHIP);
  // Only kept for now: ActiveJackPot credits and shows it at the next idle state, after the spin
  // has run its course.
  JackpotMoney = answer.jackpot;
}

// --- the machine --------------------------------------------------------------------------------

void SlotGameScene_S2::OnMachineFailed() {
  PopupSystem::Instance().Clear(true, true);  // the machine's popups would cover the error box
  LeaveWithError("M1");
}

// IsPlaying also decides whether OverMoney_Ntf applies a notice at once or holds it until the
// pay-out.
void SlotGameScene_S2::SetIsPlaying(bool isPlaying) {
  IsPlaying = isPlaying;
  if (MenuScript) MenuScript->SetGamePlayState(isPlaying);
}
void SlotGameScene_S2::HoldMachine(bool hold) {
  if (Ref<slots::SlotMachine> machine = S2SlotPlayer.slotMachine)
    hold ? machine->Pause() : machine->ForceResume();  // several requests to leave may have held it
}
// During a spin it follows with the next idle state.
void SlotGameScene_S2::TellBalance() {
  Ref<slots::SlotMachine> machine = S2SlotPlayer.slotMachine;
  if (machine && machine->CurrentState == SlotMachineState::IDLE)
    machine->SetCoins(Process().TotalBit());
}
int64_t SlotGameScene_S2::GetCurrentBetting() const {
  return S2SlotPlayer.GetCurrentBettingValue();
}
void SlotGameScene_S2::StopAutoSpin() {
  Ref<slots::SlotMachine> machine = S2SlotPlayer.slotMachine;
  if (!machine) return;
  if (machine->MachineUI)  // which switches the machine off, too
    machine->MachineUI->SetAutoSpin(false);
  else
    machine->SetAutoSpin(false);
}
void SlotGameScene_S2::ShowTopUI() { SetShown(MenuScript, true); }
void SlotGameScene_S2::HideTopUI() { SetShown(MenuScript, false); }
void SlotGameScene_S2::ShowChips() { UpdateChipInfo(Process().Chip(), Process().Bit); }
void SlotGameScene_S2::ShowCurrentBettingValue(int64_t bet, float seconds) {
  if (MenuScript && MenuScript->BetPokerChipToolTip)
    MenuScript->BetPokerChipToolTip->SetPokerChip(bet, seconds, isPortraitSlot);
}
void SlotGameScene_S2::BackButtonUp() {
  if (MenuScript && MenuScript->MenuScript) MenuScript->MenuScript->object->SetActive(false);
  SetShown(HelpObject, false);
}

void SlotGameScene_S2::OnStateChangeHandler(const std::string& state) {
  bool isIdle = state == SlotMachineState::IDLE;
  // Entering the machine doesn't count as playing, though it isn't idle either.
  SetIsPlaying(!isIdle && state != SlotMachineState::ENTER);
  if (!isIdle) return;
  // Comes before a reserved leave, so that the jackpot is credited first.
  ActiveJackPot();
  // The reservation is cleared as it is read, so one wish to leave sends one request.
  if (std::exchange(Process().IsReservation_LeaveRoom, false)) Process().Request_SlotLeaveRoom();
}

void SlotGameScene_S2::OnPayCoinsHandler(int64_t coins) {
  if (Process().IsClosed) return;
  DebugLog::KELog(Format("- {0}", coins));
  // Only the shown balance falls here; the server's own figures change with its answers and
  // notices.
  Process().SetTotalBit(Process().TotalBit() - coins);
  ShowChips();
  PlatformLog::SendPlayLog(++Managers::Data().Log().SlotPlayCnt, "Play_Slot");
}

void SlotGameScene_S2::OnEarnCoinsHandler(int64_t coins) {
  if (Process().IsClosed) return;
  // Both are cleared first, as a notice applied below ends the matter; without one, isWinPending_
  // is worked out again at the end. The top bar isn't told here but by the change of state.
  IsPlaying = isWinPending_ = false;
  // Taken out as it is read, so that it is applied once. The coins of this event aren't added in
  // that case.
  if (auto notice = std::exchange(Receive_OverMoney_Ntf, nullptr)) {
    ApplyOverMoney(notice);
    TakeServerBalance();  // which includes the win
    ShowChips();
    return;
  }
  SlotGameProcess& process = Process();
  // Once the server's balance has been taken over it holds the win already, and adding the coins
  // would count it twice.
  if (coins > 0 && !isBalanceFinal_) {
    process.SetTotalBit(process.TotalBit() + coins);
    // Checked at the first win after a return to a running game. With 120 chips, a win worth 30
    // and 170 at the server, 150 doesn't match: 170 is taken over, and further parts of the win
    // are not added.
    if (std::exchange(process.isReconnectSlotGame, false) &&
        (process.Chip() != process.serverChip || process.Bit != process.serverBit)) {
      DebugLog::KELog(
          Format("Server and Client money mismatch ### chip : {0}, serverChip : {1}, bit : {2} "
                 "serverBit : {3}",
                 process.Chip(), process.serverChip, process.Bit, process.serverBit));
      TakeServerBalance();
      isBalanceFinal_ = true;
    }
  }
  // Some machines pay a spin in parts.
  isWinPending_ = !isBalanceFinal_ && process.Chip() < process.serverChip;
  // By now the rest of the win is known to be due or not. With 150 at the server, a first part
  // that brings 100 chips to 130 leaves it pending, and a second that reaches 150 ends it.
  ShowChips();
}

// A notice that has waited for the pay-out doesn't know the answers and payments that followed it.
void SlotGameScene_S2::TakeServerBalance() {
  Process().SetBalance(Process().serverChip, Process().serverBit);
}

void SlotGameScene_S2::OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) {
  if (!notice) return;
  // The server's figures are updated even if the notice has to wait, so TakeServerBalance has them
  // at the pay-out. A second notice during the same spin replaces the waiting one.
  Process().serverChip = notice->gold;
  Process().serverBit = notice->goldFloat;
  if (IsPlaying)
    Receive_OverMoney_Ntf = notice;
  else
    ApplyOverMoney(notice);
}

void SlotGameScene_S2::ApplyOverMoney(const Msg<Kavrin::Lobby::OverMoney_Ntf>& notice) {
  Base::OverMoney_Ntf(notice);
  isWinPending_ = false;  // the notice's balance is newer than the spin's
  // Keeps a late earn event from adding its coins to the notice's balance. The next answer to a
  // spin, choice or special request lifts this again.
  isBalanceFinal_ = true;
  StopAutoSpin();
  UpdateAllChipInfo();
  // After the balance has been changed by the base, so that an idle machine covers its next bets
  // by the new one.
  TellBalance();
  OverMoneyData data(*notice);
  MyInfo::Instance().StoreOverMoney(data);
  // Once the player has left, the lobby tells him of it.
  if (Process().KeepsBalance()) TellOfOverMoney(data, 2);
}

void SlotGameScene_S2::ActiveJackPot() {
  // Emptied as it is read: the idle state comes back after every spin, and the jackpot must be
  // credited once.
  int64_t chips = std::exchange(JackpotMoney, 0);
  if (chips <= 0 || Process().IsClosed) return;
  StopAutoSpin();
  // A balance taken from the server includes the jackpot. Otherwise 100 chips and a jackpot of 40
  // make 140, and nothing stays pending if the server has 140 too.
  if (!isBalanceFinal_) {
    Process().SetChip(Process().Chip() + chips);
    isWinPending_ = Process().Chip() < Process().serverChip;
  }
  StartRoutine(ShowJackpot(chips));
}
Routine SlotGameScene_S2::ShowJackpot(int64_t chips) {
  // Without the common bundle there is no popup, and the chips are shown at once. Otherwise the
  // bar is refreshed here after the popup has closed, though the balance was raised before it
  // opened. The popup gets the chips times 1000, so 5 go in as 5000.
  Ref<slots::AssetBundle> common =
      AssetBundleSystem::Instance().GetLoadedAssetBundle(slots::AssetBundleName::COMMON);
  if (common)
    co_await PopupSystem::Instance()
        .Open<slots::BigWinPopup>(common, slots::SlotMachine::POPUP_NAME_JACKPOT)
        .OnInitialize([=](slots::BigWinPopup& popup) {
          popup.Initialize(chips * 1000, false, {}, false, {});
        })
        .WaitForClose();
  ShowChips();
}

// The phone's back button does nothing in a slot machine; the terminal's closes what is on top.
void SlotGameScene_S2::Describe(Description& out) {
  // Tries three things in turn: the handlers registered with the back button system, then an open
  // popup, and last the menu and the help. The first that applies ends the search, so one press
  // doesn't close two layers.
  out.OnBack([this] {
    if (slots::BackButtonSystem::Instance().Count() > 0)
      return slots::BackButtonSystem::Instance().Back();
    // The machine waits for the button of such a popup; one that offers a choice stays.
    if (auto popup = World::Current().FindComponent<slots::PopupBehaviour>()) {
      // Only buttons that can be pressed count. If one of two is disabled, the other is pressed;
      // with two usable ones, or none, the popup stays and the press has no effect.
      auto buttons = popup->object->GetComponentsInChildren<Button>();
      std::erase_if(buttons, [](const Ref<Button>& button) { return !CanPress(button); });
      if (buttons.size() == 1) Press(buttons.front());
      return;
    }
    BackButtonUp();
  });
}

}  // namespace client
