/*
 * Queues events by name and delivers them in OnFrame. Dispatch only records what is pending, while
 * the listener methods edit the lists that OnFrame goes through. Entries of dicEventListeners may
 * become empty but are never erased, and OnFrame relies on this when it looks up a name without a
 * check.
 */
#include "app/base/event.h"

#include "engine/text/format.h"

namespace client {

FIELDS(EventMgr)

std::string ChangeVipGradeEventParam::ToString() const {
  return Format("ChangeVipGradeEventParam - preValue : {0} / curValue : {1}", preValue, curValue);
}

void EventMgr::AddEventListener(std::string_view eventName, Ref<SceneObject> listener,
                                Function function) {
  auto found = dicEventListeners.find(eventName);
  if (found == dicEventListeners.end())
    found = dicEventListeners.emplace(eventName, std::vector<EventListener>()).first;
  // Nobody removes the listeners of a destroyed object, and an event may never be dispatched.
  std::erase_if(found->second, [](const EventListener& l) { return !l.listener; });
  auto same = std::ranges::find(found->second, listener, &EventListener::listener);
  // Replacing only the function keeps the object's place in the calling order.
  if (same != found->second.end())
    same->function = std::move(function);
  else
    found->second.push_back({listener, std::move(function)});
}

void EventMgr::RemoveEventListener(std::string_view eventName, Ref<SceneObject> listener) {
  auto found = dicEventListeners.find(eventName);
  if (found != dicEventListeners.end() && listener)
    std::erase_if(found->second, [&](const EventListener& l) { return l.listener == listener; });
}

void EventMgr::RemoveAllEventListener(Ref<SceneObject> listener) {
  if (!listener) return;
  for (auto& [name, listeners] : dicEventListeners)
    std::erase_if(listeners, [&](const EventListener& l) { return l.listener == listener; });
}

void EventMgr::Dispatch(std::string_view eventName, std::shared_ptr<const EventParam> param) {
  if (!dicEventListeners.contains(eventName)) return;
  auto pending = std::ranges::find(dicDispatchEvent, eventName, &Pending::name);
  // If 100 to 150 and then 150 to 180 are dispatched before an update, listeners get only the
  // second, with preValue 150. The event keeps the queue position of its first dispatch.
  if (pending != dicDispatchEvent.end())
    pending->param = std::move(param);
  else
    dicDispatchEvent.push_back({std::string(eventName), std::move(param)});
}

// An event dispatched by a callback is delivered at the next update. A listener removed by a
// callback is not called any more.
void EventMgr::OnFrame() {
  for (const Pending& event : std::exchange(dicDispatchEvent, {})) {
    // The reference stays valid while callbacks register other names, because a std::map does not
    // move its entries.
    std::vector<EventListener>& listeners = dicEventListeners.find(event.name)->second;
    std::erase_if(listeners, [](const EventListener& l) { return !l.listener; });
    // Goes through a copy, since callbacks may add or remove listeners of this event. One added
    // now waits for the next dispatch, and one whose function is replaced now is still called with
    // the old function.
    for (const EventListener& each : std::vector(listeners)) {
      if (!each.listener || !each.listener->IsActive() || !each.function) continue;
      if (std::ranges::find(listeners, each.listener, &EventListener::listener) == listeners.end())
        continue;
      Try(event.name, [&] { each.function(event.param.get()); });
    }
  }
}

}  // namespace client
