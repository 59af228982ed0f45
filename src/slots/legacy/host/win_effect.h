#pragma once

namespace client::legacy {

class CasinoText;
class SlotGameButtonState;
class SlotGameController;

// What the win effects of an older machine show themselves with; the path finder fills it.
class WinEffect : public Component {
  COMPONENT(WinEffect, Component)
 public:
  Ref<Animator> effect;
  Ref<CasinoText> scoreText, freeCountText, freeScoreText;
  Ref<SceneObject> scoreDelay, scatterDelay;  // seconds, as the x of their local positions
  Ref<SlotGameController> gameController;
  Ref<SlotGameButtonState> slotGameButtonState;

 protected:
  void OnCreated() override;
};

}  // namespace client::legacy
