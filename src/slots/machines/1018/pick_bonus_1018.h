#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1018 {

// One of the ten boxes. Kinds 0 and 1 are empty, 2 to 8 multiply, and 9 gives two more picks.
class PickBox1018 : public Component, public Describable {
  COMPONENT(PickBox1018, Component)
 public:
  static constexpr std::string_view TRIGGER_NAME = "Pick";
  static constexpr int TRIGGER_INT_FAIL = 1, TRIGGER_INT_PICK = 2, TRIGGER_INT_UNPICK = 3;

  Ref<SceneObject> box3X, box5X, boxFail;
  Ref<SceneObject> value1X, value2X, value3X, value5X, valueFail, valueSpin;

  static bool IsFail(int kind) { return kind == 0 || kind == 1; }

  void SetButtonEnable(std::function<void(Ref<PickBox1018>)> onClick);
  void SetButtonDisable();
  void SetAnimatorTriggerInt(int kind, bool isPick);  // opens it
  void HideObjectAll();
  void ResettingAnimator();
  std::optional<int> ShownKind() const { return shownKind_; }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override { HideObjectAll(); }

 private:
  std::optional<int> shownKind_;
  bool isPicked_ = false;
};

// Whichever box the player touches shows the next kind of the server's list.
class PickBonus1018 : public Component {
  COMPONENT(PickBonus1018, Component)
 public:
  static constexpr int PICK_COUNT_START = 3, INDEX_PICK_ADD = 9, kKinds = 10;

  Ref<Text> pickCountText;
  float pickCountScaleValue = 1, pickCountScaleTime = 0;
  Ease pickCountEase = Ease::Unset;
  float pickBoxOpenTime = 0;
  Ref<SceneObject> popupStart, popupResult;  // each with a PopupAutoCloser of the type External
  float popupStartDelayTime = 0;
  Ref<Text> resultCoinText;
  float resultCoinTime = 0;
  std::vector<Ref<PickBox1018>> pickBoxList;
  Ref<SceneObject> pickBonusPop;
  float openUnpickTime = 0, resultTime = 0, resettingDelayTime = 0;
  Ref<SoundPlayer> bonus_pick_sound, bonus_pick_failure_sound, bonus_all_open_sound;
  Ref<SoundPlayer> bonus_popup_start_sound, bonus_popup_result_sound;
  float holdTypeOffWaitingTime = 10;

  void OpenBoxes();
  // Ends when the start popup is dismissed. The callback comes later, with the result popup.
  Routine OpenPopupStart(HoldType holdType, std::function<void()> callbackPopupResult);
  void StartPickBonus(HoldType holdType, int64_t resultCoins, std::vector<int> pickIndexes);
  void OnClickedBtn_Start();
  void OnClickedBtn_Collect();
  void OnClickedBtn_Box(Ref<PickBox1018> box);

 protected:
  void OnCreated() override { pickBonusPop->SetActive(false); }

 private:
  void SetUnboxList();
  void OpenPickBox(Ref<PickBox1018> box);
  Routine UpdatePickCount(int kind);
  Routine PickCountTextEffect(int count);
  Routine PickWaitForHoldTypeOff();
  void HoldOffCancle() { automaticPicks_.Stop(); }
  void GoOn();
  Routine OpenUnPickBox();

  int pickCount_ = 0;
  std::vector<int> triggerList_, unboxList_;  // the kinds of the picks, and of the other boxes
  std::vector<Ref<PickBox1018>> selectedBoxList_;
  int64_t resultCoins_ = 0;
  bool isStart_ = false, isEnableClickBtn_ = false;
  std::function<void()> onCallbackPopupResult_;
  RoutineHandle automaticPicks_;
};

}  // namespace slots::s1018
