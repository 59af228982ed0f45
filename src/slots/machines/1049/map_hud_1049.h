/*
 * Declares the map gauge with its lock, its chapter icons and its buttons. Callers set the chapter
 * and the gauge, while the lock follows the machine's bet. The last chapter and step are kept so
 * that a bet change can redraw the icon without new data.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "engine/ui/slider.h"
#include "slots/framework/types.h"

namespace slots::s1049 {

class SlotMachine1049;

// The gauge that leads to the next map step. Low bets find it locked.
class MapHUD1049 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(MapHUD1049, Component)
 public:
  // The icons of one chapter. SetVaultIcon shows either the normal or the mega one, and its lock
  // as well while the map is locked.
  struct VaultIconInfo {
    RECORD(VaultIconInfo)
    Ref<SceneObject> normal, normalLock, mega, megaLock;
  };
  static constexpr int LOCK_BENEFIT_INDEX = 2;  // the highest grade that is locked
  static constexpr std::string_view LOCKVIEW_STATE_TRIGGER = "State";
  static constexpr int LOCKVIEW_STATE_LOCK = 1, LOCKVIEW_STATE_UNLOCK = 0;
  static constexpr std::string_view TOOLTIP_OPEN_TRIGGER = "Open";
  static constexpr std::string_view VAULT_IDLE_TRIGGER = "Idle", VAULT_WIN_TRIGGER = "Win";

  Ref<SceneObject> trailPoint, mapButton;
  Ref<Animator> lockView, toolTip, vault;
  Ref<Slider> gauge;
  float gaugeDuration = 0.3f;
  Curve gaugeCurve = Curve::Linear();
  Ref<Image> gaugeBar;
  Ref<SkeletonGraphic> gaugeSkeleton;
  Ref<SceneObject> gaugeUpdateEffect, gaugeWinEffect;
  std::vector<Ref<Sprite>> gaugeTextureList;  // by chapter
  std::vector<VaultIconInfo> vaultIconList;   // by chapter
  Ref<SoundPlayer> winSFX, unlockSFX;

  // Raised by OpenBonusMap, and only if the machine is idle and outside a free spin.
  Event<> onBonusMapOpen;

  bool IsLock() const;
  void UpdateLockView(bool sound);
  void UpdateMapButton() { mapButton->SetActive(!IsLock()); }
  void SetChapter(int chapter, int step);
  void SetGaugeDisplay(int chapter);
  void SetVaultIcon(int chapter, int step);
  void UpdateGauge(bool animation);
  void UpdateGauge(int64_t current, int64_t goal, bool animation);
  void FullGauge(bool animation);
  void ResetGauge() { ShowGauge(0); }
  void WinGauge();
  Vec2 GetTrailPosition() const { return trailPoint->Position(); }

  // --- its buttons
  void OpenBonusMap();
  void ChangeTotalBetForUnlock();

  void OnSlotMachineStart() override;
  void Describe(Description& out) override;

 private:
  // Ignores the amount it is given and reads the bet from the machine's info.
  void OnTotalBetChange(int64_t);
  void ShowGauge(float value);
  void MoveGauge(float value);
  void SetVaultAnimation(std::string_view trigger);

  // Set by OnSlotMachineStart; IsLock and the methods that use it must not run earlier.
  Ref<SlotMachine1049> slotMachine_;
  // A lock state of -1 stands for not shown yet, as it equals neither of the two real states.
  int currentChapter_ = 0, currentStep_ = 0, currentLockState_ = -1;
};

}  // namespace slots::s1049
