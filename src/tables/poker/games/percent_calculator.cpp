/*
 * Counts how often each ranking comes up when a hand is completed with every possible set of
 * unseen cards. Calculate cancels the older requests and starts a HandOdds on its own thread.
 * There StartScore draws the sets recursively through DoWhile, grades each full hand as a bit map,
 * turns the counts into percentages and sets isDone_ last. The caller keeps the shared result and
 * may read percentGrade once IsDone is true.
 */
#include "tables/poker/games/percent_calculator.h"

namespace client {

namespace {

constexpr int cardRow = 4, cardColumn = 13, CardCount = cardRow * cardColumn;

// Sets of ranks: bit 0 is the two, bit 12 the ace.
using Ranks = uint32_t;
// Bits 8 to 12 are ten to ace; bits 0 to 3 with bit 12 are two to five and the ace, which
// HasFiveInARow can't see as a run.
constexpr Ranks kAllRanks = 0x1fff, kTenToAce = 0x1f00, kAceToFive = 0x100f;

bool Holds(Ranks ranks, Ranks wanted) { return (ranks & wanted) == wanted; }
bool HasFiveInARow(Ranks ranks) {
  // A bit survives only if the four above it are set too: five to nine are bits 3 to 7 and leave
  // bit 3.
  return ranks & ranks >> 1 & ranks >> 2 & ranks >> 3 & ranks >> 4;
}

// A hand by suits, and by how often it has each rank.
struct HandShape {
  std::array<Ranks, cardRow> suits{};
  Ranks once = 0, twice = 0, thrice = 0, fourTimes = 0;  // at least

  explicit HandShape(HandOdds::CardMap hand) {
    for (Ranks& suit : suits) {
      suit = static_cast<Ranks>(hand) & kAllRanks;
      hand >>= cardColumn;
      // The highest count goes first, so that each line still sees the counts before this suit.
      // Were `once` updated first, a single king would pass for a pair.
      fourTimes |= thrice & suit;
      thrice |= twice & suit;
      twice |= once & suit;
      once |= suit;
    }
  }

  bool AnySuit(bool (*test)(Ranks)) const { return std::ranges::any_of(suits, test); }
  bool CheckRoyalStraightFlush() const {
    return AnySuit([](Ranks suit) { return Holds(suit, kTenToAce); });
  }
  bool CheckStraightFlush() const {
    return AnySuit([](Ranks suit) { return HasFiveInARow(suit) || Holds(suit, kAceToFive); });
  }
  bool CheckFourCard() const { return fourTimes; }
  // The rank of the triple is in `twice` as well, so a second rank there is the pair. Two triples
  // also pass.
  bool CheckFullHouse() const { return thrice && std::popcount(twice) >= 2; }
  bool CheckFlush() const {
    return AnySuit([](Ranks suit) { return std::popcount(suit) >= 5; });
  }
  bool CheckMount() const { return Holds(once, kTenToAce); }
  bool CheckBack() const { return Holds(once, kAceToFive); }
  bool CheckStraight() const { return HasFiveInARow(once); }
  bool CheckTriple() const { return thrice; }
  bool CheckTwoPaire() const { return std::popcount(twice) >= 2; }
  bool CheckOnePaire() const { return twice; }
};

}  // namespace

// The number of cards to draw is taken from the member, as the parameter has been moved from by
// then. myCards_ must therefore stay declared before canReciveCardCnt.
HandOdds::HandOdds(std::vector<int> myCards, std::vector<int> otherCards, int currentScore,
                   int handSize)
    : myCards_(std::move(myCards)),
      otherCards_(std::move(otherCards)),
      currentScore_(currentScore),
      canReciveCardCnt(handSize - static_cast<int>(myCards_.size())) {}

void HandOdds::StartScore() {
  if (canReciveCardCnt >= 1) CalculatePercent();
  SuccessGrade();
  // The release store pairs with the acquire in IsDone and makes the percentages visible to the
  // reading thread. A cancelled request gets here too, with incomplete counts.
  isDone_.store(true, std::memory_order_release);
}

void HandOdds::CalculatePercent() {
  const std::vector<int> unseen = MakeLeftCardList();
  DoWhile(MakeMyCardMap(myCards_), unseen, canReciveCardCnt);
  MakePercent(Math_Combination(static_cast<int>(unseen.size()), canReciveCardCnt));
}

HandOdds::CardMap HandOdds::MakeMyCardMap(std::span<const int> cards) {
  CardMap map = 0;
  for (int card : cards)
    if (card >= 0 && card < CardCount) map |= CardMap{1} << card;
  return map;
}

std::vector<int> HandOdds::MakeLeftCardList() const {
  const CardMap seen = MakeMyCardMap(myCards_) | MakeMyCardMap(otherCards_);
  std::vector<int> unseen;
  for (int card = 0; card < CardCount; ++card)
    if (!(seen >> card & 1)) unseen.push_back(card);
  return unseen;
}

void HandOdds::DoWhile(CardMap hand, std::span<const int> unseen, int toDraw) {
  if (toDraw == 0) {
    if (auto grade = CheckGrade(hand)) ++countGrade[static_cast<size_t>(*grade)];
    return;
  }
  if (isCancelled_.load(std::memory_order_relaxed)) return;
  // Passing on only the cards behind the drawn one makes each set come up once, whatever its
  // order, which is what Math_Combination counts.
  for (size_t i = 0; i < unseen.size(); ++i)
    DoWhile(hand | CardMap{1} << unseen[i], unseen.subspan(i + 1), toDraw - 1);
}

std::optional<Kavrin::SCOREINDEX_SEVEN_CARD> HandOdds::CheckGrade(CardMap hand) {
  using enum Kavrin::SCOREINDEX_SEVEN_CARD;
  // Tests run from the best hand down, because a better hand often passes the lower ones too: a
  // full house is also a triple. Ace to six counts as N7C_BACKS, since that is asked before the
  // plain straight.
  const HandShape shape(hand);
  if (shape.CheckRoyalStraightFlush()) return N7C_CROYAL;
  if (shape.CheckStraightFlush()) return N7C_SFULSH;
  if (shape.CheckFourCard()) return N7C_QUADS;
  if (shape.CheckFullHouse()) return N7C_TITLE;
  if (shape.CheckFlush()) return N7C_FLUSH;
  if (shape.CheckMount()) return N7C_MOUNT;
  if (shape.CheckBack()) return N7C_BACKS;
  if (shape.CheckStraight()) return N7C_STRAIGHT;
  if (shape.CheckTriple()) return N7C_TRIPLE;
  if (shape.CheckTwoPaire()) return N7C_TWOPAIR;
  if (shape.CheckOnePaire()) return N7C_ONEPAIR;
  return std::nullopt;
}

int64_t HandOdds::Math_Combination(int n, int r) {
  int64_t sets = 1;
  // Multiplying before dividing keeps each step whole: for 45 cards and 2 draws, 45 and then 45 *
  // 44 / 2 = 990. With fewer cards than draws a factor becomes 0, and MakePercent then leaves the
  // percentages alone.
  for (int i = 0; i < r; ++i) sets = sets * (n - i) / (i + 1);
  return sets;
}

void HandOdds::MakePercent(int64_t sets) {
  if (sets == 0) return;
  for (size_t code = 0; code < kGrades; ++code)
    percentGrade[code] = countGrade[code] / static_cast<double>(sets) * 100;
}

void HandOdds::SuccessGrade() {
  // With a present code of 4, codes 0 to 3 get 100 and code 4 keeps its counted share. A code of
  // -1 fills nothing.
  std::fill_n(percentGrade.begin(), std::clamp<int>(currentScore_, 0, kGrades), 100.0);
  // Nothing can change a finished hand.
  if (canReciveCardCnt < 1 && currentScore_ >= 0 && std::cmp_less(currentScore_, kGrades))
    percentGrade.at(static_cast<size_t>(currentScore_)) = 100;
}

// --- threads ------------------------------------------------------------------------------------

PercentCalculator::~PercentCalculator() {
  // All are cancelled before the list is destroyed, where each jthread joins, so they wind down
  // side by side.
  for (Worker& worker : workers_) worker.odds->Cancel();
}

std::shared_ptr<const HandOdds> PercentCalculator::Calculate(std::vector<int> myCards,
                                                             std::vector<int> otherCards,
                                                             int currentScore, int handSize) {
  // Erasing a worker joins its thread, so only finished ones are erased and the main thread isn't
  // held up. Cancelled ones stay until a later call finds them done.
  std::erase_if(workers_, [](const Worker& worker) { return worker.odds->IsDone(); });
  for (Worker& worker : workers_) worker.odds->Cancel();
  auto odds =
      std::make_shared<HandOdds>(std::move(myCards), std::move(otherCards), currentScore, handSize);
  workers_.push_back({odds, std::jthread([odds] { odds->StartScore(); })});
  return odds;
}

}  // namespace client
