#pragma once
// The bets and the counts of auto spin that the lists of both generations offer.

namespace client::legacy {

class SlotGameMoneyBase;

// In the order of their buttons; -1 has no end.
inline constexpr std::array<std::string_view, 5> autoSpinCounts{"-1", "100", "50", "20", "10"};
std::string AutoSpinCountText(int count);  // beside the stop control

const std::vector<int>& OfferedBets();  // per line, of the open machine
// A machine on which no bet was chosen yet takes the one that its host recommends.
void UseRecommendedBet(SlotGameMoneyBase& money);
double BetInChips(int betPerLine);                           // on all lines
std::string BetLabel(std::string_view key, int betPerLine);  // the same in thousandths

inline constexpr Vec3 kParkedList{3000, 0, 0};  // out of view

}  // namespace client::legacy
