#pragma once
// Popups of the shop, the VIP grades and free money that other screens open. The awaited ones end
// when their popup has closed, or at once when there is nothing to show. Not built yet.
#include "app/base/held.h"
#include "engine/core/task.h"

namespace Kavrin {
struct ShopDisplay;
namespace Lobby {
struct MoneyInsurance_Ntf;
struct VIPInfo_Ntf;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

class FreeChargeDatas;

class Popup_VIP {
 public:
  static Routine Open();
};
class Popup_VIPChangeGrade {
 public:
  static Routine Open(Held<Kavrin::Lobby::VIPInfo_Ntf> notice);
};
class PopupShopMembersEndInfo {
 public:
  static Routine Open(Held<Kavrin::ShopDisplay> goods);
};
// Takes its notice off the list when it is made.
class PopupMoneyInsurance {
 public:
  static Routine OpenAsync(Held<Kavrin::Lobby::MoneyInsurance_Ntf> notice);
};

enum class REFILE_MONEY : int { REFILE_MONEY_FYXCOIN, REFILE_MONEY_POKERCHIP };
class PopupRefil {
 public:
  static Routine OpenAsync(Ref<FreeChargeDatas> data, REFILE_MONEY type);
};
class PopupFreeCharge {
 public:
  static Routine OpenAsync();
};

}  // namespace client
