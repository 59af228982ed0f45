#pragma once
#include "engine/animation/animator_controller.h"

namespace engine {

class Animator;

// A snapshot of one layer of an animator.
struct AnimatorStateInfo {
  Ref<AnimatorController> controller;
  const AnimatorState* state = nullptr;
  int layer = 0;
  double length = 0;          // seconds of one pass
  double normalizedTime = 0;  // passes completed; exceeds 1 even without a loop
  bool loop = false;

  // The name may include the state's groups and layer.
  bool IsName(std::string_view name) const { return controller && state->IsName(name); }
  std::string_view Name() const { return controller ? state->Name() : std::string_view(); }
  std::string FullPath() const { return controller ? state->path : std::string(); }
};

// Notified of state changes by the animators on its object and on descendants. The animated objects
// also get the messages "OnStateEnter" and "OnStateExit" with the AnimatorStateInfo.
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
