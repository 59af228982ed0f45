// Machine 1037: the digits of the middle row form a number, which pays that many tenths of the bet
// once no respin follows.
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

class NumberRules : public MachineRules {
  void Spin(SlotGame& game, slots::SpinData& spin) override {
    constexpr std::array<std::string_view, 7> kDigitsOfSymbol{"", "0", "00", "1", "2", "5", "10"};
    int64_t number = 0, cells = 0;
    for (size_t cell = 3; cell < 6; ++cell) {
      auto symbol = static_cast<size_t>(spin.syms.at(cell));
      if (symbol >= kDigitsOfSymbol.size()) continue;
      for (char digit : kDigitsOfSymbol[symbol]) number = number * 10 + (digit - '0');
      if (number > 0) cells |= 1 << cell;
    }
    spin.pays.clear();
    if (number > 0 && spin.respin == 0)
      spin.pays.push_back({.line = 1, .pos = cells, .pay = number * (game.TotalBet() / 10)});
    spin.extras = {{0, spin.free_total - spin.free_remained}};
  }
};

MACHINE_RULES("number", NumberRules)

}  // namespace
}  // namespace client::practice
