/*
 * Declares a pooled circle that marks one cell, and the effector that owns the pools and decides
 * which circles are on the grid. The circle knows nothing of its pool: it reports the end of its
 * closing through OnDisappear, and the effector takes it back. The effector also runs the magic
 * effect and the sparkles, which end by themselves after their durations.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"

namespace slots::s1016 {

// The mark on one cell.
class FairyCircle1016 : public Component {
  COMPONENT(FairyCircle1016, Component)
 public:
  static constexpr std::string_view ANIM_SHOW = "Show", ANIM_CLOSE_TRIGGER = "Close";

  Ref<ParticleSystem> ptc;
  Ref<Animator> animator;
  // Seconds from the close trigger to OnDisappear. If it is shorter than the closing animation,
  // the circle goes back to the pool before the animation has ended.
  float closeDuration = 1;

  Event<Ref<FairyCircle1016>> OnDisappear;  // loses its handlers when the circle is hidden
  // Set by AddCircle on each use, since a pooled circle still carries the cell of its last one.
  SymbolPosition symbolPos;

  void Appear();
  // Returns at once; the circle stays visible until the routine reaches DisappearComplete.
  void Disappear() { StartRoutine(DisappearCoroutine()); }
  void DisappearComplete() { OnDisappear(this); }

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  Routine DisappearCoroutine();
};

// Keeps the circles on the grid, and plays the sparkles of symbols that change.
class FairyCircleEffector1016 : public Component, public Describable {
  COMPONENT(FairyCircleEffector1016, Component)
 public:
  static constexpr std::string_view TRIGGER_INTRO = "Intro", TRIGGER_ADDCIRCLE = "AddCircle";

  Ref<ReelGroup> reelGruop;
  float introEffectDuration = 1;
  Ref<Animator> magicEffect;
  float magicEffectDuration = 1;
  Ref<SoundPlayer> magicEffectSFX;
  Ref<FairyCircle1016> circlePrefab;
  Ref<SceneObject> circlePoolRoot, enchatEffectPoolRoot;
  Ref<SceneObject> enchatEffectPrefab, unEnchatEffectPrefab;
  float enchatEffectDuration = 1, unEnchatEffectDuration = 2;

  std::vector<Ref<FairyCircle1016>> addedCircleList;  // without those that are closing

  void Setup();
  void AddCircles(const std::vector<SymbolPosition>& positions);
  void AddCircle(SymbolPosition position);
  void RemoveAll();
  Routine UpdateCircles(std::vector<SymbolPosition> positions);
  void Intro();
  void DisplayEnchantEffect(Vec3 position);
  void DisplayUnEnchantEffect(Vec3 position);
  Vec3 GetSymbolPos(int column, int row) const;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void StartMagic(std::string_view trigger, std::string_view otherTrigger, float duration);
  Routine ShowAndHide(GameObjectPool<SceneObject>* pool, Vec3 position, float duration);
  void OnCircleDisappear(Ref<FairyCircle1016> circle) { circlePool_.Return(circle); }

  GameObjectPool<FairyCircle1016> circlePool_;
  GameObjectPool<SceneObject> enchatEffectPool_, unEnchatEffectPool_;
  // The pending timer that hides magicEffect, replaced by each StartMagic.
  RoutineHandle magic_;
};

}  // namespace slots::s1016
