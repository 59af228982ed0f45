#pragma once
// The player's membership, as the shop's screens ask about it.
#include "app/hub/my_info.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace Kavrin {
struct ShopDisplay;
struct UserPeriodicItem;
}  // namespace Kavrin

namespace client::Membership {

bool IsRunning(Kavrin::MEMBERS_GRADE grade);
bool IsEarlierGradeRunning();   // gold or diamond, which are no longer sold
bool IsAvailableForPurchase();  // no premium, gold or diamond membership runs
void ExplainNotAvailable();     // a message that names the running grade
const Kavrin::UserPeriodicItem* OwnedItem(const Kavrin::ShopDisplay& goods);  // null: none
bool IsBought(const Kavrin::UserPeriodicItem* owned);                         // in use, or paused
std::string DaysText(const Kavrin::ShopDisplay& goods);

// Takes over the membership and the items of a message that carries the player's new state. The
// limit of the chip bank is not among them: a purchase's answer may leave it out.
template <class Message>
void Apply(const Message& message) {
  MyInfo& me = MyInfo::Instance();
  Kavrin::UserInfo_VPClient& account = me.userInfo_client;
  account.members_itemCode = message.members_itemCode;
  account.members_grade = message.members_grade;
  account.members_expireTime = message.members_expireTime;
  account.members_freeChargeCount = message.members_freeChargeCount;
  account.members_freeChargeMoney = message.members_freeChargeMoney;
  account.members_limitMoney = message.members_limitMoney;
  account.members_limitGold = message.members_limitGold;
  account.members_discountMoney = message.members_discountMoney;
  account.membersReBuyItemCode = message.membersReBuyItemCode;
  me.ItemBag = message.itemBag;
  me.PeriodicItemBag = message.periodicItemBag;
}

}  // namespace client::Membership
