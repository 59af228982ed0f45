/*
 * Links a machine's flow with the scene that talks to the server. Requests go out through the
 * scene, and its events come back to the handlers ending in Base, which refresh the money, parse
 * the data, set clientState and then pass the answer on. lastProtocol keeps the latest request so
 * that a timeout can send it again, up to maxRetryCount times. Backup data go out one at a time,
 * with the rest waiting in a queue. InitDelegate has to run before answers can arrive, and
 * GetProbID before the ids are used.
 */
#include "slots/legacy/host/base_client.h"

#include "app/base/log.h"
#include "app/texts/localize.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/common.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/records/parser.h"
#include "zqlibs/text/strings.h"

namespace client::legacy {

FIELDS(BaseClient, showLogParsing, maxRetryCount)
METHODS(BaseClient, SendRestoreData)

namespace {

// Both ids are 0 until GetProbID copies them from the config.
struct OpenedMachine {
  int gameID = 0, probID = 0;
};

// Needs a current scene. Code that may run without one has to test Current() first, as
// ClearDelegate does.
SlotGameScene_HD& Host() { return *SlotGameScene_HD::Current(); }

}  // namespace

int& BaseClient::GameID() { return RunState<OpenedMachine>().gameID; }
int& BaseClient::ProbID() { return RunState<OpenedMachine>().probID; }

void BaseClient::GetProbID() {
  GameID() = SlotGameConfig::Instance().ID;
  ProbID() = SlotGameConfig::Instance().ProbID;
  zqDebug::Log(Format("gameId : {0} ProbID {1}", GameID(),
                      static_cast<CasinoGameInfo::SlotGameID>(ProbID())));
}

void BaseClient::OnEnabled() {
  // A logger that is already set stays in place.
  if (showLogParsing && !SlotGameParser::Logger()) SlotGameParser::Logger() = LogInfo;
}
void BaseClient::OnStarted() {
  zqDebug::Log("BaseClient Start");
  InitDelegate();
}
void BaseClient::OnDestroyed() { ClearDelegate(); }

void BaseClient::InitDelegate() {
  // Removes earlier subscriptions first, so a second call does not have each answer handled twice.
  ClearDelegate();
  SlotGameScene_HD& host = Host();
  host.OnError.Add(this, &BaseClient::OnErrorBase);
  host.OnGameInit.Add(this, &BaseClient::OnInitGameBase);
  host.OnGameStart.Add(this, &BaseClient::OnStartGameBase);
  host.OnGameEnd.Add(this, &BaseClient::OnEndGameBase);
  host.OnGameExit.Add(this, &BaseClient::OnExitGameBase);
  host.OnGameStep.Add(this, &BaseClient::OnBackupData);
  host.OnFreeChargeUpdateMoney.Add(this, &BaseClient::UpdateMoney);
}

void BaseClient::ClearDelegate() {
  // The scene may be gone before this client is destroyed, and then there is nothing to
  // unsubscribe from.
  if (!SlotGameScene_HD::Current()) return;
  SlotGameScene_HD& host = Host();
  host.OnError.RemoveAllOf(this);
  host.OnGameInit.RemoveAllOf(this);
  host.OnGameStart.RemoveAllOf(this);
  host.OnGameEnd.RemoveAllOf(this);
  host.OnGameExit.RemoveAllOf(this);
  host.OnGameStep.RemoveAllOf(this);
  host.OnFreeChargeUpdateMoney.RemoveAllOf(this);
}

void BaseClient::SetBetPerLine(int bet) {
  // Kept here too, because SendMessage_GameStart sends it with the spin.
  betPerLine = bet;
  Host().SetBetPerLine(bet);
}

// --- requests -----------------------------------------------------------------------------------

void BaseClient::SendMessage_GameInit() {
  Host().GameInit(GameID());
  lastProtocol = PROTOCOL_TYPE::GAME_INIT;
  zqDebug::Log("Send GameInit");
}

void BaseClient::SendMessage_GameStart() {
  // The start takes a list of options, and an empty one is replaced by a single 0, which stays in
  // the field for later spins.
  if (gameStartOption.empty()) gameStartOption = {0};
  Host().GameStart(GameID(), betPerLine, selectLine, coinValue, gameStartOption);
  lastProtocol = PROTOCOL_TYPE::GAME_START;
  zqDebug::Log("Send GameStart, Option is " + ArrayExtensions::ToString(gameStartOption, ", "));
}

void BaseClient::SendMessage_GameStartForceFree() {
  // Passes its own option and leaves gameStartOption as it was for the next ordinary spin.
  Host().GameStart(GameID(), betPerLine, selectLine, coinValue, {1});
  lastProtocol = PROTOCOL_TYPE::GAME_START;
  zqDebug::Log("Send GameStartForceFree");
}

void BaseClient::SendMessage_GameEnd() {
  Host().GameEnd(GameID());
  lastProtocol = PROTOCOL_TYPE::GAME_END;
  zqDebug::Log("Send GameEnd");
}

void BaseClient::SendMessage_GameExit() {
  lastProtocol = PROTOCOL_TYPE::GAME_EXIT;
  zqDebug::Log("Send GameExit");
}

void BaseClient::SendMessage_BackupData(Bytes data) {
  // Keeps the steps in order. If A, B and C come quickly, A is sent while B and C wait; the answer
  // to A sends B, and the answer to B sends C.
  if (IsStepOpen())
    BackupDataQueue.push_back(std::move(data));
  else
    SendMessage_Direct_BackupData(data);
}

void BaseClient::SendMessage_Direct_BackupData(const Bytes& data) {
  Host().GameStep(GameID(), data);
  lastProtocol = PROTOCOL_TYPE::BACKUP_DATA;
}

void BaseClient::SendNextBackupData() {
  if (BackupDataQueue.empty()) {
    // The queue is drained. With NONE, a late timeout finds no request to repeat.
    lastProtocol = PROTOCOL_TYPE::NONE;
    return;
  }
  // The data are passed by reference to the front entry, so it may leave the queue only after the
  // call.
  SendMessage_Direct_BackupData(BackupDataQueue.front());
  BackupDataQueue.pop_front();
}

// --- answers ------------------------------------------------------------------------------------

void BaseClient::OnUpdateMoneyBase(int64_t money) {
  CurrentMoney = money;
  OnUpdateMoney(money);
}

void BaseClient::OnInitGameBase(const std::string& initData, const RestoreData& restore) {
  currentRetryCount = 0;
  // The parser needs this id to read the init data.
  probID = ProbID();
  if (initData.empty()) zqDebug::LogError("initData is null.");
  // The balance is taken from the process, not from the answer's own data.
  UpdateMoney(SlotGameProcess::Instance().TotalBit());
  // The values fill InitAnswer by position: the init record, the restored main and free results,
  // the coin value, the step data and the jackpot. A new field has to be added at the same place
  // in both.
  const InitAnswer answer{SlotGameParser::ParseGameInitFromBase64(initData, probID),
                          SlotGameParser::ParseGameStartFromBase64(restore.restoreMainData),
                          SlotGameParser::ParseGameStartFromBase64(restore.restoreFreeData),
                          restore.restoreCoinValue,
                          restore.restoreStepData,
                          Host().jackpot};
  // An answer without a record is still passed on, so OnInitGame has to test info, and lineCount
  // keeps its old value.
  if (answer.info)
    lineCount = answer.info->PayLineCount();
  else
    zqDebug::LogError("GameInitInfo is null.");
  clientState = CLIENT_STATE::GAME_INITED;
  OnInitGame(answer);
}

void BaseClient::OnStartGameBase(const std::string& data) {
  currentRetryCount = 0;
  zqDebug::Log("GameStart success");
  // Empty data end here, before the state changes and without a call of OnStartGame. Data that
  // can't be parsed do get through, as a null result that OnStartGame must handle.
  if (data.empty()) return zqDebug::LogError("data is null.");
  // Done before parsing, so the balance is right even if the record turns out to be unreadable.
  UpdateMoney(SlotGameProcess::Instance().TotalBit());
  Held<SlotInfoGameStart> result = SlotGameParser::ParseGameStartFromBase64(data);
  if (!result) {
    zqDebug::Log("GameStart data : " + data);
    zqDebug::LogError("GameStartInfo is null.");
    DebugLog::KELog("GameStart data : " + data);
  }
  clientState = CLIENT_STATE::GAME_STARTED;
  OnStartGame(result);
}

void BaseClient::OnEndGameBase() {
  // Any answer to init, start or end clears the count, so the limit applies to timeouts in a row.
  currentRetryCount = 0;
  zqDebug::Log("GameEnd success");
  UpdateMoney(SlotGameProcess::Instance().TotalBit());
  clientState = CLIENT_STATE::GAME_ENDED;
  OnEndGame(Host().jackpot);
}

void BaseClient::OnExitGameBase() {
  zqDebug::Log("GameExit success");
  clientState = CLIENT_STATE::LOGINED;
  OnExitGame();
}

void BaseClient::OnBackupData(bool success) {
  if (!success) return;
  zqDebug::Log("OnBackupData success");
  SendNextBackupData();
}

void BaseClient::OnErrorBase(int code, const std::string& message) {
  zqDebug::LogError(Format("Error-Code:{0} msg:{1}", code, message));
  // Other codes are logged and change nothing in the state or the retries.
  if (code == SlotGameScene_HD::kTimeOutCode) OnError_ServerTimeout();
}

void BaseClient::OnError_ServerTimeout() {
  // A step that timed out is not sent again. The next one takes its place, and this doesn't count
  // as a retry.
  if (IsStepOpen()) return SendNextBackupData();
  // With a limit of 3, the first three timeouts send the request again and the fourth reports the
  // error.
  if (currentRetryCount >= maxRetryCount) {
    zqDebug::LogError(Format("Retry count is reached the limits, {0}", lastProtocol));
    clientState = CLIENT_STATE::GAME_ERROR;
    return OnError(ERROR_TYPE::SERVER_NOT_RESPONSE, lastProtocol);
  }
  switch (lastProtocol) {
    case PROTOCOL_TYPE::GAME_INIT: SendMessage_GameInit(); break;
    case PROTOCOL_TYPE::GAME_START: SendMessage_GameStart(); break;
    case PROTOCOL_TYPE::GAME_END: SendMessage_GameEnd(); break;
    // The remaining kinds, such as an exit, are not repeated and not counted.
    default: return;
  }
  // The retry is counted inside this log call. If the line is removed, the count has to move
  // elsewhere, or the limit is never reached.
  zqDebug::LogError(
      Format("Retry SendMessage, {0}, {1} times.", lastProtocol, ++currentRetryCount));
}

// --- boxes --------------------------------------------------------------------------------------

void BaseClient::POPUP_ErrorFinder(std::string message) {
  SlotGameProcess::Instance().ShowMessageBox(std::move(message));
}
// The flow can't go on without the record.
void BaseClient::POPUP_ErrorParsingData() {
  // Shows the text and takes the player back to the lobby, unlike the plain boxes.
  SlotGameProcess::Instance().ErrorMoveSlotLobby(
      LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDDATA"));
}
void BaseClient::POPUP_NoticeMoneyNotEnough() {
  SlotGameProcess::Instance().ShowMessageBox(
      LocalizeWapper::GetString("TEXT_SLOTPROC_MSG_NEEDMONEY"));
}
// This notice and the two for versions go to the log alone and show the player no box.
void BaseClient::POPUP_ErrorServerNotResponse(int protocol) {
  zqDebug::LogWarning(Format("The server does not answer request {0}", protocol));
}
void BaseClient::POPUP_ErrorCommonVersion() {
  zqDebug::LogWarning("The design is of another version than the client");
}
void BaseClient::POPUP_ErrorSpecificVersion(int clientVersion, int designVersion) {
  zqDebug::LogWarning(
      Format("The theme is of version {0}, its design of {1}", clientVersion, designVersion));
}

}  // namespace client::legacy
