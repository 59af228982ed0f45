#pragma once

#include "app/base/command.h"
#include "app/base/held.h"
#include "protocol/Kavrin/Lobby/LottoDisplay.h"
#include "protocol/Kavrin/ShopDisplay.h"
#include "protocol/Kavrin/UserShopGoods.h"

namespace Kavrin {
enum class SpecialShopGoodsType : int32_t;
}

namespace client {

// Goods, the player's own offers, and lottery displays of the shop.
class ShopDatas : public Component {
  COMPONENT(ShopDatas, Component)
 public:
  using Goods = Held<Kavrin::ShopDisplay>;

  std::vector<Kavrin::UserShopGoods> OfferGoodsList;
  std::vector<Kavrin::Lobby::LottoDisplay> LottoDisplays;

  const std::vector<Goods>& GoodsList() const { return goodsList_; }    // each id once
  const std::map<int, Goods>& GoodsDict() const { return goodsDict_; }  // the same, by id
  // Of two with one id, the first stays.
  void SetGoods(const std::vector<Kavrin::ShopDisplay>& goods);
  void AddGoods(const std::vector<Kavrin::ShopDisplay>& goods);
  void AddOffers(const std::vector<Kavrin::UserShopGoods>& offers);

  // How often the player has bought the goods, and their dates.
  void SetUserShopGoods(const Held<Kavrin::UserShopGoods>& userGoods);
  // Ids of the offers of that kind whose popup is due.
  std::vector<int> GetOffers(Kavrin::SpecialShopGoodsType type) const;
  void RemoveOffers(const std::vector<int>& goodsIDs);

 private:
  std::vector<Goods> goodsList_;
  std::map<int, Goods> goodsDict_;
};

// After a purchase.
struct ShopRefreshCommand : Command {};
struct MembersUpdateCommand : Command {
  int membersGrade;
  explicit MembersUpdateCommand(int grade) : membersGrade(grade) {}
};

}  // namespace client
