#pragma once
#include "slots/machines/common/coin_link/coins.h"

namespace slots::s1024 {

struct CoinInfo {
  int RespinCount = 0;  // 0: on the card from the start
  int CoinPos = 0;
  int64_t CoinValue = 0;  // in coins
  std::string CoinValueString;
  int ReelIndex = 0, MainSymbolIndex = 0;
  int BingoLinePos = 0, BingoCount = 0;  // only logged

  std::string ToString() const;
};

// The coins of a bingo game, and what is written on its strips.
class CoinManager1024 : public CoinRecords<CoinInfo> {
 public:
  static constexpr int START_EXTRA_INDEX = 3;
  static constexpr int EXTRA_ITEM_LENGTH = 5;  // respin, cell, amount, line, count of lines
  static constexpr std::string_view coinSymbolID = "300";

  CoinManager1024(Held<SlotMachineInfo> info, Ref<ReelGroup> reelGroup)
      : info_(info), reelGroup_(reelGroup) {}

  void SetCoinInfo();
  void SetCoinSymbolValue(int coinPos, CoinInfo& coin) const;
  void SetReelStripStartCoinValue(ReelGroup& reels) const;
  void SetReelStripStopCoinValue() const;
  std::string GetRandomCoinValue() const;
  static int GetRandomValue();

 private:
  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> reelGroup_;
};

}  // namespace slots::s1024
