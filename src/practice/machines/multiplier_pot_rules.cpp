// Machines 1045 and 1070: a fourth reel multiplies the wins, and its multipliers raise a pot.
#include "engine/text/text.h"
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Rolls a fourth reel and multiplies the wins, jackpots aside, by the symbol in its middle row.
// Enter adds the strip to the reels; Spin picks a place on it, scales the pays, moves the pot, and
// calls Advance before Extras so that the new state is reported. GaugeRules overrides those two
// calls to keep a step count that free games raise and that is split into stages.
constexpr int kBlank = 9, kTopPotLevel = 5;
constexpr std::array kMultiplierStrip{10, 9,  12, 9,  11, 9,  13, 9,  10,
                                      9,  14, 9,  11, 9,  15, 9,  16, 9};
constexpr std::array kStageEnds{2, 6, 11, 18};

// Symbol 10 doubles a win, 11 triples it, and so on.
class MultiplierPotRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    std::vector<std::string> ids;
    for (int id : kMultiplierStrip) ids.push_back(std::to_string(id));
    enter.reels.push_back(text::Join(ids, ","));
    enter.extras = Extras(game);
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int lowest = spin.free_start         ? 10
                 : spin.free_total == 20 ? 12
                 : spin.free_total == 12 ? 11
                                         : kBlank;
    // Rolls again until the middle row holds at least that symbol: 12 means a win times 4 or
    // better, and a blank passes only when lowest is 9.
    do top_ = game.Roll(kMultiplierStrip.size());
    while (Symbol(1) < lowest);
    int multiplier = std::max(Symbol(1) - 8, 1);
    for (slots::Pay& pay : spin.pays) {
      if (pay.jp >= 0) continue;
      pay.ori = pay.pay;
      pay.mul = multiplier;
      pay.pay *= multiplier;
    }
    int64_t& pot = game.Kept("pot")[0];
    if (spin.free_total == 0 && multiplier > 1 && pot < kTopPotLevel && game.Roll(3) == 0) ++pot;
    if (spin.free_total > 0 && spin.free_remained == 0) pot = 0;
    Advance(game, spin);
    spin.extras = Extras(game);
  }

 protected:
  virtual void Advance(SlotGame&, const slots::SpinData&) {}
  virtual Numbers Extras(SlotGame& game) {
    return {Symbol(0), Symbol(1), Symbol(2), game.Kept("pot")[0]};
  }

 private:
  int Symbol(int row) const {
    return kMultiplierStrip[static_cast<size_t>(top_ + row) % kMultiplierStrip.size()];
  }
  int top_ = 0;
};

// With a gauge: a free game at the second bet or above takes a step, and its end may clear a stage.
class GaugeRules : public MultiplierPotRules {
  static constexpr int kUnlockBet = 1;

  void Advance(SlotGame& game, const slots::SpinData& spin) override {
    if (spin.free_start && game.TotalBet() >= game.Machine().bets.at(kUnlockBet)) ++step_;
    if (spin.free_total == 0 || spin.free_remained > 0) return;
    // Wraps only when the free games end, so a step of 18 shows until then and turns to 0. The
    // stage is the number of ends reached: step 5 gives 1, step 6 gives 2.
    step_ %= kStageEnds.back();
    cleared_ = std::ranges::upper_bound(kStageEnds, step_) - kStageEnds.begin();
  }
  Numbers Extras(SlotGame& game) override {
    Numbers extras = MultiplierPotRules::Extras(game);
    // Goes in before the pot, which the base class puts last.
    extras.insert(extras.end() - 1, {step_, cleared_});
    extras.push_back(kUnlockBet);
    return extras;
  }

  int64_t step_ = 0, cleared_ = 0;
};

MACHINE_RULES("multiplier pot", MultiplierPotRules)
MACHINE_RULES("multiplier pot with gauge", GaugeRules)

}  // namespace
}  // namespace client::practice
