/*
 * Sets up the scene of a legacy machine and speaks with the server for it. Init and start requests
 * are kept until a usable answer has come, which allows a resend and exposes an answer that comes
 * twice. A good answer first updates the balance and then raises the event through which the
 * machine gets its data. While a game is playing, a new balance and a reserved leave are held back
 * until its end or until OnMachineReady.
 */
#include "slots/legacy/host/slot_game_scene_hd.h"

#include "app/assets/assets.h"
#include "app/base/log.h"
#include "app/data/log_datas.h"
#include "app/device/platform.h"
#include "app/device/platform_log.h"
#include "app/device/publisher.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "engine/io/crypto.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"
#include "lobby/scene/lobby_helper.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_End_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_End_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Init_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Start_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Step_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Step_Req.h"
#include "slots/framework/foundation/screen_system.h"
#include "slots/host/downloads/slot_download_manager.h"
#include "slots/host/dv_min_vip_bet_button.h"
#include "slots/host/scene_extras.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_top_ui.h"
#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_lists.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/total_rtp.h"
#include "slots/legacy/design/sk_tools.h"
#include "slots/legacy/host/messages.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/casino_controller.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/loading/loading_screen.h"

namespace client {

FIELDS(SlotGameScene_HD, BetListCtr)

namespace {

// Init and start share one counter, which a good answer sets back to 0. The first request may thus
// be followed by three more before the player is sent to the lobby.
constexpr int kMaxResends = 3;

SlotGameProcess& OpenGame() { return SlotGameProcess::Instance(); }

void LeaveWith(std::string_view textKey) {
  OpenGame().ErrorMoveSlotLobby(LocalizeWapper::GetString(textKey));
}

// The page of a web server in place of a record.
bool LooksLikeHtml(std::string_view data) {
  // Looks at the first 50 characters, or at all of a shorter text, so "html" deep inside a long
  // record does not count.
  return text::ContainsIgnoreCase(data.substr(0, 50), "html");
}

// Used when an init answer brings no jackpot progress. A MAJOR machine gets 1000, 60 and 10; a
// missing catalogue entry is treated as TYPE_NONE and gets an empty list.
std::vector<double> DefaultJackpots(const SlotGameDatas::Entry& entry) {
  switch (entry ? entry->SlotJackPotType : SLOT_HD_JACKPOT_TYPE::TYPE_NONE) {
    case SLOT_HD_JACKPOT_TYPE::TYPE_MINI: return {1000};
    case SLOT_HD_JACKPOT_TYPE::TYPE_MAJOR: return {1000, 60, 10};
    case SLOT_HD_JACKPOT_TYPE::TYPE_MEGA: return {1200, 200, 60, 32};
    default: return {};
  }
}

}  // namespace

// --- set-up -------------------------------------------------------------------------------------

Ref<SlotGameScene_HD> SlotGameScene_HD::Current() {
  // Empty while no game process exists, so callers during tear-down can test for it. The cast is
  // unchecked and relies on OnCreated having put this scene into HDScene.
  if (!SlotGameProcess::IsCreate()) return {};
  return static_cast<SlotGameScene_HD*>(OpenGame().HDScene.Get());
}

void SlotGameScene_HD::OnCreated() {
  // Registered first, so that whatever the base and the prefabs run can already reach this scene
  // through Current().
  OpenGame().HDScene = this;
  Base::OnCreated();
  SetSound(false);
  Managers::LobbyNetwork().dontDispatchMsg = false;
  LoadPrefabs();
  if (auto scaler = MainCanvas ? MainCanvas->GetComponent<CanvasScaler>() : nullptr) {
    PlatformBase& platform = Managers::Publisher().CurrentPlatform();
    // Compares height / width with 16 / 9 without dividing. A screen 1080 wide and 2400 high gives
    // 21600 > 17280, so 0 and scaling by width; 1080 by 1920 gives 17280 on both sides, so 1 and
    // scaling by height.
    scaler->matchWidthOrHeight = platform.GetHeight() * 9 > platform.GetWidth() * 16 ? 0 : 1;
  }
}

void SlotGameScene_HD::LoadPrefabs() {
  // An existing MenuScript means the prefabs are there already. This return also skips the base's
  // prefabs, so a second call adds nothing.
  if (MenuScript || !UIGameObject) return;
  auto make = [&](std::string_view name) {
    Ref<SceneObject> made = Managers::AssetBundle().InstantiateFromBundle(name, UIGameObject);
    if (made) {
      made->name = name;
      made->SetLocalScale({1, 1, 1});
    }
    return made;
  };
  if (Ref<SceneObject> bar = make("Slot_InGame_TopUI_HD")) {
    bar->SetLocalPosition({});
    MenuScript = bar->GetComponent<SlotGameTopUI>();
    if (MenuScript && MainCanvas) MenuScript->SetUICamera(MainCanvas->worldCamera);
    // Stays hidden while the machine loads; OnGameLoadingComplete calls ShowMenuUI later.
    bar->SetActive(false);
  }
  if (Ref<SceneObject> table = make("Slot_GameConfigObject")) table->SetLocalPosition({});
  Base::LoadPrefabs();
}

Routine SlotGameScene_HD::SetUp() {
  co_await Base::SetUp();
  Event<>& loaded = legacy::CasinoController::Instance().onGameLoadingComplete;
  // Subscribed before the InGame scene begins to load, so the end of loading cannot be missed.
  // Removing first keeps a repeated set-up from being told twice. Neither of the loads below is
  // awaited.
  loaded.RemoveAllOf(this);
  loaded.Add(this, &SlotGameScene_HD::OnGameLoadingComplete);
  StartRoutine(legacy::Kelmo_SLOT::SKTools::LoadSceneAdditive("InGame"));
  StartRoutine(ZLoadAssetBundle(SLOT_ASSET_TYPE::ASSET_TYPE_HELP));
  if (slots::ScreenSystem::IsActive()) slots::ScreenSystem::Instance().Release();
}

void SlotGameScene_HD::OnGameLoadingComplete() {
  Base::OnGameLoadingComplete();
  ShowMenuUI(1);
  // A recommended bet below 1 brings up a box but does not stop the rest of the set-up.
  if (OpenGame().RecommendBet() < 1)
    Managers::Popup().CreateErrorPopup(0, LocalizeWapper::GetString("TEXT_SLOTGSHD_NEEDMONEY"));
  // Machines use the buttons of the older or the newer flow. The one that is not in the scene
  // stays empty, and the methods below ask for the older first.
  slotGameButtonState = legacy::FindInScene<legacy::SlotGameButtonState>();
  slotMachineGameButtonState = legacy::FindInScene<legacy::SlotMachineGameButtonState>();

  Ref<SceneObject> root = World::Current().Find("RootCamera");
  Ref<Camera> camera = root ? root->GetComponent<Camera>() : nullptr;
  if (!camera || !HelpObject) return;
  // The argument true includes inactive children, since the help page may be closed at this time.
  if (auto canvas = HelpObject->GetComponentInChildren<Canvas>(true)) canvas->worldCamera = camera;
}

void SlotGameScene_HD::OnEnabled() {
  Base::OnEnabled();
  // These subscriptions end when the scene is disabled, so enabling it again does not double them.
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_Start_Ans>().AddUntilDisabled(
      this, &ThisClass::Slot_Start_Ans);
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_Step_Ans>().AddUntilDisabled(
      this, &ThisClass::Slot_Step_Ans);
  NetworkBroadcaster::On<Kavrin::Lobby::Slot_End_Ans>().AddUntilDisabled(this,
                                                                         &ThisClass::Slot_End_Ans);
}

void SlotGameScene_HD::OnDestroyed() {
  // These singletons serve the machine of this scene. Ending them here keeps the next machine from
  // meeting state and references of this one.
  legacy::CasinoController::Terminate();
  legacy::SlotGameConfig::Terminate();
  legacy::SlotMachineScoring::Terminate();
  legacy::SlotGameFunction::Terminate();
  legacy::SlotGameController::Terminate();
  legacy::SlotGameSendMessageGate::Terminate();
  legacy::TotalRTP::Terminate();
  legacy::OutGameInterface::Terminate();
  BlindFade::Terminate();
}

// --- values that the machine and the top bar share ----------------------------------------------

void SlotGameScene_HD::SetIsPlaying(bool isPlaying) {
  // Stored before the event goes out, so a listener that asks IsPlaying() gets the new value. The
  // setters below keep the same order.
  _isPlaying = isPlaying;
  LogDebug("IsPlaying : {0}", isPlaying);
  onPlayGame.Raise(isPlaying);
}
// A lost spin is over at the server while its reels still turn. What came since then, a balance or
// a wish to leave, counts from here on; an earlier balance would be overwritten by a count-up.
void SlotGameScene_HD::OnMachineReady() {
  // The flag has to fall first, because TellBalance says nothing while a game is playing.
  SetIsPlaying(false);
  TellBalance();
  LeaveIfReserved();
}
void SlotGameScene_HD::LeaveIfReserved() {
  // The wish is cleared as it is read. Slot_End_Ans and OnMachineReady both come here for one
  // game, and only the first of them may send the request.
  if (std::exchange(OpenGame().IsReservation_LeaveRoom, false)) OpenGame().Request_SlotLeaveRoom();
}
void SlotGameScene_HD::SetInGameTouchEnable(bool enable) {
  _InGameTouchEnable = enable;
  onInGameTouchEnable.Raise(enable);
}
void SlotGameScene_HD::SetSpeed(SFGAMESPEED speed) {
  _speed = speed;
  LogDebug(EnumName(speed));
  onSpeed.Raise(speed);
}
void SlotGameScene_HD::SetMoneyAnimationPlay(bool isPlaying) {
  _MoneyAnimationPlay = isPlaying;
  onMoneyAnimationPlay.Raise(isPlaying);
}

// Updates the process and the chip displays but does not raise OnFreeChargeUpdateMoney; the
// machine hears of a balance through TellBalance.
void SlotGameScene_HD::ChipUpdate(int64_t chip, int bit, int64_t bankChips, int bankFraction) {
  SlotGameProcess& game = OpenGame();
  game.SetBalance(chip, bit);
  game.SetChipBank(bankChips);
  game.SetChipBankFloat(bankFraction);
  UpdateAllChipInfo();
}

void SlotGameScene_HD::CheckMyPlayGameLog() {
  // Raised before it is sent, so the number reported includes the game that has just ended.
  PlatformLog::SendPlayLog(++Managers::Data().Log().SlotPlayCnt, "Play_Slot");
}

// --- requests -----------------------------------------------------------------------------------

// A time-out speaks of the request sent last, so an earlier step is no longer watched.
void SlotGameScene_HD::Send(const IRuxMsg& request) {
  stepWatch_.Stop();
  answerWatch_.Stop();
  OpenGame().Send(request);
  answerWatch_ = WatchAnswer([this] { OnSilence(); });
}
// These requests move money, and are never repeated on a guess.
void SlotGameScene_HD::OnSilence() {
  // A null answer stands for silence. The request still kept tells which answer is overdue, and
  // its handler then leaves for the lobby without a resend.
  if (request_Init_Req) return Slot_Init_Ans(nullptr);
  if (request_Start_Req) return Slot_Start_Ans(nullptr);
  // Nobody waits for the end of a game that an earlier visit may have left open.
  if (IsPlaying()) Slot_End_Ans(nullptr);
}

void SlotGameScene_HD::GameInit(int gameID) {
  // Kept as well as sent: Resend needs the copy, and Slot_Init_Ans accepts an answer only while it
  // is there.
  Kavrin::Lobby::Slot_Init_Req& request = request_Init_Req.emplace();
  request.gameId = gameID;
  request.displayArea = OpenGame().SlotDisplayArea;
  request.displayIndex = OpenGame().SlotDisplayAreaIndex;
  request.lobbyLocation = OpenGame().SlotDisplaylocation;
  Send(request);
}

void SlotGameScene_HD::GameStart(int gameID, int betPerLine, int selectLine, int coinValue,
                                 const std::vector<int>& gameOption) {
  Kavrin::Lobby::Slot_Start_Req& request = request_Start_Req.emplace();
  request.gameId = gameID;
  request.betPerLine = betPerLine;
  request.selectLine = selectLine;
  request.coinValue = coinValue;
  request.gameOption = gameOption;
  request.is_autospin = GetAutoSpinState();
  // One lookup fills both the request and the process, so server and client hold the same index
  // for this bet.
  request.betPerLineIndex = OpenGame().CurrentBetPerLineIndex =
      Managers::Data().SlotGame().GetSlotBetPerLineIndex(gameID, betPerLine);
  Send(request);
}

void SlotGameScene_HD::GameStep(int gameID, std::span<const uint8_t> stepData) {
  Kavrin::Lobby::Slot_Step_Req request;
  request.gameId = gameID;
  // Base64 carries the bytes as text; TakeInit decodes a saved step the same way.
  request.stepData = crypto::Base64(stepData);
  // Goes past Send(), which would stop the watch on a start or end answer. A step has a watch of
  // its own, and its silence is reported through OnError instead of ending the visit.
  OpenGame().Send(request);
  stepWatch_.Stop();
  stepWatch_ = WatchAnswer([this] { OnError.Raise(kTimeOutCode, "Slot_Step_Ans has not come"); });
}

void SlotGameScene_HD::GameEnd(int gameID) {
  // Serves a log line and changes nothing in the request. The size is checked because the third
  // entry is read.
  constexpr int kMonsterGame = 35;
  if (gameID == kMonsterGame)
    if (const std::vector<double>& wins = legacy::Hub().Model().winJackpot; wins.size() == 3)
      DebugLog::KELog(Format("Send Monster Count : {0}", static_cast<int64_t>(wins[2])));
  Kavrin::Lobby::Slot_End_Req request;
  request.gameId = gameID;
  // No copy is kept, so an end request is not sent again, whatever its answer says.
  Send(request);
}

// Repeats a kept request after an unusable answer. Counts 0, 1 and 2 send it again; at 3 the
// player goes to the lobby with the given text.
template <class Request>
void SlotGameScene_HD::Resend(const Request& kept, std::string_view errorKey) {
  if (nError_RequestCount >= kMaxResends) return LeaveWith(errorKey);
  ++nError_RequestCount;
  Send(kept);
}

// --- answers ------------------------------------------------------------------------------------

void SlotGameScene_HD::Slot_Init_Ans(Msg<Kavrin::Lobby::Slot_Init_Ans> answer) {
  if (!request_Init_Req) return;  // it has come twice
  answerWatch_.Stop();
  // Silence leaves open what the server has done, so it ends the visit. The faults below came as
  // answers and are met by a resend.
  if (!answer) return LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_I2");
  if (answer->errorCode != 0) return Resend(*request_Init_Req, "TEXT_MOVESLOTLOBBY_ERROR_I1");
  if (answer->initData.empty()) return Resend(*request_Init_Req, "TEXT_MOVESLOTLOBBY_ERROR_I2");
  if (LooksLikeHtml(answer->initData))
    return Resend(*request_Init_Req, "TEXT_MOVESLOTLOBBY_ERROR_I3");

  OpenGame().ActiveOverMoneyNtf = answer->overMoney;
  // Dropped before the machine is told, so a second answer is turned away at the top. From here on
  // there is nothing left to resend, and a failure leads to the lobby.
  request_Init_Req.reset();
  nError_RequestCount = 0;
  ChipUpdate(answer->coin, answer->bit, answer->goldBank, answer->goldBankFloat);
  try {
    // False from the listeners and an exception end alike, at the LeaveWith below; the exception
    // is logged as well.
    if (TakeInit(*answer)) return;
  } catch (const std::exception&) {
    LogCurrentException("Slot_Init_Ans");
  }
  LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_I4");
}

bool SlotGameScene_HD::TakeInit(const Kavrin::Lobby::Slot_Init_Ans& answer) {
  std::optional<crypto::Bytes> step = crypto::FromBase64(answer.restoreStepData);
  // Caught in Slot_Init_Ans, as is a jackpot list that cannot be read.
  if (!step) throw std::invalid_argument("restoreStepData is not Base64");
  const RestoreData restore{answer.restoreMainData, answer.restoreFreeData,
                            static_cast<int>(answer.restoreCoinValue), *std::move(step)};

  SlotGameProcess& game = OpenGame();
  const SlotGameDatas& catalogue = Managers::Data().SlotGame();
  const SlotGameDatas::Entry entry = catalogue.GetSlotGameData(game.GameID());
  // Jackpots, bet list and bet index must be in place before OnGameInit is raised: its arguments
  // do not carry them, so a listener has to find them here.
  jackpot = answer.jackpot_progress.empty()
                ? DefaultJackpots(entry)
                : ReadRecord<std::vector<double>>(answer.jackpot_progress);
  // Without a catalogue entry the list stays as it was.
  if (entry) betList.assign(entry->SlotGameBetList.begin(), entry->SlotGameBetList.end());
  std::tie(game.CurrentBetPerLineIndex, game.recommendbet) =
      catalogue.GetSlotBetPerLine(game.GameID(), answer.betPerLineIndex, false);
  // Quotation marks are taken out of the whole text: "5,10" in quotes becomes 5,10.
  return OnGameInit.Raise(text::Replace(answer.initData, "\"", ""), restore);
}

void SlotGameScene_HD::Slot_Start_Ans(Msg<Kavrin::Lobby::Slot_Start_Ans> answer) {
  using enum Kavrin::ErrorCode;
  if (!request_Start_Req) return;  // it has come twice
  answerWatch_.Stop();
  // Cleared for the new game; its end answer sets the flag anew.
  OpenGame().ActiveOverMoneyNtf = false;
  if (!answer) return LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_S1");
  const auto error = static_cast<Kavrin::ErrorCode>(answer->errorCode);
  // These codes concern the request itself, so it is sent again. The other error codes below lead
  // straight to the lobby.
  if (error == ErrorCode_Slot_Start_Request || error == ErrorCode_Slot_Start_Request_Parse)
    return Resend(*request_Start_Req, "TEXT_MOVESLOTLOBBY_ERROR_S3");
  if (error == ErrorCode_Slot_Start_Not_Enough_Bit) return LeaveWith("TEXT_SLOTPROC_MSG_NEEDMONEY");
  if (answer->errorCode != 0) return LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_S4");
  // After the code: a refusal has no record, and another request would only be refused again.
  if (answer->mainData.empty()) return Resend(*request_Start_Req, "TEXT_MOVESLOTLOBBY_ERROR_S2");
  if (LooksLikeHtml(answer->mainData))
    return Resend(*request_Start_Req, "TEXT_MOVESLOTLOBBY_ERROR_S5");

  // Must be cleared before OnGameStart is raised, because Slot_End_Ans ignores answers for as long
  // as a start request is kept.
  request_Start_Req.reset();
  nError_RequestCount = 0;
  ChipUpdate(answer->coin, answer->bit, answer->goldBank, answer->goldBankFloat);
  if (!OnGameStart.Raise(answer->mainData)) LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_S6");
}

void SlotGameScene_HD::Slot_Step_Ans(Msg<Kavrin::Lobby::Slot_Step_Ans> answer) {
  // An empty answer does not stop the watch, so the time-out can still report the step.
  if (!answer) return;
  stepWatch_.Stop();
  if (!OnGameStep.Raise(true)) LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_ST1");
}

void SlotGameScene_HD::Slot_End_Ans(Msg<Kavrin::Lobby::Slot_End_Ans> answer) {
  if (request_Start_Req) return;  // it ends an earlier game, not the one that begins
  answerWatch_.Stop();
  if (!answer) return LeaveWith("TEXT_MOVESLOTLOBBY_ERROR_E1");
  SlotGameProcess& game = OpenGame();
  if (answer->errorCode != 0)
    return game.ErrorMoveSlotLobby(
        LocalizeWapper::Format("TEXT_MOVESLOTLOBBY_ERROR_E2", std::to_string(answer->errorCode)));

  CheckMyPlayGameLog();
  ChipUpdate(answer->coin, answer->bit, answer->goldBank, answer->goldBankFloat);
  // Done before OnGameEnd, from which the flow may go on to the next spin.
  if (answer->overMoneyNtf == 1) StopAutoSpin();
  game.ActiveOverMoneyNtf = LobbyHelper::IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY::POKERCHIP);
  // Emptied first, so a list that cannot be read leaves no values of an earlier game behind.
  // Unlike at init, the fault is logged and the game goes on.
  jackpot.clear();
  try {
    if (!answer->jackpot_progress.empty())
      jackpot = ReadRecord<std::vector<double>>(answer->jackpot_progress);
  } catch (const JsonError&) {
    LogCurrentException("Slot_End_Ans");
  }
  OnGameEnd.Raise();  // also without jackpots: the flow waits for it
  LeaveIfReserved();  // a spin that is ordered already would start without a rest
}

void SlotGameScene_HD::OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) {
  Base::OverMoney_Ntf(notice);
  // Auto spin stops even when the notice is empty; the balance is told only with a real one.
  StopAutoSpin();
  if (!notice) return;
  UpdateAllChipInfo();
  TellBalance();
}

void SlotGameScene_HD::RemoveLoadingScreen() {
  if (auto screen = legacy::FindInScene<legacy::SlotGameLoading>()) screen->OnGameLoadingComplete();
}

// That of a running game comes with its end, or when the machine is ready again.
void SlotGameScene_HD::TellBalance() {
  if (!IsPlaying()) OnFreeChargeUpdateMoney.Raise(OpenGame().TotalBit());
}

// --- the machine's controls ---------------------------------------------------------------------

void SlotGameScene_HD::SetBetPerLine(int betPerLine) {
  // Keeps the index current between spins; GameStart looks it up again for the bet it sends.
  OpenGame().CurrentBetPerLineIndex =
      Managers::Data().SlotGame().GetSlotBetPerLineIndex(OpenGame().GameID(), betPerLine);
}

int SlotGameScene_HD::AutoSpinCount() const {
  Ref<legacy::SlotGameController> hub = legacy::SlotGameController::Instance();
  return hub ? hub->button->AutoSpinCount : 0;
}
// Any count but 0 means auto spin is on, so a negative one does too.
bool SlotGameScene_HD::GetAutoSpinState() const { return AutoSpinCount() != 0; }
void SlotGameScene_HD::StopAutoSpin() {
  auto hub = legacy::SlotGameController::Instance();
  // A notice may arrive while no machine is up, and then there is nothing to stop.
  if (!hub) return;
  hub->HideReserveSpin();
  hub->button->OnClickAutoStop();
}
void SlotGameScene_HD::SetSound(bool on) { legacy::OutGameInterface::SetSound(on); }

void SlotGameScene_HD::SetBottomButtonSatate(bool enable) {
  auto switchBar = [&](Ref<legacy::SlotGameBottomUICanvasButtons> bar) {
    if (bar) enable ? bar->AllEnableButton() : bar->AllDisableButton();
  };
  if (slotGameButtonState) {
    switchBar(slotGameButtonState->slotGameBottomUICanvasButtons);
    // The older methods ask whether to disable, hence the negation; the newer OnSpinButtonEnable
    // takes the value as it is.
    slotGameButtonState->OnDisabledButtonSpin(!enable);
    slotGameButtonState->OnDisabledButtonBet(!enable);
  } else if (slotMachineGameButtonState) {
    switchBar(slotMachineGameButtonState->slotGameBottomUICanvasButtons);
    slotMachineGameButtonState->OnSpinButtonEnable(enable);
  }
}

void SlotGameScene_HD::OnClick_Help() {
  Base::OnClick_Help();
  // Asked after the base has handled the click, so this is the new state: an open help page
  // disables the bottom bar.
  SetBottomButtonSatate(!IsActiveHelp());
}

// --- the back key -------------------------------------------------------------------------------

void SlotGameScene_HD::OnFrame() {
  // Reacts to the release of the key, so holding it down does not act again on each frame.
  if (Input::Current().WentUp(Key::Escape)) ProcessBackButton();
}

void SlotGameScene_HD::ProcessBackButton() {
  // One press does one thing, since the chain stops at the first call that returns true. With a
  // bet list open during auto spin, the first press closes the list and the second ends the auto
  // spin.
  if (!LocatorHelper::IsInGameSlot() || CloseOpenList() || EndAutoSpin() ||
      Managers::Popup().ProcessBackButton())
    return;
  if (IsActiveHelp())
    OnClick_Help();
  else if (!IsPlaying() && MenuScript && MenuScript->IsActive())
    MenuScript->OpenMenuToggle();
}

// Returns whether a list was closed, which uses up the key press. If the older button state
// exists, the newer one is not asked.
bool SlotGameScene_HD::CloseOpenList() {
  if (const auto& older = slotGameButtonState) {
    if (older->buttonBetList && older->buttonBetList->IsActive) {
      older->buttonBetList->CloseListBox();
      return true;
    }
    return (older->buttonBetListBox && older->buttonBetListBox->CloseBetList()) ||
           (older->buttonAutoSpin && older->buttonAutoSpin->CloseAutoSpinList());
  }
  const auto& newer = slotMachineGameButtonState;
  return newer && ((newer->slotMachineButtonBet && newer->slotMachineButtonBet->CloseBetList()) ||
                   (newer->buttonAutoSpin && newer->buttonAutoSpin->CloseAutoSpinList()));
}

bool SlotGameScene_HD::EndAutoSpin() {
  if (!GetAutoSpinState()) return false;
  // Without the older state the newer one is used unchecked, so a machine that can spin by itself
  // must have one of the two.
  if (slotGameButtonState)
    slotGameButtonState->slotGameButton->AutoSpinButtonTouch();
  else if (legacy::UseFunc(legacy::Flag::CLASSIC))
    slotMachineGameButtonState->buttonAutoSpin->OnEndAutoSpinClassic();
  else
    slotMachineGameButtonState->GetSlotMachineGameButton()->AutoSpinButtonTouch();
  return true;
}

}  // namespace client
