/*
 * Copies the last server records on request and works out what a jackpot list pays.
 */
#include "slots/legacy/hub/model.h"

#include "slots/legacy/hub/casino_controller.h"
#include "slots/legacy/hub/common.h"
#include "zqlibs/text/strings.h"

namespace client::legacy {

FIELDS(SlotGameModel)
FIELDS(CasinoController)

Ref<SlotGameModel> SlotGameModel::Clone() const {
  Ref<SlotGameModel> clone = SceneObject::Create("Clone", object)->AddComponent<SlotGameModel>();
  if (gameInitInfo) clone->gameInitInfo = gameInitInfo->Copy();
  if (gameStartInfo) clone->gameStartInfo = gameStartInfo->Copy();
  clone->winJackpot = winJackpot;
  return clone;
}

int64_t WonJackpotAmount(const std::vector<double>& jackpot, int64_t betMoney) {
  // For {1, 20, 50} and a bet of 100 the grade is 1, so the amount is 20 * 100 = 2000. Grade 0
  // would pick the grade entry itself and give 0 without an error line.
  if (!jackpot.empty() && jackpot[0] >= 0 && jackpot[0] < static_cast<double>(jackpot.size())) {
    double amount = jackpot[jackpot[0]] * static_cast<double>(betMoney);
    // Keeps the conversion within the range of int64_t; a NaN fails the test too.
    if (amount >= 0 && amount < 9e18) return static_cast<int64_t>(amount);
  }
  zqDebug::LogError("The jackpot list has no amount for its grade: " +
                    ArrayExtensions::ToString(jackpot, ", "));
  return 0;
}

}  // namespace client::legacy
