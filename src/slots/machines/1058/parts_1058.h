#pragma once
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/common/keno/machine.h"

namespace slots::s1058 {

class SlotMachine1058;

class KenoUI1058 : public KenoSidePanel {
  COMPONENT(KenoUI1058, KenoSidePanel)
};
class HotCold1058 : public KenoHotCold {
  COMPONENT(HotCold1058, KenoHotCold)
};
class PayTable1058 : public KenoPayTable {
  COMPONENT(PayTable1058, KenoPayTable)
};
class KenoWinPopupBall1058 : public PlayingWinPopupBall {
  COMPONENT(KenoWinPopupBall1058, PlayingWinPopupBall)
};

// Announces what the mega ball would bring, and what it has brought.
class RollingMessage1058 : public RollingMessage {
  COMPONENT(RollingMessage1058, RollingMessage)
 public:
  enum State : int {
    MULTI_2X = 7,
    MULTI_3X,
    MULTI_4X,
    MULTI_5X,
    MULTI_6X,
    MULTI_7X,
    MULTI_8X,
    MULTI_9X,
    MULTI_CHANCE_2X,
    MULTI_CHANCE_3X,
    MULTI_CHANCE_4X,
    MULTI_CHANCE_5X,
    MULTI_CHANCE_6X,
    MULTI_CHANCE_7X,
    MULTI_CHANCE_8X,
    MULTI_CHANCE_9X,
    JACKPOT_GRAND,
    JACKPOT_MAJOR,
    JACKPOT_MINOR,
    JACKPOT_GRAND_CHANCE,
    JACKPOT_MAJOR_CHANCE,
    JACKPOT_MINOR_CHANCE,
  };

  RollingMessage1058();

  std::vector<Ref<SceneObject>> jackpotChanceObj;  // by grade

  void OnHitCountUpdate(int count) override;
  void OnHitCountPrevUpdate();  // before a ball
  void OnMultiplier(int hits);  // the mega ball has missed
  void OnMegaMultiplier(int hits);

 protected:
  void OnStarted() override;
  void SetMessage() override;
  int MultiplierPicture() const override;

 private:
  void ShowChanceOf(int hits);
  int JackpotGradeOf(int hits) const;  // -1: they win none
};

class KenoBall1058 : public KenoBall {
  COMPONENT(KenoBall1058, KenoBall)
 public:
  Ref<SoundPlayer> megaBallBoundSound, megaBallGoalSound, megaBallHitSound;
  Event<int> onMegaballHit, onMegaballBounce;  // on a marked cell, and on another

  void PlayLastHitSound();

 protected:
  Routine OnLanded(bool hit) override;
  void OnGoal() override;
};

// Takes each ball back once it has fallen out of sight.
class KenoBallPot1058 : public KenoBallPot {
  COMPONENT(KenoBallPot1058, KenoBallPot)
 public:
  static constexpr int RELEASE_COUNT = 20;

  Ref<SceneObject> fallingTransformTraget;
  Ref<SlotMachine1058> slotMachine;
  int currentRelaseCount = 0;

  Routine FallingBall(Ref<KenoBall> ball);

 protected:
  void OnCreated() override;
  void Connect(KenoBall& ball) override;
  void LetFall(Ref<KenoBall> ball) override { StartRoutine(FallingBall(ball)); }
  void OnReleaseStart() override { currentRelaseCount = 0; }
};

// Shows the multiplier or the jackpot on the mega ball's cell.
class MultiBlock1058 : public Component {
  COMPONENT(MultiBlock1058, Component)
 public:
  static constexpr int normalizeIndexValue = 2;  // the lowest multiple
  static constexpr std::string_view ANIM_HASH_IDLE = "Idle", ANIM_HASH_MULTI_HIT = "MultiHit";
  static constexpr std::string_view ANIM_HASH_JACKPOT_HIT = "JackpotHit";

  Ref<Animator> anim;
  std::vector<Ref<SceneObject>> multiObjs, jackpotObjs;
  float idleTransitionTime = 0;
  Ref<SoundPlayer> multiBlockSound;
  Ref<SceneObject> cachedTransform;  // none: the animator's

  void Initialize();
  void HideObject();
  void OnPlayMultiple(int multiple, Vec3 position);
  void OnPlayJackpot(int grade, Vec3 position);
  void OnMultipleValue(int multiple);
  void OnJackpotValue(int grade);
  Routine OnStop();
  void OnStopImmediatly();

 private:
  void ShowAt(Vec3 position, std::string_view trigger);
};

// The multiplier on its way from the block to the control bar. It closes on arrival.
class KenoMultiplePopup1058 : public KenoMultiplePopup {
  COMPONENT(KenoMultiplePopup1058, KenoMultiplePopup)
 public:
  static constexpr int MUL_START_INDEX = 2;

  Ref<SceneObject> rectTransform;  // what flies
  std::vector<Ref<SceneObject>> mul;
  Ref<SoundPlayer> multiTrailSound;

  Ref<CurveMovement> curve;
  bool IsCloseStart = false;

  void Initialize(int64_t multiple, Vec3 startPos, Vec3 endPos);
  void OnCloseStart();

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1058
