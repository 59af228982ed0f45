/*
 * Translates negative pays into jackpot names and hands out won amounts in the order they were
 * added.
 */
#include "slots/machines/common/jackpot_grades.h"

#include "slots/framework/framework.h"
#include "slots/framework/reels/symbols/coin_visual.h"

namespace slots {

std::string ParseJackpotName(int64_t grade) {
  constexpr std::array names{CoinVisual::VALUE_GRAND, CoinVisual::VALUE_MEGA,
                             CoinVisual::VALUE_MAJOR, CoinVisual::VALUE_MINOR,
                             CoinVisual::VALUE_MINI};
  // Grade -1 gives index 0, the grand, and -5 gives 4, the mini. Adding before negating keeps even
  // the lowest int64_t from overflowing.
  return grade >= 0 ? "" : std::string(ItemAt(names, -(grade + 1)));
}

std::string PayInWords(int64_t pay) {
  return pay < 0 ? ParseJackpotName(pay) : StringUtils::ToGeneralKMB(pay);
}

int64_t WonJackpots::Take(int64_t grade) {
  std::deque<int64_t>& left = amounts_[grade];
  if (left.empty()) {
    LogInfo(Format("GetOverlapLinkJackpot return null => jackpotIndex {0}", grade));
    return 0;
  }
  int64_t amount = left.front();
  left.pop_front();
  return amount;
}

}  // namespace slots
