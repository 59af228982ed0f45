#pragma once
// A bonus game of several steps, in each of which the player touches three items. The picks only
// decide where the server's scores appear. The design's animator leads from step to step.
#include <queue>

#include "engine/animation/animator.h"
#include "engine/ui/describable.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy {

struct SlotInfoRestoreDataBonus;

struct StepInfo {
  RECORD(StepInfo)
  Ref<SceneObject> buttons;
  std::vector<Ref<CasinoStringInfo>> casinoStringInfoArray;  // of each item
};

// The board as a design states it.
class MultiStepBonus : public Component, public Describable {
  COMPONENT(MultiStepBonus, Component)
 public:
  std::vector<std::string> animationEventOption;  // what OnAnimationEventNumber means
  std::vector<StepInfo> stepInfoArray;

  void OnClick(int touchNum) { object->SendMessage("OnTouch", touchNum); }
  virtual void OnTouch(int) {}
  virtual void OnAnimationEvent(const AnimationEvent&) {}
  virtual void OnAnimationEventNumber(int) {}
  void Describe(Description& out) override;
};

// Reads the bonus list, whose entries are total bets: the total, the type, the fever, the steps.
class MultiStepBonusGameInfoManager {
 public:
  explicit MultiStepBonusGameInfoManager(SlotBonusGameInfo start);

  SlotBonusGameInfo info;
  std::vector<int> feverList;  // begins with the list's own

  int GetTotalScore() const { return At(0); }
  int GetBonusType() const { return At(1); }
  int GetFever() const { return At(2); }
  int64_t TotalAmount() const { return info.betMoney * GetTotalScore(); }
  std::vector<int> Cut(size_t first, size_t count) const;  // as many of them as there are
  static std::vector<int> FeverSuffle(std::vector<int> fever, int notFever);
  void GameResultScore() const;
  void GameEnd() const;

 private:
  int At(size_t index) const { return index < info.scoreList.size() ? info.scoreList[index] : 0; }
};

class MultiStepBonusStep : public StepInfo {
 public:
  explicit MultiStepBonusStep(const StepInfo& design);

  std::vector<int> winScoreList;   // in the order of the touches
  std::vector<int> viewScoreList;  // of the items that are left
  bool isFever = false;

  int64_t TotalWin() const;  // in total bets
  int GetTouchCount() const { return touchCount; }
  std::optional<int> GetWinScore();  // the next
  std::optional<int> GetViewScore(size_t index) const;
  std::optional<int> GetCurrentScore(const MultiStepBonusGameInfoManager& manager,
                                     int currentTotalScore);
  void ViewTouchText(int item);
  void ViewOtherText();
  void ViewTextReset();
  void buttonsActive(bool) {}  // the design's animations switch the items

 private:
  int touchCount = 0;
  std::vector<Ref<CasinoStringInfoController>> stringInfoList;
};

// Talks to the machine around the game. Where there is none, a callback comes at once.
class MultiStepFinderController {
 public:
  Ref<SceneObject> characterObject, slotGameController, gameSpinObject, interfaceStandard;

  void GetFinder();
  // What the controller's messages take.
  static ValueList CreatAddScoreList(int64_t score, Ref<SceneObject> target, std::string message,
                                     bool isAnimation);
  void SendSlotControllerAddScore(int64_t score, Ref<SceneObject> callbackObject,
                                  std::string callback, bool isAnimation) const;
  void SendSlotControllerScoreResult(int64_t score, Ref<SceneObject> callbackObject,
                                     std::string callback, bool isAnimation) const;
  void SendSlotButtonState() const;
  void SendSlotInterface(int64_t score, bool isFever) const;

 private:
  void Request(std::string_view message, int64_t score, Ref<SceneObject> callbackObject,
               std::string callback, bool isAnimation) const;
};

// A bonus game that saves no progress: after an interruption it begins anew.
class ZuzovuZedUriBonusGame : public MultiStepBonus {
  COMPONENT(ZuzovuZedUriBonusGame, MultiStepBonus)
 public:
  static constexpr int winScoreLength = 3, ViewScoreLength = 6;

  void StartBonusGame(const SlotBonusGameInfo& value);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus&) {}
  void OnTouch(int getTouchNum) override;
  void OnAnimationEvent(const AnimationEvent& event) override;
  void OnAnimationEventNumber(int animationEventNumber) override;
  void OnAddScoreCallBack(int64_t score);
  void OnResultCallBack();
  static bool GetTouchComplate(int touchCount) { return touchCount >= winScoreLength; }

 protected:
  void OnCreated() override { animator = GetComponent<Animator>(); }

 private:
  void Init();
  void EventNextStep();

  int step = 0;  // from 1
  Ref<Animator> animator;
  std::queue<MultiStepBonusStep> stepQueue;
  std::optional<MultiStepBonusStep> currentStep;
  int64_t currentTotalScore = 0;
  std::optional<MultiStepBonusGameInfoManager> bonusGameInfoManager;  // while it plays
  MultiStepFinderController multiStepBonusFinder;
};

}  // namespace client::legacy
