#pragma once
// Vizudur's bonus: twice, five reels stop on three rows of values, and a box picks the row that is
// won. The score list has the values of that row, from its entries 3 and 8 on; the other rows are
// decoys. The flow leaves the game when the result panel has closed.
//
// Its progress bytes: the stage (3: the result), the row, and the symbols less 300, reel by reel.
#include "slots/legacy/themes/vizudur/opening.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

// The look of a mesh text.
struct ScoreColor {
  Color fontTopColor, fontBottomColor;
  bool useOutline = false;
  Color outlineColor;
  bool useShadow = false;
  Color shadowColor;

  static ScoreColor Of(const zqLudraText& form);
  void ApplyTo(const PharaohExtendReelManager::Cells& cells) const;
};

// The box, which steps up and down over the rows, ever slower, and then to its target.
class PharaohBonusGameUpDown : public Component {
  COMPONENT(PharaohBonusGameUpDown, Component)
 public:
  enum class Direction { UP, DOWN };
  enum class STATE { TOP, MIDDLE, BOTTOM };

  Ref<AudioSource> audioSource;
  Ref<AudioClip> audioClip;
  Direction dir = Direction::UP;
  STATE state = STATE::MIDDLE, targetState = STATE::MIDDLE;
  float gapTime = 0, acceleration = 1;  // the pause, and its factor at each step
  Ref<SceneObject> target;
  Vec3 topPosition, middlePosition, bottomPosition;
  Ref<SceneObject> callback;
  std::string callbackName;

  void MoveStart(float totalTime);
  void ResetPosition(STATE row);

 private:
  Routine Move(double end);
  Routine Step();
};

class PharaohBonusGameManager : public Component, public Describable {
  COMPONENT(PharaohBonusGameManager, Component)
 public:
  enum class State { Init, Hold, Spin, Stop, Animation, ShowScore, Result };

  // --- bound by the finder
  Ref<PharaohExtendReelManager> extendReelManager;
  Ref<SlotMachineGameButtonState> buttonState;
  Ref<PharaohBonusGameUpDown> bonusUpDown;
  Ref<SlotMachineStatePharaohFreeAwardCheck> awardCheck;
  Ref<Animator> bonusAnimator;
  Ref<AudioSource> bonusAudioSource;
  Ref<AudioClip> bonusBGM, bonusReelStop;
  Ref<SceneObject> moveBox;
  Ref<zqLudraText> selectedScoreForm, notSelectedScoreForm;
  float moveBoxTotalTime = 0, moveBoxGapTime = 0, moveBoxAcceleration = 1;
  Vec3 moveBoxTopPos, moveBoxMiddlePos, moveBoxBottomPos;
  float holdToSpin = 2, spinToStop = 2, stopToAnimation = 2, animationToShowScore = 2;
  float showScoreToResult = 2, animationShowDelay = 1, awardDoneDelayTime = 1;

  State currentState = State::Init;
  Bytes restoreData;

  static std::string_view FaultOf(const Bytes& record);  // empty: none

  // --- messages
  void StartBonusGame(const SlotBonusGameInfo& start);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void OnStopReelSpin() { bonusAudioSource->PlayOneShot(bonusReelStop); }
  void OnStopReelSpinAll() { SetState(State::Stop); }
  void OnAnimationEnd() { SetState(State::ShowScore); }
  Routine OnAddScoreDone();
  void SendMessageOnGameEnd() { extendReelManager->HideExtendReelManager(); }

  void SetState(State state);
  void Init();
  Routine Hold();
  Routine Spin();
  Routine Stop();
  Routine Animation();
  Routine ShowScore();
  void Result();
  void Describe(Description& out) override;

 private:
  void SetUp();
  void DealStage();
  int64_t StageScore(int number) const;
  void SetMusicUnderBigWin(float volume);
  void EndStage();
  void Save();

  SlotBonusGameInfo info;
  ScoreColor selectedColor, notSelectedColor;
  int stage = 0;
  int targetPosition = 0;   // the row that is won
  Grid<int> selectedValue;  // the symbols, by reel
  Bytes restoreDataBackup;  // what it was restored from
};

}  // namespace client::legacy
