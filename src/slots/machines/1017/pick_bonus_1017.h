/*
 * Declares two bonus games built on one plan: the owner awaits a single entry routine, which
 * prepares the game and then waits for isEnd_, while clicks, timers and animations run beside it.
 * The result is passed in with that call, so the player's choices change how it is revealed and
 * not what it is. The scene references must be filled before the first game.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/common/common.h"

namespace slots::s1017 {

// What the picks of one jackpot show.
struct PickObject {
  RECORD(PickObject)
  Ref<SceneObject> prefab;

  GameObjectPool<SceneObject> objectPool;
  std::vector<Ref<SceneObject>> pickList;  // in use

  // Needed before the first GetPickObject, as that takes from this pool.
  void CreatePool(Ref<SceneObject> poolRoot, int size) { objectPool = {prefab, poolRoot, size}; }
  // Records the object in pickList, through which ReturnAll finds it again at the end of the game.
  Ref<SceneObject> GetPickObject();
  void ReturnAll();
};

// The jackpot game of the pick stages: the player uncovers picks until the server's jackpot has
// shown three times.
class PickBonus1017 : public Component, public Describable {
  COMPONENT(PickBonus1017, Component)
 public:
  // The values serve as indices into Picks(), MoneyBoxTexts() and moneyBoxAnimator, and the coin
  // values come in the same order. A new or moved kind has to be changed in all of them.
  enum class Kind { Grand, Mega, Major, Minor, Max };
  enum class Stage { Regular, Final };
  static constexpr int MAX_PICK_COUNT = MatchThree::kGoal;

  Ref<SceneObject> regularBG, finalBG, introStep, pickStep;  // each with a CanvasGroup
  float fadeInTime = 1, fadeOutTime = 0.5f;
  // At the start of a game these show 0; the amounts count up once the intro is over.
  Ref<Text> grandMoneyBoxText, megaMoneyBoxText, majorMoneyBoxText, minorMoneyBoxText;
  float moneyBoxTextAnimationTime = 0;
  std::vector<Ref<Animator>> moneyBoxAnimator;  // by kind
  PickObject grandPick, megaPick, majorPick, minorPick;
  Ref<SceneObject> pickSield;  // above the buttons, whose first children cover them
  Ref<SceneObject> poolRoot, raycastBlockObject;
  Ref<Button> startBtn;
  float pickAnimationTime = 0, gaugeAnimationTime = 0, pickFinalDelayTime = 0;
  Ref<SoundPlayer> openSound, closeSound, pickSound, bgmSound, pickGaugeSound;
  std::string moneyBoxOneStepTrigger = "up1", moneyBoxTwoStepTrigger = "up2",
              moneyBoxThreeStepTrigger = "up3";
  // Seconds of idling before self play acts, counted separately for the intro and for the picks.
  float holdTypeOffWaitingTime = 10;

  void AwakePickBonus();
  // Ends only after the closing fade. gradeCoins is ordered by Kind, and pickBonusIndex is the
  // kind that will win; isFinal only selects the background.
  Routine StartPickBonus(int pickBonusIndex, std::vector<int64_t> gradeCoins, bool isFinal,
                         HoldType holdType);
  void OnClickedBtn_Intro();
  void SelectPick(Ref<Button> button);
  void Describe(Description& out) override;

 private:
  // Pointers to the members themselves, so pools and lists are changed in place and not in copies.
  std::array<PickObject*, 4> Picks() { return {&grandPick, &megaPick, &majorPick, &minorPick}; }
  std::array<Ref<Text>, 4> MoneyBoxTexts() const {
    return {grandMoneyBoxText, megaMoneyBoxText, majorMoneyBoxText, minorMoneyBoxText};
  }

  void Initialize();
  void FadeViewInitialize();
  void Fade(Ref<SceneObject> panel, bool fadeIn) const;
  void BackgroundFade(bool fadeIn) const;
  void PickBonusFade(bool fadeIn) const;
  void ActiveRaycastBlock(bool active);
  Routine IntroStep(HoldType holdType);
  RoutineHandle StartWaitForHoldTypeOff();
  Routine PickWaitForHoldTypeOff();
  Routine ShowPickEffect(int kind);
  void ShowMoneyBoxAnimator(int kind, int count);
  Routine EndPickBonus();

  MatchThree picks_;
  // Made anew for each game with its winner; it also supplies the counts that Describe prints.
  std::vector<Ref<Button>> pickButton_;
  Stage currentStage_ = Stage::Regular;
  // onSelect_ is the opposite of the raycast block and is changed only together with it.
  bool isEnd_ = false, isIntroTouch_ = false, onSelect_ = true;
  // Holds the intro's timer first and the picking timer later, never both, as the intro ends
  // before the second is started.
  RoutineHandle selfPlay_;
};
ENUM_NAMES(PickBonus1017::Kind, Grand, Mega, Major, Minor, Max)

// The game of the other stages: one of three picks shows the win.
class PickBonusNormal1017 : public Component, public Describable {
  COMPONENT(PickBonusNormal1017, Component)
 public:
  static constexpr std::array<std::string_view, 3> NORMAL_TRIGGER_PICK{"pick1", "pick2", "pick3"};
  static constexpr std::string_view NORMAL_TRIGGER_TRANSITION = "transition";
  static constexpr std::string_view NORMAL_TRIGGER_OUT = "out";

  std::vector<Ref<Button>> pickButton;
  std::vector<Ref<Text>> pickButtonText;
  float pickTime = 0, endTime = 0, closeSoundDelayTime = 0, pickSoundDelayTime = 0;
  Ref<Text> resultText;
  Ref<SoundPlayer> openSound, closeSound, pickSound;
  // Used only with the hold type Off; then a random pick is made after this many seconds.
  float holdTypeOffWaitingTime = 10;

  Routine Initialize(std::vector<int64_t> pickCoinOthers, int64_t winCoins, HoldType holdType);
  // index counts from zero, and NORMAL_TRIGGER_PICK allows 0 to 2.
  void OnClickedPickBtn(int index);
  void PickEnd();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine WaitForHoldTypeOff();
  Routine PickResult(int index);

  // The amounts for the picks not chosen, in display order with the chosen place left out.
  std::vector<int64_t> coinOthers_;
  int64_t winCoins_ = 0;
  // isClicked_ shuts out further picks, isResultDelay_ holds back PickEnd while the result plays,
  // and isEnd_ lets Initialize finish.
  bool isEnd_ = false, isClicked_ = false, isResultDelay_ = true;
  RoutineHandle selfPlay_;
};

}  // namespace slots::s1017
