#pragma once
// The parts of single themes and jackpot games. Not built yet: this is what the framework uses of
// them. It does so only on machines whose designs have them, or have their flags.
#include "slots/legacy/hub/game_state.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class CasinoString;
class ReelStripsSprite;
class SlotGameModel;
class SlotMachineGameButtonState;

// --- what binds the designs of themes

class ClassicFinder : public Component {
  COMPONENT(ClassicFinder, Component)
 public:
  void SetHiddenReelManager();
  void SetMultipleValueController();
};

class VidUrOredidiSphereSpinController : public Component {
  COMPONENT(VidUrOredidiSphereSpinController, Component)
 public:
  void RestoreWater(int level);
};

class VidUrOredidiResourceFinder : public Component {
  COMPONENT(VidUrOredidiResourceFinder, Component)
 public:
  Ref<VidUrOredidiSphereSpinController> water;

  void SphereBonusInit();
  void PearlBonusInit();
};

// --- classic machines

class ClassicUpDownReelManager : public Component {
  COMPONENT(ClassicUpDownReelManager, Component)
 public:
  using Reels = std::vector<Ref<ReelStripsSprite>>;
  void InitClassicUpDownReelManager(Ref<SlotGameController> controller, const Reels& reels);
  Routine ReelUpAndDownEvent_OneDirection(Reels reels);
  Routine ReelUpAndDownEvent_TwoDirection(Reels reels);
  void PlaySymbolAnimationHide(int reelIndex, bool active);
};

class ClassicWheelController : public Component {
  COMPONENT(ClassicWheelController, Component)
 public:
  bool IsRotatorRunning();
  void OnStartRotate();
  void OnEndRotate(int multiplier);
  void OnEventROT();
  void SkipROT();
};

class ClassicHiddenReelManager : public Component {
  COMPONENT(ClassicHiddenReelManager, Component)
 public:
  int getEventValue = 0;
  void Init();
};

class ClassicMultipleValueController : public Component {
  COMPONENT(ClassicMultipleValueController, Component)
 public:
  void OnStartValue(int multiplier);
};

class ClassicRewindController : public Component {
  COMPONENT(ClassicRewindController, Component)
 public:
  bool IsRewind = false;
};

// --- free games

class RaruvIrazerevFreeGame : public Component {
  COMPONENT(RaruvIrazerevFreeGame, Component)
 public:
  void SetRaruvIrazerev();
  void OnHideJackpot();
  void OnShowJackpot();
  Routine OnFreeGameStart();
  Routine InitFreeGame();
};

class VidUrOredidiRestoreInit : public Component {
  COMPONENT(VidUrOredidiRestoreInit, Component)
 public:
  Routine Init(RestoreDataManager record);
};

class VidUrOredidiRestorePearlBonus : public SlotGameRestoreBase {
  COMPONENT(VidUrOredidiRestorePearlBonus, SlotGameRestoreBase)
};

class JackpotFree : public Component {
  COMPONENT(JackpotFree, Component)
 public:
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  Ref<Animator> jackpotAnimator;
  std::vector<Ref<CasinoString>> panelScores;
  std::vector<int> jackpotFever;

  void JackpotUIInit(int64_t betMoney);
  void ReelInfoEvent(const SlotGameModel& model);
  Routine JackpotRestoreFreeGame(SlotGameState state);
  void Destroy();
};

class SlotMachineStateVezirOvorJackpot : public StateBase {
  COMPONENT(SlotMachineStateVezirOvorJackpot, StateBase)
 public:
  Ref<JackpotFree> jackpotFree;
};

// --- events of the main game

class SlotMachineStateMonsterMainEvent : public Component {
  COMPONENT(SlotMachineStateMonsterMainEvent, Component)
 public:
  Routine StartRun(Ref<StateMachine> machine);
  void RestoreMain();
};

class SlotMachineStateDizoZizorerMainEvent : public Component {
  COMPONENT(SlotMachineStateDizoZizorerMainEvent, Component)
 public:
  Routine StartRun(Ref<StateMachine> machine);
  void RestoreMain();
};

// --- jackpot and bonus games

class SlotMachineJackpotGameManager : public Component {
  COMPONENT(SlotMachineJackpotGameManager, Component)
 public:
  void OnGameStart();
  void OnGameEnd();
  Routine OnGameRestore();
};

class SlotMachineDoRuvarezEzivJackpotGameManager : public SlotMachineJackpotGameManager {
  COMPONENT(SlotMachineDoRuvarezEzivJackpotGameManager, SlotMachineJackpotGameManager)
};

}  // namespace client::legacy
