#pragma once

namespace client {

// What was moved out of balances above their limits.
class OverMoneyGetDatas : public Component {
  COMPONENT(OverMoneyGetDatas, Component)
 public:
  int64_t overMoneyGet = 0;
  int64_t overGoldGet = 0;
  int64_t overGoldBankGet = 0;
  void SetOverMoneyGet(int64_t money, int64_t gold, int64_t goldBank) {
    overMoneyGet = money;
    overGoldGet = gold;
    overGoldBankGet = goldBank;
  }
};

}  // namespace client
