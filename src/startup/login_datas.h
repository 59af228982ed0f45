#pragma once

#include "app/base/held.h"
#include "protocol/Kavrin/BanStatus.h"
#include "protocol/Kavrin/ReconnectGameServerInfo.h"

namespace Kavrin::Lobby {
struct ChangeNickname_Ans;
struct NewUserWelcomeBonus_Ntf;
struct Restriction_Status_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

// What a login leaves behind, and who may be sent from the current card table.
class LoginDatas : public Component {
  COMPONENT(LoginDatas, Component)
 public:
  Kavrin::ReconnectGameServerInfo ReconnectInfo;  // a game to go back to
  Held<Kavrin::Lobby::NewUserWelcomeBonus_Ntf> NewUserWelcomeBonusNtf;
  Held<Kavrin::Lobby::Restriction_Status_Ntf> RestrictionStatusNtf;  // until the player has read it
  Held<Kavrin::Lobby::ChangeNickname_Ans> ChangeNickNameAns;         // of the last change
  std::vector<Kavrin::BanStatus> BanList;
  std::string ListBanNickName;  // whom the player was asked about
  int RemainBanishCount = 0;    // how many more he may send away

  const Kavrin::BanStatus* GetBanStatus(std::string_view nickname) const;  // as shown; null: none
};

}  // namespace client
