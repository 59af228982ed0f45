#pragma once
// What the standard components ask of a theme's own components, which implement these. They are
// found in the scene; a machine without such a theme has none.
#include <cstdint>
#include <vector>

#include "engine/engine.h"

namespace client::legacy {

// Shows the jackpot values in place of the standard texts.
struct ThemeJackpotCounter {
  virtual void SetJackpot(const std::vector<double>& jackpot, int64_t betMoney) = 0;
};

// Hands the values to the counter that the machine's flags name. False where they name none.
bool ShowThemeJackpot(Ref<ThemeJackpotCounter> vizurivOzeru, Ref<ThemeJackpotCounter> dizoZizorer,
                      const std::vector<double>& jackpot);

// A jackpot display that makes way for free games and bonus games.
struct ThemeJackpotPanel {
  virtual void OnShowJackpot() = 0;
  virtual void OnHideJackpot() = 0;
};

// A pay table that follows the bet.
struct ThemePayTable {
  virtual void SetPayTable(int64_t betMoney, int selectLine) = 0;
};

// A pay table that is shown during free games.
struct ThemeFreePayTable {
  virtual void OnHidePaytable() = 0;
};

}  // namespace client::legacy
