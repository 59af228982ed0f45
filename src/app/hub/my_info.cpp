/*
 * Keeps the player's account in memory: balances, levels, VIP grade, items and limits. Server
 * messages are written into userInfo_client, and the setters for money, coin and VIP grade send an
 * event when the value really changes. Loss limits are read from the shared LawLimitMoney list and
 * decide which alarm opens before play. Amounts over the limit go through StoreOverMoney first and
 * TellOfOverMoney second, as the popup reads the stored account. Reset puts all of this back for
 * the next player.
 */
#include "app/hub/my_info.h"

#include "app/base/command.h"
#include "app/base/event.h"
#include "app/base/log.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/navigation/locator_helper.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "features/security/over_money_data.h"
#include "features/security/over_money_get_datas.h"
#include "features/security/popup_loss_limit_alarm.h"
#include "features/security/popup_over_money.h"
#include "features/shop/free_charge_datas.h"
#include "features/social/tb_item_effect_list.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/FreeChargeEventInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/UserProfile_Info.h"
#include "slots/host/slot_game_process.h"
#include "startup/developer/develop_helper.h"

namespace client {

FIELDS(MyInfo)

using Kavrin::LawLimitBlockType;
using Kavrin::LawLimitMoneyInfo;
using Kavrin::Lobby::ITEM_SUB_CATEGORY;

namespace {

// Stays at the end of the range, whatever amounts a server sends.
int64_t Sum(int64_t a, int64_t b) {
  // The sum of two 64-bit values always fits in 128 bits, so it is exact before it is clamped:
  // INT64_MAX + 1 gives INT64_MAX, where plain int64_t addition would be undefined.
  return static_cast<int64_t>(std::clamp<__int128>(__int128{a} + b, INT64_MIN, INT64_MAX));
}

void RefreshTopMenu() {
  // For fields that are written straight into userInfo_client, such as the gold bank, and so send
  // no event of their own.
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

}  // namespace

std::string MyInfo::PID() const {
  // Asked for anew each time, so it follows the login. While there is none, the developer ID
  // stands in, also in the pid checks further down.
  std::string pid = Managers::VyrexAuth().GetPID();
  return pid.empty() ? DevelopHelper::Data().ID : pid;
}

// --- balances -----------------------------------------------------------------------------------

void MyInfo::SetMoney(int64_t money) {
  // An unchanged balance sends no event and refreshes nothing, so callers may pass on every
  // balance a server sends.
  if (money == userInfo_client.money) return;
  // Stored before the event goes out, so a listener that reads Money() already gets the new value;
  // the old one travels in the event.
  int64_t before = std::exchange(userInfo_client.money, money);
  Managers::Event().DispatchEvent(EventName::REFRESH_MOYNEY, RefreshMoneyEventParam(before, money));
  DebugLog::KELog(Format("userInfo_client.money preMoney = {0}, curmoney = {1}", before, money));
  LobbyHelper::RefreshChannelView();
}

void MyInfo::SetCoin(int64_t coin) {
  // Works as SetMoney does, down to the order: store, tell, then refresh the channels.
  if (coin == userInfo_client.coin) return;
  int64_t before = std::exchange(userInfo_client.coin, coin);
  Managers::Event().DispatchEvent(EventName::REFRESH_COIN, RefreshCoinEventParam(before, coin));
  DebugLog::KELog(Format("userInfo_client.Coin preCoin = {0}, curCoin = {1}", before, coin));
  LobbyHelper::RefreshChannelView();
}

void MyInfo::SetCoinFloat(int fraction) {
  if (fraction == userInfo_client.coinFloat) return;
  int before = std::exchange(userInfo_client.coinFloat, fraction);
  Managers::Event().DispatchEvent(EventName::REFRESH_COIN, RefreshCoinEventParam(before, fraction));
}

int64_t MyInfo::TotalCoin() const { return Sum(userInfo_client.coin, userInfo_client.goldBank); }
int MyInfo::Crystal() const {
  // Added in 64 bits because two large ints overflow: 2,000,000,000 + 2,000,000,000 is clamped to
  // 2,147,483,647.
  int64_t sum = int64_t{userInfo_client.crystal} + userInfo_client.crystal_purchase;
  return static_cast<int>(std::clamp<int64_t>(sum, INT32_MIN, INT32_MAX));
}
// Crystals send no event, unlike money and coin, so whoever sets them must refresh what shows
// them.
void MyInfo::SetCrystal(int freeCrystal, int PaidCrystal) {
  SetFreeCrystal(freeCrystal);
  SetPaidCrystal(PaidCrystal);
}
void MyInfo::SetFreeCrystal(int crystal) { userInfo_client.crystal = crystal; }
void MyInfo::SetPaidCrystal(int crystal) { userInfo_client.crystal_purchase = crystal; }

int64_t MyInfo::GetCurrencyByPriceType(int priceType) const {
  switch (priceType) {
    case 1: return Money();
    case 2: return Coin();
    case 3: return Crystal();
    // An unknown price type counts as the largest int, so a price that fits in an int never
    // exceeds it.
    default: return std::numeric_limits<int32_t>::max();
  }
}

std::string MyInfo::GetRewardTypeAmount(Kavrin::REWARDTYPE rewardType, int64_t count) const {
  using enum Kavrin::REWARDTYPE;
  switch (rewardType) {
    case REWARDTYPE_MONEY:
    case REWARDTYPE_NEWYEAR_LOGIN_MONEY: return Utils::Money::GetMoneyMarkString(count);
    case REWARDTYPE_COIN:
      return LocalizeWapper::Format("TEXT_SERVER_UNIT_CHIP", ToText(count, "N0"));
    case REWARDTYPE_CRYSTAL:
    case REWARDTYPE_CRYSTAL_PURCHASE:
      return LocalizeWapper::Format("TEXT_SERVER_UNIT_PIECE", ToText(count, "N0"));
    // Rewards without an amount to write give an empty text, which callers have to expect.
    default: return {};
  }
}

// --- levels and VIP -----------------------------------------------------------------------------

void MyInfo::SetLevelExpUp(const Kavrin::Lobby::LevelExpUp_Ntf& levelUpNtf) {
  const Kavrin::Lobby::LevelExpUp_Ntf& m = levelUpNtf;
  // Type 1 fills the FyxCoin level and type 2 the poker chip level; another type is only logged.
  // The experience needed comes from the next level's entry, not from the current one.
  if (m.moneyType == 1) SetFyxCoinLevelUP(m.level, m.exp, m.nextLevelInfo.exp);
  if (m.moneyType == 2) SetPokerChipLevelUP(m.level, m.exp, m.nextLevelInfo.exp);
  DebugLog::KELog(Format("SetLevelExpUp moneyType = {0}, level = {1}, exp = {2}, next exp = {3}",
                         m.moneyType, m.level, m.exp, m.nextLevelInfo.exp));
}
void MyInfo::SetFyxCoinLevelUP(int level, int64_t curExp, int64_t maxExp) {
  userInfo_client.fyxCoinLevel = level;
  userInfo_client.fyxCoinCurExp = curExp;
  userInfo_client.fyxCoinMaxExp = maxExp;
}
void MyInfo::SetPokerChipLevelUP(int level, int64_t curExp, int64_t maxExp) {
  userInfo_client.pokerChipLevel = level;
  userInfo_client.pokerChipCurExp = curExp;
  userInfo_client.pokerChipMaxExp = maxExp;
}

void MyInfo::SetVipGrade(int grade) {
  if (grade == userInfo_client.vipGrade) return;
  int before = std::exchange(userInfo_client.vipGrade, grade);
  Managers::Event().DispatchEvent(EventName::CHANGE_VIPGRADE,
                                  ChangeVipGradeEventParam(before, grade));
}

// The coin goes through its setter, so its event may run before the new level and picture are
// stored. The grade comes last, so whoever hears of a new grade finds the whole profile in place.
void MyInfo::SetProfileInfo(const Kavrin::UserProfile_Info& info) {
  SetCoin(info.gold);
  userInfo_client.level = info.level;
  userInfo_client.profile = info.profile;
  userInfo_client.profileType = info.profileType;
  SetVipGrade(info.vipLevel);
}

// --- items --------------------------------------------------------------------------------------

namespace {

template <class T>
void Append(std::vector<T>& bag, std::vector<T> items) {
  std::ranges::move(items, std::back_inserter(bag));
}
template <class T>
void Remove(std::vector<T>& bag, const T& item) {
  // The number is copied because item may refer into the bag itself, whose elements move during
  // the erase. With numbers 7, 8, 7 and item being the first, a reference would read 8 after the
  // shift and leave the second 7 behind.
  std::erase_if(bag, [no = item.no](const T& each) { return each.no == no; });
}

}  // namespace

// Nothing checks for an item that is already there: added twice, it counts twice in GetItemCount,
// and RemoveItem takes out both.
void MyInfo::AddItem(Kavrin::UserItem item) { ItemBag.push_back(std::move(item)); }
void MyInfo::AddItem(std::vector<Kavrin::UserItem> items) { Append(ItemBag, std::move(items)); }
void MyInfo::AddItem(Kavrin::UserPeriodicItem item) { PeriodicItemBag.push_back(std::move(item)); }
void MyInfo::AddItem(std::vector<Kavrin::UserPeriodicItem> items) {
  Append(PeriodicItemBag, std::move(items));
}
void MyInfo::RemoveItem(const Kavrin::UserItem& item) { Remove(ItemBag, item); }
void MyInfo::RemoveItem(const Kavrin::UserPeriodicItem& item) { Remove(PeriodicItemBag, item); }
void MyInfo::ClearItems() {
  ItemBag.clear();
  PeriodicItemBag.clear();
}

int MyInfo::GetItemCount(int itemID) const {
  // The server's clock, so a changed clock on the device does not lengthen an item's term.
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  // Counts entries in both bags, not amounts within an entry. Ordinary items always count;
  // periodic ones only while they are in force.
  auto count = std::ranges::count(ItemBag, itemID, &Kavrin::UserItem::itemID) +
               std::ranges::count_if(PeriodicItemBag, [&](const Kavrin::UserPeriodicItem& item) {
                 // An empty end date or a lasting effect counts without any date being read.
                 // Otherwise both ends are included: an item that runs from 10:00 to 12:00 counts
                 // at 12:00:00 but not at 12:00:01.
                 return item.itemID == itemID &&
                        (item.endUsedDate.empty() || TB_ItemEffectList::LastsForEver(itemID) ||
                         (Utils::Time::ReadServerDate(item.startUsedDate) <= now &&
                          now <= Utils::Time::ReadServerDate(item.endUsedDate)));
               });
  return static_cast<int>(count);
}

// --- where the player is, and may go ------------------------------------------------------------

bool MyInfo::IsGameRoom() const { return LocatorHelper::IsInGame(); }
bool MyInfo::IsLobby() const { return LocatorHelper::IsLobby(); }

int MyInfo::LimitBlockGame() const {
  const int64_t now = Utils::Time::GetNowTimeFromServer();
  // An end of 0 means that no end is set, so such a block goes on; one that ends exactly now is
  // over.
  auto isOver = [now](int64_t end) { return end != 0 && end <= now; };
  // Of the blocks on all games that still run, the one with the greatest daily loss wins, and a
  // tie keeps the earlier one. A loss of 0 gives way to whatever follows: 0, 300, 500, 400 chooses
  // 500.
  const LawLimitMoneyInfo* chosen = nullptr;
  for (const LawLimitMoneyInfo& limit : Managers::Data().LawLimitMoney().lawLimitMoneyList)
    if (limit.blockType == LawLimitBlockType::BLOCK_ALL && !isOver(limit.dailyLossBlockTime) &&
        (!chosen || chosen->dailyLossMoney == 0 || limit.dailyLossMoney > chosen->dailyLossMoney))
      chosen = &limit;
  // Callers compare with -1, which means that no such block is running.
  return chosen ? chosen->gameCode : -1;
}

bool MyInfo::ActivateLossLimitMoneyPopup(int gameCode, int channelCode, int gameRoomType,
                                         std::function<void()> playOn) {
  // A block on all games goes before one on this game, and playOn is dropped: that alarm offers no
  // way on.
  if (int blocking = LimitBlockGame(); blocking != -1) {
    Popup_LossLimit_Alarm::Open(true, blocking, 0, 0);
    return true;
  }
  for (const LawLimitMoneyInfo& limit : Managers::Data().LawLimitMoney().lawLimitMoneyList)
    if (limit.gameCode == gameCode && limit.blockType == LawLimitBlockType::BLOCK_GAME) {
      // True tells the caller that an alarm is open and that it must not start the game itself;
      // playOn is handed to the popup instead.
      Popup_LossLimit_Alarm::Open(false, gameCode, channelCode, gameRoomType, std::move(playOn));
      return true;
    }
  return false;
}

// --- notices ------------------------------------------------------------------------------------

void MyInfo::MoneyInsurance_Ntf(const Kavrin::Lobby::MoneyInsurance_Ntf& m) {
  using enum Kavrin::Lobby::InsuranceType;
  if (SlotGameProcess::KeepsBalance()) return;  // the machine adds what was paid
  // userMoney is the new balance, not a difference, and the type says whose it is: money or coin.
  // Other types change neither, but the menu is still refreshed.
  auto type = static_cast<Kavrin::Lobby::InsuranceType>(m.type);
  if (type == InsuranceType_MoneyRegist || type == InsuranceType_MoneyPayment)
    SetMoney(m.userMoney);
  if (type == InsuranceType_GoldRegist || type == InsuranceType_GoldPayment) SetCoin(m.userMoney);
  RefreshTopMenu();
}

void MyInfo::StoreOverMoney(const OverMoneyData& m) {
  // Data for another account must not overwrite this one's balances.
  if (m.pid != PID()) return;
  SetMoney(m.money);
  SetCoin(m.gold);
  Kavrin::UserInfo_VPClient& account = userInfo_client;
  account.goldBank = m.goldBank;
  account.goldBankFloat = m.goldBankFloat;
  account.expireOverMoney = m.expireOverMoney;
  account.overMoney = m.overMoney;
  account.overMoneyGrade = m.overMoneyGrade;
  account.members_limitMoney = m.limitMoney;
  account.expireOverGold = m.expireOverGold;
  account.overGold = m.overGold;
  account.overGoldGrade = m.overGoldGrade;
  account.members_limitGold = m.limitGold;
  account.goldBankOverExpire = m.expireOverGoldBank;
  account.goldBankOver = m.overGoldBank;
  account.goldBankOverGrade = m.overGoldBankGrade;
  account.members_limitGoldBank = m.limitGoldBank;
  // Sent last, once the bank and limits are stored. The events from SetMoney and SetCoin went out
  // while those still held old values.
  RefreshTopMenu();
}

void MyInfo::ProcessOverMoney_Ntf(const OverMoneyData& m, int MoneyType) {
  // Must come first: GetOverMoneyPopupData fills the popup from the account, not from the message.
  StoreOverMoney(m);
  TellOfOverMoney(m, MoneyType);
}

void TellOfOverMoney(const OverMoneyData& m, int moneyType) {
  MyInfo& me = MyInfo::Instance();
  if (m.pid != me.PID()) return;
  // Chips in hand and chips in the bank count as one currency here.
  bool overChips = m.overGold > 0 || m.overGoldBank > 0;
  if (m.overMoney > 0 || overChips) {
    if (!me.IsLobby() && !me.IsGameRoom()) return;
    // At a table, only the currency that the table is played for counts.
    bool isOfOneMoney = !me.IsLobby() && (moneyType == 1 || moneyType == 2);
    // Only one popup opens, and chips go first. In the lobby, with both over, it is the chips. At
    // a table of money type 1 the chips are passed over and only money can open it; if just the
    // chips are over, nothing opens.
    if (overChips && (!isOfOneMoney || moneyType == 2))
      Forget(me.DispatchEvent_OverMoney(ITEM_SUB_CATEGORY::POKERCHIP));
    else if (m.overMoney > 0 && (!isOfOneMoney || moneyType == 1))
      Forget(me.DispatchEvent_OverMoney(ITEM_SUB_CATEGORY::FYXCOIN));
  } else if (m.overMoneyGet >= 1 || m.overGoldGet >= 1 || m.overGoldBankGet >= 1) {
    // What came at a table waits for the lobby.
    OverMoneyGetDatas& moved = Managers::Data().OverMoneyGet();
    // Added to what is already waiting, not put in its place: 300 waiting and 200 more make 500
    // for the reward popup.
    moved.SetOverMoneyGet(Sum(moved.overMoneyGet, m.overMoneyGet),
                          Sum(moved.overGoldGet, m.overGoldGet),
                          Sum(moved.overGoldBankGet, m.overGoldBankGet));
    if (me.IsLobby()) Forget(me.DispatchEvent_OverMoneyReward());
  }
}

Routine MyInfo::DispatchEvent_OverMoney(ITEM_SUB_CATEGORY type) {
  // For chips, a full bank is reason enough, even if the chips in hand are within the limit.
  if (LobbyHelper::IsOverMoney(type) ||
      (type == ITEM_SUB_CATEGORY::POKERCHIP && LobbyHelper::IsOverPokerChipBank()))
    co_await Popup_OverMoney::OpenAsync(type, GetOverMoneyPopupData());
}

Routine MyInfo::DispatchEvent_OverMoneyReward() {
  const OverMoneyGetDatas& moved = Managers::Data().OverMoneyGet();
  // Looks at the stored sums, not at one message, so it opens nothing when none is waiting. It
  // does not clear the sums itself.
  if (moved.overMoneyGet >= 1 || moved.overGoldGet >= 1 || moved.overGoldBankGet >= 1)
    co_await Popup_OverMoneyReward::OpenAsync();
}

OverMoneyPopupData MyInfo::GetOverMoneyPopupData() const {
  const Kavrin::UserInfo_VPClient& account = userInfo_client;
  return {.overFyxCoin = account.overMoney,
          .overPokerChip = account.overGold,
          .overGoldBank = account.goldBankOver,
          .expireOverFyxCoin = account.expireOverMoney,
          .expireOverPokerChip = account.expireOverGold,
          .expireOverGoldBank = account.goldBankOverExpire,
          .overFyxCoinGrade = account.overMoneyGrade,
          .overPokerChipGrade = account.overGoldGrade,
          .overGoldBankGrade = account.goldBankOverGrade};
}

void MyInfo::Reset() {
  // These lists live outside MyInfo but belong to the player. Limits left behind would block the
  // next player's games, and waiting sums would be added to that player's own.
  const DataManager& data = Managers::Data();
  data.FreeCharge().CasinoFreeCharge = nullptr;
  data.FreeCharge().SetFreeChargeInfo(nullptr);
  data.MoneyInsurance().ListMoneyInsurance.clear();
  data.LawLimitMoney().lawLimitMoneyList.clear();
  data.OverMoneyGet().SetOverMoneyGet(0, 0, 0);
  data.ChangeEquipItemDatas().ChangeEquip = nullptr;

  AutoLogined = false;
  AdminGrade = 0;
  BlackListCount = WhiteListCount = 0;
  // Replaces the whole account at once without the setters, so no event goes out and views keep
  // the old values until something refreshes them.
  userInfo_client = {};
  freeChargeType = freeChargeCount = 0;
  FreeChargeEventInfo = nullptr;
  ThirdPasswordInfo = nullptr;
  VipInfo_Ntf = nullptr;
  listCheckConnectionPid.clear();
  AutoShowNotice = AutoShowLossLimitPopup = true;
  // The bags are not part of userInfo_client and need clearing separately, as does any new field
  // that belongs to one player.
  ClearItems();
}

}  // namespace client
