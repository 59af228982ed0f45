#pragma once
// The rewind: the reels spin backwards onto the same symbols, and the line pays once more.
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/state_machine.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

class SlotMachineGameButtonState;

class ClassicRewindController : public Component {
  COMPONENT(ClassicRewindController, Component)
 public:
  std::vector<int> rewindBonusInfo;  // three entries, and seven for each rewind
  int totalRewindCount = 0;
  int currentRewindCount = 0;  // still to play
  bool IsRewind = false;
  Ref<Animator> director;
  Ref<ReelManager> targetReelManager;

  void Init();
  void SetReelStartPosition();
  void RestoreReelPosition();
  void IsRewindGame(bool start);
  void ChangeReelMoveDirection(ReelStripsSprite::ReelDirection direction);
  void SetRewindReelIndex();
  void ChangeTargetReelManager(Ref<ReelManager> reels);  // until they have stopped
  void OnStopEndReelSpin();

  Routine RewindAnimation();
  void RewindShakingReel();
  Routine ReWindShaking(int reelIndex, float amount, float max, float increase);
  Routine RewindShowScore(int64_t score);

 private:
  static constexpr float shakeAmount = 0, shakeMax = 6, shakeIncrease = 3;

  void PlaceCells(int reelIndex, float height);  // above where they have stopped

  Ref<SlotMachineGameButtonState> slotGameButtonState;
  Grid<Vec3> startPosition;
  ReelListening listening_;
};

// Between the start of the reels and their stop. Fires "IsReWind" in a rewind.
class SlotMachineStateRewindLoop : public StateBase {
  COMPONENT(SlotMachineStateRewindLoop, StateBase)
 public:
  Ref<ClassicRewindController> RewindController;

  Routine Enter(Ref<StateMachine> machine) override;
};

// Pays the line after each stop. Fires "IsReWind" where a rewind follows.
class SlotMachineStateRewindCheck : public StateBase {
  COMPONENT(SlotMachineStateRewindCheck, StateBase)
 public:
  Ref<ClassicRewindController> RewindController;

  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
