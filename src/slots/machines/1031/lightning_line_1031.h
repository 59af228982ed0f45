#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/types.h"

namespace slots::s1031 {

// The stroke from the collector to a coin that is paid. Each is quicker than the one before.
class LightningLine1031 : public Component {
  COMPONENT(LightningLine1031, Component)
 public:
  float interval = 1;  // between two cells
  Ref<LineRenderer> lineRenderer;
  Ref<ParticleSystem> dotStartParticle, dotEndParticle;
  float defaultProgressDuration = 1, progressDurationMin = 0.3f, elapseTimeInterval = 0.1f;
  float factorDuration = 0.2f;
  Ease factorEase = Ease::Unset;
  Ref<SceneObject> resolutionTr;  // is scaled to fit the screen
  float endPointInterval = 0;

  float StartLightning(int cell, Vec3 startPosition);  // returns how long it takes to show
  void HideLightning();                                // the next stroke is slow again
  void InitializeProgressMaterials();
  Routine LightningStart_Test(int cell);  // for the layout editor

 private:
  void SetMaterialNumber(const std::string& name, float value);

  std::optional<float> progressDuration_;  // none: the default
  int showCount_ = 0;
};

// Shows particles for some looks of the symbol above it.
class ParticleVisual1031 : public Component {
  COMPONENT(ParticleVisual1031, Component)
 public:
  struct VisualObjectInfo {
    RECORD(VisualObjectInfo)
    SymbolVisualType visualType = SymbolVisualType::Idle;
    Ref<SceneObject> activeObject;
  };
  std::vector<VisualObjectInfo> visualInfos;

  void OnVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType, bool active);
  void HideAll();

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1031
