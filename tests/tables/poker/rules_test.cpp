// The operator's rankings and pots, and the client's odds.
#include "engine/text/text.h"
#include "practice/tables/poker/hands.h"
#include "practice/tables/poker/pots.h"
#include "tables/poker/games/percent_calculator.h"
#include "tables/poker/games/seven_card_controllers.h"
#include "test_app.h"

namespace client {
namespace {

using namespace practice;

// "As Td 2c"; `ranks` lists a suit in the order of its numbers.
std::vector<int> Cards(std::string_view words, std::string_view ranks = "23456789TJQKA") {
  // A card's number is 13 times its suit, in the order c, h, d, s, plus the place of its rank in
  // `ranks`. "As" is 3 * 13 + 12 = 51 and "Td" is 2 * 13 + 8 = 34. With the ace first, as for
  // Badugi, "As" becomes 39.
  std::vector<int> cards;
  for (const std::string& word : text::Split(words, " ", text::Empty::Skip))
    cards.push_back(
        static_cast<int>(std::string_view("chds").find(word[1]) * 13 + ranks.find(word[0])));
  return cards;
}

struct Ranked {
  std::string_view cards;
  int code;
};

TEST(PokerRules, SevenCardHandsRankInThisOrder) {
  // From the weakest to the strongest. Neighbours with the same code differ in their cards, so the
  // strength has to tell them apart where the code doesn't.
  constexpr Ranked kRising[] = {
      {"2c 3d 4h 5s 7c 9d Jh", 1},  {"2c 3d 4h 6s 7c 9d Ah", 1},  {"2c 2d 4h 6s 7c 9d Kh", 2},
      {"2c 2d 4h 6s 7c 9d Ah", 2},  {"3c 3d 4h 6s 7c 9d Jh", 2},  {"2c 2d 9h 9s Kc Kd 3h", 3},
      {"2c 2d 9h 9s Kc Kd 4h", 3},  {"2c 2d 2h 6s 7c 9d Jh", 4},  {"2c 3d 4h 5s 6c 9d 9h", 5},
      {"9c Td Jh Qs Kc 2d 2h", 5},  {"Ac 2d 3h 4s 5c 9d 9h", 6},  {"Ac Kd Qh Js Tc 9d 9h", 7},
      {"2c 4c 6c 8c Tc 9d 7h", 8},  {"Kc Kd Kh 5s 5c 5d 2h", 9},  {"Ac Ad Ah 2s 2c 5d 7h", 9},
      {"2c 2d 2h 2s 3c 3d 3h", 10}, {"2c 3c 4c 5c 6c 7d 8h", 11}, {"Ac 2c 3c 4c 5c 7d 8h", 12},
      {"Tc Jc Qc Kc Ac 9c 8h", 13}, {"Ts Js Qs Ks As 9c 8h", 16}};
  // Below any real strength, so the first row passes. After that, exchange hands back the strength
  // of the row before and keeps the new one, so an equal strength fails too.
  int64_t below = -1;
  for (auto [cards, code] : kRising) {
    const HandValue value = RankSevenCard(Cards(cards));
    EXPECT_EQ(value.code, code) << cards;
    EXPECT_GT(value.strength, std::exchange(below, value.strength)) << cards;
  }
  EXPECT_EQ(RankSevenCard(Cards("Ac Ad Kh Qs Jc 3d 2h")).strength,
            RankSevenCard(Cards("Ah As Kc Qd Jd 8d 7h")).strength);  // only five cards count
  // The joker could make four aces here, but the queen of spades completes a royal flush, which is
  // worth more.
  EXPECT_EQ(BestJoker(Cards("Ts Js Ks As Ac Ad")), Cards("Qs")[0]);
}

TEST(PokerRules, BadugiHandsRankInThisOrder) {
  // Up to 3 the code is the number of cards that differ in both suit and rank: "Kc Kd Qc Qd" keeps
  // two. From 4 on all four count and low cards win, compared from the highest down, so 2-3-4-5
  // beats A-2-3-6.
  constexpr Ranked kRising[] = {{"2c 3c 4c 5c", 1}, {"Ac Ad Ah As", 1}, {"Kc Kd Qc Qd", 2},
                                {"Ac 2d 3d 4d", 2}, {"Ac 2d Kh Ks", 3}, {"Ac 2d 3h 3s", 3},
                                {"Tc Jd Qh Ks", 4}, {"Ac 2d 3h 6s", 4}, {"2c 3d 4h 5s", 4},
                                {"Ac 2d 4h 5s", 5}, {"Ac 2d 3h 5s", 6}, {"4c 3d 2h As", 7}};
  int64_t below = -1;
  for (auto [cards, code] : kRising) {
    const HandValue value = RankBadugi(Cards(cards, "A23456789TJQK"));
    EXPECT_EQ(value.code, code) << cards;
    EXPECT_GT(value.strength, std::exchange(below, value.strength)) << cards;
  }
}

TEST(PokerRules, APlayerWinsFromEachOtherAtMostWhatHePaid) {
  struct Case {
    std::string_view name;
    std::vector<PotClaim> claims;
    std::vector<int64_t> won, returned;
  };
  // A claim is what was paid and the strength, which is empty after a fold. In the first case
  // everyone matches 10, so the best hand wins 4 * 10 = 40; the next wins 3 * 20 = 60, the third 2
  // * 30 = 60, and the last 40 go back unmatched. Winnings include one's own stake. In the last
  // case the only one left takes it all, even above his own 10.
  const Case cases[] = {
      {"three all-ins, the shortest best",
       {{10, 9}, {30, 8}, {60, 7}, {100, 1}},
       {40, 60, 60, 0},
       {0, 0, 0, 40}},
      {"three all-ins, the longest best",
       {{10, 1}, {30, 2}, {60, 9}, {60, 3}},
       {0, 0, 160, 0},
       {0, 0, 0, 0}},
      {"a split with an odd chip", {{5, 4}, {5, 4}, {5, {}}}, {8, 7, 0}, {0, 0, 0}},
      {"a folded stake above an all-in", {{10, 9}, {25, {}}, {40, 2}}, {30, 0, 30}, {0, 0, 15}},
      {"all others fold with more paid", {{10, 1}, {20, {}}, {20, {}}}, {50, 0, 0}, {0, 0, 0}}};
  for (const Case& each : cases) {
    const std::vector<PotShare> shares = SharePots(each.claims);
    for (size_t i = 0; i < shares.size(); ++i) {
      EXPECT_EQ(shares[i].won, each.won[i]) << each.name << ", player " << i;
      EXPECT_EQ(shares[i].returned, each.returned[i]) << each.name << ", player " << i;
    }
  }
}

// The row of the odds for a finished hand, by the operator's ranking. The display has one row for
// all straight flushes and one for all royal ones, and none for a high card.
size_t RowOf(const std::vector<int>& hand) {
  const int code = RankSevenCard(hand).code;
  // Code 1 goes to row 0, which the comparison below skips. The codes 14 to 16 join 13.
  return static_cast<size_t>(code == 1 ? 0 : code == 12 ? 11 : std::min(code, 13));
}

// Fills the hand up to `size` in every possible way and counts the row of each result. Cards are
// added in rising order, starting after the last one added, so that no combination is counted
// twice. Each added card is taken off again, so the caller's hand comes back unchanged.
void CountPlainly(std::vector<int>& hand, const std::vector<int>& others, size_t size, int from,
                  std::array<double, 17>& counts) {
  if (hand.size() == size) return void(++counts[RowOf(hand)]);
  for (int card = from; card < 52; ++card) {
    if (std::ranges::count(hand, card) + std::ranges::count(others, card) > 0) continue;
    hand.push_back(card);
    CountPlainly(hand, others, size, card + 1, counts);
    hand.pop_back();
  }
}

TEST(PokerOdds, AgreeWithAPlainCount) {
  struct Case {
    std::string_view mine, others;
    size_t handSize;
  };
  constexpr Case kCases[] = {{"As Ks Qs 2d", "Js 3c 3d 9h 9c 7c", 7},
                             {"Ac 2c 3c 4c", "", 7},
                             {"Kc Kd Kh 5s 5c", "Ks", 7},
                             {"Kc Kd Kh 5s", "2c 2d", 7},
                             {"2c 7d 9h Js Kc 4d", "2d 2h", 7},
                             {"6h 7h 8h 9s Td", "5h Ah", 8},
                             {"Ks Kd 2c 3d 7h 9s Jc", "", 7}};
  for (auto [mine, others, handSize] : kCases) {
    std::vector<int> hand = Cards(mine);
    const int present = RankSevenCard(hand).code;
    std::array<double, 17> counts{};
    // The first case has 10 known cards, so 3 are drawn from 42, which makes 11480 hands. The last
    // case is already complete and counts as one.
    CountPlainly(hand, Cards(others), handSize, 0, counts);
    const double all = std::accumulate(counts.begin(), counts.end(), 0.0);

    HandOdds odds(hand, Cards(others), present, static_cast<int>(handSize));
    odds.StartScore();
    // Rows below what the player already holds show 100. With "Kc Kd Kh 5s 5c", a full house of
    // code 9, that is true of rows 1 to 8, and only from 9 on does the count decide.
    for (size_t code = 1; code < counts.size(); ++code)
      EXPECT_NEAR(odds.percentGrade[code],
                  std::cmp_less(code, present) ? 100 : counts[code] / all * 100, 1e-9)
          << mine << ", code " << code;
  }
}

TEST(PokerOdds, OverlappingRequestsDontWaitAndDontMix) {
  TestApp app;
  PercentCalculator& calculator = PercentCalculator::Instance();
  // Billions of hands: it could never be counted within the test.
  auto endless = calculator.Calculate({}, {}, 1, 12);
  EXPECT_FALSE(endless->IsDone());
  std::shared_ptr<const HandOdds> last;
  // Only the last answer is kept, while the earlier requests are overtaken. The loop below waits
  // for the endless one too, which can be done in time only if a newer request makes it give up.
  for (int i = 0; i < 20; ++i) last = calculator.Calculate(Cards("As Ks Qs Js 2d 3d"), {}, 1, 7);
  while (!last->IsDone() || !endless->IsDone()) std::this_thread::yield();
  // Six cards are known, and of the 46 others only the ten of spades makes the royal flush.
  EXPECT_NEAR(last->percentGrade[13], 100.0 / 46, 1e-9);
}

TEST(PokerOdds, Texts) {
  TestApp app;
  // One decimal, rounded. 99.95 would round to 100.0, and in its place comes a dash.
  for (auto [percent, text] :
       {std::pair{0.0, "0.0%"}, {0.05, "0.1%"}, {12.34, "12.3%"}, {99.95, "-"}})
    EXPECT_EQ(SevenCardController::PercentText(percent), text);
}

}  // namespace
}  // namespace client
