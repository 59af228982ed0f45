#pragma once
#include "slots/legacy/bonus/hosted/hosted_game.h"
#include "slots/legacy/themes/cocktail/design.h"

namespace client::legacy {

// The cocktail game. In each of two stages the player picks a button in each of three rows; the
// picks reveal the digits of the stage's win in three groups, which are shaken and joined. A last
// pick of five reveals the multiplier. An object plays one game: the window makes a copy for each.
//
// The bonus list is the total, the game, the multiplier, and for each stage its win and the two
// amounts under the other buttons. The saved bytes are the stage, a random byte below 200 and the
// picks so far, with 255 behind the last one.
class ZedaruzerIdidiBonusManager : public HostedBonusGame, public Describable {
  COMPONENT(ZedaruzerIdidiBonusManager, HostedBonusGame)
 public:
  enum class GAMESTATE {
    GameOpening,
    TopSelectWait,
    MiddleSelectWait,
    BottomSelectWait,
    CocktailShaking,
    SecondOpening,
    SecondSelectWait,
    ResultOpeing,
    GameEnding
  };
  static constexpr int kRows = 3, kSecondStage = 2;
  using DigitGroups = std::array<std::string, kRows>;

  Ref<Animator> multipleAnimator;

  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data);
  void BonusGameInitialization(const SlotBonusGameInfo& start);  // of each stage
  GAMESTATE STATE() const { return gameState; }
  void SetState(GAMESTATE state);
  static DigitGroups SplitDigits(int64_t amount);
  bool Verification() const;  // whether the saved bytes can be resumed
  void Describe(Description& out) override;

  // --- from the player, or the countdown
  Routine ButtonTouchAction(int pick);
  Routine SecondButtonTouchAction(int pick);
  void OnSTOCallbackFirst() { StartRoutine(ButtonTouchAction(RandomInt(0, 3))); }
  void OnSTOCallbackSecond() { StartRoutine(SecondButtonTouchAction(RandomInt(0, 5))); }
  void GameOver();

  // --- from the machine
  Routine FirstScoreAnimationCallBack(int64_t shownWin);
  void SecondScoreAnimationCallBack(int64_t /*shownWin*/) { SetState(GAMESTATE::ResultOpeing); }
  void ResultCallback() { SetState(GAMESTATE::GameEnding); }

 private:
  // --- game.cpp
  void DoGameOpening();
  Routine DoSelectWait(int row);
  Routine DoCocktailShaking();
  Routine DoSecondOpening();
  void DoSecondSelectWait();
  void DoResultOpeing();
  void DoGameEnding();
  void GoToNextRow();
  void PayAllAtOnce();
  bool TakePick(int pick);  // false where none is due
  void OnSaveBonusGame() const;
  int64_t StageAmount(int ofStage, int index) const;
  void DimidiateScoreArraySetting();
  void Restore();
  void BonusGameRestore();
  void BonusGameRestoreOnAddScore(int resumedStage);

  // --- show.cpp
  void ResetBoard();
  void ButtonsDisable(bool isDisabled);
  void ButtonsDisable(int exceptRow);
  void SectorBackgroundEffectSetting(std::optional<int> row);
  void CloseRow(int pick);
  void SectorScoreViewer(int pick);
  void CloseSecondButtons();
  void SecondScoreViewr(int pick);
  Routine PlayEffect(Ref<AnimationClip> clip);
  Routine ShowShaking();
  Routine ShowSecondPick(int pick);
  Routine FadeWindow(bool isFadeIn, float seconds);
  void StartBlinking(Routine blinking);
  Routine Blink(std::function<void(bool isFirstLook)> show);
  Routine SectorEffect(int row);
  Routine SecondButtonEffect();
  Routine GlassEffect(int pick);
  Routine ScoreMoving(float x, float y, float speed);
  Routine ScoreRotation(float speed);
  Routine ScoreDivision(float speed);
  static Routine ObjectMove(Ref<SceneObject> target, float x, float y, float speed);
  static Routine AudioFadeOut(Ref<AudioSource> source);

  Ref<ZedaruzerIdidiData> design_;
  GAMESTATE gameState = GAMESTATE::GameOpening;
  int stage = 0;
  int touchCount = 0;  // in this stage
  bool isPickDue_ = false;
  bool isEffect = false;  // clearing it ends the blinking
  RoutineHandle blinking_;
  int64_t totalScoreValue = 0, remainderScoreValue = 0;
  std::array<DigitGroups, 3> digitGroups_;  // of the stage's three amounts; the first is its win
  std::vector<int> gameScoreArray;          // the groups that no row shows yet
  Bytes restoreData;
};

}  // namespace client::legacy
