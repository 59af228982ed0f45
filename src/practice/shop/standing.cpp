// What the shop grants a customer over time: VIP grades, charges, insurance and offers.
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "practice/missions/activity.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/Lobby/FREE_CHARGE_TYPE.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/Members_Expired_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/SpecialShopGoodsType.h"

namespace client::practice {

using namespace Kavrin::Lobby;

namespace {

// ChargeMoney runs when a review finds less than kLowMoney on the account; kMoneyCharge is one
// daily charge and also the unit of the VIP charges.
constexpr int64_t kLowMoney = 1'000'000, kMoneyCharge = 30'000'000;
constexpr int64_t kInsuredFrom = 5'000'000'000;  // FyxCoins bought at once; a tenth is insured

// Reads the player's money at the moment of the call, so a payout has to be added to the account
// before the notice is built.
Msg<MoneyInsurance_Ntf> InsuranceNotice(InsuranceType type, int64_t amount, const Player& player) {
  auto notice = std::make_shared<MoneyInsurance_Ntf>();
  notice->type = static_cast<int>(type);
  notice->insurance.insuranceMoney = amount;
  notice->userMoney = player.account.money;
  return notice;
}

// Decides by kind alone; MakeOffers still asks SuitsGrade and WhyNotSold. A kind without a case
// here is not offered.
bool HasEarned(Kavrin::SpecialShopGoodsType kind, const Player& player, const Customer& customer) {
  using enum Kavrin::SpecialShopGoodsType;
  const bool hasPaid = customer.paidThisMonth + customer.paidLastMonth > 0;
  switch (kind) {
    case SPECIAL_FIRST: return !hasPaid;
    case SPECIAL_STARTER: return true;
    // EndMembership stores the code of the expired membership here, so this holds once such a
    // membership has run out.
    case SPECIAL_WECOME: return player.account.membersReBuyItemCode != 0;
    case SPECIAL_LEVELUP: return player.account.pokerChipLevel > 1;
    // The count starts over each day, and Review charges before it makes offers, so a charge given
    // in the same review already counts.
    case SPECIAL_ALLIN: return customer.moneyChargesUsed > 0;
    case SPECIAL_CARDRANK: return !player.gamesPlayed.empty();
    case SPECIAL_LIMITED:
    case SPECIAL_MONTHY: return hasPaid;
    default: return false;
  }
}

}  // namespace

// Builds the table by step from 0 to 5, where the grade is step + 1. At step 3, for example, grade
// 4 needs 100'000 paid and brings three coupons of item 12 and one free charge of 90'000'000.
Kavrin::VIPInfoList Shop::VipGrades() {
  // Must stay in ascending order and start with 0, since VipGradeFor counts the thresholds reached
  // and takes that count as the grade.
  constexpr int kPayments[] = {0, 10'000, 50'000, 100'000, 300'000, 500'000};
  Kavrin::VIPInfoList list;
  for (int step = 0; step < std::ssize(kPayments); ++step) {
    Kavrin::VIPInfo& vip = list.vecVIPInfos.emplace_back();
    vip.vipGrade = step + 1;
    vip.payAmount = kPayments[step];
    vip.feeDiscountRate = std::max(step - 1, 0) * 0.5;
    vip.rewardCouponItemId = step == 0 ? 0 : 10 + std::min(step - 1, 3);
    // Zero for grade 1, which is why its coupon id of 0 is not handed out in BeginMonth.
    vip.rewardCouponCount = step;
    vip.freeMessageCount = step < 4 ? vip.vipGrade * 5 : -1;
    vip.freeChargeCount = step < 3 ? 0 : step - 2;
    vip.freeChargeUserMoney = step < 3 ? 0 : kLowMoney;
    vip.freeChargeRewardMoney = step < 3 ? 0 : kMoneyCharge * step;
    vip.rewardCardDeckItemId = step == 5 ? 2505 : step == 4 ? 2506 : 0;
    vip.autoPassCount = vip.vipGrade * 10;
    vip.inGameGoldBankOut = step >= 4;
    vip.privateCS = step == 5;
  }
  return list;
}

// Grades count from 1 and the list from 0. A grade outside 1 to 6 makes at() throw.
Kavrin::VIPInfo Shop::VipGradeOf(const Player& player) {
  return VipGrades().vecVIPInfos.at(player.account.vipGrade - 1);
}

// A payment of 60'000 reaches the thresholds 0, 10'000 and 50'000 and so gives grade 3. The
// payment must not be negative, or the result is 0, which VipGradeOf cannot look up.
int Shop::VipGradeFor(int payment) {
  const Kavrin::VIPInfoList grades = VipGrades();
  return static_cast<int>(std::ranges::count_if(
      grades.vecVIPInfos, [&](const Kavrin::VIPInfo& vip) { return vip.payAmount <= payment; }));
}

// The order matters: the daily counters are cleared and the new month's grade is set before
// ChargeMoney reads them, and the offers come last because they depend on all the steps before.
void Shop::Review(Session& client) {
  Player& player = *client.player;
  Customer& customer = Of(player);
  // The exchange stores today whether or not it differs, so this block runs at the first review of
  // a day and not again until the day changes.
  if (const int64_t today = DayStart(); std::exchange(customer.day, today) != today) {
    customer.moneyChargesUsed = customer.vipChargesUsed = customer.chipChargesUsed = 0;
    if (WallSeconds() < customer.dailyMoneyEnd)
      Reward(player, Kavrin::GIFTTYPE::GIFTTYPE_STARTER_PACKAGE,
             Kavrin::REWARDTYPE::REWARDTYPE_MONEY, customer.dailyMoney);
  }
  const int month = Utils::Time::ToServerClock(WallSeconds()).Month();
  // A last month of 0 means that none was recorded yet: the first review notes the month without
  // giving monthly rewards.
  if (const int last = std::exchange(customer.month, month); last != 0 && last != month)
    BeginMonth(client);
  if (player.account.members_grade != 0 && player.account.members_expireTime <= WallSeconds())
    EndMembership(client);
  if (player.account.money < kLowMoney) ChargeMoney(client);
  if (customer.hasBought) MakeOffers(player);
}

void Shop::BeginMonth(Session& client) {
  Player& player = *client.player;
  Customer& customer = Of(player);
  // Has to come before the grade is computed, which reads paidLastMonth. The new grade rests on
  // the finished month alone, so it can fall as well as rise.
  customer.paidLastMonth = std::exchange(customer.paidThisMonth, 0);
  customer.lastMonthGrade =
      std::exchange(player.account.vipGrade, VipGradeFor(customer.paidLastMonth));
  const Kavrin::VIPInfo vip = VipGradeOf(player);
  SafeguardsOf(player).limitChanges = 0;
  // Monthly goods start their purchase count again while other goods keep theirs. Records whose
  // goods are not found are passed over.
  for (auto& [goodsID, record] : customer.goods)
    if (const GoodsRow* goods = Find(goodsID);
        goods && goods->kind == static_cast<int>(Kavrin::SpecialShopGoodsType::SPECIAL_MONTHY))
      record.purchaseCount = 0;
  for (int i = 0; i < vip.rewardCouponCount; ++i) GiveItem(player, vip.rewardCouponItemId);
  if (vip.rewardCardDeckItemId != 0) GiveItem(player, vip.rewardCardDeckItemId);

  // Filled after the grade and the gifts have changed, so that the notice tells the new standing.
  VIPInfo_Ntf notice;
  TellVipStanding(player, notice);
  notice.itemBag = player.items;
  notice.periodicItemBag = PeriodicBagOf(*client.player);
  client.Send(notice);
}

void Shop::EndMembership(Session& client) {
  Kavrin::UserInfo_VPClient& account = client.player->account;
  // Moves the code instead of dropping it, because HasEarned looks at it for the offer to a former
  // member. The grade of 0 set next keeps Review from ending the same membership again.
  account.membersReBuyItemCode = std::exchange(account.members_itemCode, 0);
  account.members_grade = 0;
  account.members_expireTime = 0;  // also if the clock is set back before the next one is bought
  account.members_limitMoney = kMoneyLimit;
  account.members_limitGold = kChipLimit;
  Of(*client.player).periodicItems.clear();
  Members_Expired_Ntf notice;
  TellMembership(*client.player, notice);
  client.Send(notice);
}

// An insurance pays first; then come the day's free charges, and last those of the VIP grade.
void Shop::ChargeMoney(Session& client) {
  Player& player = *client.player;
  Customer& customer = Of(player);
  // The exchange empties the insurance, so it pays once. At most one branch runs per call, and a
  // payout here uses up none of the free charges.
  if (const int64_t insured = std::exchange(customer.insuredMoney, 0)) {
    player.account.money += insured;
    client.Send(*InsuranceNotice(InsuranceType::InsuranceType_MoneyPayment, insured, player));
  } else if (customer.moneyChargesUsed < player.account.freeChargeMaxCount) {
    FreeCharge_Ntf notice;
    notice.freeChargeType = static_cast<int>(FREE_CHARGE_TYPE::FREE_CHARGE_TYPE_NORMAL);
    notice.chargeMoney = kMoneyCharge;
    notice.money = player.account.money += kMoneyCharge;
    // The charge is counted before the subtraction: with a maximum of 3, the first charge reports
    // 2 remaining.
    notice.remainCount = player.account.freeChargeCount =
        player.account.freeChargeMaxCount - ++customer.moneyChargesUsed;
    client.Send(notice);
  } else if (const Kavrin::VIPInfo vip = VipGradeOf(player);
             customer.vipChargesUsed < vip.freeChargeCount) {
    // Grades 1 to 3 have no such charges and do not get here. When these are used up too, the call
    // changes nothing and sends nothing.
    FreeCharge_Ntf notice;
    notice.freeChargeType = static_cast<int>(FREE_CHARGE_TYPE::FREE_CHARGE_TYPE_VIP);
    notice.chargeMoney = vip.freeChargeRewardMoney;
    notice.money = player.account.money += notice.chargeMoney;
    notice.remainCount = vip.freeChargeCount - ++customer.vipChargesUsed;
    client.Send(notice);
  }
}

void Shop::Insure(Session& client, int64_t boughtMoney) {
  if (boughtMoney < kInsuredFrom) return;
  // Replaces an insurance that has not been paid out yet; the two are not added up. Buying
  // 5'000'000'000 insures 500'000'000.
  const int64_t insured = Of(*client.player).insuredMoney = boughtMoney / 10;
  client.SendLater(
      0, InsuranceNotice(InsuranceType::InsuranceType_MoneyRegist, insured, *client.player));
}

// Of the two card-rank packages, the gold one is for players above the first VIP grade.
static bool SuitsGrade(const GoodsRow& goods, const Player& player) {
  constexpr int kGoldHand = 4502, kSilverHand = 4503;
  // Rules out a single id for each player, so goods other than these two packages pass for
  // everyone.
  return goods.id != (player.account.vipGrade > 1 ? kSilverHand : kGoldHand);
}

// Only for those who have taken something from the shop, be it the free ticket: other players reach
// the lobby without a popup in their way.
void Shop::MakeOffers(const Player& player) {
  Customer& customer = Of(player);
  // Offers are added and not withdrawn here. The count keeps an offer from being listed twice when
  // reviews repeat.
  for (const GoodsRow& goods : Goods())
    if (HasEarned(static_cast<Kavrin::SpecialShopGoodsType>(goods.kind), player, customer) &&
        SuitsGrade(goods, player) &&
        WhyNotSold(player, goods) == Kavrin::ErrorCode::ErrorCode_Result_OK &&
        std::ranges::count(customer.offers, goods.id) == 0)
      customer.offers.push_back(goods.id);
}

}  // namespace client::practice
