#pragma once
#include "slots/framework/machine/slot_records.h"
#include "slots/machines/common/amounts.h"

namespace slots {

using AmountsByID = ById<int64_t>;

AmountsByID PaysByID(const DirectPayData& directPays);

// Write each id's amount as the value of its places on the strips, and of the symbols that the
// reels hold now. Other ids keep their values.
void PutAmountsOnStrips(ReelGroup& reels, const AmountsByID& amounts);
void PutAmountsOnSymbols(ReelGroup& reels, const AmountsByID& amounts);

// What the direct-pay symbols of the enter answer are worth at the line bet in force. Base of a
// machine's direct-pay manager.
class DirectPayTable : public Component {
  COMPONENT(DirectPayTable, Component)
 public:
  std::vector<std::string> syms;
  std::vector<int64_t> payMultiple;  // parallel to syms, in line bets
  int64_t LineBet = 0;
  AmountsByID directPayInfo;

  void SetDirectPayData(const DirectPayData& dpData);
  void UpdateDirectPayInfo(int64_t lineBet);
  int64_t GetDirectPay(std::string_view symbolId) const;  // -1 for an id that is not listed
  int64_t GetDirectPay(int64_t multiple) const { return SafeProduct(LineBet, multiple); }

  void SetReelstripCoinValue(ReelGroup& reels) const { PutAmountsOnStrips(reels, directPayInfo); }
  void SetReelGroupCoinValue(ReelGroup& reels) const { PutAmountsOnSymbols(reels, directPayInfo); }
  void UpdateDirectPay(ReelGroup& reels) const;
};

}  // namespace slots
