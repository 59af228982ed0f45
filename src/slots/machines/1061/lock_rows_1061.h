#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1061/extra_info_1061.h"

namespace slots::s1061 {

class LinkFeature1061;

// Covers a row of the link grid until enough link symbols have landed on open rows.
class LockRow1061 : public Component {
  COMPONENT(LockRow1061, Component)
 public:
  enum class State { Locked, Unlock, Disable };  // Unlock: it is opening

  static constexpr std::string_view TRIGGER_DOWN = "down", TRIGGER_UNLOCK = "unlock";

  Ref<Animator> anim;
  Ref<TextMesh> count;
  float countDownTime = 0, unlockTime = 0;
  int defaultCount = 0;  // shown by a row that is locked without a count

  State CurrentState() const { return currentState; }
  void SetCurrentState(State state);
  int CurrentCount() const { return currentCount; }
  void Initialize(int needed, int index, std::function<void(int)> onUnlock);
  void SetAppearSymbolCountDown(int appearSymbolCount);
  void OnTriggerUnlock();
  void OnIdle();

 private:
  Routine SetUnlock();
  void ShowCount(int value);

  int currentIndex = -1;
  std::function<void(int)> OnUnlock;
  State currentState = State::Locked;
  int currentCount = 0;
};

class LockRowManager1061 : public Component, public Describable {
  COMPONENT(LockRowManager1061, Component)
 public:
  std::vector<Ref<LockRow1061>> lockRows;  // from the top row of the grid down
  float closeIntervalTime = 0, blueDisableDelayTime = 0;

  // init: the link game starts now, and is not resumed.
  void Initialize(Ref<ExtraInfo1061> extras, Ref<LinkFeature1061> feature, bool init);
  void SetEnableAll();
  void OnAppearSymbol(int count);
  void OnAppearUnlock() { OnAppearSymbol(extraInfo->UnlockMaxCount); }
  void OnCountDownUnlockRow(int index);     // the symbols that a row has held back count now
  bool IsValidLockRow(int rowIndex) const;  // whether the row is open
  bool IsUnlocking() const;
  Routine SetIncludeBluePotDisable();
  void Describe(Description& out) override;

 private:
  Ref<ExtraInfo1061> extraInfo;
  Ref<LinkFeature1061> linkFeature;
};

}  // namespace slots::s1061
