// The map, the vaults and the jackpot words of machine 1049.
#include "engine/text/text.h"
#include "practice/slots/machine_rules.h"
#include "practice/slots/slot_game.h"

namespace client::practice {
namespace {

// A spin changes the vaults, then the words, then the map, and copies all of them into the extras
// afterwards, so the answer shows the state after the spin. The gauge and the step live in the
// game's kept lists; vaults, words and prizes live here. The kept list "bonuses" holds pairs of
// type and value and is emptied when read, so a bonus pays once.
class VaultRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    if (!game.IsInFeature()) features_ = 0;
    enter.extras = Extras(game);
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    FillVaults(game, spin);
    Numbers bonuses = std::exchange(game.Kept("bonuses"), {});
    for (size_t i = 0; i + 1 < bonuses.size(); i += 2)
      PayBonus(game, spin, bonuses[i], bonuses[i + 1]);
    Numbers megaBonus = AdvanceMap(game, spin);

    Numbers& extras = spin.extras.emplace(Extras(game));
    // The six floors have 24 boxes of two numbers each, and six picks follow: 54 numbers, which
    // end just before kPrizes.
    std::ranges::copy(megaBonus, extras.begin() + kMegaBonus);
    MarkNudges(game, spin);
    extras[kMystery] = spin.free_start;
    // The count must be stored before the pairs are appended, since back() would then be another
    // place.
    extras.back() = std::ssize(bonuses) / 2;
    if (extras.back() > 0) extras.insert(extras.end(), bonuses.begin(), bonuses.end());
  }

 private:
  enum { kMegaBonus = 5, kPrizes = 59, kVaults = 84, kWords = 87, kFeatures = 91, kNudges = 93 };
  enum { kMystery = 98, kExtras = 100 };
  enum Box { kCoin = 1, kMultiple, kWinAll, kEnd };
  static constexpr int kHigh = 11, kRedVault = 21, kSteps = 25, kChapter = 5, kGoal = 30;

  Numbers Extras(SlotGame& game) {
    Numbers extras(kExtras);
    extras[0] = game.Kept("step")[0];
    extras[1] = game.Kept("gauge")[0];
    extras[2] = kGoal;
    std::ranges::copy(prizes_, extras.begin() + kPrizes);
    std::ranges::copy(vaults_, extras.begin() + kVaults);
    std::ranges::copy(words_, extras.begin() + kWords);
    extras[kFeatures] = features_;
    return extras;
  }

  // Only a named round opens a vault.
  void FillVaults(SlotGame& game, const slots::SpinData& spin) {
    if (spin.free_total == 0) features_ = 0;
    if (spin.free_start) {
      // A bit mask: 5 opens the vaults 0 and 2. The words start empty with each free game, before
      // this spin's own bonuses are added.
      features_ = game.Kept("opens")[0];
      words_ = {};
    }
    for (size_t i = 0; i < vaults_.size(); ++i) {
      // Vault i fills from symbol 21 + i, one level at a time up to 4, and stays at 0 while its
      // feature runs.
      bool hasLanded = std::ranges::count(spin.syms, kRedVault + static_cast<int>(i)) > 0;
      if (features_ >> i & 1)
        vaults_[i] = 0;
      else if (hasLanded && vaults_[i] < 4 && game.Roll(3) == 0)
        ++vaults_[i];
    }
  }

  // Type 1 pays its value at once. Types 3 to 6 add a letter to the word of grade 0 to 3, where
  // the value is the letter's place: type 4 with value 2 sets bit 2 of word 1.
  void PayBonus(SlotGame& game, slots::SpinData& spin, int64_t type, int64_t value) {
    if (type == 1) spin.pays.push_back({.pay = value, .feature = 2});
    if (type < 3) return;
    int grade = static_cast<int>(type) - 3;
    int64_t& word = words_.at(grade);
    // The word of grade 3 has four letters, the others five. A letter that is already there
    // changes nothing, and a full word is cleared at once, so it cannot pay twice.
    if ((word |= int64_t{1} << value) != (grade == 3 ? 0b1111 : 0b11111)) return;
    word = 0;
    spin.pays.push_back({.pay = game.WinJackpot(grade), .jp = grade, .feature = 2});
  }

  // Returns the boxes and picks of a mega bonus, if the step has one.
  Numbers AdvanceMap(SlotGame& game, slots::SpinData& spin) {
    int64_t &gauge = game.Kept("gauge")[0], &step = game.Kept("step")[0];
    // The first bet in the machine's list adds no points.
    if (game.TotalBet() > game.Machine().bets.front())
      gauge += std::ranges::count(spin.syms, kHigh);
    if (gauge < kGoal) return {};
    Numbers megaBonus;
    // Every fifth step deals a mega bonus. The others pay by their place: step 0 pays 3 bets, step
    // 7 pays 10.
    int64_t prize =
        (step + 1) % kChapter == 0 ? DealMegaBonus(game, megaBonus) : game.TotalBet() * (3 + step);
    spin.pays.push_back({.pay = prize, .feature = 1});
    // Prizes of an earlier lap stay until the step is reached again.
    prizes_.at(step) = prize;
    step = (step + 1) % kSteps;
    // Points above the goal are lost.
    gauge = 0;
    return megaBonus;
  }

  // Appends the boxes of all floors and then the picks, and returns the prize. Floors after an end
  // are dealt too, so the list keeps its length.
  static int64_t DealMegaBonus(SlotGame& game, Numbers& extras) {
    const std::vector<Box> floors[] = {{kCoin, kCoin, kCoin, kCoin, kWinAll},
                                       {kCoin, kCoin, kMultiple, kMultiple, kWinAll},
                                       {kCoin, kCoin, kMultiple, kEnd},
                                       {kCoin, kMultiple, kWinAll, kEnd},
                                       {kCoin, kMultiple, kEnd},
                                       {kCoin, kCoin, kMultiple}};
    int64_t coins = 0, multiple = 0;
    bool hasEnded = false;
    Numbers picks;
    for (const std::vector<Box>& floor : floors) {
      auto pick = static_cast<size_t>(game.Roll(static_cast<int>(floor.size())));
      // Read before the boxes are opened, so an end stops the floors after this one and not the
      // floor itself.
      bool isPlayed = !hasEnded;
      picks.push_back(isPlayed ? static_cast<int64_t>(pick) + 1 : 0);
      for (size_t i = 0; i < floor.size(); ++i) {
        int64_t value = floor[i] == kCoin ? game.TotalBet() * (1 + game.Roll(4)) : 2;
        extras.insert(extras.end(), {floor[i], value});
        // Picking kWinAll takes the whole floor, an end included.
        if (!isPlayed || (i != pick && floor[pick] != kWinAll)) continue;
        if (floor[i] == kCoin) coins += value;
        if (floor[i] == kMultiple) multiple += value;
        hasEnded |= floor[i] == kEnd;
      }
    }
    extras.insert(extras.end(), picks.begin(), picks.end());
    // Multiples add up: coins of 7 bets with two multiples pay 7 * 4 = 28 bets. Without one the
    // coins count once.
    return coins * std::max<int64_t>(multiple, 1);
  }

  // A purple reel that shows its whole stack of wilds has stopped two places beside it.
  static void MarkNudges(SlotGame& game, slots::SpinData& spin) {
    constexpr size_t kReels = 5, kStack = 6;
    if (spin.syms.size() != kReels * kStack) return;
    spin.reel_stops.assign(kReels, 0);
    for (size_t reel = 0; reel < kReels; ++reel) {
      // Cells run row by row, so these are the top and the bottom cell of the reel.
      if (spin.syms[reel] != 41 || spin.syms[reel + kReels * (kStack - 1)] != 41) continue;
      std::vector<std::string> strip = text::Split(game.Reels().StripsForClient()[reel], ",");
      // The first run of six wilds on the strip counts: one that begins at place 40 gives stop 42.
      auto stack = std::ranges::search_n(strip, kStack, std::string("41"));
      spin.reel_stops[reel] = static_cast<int>(stack.begin() - strip.begin()) + 2;
      (*spin.extras)[kNudges + reel] = 1;
    }
  }

  int64_t features_ = 0;  // of the free game that runs
  std::array<int64_t, 3> vaults_{};
  std::array<int64_t, 4> words_{};
  std::array<int64_t, kSteps> prizes_{};
};

MACHINE_RULES("vaults", VaultRules)

}  // namespace
}  // namespace client::practice
