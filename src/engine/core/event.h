#pragma once
// Multicast events. Raising calls the handlers that were there when it began, in order. A handler
// that fails is logged and does not keep the others from being called.
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/task.h"
#include "engine/core/type.h"
#include "engine/core/value.h"

namespace engine {

// A listener set by a content file: a method of a component, called with a fixed argument or with
// the event's.
struct EventBinding {
  Ref<Component> target;
  std::string method;
  std::optional<Value> argument;
};

class EventBase {
 public:
  std::vector<EventBinding> bindings;

 protected:
  void RaiseBindings(const Value& argument) const;
  static void LogHandlerError();
};

// The lifetime and identity of one subscription to an event or a bus.
class Subscription {
 public:
  Subscription() = default;  // lasts until it is removed
  // Ends when the owner is destroyed.
  explicit Subscription(const Object* owner)
      : owner_(owner), lifetime_(owner ? owner->GetIdentity() : Identity()) {}
  // Of a method. Ends when the target is destroyed, if the target is an engine object.
  template <class T, class M>
  Subscription(T* target, M method)
      : target_(static_cast<const typename detail::MethodTraits<M>::Owner*>(target)) {
    static_assert(sizeof(method) == sizeof(method_));
    std::memcpy(method_.data(), &method, sizeof(method));
    if constexpr (std::derived_from<T, Object>) {
      owner_ = target;
      lifetime_ = owner_->GetIdentity();
    }
  }
  // Makes it end when the component is next disabled or destroyed.
  Subscription& UntilDisabled(Component& component);

  bool Alive() const { return !lifetime_ || lifetime_->Alive(); }
  bool IsOwnedBy(const Object* owner) const { return owner_ && owner_ == owner; }
  // Whether it is alive and for the same method of the same object.
  bool Matches(const Subscription& other) const {
    return target_ && target_ == other.target_ && method_ == other.method_ && Alive();
  }

 private:
  const Object* owner_ = nullptr;
  std::optional<Identity> lifetime_;
  const void* target_ = nullptr;
  std::array<char, sizeof(void (EventBase::*)())> method_{};
};

// M is a method that can handle an event with these arguments. It may take by value what the event
// passes by reference; a routine has to.
template <class M, class T, class... Args>
concept HandlerMethod = std::is_member_function_pointer_v<M> && RoutineTakesValues<M> &&
                        std::is_invocable_v<M, T*, Args...>;

namespace detail {

void StartHandler(Component& owner, Routine handler);

// Calls a handler method, and starts it if it is a routine.
template <class T, class M, class... Args>
void CallHandler(T* target, M method, Args&&... args) {
  using Result = typename MethodTraits<M>::Result;
  auto call = [&] { return (target->*method)(std::forward<Args>(args)...); };
  if constexpr (!isTask<Result>)
    call();
  else if constexpr (!std::derived_from<T, Component>)
    engine::Forget(call());
  else if constexpr (std::is_same_v<Result, Routine>)
    StartHandler(*target, call());
  else
    StartHandler(*target, DropResult(call()));
}

}  // namespace detail

template <class... Args>
class Event : public EventBase {
 public:
  using Function = std::function<void(Args...)>;

  Event() = default;
  // A copy keeps the bindings from content, but not the handlers added in code.
  Event(const Event& other) : EventBase(other) {}
  Event& operator=(const Event& other) {
    bindings = other.bindings;
    return *this;
  }

  // Subscribes a method until its object is destroyed. A routine of a component runs whether or not
  // the object is active, and ends when the component is destroyed. The default for M selects among
  // overloads.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  void Add(T* target, M method) {
    Insert({Subscription(target, method), Bind(target, method)});
  }
  // Subscribes a function until its owner is destroyed.
  void Add(Object* owner, Function function) { Insert({Subscription(owner), std::move(function)}); }
  void Add(Function function) { Insert({Subscription(), std::move(function)}); }

  // Subscribes until the component is next disabled. Call it in OnEnabled; OnDisabled needs no
  // matching Remove.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  void AddUntilDisabled(T* component, M method) {
    Insert({Subscription(component, method).UntilDisabled(*component), Bind(component, method)});
  }
  template <std::derived_from<Component> T>
  void AddUntilDisabled(T* component, Function function) {
    Insert({Subscription(component).UntilDisabled(*component), std::move(function)});
  }

  // Removes the most recent subscription of that object and method.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  bool Remove(T* target, M method) {
    ptrdiff_t index = FindLast(Subscription(target, method));
    if (index < 0) return false;
    Handlers& handlers = Own();
    handlers.erase(handlers.begin() + index);
    return true;
  }
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  bool Has(T* target, M method) const {
    return FindLast(Subscription(target, method)) >= 0;
  }
  void RemoveAllOf(const Object* owner) {
    if (handlers_) std::erase_if(Own(), [&](const Handler& h) { return h.IsOwnedBy(owner); });
  }
  void Clear() { handlers_.reset(); }

  bool Empty() const {
    if (!bindings.empty()) return false;
    if (handlers_)
      for (const Handler& handler : *handlers_)
        if (handler.Alive()) return false;
    return true;
  }

  void Raise(Args... args) const {
    if (!bindings.empty()) {
      if constexpr (sizeof...(Args) == 1)
        RaiseBindings(Value(args...));
      else
        RaiseBindings(Value());
    }
    if (!handlers_) return;
    std::shared_ptr<const Handlers> current = handlers_;
    for (const Handler& handler : *current) {
      if (!handler.Alive()) continue;
      try {
        handler.function(args...);
      } catch (...) {
        LogHandlerError();
      }
    }
  }
  void operator()(Args... args) const { Raise(std::forward<Args>(args)...); }

 private:
  struct Handler : Subscription {
    Function function;
  };
  using Handlers = std::vector<Handler>;

  template <class T, class M>
  static Function Bind(T* target, M method) {
    return [target, method](Args... args) {
      detail::CallHandler(target, method, std::forward<Args>(args)...);
    };
  }

  ptrdiff_t FindLast(const Subscription& wanted) const {
    ptrdiff_t index = handlers_ ? std::ssize(*handlers_) - 1 : -1;
    while (index >= 0 && !(*handlers_)[static_cast<size_t>(index)].Matches(wanted)) --index;
    return index;
  }

  // Returns the list for modification; copies it first if Raise is iterating over it.
  Handlers& Own() {
    if (!handlers_)
      handlers_ = std::make_shared<Handlers>();
    else if (handlers_.use_count() > 1)
      handlers_ = std::make_shared<Handlers>(*handlers_);
    return *handlers_;
  }
  void Insert(Handler handler) {
    Handlers& handlers = Own();
    std::erase_if(handlers, [](const Handler& h) { return !h.Alive(); });
    handlers.push_back(std::move(handler));
  }

  std::shared_ptr<Handlers> handlers_;
};

namespace detail {
template <class... Args>
struct TypeTraits<Event<Args...>> {
  static constexpr Type Make() {
    return {.kind = Kind::Event, .size = sizeof(Event<Args...>), .assign = Assign<Event<Args...>>};
  }
};
}  // namespace detail

}  // namespace engine
