#pragma once
// What hands are worth in seven-card poker and in Badugi.

namespace client::practice {

struct HandValue {
  int code = -1;         // SCOREINDEX_SEVEN_CARD or SCOREINDEX_BD_CARD
  int64_t strength = 0;  // the higher one wins
  std::string_view nameKey;
};

// The best five of any number of cards; a card is suit * 13 + rank, from the two to the ace. The
// ace-to-five straight ranks right below the ten-to-ace one, and royal flushes rank by their suit.
HandValue RankSevenCard(std::span<const int> cards);
// The card that the hand lacks and that helps it most.
int BestJoker(std::vector<int> cards);

// In Badugi each suit begins with its ace. The lowest cards of different ranks and suits count.
HandValue RankBadugi(std::span<const int> cards);
std::vector<int> BadugiCards(std::span<const int> cards);  // those that count, the lowest first

}  // namespace client::practice
