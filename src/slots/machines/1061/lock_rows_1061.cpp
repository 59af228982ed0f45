/*
 * Counts down the locks on the rows of the link grid and opens each row that reaches zero. The
 * manager gives each row its count, then passes the number of landed symbols to the rows, and the
 * locked ones subtract it. A row that has opened calls the manager back, which counts the symbols
 * in that row towards the rows still locked, so one opening can set off the next. With a blue pot
 * the rows start locked without counts, and SetIncludeBluePotDisable opens them one after another.
 */
#include "slots/machines/1061/lock_rows_1061.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1061/link_feature_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

FIELDS(LockRow1061, anim, count, countDownTime, unlockTime, defaultCount)
METHODS(LockRow1061, OnIdle)

void LockRow1061::ShowCount(int value) {
  currentCount = value;
  count->text = std::to_string(value);
}

void LockRow1061::SetCurrentState(State state) {
  currentState = state;
  if (state == State::Locked && currentCount == 0) ShowCount(defaultCount);
  // The object stays active while the row opens, because the routine still has animations to play.
  // SetUnlock disables it at the end.
  if (state == State::Unlock)
    StartRoutine(SetUnlock());
  else
    object->SetActive(state == State::Locked);
}

void LockRow1061::Initialize(int needed, int index, std::function<void(int)> onUnlock) {
  currentIndex = index;
  OnUnlock = std::move(onUnlock);
  ShowCount(needed);
  // A count of 0 or less disables the row at once, without calling OnUnlock.
  SetCurrentState(needed > 0 ? State::Locked : State::Disable);
}

void LockRow1061::SetAppearSymbolCountDown(int appearSymbolCount) {
  if (currentState != State::Locked) return;
  anim->SetTrigger(TRIGGER_DOWN);
  // A count of 5 with 3 landed leaves 2. Another 2 is no longer less than the count, so the row
  // opens.
  if (appearSymbolCount < currentCount) return ShowCount(currentCount - appearSymbolCount);
  // Set without ShowCount, so the label keeps its last number during the opening.
  currentCount = 0;
  SetCurrentState(State::Unlock);
}

void LockRow1061::OnTriggerUnlock() { anim->SetTrigger(TRIGGER_UNLOCK); }
// Clears a "down" trigger that was set but not yet used, which would otherwise play later.
void LockRow1061::OnIdle() { anim->ResetTrigger(TRIGGER_DOWN); }

Routine LockRow1061::SetUnlock() {
  co_await Seconds(countDownTime);
  OnTriggerUnlock();
  co_await Seconds(unlockTime);
  // Called while this row is still in the Unlock state, so the count it sets off skips this row. A
  // row opened by it starts before this one is disabled, so IsUnlocking has no gap along the
  // chain.
  if (OnUnlock) OnUnlock(currentIndex);
  SetCurrentState(State::Disable);
}

// --- all rows

FIELDS(LockRowManager1061, lockRows, closeIntervalTime, blueDisableDelayTime)

void LockRowManager1061::Initialize(Ref<ExtraInfo1061> extras, Ref<LinkFeature1061> feature,
                                    bool init) {
  extraInfo = extras;
  linkFeature = feature;
  bool isBlue = extraInfo->IncludeBluePot();
  LogDebug("LockRowManager.Initialze() => init {0}, IncludeBluePot {1}", init, isBlue);
  // A starting blue pot game locks the rows. A resumed one passes a need of 0 below, which leaves
  // them open.
  if (isBlue && init) return SetEnableAll();
  const std::vector<int>& counts = extraInfo->CurrentUnlockRowCount;
  for (size_t i = 0; i < lockRows.size(); ++i)
    lockRows[i]->Initialize(isBlue ? 0 : ItemAt(counts, i), static_cast<int>(i),
                            [this](int index) { OnCountDownUnlockRow(index); });
}

void LockRowManager1061::SetEnableAll() {
  for (const Ref<LockRow1061>& row : lockRows) row->SetCurrentState(LockRow1061::State::Locked);
}

void LockRowManager1061::OnAppearSymbol(int count) {
  // Each locked row subtracts the full count, not a share of it. A negative count is taken as 0.
  for (const Ref<LockRow1061>& row : lockRows) row->SetAppearSymbolCountDown(std::max(count, 0));
}

void LockRowManager1061::OnCountDownUnlockRow(int index) {
  int count = static_cast<int>(linkFeature->GetLinkSymbolToRow(index).size());
  LogDebug("OnCountDownUnlockRow::UnlockSymbols Count : {0}", count);
  OnAppearSymbol(count);
}

bool LockRowManager1061::IsValidLockRow(int rowIndex) const {
  Ref<LockRow1061> row = ItemAt(lockRows, rowIndex);
  // An index without a lock counts as open, but a row that is still opening does not.
  return !row || row->CurrentState() == LockRow1061::State::Disable;
}

bool LockRowManager1061::IsUnlocking() const {
  return std::ranges::any_of(
      lockRows, [](const auto& row) { return row->CurrentState() == LockRow1061::State::Unlock; });
}

Routine LockRowManager1061::SetIncludeBluePotDisable() {
  co_await Seconds(blueDisableDelayTime);
  // Goes from the bottom row up. A row stays Locked while its animation plays, so IsUnlocking is
  // false throughout, and OnUnlock is not called. Three rows take the delay plus three intervals.
  for (size_t i = lockRows.size(); i-- > 0;) {
    lockRows[i]->OnTriggerUnlock();
    co_await Seconds(closeIntervalTime);
    lockRows[i]->SetCurrentState(LockRow1061::State::Disable);
  }
}

void LockRowManager1061::Describe(Description& out) {
  out.HideChildren();
  for (int number = 1; const Ref<LockRow1061>& row : lockRows) {
    if (row->CurrentState() == LockRow1061::State::Locked)
      out.Line(Format("Row {0} is locked: {1} more to land", number, row->CurrentCount()));
    // Open rows are counted too, so the number is the row's place from the top.
    ++number;
  }
}

}  // namespace slots::s1061
