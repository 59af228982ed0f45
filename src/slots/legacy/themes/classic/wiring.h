#pragma once
// The classic machines have three reels and one line. These parts tie their features to the flow.
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class BaseWheelRotator;
class ClassicHiddenReelManager;
class ReelManager;
class SlotMachineAnimatorDirector;
class SlotMachineReelEventStandard;

namespace Classic {
inline constexpr int kReels = 3, kCells = 9, kBlank = 20;

Ref<ReelManager> MainReels();
// For the progress of a bonus game, whose field the table is: the scene's ClassicWheelController
// fills it with the cells of the main reels. Without one, they are zeros.
void AskForCells(Grid<int>& displaySymbol);
Bytes WithCells(Bytes progress, const Grid<int>& displaySymbol);
}  // namespace Classic

// Makes one object the only listener of a reel set for a while.
class ReelListening {
 public:
  void TakeOver(Ref<ReelManager> reels, Ref<SceneObject> listener);  // gives the last set back
  void GiveBack();

 private:
  Ref<ReelManager> reels_;
  std::vector<Ref<SceneObject>> originalReelManagerListeners;
};

// Shows the base multiplier of each spin.
class ClassicMultipleValueController : public Component {
  COMPONENT(ClassicMultipleValueController, Component)
 public:
  Ref<SlotMachineAnimatorDirector> director;

  void Init();
  void OnStartValue(int multiplier);

 private:
  Routine ShowValue(int multiplier);
};

class ClassicFinder : public Component {
  COMPONENT(ClassicFinder, Component)
 public:
  // None: the scene's.
  Ref<ClassicHiddenReelManager> hiddenReelManager;
  Ref<ClassicMultipleValueController> multipleValueController;

  void SetHiddenReelManager();
  void SetMultipleValueController();
};

// The wheel above the reels, which turns with every spin and stops on its base multiplier.
class ClassicWheelController : public Component {
  COMPONENT(ClassicWheelController, Component)
 public:
  // None: the scene's.
  Ref<SlotMachineReelEventStandard> eventStandard;
  Ref<BaseWheelRotator> rotator;
  Ref<ReelManager> mainReelManager;
  float stopTiming = 0.1f;  // from the request to the stop
  float rotEventTime = 3;   // of its anticipation

  float tempRotEventTime = 0;
  bool wheelRot = false;  // this spin has the anticipation

  bool IsRotatorRunning();
  void OnStartRotate();
  void OnEndRotate(int score) { StartRoutine(EndRotate(score)); }
  void OnEventROT();
  void SkipROT();
  void StartWheel() { Wheel(); }
  void EndWheel();
  void GetDisplayReelSymbolIndex();  // hands the cells to the bonus games

 protected:
  void OnCreated() override;
  void OnDisabled() override { isListening_ = false; }

 private:
  BaseWheelRotator& Wheel();
  Routine EndRotate(int score);

  bool isListening_ = false;
};

}  // namespace client::legacy
