/*
 * Works out the period that a group of items covers and which of them is in use now. Rebuild has
 * to run after items are added, because RemainingSeconds reads the end date it stores; the other
 * methods look at the items directly.
 */
#include "features/profile/equipment/user_periodic_view_item_data.h"

#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/social/tb_item_effect_list.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client {

using namespace Kavrin;

void UserPeriodicViewItemData::Rebuild() {
  // Starting from the opposite extremes lets any real date replace them. They remain if no item
  // has a date.
  StartUsedDate = DateTime::Max();
  EndUsedDate = DateTime::Min();
  for (const UserPeriodicItem& item : _items) {
    if (!item.startUsedDate.empty())
      StartUsedDate = std::min(StartUsedDate, Utils::Time::ReadServerDate(item.startUsedDate));
    if (!item.endUsedDate.empty())
      EndUsedDate = std::max(EndUsedDate, Utils::Time::ReadServerDate(item.endUsedDate));
  }
}

int UserPeriodicViewItemData::GetItemId() const {
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  // The first match wins, and both ends of a period count as inside. Between two periods the
  // result is -1.
  for (const UserPeriodicItem& item : _items)
    if (item.endUsedDate.empty() || (Utils::Time::ReadServerDate(item.startUsedDate) <= now &&
                                     now <= Utils::Time::ReadServerDate(item.endUsedDate)))
      return item.itemID;
  return -1;
}

bool UserPeriodicViewItemData::Unlimited() const {
  return std::ranges::any_of(_items, TB_ItemEffectList::LastsForEver, &UserPeriodicItem::itemID);
}

bool UserPeriodicViewItemData::Contain(int itemId) const {
  return std::ranges::count(_items, itemId, &UserPeriodicItem::itemID) > 0;
}

double UserPeriodicViewItemData::RemainingSeconds() const {
  return (EndUsedDate - Utils::Time::GetNowDateTimeFromServer()).TotalSeconds();
}

}  // namespace client
