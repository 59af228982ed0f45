#pragma once
#include "slots/legacy/bonus/hosted/hosted_game.h"
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"
#include "slots/legacy/themes/darts/board.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

// The darts game: the player throws until a dart hits "Collect", or "2nd Collect", which leads to
// the wheel. The bonus list is the total, the game, the wheel's outcome and twenty throws. It saves
// two bytes: 1 once the wheel has started, and the number of throws.
class RiziDazevBigMoneyShootingManager : public HostedBonusGame, public Describable {
  COMPONENT(RiziDazevBigMoneyShootingManager, HostedBonusGame)
 public:
  enum class GAMESTATE {
    GameOpening,
    GameFirstWait,
    GameFirstAnimation,
    GameSecond,
    GameResult,
    GameEnding,
    GameInit
  };

  float endTimeGab = 2;  // after the last throw's count-up
  Ref<RiziDazevBigMoneyShootingDart> dart;
  Ref<RiziDazevBigMoneyShootingDartBoard> dartBoard;
  Ref<SceneObject> hand;  // asks for a throw
  Ref<zqLudraText> scoreEffect;
  float fadeInOutTime = 0;
  Ref<AudioSource> mainAudio;
  Ref<AudioClip> mainBgm, dartSound, dartActionSound, scoreSound, secondSound, collectSound;
  Ref<SceneObject> wheel;

  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data);
  void StartBonusGame(const SlotBonusGameInfo& start);
  GAMESTATE STATE() const { return gameState; }
  void SetState(GAMESTATE state);
  int CurrentGameCount() const { return currentGameCount; }
  void Describe(Description& out) override;

  // --- for the design
  void Result();
  static void FadeInOutSetting(const SceneObject& target, bool isVisible);
  static Ref<SceneObject> FindObejct(const SceneObject& parent, std::string_view name);  // a child

  // --- from the dart
  bool BeginThrow();  // false: no throw is due
  void DartSound() { mainAudio->PlayOneShot(dartActionSound); }
  void ScoreEffect();

  // --- from the machine and the wheel
  void OnSTOCallback();
  Routine DartScoreCallback(int64_t shownWin);
  void OnWheelEndEvent(WHEELSTEP step);
  Routine WheelAddScoreEnd(int64_t shownWin);
  void ResultOK() { SetState(GAMESTATE::GameEnding); }

 protected:
  void OnCreated() override;

 private:
  Routine DoGameOpening();
  void DoGameFirstWait();
  Routine DoGameSecond();
  void DoGameResult();
  void DoGameInit();
  Routine Restore();
  bool IsRecordSound() const;
  void GoOnAfterThrows();
  void PutDartAway();
  int64_t WinOf(int index) const;
  std::string ThrowInWords(int index) const;

  GAMESTATE gameState = GAMESTATE::GameInit;
  Ref<AudioSource> effectAudio;
  Ref<MultiStepWheelController> wheelController;
  Bytes restoreData;
  std::vector<int> onlyScoreNoMultipleList;  // the throws
  int currentGameCount = 0;
  int gameOverCount = 0;  // the index of the last throw
  bool isSecondGame = false;
  int64_t totalScoreValue = 0;
  int64_t remainderScore = 0;  // what the throws so far have left for the wheel
};

}  // namespace client::legacy
