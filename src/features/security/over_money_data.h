#pragma once

namespace Kavrin::Lobby {
struct OverMoney_Ntf;
}

namespace client {

// Balances above their limits, as the lobby's notice or a game's notice tells them.
struct OverMoneyData {
  std::string pid;
  int64_t money, gold, goldBank;
  int goldFloat, goldBankFloat;
  int64_t overMoney, overGold, overGoldBank;
  int64_t expireOverMoney, expireOverGold, expireOverGoldBank;
  int overMoneyGrade, overGoldGrade, overGoldBankGrade;
  int64_t limitMoney, limitGold, limitGoldBank;
  int64_t overMoneyGet, overGoldGet, overGoldBankGet;  // moved out
  bool IsLobby;

  // OverMoney_Ntf or OverMoney_InGame_Ntf.
  template <class Notice>
  explicit OverMoneyData(const Notice& m)
      : pid(m.pid),
        money(m.money),
        gold(m.gold),
        goldBank(m.goldBank),
        goldFloat(m.goldFloat),
        goldBankFloat(m.goldBankFloat),
        overMoney(m.overMoney),
        overGold(m.overGold),
        overGoldBank(m.overGoldBank),
        expireOverMoney(m.expireOverMoney),
        expireOverGold(m.expireOverGold),
        expireOverGoldBank(m.expireOverGoldBank),
        overMoneyGrade(m.overMoneyGrade),
        overGoldGrade(m.overGoldGrade),
        overGoldBankGrade(m.overGoldBankGrade),
        limitMoney(m.limitMoney),
        limitGold(m.limitGold),
        limitGoldBank(m.limitGoldBank),
        overMoneyGet(m.overMoneyGet),
        overGoldGet(m.overGoldGet),
        overGoldBankGet(m.overGoldBankGet),
        IsLobby(std::is_same_v<Notice, Kavrin::Lobby::OverMoney_Ntf>) {}
};

// What the player sees of the notice, without its balances: a table stores these when the notice
// comes, and tells of it as a step. moneyType is what the table is played for, 0 in the lobby.
void TellOfOverMoney(const OverMoneyData& m, int moneyType);

struct OverMoneyPopupData {
  int64_t overFyxCoin = 0, overPokerChip = 0, overGoldBank = 0;
  int64_t expireOverFyxCoin = 0, expireOverPokerChip = 0, expireOverGoldBank = 0;
  int overFyxCoinGrade = 0, overPokerChipGrade = 0, overGoldBankGrade = 0;
};

}  // namespace client
