#pragma once
// The controls of the newer machines.
#include "engine/ui/button.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class CasinoString;
class SlotGameControllerButton;
class SlotMachineAnimatorDirector;
class SlotMachineGameButton;
class SlotMachineGameButtonState;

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

// The list of counts, and the control that stops auto spin. The main animator shows both, and its
// clips call ChangeText, OnStartAutoSpin and OnListOuttroEnd.
class SlotMachineButtonAutoSpin : public Component {
  COMPONENT(SlotMachineButtonAutoSpin, Component)
 public:
  Ref<SlotGameControllerButton> slotGameControllerButton;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  Ref<Selectable> buttonSpin;
  std::vector<Ref<Button>> buttonAutoSpins;
  std::vector<Ref<SceneObject>> buttonQuitAutoSpin;  // these close the list
  Ref<SlotMachineAnimatorDirector> animatorAutoSpin;
  Ref<CasinoString> autoSpinCountText, autoSpinMoveText;
  bool isListOn = false;
  bool isButtonOn = false;  // ButtonIntro has brought the stop control in
  bool isSelect = false;    // a count was picked since that last went out

  // --- the list
  void ListIntro();
  void ListOuttro() { CloseAutoSpinList(); }
  void QuitAutoSpin() { CloseAutoSpinList(); }
  bool CloseAutoSpinList();  // whether it was open
  void QuitAutoSpinSetActive(bool active);
  void SelectedListBox(std::string_view value);
  static int FindIndex(std::string_view value);
  void SelectCount(int count);
  void OnStartAutoSpin(int count);
  void OnListOuttroEnd();

  // --- the stop control
  void ButtonIntro();
  void ButtonOuttro();
  void UpdateAutoSpinCount();
  void ChangeText(int count);
  void ChangeMoveText(std::string text);
  void ChangeCountText(std::string text);

  // --- classic machines have no list, and spin until they are stopped
  void OnStartAutoSpinClassic();
  void OnEndAutoSpinClassic();
};

}  // namespace client::legacy
