#pragma once
#include "slots/machines/1045/mega_bonus_1045.h"
#include "slots/machines/common/multiplier_pot/machine.h"

namespace slots::s1045 {

class VerticalReel1045 : public MultiplierReel {
  COMPONENT(VerticalReel1045, MultiplierReel)
};

class PotAnimationCtrl1045 : public PotAnimationCtrl {
  COMPONENT(PotAnimationCtrl1045, PotAnimationCtrl)
};

// Also shows the gauge as locked while the bet is below the one that the server names.
class SlotUI1045 : public MultiplierPotUI {
  COMPONENT(SlotUI1045, MultiplierPotUI)
 public:
  SlotUI1045() : MultiplierPotUI({8, 12, 20}) {}

  static constexpr std::string_view BET_LOCK = "lock", BET_UNLOCK = "unlock";
  Ref<Animator> epicgaugelockAnimator;

  void OnSlotMachineStart() override;
  void InitLock();
  void RestoreLockFreespinEnd() { InitLock(); }

 protected:
  void OnBetIndexChanged(bool isUp) override;
};

// The machine with a multiplier reel whose free games fill a gauge of four stages.
class SlotMachine1045 : public MultiplierPotMachine {
  COMPONENT(SlotMachine1045, MultiplierPotMachine)
 public:
  SlotMachine1045() : MultiplierPotMachine(5) {}

  static constexpr int EXTRA_INDEX_EPIC_STEP = 3, EXTRA_INDEX_EPIC_CLEAR_COUNT = 4;
  Ref<MegaBonus1045> megaBonus;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine FreespinEndState() override;
  void SetPotStepBG();

 protected:
  Routine IntroduceFreeSpins() override;

 private:
  std::pair<int, int> ReadGauge() const;  // clear count and step
};

}  // namespace slots::s1045
