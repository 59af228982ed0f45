#pragma once
#include "engine/ui/describable.h"
#include "slots/legacy/hub/game_state.h"
#include "slots/legacy/records/serializer.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class CasinoString;
class SlotGameModel;
class SlotMachineGameButtonState;

// The prizes beside the free games of VezirOvor: each jackpot symbol moves one step up. It saves a
// byte for each free spin, the number of those symbols.
class JackpotFree : public Component, public Describable {
  COMPONENT(JackpotFree, Component)
 public:
  // --- bound by the finder
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  Ref<Animator> jackpotAnimator;
  std::vector<Ref<CasinoString>> panelScores;
  std::vector<int> jackpotFever;  // each prize in total bets

  void JackpotUIInit(int64_t totalBet);
  void ReelInfoEvent(const SlotGameModel& model);  // counts a spin's symbols
  Routine StateGameBreakEnd();                     // plays their steps
  Routine JackpotRestoreFreeGame(SlotGameState state);
  void Destroy() { Reset(); }
  void Reset();
  void Describe(Description& out) override;

  // --- for its clips
  void SymbolEffectEnd() { isRunning = false; }
  void ChangeFreeText();  // the top prize grows with every step beyond it

 private:
  void AnimatorPlay(bool isNewStep);

  int64_t betMoney = 0;
  int processingIndex = 0;  // steps of the series so far
  int jackpotCount = 0;     // of the spin, still to be shown
  bool isRestore = false;   // the next spin to be counted is in the saved bytes already
  bool isRunning = false;
  Bytes restoreData;
};

class SlotMachineStateVezirOvorJackpot : public StateBase {
  COMPONENT(SlotMachineStateVezirOvorJackpot, StateBase)
 public:
  Ref<JackpotFree> jackpotFree;

  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
