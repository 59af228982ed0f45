// The pot of machine 1048 with its pick game, and what the lines of its link board pay.
#include "practice/slots/machine_rules.h"
#include "practice/slots/slot_game.h"

namespace client::practice {
namespace {

// A spin plays the link board first, then counts wilds, and then either plays a pick game or now
// and then stirs the pot. The pot and the wild count last from spin to spin, while the link board
// and its win start afresh with the first answer of a link game. Extras copies the state as it is
// when called, so Spin calls it last.
class BubblePotRules : public MachineRules {
 public:
  void Enter(SlotGame& game, slots::EnterData& enter) override {
    enter.extras = Extras();
    if (enter.link_respin == 0) return;
    if (enter.link_respin_cnt == 0) {  // the game starts again from the base reels
      enter.next_reels = std::exchange(enter.reels, game.Machine().BaseReels().StripsForClient());
    } else {
      enter.syms = board_;
      enter.free_coin = linkWin_;
    }
  }

  void Spin(SlotGame& game, slots::SpinData& spin) override {
    if (spin.link_respin > 0 || spin.link_respin_cnt > 0) PlayLink(game, spin);
    // Respins add no wilds. A pick game on this same spin sets the count back to 0, these wilds
    // included.
    if (spin.link_respin_cnt == 0) wilds_ += std::ranges::count(spin.syms, kWild);
    // Taking the number out of the kept list lets one request start one pick game.
    if (int64_t choices = std::exchange(game.Kept("choices")[0], 0))
      return PlayPick(game, spin, static_cast<size_t>(choices));
    if (spin.link_respin_cnt == 0 && game.Roll(4) == 0) Stir(game, 2 + game.Roll(3));
    spin.extras = Extras();
  }

 private:
  static constexpr int kWild = 12, kRandomJackpot = 17, kFirstJackpot = 18, kBlank = 23;
  static constexpr int kTop = 9, kWon = 100;  // bubbles
  static constexpr size_t kLine = 5, kCells = 15;
  static constexpr size_t kPicks = 16, kLevel = 42, kPotAfterPick = 43, kExtras = 49;

  // --- the pot

  Numbers Extras() const {
    Numbers extras(kExtras);
    PutPot(extras, 0);
    PutPot(extras, kPotAfterPick);
    // 12 wilds give level 2; from 25 wilds on the level stays at 5.
    extras[kLevel] = std::min<int64_t>(wilds_ / 5, 5);
    return extras;
  }

  void PutPot(Numbers& extras, size_t at) const {
    extras[at] = static_cast<int64_t>(inPot_);
    std::ranges::copy(bubbles_, extras.begin() + static_cast<ptrdiff_t>(at) + 1);
  }

  // The top bubble stays first, and those that were won stay outside.
  void Stir(SlotGame& game, size_t inPot) {
    // A won bubble has 100 added to its code. The top bubble never gets that, so the stable
    // partition keeps it at place 0 and `left` is at least 1.
    auto won = std::ranges::stable_partition(bubbles_, [](int code) { return code < kWon; });
    int left = static_cast<int>(won.begin() - bubbles_.begin());
    if (left > 1) std::swap(bubbles_[1], bubbles_[1 + game.Roll(left - 1)]);
    inPot_ = std::min(inPot, static_cast<size_t>(left));
  }

  void PlayPick(SlotGame& game, slots::SpinData& spin, size_t choices) {
    Stir(game, choices);
    // `choices` is not 0 and a bubble is always left, so inPot_ is at least 1 and the subtraction
    // cannot wrap.
    size_t place = game.Kept("top")[0] ? 0 : inPot_ - 1;
    // The last digit sets the grade: 9 gives 1, 27 gives 3 and 45 gives 5.
    int winner = bubbles_[place], grade = 10 - winner % 10;
    Numbers extras = Extras();
    ++extras[kLevel];
    size_t at = kPicks;
    // Both rounds list the winner and the others by chance. With the entry after the loop the
    // winner appears three times, any other bubble at most twice.
    for (int round = 0; round < 2; ++round)
      for (size_t i = 0; i < inPot_; ++i)
        if (i == place || game.Roll(2) == 0) extras[at++] = bubbles_[i];
    extras[at] = winner;
    spin.pays.push_back({.pay = game.WinJackpot(grade), .jp = grade, .feature = 2});

    wilds_ = 0;
    if (winner == kTop) {
      // Winning the top bubble brings the others back: 127 becomes 27 again.
      for (int& code : bubbles_) code %= kWon;
    } else {
      bubbles_[place] += kWon;
    }
    // This comes after the codes have changed, so the new pot leaves the winner out, while place 0
    // of the extras keeps the pot that was played.
    Stir(game, 3);
    PutPot(extras, kPotAfterPick);
    spin.extras = extras;
  }

  // --- the link board

  void PlayLink(SlotGame& game, slots::SpinData& spin) {
    if (spin.link_respin_cnt == 0) {
      board_.assign(kCells, 0);
      linkWin_ = 0;
    }
    for (size_t cell = 0; cell < kCells; ++cell) {
      // Held symbols cover what the round states before new ones are stored, so the answer shows
      // the board as it was before the fall.
      if (board_[cell] != 0) spin.syms[cell] = board_[cell];
      if (spin.syms[cell] >= kRandomJackpot) board_[cell] = spin.syms[cell];
    }
    // After the fall the full lines are the lowest ones, and no line can follow them.
    Fall();
    size_t first = kCells;
    while (first > 0 && std::ranges::count(std::span(board_).subspan(first - kLine, kLine), 0) == 0)
      first -= kLine;
    for (size_t cell = first; cell < kCells; ++cell)
      Collect(game, spin, std::exchange(board_[cell], 0),
              static_cast<int>((kCells - first) / kLine));
    Fall();
  }

  void Fall() {
    // With three rows a symbol falls two at most, and one pass from the bottom up moves a top
    // symbol over two empty cells by just one.
    for (int step = 0; step < 2; ++step)
      for (size_t cell = kCells; cell-- > kLine;)
        if (board_[cell] == 0) std::swap(board_[cell], board_[cell - kLine]);
  }

  void Collect(SlotGame& game, slots::SpinData& spin, int symbol, int lines) {
    constexpr int kCoinBets[] = {1, 2, 3, 5, 10};  // as the description's direct pays
    if (symbol == kBlank) return;
    slots::Pay pay{.mul = lines, .feature = 3};
    if (symbol > kBlank) {
      // Symbol 26 pays 3 bets, so 6 when two lines are full; 28 and above share the last entry.
      pay.pay = game.TotalBet() * kCoinBets[std::min(symbol - kBlank - 1, 4)] * lines;
    } else {
      pay.jp = symbol == kRandomJackpot ? 4 + game.Roll(2) : symbol - kFirstJackpot + 1;
      pay.pay = game.WinJackpot(pay.jp) * lines;
    }
    linkWin_ += pay.pay;
    spin.pays.push_back(pay);
  }

  std::array<int, 5> bubbles_{kTop, 27, 45, 18, 36};  // those in the pot first
  size_t inPot_ = 3;
  int64_t wilds_ = 0;       // since the last pick game
  std::vector<int> board_;  // 0: an empty cell
  int64_t linkWin_ = 0;
};

MACHINE_RULES("bubblePot", BubblePotRules)

}  // namespace
}  // namespace client::practice
