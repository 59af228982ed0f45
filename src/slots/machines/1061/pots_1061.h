/*
 * Declares the pot display, the trails that feed it and the bonus gauge, each a component whose
 * public fields are filled from outside. PotTrail1061 holds a reference to PotProgress1061 and
 * calls its collect after a flight, while both read the same ExtraInfo1061 handed to Initialize.
 * SuperBonus1061 takes its gauge count through Initialize and its lock from the machine's current
 * bet.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/routine_group.h"
#include "slots/machines/1061/extra_info_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

class SlotMachine1061;

// The three pots.
class PotProgress1061 : public Component, public Describable {
  COMPONENT(PotProgress1061, Component)
 public:
  struct PotInfo {
    RECORD(PotInfo)
    Ref<Animator> potAnim;
    Ref<SortingGroup> sortingGroup;
  };
  // The type may combine several colours. OnHitAction takes the first match, so the position in
  // the list matters.
  struct PandaFollow {
    RECORD(PandaFollow)
    PotFeatureType type = PotFeatureType::None;
    Ref<SceneObject> obj;
  };

  // "step" is an integer parameter that holds the pot's level; the other names are triggers.
  static constexpr std::string_view ANIM_HASH_COLLECT = "collect", ANIM_HASH_HIT = "hit",
                                    ANIM_HASH_UPGRADE = "upgrade", ANIM_HASH_STEP = "step";
  // Red stays one above its neighbours both at rest and when hit. A struck purple pot at 2 also
  // rises over a red one resting at 1.
  static constexpr int HIT_ORDER_PURPLE = 2, HIT_ORDER_BLUE = 2, HIT_ORDER_RED = 3;
  static constexpr int IDLE_ORDER_PURPLE = 0, IDLE_ORDER_BLUE = 0, IDLE_ORDER_RED = 1;

  PotInfo PurplePot, RedPot, BluePot;
  std::vector<PandaFollow> pandaFollow;
  // Seconds. The first two are how long a trigger stays set before it is reset; the last is the
  // pause before the struck pots react.
  float collectTime = 0, upgradeTime = 0, hitDelayTime = 0;

  void Initialize(Ref<ExtraInfo1061> extras);
  void UpdatePotLevel(bool init);  // init: the pots also come to rest
  void ResetAllTriggers();
  void SetIdleOrder();
  void SetPurplePotLevel();
  void SetRedPotLevel();
  void SetBluePotLevel();
  void OnHitAction();
  // Plays the collect, then the upgrade if asked, and refreshes the levels only if no pot feature
  // is pending.
  Routine OnCollectTrigger(PotFeatureType type, bool onIdle, bool upgrade);
  Routine OnUpgradeTrigger(PotFeatureType type);
  Routine OnHitTrigger(PotFeatureType feature);
  void Describe(Description& out) override;

 private:
  Routine PlayFor(PotFeatureType type, std::string_view trigger, float seconds);

  // Null until Initialize; the level setters and OnHitAction use it unchecked.
  Ref<ExtraInfo1061> extraInfo;
};

// The flights from pot symbols into the pots of their colour.
class PotTrail1061 : public Component {
  COMPONENT(PotTrail1061, Component)
 public:
  Ref<LinkSymbolManager1061> linkSymbolManager;
  Ref<PotProgress1061> potProgress;
  Ref<SceneObject> commonPoolRoot, movableEffectRoot;
  Ref<MovableEffect> purplePotEffectRef, redPotEffectRef, bluePotEffectRef;
  Ref<SceneObject> purplePotTr, redPotTr, bluePotTr;
  Ref<SoundPlayer> moveStartSound, moveEndSound;

  void Initialize(Ref<ExtraInfo1061> extras);
  // Every call sends an effect; a pot collects once, after the last one of its colour.
  void OnPotTrail(Ref<Symbol> symbol);
  Routine TrailPotBonuses(Ref<Symbol> symbol, PotFeatureType type);
  Routine OnPotTrailCollect(PotFeatureType type);

 private:
  // What one colour needs for its flights. The routines belong to the colour, so a new symbol
  // replaces only the sequence of its own pot.
  struct Trail {
    EffectPool pool;
    Ref<SceneObject> target;
    Coroutines routines;
  };
  // Filled by Initialize. A colour missing here gets no flight and no collect.
  std::map<PotFeatureType, Trail> trails_;
  Ref<ExtraInfo1061> extraInfo;
};

// The gauge that counts link games up to the super link. Low bets find it locked.
class SuperBonus1061 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(SuperBonus1061, Component)
 public:
  static constexpr std::string_view ANIM_HASH_GET = "get", ANIM_HASH_SUPER = "super",
                                    ANIM_HASH_EXPECT = "expect", ANIM_HASH_UNLOCK = "unlock",
                                    ANIM_HASH_LOCK = "lock";
  // The gauge wraps at ten, and the expect animation plays at nine, one step before the super
  // link.
  static constexpr int SUPER_BONUS_INDEX = 10, EXPECT_INDEX = 9;
  static constexpr int LOCK_BENEFIT_INDEX = 2;  // the highest grade that is locked

  Ref<Animator> mainAnim;
  std::vector<Ref<SceneObject>> gauge;  // the lights of its steps
  float gaugeOnTime = 0, superOnTime = 0;
  Ref<Animator> lockViewAnim;
  Ref<SoundPlayer> gaugeOnSound, lockSound, unLockSound;

  void OnSlotMachineStart() override;
  bool IsLock() const;
  void UpdateLockView(bool forced);
  // Takes the running count, not the step: it is reduced modulo ten, and isSuper lights every step
  // regardless.
  void Initialize(int gaugeCount, bool isSuper);
  void OnTriggerExpect(int step);
  Routine OnTriggerGauge(int step);
  Routine OnTriggerSuper();
  // The amount is ignored because IsLock works from the bet index in the machine's info.
  void OnTotalBetChangeListener(int64_t) { UpdateLockView(false); }
  void OnClickedBtn();
  void Describe(Description& out) override;

 private:
  Ref<SlotMachine1061> slotMachine;
  // The state last shown. It starts unlocked, so at start-up only a locked bet plays a change.
  bool currentLockState = false;
};

}  // namespace slots::s1061
