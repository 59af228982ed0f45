#pragma once
#include "engine/animation/easing_function.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

// Counts amounts up and down, one count per id. Most use SetNumber (set_number.h), which runs on
// it.
class NumberCounter : public GameObjectSingleton<NumberCounter> {
  COMPONENT(NumberCounter, Component)
 public:
  using OnUpdate = std::function<void(int64_t)>;
  using OnComplete = std::function<void()>;

  // Reports the first value at once, and the end value in a frame of its own. Replaces a count that
  // runs under the id.
  void Run(const std::string& id, int64_t start, int64_t end, float duration,
           EasingFunction::Ease ease, OnUpdate onUpdate, OnComplete onComplete = {});
  void Run(Ref<Object> id, int64_t start, int64_t end, float duration, EasingFunction::Ease ease,
           OnUpdate onUpdate, OnComplete onComplete = {});
  // Under an id of its own.
  void Run(int64_t start, int64_t end, float duration, EasingFunction::Ease ease, OnUpdate onUpdate,
           OnComplete onComplete = {});
  // With `complete`, the count reports its end value and its completion.
  void Kill(const std::string& id, bool complete = false);
  void Kill(Ref<Object> id, bool complete = false);
  void KillAll(bool complete = false);

 private:
  struct Info {
    int64_t end = 0;
    RoutineHandle running;
    OnUpdate onUpdate;
    OnComplete onComplete;
    void Finish() const;
  };
  Routine Count(std::string id, int64_t start, int64_t end, float duration,
                EasingFunction::Ease ease, OnUpdate onUpdate);

  std::map<std::string, Info> infoList_;
  uint32_t randomIdIndex_ = 0;
};

}  // namespace slots
