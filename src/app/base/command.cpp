/*
 * Keeps a list of listeners for each command class and calls them synchronously. Add and Remove
 * build a new list and put it in place of the old one, dropping dead listeners on the way.
 */
#include "app/base/command.h"

namespace client {

void CommandManager::Add(std::type_index type, Listener listener) {
  std::shared_ptr<const Listeners>& current = _commandDelegates[type];
  Listeners next;
  if (current)
    for (const Listener& each : *current) {
      // A repeated registration leaves the list as it is, so the listener keeps its place in the
      // order.
      if (each.Matches(listener)) return;
      if (each.Alive()) next.push_back(each);
    }
  next.push_back(std::move(listener));
  current = std::make_shared<const Listeners>(std::move(next));
}

void CommandManager::Remove(std::type_index type, const Subscription& listener) {
  auto found = _commandDelegates.find(type);
  if (found == _commandDelegates.end()) return;
  Listeners next = *found->second;
  std::erase_if(next, [&](const Listener& l) { return !l.Alive() || l.Matches(listener); });
  if (next.empty())
    _commandDelegates.erase(found);
  else
    found->second = std::make_shared<const Listeners>(std::move(next));
}

void CommandManager::InvokeCommand(const Command& command) {
  // Command is polymorphic, so typeid gives the class of the object that was passed, not Command.
  auto found = _commandDelegates.find(typeid(command));
  if (found == _commandDelegates.end()) return;
  // This copy keeps the list alive if a listener's removal erases the map entry during the loop.
  // Alive is tested just before each call, because an earlier listener may have ended a later one.
  std::shared_ptr<const Listeners> listeners = found->second;
  for (const Listener& listener : *listeners)
    if (listener.Alive()) listener.call(command);
}

int CommandManager::DelegateLookupCount() const {
  size_t count = 0;
  for (const auto& [type, listeners] : _commandDelegates)
    count += static_cast<size_t>(std::ranges::count_if(*listeners, &Listener::Alive));
  return static_cast<int>(count);
}

}  // namespace client
