/*
 * Checks the payout rules and the chip splitting as plain functions, with no table or screen.
 * Cards are written as text, HandFrom turns them into card numbers, and each row of a case table
 * holds the cards and the gain expected for them.
 */
#include <gtest/gtest.h>

#include "practice/tables/blackjack/blackjack_rules.h"
#include "tables/blackjack/seat/blackjack_chip.h"

namespace client {
namespace {

using namespace practice::BlackjackRules;

// "Ah Td": the ace of hearts and the ten of diamonds.
Hand HandFrom(std::string_view words) {
  // A card is its rank from 0 for the 2 to 12 for the ace, plus 13 for each suit in the order c,
  // h, d, s. So Ah is 12 + 13 = 25 and Td is 8 + 26 = 34. Cards must be exactly one space apart,
  // as the loop steps by three.
  Hand hand;
  for (size_t i = 0; i < words.size(); i += 3)
    hand.cards.push_back(static_cast<int>(std::string_view("23456789TJQKA").find(words[i]) +
                                          13 * std::string_view("chds").find(words[i + 1])));
  return hand;
}

TEST(BlackjackRules, SideBetsPayByTheirTables) {
  // With a stake of 1 the gain is the odds themselves, and -1 is the lost stake. The ace ends a
  // straight at either side, so A 2 3 pays 10, but K A 2 isn't one.
  const std::tuple<const char*, int, int> cases[] = {
      {"9c 9c 9h", 25, 30}, {"9c 9s 2h", 12, -1}, {"9h 9s 2h", 6, -1},  {"9c 9c 2c", 25, 15},
      {"Kc Qc Ac", -1, 40}, {"Ac 2h 3s", -1, 10}, {"Kc Ah 2s", -1, -1}, {"2c 7c Jc", -1, 5}};
  for (auto [cards, pair, plus3] : cases) {
    Hand hand = HandFrom(cards);
    EXPECT_EQ(SettlePair(hand, 1).sideBetGainChip, pair) << cards;
    EXPECT_EQ(Settle21Plus3(hand, hand.cards[2], 1).sideBetGainChip, plus3) << cards;
  }
}

TEST(BlackjackRules, MainBetsInTheCloseCases) {
  // Two blackjacks tie, and one beats a 21 of three cards. A player over 21 loses even if the
  // dealer is over too. Ac Ah 7c counts 11 + 1 + 7 = 19.
  const std::tuple<const char*, const char*, int> cases[] = {
      {"Ac Kc", "As Qs", 0},          {"Ac Jc", "7s 7h 7d", 150}, {"7c 7h 7d", "As Qs", -100},
      {"Kc 6c Qc", "Ks 6s Qs", -100}, {"Ac Ah 7c", "Ks 8s", 100}, {"Ac 7c Kc", "Ks 8s", 0}};
  for (auto [player, dealer, gain] : cases) {
    Hand hand = HandFrom(player);
    hand.bet = 100;
    EXPECT_EQ(Settle(hand, HandFrom(dealer)).ResultChip, gain) << player << " against " << dealer;
  }
}

TEST(BlackjackChips, AnAmountIsSplitIntoPowersOfTen) {
  auto chips = BlackjackChipStackInfo::GetChipValueList;
  EXPECT_EQ(chips(1'032), (std::vector<int64_t>{1'000, 10, 10, 10, 1, 1}));
  // Eight digits of nine give 8 * 9 = 72 chips. One more is past the limit and gives an empty
  // list, as do zero and negative amounts.
  EXPECT_EQ(chips(99'999'999).size(), 72u);
  for (int64_t amount : {100'000'000, 0, -5}) EXPECT_TRUE(chips(amount).empty()) << amount;
}

}  // namespace
}  // namespace client
