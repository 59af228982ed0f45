/*
 * Drives a gauge of lamps in four stages, and the animator that shows which stage is current. The
 * state is the pair currentEpicStep and currentStepIndex: OnEnter sets both, UpdateStep moves the
 * step, and UpgradeStep can move both. Changes reach the lamps through SetLightGauge, which starts
 * SetLightStep to work out from the pair how many lamps of the current stage are lit. Flashes are
 * borrowed from a pool that OnEnter fills, so it has to run before the rest.
 */
#include "slots/machines/1045/mega_bonus_1045.h"

#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1045 {

FIELDS(LightControl, off, on)
FIELDS(MegaBonus1045, epicAnimator, upgradeTime, upgradeStartTime, upgradeEndDelayTime, stepUpTime,
       gaugeOffTime, resetLightDelayTime, gaugeLightPool, gaugeLightReference, lightStep1,
       lightStep2, lightStep3, lightStep4, freeIntro_ui_light_Sound, gaugeUpgradeSound,
       gaugeUpgradeLightSound)

const std::vector<LightControl>& MegaBonus1045::Lamps(int stage) const {
  // The array is a temporary, but it holds pointers to members, so the returned reference stays
  // valid; at() throws for a stage outside 0 to 3.
  return *std::array{&lightStep1, &lightStep2, &lightStep3, &lightStep4}.at(
      static_cast<size_t>(stage));
}

void MegaBonus1045::OnEnter(int clearCount, int stepIndex) {
  gaugeLightOP_ = {gaugeLightReference, gaugeLightPool, 3};
  AllDiableLight();
  currentEpicStep = std::min(MAX_STEP_COUNT, clearCount);
  currentStepIndex = stepIndex;
  RestoreStep();
}

void MegaBonus1045::RestoreStep() {
  epicAnimator->SetInteger(EPIC_STEP_TRIGGER, currentEpicStep);
  SetLightGauge(true, false);
}

Routine MegaBonus1045::UpdateStep(int, int stepIndex) {
  if (std::exchange(currentStepIndex, stepIndex) != stepIndex) SetLightGauge(false, true);
  co_await Seconds(stepUpTime);
}

Routine MegaBonus1045::UpgradeStep(int clearCount, int stepIndex) {
  int next = std::min(MAX_STEP_COUNT, clearCount);
  bool changesStage = next != currentEpicStep;
  if (changesStage) {
    co_await Seconds(upgradeStartTime);
    epicAnimator->SetInteger(EPIC_UPGRADE_TRIGGER, next);
    Play(gaugeUpgradeSound);
    co_await Seconds(upgradeTime);
  }
  if (changesStage || stepIndex < currentStepIndex) {
    // The stage can stay while the step falls back, as when clearCount goes from 3 to 4 and both
    // are capped at 3; the lamps then start over from dark.
    if (!changesStage) AllDiableLight();
    currentEpicStep = next;
    currentStepIndex = stepIndex;
    SetLightGauge(true, true);
  }
  co_await Seconds(upgradeEndDelayTime);
}

void MegaBonus1045::SetLightGauge(bool init, bool lightOn) {
  if (currentEpicStep < 0 || currentEpicStep > MAX_STEP_COUNT)
    return LogInfo(Format("EpicStep is wrong > 3 == {0}", currentEpicStep));
  StartRoutine(SetLightStep(currentEpicStep, init, lightOn));
}

Routine MegaBonus1045::SetLightStep(int stage, bool init, bool lightOn) {
  int64_t count = currentStepIndex;
  // Steps count on across the stages, so those of the earlier stages are taken off: step 8 in
  // stage 2 gives 8 - 6 = 2 lamps.
  if (stage > 0) count -= megaBonusIndex[stage - 1];
  if (init) LightOffStep(stage);
  for (const LightControl& lamp : Lamps(stage)) {
    // A lamp that is already on uses up its share of the count, so without init only the newly
    // reached ones flash.
    if (count-- <= 0) break;
    if (lamp.IsActiveLightOn()) continue;
    lamp.LightOn();
    if (!lightOn) continue;
    StartRoutine(GaugeLightOn(lamp.GetLocalPos()));
    co_await Seconds(resetLightDelayTime);
  }
}

void MegaBonus1045::LightOffStep(int stage) {
  for (const LightControl& lamp : Lamps(stage)) lamp.LightOff();
}

void MegaBonus1045::AllDiableLight() {
  for (int stage = 0; stage <= MAX_STEP_COUNT; ++stage) LightOffStep(stage);
}

Routine MegaBonus1045::GaugeLightOn(Vec3 position) {
  Ref<SceneObject> flash = gaugeLightOP_.Get();
  flash->SetPosition(position);
  Play(freeIntro_ui_light_Sound);
  co_await Seconds(gaugeOffTime);
  gaugeLightOP_.Return(flash);
}

int MegaBonus1045::GetNexStep() const {
  int64_t next = int64_t{currentStepIndex} + 1;
  // Contains would match the last entry too, so it is tested first: step 17 gives 2, while step 5
  // gives 1.
  if (next == megaBonusIndex.back()) return 2;
  return LudraExtensions::Contains(megaBonusIndex, next) ? 1 : 0;
}

void MegaBonus1045::Describe(Description& out) {
  if (currentEpicStep < 0) return;
  const std::vector<LightControl>& lamps = Lamps(currentEpicStep);
  out.Line(Format("Mega bonus: stage {0}, {1} of {2} lamps", currentEpicStep + 1,
                  std::ranges::count_if(lamps, &LightControl::IsActiveLightOn), lamps.size()));
}

}  // namespace slots::s1045
