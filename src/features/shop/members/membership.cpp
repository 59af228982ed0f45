/*
 * Answers questions about the player's membership from the account and the bag of periodic items
 * in MyInfo. A running grade comes from the account, while ownership of particular goods comes
 * from the bag, so the two are asked separately.
 */
#include "features/shop/members/membership.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/shop/goods_display.h"

namespace client::Membership {

using enum Kavrin::MEMBERS_GRADE;

bool IsRunning(Kavrin::MEMBERS_GRADE grade) {
  // The stored grade is not enough: it counts only while server time leaves something before its
  // expiry.
  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  return account.members_grade == static_cast<int>(grade) &&
         Utils::Time::GetRemainTimeByServerTime(account.members_expireTime) > 0;
}

bool IsEarlierGradeRunning() {
  return IsRunning(MEMBERS_GRADE_GOLD) || IsRunning(MEMBERS_GRADE_DIAMOND);
}

bool IsAvailableForPurchase() {
  return !IsRunning(MEMBERS_GRADE_PREMIUM) && !IsEarlierGradeRunning();
}

void ExplainNotAvailable() {
  using LocalizeWapper::GetString;
  // Premium is the fallback, so call this only when some grade is running.
  std::string_view grade = IsRunning(MEMBERS_GRADE_GOLD)      ? "SHOP_UI_MEMBERS_GOLD"
                           : IsRunning(MEMBERS_GRADE_DIAMOND) ? "SHOP_UI_MEMBERS_DIAMOND"
                                                              : "SHOP_UI_MEMBERS_PREMIUM";
  Forget(Managers::Popup().OpenConfirmPopupWithOneBtn(
      GetString("SHOP_UI_MEMBERS_INFO_TITLE"),
      LocalizeWapper::Format("SHOP_UI_MEMBERS_INFO_MESSAGE", GetString(grade))));
}

const Kavrin::UserPeriodicItem* OwnedItem(const Kavrin::ShopDisplay& goods) {
  // The result points into the bag itself. Don't keep it across Membership::Apply, which replaces
  // the bag.
  const auto& bag = MyInfo::Instance().PeriodicItemBag;
  auto found = std::ranges::find(bag, goods.mainItemID, &Kavrin::UserPeriodicItem::itemID);
  return found == bag.end() ? nullptr : &*found;
}

bool IsBought(const Kavrin::UserPeriodicItem* owned) {
  using enum Kavrin::USER_PERIODICITEM_STATE;
  return owned && (owned->state == ACTIVE || owned->state == PAUSE);
}

std::string DaysText(const Kavrin::ShopDisplay& goods) {
  int64_t days = 0;
  for (const Kavrin::ShopGoodsItem& entry : goods.rewardItemList) {
    const ItemEffect* effect = GoodsDisplay::FindEffect(entry.itemID);
    // The first reward with a duration above zero decides; if there is none, the text says 0 days.
    if (effect && effect->Duration > 0) {
      days = GoodsDisplay::WholeDays(effect->Duration);
      break;
    }
  }
  return LocalizeWapper::Format("SHOP_UI_MEMBERS_DAYS_GOODS", days);
}

}  // namespace client::Membership
