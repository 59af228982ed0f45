/*
 * Takes components through their life cycle and runs the routines they own. Wake, Sleep and End
 * set their flags before calling the overridable methods, because those may enable, disable or
 * destroy the same component again. Routines, delayed calls and event handlers all pass through
 * Start into one list per component, and their origin decides which of the stop methods reaches
 * them. What the overridden methods throw is logged and doesn't break the sequence.
 */
#include "engine/core/component.h"

#include "engine/core/scheduler.h"

namespace engine {

using detail::Origin;

const Class& Component::StaticClass() {
  static const Class made{.name = "Component", .fullName = "engine::Component"};
  return made;
}

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  // On an inactive object just the flag changes; Wake looks at it when the object is activated.
  if (IsDestroyed() || !object || !object->IsActive()) return;
  if (enabled)
    Wake();
  else
    Sleep();
}

// OnCreated runs even for a disabled component. The conditions are checked again after it, since
// it may have disabled or destroyed the component or deactivated the object.
void Component::Wake() {
  if (ending_) return;
  if (!created_) {
    created_ = true;
    order_ = World::Current().nextOrder_++;
    Try(GetClass().name, [this] { OnCreated(); });
  }
  if (awake_ || !enabled_ || ending_ || !object->IsActive()) return;
  awake_ = true;
  World::Current().Join(*this);
  Try(GetClass().name, [this] { OnEnabled(); });
}

void Component::Sleep() {
  if (!awake_) return;
  awake_ = false;
  // Released before OnDisabled, so subscriptions bound to this enabled period have ended by then.
  untilDisabled_.Release();
  World::Current().Leave(*this);
  Try(GetClass().name, [this] { OnDisabled(); });
}

void Component::DestroyNow() {
  if (ending_) return;
  enabled_ = false;
  Sleep();
  End();
}

void Component::End() {
  // OnDisabled and OnDestroyed may destroy the object or one of its ancestors, which calls End
  // again.
  if (ending_) return;
  ending_ = true;
  Sleep();  // still awake if another component's OnDisabled caused the destruction
  auto stopAll = [this] { StopWhere([](const detail::Running&) { return true; }); };
  stopAll();
  if (created_) {
    Try(GetClass().name, [this] { OnDestroyed(); });
    stopAll();  // the routines that OnDestroyed started
  }
  // OnDisabled or OnDestroyed may have made a new lifetime through UntilDisabled after Sleep
  // released the last one.
  untilDisabled_.Release();
  // Kept until here so that references to the component still hold during OnDestroyed.
  EndIdentity();
  // The object may be destroyed by now, but its memory is kept until the end of the frame.
  if (SceneObject* carrier = object.Unchecked()) carrier->Detach(this);
  World::Current().graveyard_.push_back(this);
}

RoutineHandle Component::Start(Routine routine, std::string_view name, Origin origin) {
  if (!routine) return {};
  // An inactive object refuses ordinary routines but still accepts delayed calls and handlers. A
  // destroyed component refuses all three.
  if (IsDestroyed() || (origin == Origin::Routine && !object->IsActive())) {
    LogError(std::string(GetClass().name) + ": no routine is started on an inactive object");
    return {};
  }
  auto* running = new detail::Running;
  auto frame = routine.Release();
  frame.promise().running = running;
  running->frame = frame;
  running->name = name;
  running->origin = origin;
  Scheduler::Start(running, &routines_);
  // Taken before the first Resume, during which the routine may already finish or be stopped.
  RoutineHandle handle(running);
  running->Resume(frame);
  return handle;
}

RoutineHandle Component::StartRoutine(Routine routine) {
  return Start(std::move(routine), {}, Origin::Routine);
}

RoutineHandle Component::StartRoutine(std::string_view name, const Value& argument) {
  const Method* method = GetClass().FindMethod(name);
  if (!method || !method->start) {
    LogError(std::string(GetClass().name) + " has no routine " + std::string(name));
    return {};
  }
  return Start(method->start(*this, argument), name, Origin::Routine);
}

template <class F>
void Component::StopWhere(F&& which) {
  // Stopping a routine may remove others from the list, so restart from its head.
  for (detail::Running* at = routines_; at;) {
    // Skipping the stopped ones keeps the restart from matching the same routine forever while it
    // is still listed.
    if (!at->stopped && which(*at)) {
      at->Stop();
      at = routines_;
    } else {
      at = at->next;
    }
  }
}

// Routines started from a Routine object carry an empty name, so a method's name doesn't match
// them.
void Component::StopRoutine(std::string_view method) {
  StopWhere(
      [&](const detail::Running& r) { return r.origin == Origin::Routine && r.name == method; });
}
void Component::StopAllRoutines() {
  StopWhere([](const detail::Running& r) { return r.origin == Origin::Routine; });
}
void Component::CancelInvoke(std::string_view method) {
  StopWhere([&](const detail::Running& r) {
    return r.origin == Origin::DelayedCall && (method.empty() || r.name == method);
  });
}
bool Component::IsInvoking(std::string_view method) const {
  for (detail::Running* at = routines_; at; at = at->next)
    if (at->origin == Origin::DelayedCall && (method.empty() || at->name == method)) return true;
  return false;
}

// The name is taken by value because the coroutine outlives the caller's view. With seconds 2 and
// interval 0.5 it waits 2 s, calls, then waits 0.5 s before each further call; Invoke passes -1
// and gets a single one.
Routine Component::DelayedCall(std::string method, double seconds, double interval) {
  co_await Seconds(seconds);
  for (;;) {
    Call(method);
    if (interval < 0) co_return;
    co_await Seconds(interval);
  }
}

static Routine Delay(double seconds, std::function<void()> action) {
  co_await Seconds(seconds);
  action();
}

RoutineHandle Component::After(double seconds, std::function<void()> action) {
  return StartRoutine(Delay(seconds, std::move(action)));
}

void Component::InvokeRepeating(std::string_view method, double seconds, double interval) {
  // Checked now, as a wrong name would later make Call return false with nobody looking at the
  // result.
  if (!GetClass().FindMethod(method)) {
    LogError(std::string(GetClass().name) + " has no method " + std::string(method));
    return;
  }
  Start(DelayedCall(std::string(method), seconds, interval), method, Origin::DelayedCall);
}

// True means that the method exists, even if it threw, which is logged. A method that is a routine
// is started and not waited for.
bool Component::Call(std::string_view name, const Value& argument) {
  const Method* method = GetClass().FindMethod(name);
  if (!method) return false;
  try {
    if (method->start)
      Start(method->start(*this, argument), name, Origin::Routine);
    else
      method->call(*this, argument);
  } catch (...) {
    LogCurrentException(std::string(GetClass().name) + "." + std::string(name));
  }
  return true;
}

// With this origin the routine is left alone by StopAllRoutines and CancelInvoke; End stops it.
void detail::StartHandler(Component& owner, Routine handler) {
  owner.Start(std::move(handler), {}, Origin::Handler);
}

Subscription& Subscription::UntilDisabled(Component& component) {
  if (component.IsDestroyed()) return *this;  // the subscription has ended already
  // Subscriptions of one enabled period share this identity. Sleep releases it, and the next
  // subscription acquires a fresh one.
  if (!component.untilDisabled_.Alive()) component.untilDisabled_ = Identity::Acquire();
  lifetime_ = component.untilDisabled_;
  return *this;
}

}  // namespace engine
