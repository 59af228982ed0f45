/*
 * Gives short access to the player's balances, name, card deck and channel lists. Nothing is
 * stored here: each call goes to MyInfo or Managers, so a value set here is seen by whoever reads
 * it there.
 */
#include "app/data/mediator.h"

#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "protocol/Kavrin/UserMoneyInfo.h"

namespace client::Mediator {

// Both lists are returned by reference, so a caller's change reaches the shared data.
CardGameChannelDatas& CardGameChannelList() { return Managers::Data().CardGameChannel(); }
CasinoGameChannelDatas& CasinoGameChannelList() { return Managers::Data().CasinoGameChannel(); }

int64_t Money() { return MyInfo::Instance().Money(); }
void SetMoney(int64_t money) { MyInfo::Instance().SetMoney(money); }
int64_t Coin() { return MyInfo::Instance().Coin(); }
void SetCoin(int64_t coin) { MyInfo::Instance().SetCoin(coin); }

// Writes the four balances straight into the account, without going through SetMoney and SetCoin.
// The gold bank is not part of this message and keeps its amount.
void SetBalances(const Kavrin::UserMoneyInfo& balances) {
  auto& account = MyInfo::Instance().userInfo_client;
  account.money = balances.money;
  account.coin = balances.coin;
  account.crystal = balances.crystal;
  account.crystal_purchase = balances.crystal_purchase;
}
int64_t GoldBank() { return MyInfo::Instance().userInfo_client.goldBank; }
void SetGoldBank(int64_t amount) { MyInfo::Instance().userInfo_client.goldBank = amount; }
int GoldBankFloat() { return MyInfo::Instance().userInfo_client.goldBankFloat; }
void SetGoldBankFloat(int fraction) { MyInfo::Instance().userInfo_client.goldBankFloat = fraction; }
// The amount and its fraction are held as two numbers, so both are taken from the same message to
// stay a pair.
void TakeGoldBank(const Kavrin::GoldSavingUserData& saving) {
  SetGoldBank(saving.currentGold);
  SetGoldBankFloat(saving.currentGoldFloat);
}
std::string NickName() { return MyInfo::Instance().NickName(); }
void SetNickName(std::string name) { MyInfo::Instance().SetNickName(std::move(name)); }
int CardDeck() { return MyInfo::Instance().userInfo_client.curCardDeckItemGroupCode; }
void SetCardDeck(int itemGroupCode) {
  MyInfo::Instance().userInfo_client.curCardDeckItemGroupCode = itemGroupCode;
}

bool IsConnectedOnFacebook() {
  return Managers::VyrexAuth().ContainsProvider(vyrex::AuthPlatform::FaceBook);
}

}  // namespace client::Mediator
