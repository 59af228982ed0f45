#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/image.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/design/finder_id.h"

namespace client::legacy {

// A spin control that keeps its own texts and sprites in step with the flow, and has its own list
// of counts. The design that carries it binds all of its operations.
class SlotMachineButtonSpin : public SlotMachineLongPressButton {
  COMPONENT(SlotMachineButtonSpin, SlotMachineLongPressButton)
 public:
  Ref<Selectable> buttonSpin;
  Ref<AudioSource> buttonSpinAudio;
  Ref<Animator> buttonSpinAnimator;
  Ref<SceneObject> buttonQuitAutoSpin;
  std::vector<Ref<Button>> autoSpinButtons;
  Ref<Sprite> spinEnable, spinPush, spinDisable;
  Ref<Sprite> autoSpinEnable, autoSpinPush, autoSpinDisable;
  Vec3 disableTextSpinPos{0, 5000, 0};  // where hidden texts are parked
  int SpinCount = 0;                    // picked in the list
  bool IsActionAutoSpinList = false;    // the list is on its way in or out
  bool IsClickAutoSpinCount = false;    // a count waits for the list to be out
  Ref<SlotMachineButtonBet> slotMachineButtonBet;
  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;

  void SetButtonSpin(Ref<SceneObject> control);
  void OnAddTextSpins(FinderID::OBJECT_ID id, Ref<SceneObject> text) { textSpins[id] = text; }

  // --- the player
  void SpinButtonTouch();
  void SpinButtonTab();
  void OnClickAutoSpinCount(std::string_view text);
  void OnClickQuitAutoSpin();

  // --- the list
  void OnAutoSpinListIntro();
  void OnActionAutoSpinListIntroDone();
  void OnAutoSpinListOutro();
  Routine OnActionAutoSpinListOutroDone();
  void OnDisableAutoSpinCountList() { EnableCounts(false); }
  void OnEnableAutoSpinCountList() { EnableCounts(true); }
  void OnDisableQuitAutoSpin() { ShowQuit(false); }
  void OnEnableQuitAutoSpin() { ShowQuit(true); }

  // --- the flow
  void OnInit() { OnDisableSpin(); }
  void OnMainInit();
  void OnMainReady();
  void OnMainStart();
  void OnGameRun();
  void OnBonusStart();
  void OnFreeAward() { OnSkip(); }
  void OnAwardPrize() { OnSkip(); }
  void OnSkip();
  void OnFreeStart();
  void OnFreeEnd() { OnDisableSpinButton(); }
  void OnAwardDone() { OnDisableSpin(); }

  // --- its looks
  bool IsCurrentSpin() const { return buttonSpin->interactable; }
  void OnDisableSpin() { buttonSpin->interactable = false; }
  void OnAbleSpin() { buttonSpin->interactable = true; }
  void OnDisableSpinButton();
  void OnSetSpin() { SetSprites(spinEnable, spinPush, spinDisable); }
  void OnSetAutoSpin() { SetSprites(autoSpinEnable, autoSpinPush, autoSpinDisable); }
  void UpdateAutoSpinCount(int count);
  void OnFreeBonusGameSpinText();
  void OnEnableSpinText();
  void OnDisableSpinText();
  void OnAwardSkipText();
  void OnDisableAutoSpin();

 protected:
  void OnCreated() override;

 private:
  enum class Texts { Normal, Disabled, Skip, Auto };

  void Show(Texts group) { Move(group, true); }
  void Park(Texts group) { Move(group, false); }
  void Move(Texts group, bool show);
  void SetSprites(Ref<Sprite> idle, Ref<Sprite> pressed, Ref<Sprite> disabled);
  void EnableCounts(bool enable);
  void ShowQuit(bool show);
  void CloseBetList();
  static bool IsInFeature();

  std::map<FinderID::OBJECT_ID, Ref<SceneObject>> textSpins;
  std::map<FinderID::OBJECT_ID, Vec3> enableTextSpinPos;
};

}  // namespace client::legacy
