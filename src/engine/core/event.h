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

// A listener that content binds: a method of a component, with a fixed argument or the event's own.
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

template <class... Args>
class Event : public EventBase {
 public:
  using Function = std::function<void(Args...)>;

  Event() = default;
  // A copy has the listeners that content bound, not those added in code.
  Event(const Event& other) : EventBase(other) {}
  Event& operator=(const Event& other) {
    bindings = other.bindings;
    return *this;
  }

  // A method of an object. Once the object is destroyed it is no longer called. A method that is a
  // coroutine is started and left to itself.
  template <class T, class R, class C>
  void Add(T* target, R (C::*method)(Args...)) {
    Insert(MakeHandler(target, method));
  }
  // Any function; removed with its owner.
  void Add(Object* owner, Function function) {
    Insert({.owner = Ref<Object>(owner), .owned = true, .function = std::move(function)});
  }
  void Add(Function function) { Insert({.function = std::move(function)}); }

  // Takes away the last handler of that object and method.
  template <class T, class R, class C>
  bool Remove(T* target, R (C::*method)(Args...)) {
    Handler same = MakeHandler(target, method);
    if (!handlers_) return false;
    for (size_t i = handlers_->size(); i-- > 0;) {
      const Handler& handler = (*handlers_)[i];
      if (handler.target == same.target && handler.method == same.method && handler.target) {
        Own().erase(Own().begin() + static_cast<ptrdiff_t>(i));
        return true;
      }
    }
    return false;
  }
  template <class T, class R, class C>
  bool Has(T* target, R (C::*method)(Args...)) const {
    Handler same = MakeHandler(target, method);
    if (handlers_)
      for (const Handler& handler : *handlers_)
        if (handler.target == same.target && handler.method == same.method) return true;
    return false;
  }
  void RemoveAllOf(const Object* owner) {
    if (handlers_)
      std::erase_if(Own(), [&](const Handler& h) { return h.owned && h.owner == owner; });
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
  using MethodBytes = std::array<char, sizeof(void (EventBase::*)())>;
  struct Handler {
    Ref<Object> owner;
    bool owned = false;  // ends with its owner
    const void* target = nullptr;
    MethodBytes method{};
    Function function;
    bool Alive() const { return !owned || owner; }
  };
  using Handlers = std::vector<Handler>;

  template <class T, class R, class C>
  static Handler MakeHandler(T* target, R (C::*method)(Args...)) {
    Handler handler;
    handler.target = static_cast<C*>(target);
    std::memcpy(handler.method.data(), &method, sizeof(method));
    if constexpr (std::derived_from<T, Object>) {
      handler.owner = Ref<Object>(target);
      handler.owned = true;
    }
    handler.function = [target, method](Args... args) {
      if constexpr (std::is_void_v<R>)
        (target->*method)(std::forward<Args>(args)...);
      else
        engine::Forget((target->*method)(std::forward<Args>(args)...));
    };
    return handler;
  }

  // A list that is being raised is left as it is; changes go to a new one.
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
