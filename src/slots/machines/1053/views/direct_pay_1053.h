#pragma once
#include "slots/machines/1053/types_1053.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1053 {

// Also tells the board's symbols from which amount on they are written in red.
class DirectPayManager1053 : public DirectPayTable {
  COMPONENT(DirectPayManager1053, DirectPayTable)
 public:
  std::vector<Ref<GoldSymbol1053>> goldSymbolArr;
  std::vector<Ref<MiniGameSymbol1053>> miniGameSymbolArr;
  Ref<WheelSymbol1053> wheelSymbol;
  int64_t totalBet = 0;

  void UpdateDirectPayInfo(int64_t lineBet, int64_t totalBet);
  void SetupStandardBigCoins(int64_t totalBet);
};

// Shows the value of its symbol as an amount.
class DirectPaySymbol1053 : public Component {
  COMPONENT(DirectPaySymbol1053, Component)
 public:
  Ref<Symbol> symbol;
  Ref<SceneObject> trailStartPosition;
  bool useColor = false;  // for big amounts, in place of the red texts
  Color bigCoinsColor{1, 16 / 255.f, 0, 1};
  Texts whiteTexts, redTexts;
  int64_t TotalBet = 0;

  int64_t GetDirectPay() const { return coins_; }
  void SetDirectPayText(int64_t coins, float duration);
  void MutipleDirectPay(int multiple, float duration);
  Vec3 GetTrailPosition() const;
  void ChangeTextColor(bool isRed);
  void ChangeTextColorForBet(int64_t totalBet) {
    ChangeTextColor(coins_ >= totalBet * BIG_COINS_IN_BETS);
  }

 protected:
  void OnCreated() override;

 private:
  void OnExtraValueChange(const std::string& value);

  int64_t coins_ = 0;
};

}  // namespace slots::s1053
