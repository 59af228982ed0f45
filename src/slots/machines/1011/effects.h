#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/types.h"

namespace slots::s1011 {

// A thunder bolt, stretched from one point to another.
class WildEffect1011 : public Component {
  COMPONENT(WildEffect1011, Component)
 public:
  Ref<SceneObject> content;
  float size = 1;  // the length of the content at scale 1
  Ref<SceneObject> targetflareEffect;

  void Play(Ref<SceneObject> parent, Vec3 start, Vec3 end);
};

// Strikes the symbols that turn wild with bolts from a pool.
class WildConvertEffector1011 : public Component, public ISlotMachineListener {
  COMPONENT(WildConvertEffector1011, Component)
 public:
  Ref<WildEffect1011> thunderEffectObject;
  Ref<SceneObject> poolRoot;
  float playTimePerEffect = 0.5f;

  RoutineHandle Play(Vec3 start, Vec3 end) { return StartRoutine(Strike(start, end)); }
  void OnSlotMachineAwake() override;

 private:
  Routine Strike(Vec3 start, Vec3 end);

  GameObjectPool<WildEffect1011> pool_;
};

// A light of the cabinet with three looks, which content switches.
class Bulb1011 : public Component {
  COMPONENT(Bulb1011, Component)
 public:
  Ref<SceneObject> idleObject, winObject, spinObject;

  void Idle() { ShowOnly(idleObject, "idle"); }
  void Win() { ShowOnly(winObject, "Win"); }
  void Spin() { ShowOnly(spinObject, "Spin"); }

 private:
  void ShowOnly(Ref<SceneObject> shown, std::string_view name);
};

}  // namespace slots::s1011
