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

class BadugiGameController;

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

// Flies to a seat of the Badugi table, then hands the number of changed cards to the room.
class BDChangeNumAnimationController : public Component {
  COMPONENT(BDChangeNumAnimationController, Component)
 public:
  float RefreshChangeTime = 0.3f;
  int TR_SeatNum = -1;
  int Type = -1;  // the section of the draw
  int ChangeCount = -1;
  Ref<BadugiGameController> ParentController;

  void SettingChangeAnimation(int seat, int type, int count, Ref<BadugiGameController> parent);
  void RefreshChangeNum();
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
