#pragma once
// A bonus game under a QuadrupleSelectWindow: the player picks buttons until the ending pick, and
// then perhaps one of the multipliers of a second game. The n-th pick reveals the n-th value of the
// score list, which is: the total, the game, the multiplier (1: no second game), the picks.
//
// Its progress bytes: 1 once the second stage has begun, else 0; then the buttons as they were
// picked.
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "slots/legacy/bonus/select/parts.h"
#include "slots/legacy/texts/converted_text.h"

namespace client::legacy {

// What both generations do alike. It also runs where no machine is open; then nothing is paid.
class SelectBonusGameCommon : public SelectBonusGamePublicFuncs, public Describable {
  COMPONENT(SelectBonusGameCommon, SelectBonusGamePublicFuncs)
 public:
  enum class BonusGameState { Init, Opening, Ready, Select, ResultCheck, Result, SecondGame, End };

  BonusGameState currentState = BonusGameState::Init;
  Bytes restoreData;

  // --- messages
  void StartBonusGame(const SlotBonusGameInfo& start);
  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data);
  void OnButtonTouch(const std::string& value);
  void OnSecondButtonTouch(const std::string& value);
  void OnSTOCallbackFirst();
  void OnSTOCallbackSecond();
  void FirstAddScore() { EndHandOver(true); }
  Routine SecondAddScore();
  void ResultOK() { SetState(BonusGameState::End); }

  void SetState(BonusGameState state);
  virtual bool Verification() const;  // the progress bytes fit this board
  void Describe(Description& out) override;

 protected:
  static constexpr int kFirstPick = 3;  // in the score list

  struct PickButton {
    Ref<Button> button;
    Ref<Text> score;
    Ref<ConvertedText> number;  // on that text
    Ref<Animator> animator, effect;
    Ref<SceneObject> symbol;  // with a sprite renderer or an image; the second game has none

    void SetSprite(Ref<Sprite> sprite) const;
    void ShowSprite(Ref<Sprite> sprite) const;  // none hides it
    std::string InWords() const;
  };

  void OnCreated() override;
  virtual void Init();
  virtual void GameSetting();
  virtual std::string CameraPath() const = 0;

  // --- states
  virtual void DoInit();
  virtual void DoOpening();
  virtual Routine DoReady();
  virtual Routine DoResultCheck();
  virtual Routine DoSecondGame();
  virtual void DoResult();
  virtual void DoEnd() { GameEnd(); }
  virtual float FirstCountdownDelay() const { return 0; }

  // --- the first game. What is shown is always the current pick; the index is that of a button.
  Routine ButtonTouch(int index);
  virtual void TellCharacter(int index);
  virtual void PrizePick();
  virtual Routine EndingPick();
  void AnnounceEnd();
  Routine RevealRest();
  void ObjectAnimator(int index);
  void ObjectEffectAnimator(int index);
  virtual void ScoreViewer(int index);
  void TouchEndCheck();
  virtual Ref<Sprite> MissedSprite() const { return spriteManager->secondSymbolNoSelected; }
  void UpperScoreSetState(bool intro);
  const SelectBonusGameIndexInfo& Current() const { return indexInfo.at(currentSelectIndex); }
  bool IsEndingPick() const { return currentSelectIndex >= endIndex; }
  bool IsPicked() const { return currentSelectIndex < touchCount; }  // not just revealed

  // --- the second game
  Routine SecondButtonTouch(int index);
  virtual Routine ShowSecondPick(int) { co_return; }  // before its multiplier appears
  void SaveSecondStage();
  void FadeFirstMusic();

  // --- restoring
  Routine BonusGameRestore();
  Routine Replay(int index);
  virtual bool ReplaysCharacter() const { return true; }
  virtual Routine ReplaySecondStage() { co_return; }

  // --- the machine
  void DoAddScore(int64_t score, std::string callback, bool isAnimation);
  void HandOver(int64_t score, std::string callback);  // counted up, and told in the message line
  void EndHandOver(bool arePicksLeft);
  void ClearGameMessage() const;
  virtual std::string_view NoMessage() const { return " "; }
  static void RaycastEnable(GraphicRaycaster& input, bool enable) { input.SetEnabled(enable); }

  Ref<SelectBonusGameAudioManager> audioManager;
  Ref<SelectBonusGameFontManager> fontManager;
  Ref<SelectBonusGameSpriteManager> spriteManager;
  Ref<SelectBonusGameTimerManager> timerManager;
  Ref<AudioSource> audioSource, effectAudioSource;
  Animators symbolEventAnimators, stateEventAnimators;
  std::vector<PickButton> firstButtons, secondButtons;

  std::vector<SelectBonusGameIndexInfo> indexInfo;  // in the order of the picks
  int64_t totalScore = 0;
  int64_t remainderScore = 0;  // what the picks so far have left of the total
  int secondGameValue = 1;
  bool isSecondGameActive = false;
  int endIndex = 0, currentSelectIndex = 0, touchCount = 0;

 private:
  static std::vector<PickButton> FindButtons(const SceneObject& stage);
  void ClearBoard();
  void Pick(int index);
  void PickSecond(int index);
  void ShowMultipliers(int picked);

  Ref<GraphicRaycaster> firstRaycaster, secondRaycaster;
  Ref<Animator> secondGameAnimator;
  Ref<AudioSource> secondGameAudioSource;
  Ref<ConvertedText> upperSocreText;
  Vec3 originalImagePosition;
  Texts secondMultipleArray;        // not shown yet
  std::vector<int> remainderValue;  // the buttons that are not picked
  int secondPick_ = 0;
  bool isCoinSong = false;  // a count-up runs
  bool isScoring = false;   // a hand-over is not reported yet
  bool isSkip = false;      // and a pick has cut it short, or it is not counted up
};

// The select game of the older machines, whose designs bind the buttons.
class SelectBonusGameManager : public SelectBonusGameCommon {
  COMPONENT(SelectBonusGameManager, SelectBonusGameCommon)
 public:
  enum class BonusGameType { SingleStep, SingleStpeObject, SingleStepFormula };

  BonusGameType BONUSGAME_TYPE = BonusGameType::SingleStep;  // a designer's note
  std::string cameraName;

 protected:
  std::string CameraPath() const override { return "Camera/" + cameraName; }
};
ENUM_NAMES(SelectBonusGameManager::BonusGameType, SingleStep, SingleStpeObject, SingleStepFormula)

// The select game of the newer machines, whose finder adds it to the first child of the window.
class NewSelectBonusGameManager : public SelectBonusGameCommon {
  COMPONENT(NewSelectBonusGameManager, SelectBonusGameCommon)
 protected:
  void Init() override;
  std::string CameraPath() const override { return "GameCamera"; }
  float FirstCountdownDelay() const override { return 2; }
  std::string_view NoMessage() const override { return ""; }
};

}  // namespace client::legacy
