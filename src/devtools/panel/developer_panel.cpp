/*
 * Builds the developer panel at the start: it adds the items and pages to the viewer, starts the
 * FPS counter and waits for a slot machine. Pausing goes through the time scale page, so its
 * controls follow. Once FindMachine has set machine_, the recorder is set up and the debugging
 * methods can attach their components to the machine.
 */
#include "devtools/panel/developer_panel.h"

#include "app/screen.h"
#include "devtools/pages/time_scale_contents.h"
#include "devtools/slot_pages/reel_debugging.h"
#include "devtools/slot_pages/slot_machine_contents.h"
#include "devtools/slot_pages/spin_recorder.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"

namespace slots::devtools {

FIELDS(DeveloperPanel, viewer, logPage, systemPage, testActionPage, timeScalePage, testKeyPage,
       symbolsPage, stripsPage, spinRecorder)
METHODS(DeveloperPanel, NameReels, SlowDownAtLanding, LogStopTimes, ResetRecorder)

void DeveloperPanel::OnStarted() {
  DeveloperToolsIcon::Initialize();
  AddItems();
  viewer->AddRightPanelItem(spinRecorder->object);
  viewer->Show();
  fps_.emplace(this, [this](int rate) {
    viewer->SetItemName(DeveloperTools::ITEM_ID_FPS, Format("{0} FPS", rate));
  });
  fps_->Start();
  StartRoutine(FindMachine());
}

void DeveloperPanel::AddItems() {
  using enum DeveloperToolsIcon::IconType;
  using Ids = DeveloperTools;
  // Each item takes the next place, so an item inserted here moves all those after it.
  int place = 0;
  viewer->AddLabelItem(Ids::ITEM_ID_FPS, "", place++);
  viewer->AddActionItem(
      Ids::ITEM_ID_PAUSE_AND_RESUME, Clock::Scale() == 0 ? "Resume" : "Pause",
      [this] { TogglePause(); }, place++, Pause);
  viewer->AddContentsItem(Ids::ITEM_ID_TIMESCALE, "Time scale", timeScalePage, place++, Time);
  viewer->AddContentsItem(Ids::ITEM_ID_LOG, "Log", logPage, place++, Paper);
  viewer->AddContentsItem(Ids::ITEM_ID_SYSTEM, "System", systemPage, place++, Info);
  viewer->AddContentsItem(Ids::ITEM_ID_TEST, "Actions", testActionPage, place++, Tools);
  viewer->AddSeparator("slot_separator", place++);
  viewer->AddContentsItem("cheat", "Test keys", testKeyPage, place++, Star);
  viewer->AddContentsItem("symbols", "Symbols", symbolsPage, place++, Symbol);
  viewer->AddContentsItem("strips", "Strips", stripsPage, place++, Play);
}

void DeveloperPanel::TogglePause() {
  bool isPaused = Clock::Scale() == 0;
  // Stored just when pausing: at scale 2 the first call keeps 2 and sets 0, the second sets 2
  // again.
  if (!isPaused) resumedScale_ = static_cast<float>(Clock::Scale());
  // Forced, because the page may hold this value already although the clock was changed elsewhere;
  // it would then return without setting the clock.
  timeScalePage->SetValue(isPaused ? resumedScale_ : 0, true);
}

Routine DeveloperPanel::FindMachine() {
  // The condition also stores what it finds, so machine_ stays null until the wait ends.
  co_await Until([this] { return (machine_ = FindSlotMachine()) != nullptr; });
  spinRecorder->Setup(machine_);
}

void DeveloperPanel::AddDebugger(bool renames, bool pauses) {
  // Before a machine is found, or if it has no reel group, the request is dropped and not kept for
  // later.
  if (!machine_ || !machine_->reelGroup) return;
  auto debugger = machine_->object->AddComponent<ReelGroupDebugger>();
  debugger->reelGroup = machine_->reelGroup;
  debugger->debugReel = debugger->debugSymbol = renames;
  debugger->pauseOnSlowdown = pauses;
  debugger->OnSlotMachineAwake();  // the machine sent this before the debugger existed
}

void DeveloperPanel::NameReels() { AddDebugger(true, false); }
void DeveloperPanel::SlowDownAtLanding() { AddDebugger(false, true); }

void DeveloperPanel::LogStopTimes() {
  // The tester is added once; further calls find it on the machine and do nothing.
  if (machine_ && machine_->reelGroup && !machine_->GetComponent<ReelStopTimeTester>())
    machine_->object->AddComponent<ReelStopTimeTester>()->machine = machine_;
}

void DeveloperPanel::ResetRecorder() { spinRecorder->ResetData(); }

}  // namespace slots::devtools
