#pragma once
#include "slots/machines/common/coin_link/coins.h"

namespace slots::s1057 {

inline const std::string SYMBOL_COIN = "10", SYMBOL_SCATTER = "12", SYMBOL_EMPTY = "100";

struct CoinInfo {
  int spin = 0;  // 0: this spin; -1: the grand jackpot, which is no coin on the reels
  int jackpot = kOrdinaryCoin;
  int pos = 0;
  int64_t value = 0;  // in coins
  int reelIndex = 0, mainSymbolIndex = 0;
  std::string valueString;  // the name of a jackpot, or amount and total bets: "1.5K_3"

  bool IsJackpot() const { return jackpot >= 0; }
  std::string ToString() const;
};

// The coins of this spin, and what is written on the strips. A search without a result answers
// null.
class CoinManager1057 {
 public:
  static constexpr int kGrandSpin = -1;

  CoinManager1057(Held<SlotMachineInfo> info, Ref<ReelGroup> reelGroup)
      : info_(info), reelGroup_(reelGroup) {}

  static bool IsJackpotValue(std::string_view text);
  static std::string CoinValueToKMB(int64_t amount);

  void AddLinkData(int spin, int symbolPos, int64_t value, int jackpot);
  void Clear() { coinInfoList_.clear(); }

  const std::vector<CoinInfo>& Coins() const { return coinInfoList_; }
  int GetCount() const { return static_cast<int>(coinInfoList_.size()); }
  const CoinInfo& GetCoinInfoAt(int index) const { return coinInfoList_.at(index); }
  const CoinInfo* GetCoinInfoBySpin(int spin) const;
  const CoinInfo* GetCoinInfoByPos(int pos) const;
  const CoinInfo* GetCoinInfoBySymbolPos(int reelIndex, int mainSymbolIndex) const;
  bool IsGrandJackpot() const;
  bool IsBaseGrandJackpot() const;  // won without any respin

  void SetCoinValueOnMainReelStopped() const;
  void UpdateLinkSymbolValueToRandom(ReelGroup& reels) const;

 private:
  const CoinInfo* Find(const std::function<bool(const CoinInfo&)>& fits) const;
  std::string OrdinaryValue(int64_t bets) const;

  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> reelGroup_;
  std::vector<CoinInfo> coinInfoList_;
  WeightedRandom<std::string> weightedRandom_{{"major", 10}, {"minor", 20}, {"mini", 30},
                                              {"5", 40},     {"4", 45},     {"3", 50},
                                              {"2", 50},     {"1", 55}};
};

}  // namespace slots::s1057
