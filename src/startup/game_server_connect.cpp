/*
 * Asks for a seat once the game connection stands, and turns the server's answer into a move to a
 * table or back to the lobby. OnEnabled hooks up the answers, and CorConnectSuccess_QuickStart
 * sends the ticket kept in RequestGameRoomInfo. Answers for a new table go through GoToTable,
 * which checks the location, pushes it on the locator and loads the scene. A reconnect answer
 * first rebuilds the ticket, then updates the open table or loads one. The entry handlers raise
 * dontDispatchMsg at their start, and of the paths here only the update of an open table lowers
 * it.
 */
#include "startup/game_server_connect.h"

#include "app/base/proc_script.h"
#include "app/data/room_request.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/game_scenes.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "net/connection_notice.h"
#include "net/network_controller_lobby.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Req.h"
#include "protocol/Kavrin/BanishRemindCount_Ntf.h"
#include "protocol/Kavrin/BlackJack/BlackJackQuickStart_Req.h"
#include "protocol/Kavrin/GAME_CODE.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Req.h"
#include "startup/login_datas.h"
#include "startup/table_scene_params.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/blackjack/blackjack_game_scene_root.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

using namespace Kavrin;
using JoinGameType = NetworkController_Game::JoinGameType;

FIELDS(GameServerConnect, ProcScript)

void GameServerConnect::OnEnabled() {
  Base::OnEnabled();
  if (ProcScript) ProcScript->targetBehaviour = this;
  // An answer may find the player on his way elsewhere, perhaps to the login.
  auto enterBy = [this]<class T>(void (GameServerConnect::*handler)(Msg<T>)) {
    // The handler is captured by value, as enterBy has returned before an answer comes. During a
    // scene change the answer is dropped and the connection closed, since the handler could push a
    // location and start a second load on top of the running one.
    NetworkBroadcaster::On<T>().AddUntilDisabled(this, [this, handler](Msg<T> answer) {
      if (Managers::Scene().IsChangingScene())
        Managers::GameNetwork().Disconnect();
      else
        (this->*handler)(std::move(answer));
    });
  };
  enterBy(&GameServerConnect::QuickStart_Ans);
  enterBy(&GameServerConnect::BlackJackQuickStart_Ans);
  enterBy(&GameServerConnect::BaccaratQuickStart_Ans);
  enterBy(&GameServerConnect::TaisaiQuickStart_Ans);
  enterBy(&GameServerConnect::ReconnectGameServer_Ans);
  // Subscribed without the wrapper: it only stores a number, which does no harm during a scene
  // change.
  NetworkBroadcaster::On<Kavrin::BanishRemindCount_Ntf>().AddUntilDisabled(
      this, &GameServerConnect::BanishRemindCount_Ntf);
}

// --- presenting the ticket ----------------------------------------------------------------------

Routine GameServerConnect::CorConnectSuccess_QuickStart() {
  // A resumed game asks for itself. Its answer, which may be there within a frame, ends that state.
  const bool isResumed = Managers::Data().Login().ReconnectInfo.isReconnect;
  // Read after this wait, the flag could already have been cleared by ReconnectGameServer_Ans, and
  // a quick start would go out on top of the resumed game.
  co_await EndOfFrame();
  // Ends the connecting procedure for both cases, so it must stay above the return for a resumed
  // game.
  DoneProc();
  if (isResumed) co_return;

  const RequestGameRoom& ticket = *Managers::Data().GameRoom().RequestGameRoomInfo;
  auto present = [&]<class R>(R request) {
    // The choice is made at compile time by the request's own fields: one with quickStartInfo gets
    // the card ticket, any other the casino ticket. The chosen ticket must be set, as it is
    // dereferenced here.
    if constexpr (requires { request.quickStartInfo; })
      request.quickStartInfo = *ticket.CardGameQuickStartInfo;
    else
      request.casinoQuickStartInfo = *ticket.CasinoGameQuickStartInfo;
    return NetworkHelper::SendToGameServer(request);
  };
  // Only a timeout is caught; other exceptions leave the routine. By the time it strikes, an
  // answer handler may have set joinGameType to GameRoom, and then the timeout is ignored.
  try {
    switch (ticket.GameCode()) {
      case GAME_CODE_POKER:
      case GAME_CODE_BADUKI:
      case GAME_CODE_NEWPOKER:
      case GAME_CODE_HOLDEM: co_await present(QuickStart_Req()); break;
      case GAME_CODE_BACCARAT: co_await present(Baccarat::BaccaratQuickStart_Req()); break;
      case GAME_CODE_BLACKJACK: co_await present(BlackJack::BlackJackQuickStart_Req()); break;
      case GAME_CODE_TAISAI: co_await present(Taisai::TaisaiQuickStart_Req()); break;
      // Nothing is sent for an unknown game, so no answer will lead on from here.
      default:
        DebugLog::KELog("OnConnectSuccess Error : " + EnumName(GAME_CODE(ticket.GameCode())));
    }
  } catch (const TimeoutError&) {
    // A silent server counts as one that refuses the connection. Another one may have let him in.
    if (Managers::GameNetwork().joinGameType == JoinGameType::Connect) GameServerConnectError(9);
  }
}

// Acts on code 9 alone, which is also what a timed-out request passes in. The connection is closed
// before the lobby is checked, so it ends even when no notice follows.
void GameServerConnect::GameServerConnectError(int errorCode) {
  if (errorCode != 9) return;
  Managers::GameNetwork().Disconnect();  // ends the wait for the connection
  // The notice of that loss leads on, and this one would take its place.
  if (!Managers::LobbyNetwork().IsLSConnected()) return;
  // Reached only with the lobby still connected; after a lost lobby the reconnect state stays as
  // it was.
  Managers::Data().Login().ReconnectInfo = {};
  ShowConnectionNotice(
      LocalizeWapper::Format("TEXT_QUICKSTART_ANS_E_ETC", std::to_string(errorCode)),
      [] { Managers::Scene().LoadScene("Scene_Lobby"); });
}

// Static, so that the free functions below can refuse an entry with it. The message may be null,
// as ReconnectGameServer_Ans hands on whatever it got; the lobby is then loaded without one.
void GameServerConnect::ReturnLobbyScene(Msg<IRuxMsg> message) {
  // Comes before the message is queued, because the lobby is to show it and not the scene being
  // left.
  Managers::MsgBox().SetNotReady();
  if (message) Managers::MsgBox().EnqueueInfo(std::move(message));
  Managers::GameNetwork().Disconnect();
  Managers::Scene().LoadScene("Scene_Lobby");
  // A move or an invitation that was accepted ends with the failed entry, so neither is left over
  // for the next one.
  Managers::Data().GameRoom().AcceptMoveRoomInfo = nullptr;
  Managers::Data().GameRoom().AcceptinvitationInfo = nullptr;
}

// --- a new table --------------------------------------------------------------------------------

namespace {

// Gives an empty name for a game that is not in kGameScenes; ReconnectGameServer_Ans relies on
// that to turn such a game away.
std::string SceneOf(int gameCode) {
  for (auto [game, scene] : kGameScenes)
    if (game == gameCode) return std::string(scene);
  return {};
}

// Sets the quick start answer and leaves ReEntryInfo at its default, while OldTable does the
// reverse. A scene parameter made here thus carries one of the two.
template <class Param, class Answer>
std::shared_ptr<ISceneParam> NewTable(const Msg<Answer>& answer) {
  auto param = std::make_shared<Param>();
  param->QuickStgart_Ans = answer;
  return param;
}
template <class Param, class Info>
std::shared_ptr<ISceneParam> OldTable(const Info& info) {
  auto param = std::make_shared<Param>();
  param->ReEntryInfo = info;
  return param;
}

// A server may name a game that has no table, or one that can't be reached from here.
bool CanEnter(const LocationFactory::Place& place) {
  // The place may be null, and the order of the test keeps Validation from being called on it.
  return place && place->Validation(Managers::Locator());
}
void GoToTable(const Msg<IRuxMsg>& answer, int gameCode, LocationFactory::Place place,
               std::shared_ptr<ISceneParam> param) {
  // Checked before the push, so a refused place leaves the locator untouched and the player gets
  // the answer's message in the lobby.
  if (!CanEnter(place)) return GameServerConnect::ReturnLobbyScene(answer);
  // The location goes in before loading starts, so the locator already names the table when its
  // scene comes up.
  Managers::Locator().Push(std::move(place));
  Managers::Scene().LoadScene(SceneOf(gameCode), std::move(param));
}

// Gives -1 when the player is not among those in the room. The result only goes into the log.
int MySeat(const EnterRoomInfo& room) {
  std::string pid = MyInfo::Instance().PID();
  for (const UserGameInfoForEnterRoom& player : room.uiGame)
    if (player.Ui.pid == pid) return player.seatNum;
  return -1;
}

// The steps of entry that the three casino games share.
template <class Param, class Answer>
void EnterCasino(int gameCode, const Msg<Answer>& m, LocationFactory::Place place) {
  Managers::GameNetwork().dontDispatchMsg = true;
  Managers::Popup().CloseAllPopup();
  // Cleared before the error check, so a pending room move ends whether the table lets him in or
  // not.
  Managers::Data().GameRoom().AcceptMoveRoomInfo = nullptr;
  // A refusal returns before the join type changes, so GameRoom is set only for an accepted
  // answer.
  if (m->errorCode != 0) return GameServerConnect::ReturnLobbyScene(m);
  if (gameCode == GAME_CODE_TAISAI) Managers::Sound().StopSFX();
  // From here on a late timeout in CorConnectSuccess_QuickStart finds the type changed and leaves
  // this connection alone.
  Managers::GameNetwork().SetJoinGameType(JoinGameType::GameRoom);
  GoToTable(m, gameCode, std::move(place), NewTable<Param>(m));
}

}  // namespace

void GameServerConnect::QuickStart_Ans(Msg<Kavrin::QuickStart_Ans> m) {
  GameRoomDatas& rooms = Managers::Data().GameRoom();
  Managers::GameNetwork().dontDispatchMsg = true;
  Managers::Popup().CloseAllPopup();
  // This and the reset below come before the error check, so they happen for a refused entry as
  // well.
  Managers::Data().Login().BanList.clear();
  GameRoomInfo::Instance().OutRoom_Initialize();

  const RoomInfo& room = m->ei.ri;
  bool isHoldem = room.gameCode == GAME_CODE_HOLDEM;
  // An answer without an error is still refused if its room is not for a card game, since the
  // parameters below fit only those.
  if (m->errorCode != 0 || !IsCardGame(room.gameCode)) {
    ReturnLobbyScene(m);
  } else {
    Managers::GameNetwork().SetJoinGameType(JoinGameType::GameRoom);
    DebugLog::KELog(Format("GetMySeatNumber : {0} MaxUser : {1}", MySeat(m->ei), room.maxUserNum));
    // A copy, so the answer handed to the scene stays as received. If the ticket says
    // GAME_CODE_POKER and the room GAME_CODE_HOLDEM, the location, the scene and the parameter all
    // follow GAME_CODE_HOLDEM.
    QuickStartInfo ticket = m->quickStartInfo;
    ticket.gameCode = room.gameCode;  // the room's, whatever the ticket names
    GoToTable(m, room.gameCode, LocationFactory::CreateLocationInGame(ticket),
              isHoldem ? NewTable<HoldemSceneParam>(m) : NewTable<PokerSceneParam>(m));
  }
  rooms.AcceptMoveRoomInfo = nullptr;
}

void GameServerConnect::BaccaratQuickStart_Ans(Msg<Baccarat::BaccaratQuickStart_Ans> m) {
  // The mode is taken from the answer, not from the ticket that was sent. The location is built
  // before the error check in EnterCasino and is simply dropped on a refusal.
  EnterCasino<BaccaratSceneParam>(
      GAME_CODE_BACCARAT, m,
      std::make_shared<Location_InGame_Baccarat>(
          Baccarat::BaccaratCustomMode(m->casinoQuickStartInfo.customMode)));
}
void GameServerConnect::BlackJackQuickStart_Ans(Msg<BlackJack::BlackJackQuickStart_Ans> m) {
  EnterCasino<BlackjackSceneParam>(GAME_CODE_BLACKJACK, m,
                                   std::make_shared<Location_InGame_Blackjack>());
}
void GameServerConnect::TaisaiQuickStart_Ans(Msg<Taisai::TaisaiQuickStart_Ans> m) {
  EnterCasino<TaisaiSceneParam>(GAME_CODE_TAISAI, m, std::make_shared<Location_InGame_Taisai>());
}

void GameServerConnect::BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m) {
  Managers::Data().Login().RemainBanishCount = static_cast<int>(m->remainCount);
}

// --- back to a table ----------------------------------------------------------------------------

namespace {

// The ticket that the player would have asked for this table with.
void RebuildTicket(const ReconnectGameServer_Ans& m) {
  // Changes the shared ticket in place, so that object must exist already. ReconnectGameServer_Ans
  // reads its locations from the same object afterwards.
  RequestGameRoom& ticket = *Managers::Data().GameRoom().RequestGameRoomInfo;
  // Fills in game and channel only; the other fields keep their defaults. A casino ticket may stay
  // beside it, because the card ticket counts first.
  auto card = [&](int channel) {
    QuickStartInfo info;
    info.gameCode = m.gameCode;
    info.channelNo = channel;
    ticket.CardGameQuickStartInfo = info;
  };
  auto casino = [&](int channel, int customMode = 0) {
    CasinoQuickStartInfo info;
    info.gameCode = m.gameCode;
    info.channelNo = channel;
    info.customMode = customMode;
    ticket.CardGameQuickStartInfo = nullptr;  // it would count before the other
    ticket.CasinoGameQuickStartInfo = info;
  };
  // There is no default: a code outside this list leaves the ticket as it was.
  switch (m.gameCode) {
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    case GAME_CODE_NEWPOKER: card(m.pokerReEnterRoomInfo.ei.ri.channel); break;
    case GAME_CODE_HOLDEM: card(m.holdemReEntryInfo.ei.ri.channel); break;
    case GAME_CODE_BACCARAT:
      casino(static_cast<int>(m.baccaratReEntryInfo.roomInfo.channelCode),
             m.baccaratReEntryInfo.customMode);
      break;
    case GAME_CODE_BLACKJACK:
      casino(static_cast<int>(m.blackJackReEntryInfo.roomInfo.channelCode));
      break;
    case GAME_CODE_TAISAI: casino(static_cast<int>(m.taisaiReEntryInfo.channelCode)); break;
  }
}

// An open table of that game takes the new state; any other scene is replaced by the table's.
template <class Param, class Root, class Info, class Ticket>
void ReEnter(const Msg<ReconnectGameServer_Ans>& m, const Ref<Root>& open, const Info& info,
             const Ticket& ticket) {
  // Dereferences the ticket, so RebuildTicket must have run for this game first.
  LocationFactory::Place place = LocationFactory::CreateLocationInGame(*ticket);
  if (open) {
    // The new login went through the channel lobby, which removed the table from the locator.
    if (!Managers::Locator().Contain<Location_InGame>()) {
      // An open table doesn't excuse the check: if its location can't be entered any more, the
      // player goes to the lobby and the table gets no new state.
      if (!CanEnter(place)) return GameServerConnect::ReturnLobbyScene(m);
      Managers::Locator().Push(std::move(place));
    }
    // No scene is loaded on this path, so the flag raised by ReconnectGameServer_Ans is lowered
    // here, before the table takes over its state.
    Managers::GameNetwork().dontDispatchMsg = false;
    open->ReEntry(info);
  } else {
    GoToTable(m, m->gameCode, std::move(place), OldTable<Param>(info));
  }
}

}  // namespace

void GameServerConnect::ReconnectGameServer_Ans(Msg<Kavrin::ReconnectGameServer_Ans> m) {
  NetworkController_Game& network = Managers::GameNetwork();
  network.dontDispatchMsg = true;
  // Cleared on a refusal too; otherwise the next connection would count as resumed and
  // CorConnectSuccess_QuickStart would send no ticket.
  Managers::Data().Login().ReconnectInfo = {};
  // He is back in the room that he was about to leave for another one.
  Managers::Data().GameRoom().AcceptMoveRoomInfo = nullptr;
  // The null test must come first, as the other two look into the message. The last one turns away
  // a game that has no scene to load.
  if (!m || m->errorCode != 0 || SceneOf(m->gameCode).empty()) return ReturnLobbyScene(m);

  // Must precede the switch, whose locations are made from the rebuilt ticket.
  RebuildTicket(*m);
  DebugLog::KELog("ReconnectGameServer_Ans = " + std::to_string(m->gameCode));
  network.SetJoinGameType(JoinGameType::GameRoom);
  Managers::Indicator().ShowLoading(false);

  const ContextManager& context = Managers::Context();
  const RequestGameRoom& ticket = *Managers::Data().GameRoom().RequestGameRoomInfo;
  Managers::Scene().timeCurSceneLoadStart = static_cast<float>(Clock::Real());
  // Stands for the three casino games; the card games replace it below with the money type of
  // their room.
  int moneyType = static_cast<int>(MONEYTYPE::MONEYTYPE_GOLD);
  switch (m->gameCode) {
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    case GAME_CODE_NEWPOKER:
      // One controller serves these three games, so a single test for an open table covers them.
      ReEnter<PokerSceneParam>(m, context.ActiveGameController(), m->pokerReEnterRoomInfo,
                               ticket.CardGameQuickStartInfo);
      moneyType = m->pokerReEnterRoomInfo.ei.ri.moneyType;
      break;
    case GAME_CODE_HOLDEM:
      // Goes through GoToTable without looking for an open table, so the scene is loaded anew each
      // time.
      GoToTable(m, m->gameCode,
                LocationFactory::CreateLocationInGame(*ticket.CardGameQuickStartInfo),
                OldTable<HoldemSceneParam>(m->holdemReEntryInfo));
      moneyType = static_cast<int>(m->holdemReEntryInfo.roomInfo.moneyType);
      break;
    case GAME_CODE_BACCARAT:
      ReEnter<BaccaratSceneParam>(m, context.BaccaratScene(), m->baccaratReEntryInfo,
                                  ticket.CasinoGameQuickStartInfo);
      // Follows ReEnter, so that a location pushed there is already on the locator.
      LocatorHelper::SetBaccaratCustomMode(
          Baccarat::BaccaratCustomMode(m->baccaratReEntryInfo.customMode));
      break;
    case GAME_CODE_BLACKJACK:
      ReEnter<BlackjackSceneParam>(m, context.BlackjackScene(), m->blackJackReEntryInfo,
                                   ticket.CasinoGameQuickStartInfo);
      break;
    case GAME_CODE_TAISAI:
      ReEnter<TaisaiSceneParam>(m, context.TaisaiScene(), m->taisaiReEntryInfo,
                                ticket.CasinoGameQuickStartInfo);
      break;
  }
  // Comes last, when the location has been settled and the money type is known.
  LocatorHelper::CheckValidationLocationPositionValue(moneyType);
}

// --- procedures ---------------------------------------------------------------------------------

client::ProcScript* GameServerConnect::Script(std::string_view operation) const {
  // The wrappers below share this: the log names the operation, and null tells them to do nothing.
  if (!ProcScript) DebugLog::KELog(std::string(operation) + " procScript == null");
  return ProcScript.Get();
}

void GameServerConnect::AddProc(std::string name, Value parameter) {
  if (auto* script = Script("ConntectProcess_Game AddProc param"))
    script->AddProc(std::move(name), std::move(parameter));
}
void GameServerConnect::AddProc(std::string name, Routine routine) {
  if (auto* script = Script("ConntectProcess_Game AddProc routine"))
    script->AddProc(std::move(name), std::move(routine));
}
void GameServerConnect::DoneProc() {
  if (auto* script = Script("ConntectProcess_Game DoneProc")) script->DoneProc();
}
void GameServerConnect::DeleteAllProc() {
  if (auto* script = Script("ConnectProcess_Game DeleteAllProc")) script->DeleteAllProc();
}
void GameServerConnect::StopCurrentProc() {
  if (auto* script = Script("ConntectProcess_Game StopCurrentProc")) script->StopCurrentProc();
}
void GameServerConnect::StopNetworkProcScript(std::string_view name) {
  // The name is compared first, so a late call can't stop a procedure that has followed the named
  // one.
  if (auto* script = Script("ConntectProcess_Game StopNetworkProcScript routine"))
    if (script->CurrentProcName() == name) script->StopCurrentProc();
}
std::string GameServerConnect::CurrentProcName() {
  auto* script = Script("ConntectProcess_Game CurrentProcName");
  return script ? script->CurrentProcName() : std::string();
}

}  // namespace client
