// The extra reel and the offers of machine 1055.
#include "engine/text/text.h"
#include "practice/slots/machine_rules.h"

namespace client::practice {
namespace {

// Adds a reel of three symbols to each spin, whose middle one does nothing, multiplies the wins or
// opens a series of prize offers. Spin stores the first offer and marks the game as waiting;
// Special then pays the offer or replaces it with the next. Both work on extras_, which is the
// last answer and also the state that the next step reads.
class OfferRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    std::vector<std::string> strip;
    for (int id : kStrip) strip.push_back(std::to_string(id));
    enter.reels.push_back(text::Join(strip, ","));
    if (game.AwaitsSpecial()) enter.extras = extras_;
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    int64_t wanted = std::exchange(game.Kept("extra")[0], 0);
    // Rolls again until the middle fits. Without a wanted symbol it must be 12 or less, so the
    // scatter and the multipliers above 4 appear only on request. A wanted symbol has to be on the
    // strip, or the loop would not end.
    size_t middle = 0;
    do middle = static_cast<size_t>(game.Roll(kStrip.size()));
    while (wanted != 0 ? kStrip[middle] != wanted : kStrip[middle] > kLastPlainMultiplier);
    extras_.clear();
    // Starts one place above the middle and wraps around: middle 0 shows places 22, 0 and 1.
    for (size_t i = middle + kStrip.size() - 1; extras_.size() < 3; ++i)
      extras_.push_back(kStrip[i % kStrip.size()]);

    if (kStrip[middle] == kScatter) {
      game.AwaitSpecial(true);
      forcedTiles_ = std::exchange(game.Kept("tiles"), {0});
      Offer(game, 0);
    } else if (kStrip[middle] != kBlank) {
      spin.allwins_mul = kMultipliers.at(kStrip[middle] - kBlank - 1);
    }
    spin.extras = extras_;
  }

  // False means that the act was refused and nothing has changed. After offer 4 only "take" is
  // left.
  bool Special(SlotGame& game, slots::SpecialData& answer) override {
    if (!game.AwaitsSpecial()) return false;
    if (answer.act == "take") {
      game.Pay(extras_[kPrize]);
      game.AwaitSpecial(false);
    } else if (answer.act == "try" && extras_[kOffer] < kLastOffer) {
      Offer(game, extras_[kOffer] + 1);
    } else {
      return false;
    }
    answer.extras = extras_;
    return true;
  }

 private:
  enum { kTiles = 3, kSelected = 15, kPrize = 19, kOffer, kCards, kWheel = 24, kBestPlay };
  static constexpr int kExtras = 27, kBlank = 9, kLastPlainMultiplier = 12, kScatter = 17;
  static constexpr int kCardTile = 555, kWheelTile = 666, kLastOffer = 4;
  static constexpr std::array kMultipliers{2, 3, 4, 5, 10, 25, 50};
  static constexpr std::array kStrip{9, 10, 9, 9,  11, 9, 9,  17, 9, 12, 9, 13,
                                     9, 10, 9, 14, 9,  9, 15, 9,  9, 16, 9};
  // In total bets; the client shows them times its five lines.
  static constexpr std::array kBoard{kCardTile, 50, kWheelTile, 20, 10, 10, 5, 4, 4, 2, 1, 1};

  void Offer(SlotGame& game, int64_t number) {
    // Keeps the three reel symbols and drops the former offer; the second resize fills the rest
    // with zeros, so unused tile places read 0.
    extras_.resize(kTiles);
    extras_.insert(extras_.end(), kBoard.begin(), kBoard.end());
    extras_.resize(kExtras);
    extras_[kOffer] = number;
    for (size_t card = 0; card < 3; ++card) extras_[kCards + card] = 2 + game.Roll(20);
    extras_[kWheel] = 2 + game.Roll(6);

    Numbers tiles = number == 0 && forcedTiles_[0] != 0 ? forcedTiles_ : DrawTiles(game);
    std::ranges::copy(tiles, extras_.begin() + kSelected);
    // Only the first card counts. Tiles 555, 10 and 666 with a first card of 12 and a wheel of 3
    // give (12 + 10) * 3 = 66 total bets.
    int64_t bets = 0;
    for (int64_t tile : tiles)
      if (tile != kWheelTile) bets += tile == kCardTile ? extras_[kCards] : tile;
    if (std::ranges::count(tiles, kWheelTile) > 0) bets *= extras_[kWheel];
    extras_[kPrize] = bets * game.TotalBet();
    extras_[kBestPlay] = bets >= 40 - 5 * number;  // the fewer offers are left, the less will do
  }

  // At least two, so that the wheel has something to multiply.
  static Numbers DrawTiles(SlotGame& game) {
    Numbers left(kBoard.begin(), kBoard.end()), tiles;
    for (int count = 2 + game.Roll(3); count > 0; --count) {
      auto tile = left.begin() + game.Roll(static_cast<int>(left.size()));
      tiles.push_back(*tile);
      left.erase(tile);
    }
    return tiles;
  }

  Numbers extras_;  // of the last answer
  Numbers forcedTiles_;
};

MACHINE_RULES("offers", OfferRules)

}  // namespace
}  // namespace client::practice
