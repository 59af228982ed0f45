/*
 * Copies what players own between the operator's live state and files in the data folder. At the
 * start the clock is set first, then the kept entries are put back, and after that the saves are
 * hooked up: a routine that waits for a minute or for isDue, the stop of fast time, and the end of
 * the program. A save builds the whole ledger afresh from live state. The two visit functions name
 * the figures once for both directions.
 */
#include "practice/ledger.h"

#include <fmt/format.h>

#include "app/hub/my_info.h"
#include "engine/content/word_table.h"
#include "engine/platform/platform.h"
#include "engine/text/format.h"
#include "practice/kept_file.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/missions/activity.h"
#include "practice/platform_service.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/slots/slot_dealer.h"
#include "practice/social/community.h"
#include "practice/tables/tables.h"
#include "terminal/commands.h"
#include "terminal/terminal.h"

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
  std::optional<LegacyDealer::OpenRounds> openRounds;
};
FIELDS(Safe, money, coin, password, wrongPasswords)
FIELDS(SocialLife::Gift, model, expiry)
FIELDS(Community::KeptBox, gifts, nextSeq)
FIELDS(Customer, offers, periodicItems, hasBought, paidThisMonth, paidLastMonth, lastMonthGrade,
       moneyChargesUsed, vipChargesUsed, chipChargesUsed, insuredMoney, dailyMoney, dailyMoneyEnd,
       day, month, deliveredOrders)
FIELDS(LegacyMachine::StatedSpin, symbols, events, pay, bonus, amounts, freeGames, freeSymbols,
       gameEvents, belts, addedPay, multiplier, jackpot)
FIELDS(LegacyMachine::Progress, betPerLine, freeGamesLeft, freeScore, won, travelsUp, collected)
FIELDS(LegacyDealer::OpenRound, progress, stated, spins, mainRecord, freeRecord, step)
FIELDS(LedgerEntry, balances, standing, safe, items, storageBox, customer, goods, missions, passes,
       attendance, lucky, careers, tableRecords, openRounds)

namespace {

// Seconds by which the program's clock was ahead of the real one at the last save; 0 if there is
// no text to read.
constexpr KeptFile<int64_t> kSecondsAhead{"clock"};
constexpr KeptFile<std::map<std::string, LedgerEntry>> kLedger{"ledger"};  // by player
constexpr KeptFile<LegacyDealer::OpenRounds> kOlderRounds{"open_rounds"};  // now in the ledger

// Saving, loading and BalanceDifferences share this list. The names are the keys in the saved
// file, so under a new name the number that was kept is no longer found.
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

// The visitor holds a reference to the map, which has to outlive it.
auto Note(Figures& numbers) {
  return [&](const char* name, int64_t number) { numbers[name] = number; };
}
// A name that isn't in the map leaves its number untouched, so a figure added later starts as a
// new player has it. The cast returns to the field's own type.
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

// A hand that the end of the program cuts short has not been played, nor has a numbered machine's
// feature, which the next run doesn't know.
Player WithoutWhatIsCutShort(const Player& player) {
  // The changes go into a copy, and the game goes on with the player as he is. The guests are
  // compared by address, so the parameter has to be the operator's own player and not a copy of
  // him.
  Player saved = player;
  Kavrin::UserInfo_VPClient& account = saved.account;
  if (const std::shared_ptr<Table> table = Tables::Current().TableOf(player))
    for (const GuestPtr& guest : table->Guests())
      if (guest->player == &player && guest->isPlaying && guest->chipsBeforeHand)
        (table->IsForChips() ? account.coin : account.money) = *guest->chipsBeforeHand;
  // Bets of rounds that are still open; they are given back in the copy only.
  const int64_t stakes = SlotDealer::Current().OpenStakes(player);
  AddBits(saved, stakes);
  // What comes back was not paid, and has filled no chip bank.
  account.goldBank = std::max<int64_t>(account.goldBank - stakes / 1000 / kChipBankShare, 0);
  return saved;
}

// Players are taken from the platform's accounts, and the balances alone go through
// WithoutWhatIsCutShort.
std::map<std::string, LedgerEntry> Ledger() {
  std::map<std::string, LedgerEntry> ledger;
  for (const PlatformService::Account& account : PlatformService::Current().accounts) {
    const Player& player = Operator::Current().Player(account.pid);
    LedgerEntry& entry = ledger[account.pid];
    entry.balances = Balances(WithoutWhatIsCutShort(player).account);
    VisitStanding(player, SafeguardsOf(player), Note(entry.standing));
    entry.safe = SafeguardsOf(player).safe;
    entry.items = player.items;
    const SocialLife& life = Community::Current().Of(player);
    entry.storageBox = {{life.gifts.begin(), life.gifts.end()}, life.nextSeq};
    entry.customer = Shop::Current().Of(player);
    // The keys are left out because loading rebuilds them from goodsID.
    std::ranges::copy(entry.customer.goods | std::views::values, std::back_inserter(entry.goods));
    // The order counts: loading takes the first record for FyxCoins and the second for chips.
    for (bool isForChips : {false, true}) entry.missions.push_back(MissionsOf(player, isForChips));
    entry.attendance = RecordOf<Attendance>(player);
    entry.lucky = RecordOf<LuckyRecord>(player);
    entry.careers = RecordOf<Careers>(player);
    entry.tableRecords = RecordOf<TableRecords>(player);
    // Set even when the player has no open round, so that loading doesn't fall back to the older
    // file for him.
    entry.openRounds = RecordOf<LegacyDealer::OpenRounds>(player);
  }
  return ledger;
}

// --- saving -------------------------------------------------------------------------------------

struct Saving {
  // Set by KeepTimeBetweenRuns; until then a save leaves the clock's file alone.
  bool keepsTime = false;
  bool isDue = false;  // somebody has paid for what he got since the last save
};

bool Save() {
  Saving& saving = RunState<Saving>();
  // Cleared even if the save then fails. A flag that stayed set would wake SaveNowAndThen again at
  // once, over and over.
  saving.isDue = false;
  // A clock that is behind the real one counts as 0 ahead.
  const int64_t secondsAhead = std::max<int64_t>(WallSeconds() - std::time(nullptr), 0);
  const std::map<std::string, LedgerEntry> ledger = Ledger();
  // The clock comes first: with an older one, what is in the ledger would begin in the future.
  const bool isSaved = (!saving.keepsTime || kSecondsAhead.Write(secondsAhead)) &&
                       (ledger.empty() || kLedger.Write(ledger));
  // Orders are closed only once the ledger that names them is written. If the run ends in between,
  // the next one finds them in deliveredOrders and consumes them.
  if (isSaved) PlatformService::Current().payments.CloseTaken();
  return isSaved;
}

// A player who only hears of it at the end has bought and won for nothing.
void SaveOrWarn() {
  if (!Save())
    Platform::Current().OnMissingPage.Raise(
        Say("Nothing can be saved in {0}. Make room there, or what you do from now on is lost.",
            files::DataFolder()));
}

Routine SaveNowAndThen() {
  constexpr double kSecondsBetweenSaves = 60;
  // Virtual time would pass the minutes too fast.
  const bool isTimed = !App::Current().options.virtualTime;
  while (true) {
    // Any save by this routine starts the minute anew: after one for a purchase at second 40, the
    // next is due at second 100 and not at 60.
    const double next = Clock::Real() + kSecondsBetweenSaves;
    co_await Until([&] { return RunState<Saving>().isDue || (isTimed && Clock::Real() >= next); });
    SaveOrWarn();
  }
}

void SaveAtTheEnd() {
  // Has to come before the save, which reads the players' state as it is then.
  for (const PlatformService::Account& account : PlatformService::Current().accounts) {
    const Player& player = Operator::Current().Player(account.pid);
    if (auto table = Tables::Current().TableOf(player)) table->NotePaidHand(player);
  }
  if (!Save())
    fmt::print(stderr, "{}\n",
               Say("What has changed since the last save is lost: {0} can't be written.",
                   files::DataFolder()));
}

}  // namespace

void KeepTimeBetweenRuns() {
  // Moves the wall clock to real time plus what was kept. With real time 1000, 300 kept and a
  // virtual clock at 50, the shift is 1250 and the clock then shows 1300.
  Clock::ShiftWall(static_cast<double>(std::time(nullptr) + kSecondsAhead.Read() - WallSeconds()));
  RunState<Saving>().keepsTime = true;
}

void KeepBalancesBetweenRuns() {
  Payments& payments = PlatformService::Current().payments;
  // Read once, for players whose ledger entry has no open rounds of its own.
  const auto olderRounds = kOlderRounds.Read();
  // The map is a temporary that lives until the loop ends, so parts of its entries can be moved
  // out.
  for (auto& [pid, entry] : kLedger.Read()) {
    Player& player = Operator::Current().Player(pid);
    VisitBalances(player.account, TakeOver(entry.balances));
    VisitStanding(player, SafeguardsOf(player), TakeOver(entry.standing));
    SafeguardsOf(player).safe = entry.safe;
    player.items = entry.items;
    if (entry.storageBox) Community::Current().keptBoxes[pid] = *std::move(entry.storageBox);
    for (const Kavrin::UserShopGoods& goods : entry.goods)
      entry.customer.goods[goods.goodsID] = goods;
    // The last run may have ended between the two files.
    for (const std::string& order : entry.customer.deliveredOrders) payments.Consume(pid, order);
    // Moves the customer away, so his goods and delivered orders have to be dealt with before.
    Shop::Current().Restore(player, std::move(entry.customer));
    // The passes come before the missions: where an entry has both, the full record replaces what
    // the pass alone has set. Lists that are shorter than two leave the other side as it is.
    for (size_t side = 0; side < std::min<size_t>(entry.passes.size(), 2); ++side)
      MissionsOf(player, side == 1).pass = entry.passes[side];
    for (size_t side = 0; side < std::min<size_t>(entry.missions.size(), 2); ++side)
      MissionsOf(player, side == 1) = entry.missions[side];
    RecordOf<Attendance>(player) = entry.attendance;
    RecordOf<LuckyRecord>(player) = entry.lucky;
    RecordOf<Careers>(player) = std::move(entry.careers);
    RecordOf<TableRecords>(player) = std::move(entry.tableRecords);
    // The older file isn't split by player, so the whole map is handed over. Its keys begin with
    // the pid, so a player doesn't find another's rounds in it.
    RecordOf<LegacyDealer::OpenRounds>(player) = entry.openRounds.value_or(olderRounds);
  }
  // The hooks are set after the loop, so that none of them can write a ledger with only some of
  // the players loaded. This one just raises the flag; SaveNowAndThen does the saving.
  payments.saveGoods = [] { RunState<Saving>().isDue = true; };
  Forget(SaveNowAndThen());
  RunState<FastTime>().OnStop.Add(SaveOrWarn);
  App::Current().OnQuit.Add(SaveAtTheEnd);
}

// Takes the operator's live account, with the bets of open rounds gone from it, and not the form
// that is saved. If nobody is signed in, the answer is a text too, so the command below fails then
// as well.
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
