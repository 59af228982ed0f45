#pragma once
// The three reels on which the bonus of Zevad Azuviz is played: a copy of the main reel set.
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

class SlotMachineGameButtonState;

class ZevadAzuvizReelManager : public Component {
  COMPONENT(ZevadAzuvizReelManager, Component)
 public:
  static constexpr int kSize = 3;  // reels, and rows

  Ref<ReelManager> reelManager;
  Ref<SlotMachineGameButtonState> buttonState;

  // Each game type has symbols of its own: 100, 200 or 300 above the server's.
  static Grid<int> InColor(Grid<int> symbols, int colorValue);

  void ZevadAzuvizReelManagerInit();  // leaves the reels hidden
  Grid<int> ChangeReelStrips(int colorValue);
  void ReelChange();  // to the start of the strips
  void ReelStripListSetActive(bool isActive);

  void ReelSelectSymbol(const Grid<int>& symbolIndexArray);
  void ReelSpinStart() { reelManager->SpinReel(); }
  void ReelSpinStop() { StartRoutine(DelayStopReel(reelManager->stopTimeGab)); }
  void ReelSpinBreak();
  void ReelStripSpeedInit() { reelManager->ResetAnticipation(); }

  // --- the spin button
  void SetStop(bool active);
  void SetSkip(bool active);

 private:
  Routine DelayStopReel(std::vector<float> baseDelayTime);

  Grid<int> reelStrip;
};

// Builds those reels on the newer flow, before the first spin.
FLOW_STATE(SlotMachineStateZevadAzuvizInit)

// The same on the older flow.
class ZevadAzuvizCreateSymbolManager : public SlotGameStateExtend {
  COMPONENT(ZevadAzuvizCreateSymbolManager, SlotGameStateExtend)
 public:
  Routine Exit(Ref<SlotGameStateBase> state) override;
};

}  // namespace client::legacy
