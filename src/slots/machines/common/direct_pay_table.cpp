/*
 * Turns the pays of an answer into amounts by symbol id, and writes these on strips and symbols.
 * SetDirectPayData stores the multiples, UpdateDirectPayInfo multiplies them by a line bet, and
 * UpdateDirectPay shows the products. Call them in this order, and the last two again when the bet
 * changes.
 */
#include "slots/machines/common/direct_pay_table.h"

#include "engine/text/format.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

AmountsByID PaysByID(const DirectPayData& directPays) {
  AmountsByID pays;
  // The shorter list sets the limit, so an id without a pay, or a pay without an id, is left out.
  for (size_t i = 0; i < std::min(directPays.syms.size(), directPays.pays.size()); ++i)
    pays[std::to_string(directPays.syms[i])] = directPays.pays[i];
  return pays;
}

void PutAmountsOnStrips(ReelGroup& reels, const AmountsByID& amounts) {
  for (BaseReel& reel : reels.Reels()) {
    ReelStrip& strip = reel.reelStrip;
    for (int i = 0; i < strip.Length(); ++i)
      if (auto found = amounts.find(strip.GetID(i)); found != amounts.end())
        strip.SetValue(i, std::to_string(found->second));
  }
}

void PutAmountsOnSymbols(ReelGroup& reels, const AmountsByID& amounts) {
  for (BaseReel& reel : reels.Reels())
    for (const Ref<Symbol>& symbol : reel.symbols)
      if (auto found = amounts.find(symbol->id); found != amounts.end())
        symbol->SetValue(std::to_string(found->second));
}

FIELDS(DirectPayTable)

void DirectPayTable::SetDirectPayData(const DirectPayData& dpData) {
  // Only the inputs change here; directPayInfo keeps its old amounts until UpdateDirectPayInfo
  // runs.
  syms.clear();
  for (int id : dpData.syms) syms.push_back(std::to_string(id));
  payMultiple = dpData.pays;
}

void DirectPayTable::UpdateDirectPayInfo(int64_t lineBet) {
  directPayInfo.clear();
  // Must be set before the loop, because GetDirectPay multiplies by it: a line bet of 200 and a
  // multiple of 5 give 1,000.
  LineBet = lineBet;
  LogDebug("[DirectPay Manager] - Set Line Bet : {0}.", LineBet);
  for (size_t i = 0; i < std::min(syms.size(), payMultiple.size()); ++i)
    directPayInfo.emplace(syms[i], GetDirectPay(payMultiple[i]));
  LogDebug("[DirectPay Manager] - Update Direct Pay.");
}

// The -1 tells an id that is not listed from one whose amount is 0.
int64_t DirectPayTable::GetDirectPay(std::string_view symbolId) const {
  auto found = directPayInfo.find(symbolId);
  return found == directPayInfo.end() ? -1 : found->second;
}

void DirectPayTable::UpdateDirectPay(ReelGroup& reels) const {
  SetReelstripCoinValue(reels);
  SetReelGroupCoinValue(reels);
}

}  // namespace slots
