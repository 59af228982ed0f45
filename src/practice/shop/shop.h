#pragma once
// The practice operator's shop: what it sells (content/shop/practice_goods.jsonc), and what it
// keeps of each customer. Tests change it:
//
//   practice::Shop::Current().Of(player).paidThisMonth = 499'000;
#include "engine/content/assets.h"
#include "practice/operator.h"
#include "practice/profile/profiles.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/ShopDisplay.h"
#include "protocol/Kavrin/UserPeriodicItem.h"
#include "protocol/Kavrin/UserShopGoods.h"
#include "protocol/Kavrin/VIPInfoList.h"

namespace client::practice {

class PracticeGoodsTable : public Asset {
  ASSET(PracticeGoodsTable, Asset)
 public:
  struct Row {
    RECORD(Row)
    int id = 0, tab = 0;
    int kind = 0;  // of special goods: SpecialShopGoodsType
    int priceType = 0;
    int64_t price = 0;
    int limit = 0;  // 0: none
    int tag = 0, mainItem = 0;
    std::vector<int> items;
    int64_t topPrize = 0;  // of a lottery ticket
  };
  std::vector<Row> Datas;
};
using GoodsRow = PracticeGoodsTable::Row;

struct Customer {
  RECORD(Customer)
  std::map<int, Kavrin::UserShopGoods> goods;  // by id: what he has bought or been offered
  std::vector<int> offers;                     // the ids of his offers
  std::vector<Kavrin::UserPeriodicItem> periodicItems;
  bool hasBought = false;
  int paidThisMonth = 0, paidLastMonth = 0, lastMonthGrade = 0;
  int moneyChargesUsed = 0, vipChargesUsed = 0, chipChargesUsed = 0;  // today
  int64_t insuredMoney = 0;                   // paid out once he has run low
  int64_t dailyMoney = 0, dailyMoneyEnd = 0;  // of a starter package
  int64_t day = 0;                            // of his last visit
  int month = 0;
  std::vector<std::string> deliveredOrders;  // by id: they bring nothing again
};

class Shop {
 public:
  static Shop& Current() { return RunState<Shop>(); }
  Shop();

  static constexpr int kMonthlyPaymentLimit = 500'000;  // won
  static constexpr int64_t kMoneyLimit = 100'000'000'000, kChipLimit = 10'000'000'000;

  Customer& Of(const Player& player);
  // Takes over what an earlier run has kept. New items and offers get higher numbers.
  void Restore(const Player& player, Customer customer);

  // --- selling (shop.cpp)
  const std::vector<GoodsRow>& Goods() const { return table_->Datas; }
  const GoodsRow* Find(int goodsID) const;
  static std::string ProductOf(const GoodsRow& goods);  // in the stores
  Kavrin::ShopDisplay Display(const Player& player, const GoodsRow& goods);
  Kavrin::ErrorCode WhyNotSold(const Player& player, const GoodsRow& goods);
  // Gives what the goods contain, with the bonus of that coupon. Returns a lottery ticket's prize.
  int64_t Deliver(Session& client, const GoodsRow& goods, int64_t couponNo);
  void GiveItem(Player& player, int itemID);  // into the bag

  // A store sells only price tiers. Which goods were meant is kept in the data folder, like the
  // platform's orders, so that a purchase that was cut short can be delivered in a later run.
  struct Registration {
    RECORD(Registration)
    std::string guid, pid, productId;
    int goodsID = 0;
  };
  const Registration& Register(const Player& player, const GoodsRow& goods);
  std::string NameOfLatest(const std::string& productId) const;  // of the goods that are being paid
  // By the order's guid; for an order without one, the player's latest of that product.
  const GoodsRow* GoodsOfOrder(std::string_view pid, std::string_view guid,
                               std::string_view productId) const;

  // --- what time and play have brought since the last visit (standing.cpp)
  void Review(Session& client);
  static Kavrin::VIPInfoList VipGrades();
  static Kavrin::VIPInfo VipGradeOf(const Player& player);
  static int VipGradeFor(int payment);
  template <class Message>
  void TellVipStanding(const Player& player, Message& message) {
    const Customer& customer = Of(player);
    message.listVIPInfo = VipGrades();
    message.vipGrade = player.account.vipGrade;
    message.payAmount = customer.paidLastMonth;
    message.nextMonthPayAmount = customer.paidThisMonth;
    message.nextMonthVipGrade = VipGradeFor(customer.paidThisMonth);
    message.lastMonthVipGrade = customer.lastMonthGrade;
  }
  // The membership and the bags, which several messages carry under the same names.
  template <class Message>
  void TellMembership(const Player& player, Message& message) {
    const Kavrin::UserInfo_VPClient& account = player.account;
    message.members_itemCode = account.members_itemCode;
    message.members_grade = account.members_grade;
    message.members_expireTime = account.members_expireTime;
    message.members_limitMoney = account.members_limitMoney;
    message.members_limitGold = account.members_limitGold;
    message.members_limitGoldBank = account.members_limitGoldBank;
    message.membersReBuyItemCode = account.membersReBuyItemCode;
    message.itemBag = player.items;
    message.periodicItemBag = PeriodicBagOf(player);
  }

  static constexpr int64_t kDay = 86'400, kForGood = 100 * 365 * kDay;

 private:
  int64_t GiveReward(Player& player, int itemID);
  void StartMembership(Player& player, const GoodsRow& goods);
  void EndMembership(Session& client);
  void BeginMonth(Session& client);
  void ChargeMoney(Session& client);
  void Insure(Session& client, int64_t boughtMoney);
  void MakeOffers(const Player& player);

  Ref<PracticeGoodsTable> table_;
  std::map<std::string, Customer> customers_;
  std::vector<Registration> registrations_;
  int64_t nextNo_ = 1'000'001;  // of items and offers; above the numbers that gifts get
  std::mt19937 random_{19};
};

}  // namespace client::practice
