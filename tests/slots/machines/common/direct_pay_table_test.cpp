/*
 * Checks that a pay table multiplies its pays by the current bet and writes the amounts on symbols
 * and strips. The data comes first, then the bet, and UpdateDirectPay last carries the amounts to
 * the reels.
 */
#include "slots/machines/common/direct_pay_table.h"

#include "slots/slot_rig.h"

namespace slots {
namespace {

TEST(DirectPayTable, PutsTheAmountsOfTheCurrentBetOnStripsAndSymbols) {
  SlotRig<> rig;
  rig.Enter();
  Ref<DirectPayTable> table = rig->object->AddComponent<DirectPayTable>();
  table->SetDirectPayData({.syms = {2, 3}, .pays = {20}});  // the second id lacks its pay
  table->UpdateDirectPayInfo(100);
  // The later bet has to replace the earlier one: 20 * 500 = 10000, not 2000.
  table->UpdateDirectPayInfo(500);
  Ref<BaseReel> reel = rig->reelGroup->GetReel(0);
  Ref<Symbol> coin = reel->ChangeMainSymbol(0, "2");
  table->UpdateDirectPay(*rig->reelGroup);

  EXPECT_EQ(coin->Value(), "10000");
  EXPECT_EQ(table->GetDirectPay("3"), -1);
  const ReelStrip& strip = reel->reelStrip;
  // Other symbols must keep an empty value, including 3, which has no pay.
  for (int i = 0; i < strip.Length(); ++i)
    EXPECT_EQ(strip.GetValue(i), strip.GetID(i) == "2" ? "10000" : "");
}

}  // namespace
}  // namespace slots
