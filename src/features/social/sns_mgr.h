#pragma once
#include <string>
#include <vector>

#include "app/base/held.h"
#include "engine/core/component.h"
#include "protocol/irux_msg.h"

namespace Kavrin::Lobby {
struct BonusMoneyTake_Ntf;
}

namespace client {

// Friends, invitations and presents. Not built yet.
class SnsMGR : public Component {
  COMPONENT(SnsMGR, Component)
 public:
  Held<Kavrin::Lobby::BonusMoneyTake_Ntf> bonusMoney_Ntf;
  double bonumsMoney_Ntf_receivedTime = 0;  // real time
  int TodayPresentsSentCount = 0;

  // Keeps an answer for the lists that are open.
  void NotifiedToGetPacket(Msg<IRuxMsg> answer);
  void RefreshBuddyList();
  void SetInvitedFBID(std::vector<std::string> ids);
  void AddInvitedFBID(const std::vector<std::string>& ids);
};

}  // namespace client
