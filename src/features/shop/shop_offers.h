#pragma once
// The popups of the player's own offers: each opens for a goods id and ends when it has closed. Not
// built yet.
#include <string_view>
#include <vector>

#include "engine/core/task.h"

namespace client {

class PopupShopOfferLifeFirst {
 public:
  static Routine Open(int goodsID);
};
class PopupShopOfferStarter {
 public:
  static Routine Open(int goodsID);
};
class PopupShopOfferWelcomeBack {
 public:
  static Routine Open(int goodsID);
};
class PopupShopOfferLimitedTime {
 public:
  static Routine Open(int goodsID);
};
struct PopupShopOfferMonthlyItem {
  static constexpr std::string_view ItemName = "PopupShopOfferMonthlyItem_";  // then the goods id
};
class PopupShopOfferMonthly {
 public:
  static Routine Open(int goodsID);
};
class PopupShopOfferLevelUp {
 public:
  static Routine Open(int goodsID);
};
class PopupShopOfferCardRankGold {
 public:
  static constexpr int GoodsId = 4502;
  static Routine Open(int goodsID);
};
class PopupShopOfferCardRankSilver {
 public:
  static constexpr int GoodId = 4503;
  static Routine Open(int goodsID);
};
class PopupShopOfferAllinChance {
 public:
  static Routine Open(int goodsID);
};

namespace ShopTasks {
// Tells the server that the player has seen those offers.
Routine CheckedUserShopInfoPopup(std::vector<int> goodsIDs);
}  // namespace ShopTasks

}  // namespace client
