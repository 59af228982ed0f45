#pragma once
// What the design of the warrior's machine states. Its flow adds the components that act.
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "slots/legacy/bonus/hosted/auto_touch.h"
#include "slots/legacy/bonus/wheel/pieces.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/states/state_machine.h"

namespace client::legacy {

// A stage of the bonus game.
struct StepContainer {
  RECORD(StepContainer)
  Ref<SceneObject> stepObject;
  std::vector<Ref<SceneObject>> buttonList;  // its handles
  bool isAutoRestore = false;                // it is replayed
  Bytes restoreData;                         // its part of the saved bytes
};

class MultiBonusGameWarriorDesign : public Component, public Describable {
  COMPONENT(MultiBonusGameWarriorDesign, Component)
 public:
  using Objects = std::vector<Ref<SceneObject>>;

  Ref<AudioSource> bonusEffectSource;
  Ref<AudioClip> bonus2ndBgmClip, bonusBgmClip;
  Objects cameraEventObject;  // canvases that the game's camera draws while it runs
  Ref<SceneObject> cameraObject;
  Ref<BaseWheelRotator> wheelRotator;
  Ref<WheelInfo> wheelInfo;
  Ref<SceneObject> scoreEvent;
  Objects walls, wallinSymbolList01, wallinSymbolList02, wallinSymbolList03;
  Ref<SceneObject> payTable;  // its numbers are in total bets
  std::vector<StepContainer> stepContainerList;

  // The events of the clips have a receiver before the game is added.
  void AttackTurnWall(int) {}
  void AttackEnd() {}
  void WallFoward() {}

  void Describe(Description& out) override;
};

class WarriorMysteryMainDesign : public Component {
  COMPONENT(WarriorMysteryMainDesign, Component)
 public:
  Ref<AudioClip> mysteryBgmClip;
  Ref<SceneObject> button;  // the handle
  Ref<BaseWheelRotator> wheelRotator;
  Ref<WheelInfo> wheelInfo;
  Ref<SceneObject> scoreEvent;
};

class MultiBonusGameWarriorDragDesign : public Component {
  COMPONENT(MultiBonusGameWarriorDragDesign, Component)
 public:
  Ref<SceneObject> rootActive;
  Ref<Slider> sliderHandle;
  Ref<Image> fillImage;
  Ref<SceneObject> handTarget, sendMessageTarget;
  std::string sendMessageName, sendMessageValue;
  float sliderHandleMaxValue = 0.9f;
  float smoothResetTime = 3;

  // Exists only for the design to bind to; the handle gets pointer events by itself.
  void PointerUp() {}
  void PointerDown() {}
};

class MultiBonusGameWarriorDragButton : public StoDragHandle<MultiBonusGameWarriorStoBehaviour> {
  COMPONENT(MultiBonusGameWarriorDragButton, MultiBonusGameWarriorStoBehaviour)
 public:
  void InitStep(const MultiBonusGameWarriorDragDesign& design);
};

// The place of a light, and how far it is from the pointer.
struct DistanceObject {
  float dis = 0;
  Ref<SceneObject> gameObject;
};

// On the pointer of a wheel: at each contact it ticks, and lights the light that is nearest.
class MultiBonusGameWarriorColliderEvent : public Component, public TriggerEnterHandler {
  COMPONENT(MultiBonusGameWarriorColliderEvent, Component)
 public:
  Ref<SceneObject> pinLedObjectTarget, pinSoundObjectTarget;
  Ref<AudioClip> wheelTriggerClip;
  std::vector<Ref<SceneObject>> ledCheckObjectArray;  // the place of each light
  std::vector<Ref<SceneObject>> ledObjectArray;

  void OnTriggerEnter(Ref<Collider> other) override;

 protected:
  void OnCreated() override;

 private:
  Ref<AudioSource> audioSourceTarget;
  std::string otherLedName;  // of the place that was lit last
};

// Adds the handles, the bonus game and the mystery wheel beside what the design states of them.
FLOW_STATE(SlotMachineStateWarriorInit)

// Turns the design's board of picks into the game of three picks.
class ZuzovuZedUriResourceFinder : public Component {
  COMPONENT(ZuzovuZedUriResourceFinder, Component)
 public:
  void ZuzovuZedUriSetFinder();
};

// --- both wheels of the warrior
void SpinWarriorWheel(BaseWheelRotator& rotator, int64_t score);
Bytes AngleToBytes(float degrees);
float AngleFromBytes(ByteSpan bytes);  // 0 where they hold none

}  // namespace client::legacy
