/*
 * Turns the host's answers into the state a slot machine plays from: strips and symbols, bets,
 * lines, jackpots, total wins, and the flags for free spins, respins, link games and choices.
 * Enter, bet and spin answers each go through a SetData that runs small setters in a fixed order,
 * while choice and special answers update only a part. Many flags come from comparing the new
 * answer with what the previous one left behind, so answers have to be applied once each and in
 * the order they arrive. The total win is worked out after the feature flags, since they decide
 * whether a win replaces the total or is added to it.
 */
#include "slots/framework/machine/slot_machine_info.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine_utils.h"

namespace slots {

namespace {

using Strips = std::vector<std::vector<std::string>>;

// Machines add up the extras of a board in 64 bits, so a number that is too large for that counts
// as 0. Any sound amount of coins passes, and so does a mask of up to 56 cells.
std::vector<int64_t> BoundedExtras(std::vector<int64_t> extras) {
  // At this bound 92 extras still add up to 9.2e18, just inside the 64-bit maximum of about
  // 9.22e18. A mask of 56 cells is below 7.3e16 and passes.
  constexpr int64_t kMost = 100'000'000'000'000'000;
  // The zero is written by the exchange inside the log call, which also hands the old number to
  // the message. Taking out the warning would take out the bound with it.
  for (int64_t& number : extras)
    if (number < -kMost || number > kMost)
      LogWarning(Format("[SlotMachine] an extra is out of range: {0}", std::exchange(number, 0)));
  return extras;
}

// A grid for which the answer has no strips keeps its current ones.
void Replace(Strips& current, Strips strips) {
  // Kept strips are moved over before current is overwritten. The number of grids follows the
  // answer: if it has two grids and there were three, the third is dropped.
  for (size_t i = 0; i < std::min(strips.size(), current.size()); ++i)
    if (strips[i].empty()) strips[i] = std::move(current[i]);
  current = std::move(strips);
}

template <class T>
const T& AtOrEmpty(const std::vector<T>& list, int index) {
  // A reference is returned, so the empty value has to outlive the call.
  static const T empty;
  // A negative index becomes a huge unsigned number, so the one comparison below covers both ends
  // of the range.
  auto at = static_cast<size_t>(index);
  return at < list.size() ? list[at] : empty;
}

}  // namespace

SlotMachineInfo::SlotMachineInfo(int reelColumn, int reelRow, SlotOrientationType orientation,
                                 slots::JackpotWinType jackpotWinType)
    : OrientationType(orientation), SpinResult(jackpotWinType) {
  SetReelColumnAndRow(reelColumn, reelRow);
}

void SlotMachineInfo::SetReelColumnAndRow(int column, int row) {
  ReelColumn = column;
  ReelRow = row;
  LogDebug("Column : {0} , Row : {1}", column, row);
}

// --- answers. Each step sees what the steps before it have set.

void SlotMachineInfo::SetData(const EnterData& enterData) {
  ID = enterData.slotid;
  DirectPayData = enterData.direct_pays;
  SetReels(enterData.reels, enterData.multi_result);
  SetNextReels(enterData.next_reels, enterData.multi_result);
  SetBenefitRange(enterData.benefit_ranges);
  SetTotalBets(enterData.bets);
  SetPaylines(enterData);
  SetSyms(enterData.syms, enterData.multi_result);
  SetExtras(enterData.extras);
  // Respins and link respins have to be read before the free spins, whose start and end are held
  // back while either of them is running.
  SetRespin(false, enterData.respin);
  SetLinkRespin(enterData.link_respin_cnt, enterData.link_respin);
  // Entering passes false for the start, so coming back into a running free game sets IsFreespin
  // but neither IsFreespinStart nor IsFreespinRestart.
  SetFreespins(false, enterData.free_remained, enterData.free_total, IsRespin, IsLinkRespin);
  SetChoice(enterData.free_choice, enterData.choice);
  SetTotalWin(enterData.free_coin, enterData.free_pearl, enterData.free_ticket);
  SetVariableSymbols(enterData.vs);
}

void SlotMachineInfo::SetData(const BetData& betData) {
  SetCurrentTotalBet(betData.bet);
  // A bet answer brings no win, so there is no spin result to write into the shown jackpots.
  SetJackpotCoins(betData.progs, betData.avg_progs, nullptr);
  SetReels(betData.reels, betData.multi_result);
  if (betData.syms) SetSyms(*betData.syms, {});
  // Once bet answers have carried extras, an answer without them means all zeros.
  if (betData.extras && !betData.extras->empty()) {
    useBetExtras_ = true;
    SetExtras(betData.extras);
  } else if (useBetExtras_) {
    SetExtras(std::vector<int64_t>(extras.size()));
  }
  SetBuyFeature(betData.buy);
}

void SlotMachineInfo::SetData(const SpinData& spinData, int machineCount, int reelColumn,
                              int reelRow, bool includeFeatureToLineWin) {
  // Has to be read before SetFreespins overwrites the total. Outside free spins it counts as 0, so
  // the leftover total of a finished free game is not taken for the base of extra spins.
  int previousFreeTotal = IsFreespin ? FreespinTotalCount : 0;
  SetReels(spinData.reels, spinData.multi_result);
  SetNextReels(spinData.next_reels, spinData.multi_result);
  SetSyms(spinData.syms, spinData.multi_result);
  SetExtras(spinData.extras);
  SetRespin(spinData.respin_start, spinData.respin);
  SetLinkRespin(spinData.link_respin_cnt, spinData.link_respin);
  SetFreespins(spinData.free_start, spinData.free_remained, spinData.free_total, IsRespin,
               IsLinkRespin);
  SetExtraSpins(previousFreeTotal, spinData.free_total, spinData.free_remained, IsFreespinRestart);
  SetChoice(spinData.free_choice);
  SetVariableSymbols(spinData.vs);
  // These are the strips of the spin that won the free game. A restart must not replace them, as
  // it would store the strips of the free spins instead.
  SetReelsBeforeFreeGames(IsFreespinStart && !IsFreespinRestart, reels_);
  SetBuyFeature(spinData.buy);
  // The wins are worked out before the two calls below, which take the totals and the jackpot win
  // from SpinResult.
  SpinResult.SetData(spinData, CurrentTotalBet(), machineCount, reelColumn, reelRow,
                     includeFeatureToLineWin);
  SetTotalWin(SpinResult.WinCoinsTotal, SpinResult.WinPearlTotal, SpinResult.WinTicketTotal);
  SetJackpotCoins(spinData.progs, spinData.avg_progs, &SpinResult);
}

void SlotMachineInfo::Update(const ChoiceData& choiceData) {
  // The answer holds only a total, which is passed as the remaining count too. With 8 free spins
  // that means none played, so the free game starts; with 0 all free spin flags go off.
  SetFreespins(choiceData.free_total > 0, choiceData.free_total, choiceData.free_total, false,
               false);
  choiceExtras_ = BoundedExtras(choiceData.extras);
  // The count of 0 sets IsFreeChoiceEnd, for which ChoiceStartState is waiting.
  SetChoice(0, choiceData.choice);
  SetVariableSymbols(choiceData.vs);
}

void SlotMachineInfo::Update(const SpecialData& specialData) {
  specialExtras_ = BoundedExtras(specialData.extras);
}

void SlotMachineInfo::SetBuyFeature(const std::optional<BuyData>& buy) {
  IsBuyFeatureOn = buy && buy->IsOn();
  // While the feature is off, the index, type and price keep their last values, so they mean
  // something only when IsBuyFeatureOn is set.
  if (!IsBuyFeatureOn) return;
  BuyFeatureUnlockIndex = buy->unlock;
  BuyFeatureType = buy->list.front().feature;
  BuyFeaturePrice = buy->list.front().coin;
}

// --- bets

void SlotMachineInfo::SetTotalBets(const std::vector<int64_t>& bets) {
  totalBets_ = bets;
  TotalBetIndex = 0;
  maxTotalBetIndex = GetTotalBetCount() - 1;
}

void SlotMachineInfo::SetCurrentTotalBet(int64_t totalBet) {
  TotalBetIndex = ConvertTotalBetIndex(totalBet);
}

int SlotMachineInfo::ConvertTotalBetIndex(int64_t totalBet) const {
  auto found = std::ranges::find(totalBets_, totalBet);
  // A bet that is not in the list selects the first one.
  return found == totalBets_.end() ? 0 : static_cast<int>(found - totalBets_.begin());
}

int64_t SlotMachineInfo::CurrentTotalBet() const {
  // An average bet, while there is one, takes the place of the bet the player selected.
  return CurrentAverageTotalBet ? *CurrentAverageTotalBet : GetTotalBet(TotalBetIndex);
}

int64_t SlotMachineInfo::CurrentLineBet() const {
  // Whole coins only: a bet of 100 on 30 lines gives 3. Without lines the result is 0, and nothing
  // is divided.
  return paylines_.empty() ? 0 : CurrentTotalBet() / GetPaylinesCount();
}

void SlotMachineInfo::SetBenefitRange(const std::optional<std::vector<int>>& ranges) {
  if (ranges) benefitRangeList = *ranges;
}

// The list holds the first bet index of each grade from 1 up and has to ascend. With {3, 6}, bet
// index 2 is grade 0, index 3 is grade 1, and index 6 finds no higher start and is grade 2.
int SlotMachineInfo::GetBenefitGrade(int betIndex) const {
  auto next = std::ranges::find_if(benefitRangeList, [&](int from) { return from > betIndex; });
  return static_cast<int>(next - benefitRangeList.begin());
}
// The way back from GetBenefitGrade: with {3, 6}, grade 1 starts at bet index 3 and grade 0 at
// index 0. GetBenefitIndex counts from the first entry, hence the minus one, and throws for a
// grade beyond the list.
int SlotMachineInfo::GetBenefitMinIndex(int grade) const {
  return grade < 1 ? 0 : GetBenefitIndex(grade - 1);
}
int SlotMachineInfo::GetBenefitIndex(int grade) const { return benefitRangeList.at(grade); }

// --- jackpots

void SlotMachineInfo::SetJackpotCoins(const std::vector<int64_t>& jackpots,
                                      const std::vector<int64_t>& averageJackpots,
                                      const slots::SpinResult* spinResult) {
  // Only the list on display takes the win of a jackpot, and the other keeps the plain values. The
  // choice has to match the one in GetSuggestJackpotCoins.
  bool atAverageBet = HasAverageTotalBet() && !averageJackpots.empty();
  SetJackpotCoins(!atAverageBet, jackpots, jackpotCoins, finalJackpotCoins, spinResult);
  SetJackpotCoins(atAverageBet, averageJackpots, averageJackpotCoins, averageFinalJackpotCoins,
                  spinResult);
}

void SlotMachineInfo::SetJackpotCoins(bool updateWithJackpotWin,
                                      const std::vector<int64_t>& jackpots,
                                      std::vector<int64_t>& shown, std::vector<int64_t>& final,
                                      const slots::SpinResult* spinResult) {
  shown = final = jackpots;
  if (!updateWithJackpotWin || !spinResult || !spinResult->IsJackpot()) return;
  // The first win with a jackpot decides, and later ones are not looked at. With jackpots {1000,
  // 5000} and a win of 5200 on jackpot 1, shown becomes {1000, 5200}, while final stays {1000,
  // 5000} for the display to go to afterwards.
  for (const SpinResult::WinInfo& win : spinResult->AllWins()) {
    if (win.jackpot < 0) continue;
    if (static_cast<size_t>(win.jackpot) < shown.size()) shown[win.jackpot] = win.winCoins;
    return;
  }
}

const std::vector<int64_t>& SlotMachineInfo::GetSuggestJackpotCoins() const {
  return HasAverageTotalBet() && !averageJackpotCoins.empty() ? averageJackpotCoins : jackpotCoins;
}
const std::vector<int64_t>& SlotMachineInfo::GetSuggestFinalJackpotCoins() const {
  return HasAverageTotalBet() && !averageFinalJackpotCoins.empty() ? averageFinalJackpotCoins
                                                                   : finalJackpotCoins;
}

// --- strips and grids

// The strips of an answer per grid, their gaps filled. Empty if the answer has none at all.
Strips SlotMachineInfo::ReadStrips(const std::vector<std::string>& reels, const Machines& machines,
                                   std::vector<std::string> MachineData::* ofMachine,
                                   const Strips& previous) {
  Strips strips;
  if (machines && !machines->empty())
    for (const MachineData& machine : *machines) strips.push_back(machine.*ofMachine);
  else
    strips.push_back(reels);
  // An empty result is how SetReels learns that the strips have not changed.
  if (std::ranges::all_of(strips, [](const auto& grid) { return grid.empty(); })) return {};
  for (size_t i = 0; i < strips.size(); ++i) {
    // A gap takes the reel's own earlier strip first, and only then the first strip of the same
    // grid. {"", "b"} after {"a", "c"} becomes {"a", "b"}, and without earlier strips {"b", "b"}.
    // A grid with no entries at all passes through both steps unchanged, and Replace fills it
    // later.
    if (i < previous.size()) ReplaceReels(strips[i], previous[i]);
    SetFallbackReels(strips[i]);
  }
  return strips;
}

void SlotMachineInfo::ReplaceReels(std::vector<std::string>& reels,
                                   const std::vector<std::string>& previous) {
  for (size_t i = 0; i < std::min(reels.size(), previous.size()); ++i)
    if (reels[i].empty()) reels[i] = previous[i];
}

void SlotMachineInfo::SetFallbackReels(std::vector<std::string>& reels) {
  auto first = std::ranges::find_if(reels, [](const auto& reel) { return !reel.empty(); });
  if (first != reels.end()) std::ranges::replace(reels, std::string(), std::string(*first));
}

void SlotMachineInfo::SetReels(const std::vector<std::string>& reels, const Machines& machines) {
  Strips strips = ReadStrips(reels, machines, &MachineData::reels, reels_);
  IsReelChanged = !strips.empty();
  if (IsReelChanged) Replace(reels_, std::move(strips));
}

void SlotMachineInfo::SetNextReels(const std::vector<std::string>& nextReels,
                                   const Machines& machines) {
  // No earlier strips are passed, so gaps are filled from within the same answer. An answer
  // without next strips clears the ones still waiting.
  nextReels_ = ReadStrips(nextReels, machines, &MachineData::next_reels, {});
}

void SlotMachineInfo::UpdateNextReels() {
  IsReelChanged = HasNextReels();
  // The next strips are used up here, so a second call finds none and leaves the reels as they
  // are.
  if (IsReelChanged) Replace(reels_, std::exchange(nextReels_, {}));
}

void SlotMachineInfo::SetReelsBeforeFreeGames(bool isFreeGameStart, const Strips& reels) {
  if (isFreeGameStart) reelsBeforeFreeGames_ = reels;
}

void SlotMachineInfo::RestoreReelsBeforeFreeGames() {
  // Copied, not moved, so the saved strips stay in place until the next free game starts.
  if (!reelsBeforeFreeGames_.empty()) reels_ = reelsBeforeFreeGames_;
}

const std::vector<std::string>& SlotMachineInfo::GetReelsAt(int machineIndex) const {
  return AtOrEmpty(reels_, machineIndex);
}

void SlotMachineInfo::SetSyms(const std::vector<int>& syms, const Machines& machines) {
  // Symbols are not carried over as strips are: an answer without any leaves the list empty, and
  // GetSymsAt then returns an empty list.
  symsList.clear();
  if (machines && !machines->empty())
    for (const MachineData& machine : *machines) AddSymsToList(machine.syms);
  else
    AddSymsToList(syms);
}

void SlotMachineInfo::AddSymsToList(const std::vector<int>& syms) {
  if (!syms.empty()) symsList.push_back(syms);
}

const std::vector<int>& SlotMachineInfo::GetSymsAt(int machineIndex) const {
  return AtOrEmpty(symsList, machineIndex);
}

std::string SlotMachineInfo::GetPrettySyms(int rowLength, int machineIndex) const {
  return GetPrettySyms(GetSymsAt(machineIndex), rowLength);
}

std::string SlotMachineInfo::GetPrettySyms(std::span<const int> syms, int rowLength) {
  std::string text;
  if (rowLength < 1) return text;
  // rowLength is the number of text lines, not their length: 15 symbols in 3 lines give 5 each.
  // Symbols left over by the division are not printed.
  size_t perLine = syms.size() / static_cast<size_t>(rowLength);
  for (size_t line = 0; line < static_cast<size_t>(rowLength); ++line) {
    for (int id : syms.subspan(line * perLine, perLine)) text += ToText(id, "D2") + ", ";
    text += '\n';
  }
  return text;
}

void SlotMachineInfo::SetExtras(const std::optional<std::vector<int64_t>>& values) {
  // Without values the list keeps its size and becomes all zeros, so code that reads it by cell
  // still finds an entry there.
  if (values)
    extras = BoundedExtras(*values);
  else
    std::ranges::fill(extras, 0);
}

void SlotMachineInfo::SetVariableSymbols(const std::vector<int>& vs) {
  // The numbers come in pairs of a symbol and what it currently stands for, and an odd one at the
  // end is ignored. {3, 7, 3, 9} leaves one entry, from "3" to "9". Symbols the answer does not
  // name keep their entry, and known ones keep their place in the list.
  for (size_t i = 0; i + 1 < vs.size(); i += 2) {
    std::string origin = std::to_string(vs[i]);
    auto known = std::ranges::find(variableSymbols_, origin, &VariableSymbol::origin);
    if (known == variableSymbols_.end())
      known = variableSymbols_.insert(known, {std::move(origin), {}});
    known->current = std::to_string(vs[i + 1]);
  }
}

VariableSymbol SlotMachineInfo::GetVariableSymol(int index) const {
  // A negative index reads the first entry, and one past the end gives an empty symbol.
  return AtOrEmpty(variableSymbols_, std::max(index, 0));
}

// --- lines

void SlotMachineInfo::SetPaylines(const EnterData& enterData) {
  originPaylines_ = {enterData.paylines, enterData.paylines2};
  SwitchPaylines(0);
}

void SlotMachineInfo::SwitchPaylines(int index) {
  paylines_.clear();
  for (int mask : AtOrEmpty(originPaylines_, index)) {
    // Each line holds one row per column, and -1 marks a column the line does not touch.
    std::vector<int>& rows = paylines_.emplace_back(ReelColumn, -1);
    // A mask has 32 bits, so cells beyond that cannot be part of a line. Bits run along the
    // columns, starting from the highest row number: with 5 columns and 3 rows, bit 0 is column 0
    // in row 2, and bit 7 is column 2 in row 1. The unsigned cast below keeps the sign bit of a
    // negative mask from spreading when it is shifted.
    for (int cell = 0; cell < std::min(ReelColumn * ReelRow, 32); ++cell)
      if (static_cast<uint32_t>(mask) >> cell & 1)
        rows[cell % ReelColumn] = ReelRow - 1 - cell / ReelColumn;
  }
}

// --- features

void SlotMachineInfo::SetFreespins(bool freeStart, int freeRemained, int freeTotal, bool isRespin,
                                   bool isLinkRespin) {
  bool full = freeRemained == freeTotal;
  bool starts = freeStart && full;
  // Taken before IsFreespin changes below, since it tells a restart inside a free game from a new
  // start.
  bool wasFree = IsFreespin;
  IsFreespinRestart = starts && wasFree;

  // The first spin of a free game: the answer after the one that began it.
  isFirstSpinInFreeGame = isReadyForFirstSpinInFreeGame && freeTotal - freeRemained == 1;
  if (isReadyForFirstSpinInFreeGame)
    isReadyForFirstSpinInFreeGame = !isFirstSpinInFreeGame;
  else
    isReadyForFirstSpinInFreeGame = !IsFreespinRestart && freeTotal > 0 && full;

  FreespinTotalCount = freeTotal;
  FreespinCurrentCount = freeTotal - freeRemained;
  if (starts && !wasFree) isFirstWinInFreeGame = true;
  IsFreespinStart = starts && !isLinkRespin;
  // Having no spins left is not yet the end while respins or a link game go on. Until they finish,
  // IsFreespin stays true and their wins still belong to the free game.
  IsFreespinEnd = freeTotal >= 1 && freeRemained == 0 && !isRespin && !isLinkRespin;
  IsFreespin = freeTotal >= 1 && !IsFreespinEnd;

  // Free spins that a link game wins start after it.
  if (starts && isLinkRespin)
    IsFreespin = isFirstWinInFreeGame = isFirstSpinInFreeGame = isReadyForFirstSpinInFreeGame =
        false;
}

void SlotMachineInfo::SetExtraSpins(int prevFreeTotal, int currentFreeTotal, int remainFree,
                                    bool isFreespinRestart) {
  LogDebug(
      "SetExtraSpins - prevFreeTotal : {0}, currentFreeTotal : {1}, ramainFree : {2}, "
      "isFreespinRestart : {3}",
      prevFreeTotal, currentFreeTotal, remainFree, isFreespinRestart);
  // A rise of the total within a free game means extra spins: from 10 to 15 gives 5, and an
  // unchanged 10 gives 0. A restart is a new set of spins and not an addition, so it never counts
  // as extra.
  if (!isFreespinRestart)
    ExtraSpinCount = prevFreeTotal >= 1 ? currentFreeTotal - prevFreeTotal : 0;
  IsExtraSpin = !isFreespinRestart && ExtraSpinCount > 0;
}

void SlotMachineInfo::SetRespin(bool respinStart, int respin) {
  // The end of a run shows only in the change from running to 0, so the old flag is read before it
  // is overwritten.
  bool wasRespin = IsRespin;
  IsRespinStart = respinStart;
  IsRespinEnd = wasRespin && respin == 0;
  // The number doubles as the kind of run: 0 is none, and a higher one is read as a
  // RespinResultType.
  IsRespin = respin >= 1;
  // The kind of a run that just ended can still be read.
  if (!IsRespinEnd) CurrentRespinResultType = static_cast<RespinResultType>(respin);
}

void SlotMachineInfo::SetLinkRespin(int count, int remain) {
  IsLinkRespinStart = count == 0 && remain >= 1;
  IsLinkRespinEnd = count >= 1 && remain == 0;
  // A respin normally lowers what remains, say from 3 to 2. If it stays level or rises, the spin
  // has won more respins. The comparison needs the previous remainder, so it has to come before
  // the new one is stored below.
  IsExtraLinkRespin = count >= 1 && remain >= 1 && remain >= LinkRespinRemainCount;
  IsLinkRespin = remain > 0;
  LinkRespinCurrentCount = count;
  LinkRespinRemainCount = remain;
  LogDebug(
      "LinkCurrentCount: {0} LinkRemainCount: {1}\nIsLink: {2} IsLinkStart: {3} "
      "IsLinkEnd: {4} IsExtraLink: {5}",
      count, remain, IsLinkRespin, IsLinkRespinStart, IsLinkRespinEnd, IsExtraLinkRespin);
}

void SlotMachineInfo::SetChoice(int count) {
  // Any answer without a choice sets the end flag, also when none was ever offered.
  IsFreeChoiceStart = count > 0;
  IsFreeChoiceEnd = !IsFreeChoiceStart;
}
void SlotMachineInfo::SetChoice(int count, int selected) {
  SetChoice(count);
  SelectedChoice = selected;
}

// What the total shows: a spin's win, or all wins so far of a free game or of respins that pay
// together.
void SlotMachineInfo::SetTotalWin(int64_t totalWinCoins, int64_t totalWinPearl,
                                  int64_t totalWinTicket) {
  LogDebug(
      "SetTotalWin - totalWinCoinsVal : {0} , totalWinPearlVal : {1} , "
      "totalWinTicketVal : {2}",
      totalWinCoins, totalWinPearl, totalWinTicket);
  LogDebug("SetTotalWin - isFirstSpinInFreeGame : {0}", isFirstSpinInFreeGame);
  LogDebug("SetTotalWin - isFirstWinInFreeGame : {0}", isFirstWinInFreeGame);
  LogDebug("SetTotalWin - IsFreespin : {0} , IsFreespinStart : {1} , IsFreespinEnd : {2}",
           IsFreespin, IsFreespinStart, IsFreespinEnd);
  LogDebug(
      "SetTotalWin - IsLinkRespin : {0} , IsLinkRespinStart : {1} , IsLinkRespinEnd : "
      "{2}",
      IsLinkRespin, IsLinkRespinStart, IsLinkRespinEnd);
  LogDebug("SetTotalWin - IsRespin : {0} , IsFreespinRestart : {1} , IsRespinEnd : {2}", IsRespin,
           IsFreespinRestart, IsRespinEnd);
  LogDebug("SetTotalWin - CurrentRespinResultType : {0}", CurrentRespinResultType);

  auto set = [&] {
    TotalWinCoins = totalWinCoins;
    TotalWinPearls = totalWinPearl;
    TotalWinTickets = totalWinTicket;
  };
  bool allSpins = CurrentRespinResultType == RespinResultType::AllSpins;
  bool respinsStart = IsRespinStart && allSpins;
  bool respinsEnd = IsRespinEnd && allSpins;
  bool isFree = IsFreespin || IsFreespinEnd;

  // A plain spin replaces the total, and so does the spin that starts a new free game. Restarts,
  // running free spins and respins that pay together go to the other branch, where wins add up.
  if ((!isFree || IsFreespinStart) && !IsFreespinRestart &&
      ((!IsRespin && !IsRespinEnd) || !allSpins)) {
    IsStackedTotalWin = false;
    set();
  } else {
    // A run begins without the total before it, which has been paid, and is paid at its end.
    bool isWin = totalWinCoins >= 1;
    // The flag is used up only by an actual win, since the exchange is not reached without one.
    // After a first free spin without a win, further wins of 0, 50 and 30 leave the total at 0,
    // set it to 50 and then raise it to 80.
    bool isFirstWin = isWin && std::exchange(isFirstWinInFreeGame, false);
    // Respins that start on a paid spin begin a new total. Those that start within free spins go
    // on adding to the total of the free game.
    bool isPaidSpin = !IsFreespin || (IsFreespinStart && !IsFreespinRestart);
    // The stacking is over once the free game ends, or when respins that pay together end outside
    // free spins.
    IsStackedTotalWin = !IsFreespinEnd && !(respinsEnd && !IsFreespin);
    if (isFirstWin || isFirstSpinInFreeGame || (respinsStart && isPaidSpin)) {
      set();
    } else if (isWin) {
      TotalWinCoins += totalWinCoins;
      TotalWinPearls += totalWinPearl;
      TotalWinTickets += totalWinTicket;
    }
  }
  // Here the paid spin won both free spins and respins, and the respins have finished before any
  // free spin was played. Their total is complete, although IsFreespin is already set.
  if (respinsEnd && FreespinTotalCount > 0 && FreespinCurrentCount == 0) IsStackedTotalWin = false;
  LogDebug("IsStackedTotalWin : {0}", IsStackedTotalWin);
}

}  // namespace slots
