/*
 * Merges the marks that land on a board cell and keeps the cell's type flags in step with the one
 * symbol that is shown for them. An update first changes the flags, GetBingoSymbol picks the
 * symbol from them, and that symbol then takes the coins and the badge. Animations and logs reach
 * the symbol the same way. The group hands its managers to the cells when it starts, and describes
 * the board as a grid of words.
 */
#include "slots/machines/1053/bingo/cell_1053.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/machines/1053/info_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"

namespace slots::s1053 {

FIELDS(Cell1053, cellIndex, sortingGroup)

void Cell1053::OnCreated() {
  goldSymbol_ = object->GetComponentInChildren<GoldSymbol1053>(true);
  miniGameSymbol_ = object->GetComponentInChildren<MiniGameSymbol1053>(true);
  wheelSymbol_ = object->GetComponentInChildren<WheelSymbol1053>(true);
  // Written directly, and before the order is set from it. From here on SetCurrentType refuses a
  // change, so the centre stays the wheel through later marks and removals.
  if (coordinate() == WHEEL_TARGET) currentType_ = CellType::Wheel;
  SetOrderByType(IsWheel() ? CellOrderType::Wheel : CellOrderType::Normal);
}

// --- its type

CellType Cell1053::JudgeCellType(int64_t symbolId) {
  using enum BingoSymbolType;
  auto isWithin = [symbolId](BingoSymbolType first, BingoSymbolType last) {
    return symbolId >= ToInt(first) && symbolId <= ToInt(last);
  };
  if (isWithin(Grand, Mini)) return CellType::Jackpot;
  if (isWithin(Red, Green)) return CellType::MiniGame;
  if (isWithin(DirectPay1, DirectPay8)) return CellType::DirectPay;
  return isWithin(Wheel, Wheel) ? CellType::Wheel : CellType::Empty;
}

CellType Cell1053::TypeOf(const UpdateInfo& update) {
  CellType type = JudgeCellType(ToInt(update.type));
  // A Minor with 2000 coins gives 4 | 1 = 5, Jackpot and DirectPay; coins without a type give
  // DirectPay alone.
  return update.addCoins + update.targetCoins > 0 ? type | CellType::DirectPay : type;
}

void Cell1053::SetCurrentType(CellType type) {
  if (!IsWheel()) currentType_ = type;
}

Ref<BingoSymbol1053> Cell1053::GetBingoSymbol(CellType type) const {
  if (type == CellType::Empty) return {};
  // A mini game wins over coins, so MiniGame | DirectPay is still drawn by the mini game's symbol.
  // A jackpot, coins or both go to the gold one.
  if (Has(type, CellType::MiniGame)) return miniGameSymbol_;
  return type == CellType::Wheel ? wheelSymbol_ : goldSymbol_;
}

int64_t Cell1053::GetCoins() const { return Shown() ? Shown()->GetCoins() : 0; }
int Cell1053::GetJackpotGrade() const {
  return Has(currentType_, CellType::Jackpot) && goldSymbol_ ? goldSymbol_->GetJackpotGrade() : -1;
}
int64_t Cell1053::CalcCoins(std::string_view symbolId) const {
  return std::max<int64_t>(directPayManager->GetDirectPay(symbolId), 0);
}

// --- marks

void Cell1053::InitializeBingoSymbol(const UpdateInfo& update, bool isPlusDP) {
  SetCurrentType(TypeOf(update));
  if (IsMarked()) UpdateBingoSymbol(CreateType::Strong, update, isPlusDP);
}

void Cell1053::UpdateBingoSymbol(CreateType createType, UpdateInfo update, bool isExtra) {
  if (update.isForceDirectPay) {
    SetCurrentType(CellType::DirectPay);
  } else {
    CellType added = TypeOf(update);
    bool holdsMiniGame = Has(currentType_, CellType::MiniGame);
    // Overwriting addCoins loses nothing, as both branches require an update without coins. A mini
    // game with 3000 coins that meets a Major is reduced to type 1, which becomes 1 | 4 = 5, and
    // the gold symbol receives the 3000.
    if (holdsMiniGame && added == CellType::Jackpot)
      update.addCoins = Displace(miniGameSymbol_, CellType::MiniGame);
    else if (!holdsMiniGame && added == CellType::MiniGame)
      update.addCoins = Displace(goldSymbol_, CellType::Jackpot);
    SetCurrentType(currentType_ | added);
  }
  if (Shown()) Shown()->UpdateSymbol(createType, update, isExtra);
}

// Returns the symbol's coins, which the one that takes its place inherits.
int64_t Cell1053::Displace(Ref<BingoSymbol1053> symbol, CellType flag) {
  // Read before Remove, which clears them.
  int64_t coins = symbol->GetCoins();
  symbol->Remove();
  SetCurrentType(currentType_ & static_cast<CellType>(~ToInt(flag)));
  return coins;
}

void Cell1053::HitBomb(bool isExtra, int64_t forceCoins) {
  // Marks the cell even when the amount turns out to be 0, for which the update alone would add no
  // flag and an empty cell would show nothing.
  SetCurrentType(currentType_ | CellType::DirectPay);
  int64_t multiple = ItemAt(extraManager->extra.directPayMultiple, cellIndex);
  int64_t coins = forceCoins >= 1 ? forceCoins : directPayManager->GetDirectPay(multiple);
  UpdateBingoSymbol(CreateType::Normal, {.addCoins = coins}, isExtra);
}

void Cell1053::SimpleUpdateBingoSymbol() {
  if (Shown()) Shown()->Show(CreateType::None, false);
}

void Cell1053::RemoveSymbol() {
  for (const Ref<BingoSymbol1053>& symbol : {goldSymbol_, miniGameSymbol_, wheelSymbol_})
    if (symbol) symbol->Remove();
  ClearCell();
}

void Cell1053::ClearCell() {
  SetCurrentType(CellType::Empty);
  restoreInfo_.reset();
}

void Cell1053::SaveBingoSymbolInfo() {
  // The coins are kept as a target, so that loading sets them and does not add them. An empty cell
  // leaves an earlier save as it is.
  if (Shown()) restoreInfo_ = {.type = Shown()->GetSymbolType(), .targetCoins = GetCoins()};
}

void Cell1053::LoadBingoSymbolInfo() {
  // Copied first, because RemoveSymbol also drops the saved info. The wheel is not filled again:
  // its removal has already brought back the plain wheel.
  std::optional<UpdateInfo> saved = restoreInfo_;
  if (!saved) return;
  RemoveSymbol();
  if (!IsWheel()) InitializeBingoSymbol(*saved);
}

// --- looks

void Cell1053::Tell(void (BingoSymbol1053::*operation)()) {
  if (Ref<BingoSymbol1053> symbol = Shown()) ((*symbol).*operation)();
}
void Cell1053::SetOrderByType(CellOrderType order) { sortingGroup->sortingOrder = ToInt(order); }
void Cell1053::Bingo() {
  SetOrderByType(IsWheel() ? CellOrderType::WheelHit : CellOrderType::Hit);
  Tell(&BingoSymbol1053::Bingo);
}
void Cell1053::NotBingo() {
  SetOrderByType(IsWheel() ? CellOrderType::Wheel : CellOrderType::Normal);
  Idle();
}
void Cell1053::IntroFeature() {
  SetOrderByType(CellOrderType::InOutro);
  Tell(&BingoSymbol1053::IntroFeature);
}
void Cell1053::OutroFeature() {
  SetOrderByType(CellOrderType::InOutro);
  Tell(&BingoSymbol1053::OutroFeature);
}

std::string Cell1053::ToString() const {
  return Shown() ? Shown()->GetType4Log() + ", " + Shown()->GetCoins4Log() : "None, 0";
}

// "Minor+2K", "*2K*" on a complete line, "?" where one mark would complete a line.
std::string Cell1053::InWords() const {
  Ref<BingoSymbol1053> symbol = Shown();
  if (!symbol) return isCellExpect_ ? "?" : ".";
  std::string words = Say(symbol->BadgeInWords());
  if (GetCoins() > 0) words += (words.empty() ? "" : "+") + StringUtils::ToGeneralKMB(GetCoins());
  return symbol->GetInfo().bingoSymbolState == BingoSymbolState::Bingo ? "*" + words + "*" : words;
}

// --- all cells

FIELDS(CellGroup1053, cellList, baseReelGroup, directPayManager, extraManager)

void CellGroup1053::OnStarted() {
  // HitBomb and CalcCoins dereference these managers, so neither may be called on a cell before
  // this has run.
  LoopCell([this](Cell1053& cell) {
    cell.connectedReelTransform = baseReelGroup->GetReel(cell.cellIndex)->object;
    cell.directPayManager = directPayManager;
    cell.extraManager = extraManager;
  });
}

void CellGroup1053::LoopCell(const std::function<void(Cell1053&)>& action) const {
  for (const Ref<Cell1053>& cell : cellList)
    if (cell) action(*cell);
}

void CellGroup1053::Describe(Description& out) {
  out.HideChildren();
  out.Line("Bingo board");
  Description::Rows rows(ROWS);
  // Cells are appended in the order of cellList, so the columns come out right only if the list
  // runs from left to right within a row.
  LoopCell([&](Cell1053& cell) { rows.at(cell.coordinate().row).push_back(cell.InWords()); });
  out.Grid(rows);
}

}  // namespace slots::s1053
