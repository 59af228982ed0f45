#pragma once
#include "slots/machines/common/coin_link/coins.h"

namespace slots::s1023 {

inline const std::string kCoinID = "10", kBigCoinID = "10_1", kWildID = "11";
inline constexpr std::string_view kBigSuffix = "_1";  // makes the id of a big symbol
inline constexpr int kBigReelIndex = 5;               // beside those of the main reels

struct CoinInfo {
  int RespinCount = 0;  // 0: this spin; -1: the grand jackpot, which is no coin on the reels
  int CoinPos = 0;
  int CoinValue = 0;  // in total bets
  std::string CoinValueString;
  int64_t CoinValueLong = 0;  // in coins
  int JackpotKind = kOrdinaryCoin;
  int ReelIndex = 0, MainSymbolIndex = 0;

  std::string ToString() const;
};

// The coins of the last answer, and what is written on the strips.
class CoinManager1023 : public CoinRecords<CoinInfo> {
 public:
  static constexpr int EXTRA_ITEM_LENGTH = 4;  // respin, cell, value, jackpot kind
  static constexpr std::array freeHideReelIndexes{1, 2, 3};

  CoinManager1023(Held<SlotMachineInfo> info, Ref<ReelGroup> reelGroup, Ref<BaseReel> bigReel)
      : info_(info), reelGroup_(reelGroup), bigReel_(bigReel) {}

  void SetCoinInfo(ReelMode mode);
  void SetCoinSymbolValue(int pos, ReelMode mode, CoinInfo& coin) const;
  std::string GetCoinValue(int64_t value, int jackpotKind) const;
  int64_t GetCoinValueLong(int64_t value, int jackpotKind) const;
  static bool IsContainFreeHideReel(int reelIndex) {
    return std::ranges::count(freeHideReelIndexes, reelIndex) > 0;
  }
  static bool IsCoinSymbol(std::string_view id) { return id == kCoinID || id == kBigCoinID; }

  // --- coins that only decorate the strips
  static int GetRandomValue();
  static int GetRandomValue_Free();
  std::string GetRandomCoinValue(bool isBigSymbol) const;
  void SetReelStripStartCoinValue(ReelMode mode) const;
  void SetReelStripStartCoinValue(ReelGroup& reels) const;

  // --- coins that land; in free spins, with the stop of the big reel
  void SetReelStripStopCoinValue(const ReelStopInfo& bigReelStop = {}) const;

 private:
  void Decorate(ReelStrip& strip, bool isBigReel) const;

  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> reelGroup_;
  Ref<BaseReel> bigReel_;
};

}  // namespace slots::s1023
