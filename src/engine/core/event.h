#pragma once
// Multicast events. Raising calls the handlers that were there when it began, in order. A handler
// that fails is logged and does not keep the others from being called. Main thread only.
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
  std::array<char, sizeof(void (Object::*)())> method_{};
};

// The list of handlers, whatever their arguments. It is no template: there is an event for each of
// hundreds of messages, and a list for each would be most of what the compiler has to do.
class EventBase {
 public:
  std::vector<EventBinding> bindings;

  EventBase() = default;
  // A copy keeps the bindings from content, but not the handlers added in code.
  EventBase(const EventBase& other);
  EventBase& operator=(const EventBase& other);
  ~EventBase();

  void RemoveAllOf(const Object* owner);
  void Clear();
  bool Empty() const;

 protected:
  using Arguments = void* const*;  // the address of each
  using Call = std::function<void(Arguments)>;

  void Insert(const Subscription& subscription, Call call);
  bool Erase(const Subscription& subscription);
  bool Contains(const Subscription& subscription) const;
  void RaiseBindings() const;
  void RaiseBindings(const Value& argument) const;
  void RaiseHandlers(Arguments arguments) const {
    if (handlers_) CallEach(*handlers_, arguments);
  }

 private:
  struct Handler;
  // The event shares its list with each Raise in progress, because a handler may change or destroy
  // the event. A shared_ptr would count atomically, which costs more than most handlers do.
  struct Handlers;
  struct Unshare {
    void operator()(Handlers* handlers) const;
  };
  using Share = std::unique_ptr<Handlers, Unshare>;

  static Share ShareOf(Handlers* handlers);
  static void CallEach(Handlers& handlers, Arguments arguments);
  ptrdiff_t FindLast(const Subscription& wanted) const;
  // Returns the list for modification; copies it first if Raise is iterating over it.
  std::vector<Handler>& Own();

  Share handlers_;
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

  // Subscribes a method until its object is destroyed. A routine of a component runs whether or not
  // the object is active, and ends when the component is destroyed. The default for M selects among
  // overloads.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  void Add(T* target, M method) {
    Insert(Subscription(target, method), Bind(target, method));
  }
  // Subscribes a function until its owner is destroyed.
  template <std::invocable<Args...> F = Function>
    requires(!std::is_member_pointer_v<F>)
  void Add(Object* owner, F function) {
    Insert(Subscription(owner), Bind(std::move(function), Indices()));
  }
  template <std::invocable<Args...> F = Function>
  void Add(F function) {
    Insert(Subscription(), Bind(std::move(function), Indices()));
  }

  // Subscribes until the component is next disabled. Call it in OnEnabled; OnDisabled needs no
  // matching Remove.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  void AddUntilDisabled(T* component, M method) {
    Insert(Subscription(component, method).UntilDisabled(*component), Bind(component, method));
  }
  template <std::derived_from<Component> T, std::invocable<Args...> F = Function>
    requires(!std::is_member_pointer_v<F>)
  void AddUntilDisabled(T* component, F function) {
    Insert(Subscription(component).UntilDisabled(*component), Bind(std::move(function), Indices()));
  }

  // Removes the most recent subscription of that object and method.
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  bool Remove(T* target, M method) {
    return Erase(Subscription(target, method));
  }
  template <class T, HandlerMethod<T, Args...> M = void(T::*)(Args...)>
  bool Has(T* target, M method) const {
    return Contains(Subscription(target, method));
  }

  void Raise(Args... args) const {
    if (!bindings.empty()) [[unlikely]] {
      if constexpr (sizeof...(Args) == 1)
        RaiseBindings(Value(args...));
      else
        RaiseBindings();
    }
    void* const arguments[] = {const_cast<std::remove_cvref_t<Args>*>(&args)..., nullptr};
    RaiseHandlers(arguments);
  }
  void operator()(Args... args) const { Raise(std::forward<Args>(args)...); }

 private:
  using Indices = std::index_sequence_for<Args...>;

  // Each handler gets its own copy of what is passed by value.
  template <class F, size_t... I>
  static Call Bind(F function, std::index_sequence<I...>) {
    static_assert(!detail::isTask<std::invoke_result_t<F&, Args...>>, "a routine needs a method");
    return [function = std::move(function)]([[maybe_unused]] Arguments arguments) mutable {
      function(static_cast<Args>(*static_cast<std::remove_cvref_t<Args>*>(arguments[I]))...);
    };
  }
  template <class T, class M>
    requires std::is_member_pointer_v<M>
  static Call Bind(T* target, M method) {
    auto call = [target, method](Args... args) {
      detail::CallHandler(target, method, std::forward<Args>(args)...);
    };
    return Bind(call, Indices());
  }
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
