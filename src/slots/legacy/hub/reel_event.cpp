/*
 * Presents the result of a spin: symbol events for a reel as it stops, then the winning lines in a
 * loop. The drawing steps go to the extension where it takes the hook over, and to the log
 * otherwise. ShowLineEvent runs as a routine and shares its flags with the methods around it:
 * StartShowLineEvent clears the request to end, EndShowLineEvent makes one that the loop notices
 * later, and StopShowLineEvent cuts the routine off.
 */
#include "slots/legacy/hub/reel_event.h"

#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotGameReelEventExtension, eventController)
FIELDS(SlotGameReelEventBase, gameController, lineEventDelay, lineEventDelayFreeAndAuto,
       lineEventDelayAll, lineEventOrderDelay, extension)
METHODS(SlotGameReelEventBase, ShowLineEvent)

namespace {

using ReelHook = SlotGameReelEventExtension::Hook;

void LogLine(std::string_view event, const LineScore& line) {
  zqDebug::Log(Format("{0}, LineNumber : {1}, LineScore : {2}", event, line.lineNum, line.score));
}

// A cell that the record leaves out has no event and no score.
int64_t CellOf(const Grid<int64_t>& grid, int reel, int row) {
  // The reel is checked before its row list is touched. The checks cover the upper ends alone, so
  // reel and row must not be negative. In a grid of 3 reels, reel 3 gives 0.
  return reel < std::ssize(grid) && row < std::ssize(grid[reel]) ? grid[reel][row] : 0;
}

}  // namespace

// --- what an extension draws

void SlotGameReelEventBase::ShowSymbolScore(int reelIndex, int lineIndex, int64_t eventSet,
                                            int64_t score) {
  if (TakesOver(extension, ReelHook::ShowSymbolScore))
    return extension->ShowSymbolScore(reelIndex, lineIndex, eventSet, score);
  zqDebug::Log(
      Format("ShowSymbolScore, ReelIndex : {0}, LineIndex : {1}, eventValue : {2}, Score : {3}",
             reelIndex, lineIndex, eventSet, score));
}

void SlotGameReelEventBase::ShowSymbolEvent(int reelIndex, int lineIndex, int64_t eventSet) {
  if (TakesOver(extension, ReelHook::ShowSymbolEvent))
    return extension->ShowSymbolEvent(reelIndex, lineIndex, eventSet);
  zqDebug::Log(Format("ShowSymbolEvent, ReelIndex : {0}, LineIndex : {1}, eventValue : {2}",
                      reelIndex, lineIndex, eventSet));
}

void SlotGameReelEventBase::ShowSymbolEventAll(Ref<SlotGameModel> model) {
  if (TakesOver(extension, ReelHook::ShowSymbolEventAll))
    return extension->ShowSymbolEventAll(model);
  zqDebug::Log("ShowSymbolEventAll");
}

void SlotGameReelEventBase::ShowPayLineEvent(Ref<SlotGameModel> model, const LineScore& lineScore) {
  if (TakesOver(extension, ReelHook::ShowPayLineEvent))
    return extension->ShowPayLineEvent(model, lineScore);
  LogLine("ShowPayLineEvent", lineScore);
}

void SlotGameReelEventBase::PayLineObjectSortingLayer(std::string_view sortingLayerName,
                                                      int orderInLayer) {
  if (TakesOver(extension, ReelHook::PayLineObjectSortingLayer))
    return extension->PayLineObjectSortingLayer(sortingLayerName, orderInLayer);
  zqDebug::Log(Format("orderInLayer : {0}, orderInLayer : {1}", sortingLayerName, orderInLayer));
}

void SlotGameReelEventBase::ShowPayLineAll(const std::vector<LineScore>& lineScores) {
  if (TakesOver(extension, ReelHook::ShowPayLineAll)) return extension->ShowPayLineAll(lineScores);
  for (const LineScore& line : lineScores) LogLine("ShowAllPayLineEvent", line);
}

// The extension's routine runs within the caller's, and so ends with it.
Routine SlotGameReelEventBase::ShowPayLineOrder(std::vector<LineScore> lineScores) {
  if (TakesOver(extension, ReelHook::ShowPayLineOrder))
    co_return co_await extension->ShowPayLineOrder(std::move(lineScores));
  for (const LineScore& line : lineScores) LogLine("ShowAllPayLineEvent", line);
}

void SlotGameReelEventBase::StopPayLineAll(const std::vector<LineScore>& lineScores) {
  if (TakesOver(extension, ReelHook::StopPayLineAll)) return extension->StopPayLineAll(lineScores);
  for (const LineScore& line : lineScores) LogLine("StopAllPayLineEvent", line);
}

void SlotGameReelEventBase::StopPayLineEvent(const LineScore& lineScore) {
  if (TakesOver(extension, ReelHook::StopPayLineEvent))
    return extension->StopPayLineEvent(lineScore);
  zqDebug::Log(Format("StopPayLineEvent, LineNumber : {0}", lineScore.lineNum));
}

void SlotGameReelEventBase::StopEventAll() {
  if (TakesOver(extension, ReelHook::StopEventAll)) return extension->StopEventAll();
  zqDebug::Log("StopEventAll");
}

void SlotGameReelEventBase::StopEventBonusScatter(Ref<SlotGameModel> model) {
  if (TakesOver(extension, ReelHook::StopEventBonusScatter))
    return extension->StopEventBonusScatter(model);
  zqDebug::Log("StopEventBonusScatter");
}

// --- the reels

void SlotGameReelEventBase::ShowReelEvent(Ref<SlotGameModel> model, int reelIndex) {
  // There is no return here, unlike in the drawing steps above: the extension's hook runs in
  // addition to the cells below, which are still presented one by one.
  if (TakesOver(extension, ReelHook::ShowReelEvent)) extension->ShowReelEvent(model, reelIndex);
  Held<SlotInfoGameStart> result = model->gameStartInfo;
  // The rows are counted on the reel set in use, not in the record, so the record may have fewer;
  // CellOf fills the gap with 0.
  const int rows = gameController->reelManager->Current().GetReelSize(reelIndex);
  for (int row = 0; row < rows; ++row) {
    int64_t eventSet = CellOf(result->WinReelInfo, reelIndex, row);
    // A cell with a score of 50 goes to ShowSymbolScore. One with 0 goes to ShowSymbolEvent, even
    // if its event value is 0 too, so whoever draws must expect cells without an event.
    if (int64_t score = CellOf(result->WinReelScore, reelIndex, row); score >= 1)
      ShowSymbolScore(reelIndex, row, eventSet, score);
    else
      ShowSymbolEvent(reelIndex, row, eventSet);
  }
}

void SlotGameReelEventBase::ShowReelEventAll(Ref<SlotGameModel> model) {
  // The number of reels comes from the main strips, while ShowReelEvent takes the rows from the
  // set in use.
  for (int reel = 0; reel < std::ssize(model->gameInitInfo->MainReelStrips); ++reel)
    ShowReelEvent(model, reel);
}

void SlotGameReelEventBase::EndReelEvent(Ref<SlotGameModel> model, int reelIndex) {
  if (TakesOver(extension, ReelHook::EndReelEvent)) extension->EndReelEvent(model, reelIndex);
}

void SlotGameReelEventBase::EndReelEventAll(Ref<SlotGameModel> model) {
  if (TakesOver(extension, ReelHook::EndReelEventAll)) extension->EndReelEventAll(model);
}

// --- the lines

float SlotGameReelEventBase::GetPayLineDelayTime() const {
  return gameController->IsShowAllLineEvent() ? lineEventDelayFreeAndAuto : lineEventDelay;
}

RoutineHandle SlotGameReelEventBase::StartShowLineEvent(Ref<SlotGameModel> model) {
  // A request left from an earlier round would end the new one after its first pass, so it is
  // cleared before the routine starts.
  ReserveToStopLineEvent = false;
  return StartRoutine("ShowLineEvent", model);
}

void SlotGameReelEventBase::EndShowLineEvent() {
  // Nothing is recorded while no loop runs, which includes a single line that stays on display
  // after its routine has ended.
  if (IsPlayingShowLineEvent) ReserveToStopLineEvent = true;
}

void SlotGameReelEventBase::StopShowLineEvent() {
  // The routine does not get to its own end, so the flag has to be cleared here. No line is taken
  // down either: a caller that wants the reels clean must stop the events itself.
  StopRoutine("ShowLineEvent");
  IsPlayingShowLineEvent = false;
}

Routine SlotGameReelEventBase::ShowLinesTogether(std::vector<LineScore> lines) {
  PayLineObjectSortingLayer("GUI_Button", 10);
  // With ORDER the routine is awaited to its end, so lineEventDelay comes on top of the time the
  // extension takes. The lines are passed on as a copy because StopPayLineAll still needs them.
  if (IsPayLineType == PayLineType::ORDER)
    co_await ShowPayLineOrder(lines);
  else
    ShowPayLineAll(lines);
  co_await Seconds(lineEventDelay);
  StopPayLineAll(lines);
  PayLineObjectSortingLayer("", 0);
}

Routine SlotGameReelEventBase::ShowLineEvent(Ref<SlotGameModel> model) {
  // A copy, since the routine waits many times and must go through the same lines even if the
  // model's record changes meanwhile.
  const std::vector<LineScore> lines = model->gameStartInfo->LineScores;
  ShowOnce = false;
  // Set before the first wait, so that a caller can look at it once the routine is under way.
  // Without lines it is false, the loop is skipped and the routine ends.
  IsPlayingShowLineEvent = !lines.empty();
  if (!lines.empty()) ShowSymbolEventAll(model);

  for (bool again = !lines.empty(); again;) {
    co_await ShowLinesTogether(lines);
    for (const LineScore& line : lines) {
      // Both flags are needed: a request during the first pass does not cut it short while
      // ShowOnce is false. From the second pass on, the loop breaks before the next line, and the
      // line on display still gets its full time.
      if (ReserveToStopLineEvent && ShowOnce) break;
      if (line.score < 1) {
        zqDebug::LogError("Error : Line Score is 0.");
        continue;
      }
      ShowPayLineEvent(model, line);
      gameController->interfaceManager->OnStartLineEvent(line.lineNum, line.score);
      // The routine ends with the line still drawn and without OnStopLineEvent, so taking it down
      // is left to others. The size counts the lines that were skipped for their score as well.
      if (lines.size() == 1) {  // a single line stays
        IsPlayingShowLineEvent = false;
        co_return;
      }
      // With the default delays, two lines in play by hand take 0.5 s together, 0.5 s each and 0.2
      // s at the end, 1.7 s a pass. With the shorter delay of 0.2 s it is 1.1 s. The frames waited
      // for come on top.
      co_await Seconds(GetPayLineDelayTime());
      StopPayLineEvent(line);
      gameController->interfaceManager->OnStopLineEvent(line.lineNum);
      co_await NextFrame();
    }
    co_await Seconds(lineEventDelayAll);
    ShowOnce = true;
    // A request made at any time in this pass is honoured here, after the closing delay. The flag
    // falls before the last frame is waited for.
    IsPlayingShowLineEvent = again = !ReserveToStopLineEvent;
    co_await NextFrame();
  }
}

}  // namespace client::legacy
