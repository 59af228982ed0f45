/*
 * Keeps delegates by message id and routes received answers and notices to the events of their
 * classes. NetworkBroadcaster::Init registers the delegates, and each looks for its event only
 * when a message comes. The first On<T>() for a class enters its event, so subscribing works
 * before or after Init.
 */
#include "net/broadcaster.h"

#include "protocol/registry.h"

namespace client {

FIELDS(Broadcaster)
FIELDS(NetworkBroadcaster)

bool Broadcaster::RegisterDelegateData(uint32_t key, DelegateData::NotifyType type,
                                       BroadcastDelegate value) {
  return m_delegateDict.try_emplace(key, type, std::move(value)).second;
}
const DelegateData* Broadcaster::FindDelegateData(uint32_t key) const {
  auto found = m_delegateDict.find(key);
  return found == m_delegateDict.end() ? nullptr : &found->second;
}

bool Broadcaster::RegisterDelegate(uint32_t key, BroadcastDelegate value) {
  return m_delegates.try_emplace(key, std::move(value)).second;
}
const BroadcastDelegate* Broadcaster::FindDelegate(uint32_t key) const {
  auto found = m_delegates.find(key);
  return found == m_delegates.end() ? nullptr : &found->second;
}

void NetworkBroadcaster::Init() {
  // Messages of other namespaces travel only as members of these.
  for (std::string_view family : {"Kavrin", "Kavrin::Lobby", "Kavrin::Holdem", "Kavrin::BlackJack",
                                  "Kavrin::Baccarat", "Kavrin::Taisai", "Kavrin::Promotion"})
    for (const MessageClass* message : MessagesOf(family)) {
      // Login_Ans is registered as ANS; a name with neither ending is skipped.
      bool isAnswer = message->name.ends_with("_Ans");
      if (!isAnswer && !message->name.ends_with("_Ntf")) continue;
      RegisterDelegateData(message->id,
                           isAnswer ? DelegateData::NotifyType::ANS : DelegateData::NotifyType::NTF,
                           [id = message->id](const Msg<IRuxMsg>& received) {
                             auto& raise = RunState<Events>().raise;
                             // No entry means that On was never called for this class, and the
                             // message ends here without a log line.
                             if (auto event = raise.find(id); event != raise.end())
                               event->second(received);
                           });
    }
}

}  // namespace client
