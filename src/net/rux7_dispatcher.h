#pragma once
// Turns a received packet into a message and hands it over. Runs on the I/O thread.

#include "protocol/registry.h"

namespace client {

class PacketHeader;
namespace BaseConnector {
class Connector;
}

using DispatcherDelegate = std::function<void(BaseConnector::Connector& conn, Msg<IRuxMsg> msg)>;

struct DispatchItem {
  const MessageClass* messageClass = nullptr;
  DispatcherDelegate dispatcherFunction_;
  mutable std::weak_ptr<BaseConnector::Connector> Conn{};  // that last received such a packet

  // Hands a message over as if Conn had received it; nothing happens once that is gone.
  void OnThread(Msg<IRuxMsg> message) const;
};
// The messages that a connection understands, by id.
using DispatchMap = std::unordered_map<uint32_t, DispatchItem>;

class Rux7Dispatcher {
 public:
  // The stream stands at the body's first byte and is right behind the body afterwards. A body of
  // an unknown id is passed over. Throws PacketError or EndOfDataError; then nothing was handed
  // over.
  void DoDispatch(BaseConnector::Connector& conn, const PacketHeader& header, BodyReader& stream,
                  int32_t packetsize) const;
  // Without a packet.
  void DoDispatch(BaseConnector::Connector& conn, Msg<IRuxMsg> newmsg) const;

  // False, and nothing changes, if the id is there already.
  bool AddDispatchFunc(const MessageClass& messageClass, DispatcherDelegate function);
  void ClearDispatchFunc() { m_dispatcherMap = std::make_shared<DispatchMap>(); }
  int DispatchItemSize() const { return static_cast<int>(m_dispatcherMap->size()); }
  void DispatchItemCopy(std::shared_ptr<const DispatchMap> map) {
    m_dispatcherMap = std::move(map);
  }

 private:
  // Shared with the controller that made it, and never changed.
  std::shared_ptr<const DispatchMap> m_dispatcherMap = std::make_shared<DispatchMap>();
};

}  // namespace client
