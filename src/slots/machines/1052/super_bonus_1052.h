/*
 * Holds the settings and state of the super bonus gauge and of the bonus wheel. The gauge is
 * driven by calls from outside and by bet changes, and its On... routines end after a fixed time.
 * The wheel is one long routine, OnPlay, steered by flags that the button, the timer and the two
 * rings set.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/machines/1052/feature_kind_1052.h"

namespace slots {
class Wheel;
}

namespace slots::s1052 {

// The gauge that wilds fill towards super free spins. Low bets find it locked.
class SuperBonusHUD1052 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(SuperBonusHUD1052, Component)
 public:
  static constexpr int LOCK_BENEFIT_INDEX = 2;  // the highest grade that is locked
  // TRIGGER_UNLOCK goes to lockViewAnim, the others to anim; the spelling must match the
  // parameters in those animators.
  static constexpr std::string_view TRIGGER_GET = "get", TRIGGER_WHEEL = "wheel",
                                    TRIGGER_REEL = "reel", TRIGGER_SUPER = "super",
                                    TRIGGER_UNLOCK = "UnLock";

  Ref<SceneObject> bonusIcon;
  Ref<Animator> anim, superIconAnim;
  // The two wedge lists share wedgeIndex and so need the same order; tooltipCounts goes by
  // countIndex.
  std::vector<Ref<SceneObject>> superWedges, tooltipWedges, tooltipCounts;
  Ref<Slider> gaugeBar;
  float gaugeBarDuration = 0;
  Curve gaugeBarAnimCurve = Curve::Linear();
  Ref<SceneObject> wheelIconObject, tooltip1, tooltip2;
  Ref<Animator> lockViewAnim;
  // Seconds that PlayFor waits after its trigger. They do not change the animation, so they have
  // to be kept in step with its length.
  float wheelAnimTime = 3, reelAnimTime = 2, superAnimTime = 3.5f;
  Ref<SoundPlayer> onGaugeSound, offGaugeSound;
  Ref<SceneObject> tooltip1_vantry, tooltip2_vantry;
  std::vector<Ref<SceneObject>> tooltipWedges_vantry, tooltipCounts_vantry;

  // Read only by Describe, which copes with it being unset.
  Ref<ExtraInfo1052> extraInfo;

  void OnSlotMachineStart() override;
  bool IsLock() const;
  void UpdateLockView();
  // The amount is ignored because IsLock reads the bet index from the machine's Info, which must
  // be up to date when the event fires.
  void OnTotalBetChangeListener(int64_t) { UpdateLockView(); }
  void OnToolTip() { tooltip1->SetActive(true); }
  void OffToolTip() { tooltip1->SetActive(false); }
  void OnClickedBtn();
  Vec3 GetBonusIconPosition() const { return bonusIcon->Position(); }
  Vec3 GetSuperIconPosition() const;

  void SetGauge(int current, int superFree, std::function<void()> onComplete = {});
  // onComplete has no default here, so a call with three arguments can only mean the overload
  // above.
  void SetGauge(int current, int superFree, bool immediately, std::function<void()> onComplete);
  void SetGaugeImmediately(int current, int superFree) { SetGauge(current, superFree, true, {}); }
  Routine WaitForSetGauge(int current, int superFree);

  Routine OnWheel() { return PlayFor(TRIGGER_WHEEL, wheelAnimTime); }
  Routine OnSuper() { return PlayFor(TRIGGER_SUPER, superAnimTime); }
  Routine OnReel() { return PlayFor(TRIGGER_REEL, reelAnimTime); }
  void SuperIconUpdate(int wedgeIndex, int countIndex);  // -1: the plain icon
  void SetWheelIconActive(bool active) { wheelIconObject->SetActive(active); }
  void Describe(Description& out) override;

 private:
  Routine PlayFor(std::string_view trigger, float seconds);

  Ref<SlotMachine1052> slotMachine;
  // Stays -1 until the first positive goal; Describe needs it to turn the bar's fraction back into
  // points.
  int goalSuperFree = -1;
  // Kept so that a new value can kill the slide and WaitForSetGauge can await it.
  Tween gaugeMove_;
};

// Two rings that turn at once: the outer one for the wild cells, the inner one for a count.
class WheelBonus1052 : public Component, public Describable {
  COMPONENT(WheelBonus1052, Component)
 public:
  struct WheelData {
    RECORD(WheelData)
    Ref<Wheel> wheel;
    float speed = 0;
    float duration = 0;  // at full speed

    // From here on the members belong to one spin and are written by Spin, unlike the three
    // settings above.
    bool isSpinning = false;
    int stopIndex = -1;
    std::function<void()> onStop;

    Routine Spin(int index, std::function<void()> onStopped);
    void Stop();
  };
  static constexpr std::string_view TRIGGER_SPIN = "spin", TRIGGER_STOP = "stop",
                                    TRIGGER_CLOSE = "close", TRIGGER_LOWER = "lower",
                                    TRIGGER_UPPER = "upper";

  WheelData wheelInner, wheelOuter;
  Ref<Animator> anim, wedgeAnim;
  float stopDelayTime = 0, closeDelayTime = 0, endDelayTime = 0;
  Ref<Button> spinButton;
  Ref<SoundPlayer> wheelSpinSound;
  float autoPlayTime = 10;

  Routine OnPlay(int innerIndex, int outIndex, std::function<void()> onResultTrail, bool isAuto);
  // The timer sets the flag directly, so unlike a click it does not depend on OnReadyToSpin.
  RoutineHandle OnAutoPlay() {
    return After(autoPlayTime, [this] { isSpinEnable = true; });
  }
  void OnBtnClicked_Spin();
  void OnReadyToSpin() { isReadySpin = true; }
  void OnResultTrailEffect();
  void OnStopInnerWheel();
  void OnStopOuterWheel();
  // Also true before any spin, so it says something only once both rings have been started.
  bool IsReadyToStop() const { return !wheelInner.isSpinning && !wheelOuter.isSpinning; }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  // isReadySpin lets clicks count; isSpinEnable releases the wait in OnPlay.
  bool isReadySpin = false, isSpinEnable = false;
  std::function<void()> OnWheelResultTrail;
};

}  // namespace slots::s1052
