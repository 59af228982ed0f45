#pragma once
#include "engine/text/format.h"
#include "slots/framework/machine/spin_result.h"

namespace slots::s1048 {

// Shares the jackpot wins of an answer out among the symbols that are collected. Grades count from
// 0, the server's from 1.
class LinkJackpots1048 {
 public:
  struct LinkJackpotInfo {
    int jp = 0;
    int64_t coins = 0;
    bool fix = false;   // belongs to a jackpot symbol of a full line
    bool used = false;  // paid

    std::string ToString() const { return Format("jp {0}, coins {1} , fix {2}", jp, coins, fix); }
  };

  void SetJackpotInfo(const SpinResult& result, bool startsGame);
  void Fix(int grade);                                    // keeps one from the random jackpots
  int64_t GetJackpotInfo(int grade);                      // pays a fixed one; 0 without any
  std::optional<LinkJackpotInfo> GetRandomJackpotInfo();  // pays one that is not fixed

 private:
  int64_t TakeCoins(int grade);

  std::vector<LinkJackpotInfo> jackpotInfos_;
  std::map<int, std::deque<int64_t>> coinQueue_;  // by grade, in the order of the answer
};

}  // namespace slots::s1048
