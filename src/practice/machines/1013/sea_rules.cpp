#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Machine 1013: each of the three best symbols collects a piece of its coral, and the sea stops
// growing at its top level. Only the named round leads to the bubbles, so the counts stay below the
// lowest goal of the level.
class SeaRules : public MachineRules {
  static constexpr int64_t kTopLevel = 12, kGoalPerLevel = 10;
  static constexpr size_t kFirstSeaExtra = 9;

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int64_t& level = game.Kept("sea")[0];
    level = std::min(level, kTopLevel);
    std::vector<int64_t>& extras = spin.extras.value();
    size_t at = kFirstSeaExtra;
    extras.at(at++) = level;
    extras.at(at++) = level;
    for (int symbol = 1; int64_t& count : game.Kept("corals")) {
      count = std::min(count + std::ranges::count(spin.syms, symbol++), level * kGoalPerLevel - 1);
      extras.at(at++) = count;
    }
  }
};
MACHINE_RULES("sea", SeaRules)

}  // namespace
}  // namespace client::practice
