/*
 * Turns a hand of cards into a HandValue whose strength is a plain integer, larger for the better
 * hand. Seven-card hands become 13-bit sets of ranks, one for each suit; flushes are judged suit
 * by suit, the rest from the ranks that occur at least once, twice, three or four times, and the
 * strongest result wins. Badugi instead tries each subset of the cards and keeps the strongest
 * without a repeated rank or suit.
 */
#include "practice/tables/poker/hands.h"

#include "protocol/Kavrin/SCOREINDEX_SEVEN_CARD.h"

namespace client::practice {

namespace {

constexpr int kRanks = 13, kAce = 12, kFive = 3;

// --- seven-card poker

using enum Kavrin::SCOREINDEX_SEVEN_CARD;
using RankSet = unsigned;

int Highest(RankSet ranks) { return std::bit_width(ranks) - 1; }
RankSet Only(int rank) { return RankSet{1} << rank; }

// The top card of the best straight; -1: none.
int StraightTop(RankSet ranks) {
  constexpr RankSet kAceToFive = 0x100f;
  // Bit r survives only if ranks r-4 to r are all present: 5-6-7-8-9 (bits 3 to 7) leaves bit 7.
  // The ace-to-five run is tested before the lower runs because it outranks them: A-2-3-4-5-6
  // gives kFive, not the six.
  const RankSet runs = ranks & ranks << 1 & ranks << 2 & ranks << 3 & ranks << 4;
  if (runs & Only(kAce)) return kAce;
  return (ranks & kAceToFive) == kAceToFive ? kFive : Highest(runs);
}

RankSet Top(RankSet ranks, int count) {
  while (std::popcount(ranks) > count) ranks &= ranks - 1;
  return ranks;
}

// Sets of ranks of equal size compare as numbers.
HandValue Made(Kavrin::SCOREINDEX_SEVEN_CARD kind, RankSet first, RankSet second = 0) {
  constexpr std::string_view kNames[] = {
      "TEXT_GCTR_CARD_N7C_NOPAIR", "TEXT_GCTR_CARD_N7C_ONEPAIR",  "TEXT_GCTR_CARD_N7C_TWOPAIR",
      "TEXT_GCTR_CARD_N7C_TRIPLE", "TEXT_GCTR_CARD_N7C_STRAIGHT", "TEXT_GCTR_CARD_N7C_BACKS",
      "TEXT_GCTR_CARD_N7C_MOUNT",  "TEXT_GCTR_CARD_N7C_FLUSH",    "TEXT_GCTR_CARD_N7C_TITLE",
      "TEXT_GCTR_CARD_N7C_QUADS",  "TEXT_GCTR_CARD_N7C_SFULSH",   "TEXT_GCTR_CARD_N7C_SFULSH",
      "TEXT_GCTR_CARD_N7C_CROYAL"};
  // The kind fills the bits from 26 up, first the 13 below them and second the lowest 13, so
  // kickers matter only between hands that are equal in the rest. Codes count from 1 for the
  // names, and codes beyond the list share its last name.
  const int code = static_cast<int>(kind);
  return {code, (int64_t{code} << kRanks | first) << kRanks | second,
          kNames[std::min<size_t>(static_cast<size_t>(code), std::size(kNames)) - 1]};
}

HandValue RankSuit(RankSet ranks, int suit) {
  // Under five cards there is no flush; the default value has strength 0 and loses to what Made
  // returns.
  if (std::popcount(ranks) < 5) return {};
  const int top = StraightTop(ranks);
  if (top == kAce)
    return Made(Kavrin::SCOREINDEX_SEVEN_CARD(static_cast<int>(N7C_CROYAL) + suit), 0);
  if (top == kFive) return Made(N7C_BSFLUSH, 0);
  return top == -1 ? Made(N7C_FLUSH, Top(ranks, 5)) : Made(N7C_SFULSH, Only(top));
}

HandValue RankWithoutSuits(RankSet all, RankSet pairs, RankSet triples, RankSet quads) {
  const RankSet quad = Top(quads, 1), triple = Top(triples, 1), twoPairs = Top(pairs, 2);
  if (quad) return Made(N7C_QUADS, quad, Top(all & ~quad, 1));
  // Ranks in triples are in pairs as well, so a second triple can fill the house: K-K-K-Q-Q-Q
  // gives kings full of queens.
  if (triple && (pairs & ~triple)) return Made(N7C_TITLE, triple, Top(pairs & ~triple, 1));
  if (const int top = StraightTop(all); top != -1)
    return Made(top == kAce ? N7C_MOUNT : top == kFive ? N7C_BACKS : N7C_STRAIGHT, Only(top));
  if (triple) return Made(N7C_TRIPLE, triple, Top(all & ~triple, 2));
  // With three pairs the lowest one stays in all and may give the kicker: A-A-K-K-9-9-5 takes a
  // nine.
  if (std::popcount(pairs) >= 2) return Made(N7C_TWOPAIR, twoPairs, Top(all & ~twoPairs, 1));
  if (pairs) return Made(N7C_ONEPAIR, pairs, Top(all & ~pairs, 3));
  return Made(N7C_NOPAIR, Top(all, 5));
}

// --- Badugi

// The strength of the cards that `chosen` picks; -1 if two of them share a rank or a suit.
int64_t BadugiStrength(std::span<const int> cards, unsigned chosen) {
  RankSet ranks = 0, suits = 0;
  for (size_t i = 0; i < cards.size(); ++i)
    if (chosen >> i & 1) {
      ranks |= Only(cards[i] % kRanks);
      suits |= Only(cards[i] / kRanks);
    }
  const int count = std::popcount(chosen);
  if (std::popcount(ranks) != count || std::popcount(suits) != count) return -1;
  // One more card outweighs whatever rank it adds, and among equal counts the smaller set wins,
  // its highest rank deciding first. A-2-3-4 gives 5 * 8192 - 15 = 40945, A-2-3 only 4 * 8192 - 7
  // = 32761.
  return (int64_t{count + 1} << kRanks) - ranks;
}

unsigned BestBadugiChoice(std::span<const int> cards) {
  // The empty choice scores 8192 and a single card at least 12288, so the result is 0 only when
  // there are no cards.
  unsigned best = 0;
  for (unsigned chosen = 1; chosen < 1u << cards.size(); ++chosen)
    if (BadugiStrength(cards, chosen) > BadugiStrength(cards, best)) best = chosen;
  return best;
}

}  // namespace

HandValue RankSevenCard(std::span<const int> cards) {
  std::array<RankSet, 4> suits{};
  for (int card : cards) suits.at(card / kRanks) |= Only(card % kRanks);
  RankSet all = 0, pairs = 0, triples = 0, quads = 0;
  HandValue best;
  for (int suit = 0; RankSet ranks : suits) {
    // From quads up to all, since each line needs the next set as it was before this suit; the
    // other way round one card would count as a pair, a triple and four of a kind at once.
    quads |= triples & ranks;
    triples |= pairs & ranks;
    pairs |= all & ranks;
    all |= ranks;
    best = std::ranges::max(best, RankSuit(ranks, suit++), {}, &HandValue::strength);
  }
  return std::ranges::max(best, RankWithoutSuits(all, pairs, triples, quads), {},
                          &HandValue::strength);
}

int BestJoker(std::vector<int> cards) {
  std::pair<int64_t, int> best{-1, -1};
  for (int card = 0; card < 4 * kRanks; ++card) {
    if (std::ranges::count(cards, card) > 0) continue;
    cards.push_back(card);
    // Pairs compare by strength and then by card, so among equally good cards the highest number
    // is taken.
    best = std::max(best, {RankSevenCard(cards).strength, card});
    cards.pop_back();
  }
  return best.second;
}

std::vector<int> BadugiCards(std::span<const int> cards) {
  const unsigned best = BestBadugiChoice(cards);
  std::vector<int> counting;
  for (size_t i = 0; i < cards.size(); ++i)
    if (best >> i & 1) counting.push_back(cards[i]);
  std::ranges::sort(counting, {}, [](int card) { return card % kRanks; });
  return counting;
}

HandValue RankBadugi(std::span<const int> cards) {
  constexpr std::string_view kNames[] = {"",
                                         "TEXT_GCTR_CARD_BDC_TOP",
                                         "TEXT_GCTR_CARD_BDC_TWOBASE",
                                         "TEXT_GCTR_CARD_BDC_BASE",
                                         "TEXT_GCTR_CARD_BDC_MADE",
                                         "TEXT_GCTR_CARD_BDC_THIRD",
                                         "TEXT_GCTR_CARD_BDC_SECOND",
                                         "TEXT_GCTR_CARD_BDC_GOLF"};
  // The three best hands have names: A-2-3-4, A-2-3-5 and A-2-4-5.
  constexpr RankSet kGolf = 0b01111, kSecond = 0b10111, kThird = 0b11011;
  RankSet ranks = 0;
  for (int card : BadugiCards(cards)) ranks |= Only(card % kRanks);
  // The counting cards differ in rank, so the number of ranks is the number of cards. The code
  // picks the name, while strength decides who wins.
  const int code = ranks == kGolf     ? 7
                   : ranks == kSecond ? 6
                   : ranks == kThird  ? 5
                                      : std::popcount(ranks);
  return {code, BadugiStrength(cards, BestBadugiChoice(cards)), kNames[code]};
}

}  // namespace client::practice
