#pragma once
#include "slots/framework/foundation/easing_function.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

// Runs amounts up and down, one count per id. Most use SetNumber (set_number.h), which runs on it.
class NumberCounter : public GameObjectSingleton<NumberCounter> {
  COMPONENT(NumberCounter, Component)
 public:
  using OnUpdate = std::function<void(int64_t)>;

  void Run(std::string_view id, int64_t start, int64_t end, float duration,
           EasingFunction::Ease ease, OnUpdate onUpdate, std::function<void()> onComplete = {});
  void Kill(std::string_view id, bool complete = false);
  void KillAll(bool complete = false);
};

}  // namespace slots
