#include "practice/ledger.h"

#include "app/hub/my_info.h"
#include "engine/io/saved.h"
#include "engine/text/format.h"
#include "practice/platform_service.h"
#include "practice/security/safeguards.h"
#include "practice/tables/tables.h"
#include "terminal/commands.h"

namespace client::practice {

struct LedgerEntry {
  RECORD(LedgerEntry)
  std::map<std::string, int64_t> balances;
  Safe safe;
};
FIELDS(Safe, money, coin, password, wrongPasswords)
FIELDS(LedgerEntry, balances, safe)

namespace {

using Ledger = std::map<std::string, LedgerEntry>;  // by player

std::string LedgerFile() { return files::DataFolder() + "/practice/ledger.json"; }

void VisitBalances(auto& account, auto visit) {
  visit("money", account.money);
  visit("coin", account.coin);
  visit("coinFloat", account.coinFloat);
  visit("crystal", account.crystal);
  visit("crystal_purchase", account.crystal_purchase);
  visit("goldBank", account.goldBank);
}

std::map<std::string, int64_t> Balances(const Kavrin::UserInfo_VPClient& account) {
  std::map<std::string, int64_t> balances;
  VisitBalances(account, [&](const char* name, int64_t amount) { balances[name] = amount; });
  return balances;
}

void SaveLedger() {
  Ledger ledger;
  for (const PlatformService::Account& account : PlatformService::Current().accounts) {
    const Player& player = Operator::Current().Player(account.pid);
    LedgerEntry& entry =
        ledger[account.pid] = {Balances(player.account), SafeguardsOf(player).safe};
    // A hand that the end of the program cuts short has not been played.
    if (auto table = Tables::Current().TableOf(player))
      for (const GuestPtr& guest : table->Guests())
        if (guest->player == &player && guest->isPlaying && guest->chipsBeforeHand)
          entry.balances[table->IsForChips() ? "coin" : "money"] = *guest->chipsBeforeHand;
  }
  if (!ledger.empty()) files::Write(LedgerFile(), WriteRecord(ledger));
}

}  // namespace

void KeepBalancesBetweenRuns() {
  for (auto& [pid, entry] : ReadSavedFile<Ledger>(LedgerFile())) {
    Player& player = Operator::Current().Player(pid);
    VisitBalances(player.account, [&]<class T>(const char* name, T& amount) {
      amount = static_cast<T>(entry.balances[name]);
    });
    SafeguardsOf(player).safe = entry.safe;
  }
  App::Current().OnQuit.Add(SaveLedger);
}

std::string BalanceDifferences() {
  const Kavrin::UserInfo_VPClient& mine = MyInfo::Instance().userInfo_client;
  if (mine.pid.empty()) return "nobody is signed in";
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
  return "The balances are the operator's.";
}

}  // namespace client::practice
