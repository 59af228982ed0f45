/*
 * Checks hold'em arithmetic on fixed cards and amounts, without entering a table. HoldemCards
 * turns words such as "Ac Kd" into numbers, from which the practice side finds the best hand and
 * the client side makes names and starting-hand classes; stakes and chips are plain amounts. The
 * tests share no state, and the one that expects English words starts an app and sets its locale
 * first.
 */
#include <gtest/gtest.h>

#include "practice/tables/holdem/holdem_rules.h"
#include "tables/holdem/seats/holdem_hands.h"
#include "tables/holdem/table/holdem_game_manager.h"
#include "tables/holdem/table/holdem_table_views.h"
#include "test_app.h"

namespace client {
namespace {

using enum THOLDEMJOKBO;
using practice::HoldemCards;
using Amounts = std::vector<int64_t>;

TEST(HoldemRules, HandsRankInTheirOrder) {
  // Each hand must beat the one before it, also within a rank. Nines and sevens with a pair of
  // fives use a five as kicker, so a six beats them; A-2-3-4-5 is a straight to the five and loses
  // to one to the six.
  const std::pair<std::string_view, THOLDEMJOKBO> ascending[] = {
      {"Ac Kd 9h 7s 5c 3d 2h", THOLDEM_HIGHCARD},
      {"2c 2d 9h 7s 5c Jd Kh", THOLDEM_ONE_PAIR},
      {"2c 2d 9h 7s 5c Jd Ah", THOLDEM_ONE_PAIR},
      {"9c 9d 7h 7s 5c 5d 2h", THOLDEM_TWO_PAIR},
      {"9c 9d 7h 7s 6c 3d 2h", THOLDEM_TWO_PAIR},
      {"2c 2d 2h 7s 5c Jd Kh", THOLDEM_THREE_OF_A_KIND},
      {"Ac 2d 3h 4s 5c Jd Kh", THOLDEM_STRAIGH},
      {"Ac 2d 3h 4s 5c 6d Kh", THOLDEM_STRAIGH},
      {"Ac Kd Qh Js Tc 2d 3h", THOLDEM_STRAIGH},
      {"2c 3c 4c 5c 7c 6d Kh", THOLDEM_FLUSH},
      {"2c 2d 2h Ks Kc Jd Jh", THOLDEM_FULL_HOUSE},
      {"3c 3d 3h 2s 2c 2d Jh", THOLDEM_FULL_HOUSE},
      {"2c 2d 2h 2s Kc Kd Kh", THOLDEM_FOUR_OF_A_KIND},
      {"Ac 2c 3c 4c 5c Kc Kh", THOLDEM_STRAIGHT_FLUSH},
      {"Ac 2c 3c 4c 5c 6c Kh", THOLDEM_STRAIGHT_FLUSH},
      {"Ac Kc Qc Jc Tc 9c 2h", THOLDEM_ROYALFLUSH}};
  std::pair<int, int64_t> below{-1, 0};
  for (auto [cards, rank] : ascending) {
    practice::HoldemHand hand = practice::BestHoldemHand(HoldemCards(cards));
    EXPECT_EQ(hand.rank, rank) << cards;
    EXPECT_GT(hand.Value(), below) << cards;
    below = hand.Value();
  }
  // Suits break no ties, and five cards are enough: this equals the club royal flush found among
  // seven.
  EXPECT_EQ(practice::BestHoldemHand(HoldemCards("As Ks Qs Js Ts")).Value(), below);
}

// The all-ins cut the stakes at 100, 250 and 400. Five players pay 100 each (500), then 150, 50,
// 150 and 150 (500), then 150 twice (300). The folded 150 adds chips but neither a cut nor a
// claimant.
TEST(HoldemRules, EachOutbidAllInEndsAPot) {
  std::vector<practice::Stake> stakes = {{.paid = 100, .isAllIn = true},
                                         {.paid = 250, .isAllIn = true},
                                         {.paid = 150, .hasFolded = true},
                                         {.paid = 400, .isAllIn = true},
                                         {.paid = 400}};
  Amounts chips;
  std::vector<std::vector<size_t>> claimants;
  for (const practice::Pot& pot : practice::FormPots(stakes)) {
    chips.push_back(pot.chips);
    claimants.push_back(pot.claimants);
  }
  EXPECT_EQ(chips, (Amounts{500, 500, 300}));
  EXPECT_EQ(claimants, (std::vector<std::vector<size_t>>{{0, 1, 3, 4}, {1, 3, 4}, {3, 4}}));
}

TEST(HoldemWords, HandsAreNamedByTheirHighestCards) {
  TestApp app;
  app.SetLocale("en");
  EXPECT_EQ(holdem::HandName(THOLDEM_STRAIGH, HoldemCards("Ac 2d 3h 4s 5c")), "5 Straight");
  EXPECT_EQ(holdem::HandName(THOLDEM_STRAIGH, HoldemCards("Ac Kd Qh Js Tc")), "A Straight");
  // The higher rank is named first, even though the twos are the three of a kind.
  EXPECT_EQ(holdem::HandName(THOLDEM_FULL_HOUSE, HoldemCards("2c 2d 2h Ks Kc")), "K, 2 Full house");
  EXPECT_EQ(holdem::SkinOf(13), "Heart_2");
  EXPECT_EQ(holdem::SkinOf(52), "Clover_2");
}

TEST(HoldemWords, StartingHandsAreClassedByRanksAndSuit) {
  const std::pair<std::string_view, int> cases[] = {{"As Ks", 1}, {"Kd As", 2}, {"Jh Qh", 3},
                                                    {"Qh Jd", 5}, {"2c 2d", 7}, {"Ac 5c", 5},
                                                    {"Ac 5d", 9}, {"5s 4h", 8}};
  for (auto [words, expected] : cases) {
    std::vector<int> cards = HoldemCards(words);
    // The order of the two cards must not matter, but the suit does: ace-five is class 5 suited
    // and 9 offsuit.
    EXPECT_EQ(holdem::StartingHandClass(cards[0], cards[1]), expected) << words;
  }
}

TEST(HoldemChips, UnitsFollowTheBlindAndStacksAreCut) {
  EXPECT_EQ(HoldemGameManager::ChipUnitsOf(false, 1'050), (Amounts{100, 1'000, 10'000, 100'000}));
  EXPECT_EQ(HoldemGameManager::ChipUnitsOf(true, 500).back(), 10'000'000);
  const Amounts units{10, 100, 1'000, 10'000};
  // The full amount needs ten chips: one, two, three and four from the largest unit down. The
  // limit of eight drops two tens, leaving 12,320, listed from small to large.
  EXPECT_EQ(holdem::LargestChipsOf(12'340, units, 8),
            (Amounts{10, 10, 100, 100, 100, 1'000, 1'000, 10'000}));
  // The limit must also stop the cutting of an amount that would need far more chips than could be
  // held.
  EXPECT_EQ(holdem::SmallestChipsOf(INT64_MAX, units, 100).size(), 100u);
  EXPECT_TRUE(holdem::LargestChipsOf(-500, units, 8).empty());
}

}  // namespace
}  // namespace client
