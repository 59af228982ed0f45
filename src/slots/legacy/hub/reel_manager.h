#pragma once
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class ReelManager;
class SlotGameController;

struct InitReelManagerInfo {
  int row = 0, col = 0;
  Grid<int> reelStrips;
};

struct SlotGameReelManagerSendMessage {
  RECORD(SlotGameReelManagerSendMessage)
  std::string InitReelManager = "InitReelManager";
  std::string SetPayLine = "SetPayLines";
  std::string UseReelManager = "UseReelManager";
  std::string SpinReelMessage = "SpinReel";
  std::string StopReelMessage = "StopReel";
  std::string SetReelStopStripIndexMessage = "SetReelStopStripIndex";
  std::string SetReelStopSymbolIndexMessage = "SetReelStopSymbolIndex";
  std::string BreakReel = "BreakReel";
};

// Stands before the two reel sets, of the main game and of the free games, and talks to them by
// messages.
class SlotGameReelManagerBase : public Component {
  COMPONENT(SlotGameReelManagerBase, Component)
 public:
  Ref<SlotGameController> gameController;
  Ref<SceneObject> mainReelManager, freeReelManager;
  SlotGameReelManagerSendMessage sendMessage;
  Ref<SceneObject> CurrentReelManager;

  ReelManager& Main() const;
  ReelManager& Free() const;
  ReelManager& Current() const;

  virtual void InitMainReelManager(const InitReelManagerInfo& info);
  virtual void InitFreeReelManager(const InitReelManagerInfo& info);
  virtual void SetPayLine(const Grid<int>& payLines);
  virtual void UseMainReel();
  virtual void UseFreeReel();
  virtual void BreakReel();
  virtual void SpinReel();
  virtual void SetReelStopStripIndex(const std::vector<int>& list);
  virtual void SetReelStopSymbolIndex(const Grid<int>& list);
  virtual void StopReel();

  // --- what the current reel set reports
  void OnStopReelSpin(int reelIndex);     // the reel begins to stop
  void OnStopEndReelSpin(int reelIndex);  // it rests
  void OnStopReelSpinAll();
};

}  // namespace client::legacy
