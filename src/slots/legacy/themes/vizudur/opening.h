#pragma once
// Vizudur's states around its free games. Before them the player picks a reel, which spins to the
// number of games; during them small wins have a display of their own.
#include "engine/content/audio.h"
#include "engine/ui/button.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/states/state_machine.h"
#include "slots/legacy/themes/vizudur/reels.h"

namespace client::legacy {

class SlotMachineAnimatorDirector;
class SlotMachineGameButtonState;
class SlotMachineLongPressButton;

// Puts the second reel set up. Of a prize table, entries 0 to 4 are the numbers of games without a
// scatter prize (symbols 200 to 204), entries 5 to 9 those with one (105 to 109).
class SlotMachineStatePharaohFreeOpeningGameStart : public StateBase {
  COMPONENT(SlotMachineStatePharaohFreeOpeningGameStart, StateBase)
 public:
  std::vector<int> freeSymbolCount3, freeSymbolCount4, freeSymbolCount5;
  std::vector<int> reelStripsCount;  // the one of those that counts
  Ref<PharaohExtendReelManager> extendReelManager;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;

  Routine Enter(Ref<StateMachine> machine) override;
  int RandomReelIndex() const;
  int FindReelIndex(int count, bool isAward) const;
};

// The pick. It saves four bytes: the button from 1, and the reel's symbols from the top.
class SlotMachineStatePharaohFreeOpeningGameRun : public StateBase, public Describable {
  COMPONENT(SlotMachineStatePharaohFreeOpeningGameRun, StateBase)
 public:
  enum class State { Init, Idle, Select, Spin, Stop, Effect, Award, End };

  Ref<SlotMachineGameButtonState> buttonState;
  Ref<SlotMachineAnimatorDirector> director;
  Ref<PharaohExtendReelManager> extendReelManager;
  Ref<SlotMachineStatePharaohFreeOpeningGameStart> openingStart;
  Ref<CasinoString> textTotalCount, textFreeScatter;
  Ref<AudioSource> runAudioSource;
  Ref<AudioSource> reelStopAudioSource, spinLoopAudioSource;  // hold the clips of start and stop
  float spinTime = 2, effectDelayTime = 2, awardDelayTime = 2.5f;
  std::vector<Ref<Button>> buttons;
  State currentState = State::Init;

  static std::string_view FaultOf(const Bytes& record);  // empty: none

  void OpeningGameRunInit();
  Routine Enter(Ref<StateMachine> machine) override;
  void SetState(State state);
  void SelectButtons(const std::string& number);
  void OnSTOEvent();
  void OnStopEndReelSpin(int index);
  void OnAddScoreDone();
  // --- called by the director's clips
  void StartSpin() { SetState(State::Spin); }
  Routine EffectEnd();
  void FreeEnd();

  Routine Spin();
  void Stop() { SetState(State::Effect); }
  Routine Award();
  void ShowFreeCount();
  static void SetBGM(bool on);
  void Describe(Description& out) override;

 private:
  void Init();
  void Idle();
  void Select();
  void ReadAward();
  void Resume(const Bytes& record);

  int64_t freeScatterScore = 0;
  int freeCount = 0;
  bool isAward = false;
  int selectedButton_ = 0;        // from 1
  std::array<int, 3> symbols_{};  // from the top; the middle one is won
  bool isRestore = false, isSelect = false;
};

class SlotMachineStatePharaohFreeOpeningGameEnd : public StateBase {
  COMPONENT(SlotMachineStatePharaohFreeOpeningGameEnd, StateBase)
 public:
  Ref<SlotMachineAnimatorDirector> director;
  Ref<PharaohExtendReelManager> extendReelManager;

  Routine Enter(Ref<StateMachine> machine) override;
};

// Counts a free game's win on its display, unless it is a big one. The bonus game borrows that.
class SlotMachineStatePharaohFreeAwardCheck : public StateBase {
  COMPONENT(SlotMachineStatePharaohFreeAwardCheck, StateBase)
 public:
  Ref<SlotMachineAnimatorDirector> director;
  Ref<CasinoString> scoreText;
  Ref<SlotMachineLongPressButton> buttonSpin;
  bool isAct = false;  // the display is up

  Routine Enter(Ref<StateMachine> machine) override;
  void ShowScore(int64_t score);
  void SetBool(bool isShown);
  void InitScoreText() { scoreText->SetNumValue(0); }
  void OnClickSpin() { skipShowScore = true; }

 private:
  Routine Count(int64_t score);

  bool skipShowScore = false;
  RoutineHandle counting_;
};

class SlotMachineStatePharaohFreeAwardDone : public StateBase {
  COMPONENT(SlotMachineStatePharaohFreeAwardDone, StateBase)
 public:
  Ref<SlotMachineStatePharaohFreeAwardCheck> pharaohAwardCheck;

  Routine Enter(Ref<StateMachine> machine) override;
};

// For a game that was left after the pick, before the first free game.
RESTORE_WORKER(SlotMachineRestorePharaohFreeOpening, SlotGameRestoreBase)

}  // namespace client::legacy
