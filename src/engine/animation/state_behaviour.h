#pragma once
#include "engine/animation/animator_controller.h"

namespace engine {

class Animator;

// What an animator does on one of its layers, as of the moment it was asked.
struct AnimatorStateInfo {
  Ref<AnimatorController> controller;
  const AnimatorState* state = nullptr;
  int layer = 0;
  double length = 0;          // seconds of one pass
  double normalizedTime = 0;  // passes through it: goes past 1, also without a loop
  bool loop = false;

  // By the state's name alone, with its groups, or with its layer too.
  bool IsName(std::string_view name) const { return controller && state->IsName(name); }
  std::string_view Name() const { return controller ? state->Name() : std::string_view(); }
  std::string FullPath() const { return controller ? state->path : std::string(); }
};

// Told by the animators of its object and of those below it. The objects themselves get the
// messages "OnStateEnter" and "OnStateExit", each with the AnimatorStateInfo.
class IStateMachineCallback {
 public:
  virtual ~IStateMachineCallback() = default;
  virtual void OnStateEnter(const AnimatorStateInfo& info) = 0;
  virtual void OnStateExit(const AnimatorStateInfo& info) = 0;
};

// Belongs to a state of a controller, whose text names its class and sets its fields. Every
// animator has its own, for as long as it runs. A class begins as a component's does:
//   class DisableAnimator : public StateBehaviour { COMPONENT(DisableAnimator, StateBehaviour) ...
//   };
class StateBehaviour : public Object {
 public:
  using ThisClass = StateBehaviour;
  using BaseClass = void;
  static const Class& StaticClass();
  virtual const Class& GetClass() const { return StaticClass(); }

  virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
  virtual void OnStateUpdate(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
  virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
};

}  // namespace engine
