#pragma once
// Shortcuts to the player's balances and to the channel lists.

namespace Kavrin {
struct UserMoneyInfo;
}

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
std::string NickName();
void SetNickName(std::string name);
int CardDeck();
void SetCardDeck(int itemGroupCode);

bool IsConnectedOnFacebook();

}  // namespace Mediator
}  // namespace client
