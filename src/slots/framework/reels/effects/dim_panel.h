#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/types.h"

namespace slots {

// Darkens what is behind a feature.
class DimPanel : public Component {
  COMPONENT(DimPanel, Component)
 public:
  float showDuration = 0.15f, hideDuration = 0.15f;
  Ease showEase = Ease::Linear, hideEase = Ease::Linear;
  std::vector<Ref<SpriteRenderer>> targetList;

  void Show() { Show(showDuration); }
  void Show(float duration);
  void Hide() { Hide(hideDuration); }
  void Hide(float duration);
  int GetCount() const { return static_cast<int>(targetList.size()); }

 protected:
  void OnCreated() override;

 private:
  std::vector<float> defaultAlphas_;  // of the sprites, as designed
};

}  // namespace slots
