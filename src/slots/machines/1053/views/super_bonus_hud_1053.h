#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1053/views/gauge_1053.h"

namespace slots::s1053 {

// The gauge on which an arrow climbs a step with each win of free spins. Low bets lock it.
// The server calls the super step 0, so the gauge lists that step first and last.
class SuperBonusHUD1053 : public Component, public Describable {
  COMPONENT(SuperBonusHUD1053, Component)
 public:
  Ref<ExtraManager1053> extraManager;
  Ref<Animator> animator, lockAnimator;
  Ref<SceneObject> lockObject;
  Ref<Arrow1053> arrow;
  Ref<Gauge1053> gauge;
  Ref<SoundPlayer> sfxLock, sfxUnlock, sfxSuperStepBoxOpen, sfxArrowArrive;
  float introLightDuration = 1.6f, unlockAfterDuration = 0.15f;
  float moveAfterDuration = 2, moveSuperAfterDuration = 3;

  int stepValue = 0;  // where the arrow stands; 0: it is hidden
  bool IsLock = false;

  void Reset();
  void Setup();  // from the extras, once after each reset
  Routine NextStep(int nextStep);
  Routine Intro();
  Routine Next(int nextStepValue);
  Routine Prev();
  void DimmedMegaStep();
  Vec3 GetTrailTargetPosition(int step) const;

  void Appear();
  void Disappear();
  void Unactive() { object->SetActive(false); }
  void UnactiveLockObject() { SetShown(lockObject, false); }
  void Lock();
  Routine Unlock();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  bool isSetup_ = false;
};

}  // namespace slots::s1053
