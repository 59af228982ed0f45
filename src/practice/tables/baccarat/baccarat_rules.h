#pragma once
// Baccarat as casinos deal it: who draws a third card, who wins, and what each bet pays.
#include "protocol/Kavrin/Baccarat/Road.h"

namespace client::practice::BaccaratRules {

inline constexpr int kBettingSeconds = 15;

enum Spot : size_t { kPlayer, kBanker, kTie, kPlayerPair, kBankerPair, kSuperSix, kSpots };
using Hand = std::vector<int>;  // of cards as Luck draws them

int Points(int card);
int Score(const Hand& hand);

bool PlayerDraws(const Hand& player, const Hand& banker);
bool BankerDraws(const Hand& player, const Hand& banker);  // once the Player has had his turn

// Only a Super Six table tells a Banker's win with six from the others.
Kavrin::Baccarat::Road Judge(const Hand& player, const Hand& banker, bool isClassic);
// What the stake wins on top of itself: 0 if it only comes back, its negative if it is lost.
int64_t Gain(size_t spot, int64_t stake, const Kavrin::Baccarat::Road& result, bool isClassic);

}  // namespace client::practice::BaccaratRules
