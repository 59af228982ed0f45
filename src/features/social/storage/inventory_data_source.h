#pragma once
#include "protocol/Kavrin/GiftBagList.h"

namespace client {

struct InventoryGiftItem {
  Kavrin::GiftBagModel GiftInfo;
  int64_t ExpireDate = 0;  // by the server's clock
};

// The gifts that have been loaded so far, each once.
class InventoryDataSource {
 public:
  std::vector<InventoryGiftItem> Items;

  explicit InventoryDataSource(const Kavrin::GiftBagList& giftData = {}) { AddGiftData(giftData); }

  void AddGiftData(const Kavrin::GiftBagList& giftData);
  void RemoveGiftData(int64_t seq);
  void ClearAll() { Items.clear(); }
  void SortItems(int type);  // 0: the newest first; otherwise the first to expire
  std::vector<InventoryGiftItem> GetGiftItems(int type) const;  // of a display category; 0: all
  const InventoryGiftItem* GetGiftItem(int64_t seq) const;      // null: none
};

}  // namespace client
