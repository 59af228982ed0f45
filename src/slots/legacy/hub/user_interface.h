#pragma once
#include "slots/legacy/hub/common.h"
#include "slots/legacy/hub/game_state.h"

namespace client::legacy {

class SlotGameSTOController;

// What is to happen when the countdown of a bonus game runs out: a call, or a message.
struct STOCallback {
  std::function<void()> action;
  Ref<SceneObject> target;
  std::string methodName;

  // Reads a message's value: a list of the target and the name. Any other value counts as absent.
  static STOCallback FromValue(const Value& value);
};

// Is told all that happens in a machine, and never drives it. This base only logs, so that a
// machine runs without an interface.
class SlotGameUserInterfaceBase : public Component {
  COMPONENT(SlotGameUserInterfaceBase, Component)
 public:
  enum class MESSAGE_TYPE { NOTIFY, WARNING, ERROR };

  Ref<SceneObject> scoreResult;
  std::string exitSceneName;
  Ref<SlotGameSTOController> stoController;

  virtual Routine OnSetState(SlotGameState state);
  virtual void OnExitGame();
  virtual void OnSystemMessage(MESSAGE_TYPE type, std::string_view message);
  virtual void OnGameMessage(std::string_view message);
  virtual void OnErrorNotEnoughMoney();
  virtual void OnErrorServerNotResponse();
  virtual void OnUpdateTotalScore(int64_t score);
  virtual void OnUpdateBaseMultiplier(int multiplier);
  virtual Routine OnWinFreeGameCount(int count);
  virtual void OnUpdateFreeGameCount(int count);
  virtual void OnUpdateJackpotPrize(const std::vector<double>& jackpot);
  virtual Routine OnAwardJackpotIntro();
  virtual Routine OnAwardJackpotPrize(std::vector<double> jackpot);
  virtual Routine OnAwardOutGameJackpotCheck();
  virtual Routine OnAwardTournamentPrize();
  virtual void OnStopJackpotPrize();
  virtual void OnStartBonusGame();
  virtual void OnStopBonusGame();
  virtual void OnStartFreeGame(int count);
  virtual void OnStopFreeGame();
  virtual void OnStartLineAward(int64_t totalLineScore);
  virtual void OnStopLineAward();
  virtual void OnStartLineEvent(int lineIndex, int64_t score);
  virtual void OnStopLineEvent(int lineIndex);
  virtual void OnSymbolEvent(int score, int eventValue);
  virtual void OnScoreResult(ValueList param);
  virtual bool IsMoneyRecommend();  // true: it has told the player that money runs low
  virtual void OnGameScoreMessage(int64_t score);
  virtual void OnGameScatterScoreMessage(int64_t score);
  virtual Routine OnShowScoreEffect(Value score);  // without one: the win that is shown
  virtual Routine OnShowScatterEvent(int winFreeScatterScore, int winFreeCount, int totalFreeCount);
  virtual Routine OnFiveOfKinds();

  void Log(std::string_view message) const;
  bool IsAuto() const;

  // --- the countdown, after which a bonus game picks by itself. Only during auto spin.
  void OnSTOEventCallback(STOCallback callback);
  void OnSTOEventStart();
  void OnSTOEventEnd();

 protected:
  void OnCreated() override;

 private:
  Routine Logged(std::string message) const;
  bool HasCountdown() const;
};
ENUM_NAMES(SlotGameUserInterfaceBase::MESSAGE_TYPE, NOTIFY, WARNING, ERROR)

}  // namespace client::legacy
