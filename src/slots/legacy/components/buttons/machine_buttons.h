#pragma once
// The controls of the newer machines.
#include "engine/ui/button.h"
#include "slots/legacy/components/buttons/auto_spin_list.h"
#include "slots/legacy/design/casino_string.h"

namespace client::legacy {

class SlotMachineAnimatorDirector;
class SlotMachineGameButton;

// A press ends as a click or as a long press, never as both.
class SlotMachineLongPressButton : public UIBehaviour,
                                   public PointerDownHandler,
                                   public PointerUpHandler,
                                   public PointerExitHandler {
  COMPONENT(SlotMachineLongPressButton, UIBehaviour)
 public:
  float durationThreshold = 0.5f;  // game time
  Event<> onClick;
  Event<> onLongPress;  // while the finger is still down

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  virtual Routine PressEventTimer(double startTime);

 private:
  bool isClickValid = false;  // the finger is down, has not left, and has not rested too long
  RoutineHandle timer_;
};

// The list of bets, and the highest bet.
class SlotMachineButtonBet : public Component {
  COMPONENT(SlotMachineButtonBet, Component)
 public:
  Ref<SceneObject> betList;
  std::vector<Ref<Button>> betButtons;
  Ref<SlotMachineGameButton> slotMachineGameButton;
  Ref<SlotGameControllerButton> slotGameControllerButton;
  Ref<SlotMachineAnimatorDirector> slotMachineAnimatorDirector;
  Ref<SceneObject> buttonBetEffect;
  bool useAnimator = true;  // otherwise the list is moved in and out of view
  bool listOn = false;

  void InitBetListBox();
  void SetBetMoney();
  void SetTextPoint();
  void SetTextBet();
  void SelectedListBox(std::string_view betPerLine);
  void BetListOnOff(bool active);
  void RepressListBoxButton() { BetListOnOff(!listOn); }
  void ShowListBox();
  void HideListBox();
  void BetListOff() { CloseBetList(); }
  bool CloseBetList();  // whether it was open
  void HideBetEffect();
  void MaxBet();  // and spins

 private:
  Vec3 showBetListPos;
  std::vector<Ref<CasinoString>> textBets, textPoints;
};

// On the main animator.
class SlotMachineButtonAutoSpin : public AutoSpinList<Component, CasinoString> {
  COMPONENT(SlotMachineButtonAutoSpin, Component)
 public:
  Ref<SlotGameControllerButton> slotGameControllerButton;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  Ref<Selectable> buttonSpin;
  std::vector<Ref<Button>> buttonAutoSpins;
  std::vector<Ref<SceneObject>> buttonQuitAutoSpin;  // these close the list
  Ref<SlotMachineAnimatorDirector> animatorAutoSpin;

  void OnStartAutoSpin(int count);
  void SelectCount(int count) override;
  void QuitAutoSpinSetActive(bool active) override;

  // --- classic machines have no list, and spin until they are stopped
  void OnStartAutoSpinClassic();
  void OnEndAutoSpinClassic();

 protected:
  void ShowList(bool isShown) override;
  void ShowStopControl(bool isShown) override;
  void TakePick(int index) override;
};

}  // namespace client::legacy
