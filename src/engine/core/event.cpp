#include "engine/core/event.h"

#include "engine/core/component.h"

namespace engine {

EventBase::EventBase(const EventBase& other) : bindings(other.bindings) {}
EventBase& EventBase::operator=(const EventBase& other) {
  bindings = other.bindings;
  return *this;
}
EventBase::~EventBase() = default;

void EventBase::RemoveAllOf(const Object* owner) {
  if (handlers_) std::erase_if(Own(), [&](const Handler& h) { return h.IsOwnedBy(owner); });
}

void EventBase::Clear() { handlers_.reset(); }

bool EventBase::Empty() const {
  return bindings.empty() && (!handlers_ || std::ranges::none_of(*handlers_, &Handler::Alive));
}

void EventBase::Insert(const Subscription& subscription, Call call) {
  Handlers& handlers = Own();
  std::erase_if(handlers, [](const Handler& h) { return !h.Alive(); });
  handlers.push_back({subscription, std::move(call)});
}

bool EventBase::Erase(const Subscription& subscription) {
  ptrdiff_t index = FindLast(subscription);
  if (index < 0) return false;
  Handlers& handlers = Own();
  handlers.erase(handlers.begin() + index);
  return true;
}

bool EventBase::Contains(const Subscription& subscription) const {
  return FindLast(subscription) >= 0;
}

void EventBase::RaiseBindings(const Value& argument) const {
  std::vector<EventBinding> current = bindings;
  for (const EventBinding& binding : current)
    if (binding.target &&
        !binding.target->Call(binding.method, binding.argument.value_or(argument)))
      LogError(std::string(binding.target->GetClass().name) + " has no method " + binding.method);
}

void EventBase::RaiseHandlers(Arguments arguments) const {
  if (!handlers_) return;
  std::shared_ptr<const Handlers> current = handlers_;
  for (const Handler& handler : *current) {
    if (!handler.Alive()) continue;
    try {
      handler.call(arguments);
    } catch (...) {
      LogCurrentException("event handler");
    }
  }
}

ptrdiff_t EventBase::FindLast(const Subscription& wanted) const {
  ptrdiff_t index = handlers_ ? std::ssize(*handlers_) - 1 : -1;
  while (index >= 0 && !(*handlers_)[static_cast<size_t>(index)].Matches(wanted)) --index;
  return index;
}

EventBase::Handlers& EventBase::Own() {
  if (!handlers_)
    handlers_ = std::make_shared<Handlers>();
  else if (handlers_.use_count() > 1)
    handlers_ = std::make_shared<Handlers>(*handlers_);
  return *handlers_;
}

}  // namespace engine
