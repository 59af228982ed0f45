#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/routine_group.h"
#include "slots/machines/1064/extra_info_1064.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/jackpot_popups.h"

namespace slots::s1064 {

// The pot, and the flights of the wilds into it.
class PotTrail1064 : public Component, public Describable {
  COMPONENT(PotTrail1064, Component)
 public:
  static constexpr std::string_view ANIM_HASH_SAVE = "Save", ANIM_HASH_UPGRADE = "Upgrade",
                                    ANIM_HASH_PICK = "Pick", ANIM_HASH_RESET = "Reset",
                                    ANIM_HASH_INIT = "Init";

  Ref<Animator> anim;
  Ref<SceneObject> commonPoolRoot, movableEffectRoot;
  Ref<MovableEffect> effectRef;
  Ref<SceneObject> potTr;
  float saveTime = 0, upgradeTime = 0, pickTime = 0, resetTime = 0;

  void Initialize(Ref<ExtraInfo1064> extras);
  // Every call sends an effect; the pot reacts once, to the last one.
  void OnPotTrail(Ref<Symbol> symbol);
  Routine TrailPotBonuses(Ref<Symbol> symbol);
  Routine OnPotTrailCollect();
  Routine OnPotReset();
  void Describe(Description& out) override;

 private:
  Routine PlayFor(std::string_view trigger, float seconds);

  EffectPool effectPool;
  Coroutines trail_;
  Ref<ExtraInfo1064> extraInfo;
  int shownLevel_ = 0;
};

// Lets the scene's animations switch the look of the jackpot panel.
class JackpotHUD1064 : public Component {
  COMPONENT(JackpotHUD1064, Component)
 public:
  Ref<Animator> anim;

  void OnAnimatorStateNormal();
  void OnAnimatorStateFree();
  void OnAnimatorStatePick();
};

class JackpotPopup1064 : public CountingJackpotPopup {
  COMPONENT(JackpotPopup1064, CountingJackpotPopup)
 public:
  std::vector<Ref<SceneObject>> jackpotObjects;  // by grade
  Ref<SceneObject> upgradeBoard;

  void Open(int grade, int64_t coin, float duration, bool upgrade);
  void AllJackpotOff();
  void SetJackpotObject(int index, bool enable);

 protected:
  void OnCreated() override { AllJackpotOff(); }
};

}  // namespace slots::s1064
