#pragma once
// The lists of bets and of auto-spin counts of the older machines.
#include "app/ui/buttons.h"
#include "engine/animation/animator.h"
#include "slots/legacy/hub/common.h"

namespace client {
class ButtonTouch;
}
namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class ButtonBase;
class SlotGameButton;
class SlotGameButtonState;
class SlotGameController;
class SlotGameControllerButton;
class SlotGameMoneyBase;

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

// The counts, and the control that stops auto spin. The animator beside it shows both, and its
// clips call ChangeText, OnStartAutoSpin and OnListOuttroEnd.
class ButtonAutoSpin : public ButtonListBox {
  COMPONENT(ButtonAutoSpin, ButtonListBox)
 public:
  std::vector<Ref<ButtonBase>> autoSpinButtons;
  Ref<zqLudraText> autoSpinCountText, autoSpinMoveText;
  Ref<ButtonBase> quitAutoSpin;      // closes the list
  Ref<ButtonTouch> gameCameraTouch;  // rests while the list is open
  bool isListOn = false;
  bool isButtonOn = false;  // ButtonIntro has brought the stop control in
  bool isSelect = false;    // a count was picked since that last went out

  void Init();

  // --- the list
  void ListIntro();
  void ListOuttro() { CloseAutoSpinList(); }
  void QuitAutoSpin() { CloseAutoSpinList(); }
  bool CloseAutoSpinList();  // whether it was open
  void QuitAutoSpinSetActive(bool active);
  void SelectedListBox(std::string_view value) override;
  static int FindIndex(std::string_view value);
  void SelectCount(int count) { autoSpin->SetInteger("Count", count); }
  void OnStartAutoSpin(int count);
  void OnListOuttroEnd();

  // --- the stop control
  void ButtonIntro();
  void ButtonOuttro();
  void UpdateAutoSpinCount();
  void ChangeText(int count);

 private:
  Ref<SlotGameControllerButton> buttonController;
  Ref<SlotGameButtonState> slotGameButtonState;
  Ref<Animator> autoSpin;
};

}  // namespace client::legacy
