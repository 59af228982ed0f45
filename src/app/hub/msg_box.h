#pragma once
// Received messages whose message boxes wait until the lobby can show them.

#include "protocol/irux_msg.h"

namespace Kavrin {
struct UserOutRoom_Ntf;
namespace Lobby {
struct Maintenance_Ntf;
}
}  // namespace Kavrin

namespace client {

class MsgBoxManager : public Component {
  COMPONENT(MsgBoxManager, Component)
 public:
  void EnqueueInfo(Msg<IRuxMsg> info);
  void EnqueueInfoFront(Msg<IRuxMsg> info);
  // By wire name.
  bool HasInfoInQueue(std::string_view msg) const;
  Msg<IRuxMsg> GetInfoFromQueue(std::string_view msg) const;  // stays in the queue; null: none
  void RemoveQueueInfo(std::string_view msg);
  void RemoveQueueAll();

  // The queue waits while it is not ready. Code that opens a popup of its own clears readiness, and
  // sets it again when the popup closes.
  void SetReady();
  void SetNotReady();

  void EnterGameRoom_Error(int errorCode, int gameCode, int channelNo, int roomType, int roomPass);

 private:
  void Restart();
  Routine ProcessQueue();
  void QueueProcess(const IRuxMsg& info);
  void Maintenance_Ntf(const Kavrin::Lobby::Maintenance_Ntf& m);
  void UserOutRoom_Ntf(const Kavrin::UserOutRoom_Ntf& m);
  void LeaveRoom_Ans(int errorCode, int gameCode);  // of a casino table

  std::deque<Msg<IRuxMsg>> queuePopupInfo;
  bool readyShow = true;
  RoutineHandle routine_;
  bool isProcessing_ = false;
};

}  // namespace client
