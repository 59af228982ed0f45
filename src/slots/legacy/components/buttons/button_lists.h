#pragma once
// The lists of bets and of auto-spin counts of the older machines.
#include "app/ui/buttons.h"
#include "engine/animation/animator.h"
#include "slots/legacy/components/buttons/auto_spin_list.h"
#include "zqlibs/text/ludra_text.h"

namespace client {
class ButtonTouch;
}

namespace client::legacy {

class ButtonBase;
class SlotGameButton;

// Bets on sprite buttons.
class ButtonBet : public ButtonListBox {
  COMPONENT(ButtonBet, ButtonListBox)
 public:
  std::vector<Ref<ButtonBase>> betButtons;
  Ref<SceneObject> buttonBetEffect;

  void SetBetMoney(Ref<SlotGameMoneyBase> money);
  void SetTextPoint();
  void SetTextBet();
  void RepressListBoxButton() override;
  bool CloseBetList();  // whether it was open
  void HideBetEffect();
};

// Bets on the buttons of a canvas.
class ButtonBetList : public Component {
  COMPONENT(ButtonBetList, Component)
 public:
  Ref<SceneObject> listBox;
  std::vector<Ref<Button>> betButtons;
  Ref<SceneObject> buttonBetEffect;
  bool IsActive = true;  // open, or not set up yet

  void InitListBox(Ref<SlotGameController> hub);
  void SetBetMoney();
  void SetTextPoint();
  void SetTextBet();
  void OpenListBox();
  void CloseListBox();
  void RepressBetList();
  void SelectedBetList(int index) { SelectedBetListQA(GetBetPerLine(index)); }
  void SelectedBetListQA(int betPerLine);
  static int GetBetPerLine(int index);
  void HideBetEffect();

 protected:
  void OnCreated() override;

 private:
  Vec3 listBoxDefaultPosition;
  Ref<SlotGameController> slotGameController;
  Ref<SlotGameButton> slotGameButton;
};

// On the animator beside it.
class ButtonAutoSpin : public AutoSpinList<ButtonListBox, zq::zqLudraText> {
  COMPONENT(ButtonAutoSpin, ButtonListBox)
 public:
  std::vector<Ref<ButtonBase>> autoSpinButtons;
  Ref<ButtonBase> quitAutoSpin;      // closes the list
  Ref<ButtonTouch> gameCameraTouch;  // rests while the list is open

  void Init();
  void OnStartAutoSpin(int count);
  void SelectCount(int count) override { autoSpin->SetInteger("Count", count); }
  void QuitAutoSpinSetActive(bool active) override;

 protected:
  void ShowList(bool isShown) override;
  void ShowStopControl(bool isShown) override;
  void TakePick(int index) override;

 private:
  Ref<SlotGameButtonState> slotGameButtonState;
  Ref<Animator> autoSpin;
};

}  // namespace client::legacy
