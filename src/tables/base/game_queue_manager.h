#pragma once
#include "protocol/irux_msg.h"

namespace client {

// Messages that arrived while a card table was still setting up. Two messages are the same only if
// they are one object.
class GameQueueManager : public Component {
  COMPONENT(GameQueueManager, Component)
 public:
  void Add(Msg<IRuxMsg> message) { _queue.push_back(std::move(message)); }
  void Remove(const Msg<IRuxMsg>& message);
  void Clear() { _queue.clear(); }
  bool Contains(const Msg<IRuxMsg>& message) const;
  std::vector<Msg<IRuxMsg>>& GetList() { return _queue; }

 private:
  std::vector<Msg<IRuxMsg>> _queue;
};

}  // namespace client
