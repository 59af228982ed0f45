#pragma once
// Short effects at the seats of tables. The templates and their animations drive them.
#include "tables/base/animation_clip.h"

namespace Kavrin {
struct CasinoFreeCharge_Ntf;
namespace Lobby {
struct CasinoFreeCharge_Ans;
}
}  // namespace Kavrin

namespace client {

// Tells for a moment that a player's chips were refilled for free.
class Eft_bct_Goldrefil : public Component {
  COMPONENT(Eft_bct_Goldrefil, Component)
 public:
  Ref<SceneObject> _goPanel;
  Ref<Text> _textGold;
  Ref<Text> _textTimes;  // refills that are left

  void ShowRefilInfo(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer);
  void ShowRefilInfo(const Kavrin::CasinoFreeCharge_Ntf& notice);
  Routine ShowStart();

 private:
  void Show(int64_t chips);
};

// Shows one of its objects after the other.
class BettingAnimationController : public AnimationClipController {
  COMPONENT(BettingAnimationController, AnimationClipController)
 public:
  std::vector<Ref<SceneObject>> Animation;
  int CurrentIndex = -1;
  float DelayTime = 1;

  void PlayBetAnimation();
  void UpdateAniIndex();

 protected:
  void OnCreated() override { PlayBetAnimation(); }
};

}  // namespace client
