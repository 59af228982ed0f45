#pragma once
// The parts of single themes and jackpot games. Not built yet: this is what the framework uses of
// them. It does so only on machines whose designs have them, or have their flags.
#include "slots/legacy/hub/game_state.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class CasinoString;
class SlotGameModel;
class SlotMachineGameButtonState;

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
