#pragma once
#include "slots/framework/machine/slot_machine_info.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

class SlotMachineInfo1054 : public SlotMachineInfo {
 public:
  static constexpr int INDEX_NORMAL_SPIN_COUNT = 0, INDEX_BASE_SYMS = 105,
                       INDEX_TODO_LINKSPIN_FREESPIN_END = 134, SIZE_MAIN_SYMBOLS = 20;
  using SlotMachineInfo::SlotMachineInfo;

  // The extras of an answer are taken before its flags, so this goes by the flags of the one
  // before.
  bool IsFrameholdFeature = false;
  bool IsTodoLinkFreespinEnd = false;  // a link feature has waited for the free spins to end

  int64_t GetExtra(int index) const { return IsValidExtra(index) ? GetExtraValue(index) : -1; }
  std::vector<int> GetBaseSyms(int startIndex, int listSize) const;
  // Makes these the symbols on which the reels stop, unless some of them are missing.
  void ExtSetSyms(const std::vector<int>& syms);
  void SetupExtSyms() { ExtSetSyms(GetBaseSyms(INDEX_BASE_SYMS, SIZE_MAIN_SYMBOLS)); }

 protected:
  void SetFreespins(bool freeStart, int freeRemained, int freeTotal, bool isRespin,
                    bool isLinkRespin) override;
  void SetExtras(const std::optional<std::vector<int64_t>>& values) override;
  void SetTotalWin(int64_t coins, int64_t pearls, int64_t tickets) override;
};

// The extras by name, as they were at the last update. What an answer lacks reads as -1.
class ExtraDataManager1054 : public Component, public ISlotMachineListener {
  COMPONENT(ExtraDataManager1054, Component)
 public:
  static constexpr int INDEX_NORMAL_SPIN_COUNT = 0, INDEX_FRAMEHOLD_COUNT = 1,
                       INDEX_ADDED_LINKSYMBOL_COUNT = 2, INDEX_TOTAL_LINKSPIN_COINS = 3,
                       INDEX_NORMAL_FRAMEHOLD_POSITION = 4, INDEX_FREESPIN_FRAMEHOLD_POSITION = 5,
                       INDEX_FREESPIN_ENTRYCOUNT = 6, INDEX_SUPERFREESPIN_MULTIPLE = 7,
                       INDEX_MYSTERY_POSITION = 8, INDEX_SUPERBONUS_GAUGE = 9,
                       INDEX_AVERAGEBET = 10, INDEX_FRAMESPIN_RESULT_NORMAL = 30,
                       INDEX_FRAMESPIN_RESULT_FREESPIN = 50, INDEX_LINKSYMBOL_POSITION = 70,
                       INDEX_CURRENT_NORMALSPIN_COUNT = 102, INDEX_CURRENT_TOTALBET = 103,
                       INDEX_ACCUMULATE_AVERAGEBET = 104, INDEX_BASE_SYMS = 105,
                       INDEX_SUPER_BONUS_TOTAL_GAUGE = 125, INDEX_DPCOINS_BY_SYMBOL_ID = 126,
                       INDEX_TODO_LINKSPIN_FREESPIN_END = 134, INDEX_FRAME_REELS = 136;
  static constexpr int SIZE_MAIN_SYMBOLS = 20, COUNT_DP_SYMBOL = 8, SIZE_FRAME_REELS = 17;

  Ref<SlotMachine> slotMachine;
  bool autoUpdate = false;  // when the machine is entered, and before the reels stop

  int64_t SpinCount = 0, FrameHoldCount = 0;
  int64_t AddedLinkSymbolCount = 0, TotalLinkspinCoins = 0;
  int64_t NormalFrameHoldPosition = 0, FreespinFrameHoldPosition = 0, MysteryPosition = 0;  // masks
  int FreespinEntryCount = 0, SuperFreespinMultiple = 0;
  int SuperBonusGauge = 0, SuperBonusTotalGauge = 0;
  int64_t AverageBet = 0, AccumulateAverageBet = 0;
  int64_t CurrentNormalspinCount = 0, CurrentTotalBet = 0;
  bool IsTodoLinkFreespinEndTrigger = false;
  Cells normalFrameHoldPositionList, freespinFrameHoldPositionList, mysteryPositionList;
  std::vector<int> framespinResultAtNormal, framespinResultAtFreespin;  // of the framed cells only
  std::vector<int> appearedLinkSymbolList;                              // see HoldsLinkSymbol
  std::vector<int> baseSymsArr = std::vector<int>(SIZE_MAIN_SYMBOLS);   // under the frames
  std::vector<int64_t> dpCoinsBySymbol = std::vector<int64_t>(COUNT_DP_SYMBOL);
  std::vector<int64_t> frameReelsRawData;

  void UpdateExtraData();
  bool HoldsLinkSymbol(int cell) const;

  // These read the last answer, also before the update.
  int64_t GetExtra(int index) const;
  int64_t GetBaseSpinCount() const { return GetExtra(INDEX_NORMAL_SPIN_COUNT); }
  int64_t GetFrameHoldCount() const { return GetExtra(INDEX_FRAMEHOLD_COUNT); }
  const std::vector<int>& GetBaseSymsArr();
  std::vector<int>& SetupExtraList(std::vector<int>& list, int startIndex, int listSize) const;
  std::vector<int64_t>& SetupExtraList(std::vector<int64_t>& list, int startIndex,
                                       int listSize) const;

  void OnSlotMachineAwake() override;

 private:
  void SetupExtras();
  void SetupPositions(Cells& cells, int64_t mask) const;
};

// Writes what the direct-pay symbols are worth onto strips and symbols.
class CoinManager1054 : public Component {
  COMPONENT(CoinManager1054, Component)
 public:
  static constexpr std::array<std::string_view, 11> DP_SYMBOL_IDS{
      "21", "22", "23", "24", "25", "26", "27", "28", "32", "33", "34"};

  Ref<ExtraDataManager1054> extraDataManager;

  const std::vector<int64_t>& DpCoins() const { return extraDataManager->dpCoinsBySymbol; }
  int64_t GetDPCoin(std::string_view symbolID) const;  // 0 for a jackpot, -1 for other symbols
  void SetReelstripCoinValue(ReelGroup& reels) const;
  void SetReelGroupCoinValue(ReelGroup& reels) const;
  void UpdateDPCoins(ReelGroup& reels) const;
};

}  // namespace slots::s1054
