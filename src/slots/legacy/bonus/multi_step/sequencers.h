#pragma once
// The two games of five lines. A line that wins nothing ends the game; after the fifth comes the
// fever line, or the wheel. The bonus list is the total, the game, the fever value, and then the
// values of each line.
#include "slots/legacy/bonus/multi_step/lines.h"
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"

namespace client::legacy {

class MultiStepSequencer : public RecverMessage {
  COMPONENT(MultiStepSequencer, RecverMessage)
 public:
  MultiStepType PlayType = MultiStepType::Step3X5;
  Ref<AudioClip> AudioBgmClip, audio2ndClip;
  Ref<MultiStepWheelController> wheelController;  // may be none
  float collectDelayTime = 3;
  Ref<MultistepRestore> restore;
  int optionNumSymbolCount = 0;

  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data);
  void BonusMainStart();
  void OnSendAddScore(Ref<MultiStepLine> line);
  void OnTouchValue(const MultistepSaveData& data);
  void OnWheelEndEvent(WHEELSTEP step);
  void OnAddScore(int64_t score, bool isFever);
  void OnAddScoreCallBack(int64_t shownWin);
  void OnResultScore(int64_t total) const { ShowResult(total, "OnResultCallBack"); }
  void OnResultCallBack();

 protected:
  // The two designs have other names for the same things.
  struct Board {
    std::vector<Ref<MultiStepLine>> lines;
    Ref<MultiStepLine> feverLine;
    std::vector<int> fevers;
    Ref<AudioSource> music;
    bool isCardGame = false;
  };
  virtual Board GetBoard() const = 0;
  virtual void GameInit();
  virtual void OnFirstLine() {}

 private:
  Routine GameEvent();
  Routine NextStep() const;
  Routine PlayLine(Ref<MultiStepLine> line, bool isSecond = false) const;
  Routine PlayWheel();

  Board board_;
  bool isGameCollect = false;  // the last win was 0
};

// The game of picks.
class MultiStepManager : public MultiStepSequencer {
  COMPONENT(MultiStepManager, MultiStepSequencer)
 public:
  Ref<MultiStepController> secondController;
  std::vector<Ref<MultiStepController>> TimeLineController;
  std::vector<int> RandomFever;
  Ref<AudioSource> GetAudioSourceBgm;
  float TouchAniDelayTime = 0;  // designs state it; it has no effect

 protected:
  Board GetBoard() const override;
  void GameInit() override;
};

// The game of cards.
class MultiStepMain : public MultiStepSequencer {
  COMPONENT(MultiStepMain, MultiStepSequencer)
 public:
  Ref<MultiStepServe> secondController;
  std::vector<Ref<MultiStepServe>> stepLineController;
  std::vector<int> randomFever;
  Ref<AudioSource> audioSourceTarget;

 protected:
  Board GetBoard() const override;
  void GameInit() override;
  void OnFirstLine() override;
};

}  // namespace client::legacy
