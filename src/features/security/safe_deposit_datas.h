#pragma once

namespace client {

// Balances and limits of the safe, as the server told them when it last accepted the password.
class SafeDepositDatas : public Component {
  COMPONENT(SafeDepositDatas, Component)
 public:
  int64_t FyxCoinSafeDepositDatas = 0, PokerChipSafeDepositDatas = 0;
  int64_t FyxCoinSafeDepositLimitDatas = 0, PokerChipSafeDepositLimitDatas = 0;

  void SetSafeDepositInfo(int64_t money, int64_t coin) {
    FyxCoinSafeDepositDatas = money;
    PokerChipSafeDepositDatas = coin;
  }
  void SetSafeDepositLimitInfo(int64_t money, int64_t coin) {
    FyxCoinSafeDepositLimitDatas = money;
    PokerChipSafeDepositLimitDatas = coin;
  }
};

}  // namespace client
