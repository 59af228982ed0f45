#pragma once
// Cards and hands in words. A card is suit * 13 + rank, from the two (0) to the ace (12); the suits
// are clubs, hearts, diamonds and spades. A negative code is no card.
#include "tables/holdem/holdem_messages.h"

namespace client::holdem {

std::string SkinOf(int card);             // "Heart_A"
std::string CardInWords(int card);        // "A♥", for the terminal
std::string RankName(THOLDEMJOKBO rank);  // translated; empty if there is no such rank
// The highest of the hand's cards and the name of its rank: "A, 8 Two pair".
std::string HandName(THOLDEMJOKBO rank, const std::vector<int>& cards);
// The class of two hole cards: from 1, the strongest, to 9.
int StartingHandClass(int first, int second);

}  // namespace client::holdem
