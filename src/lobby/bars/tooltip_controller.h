#pragma once
#include <vector>

#include "engine/core/component.h"

namespace client {

// Shows a tooltip until the player touches something else: what is ignored, or not allowed.
class TooltipController : public Component {
  COMPONENT(TooltipController, Component)
 public:
  Ref<SceneObject> tooltip;
  std::vector<Ref<SceneObject>> _allowedAreas, _ignoredAreas;

  virtual void Show();
  virtual void Hide();

 protected:
  void OnStarted() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  bool _isShow = false;
};

}  // namespace client
