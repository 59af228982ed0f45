#pragma once

#include "engine/text/datetime.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client {

// The player's time-limited items that share one picture, with their combined period of use.
class UserPeriodicViewItemData {
 public:
  explicit UserPeriodicViewItemData(int subCategory) : SubCategoryID(subCategory) {}
  virtual ~UserPeriodicViewItemData() = default;

  int SubCategoryID;
  DateTime StartUsedDate, EndUsedDate;  // set by Rebuild; without an end, the earliest date

  void AddItem(Kavrin::UserPeriodicItem item) { _items.push_back(std::move(item)); }
  void Rebuild();
  virtual int GetItemId() const;  // of the item in use now; -1: none
  bool Unlimited() const;
  bool Expired(const DateTime& now) const { return !Unlimited() && EndUsedDate <= now; }
  bool Contain(int itemId) const;
  double RemainingSeconds() const;  // by the server's clock

 private:
  std::vector<Kavrin::UserPeriodicItem> _items;
};

}  // namespace client
