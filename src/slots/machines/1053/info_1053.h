#pragma once
// The play model, and the record into which each answer's extras are read.
#include "slots/machines/1053/types_1053.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1053 {

// The extras by name. What a short list lacks reads as -1.
struct Extra {
  static constexpr size_t RANDOM_BINGO_SYMBOL_MAX_COUNT = 3, BINGO_WHEEL_MAX_SPIN_COUNT = 4;
  static constexpr size_t BINGO_WHEEL_DP_KINDS = 10, MINIGAME_REEL_COUNT = 9;
  static constexpr size_t RED_SPIN_COUNT = 5, JACKPOT_GRADES = 5;
  using Board = std::array<int64_t, BOARD_SIZE>;
  using PerDrop = std::array<int, RANDOM_BINGO_SYMBOL_MAX_COUNT>;
  using PerReel = std::array<int, MINIGAME_REEL_COUNT>;

  // --- the board
  int bingoStart = 0;
  Board randomBingoSymbolID{}, directPayMultiple{};
  Board standardRewardBingoBoard{};  // keeps the id of a mini game that has been played
  Grid<int64_t> randomBingoSymbolID2D, directPayMultiple2D, standardRewardBingoBoard2D;
  Board freeEndRestoreBingoBoard1{}, freeEndRestoreBingoBoard2{};  // ids and multiples
  int randomBingoSymbolCount = 0;
  PerDrop randomBingoSymbolReelIndexes{};
  PerDrop afterRandomBingoReelIndex{}, afterRandomBingoSymbolID{};  // begin the next board
  int64_t totalWinBingoFeature = 0;
  std::array<int64_t, BINGO_WHEEL_MAX_SPIN_COUNT> wheelResultSymbolIDs{};  // a jackpot, or coins
  std::array<int64_t, BINGO_WHEEL_DP_KINDS> wheelDirectPayResults{};       // in line bets
  std::array<int64_t, JACKPOT_GRADES> progressiveJackpotCoinsArray{};

  // --- free spins
  int superBonusStep = 0;
  int64_t averageBet = 0;
  int wildMultiple = 1;

  // --- mini games
  int winMiniGame = 0;
  int64_t winMiniGameCoins = 0;
  int miniGameFinalEnd = 0, miniGameNext = 0;
  std::array<int, RED_SPIN_COUNT> redMultiples{};
  std::array<int64_t, RED_SPIN_COUNT> redCoins{};
  int redFreeRemain = 0, redFreeAdd = 0, redFreeTotal = 0, redFreeSpinCount = 0;
  PerReel purpleAppearedLinkSymbolReels{}, purpleReelMultiples{}, blueAppearedHighSymbolReels{};
  int greenRespinCount = 0;
  int64_t greenTotalWin = 0;

  // The multiplied win of a red spin, from 0; nothing for a spin that the game does not have.
  int64_t RedWin(int spin) const {
    return SafeProduct(ItemAt(redCoins, spin), ItemAt(redMultiples, spin));
  }
  int LastRedSpin() const { return std::max(redFreeSpinCount, 0) - 1; }
  int PlayedRedSpins() const {
    return static_cast<int>(
        std::clamp<int64_t>(int64_t{redFreeTotal} - redFreeRemain, 0, RED_SPIN_COUNT));
  }
};

// Reads the extras into the record whenever they change.
class ExtraManager1053 : public Component {
  COMPONENT(ExtraManager1053, Component)
 public:
  static constexpr int INDEX_RANDOM_BINGO_BOARD = 0, INDEX_DIRECT_PAY_BINGO_BOARD = 25,
                       INDEX_SUPER_BONUS_STEP = 50, INDEX_TOTAL_WIN_BINGO_FEATURE = 51,
                       INDEX_WILD_MULTIPLE = 53, INDEX_WIN_MINIGAME_COINS = 54,
                       INDEX_WIN_MINIGAME = 55, INDEX_MINIGAME_RED_RESULT_MULTIPLE = 60,
                       INDEX_MINIGAME_RED_RESULT_COINS = 65, INDEX_WHEEL_RESULT = 70,
                       INDEX_STANDARD_BINGO_BOARD = 120, INDEX_MINIGAME_FINAL_END = 145,
                       INDEX_MINIGAME_NEXT = 146, INDEX_AVERAGE_BET = 156,
                       INDEX_PROGRESSIVE_JACKPOT_COINS = 158, INDEX_RANDOM_BINGO_SYMBOL_COUNT = 167,
                       INDEX_RANDOM_BINGO_SYMBOL_REELINDEX = 168,
                       INDEX_MINIGAME_RED_FREE_REMAIN = 171, INDEX_MINIGAME_RED_FREE_ADD = 172,
                       INDEX_MINIGAME_RED_FREE_TOTAL = 173,
                       INDEX_MINIGAME_RED_FREE_SPIN_COUNT = 174,
                       INDEX_MINIGAME_PURPLE_APPEARED_LINKSYMBOL = 175,
                       INDEX_MINIGAME_PURPLE_REEL_MULTIPLE = 184, INDEX_BINGO_START = 195,
                       INDEX_MINIGAME_BLUE_APPEARED_HIGHSYMBOL = 196,
                       INDEX_MINIGAME_GREEN_RESPIN_COUNT = 211,
                       INDEX_MINIGAME_GREEN_TOTAL_WIN = 212,
                       INDEX_FREEGAME_END_RESTORE_BINGO_BOARD_1 = 215,
                       INDEX_FREEGAME_END_RESTORE_BINGO_BOARD_2 = 240,
                       INDEX_AFTER_RANDOM_REEL_INDEX = 265, INDEX_AFTER_RANDOM_SYMBOL_ID = 268,
                       INDEX_WHEEL_DIRECTPAYS = 271;

  Extra extra;

  void Initialize(SlotMachineInfo1053& info);
  void UpdateExtraData();
  void SetupExtras(std::span<int64_t> target, int startIndex) const;
  void SetupExtras(std::span<int> target, int startIndex) const;
  std::vector<int64_t> GetExtras(int startIndex, int size) const;
  std::vector<int> GetIntegerExtras(int startIndex, int size) const;

 private:
  void ReadBoard();
  void ReadMiniGames();
  int64_t At(int index) const;
  int IntAt(int index) const { return static_cast<int>(At(index)); }

  SlotMachineInfo1053* info1053_ = nullptr;  // the machine above owns it
};

// Adds where a bingo and its mini games stand, and counts the bingo's pays once: at its end.
class SlotMachineInfo1053 : public SlotMachineInfo {
 public:
  static constexpr int FEATURE_BINGO_DIRECT_PAY = 1, FEATURE_BINGO_JACKPOT = 2;
  static constexpr int FEATURE_MINIGAME = 3, FEATURE_BINGO_TOTAL = 4;

  SlotMachineInfo1053(int reelColumn, int reelRow, SlotOrientationType orientation,
                      JackpotWinType jackpotWinType, Ref<ExtraManager1053> extraManager);

  Ref<ExtraManager1053> extraManager;
  std::vector<std::function<void()>> setExtraEndDelegate;

  // --- pays of the last spin
  int64_t LinePayTotalWin = 0, DirectPayTotalWin = 0, JackpotTotalWin = 0, MiniGameTotalWin = 0;
  int64_t FeatureTotalWin = 0, BingoTotalWin = 0;
  int64_t SaveLinePayTotalWin = 0;  // of a spin whose bingo is still playing its mini games
  std::map<int, int64_t> cachedJackpotInfo;  // by grade, the first pay of each

  bool IsBingoStart = false, IsBingoEnd = false;
  bool IncludeMiniGame = false;  // false only for a bingo that is paid by the answer that starts it
  int MiniGameIndex = -1;
  bool IsMiniGame = false, IsMiniGameStart = false, IsMiniGameEnd = false;
  bool IsMiniGameFinalEnd = false;  // the last one of the bingo
  bool IsMiniGameRedEnd = false, IsMiniGameRedRestart = false;

  bool IsMiniGameSpin() const { return IsMiniGameStart || IsMiniGame || IsMiniGameEnd; }
  bool IsInMiniGame() const { return IsMiniGame || IsMiniGameEnd; }  // with its last spin
  bool IsInFreespins() const { return IsFreespin || IsFreespinEnd; }

  using SlotMachineInfo::SetData;
  void SetData(const EnterData& enterData) override;
  void SetData(const SpinData& spinData, int machineCount, int reelColumn, int reelRow,
               bool includeFeatureToLineWin) override;
  void RefreshMiniGameInfo();  // when a mini game has closed
  int64_t GetExtra(int index) const { return ItemAt(extras, index, -1); }
  void ClearSymsList() { symsList.clear(); }

 protected:
  void SetExtras(const std::optional<std::vector<int64_t>>& values) override;
  void SetTotalWin(int64_t coins, int64_t pearls, int64_t tickets) override;
  using SlotMachineInfo::SetJackpotCoins;
  void SetJackpotCoins(bool updateWithJackpotWin, const std::vector<int64_t>& jackpots,
                       std::vector<int64_t>& shown, std::vector<int64_t>& final,
                       const slots::SpinResult* spinResult) override;

 private:
  void SetupMiniGameInfo();
  void SetupBingoInfo();
  void SetSpecialPay(SpinData& spinData);
  void LogWinAndState(int64_t coins, int64_t pearls, int64_t tickets) const;
  void SetSingleWin(int64_t coins);
  void StackBingoWin(int64_t coins);
};

}  // namespace slots::s1053
