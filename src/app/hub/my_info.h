#pragma once
// The signed-in player. Balances change through the setters, which announce the change.
//
//   MyInfo& me = MyInfo::Instance();
//   if (me.Coin() < price) ...
//   me.userInfo_client.nickName

#include "app/base/held.h"
#include "app/base/singleton.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "protocol/Kavrin/UserItem.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace Kavrin {
struct FreeChargeEventInfo_Ntf;
struct UserProfile_Info;
enum class REWARDTYPE : int32_t;
namespace Lobby {
struct LevelExpUp_Ntf;
struct MoneyInsurance_Ntf;
struct ThirdAuthStatus_Ntf;
struct VIPInfo_Ntf;
enum class ITEM_SUB_CATEGORY : int32_t;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

struct OverMoneyData;
struct OverMoneyPopupData;

class MyInfo : public MonoSingleton<MyInfo> {
  COMPONENT(MyInfo, MonoSingleton<MyInfo>)
 public:
  static constexpr int DayMoneyLimitTime = 6;
  static constexpr int64_t ThirdPasswordRestrictGold = 1'000'000;

  int AdminGrade = 0;
  int BlackListCount = 0;
  int WhiteListCount = 0;
  int Message_size = 0;  // the most UTF-16 units of a friend message
  Kavrin::UserInfo_VPClient userInfo_client;
  int freeChargeType = 0;
  int freeChargeCount = 0;
  std::vector<Kavrin::UserItem> ItemBag;
  std::vector<Kavrin::UserPeriodicItem> PeriodicItemBag;
  Held<Kavrin::FreeChargeEventInfo_Ntf> FreeChargeEventInfo;
  std::vector<std::string> listCheckConnectionPid;  // whose online state the friends list asks for
  Held<Kavrin::Lobby::ThirdAuthStatus_Ntf> ThirdPasswordInfo;
  Held<Kavrin::Lobby::VIPInfo_Ntf> VipInfo_Ntf;
  // What the lobby shows at the next arrival.
  bool AutoShowNotice = true;
  bool AutoShowLossLimitPopup = true;
  bool AutoLogined = false;
  bool IsFirstLoginScene = true;

  std::string PID() const;  // of the platform sign-in
  const std::string& NickName() const { return userInfo_client.nickName; }
  void SetNickName(std::string name) { userInfo_client.nickName = std::move(name); }

  // --- balances
  int64_t Money() const { return userInfo_client.money; }  // FyxCoins
  void SetMoney(int64_t money);
  int64_t Coin() const { return userInfo_client.coin; }  // poker chips
  void SetCoin(int64_t coin);
  int CoinFloat() const { return userInfo_client.coinFloat; }  // thousandths of a chip
  void SetCoinFloat(int fraction);
  int64_t TotalCoin() const;  // with those in the bank
  int Crystal() const;        // free and purchased
  void SetCrystal(int freeCrystal, int PaidCrystal);
  void SetFreeCrystal(int crystal);
  void SetPaidCrystal(int crystal);
  int64_t GetCurrencyByPriceType(int priceType) const;
  std::string GetRewardTypeAmount(Kavrin::REWARDTYPE rewardType, int64_t count) const;

  // --- levels and VIP
  void SetLevelExpUp(const Kavrin::Lobby::LevelExpUp_Ntf& levelUpNtf);
  void SetFyxCoinLevelUP(int level, int64_t curExp, int64_t maxExp);
  void SetPokerChipLevelUP(int level, int64_t curExp, int64_t maxExp);
  void SetVipGrade(int grade);
  int GetVipGrade() const { return userInfo_client.vipGrade; }
  void SetProfileInfo(const Kavrin::UserProfile_Info& info);

  // --- items
  void AddItem(Kavrin::UserItem item);
  void AddItem(std::vector<Kavrin::UserItem> items);
  void AddItem(Kavrin::UserPeriodicItem item);
  void AddItem(std::vector<Kavrin::UserPeriodicItem> items);
  void RemoveItem(const Kavrin::UserItem& item);
  void RemoveItem(const Kavrin::UserPeriodicItem& item);
  int GetItemCount(int itemID) const;  // those that have not run out
  bool HasItem(int itemID) const { return GetItemCount(itemID) > 0; }
  void ClearItems();

  // --- where the player is, and may go
  bool IsGameRoom() const;
  bool IsLobby() const;
  int LimitBlockGame() const;  // the game whose loss limit blocks all games; -1: none
  // Whether an alarm was opened: then the game is not entered.
  // `playOn` is what the player does if he reads a warning and plays on; none: a quick start.
  bool ActivateLossLimitMoneyPopup(int gameCode, int channelCode, int gameRoomType,
                                   std::function<void()> playOn = nullptr);

  // --- notices
  void MoneyInsurance_Ntf(const Kavrin::Lobby::MoneyInsurance_Ntf& m);
  void StoreOverMoney(const OverMoneyData& m);  // balances, limits and what is kept for the player
  void ProcessOverMoney_Ntf(const OverMoneyData& m, int MoneyType);
  Routine DispatchEvent_OverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY type);
  Routine DispatchEvent_OverMoneyReward();
  OverMoneyPopupData GetOverMoneyPopupData() const;

  void Reset();  // for the next sign-in
};

}  // namespace client
