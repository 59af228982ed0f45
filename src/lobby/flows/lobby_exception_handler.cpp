/*
 * Turns the failures of lobby flows into what the player sees. Each TryCatch wrapper passes its
 * flow to Wrap together with the reactions for the exceptions it covers. Wrap awaits the flow,
 * hides the busy indicator if it failed, and tries the reactions in order until one fits. A
 * wrapper's list therefore decides which errors end there and which reach its caller.
 */
#include "lobby/flows/lobby_exception_handler.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/scene/lobby_scene_root.h"
#include "net/connection_notice.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"

namespace client::LobbyExceptionHandler {

namespace {

// Tells whether the error is an E, and runs the reaction if so. An exception_ptr can't be asked
// for its type, so it is rethrown and the catch clause makes the test, which classes derived from
// E pass too. What the reaction itself throws is not caught by the catch (...) beside it.
template <class E>
bool React(const std::exception_ptr& error, void (*reaction)(const E&)) {
  try {
    std::rethrow_exception(error);
  } catch (const E& e) {
    reaction(e);
    return true;
  } catch (...) {
    return false;
  }
}

// An error that none of the reactions handles is passed on to the caller. The busy indicator would
// cover the reaction's message, and nothing else hides it when a request has been dropped. But when
// a new login has dropped it, the indicator is that login's.
template <class... E>
Routine Wrap(Routine flow, void (*... reactions)(const E&)) {
  std::exception_ptr error;
  try {
    co_await flow;
  } catch (...) {
    error = std::current_exception();
  }
  if (!error) co_return;
  if (!LoginManager::IsLoginUnderWay()) Managers::Indicator().ShowLoading(false);
  // The fold stops at the first reaction that fits, so one error gives one message. For a refused
  // room in TryCatchEnterGameRoomException, the first three return false, the fourth shows its box
  // and returns true, and the last two are not tried.
  if (!(React(error, reactions) || ...)) std::rethrow_exception(error);
}

void ShowServerError(int errorCode) {
  Managers::Popup().CreateMsgOneBtnPopup(
      LocalizeWapper::GetString("TEXT_BCTGSR_MOVEROOM_ANS_E5_T"),
      LocalizeWapper::Format("TEXT_MYSTERY_SERVER_ERROR", errorCode));
}

}  // namespace

// --- wrappers -----------------------------------------------------------------------------------

Routine TryCatchEnterLobbyException(Routine flow) {
  // A refused room is not in this list, so LobbyEnterGameRoomCanceledException goes on to the
  // caller.
  return Wrap(std::move(flow), &OnLobbyEnterMainLobbyCanceledException,
              &OnLobbyEnterGameChannelCanceledException, &OnLobbyLeaveGameChannelCanceledException,
              &OnQuickMenuCanceledException, &OnLobbyEnterGameChannelTimeoutException);
}
// Refusals to enter a game channel and failed quick links pass through to the caller.
Routine TryCatchEnterMainLobbyException(Routine flow) {
  return Wrap(std::move(flow), &OnLobbyEnterMainLobbyCanceledException,
              &OnLobbyLeaveGameChannelCanceledException, &OnLobbyEnterGameChannelTimeoutException);
}
// Here it is the refused main lobby that passes through, along with quick links and rooms.
Routine TryCatchEnterGameChannelLobbyException(Routine flow) {
  return Wrap(std::move(flow), &OnLobbyLeaveGameChannelCanceledException,
              &OnLobbyEnterGameChannelCanceledException, &OnLobbyEnterGameChannelTimeoutException);
}
Routine TryCatchLeaveGameLobbyException(Routine flow) {
  return Wrap(std::move(flow), &OnLobbyLeaveGameChannelCanceledException,
              &OnLobbyEnterGameChannelTimeoutException);
}
// The one list that has the room reaction. The order is free, as none of the lobby exceptions
// listed derives from another.
Routine TryCatchEnterGameRoomException(Routine flow) {
  return Wrap(std::move(flow), &OnLobbyEnterMainLobbyCanceledException,
              &OnLobbyEnterGameChannelCanceledException, &OnLobbyLeaveGameChannelCanceledException,
              &OnLobbyEnterGameRoomCanceledException, &OnQuickMenuCanceledException,
              &OnLobbyEnterGameChannelTimeoutException);
}
Routine TryCatchEnterFriendGameRoomException(Routine flow) {
  return TryCatchEnterGameRoomException(std::move(flow));
}

// --- what the player sees -----------------------------------------------------------------------

void OnLobbyEnterMainLobbyCanceledException(const LobbyEnterMainLobbyCanceledException& e) {
  // Without a lobby scene there is nothing to set right, and only the message appears.
  if (Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene())
    lobby->ChangeMainLobbyChannelException();
  ShowServerError(e.ErrorCode);
}

void OnLobbyEnterGameChannelCanceledException(const LobbyEnterGameChannelCanceledException& e) {
  if (Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene())
    lobby->ChangeGameChannelLobbyException();
  ShowServerError(e.ErrorCode);
}

void OnLobbyLeaveGameChannelCanceledException(const LobbyLeaveGameChannelCanceledException& e) {
  // The lobby scene is not told of this refusal, unlike in the two reactions above.
  ShowServerError(e.ErrorCode);
}

void OnLobbyEnterGameRoomCanceledException(const LobbyEnterGameRoomCanceledException& e) {
  // The message box gets the details of the attempt too. They are all 0 if the exception was made
  // from an error code alone.
  Managers::MsgBox().EnterGameRoom_Error(e.ErrorCode, e.GameCode, e.ChannelCode, e.RoomType,
                                         e.RoomPass);
  DebugLog::KELogError(Format("LobbyEnterGameCanceledException : [{0}] [{1}] ", e.ErrorCode,
                              EnumName(Kavrin::ErrorCode(e.ErrorCode))));
}

void OnLobbyEnterGameChannelTimeoutException(const TimeoutError&) {
  ShowConnectionNotice(LocalizeWapper::GetString("TEXT_LSCMHND_JOINLOBBY_ER6"), [] {
    // Both connections end before the login scene opens, so the new login doesn't start beside the
    // old ones.
    Managers::LobbyNetwork().Disconnect();
    Managers::GameNetwork().Disconnect();
    GoToLoginScene();
  });
}

void OnQuickMenuCanceledException(const QuickMenuCanceledException& e) {
  // A refused slot game gets its own text and hides its code. Slot with code 12 shows 0 and the
  // join text; slot with 9999, or another game with 12, shows the real code and the move text.
  bool isSlotRefused = e.GameCode == GAME_CODE_SLOT && e.ErrorCode != 9999;
  Managers::Popup().CreateErrorPopup(
      isSlotRefused ? 0 : e.ErrorCode,
      LocalizeWapper::GetString(isSlotRefused ? "TEXT_LSCMHND_JOINLOBBY_ER6"
                                              : "TEXT_QUICKMENU_MOVE_ERROR"));
}

}  // namespace client::LobbyExceptionHandler
