/*
 * Opens the popup with the room lists, shows the view of the chosen tab, and brings the lobby
 * behind it up to date once the popup has gone. OpenTask waits for the popup, lets Init settle the
 * starting game and mode, and notes them for later. Init hides the tabs that can't be used and
 * selects one; the tab group's event then reaches OnTabChanged, which switches the views and so
 * starts and ends their requests. After closing, OpenTask compares the player's location with the
 * noted start.
 */
#include "lobby/rooms/popup_game_room_list.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/rooms/game_room_list.h"
#include "lobby/rooms/room_list_view.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_scene_root.h"

namespace client {

FIELDS(PopupGameRoomList, _tabGroup, GameList)

PopupGameRoomList::PopupGameRoomList() : OpenGameCode(GAME_CODE_NULL) {}

void PopupGameRoomList::Open(int gameCode, CustomMode customMode) {
  Forget(OpenTask(gameCode, customMode));
}
Routine PopupGameRoomList::OpenTask(int gameCode, CustomMode customMode) {
  Managers::Indicator().ShowLoading(true, false, false, true);
  struct Start {
    int gameCode = GAME_CODE_NULL;
    CustomMode mode = CustomMode::None;
  };
  // Shared, because the callback fills it while the popup exists and the code below reads it after
  // the popup has gone. It takes the values from the popup, not the arguments, since Init may
  // change them.
  auto start = std::make_shared<Start>();
  co_await RequestPopup<PopupGameRoomList>(POPUP_DEPTH::STAGE_00, [=](PopupGameRoomList& popup) {
    Managers::Indicator().ShowLoading(false);
    popup.Init(gameCode, customMode);
    *start = {popup.OpenGameCode, popup.OpenCustomMode};
  })->Gone;
  // The location is read only after this wait, so that a move still under way when the popup
  // closes is taken into account.
  co_await GameRoomListTasks::WaitForMoves();

  // The player is in the channels of the last tab's game: the lobby behind the popup follows.
  int here = LocatorHelper::GetLocationGameCode();
  // Nothing is refreshed if the player is still in the starting game, isn't in a channel lobby or
  // is leaving the scene. If Init set the starting game to GAME_CODE_NULL, ending in a real game
  // does refresh the lobby, even if it is the one first asked for.
  if (here == start->gameCode || !LocatorHelper::IsChannelLobby() ||
      Managers::Scene().IsLeavingScene())
    co_return;
  CustomMode mode = start->mode == CustomMode::None ? CustomMode::Classic : start->mode;
  Managers::Command().InvokeCommand(LobbySceneCommand_RefreshChannelView(
      here, static_cast<int>(CARD_GAME_CHANNEL_MODE::POKERCHIP), static_cast<int>(mode)));
  if (Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene()) lobby->LobbyPlayBGM(here);
}

void PopupGameRoomList::OnCreated() {
  for (const Ref<BaseRoomListView>& view : GameList)
    if (view) {
      view->SetParent(this);
      // All views start hidden, so no rooms are requested until a tab is selected.
      view->SetActiveView(false);
    }
  _tabGroup->AddTabChangeEventListener(
      [this](int tabIndex, int preTabIndex) { OnTabChanged(tabIndex, preTabIndex); });
}

void PopupGameRoomList::Init(int gameCode, CustomMode customMode) {
  OpenGameCode = gameCode;
  OpenCustomMode = customMode;
  const auto& games = Managers::Data().GameList().PokerChipGameList;
  auto isGame = [](int wanted) {
    return
        [wanted](const Kavrin::GameServiceDisplayInfo_Game& game) { return game.gameId == wanted; };
  };
  // With one kind of Baccarat there is nothing to choose.
  if (std::ranges::count_if(games, isGame(GAME_CODE_BACCARAT)) == 1) {
    // Happens whichever game was asked for. SetTab below still gets the argument, so the requested
    // tab opens all the same.
    OpenGameCode = GAME_CODE_NULL;
    OpenCustomMode =
        static_cast<CustomMode>(std::ranges::find_if(games, isGame(GAME_CODE_BACCARAT))->game_sub);
  }
  // A tab stays only if it has a view and its game is in the poker chip list.
  for (int tab = 0; tab < static_cast<int>(TabGameIndex::Max); ++tab)
    if (!View(tab) ||
        std::ranges::none_of(games, isGame(GameRoomListHelper::TabIndexToGameCode(tab))))
      if (Ref<UITab> hidden = _tabGroup->GetTab(tab)) hidden->object->SetActive(false);
  SetTab(gameCode);
}

void PopupGameRoomList::SetTab(int gameCode) {
  _tabGroup->SetTabIndex(GameRoomListHelper::GameCodeToTabIndex(gameCode));
}
int PopupGameRoomList::GetTabIndex() const { return _tabGroup->TabIndex(); }

Ref<BaseRoomListView> PopupGameRoomList::View(int tabIndex) const {
  auto i = static_cast<size_t>(tabIndex);
  // The sign is tested first: -1 turned into size_t would be a huge number. An index outside the
  // list gives an empty Ref.
  return tabIndex >= 0 && i < GameList.size() ? GameList[i] : Ref<BaseRoomListView>();
}

void PopupGameRoomList::OnTabChanged(int tabIndex, int) {
  // Hiding every view first ends the old view's request before the new one starts listening, and
  // makes the previous index unnecessary.
  for (const Ref<BaseRoomListView>& view : GameList)
    if (view) view->SetActiveView(false);
  if (Ref<BaseRoomListView> view = View(tabIndex)) view->SetActiveView(true);
}

}  // namespace client
