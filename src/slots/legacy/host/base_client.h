#pragma once
// How a machine talks to the slot server: requests go out through the scene's root, and the records
// in the answers arrive parsed at the virtual operations.
#include "app/base/held.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/records/game_init.h"

namespace client {
struct RestoreData;
}

namespace client::legacy {

class BaseClient : public Component {
  COMPONENT(BaseClient, Component)
 public:
  enum class CLIENT_STATE { IDLE, LOGINED, GAME_INITED, GAME_STARTED, GAME_ENDED, GAME_ERROR };
  enum class PROTOCOL_TYPE {
    NONE,
    SIGN_IN,
    DROP_OUT,
    GAME_INIT,
    GAME_START,
    GAME_END,
    GAME_EXIT,
    BACKUP_DATA,
    USER_SELECT
  };
  enum class ERROR_TYPE { ERROR_UKNOWN, SERVER_NOT_RESPONSE };

  CLIENT_STATE clientState = CLIENT_STATE::IDLE;
  PROTOCOL_TYPE lastProtocol = PROTOCOL_TYPE::NONE;  // the request sent last
  std::string userID;
  int probID = 0, probStep = 0;
  // Of the next start request.
  int betPerLine = 1, selectLine = 0, coinValue = 1;
  std::vector<int> gameStartOption;
  int lineCount = 0;
  bool showLogParsing = false;
  int maxRetryCount = 3, currentRetryCount = 0;  // after time-outs
  int64_t CurrentMoney = 0;
  bool IsAutoSpin = false;  // at the last start request
  legacy::QuestData QuestData;
  std::deque<Bytes> BackupDataQueue;  // steps that wait for the answer to the one before

  // Of the machine that was opened last.
  static int& GameID();
  static int& ProbID();
  static void GetProbID();  // takes both from the machine's configuration

  int64_t BetMoney() const {
    return int64_t{betPerLine} * (selectLine < 1 ? lineCount : selectLine);
  }
  void SetBetPerLine(int bet);
  void SetUserID(std::string id) { userID = std::move(id); }
  void UpdateMoney(int64_t money) { OnUpdateMoneyBase(money); }
  void NetworkInitialize() {}
  void InitDelegate();
  void ClearDelegate();

  // --- requests
  void SendMessage_GameInit();
  void SendMessage_GameStart();
  void SendMessage_GameStartForceFree();
  void SendMessage_GameEnd();
  void SendMessage_GameExit();
  void SendMessage_BackupData(Bytes data);  // one at a time
  void SendMessage_Direct_BackupData(const Bytes& data);
  virtual void SendRestoreData(int /*step*/) {}

  // --- boxes
  static void POPUP_ErrorFinder(std::string message);
  static void POPUP_ErrorParsingData();
  static void POPUP_NoticeMoneyNotEnough();
  static void POPUP_NoticeMoneyUnderRecommend() { POPUP_NoticeMoneyNotEnough(); }
  // The player is not troubled with these; they go to the log.
  static void POPUP_ErrorServerNotResponse(int protocol);
  static void POPUP_ErrorCommonVersion();
  static void POPUP_ErrorSpecificVersion(int clientVersion, int designVersion);

 protected:
  // What an init answer brings.
  struct InitAnswer {
    Held<SlotInfoGameInit> info;
    Held<SlotInfoGameStart> mainGameData, freeGameData;
    int restoreCoinValue = 0;
    Bytes restoreStepData;
    std::vector<double> jackpot;
  };

  void OnEnabled() override;
  void OnStarted() override;
  void OnDestroyed() override;

  virtual void OnInitGame(const InitAnswer&) {}
  virtual void OnStartGame(Held<SlotInfoGameStart>) {}
  virtual void OnUserSelect(Held<SlotInfoGameStart>) {}
  virtual void OnEndGame(const std::vector<double>& /*jackpot*/) {}
  virtual void OnExitGame() {}
  virtual void OnError(ERROR_TYPE, PROTOCOL_TYPE) {}
  virtual void OnUpdateMoney(int64_t) {}

  bool IsStepOpen() const { return lastProtocol == PROTOCOL_TYPE::BACKUP_DATA; }

 private:
  void OnInitGameBase(const std::string& initData, const RestoreData& restore);
  void OnStartGameBase(const std::string& data);
  void OnEndGameBase();
  void OnExitGameBase();
  void OnBackupData(bool success);
  void OnErrorBase(int code, const std::string& message);
  void OnError_ServerTimeout();
  void OnUpdateMoneyBase(int64_t money);
  void SendNextBackupData();
};
ENUM_NAMES(BaseClient::PROTOCOL_TYPE, NONE, SIGN_IN, DROP_OUT, GAME_INIT, GAME_START, GAME_END,
           GAME_EXIT, BACKUP_DATA, USER_SELECT)

}  // namespace client::legacy
