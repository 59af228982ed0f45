/*
 * Moves the player between main lobbies, game channels, rooms and slot machines in coroutines that
 * await the lobby server. The entry flows share one order: send through EnterChannel, throw on a
 * refusal, store the lists in the data holders, and push the location last, so that a refusal
 * changes neither holders nor locator. The view variants run such a flow first and then command
 * the lobby scene to show the result. EnterGame instead writes its ticket into the shared room
 * request and connects to the server named there. The rest starts slot games and reports equipment
 * that has run out.
 */
#include "lobby/flows/lobby_tasks.h"

#include "app/data/game_code.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/profile/avatar_commands.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/lobby_exceptions.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "net/network_controller_game.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GSServerInfo.h"
#include "protocol/Kavrin/Lobby/BaccaratEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/BlackJackEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"
#include "protocol/Kavrin/Lobby/EnterGame_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Pokerchip_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/SlotEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/TaisaiEnterGame_Req.h"
#include "slots/host/slot_game_datas.h"
#include "slots/host/slot_game_process.h"

namespace client::LobbyTasks {

using namespace Kavrin::Lobby;

namespace {

// Sends the request with those of the arguments that it has fields for.
template <class R>
auto EnterChannel(const std::string& pid, const DisplayInfo& info, CustomMode mode) {
  // A field that R lacks is skipped at compile time, so one template serves requests of different
  // shapes. Renaming a field in a request therefore still compiles, but the argument is silently
  // no longer sent.
  R request;
  if constexpr (requires { request.pid; }) request.pid = pid;
  // Without display info the request keeps its default gameServiceInfo; an empty handle must not
  // be dereferenced.
  if constexpr (requires { request.gameServiceInfo; })
    if (info) request.gameServiceInfo = *info;
  if constexpr (requires { request.gameMode; }) request.gameMode = static_cast<int>(mode);
  return NetworkHelper::SendToLobbyServer(request);
}

}  // namespace

// --- main lobbies -------------------------------------------------------------------------------

Routine EnterMainLobby(int gameCode, std::string pid, DisplayInfo info) {
  // Called right after each await and before anything is stored, so a refused entry leaves the
  // lists and the locator untouched.
  auto check = [](int errorCode) {
    if (errorCode != 0) throw LobbyEnterMainLobbyCanceledException(errorCode);
  };
  GameListDatas& games = Managers::Data().GameList();
  switch (gameCode) {
    case GAME_CODE_SLOT: {
      // Not awaited: the entry goes on without the jackpot list, whose answer takes its own way
      // in.
      LobbyNetworkHandler::Slot_Jackpot_List_Req();
      auto answer = co_await EnterChannel<SlotEnterGame_Req>(pid, info, CustomMode::Classic);
      check(answer->errorCode);
      SlotGameDatas& slots = Managers::Data().SlotGame();
      slots.SetSlotGameListInfo(answer->infoLists.lists);
      slots.SetMatchingSlotList(answer->matchingSlotList);
      slots.LastPlaySlotID = static_cast<int>(answer->lastPlaySlotID);
      break;
    }
    case LOBBY_FYXCOIN: {
      // The info argument is deliberately not passed on here or for LOBBY_POKERCHIP; only the slot
      // lobby sends it.
      auto answer =
          co_await EnterChannel<GameDisplayInfo_Fyxcoin_Req>(pid, {}, CustomMode::Classic);
      check(answer->errorCode);
      games.FyxCoinGameList = answer->gameServiceInfo;
      break;
    }
    case LOBBY_POKERCHIP: {
      auto answer =
          co_await EnterChannel<GameDisplayInfo_Pokerchip_Req>(pid, {}, CustomMode::Classic);
      check(answer->errorCode);
      games.PokerChipGameList = answer->gameServiceInfo;
      break;
    }
    // Any other code ends the flow quietly: nothing is sent, thrown or pushed. A caller can't tell
    // this from success.
    default: co_return;
  }
  // Comes last, when the lists for the new location are already in their holders.
  Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(gameCode));
}

// Needs a non-empty info, as its gameId picks the lobby. The handle is copied into the first flow
// because ChangeView needs it again afterwards. If the entry throws, the view stays as it is.
Routine EnterMainLobbyChangeView(std::string pid, DisplayInfo info) {
  co_await EnterMainLobby(info->gameId, std::move(pid), info);
  ChangeView(info);
}

// Accepts the same three codes as EnterMainLobby and ignores others. The two chip lobbies have a
// fixed channel mode, while the slot lobby keeps the one that LocatorHelper reports at this
// moment.
void ChangeView(const DisplayInfo& info) {
  CARD_GAME_CHANNEL_MODE mode;
  switch (info->gameId) {
    case LOBBY_POKERCHIP: mode = CARD_GAME_CHANNEL_MODE::POKERCHIP; break;
    case LOBBY_FYXCOIN: mode = CARD_GAME_CHANNEL_MODE::FYXCOIN; break;
    case GAME_CODE_SLOT: mode = LocatorHelper::GetChannelMode(); break;
    default: return;
  }
  Managers::Command().InvokeCommand(
      LobbySceneCommand_LoadViewInfo(LocationFactory::CreateLocationMainLobby(info->gameId), mode));
}

// --- a game's channels --------------------------------------------------------------------------

namespace {

// Who is there already is let in. Such an answer may come without channels.
void CheckChannelEntry(int errorCode) {
  // Two codes pass: 0 and ErrorCode_Already_EnterGame. Since the second can come with empty lists,
  // callers must look at the lists before they overwrite what they hold.
  if (errorCode != 0 &&
      errorCode != static_cast<int>(Kavrin::ErrorCode::ErrorCode_Already_EnterGame))
    throw LobbyEnterGameChannelCanceledException(errorCode);
}

// Replaces the three channel lists of a card game together. With errorCode 0 they are stored even
// if all are empty; with the already-entered code they are stored only if at least one has
// entries, since otherwise the lists from the earlier entry would be wiped.
template <class R>
Routine EnterCardChannels(int gameCode, std::string pid, DisplayInfo info, CustomMode mode) {
  auto answer = co_await EnterChannel<R>(pid, info, mode);
  CheckChannelEntry(answer->errorCode);
  bool hasChannels =
      !answer->config.empty() || !answer->goldConfig.empty() || !answer->mtomConfig.empty();
  if (answer->errorCode == 0 || hasChannels)
    Managers::Data().CardGameChannel().SetChannelConfig(gameCode, answer->config,
                                                        answer->goldConfig, answer->mtomConfig);
}

// The casino counterpart of EnterCardChannels, with a single list. The list is taken by reference
// and written after the await, so it must outlive the coroutine; the callers pass members of the
// casino data holder.
template <class R, class Channels>
Routine EnterCasinoChannels(std::string pid, DisplayInfo info, CustomMode mode,
                            Channels& channels) {
  auto answer = co_await EnterChannel<R>(pid, info, mode);
  CheckChannelEntry(answer->errorCode);
  if (answer->errorCode == 0 || !answer->config.empty()) channels = answer->config;
}

}  // namespace

// Picks the request type by game, waits for its channels and then pushes the channel location with
// the mode. A refusal throws out of the awaited helper, so the push is not reached. A code without
// a case returns without a request or a push.
Routine EnterGameChannelLobby(int gameCode, std::string pid, DisplayInfo info, CustomMode mode) {
  CasinoGameChannelDatas& casino = Managers::Data().CasinoGameChannel();
  switch (gameCode) {
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    case GAME_CODE_NEWPOKER:
      co_await EnterCardChannels<EnterGame_Req>(gameCode, pid, info, mode);
      break;
    case GAME_CODE_HOLDEM:
      co_await EnterCardChannels<HoldemEnterGame_Req>(gameCode, pid, info, mode);
      break;
    case GAME_CODE_BACCARAT:
      co_await EnterCasinoChannels<BaccaratEnterGame_Req>(pid, info, mode,
                                                          casino.ChannelListBaccarat);
      break;
    case GAME_CODE_BLACKJACK:
      co_await EnterCasinoChannels<BlackJackEnterGame_Req>(pid, info, mode,
                                                           casino.ChannelListBlackjack);
      break;
    case GAME_CODE_TAISAI:
      co_await EnterCasinoChannels<TaisaiEnterGame_Req>(pid, info, mode, casino.ChannelListTaisai);
      break;
    default: co_return;
  }
  Managers::Locator().Push(
      LocationFactory::CreateLocationLobbyChannel(gameCode, static_cast<int>(mode)));
}

namespace {

// The casino games are matched as a range with both ends included, so the order of the game codes
// matters: a new code placed between these two would count as a table game as well.
constexpr bool IsTableGame(int gameCode) {
  return IsCardGame(gameCode) || (gameCode >= GAME_CODE_BACCARAT && gameCode <= GAME_CODE_TAISAI);
}

}  // namespace

// Loads the whole view of the channel lobby after the entry. LocatorHelper is asked for the
// channel mode only after the push, so it answers for the new location.
Routine EnterChannelChangeView(std::string pid, DisplayInfo info, CustomMode mode) {
  co_await EnterGameChannelLobby(info->gameId, std::move(pid), info, mode);
  if (IsTableGame(info->gameId))
    Managers::Command().InvokeCommand(LobbySceneCommand_LoadViewInfo(
        LocationFactory::CreateLocationLobbyChannel(info->gameId, static_cast<int>(mode)),
        LocatorHelper::GetChannelMode()));
}

// Differs from EnterChannelChangeView only in the command: the channel view is refreshed, not
// loaded from a location.
Routine EnterChangeRefreshChannelView(std::string pid, DisplayInfo info, CustomMode mode) {
  co_await EnterGameChannelLobby(info->gameId, std::move(pid), info, mode);
  if (IsTableGame(info->gameId))
    Managers::Command().InvokeCommand(LobbySceneCommand_RefreshChannelView(
        info->gameId, static_cast<int>(LocatorHelper::GetChannelMode()), static_cast<int>(mode)));
}

// Takes over the games list and the baccarat top user that come with the answer, but only if
// leaving was granted. A refusal throws first and leaves both as they were.
Task<Msg<LeaveGame_Ans>> LeaveGameLobby(std::string pid) {
  LeaveGame_Req request;
  request.pid = std::move(pid);
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0) throw LobbyLeaveGameChannelCanceledException(answer->errorCode);
  GameListDatas& games = Managers::Data().GameList();
  games.GameServiceDisplayInfoList = answer->gameServiceDisplayInfos;
  games.BaccaratTopUser = answer->baccaratTopUser;
  co_return answer;
}
// Drops the answer, for callers that need a plain Routine.
Routine LeaveGameLobbyTask(std::string pid) { co_await LeaveGameLobby(std::move(pid)); }

// --- games --------------------------------------------------------------------------------------

Routine EnterGame(int GameCode, Msg<IRuxMsg> req) {
  // This handle marks the request that the entry began with. After the await it is compared with
  // the one in the holder, which shows whether the request has been replaced in the meantime.
  Held<RequestGameRoom> request = Managers::Data().GameRoom().RequestGameRoomInfo;
  RequestGameRoom& room = *request;
  // The player may have signed out meanwhile. The login scene replaces the request.
  auto checkIsWanted = [&] {
    // Ends the flow as a cancellation, not as a refusal: the player has moved on, so there is no
    // server error to report.
    if (Managers::Scene().IsLeavingScene() ||
        Managers::Data().GameRoom().RequestGameRoomInfo.Get() != request.Get())
      throw CancelledError();
  };
  // The ticket is stored even if the entry is refused. Only one ticket may exist, or that of the
  // other kind of game would be presented instead.
  if (auto* cards = dynamic_cast<const Lobby_QuickStart_Req*>(req.get())) {
    auto answer = co_await NetworkHelper::SendToLobbyServer(*cards);
    // Must come before the ticket is stored, or a late answer would be written for an entry that
    // is no longer wanted.
    checkIsWanted();
    room.CardGameQuickStartInfo = answer->quickStartInfo;
    room.CasinoGameQuickStartInfo = nullptr;
    room.ServerInfo = answer->gameServerInfo;
    const Kavrin::QuickStartInfo& ticket = answer->quickStartInfo;
    // The exception takes along the channel, room type and password of the ticket. The casino
    // branch has only a channel to give and passes 0 for the other two.
    if (answer->errorCode != 0)
      throw LobbyEnterGameRoomCanceledException(GameCode, answer->errorCode, ticket.channelNo,
                                                static_cast<int>(ticket.roomType), ticket.roomPWD);
  } else if (auto* casino = dynamic_cast<Lobby_CasinoQuickStart_Req*>(req.get())) {
    // Only baccarat has modes. For another game the field is set to 0 whatever the caller put
    // there, and for baccarat CustomMode::None becomes 0 too; any other baccarat mode is sent
    // unchanged. This writes into the caller's own message, hence the cast without const.
    bool hasModes = casino->gameCode == GAME_CODE_BACCARAT;
    if (!hasModes || casino->baccaratClassicMode == static_cast<int>(CustomMode::None))
      casino->baccaratClassicMode = 0;
    auto answer = co_await NetworkHelper::SendToLobbyServer(*casino);
    checkIsWanted();
    room.CasinoGameQuickStartInfo = answer->casinoQuickStartInfo;
    room.CardGameQuickStartInfo = nullptr;
    room.ServerInfo = answer->gameServerInfo;
    if (answer->errorCode != 0)
      throw LobbyEnterGameRoomCanceledException(GameCode, answer->errorCode,
                                                answer->casinoQuickStartInfo.channelNo, 0, 0);
  }
  // A message of neither type skips both branches and connects to the server that the room request
  // already holds.
  co_await ConnectGameServer(room.ServerInfo);
  // The mode comes from the server's ticket, not from the request, and is set only once the
  // connection stands. A failed connection throws above and leaves the former mode.
  if (dynamic_cast<const Lobby_CasinoQuickStart_Req*>(req.get()) &&
      room.CasinoGameQuickStartInfo->gameCode == GAME_CODE_BACCARAT)
    LocatorHelper::SetBaccaratCustomMode(
        static_cast<CustomMode>(room.CasinoGameQuickStartInfo->customMode));
}

// Starts the connection and then polls it until it stands, is refused or is overdue. Success
// returns normally; refusal throws CancelledError and lateness TimeoutError, so a caller can treat
// the two differently.
Routine ConnectGameServer(Held<Kavrin::GSServerInfo> gameServerInfo) {
  constexpr double kTimeout = 10;
  DebugLog::KELog(
      Format("ConnectGameServer IP = {0} PORT = {1}", gameServerInfo->ip, gameServerInfo->port));
  NetworkController_Game& game = Managers::GameNetwork();
  // The address must be complete before GSConnect is called, which takes no arguments.
  game.GSIP = gameServerInfo->ip;
  game.GSPort = gameServerInfo->port;
  game.GSAddress.clear();  // else it would be used instead
  game.GSConnect();
  // In seconds of the game clock: a start at 50 is due at 60.
  double due = Clock::Game() + kTimeout;
  // The order of the tests matters. A dead socket ends the wait at once, and an open connection is
  // accepted before the time is looked at, so one that opens just at the deadline still counts.
  co_await Until([&] {
    if (!game.IsGSSocketActive()) throw CancelledError();  // refused, and the player knows it
    if (game.IsGSConnected()) return true;
    // A tunnel shows only at the lobby's connection, which is open.
    if (!Managers::LobbyNetwork().IsOverdue(due)) return false;
    game.Disconnect();  // a late connection would seat him behind the error message
    throw TimeoutError();
  });
}

void EnterSlotGame(const Held<SlotGameData>& slot, std::string displayLocation) {
  // Playable machines have a GID from 1 up to, but not including, TYPE_COMINGSOON. An empty slot
  // or another GID is ignored without a message.
  if (!slot || slot->GID < 1 || slot->GID >= static_cast<int>(SLOT_GID_TYPE::TYPE_COMINGSOON))
    return;
  if (Managers::Scene().IsLeavingScene()) return;  // perhaps to the login
  Managers::Popup().CloseAllPopup();
  SlotGameProcess::Instance().SetSlotGameStart(static_cast<int>(slot->GID), slot->SlotScreenType,
                                               slot->SlotDisplayArea, slot->SlotDisplayAreaIndex,
                                               std::move(displayLocation));
}

// --- equipment that has run out -----------------------------------------------------------------

Routine PlayerIsFree() {
  // Both conditions are tested together, so the wait ends only at a moment when neither an
  // indicator is shown nor the scene is being left.
  co_await While(
      [] { return Managers::Indicator().IsShow() || Managers::Scene().IsLeavingScene(); });
}

// Tells of avatar, cards and frame one after another, each dialog being awaited before the next.
// Avatar and cards are judged by the entries of the notice, the frame by the player's own item
// bag. Without a notice nothing happens.
Routine ChangeEquipItemDatasAsnyc() {
  ChangeEquipItemDatas& datas = Managers::Data().ChangeEquipItemDatas();
  Held<ChangeEquipItem_Ntf> notice = datas.ChangeEquip;
  if (!notice) co_return;
  MyInfo& me = MyInfo::Instance();
  auto hasEntry = [&](ITEM_MAIN_CATEGORY category) {
    return std::ranges::count(notice->changeEquipItemList, category,
                              &ChangeEquipItem::itemMainCategory) > 0;
  };
  // Waits anew before each dialog, because an indicator or a change of scene may have begun while
  // the previous one was open.
  auto tell = [](std::string_view key) -> Routine {
    co_await PlayerIsFree();
    co_await Dialogs::Tell(Dialogs::kAlarmTitle, key);
  };
  if (hasEntry(ITEM_MAIN_CATEGORY::AVATAR)) co_await tell("AVATAR_UI_ITEM_EXPIRED");
  if (hasEntry(ITEM_MAIN_CATEGORY::CARD_DECK)) co_await tell("CARDDECK_UI_ITEM_EXPIRED");
  co_await PlayerIsFree();  // a frame that has been taken off is not told of again
  int& frame = me.userInfo_client.curFrameItemGroupCode;
  // 0 stands for no frame. If the frame is 7 and no item 7 is left in PeriodicItemBag, it is set
  // to 0, the display is updated, and only then is the player told.
  if (frame != 0 &&
      std::ranges::find(me.PeriodicItemBag, frame, &Kavrin::UserPeriodicItem::itemID) ==
          me.PeriodicItemBag.end()) {
    frame = 0;
    Managers::Command().InvokeCommand(FrameUpdateCommand(""));
    co_await tell("FRAME_UI_ITEM_EXPIRED");
  }
  // A notice that has arrived meanwhile is kept for the next call.
  if (datas.ChangeEquip.Get() == notice.Get()) datas.ChangeEquip = nullptr;
}

}  // namespace client::LobbyTasks
