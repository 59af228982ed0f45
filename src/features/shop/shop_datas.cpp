/*
 * Keeps the shop's goods, as a list in order of arrival and as a map by id, together with the
 * offers made to the player. AddGoods fills both containers in step, and SetUserShopGoods writes
 * the player's own count and dates into a record. GetOffers joins the offers with the goods by id
 * to find those whose popup is due.
 */
#include "features/shop/shop_datas.h"

#include "features/shop/shop_helper.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client {

using Kavrin::ShopDisplay;
using Kavrin::UserShopGoods;

FIELDS(ShopDatas)

void ShopDatas::SetGoods(const std::vector<ShopDisplay>& goods) {
  // Both containers are emptied together, or AddGoods would take the old ids for known ones and
  // skip them. The offers stay.
  goodsList_.clear();
  goodsDict_.clear();
  AddGoods(goods);
}
void ShopDatas::AddGoods(const std::vector<ShopDisplay>& goods) {
  for (const ShopDisplay& each : goods) {
    auto [place, isNew] = goodsDict_.try_emplace(each.goodsID);
    if (isNew) goodsList_.push_back(place->second = ShopDisplay(each));
  }
}
void ShopDatas::AddOffers(const std::vector<UserShopGoods>& offers) {
  OfferGoodsList.insert(OfferGoodsList.end(), offers.begin(), offers.end());
  std::set<int> ids;
  // New offers were appended at the end, so one already held wins over a newcomer: 7, 9 plus 9, 12
  // leaves 7, 9, 12.
  std::erase_if(OfferGoodsList,
                [&](const UserShopGoods& offer) { return !ids.insert(offer.goodsID).second; });
}

void ShopDatas::SetUserShopGoods(const Held<UserShopGoods>& userGoods) {
  if (!userGoods) return;
  auto found = goodsDict_.find(userGoods->goodsID);
  // Goods that the catalogue does not hold are ignored, not added.
  if (found == goodsDict_.end()) return;
  ShopDisplay& goods = *found->second;
  goods.purchaseCount = userGoods->purchaseCount;
  goods.displayStartDate = userGoods->displayStartDate;
  goods.displayEndDate = userGoods->displayEndDate;
}

std::vector<int> ShopDatas::GetOffers(Kavrin::SpecialShopGoodsType type) const {
  std::vector<int> due;
  for (const UserShopGoods& offer : OfferGoodsList) {
    auto found = goodsDict_.find(offer.goodsID);
    // An offer whose popupDate is filled in is not due, nor is one without a record in the
    // catalogue.
    if (found == goodsDict_.end() || !offer.popupDate.empty()) continue;
    const ShopDisplay& goods = *found->second;
    if (goods.mainCategory == 0 && goods.subCategory == static_cast<int>(type) &&
        ShopHelper::IsOnDisplay(goods) && !ShopHelper::IsSoldOut(goods))
      due.push_back(offer.goodsID);
  }
  return due;
}

void ShopDatas::RemoveOffers(const std::vector<int>& goodsIDs) {
  std::erase_if(OfferGoodsList, [&](const UserShopGoods& offer) {
    return std::ranges::find(goodsIDs, offer.goodsID) != goodsIDs.end();
  });
}

}  // namespace client
