#pragma once
#include "slots/machines/common/coin_link/coins.h"

namespace slots::s1028 {

// The red coin, the yellow lantern and the green one.
inline const std::string BN1 = "12", BN2 = "13", BN3 = "14";
inline const std::string EMPTY_SYMBOL = "100";

struct CoinInfo {
  int spin = 0;  // 0: this spin
  std::string id;
  int pos = 0;
  int64_t value = 0;  // in coins
  int reelIndex = 0, mainSymbolIndex = 0;
  std::string valueString;
  int spinOrder = 0;  // its turn when a lantern absorbs it

  std::string ToString() const;
};

// The coins and lanterns of a link feature, and what is written on the strips.
class CoinManager1028 {
 public:
  CoinManager1028(Held<SlotMachineInfo> info, Ref<ReelGroup> reelGroup)
      : info_(info), reelGroup_(reelGroup) {}

  void AddLinkData(int spin, std::string symbolID, int symbolPos, int64_t value);
  void Clear() { coinInfoList_.clear(); }
  const std::vector<CoinInfo>& Coins() const { return coinInfoList_; }
  int GetCount() const { return static_cast<int>(coinInfoList_.size()); }
  const CoinInfo& GetCoinInfoAt(int index) const { return coinInfoList_.at(index); }
  const CoinInfo* GetCoinInfoByPos(int pos) const;  // the first of the cell, or null

  void SetCoinValueOnMainReelStopped() const;
  void UpdateLinkSymbolValue(ReelGroup& reels) const;
  std::string GetRandomCoinValue() const;

 private:
  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> reelGroup_;
  std::vector<CoinInfo> coinInfoList_;
  WeightedRandom<float> weightedRandom_{{10, 3},    {1, 57},    {0.6f, 10},
                                        {0.4f, 10}, {0.2f, 10}, {0.1f, 10}};  // total bets
};

}  // namespace slots::s1028
