// The pot and the gauge of machine 1042, which precede the blocks that a step states as its extras.
#include "practice/slots/machine_rules.h"
#include "practice/slots/slot_game.h"

namespace client::practice {
namespace {

class PinataRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    if (!enter.extras) enter.extras = {game.Kept("pot")[0], game.Kept("gauge")[0]};
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int64_t &pot = game.Kept("pot")[0], &gauge = game.Kept("gauge")[0];
    if (std::ranges::count(spin.syms, kWild) > 0) pot = std::min(pot + 1, kFullPot);
    // Only a round that has a super game's steps fills the gauge, by setting it.
    bool startsLink = spin.link_respin > 0 && spin.link_respin_cnt == 0;
    if (startsLink && gauge < kFullGauge - 1) ++gauge;
    if (spin.link_respin == 0 && spin.link_respin_cnt > 0) {
      pot = 0;
      if (gauge == kFullGauge) gauge = 0;
    }
    if (!spin.extras) spin.extras.emplace();
    spin.extras->insert(spin.extras->begin(), {pot, gauge});
  }

 private:
  static constexpr int kWild = 13;
  static constexpr int64_t kFullPot = 4, kFullGauge = 10;
};

MACHINE_RULES("pinatas", PinataRules)

}  // namespace
}  // namespace client::practice
