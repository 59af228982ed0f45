/*
 * Moves the player into a game's channels, asks for the zones that have rooms, and turns refusals
 * into a popup. The moves form a chain: GameRoomListTask puts its own Move behind the last one,
 * kept in the shared Moves, and sends its request once that move is complete. The helpers at the
 * end translate between game codes and tabs and colour the join buttons.
 */
#include "lobby/rooms/game_room_list.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Req.h"
#include "protocol/Kavrin/Lobby/BlackJackRoomList_Req.h"
#include "protocol/Kavrin/Lobby/RoomList_Req.h"
#include "protocol/Kavrin/Lobby/TaisaiRoomList_Req.h"

namespace client {

GameRoomListErrorException::GameRoomListErrorException(int errorCode)
    : std::runtime_error("room list refused: " + std::to_string(errorCode)), ErrorCode(errorCode) {}

// --- asking -------------------------------------------------------------------------------------

namespace GameRoomListTasks {

namespace {

struct Moves {
  // The end of the chain, which the next move waits for.
  RoutineHandle last;
};

Routine WaitFor(RoutineHandle move) {
  try {
    co_await move;
  } catch (const CancelledError&) {
  }
}

Routine Move(RoutineHandle before, std::string pid, int gameCode, CustomMode mode,
             Completion<> moved) {
  co_await WaitFor(before);
  try {
    co_await LobbyTasks::LeaveGameLobbyTask(pid);
    co_await LobbyTasks::EnterGameChannelLobby(
        gameCode, pid, Managers::Data().GameList().GetGameDisplayInfo(gameCode), mode);
    moved.Set();
  } catch (...) {
    // The failure goes to the task that waits for this move and doesn't leave the routine, so the
    // next move in the chain isn't stopped by it.
    moved.Fail(std::current_exception());
  }
}

}  // namespace

Routine WaitForMoves() { return WaitFor(RunState<Moves>().last); }

Task<Zones> GameRoomListTask(std::string pid, int gameCode, CustomMode customMode) {
  Completion<> moved;
  RoutineHandle& last = RunState<Moves>().last;
  // The old end of the chain is passed on before the assignment replaces it: with A under way, B
  // waits for A and a later C waits for B. Forget detaches the move from this task.
  last = Forget(Move(last, std::move(pid), gameCode, customMode, moved));
  co_await moved;
  switch (gameCode) {
    // The three card games share one request and differ by its gameCode; the casino games below
    // have a request type each.
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    case GAME_CODE_HOLDEM: {
      Kavrin::Lobby::RoomList_Req request;
      request.gameCode = gameCode;
      request.roomType = Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
      co_return (co_await GameRoomList(request))->zoneList;
    }
    case GAME_CODE_BACCARAT:
      co_return (co_await GameRoomList(Kavrin::Lobby::BaccaratRoomList_Req()))->zoneList;
    case GAME_CODE_BLACKJACK:
      co_return (co_await GameRoomList(Kavrin::Lobby::BlackJackRoomList_Req()))->zoneList;
    case GAME_CODE_TAISAI:
      co_return (co_await GameRoomList(Kavrin::Lobby::TaisaiRoomList_Req()))->zoneList;
    // By now the player has been moved, even though this game has no list to ask for.
    default: co_return Zones();
  }
}

}  // namespace GameRoomListTasks

// --- failures -----------------------------------------------------------------------------------

namespace GameRoomListExceptionHandler {

Task<GameRoomListTasks::Zones> TryCatchOnGameRoomListException(
    Task<GameRoomListTasks::Zones> task) {
  // The handlers only note the code, and the popup follows after them. Exceptions of other types
  // pass through to the caller.
  int errorCode = 0;
  try {
    co_return co_await std::move(task);
  } catch (const LobbyEnterMainLobbyCanceledException& e) {
    errorCode = e.ErrorCode;
  } catch (const LobbyEnterGameChannelCanceledException& e) {
    errorCode = e.ErrorCode;
  } catch (const LobbyLeaveGameChannelCanceledException& e) {
    errorCode = e.ErrorCode;
  } catch (const GameRoomListErrorException& e) {
    errorCode = e.ErrorCode;
  }
  OnGameRoomListAnsErrorException(errorCode);
  co_return GameRoomListTasks::Zones();
}

void OnGameRoomListAnsErrorException(int errcode) {
  Managers::Popup().CreateErrorPopup(
      errcode, LocalizeWapper::GetString("TEXT_LOBBYCTLR_ROOMLIST_E_ETC"),
      [] { Managers::Popup().ClosePopup(PopupGameRoomList::PopupName); });
}

}  // namespace GameRoomListExceptionHandler

// --- tabs and buttons ---------------------------------------------------------------------------

namespace GameRoomListHelper {

namespace {
// A game's position is its tab index, so the order must match TabGameIndex: Baduki is at 3 in
// both.
constexpr int kGamesOfTabs[] = {GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI,
                                GAME_CODE_BADUKI,   GAME_CODE_POKER,     GAME_CODE_HOLDEM};
// This catches a missing or extra game, but not two in the wrong order.
static_assert(std::size(kGamesOfTabs) == static_cast<size_t>(TabGameIndex::Max));
}  // namespace

int GameCodeToTabIndex(int gameCode) {
  const int* found = std::ranges::find(kGamesOfTabs, gameCode);
  return found == std::end(kGamesOfTabs) ? -1 : static_cast<int>(found - kGamesOfTabs);
}
int TabIndexToGameCode(int tabIndex) {
  // Both ends are tested because None is -1 and Max is 6, one past the last game.
  return tabIndex >= 0 && tabIndex < static_cast<int>(TabGameIndex::Max) ? kGamesOfTabs[tabIndex]
                                                                         : GAME_CODE_NULL;
}

void SetButtonText(Ref<SceneObject> button, JOIN_BTN_STATE state, std::string caption) {
  if (!button) return;
  // The states that let a player in, to play or to watch, get the bright colours; the rest get the
  // dim ones.
  bool canEnter = state == JOIN_BTN_STATE::STATE_JOIN || state == JOIN_BTN_STATE::STATE_OBSERVE ||
                  state == JOIN_BTN_STATE::STATE_OBSERVE_PURE;
  if (auto label = button->GetComponentInChildren<Text>(true)) {
    label->text = std::move(caption);
    label->color = Utils::Color::StrToColor(canEnter ? "#dbd3ff" : "#7672bb");
  }
  if (auto image = button->GetComponentInChildren<Image>(true))
    image->color = Utils::Color::StrToColor(canEnter ? "#6e29d5" : "#372d70");
}

}  // namespace GameRoomListHelper
}  // namespace client
