#pragma once

namespace client {

// Shows a tooltip until the player touches an ignored area, or anything outside the allowed ones.
class TooltipController : public Component {
  COMPONENT(TooltipController, Component)
 public:
  Ref<SceneObject> tooltip;
  std::vector<Ref<SceneObject>> _allowedAreas, _ignoredAreas;
  Ref<Camera> UICamera;  // for testing touches; without it, the camera of each area's canvas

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
