#pragma once
#include "slots/framework/foundation/singletons.h"

namespace slots {

// What the back button can close.
class IBackable {
 public:
  virtual ~IBackable() = default;
  virtual std::string name() const = 0;  // a label, for tools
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
  Ref<IBackable> Pop() const;  // the newest, which stays registered; none without any
  void Back();
  std::vector<Ref<IBackable>> GetEnumerable() const { return backableList_; }  // the oldest first

 private:
  std::vector<Ref<IBackable>> backableList_;
};

}  // namespace slots
