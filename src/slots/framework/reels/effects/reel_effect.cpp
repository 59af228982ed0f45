/*
 * Decides, as the reels land, whether the next one gets an effect, and delays its stop for as long
 * as the effect needs. Each preset has an entry at the same index in infos_, with its counts and
 * its effect pool; SetupInfos must have built it before Info is asked. A new spin resets the
 * counts, and the first reel to wind up may already get an effect. Each landing reel then hides
 * what is shown, adds its trigger symbols and may lead to Show for the next spinning reel.
 */
#include "slots/framework/reels/effects/reel_effect.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(TriggerSymbol, id, count)
FIELDS(EnabledRow, values)
FIELDS(ReelEffectPreset, prefab, parent, controlPositionX, controlPositionY, controlSibilingIndex,
       sibilingIndex, durationType, duration, levelDuration, stepDuration, reelDuration, hideDelay,
       useMinCount, minCount, startCount, firstShowingDelay, otherShowingDelay, appearInaRow,
       overPaylineOnly, oncePerColumn, triggerSymbols, enabledColumns, enabledRows,
       enabledRowsInMatrix)
FIELDS(ReelEffect, onReelEffectOccured, onReelEffecAppear, onReelEffecDisappear,
       onReelEffecDisappearDetail, presets, type, includeStickySymbols, reelGroup)

// --- presets

namespace {
bool IsOn(const std::vector<uint8_t>& list, int index) { return list.at(index) != 0; }
// A column of -1 means that no reel is left to land, so nothing more can appear.
int CountAt(const std::vector<int>& table, int column) { return column < 0 ? 0 : table.at(column); }
int GetRowCount(const ReelEffectPreset& preset, int column) {
  if (!IsOn(preset.enabledColumns, column)) return 0;
  // A payline crosses a column in one cell, and oncePerColumn counts one symbol, so the number of
  // enabled rows doesn't matter.
  if (preset.overPaylineOnly || preset.oncePerColumn) return 1;
  int count = 0;
  for (int row = 0; row < preset.GetEnabledRowsCount(); ++row)
    count += preset.GetEnabledRow(row, column);
  return count;
}
float DurationAt(const std::vector<float>& list, int index, float otherwise) {
  if (list.empty()) return otherwise;
  // Indexes outside the list use its nearest entry: with {2, 3}, index 5 gives 3 and index -1
  // gives 2.
  return list[std::clamp(index, 0, static_cast<int>(list.size()) - 1)];
}
}  // namespace

int ReelEffectPreset::GetEnabledRowsCount() const {
  return static_cast<int>(enabledRows.empty() ? enabledRowsInMatrix.size() : enabledRows.size());
}
bool ReelEffectPreset::GetEnabledRow(int row, int column) const {
  // A filled enabledRows holds for all columns alike; only without it does the matrix decide by
  // row and column.
  return enabledRows.empty() ? IsOn(enabledRowsInMatrix.at(row).values, column)
                             : IsOn(enabledRows, row);
}
float ReelEffectPreset::GetLevelDuration(int index) const {
  return DurationAt(levelDuration, index, duration);
}
float ReelEffectPreset::GetStepDuration(int index) const {
  return DurationAt(stepDuration, index, duration);
}
float ReelEffectPreset::GetReelDuration(int index) const {
  return DurationAt(reelDuration, index, duration);
}

// --- set-up

Ref<slots::ReelGroup> ReelEffect::ReelGroup() {
  // Found on first use and then kept. Most methods read the member directly, so this has to run
  // before them, as OnStarted sees to.
  if (!reelGroup) reelGroup = slots::ReelGroup::OfMachineAround(*object);
  return reelGroup;
}
int ReelEffect::ReelColumns() const { return reelGroup->Column(); }
// The first reel stands for all of them, so CountRows looks at the same rows in each column.
int ReelEffect::ReelRows() const { return reelGroup->GetReel(0)->mainSymbolsLength; }

void ReelEffect::SetPaylinesData(bool, const std::vector<std::vector<int>>& paylineDatas) {
  paylineDatas_ = paylineDatas;
}

void ReelEffect::OnStarted() {
  ReelGroup()->OnStateStart.Add(this, &ReelEffect::OnReelStateStart);
  reelGroup->OnSpinStateChange.Add(this, &ReelEffect::OnSpinStateChange);
  if (auto machine = object->GetComponentInParent<SlotMachine>(true))
    machine->OnForceStop.Add(this, &ReelEffect::OnForceStop);
  SetupInfos();
}

// Also runs on first use: a machine may switch presets off before this component has started.
void ReelEffect::SetupInfos() {
  while (infos_.size() < presets.size()) SetupInfo(presets[infos_.size()]);
}

void ReelEffect::SetupInfo(const ReelEffectPreset& preset) {
  // Holds the prefab by value, because the pool may create more effects after the reference to the
  // preset has gone.
  auto create = [this, prefab = preset.prefab] {
    Ref<SceneObject> effect = Instantiate(prefab, object);
    effect->SetActive(false);
    return effect;
  };
  // Presets with the same prefab share a pool, and with it the one effect that may be visible at a
  // time.
  auto pool = effectPools_.find(preset.prefab.Get());
  if (pool == effectPools_.end())
    pool = effectPools_.emplace(preset.prefab.Get(), EffectPool{{2, create}}).first;

  // The info keeps a pointer into effectPools_, so entries there must stay where they are when
  // others are added.
  ReelEffectInfo info{.pool = &pool->second};
  int most = 0;  // that one symbol can add
  for (const TriggerSymbol& symbol : preset.triggerSymbols) most = std::max(most, symbol.count);
  for (int column = 0; column < std::ssize(preset.enabledColumns); ++column)
    info.countsCanAppears.push_back(GetRowCount(preset, column));
  int remaining = 0;
  info.remainingCountsCanAppears.resize(info.countsCanAppears.size());
  // Summed from the last column down, so that each entry holds the most that its column and those
  // after it can add. If the columns can show {1, 0, 2} symbols and the largest symbol count is 1,
  // the result is {3, 2, 2}.
  for (size_t column = info.countsCanAppears.size(); column-- > 0;)
    info.remainingCountsCanAppears[column] = remaining += most * info.countsCanAppears[column];
  infos_.push_back(std::move(info));
}

int ReelEffect::CountsCanAppear(int presetIndex, int column) const {
  return CountAt(Info(presetIndex).countsCanAppears, column);
}
int ReelEffect::RemainingCountsCanAppear(int presetIndex, int columnFrom) const {
  return CountAt(Info(presetIndex).remainingCountsCanAppears, columnFrom);
}

// --- columns

void ReelEffect::DisableColumn(int presetIndex, const std::vector<int>& targetColumns) {
  std::vector<uint8_t>& columns = GetPreset(presetIndex).enabledColumns;
  std::vector<uint8_t>& origin = Info(presetIndex).originEnabledColumns;
  // Only the first call saves the columns. Switching off column 1 and later column 3 is thus
  // undone by a single EnableColumn.
  if (origin.empty()) origin = columns;
  for (int column : targetColumns) columns.at(column) = false;
}
void ReelEffect::EnableColumn(int presetIndex) {
  // Emptying the saved list lets the next DisableColumn save afresh, and makes a call without a
  // preceding one do nothing.
  std::vector<uint8_t> origin = std::exchange(Info(presetIndex).originEnabledColumns, {});
  if (!origin.empty()) GetPreset(presetIndex).enabledColumns = std::move(origin);
}

namespace {
bool HasSymbol(const ReelEffectPreset& preset, std::string_view id) {
  return std::ranges::count(preset.triggerSymbols, id, &TriggerSymbol::id) > 0;
}
}  // namespace
void ReelEffect::DisableColumnBySimbolID(std::string_view symbolID,
                                         const std::vector<int>& targetColumns) {
  SetupInfos();
  for (int i = 0; i < PresetCount(); ++i) {
    if (!HasSymbol(GetPreset(i), symbolID)) continue;
    Info(i).originEnabledColumns.clear();  // what was switched off before stays so
    DisableColumn(i, targetColumns);
  }
}
void ReelEffect::EnableColumnBySymbolID(std::string_view symbolID) {
  for (int i = 0; i < PresetCount(); ++i)
    if (HasSymbol(GetPreset(i), symbolID)) EnableColumn(i);
}

// --- a spin

void ReelEffect::OnSpinStateChange(bool isBusy) {
  if (isBusy) return ResetCounts();
  if (type != ReelEffectType::NONE) HideAll(false);
  // The first effect of the next spin waits for firstShowingDelay again.
  isFirstShowing_ = true;
}

void ReelEffect::ResetCounts() {
  isStarted_ = false;
  showedCoroutines_.clear();
  for (ReelEffectInfo& info : infos_) {
    info.SetTotalCount(0);
    info.stepIndex = 0;
    info.stickySymbols.clear();
    // Kept for AddTrigger, which reuses the memory of their symbol lists in later spins.
    std::ranges::move(info.triggers, std::back_inserter(triggerPool_));
    info.triggers.clear();
  }
}

void ReelEffect::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  // Several reels may wind up in a spin; isStarted_ lets the first column that takes part through
  // just once.
  if (state == ReelState::Wind && !isStarted_ && reelIndex == GetFirstReelIndexOnSpin()) {
    isStarted_ = true;
    OnFirstReel(reelIndex);
  }
  if (state == ReelState::Slowdown) OnReelLanding(reelIndex);
}

int ReelEffect::GetFirstReelIndexOnSpin() const {
  for (int i = 0; i < ReelColumns(); ++i)
    if (reelGroup->ContainsReelIndexOnSpin(i)) return i;
  return 0;
}
// Gives -1 if no reel takes part, whereas GetFirstReelIndexOnSpin gives 0.
int ReelEffect::GetLastReelIndexOnSpin() const {
  int last = ReelColumns() - 1;
  while (last >= 0 && !reelGroup->ContainsReelIndexOnSpin(last)) --last;
  return last;
}
int ReelEffect::GetNextReelIndexOnSpinning(int reelIndex) const {
  for (int i = reelIndex + 1; i < ReelColumns(); ++i)
    if (reelGroup->GetReel(i)->IsSpinning()) return i;
  return -1;
}

void ReelEffect::OnFirstReel(int reelIndex) {
  if (type == ReelEffectType::LAST) {
    // Remembered for OnReelLanding, which compares the next reel with it. The first reel gets the
    // effect here only if it is also the last.
    lastReelIndexOnSpin_ = GetLastReelIndexOnSpin();
    if (reelIndex == lastReelIndexOnSpin_) Show(0, reelIndex);
  } else if (type == ReelEffectType::ALWAYS) {
    for (int i = 0; i < PresetCount(); ++i)
      if (Info(i).enabled && IsOn(GetPreset(i).enabledColumns, reelIndex)) Show(i, reelIndex);
  } else if (type == ReelEffectType::GENERAL && includeStickySymbols) {
    // Sticky symbols are there before any reel lands, so together they may already justify an
    // effect on the first reel.
    for (int i = 0; i < PresetCount(); ++i)
      if (Info(i).enabled) CountStickySymbols(GetPreset(i), Info(i));
    for (int i = 0; i < PresetCount(); ++i)
      if (Info(i).enabled) ShowIfPossible(i, reelIndex);
  }
}

void ReelEffect::CountStickySymbols(const ReelEffectPreset& preset, ReelEffectInfo& info) {
  for (int column = 0; column < ReelColumns(); ++column) {
    if (!IsOn(preset.enabledColumns, column)) continue;
    Ref<BaseReel> reel = reelGroup->GetReel(column);
    for (int row = 0; row < reel->mainSymbolsLength; ++row) {
      if (!preset.GetEnabledRow(row, column) || !reel->IsStickyMainSymbol(row)) continue;
      std::string id = reel->GetMainSymbol(row, true)->id;
      for (const TriggerSymbol& symbol : preset.triggerSymbols) {
        if (symbol.id != id || symbol.count < 1) continue;
        info.SetTotalCount(info.totalCount + symbol.count);
        // The cell is stored with the symbol, so that TotalCount can recognise it when its column
        // lands and not count it twice.
        info.stickySymbols.push_back({id, column, row, symbol.count});
      }
    }
  }
}

// A reel lands: its stop is known. What it brings decides whether the next one is worth watching.
void ReelEffect::OnReelLanding(int reelIndex) {
  // What was shown for the landing reel goes first; ShowRoutine waits at least a frame before it
  // takes an effect from the pool.
  if (type != ReelEffectType::NONE) HideAll(false);
  int next = GetNextReelIndexOnSpinning(reelIndex);
  bool isNextShown = type == ReelEffectType::ALWAYS ||
                     (type == ReelEffectType::LAST && next == lastReelIndexOnSpin_);
  if (isNextShown) {
    if (next == -1) return;
    Show(0, next);
  } else if (type == ReelEffectType::GENERAL) {
    for (int i = 0; i < PresetCount(); ++i) {
      const ReelEffectPreset& preset = GetPreset(i);
      ReelEffectInfo& info = Info(i);
      if (!info.enabled) continue;
      if (IsOn(preset.enabledColumns, reelIndex)) {
        if (preset.overPaylineOnly)
          CountPaylines(preset, info, reelIndex, next);
        else
          CountRows(preset, info, reelIndex, next);
      }
      // Computed anew instead of added to, because a trigger that is lost must lower the total
      // again.
      info.SetTotalCount(TotalCount(info));
      if (next != -1) ShowIfPossible(i, next);
    }
  }
  // A following reel that does not spin is counted now, to keep the order of the columns.
  if (Ref<BaseReel> following = reelGroup->GetReel(reelIndex + 1);
      following && !following->IsSpinning())
    OnReelLanding(reelIndex + 1);
}

void ReelEffect::ShowIfPossible(int presetIndex, int reelIndex) {
  const ReelEffectPreset& preset = GetPreset(presetIndex);
  // Normally one missing symbol is enough to show the effect: with a startCount of 3, from a total
  // of 2. With useMinCount and a minCount of 1, 2 may be missing, so it shows from a total of 1.
  int possible = preset.useMinCount ? preset.startCount - preset.minCount : 1;
  if (IsOn(preset.enabledColumns, reelIndex) &&
      Info(presetIndex).totalCount + possible >= preset.startCount)
    Show(presetIndex, reelIndex);
}

// --- counting

ReelEffect::TriggerInfo& ReelEffect::AddTrigger(ReelEffectInfo& info) {
  // Only the list's memory is taken from the pool; the count, payline and cancel mark start with
  // their defaults.
  TriggerInfo trigger;
  if (!triggerPool_.empty()) {  // for the memory of its list
    trigger.symbols = std::move(triggerPool_.back().symbols);
    trigger.symbols.clear();
    triggerPool_.pop_back();
  }
  return info.triggers.emplace_back(std::move(trigger));
}

// What the cell will show, if that counts.
const TriggerSymbol* ReelEffect::FindTriggerSymbol(const ReelEffectPreset& preset, int column,
                                                   int row) const {
  // A payline with a negative row in this column finds nothing here.
  if (row < 0 || !preset.GetEnabledRow(row, column)) return nullptr;
  Ref<BaseReel> reel = reelGroup->GetReel(column);
  // A sticky cell keeps its symbol, so it is read from the reel. Other cells are still moving and
  // are read from the strip at the stop: with a stop index of 12, row 2 is position 14.
  const std::string& id = includeStickySymbols && reel->IsStickyMainSymbol(row)
                              ? reel->GetMainSymbol(row, true)->id
                              : reel->reelStrip.GetID(reel->StopIndexOnReelStrip + row);
  // The result points into the preset's list, so it is valid only while that list stays unchanged.
  auto found = std::ranges::find(preset.triggerSymbols, id, &TriggerSymbol::id);
  return found == preset.triggerSymbols.end() ? nullptr : &*found;
}

void ReelEffect::Stack(TriggerInfo& trigger, const TriggerSymbol& symbol, int column, int row,
                       bool isCounting) {
  // A symbol that doesn't count is listed all the same, so that GetTriggeredSymbols can report it.
  trigger.symbols.push_back({symbol.id, column, row, symbol.count});
  if (isCounting) trigger.count += symbol.count;
}

// A count that can't reach the goal any more is marked by a symbol without an id, and stays far
// below 0 for the rest of the spin.
void ReelEffect::CancelIfLost(TriggerInfo& trigger, const ReelEffectPreset& preset,
                              const ReelEffectInfo& info, bool isFound, int column, int next) {
  constexpr int MIN_COUNT = -99999999;
  int canAppear = CountAt(info.remainingCountsCanAppears, next);
  // Lost if a column without a symbol breaks the row, or if the rest can't fill the gap: with a
  // startCount of 3, a count of 1 and at most 1 more to come, 2 is too few. After the last reel
  // nothing is to come, and the count alone must reach the goal.
  bool isLost = (!isFound && preset.appearInaRow) || canAppear + trigger.count < preset.startCount;
  // A negative count shows that the marker is already in, so it is added once.
  if (!isLost || trigger.count < 0) return;
  // The symbols of the column where the count was lost go, so that GetCanceledSymbols reports only
  // those of the columns before.
  std::erase_if(trigger.symbols, [&](const SymbolInfo& each) { return each.column == column; });
  Stack(trigger, {.count = MIN_COUNT}, column, -1);
}

void ReelEffect::CountPaylines(const ReelEffectPreset& preset, ReelEffectInfo& info, int column,
                               int next) {
  auto find = [&](size_t payline, int& row) {
    row = paylineDatas_.at(payline).at(column);
    return FindTriggerSymbol(preset, column, row);
  };
  int row;
  if (column == 0) {
    // A payline is followed only if it has a trigger symbol in the first column; later columns
    // extend or cancel these triggers and begin no new ones.
    for (size_t i = 0; i < paylineDatas_.size(); ++i)
      if (const TriggerSymbol* symbol = find(i, row)) {
        TriggerInfo& trigger = AddTrigger(info);
        trigger.paylineIndex = static_cast<int>(i);
        Stack(trigger, *symbol, column, row);
      }
    return;
  }
  for (TriggerInfo& trigger : info.triggers) {
    // The index leads back to the line's row in this column, as lines without a trigger have left
    // gaps in the numbering.
    const TriggerSymbol* symbol = find(static_cast<size_t>(trigger.paylineIndex), row);
    if (symbol) Stack(trigger, *symbol, column, row);
    CancelIfLost(trigger, preset, info, symbol, column, next);
  }
}

void ReelEffect::CountRows(const ReelEffectPreset& preset, ReelEffectInfo& info, int column,
                           int next) {
  // Counting by rows needs a single trigger, which all columns of the spin share.
  TriggerInfo& trigger = info.triggers.empty() ? AddTrigger(info) : info.triggers[0];
  bool isFound = false;
  for (int row = 0; row < ReelRows(); ++row)
    if (const TriggerSymbol* symbol = FindTriggerSymbol(preset, column, row)) {
      // isFound is still false for the first symbol of the column. Two symbols with a count of 1
      // therefore add 1 with oncePerColumn and 2 without it.
      Stack(trigger, *symbol, column, row, !isFound || !preset.oncePerColumn);
      isFound = true;
    }
  CancelIfLost(trigger, preset, info, isFound, column, next);
}

int ReelEffect::TotalCount(const ReelEffectInfo& info) const {
  // Starting at 0 keeps a cancelled trigger from making the total negative.
  int sticky = 0, best = 0;
  for (const SymbolInfo& symbol : info.stickySymbols) sticky += symbol.count;
  for (const TriggerInfo& trigger : info.triggers) {
    int count = trigger.count;
    if (includeStickySymbols) {
      // Sticky symbols are summed once, and their cells are skipped in the trigger's list. If they
      // make 2 and the trigger lists one of them and a new symbol of 1, the count is 3.
      count = sticky;
      for (const SymbolInfo& symbol : trigger.symbols)
        if (std::ranges::count(info.stickySymbols, symbol) == 0) count += symbol.count;
    }
    // Paylines compete, so the best one decides and they are not added up.
    best = std::max(best, count);
  }
  return best;
}

// --- what was counted

std::vector<ReelEffect::TriggeredInfo> ReelEffect::GetTriggeredSymbols(int reelIndex) const {
  std::vector<TriggeredInfo> found;
  for (int i = 0; i < PresetCount(); ++i)
    for (const TriggerInfo& trigger : Info(i).triggers) {
      int sum = 0;
      for (const SymbolInfo& symbol : trigger.symbols) {
        // Relies on the symbols being listed in the order of their columns.
        if (symbol.column > reelIndex) break;
        sum += symbol.count;
        TriggeredInfo triggered{i, symbol};
        // The sum includes the earlier columns, and the marker of a lost count makes it negative,
        // so nothing is reported from there on. A symbol that lies on several paylines is reported
        // once.
        if (symbol.column == reelIndex && sum >= 1 && std::ranges::count(found, triggered) == 0)
          found.push_back(std::move(triggered));
      }
    }
  return found;
}

std::vector<ReelEffect::TriggeredInfo> ReelEffect::GetCanceledSymbols(int reelIndex) {
  std::vector<TriggeredInfo> found;
  for (int i = 0; i < PresetCount(); ++i)
    for (TriggerInfo& trigger : Info(i).triggers) {
      // A cancelled trigger is reported by one call only, the first after its marker was added.
      if (trigger.isCanceled) continue;
      trigger.isCanceled = std::ranges::count(trigger.symbols, "", &SymbolInfo::id) > 0;
      if (!trigger.isCanceled) continue;
      for (const SymbolInfo& symbol : trigger.symbols) {
        if (symbol.column > reelIndex) break;
        TriggeredInfo canceled{i, symbol};
        // The marker itself has no id and is left out.
        if (!symbol.id.empty() && std::ranges::count(found, canceled) == 0)
          found.push_back(std::move(canceled));
      }
    }
  return found;
}

// --- effects

int ReelEffect::GetLevelIndex(int presetIndex) const {
  // Reaching the goal exactly is level 1: with a startCount of 3, a total of 4 gives 2, and a
  // total of 2, shown in hope of one more, gives 0.
  return Info(presetIndex).totalCount - presets.at(presetIndex).startCount + 1;
}

void ReelEffect::Show(int presetIndex, int reelIndex) {
  if (reelGroup->ignoreInterval) return;
  const ReelEffectPreset& preset = GetPreset(presetIndex);
  float duration = preset.duration;
  switch (preset.durationType) {
    case ReelEffectDurationType::Default: break;
    case ReelEffectDurationType::Level:
      duration = preset.GetLevelDuration(GetLevelIndex(presetIndex));
      break;
    case ReelEffectDurationType::Step:
      duration = preset.GetStepDuration(GetStepIndex(presetIndex));
      break;
    case ReelEffectDurationType::Reel: duration = preset.GetReelDuration(reelIndex); break;
  }
  showedCoroutines_.push_back(ShowWithDuration(presetIndex, reelIndex, duration));
}

RoutineHandle ReelEffect::ShowWithDuration(int presetIndex, int reelIndex, float duration) {
  // A duration of 0 or less means no effect and no delay; the empty handle is kept in the list
  // like the others.
  if (duration <= 0) return {};
  return StartRoutine(ShowRoutine(presetIndex, reelIndex, duration));
}

Routine ReelEffect::ShowRoutine(int presetIndex, int reelIndex, float duration) {
  // Set before the first wait, while the reel still spins. Only what the normal interval lacks is
  // added: a duration of 2 with an interval of 0.5 adds 1.5, and a longer interval adds 0.
  ReelGroup()->SetExtraStopDelayTime(
      reelIndex, std::max(0.f, duration - reelGroup->GetStopInterval(reelIndex)));
  float delay = isFirstShowing_ ? GetPreset(presetIndex).firstShowingDelay
                                : GetPreset(presetIndex).otherShowingDelay;
  if (delay > 0)
    co_await Seconds(delay);
  else
    co_await NextFrame();  // lets the effects that are being hidden go first
  // Cleared only after the wait, so that effects begun together for several presets all use the
  // first delay.
  isFirstShowing_ = false;

  // Looked up after the wait, since references held across it would break if the lists grew
  // meanwhile.
  const ReelEffectPreset& preset = GetPreset(presetIndex);
  EffectPool& pool = *Info(presetIndex).pool;
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  Ref<SceneObject> effect = pool.objects.Get();
  if (preset.parent == ReelEffectParent::Reel) {
    effect->SetParent(reel->object);
    // Centred on the reel, but at the depth that the template has.
    effect->SetLocalPosition({0, 0, effect->LocalPosition().z});
    if (preset.controlSibilingIndex) effect->SetSiblingIndex(preset.sibilingIndex);
  } else {
    // Away from the reel's object, only the axes under control follow the reel; the others keep
    // the effect's own position.
    Vec3 at = effect->Position(), of = reel->object->Position();
    effect->SetPosition(
        {preset.controlPositionX ? of.x : at.x, preset.controlPositionY ? of.y : at.y, at.z});
  }
  // If several reels or presets use the template at once, only the first effect is switched on.
  // The others stay inactive but are still listed below, so that HideAll returns them to the pool.
  if (!pool.visible) pool.visible = effect;
  effect->SetActive(pool.visible == effect);
  if (auto element = effect->GetComponent<IReelEffectElement>())
    element->OnShowEffect(effect, presetIndex, reelIndex);
  activatedEffects_.push_back({presetIndex, effect, preset.hideDelay, reelIndex});
  onReelEffectOccured(duration);
  onReelEffecAppear(presetIndex, reelIndex, reel);
}

void ReelEffect::HideAll(bool immediately) {
  // Taken over first, so that a callback that hides effects again finds an empty list and returns
  // none twice.
  std::vector<ActivatedEffect> effects = std::exchange(activatedEffects_, {});
  for (size_t i = effects.size(); i-- > 0;) {
    if (immediately || effects[i].HideDelay == 0)
      Hide(effects[i]);
    else
      StartRoutine(HideRoutine(effects[i]));
    // Sent when hiding begins, even if the effect stays for its HideDelay.
    onReelEffecDisappearDetail(effects[i].PresetIndex, effects[i].ReelIndex, effects[i].GameObject);
  }
  // Once for the whole batch, and not at all if nothing was shown.
  if (!effects.empty()) onReelEffecDisappear();
}

Routine ReelEffect::HideRoutine(ActivatedEffect effect) {
  co_await NextFrame();  // the landing reel is counted right after this began
  if (auto element = effect.GameObject->GetComponent<IReelEffectElement>())
    element->OnHideEffect(effect.GameObject, effect.HideDelay, JudgeEffectSuccess(effect));
  // Given up before the delay, so that the next reel's effect of the same template can be visible
  // while this one fades out.
  MakeRoom(effect);
  co_await Seconds(effect.HideDelay);
  Hide(effect);
}

void ReelEffect::Hide(const ActivatedEffect& effect) {
  MakeRoom(effect);
  effect.GameObject->SetActive(false);
  Info(effect.PresetIndex).pool->objects.Return(effect.GameObject);
}
// Another one of the template may become visible.
void ReelEffect::MakeRoom(const ActivatedEffect& effect) {
  Ref<SceneObject>& visible = Info(effect.PresetIndex).pool->visible;
  // By the time of a delayed Hide another effect may have the place; the comparison keeps it from
  // being cleared.
  if (visible == effect.GameObject) visible = {};
}

bool ReelEffect::JudgeEffectSuccess(const ActivatedEffect& effect) const {
  // A judge set from outside decides alone; the counts are then not looked at.
  if (externalJudgeEffectSuccess) return externalJudgeEffectSuccess(effect);
  const ReelEffectInfo& info = Info(effect.PresetIndex);
  return info.totalCount >= presets.at(effect.PresetIndex).startCount &&
         info.isTotalCountIncreasing;
}

void ReelEffect::StopAll() {
  // A show takes its effect from the pool only after its wait, so one that is stopped while
  // waiting has nothing to give back.
  for (const RoutineHandle& show : showedCoroutines_) show.Stop();
}
void ReelEffect::OnForceStop() {
  // Waiting shows are stopped first, or they would bring up effects after all have been hidden.
  StopAll();
  HideAll(false);
}

}  // namespace slots
