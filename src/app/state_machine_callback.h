#pragma once

namespace engine {
struct AnimatorStateInfo;
}

namespace client {

// Told by the animator of its object, or of one below it, which states it enters and leaves.
class IStateMachineCallback {
 public:
  virtual ~IStateMachineCallback() = default;
  virtual void OnStateEnter(const engine::AnimatorStateInfo& state) = 0;
  virtual void OnStateExit(const engine::AnimatorStateInfo& state) = 0;
};

}  // namespace client
