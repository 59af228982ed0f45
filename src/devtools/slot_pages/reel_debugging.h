#pragma once
#include "devtools/symbols/clickable_item.h"
#include "slots/framework/types.h"

namespace slots {
class ReelGroup;
class SlotMachine;
}  // namespace slots

namespace slots::devtools {

// Names reels and symbols after their state, and slows time down when chosen symbols are about to
// land. The component is gone at the end of its first frame; what it has subscribed by then goes
// on, with the settings of that moment, for as long as the reel group lives.
class ReelGroupDebugger : public Component, public ISlotMachineListener {
  COMPONENT(ReelGroupDebugger, Component)
 public:
  Ref<SlotMachine> slotMachine;  // none: the one above it
  Ref<ReelGroup> reelGroup;
  bool debugReel = true, debugSymbol = true;
  float pauseTimeScale = 0.01f;  // it is not set back
  bool pauseOnSlowdown = false, puaseOnReelChange = false;
  std::vector<std::string> pauseSymbolIDs;  // empty: any symbol

  void OnSlotMachineAwake() override;

 protected:
  void OnCreated() override { StartRoutine(RemoveItself()); }

 private:
  Routine RemoveItself();
  void NameObjects();
  void PauseOnSlowdown();
  void PauseOnReelChange();
};

// Logs after each spin when the reels began to slow down, and the gaps between them.
class ReelStopTimeTester : public Component {
  COMPONENT(ReelStopTimeTester, Component)
 public:
  Ref<SlotMachine> machine;

 protected:
  void OnStarted() override;

 private:
  void LogTimes();

  std::vector<float> times_;
};

// A tab that stands for a reel group.
class ReelGroupTabItem : public SymbolsContentsClickableItem<ReelGroupTabItem> {
  COMPONENT(ReelGroupTabItem, Component)
 public:
  Ref<CanvasGroup> canvasGroup;
  Ref<Text> reelGroupText;

  void SetIndex(int index);  // below 0: no group
  int GetIndex() const { return index_; }
  void Select(bool on);

 private:
  int index_ = 0;
};

}  // namespace slots::devtools
