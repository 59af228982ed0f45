/*
 * Sorts the shop's catalogue into one ready list per tab. Refresh runs each tab's getter, which
 * passes a filter and a sort key to Select, and stores the results in a map that the lookup
 * methods read. The filters depend on the server's clock and on purchase counts, but they are
 * evaluated only while a getter runs. Goods whose sale ends therefore stay in the stored list
 * until the next Refresh.
 */
#include "features/shop/shop_data_source.h"

#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client {

using Kavrin::ShopDisplay;
using Kavrin::ShopGroupCode;

ShopDataSource::ShopDataSource(const List& goodsList) : _goodsList(goodsList) { Refresh(); }

void ShopDataSource::Refresh() {
  using enum ShopGroupCode;
  // The whole map is assigned anew, so a pointer obtained from GetItemDatas must not be kept
  // across a Refresh.
  _datasByCategoryType = {
      {SHOPGROUP_SPECIAL, GetSpecialGoods()},     {SHOPGROUP_AVATAR, GetAvatarGoods()},
      {SHOPGROUP_DIA, GetCrystalGoods()},         {SHOPGROUP_MEMBERSHIP, GetMembersGoods()},
      {SHOPGROUP_VANTRYLOTTO, GetLotteryGoods()}, {SHOPGROUP_CARDDECK, GetCardDeckGoods()}};
}

ShopDataSource::List ShopDataSource::Select(ShopGroupCode tab, Filter keep, Order order) const {
  List list;
  for (const ShopGoods& goods : _goodsList)
    if (goods->displayGroup == static_cast<int>(tab) && keep(*goods)) list.push_back(goods);
  // A stable sort leaves goods with equal keys in catalogue order, so ties do not change places
  // between refreshes.
  std::ranges::stable_sort(list, {}, order);
  return list;
}

ShopDataSource::List ShopDataSource::OnSale(ShopGroupCode tab, Order order) const {
  auto isOnSale = [](const ShopDisplay& goods) {
    return ShopHelper::IsNowBetween(goods.salesStartTime, goods.salesEndTime);
  };
  return Select(tab, isOnSale, order);
}

ShopDataSource::List ShopDataSource::GetSpecialGoods() const {
  // A bought starter package stays, to show the day of its daily rewards.
  auto isShown = [](const ShopDisplay& goods) {
    return ShopHelper::IsOnDisplay(goods) &&
           (goods.subCategory == static_cast<int>(Kavrin::SpecialShopGoodsType::SPECIAL_STARTER) ||
            !ShopHelper::IsSoldOut(goods));
  };
  return Select(ShopGroupCode::SHOPGROUP_SPECIAL, isShown, DisplayOrder);
}

ShopDataSource::List ShopDataSource::GetLotteryGoods() const {
  // A free item whose display has begun gets key -1 and so moves ahead of display orders from 0
  // up. With orders 3, 1, 2 and the first of them free now, the keys are -1, 1, 2 and it leads the
  // tab.
  return OnSale(ShopGroupCode::SHOPGROUP_VANTRYLOTTO, [](const ShopGoods& goods) {
    bool isFreeNow =
        goods->price == 0 && ShopHelper::TimeUntil(goods->displayStartDate) <= TimeSpan();
    return isFreeNow ? -1 : goods->displayOrder;
  });
}

const ShopDataSource::List* ShopDataSource::GetItemDatas(ShopGroupCode tab) const {
  auto found = _datasByCategoryType.find(tab);
  return found == _datasByCategoryType.end() ? nullptr : &found->second;
}

int ShopDataSource::GetTotalListCount(ShopGroupCode tab) const {
  const List* list = GetItemDatas(tab);
  return list ? static_cast<int>(list->size()) : 0;
}

ShopGoods ShopDataSource::GetItemDataByIndex(ShopGroupCode tab, int index) const {
  // An unknown tab counts 0 goods, so this check also turns it away, and the dereference below
  // never meets a null list.
  if (index < 0 || index >= GetTotalListCount(tab)) return nullptr;
  return (*GetItemDatas(tab))[index];
}

}  // namespace client
