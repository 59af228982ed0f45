/*
 * Queues quick links and carries them out, starting each when it reaches the front and removing it
 * when its routine ends. Setting a link drops duplicates and starts the queue's routine if there
 * is none; that routine looks at the front link each frame. Following a link closes the open
 * popups, then opens a popup or runs a move inside the exception handler for its kind. The in-game
 * moves build on the lobby move: they bring the player to the game's lobby, check the arrival, and
 * then ask for a table or a slot machine.
 */
#include "lobby/navigation/quick_menu_link_mgr.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "engine/platform/device.h"
#include "features/events/ranking/popup_ranking.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/missions/popup_mission.h"
#include "features/profile/popup_profile.h"
#include "features/shop/money/free_charge.h"
#include "features/shop/popup_shop.h"
#include "features/social/storage/popup_inventory.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/navigation/popup_quick_menu_slot_download.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

using Kavrin::GAMEROOM_TYPE;
using Kavrin::ROOM_REQUEST_TYPE;

FIELDS(QuickMenuLinkMgr)

// --- equality -----------------------------------------------------------------------------------

bool QuickMenuLinkMgr::OpenPopup::IsEquals(const OpenPopup& other) const {
  // Content counts too, so two "WebView" links with different addresses are different links and
  // both wait their turn.
  return std::tie(PopupName, Param_1, Param_2, Content) ==
         std::tie(other.PopupName, other.Param_1, other.Param_2, other.Content);
}
bool QuickMenuLinkMgr::MoveLobby::IsEquals(const MoveLobby& other) const {
  return std::tie(GameCode, BaccaratCustom, ChannelMode) ==
         std::tie(other.GameCode, other.BaccaratCustom, other.ChannelMode);
}
bool QuickMenuLinkMgr::MoveInGame::IsEquals(const MoveInGame& other) const {
  return std::tie(GameCode, BaccaratCustom, ChannelMode, SlotID) ==
         std::tie(other.GameCode, other.BaccaratCustom, other.ChannelMode, other.SlotID);
}
bool QuickMenuLinkMgr::MoveFriendInGame::IsEquals(const MoveFriendInGame& other) const {
  // Ties the card's fields so that two invitations to the same game still differ when, say, the
  // channel, password or sender does.
  auto card = [](const Kavrin::InvitationCard& c) {
    return std::tie(c.channelCode, c.roomPWD, c.gameCode, c.roomType, c.where, c.fromNickname,
                    c.fromPID, c.toPID);
  };
  return std::tie(GameCode, BaccaratCustom, ChannelMode) ==
             std::tie(other.GameCode, other.BaccaratCustom, other.ChannelMode) &&
         card(InvitationCardGame) == card(other.InvitationCardGame);
}

// --- the queue ----------------------------------------------------------------------------------

template <class T>
bool QuickMenuLinkMgr::IsQueued(const T& link) const {
  // The link under way stays in the list until its routine ends, so asking again for what is being
  // opened right now is also a duplicate. Links of another type never match, because get_if gives
  // null for them.
  return std::ranges::any_of(_quickLinkDataList, [&](const Link& queued) {
    const T* same = std::get_if<T>(&queued->data);
    return same && same->IsEquals(link);
  });
}

void QuickMenuLinkMgr::SetQuickLinkData(OpenPopup link) {
  if (IsQueued(link))
    DebugLog::KELog("SetQuickLinkData openPopup : " + link.PopupName);
  else
    AddQuickLink({std::move(link)});
}
void QuickMenuLinkMgr::SetQuickLinkData(MoveLobby link) {
  if (IsQueued(link))
    DebugLog::KELog(Format("SetQuickLinkData moveLobby : {0}", link.GameCode));
  else
    AddQuickLink({link});
}
void QuickMenuLinkMgr::SetQuickLinkData(MoveInGame link) {
  if (IsQueued(link))
    DebugLog::KELog(Format("SetQuickLinkData moveInGame : {0}", link.GameCode));
  else
    AddQuickLink({link});
}
void QuickMenuLinkMgr::SetQuickLinkData(MoveFriendInGame link) {
  if (IsQueued(link))
    DebugLog::KELog(Format("SetQuickLinkData moveFriendInGame : {0}", link.GameCode));
  else
    AddQuickLink({std::move(link)});
}

void QuickMenuLinkMgr::AddQuickLink(QuickLinkData link) {
  _quickLinkDataList.push_back(std::make_shared<QuickLinkData>(std::move(link)));
  // One routine serves the whole queue. A link added while it runs needs no start of its own,
  // since the loop reads the list again after each frame.
  if (!_linkRoutine) _linkRoutine = StartRoutine(CorQuickLinkProcess());
}
// Compares pointers, not contents, and does nothing when the link has already been taken out.
void QuickMenuLinkMgr::CloseQuickLink(const Link& link) { std::erase(_quickLinkDataList, link); }
void QuickMenuLinkMgr::CloseQuickLinkPopup(std::string_view popupName) {
  auto found = std::ranges::find_if(_quickLinkDataList, [&](const Link& link) {
    auto* popup = std::get_if<OpenPopup>(&link->data);
    return popup && popup->PopupName == popupName;
  });
  // A link that has started holds its own shared pointer, so its data stays valid after this; the
  // link gives up its place in the queue, but its routine isn't stopped here.
  if (found != _quickLinkDataList.end()) _quickLinkDataList.erase(found);
}
void QuickMenuLinkMgr::Clear() {
  // Ends the queue's loop and the links' routines before the list is emptied. Links that haven't
  // started have no guard to remove them, hence the clear that follows.
  StopAllRoutines();
  _quickLinkDataList.clear();
}

Routine QuickMenuLinkMgr::CorQuickLinkProcess() {
  while (!_quickLinkDataList.empty()) {
    Link head = _quickLinkDataList.front();
    // The exchange returns the old flag, so a link is started on the first pass that finds it in
    // front and merely waited for on later ones.
    if (!std::exchange(head->bCall, true)) StartRoutine(QuickMenuLink(head));
    // The front link leaves the list when its own routine ends, so the loop must give up the frame
    // here; without this it would spin on the same link forever.
    co_await EndOfFrame();
  }
}

// Starts the next link however this one ends.
Routine QuickMenuLinkMgr::QuickMenuLink(Link link) {
  // Removes the link on a normal end and also when an exception leaves Follow. Otherwise the front
  // would keep a link that has already been called, and nothing behind it would start. The
  // references hold because a coroutine's parameters outlive its locals.
  struct Guard {
    QuickMenuLinkMgr& queue;
    const Link& link;
    ~Guard() { queue.CloseQuickLink(link); }
  } guard{*this, link};
  co_await Follow(link);
}

// --- one link -----------------------------------------------------------------------------------

namespace {

// Opens web addresses only, because the address comes from a server.
void OpenWebPage(const std::string& address) {
  DebugLog::KELog("QuickLinkPopup : " + address);
  // The test is case-sensitive and needs the full scheme; any other address is logged and goes no
  // further.
  if (address.starts_with("https://") || address.starts_with("http://"))
    Device::Current().OpenAddress(address);
}

// Param_1 and Param_2 mean something different for each name: a shop group, a mission category, or
// the two ranking arguments. "POPUP" is the generic case, which creates the popup named in
// Content. A name that isn't listed opens nothing, and the link then ends by itself.
void QuickLinkPopup(const QuickMenuLinkMgr::OpenPopup& link) {
  const std::string& name = link.PopupName;
  if (name == "PopupShop")
    PopupShop::Open(static_cast<Kavrin::ShopGroupCode>(link.Param_1));
  else if (name == "PopupMission")
    PopupMission::Open(static_cast<PopupMission::CategoryType>(link.Param_1));
  else if (name == "PopupInventory")
    PopupInventory::Open();
  else if (name == "PopupProfile")
    PopupProfile::Open(PopupProfile::CategoryType::Basic);
  else if (name == "PopupRanking")
    PopupRanking::Open(link.Param_1, link.Param_2);
  else if (name == "PopupLuckyBonus")
    PopupLuckyBonus::Open();
  else if (name == "Notice")
    Forget(Managers::VyrexWebView().ShowNotice(vyrex::WebViewSettings::GetDefaultSettings()));
  else if (name == "VideoCharge")
    Forget(ChageUtil::VideoCharge());
  else if (name == "WebView")
    OpenWebPage(link.Content);
  else if (name == "POPUP")
    Managers::Popup().CreatePopup<PopupBase>(link.Content, POPUP_DEPTH::STAGE_00);
}

}  // namespace

Routine QuickMenuLinkMgr::Follow(Link link) {
  using namespace QuickMenuLinkTasks;
  Managers::Popup().CloseAllPopup();
  if (auto* popup = std::get_if<OpenPopup>(&link->data)) {
    QuickLinkPopup(*popup);
    co_await NextFrame();
    // Holds the queue until the player has closed the popup, so that the next link doesn't close
    // it by calling CloseAllPopup. The search is for PopupName, not Content; if nothing by that
    // name is found, the wait is over at once. The captured pointer stays valid because this
    // routine owns a share of the link.
    co_await While(
        [popup] { return static_cast<bool>(Managers::Popup().FindPopup(popup->PopupName)); });
  } else if (auto* lobby = std::get_if<MoveLobby>(&link->data)) {
    co_await LobbyExceptionHandler::TryCatchEnterLobbyException(MoveLobbyTask(*lobby));
  } else if (auto* game = std::get_if<MoveInGame>(&link->data)) {
    co_await LobbyExceptionHandler::TryCatchEnterGameRoomException(MoveInGameTask(*game));
  } else if (auto* friends = std::get_if<MoveFriendInGame>(&link->data)) {
    co_await LobbyExceptionHandler::TryCatchEnterFriendGameRoomException(
        MoveFriendInGameTask(*friends));
  }
}

// --- moves --------------------------------------------------------------------------------------

namespace QuickMenuLinkTasks {

namespace {

// The game code alone isn't enough: the same game on the other side, or Baccarat in another mode,
// is another place. The empty test comes first because Last is dereferenced after it.
bool IsThere(const QuickMenuLinkMgr::MoveLobby& link) {
  const Locator& locator = Managers::Locator();
  return !locator.IsEmpty() &&
         LocatorHelper::GetLocationGameCode(locator.Last().get()) == link.GameCode &&
         LocatorHelper::GetChannelMode() == link.ChannelMode &&
         LocatorHelper::GetBaccaratCustomMode() == link.BaccaratCustom;
}

void SelectTab(BottomGameTab tab) {
  if (Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene())
    lobby->SetMainBottomTabState(tab);
}

// The lobby's background, music and view follow the new place; ends when the view has arrived.
Routine ShowPlace() {
  Managers::Command().InvokeCommand(
      LobbyCommandChangeBackground(LobbyHelper::GetLobbyBackgroundType()));
  Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene();
  // Without a lobby scene there is no music or view to wait for, though the background command has
  // already been sent.
  if (!lobby) co_return;
  lobby->LobbyPlayBGM(LocatorHelper::GetLocationGameCode());
  co_await lobby->ViewIsShown(nullptr);
}

// Moves to the game's lobby. Returns false after a refusal, which has been shown.
Task<bool> MoveToGame(int gameCode, QuickMenuLinkMgr::ChannelSide side,
                      QuickMenuLinkMgr::CustomMode mode) {
  co_await MoveLobbyTask({.GameCode = gameCode, .ChannelMode = side, .BaccaratCustom = mode});
  // The lobby move can end without an exception and still not arrive, so the location is what
  // decides. The in-game moves stop on false, before they ask for a table in the wrong lobby.
  co_return LocatorHelper::GetLocationGameCode() == gameCode;
}

Routine ChangePlace(QuickMenuLinkMgr::MoveLobby link) {
  std::string pid = MyInfo::Instance().PID();
  const GameListDatas& games = Managers::Data().GameList();
  co_await LobbyTasks::LeaveGameLobbyTask(pid);

  // A code that has a bottom tab is a main lobby and needs a single step. Any other code is a
  // game, reached through the main lobby of its side.
  if (BottomGameTab tab = LobbyHelper::GetBottomTab(link.GameCode); tab != BottomGameTab::None) {
    co_await LobbyTasks::EnterMainLobbyChangeView(pid, games.GetGameDisplayInfo(link.GameCode));
    SelectTab(tab);
  } else {
    // Every mode but FYXCOIN counts as the poker chip side, so a link that leaves ChannelMode at
    // NONE goes to LOBBY_POKERCHIP.
    bool isFyxCoin = link.ChannelMode == CARD_GAME_CHANNEL_MODE::FYXCOIN;
    int side = isFyxCoin ? LOBBY_FYXCOIN : LOBBY_POKERCHIP;
    // Read before the side changes and kept as it was: further down it tells whether this move
    // took the player across.
    bool isOnSide = isFyxCoin ? LocatorHelper::IsFyxCoinLobby() : LocatorHelper::IsPokerChipLobby();
    if (!isOnSide) co_await LobbyTasks::EnterMainLobby(side, pid, games.GetGameDisplayInfo(side));
    // A player who has changed sides but gets no further is in that side's main lobby, so show it.
    auto showSide = [&] {
      LobbyTasks::ChangeView(games.GetGameDisplayInfo(side));
      SelectTab(LobbyHelper::GetBottomTab(side));
    };
    if (!games.HaveGame(link.GameCode, link.ChannelMode, link.BaccaratCustom)) {
      // The exception skips the ShowPlace at the end of MoveLobbyTask, so a player who has just
      // changed sides must be shown the new lobby before it is thrown.
      if (!isOnSide) {
        showSide();
        co_await ShowPlace();
      }
      throw QuickMenuCanceledException(link.GameCode, 0);
    }
    auto info = games.GetGameDisplayInfo(link.GameCode);
    // The way in depends on where the player is now, after the steps above: a channel lobby is
    // refreshed in place, a game is left for its channel lobby, and a main lobby enters the
    // channel.
    if (LocatorHelper::IsChannelLobby())
      co_await LobbyTasks::EnterChangeRefreshChannelView(pid, info, link.BaccaratCustom);
    else if (LocatorHelper::IsInGame())
      co_await LobbyTasks::EnterGameChannelLobby(link.GameCode, pid, info, link.BaccaratCustom);
    else
      co_await LobbyExceptionHandler::TryCatchEnterGameChannelLobbyException(
          LobbyTasks::EnterChannelChangeView(pid, info, link.BaccaratCustom));
    // Entering the channel may have failed without an exception. A player still in a main lobby
    // after changing sides gets that side's view and tab.
    if (!isOnSide && LocatorHelper::IsMainLobby()) showSide();
  }
}

}  // namespace

Routine MoveLobbyTask(QuickMenuLinkMgr::MoveLobby link) {
  if (IsThere(link)) co_return;
  // The old view stays on screen until the server has answered. A table that was entered from it
  // meanwhile would not fit the new place.
  std::optional<BusyScope> busy;
  // Skipped when an indicator is already up, or when the player isn't in a lobby. An exception
  // from ChangePlace also ends the scope, as the optional is destroyed on the way out.
  if (LocatorHelper::IsLobby() && !Managers::Indicator().IsShow()) busy.emplace();
  co_await ChangePlace(link);
  // The busy state ends before ShowPlace, which waits for the view to arrive.
  busy.reset();
  if (LocatorHelper::IsLobby()) co_await ShowPlace();
}

Routine MoveInGameTask(QuickMenuLinkMgr::MoveInGame link) {
  const Locator& locator = Managers::Locator();
  // Taken before the move, which changes the last location; the slot game is told where the player
  // came from, not the lobby passed through.
  std::string source = locator.IsEmpty() ? std::string() : locator.Last()->ToString();
  if (!co_await MoveToGame(link.GameCode, link.ChannelMode, link.BaccaratCustom)) co_return;
  DataManager& data = Managers::Data();
  MyInfo& me = MyInfo::Instance();

  if (IsCardGame(link.GameCode)) {
    ShowBusy();
    CARD_GAME_CHANNEL_MODE side = LocatorHelper::GetChannelMode();
    // The channel is picked by the balance that the side plays with: Money for FYXCOIN, Coin
    // otherwise. The room type follows the same split, COMMON for FYXCOIN and GOLD for the rest.
    const int channel = data.CardGameChannel().GetQuickStartChannelCode(
        link.GameCode, side, side == CARD_GAME_CHANNEL_MODE::FYXCOIN ? me.Money() : me.Coin());
    co_await EnterGame(CardRequest(link.GameCode, channel,
                                   link.ChannelMode == CARD_GAME_CHANNEL_MODE::FYXCOIN
                                       ? GAMEROOM_TYPE::GAMEROOM_TYPE_COMMON
                                       : GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD,
                                   ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART));
  } else if (link.GameCode == GAME_CODE_SLOT) {
    constexpr int kNoSuchSlot = 9999;
    Held<SlotGameData> slot = data.SlotGame().GetSlotGameData(link.SlotID);
    if (!slot) throw QuickMenuCanceledException(GAME_CODE_SLOT, kNoSuchSlot);
    // False means that the machine may not start, for instance because the player gave up the
    // download. The move ends quietly and leaves the player in the slot lobby.
    if (!co_await Popup_QuickMenuSlotDownLoad::Open(static_cast<int>(slot->GID))) co_return;
    // Written to the slot's data before entering, since EnterSlotGame is given that same object.
    slot->SlotDisplayArea = link.SlotArea;
    LobbyTasks::EnterSlotGame(slot, source);
  } else {
    ShowBusy();
    co_await EnterGame(CasinoQuickStart(link.GameCode));
  }
}

Routine MoveFriendInGameTask(QuickMenuLinkMgr::MoveFriendInGame link) {
  if (!co_await MoveToGame(link.GameCode, link.ChannelMode, link.BaccaratCustom)) co_return;
  // Only card games have invitations, as the log line says. The player has already been moved, so
  // he stays in the lobby of the game.
  if (!IsCardGame(link.GameCode)) {
    DebugLog::KELog("카지노는 친구초대가 없다");
    co_return;
  }
  ShowBusy();
  const Kavrin::InvitationCard& card = link.InvitationCardGame;
  // The table comes from the card, not from the link's own fields, which served to reach the
  // lobby. ENTERROOM asks for that very room, where a quick start would take any.
  auto request =
      CardRequest(card.gameCode, card.channelCode, static_cast<GAMEROOM_TYPE>(card.roomType),
                  ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM);
  request.roomPWD = card.roomPWD;
  co_await EnterGame(request);
}

}  // namespace QuickMenuLinkTasks
}  // namespace client
