/*
 * Writes the bet into the pay table, which it looks up by path until found and then keeps.
 */
#include "slots/legacy/themes/zuzedud/pay_table.h"

namespace client::legacy {

FIELDS(ZuzEdudEvent)

Ref<SceneObject> ZuzEdudEvent::PayTable() {
  if (!payTable_) payTable_ = World::Current().Find("MainGame/PayTable/PayScore");
  return payTable_;
}

void ZuzEdudEvent::SetPayTable(int64_t betMoney, int selectLine) {
  // PayTable() also fills payTable_, which the next line uses.
  if (PayTable() && selectLine > 0)
    setting_.Setting(payTable_, "CasinoText", selectLine, static_cast<double>(betMoney));
}

}  // namespace client::legacy
