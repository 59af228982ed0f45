/*
 * Starts and stops a row of reels column by column, and passes on each reel's events with its
 * column added. StartSpin records the columns and runs StartReels; StopSpin runs StopReels, which
 * waits until isStarting_ clears, lands the columns in the order of the stop infos and then ends
 * the busy state. Both routines ask GetStep which reels move together and after what interval, and
 * this is where reel sets come in. pauseSpins_ holds either routine, while ignoreInterval cuts its
 * intervals short. Describe puts the symbols into words as a grid.
 */
#include "slots/framework/reels/reel_group.h"

#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(ReelGroup::ReelInfo, startIntervalDefault, stopIntervalDefault, startIntervalExtra1,
       stopIntervalExtra1, startIntervalExtra2, stopIntervalExtra2, startIntervalExtra3,
       stopIntervalExtra3, startIntervalExtra4, stopIntervalExtra4, startIntervalExtra5,
       stopIntervalExtra5, startIntervalExtra6, stopIntervalExtra6, reel)
FIELDS(ReelGroup, mainSymbolsLength, useIntervalForSpinningReelOnly, reelInfoList, OnStateStart,
       OnStateEnd, OnSpinStateChange, OnSymbolVisualActivationEvent)

namespace {
// Columns 1 and 3 give 2 and 8, so a set of both has the flags 10.
int Flag(int column) { return static_cast<int>(1u << (column & 31)); }  // in a reel set
}  // namespace

void ReelGroup::OnStarted() {
  for (int i = 0; i < Column(); ++i) {
    // StopReel compares this index with the reelIndex of the stop infos, so it has to equal the
    // position in the list.
    GetReelInfo(i).index = i;
    Ref<BaseReel> reel = GetReel(i);
    reel->OnStateStart.Add(this,
                           [this, i, reel](ReelState state) { OnStateStart(i, state, reel); });
    reel->OnStateEnd.Add(this, [this, i, reel](ReelState state) { OnStateEnd(i, state, reel); });
    reel->OnSymbolVisualActivationChange.Add(
        this, [this, i](Ref<Symbol> symbol, SymbolVisualType type, bool active) {
          OnSymbolVisualActivationEvent(i, symbol, type, active);
        });
  }
}

// --- reels

Ref<BaseReel> ReelGroup::GetReel(int column) const {
  // A negative column becomes a huge unsigned number, so one comparison covers both ends of the
  // list.
  auto at = static_cast<size_t>(column);
  return at < reelInfoList.size() ? reelInfoList[at].reel : Ref<BaseReel>();
}
int ReelGroup::GetReelIndex(Ref<BaseReel> reel) const {
  auto found = std::ranges::find(reelInfoList, reel, &ReelInfo::reel);
  return found == reelInfoList.end() ? -1 : static_cast<int>(found - reelInfoList.begin());
}
Vec3 ReelGroup::GetSymbolPos(int column, int row) const {
  return GetReel(column)->GetMainSymbolWoldPosition(row);
}

bool ReelGroup::IsSpinning() const { return std::ranges::any_of(Reels(), &BaseReel::IsSpinning); }
bool ReelGroup::IsPrecedingReelGropuSpinning() const {
  return PrecedingReelGroup && PrecedingReelGroup->IsSpinning();
}

// Listeners hear of changes only; setting the same state again is silent. The state covers the
// whole spin, from before the first reel moves until the last one rests, unlike IsSpinning, which
// asks the reels.
void ReelGroup::SetBusy(bool busy) {
  if (spinState_ == busy) return;
  spinState_ = busy;
  OnSpinStateChange(busy);
}

Ref<ReelGroup> ReelGroup::OfMachineAround(const SceneObject& object) {
  auto machine = object.GetComponentInParent<SlotMachine>(true);
  return machine ? machine->object->GetComponentInChildren<ReelGroup>() : Ref<ReelGroup>();
}

void ReelGroup::SetPauseSpins(bool pause) {
  // The flag holds StartReels and StopReels at their next check; the reels are told separately, so
  // that those already moving pause too.
  pauseSpins_ = pause;
  for (BaseReel& reel : Reels()) reel.pause = pause;
}

// --- a spin

void ReelGroup::StartSpin(std::vector<int> columns) {
  if (IsBusy()) return;
  startedColumns_ = std::move(columns);
  // No columns means all of them.
  if (startedColumns_.empty())
    for (int i = 0; i < Column(); ++i) startedColumns_.push_back(i);
  bool skip = isSpinSkip || isSpinSkipOnce;
  // A single skip uses up both flags, so the spin after it runs again even if isSpinSkip was set.
  // The columns are recorded for a skipped spin too.
  if (isSpinSkipOnce) isSpinSkip = isSpinSkipOnce = false;
  if (!skip) StartRoutine(StartReels());
}

bool ReelGroup::ContainsReelIndexOnSpin(int column) const {
  return std::ranges::count(startedColumns_, column) > 0;
}

void ReelGroup::StopSpin(const std::vector<ReelStopInfo>& stopInfos, int machineIndex) {
  std::vector<ReelStopInfo> own;
  std::ranges::copy_if(
      stopInfos, std::back_inserter(own),
      [machineIndex](const ReelStopInfo& info) { return info.machineIndex == machineIndex; });
  StopSpin(std::move(own));
}
void ReelGroup::StopSpin(std::vector<ReelStopInfo> stopInfos) {
  // A second call while a stop is under way is dropped, so the first set of stop infos holds for
  // the spin. The routine takes the list over, as it outlives this call.
  if (IsBusy() && !isStopping_) StartRoutine(StopReels(std::move(stopInfos)));
}

// The reels that move together for a column, and the wait before them. The interval is the first
// one that is not zero among the reels added, so in a set with 0, 0.3 and 0.5 it is 0.3.
ReelGroup::Step ReelGroup::GetStep(int column, bool isStart) const {
  Step step;
  auto add = [&](const ReelInfo& info) {
    step.entries.push_back({info.index, info.reel});
    if (step.interval == 0)
      step.interval = isStart ? GetStartInterval(info) : GetStopInterval(info);
  };
  auto addOfSet = [&](const ReelInfo& info) {
    // On a start, reels already running are left out. With columns 1 and 2 in a set, column 1
    // starts both reels; column 2 then finds them busy and gets an empty step without a wait.
    if (!isStart || !info.reel->IsBusy()) add(info);
  };
  const ReelSetInfo* set = GetReelSetInfo(column);
  // A substitute stands in for all columns of its set, so their own reels are not part of the
  // step.
  if (set && set->substitueReelInfo) {
    addOfSet(*set->substitueReelInfo);
  } else if (set) {
    step.entries.reserve(reelInfoList.size());
    for (int i = 0; i < Column(); ++i)
      if (set->reelIndexFlags & Flag(i)) addOfSet(reelInfoList[i]);
  } else if (GetReel(column)) {
    add(reelInfoList[column]);
  }
  return step;
}

Routine ReelGroup::StartReels() {
  SetBusy(true);
  spinStartTime_ = Clock::Real();
  // StopReels waits for this to clear, so a stop that comes early cannot overtake reels that are
  // yet to start.
  isStarting_ = true;
  co_await While([this] { return pauseSpins_; });
  // Goes over a copy, because the routine is suspended many times before the loop ends.
  for (int column : std::vector(startedColumns_)) {
    Step step = GetStep(column, true);
    for (float time = 0; time < step.interval && !ignoreInterval; time += Clock::Delta())
      co_await NextFrame();
    // Checked again, as a pause may have begun during the interval.
    co_await While([this] { return pauseSpins_; });
    for (const Step::Entry& entry : step.entries) entry.reel->StartSpin();
  }
  isStarting_ = false;
}

Routine ReelGroup::StopReels(std::vector<ReelStopInfo> stopInfos) {
  isStopping_ = true;
  // The first interval counts from the start of the spin.
  float passed = PrecedingReelGroup ? 0 : static_cast<float>(Clock::Real() - spinStartTime_);
  co_await While([this] { return isStarting_ || pauseSpins_; });
  co_await NextFrame();

  // Reels landed so far. A set lands all its reels at its first column, so its other columns are
  // passed over here.
  std::vector<int> stopped;
  for (size_t i = 0; i < stopInfos.size(); ++i) {
    int column = stopInfos[i].reelIndex;
    if (std::ranges::count(stopped, column) > 0) continue;
    Step step = GetStep(column, false);
    // A column that did not take part in this spin costs no interval, though its extra delay still
    // counts.
    if (useIntervalForSpinningReelOnly && !IsReelSet(column) && !ContainsReelIndexOnSpin(column))
      step.interval = 0;
    if (i == 0) {
      // With an interval of 2 and the stop asked for 0.5 into the spin, 1.5 are left; after 3
      // there is no wait at all. A group with another before it has passed at 0 and waits its full
      // interval, once that other group has stopped spinning.
      step.interval = std::max(step.interval - passed, 0.f);
      co_await While([this] { return !ignoreInterval && IsPrecedingReelGropuSpinning(); });
    }
    float delay = step.interval + GetExtraStopDelayTime(column), time = 0;
    for (; time < delay && !ignoreInterval; time += Clock::Delta()) co_await NextFrame();
    co_await While([this] { return pauseSpins_; });

    // Frames rarely end exactly on the delay. With a delay of 0.5 and frames of 0.2 the loop ends
    // at 0.6, and the reel is told of the 0.1 it is late. When intervals are ignored the time may
    // be short of the delay, and the difference would be negative.
    float overTime = ignoreInterval ? 0 : time - delay;
    for (const Step::Entry& entry : step.entries) {
      StopReel(entry.index, *entry.reel, stopInfos, overTime);
      stopped.push_back(entry.index);
    }
    // An empty step has no first reel to wait for.
    if (step.entries.empty()) continue;
    // The next column's interval counts from when this reel slows down or is at rest, not from
    // when it was told to stop.
    co_await While([this, first = step.entries[0].reel] {
      return !ignoreInterval && first->IsBusy() && first->CurrentState != ReelState::Slowdown;
    });
  }

  // Waits for every shown reel, also those no stop info named, and stops any that still spin
  // without a stop. A substitute is looked at in place of the columns it covers.
  for (bool isBusy = true; isBusy;) {
    isBusy = false;
    for (int i = 0; i < Column(); ++i) {
      const ReelInfo& info = GetShownReelInfo(i);
      // A spinning reel without a stop would hold the machine for ever.
      if (info.reel->IsSpinning() && !info.reel->StopFlag)
        StopReel(info.index, *info.reel, stopInfos, 0);
      isBusy |= info.reel->IsBusy();
    }
    if (isBusy) co_await NextFrame();
  }
  SetBusy(false);
  // Hurrying holds for one spin only; the next has its intervals again.
  ignoreInterval = false;
  isStopping_ = false;
}

void ReelGroup::StopReel(int index, BaseReel& reel, const std::vector<ReelStopInfo>& stopInfos,
                         float overTime) {
  // Searched from the end, so the last usable entry for a reel wins: given 5 and then 9 for the
  // same reel, it stops at 9. Entries with a negative stop index are passed over.
  for (size_t i = stopInfos.size(); i-- > 0;) {
    const ReelStopInfo& info = stopInfos[i];
    if (info.reelIndex == index && info.stopIndexOnReelStrip >= 0)
      return reel.StopSpin(info.stopIndexOnReelStrip, info.nudgeCount, overTime);
  }
  // A reel at rest needs no stop. One that spins gets the index it is at, since otherwise
  // StopReels would wait for it without end.
  if (!reel.IsSpinning()) return;
  LogWarning(Format("[ReelGroup] reel {0} spins and is not told where to stop", index));
  reel.StopSpin(reel.reelStrip.CurrentIndex, 0, overTime);
}

const ReelGroup::ReelInfo& ReelGroup::GetShownReelInfo(int column) const {
  const ReelSetInfo* set = GetReelSetInfo(column);
  // A column outside every set must exist in the list; at() throws for any other.
  return set && set->substitueReelInfo ? *set->substitueReelInfo : reelInfoList.at(column);
}

// --- reel sets

void ReelGroup::AddReelSet(const std::vector<int>& columns, std::optional<ReelInfo> substitute,
                           int substituteIndex) {
  int flags = GetReelIndexFlags(columns);
  // A column belongs to one set at most. If a single one is taken, the whole new set is refused
  // and the old ones stay as they are.
  if (std::ranges::any_of(columns, [this](int column) { return IsReelSet(column); })) {
    LogWarning(Format("Duplicate flags already exists. ({0})", flags));
    return;
  }
  // This is the reelIndex under which the stop infos must name the substitute.
  if (substitute) substitute->index = substituteIndex;
  reelSetInfoList_.push_back({flags, std::move(substitute)});
}

int ReelGroup::GetReelIndexFlags(const std::vector<int>& columns) {
  int flags = 0;
  for (int column : columns) flags |= Flag(column);
  return flags;
}

// The pointer leads into the list, so it holds only until a set is added or removed.
const ReelGroup::ReelSetInfo* ReelGroup::GetReelSetInfo(int column) const {
  for (const ReelSetInfo& set : reelSetInfoList_)
    if (set.reelIndexFlags & Flag(column)) return &set;
  return nullptr;
}

// Only a set with exactly these columns is removed, in whatever order they are given. For a set of
// 1 and 2 the flags are 6; asking for column 1 alone gives 2 and removes nothing.
void ReelGroup::RemoveReelSet(const std::vector<int>& columns) {
  auto found =
      std::ranges::find(reelSetInfoList_, GetReelIndexFlags(columns), &ReelSetInfo::reelIndexFlags);
  if (found != reelSetInfoList_.end()) reelSetInfoList_.erase(found);
}
void ReelGroup::RemoveReelSetAll() { reelSetInfoList_.clear(); }

// --- intervals

void ReelGroup::SetExtraStopDelayTime(int column, float seconds) {
  // Replaces an earlier value and does not add to it. StopReels reads it without clearing it, so
  // it lasts beyond the spin.
  reelExtraStopDelayTimes_[column] = seconds;
}
void ReelGroup::SetExtraStopDelayTime(float seconds) {
  for (int i = 0; i < Column(); ++i) SetExtraStopDelayTime(i, seconds);
}
float ReelGroup::GetExtraStopDelayTime(int column) const {
  auto found = reelExtraStopDelayTimes_.find(column);
  return found == reelExtraStopDelayTimes_.end() ? 0 : found->second;
}
void ReelGroup::ClearExtraStopDelayTimes() { reelExtraStopDelayTimes_.clear(); }

float ReelGroup::GetStartInterval(const ReelInfo& info) const {
  // The value of intervalType is the position in this table, so the order here and that of its
  // enumerators must change together: 2 picks startIntervalExtra2.
  constexpr float ReelInfo::* intervals[] = {
      &ReelInfo::startIntervalDefault, &ReelInfo::startIntervalExtra1,
      &ReelInfo::startIntervalExtra2,  &ReelInfo::startIntervalExtra3,
      &ReelInfo::startIntervalExtra4,  &ReelInfo::startIntervalExtra5,
      &ReelInfo::startIntervalExtra6};
  return info.*intervals[static_cast<size_t>(intervalType)];
}
float ReelGroup::GetStopInterval(const ReelInfo& info) const {
  // The order must match intervalType, as for the start intervals.
  constexpr float ReelInfo::* intervals[] = {
      &ReelInfo::stopIntervalDefault, &ReelInfo::stopIntervalExtra1, &ReelInfo::stopIntervalExtra2,
      &ReelInfo::stopIntervalExtra3,  &ReelInfo::stopIntervalExtra4, &ReelInfo::stopIntervalExtra5,
      &ReelInfo::stopIntervalExtra6};
  return info.*intervals[static_cast<size_t>(intervalType)];
}

// --- in words -----------------------------------------------------------------------------------

namespace {
// Machines keep amounts as plain digits, or put what only they read behind an underscore: "4M_4".
std::string ValueInWords(const std::string& value) {
  // Amounts from 10000 are shortened; smaller ones keep their digits. Anything else is cut at its
  // first underscore, so "4M_4" leaves "4M", and text without one stays whole.
  if (auto amount = text::Parse<int64_t>(value); amount && *amount >= 10'000)
    return StringUtils::ToGeneralKMB(*amount);
  return Say(value.substr(0, value.find('_')));
}

// "7", "10:300" with a value, "*7*" while it shows a win, "~" while its reel spins, "-" while
// that is hidden. A cell below a long or big symbol reads as that symbol.
std::string CellInWords(const BaseReel& reel, int row) {
  if (reel.IsBusy()) return "~";
  // A reel shorter than the group's rows gives empty cells, which keeps the grid even.
  if (row >= reel.mainSymbolsLength || reel.symbols.empty()) return "";
  Ref<Symbol> symbol = reel.GetMainSymbol(row, true);
  if (!symbol) return "";
  // The cover is asked for first, so a cell of a hidden reel still reads as the long symbol that
  // lies over it.
  if (Ref<Symbol> covering = symbol->GetVisualDelegate())
    symbol = covering;
  else if (!reel.object->IsActiveSelf())
    return "-";
  std::string words =
      symbol->id + (symbol->Value().empty() ? "" : ":" + ValueInWords(symbol->Value()));
  return symbol->GetVisual().visualType == SymbolVisualType::Hit ? "*" + words + "*" : words;
}
}  // namespace

// A reel that does not stand to the right of the one before it begins a further band of rows.
void ReelGroup::Describe(Description& out) {
  Description::Rows rows;
  float lastX = INFINITY;
  for (const ReelInfo& info : reelInfoList) {
    if (!info.reel) continue;
    float x = info.reel->object->Position().x;
    // lastX begins at infinity, so the first reel opens the first band. Reels at x 0, 1, 2, 0, 1
    // make two bands, of three columns and of two.
    if (x <= std::exchange(lastX, x)) rows.resize(rows.size() + static_cast<size_t>(Row()));
    for (int row = 0; row < Row(); ++row)
      rows[rows.size() - 1 - static_cast<size_t>(row)].push_back(CellInWords(*info.reel, row));
  }
  out.Grid(rows);
  // The grid has the values of its coins already.
  for (const Ref<Symbol>& symbol : object->GetComponentsInChildren<Symbol>())
    if (!symbol->Value().empty())
      for (const Ref<TextMesh>& text : symbol->object->GetComponentsInChildren<TextMesh>())
        out.Label(text, "");
}

}  // namespace slots
