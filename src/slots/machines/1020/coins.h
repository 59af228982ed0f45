#pragma once
#include "slots/framework/types.h"

namespace slots::s1020 {

// A value for the coins that only decorate the strips, and how often it is drawn.
struct CoinWeightInfo {
  RECORD(CoinWeightInfo)
  int weight = 0;
  std::string value;  // total bets, or the name of a jackpot
};

// A coin that lands in this spin, or in one of the respins after it.
struct CoinInfo {
  int Order = 0;     // of the respin, from 1 on; 0: this spin; -1: the grand jackpot, on no cell
  int Pos = 0;       // cell, row by row from the top
  int64_t Coin = 0;  // in total bets; that of a jackpot in coins
  int Jackpot = -1;  // grade
  std::string Value;
  int ReelIndex = 0, MainSymbolIndex = 0;  // the cell on the main reels

  bool IsJackpot() const { return Jackpot >= 0; }
  bool IsGrand() const { return Jackpot == 0; }
};

class CoinManager;

// What is written on coins.
class CoinHelper {
 public:
  explicit CoinHelper(const std::vector<CoinWeightInfo>& weights) {
    SetupCoinValuesAndTotalWeights(weights);
  }

  void SetupCoinValuesAndTotalWeights(const std::vector<CoinWeightInfo>& weights);
  static std::string CalculateCoinValue(int64_t totalBet, const CoinInfo& coin) {
    return CalculateCoinValue(totalBet, coin.Jackpot, coin.Coin);
  }
  static std::string CalculateCoinValue(int64_t totalBet, int jackpot, int64_t coin);
  static std::string CalculateCoinValue(int64_t totalBet, int64_t coin);
  static std::string CalculateCoinValue(int64_t totalBet, const std::string& value);
  static std::string ConvertJackpotToString(int jackpot);

  // Writes a random decoration value on every coin of the strips.
  void SetRandomReelStripsValueForCoins(ReelGroup& reels, std::string_view coinSymbolID,
                                        int64_t totalBet) const;
  // Writes the server's values on the coins that land in this spin.
  static void SetReelStripsStopValueWithCoinDatas(ReelGroup& reels, std::string_view coinSymbolID,
                                                  int64_t totalBet, const CoinManager& coins,
                                                  const std::vector<ReelStopInfo>& stopInfos);

 private:
  std::vector<std::string> coinValues_;  // one for each unit of weight
};

// The coins of the last answer.
class CoinManager {
 public:
  static constexpr int START_EXTRA_INDEX = 3;
  static constexpr int EXTRA_LENGTH_PER_ITEM = 4;  // order, cell, coin, jackpot

  void UpdateCoins(const SlotMachineInfo& info);

  const std::vector<CoinInfo>& Coins() const { return coins_; }
  int GetCount() const { return static_cast<int>(coins_.size()); }
  const CoinInfo& GetCoinInfo(int index) const { return coins_.at(index); }
  int GetCountAtOrder(int order) const;
  // These answer none where there is no such coin.
  const CoinInfo* GetCoinInfoAtPos(int pos) const;  // the first of the cell
  const CoinInfo* GetLastCoinInfo() const { return coins_.empty() ? nullptr : &coins_.back(); }
  const CoinInfo* GetGrand() const;  // always the last coin

 private:
  std::vector<CoinInfo> coins_;
};

}  // namespace slots::s1020
