#pragma once
// Shortcuts to the player's balances and to the channel lists.

namespace Kavrin {
struct GoldSavingUserData;
struct UserMoneyInfo;
}  // namespace Kavrin

namespace client {

class CardGameChannelDatas;
class CasinoGameChannelDatas;

namespace Mediator {

CardGameChannelDatas& CardGameChannelList();
CasinoGameChannelDatas& CasinoGameChannelList();

// Through the player state's setters, which announce the change.
int64_t Money();
void SetMoney(int64_t money);
int64_t Coin();
void SetCoin(int64_t coin);

// Written to the account record as they are.
void SetBalances(const Kavrin::UserMoneyInfo& balances);
int64_t GoldBank();
void SetGoldBank(int64_t amount);
int GoldBankFloat();
void SetGoldBankFloat(int fraction);
// After a hand. At once, even if it is shown later: the lobby may tell a newer one meanwhile.
void TakeGoldBank(const Kavrin::GoldSavingUserData& saving);
std::string NickName();
void SetNickName(std::string name);
int CardDeck();
void SetCardDeck(int itemGroupCode);

bool IsConnectedOnFacebook();

}  // namespace Mediator
}  // namespace client
