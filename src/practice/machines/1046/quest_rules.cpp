// The quest of machine 1046, the coins of its enemies, and its jackpot reel.
#include "practice/machines/strip_copies.h"
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// The kept quest holds the chapter, 0 to 2, and the step within it. A start of free games moves
// the step on, and the free games of step 3 are the ones with low symbols replaced.
class QuestRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    for (std::string& strip : enter.reels) {
      // The copy is needed because the strip grows in the loop: each chapter's variant must come
      // from the original symbols alone.
      const std::string plain = strip;
      for (int64_t chapter = 0; chapter < kChapters; ++chapter)
        strip += ReplacedStrip(plain, [=](int id) { return InBonusGame(id, chapter); });
    }
    enter.reels.push_back("11,15,12,15,13,15,14,15");  // the jackpot reel
    if (!game.IsInFeature()) enter.extras = Extras(game, LosingJackpotReel(game));
  }

  // A round that wins a jackpot states the jackpot reel as its extras.
  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int64_t &chapter = game.Kept("quest")[0], &step = game.Kept("quest")[1];
    if (spin.free_start) {
      ++step;
      // Each start of free games puts the enemies back to their base values, whatever the last
      // hunt raised them to.
      for (size_t i = 0; i < enemies_.size(); ++i) enemies_[i] = BaseValue(game, i);
    } else if (spin.free_total > 0) {
      // This must precede Hunt: it computes the pays anew, which would drop the hunt's, and it can
      // put an enemy in the centre cell.
      if (step == kLastStep) RemoveLowSymbols(game, spin, chapter);
      Hunt(game, spin);
      // The last free game of step 3 leads to the next chapter, and from chapter 2 back to 0. Its
      // answer already shows the new chapter with step 0.
      if (spin.free_remained == 0 && step == kLastStep) {
        chapter = (chapter + 1) % kChapters;
        step = 0;
      }
    }
    spin.extras = Extras(game, spin.extras ? *spin.extras : LosingJackpotReel(game));
  }

 private:
  static constexpr int kFirstEnemy = 6, kPlayer = 10, kFirstJackpot = 11, kBlank = 15;
  static constexpr int64_t kChapters = 3, kLastStep = 3;
  static constexpr size_t kCentre = 7;

  static int64_t BaseValue(SlotGame& game, size_t enemy) {
    // With a total bet of 100 the four enemies start at 50, 100, 150 and 200.
    return game.TotalBet() / 2 * static_cast<int64_t>(enemy + 1);
  }

  static Numbers LosingJackpotReel(SlotGame& game) {
    int grade = game.Roll(4);
    // The jackpots on both sides of the blank always differ: grade 3 gives 14, 15, 11.
    return {kFirstJackpot + grade, kBlank, kFirstJackpot + (grade + 1) % 4};
  }

  // Enemies take the places of the lowest symbols: of one more with each chapter.
  static int InBonusGame(int id, int64_t chapter) {
    // Chapter 0 turns symbol 1 into 6; chapter 2 turns 1, 2 and 3 into 6, 7 and 8.
    return id <= chapter + 1 ? id + kFirstEnemy - 1 : id;
  }

  static void RemoveLowSymbols(SlotGame& game, slots::SpinData& spin, int64_t chapter) {
    for (int& id : spin.syms) id = InBonusGame(id, chapter);
    spin.pays = game.Reels().Wins(spin.syms, game.TotalBet());
  }

  void Hunt(SlotGame& game, slots::SpinData& spin) {
    int hunted = spin.syms[kCentre];
    for (size_t i = 0; i < enemies_.size(); ++i) {
      int index = static_cast<int>(i);
      // The player in the centre cell catches all four enemies, an enemy there only itself. Each
      // one caught pays its present value and then grows by its base value, such as 50, 100, 150.
      if (hunted != kPlayer && hunted != kFirstEnemy + index) continue;
      spin.pays.push_back({.pos = 1 << kCentre, .pay = enemies_[i], .feature = index + 1});
      enemies_[i] += BaseValue(game, i);
    }
  }

  Numbers Extras(SlotGame& game, Numbers extras) const {
    std::ranges::copy(game.Kept("quest"), std::back_inserter(extras));
    std::ranges::copy(enemies_, std::back_inserter(extras));
    return extras;
  }

  std::array<int64_t, 4> enemies_{};
};

MACHINE_RULES("heroQuest", QuestRules)

}  // namespace
}  // namespace client::practice
