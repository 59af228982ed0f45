#pragma once
#include "engine/ui/describable.h"
#include "slots/legacy/bonus/spin/game_info.h"
#include "slots/legacy/components/buttons/button_base.h"

namespace client::legacy {

class SimpleFade;
class SpinBonusGameRestore;
class SpinBonusGameRotateManager;
class SpinBonusGameSoundManager;
class SpinBonusGameUIManager;
struct SlotInfoRestoreDataBonus;

// The spin bonus: three to five spins of three reels, whose wins the server has decided. Its look,
// reels, sounds, record and fade are on the same object.
class SpinBonusGameController : public Component, public Describable {
  COMPONENT(SpinBonusGameController, Component)
 public:
  // Each is run by the routine of its name. Those from GameCheck to AwardEnd repeat for each spin.
  enum class State {
    GameStart,
    GameRestart,
    GameCheck,
    GameWait,
    ReelStart,
    ReelEnd,
    AwardStart,
    AwardEnd,
    ResultStart,
    ResultEnd,
    GameEnd
  };

  State state = State::GameEnd;
  SpinBonusGameInfo info;
  bool isPlaying = false;

  // --- messages. While it plays it ignores the first two.
  void StartBonusGame(const SlotBonusGameInfo& start);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void OnTouchSpin(int index);  // a lever
  void SpinAll();               // the countdown of auto spin has run out
  void OnTouchSkip();           // the machine's spin button, which it borrows
  void OnAddScoreEnd();

  void SetState(State next);
  void SetSTO(bool stoAction);  // begins or ends the countdown
  void SetSpinButtonTarget();
  void LoadSpinButtonTarget();
  void OnSpinText(bool) {}  // the borrowed button keeps its text
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void Open(const SlotBonusGameInfo& start);
  void OnAddScore(std::string_view messageName, std::string callback, int64_t point, bool animation,
                  Ref<SceneObject> go);
  void PayAtOnce(int64_t point) { OnAddScore("OnAddScore", {}, point, false, {}); }
  void PayRestoredMultiplier();
  Routine ShowFever(int spin);
  void ShowSpinOnPanel(int spin);
  std::string ReelInWords(int reel) const;

  Routine GameStart();
  Routine GameRestart();
  Routine GameCheck();
  void GameWait();
  Routine ReelStart();
  void ReelEnd();
  Routine AwardStart();
  void AwardEnd();
  void ResultStart();
  void ResultEnd();  // also a message: the result panel has closed
  Routine GameEnd();

  Ref<SpinBonusGameUIManager> uiManager;
  Ref<SpinBonusGameRotateManager> rotateManager;
  Ref<SpinBonusGameSoundManager> soundManager;
  Ref<SimpleFade> fade;
  Ref<SpinBonusGameRestore> restore;
  Ref<SceneObject> character;
  Ref<SceneObject> sender;
  BorrowedButton spinButton_;
  bool stoLock = false;  // from SpinAll until the reels have stopped
  bool stoRunning = false;
};
ENUM_NAMES(SpinBonusGameController::State, GameStart, GameRestart, GameCheck, GameWait, ReelStart,
           ReelEnd, AwardStart, AwardEnd, ResultStart, ResultEnd, GameEnd)

}  // namespace client::legacy
