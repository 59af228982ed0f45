/*
 * Fills the side panel and switches between its pages. A page's button sends that page's state
 * through the panel's event to both pages, so the one that sent it closes and the other opens. The
 * pay table remembers the marks, the bet and the jackpots, and rebuilds its title and rows from
 * them when one changes. The hot and cold page keeps no list of its own: its labels hold the
 * numbers, and the marks are found by comparing their text.
 */
#include "slots/machines/common/keno/panels.h"

#include "engine/content/word_table.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/set_number.h"
#include "slots/machines/common/common.h"

namespace slots {

FIELDS(KenoUIBase, changeStateBtn)

void KenoUIBase::Initialize(ChangeHandler onChangeState) {
  changeStateBtn->onClick.Add(this, [this, onChangeState] { onChangeState(currentState); });
}

// --- the pay table

FIELDS(KenoPayTable::PayTable, jackpotObj, jackpotKind, jackpotNumber, jackpotValue, hitBar)
FIELDS(KenoPayTable::JackpotTitle, jackpotKind, jackpotValue, jackpotIncreaseDuration, kmbMaxLength)
FIELDS(KenoPayTable, jackpotTitle, payTables, kmbMaxLength)

void KenoPayTable::PayTable::Show(int hits, int64_t value, const KMBOption& option) {
  jackpotObj->SetActive(true);
  jackpotNumber->text = std::to_string(hits);
  hitCount = hits;
  if (value >= 1)
    SetNumber(jackpotValue, value, {.kmb = option});
  else
    ShowOnly(jackpotKind, -value);
}

void KenoPayTable::JackpotTitle::Setjackpot(int jp, int64_t coins, bool increase) {
  if (jp == -1) return;
  ShowOnly(jackpotKind, activeIndex = jp);
  KMBOption option{.forceKMBUnitIndex = -1};
  StringUtils::SetForceUnitKMB(option, coins, kmbMaxLength, -1);
  SetNumber(jackpotValue, coins, {.kmb = option}, increase ? jackpotIncreaseDuration : 0);
}

void KenoPayTable::Initialize(ChangeHandler onChangeState) {
  currentState = KenoUIState::PayTable;
  // With no jackpots, SetJackpotTitle leaves the title alone until OnUpdateJackpot brings some.
  jackpots.clear();
  Base::Initialize(std::move(onChangeState));
}

void KenoPayTable::OnUpdateMarkCount(int count) {
  // The bet has to be set first, as a count that arrives before it is not kept. At a bet of 0 each
  // pay would come to 0, which a row shows as a jackpot of grade 0.
  if (count == markCount || totalBet == 0) return;
  markCount = count;
  SetJackpotTitle(false);
  SetPayoutInfo();
}

void KenoPayTable::OnUpdateTotalBet(int64_t bet) {
  totalBet = bet;
  SetJackpotTitle(false);
  SetPayoutInfo();
}

void KenoPayTable::OnUpdateJackpot(std::vector<int64_t> jackpotCoins, bool increase) {
  jackpots = std::move(jackpotCoins);
  SetJackpotTitle(increase);
}

void KenoPayTable::SetJackpotTitle(bool increase) {
  // Eight marks play for grade 2, nine for grade 1 and any other count for grade 0. A grade beyond
  // the end of the list leaves the title as it was.
  int grade = markCount == JACKPOT_TITLE_MINOR ? 2 : markCount == JACKPOT_TITLE_MAJOR ? 1 : 0;
  if (grade < std::ssize(jackpots)) jackpotTitle.Setjackpot(grade, jackpots[grade], increase);
}

void KenoPayTable::SetPayoutInfo() {
  for (const PayTable& row : payTables) row.Hide();
  auto pays = payOutInfo.find(markCount);
  if (markCount < MARK_COUNT_MIN || pays == payOutInfo.end()) return;
  KMBOption option{.forceKMBUnitIndex = -1};
  size_t next = PAYTABLE_INDEX;
  // With 9 marks and a bet of 1000, the entry -1 goes to the jackpot row as 9 hits, 100 goes to
  // row 1 as 8 hits paying 100000, and 1.5 ends the table as 4 hits paying 1500. Without a jackpot
  // entry, as with 7 marks, row 0 stays hidden. The list for 10 marks needs seven rows, and at()
  // throws if there are fewer.
  for (int hits = markCount; double entry : pays->second) {
    bool isJackpot = entry <= 0;
    auto value = static_cast<int64_t>(isJackpot ? entry : entry * static_cast<double>(totalBet));
    SetKMB(option, value);
    payTables.at(isJackpot ? JACKPOT_INDEX : next++).Show(hits--, value, option);
  }
}

// The highest win comes first, and its unit serves the whole table.
void KenoPayTable::SetKMB(KMBOption& option, int64_t win) const {
  // At a maximum length of 10, a win of 9 digits leaves the index as it is, 10 to 12 digits raise
  // it to at least 0, and 13 or more to 1. Jackpot entries count as one digit, so they don't
  // affect it. The max keeps a later, smaller win from lowering the index.
  int excess = MathUtils::DigitCount(std::max<int64_t>(win, 1)) - kmbMaxLength;
  if (excess >= 0)
    option.forceKMBUnitIndex = std::max(*option.forceKMBUnitIndex, excess > 2 ? 1 : 0);
}

void KenoPayTable::ShowHitBar(int hitCount) {
  auto row = std::ranges::find(payTables, hitCount, &PayTable::hitCount);
  if (row != payTables.end()) row->OnHitBarActive(true);
}

void KenoPayTable::HideHitBar() {
  for (const PayTable& row : payTables) row.OnHitBarActive(false);
}

void KenoPayTable::Describe(Description& out) {
  auto gradeIn = [](const std::vector<Ref<SceneObject>>& kinds) {
    auto shown = std::ranges::find_if(kinds, [](auto& kind) { return kind->IsActiveSelf(); });
    return shown == kinds.end() ? "" : (*shown)->name;
  };
  out.HideChildren();
  out.Label(changeStateBtn, "Hot and cold numbers");
  out.Line(Format("{0} jackpot: {1}", gradeIn(jackpotTitle.jackpotKind),
                  jackpotTitle.jackpotValue->text));
  for (const PayTable& row : payTables) {
    if (!row.jackpotObj->IsActiveSelf()) continue;
    // The row is recognised by its address, so the loop must go by reference. Show does not write
    // the value text for a jackpot, hence the name of the grade is read instead.
    bool isJackpot = &row == &payTables[JACKPOT_INDEX];
    out.Add(Say("{0} hits pay {1}", row.hitCount,
                isJackpot ? Say(gradeIn(row.jackpotKind)) : row.jackpotValue->text) +
            (row.hitBar->IsActiveSelf() ? " (reached)" : ""));
  }
}

// --- hot and cold numbers

FIELDS(KenoHotCold::NumberSet, number, mark)
FIELDS(KenoHotCold, hotNumbers, coldNumbers)

void KenoHotCold::Initialize(ChangeHandler onChangeState) {
  currentState = KenoUIState::HotCold;
  Base::Initialize(std::move(onChangeState));
}

void KenoHotCold::UpdateInfo(const Numbers& hot, const Numbers& cold, const Numbers& supers) {
  auto write = [](const std::vector<NumberSet>& sets, const Numbers& numbers) {
    // Stops at the shorter list, so cells without a new number keep their old text.
    for (size_t i = 0; i < std::min(sets.size(), numbers.size()); ++i)
      sets[i].number->text = numbers[i];
  };
  write(hotNumbers, hot);
  write(coldNumbers, cold);
  // Has to follow the writing, because it compares the labels as they now stand.
  UpdateMark(supers);
}

void KenoHotCold::UpdateMark(const Numbers& markList) {
  for (const auto* sets : {&hotNumbers, &coldNumbers})
    for (const NumberSet& set : *sets)
      set.mark->SetActive(std::ranges::count(markList, set.number->text) > 0);
}

void KenoHotCold::SetEmpty() {
  // Passes one blank for each cell, since an empty list would leave the old numbers in place.
  UpdateInfo(Numbers(hotNumbers.size()), Numbers(coldNumbers.size()), {});
}

void KenoHotCold::Describe(Description& out) {
  out.HideChildren();
  out.Label(changeStateBtn, "Pays");
  for (auto [title, sets] : {std::pair("Hot:", &hotNumbers), {"Cold:", &coldNumbers}}) {
    std::string line = title;
    for (const NumberSet& set : *sets)
      line += " " + set.number->text + (set.mark->IsActiveSelf() ? " (" + Say("super") + ")" : "");
    out.Line(line);
  }
}

// --- the panel

FIELDS(KenoUIEvent, onStateChange)
FIELDS(KenoSidePanel, markCountText, hitCountText, payTableUI, hotColdUI)

void KenoSidePanel::OnCreated() {
  auto change = [panel = Ref<KenoSidePanel>(this)](KenoUIState to) { panel->OnChangeState(to); };
  hotColdUI->Initialize(change);
  payTableUI->Initialize(change);
}

void KenoSidePanel::OnStarted() {
  // Keeps a second start from subscribing the pages twice, but also drops handlers that others
  // added earlier.
  onStateChange.Clear();
  onStateChange.Add(payTableUI.Get(), &KenoUIBase::SetState);
  onStateChange.Add(hotColdUI.Get(), &KenoUIBase::SetState);
}

void KenoSidePanel::SetMarkCount(int count) {
  markCountText->text = std::to_string(count);
  payTableUI->OnUpdateMarkCount(count);
  // The bar is hidden even when the count is unchanged and the pay table skips its redraw.
  HideHitBar();
}

void KenoSidePanel::SetHitCount(int count) { hitCountText->text = std::to_string(count); }

}  // namespace slots
