#pragma once
#include "slots/framework/foundation/singletons.h"

namespace slots {

// What the back button can close.
class IBackable {
 public:
  virtual ~IBackable() = default;
  virtual bool CanBack() = 0;
  virtual void GoBack() = 0;
};

// The back button goes to the one that was added last, and to no other.
class BackButtonSystem : public Singleton<BackButtonSystem> {
 public:
  int Count() const { return static_cast<int>(backableList_.size()); }
  bool Contains(Ref<IBackable> item) const;
  void Add(Ref<IBackable> item);
  void Remove(Ref<IBackable> item);
  Ref<IBackable> Pop() const;  // none without any; stays in the list
  void Back();

 private:
  std::vector<Ref<IBackable>> backableList_;
};

}  // namespace slots
