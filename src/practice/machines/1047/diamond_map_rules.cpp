// The diamond gauge and the map of machine 1047, with its wheel and its sticky wilds.
#include "practice/machines/strip_copies.h"
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Paid spins fill the gauge, and a full gauge moves the map on by a step. A step that ends a stage
// starts free spins with sticky wilds; the others turn a wheel, whose wins add coins now and free
// spins to the end of the stage.
class DiamondMapRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    for (std::string& strip : enter.reels)
      strip += ReplacedStrip(strip, [](int id) { return id == kDiamond ? kFiller : id; });
    if (!game.IsInFeature()) enter.extras = Extras(game, false);
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    bool isPaid = game.NextSpinKind() == SlotGame::SpinKind::Paid;
    isPaid ? CollectDiamonds(game, spin) : PayWithStickyWilds(game, spin);
    if (spin.free_start) mode_ = kScatterFreeSpins;
    // The pays are already computed, so a gold scatter acts as a sticky wild only from the next
    // spin on.
    for (size_t cell = 0; spin.free_total > 0 && cell < spin.syms.size(); ++cell)
      if (spin.syms[cell] == kGoldScatter) stickyWilds_ |= int64_t{1} << cell;

    int64_t& step = game.Kept("step")[0];
    // If the same spin starts scatter free spins, the full gauge is kept and the step waits for a
    // later paid spin.
    bool startsPot = isPaid && !spin.free_start && game.Kept("diamonds")[0] >= kFullGauge;
    Numbers wheel;
    if (startsPot) ++step;
    if (startsPot && step == kStageEnds[StageOf(step)])
      StartMapFreeSpins(game, spin);
    else if (startsPot)
      wheel = TurnWheel(game, spin);

    // The last answer of the last step still names that step, but describes the new map.
    bool endsMap = mode_ == kMapFreeSpins && spin.free_remained == 0 && step == kSteps;
    if (endsMap) wonSpins_ = {};
    spin.extras = Extras(game, startsPot);
    std::ranges::copy(wheel, std::back_inserter(*spin.extras));

    if (endsMap) step = 0;
    // Cleared only after the extras are built, so this answer still shows the full gauge.
    if (startsPot) game.Kept("diamonds")[0] = 0;
    // While free spins remain, the mode, the wilds and the counted bets must survive: map free
    // spins pay by the average of those bets. Scatter free spins leave the counts alone even when
    // they end.
    if (spin.free_remained > 0) return;
    if (startsPot || mode_ == kMapFreeSpins) countedSpins_ = countedBets_ = 0;
    mode_ = stickyWilds_ = 0;
  }

 private:
  static constexpr int kFiller = 9, kGoldScatter = 14, kDiamond = 15, kWild = 42;
  static constexpr int64_t kScatterFreeSpins = 1, kMapFreeSpins = 2;
  static constexpr int64_t kFullGauge = 20, kSteps = 25, kBaseSpins = 4;
  // By stage: its last step, its multiplier step, and the cells of its sticky wilds.
  static constexpr int64_t kStageEnds[] = {3, 7, 12, 18, kSteps};
  // The index counts from 0 within the stage; -1 matches no step, so the second stage has no
  // multiplier step.
  static constexpr int64_t kMultiplierIndexes[] = {1, -1, 2, 3, 4}, kMultiplier = 2;
  // Bit n stands for cell n: 0x1080 covers cells 7 and 12.
  static constexpr int64_t kStageWilds[] = {0x80, 0x1080, 0x140, 0x2940, 0x39c0};

  static size_t StageOf(int64_t step) {
    // Counts the stages that end before the step: step 7 is still in stage 1, step 8 in stage 2.
    // Steps above 25 count as 25, which keeps the result a valid index.
    return static_cast<size_t>(std::ranges::count_if(
        kStageEnds, [&](int64_t end) { return end < std::min(step, kSteps); }));
  }
  int64_t FreeSpinsOf(size_t stage) const { return kBaseSpins + wonSpins_[stage]; }
  // The max avoids a division by zero, so the average is 0 when no spin has been counted.
  int64_t AverageBet() const { return countedBets_ / std::max<int64_t>(countedSpins_, 1); }

  // The lowest bet has the gauge locked, so it gets diamonds only in a round that is asked for.
  void CollectDiamonds(SlotGame& game, slots::SpinData& spin) {
    if (game.TotalBet() == game.Machine().bets.front() && game.RoundName().empty()) {
      std::ranges::replace(spin.syms, kDiamond, kFiller);
      return;
    }
    game.Kept("diamonds")[0] += std::ranges::count(spin.syms, kDiamond);
    ++countedSpins_;
    countedBets_ += game.TotalBet();
  }

  void PayWithStickyWilds(SlotGame& game, slots::SpinData& spin) const {
    std::ranges::replace(spin.syms, kDiamond, kFiller);
    // The wilds go on a copy that serves only for the pays. The answer keeps the symbols that
    // landed, with fillers for diamonds.
    std::vector<int> covered = spin.syms;
    for (size_t cell = 0; cell < covered.size(); ++cell)
      if (stickyWilds_ >> cell & 1) covered[cell] = kWild;
    spin.pays = game.Reels().Wins(covered, mode_ == kMapFreeSpins ? AverageBet() : game.TotalBet());
  }

  void StartMapFreeSpins(SlotGame& game, slots::SpinData& spin) {
    size_t stage = StageOf(game.Kept("step")[0]);
    mode_ = kMapFreeSpins;
    stickyWilds_ = kStageWilds[stage];
    // Spin has by now done its check of free_start, so setting it here doesn't turn the mode into
    // that of scatter free spins.
    spin.free_start = true;
    spin.free_total = spin.free_remained = static_cast<int>(FreeSpinsOf(stage));
  }

  // Returns the extras that describe the wheel.
  Numbers TurnWheel(SlotGame& game, slots::SpinData& spin) {
    constexpr int kWedges = 8;
    int64_t step = game.Kept("step")[0];
    size_t stage = StageOf(step);
    // Step 10 is in stage 2, which follows step 7, so its index is 10 - 1 - 7 = 2, the multiplier
    // step of that stage.
    int64_t indexInStage = step - 1 - (stage == 0 ? 0 : kStageEnds[stage - 1]);
    // The first eight wedges are free spins, the last eight are coins in average bets. A
    // multiplier step doubles both.
    Numbers wheel = {1, 2, 1, 3, 1, 2, 1, 2, /* coins */ 2, 5, 3, 10, 2, 4, 3, 20};
    if (indexInStage == kMultiplierIndexes[stage])
      for (int64_t& value : wheel) value *= kMultiplier;
    int inner = game.Roll(kWedges), outer = game.Roll(kWedges);
    wonSpins_[stage] += wheel[inner];
    spin.pays.push_back({.pay = wheel[kWedges + outer] * AverageBet(), .feature = 1});
    // The wedges that won are appended after the doubling, as plain indexes from 0 to 7.
    wheel.insert(wheel.end(), {inner, outer});
    return wheel;
  }

  Numbers Extras(SlotGame& game, bool startsPot) const {
    int64_t step = game.Kept("step")[0];
    Numbers extras(std::begin(kStageWilds), std::end(kStageWilds));
    std::ranges::copy(kMultiplierIndexes, std::back_inserter(extras));
    extras.insert(extras.end(), std::size(kStageEnds), kMultiplier);
    // The free spins are those of the stage that the next step belongs to: after step 3 they are
    // already those of stage 1.
    extras.insert(extras.end(), {step, FreeSpinsOf(StageOf(step + 1))});
    // One entry for each of the 25 steps: the free spins at the end of a stage, 0 elsewhere.
    for (int64_t each = 1; each <= kSteps; ++each)
      extras.push_back(each == kStageEnds[StageOf(each)] ? FreeSpinsOf(StageOf(each)) : 0);
    extras.insert(extras.end(), {game.Kept("diamonds")[0], kFullGauge, countedSpins_, countedBets_,
                                 stickyWilds_, startsPot, mode_});
    return extras;
  }

  std::array<int64_t, std::size(kStageEnds)> wonSpins_{};  // on the wheels of each stage
  int64_t countedSpins_ = 0, countedBets_ = 0;             // since the last step
  int64_t mode_ = 0, stickyWilds_ = 0;                     // of the free spins that run
};

MACHINE_RULES("diamondMap", DiamondMapRules)

}  // namespace
}  // namespace client::practice
