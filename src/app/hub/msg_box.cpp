/*
 * Shows the player, one at a time, messages that wait in a queue for the lobby. Enqueuing or
 * SetReady starts ProcessQueue, a routine that waits frame by frame until the queue is ready, no
 * box is open and the lobby is there. It then hands the front message to QueueProcess, which picks
 * a text or popup by the message's type. Two things hold the next message back: readyShow, and the
 * box that ShowMessage records in LatestMessage. Refused table entries end in ShowEntryError,
 * whether they come from the queue or straight through EnterGameRoom_Error.
 */
#include "app/hub/msg_box.h"

#include "app/base/log.h"
#include "app/data/mediator.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/texts/time.h"
#include "features/security/popup_loss_limit_alarm.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/flows/popup_not_enough_chip.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_scene_root.h"
#include "protocol/Kavrin/BErrorCode.h"
#include "protocol/Kavrin/Baccarat/BaccaratLeaveRoom_Ans.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Ans.h"
#include "protocol/Kavrin/BlackJack/BlackJackLeaveRoom_Ans.h"
#include "protocol/Kavrin/BlackJack/BlackJackQuickStart_Ans.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GameOverResult.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Ans.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Ans.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Ans.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/MovingRoom_Ans.h"
#include "protocol/Kavrin/QuickStart_Ans.h"
#include "protocol/Kavrin/ReconnectGameServer_Ans.h"
#include "protocol/Kavrin/Taisai/TaisaiLeaveRoom_Ans.h"
#include "protocol/Kavrin/Taisai/TaisaiQuickStart_Ans.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"

namespace client {

FIELDS(MsgBoxManager)

// --- the queue ----------------------------------------------------------------------------------

void MsgBoxManager::EnqueueInfo(Msg<IRuxMsg> info) {
  // While the queue is not ready the message is only stored; SetReady starts the routine for it
  // later.
  queuePopupInfo.push_back(std::move(info));
  if (readyShow) Restart();
}
void MsgBoxManager::EnqueueInfoFront(Msg<IRuxMsg> info) {
  // Several messages put in front one after another come out in reverse order: A, then B, shows B
  // first.
  queuePopupInfo.push_front(std::move(info));
  if (readyShow) Restart();
}

bool MsgBoxManager::HasInfoInQueue(std::string_view msg) const {
  return GetInfoFromQueue(msg) != nullptr;
}
Msg<IRuxMsg> MsgBoxManager::GetInfoFromQueue(std::string_view msg) const {
  // Searches from the front, so of several messages with one name it finds the one that would be
  // shown first.
  for (const Msg<IRuxMsg>& info : queuePopupInfo)
    if (info->GetMessageName() == msg) return info;
  return nullptr;
}
void MsgBoxManager::RemoveQueueInfo(std::string_view msg) {
  // Takes out every waiting message of that name. The one being handled has already left the queue
  // and is not affected.
  std::erase_if(queuePopupInfo,
                [&](const Msg<IRuxMsg>& info) { return info->GetMessageName() == msg; });
}
void MsgBoxManager::RemoveQueueAll() { queuePopupInfo.clear(); }

void MsgBoxManager::SetReady() {
  DebugLog::KELog("MsgBoxManager : SetReady");
  readyShow = true;
  // Needed because ProcessQueue ends when the queue runs empty: a message enqueued after that,
  // while not ready, has no routine waiting for it.
  Restart();
}
void MsgBoxManager::SetNotReady() {
  DebugLog::KELog("MsgBoxManager : SetNotReady");
  // The routine is not stopped. It reads the flag before each message and idles until the flag is
  // set again, and a box that is already open stays.
  readyShow = false;
}

void MsgBoxManager::Restart() {
  // Going on would stop the very routine whose handler is making this call. LeaveRoom_Ans gets
  // here through SetReady.
  if (isProcessing_) return;  // called by what the queue shows: it goes on by itself
  // Stopping the old routine first keeps a single one on the queue; two would both take messages
  // from it.
  routine_.Stop();
  routine_ = StartRoutine(ProcessQueue());
}

namespace {

// Kept for the whole run rather than in MsgBoxManager, so that the free functions below can reach
// it. It holds only the newest opening.
struct LatestMessage {
  RoutineHandle opening;
};

// Any message box holds the queue, also one that has taken the place of the queue's own: the next
// one would take its place in turn.
bool IsMessageOpen() {
  // The handle covers the time between ShowMessage and the end of the frame, when the box is asked
  // for but does not exist yet. Without it the queue could go on to the next message in that gap.
  return RunState<LatestMessage>().opening.IsRunning() || PopupCommonMsg_Title::IsOpen();
}

// Takes the strings by value: the routine resumes after its caller has returned, when references
// to the caller's strings would be dangling.
Routine Open(std::string title, std::string text) {
  co_await EndOfFrame();  // whoever refuses an entry may still close what is open
  Managers::Popup().CreateBasicMsgPopup(std::move(title), std::move(text));
}

}  // namespace

Routine MsgBoxManager::ProcessQueue() {
  // The player may be taken out of the lobby while a message is open, and the next ones wait on.
  auto isInLobby = [] {
    return Managers::Context().LobbyScene() && !Managers::Scene().IsLeavingScene();
  };
  // Tested again after each wait, since RemoveQueueAll or RemoveQueueInfo may have emptied the
  // queue in the meantime.
  while (!queuePopupInfo.empty()) {
    if (!readyShow || IsMessageOpen() || !isInLobby()) {
      co_await EndOfFrame();
      continue;
    }
    // The message leaves the queue before it is handled, so a handler may add to or clear the
    // queue. The local keeps the message alive for the reference that QueueProcess gets.
    Msg<IRuxMsg> info = std::move(queuePopupInfo.front());
    queuePopupInfo.pop_front();
    // Set only while the handler runs, not for as long as its popup is open; after that,
    // IsMessageOpen and readyShow hold the queue.
    isProcessing_ = true;
    Try(info->GetMessageName(), [&] { QueueProcess(*info); });
    isProcessing_ = false;
  }
}

// --- what each message shows --------------------------------------------------------------------

namespace {

template <class M>
const M* As(const IRuxMsg& info) {
  // Null when the message is of another type, which is what the chain in QueueProcess tests.
  return dynamic_cast<const M*>(&info);
}

std::string Translated(std::string_view key) { return LocalizeWapper::GetString(key); }

void ShowMessage(std::string_view titleKey, std::string text) {
  // Returns before the box is open. Recording the handle is what makes the queue wait for it, so
  // boxes meant to hold the queue should come through here.
  RunState<LatestMessage>().opening = Forget(Open(Translated(titleKey), std::move(text)));
}

void TellWhyHoldemEnded(int errorCode) {
  using enum Kavrin::BErrorCode;
  // A code that is not listed shows nothing, so other ways of leaving stay silent. Unlike
  // LeaveRoom_Ans, this does not touch readiness: its boxes hold the queue through LatestMessage
  // alone.
  constexpr std::pair<Kavrin::BErrorCode, std::string_view> kTexts[] = {
      {ErrorCode_BettingPassCountZero, "TEXT_NOTICE_CODE_BET_COUNT_ZERO"},
      {NoticeCode_LeaveRoomByDeleted, "TEXT_NOTICE_CODE_FORCE_MOVE"},
      {NoticeCode_LeaveRoomByNotEnoughChip, "TEXT_QUICKSTART_ANS_E1008"},
      {NoticeCode_ForceMoveToLobby, "TEXT_NOTICE_CODE_FORCE_MOVE"},
      {NoticeCode_Banished, "TEXT_NOTICE_CODE_BANISHED"}};
  for (auto [code, key] : kTexts)
    if (static_cast<int>(code) == errorCode)
      ShowMessage("POPUP_COMMON_ALARM_TITLE", LocalizeWapper::Format(key, errorCode));
}

// The game code of the place that the player is in.
int CurrentGameCode() {
  // The answer depends on when it is asked. Handlers run in the lobby, perhaps long after the
  // message came, so this is the player's place at that time and not where the message arose.
  auto place = Managers::Locator().FindLast<ILocation_GameRelatedData>();
  return place ? place->GameCode() : GAME_CODE_NULL;
}

}  // namespace

void MsgBoxManager::QueueProcess(const IRuxMsg& info) {
  // Chosen by the message's type alone. The entry answers are not tested for success, so only
  // refused ones belong in the queue. Where an answer carries no channel, room type or password, 0
  // stands for unknown. MovingRoom_Ans names no game either, so the current place supplies it.
  if (auto* m = As<Kavrin::Lobby::Maintenance_Ntf>(info))
    Maintenance_Ntf(*m);
  else if (auto* m = As<Kavrin::UserOutRoom_Ntf>(info))
    UserOutRoom_Ntf(*m);
  else if (As<Kavrin::GameOverResult>(info))
    ShowMessage("TEXT_MSGMANAGER_Z_ALARM", Translated("TEXT_MSGMANAGER_Z_MSG"));
  // --- left a casino table
  else if (auto* m = As<Kavrin::Baccarat::BaccaratLeaveRoom_Ans>(info))
    LeaveRoom_Ans(m->errorCode, GAME_CODE_BACCARAT);
  else if (auto* m = As<Kavrin::BlackJack::BlackJackLeaveRoom_Ans>(info))
    LeaveRoom_Ans(m->errorCode, GAME_CODE_BLACKJACK);
  else if (auto* m = As<Kavrin::Taisai::TaisaiLeaveRoom_Ans>(info))
    LeaveRoom_Ans(m->errorCode, GAME_CODE_TAISAI);
  else if (auto* m = As<Kavrin::Holdem::HoldemLeaveRoom_Ans>(info))
    TellWhyHoldemEnded(m->errorCode);
  // --- could not enter a table
  else if (auto* m = As<Kavrin::Baccarat::BaccaratQuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, GAME_CODE_BACCARAT, 0, 0, 0);
  else if (auto* m = As<Kavrin::BlackJack::BlackJackQuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, GAME_CODE_BLACKJACK, 0, 0, 0);
  else if (auto* m = As<Kavrin::Taisai::TaisaiQuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, GAME_CODE_TAISAI, 0, 0, 0);
  else if (auto* m = As<Kavrin::Lobby::Lobby_QuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, m->quickStartInfo.gameCode, m->quickStartInfo.channelNo,
                        static_cast<int>(m->quickStartInfo.roomType), m->quickStartInfo.roomPWD);
  else if (auto* m = As<Kavrin::QuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, m->quickStartInfo.gameCode, m->quickStartInfo.channelNo,
                        static_cast<int>(m->quickStartInfo.roomType), m->quickStartInfo.roomPWD);
  else if (auto* m = As<Kavrin::Lobby::Lobby_CasinoQuickStart_Ans>(info))
    EnterGameRoom_Error(m->errorCode, m->casinoQuickStartInfo.gameCode,
                        m->casinoQuickStartInfo.channelNo, 0, 0);
  else if (auto* m = As<Kavrin::ReconnectGameServer_Ans>(info))
    EnterGameRoom_Error(m->errorCode, m->gameCode, 0, 0, 0);
  else if (auto* m = As<Kavrin::MovingRoom_Ans>(info))
    EnterGameRoom_Error(m->errorCode, CurrentGameCode(), 0, 0, 0);
  else
    DebugLog::KELog("MsgBoxManager : nothing to show for " + std::string(info.GetMessageName()));
}

void MsgBoxManager::Maintenance_Ntf(const Kavrin::Lobby::Maintenance_Ntf& m) {
  // Step 3 gets a box that holds the queue. Other steps get a passing notice with the remaining
  // minutes, which is not recorded in LatestMessage.
  if (m.info.step == 3) {
    ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_MSGMANAGER_MAIN_N_MSG1"));
    return;
  }
  Managers::Popup().ShowAlramPopup(
      LocalizeWapper::Format("TEXT_MSGMANAGER_MAIN_N_MSG",
                             Utils::Time::MinutesText(m.info.remainTime)),
      5);
}

void MsgBoxManager::UserOutRoom_Ntf(const Kavrin::UserOutRoom_Ntf& m) {
  if (m.reason == Kavrin::REASON_OUTROOM::REASON_OUTROOM_BANNED) {
    ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_NOTICE_CODE_BANISHED"));
    return;
  }
  // For other reasons the limits may explain it. Without an entry for the current game nothing is
  // shown; with one, ActivateLossLimitMoneyPopup decides by the block type whether an alarm opens.
  // The return keeps a second entry for the same game from opening another.
  int gameCode = CurrentGameCode();
  for (const Kavrin::LawLimitMoneyInfo& limit : Managers::Data().LawLimitMoney().lawLimitMoneyList)
    if (limit.gameCode == gameCode) {
      MyInfo::Instance().ActivateLossLimitMoneyPopup(gameCode, 0, 0);
      return;
    }
}

// --- left a casino table ------------------------------------------------------------------------

namespace {

constexpr int64_t kFewChips = 100;  // with less, the player is offered chips instead of a table

// Passed as the button's callback, so the game code is looked up when the player presses, not when
// the box opens.
void StartAnotherGame() { CreateRoom(CasinoQuickStart(CurrentGameCode())); }

}  // namespace

void MsgBoxManager::LeaveRoom_Ans(int errorCode, int gameCode) {
  using enum Kavrin::BErrorCode;
  // Paths that break reach SetReady at the end. Paths that return have opened a popup of their own
  // and leave the queue not ready, so it stays held until SetReady is called from elsewhere. A new
  // case must choose between the two.
  SetNotReady();
  if (gameCode == GAME_CODE_BACCARAT) DebugLog::KELog("Messagebox BaccaratLeaveRoom_Ans");
  auto param = std::make_shared<Popup_NotEnoughChip_Param>();
  param->gameCode = gameCode;
  // The balance at the time the message is handled, which may differ from the one at the moment of
  // leaving.
  param->coin = MyInfo::Instance().Coin();
  switch (static_cast<Kavrin::BErrorCode>(errorCode)) {
    case NoticeCode_LeaveRoomByDeleted: Popup_NotEnoughChip::CreatePopup_RoomDestroy(param); return;
    case NoticeCode_LeaveRoomByNotEnoughChip:
      if (param->coin < kFewChips) break;
      Popup_NotEnoughChip::CreatePopup_NotEnoughChip(param);
      return;
    case ErrorCode_BettingPassCountZero:
      // Only Taisai explains this code; for baccarat and blackjack the player returns without a
      // message.
      if (gameCode != GAME_CODE_TAISAI) break;
      ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_NOTICE_CODE_BET_COUNT_ZERO"));
      break;
    case NoticeCode_ForceMoveToLobby:
      ShowMessage("POPUP_COMMON_ALARM_TITLE",
                  LocalizeWapper::Format("TEXT_NOTICE_CODE_FORCE_MOVE", errorCode));
      break;
    case NoticeCode_Banished:
      Managers::Popup().CreateTwoBtnMsgPopup(Translated("POPUP_COMMON_ALARM_TITLE"),
                                             Translated("TEXT_NOTICE_CODE_BANISHED"),
                                             {.txtCancel = Translated("TEXT_MSGMANAGER_START_NOW"),
                                              .onCancel = StartAnotherGame,
                                              .onClose = [] {},  // the back key asks for no table
                                              .bMsgReady = true});
      return;
    default: break;
  }
  // The boxes from ShowMessage do not need the flag, since IsMessageOpen already holds the queue
  // for them. Restart does nothing here while the queue's own routine is running this handler.
  SetReady();
}

// --- could not enter a table --------------------------------------------------------------------

namespace {

using Kavrin::ErrorCode;

// Title and text are keys for Translated, not the words themselves.
struct EntryNotice {
  int code;
  std::string_view title, text;
};
// Read only for codes that the switch in ShowEntryError does not return for; an entry for one that
// it does would never show. The number in a key need not be the code: 1009 uses the E1008 text.
constexpr EntryNotice kEntryNotices[] = {
    {3, "TEXT_SLOT_ENTER_ROOM_ANS_E_T_2", "TEXT_SLOT_ENTER_ROOM_ANS_E3"},
    {4, "TEXT_QUICKSTART_ANS_E_T_2", "TEXT_QUICKSTART_ANS_E4"},
    {107, "TEXT_QUICKSTART_ANS_E_T_1", "TEXT_QUICKSTART_ANS_E107"},
    {108, "TEXT_QUICKSTART_ANS_E_T_1", "TEXT_QUICKSTART_ANS_E108"},
    {1009, "TEXT_EC_IAP_PURCHASE_ANS_E_T", "TEXT_QUICKSTART_ANS_E1008"},
    {1106, "TEXT_QUICKSTART_ANS_E_T_1", "TEXT_QUICKSTART_ANS_E1106"},
    {1801, "TEXT_QUICKSTART_ANS_E_T_2", "TEXT_POPUP_ENTER_FAIL_ENDED"},
    {6051, "TEXT_BCTCT_ENTERROOM_ANS_E_T", "TEXT_BCTCT_ENTERROOM_ANS_E6051"},
    {50401, "TEXT_BCTCT_ENTERROOM_ANS_E_T", "TEXT_BCTCT_ENTERROOM_ANS_E50401"},
};

// The balances that a channel admits; 0 where it is unknown.
struct Admission {
  int64_t min = 0, max = 0;
};
Admission AdmissionOf(int gameCode, int channelNo) {
  // Serves the casino configs, which share the names minChips and maxChips, and turns a missing
  // channel into zeros. Card game configs name them min and max and are read separately.
  auto of = [](const auto* channel) {
    return channel ? Admission{channel->minChips, channel->maxChips} : Admission();
  };
  const CasinoGameChannelDatas& casino = Mediator::CasinoGameChannelList();
  if (IsCardGame(gameCode)) {
    // A card channel number means something only together with the game and the current channel
    // mode, so the result follows the mode the player has selected now.
    auto* channel = Mediator::CardGameChannelList().GetChannelConfigByChannelNo(
        gameCode, LocatorHelper::GetChannelMode(), channelNo);
    return channel ? Admission{channel->config.min, channel->config.max} : Admission();
  }
  if (gameCode == GAME_CODE_BACCARAT) {
    auto* channel = casino.GetChannelConfig<Kavrin::Baccarat::ChannelConfigInfo>(channelNo);
    return of(channel ? &channel->config : nullptr);
  }
  if (gameCode == GAME_CODE_BLACKJACK) {
    auto* channel = casino.GetChannelConfig<Kavrin::BlackJack::ChannelConfigInfo>(channelNo);
    return of(channel ? &channel->config : nullptr);
  }
  if (gameCode == GAME_CODE_TAISAI)
    return of(casino.GetChannelConfig<Kavrin::Taisai::ChannelConfig>(channelNo));
  // Games without channels here have no known limits, and callers then choose a text without an
  // amount.
  return {};
}

void ShowEntryError(int errorCode, int gameCode, int channelNo, int roomType, int roomPass) {
  auto toast = [](std::string_view key) { Managers::Popup().ShowAlramPopup(Translated(key)); };
  // The text says which money is meant.
  bool isChips = LocatorHelper::GetChannelMode() != CARD_GAME_CHANNEL_MODE::FYXCOIN;
  // Every key passed here needs a second text with the suffix: outside chip mode
  // TEXT_POPUPERCTRL_NOTICE_MIN becomes TEXT_POPUPERCTRL_NOTICE_MIN_FYXCOIN.
  auto amountText = [&](std::string key, int64_t amount) {
    return LocalizeWapper::Format(isChips ? key : key + "_FYXCOIN",
                                  Utils::Money::GetMoneyMarkString(amount, 2, " "));
  };
  // Codes that need amounts, popups or silence come first, then the fixed texts of kEntryNotices,
  // and last a general text that includes the code. A case that breaks still reaches the last two.
  switch (static_cast<ErrorCode>(errorCode)) {
    case ErrorCode::ErrorCode_NotEnoughMoney: {
      // Channel numbers start at 1, so 0 means that none is known and there is no minimum to look
      // up.
      if (channelNo < 1) return toast("TEXT_QUICKSTART_ANS_E1008");
      // With a minimum of 5000 the box names that amount; with 0, for an unknown channel, it falls
      // back to the general text rather than asking for 0.
      int64_t min = AdmissionOf(gameCode, channelNo).min;
      return ShowMessage("TEXT_QUICKSTART_ANS_E_T_1",
                         min > 0 ? amountText("TEXT_POPUPERCTRL_NOTICE_MIN", min)
                                 : Translated("TEXT_QUICKSTART_ANS_E1008"));
    }
    case ErrorCode::ErrorCode_OverMoney: {
      int64_t max = AdmissionOf(gameCode, channelNo).max;
      // A maximum of 0 means unknown, not that nothing is admitted, so no amount is named.
      if (max <= 0)
        return toast(isChips ? "TEXT_POPUP_LIMIT_REACH_VCHIP" : "TEXT_POPUP_LIMIT_REACH_VFYXCOIN");
      return ShowMessage("TEXT_ICNB_ENTER_FAIL_T",
                         amountText("TEXT_ICNB_ENTER_FAIL_OVERMONEY", max));
    }
    case ErrorCode::ErrorCode_NotFoundRoom: return toast("TEXT_BCTCT_ENTERROOM_ANS_E1103");
    case ErrorCode::ErrorCode_AlreadyEnterRoom:
      // Only logged: the player gets no message for this code.
      return DebugLog::KELog("EnterGameRoom_Error::ErrorCode.ErrorCode_AlreadyEnterRoom");
    case ErrorCode::ErrorCode_Blocked24LimitMoney:
      // Without a limit that it knows, the alarm would have nothing to say.
      if (int blocking = MyInfo::Instance().LimitBlockGame(); blocking != -1)
        return Popup_LossLimit_Alarm::Open(true, blocking, 0, 0);
      break;
    case ErrorCode::ErrorCode_BlockedLimitMoney:
    case ErrorCode::ErrorCode_BlockedNotEnoughMoney:
      // Without a channel its "Continue" only closes it: it can ask for a card game alone.
      return Popup_LossLimit_Alarm::Open(false, gameCode, IsCardGame(gameCode) ? channelNo : 0,
                                         roomType);
    case ErrorCode::ErrorCode_RD_ExistRoomInfo:
      return ShowMessage("TEXT_ICNB_ENTER_FAIL_T",
                         LocalizeWapper::Format("TEXT_ENTERFRIENDLYGAMEROOM_ANS_E1102", roomPass));
    default: break;
  }
  for (const EntryNotice& notice : kEntryNotices)
    if (notice.code == errorCode) return ShowMessage(notice.title, Translated(notice.text));
  ShowMessage("TEXT_QUICKSTART_ANS_E_T_2",
              LocalizeWapper::Format("TEXT_QUICKSTART_ANS_E_ETC", errorCode));
}

}  // namespace

void MsgBoxManager::EnterGameRoom_Error(int errorCode, int gameCode, int channelNo, int roomType,
                                        int roomPass) {
  // The indicator has been showing since the player asked to enter.
  Managers::Indicator().ShowLoading(false);
  // Also reached by direct callers, outside the queue. A box opened for them still holds the
  // queue, because ShowMessage records it in the shared LatestMessage.
  ShowEntryError(errorCode, gameCode, channelNo, roomType, roomPass);
}

}  // namespace client
