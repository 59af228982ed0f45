/*
 * Supplies the bets and their labels from the current scene and the hub, read anew at each call,
 * so a label fits only the lines selected when it was made.
 */
#include "slots/legacy/components/buttons/choices.h"

#include "app/texts/localize.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/hub.h"
#include "zqlibs/text/score_text.h"

namespace client::legacy {

std::string AutoSpinCountText(int count) { return count < 0 ? "" : std::to_string(count); }

const std::vector<int>& OfferedBets() { return SlotGameScene_HD::Current()->betList; }

void UseRecommendedBet(SlotGameMoneyBase& money) {
  if (money.betPerLine <= 1)
    money.betPerLine = static_cast<int>(SlotGameProcess::Instance().RecommendBet());
}

double BetInChips(int betPerLine) {
  // 200 per line on 25 lines gives 5.0; the cast keeps fractions.
  return static_cast<double>(betPerLine) * Hub().money->SelectLine / 1000;
}

std::string BetLabel(std::string_view key, int betPerLine) {
  // Widened before multiplying, so the product cannot overflow int.
  return LocalizeWapper::Format(
      key, CasinoTextConverter::ConvertToLong(int64_t{betPerLine} * Hub().money->SelectLine, 0));
}

}  // namespace client::legacy
