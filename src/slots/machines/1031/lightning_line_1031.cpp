/*
 * Draws a stroke to one cell at a time, at a pace that quickens from stroke to stroke, and
 * switches particle objects along with the look of a symbol. StartLightning returns its duration,
 * and the caller has to wait at least that long before the next stroke, because the stroke is
 * counted only when that time is over. InitializeProgressMaterials readies the line for another
 * stroke at the current pace, while HideLightning also resets the pace.
 */
#include "slots/machines/1031/lightning_line_1031.h"

#include "engine/content/assets.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1031/coin_manager_1031.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

FIELDS(LightningLine1031, interval, lineRenderer, dotStartParticle, dotEndParticle,
       defaultProgressDuration, progressDurationMin, elapseTimeInterval, factorDuration, factorEase,
       resolutionTr, endPointInterval)
METHODS(LightningLine1031, LightningStart_Test)
FIELDS(ParticleVisual1031::VisualObjectInfo, visualType, activeObject)
FIELDS(ParticleVisual1031, visualInfos)

float LightningLine1031::StartLightning(int cell, Vec3 startPosition) {
  object->SetActive(true);
  // The cut is taken from the last duration and grows with the count. With the defaults the
  // strokes take 1, 0.9, 0.7, 0.4 and then 0.3 seconds, where the minimum holds. A minimum above
  // the default has no effect.
  float quicker = progressDuration_.value_or(defaultProgressDuration) -
                  elapseTimeInterval * static_cast<float>(showCount_);
  progressDuration_ = std::min(std::max(quicker, progressDurationMin), defaultProgressDuration);

  dotStartParticle->object->SetPosition(startPosition);
  dotStartParticle->Play();
  dotEndParticle->Play();
  // At scale 1 the first point has no offset; at 0.9 it is raised by one endPointInterval.
  float resolutionRate = (1 - resolutionTr->LocalScale().x) * 10;
  // The end point is counted from the middle column and from one row below the board: cell 7, in
  // column 2 of row 1, lies at x 0 and y 2 intervals.
  lineRenderer->positions = {{0, endPointInterval * resolutionRate, 0},
                             {interval * static_cast<float>(cell % kColumns - kColumns / 2),
                              interval * static_cast<float>(kRows - cell / kColumns), 1}};
  After(*progressDuration_, [this] {
    Tween::Value(this, 0.f, 1.f, factorDuration, [this](float factor) {
      SetMaterialNumber("_Factor", factor);
    }).SetEase(factorEase);
    ++showCount_;
  });
  return *progressDuration_;
}

// Clearing the duration as well as the count makes the next stroke start from the default again.
void LightningLine1031::HideLightning() {
  object->SetActive(false);
  InitializeProgressMaterials();
  lineRenderer->positions.clear();
  showCount_ = 0;
  progressDuration_.reset();
}

void LightningLine1031::InitializeProgressMaterials() {
  SetMaterialNumber("_Progress", 1);
  SetMaterialNumber("_Factor", 0);
  dotEndParticle->Stop();
}

void LightningLine1031::SetMaterialNumber(const std::string& name, float value) {
  lineRenderer->GetMaterial();  // so that it has at least one
  for (Ref<Material> material : lineRenderer->sharedMaterials) material->numbers[name] = value;
}

// The extra half second leaves the finished stroke visible before it is hidden.
Routine LightningLine1031::LightningStart_Test(int cell) {
  ReelGroup& reels = *object->GetComponentInParent<SlotMachine>(true)->reelGroup;
  co_await Seconds(StartLightning(cell, SymbolAtCell(reels, cell)->object->Position()) + 0.5f);
  HideLightning();
}

// --- particles of symbols

void ParticleVisual1031::OnCreated() {
  object->GetComponentInParent<Symbol>(true)->onVisualActivationChange.Add(
      this, &ParticleVisual1031::OnVisualActivationChange);
}

// Everything is hidden first, so a look that ends, or one without an entry, leaves no particles
// on. Several entries may share a look, and they are shown together.
void ParticleVisual1031::OnVisualActivationChange(Ref<Symbol>, SymbolVisualType visualType,
                                                  bool active) {
  HideAll();
  if (!active || !object->IsActiveSelf()) return;
  for (const VisualObjectInfo& info : visualInfos)
    if (info.visualType == visualType) info.activeObject->SetActive(true);
}

void ParticleVisual1031::HideAll() {
  for (const VisualObjectInfo& info : visualInfos) info.activeObject->SetActive(false);
}

}  // namespace slots::s1031
