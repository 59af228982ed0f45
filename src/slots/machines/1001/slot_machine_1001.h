#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1001 {

// Each reel that is full of one symbol becomes a stacked wild and raises the multiplier of all
// wins.
class SlotMachine1001 : public SlotMachine {
  COMPONENT(SlotMachine1001, SlotMachine)
 public:
  std::string stackedWildSymbolID;
  std::string stackedWildSymbolTargetID;  // that a reel has to be full of
  Event<> onStackedWildHit;               // with each reel
  Ref<Animator> allWinsEffect;            // shows the multiplier
  std::vector<Ref<SkeletonAnimation>> flagSkeletons;
  float flagRegularTimeScale = 0.3f, flagFreeTimeScale = 1;

  void OnSlotMachineStart() override { HideAllWinsMultiply(); }

  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine ResultEndState() override;
  void OnReelModeChanged(ReelMode mode) override;
  void LoadSymbols() override;

 private:
  bool IsAllWinsMultiplay() const { return Info->SpinResult.AllWinsMultiplay > 0; }
  Routine TransformStackedWildSymbols();
  void ShowAllWinsMultiply();
  void HideAllWinsMultiply();
  void NextAllWinsMultiply();
  void EndAllWinsMyltiply();
  void SetFlagTimeScale(float timeScale);
};

}  // namespace slots::s1001
