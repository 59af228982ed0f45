/*
 * Runs the lobby scene: it clears what the last game left, fetches data, builds the views and
 * bars, and shows the view for the player's place. OnCreated registers the listeners, then SetUp
 * loads the parts and opens the first view; after that, load-view commands reach OnLoadView and
 * make another view current. Changes of lobby go through ChangeView, where
 * IsChangeGameLobbyChannel keeps a second one out until the first has ended. A view or bar can be
 * absent, so its reference is checked before use.
 */
#include "lobby/scene/lobby_scene_root.h"

#include "app/data/game_code.h"
#include "app/data/player_prefs.h"
#include "app/data/room_request.h"
#include "app/device/platform_log.h"
#include "app/hub/msg_box.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/core/screen.h"
#include "engine/ui/event_system.h"
#include "features/events/ranking_datas.h"
#include "features/missions/mission_task.h"
#include "features/social/storage/inventory_tasks.h"
#include "lobby/bars/lobby_scene_bottom_channel.h"
#include "lobby/bars/lobby_scene_bottom_main.h"
#include "lobby/bars/lobby_scene_top_menu.h"
#include "lobby/bars/tooltip_controller.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "lobby/scene/popup_end.h"
#include "net/network_controller_lobby.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/downloads/slot_download_manager.h"
#include "slots/host/slot_game_process.h"
#include "startup/login_datas.h"
#include "startup/login_manager.h"

namespace client {

FIELDS(LobbySceneRoot, EventSystem, TopTransform, CenterTransform, BottomTransform)
METHODS(LobbySceneRoot, BackButtonUp, OnClick_Back)

using Kavrin::Baccarat::BaccaratCustomMode;

namespace {

void ClearSlotDownloads() { Managers::SlotBundle().Downloader().ClearAllSlotDownLoadList(false); }

}  // namespace

void LobbySceneRoot::OnCreated() {
  Base::OnCreated();
  CommandManager& commands = Managers::Command();
  commands.AddCommandListener(this, &LobbySceneRoot::OnLoadView);
  Managers::LobbyNetwork().dontDispatchMsg = false;

  App::Current().targetFrameRate = 60;
  constexpr float kHalfCentimetre = 0.5f / 2.54f;  // in inches
  // Turns the distance into pixels, so that a drag starts after the same finger travel whatever
  // the pixel density. At 320 dpi it comes to 62.99, which the cast cuts to 62.
  if (EventSystem)
    EventSystem->pixelDragThreshold = static_cast<int>(Screen::Current().dpi * kHalfCentimetre);
  AudioListener::Current().volume = 1;
  LoginManager = GetComponent<LoginManagerForLobbyScene>();
  PlatformLog::SendLog("MainLobby");

  // What was left behind on the way here.
  // A game that ends in a new login or a refused entry has not removed its place. While the scene
  // is being left, the place is that of the next game.
  if (LocatorHelper::IsInGame() && !Managers::Scene().IsLeavingScene()) Managers::Locator().Pop();
  DataManager& data = Managers::Data();
  data.Ranking().RankingBannerClear();
  SlotGameProcess::Terminate();
  ClearSlotDownloads();
  Managers::MsgBox().SetNotReady();
  data.GameRoom().RequestGameRoomInfo->Clear();
  data.GameRoom().SelectGameInfo = nullptr;
  // A lost connection has ended the game in which he accepted it: he is asked once more.
  if (auto accepted = std::exchange(data.GameRoom().AcceptinvitationInfo, nullptr))
    data.GameRoom().WaitingInvitation = std::move(accepted);
  data.Login().BanList.clear();
  data.Login().ReconnectInfo = {};  // a way back into a game that has ended here

  commands.AddCommandListener(this, &LobbySceneRoot::CloseDialogPopupTasks);
  commands.AddCommandListener(this, &LobbySceneRoot::ClosePopupTasks);
}

// --- the arrival --------------------------------------------------------------------------------

Routine LobbySceneRoot::SetUp() {
  co_await Base::SetUp();
  // Awaited one after another in this order. The lambda gives the shop call the plain signature
  // that the table needs.
  constexpr Routine (*kLoads[])() = {
      +[]() -> Routine { co_await LobbyTasks::GetShopInfoAsync(); }, &InventoryTasks::GiftCountTask,
      &LobbyTasks::GetMoveGameMoneyStateTask, &MissionTask::RemainMissionRewardTask,
      &LobbyTasks::GetBannerListAsync};
  // The lobby opens without data that it can't get, and stops asking after the first time-out.
  bool isSilent = false;
  for (auto load : kLoads) {
    if (isSilent) break;
    try {
      co_await load();
    } catch (const std::exception& error) {
      // Only a time-out ends the loop early. If the second load times out, the last three are
      // skipped; after another error just that one load is lost and the next is tried.
      isSilent = dynamic_cast<const TimeoutError*>(&error);
      _lacksData = true;
      DebugLog::KELog(error.what());
    }
  }
  co_await LoadUI();
  try {
    InitUIView();
  } catch (const std::exception& error) {
    DebugLog::KELog(error.what());
  }
  // Also after a failure: until then the loading screen stays, and no messages are dispatched.
  Ready();
  // Not awaited, so SetUp ends while this runs on by itself.
  Forget(DeferredMsgTasks());
}

// Builds one part from its prefab and stores it in the given member. A part that is already set is
// kept, so a second call does not build it twice. Without a prefab the member stays null, and the
// rest of the lobby has to work without it.
template <class T>
Routine LobbySceneRoot::LoadPart(Ref<T>& part, std::string_view name, Ref<SceneObject> parent) {
  if (part) co_return;
  Ref<SceneObject> original =
      co_await Managers::AssetBundle().GetPrefabFromBundleAsync(std::string(name));
  if (!original) co_return;
  Ref<SceneObject> made = Instantiate(original, parent);
  made->name = name;
  part = made->GetComponent<T>();
  // Decided at compile time for each part type: one whose Init takes the root gets the call,
  // another compiles without it.
  if constexpr (requires { part->Init(this); })
    if (part) part->Init(this);
}

// Loads the parts one at a time. InitUIView comes after this because it needs them: without the
// view there is nothing to show, and without the main bar the choice of a tab has no effect.
Routine LobbySceneRoot::LoadUI() {
  co_await LoadPart(SlotView, LobbyHelper::SlotView, CenterTransform);
  co_await LoadPart(FyxCoinGameView, LobbyHelper::FyxCoinGameView, CenterTransform);
  co_await LoadPart(PokerChipGameView, LobbyHelper::PokerChipGameView, CenterTransform);
  co_await LoadPart(FyxCoinChannelView, LobbyHelper::FyxCoinChannelView, CenterTransform);
  co_await LoadPart(PokerChipChannelView, LobbyHelper::PokerChipChannelView, CenterTransform);
  co_await LoadPart(MainBottomScript, LobbyHelper::LobbySceneBottomMain, BottomTransform);
  co_await LoadPart(ChannelBottomScript, LobbyHelper::LobbySceneBottomChannel, BottomTransform);
  co_await LoadPart(TopMenuScript, LobbyHelper::LobbySceneTop, TopTransform);
}

// Opens the first view. In a channel lobby it calls OnLoadView itself; elsewhere it only sets a
// tab on the bottom bar.
void LobbySceneRoot::InitUIView() {
  if (LocatorHelper::IsChannelLobby()) {
    auto channel = Managers::Locator().FindLast<Location_Lobby_Channel_Table>();
    // The cast gives null for a place of another game, which then passes None as its custom mode.
    const auto* baccarat = dynamic_cast<const Location_Lobby_Channel_Baccarat*>(channel.Get());
    int customMode = static_cast<int>(baccarat ? baccarat->CustomMode : BaccaratCustomMode::None);
    OnLoadView({LocationFactory::CreateLocationLobbyChannel(channel->GameCode(), customMode),
                LocatorHelper::GetChannelMode()});
    LobbyPlayBGM(channel->GameCode());
    return;
  }
  int lastPlayed = Utils::PlayerPrefs::LoadLastPlayGame();
  // A stored 0 selects Slot. A stored code that belongs to no main lobby gives None, and then no
  // tab is set.
  BottomGameTab tab = lastPlayed == 0 ? BottomGameTab::Slot : LobbyHelper::GetBottomTab(lastPlayed);
  if (tab != BottomGameTab::None) SetMainBottomTabIndex(tab);
}

// --- views --------------------------------------------------------------------------------------

void LobbySceneRoot::OnLoadView(const LobbySceneCommand_LoadViewInfo& command) {
  // During a reconnect only the place is recorded; the current view and the bars stay as they are.
  if (Managers::Data().Login().ReconnectInfo.isReconnect)
    Managers::Locator().Push(command.LoadView);  // on the way back into a game
  else
    OnLoadScrollView(command);
}

// Tells the main lobbies by the class of the place. Everything else, a null place included, gets
// the channel view of the command's currency side. The result is null if that view could not be
// loaded.
Ref<LobbyScrollViewBase> LobbySceneRoot::ViewOf(
    const LobbySceneCommand_LoadViewInfo& command) const {
  const ILocation* place = command.LoadView.get();
  if (dynamic_cast<const Location_Lobby_Slot*>(place)) return SlotView;
  if (dynamic_cast<const Location_Lobby_FyxCoin*>(place)) return FyxCoinGameView;
  if (dynamic_cast<const Location_Lobby_PokerChip*>(place)) return PokerChipGameView;
  return command.ChannelMode == CARD_GAME_CHANNEL_MODE::FYXCOIN ? FyxCoinChannelView
                                                                : PokerChipChannelView;
}

void LobbySceneRoot::OnLoadScrollView(const LobbySceneCommand_LoadViewInfo& command) {
  // Must come before the assignment below, as it works on whatever view the member holds;
  // afterwards it would send the new view away.
  ActiveViewWillDisappear();
  _currentScrollViewBase = ViewOf(command);
  if (_currentScrollViewBase) {
    _currentScrollViewBase->EnableView(command);
    // Puts the view in front of its siblings, so that it covers the one still fading out.
    _currentScrollViewBase->SetAsLastSibling();
    _currentScrollViewBase->OnUpdateScrollView(command.LoadView, true);
  }
  if (TopMenuScript) TopMenuScript->ViewChange();
  bool isChannel = LocatorHelper::IsChannelLobby();
  // At a place that is neither kind of lobby, both bars keep their position.
  if (!isChannel && !LocatorHelper::IsMainLobby()) return;
  // The two bars move in opposite directions, so that one takes the room of the other.
  if (MainBottomScript)
    MainBottomScript->SetScrollInOut(isChannel ? MoveAction::Out : MoveAction::In);
  if (ChannelBottomScript)
    ChannelBottomScript->SetScrollInOut(isChannel ? MoveAction::In : MoveAction::Out);
}

void LobbySceneRoot::SetMainBottomTabIndex(BottomGameTab tab) {
  if (MainBottomScript) MainBottomScript->SetTabIndex(tab);
}
void LobbySceneRoot::SetMainBottomTabState(BottomGameTab tab) {
  if (MainBottomScript) MainBottomScript->SetTabState(tab);
}
bool LobbySceneRoot::IsChangingTab() const {
  return MainBottomScript && MainBottomScript->IsChangingTab();
}

// The routine belongs to the view that goes, and nobody waits for it: the next view is enabled
// while this one still fades.
void LobbySceneRoot::ActiveViewWillDisappear() {
  if (_currentScrollViewBase)
    _currentScrollViewBase->StartRoutine(
        _currentScrollViewBase->ViewWillDisappear(LobbyHelper::Scroll_Fade_Duration));
}
void LobbySceneRoot::LocationViewFadeInOut(MoveAction action) {
  if (_currentScrollViewBase)
    _currentScrollViewBase->SetFadeInOut(action, LobbyHelper::Scroll_Fade_Duration);
}

// --- from place to place ------------------------------------------------------------------------

Task<bool> LobbySceneRoot::ChangeView(Place place, Routine flow) {
  // False tells the caller that another change is still under way and that this flow was not
  // awaited.
  if (IsChangeGameLobbyChannel) co_return false;
  // Set before the first wait, so that no second change can slip in while this one is suspended.
  IsChangeGameLobbyChannel = true;
  try {
    ClearSlotDownloads();
    co_await std::move(flow);
  } catch (...) {
    // Make the lobby usable again after any failure.
    IsChangeGameLobbyChannel = false;
    // Brings the current view back in case it was faded out. The exception then goes on to the
    // caller, who has to report it.
    LocationViewFadeInOut(MoveAction::In);
    throw;
  }
  IsChangeGameLobbyChannel = false;
  // A game that was entered meanwhile must not get the lobby's music.
  if (!IsDestroyed() && !Managers::Scene().IsLeavingScene())
    LobbyPlayBGM(LocatorHelper::GetLocationGameCode(place.get()));
  // Means that the flow ended without an exception. It is also true if the view did not appear in
  // time, because ViewIsShown gives up silently.
  co_return true;
}

Task<bool> LobbySceneRoot::EnterMainLobbyChangeView(Place place) {
  return ChangeView(place, GoToMainLobby(place));
}
Task<bool> LobbySceneRoot::EnterChannelChangeView(Place place) {
  return ChangeView(place, GoToChannels(place));
}

Routine LobbySceneRoot::GoToMainLobby(Place place) {
  std::string pid = MyInfo::Instance().PID();
  // The old game lobby is left before the main one is entered, each step waiting for the one
  // before.
  co_await LobbyTasks::LeaveGameLobbyTask(pid);
  co_await LobbyTasks::EnterMainLobbyChangeView(
      pid, Managers::Data().GameList().GetGameDisplayInfo(
               LocatorHelper::GetLocationGameCode(place.get())));
  // Has to follow the entry, because the background type is read from the player's location at
  // this moment.
  Managers::Command().InvokeCommand(
      LobbyCommandChangeBackground(LobbyHelper::GetLobbyBackgroundType()));
  co_await ViewIsShown(place);
}

Routine LobbySceneRoot::GoToChannels(Place place) {
  // Only a Baccarat place has a custom mode of its own. For the other games the cast is null and
  // Classic is passed.
  const auto* baccarat = dynamic_cast<const Location_Lobby_Channel_Baccarat*>(place.get());
  co_await LobbyTasks::EnterChannelChangeView(
      MyInfo::Instance().PID(),
      Managers::Data().GameList().GetGameDisplayInfo(
          LocatorHelper::GetLocationGameCode(place.get())),
      baccarat ? baccarat->CustomMode : BaccaratCustomMode::Classic);
  // With no place given, whichever view is current will do once it is active and has stopped
  // moving.
  co_await ViewIsShown(nullptr);
}

// A view that content lacks must not keep the lobby locked.
Routine LobbySceneRoot::ViewIsShown(Place place) {
  constexpr double kLongest = 5;
  double end = Clock::Game() + kLongest;
  // Ends when the wanted view is active and at rest, or after five seconds of game time, or when
  // the scene is gone. None of these is reported to the caller.
  co_await Until([&] {
    // Refers to the member itself, so that each check sees the view current by then, even if it
    // was replaced during the wait.
    const Ref<LobbyScrollViewBase>& view = _currentScrollViewBase;
    return IsDestroyed() || Clock::Game() >= end ||
           (view && (!place || view->IsSameLocation(place.get())) && view->IsActiveView() &&
            view->IsMoveEnd());
  });
}

// Does nothing unless the last place is a channel table. The empty check comes first so that Last
// is not asked of an empty locator. The task is not awaited; its failures go to the exception
// handler.
void LobbySceneRoot::RequestLeaveGameLobbyChannel() {
  const Locator& locator = Managers::Locator();
  if (!locator.IsEmpty() && dynamic_cast<const Location_Lobby_Channel_Table*>(locator.Last().get()))
    Forget(LobbyExceptionHandler::TryCatchLeaveGameLobbyException(
        LobbyTasks::LeaveGameLobbyTask(MyInfo::Instance().PID())));
}

// Adds the return of the tab to the common recovery, since in a main lobby the bar may already
// mark the tab that could not be entered.
void LobbySceneRoot::ChangeMainLobbyChannelException() {
  ChangeGameChannelLobbyException();
  if (LocatorHelper::IsMainLobby())
    Managers::Command().InvokeCommand(LobbyCommand_ReturnBottomMenuBackground());
}
// Takes the same two steps as the catch block in ChangeView, for failures that do not pass through
// there. Without the first, later changes would be turned away.
void LobbySceneRoot::ChangeGameChannelLobbyException() {
  IsChangeGameLobbyChannel = false;
  LocationViewFadeInOut(MoveAction::In);
}

// --- music --------------------------------------------------------------------------------------

std::string_view LobbySceneRoot::GetLobbyBgmName(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_HOLDEM: return "holdem_bgm";
    case GAME_CODE_BACCARAT: return "bgm_baccarat_lobby";
    case GAME_CODE_BLACKJACK: return "bgm_BJ_lobby(1)";
    case GAME_CODE_TAISAI: return "TS_Lobby_BGM_Loop";
    case GAME_CODE_SLOT: return "Slot_Lobby_BGM_Loop";
    default: return "Sounds/Bgm/lobby_bgm";
  }
}

void LobbySceneRoot::LobbyPlayBGM(int gameCode) {
  SoundMan& sound = Managers::Sound();
  std::string_view name = GetLobbyBgmName(gameCode);
  // The player is asked for the bare track name, so "Sounds/Bgm/lobby_bgm" is cut to "lobby_bgm".
  // A name without a slash stays whole, because npos + 1 wraps round to 0. Music that is already
  // the right one is not stopped.
  if (!sound.IsBgmPlaying(name.substr(name.rfind('/') + 1))) sound.StopBGM();
  sound.PlayBGM(name, 0.5f, true);
}

// --- the way back -------------------------------------------------------------------------------

bool LobbySceneRoot::BackButtonUp() {
  // One press does one thing, and the order decides which: hide an open tooltip, leave the
  // channels, let a popup take it, and only then offer to end.
  for (const Ref<TooltipController>& tip : World::Current().FindComponents<TooltipController>())
    if (tip->tooltip && tip->tooltip->IsActive()) {
      tip->Hide();
      return true;
    }
  if (LocatorHelper::IsChannelLobby()) {
    OnClick_Back();
    return true;
  }
  // In a slot game the press counts as handled without the popups being asked, as the first test
  // cuts the second short.
  if (LocatorHelper::IsInGameSlot() || Managers::Popup().ProcessBackButton()) return true;
  CreateEndPopup();
  return false;
}

// Goes back by selecting the main tab of the same currency side; the place itself is not changed
// here.
void LobbySceneRoot::OnClick_Back() {
  SetMainBottomTabIndex(LocatorHelper::GetChannelMode() == CARD_GAME_CHANNEL_MODE::FYXCOIN
                            ? BottomGameTab::FyxCoin
                            : BottomGameTab::PokerChip);
}

// Waits for a first view to exist, and opens nothing while such a popup is found, so repeated
// presses do not stack them.
void LobbySceneRoot::CreateEndPopup() {
  if (_currentScrollViewBase && Managers::Popup().FindPopup<PopupEnd>().empty()) PopupEnd::Open();
}

}  // namespace client
