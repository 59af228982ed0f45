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
  // Enabled, on an object that is active in the hierarchy.
  bool IsActive() const { return awake_; }

  // Runs at once up to its first wait. Ends with the component, or when the object becomes
  // inactive; switching only the component off does not end it. On an inactive object it is refused
  // with a log line, and the handle is empty.
  RoutineHandle StartRoutine(Routine routine);
  template <class T>
    requires(!std::is_void_v<T>)
  RoutineHandle StartRoutine(Task<T> task) {
    return StartRoutine(detail::DropResult(std::move(task)));
  }
  // By the name it has in METHODS; an unknown name is logged.
  RoutineHandle StartRoutine(std::string_view method, const Value& argument = {});
  void StopRoutine(RoutineHandle routine) { routine.Stop(); }
  void StopRoutine(std::string_view method);  // all that were started by that name
  void StopAllRoutines();

  // Calls a method by name after that much game time, and again every `interval` seconds. Lives on
  // while the object is inactive.
  void Invoke(std::string_view method, double seconds) { InvokeRepeating(method, seconds, -1); }
  void InvokeRepeating(std::string_view method, double seconds, double interval);
  void CancelInvoke(std::string_view method = {});  // without a name: all
  bool IsInvoking(std::string_view method = {}) const;

  // Calls a method by name on this component alone; false if it has none.
  bool Call(std::string_view method, const Value& argument = {});

  template <class T>
  Ref<T> GetComponent() const;  // on the same object; defined in scene_object.h

  void DestroyNow();  // takes it off its object

 protected:
  // The life cycle. Creation and enabling run inside the call that adds or activates; the start
  // step once before the first frame step. An override that adds to its base calls
  // Base::OnCreated().
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStarted() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if it was created
  // Steps of a frame, in the order in which components were created.
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnFixedFrame() {}
  virtual void OnAnimate() {}  // after the routines: animators and what moves like them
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

  void Wake();   // creation if it is due, then enabling
  void Sleep();  // disabling
  void End();    // its last step; from here on it is none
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
  static Class Make(std::span<const Field> fields) {
    Class made{.fullName = TypeName<T>(), .fields = fields};
    made.name = made.fullName.substr(made.fullName.rfind(':') + 1);
    using Parent = typename T::BaseClass;
    if constexpr (!std::is_void_v<Parent>) made.base = &Parent::StaticClass();
    if constexpr (std::derived_from<T, Object> && !std::is_abstract_v<T> &&
                  std::is_default_constructible_v<T>)
      made.create = []() -> Object* { return new T; };
    if constexpr (std::derived_from<T, Component>) {
      // An override has another class in its type than the base has.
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
