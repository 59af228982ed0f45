/*
 * Holds a reference to the full goods list and, beside it, a filtered and sorted copy of the list
 * for each tab. The Get...Goods methods compute a list afresh at each call, while the three
 * lookups by tab serve what the last Refresh stored. After the goods or their purchase counts
 * change, Refresh has to run before the lookups show it.
 */
#pragma once
#include "features/shop/shop_helper.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

// The catalogue by the shop's tabs, as of the last Refresh.
class ShopDataSource {
 public:
  using List = std::vector<ShopGoods>;

  explicit ShopDataSource(const List& goodsList);  // which must outlive it
  void Refresh();

  List GetSpecialGoods() const;
  List GetAvatarGoods() const { return OnSale(Kavrin::ShopGroupCode::SHOPGROUP_AVATAR); }
  List GetCrystalGoods() const { return OnSale(Kavrin::ShopGroupCode::SHOPGROUP_DIA); }
  List GetMembersGoods() const { return OnSale(Kavrin::ShopGroupCode::SHOPGROUP_MEMBERSHIP); }
  List GetLotteryGoods() const;
  List GetCardDeckGoods() const { return OnSale(Kavrin::ShopGroupCode::SHOPGROUP_CARDDECK); }

  const List* GetItemDatas(Kavrin::ShopGroupCode tab) const;  // null: no such tab
  int GetTotalListCount(Kavrin::ShopGroupCode tab) const;
  ShopGoods GetItemDataByIndex(Kavrin::ShopGroupCode tab, int index) const;

 private:
  using Filter = bool (*)(const Kavrin::ShopDisplay&);
  using Order = int (*)(const ShopGoods&);
  static int DisplayOrder(const ShopGoods& goods) { return goods->displayOrder; }
  // Both parameters are plain function pointers, so a lambda passed here cannot capture anything.
  List Select(Kavrin::ShopGroupCode tab, Filter keep, Order order) const;
  List OnSale(Kavrin::ShopGroupCode tab, Order order = DisplayOrder) const;

  const List& _goodsList;
  std::map<Kavrin::ShopGroupCode, List> _datasByCategoryType;
};

}  // namespace client
