/*
 * Collects pages of gifts into one list without repeats, stamps each gift with its expiry by the
 * server's clock, and hands out filtered copies of the list. A gift's seq identifies it
 * throughout.
 */
#include "features/social/storage/inventory_data_source.h"

#include "app/texts/time.h"

namespace client {

namespace {
int64_t SeqOf(const InventoryGiftItem& item) { return item.GiftInfo.seq; }
}  // namespace

void InventoryDataSource::AddGiftData(const Kavrin::GiftBagList& giftData) {
  // remainTime is relative, so it is tied to a moment here: 600 left at 1000 expires at 1600. A
  // gift already held keeps its first entry.
  const int64_t now = Utils::Time::GetNowTimeFromServer();
  for (const Kavrin::GiftBagModel& gift : giftData.gift)
    if (!GetGiftItem(gift.seq)) Items.push_back({gift, now + gift.remainTime});
}

void InventoryDataSource::RemoveGiftData(int64_t seq) {
  std::erase_if(Items, [&](const InventoryGiftItem& item) { return SeqOf(item) == seq; });
}

void InventoryDataSource::SortItems(int type) {
  if (type == 0)
    std::ranges::sort(Items, std::greater(), SeqOf);
  else
    std::ranges::sort(Items, {}, [](const auto& item) { return item.GiftInfo.remainTime; });
}

std::vector<InventoryGiftItem> InventoryDataSource::GetGiftItems(int type) const {
  std::vector<InventoryGiftItem> items;
  for (const InventoryGiftItem& item : Items)
    if (type == 0 || static_cast<int>(item.GiftInfo.displayCategory) == type) items.push_back(item);
  return items;
}

const InventoryGiftItem* InventoryDataSource::GetGiftItem(int64_t seq) const {
  // The result points into Items, so adding, removing or sorting gifts may invalidate it.
  auto found = std::ranges::find(Items, seq, SeqOf);
  return found == Items.end() ? nullptr : &*found;
}

}  // namespace client
