/*
 * Keeps an event's handlers in a counted list that the event and a raise in progress can hold
 * together. Changes go through Own, which copies the list first if a raise still holds it, so that
 * raise goes on over the list it began with. Bindings are kept apart and are called by method
 * name.
 */
#include "engine/core/event.h"

#include "engine/core/component.h"

namespace engine {

struct EventBase::Handler : Subscription {
  Call call;
};

struct EventBase::Handlers {
  std::vector<Handler> list;
  int shares = 0;
};

EventBase::Share EventBase::ShareOf(Handlers* handlers) {
  ++handlers->shares;
  return Share(handlers);
}

void EventBase::Unshare::operator()(Handlers* handlers) const {
  if (--handlers->shares == 0) delete handlers;
}

EventBase::EventBase(const EventBase& other) : bindings(other.bindings) {}
// Replaces only the bindings; handlers already added to this event stay.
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
  return bindings.empty() && (!handlers_ || std::ranges::none_of(handlers_->list, &Handler::Alive));
}

void EventBase::Insert(const Subscription& subscription, Call call) {
  std::vector<Handler>& handlers = Own();
  // Raising merely skips dead handlers, so they are dropped here before the list grows.
  std::erase_if(handlers, [](const Handler& h) { return !h.Alive(); });
  handlers.push_back({subscription, std::move(call)});
}

bool EventBase::Erase(const Subscription& subscription) {
  // An index still fits if Own copies the list; an iterator taken before that would not.
  ptrdiff_t index = FindLast(subscription);
  if (index < 0) return false;
  std::vector<Handler>& handlers = Own();
  handlers.erase(handlers.begin() + index);
  return true;
}

bool EventBase::Contains(const Subscription& subscription) const {
  return FindLast(subscription) >= 0;
}

void EventBase::RaiseBindings() const { RaiseBindings(Value()); }

void EventBase::RaiseBindings(const Value& argument) const {
  // Works on a copy, because a called method may change the bindings and invalidate the loop's
  // iterators.
  std::vector<EventBinding> current = bindings;
  for (const EventBinding& binding : current)
    if (binding.target &&
        !binding.target->Call(binding.method, binding.argument.value_or(argument)))
      LogError(std::string(binding.target->GetClass().name) + " has no method " + binding.method);
}

void EventBase::CallEach(Handlers& handlers, Arguments arguments) {
  // Keeps the list alive if a handler clears or destroys the event, and makes Own copy it
  // meanwhile.
  Share held = ShareOf(&handlers);
  for (const Handler& handler : handlers.list)
    if (handler.Alive()) Try("event handler", [&] { handler.call(arguments); });
}

ptrdiff_t EventBase::FindLast(const Subscription& wanted) const {
  ptrdiff_t index = handlers_ ? std::ssize(handlers_->list) - 1 : -1;
  while (index >= 0 && !handlers_->list[static_cast<size_t>(index)].Matches(wanted)) --index;
  return index;
}

std::vector<EventBase::Handler>& EventBase::Own() {
  if (!handlers_)
    handlers_ = ShareOf(new Handlers);
  else if (handlers_->shares > 1)
    handlers_ = ShareOf(new Handlers{handlers_->list});
  return handlers_->list;
}

}  // namespace engine
