#pragma once
#include "slots/legacy/hub/common.h"
#include "slots/legacy/hub/model.h"

namespace client::legacy {

class SlotGameController;

// The options of the next spin request: their type, then its values.
struct SlotGameOption {
  enum Type : int {
    NONE,
    FORCE_FREE,
    FORCE_BONUS,
    FORCE_SYMBOL,
    FORCE_JACKPOT,
    SELECT_LINE,
    POWER_CHANCE,
    GOD_FREE_DIR,
    MNBLS_JACKPOT
  };

  std::vector<int> option{NONE};

  void Init() { option = {NONE}; }
  const std::vector<int>& GetOption() const { return option; }
  void SetType(int type) { (option.empty() ? option.emplace_back() : option[0]) = type; }
  void SetOption(std::vector<int> values) { option = std::move(values); }
  void AddOption(const std::vector<int>& values) {
    option.insert(option.end(), values.begin(), values.end());
  }
};

// For testers: what the next spin is asked to bring.
struct SlotGameForceOption {
  bool enableForceOption = true;
  bool forceFree = false;
  bool forceBonus = false;
  std::vector<int> forceSymbols;
};

struct SlotGameLogicSendMessage {
  RECORD(SlotGameLogicSendMessage)
  std::string GameStartMessage = "GameStart";
  std::string GameEndMessage = "GameEnd";
  std::string ShowRestoreMessage = "ShowRestore";
  std::string ShowRestoreDataMessage = "SendRestoreData";
};

// Where the flow meets the server's client: requests leave as messages to its object, and it calls
// the operations that end in "Done".
class SlotGameLogicBase : public Component {
  COMPONENT(SlotGameLogicBase, Component)
 public:
  Ref<SlotGameModel> model;
  Ref<SlotGameController> gameController;
  Ref<SceneObject> logicManager;
  SlotGameOption gameOption;
  SlotGameForceOption forceOption;
  SlotGameLogicSendMessage sendMessage;
  bool IsGameStartComplete = false;
  bool IsGameEndComplete = false;

  virtual void GameInit(int64_t playPoint, Held<SlotInfoGameInit> info);
  virtual void GameStart();
  virtual void GameStartDone(Held<SlotInfoGameStart> result);
  virtual void GameEnd();
  virtual void GameEndDone() { IsGameEndComplete = true; }
  virtual void SetRestore(bool show) { Send(sendMessage.ShowRestoreMessage, show); }
  virtual void ShowRestoreDone(bool show) { Send(sendMessage.ShowRestoreMessage, show); }
  virtual void SendRestoreData(int step) { Send(sendMessage.ShowRestoreDataMessage, step); }

  Routine WaitGameStartComplete();
  Routine WaitGameEndComplete();
  void ForceOptionInit() { forceOption = {}; }
  void GameOptionInit() { gameOption.Init(); }
  int BetPerLine() const;

 private:
  void Send(std::string_view message, const Value& argument = {});
};

}  // namespace client::legacy
