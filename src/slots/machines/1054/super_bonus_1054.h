/*
 * Declares the super bonus display and a small component that ties it to the machine. The display
 * keeps the values on screen apart from the server's, and the gap between them tells whether an
 * upgrade still has to be played. Its gauges and effects are driven by calls from the machine, and
 * its text description is built from what is shown.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

// A heart that the sixth free game unlocks. In that game, gold clovers fill its gauge and raise the
// multiplier of the link coins.
class SuperBonusHUD1054 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(SuperBonusHUD1054, Component)
 public:
  // These go to the animator by name, so each must match a parameter there. ANIM_INTEGER_UPGRADE
  // is set as an integer; the others are triggers.
  static constexpr std::string_view ANIM_TRIGGER_UNLOCK = "Unlock", ANIM_TRIGGER_LOCK = "Lock",
                                    ANIM_TRIGGER_GET_SCATTER = "GetScatter",
                                    ANIM_TRIGGER_GET_GOLDCLOVER = "GetGoldClover",
                                    ANIM_INTEGER_UPGRADE = "Upgrade",
                                    ANIM_TRIGGER_UPGRADE = "UpgradeTrigger",
                                    ANIM_TRIGGER_SKIP_UPGRADE = "SkipUpgradeTrigger",
                                    ANIM_TRIGGER_APPEAR = "Appear",
                                    ANIM_TRIGGER_DISAPPEAR = "Disappear",
                                    ANIM_TRIGGER_MULTIPLE = "Multiple",
                                    ANIM_TRIGGER_SUPERHIT = "SuperHit",
                                    ANIM_TRIGGER_SUPERHIT_END = "SuperHitEnd";
  static constexpr int HIGHEST_MULTIPLE = 5;

  Ref<SlotMachine1054> slotMachine;
  Ref<Animator> animator;
  std::vector<Ref<SceneObject>> scatterGaugeArray, superGaugeArray;
  float superBonusUpgradeDelayTime = 0;
  Ref<SoundPlayer> sfxUpgradeHeart, sfxLockHeart, sfxUnlockHeart, sfxGoldCloverHit, sfxLevelUpSweep,
      sfxMultipleSweep, sfxMultipleHUDUI;

  // Both may lag behind the server until an update or upgrade is shown. SetupSuperBonus brings
  // them level on entry.
  int CurrentSuperGauge = 0, CurrentMultiple = 0;  // as shown

  // As the server has them.
  int ScatterGauge() const;
  int ExtraMultiple() const;
  int SuperGauge() const;
  int SuperMaxGauge() const;

  // Goes by the multiplier shown, not by the number of clovers in the gauge.
  bool IsFullSuperBonusGauge() const { return CurrentMultiple == HIGHEST_MULTIPLE; }
  // With x2 shown and x3 on the server this is true, and UpgradeSuperBonus with 3 makes it false
  // again.
  bool IsSuperBonusUpgrade() const { return CurrentMultiple < ExtraMultiple(); }

  void SetupSuperBonus();
  void Appear();
  void Disappear();
  void UpdateScatterGauge(bool isEffect);                // only adds pieces
  void UpdateSuperGauge(int gaugeValue, bool isEffect);  // -1: the server's
  void ResetScatterGauge();
  // Leaves the multiplier as it is; only the clovers are hidden.
  void ResetSuperGauge() { UpdateSuperGauge(0, false); }
  Vec3 GetScatterGaugePosition() const;
  Vec3 GetSuperGaugePosition(int gauge) const;  // from 1
  void HitGoldClover();
  Routine UpgradeSuperBonus(int multiple, bool isSkip);
  Routine SetupSuperGauge(bool isSkip);
  Routine UnlockHeart();
  void LockHeart();
  void PlayUnlockSuperbonus();
  void PlayLinkMultiple();
  void SuperHit();
  void SuperHitEnd();

  void OnSlotMachineAwake() override;
  void Describe(Description& out) override;

 private:
  Ref<ExtraDataManager1054> extraDataManager;
  // The starting values have to match the scene: a locked heart that is in view, with no hit
  // effect running.
  bool isLock = true, isAppear = true, isSuperHit = false;
};

// Holds the parts of the super bonus for the layout.
class SuperBonusFeature1054 : public Component, public ISlotMachineListener {
  COMPONENT(SuperBonusFeature1054, Component)
 public:
  Ref<SlotMachine1054> slotMachine;
  Ref<SuperBonusHUD1054> superBonusHUD;
  // Filled from the machine in OnSlotMachineAwake and null until then.
  Ref<ExtraDataManager1054> extraDataManager;

  void OnSlotMachineAwake() override;
};

}  // namespace slots::s1054
