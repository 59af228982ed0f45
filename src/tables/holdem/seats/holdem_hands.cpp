/*
 * Turns card codes and hand ranks into skin names, display texts and a strength class. The
 * functions keep no state; those that take single cards pass them through ValidCard before
 * indexing a table.
 */
#include "tables/holdem/seats/holdem_hands.h"

#include "app/screen.h"

namespace client::holdem {

using enum THOLDEMJOKBO;
using Utils::String::ConvetCardNumber;

namespace {

// Codes outside 0 to 51 become 0, the two of clubs, so that suit and rank stay within the tables.
// Callers that must tell a missing card apart have to test for it first.
int ValidCard(int card) { return card >= 0 && card < 52 ? card : 0; }

}  // namespace

// Card 25 has suit 25 / 13 = 1 and rank 25 % 13 = 12, hence "Heart_A".
std::string SkinOf(int card) {
  static constexpr const char* kSuits[] = {"Clover_", "Heart_", "Dia_", "Spade_"};
  card = ValidCard(card);
  return kSuits[card / 13] + ConvetCardNumber(card % 13);
}

std::string CardInWords(int card) {
  static constexpr const char* kSuits[] = {"♣", "♥", "♦", "♠"};
  card = ValidCard(card);
  return ConvetCardNumber(card % 13) + kSuits[card / 13];
}

std::string RankName(THOLDEMJOKBO rank) {
  static constexpr std::string_view kKeys[] = {
      "TEXT_HDGMGR_HIGHCARD",     "TEXT_HDGMGR_ONEPAIR",     "TEXT_HDGMGR_TWOPAIR",
      "TEXT_HDGMGR_THREEOFAKIND", "TEXT_HDGMGR_STRAIGH",     "TEXT_HDGMGR_FLUSH",
      "TEXT_HDGMGR_FULLHOUSE",    "TEXT_HDGMGR_FOUROFAKIND", "TEXT_HDGMGR_STRAIGHTFLUSH",
      "TEXT_HDGMGR_ROYALFLUSH"};
  auto index = static_cast<size_t>(rank);
  return index < std::size(kKeys) ? LocalizeWapper::GetString(kKeys[index]) : "";
}

std::string HandName(THOLDEMJOKBO rank, const std::vector<int>& cards) {
  int top = -1, second = -1;
  for (int card : cards) top = std::max(top, card % 13);
  for (int card : cards)
    if (card % 13 < top) second = std::max(second, card % 13);

  bool isStraight = rank == THOLDEM_STRAIGH || rank == THOLDEM_STRAIGHT_FLUSH;
  // In A-2-3-4-5 the top rank is 12 and the next is 3, a gap of 9, so the straight is named after
  // the five. In any other straight the gap is 1.
  if (isStraight && top - second >= 2) top = second;  // the ace counts as one
  std::string name = ConvetCardNumber(top);
  if (rank == THOLDEM_TWO_PAIR || rank == THOLDEM_FULL_HOUSE)
    name += ", " + ConvetCardNumber(second);
  return name + " " + RankName(rank);
}

int StartingHandClass(int first, int second) {
  // Rows and columns run from the ace to the two. Suited hands are right of the diagonal.
  // clang-format off
  static constexpr std::string_view kClasses[] = {
      "1122355555555",
      "2123467777777",
      "3413457999999",
      "4551346899999",
      "6665245799999",
      "8887734589999",
      "9998874568999",
      "9999998556899",
      "9999999865799",
      "9999999986679",
      "9999999998778",
      "9999999999978",
      "9999999999997"};
  // clang-format on
  first = ValidCard(first);
  second = ValidCard(second);
  // Counts down from the ace, so an ace gives 0 and a two gives 12. Ace and king read row 0,
  // column 1 when suited, class 1, and row 1, column 0 otherwise, class 2. A pair lies on the
  // diagonal.
  auto high = static_cast<size_t>(12 - std::max(first % 13, second % 13));
  auto low = static_cast<size_t>(12 - std::min(first % 13, second % 13));
  return (first / 13 == second / 13 ? kClasses[high][low] : kClasses[low][high]) - '0';
}

}  // namespace client::holdem
