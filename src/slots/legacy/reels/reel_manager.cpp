/*
 * Runs a set of slot reels through a spin and reads back what they show. InitReelManager lays out
 * the strips first; a spin then starts with SpinReel, gets its symbols and stop order from
 * SetReelStopSymbolIndex, and is halted step by step by the routine StopReel. The isBreak flag is
 * shared by these steps: once it is set, the waits between stops end early and the remaining reels
 * are stopped in quick succession. Reels report back through OnReelMoveEnd, and the last report
 * leads to the message that all have stopped. Pay lines hold one row per reel, used both to read
 * symbols and to play wins.
 */
#include "slots/legacy/reels/reel_manager.h"

#include "app/device/build.h"
#include "engine/ui/description.h"
#include "engine/ui/input.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/reels/anticipation.h"
#include "slots/legacy/themes/classic/up_down.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ReelManager, reelPosition, reelWidth, reelHeight, symbolSpace, movingTime, stopTimeGab,
       cannotChangePayLine, reelStripsList, updateInManager, OnSendMessageTargets, animationCurve)
METHODS(ReelManager, InitReelManager, SetPayLines, UseReelManager, SpinReel, SetReelStopSymbolIndex,
        StopReel, BreakReel, OnReelMoveBreak, OnReelMoveEnd)
FIELDS(ReelSpeed, reelManager)
METHODS(ReelSpeed, ChangeReelSpeed)

// --- set-up -------------------------------------------------------------------------------------

void ReelManager::OnStarted() {
  // Has to run before InitReelManager, SpinReel and StopReel, which use the controller and
  // rotManager found here. The position taken from the scene holds only until SetPosition replaces
  // it.
  StartPosition = object->Position();
  controller = FindInScene<SlotGameController>();
  rotManager = FindInScene<ROTManager>();
}

// The order matters: InitReelStrips may replace reels with clones, so the default positions and
// the up-down manager must come after it to work on the final list.
void ReelManager::InitReelManager(const InitReelManagerInfo& info) {
  SetPosition(reelPosition, 1000);
  InitReelStrips(info.reelStrips, info.row, info.col, reelWidth, symbolSpace, 0);
  InitReelPosition();
  if (UseFunc(Flag::STIKY_WILD)) stickyWildReelEvent = FindInScene<StickyWildReelEvent>();
  if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL) || UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL_2)) {
    classicUpDownReelManager = FindInScene<ClassicUpDownReelManager>();
    if (classicUpDownReelManager)
      classicUpDownReelManager->InitClassicUpDownReelManager(controller, reelStripsList);
  }
}

// Rebuilds the list from its first reel, which is the template and is never destroyed. With a
// count of 3, the clones are named ReelStrips02 and ReelStrips03. Clones aren't placed here;
// InitReelStrips does that next.
void ReelManager::CloneReels(int count) {
  for (int i = 1; i < ReelCount(); ++i) Reel(i).object->DestroyNow();
  reelStripsList.resize(1);
  for (int i = 1; i < count; ++i) {
    Ref<ReelStripsSprite> reel = Instantiate(reelStripsList[0], Reel(0).object->Parent());
    reel->object->name = Format("ReelStrips0{0}", i + 1);
    // The views of the first reel's cells were copied with it.
    for (const auto& view : reel->object->GetComponentsInChildren<SymbolSprite>(true))
      if (view) view->object->DestroyNow();
    reelStripsList.push_back(reel);
  }
}

void ReelManager::InitReelStrips(const Grid<int>& reelStrips, int row, int col, float width,
                                 float space, int symbolHeight) {
  if (reelStrips.empty()) return zqDebug::LogError("reelStrips is null");
  zqDebug::Log(Format("width {0} symbolSpace {1}", width, space));
  // A col of 0 keeps the reels and positions of the scene. Otherwise reel i stands i widths to the
  // right of the first and i units lower in depth: with a width of 2, reel 3 is offset by 6 and
  // -3.
  if (col > 0) {
    if (ReelCount() != col) CloneReels(col);
    for (int i = 1; i < col; ++i)
      Reel(i).object->SetPosition(Reel(0).object->Position() + Vec3(width * i, 0, -i));
  }
  const SlotGameConfig& config = SlotGameConfig::Instance();
  for (int i = 0; i < ReelCount(); ++i) {
    // Gives nothing if the config has no such list, the list has no entry for this reel, or the
    // reel lies beyond kReels; the caller then falls back.
    auto configured = [i](const std::optional<SlotGameConfig::PerReel>& list) {
      return list && i < SlotGameConfig::kReels ? (*list)[i] : std::nullopt;
    };
    ReelStripsSprite& reel = Reel(i);
    reel.symbolStartPositionY = configured(config.ReelPosYList).value_or(reel.symbolStartPositionY);
    // The configured size wins, then the row count of the call, and only if that isn't positive
    // the size the reel already has.
    reel.reelSize =
        static_cast<int>(configured(config.ReelSizeList).value_or(row > 0 ? row : reel.reelSize));
    reel.currentCurve = animationCurve;
    reel.space = space;
    reel.SymbolStartPosition = symbolHeight;
    reel.orderReelStop = i;
    // There must be a strip for each reel, as at() throws on a missing one. Size and spacing are
    // set before the strip is handed over.
    reel.SetReelStrips(reelStrips.at(i));
  }
}

void ReelManager::InitReelPosition() {
  for (const auto& reel : reelStripsList) reel->InitReelDefaultPosition();
}

// Calls UseReelManager with the present state, so that a hidden set moves to its new hidden place
// and stays hidden.
void ReelManager::SetPosition(Vec3 position, float moveOnHide) {
  moveDistanceOnHide = moveOnHide;
  StartPosition = position;
  UseReelManager(show);
}

void ReelManager::SetReelStrips(const Grid<int>& reelStrips) {
  if (reelStrips.empty()) return zqDebug::LogError("reelStrips is null");
  // Strips are checked one by one: an empty one is logged and leaves that reel with its old strip,
  // while the others still change.
  for (int i = 0; i < std::ssize(reelStrips); ++i) SetReelStrips(i, reelStrips[i]);
}
void ReelManager::SetReelStrips(int index, std::vector<int> strip) {
  if (strip.empty()) return zqDebug::LogError("reelStrips is null");
  Reel(index).SetReelStrips(std::move(strip));
}

void ReelManager::InitPayLines(int count) {
  // Makes lines without rows, which SetPayLine then fills by index. With cannotChangePayLine set,
  // all three setters leave the lines as they are.
  if (!cannotChangePayLine) payLines.assign(count, {});
}
void ReelManager::SetPayLines(const CommonDataType::Array2D& totalPayLines) {
  if (cannotChangePayLine) return;
  payLines.clear();
  for (const std::vector<int>& rows : totalPayLines.array) payLines.push_back({rows});
}
void ReelManager::SetPayLine(int index, std::vector<int> rows) {
  if (cannotChangePayLine) return;
  if (rows.empty()) return zqDebug::LogError("payLines is null");
  payLines.at(index).ResetList(std::move(rows));
}

// Hiding works twice over: the set is moved aside at once, and its reels are deactivated by a
// routine that may come later.
void ReelManager::UseReelManager(bool isUse) {
  show = isUse;
  object->SetPosition(StartPosition + Vec3{show ? 0 : moveDistanceOnHide, 0, 0});
  // Only the first hiding waits half a second. Because the test of show comes first, showing the
  // set doesn't use up isFirstActive.
  const float delay = !show && std::exchange(isFirstActive, false) ? 0.5f : 0;
  // A hiding that is still to come must not catch a set that is shown again, as in a restore.
  switching_.Stop();
  switching_ = StartRoutine(ChangeReelStripsActive(show, delay));
}

Routine ReelManager::ChangeReelStripsActive(bool isActive, float delay) {
  co_await Seconds(delay);
  for (const auto& reel : reelStripsList) reel->object->SetActive(isActive);
}

// --- driving the reels --------------------------------------------------------------------------

void ReelManager::UpdateReels(float seconds) {
  for (const auto& reel : reelStripsList) reel->UpdateReelStrips(seconds);
}
void ReelManager::OnFrame() {
  if (updateInManager == UpdateMethod::UPDATE) UpdateReels(Clock::Delta());
  // Sets only the flag, so the waits of StopReel end, but unlike BreakReel it doesn't bring the
  // reels to full speed.
  if (Input::Current().WentDown(Key('F')) && Utils::Build::IsDevBuild()) isBreak = true;
}
void ReelManager::OnFixedFrame() {
  if (updateInManager == UpdateMethod::FIXEDUPDATE)
    UpdateReels(static_cast<float>(Clock::FixedDelta()));
}
void ReelManager::ReelCoroutineUpdateStart() {
  // A second loop beside a running one would move the reels twice in each frame.
  if (!updating_) updating_ = StartRoutine(UpdateEachFrame());
}
Routine ReelManager::UpdateEachFrame() {
  for (; coroutineUpdateStart; co_await NextFrame()) UpdateReels(Clock::Delta());
}

// --- a spin -------------------------------------------------------------------------------------

void ReelManager::SpinReel() {
  // OnReelMoveEnd compares this count with the number of reels, so a leftover from the last spin
  // would spoil the detection of the last stop.
  reelMoveEndCount = 0;
  rotManager->currentReelManager = this;
  // A flag left standing would cut the waits of the new spin short from its beginning.
  if (isBreak) ResetAnticipation();  // of a press that came after the last reel had stopped
  for (const auto& reel : reelStripsList) reel->StartReelGame();
  if (updateInManager != UpdateMethod::COROUTINE) return;
  // Must be set before the loop starts, since the loop checks it before its first update and would
  // end at once.
  coroutineUpdateStart = true;
  ReelCoroutineUpdateStart();
}

// Unpacks a message with a single argument: object 0 is the symbols by reel, object 1 the model of
// the result.
void ReelManager::SetReelStopSymbolIndex(const CommonDataType::ObjectList& symbolsAndModel) {
  SetStopSymbols(Argument<CommonDataType::Array2D>(symbolsAndModel.objects, 0).array,
                 *Argument<Ref<SlotGameModel>>(symbolsAndModel.objects, 1));
}

void ReelManager::SetStopSymbols(const Grid<int>& symbols, const SlotGameModel& model) {
  if (!Fits(symbols)) {  // the reels would never stop
    zqDebug::LogError(symbols.empty() ? "Error : symbolIndexArray.array is null"
                                      : "The symbols of the result don't fit the reels.");
    return BaseClient::POPUP_ErrorParsingData();
  }
  // StopReel groups the reels by this order once its first waits are over, so the result has to be
  // in place by then.
  SetReelStopOrder(model.gameStartInfo->ReelStopOrder);
  for (const auto& reel : reelStripsList) reel->SelectReelClean();
  for (int i = 0; i < ReelCount(); ++i) Reel(i).SelectSymbolIndex(symbols.at(i));
  rotManager->SetReelStripSpecialEffect(model);
}

// Spare rows at the end are accepted, but each reel needs a row of exactly its own size and a
// strip that isn't empty. Five reels of three cells need at least five rows of three.
bool ReelManager::Fits(const Grid<int>& symbols) const {
  if (std::ssize(symbols) < ReelCount()) return false;
  for (int i = 0; i < ReelCount(); ++i)
    if (std::ssize(symbols[i]) != GetReelSize(i) || Reel(i).CurrentReel().empty()) return false;
  return true;
}

// A result without an order stops from left to right.
void ReelManager::SetReelStopOrder(std::span<const int> order) {
  if (order.empty())
    for (int i = 0; i < ReelCount(); ++i) Reel(i).orderReelStop = i;
  for (int step = 0; step < std::ssize(order); ++step) {
    // Each decimal digit of an entry names a reel that stops in that step. The order 0, 12, 34
    // stops reel 0 first, then 1 and 2 together, then 3 and 4. Reel 0 can share a step only as a
    // later digit, as in 10. Negative entries name none, digits beyond the reels are ignored, and
    // a reel named nowhere keeps its former step.
    int digits = order[step];
    if (digits < 0) continue;
    // Runs at least once, so that an entry of 0 still names reel 0.
    do {
      if (digits % 10 < ReelCount()) Reel(digits % 10).orderReelStop = step;
    } while (digits /= 10);
  }
}

int ReelManager::GetOrderReelStopCount(int step) const {
  return static_cast<int>(ReelsOfStep(step).size());
}
std::vector<int> ReelManager::ReelsOfStep(int step) const {
  std::vector<int> reels;
  for (int i = 0; i < ReelCount(); ++i)
    if (Reel(i).orderReelStop == step) reels.push_back(i);
  return reels;
}
Grid<int> ReelManager::StopSteps() const {
  // The set sorts the steps and drops repeats. Orders of 0, 2, 2 give the groups {0} and {1, 2}:
  // unused steps vanish, so no group is empty, which StopStep relies on when it takes the front
  // one.
  std::set<int> steps;
  for (const auto& reel : reelStripsList) steps.insert(reel->orderReelStop);
  Grid<int> reels;
  for (int step : steps) reels.push_back(ReelsOfStep(step));
  return reels;
}

// Checks the flag again on each poll, so a break ends a wait that has already begun.
Routine ReelManager::WaitUnlessBreak(double seconds) {
  const double end = Clock::Game() + seconds;
  co_await Until([&] { return isBreak || Clock::Game() >= end; });
}

Routine ReelManager::StopReel() {
  co_await WaitUnlessBreak(controller->option.SpinDelayTime() + movingTime);
  // A reel refuses to stop while it winds up.
  co_await Until([this] {
    return std::ranges::none_of(reelStripsList, [](auto& reel) { return reel->IsWindingUp(); });
  });
  const Grid<int> steps = StopSteps();
  for (size_t i = 0; i < steps.size(); ++i) {
    if (i > 0) co_await NextFrame();
    co_await StopStep(steps[i], i == 0);
    // Looked at after each step, so a break during a step still stops that step's reels normally;
    // StopAllNow then takes the rest and the remaining gaps are skipped.
    if (!isBreak) continue;
    co_await StopAllNow();
    co_return;
  }
}

Routine ReelManager::StopStep(std::vector<int> reels, bool isFirst) {
  // The groups are in rising order, so the leader is the reel with the lowest index. Its gap and
  // its added time count for the whole group; those of the others are not used.
  const size_t leader = reels.front();
  Ref<ReelStripsSprite> first = reelStripsList[leader];
  first->stopTime = leader < stopTimeGab.size() ? stopTimeGab[leader] : 0;
  // Added time delays even the first step. Without it the first step has no gap, since StopReel
  // has already waited before it.
  if (first->addStopTime > 0 && !isBreak)
    co_await first->Timer(first->addStopTime + first->stopTime);
  else if (!isFirst)
    co_await WaitUnlessBreak(first->stopTime);
  for (int reel : reels) Reel(reel).StopReelGame();
  // After a step with added time, the next one is held back until the leader has come to rest or
  // the spin is broken.
  if (first->addStopTime > 0) co_await Until([&] { return isBreak || first->isReelMoveEnding; });
}

Routine ReelManager::StopAllNow() {
  for (int i = 0; i < ReelCount(); ++i) {
    // Reels at rest are passed over without a pause. One that is already stopping isn't told again
    // but still takes its 0.05 seconds, so five moving reels take about a quarter of a second.
    if (Reel(i).isReelMoveEnding) continue;
    if (Reel(i).reelState == ReelStripsSprite::UnitReelState::REEL_MOVE) Reel(i).StopReelGame();
    co_await Seconds(0.05);
  }
}

void ReelManager::HurryReels() {
  for (const auto& reel : reelStripsList) {
    reel->isAddSpeed = false;
    // With no added time left, StopStep takes its short path for the steps still to come.
    reel->addStopTime = 0;
    reel->stopNow = true;
    reel->movePerSecond = reel->maxSpeed;
  }
}

// The other set must have at least as many reels as this one.
void ReelManager::CopyReelSpeed(const ReelManager& other) {
  movingTime = other.movingTime;
  stopTimeGab = other.stopTimeGab;
  for (int i = 0; i < ReelCount(); ++i) Reel(i).maxSpeed = other.Reel(i).maxSpeed;
}

// The flag ends the waits of StopReel, while HurryReels changes the reels themselves. With the
// wheel flag, the wheel is also ended on the multiplier of the result, so the controller must
// already hold that result.
void ReelManager::BreakReel() {
  isBreak = true;
  HurryReels();
  if (!UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) return;
  Ref<ClassicWheelController> wheel = FindInScene<ClassicWheelController>();
  wheel->SkipROT();
  wheel->OnEndRotate(controller->Result().BaseMultiplier);
}

void ReelManager::ResetAnticipation() {
  isBreak = false;
  for (const auto& reel : reelStripsList) {
    reel->addStopTime = 0;
    reel->isAddSpeed = reel->stopNow = false;
  }
}

bool ReelManager::IsRunAll() const {
  return std::ranges::all_of(reelStripsList, [](const auto& reel) { return reel->IsRun(); });
}
bool ReelManager::IsStopAll() const {
  return std::ranges::all_of(reelStripsList, [](const auto& reel) { return reel->IsStop(); });
}

int ReelManager::IndexOf(Ref<ReelStripsSprite> reel) const {
  auto found = std::ranges::find(reelStripsList, reel);
  return found == reelStripsList.end() ? -1 : static_cast<int>(found - reelStripsList.begin());
}

void ReelManager::Tell(std::string_view message, const Value& argument) {
  // Listeners may change the list.
  for (const Ref<SceneObject>& target : std::vector(OnSendMessageTargets))
    if (target) target->SendMessage(message, argument);
}

void ReelManager::OnReelMoveBreak(Ref<ReelStripsSprite> reel) {
  const int index = IndexOf(reel);
  if (index < 0) return zqDebug::LogError("can not find index of break strip...");
  Tell("OnStopReelSpin", index);
}

void ReelManager::OnReelMoveEnd(Ref<ReelStripsSprite> reel) {
  const int index = IndexOf(reel);
  if (index < 0) return zqDebug::LogError("can not find index of end strip...");
  // Counts reports, not distinct reels, so each reel must report exactly once in a spin.
  ++reelMoveEndCount;
  Tell("OnStopEndReelSpin", index);
  if (reelMoveEndCount == ReelCount()) StartRoutine(ReportAllStopped());
}

Routine ReelManager::ReportAllStopped() {
  // The up-down movement is awaited first, so listeners hear of the stop only when the symbols are
  // in their final places.
  if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL))
    co_await classicUpDownReelManager->ReelUpAndDownEvent_OneDirection(reelStripsList);
  else if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL_2))
    co_await classicUpDownReelManager->ReelUpAndDownEvent_TwoDirection(reelStripsList);
  Tell("OnStopReelSpinAll");
  // Lowered last, so that the loop keeps updating the reels during the up-down movement and ends
  // afterwards.
  if (updateInManager == UpdateMethod::COROUTINE) coroutineUpdateStart = false;
}

// --- what is shown ------------------------------------------------------------------------------

void ReelManager::Describe(Description& out) {
  out.HideChildren();
  if (!show || reelStripsList.empty() || Reel(0).CurrentReel().empty()) return;
  if (!Reel(0).IsActive()) return;  // a bonus game has hidden them
  if (!IsStopAll()) return out.Line("(spinning)");
  Description::Rows rows;
  for (int reel = 0; reel < ReelCount(); ++reel)
    for (int row = 0; row < GetReelSize(reel); ++row) {
      // Turns columns into rows, adding a row whenever a reel is taller than those before it.
      // Shorter reels leave their cells empty there, while a cell without a value shows -1.
      if (row == std::ssize(rows)) rows.emplace_back(ReelCount());
      rows[row][reel] = std::to_string(Reel(reel).GetLineValue(row).value_or(-1));
    }
  out.Grid(rows);
}

std::optional<int> ReelManager::GetReelValue(int reelIndex, int lineNumber) const {
  std::optional<int> value = Reel(reelIndex).GetLineValue(lineNumber);
  if (!value)
    zqDebug::LogError(Format("cannot get the reel value of ({0}, {1})", reelIndex, lineNumber));
  return value;
}

// All or nothing: one reel without a value makes the whole answer none.
std::optional<std::vector<int>> ReelManager::GetFirstLineValue() const {
  std::vector<int> symbols;
  for (int i = 0; i < ReelCount(); ++i) {
    std::optional<int> value = Reel(i).GetLineValue(0);
    if (!value) {
      zqDebug::LogError(Format("cannot get the first reel value of ({0})", i));
      return std::nullopt;
    }
    symbols.push_back(*value);
  }
  return symbols;
}

std::optional<std::vector<int>> ReelManager::GetPayLineValue(int lineNumber) const {
  // The cast turns a negative number into a huge one, so this single test catches both ends of the
  // range.
  if (static_cast<size_t>(lineNumber) >= payLines.size()) {
    zqDebug::LogError("line number is bigger than length of line list.");
    return std::nullopt;
  }
  std::vector<int> symbols;
  for (int i = 0; i < ReelCount(); ++i) {
    // A line holds a row for each reel: with 1, 0, 1 it reads row 1 of the first reel, row 0 of
    // the second and row 1 of the third.
    std::optional<int> value = Reel(i).GetLineValue(payLines[lineNumber].indexList.at(i));
    if (!value) return std::nullopt;
    symbols.push_back(*value);
  }
  return symbols;
}

Grid<int> ReelManager::GetDisplayReelSymbolIndex() const {
  Grid<int> symbols(reelStripsList.size());
  for (int i = 0; i < ReelCount(); ++i)
    for (const ReelSprite& cell : Reel(i).CurrentReel()) symbols[i].push_back(cell.SymbolIndex);
  return symbols;
}

// Swaps rows and columns: {1, 2, 3} and {4, 5, 6} become {1, 4}, {2, 5} and {3, 6}. The first row
// sets the width, so a longer row is cut and a shorter one makes at() throw.
Grid<int> ReelManager::GetChangeWantedValue(const Grid<int>& wantedValue) {
  Grid<int> turned(wantedValue.empty() ? 0 : wantedValue[0].size());
  for (size_t i = 0; i < turned.size(); ++i)
    for (const std::vector<int>& row : wantedValue) turned[i].push_back(row.at(i));
  return turned;
}

// --- wins ---------------------------------------------------------------------------------------

void ReelManager::PlayEvent(int stripIndex, int lineNumber, int64_t score,
                            std::string_view eventType, int eventValue) {
  Reel(stripIndex).PlayEvent(lineNumber, score, eventType, eventValue);
}
void ReelManager::PlaySymbol(int stripIndex, int lineNumber, int64_t score) {
  Reel(stripIndex).PlaySymbol(lineNumber, score);
}
void ReelManager::StopSymbol(int stripIndex, int lineNumber) {
  Reel(stripIndex).StopSymbol(lineNumber);
}
void ReelManager::StopEventAll(int stripIndex, int lineNumber) {
  Reel(stripIndex).StopEventAll(lineNumber);
}

void ReelManager::ShowPaylineEvent(int payLineIndex, std::span<const int64_t> payLineScore) {
  PlayPaylineEvent(payLineIndex, payLineScore, true);
}
void ReelManager::StopPaylineEvent(int payLineIndex, std::span<const int64_t> payLineScore) {
  PlayPaylineEvent(payLineIndex, payLineScore, false);
}
void ReelManager::PlayPaylineEvent(int payLineIndex, std::span<const int64_t> scores, bool isPlay) {
  for (int reel = 0; reel < std::ssize(scores); ++reel) {
    // Scores are listed by reel, and one that isn't positive means the reel has no part in the
    // win. With 50, 50, 50, 0, 0 only the first three cells play.
    if (scores[reel] <= 0) continue;
    const int row = payLines.at(payLineIndex).indexList.at(reel);
    PlayStickyEvent(reel, row, isPlay);
    if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->PlayPayBox(reel, row, isPlay);
    // Stopping uses the same scores to find the same cells, so it needs those the line was shown
    // with; an award of 0 ends the display.
    Reel(reel).PlayAward(row, isPlay ? scores[reel] : 0);
  }
}

void ReelManager::PlayStickyEvent(int reelIndex, int lineIndex, bool isPlay) {
  // Does nothing on a machine without sticky wilds or for a cell that holds none.
  if (!stickyWildReelEvent) return;
  if (Ref<SymbolSprite> sticky = stickyWildReelEvent->StickySymbol(reelIndex, lineIndex))
    sticky->PlayStickyPayBox(isPlay);
}

// --- speeds -------------------------------------------------------------------------------------

void ReelSpeed::ChangeReelSpeed(int index) {
  // The index must exist in the list. A preset left empty there changes nothing, so the current
  // speeds stay.
  const std::optional<ReelSpeedInfo>& preset = speedInfo.at(index);
  if (!preset) return;
  OnClickReelMoveSpeed(preset->moveSpeed);
  OnClickReelMovingTime(preset->moveTime);
  OnClickReelStopTimeGab(preset->gabTime);
  OnClickReelBreakDelayTime(preset->spinDelayTime);
}
// Unlike the reel speeds, this goes into the options of the hub, not into the reel manager.
void ReelSpeed::OnClickReelBreakDelayTime(float seconds) { Hub().option.minSpinTime = seconds; }

}  // namespace client::legacy
