/*
 * Offers the jackpot values and the current bet to one of two theme counters, chosen by machine
 * flags.
 */
#include "slots/legacy/components/features/theme_parts.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

bool ShowThemeJackpot(Ref<ThemeJackpotCounter> vizurivOzeru, Ref<ThemeJackpotCounter> dizoZizorer,
                      const std::vector<double>& jackpot) {
  bool isFirst = UseFunc(Flag::VIZURIVOZERU_MAIN);
  if (!isFirst && !UseFunc(Flag::ZODUDADUZIZA_MAIN)) return false;
  // The flags alone decide the result: a flagged machine with a null counter still returns true.
  if (Ref<ThemeJackpotCounter> counter = isFirst ? vizurivOzeru : dizoZizorer)
    counter->SetJackpot(jackpot, Hub().money->BetMoney());
  return true;
}

}  // namespace client::legacy
