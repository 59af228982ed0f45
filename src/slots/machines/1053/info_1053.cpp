/*
 * Turns an answer's flat list of extras into a named record, derives from it where a bingo and its
 * mini games stand, and decides which pays enter the running total. SetExtras sets the order: the
 * base class takes the list, the callbacks fill the record, then the mini game flags and after
 * them the bingo flags are worked out. For a spin, the pays are first sorted by feature into sums
 * and the listed bingo total is reduced, and only then does the base class get the data.
 * SetTotalWin relies on those sums and flags together.
 */
#include "slots/machines/1053/info_1053.h"

#include "slots/machines/1053/util_1053.h"

namespace slots::s1053 {

namespace {

// The size of the target decides how many extras are read, from index upwards: the five red coins
// start at 65 and take 65 to 69. Positions past the end of the list come back from GetExtra as -1,
// so a short list overwrites old values too.
template <class T>
void CopyExtras(const SlotMachineInfo1053& info, std::span<T> target, int index) {
  // An empty target is only logged; the loop below then has nothing to fill.
  if (target.empty()) LogError("Failed Setup Extras !");
  for (T& value : target) value = static_cast<T>(info.GetExtra(index++));
}

// Takes a plain list, so that it can judge both the stored extras and those of an answer that has
// not been stored yet.
bool StartsBingoWithoutMiniGame(const std::vector<int64_t>& extras) {
  return ItemAt(extras, ExtraManager1053::INDEX_BINGO_START) == 1 &&
         ItemAt(extras, ExtraManager1053::INDEX_WIN_MINIGAME) < 1;
}

}  // namespace

// --- the extras

FIELDS(ExtraManager1053)

void ExtraManager1053::Initialize(SlotMachineInfo1053& info) {
  extra = {};
  info1053_ = &info;
  // The callback runs inside SetExtras, before the flags are derived from the record. Initialize
  // once per info: a second call would add a second callback and read everything twice.
  info.setExtraEndDelegate.push_back(
      [self = Ref<ExtraManager1053>(this)] { self->UpdateExtraData(); });
}

int64_t ExtraManager1053::At(int index) const { return info1053_->GetExtra(index); }
void ExtraManager1053::SetupExtras(std::span<int64_t> target, int startIndex) const {
  CopyExtras(*info1053_, target, startIndex);
}
void ExtraManager1053::SetupExtras(std::span<int> target, int startIndex) const {
  CopyExtras(*info1053_, target, startIndex);
}
std::vector<int64_t> ExtraManager1053::GetExtras(int startIndex, int size) const {
  return SpinExtras(*info1053_).Range(startIndex, size, -1);
}
std::vector<int> ExtraManager1053::GetIntegerExtras(int startIndex, int size) const {
  std::vector<int64_t> values = GetExtras(startIndex, size);
  // Iterators do not convert to int, so the braces choose the range constructor, and each value is
  // narrowed to int.
  return {values.begin(), values.end()};
}

void ExtraManager1053::UpdateExtraData() {
  ReadBoard();
  extra.averageBet = At(INDEX_AVERAGE_BET);
  // The list counts steps from 1 and the record from 0: 1 becomes 0, and a missing entry, read as
  // -1, becomes -2. Subtracting in 64 bits keeps the lowest int from overflowing.
  extra.superBonusStep = static_cast<int>(int64_t{IntAt(INDEX_SUPER_BONUS_STEP)} - 1);
  extra.wildMultiple = IntAt(INDEX_WILD_MULTIPLE);
  ReadMiniGames();
}

void ExtraManager1053::ReadBoard() {
  // Fills the flat board and then builds the grid from it, so the two forms hold the same answer.
  auto read = [this](Extra::Board& board, Grid<int64_t>& grid, int index) {
    SetupExtras(board, index);
    grid = SlotMachineUtil1053::ConvertArray1DTo2D(board, ROWS, COLS);
  };
  extra.bingoStart = IntAt(INDEX_BINGO_START);
  read(extra.standardRewardBingoBoard, extra.standardRewardBingoBoard2D,
       INDEX_STANDARD_BINGO_BOARD);
  read(extra.randomBingoSymbolID, extra.randomBingoSymbolID2D, INDEX_RANDOM_BINGO_BOARD);
  read(extra.directPayMultiple, extra.directPayMultiple2D, INDEX_DIRECT_PAY_BINGO_BOARD);
  SetupExtras(extra.freeEndRestoreBingoBoard1, INDEX_FREEGAME_END_RESTORE_BINGO_BOARD_1);
  SetupExtras(extra.freeEndRestoreBingoBoard2, INDEX_FREEGAME_END_RESTORE_BINGO_BOARD_2);
  SetupExtras(extra.afterRandomBingoReelIndex, INDEX_AFTER_RANDOM_REEL_INDEX);
  SetupExtras(extra.afterRandomBingoSymbolID, INDEX_AFTER_RANDOM_SYMBOL_ID);
  extra.totalWinBingoFeature = At(INDEX_TOTAL_WIN_BINGO_FEATURE);
  SetupExtras(extra.wheelResultSymbolIDs, INDEX_WHEEL_RESULT);
  SetupExtras(extra.wheelDirectPayResults, INDEX_WHEEL_DIRECTPAYS);
  extra.randomBingoSymbolCount = IntAt(INDEX_RANDOM_BINGO_SYMBOL_COUNT);
  SetupExtras(extra.randomBingoSymbolReelIndexes, INDEX_RANDOM_BINGO_SYMBOL_REELINDEX);
  SetupExtras(extra.progressiveJackpotCoinsArray, INDEX_PROGRESSIVE_JACKPOT_COINS);
}

void ExtraManager1053::ReadMiniGames() {
  extra.winMiniGameCoins = At(INDEX_WIN_MINIGAME_COINS);
  extra.winMiniGame = IntAt(INDEX_WIN_MINIGAME);
  extra.miniGameFinalEnd = IntAt(INDEX_MINIGAME_FINAL_END);
  extra.miniGameNext = IntAt(INDEX_MINIGAME_NEXT);
  SetupExtras(extra.redMultiples, INDEX_MINIGAME_RED_RESULT_MULTIPLE);
  SetupExtras(extra.redCoins, INDEX_MINIGAME_RED_RESULT_COINS);
  extra.redFreeRemain = IntAt(INDEX_MINIGAME_RED_FREE_REMAIN);
  extra.redFreeAdd = IntAt(INDEX_MINIGAME_RED_FREE_ADD);
  extra.redFreeTotal = IntAt(INDEX_MINIGAME_RED_FREE_TOTAL);
  extra.redFreeSpinCount = IntAt(INDEX_MINIGAME_RED_FREE_SPIN_COUNT);
  SetupExtras(extra.purpleAppearedLinkSymbolReels, INDEX_MINIGAME_PURPLE_APPEARED_LINKSYMBOL);
  SetupExtras(extra.purpleReelMultiples, INDEX_MINIGAME_PURPLE_REEL_MULTIPLE);
  SetupExtras(extra.blueAppearedHighSymbolReels, INDEX_MINIGAME_BLUE_APPEARED_HIGHSYMBOL);
  extra.greenRespinCount = IntAt(INDEX_MINIGAME_GREEN_RESPIN_COUNT);
  extra.greenTotalWin = At(INDEX_MINIGAME_GREEN_TOTAL_WIN);
}

// --- where the game stands

SlotMachineInfo1053::SlotMachineInfo1053(int reelColumn, int reelRow,
                                         SlotOrientationType orientation, JackpotWinType winType,
                                         Ref<ExtraManager1053> manager)
    : SlotMachineInfo(reelColumn, reelRow, orientation, winType), extraManager(manager) {
  // Registers the reader during construction, so it is in place before this info gets its first
  // extras. The manager must not be null.
  extraManager->Initialize(*this);
}

void SlotMachineInfo1053::SetExtras(const std::optional<std::vector<int64_t>>& values) {
  // Comes first because the callbacks read the stored list through GetExtra.
  SlotMachineInfo::SetExtras(values);
  if (!setExtraEndDelegate.empty()) LogDebug("[SlotMachine Info 1053] SetExtras END Delegate =");
  for (const std::function<void()>& callback : setExtraEndDelegate) callback();
  // Must precede SetupBingoInfo, which reads IsMiniGameFinalEnd.
  SetupMiniGameInfo();
  SetupBingoInfo();
}

void SlotMachineInfo1053::SetupMiniGameInfo() {
  const Extra& extra = extraManager->extra;
  MiniGameIndex = extra.winMiniGame;
  IsMiniGameFinalEnd = extra.miniGameFinalEnd == 1;
  IsMiniGameEnd = IsMiniGameFinalEnd || extra.miniGameNext == 1;
  // A count of 0 is excluded, or a game without red spins would pass as finished at 0 of 0. With a
  // total of 5, count 3 is still running and count 5 has ended.
  IsMiniGameRedEnd = extra.redFreeSpinCount != 0 && extra.redFreeSpinCount == extra.redFreeTotal;
  // The first answer that names a game makes IsMiniGameStart true; later ones find IsMiniGame
  // already set and make it false. An answer that names no game clears both only if it ends one,
  // otherwise they keep their values. An answer that ends one game and names the next leaves
  // IsMiniGame true.
  if (MiniGameIndex >= 1)
    IsMiniGameStart = !std::exchange(IsMiniGame, true);
  else if (IsMiniGameEnd)
    IsMiniGame = IsMiniGameStart = false;
  // A red game has used up its spins and the same answer names red again, while the bingo goes on.
  IsMiniGameRedRestart = !IsMiniGameFinalEnd && IsMiniGameRedEnd &&
                         MiniGameIndex == static_cast<int>(MiniGameType::Red);
  LogDebug("[Setup MiniGameInfo] IsMiniGameStart : {0}, IsMiniGame : {1}, IsMiniGameEnd : {2}",
           IsMiniGameStart, IsMiniGame, IsMiniGameEnd);
}

void SlotMachineInfo1053::SetupBingoInfo() {
  IsBingoStart = extraManager->extra.bingoStart == 1;
  // Also true for answers that start no bingo, because it negates the one special case.
  IncludeMiniGame = !StartsBingoWithoutMiniGame(extras);
  // A bingo without mini games starts and ends in the same answer: with start 1 and game 0,
  // IsBingoStart and IsBingoEnd are both true.
  IsBingoEnd = IsMiniGameFinalEnd || !IncludeMiniGame;
  LogDebug("[Setup BingoInfo] IsBingoStart : {0}, IncludeMiniGame : {1}, IsBingoEnd : {2}",
           IsBingoStart, IncludeMiniGame, IsBingoEnd);
}

// Works from the record already read, without a new answer. If another game follows, IsMiniGame is
// set here, so the next answer that names a game no longer counts as its start.
void SlotMachineInfo1053::RefreshMiniGameInfo() {
  const Extra& extra = extraManager->extra;
  IsMiniGameStart = IsMiniGame = extra.miniGameNext == 1 && extra.miniGameFinalEnd != 1;
  IsMiniGameEnd = false;
}

// --- pays

// The rules for a bingo's answers would drop what an interrupted free game has won so far.
void SlotMachineInfo1053::SetData(const EnterData& enterData) {
  SlotMachineInfo::SetData(enterData);
  // Outside a free game the total from the base class stands.
  if (!IsFreespin) return;
  TotalWinCoins = enterData.free_coin;
  IsStackedTotalWin = true;
}

void SlotMachineInfo1053::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                                  int reelRow, bool includeFeatureToLineWin) {
  // The pays are corrected in a copy, since the input is const, and before the base class receives
  // them.
  SpinData corrected = spinData;
  SetSpecialPay(corrected);
  SlotMachineInfo::SetData(corrected, machineCount, reelColumn, reelRow, includeFeatureToLineWin);
}

// The bingo's total includes the pays that are listed beside it; they must not count twice.
void SlotMachineInfo1053::SetSpecialPay(SpinData& spinData) {
  // Asks the incoming extras, because the member IncludeMiniGame still describes the previous
  // answer here. An answer without extras is treated as one with mini games.
  bool includeMiniGame = !spinData.extras || !StartsBingoWithoutMiniGame(*spinData.extras);
  cachedJackpotInfo.clear();
  BingoTotalWin = LinePayTotalWin = DirectPayTotalWin = JackpotTotalWin = MiniGameTotalWin = 0;
  // The total may be listed before the pays it contains, so it is remembered and reduced after the
  // loop. The pointer stays valid because the loop neither adds nor removes pays.
  Pay* bingoTotal = nullptr;
  int64_t listedOri = 0;
  for (Pay& pay : spinData.pays) {
    switch (pay.feature) {
      case FEATURE_BINGO_DIRECT_PAY:
        DirectPayTotalWin += pay.pay;
        listedOri += pay.ori;
        // Zeroed only after it has been added to the sums above, which keep the amount.
        if (includeMiniGame) pay.ori = pay.pay = 0;
        break;
      case FEATURE_BINGO_JACKPOT:
        JackpotTotalWin += pay.pay;
        listedOri += pay.ori;
        // A second jackpot of the same grade does not replace the first here, though
        // JackpotTotalWin adds both.
        cachedJackpotInfo.emplace(pay.jp, pay.pay);
        break;
      case FEATURE_MINIGAME:
        MiniGameTotalWin += pay.pay;
        listedOri += pay.ori;
        break;
      case FEATURE_BINGO_TOTAL:
        BingoTotalWin = pay.pay;
        bingoTotal = &pay;
        break;
      default: LinePayTotalWin += pay.pay;
    }
  }
  // Only the listed pay shrinks; BingoTotalWin keeps the full amount. A total of 100 with direct
  // pays of 20, a jackpot of 50 and a mini game of 10 leaves 20 in the entry.
  if (bingoTotal) {
    bingoTotal->ori -= listedOri;
    bingoTotal->pay -= DirectPayTotalWin + JackpotTotalWin + MiniGameTotalWin;
  }
  // Without a listed total, the bingo is worth its direct pays and jackpots, such as 20 + 50 = 70.
  if (BingoTotalWin == 0) BingoTotalWin = DirectPayTotalWin + JackpotTotalWin;
  LogDebug(
      "[SetData(SpinResult)] - DirectPayTotalWin : {0}, JackpotTotalWin : {1}, "
      "MiniGameTotalWin : {2}",
      DirectPayTotalWin, JackpotTotalWin, MiniGameTotalWin);
}

void SlotMachineInfo1053::SetTotalWin(int64_t winCoins, int64_t pearls, int64_t tickets) {
  bool allSpins = CurrentRespinResultType == RespinResultType::AllSpins;
  // A win stands alone outside free games and on the spin that starts them, but not on a restart
  // or during a respin of type AllSpins. This test goes first, so a bingo in the base game is
  // settled by SetSingleWin.
  bool isSingle = (!IsInFreespins() || IsFreespinStart) && !IsFreespinRestart &&
                  !((IsRespin || IsRespinEnd) && allSpins);
  bool isOfBingo = IsBingoStart || IsBingoEnd || (IsInMiniGame() && !IsMiniGameStart);
  if (isSingle) {
    // The base call is kept for its other effects, but its total is undone. SetSingleWin then sets
    // the total, or leaves the earlier one while mini games are still to come.
    int64_t before = TotalWinCoins;
    SlotMachineInfo::SetTotalWin(winCoins, pearls, tickets);
    TotalWinCoins = before;
    SetSingleWin(winCoins);
  } else if (isOfBingo) {
    LogWinAndState(winCoins, pearls, tickets);
    StackBingoWin(winCoins);
    // Has to follow StackBingoWin, which may just have set the flag.
    if (IsRespinEnd && allSpins && FreespinTotalCount > 0 && FreespinCurrentCount == 0)
      IsStackedTotalWin = false;
    LogDebug("IsStackedTotalWin : {0}", IsStackedTotalWin);
  } else {
    SlotMachineInfo::SetTotalWin(winCoins, pearls, tickets);
  }
  LogDebug(
      "[PayCheck] TotalWinCOins : {0}, totalWinCoinsVal : {1}, BingoTotalWin : {2}, "
      "SaveLinePayTotalWin : {3}",
      TotalWinCoins, winCoins, BingoTotalWin, SaveLinePayTotalWin);
}

// The trace of SlotMachineInfo::SetTotalWin, for the bingo answers that bypass it.
void SlotMachineInfo1053::LogWinAndState(int64_t coins, int64_t pearls, int64_t tickets) const {
  LogDebug(
      "SetTotalWin - totalWinCoinsVal : {0} , totalWinPearlVal : {1} , totalWinTicketVal : {2}",
      coins, pearls, tickets);
  LogDebug("SetTotalWin - isFirstSpinInFreeGame : {0}", isFirstSpinInFreeGame);
  LogDebug("SetTotalWin - isFirstWinInFreeGame : {0}", isFirstWinInFreeGame);
  LogDebug("SetTotalWin - IsFreespin : {0} , IsFreespinStart : {1} , IsFreespinEnd : {2}",
           IsFreespin, IsFreespinStart, IsFreespinEnd);
  LogDebug("SetTotalWin - IsRespin : {0} , IsFreespinRestart : {1} , IsRespinEnd : {2}", IsRespin,
           IsFreespinRestart, IsRespinEnd);
  LogDebug("SetTotalWin - CurrentRespinResultType : {0}", CurrentRespinResultType);
}

// A line pay of 30 beside a bingo with mini games is saved and the total left alone; at the end,
// winCoins of 200 give 230. Without mini games, a bingo of 70 and lines of 30 give 100 at once.
void SlotMachineInfo1053::SetSingleWin(int64_t winCoins) {
  if (!IsBingoStart)
    TotalWinCoins = winCoins + (IsBingoEnd ? SaveLinePayTotalWin : 0);
  else if (IncludeMiniGame)
    SaveLinePayTotalWin = LinePayTotalWin;
  else
    TotalWinCoins = BingoTotalWin + LinePayTotalWin;
}

// The spins of a mini game add nothing: the total at the bingo's end includes them.
void SlotMachineInfo1053::StackBingoWin(int64_t winCoins) {
  // The flag is used up by whichever bingo answer comes first, even by a mini game spin that adds
  // nothing.
  bool isFirstWin = std::exchange(isFirstWinInFreeGame, false);
  if (IsBingoStart) {
    if (isFirstWin) TotalWinCoins = 0;
    // With mini games to come, only the line pays are added now; the bingo's own win waits for its
    // end.
    TotalWinCoins += LinePayTotalWin + (IncludeMiniGame ? 0 : BingoTotalWin);
    IsStackedTotalWin = IncludeMiniGame || !IsFreespinEnd;
  } else if (IsBingoEnd) {
    TotalWinCoins += IncludeMiniGame ? BingoTotalWin : winCoins;
    if (IsFreespinEnd) IsStackedTotalWin = false;
    LogDebug("[PayCheck] LinePayTotalWin : {0}", LinePayTotalWin);
  }
}

// A bingo can pay several jackpots.
void SlotMachineInfo1053::SetJackpotCoins(bool updateWithJackpotWin,
                                          const std::vector<int64_t>& jackpots,
                                          std::vector<int64_t>& shown, std::vector<int64_t>& final,
                                          const slots::SpinResult* spinResult) {
  // Both lists start as the plain jackpots, and only the shown one takes the won amounts.
  shown = final = jackpots;
  if (!updateWithJackpotWin || !spinResult || !spinResult->IsJackpot()) return;
  // The range check passes over wins whose jackpot number has no place in the list. If two wins
  // share a number, the later one is shown.
  for (const SpinResult::WinInfo& win : spinResult->AllWins())
    if (win.jackpot >= 0 && win.jackpot < std::ssize(shown)) shown[win.jackpot] = win.winCoins;
}

}  // namespace slots::s1053
