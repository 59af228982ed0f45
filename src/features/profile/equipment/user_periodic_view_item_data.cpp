#include "features/profile/equipment/user_periodic_view_item_data.h"

#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/social/tb_item_effect_list.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client {

using namespace Kavrin;

namespace {

DateTime ReadItemDate(std::string_view text) {
  return DateTime::TryParse(text).value_or(DateTime()).ToLocal();
}

}  // namespace

void UserPeriodicViewItemData::Rebuild() {
  StartUsedDate = DateTime::Max();
  EndUsedDate = DateTime::Min();
  for (const UserPeriodicItem& item : _items) {
    if (!item.startUsedDate.empty())
      StartUsedDate = std::min(StartUsedDate, ReadItemDate(item.startUsedDate));
    if (!item.endUsedDate.empty())
      EndUsedDate = std::max(EndUsedDate, ReadItemDate(item.endUsedDate));
  }
}

int UserPeriodicViewItemData::GetItemId() const {
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  for (const UserPeriodicItem& item : _items)
    if (item.endUsedDate.empty() ||
        (ReadItemDate(item.startUsedDate) <= now && now <= ReadItemDate(item.endUsedDate)))
      return item.itemID;
  return -1;
}

bool UserPeriodicViewItemData::Unlimited() const {
  constexpr int kOwnership = 4;
  Ref<TB_ItemEffectList> effects = TB_ItemEffectList::Get();
  return effects && std::ranges::any_of(_items, [&](const UserPeriodicItem& item) {
           auto found = effects->Dict().find(item.itemID);
           return found != effects->Dict().end() && found->second.EffectID == kOwnership &&
                  found->second.Duration == -1;
         });
}

bool UserPeriodicViewItemData::Contain(int itemId) const {
  return std::ranges::count(_items, itemId, &UserPeriodicItem::itemID) > 0;
}

double UserPeriodicViewItemData::RemainingSeconds() const {
  return (EndUsedDate - Utils::Time::GetNowDateTimeFromServer()).TotalSeconds();
}

}  // namespace client
