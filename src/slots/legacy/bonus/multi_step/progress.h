#pragma once
#include "slots/legacy/bonus/hosted/hosted_game.h"

namespace client::legacy {

class MultiStepWheelController;

// The base of the games that are a ladder of lines: it takes the start record.
class RecverMessage : public HostedBonusGame {
  COMPONENT(RecverMessage, HostedBonusGame)
 public:
  enum class MultiStepType { Step3X5, Step5X5 };

  scoreConvertLongSize infoLongSize;
  int64_t TotalScore = 0;
  int64_t GameSaveTotalScore = 0;  // what this game has added so far

  // The picks on one line.
  static int GetGameTypeIndex(MultiStepType type) { return type == MultiStepType::Step5X5 ? 5 : 3; }
  void StartBonusGame(const SlotBonusGameInfo& start);
  void GameResultScore() const;
  void InteractionAniamiton(int value) const;
  void InteractionBonusText() const;
};
ENUM_NAMES(RecverMessage::MultiStepType, Step3X5, Step5X5)

struct MultistepSaveData {
  uint8_t touchValue = 0;  // the pick from 1, or the wheel's outcome; 0: not played
  Bytes gameData;          // of a line of cards: the card under the pick
};

enum class AUTOPLAY_STEP { AUTOPLAY_OFF, AUTOPLAY_PLAY, AUTOPLAY_STOP };

// The progress of a ladder, and its replay. Steps 0 to 4 are the lines, 5 the fever line or the
// start of the wheel, 6 the wheel's end. The bytes are the seven touch values; the card game adds
// the five open cards and then the game data of its steps.
class MultistepRestore : public Component {
  COMPONENT(MultistepRestore, Component)
 public:
  static constexpr int lastStep = 7, kLines = 5, kCards = 52;

  std::array<MultistepSaveData, lastStep> loadDataList;
  Bytes restorViewOpenCard;  // of each line: loaded, or else dealt by the game
  int playingStep = -1;
  AUTOPLAY_STEP autoPlay = AUTOPLAY_STEP::AUTOPLAY_OFF;
  int lastRestoreStep = 0;  // the steps before it are saved already

  void Init();
  void Clear();
  int GetLastRestoreStep() const;
  MultistepSaveData GetRestoreGameData(int step) const;  // an empty one where there is no such step
  MultistepSaveData GetRestoreGameData() const { return GetRestoreGameData(playingStep); }
  bool AutoPlaying() const { return autoPlay == AUTOPLAY_STEP::AUTOPLAY_PLAY; }
  bool CheckRestoreDataVerify(RecverMessage::MultiStepType type) const;
  void SetRestoreTouchValue(Ref<SceneObject> hub, MultistepSaveData data, bool isCardGame);
  void GetDataLoad(const Bytes& bytes, bool isCardGame);  // damaged bytes are ignored
  // Goes to the next step, and decides whether that is replayed.
  Routine AutoPlayState(Ref<SceneObject> hub, RecverMessage::MultiStepType type,
                        Ref<MultiStepWheelController> wheel);
  void StopAutoPlay(Ref<SceneObject> hub, Ref<MultiStepWheelController> wheel);

 private:
  Routine AnimationUpdate();
};

}  // namespace client::legacy
