#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"

namespace slots::s1045 {

// A lamp of the gauge.
struct LightControl {
  RECORD(LightControl)
  Ref<SceneObject> off, on;

  void LightOn() const { Switch(true); }
  void LightOff() const { Switch(false); }
  bool IsActiveLightOn() const { return on->IsActiveSelf(); }
  Vec3 GetLocalPos() const { return on->Position(); }

 private:
  void Switch(bool lit) const {
    off->SetActive(!lit);
    on->SetActive(lit);
  }
};

// The gauge of four stages. Each free game lights a lamp; the stage changes when the game ends.
class MegaBonus1045 : public Component, public Describable {
  COMPONENT(MegaBonus1045, Component)
 public:
  static constexpr std::string_view EPIC_STEP_TRIGGER = "step", EPIC_UPGRADE_TRIGGER = "upgrade";
  static constexpr int MAX_STEP_COUNT = 3;
  static constexpr std::array megaBonusIndex{2, 6, 11, 18};  // the steps that complete the stages

  Ref<Animator> epicAnimator;
  float upgradeTime = 0, upgradeStartTime = 0, upgradeEndDelayTime = 0, stepUpTime = 0;
  float gaugeOffTime = 0, resetLightDelayTime = 0;
  Ref<SceneObject> gaugeLightPool, gaugeLightReference;
  std::vector<LightControl> lightStep1, lightStep2, lightStep3, lightStep4;
  Ref<SoundPlayer> freeIntro_ui_light_Sound, gaugeUpgradeSound, gaugeUpgradeLightSound;

  int currentEpicStep = 0;  // the stage
  int currentStepIndex = 0;

  void OnEnter(int clearCount, int stepIndex);
  void RestoreStep();
  Routine UpdateStep(int clearCount, int stepIndex);   // when a free game begins
  Routine UpgradeStep(int clearCount, int stepIndex);  // when it ends
  // init: from dark lamps on. lightOn: one after the other, each with a flash.
  void SetLightGauge(bool init, bool lightOn);
  Routine SetLightStep(int stage, bool init, bool lightOn);
  void LightOffStep(int stage);
  void AllDiableLight();
  Routine GaugeLightOn(Vec3 position);
  int GetNexStep() const;  // the next step completes: 0 nothing, 1 a stage, 2 the last stage
  void Describe(Description& out) override;

 private:
  const std::vector<LightControl>& Lamps(int stage) const;

  GameObjectPool<SceneObject> gaugeLightOP_;
};

}  // namespace slots::s1045
