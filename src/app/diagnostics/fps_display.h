#pragma once

namespace client {

// The frame rate on the screen. Scenes still carry it; it switches itself off.
class FPSDisplay : public Component {
  COMPONENT(FPSDisplay, Component)
 public:
  Ref<Text> textTarget;
  int sampleFrames = 30;

 protected:
  void OnCreated() override;
};

}  // namespace client
