/*
 * Ranks Hold'em hands and splits bets into pots, without any state of its own. BestHoldemHand
 * tries the choices of five cards, has RankFive translate the seven-card ranking for each, and
 * strips the kickers from the winner. FormPots works on stakes alone and names claimants by their
 * index, so the caller must keep the order of the stakes.
 */
#include "practice/tables/holdem/holdem_rules.h"

#include "practice/tables/poker/hands.h"
#include "protocol/Kavrin/SCOREINDEX_SEVEN_CARD.h"

namespace client::practice {

namespace {

using enum Kavrin::Holdem::THOLDEMJOKBO;

// Unlike seven-card poker, the straight from the ace to the five is the lowest one, and suits never
// decide.
HoldemHand RankFive(std::span<const int> cards) {
  using enum Kavrin::SCOREINDEX_SEVEN_CARD;
  HandValue value = RankSevenCard(cards);
  auto hand = [](Kavrin::Holdem::THOLDEMJOKBO rank, int64_t strength) {
    return HoldemHand{rank, strength, {}};
  };
  switch (static_cast<Kavrin::SCOREINDEX_SEVEN_CARD>(value.code)) {
    case N7C_NOPAIR: return hand(THOLDEM_HIGHCARD, value.strength);
    case N7C_ONEPAIR: return hand(THOLDEM_ONE_PAIR, value.strength);
    case N7C_TWOPAIR: return hand(THOLDEM_TWO_PAIR, value.strength);
    case N7C_TRIPLE: return hand(THOLDEM_THREE_OF_A_KIND, value.strength);
    case N7C_BACKS: return hand(THOLDEM_STRAIGH, 0);
    case N7C_STRAIGHT:
    case N7C_MOUNT: return hand(THOLDEM_STRAIGH, value.strength);
    case N7C_FLUSH: return hand(THOLDEM_FLUSH, value.strength);
    case N7C_TITLE: return hand(THOLDEM_FULL_HOUSE, value.strength);
    case N7C_QUADS: return hand(THOLDEM_FOUR_OF_A_KIND, value.strength);
    case N7C_BSFLUSH: return hand(THOLDEM_STRAIGHT_FLUSH, 0);
    case N7C_SFULSH: return hand(THOLDEM_STRAIGHT_FLUSH, value.strength);
    // Every code not listed above ends here, so a new one needs its own case. Equal strength makes
    // these hands tie.
    default: return hand(THOLDEM_ROYALFLUSH, 0);
  }
}

std::vector<int> WithoutKickers(Kavrin::Holdem::THOLDEMJOKBO rank, const std::vector<int>& five) {
  auto rankOf = [](int card) { return card % 13; };
  // A card's remainder by 13 is its rank, from 0 for the two to 12 for the ace. Without a pair
  // only the highest card counts.
  if (rank == THOLDEM_HIGHCARD) return {std::ranges::max(five, {}, rankOf)};
  std::vector<int> matched;
  for (int card : five)
    if (std::ranges::count(five, rankOf(card), rankOf) > 1) matched.push_back(card);
  // K K 7 7 2 leaves K K 7 7. Straights and flushes repeat no rank and are kept whole.
  return matched.empty() ? five : matched;
}

}  // namespace

std::vector<int> HoldemCards(std::string_view words) {
  std::vector<int> cards;
  // Each card takes two characters and a separator. "Kh" becomes 13 * 1 + 11 = 24. Letters outside
  // the two strings are not caught.
  for (size_t i = 0; i + 1 < words.size(); i += 3)
    cards.push_back(static_cast<int>(13 * std::string_view("chds").find(words[i + 1]) +
                                     std::string_view("23456789TJQKA").find(words[i])));
  return cards;
}

HoldemHand BestHoldemHand(std::span<const int> cards) {
  std::optional<HoldemHand> best;
  std::vector<int> five, bestFive;
  for (unsigned chosen = 1; chosen < 1u << cards.size(); ++chosen) {
    // Each bit of the mask picks a card. Seven cards give 21 choices of five; with fewer than five
    // cards, only the full set passes.
    if (std::popcount(chosen) != std::min<ptrdiff_t>(5, std::ssize(cards))) continue;
    five.clear();
    for (size_t i = 0; i < cards.size(); ++i)
      if (chosen >> i & 1) five.push_back(cards[i]);
    if (HoldemHand hand = RankFive(five); !best || hand.Value() > best->Value()) {
      best = hand;
      bestFive = five;
    }
  }
  // Without cards no choice was ever ranked, and value() throws.
  best.value().made = WithoutKickers(best->rank, bestFive);
  return *best;
}

std::vector<Pot> FormPots(std::span<const Stake> stakes) {
  std::set<int64_t> levels;
  int64_t highest = 0;
  for (const Stake& stake : stakes)
    if (!stake.hasFolded) {
      highest = std::max(highest, stake.paid);
      if (stake.isAllIn) levels.insert(stake.paid);
    }
  // Equal all-ins share one level. This one always exists, so even an empty list gives a single
  // pot with no chips.
  levels.insert(highest);

  std::vector<Pot> pots;
  int64_t below = 0;
  for (int64_t level : levels) {
    Pot& pot = pots.emplace_back();
    for (size_t i = 0; i < stakes.size(); ++i) {
      const Stake& stake = stakes[i];
      // The last pot also takes what folded players have paid above it.
      int64_t upToLevel = level == highest ? stake.paid : std::min(stake.paid, level);
      // Say A is all-in with 100, B and C have paid 300, and D folded after 150. The levels are
      // 100 and 300: the first pot takes 400, the second 200 + 200 + 50 = 450.
      pot.chips += std::max<int64_t>(0, upToLevel - below);
      // A player with chips left can still call, so he claims each pot even before he has matched
      // it.
      if (!stake.hasFolded && (!stake.isAllIn || stake.paid >= level)) pot.claimants.push_back(i);
    }
    below = level;
  }
  return pots;
}

}  // namespace client::practice
