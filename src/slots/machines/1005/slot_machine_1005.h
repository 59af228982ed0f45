#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/1005/wheel_grade.h"

namespace slots::s1005 {

class GameHud1005;
class WheelFeature;
class WheelView1005;

// Sevens fill a pot. The pot against the bet decides which grades of the prize wheel the player may
// choose; the wheel takes the place of the choice popup.
class SlotMachine1005 : public SlotMachine {
  COMPONENT(SlotMachine1005, SlotMachine)
 public:
  // A point on its way from a seven to the pot.
  class PointIcon : public Component {
    COMPONENT(PointIcon, Component)
   public:
    Ref<slots::CurveMovement> CurveMovement;
    Ref<SkeletonAnimation> SkeletonAnim;
    void ParticleEmission(bool on);

   protected:
    void OnCreated() override;

   private:
    Ref<ParticleSystem> particles_;
  };

  static constexpr std::string_view STATE_SEVENPOT_APPEAR = "SevenPotAppearState";
  static constexpr int EXTRAS_INDEX_COIN = 0;

  SlotMachine1005();

  Ref<Animator> bgAnimator;
  Ref<GameHud1005> gameHud;
  Ref<WheelView1005> wheelView;
  Ref<WheelFeature> wheelFeature;
  Ref<Animator> wheelAnimator;  // shows and hides the wheel feature's object
  float wheelStopDelayTime = 0.5f, wheelEndDelayTime = 1, wheelOpeningDelay = 3;
  Ref<SoundPlayer> wheelIntro, wheelOutro;

  Ref<SoundPlayer> seventPotAppearSoundPlayer, seventPotArrivalSoundPlayer;
  Ref<SceneObject> pointIconReference;
  Ref<SceneObject> pointIconPool, pointIconRoot;  // above the idle and the flying icons
  float pointIconMoveDealy = 0.02f, pointTripleIconMoveDealy = 0.0065f;
  std::string sevenSymbolID, tripleSevenSymbolID;
  Vec3 sevenSymbolOffet, tripleSymbolOffet0, tripleSymbolOffet1, tripleSymbolOffet2;
  float potAnimationTime = 0.5f;

  int64_t myPoints = 0;  // the pot as it is shown

  WheelGrade GetWheelGrade() const;
  int64_t GetCurrentWheelPoint(WheelGrade grade) const;  // that the pot must reach

  Routine EnterState() override;
  Routine ChoiceStartState() override;
  Routine ChoiceEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  void OnReelModeChanged(ReelMode mode) override;

 private:
  void SetupSeventPot();
  void UpdateSevenPotText(int64_t points, float animationTime);
  void UpdateWheelGrade(bool showImmediately);
  Routine UpdateWheelGradeAfter(float delay);
  Routine SevenPotAppearState();
  void LaunchPointIcon(Vec2 seven, Vec3 offset);
  void OnPointIconArrived();
  Routine ShowWheelWin();

  GameObjectPool<PointIcon> pointIconOP_;
  std::optional<int64_t> pendingPoints_;  // for the first icon that arrives
};

}  // namespace slots::s1005
