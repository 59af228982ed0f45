#pragma once
// Components carry the behaviour of a scene object.
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/core/task.h"
#include "engine/core/value.h"
#include "engine/core/wait.h"

namespace engine {

class SceneObject;
namespace detail {
struct ClassMaker;
}

class Component : public Object {
 public:
  using ThisClass = Component;
  using BaseClass = void;
  static const Class& StaticClass();
  virtual const Class& GetClass() const { return StaticClass(); }

  Component() = default;
  ~Component() override;

  Ref<SceneObject> object;  // the object that carries it

  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Whether it is enabled and its object is active in the hierarchy.
  bool IsActive() const { return awake_; }

  // Runs the routine up to its first wait. It is stopped when the component is destroyed or the
  // object is deactivated, but not when only the component is disabled. On an inactive object the
  // call is logged and returns an empty handle.
  RoutineHandle StartRoutine(Routine routine);
  template <class T>
    requires(!std::is_void_v<T>)
  RoutineHandle StartRoutine(Task<T> task) {
    return StartRoutine(detail::DropResult(std::move(task)));
  }
  // Starts a routine listed in METHODS. An unknown name is logged.
  RoutineHandle StartRoutine(std::string_view method, const Value& argument = {});
  // A routine that waits and then does one thing. It ends as those of StartRoutine do.
  RoutineHandle After(double seconds, std::function<void()> action);
  void StopRoutine(RoutineHandle routine) { routine.Stop(); }
  void StopRoutine(std::string_view method);  // stops all routines started by that name
  void StopAllRoutines();

  // Calls a method listed in METHODS after `seconds` of game time; InvokeRepeating then calls it
  // every `interval` seconds. Deactivating the object does not cancel the calls.
  void Invoke(std::string_view method, double seconds) { InvokeRepeating(method, seconds, -1); }
  void InvokeRepeating(std::string_view method, double seconds, double interval);
  void CancelInvoke(std::string_view method = {});  // without a name: all
  bool IsInvoking(std::string_view method = {}) const;

  // Calls a method of this component by name. Returns false if there is no such method.
  bool Call(std::string_view method, const Value& argument = {});

  template <class T>
  Ref<T> GetComponent() const;  // on the same object; defined in scene_object.h

  void DestroyNow();  // removes the component from its object

 protected:
  // The life cycle. OnCreated and OnEnabled run inside the call that adds the component or
  // activates its object; OnStarted runs once, before the first OnFrame. An override that extends
  // its base class calls Base::OnCreated() and so on.
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStarted() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if OnCreated has run
  // Called every frame, on components in their order of creation.
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnFixedFrame() {}
  virtual void OnAnimate() {}  // runs after the routines; for animators and the like
  // The object's rectangle or parent has changed.
  virtual void OnRectChanged() {}
  virtual void OnParentChanged() {}

 private:
  friend class SceneObject;
  friend class World;
  friend class Cloner;
  friend struct detail::ClassMaker;
  friend class Subscription;
  friend void detail::StartHandler(Component& owner, Routine handler);

  void Wake();   // calls OnCreated the first time, then OnEnabled
  void Sleep();  // calls OnDisabled
  void End();    // calls OnDestroyed; afterwards references to it are none
  RoutineHandle Start(Routine routine, std::string_view name, detail::Origin origin);
  template <class F>
  void StopWhere(F&& which);
  Routine DelayedCall(std::string method, double seconds, double interval);

  Component* nextOnObject_ = nullptr;
  detail::Running* routines_ = nullptr;
  uint64_t order_ = 0;      // position in the order of creation
  Identity untilDisabled_;  // lifetime of the subscriptions made with AddUntilDisabled
  bool enabled_ = true;
  bool created_ = false;
  bool awake_ = false;
  bool started_ = false;
  bool ending_ = false;
};

namespace detail {

struct ClassMaker {
  template <class T>
  [[gnu::always_inline]] static Class Make(std::span<const Field> fields) {  // see FIELDS
    constexpr std::string_view fullName = TypeName<T>();
    constexpr std::string_view name = fullName.substr(fullName.rfind(':') + 1);
    Class made{.name = name, .fullName = fullName, .fields = fields};
    using Parent = typename T::BaseClass;
    if constexpr (!std::is_void_v<Parent>) made.base = &Parent::StaticClass();
    if constexpr (std::derived_from<T, Object> && !std::is_abstract_v<T> &&
                  std::is_default_constructible_v<T>)
      made.create = []() -> Object* { return new T; };
    if constexpr (std::derived_from<T, Component>) {
      // &T::OnFrame has the type Step unless T or one of its bases overrides it.
      using Step = void (Component::*)();
      made.phases = {!std::is_same_v<decltype(&T::OnFrame), Step>,
                     !std::is_same_v<decltype(&T::OnLateFrame), Step>,
                     !std::is_same_v<decltype(&T::OnFixedFrame), Step>,
                     !std::is_same_v<decltype(&T::OnAnimate), Step>};
    }
    return made;
  }
};

// Converts the argument of a call by name to the method's parameter type, and calls the method.
template <class M>
struct NamedCall;
template <class R, class C, class... A>
struct NamedCall<R (C::*)(A...)> {
  static_assert(sizeof...(A) <= 1, "a method called by name takes at most one argument");
  template <class T>  // a string_view needs a string that lives for the duration of the call
  using Taken = std::conditional_t<std::is_same_v<T, std::string_view>, std::string, T>;
  template <auto method>
  static R Call(Component& self, [[maybe_unused]] const Value& argument) {
    return (static_cast<C&>(self).*method)(argument.As<Taken<std::remove_cvref_t<A>>>()...);
  }
};
template <class R, class C, class... A>
struct NamedCall<R (C::*)(A...) const> : NamedCall<R (C::*)(A...)> {};

// Of an overloaded method, a name reaches the form without an argument, else the form with one.
template <class R, class C>
constexpr auto NamedOverload(R (C::*method)(), int) {
  return method;
}
template <class R, class C>
constexpr auto NamedOverload(R (C::*method)() const, int) {
  return method;
}
template <class R, class C, class A>
constexpr auto NamedOverload(R (C::*method)(A), long) {
  return method;
}
template <class R, class C, class A>
constexpr auto NamedOverload(R (C::*method)(A) const, long) {
  return method;
}

template <auto method>
  requires RoutineTakesValues<decltype(method)>
constexpr Method MakeMethod(std::string_view name) {
  using Named = NamedCall<decltype(method)>;
  using Result = typename MethodTraits<decltype(method)>::Result;
  Method made{.name = name};
  if constexpr (std::is_same_v<Result, Routine>)
    made.start = &Named::template Call<method>;
  else if constexpr (isTask<Result>)
    made.start = [](Component& self, const Value& argument) {
      return DropResult(Named::template Call<method>(self, argument));
    };
  else
    made.call = [](Component& self, const Value& argument) {
      static_cast<void>(Named::template Call<method>(self, argument));
    };
  return made;
}

}  // namespace detail

}  // namespace engine
