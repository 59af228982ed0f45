/*
 * Sets the table up, connects it to the server's messages and clears it between hands. Creation
 * draws the room, and the setup routine then loads resources and applies the room's state. Notices
 * are handled on arrival, queued as steps in _procScript, or both. Four kinds that may come while
 * bLoading is set are parked in the shared game queue and replayed one a frame afterwards. Coming
 * back after a lost connection drops the pending steps and goes through the same drawing and
 * applying again.
 */
#include "app/base/proc_script.h"
#include "app/data/game_code.h"
#include "app/data/room_request.h"
#include "app/device/platform_log.h"
#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "engine/content/word_table.h"
#include "engine/ui/layout.h"
#include "protocol/Kavrin/Lobby/BroadCastMessage_Send_Req.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/game_network_handler.h"
#include "tables/base/game_queue_manager.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/base/table_messages.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/popups/table_boxes.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/bet_views.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

FIELDS(CardTableController, Image_bi, info_jackpot, Text_BetMoney_Total, Text_BetMoney_Call,
       Text_JackpotMoney, InviteFriendsBtn, Image_Boss, Button_GameStart, ResultObj,
       ServerNoticeObj, Box_MyFullScore, Text_MyFullScore, Box_BetButton, popupEmoticon,
       Box_RoomInfo, MainCanvas, AllinAngel, chance_allin, chance_jokbohigh, chance_jokbolow,
       gradeScoreList, Friends_side, Button_move, Button_out, Button_Cancel_Invite, getGold,
       GoldBankOverIcon, GameStartMessage)
METHODS(CardTableController, OnButtonGameStart, CheckGoldRoomStartMessage, OnButtonExit,
        OnButtonMovingRoom, BackButtonUp, HidePopup, OnButtonShowGameRoomInfo, RunAutoBetting,
        OnButtonEmoticon, MakeSendEmoticonEnabled, OnButtonPlayerPopupInfo_0,
        OnButtonPlayerPopupInfo_1, OnButtonPlayerPopupInfo_2, OnButtonPlayerPopupInfo_3,
        OnButtonPlayerPopupInfo_4, OnButtonInviteFriends, ConfirmInviteFriendlyGame_Accept,
        OnButtonCancelInvite, TestMessage)

// --- setting up ---------------------------------------------------------------------------------

void CardTableController::OnCreated() {
  Base::OnCreated();
  // The script has to exist before steps are added or deleted: DeleteAllProc uses it unchecked.
  _procScript = ProcScript::AddTo(*this);
  AudioListener::Current().volume = 1;
  HideSpinner();
  Managers::Sound().StopBGM();
  // While this is set, QueueUnlessLoading parks its notices and OnFrame replays none, so no hand
  // starts on a half-built table.
  bLoading = true;
  Room().pGameController = this;
  CreateScoreList();
  InitAllinAngelUI();
  SetShown(getGold, false);
  DrawRoom();
  bLoading = false;
}

// Serves the first entry as well as ReEntry, so it starts from nothing and relies on no earlier
// drawing.
void CardTableController::DrawRoom() {
  SendEmoticonDisable = MyBettingComplete = false;
  SetShown(Button_GameStart, false);
  // Hiding the whole table first makes sure that a seat emptied in the meantime does not stay on
  // show.
  ShowAllPlayers(false);
  ShowAllActivePlayers();
  RefreshJackpotMoney();
  OneGame_Initialize();
  // The exchange reads the flag and clears it in one go, so one request to reload leads to one
  // reload.
  if (std::exchange(Room().NeedRoomReload, false)) ReloadGameRoomInfo();
  Request_RoomGameInfo();
}

// The stages run strictly one after another: the room's state is applied once the resources are
// loaded, and Ready comes last.
Routine CardTableController::SetUp() {
  co_await Base::SetUp();
  co_await LoadResources();
  SendGameLog();
  ApplyRoom();
  Ready();
}

void CardTableController::ApplyRoom() {
  CheckStartButton();
  RefreshWaitUser();
  CheckRoomType();
  CheckLossMoneyLimit();
  MarkFoldedSeats();
}

// Once anybody shows a card, a seat that shows none is out of the hand.
bool CardTableController::HasFolded(const GameRoomInfo::Player& player) const {
  // With one seat showing a 7 and another only backs, the second counts as folded. While everybody
  // has only backs, nobody does, unless bFold says so. An empty card list shows no card either.
  auto showsCard = [](const GameRoomInfo::Player& each) {
    return std::ranges::any_of(each.cardList, [](int card) { return card != BackCardNum; });
  };
  return player.bFold != 0 ||
         (!showsCard(player) && std::ranges::any_of(Room().RoomInfo.uiGame, showsCard));
}

void CardTableController::MarkFoldedSeats() {
  // The room's record and the spacing of the hand are set together from one answer, also for seats
  // that have not folded, so old marks are cleared.
  for (const GameRoomInfo::Player& player : Room().RoomInfo.uiGame) {
    const bool folded = HasFolded(player);
    Room().UpdatePlayerThisGameDieInfo(player.seatNum, folded);
    ChangePlayerHandGridSpace(player.seatNum, folded);
  }
}

// --- a lost network -----------------------------------------------------------------------------

void CardTableController::NetworkReachability_ResetGameState() {
  // Running routines stop before the waiting steps are deleted and the room is emptied; otherwise
  // a step halfway through could go on with a room that has been reset.
  StopAllRoutines();
  CancelInvoke();
  DeleteAllProc();
  Room().OutRoom_Initialize();
}

// The hand has gone on without the player, so the table is drawn anew.
void CardTableController::ReEntry(const Kavrin::PokerReEnterRoomInfo& info) {
  // The order matters: old steps have to be gone before the base class takes in the new room, and
  // that has to be done before the table is drawn from it.
  NetworkReachability_ResetGameState();
  Base::ReEntry(info);
  DrawRoom();
  ApplyRoom();
  // Where he was to go next holds only for a departure that is still reserved.
  GameRoomDatas& rooms = Managers::Data().GameRoom();
  // Without a reserved exit, both the invitation and the room move are dropped. With one, an
  // accepted invitation is confirmed again, a chosen room move is kept, and a plain exit clears
  // the move.
  if (!ReserveExitRoom()) {
    rooms.AcceptinvitationInfo = nullptr;
    ForgetRoomMove();
  } else if (rooms.AcceptinvitationInfo) {
    ConfirmInviteFriendlyGame_Accept();
    // A player who is in the hand has the choice ended by GameOverResult_Ntf. One who is not need
    // not wait for that, so it ends now.
    if (!Room().IsThisGameJoin(Room().MySeatNum)) EndInviteChoice();  // the result is on show
  } else if (!rooms.AcceptMoveRoomInfo) {
    ForgetRoomMove();
  }
}

// --- messages -----------------------------------------------------------------------------------

template <class T>
bool CardTableController::QueueUnlessLoading(Msg<T> m) {
  // The result is true when the message can be handled at once. During loading it is false, and
  // Replay starts the step later instead.
  if (std::is_same_v<T, Kavrin::EnterRoom_Ntf> && Game().code == GAME_CODE_POKER)
    DebugLog::KELog(Format("EnterRoom_Ntf : {0}", bLoading));
  // The check for a message already in the queue keeps the same one from being parked, and later
  // replayed, twice.
  if (bLoading && !Managers::GameQueue().Contains(m)) {
    Managers::GameQueue().Add(m);
    DebugLog::KELog(
        Format("bLoading == true ------------------------------> {0}", T::StaticClass().name));
  }
  return !bLoading;
}

// The answers to the table's other requests say nothing that the notices after them don't, and the
// start of a kick vote is not shown.
void CardTableController::OnEnabled() {
  using Table = CardTableController;
  // A method alone runs on arrival, and a STEP waits its turn in the script. Where both are given,
  // the method does what can't wait: GameOverResult_Ntf takes the savings while its step still
  // stands behind the last bets.
  TableMessages on(this, _procScript);
  on(&Table::QueueUnlessLoading<Kavrin::EnterRoom_Ntf>, STEP(Proc_EnterRoom_Ntf));
  on(&Table::MovingRoom_Ans);
  on(&Table::ImageChat_Ntf);
  on(&Table::UserOutRoom_Ntf, STEP(Proc_UserOutRoom_Ntf));
  on(&Table::OutRoom_Ans);
  on(&Table::ExitSubscript_Ntf);
  on(&Table::QueueUnlessLoading<Kavrin::StartBtnEnable_Ntf>, STEP(Proc_StartBtnEnable_Ntf));
  on(&Table::QueueUnlessLoading<Kavrin::StartCard_Ntf>, STEP(Proc_StartCard_Ntf));
  on(&Table::QueueUnlessLoading<Kavrin::DistCard_Ntf>, STEP(Proc_DistCard_Ntf));
  on(STEP(Proc_BettingTurn_Ntf));
  on(STEP(Proc_UserBetting_Ntf));
  on(STEP(Proc_UserBetting_Ans));
  on(STEP(Proc_BDCardExchangeStart_Ntf));
  on(STEP(Proc_BDCardExchange_Ntf));
  on(STEP(Proc_BDCardExchange_Ans));
  on(&Table::GameOverResult_Ntf, STEP(Proc_GameOverResult_Ntf));
  on(STEP(Proc_JackpotMoney_Ntf));
  on(&Table::BanishVote_Ans);
  on(&Table::BanishVoteResult_Ntf);
  on(&Table::Banish_Ans);
  on(&Table::BanishCancel_Ans);
  on(&Table::BanishRemindCount_Ntf);
  on(STEP(Proc_EndGame_Ntf));
  on(&Table::RoomHistory_Ans, STEP(Proc_RoomHistory));
  on(&Table::OverMoney_InGame_Ntf, STEP(Proc_OverMoney));
  on(&Table::UserProfile_InGame_Ans);
  on(STEP(Proc_PromotionEnd_Ntf));
  on(STEP(Proc_PromotionUserInit_Ntf));
  on(&Table::Buddy_ConnectCheck_Ans);
  on(&Table::InviteFriendlyGame_Ans);
  on(&Table::Restriction_Status_Ntf);
  on(&Table::InviteFriendlyGame_Ntf);
  on(STEP(_MoneyInsurance));
  Managers::NetworkReachability().OnNetworkReachability_ResetGameState.AddUntilDisabled(
      this, &Table::NetworkReachability_ResetGameState);
}

// One parked message a frame, the oldest first.
void CardTableController::OnFrame() {
  if (bLoading) return;
  // Each message is held by value, so it survives its removal from the queue. The loop ends right
  // after a replay because the list has then changed; a message of another type is passed over and
  // stays.
  for (Msg<IRuxMsg> parked : Managers::GameQueue().GetList())
    if (Replay(parked)) return;
}

bool CardTableController::Replay(const Msg<IRuxMsg>& parked) {
  // The message type follows from the step's parameter. If the cast fails, the message stays
  // queued and the next type is tried.
  auto replayAs = [&]<class T>(const char* name, Routine (CardTableController::*step)(Msg<T>)) {
    Msg<T> m = std::dynamic_pointer_cast<T>(parked);
    if (!m) return false;
    Managers::GameQueue().Remove(parked);
    _procScript->AddProc(name, step, m);
    return true;
  };
  // These four types must match those registered with QueueUnlessLoading in OnEnabled. A type
  // parked there but absent here would stay in the queue unplayed.
  return replayAs(STEP(Proc_EnterRoom_Ntf)) || replayAs(STEP(Proc_StartBtnEnable_Ntf)) ||
         replayAs(STEP(Proc_StartCard_Ntf)) || replayAs(STEP(Proc_DistCard_Ntf));
}

void CardTableController::AddProc(std::string procName, Routine step) {
  // Without a script the step is dropped, not kept for later.
  if (_procScript) _procScript->AddProc(std::move(procName), std::move(step));
}

void CardTableController::DeleteAllProc() { _procScript->DeleteAllProc(); }

// --- between hands ------------------------------------------------------------------------------

namespace {

// Both amounts are set before InitData, so that the pool is built to them.
void Refill(Ref<ObjectPool> pool, int most, int target) {
  if (!pool) return;
  pool->pooledAmount = most;
  pool->targetAmount = target;
  pool->InitData();
}

}  // namespace

// Empties the table itself; the room's own data has a separate method of the same name. DrawRoom
// calls this before the folded seats are marked, as the hand grids are set back to unfolded here.
void CardTableController::OneGame_Initialize() {
  for (int position = 0; position < std::ssize(PlayerObj); ++position) {
    RemoveGridChild(position);
    if (auto panel = PanelAt(position)) panel->InitGrid_HandCard(position, false);
    Show_AllinIcon(position, false);
    Show_SideBetIcon(position, false);
    Show_MaxIcon(position, false);
  }
  ClearPanelList();
  RemoveBetChips();
  // The pools are refilled after the hands and the bet chips have been taken off the table.
  Refill(CardPoolHelper->CardPool, CardMax, CardTarget);
  Refill(PartOf<ObjectPool>(ChipPool), ChipMax, ChipTarget);
  RefreshTotalBetInfo();
  CreateAllBetButtonDisable();
  ShowResultBox({}, false);
  // The code -1 stands for no hand, and the list loses its highlight.
  ChangeScoreList(-1);
  RefreshPercent(nullptr);
  for (const auto& chance : {chance_allin, chance_jokbohigh, chance_jokbolow})
    SetShown(chance, false);
  MyBettingComplete = false;
  // A hand can end during the player's turn; its timer must not fold him in the next one.
  StopUserBettingDelay();
  CheckRoomType();
  HideTurnMarks();
  for (const Ref<SceneObject>& box : Box_MyFullScore) SetShown(box, false);
  RestTurnBackgrounds();
}

// --- logs ---------------------------------------------------------------------------------------

void CardTableController::SendGameLog() const {
  PlatformLog::SendLog(
      Format("Enter_{0}{1}", Game().logWord, MoneyText(Room().RoomInfo.ri.seedMoney)));
}

void CardTableController::SendPlayLog(int count, std::string_view event) {
  // Only the counts listed in LogPlayCnt are reported. If 10 is among them, the tenth play sends
  // "10" followed by the event, and the eleventh sends nothing unless it is listed too.
  if (std::ranges::count(LogPlayCnt, count) > 0)
    PlatformLog::SendLog(Format("{0}{1}", count, event));
}

void CardTableController::TestMessage() const {
  Kavrin::Lobby::BroadCastMessage_Send_Req request;
  request.broadCastMessageInfo.sender_Nickname = "Tester";
  request.broadCastMessageInfo.sender_PlayerID = "tester";
  request.broadCastMessageInfo.message = "Popup_EventNotice";
  request.broadCastMessageInfo.gameCode = GAME_CODE_BADUKI;
  request.broadCastMessageInfo.seedMoney = 100'000'000'000;
  // The message goes out over the game connection at a poker table and over the lobby's at others.
  if (Game().code == GAME_CODE_POKER)
    SendToGame(request);
  else
    SendToLobby(request);
}

void CardTableController::Describe(Description& out) {
  const GameRoomInfo& room = Room();
  const auto& info = room.RoomInfo.ri;  // friends enter a room by a number of its own
  out.Line(Utils::Localize::GameCodeTo(Game().code));
  if (room.RoomNum() != 0) {
    out.Add(Format("room {0}, ante {1:N0}", info.roomPWD != 0 ? info.roomPWD : room.RoomNum(),
                   info.seedMoney));
    if (room.MySeatNum == -1) out.Add("watching");
  }
  // The timer bar at position 0 tells of the player's own turn. Without a seat he is watching, and
  // a bar there would be somebody else's.
  if (room.MySeatNum != -1 && IsShown(ItemAt(TurnTimeBar, 0))) out.Add("your turn");
  out.Label(Text_BetMoney_Total, "Pot " + Text_BetMoney_Total->text);
  out.Label(Text_BetMoney_Call, "to call " + Text_BetMoney_Call->text);
  out.Label(Text_JackpotMoney, "Jackpot " + Text_JackpotMoney->text);
  if (Ref<Text> left = PartOf<Text>(CardCnt)) out.Label(left, left->text + " cards in the deck");
  for (int position = 0; position < std::ssize(PlayerObj); ++position)
    if (Ref<Text> hand = ItemAt(Text_MyFullScore, position))
      out.Label(hand, Say("{0} has: {1}", PanelAt(position)->Text_ID->text, hand->text));
  for (const auto& button : Box_BetButton->GetComponentsInChildren<BetButtonController>())
    out.Label(button->GetComponent<Button>(), button->InWords());
}

}  // namespace client
