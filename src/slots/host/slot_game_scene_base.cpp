/*
 * Does what the scenes of both generations share: it takes in the lobby server's messages, feeds
 * the top bar, loads the help and loading screens and takes the player out. Handlers store new
 * balances in SlotGameProcess, from which UpdateAllChipInfo reads them, so storing has to come
 * before drawing. Leaving starts in BeginLeaving, which holds the machine and starts a watch. It
 * ends in OnLeaveRoom, called with the answer or, after silence, with null; that either frees the
 * machine again or loads the lobby. The top bar may be missing, so its uses are guarded.
 */
#include "slots/host/slot_game_scene_base.h"

#include "app/assets/assets.h"
#include "app/base/log.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/dialogs.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/sound/sound.h"
#include "app/texts/localize.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "features/events/ingame/event_rank_ingame.h"
#include "features/events/ranking_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "net/broadcaster.h"
#include "net/network_controller_lobby.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Ans.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSystemEventRate_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Init_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Ans.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_top_ui.h"
#include "startup/network_reachability_controller.h"

namespace client {

FIELDS(SlotGameScene_Base, MainCanvas, UIGameObject)

using namespace Kavrin::Lobby;

namespace {

constexpr int kSlotRanking = static_cast<int>(RankingID::RankingSlot);

// On a screen taller than 16:9 the help scales with the width, otherwise with the height.
void FitHelp(SceneObject& help) {
  // The argument true includes inactive objects, which is needed because MakeFromBundle has
  // already switched the help off.
  auto scaler = help.GetComponentInChildren<CanvasScaler>(true);
  PlatformBase& platform = Managers::Publisher().CurrentPlatform();
  // Cross-multiplied instead of divided. A screen of 1080 by 2400 gives 21600 against 17280, so 0,
  // the width; 1080 by 1920 gives 17280 on both sides, so 1, the height. Landscape also ends at 1.
  if (scaler)
    scaler->matchWidthOrHeight = platform.GetHeight() * 9 > platform.GetWidth() * 16 ? 0 : 1;
}

}  // namespace

void SlotGameScene_Base::OnCreated() {
  Base::OnCreated();
  Managers::Sound().StopBGM();
}
Routine SlotGameScene_Base::SetUp() {
  co_await Base::SetUp();
  Ready();
}

void SlotGameScene_Base::OnEnabled() {
  // The message type is deduced from the handler's parameter, so each registration below names
  // only the handler.
  auto on = [this]<class M>(void (SlotGameScene_Base::*handler)(Msg<M>)) {
    NetworkBroadcaster::On<M>().AddUntilDisabled(this, [this, handler](Msg<M> m) {
      // Cut off means that IsLoaded and IsClosed are both set. After an ordinary exit IsLoaded is
      // false, so messages still reach the handlers until the scene is disabled.
      if (!SlotGameProcess::Instance().IsCutOff()) (this->*handler)(std::move(m));
    });
  };
  on(&SlotGameScene_Base::Slot_Init_Ans);
  on(&SlotGameScene_Base::OnLeaveRoom);
  on(&SlotGameScene_Base::OnSavingRate);
  on(&SlotGameScene_Base::OnSavingBank);
  on(&SlotGameScene_Base::OverMoney_Ntf);
  on(&SlotGameScene_Base::OnRestriction);
  on(&SlotGameScene_Base::OnInsurance);
  // IsLoaded is left alone here: with it still set, IsCutOff becomes true and the handlers above
  // fall silent.
  Managers::NetworkReachability().OnNetworkReachability_ResetGameState.AddUntilDisabled(
      this, [] { SlotGameProcess::Instance().IsClosed = true; });
}

// --- loading ------------------------------------------------------------------------------------

void SlotGameScene_Base::LoadPrefabs() { InitPromotion(); }

// Shows the player's rank on the top bar, if this machine counts for the slot ranking.
void SlotGameScene_Base::InitPromotion() {
  int gameID = SlotGameProcess::Instance().GameID();
  // Without a panel to hold the widget, the rank is not even requested.
  if (!Managers::Data().Ranking().CheckRankingChannel(kSlotRanking, gameID) || !MenuScript ||
      !MenuScript->Panel_DownEvent)
    return;
  LobbyNetworkHandler::Request_RankingMyRank(kSlotRanking, gameID);
  Ref<Event_Slot_ingame> widget = Managers::AssetBundle().InstantiateFromBundle<Event_Slot_ingame>(
      "Event_Slot_ingame", MenuScript->Panel_DownEvent);
  if (!widget) return;
  widget->object->SetLocalPosition({});
  widget->object->SetLocalScale({1, 1, 1});
  widget->object->SetLocalAngles({});
  widget->SetIconPosition(MenuScript->isPortraitSlot);
}

// The bundle and the object inside it go by the same name. A file that can't be fetched, a bundle
// that won't open and an exception while its content is built all lead to the error box, after
// which the player leaves the machine.
Routine SlotGameScene_Base::ZLoadAssetBundle(SLOT_ASSET_TYPE type) {
  std::string name =
      SlotBundleManager::GetAssetBundleName(SlotGameProcess::Instance().GameID(), type);
  std::string url = SlotBundleManager::GetSlotAssetBundleLocalUrl(name);
  DebugLog::KELog("LoadAssetBundle : " + url);
  HttpAnswer file = co_await Http::Send({.url = url, .maxBytes = Http::kMaxBundleBytes});
  bool isLoaded = false;
  try {
    if (Ref<AssetBundle> bundle = file.Ok() ? AssetBundle::Open(file.body) : nullptr) {
      MakeFromBundle(type, bundle->Load<SceneObject>(name));
      // False frees the bundle but keeps the assets loaded from it, which the new object still
      // uses.
      bundle->Unload(false);
      isLoaded = true;
    }
  } catch (const std::exception&) {  // a mistake in the bundle's content
    LogCurrentException("the bundle " + name);
  }
  // L1 means that the file could not be fetched, L2 that it was fetched but could not be opened or
  // built.
  if (!isLoaded)
    SlotGameProcess::Instance().ErrorMoveSlotLobby(
        LocalizeWapper::Format("TEXT_SLOTGS_LOAD_ERROR", file.Ok() ? "L2" : "L1"));
}

void SlotGameScene_Base::MakeFromBundle(SLOT_ASSET_TYPE type, Ref<SceneObject> original) {
  bool isHelp = type == SLOT_ASSET_TYPE::ASSET_TYPE_HELP;
  // Makes nothing if the object is absent or the type is neither help nor loading screen.
  if (!original || (!isHelp && type != SLOT_ASSET_TYPE::ASSET_TYPE_LOAD)) return;
  Ref<SceneObject> made = Instantiate(original, object);
  made->SetLocalPosition({});
  made->SetLocalScale({1, 1, 1});
  // Both start hidden; the help appears only when ToggleHelp switches it on.
  made->SetActive(false);
  (isHelp ? HelpObject : LoadingObject) = made;
  if (!isHelp) return;
  // The same handler opens and closes, so a press on the open help's own button hides it.
  if (auto button = made->GetComponentInChildren<Button>(true))
    button->onClick.Add(this, &SlotGameScene_Base::OnClick_Help);
  FitHelp(*made);
}

void SlotGameScene_Base::OnGameLoadingComplete() {
  SlotGameProcess::Instance().ApplySoundOptions();
}

// --- help and top bar ---------------------------------------------------------------------------

bool SlotGameScene_Base::IsActiveHelp() const { return HelpObject && HelpObject->IsActive(); }
void SlotGameScene_Base::OnClick_Help() {
  if (HelpObject) StartRoutine(ToggleHelp());
}
Routine SlotGameScene_Base::ToggleHelp() {
  if (IsActiveHelp()) {
    HelpObject->SetActive(false);
    co_return;
  }
  // Give the help one frame off screen to build its layout.
  Vec3 place = HelpObject->LocalPosition();
  HelpObject->SetLocalPosition({99999, 99999, 0});
  HelpObject->SetActive(true);
  co_await NextFrame();
  // Done even if another click has hidden the help during that frame, so that it has its right
  // place the next time it opens.
  HelpObject->SetLocalPosition(place);
}

void SlotGameScene_Base::ShowMenuUI(float delay) { StartRoutine(ShowMenuLater(delay)); }
Routine SlotGameScene_Base::ShowMenuLater(float delay) {
  if (delay > 0) co_await Seconds(delay);
  // Tested after the wait, since the bar may have gone in the meantime.
  if (MenuScript) MenuScript->ShowMenu();
}

// Draws what the process holds, so new amounts must be stored there first, as OnInsurance does.
void SlotGameScene_Base::UpdateAllChipInfo() {
  const SlotGameProcess& process = SlotGameProcess::Instance();
  UpdateAllChipInfo(process.Chip(), process.Bit, process.ChipBank(), process.ChipBankFloat());
}
void SlotGameScene_Base::UpdateAllChipInfo(int64_t chip, int bit, int64_t bankChips,
                                           int bankFraction) {
  UpdateChipInfo(chip, bit);
  UpdateBankChip(bankChips, bankFraction);
}
void SlotGameScene_Base::UpdateChipInfo(int64_t chip, int bit) {
  if (MenuScript) MenuScript->UpdateChip(chip, bit);
}
void SlotGameScene_Base::UpdateBankChip(int64_t bankChips, int bankFraction) {
  if (MenuScript) MenuScript->UpdateChipBank(bankChips, bankFraction);
}

// The refill is shown only while the slot game is the last location; with another one on top the
// cast gives null and the answer is passed over.
void SlotGameScene_Base::SetCasinoFreeCharge_Ans_PlayingS2(const CasinoFreeCharge_Ans& answer) {
  if (MenuScript && std::dynamic_pointer_cast<Location_InGame_Slot>(Managers::Locator().Last()))
    MenuScript->ShowChipRefill(answer);
}

// --- what the lobby server says -----------------------------------------------------------------

RoutineHandle SlotGameScene_Base::WatchAnswer(std::function<void()> onSilence) {
  // The caller keeps the handle and has to stop it when the answer arrives, or onSilence will run
  // although all went well.
  return StartRoutine(WaitForSilence(std::move(onSilence)));
}

Routine SlotGameScene_Base::WaitForSilence(std::function<void()> onSilence) {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  double due = Clock::Game() + NetworkHelper::kTimeout;
  // The lobby connection itself decides when the deadline counts as missed; it is asked again
  // until it says so.
  co_await Until([&] { return lobby.IsOverdue(due); });
  // A lost connection is reported by the network layer.
  if (!SlotGameProcess::Instance().IsClosed && lobby.IsLSConnected()) onSilence();
}

void SlotGameScene_Base::BeginLeaving() {
  HoldMachine(true);
  // A watch left from an earlier attempt would otherwise run out during this one and report a
  // failure too soon.
  leaveWatch_.Stop();
  // Silence is passed on as a null answer, so it takes the same way back as a refusal.
  leaveWatch_ = WatchAnswer([this] { OnLeaveRoom(nullptr); });
}

void SlotGameScene_Base::OnLeaveRoom(Msg<Slot_Leave_Room_Ans> answer) {
  // Stopped before anything else, so that the watch can't report silence once an answer is here.
  leaveWatch_.Stop();
  if (SlotGameProcess::Instance().IsClosed) return;  // the answer to a second request
  // The player stays: the indicator goes, the machine is released and the error code is shown,
  // with -1 standing for silence.
  if (!answer || answer->errorCode != 0) {
    Managers::Indicator().ShowLoading(false);
    HoldMachine(false);
    if (MenuScript && !MenuScript->IsActive()) {  // nothing else leads out of a failed loading
      RemoveLoadingScreen();
      MenuScript->object->SetActive(true);
    }
    Forget(Dialogs::TellErrorCode(answer ? answer->errorCode : -1));
    return;
  }
  // If the slot lobby is among the locations, one step back is enough; otherwise the game lobby is
  // left as a whole.
  if (Managers::Locator().Contain<Location_Lobby_Slot>())
    Managers::Locator().Pop();
  else
    Forget(LobbyTasks::LeaveGameLobby(MyInfo::Instance().PID()));
  // Clearing IsLoaded first keeps an ordinary exit from ever looking like a cut-off, which needs
  // both flags. IsClosed then drops further requests while the scene fades.
  SlotGameProcess::Instance().IsLoaded = false;
  SlotGameProcess::Instance().IsClosed = true;
  Managers::Scene().LoadSlotScene(ScreenOrientation::LandscapeLeft, "Scene_Lobby");
}

// The bar gets a hundred times the rate, so 2 is passed as 200. A failed answer leaves the bar as
// it is.
void SlotGameScene_Base::OnSavingRate(Msg<Slot_GoldSystemEventRate_Ans> answer) {
  if (answer && answer->errorCode == 0 && MenuScript)
    MenuScript->ShowChipBankRate(answer->rate * 100);
}

// The notice can list several players. Only the first entry with this player's id is used, and
// without one nothing changes.
void SlotGameScene_Base::OnSavingBank(Msg<Slot_GoldSavingBank_Ntf> notice) {
  std::string pid = MyInfo::Instance().PID();
  for (const Kavrin::GoldSavingUserData& user : notice->goldSavingUserData) {
    if (user.playerId != pid) continue;
    SlotGameProcess& process = SlotGameProcess::Instance();
    process.SetChipBank(user.currentGold);
    process.SetChipBankFloat(user.currentGoldFloat);
    UpdateBankChip(user.currentGold, user.currentGoldFloat);
    // The amounts have been stored by now, so a missing bar costs only the effect.
    if (!MenuScript) return;
    // Reaching the limit already counts as full: with a limit of 500, 499 shows the saving effect
    // and 500 the limit effect.
    if (user.currentGold < user.limitGoldBank)
      MenuScript->ShowChipSavingEffect();
    else
      MenuScript->ShowLimitChipSavingEffect();
    return;
  }
}

// These are whole balances that replace the ones held, not amounts to be added.
void SlotGameScene_Base::OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) {
  if (!notice) return;
  MyInfo::Instance().SetMoney(notice->money);
  SlotGameProcess& process = SlotGameProcess::Instance();
  process.SetBalance(notice->gold, notice->goldFloat);
  process.SetChipBank(notice->goldBank);
  process.SetChipBankFloat(notice->goldBankFloat);
}

// The notice's balance of chips doesn't know the spin that is under way, so what was paid is added.
void SlotGameScene_Base::OnInsurance(Msg<MoneyInsurance_Ntf> notice) {
  using enum InsuranceType;
  auto type = static_cast<InsuranceType>(notice->type);
  // For these two types the notice carries the new total of money, which replaces the old one; no
  // chips change.
  if (type == InsuranceType_MoneyRegist || type == InsuranceType_MoneyPayment)
    MyInfo::Instance().SetMoney(notice->userMoney);
  SlotGameProcess& process = SlotGameProcess::Instance();
  const int64_t paid = notice->insurance.insuranceMoney;
  int64_t chips, serverChips;
  // Both sums are worked out before either is stored, so an overflow in one leaves both balances
  // alone. With 1000 chips here, 1200 at the server and 500 paid, the results are 1500 and 1700:
  // the gap of 200 stays.
  if (type != InsuranceType_GoldPayment || __builtin_add_overflow(process.Chip(), paid, &chips) ||
      __builtin_add_overflow(process.serverChip, paid, &serverChips))
    return;
  process.SetChip(chips);
  process.serverChip = serverChips;
  UpdateAllChipInfo();
  TellBalance();
}

// The content of the notice is not read. Any such notice asks to leave at once, without waiting
// for a running spin as Reservation_ExitRoom would.
void SlotGameScene_Base::OnRestriction(Msg<Restriction_Status_Ntf>) {
  SlotGameProcess::Instance().Request_SlotLeaveRoom();
}

}  // namespace client
