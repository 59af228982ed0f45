/*
 * Debugging aids that listen to the state changes of a machine and its reels. The debugger
 * subscribes its handlers once when the machine awakes and then removes itself, so they work on
 * captured copies of its settings. The stop time tester stays, collects a time whenever a reel
 * starts to slow down, and logs and clears the list at the end of the spin. The tab item only
 * shows which reel group it stands for.
 */
#include "devtools/slot_pages/reel_debugging.h"

#include "app/screen.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots::devtools {

FIELDS(ReelGroupDebugger, slotMachine, reelGroup, debugReel, debugSymbol, pauseTimeScale,
       pauseOnSlowdown, puaseOnReelChange, pauseSymbolIDs)
FIELDS(ReelStopTimeTester, machine)
FIELDS(ReelGroupTabItem, button, canvasGroup, reelGroupText)

namespace {

// Whether the reel's last symbol, or that position of its strip, is one of the ids.
bool BringsAny(const std::vector<std::string>& ids, const BaseReel& reel, int stripIndex) {
  return ids.empty() || std::ranges::count(ids, reel.GetSymbol(reel.AllSymbolsLength() - 1)->id) ||
         std::ranges::count(ids, reel.reelStrip.GetID(stripIndex));
}

Routine WaitWhileSpinning(Ref<ReelGroup> group) {
  co_await While([group] { return group->IsSpinning(); });
}

}  // namespace

// --- the debugger. Its handlers outlive it, so none of them refers to it.

Routine ReelGroupDebugger::RemoveItself() {
  // Waiting for the end of the frame leaves time for the settings to be filled in and for
  // OnSlotMachineAwake to subscribe.
  co_await EndOfFrame();
  DestroyNow();
}

void ReelGroupDebugger::OnSlotMachineAwake() {
  // The machine must be known before PauseOnReelChange subscribes to it.
  if (!slotMachine) slotMachine = object->GetComponentInParent<SlotMachine>();
  NameObjects();
  if (pauseOnSlowdown) PauseOnSlowdown();
  if (puaseOnReelChange) PauseOnReelChange();
}

void ReelGroupDebugger::NameObjects() {
  for (int index = 0; index < reelGroup->Column(); ++index) {
    Ref<BaseReel> reel = reelGroup->GetReel(index);
    auto nameSymbol = [reel](Ref<Symbol> symbol, int) {
      const ReelStrip& strip = reel->reelStrip;
      // Worked out anew for each added symbol from the strip's index at that moment, then passed
      // through GetValidIndex.
      int position = strip.GetValidIndex(reel->GetNewSymbolIndex(strip.CurrentIndex));
      symbol->object->name = Format("Symbol {0}_{1} ({2})_{3}", symbol->id, reel->CurrentState,
                                    position, strip.ChangedCount);
    };
    auto nameReel = [reel, index](ReelState state) {
      reel->object->name = Format("Reel{0}_{1}", index, state);
    };
    if (debugSymbol) reel->OnSymbolAdded.Add(nameSymbol);
    if (debugReel) reel->OnStateStart.Add(nameReel);
  }
}

void ReelGroupDebugger::PauseOnSlowdown() {
  reelGroup->OnStateStart.Add(
      [group = reelGroup, ids = pauseSymbolIDs, scale = pauseTimeScale,
       pausing = std::make_shared<RoutineHandle>()](int, ReelState state, Ref<BaseReel> reel) {
        // The first matching reel slows the time, and the others are ignored until the group stops
        // spinning. If the time scale is set back after reel 0, reel 1 does not slow it again in
        // that spin.
        if (state != ReelState::Slowdown || pausing->IsRunning()) return;
        // With a stop index of 20, a nudge of 1 and a half length of 2, this is strip position 19.
        int landing = reel->StopIndexOnReelStrip + reel->NudgeCount - reel->SubSymbolsHalfLength();
        if (!BringsAny(ids, *reel, landing)) return;
        Clock::SetScale(scale);
        *pausing = group->StartRoutine(WaitWhileSpinning(group));
      });
}

void ReelGroupDebugger::PauseOnReelChange() {
  slotMachine->OnStateChange.Add(
      reelGroup.Get(), [own = object, machine = slotMachine, group = reelGroup,
                        ids = pauseSymbolIDs, scale = pauseTimeScale](const std::string& state) {
        // This is the scene object, which can outlast the component. Deactivating it silences the
        // handler.
        if (!own || !own->IsActive()) return;
        if (state != SlotMachineState::SPIN_PRESTOP || !machine->Info->IsReelChanged) return;
        for (int index = 0; index < group->Column(); ++index) {
          const BaseReel& reel = *group->GetReel(index);
          // With a current index of 10, 3 main symbols and a half length of 1, this is strip
          // position 14.
          int next =
              reel.reelStrip.CurrentIndex + reel.mainSymbolsLength + reel.SubSymbolsHalfLength();
          if (BringsAny(ids, reel, next)) Clock::SetScale(scale);
        }
      });
}

// --- stop times

void ReelStopTimeTester::OnStarted() {
  machine->OnStateChange.Add(this, [this](const std::string& state) {
    if (state == SlotMachineState::SPIN_END) LogTimes();
  });
  machine->reelGroup->OnStateStart.Add(this, [this](int, ReelState state, Ref<BaseReel>) {
    // The times are in the order in which the reels slow down, which need not be the order of
    // their indices.
    if (state == ReelState::Slowdown) times_.push_back(static_cast<float>(Clock::Game()));
  });
}

void ReelStopTimeTester::LogTimes() {
  std::string lines = "ReelStopTimes\n";
  // Times of 2 and 2.5 give a line for 2, the gap 0.5 in brackets, and a line for 2.5. If no reel
  // slowed down, only the heading is logged.
  for (size_t i = 0; i < times_.size(); ++i) {
    if (i > 0) lines += Format("    ({0})\n", times_[i] - times_[i - 1]);
    lines += ToText(times_[i]) + "\n";
  }
  times_.clear();
  LogInfo(lines);
}

// --- the tab

void ReelGroupTabItem::SetIndex(int index) {
  index_ = index;
  // Call this once for each tab, since the index is added to the present name: "Tab" becomes
  // "Tab_2".
  object->name = Format("{0}_{1}", object->name, index);
  reelGroupText->text = index < 0 ? "Empty" : std::to_string(index);
}

void ReelGroupTabItem::Select(bool on) { canvasGroup->alpha = on ? 1 : 0.5f; }

}  // namespace slots::devtools
