#pragma once
#include "slots/machines/common/coin_link/coins.h"

namespace slots::s1031 {

inline constexpr int kColumns = 5, kRows = 3, kCells = kColumns * kRows;

// The cells of a mask, column by column.
std::vector<int> CellsOfMask(int64_t mask);

struct CoinInfo {
  int RespinCount = 0;    // 0: this spin
  int CoinPos = 0;        // where it ends up
  int64_t CoinValue = 0;  // in total bets; that of a jackpot in coins
  std::string CoinValueString;
  int CoinLockPos = 0;  // mask of the cells that it locks
  int JackpotKind = kOrdinaryCoin;
  int ReelIndex = 0, MainSymbolIndex = 0;
  int FinalTotalBet = 0;         // what it pays, in total bets
  int64_t CurrentCoinValue = 0;  // what it has grown to

  std::string ToString() const;
};

// The coins of a link feature, the cells that are locked, and the coins that slide to close the
// row with which the chain begins.
class CoinManager1031 : public CoinRecords<CoinInfo> {
 public:
  enum class MoveType { None, Left, Right, Center };
  struct MoveTarget {
    int to = 0;
    int from = -1;  // none slides here
    bool operator==(const MoveTarget&) const = default;
  };

  static constexpr int EXTRA_INDEX_FIRST_LOCKPOS = 0, START_EXTRA_INDEX = 1;
  static constexpr int EXTRA_ITEM_LENGTH = 6;  // respin, cell, value, locks, kind, final value
  static constexpr std::string_view coinSymbolID = "12";

  CoinManager1031(Held<SlotMachineInfo> info, Ref<ReelGroup> mainReelGroup)
      : info_(info), mainReelGroup_(mainReelGroup) {}

  std::vector<int> coinLockPosList;  // the link feature adds to it
  std::vector<MoveTarget> moveTargets;

  void SetCoinInfo();
  void SetCoinSymbolValue(int pos, CoinInfo& coin) const;
  void ResetCoinInfo() { coinInfoList.clear(); }
  std::string GetCoinValue(int64_t value, int jackpotKind) const;
  std::string UpdateCoinValuePerTotalBet(int pos);  // grows by one total bet; empty: no such coin
  int64_t GetFinalCoinValue(int pos) const;

  void SetupStartCoinLockPos();
  void SetupCoinMoveTarget();
  MoveType GetChainSymbolMoveType(int row) const;
  void SetCoinSymbolMovePos(int row, MoveType type);
  int CellBeforeSlide(int pos) const;
  bool SlidesAway(int cell) const;

  int GetRandomValue() const { return coinValues_.GetRandomIndex(); }
  std::string GetRandomCoinValue() const;
  void SetReelStripStartCoinValue() const;
  static void SetReelStripInitialize(ReelGroup& reels);
  bool SetReelStripStopCoinValue();  // false: there are no records

 private:
  bool ShowsCoin(int cell) const;
  void CloseUp(int first, int step);

  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> mainReelGroup_;
  WeightedRandom<std::string> coinValues_{{"1", 300},   {"2", 220},    {"3", 150},
                                          {"5", 120},   {"7", 100},    {"10", 50},
                                          {"mini", 30}, {"minor", 20}, {"major", 10}};
};

}  // namespace slots::s1031
