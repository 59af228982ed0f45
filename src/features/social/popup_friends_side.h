#pragma once
#include "engine/core/component.h"

namespace Kavrin::Lobby {
struct Buddy_ConnectCheck_Ans;
struct InviteFriendlyGame_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

// The panel from which the player invites friends to his card table. Not built yet: the tables'
// object "Friends_side" does not carry it.
class popup_Friends_side : public Component {
  COMPONENT(popup_Friends_side, Component)
 public:
  void Buddy_ConnectCheck_Ans(const Kavrin::Lobby::Buddy_ConnectCheck_Ans& answer);
  void ConnectionCheck(std::string_view pid);
  void SendInviteReq(std::string_view pid);
  void UpdateItemState(const Kavrin::Lobby::InviteFriendlyGame_Ntf& notice);
  void InitItemState(std::string_view pid);
  void OnButtonRefresh();
  void OnButtonClose();
};

}  // namespace client
