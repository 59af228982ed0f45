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
  // For the lobby: takes the balance of a charge that came during a game for FyxCoins, unless that
  // has told a newer one. Whether it did.
  bool TakeBalanceOfGame();
  void SetCasinoFreeChargeInfo(Held<Kavrin::Lobby::CasinoFreeCharge_Ans> answer) {
    CasinoFreeCharge = std::move(answer);
  }

 private:
  struct ChargeInGame {
    int64_t moneyBefore = 0, money = 0;
  };
  std::optional<ChargeInGame> inGame_;
};

}  // namespace client
