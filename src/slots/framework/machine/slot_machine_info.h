#pragma once
#include "slots/framework/machine/spin_result.h"

namespace slots {

// A symbol id, and the one that it stands for now.
struct VariableSymbol {
  std::string origin, current;
};

// A machine's game state, filled from the server's answers. A machine that reads more from them
// derives its own class and overrides what it adds to.
class SlotMachineInfo {
 public:
  // With AllSpins the wins of the whole run are shown as one.
  enum class RespinResultType { None, PerSpin, AllSpins };

  SlotMachineInfo(int reelColumn, int reelRow, SlotOrientationType orientation,
                  JackpotWinType jackpotWinType);
  virtual ~SlotMachineInfo() = default;
  SlotMachineInfo(const SlotMachineInfo&) = delete;

  SlotOrientationType OrientationType;
  int ReelColumn = 0, ReelRow = 0;
  std::string ID;
  slots::SpinResult SpinResult;
  std::optional<slots::DirectPayData> DirectPayData;

  int64_t coins = 0;    // the balance
  bool isPaid = false;  // the spin under way
  int64_t TotalWinCoins = 0, TotalWinPearls = 0, TotalWinTickets = 0;
  bool IsStackedTotalWin = false;  // they add up over a run, and are paid at its end

  // --- jackpots by grade, also for play at the average bet. The final lists hold the server's
  // values; in the other two, a jackpot that was just won shows the amount won.
  std::vector<int64_t> jackpotCoins, finalJackpotCoins;
  std::vector<int64_t> averageJackpotCoins, averageFinalJackpotCoins;

  // --- what the last answer began, ended or goes on with
  bool IsFreespinStart = false, IsFreespinRestart = false, IsFreespinEnd = false;
  bool IsFreespin = false;
  int FreespinTotalCount = 0, FreespinCurrentCount = 0;
  bool IsExtraSpin = false;
  int ExtraSpinCount = 0;
  bool IsRespinStart = false, IsRespinEnd = false, IsRespin = false;
  RespinResultType CurrentRespinResultType = RespinResultType::None;
  bool IsLinkRespinStart = false, IsLinkRespinEnd = false, IsLinkRespin = false;
  bool IsExtraLinkRespin = false;
  int LinkRespinCurrentCount = 0, LinkRespinRemainCount = 0;
  bool IsFreeChoiceStart = false, IsFreeChoiceEnd = false;
  int SelectedChoice = -1;
  bool IsReelChanged = false;
  // The spin of the last answer was a free one. The answer that wins the free spins has IsFreespin
  // set already, and the last free spin's no longer.
  bool IsFreespinResult() const { return (IsFreespin && !IsFreespinStart) || IsFreespinEnd; }

  // --- the feature that can be bought
  bool IsBuyFeatureOn = false;
  int BuyFeatureUnlockIndex = 0;
  std::string BuyFeatureType;
  int64_t BuyFeaturePrice = 0;
  bool buyFeaturePurchased = false;
  std::string BuyFeatureValue() const { return buyFeaturePurchased ? BuyFeatureType : ""; }

  void SetReelColumnAndRow(int column, int row);

  // --- answers
  virtual void SetData(const EnterData& enterData);
  virtual void SetData(const BetData& betData);
  virtual void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
                       bool includeFeatureToLineWin);
  void Update(const ChoiceData& choiceData);
  void Update(const SpecialData& specialData);

  // --- bets
  int TotalBetIndex = 0;
  int maxTotalBetIndex = 0;
  int MaxTotalbetIndex() const { return maxTotalBetIndex; }
  void SetMaxTotalbetIndex(int index) {
    maxTotalBetIndex = std::min(index, GetTotalBetCount() - 1);
  }
  std::optional<int64_t> CurrentAverageTotalBet;
  int64_t CurrentTotalBet() const;  // the average one while it is set
  int64_t CurrentLineBet() const;
  bool HasAverageTotalBet() const { return CurrentAverageTotalBet.has_value(); }
  virtual void SetAverageTotalBet(std::optional<int64_t> value) { CurrentAverageTotalBet = value; }
  virtual void SetTotalBets(const std::vector<int64_t>& bets);
  virtual void SetCurrentTotalBet(int64_t totalBet);
  int ConvertTotalBetIndex(int64_t totalBet) const;  // 0 for one that is not offered
  int GetTotalBetCount() const { return static_cast<int>(totalBets_.size()); }
  int64_t GetTotalBet(int index) const { return totalBets_.at(index); }

  // Grades that higher bets unlock.
  std::vector<int> benefitRangeList;  // the bet index at which each next grade begins
  int GetBenefitRangeCount() const { return static_cast<int>(benefitRangeList.size()); }
  int GetBenefitGrade(int betIndex) const;
  int GetBenefitMinIndex(int grade) const;  // the lowest bet of the grade
  int GetBenefitIndex(int grade) const;     // the bet that reaches the next one

  const std::vector<int64_t>& GetSuggestJackpotCoins() const;
  const std::vector<int64_t>& GetSuggestFinalJackpotCoins() const;

  // --- extras: values that mean something to the machine alone
  bool IsValidExtra(int index) const { return index >= 0 && index < GetExtrasCount(); }
  int GetExtrasCount() const { return static_cast<int>(extras.size()); }
  int64_t GetExtraValue(int index) const { return extras.at(index); }
  virtual void ClearExtras() { extras.clear(); }
  int GetChoiceExtrasCount() const { return static_cast<int>(choiceExtras_.size()); }
  int64_t GetChoiceExtraValue(int index) const { return choiceExtras_.at(index); }
  int GetSpecialExtrasCount() const { return static_cast<int>(specialExtras_.size()); }
  int64_t GetSpecialExtraValue(int index) const { return specialExtras_.at(index); }

  // --- strips and visible grids, per grid of the machine; empty where the server sent none
  bool HasReels() const { return !reels_.empty(); }
  bool HasNextReels() const { return !nextReels_.empty(); }
  const std::vector<std::string>& GetReels() const { return GetReelsAt(0); }
  const std::vector<std::string>& GetReelsAt(int machineIndex) const;
  virtual void UpdateNextReels();  // the pending next strips become the current ones
  void RestoreReelsBeforeFreeGames();
  const std::vector<int>& GetSyms() const { return GetSymsAt(0); }
  const std::vector<int>& GetSymsAt(int machineIndex) const;
  int GetSymsListCount() const { return static_cast<int>(symsList.size()); }
  std::string GetPrettySyms(int rowLength, int machineIndex = 0) const;  // for logs
  static std::string GetPrettySyms(std::span<const int> syms, int rowLength);

  int GetVariableSymbolsCount() const { return static_cast<int>(variableSymbols_.size()); }
  VariableSymbol GetVariableSymol(int index) const;

  // --- lines, of the set in force
  virtual void SwitchPaylines(int index);
  bool IsAllWays() const { return paylines_.empty(); }
  int GetPaylinesCount() const { return static_cast<int>(paylines_.size()); }
  // Per column the row from the bottom, or -1.
  const std::vector<int>& GetPayline(int index) const { return paylines_.at(index); }
  const std::vector<std::vector<int>>& GetPaylines() const { return paylines_; }

 protected:
  using Machines = std::optional<std::vector<MachineData>>;
  using Strips = std::vector<std::vector<std::string>>;

  // The steps by which an answer is applied.
  virtual void SetTotalWin(int64_t totalWinCoins, int64_t totalWinPearl, int64_t totalWinTicket);
  virtual void SetBenefitRange(const std::optional<std::vector<int>>& ranges);
  virtual void SetJackpotCoins(const std::vector<int64_t>& jackpots,
                               const std::vector<int64_t>& averageJackpots,
                               const slots::SpinResult* spinResult);
  virtual void SetJackpotCoins(bool updateWithJackpotWin, const std::vector<int64_t>& jackpots,
                               std::vector<int64_t>& jackpotCoins,
                               std::vector<int64_t>& finalJackpotCoins,
                               const slots::SpinResult* spinResult);
  virtual void SetFreespins(bool freeStart, int freeRemained, int freeTotal, bool isRespin,
                            bool isLinkRespin);
  virtual void SetExtraSpins(int prevFreeTotal, int currentFreeTotal, int remainFree,
                             bool isFreespinRestart);
  virtual void SetRespin(bool respinStart, int respin);
  virtual void SetLinkRespin(int count, int remain);
  virtual void SetChoice(int count);
  virtual void SetChoice(int count, int selected);
  virtual void SetExtras(const std::optional<std::vector<int64_t>>& values);
  virtual void SetReels(const std::vector<std::string>& reels, const Machines& machines);
  virtual void SetNextReels(const std::vector<std::string>& nextReels, const Machines& machines);
  // Fill the columns that an answer leaves empty: with their previous strips, and with the first
  // strip that is not empty.
  virtual void ReplaceReels(std::vector<std::string>& reels,
                            const std::vector<std::string>& previous);
  virtual void SetFallbackReels(std::vector<std::string>& reels);
  virtual void SetSyms(const std::vector<int>& syms, const Machines& machines);
  virtual void AddSymsToList(const std::vector<int>& syms);  // unless it is empty
  virtual void SetPaylines(const EnterData& enterData);
  virtual void SetVariableSymbols(const std::vector<int>& vs);
  void SetReelsBeforeFreeGames(bool isFreeGameStart, const Strips& reels);
  void SetBuyFeature(const std::optional<BuyData>& buy);

  std::vector<std::vector<int>> symsList;  // the visible symbols per grid
  std::vector<int64_t> extras;
  bool isFirstWinInFreeGame = false, isFirstSpinInFreeGame = false;
  bool isReadyForFirstSpinInFreeGame = false;

 private:
  Strips ReadStrips(const std::vector<std::string>& reels, const Machines& machines,
                    std::vector<std::string> MachineData::* ofMachine, const Strips& previous);

  std::vector<int64_t> totalBets_;
  std::vector<int64_t> choiceExtras_, specialExtras_;
  bool useBetExtras_ = false;
  Strips reels_, nextReels_, reelsBeforeFreeGames_;
  std::vector<std::vector<int>> originPaylines_, paylines_;
  std::vector<VariableSymbol> variableSymbols_;
};
ENUM_NAMES(SlotMachineInfo::RespinResultType, None, PerSpin, AllSpins)

}  // namespace slots
