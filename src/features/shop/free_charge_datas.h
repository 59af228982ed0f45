#pragma once
#include "app/base/held.h"

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
struct FreeCharge_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

// The free charges that wait for their popups.
class FreeChargeDatas : public Component {
  COMPONENT(FreeChargeDatas, Component)
 public:
  Held<Kavrin::Lobby::CasinoFreeCharge_Ans> CasinoFreeCharge;
  Held<Kavrin::Lobby::FreeCharge_Ntf> FreeCharge;
  // Also applies the new balance and count.
  void SetFreeChargeInfo(Held<Kavrin::Lobby::FreeCharge_Ntf> notice);
  void SetCasinoFreeChargeInfo(Held<Kavrin::Lobby::CasinoFreeCharge_Ans> answer) {
    CasinoFreeCharge = std::move(answer);
  }
};

}  // namespace client
