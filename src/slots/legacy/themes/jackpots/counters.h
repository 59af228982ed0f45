// The jackpot counters of Vizuriv Ozeru and Dizo Zizorer. Each special symbol of the main game
// flies to the counter; the server gives its first value, and says when the jackpot is won. Their
// jackpot list holds the amount second and the count third, and is longer with a win.
#pragma once
#include "engine/animation/animator.h"
#include "engine/ui/describable.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// --- the counter in the design, with an animator beside it

class JackpotCounterDesign : public Component, public Describable {
  COMPONENT(JackpotCounterDesign, Component)
 public:
  Ref<SceneObject> textWinJackpot;
  int winMax = 0;
  int jackpotCount = 0;

  void InitJackpot() { jackpotCount = 0; }
  void AddJackpot(int count) { jackpotCount += jackpotCount < winMax ? count : -winMax; }
  void Restart(int count);  // and shows it
  int Shown() const { return shown_; }
  void Show(int count) { Draw(shown_ = count); }
  virtual void ShowAdded(int /*count*/) {}
  virtual int FullCount() const = 0;
  virtual int CellNumber(Cell cell) const = 0;  // in the triggers of its animator
  void Describe(Description& out) override;

 private:
  virtual void Draw(int count) = 0;

  int shown_ = 0;
};

class VizurivOzeruJackpotDesign : public JackpotCounterDesign {
  COMPONENT(VizurivOzeruJackpotDesign, JackpotCounterDesign)
 public:
  Ref<SceneObject> textCount, textAddCount;

  void ShowAdded(int count) override;
  int FullCount() const override { return winMax; }
  int CellNumber(Cell cell) const override { return 3 * cell.reel + cell.line + 1; }

 private:
  void Draw(int count) override;
};

class DizoZizorerJackpotDesign : public JackpotCounterDesign {
  COMPONENT(DizoZizorerJackpotDesign, JackpotCounterDesign)
 public:
  Ref<SceneObject> jackpotGageBar;  // a slider

  int FullCount() const override { return 50; }
  int CellNumber(Cell cell) const override { return cell.reel + 3 * cell.line + 1; }

 private:
  void Draw(int count) override;
};

// --- the server's value, which counts once: from then on the client counts along

class JackpotCounterEvent : public Component {
  COMPONENT(JackpotCounterEvent, Component)
 public:
  bool isSetJacpot = false;

  void SetJackpot(const std::vector<double>& jackpot, int64_t betMoney);
};

class VizurivOzeruJackpotEvent : public JackpotCounterEvent {
  COMPONENT(VizurivOzeruJackpotEvent, JackpotCounterEvent)
};

class DizoZizorerJackpotEvent : public JackpotCounterEvent {
  COMPONENT(DizoZizorerJackpotEvent, JackpotCounterEvent)
};

// Hands the values to the counter that the machine's flags name. False where they name none.
bool ShowThemeJackpot(Ref<JackpotCounterEvent> vizurivOzeru, Ref<JackpotCounterEvent> dizoZizorer,
                      const std::vector<double>& jackpot);

// --- a spin

class JackpotCounterRun : public Component {
  COMPONENT(JackpotCounterRun, Component)
 public:
  Routine StartRun();
  void RestoreMain();  // takes off what the spin that is played again will add
  static constexpr auto CreatAddScoreList = BonusGame::CreateAddScoreList;
  void OnAddScoreCallBack() {}  // a counter waits for no count-up

  // --- for the counter's clips
  void SpecialSymbolMoveAniamtionEnd() { ++currentSymbolCount; }
  void AddCountAniamtionEnd() { isAnimating_ = false; }
  void WinJackpotAniamtionEnd() { isAnimating_ = false; }

 private:
  virtual void OnSymbolsFound() {}
  Routine Animate(Ref<Animator> animator, std::string trigger);

  size_t currentSymbolCount = 0;  // have arrived at the counter
  bool isAnimating_ = false;
};

class SlotMachineStateMonsterMainEvent : public JackpotCounterRun {
  COMPONENT(SlotMachineStateMonsterMainEvent, JackpotCounterRun)
  void OnSymbolsFound() override { LockSpinButton(); }
};

class SlotMachineStateDizoZizorerMainEvent : public JackpotCounterRun {
  COMPONENT(SlotMachineStateDizoZizorerMainEvent, JackpotCounterRun)
};

class SlotMachineStateVizurivOzeruInit : public StateBase {
  COMPONENT(SlotMachineStateVizurivOzeruInit, StateBase)
 public:
  Routine Enter(Ref<StateMachine> machine) override { co_return machine->GoNext(); }
};

}  // namespace client::legacy
