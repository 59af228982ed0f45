#include "practice/ledger.h"

#include "app/hub/my_info.h"
#include "engine/text/format.h"
#include "practice/kept_file.h"
#include "practice/missions/activity.h"
#include "practice/platform_service.h"
#include "practice/profile/profiles.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "practice/tables/tables.h"
#include "terminal/commands.h"

namespace client::practice {

using Figures = std::map<std::string, int64_t>;

// What an older ledger lacks stays as a new player has it.
struct LedgerEntry {
  RECORD(LedgerEntry)
  Figures balances, standing;
  Safe safe;
  std::vector<Kavrin::UserItem> items;
  std::optional<Community::KeptBox> storageBox;
  Customer customer;
  std::vector<Kavrin::UserShopGoods> goods;                // the customer's, without their keys
  std::vector<MissionRecord> missions;                     // for FyxCoins and for chips
  std::vector<Kavrin::Lobby::ViewMissionPass_Ans> passes;  // all that an older ledger has of them
  Attendance attendance;
  LuckyRecord lucky;
  Careers careers;
  TableRecords tableRecords;
};
FIELDS(Safe, money, coin, password, wrongPasswords)
FIELDS(SocialLife::Gift, model, expiry)
FIELDS(Community::KeptBox, gifts, nextSeq)
FIELDS(Customer, offers, periodicItems, hasBought, paidThisMonth, paidLastMonth, lastMonthGrade,
       moneyChargesUsed, vipChargesUsed, chipChargesUsed, insuredMoney, dailyMoney, dailyMoneyEnd,
       day, month)
FIELDS(LedgerEntry, balances, standing, safe, items, storageBox, customer, goods, missions, passes,
       attendance, lucky, careers, tableRecords)

namespace {

constexpr KeptFile<int64_t> kSecondsAhead{"clock"};
constexpr KeptFile<std::map<std::string, LedgerEntry>> kLedger{"ledger"};  // by player

void SaveClock() { kSecondsAhead.Write(std::max<int64_t>(WallSeconds() - std::time(nullptr), 0)); }

void VisitBalances(auto& account, auto visit) {
  visit("money", account.money);
  visit("coin", account.coin);
  visit("coinFloat", account.coinFloat);
  visit("crystal", account.crystal);
  visit("crystal_purchase", account.crystal_purchase);
  visit("goldBank", account.goldBank);
}

// Levels, the VIP grade, the membership, his own limit and his last slot machine.
void VisitStanding(auto& player, auto& safeguards, auto visit) {
  auto& account = player.account;
  visit("pokerChipLevel", account.pokerChipLevel);
  visit("pokerChipCurExp", account.pokerChipCurExp);
  visit("pokerChipMaxExp", account.pokerChipMaxExp);
  visit("fyxCoinLevel", account.fyxCoinLevel);
  visit("fyxCoinCurExp", account.fyxCoinCurExp);
  visit("fyxCoinMaxExp", account.fyxCoinMaxExp);
  visit("vipGrade", account.vipGrade);
  visit("freeChargeCount", account.freeChargeCount);
  visit("members_itemCode", account.members_itemCode);
  visit("members_grade", account.members_grade);
  visit("members_expireTime", account.members_expireTime);
  visit("members_limitMoney", account.members_limitMoney);
  visit("members_limitGold", account.members_limitGold);
  visit("membersReBuyItemCode", account.membersReBuyItemCode);
  visit("dailyLossLimit", safeguards.dailyLossLimit);
  visit("limitChanges", safeguards.limitChanges);
  visit("lastSlot", player.lastSlot);
}

auto Note(Figures& numbers) {
  return [&](const char* name, int64_t number) { numbers[name] = number; };
}
auto TakeOver(const Figures& numbers) {
  return [&]<class T>(const char* name, T& number) {
    if (auto kept = numbers.find(name); kept != numbers.end())
      number = static_cast<T>(kept->second);
  };
}

Figures Balances(const Kavrin::UserInfo_VPClient& account) {
  Figures balances;
  VisitBalances(account, Note(balances));
  return balances;
}

void SaveLedger() {
  std::map<std::string, LedgerEntry> ledger;
  for (const PlatformService::Account& account : PlatformService::Current().accounts) {
    const Player& player = Operator::Current().Player(account.pid);
    const std::shared_ptr<Table> table = Tables::Current().TableOf(player);
    if (table) table->NotePaidHand(player);
    LedgerEntry& entry = ledger[account.pid];
    entry.balances = Balances(player.account);
    VisitStanding(player, SafeguardsOf(player), Note(entry.standing));
    entry.safe = SafeguardsOf(player).safe;
    entry.items = player.items;
    const SocialLife& life = Community::Current().Of(player);
    entry.storageBox = {{life.gifts.begin(), life.gifts.end()}, life.nextSeq};
    entry.customer = Shop::Current().Of(player);
    std::ranges::copy(entry.customer.goods | std::views::values, std::back_inserter(entry.goods));
    for (bool isForChips : {false, true}) entry.missions.push_back(MissionsOf(player, isForChips));
    entry.attendance = RecordOf<Attendance>(player);
    entry.lucky = RecordOf<LuckyRecord>(player);
    entry.careers = RecordOf<Careers>(player);
    entry.tableRecords = RecordOf<TableRecords>(player);
    // A hand that the end of the program cuts short has not been played.
    if (table)
      for (const GuestPtr& guest : table->Guests())
        if (guest->player == &player && guest->isPlaying && guest->chipsBeforeHand)
          entry.balances[table->IsForChips() ? "coin" : "money"] = *guest->chipsBeforeHand;
  }
  if (ledger.empty()) return;
  kLedger.Write(ledger);
  // A full disk may have refused them when they changed.
  PlatformService::Current().Save();
  Profiles::Current().Save();
}

}  // namespace

void KeepTimeBetweenRuns() {
  Clock::ShiftWall(static_cast<double>(std::time(nullptr) + kSecondsAhead.Read() - WallSeconds()));
  App::Current().OnQuit.Add(SaveClock);
}

void KeepBalancesBetweenRuns() {
  for (auto& [pid, entry] : kLedger.Read()) {
    Player& player = Operator::Current().Player(pid);
    VisitBalances(player.account, TakeOver(entry.balances));
    VisitStanding(player, SafeguardsOf(player), TakeOver(entry.standing));
    SafeguardsOf(player).safe = entry.safe;
    player.items = entry.items;
    if (entry.storageBox) Community::Current().keptBoxes[pid] = *std::move(entry.storageBox);
    for (const Kavrin::UserShopGoods& goods : entry.goods)
      entry.customer.goods[goods.goodsID] = goods;
    Shop::Current().Restore(player, std::move(entry.customer));
    for (size_t side = 0; side < std::min<size_t>(entry.passes.size(), 2); ++side)
      MissionsOf(player, side == 1).pass = entry.passes[side];
    for (size_t side = 0; side < std::min<size_t>(entry.missions.size(), 2); ++side)
      MissionsOf(player, side == 1) = entry.missions[side];
    RecordOf<Attendance>(player) = entry.attendance;
    RecordOf<LuckyRecord>(player) = entry.lucky;
    RecordOf<Careers>(player) = std::move(entry.careers);
    RecordOf<TableRecords>(player) = std::move(entry.tableRecords);
  }
  App::Current().OnQuit.Add(SaveLedger);
}

std::string BalanceDifferences() {
  const Kavrin::UserInfo_VPClient& mine = MyInfo::Instance().userInfo_client;
  if (mine.pid.empty()) return Say("nobody is signed in");
  auto booked = Balances(Operator::Current().Player(mine.pid).account);
  std::string differences;
  for (const auto& [name, amount] : Balances(mine))
    if (amount != booked[name])
      differences += Format("{0}{1} is {2:N0} at the client and {3:N0} at the operator",
                            differences.empty() ? "" : "; ", name, amount, booked[name]);
  return differences;
}

COMMAND(balances, "", "practice: fails unless the client's balances are the operator's") {
  if (std::string differences = BalanceDifferences(); !differences.empty())
    throw CommandError(differences);
  return Say("The balances are the operator's.");
}

}  // namespace client::practice
