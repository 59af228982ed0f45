/*
 * Reads the body of a received packet into the message class registered for its id and calls the
 * function registered with it; a message that exists already can take the same way without a
 * packet. Both look the id up in m_dispatcherMap, which may be shared with other holders, so
 * adding an entry swaps in a changed copy instead of touching the shared map.
 */
#include "net/rux7_dispatcher.h"

#include <fmt/format.h>

#include "net/connector.h"
#include "net/packet_header.h"
#include "protocol/stream_helper.h"

namespace client {

void DispatchItem::OnThread(Msg<IRuxMsg> message) const {
  if (auto conn = Conn.lock()) dispatcherFunction_(*conn, std::move(message));
}

void Rux7Dispatcher::DoDispatch(BaseConnector::Connector& conn, const PacketHeader& header,
                                BodyReader& stream, int32_t packetsize) const {
  uint32_t id = header.GetPacketMsgId();
  auto found = m_dispatcherMap->find(id);
  if (found == m_dispatcherMap->end()) {
    stream.Take(static_cast<size_t>(packetsize));
    return;
  }
  Msg<IRuxMsg> message = found->second.messageClass->create();
  size_t before = stream.Remaining();
  if (!message->Load(stream, header.GetPacketEndianType() != PacketHeader::GetSystemEndianType()))
    throw PacketError(fmt::format("DoDispatch: newmsg.Load fail. msgid({})", id));
  size_t after = stream.Remaining();
  // Load must use up exactly the body: with 120 bytes before and a packetsize of 20, 100 must be
  // left, or the next packet would be read from the wrong place.
  if (before - after != static_cast<size_t>(packetsize))
    throw PacketError(
        fmt::format("DoDispatch: stream length check fail. msgid({}), before({}), "
                    "after({}), packet({})",
                    id, before, after, packetsize));
  found->second.Conn = conn.weak_from_this();
  found->second.dispatcherFunction_(conn, std::move(message));
}

void Rux7Dispatcher::DoDispatch(BaseConnector::Connector& conn, Msg<IRuxMsg> newmsg) const {
  auto found = m_dispatcherMap->find(newmsg->GetMessageId());
  if (found != m_dispatcherMap->end())
    found->second.dispatcherFunction_(conn, std::move(newmsg));
  else
    LogWarning(fmt::format("DoDispatch: m_dispatcherMap.TryGetValue fail. msgid({})",
                           newmsg->GetMessageId()));
}

bool Rux7Dispatcher::AddDispatchFunc(const MessageClass& messageClass,
                                     DispatcherDelegate function) {
  if (m_dispatcherMap->contains(messageClass.id)) return false;
  auto changed = std::make_shared<DispatchMap>(*m_dispatcherMap);
  // The entry keeps only the address of messageClass, which must therefore outlive each copy of
  // the map.
  changed->emplace(messageClass.id, DispatchItem{&messageClass, std::move(function)});
  m_dispatcherMap = std::move(changed);
  return true;
}

}  // namespace client
