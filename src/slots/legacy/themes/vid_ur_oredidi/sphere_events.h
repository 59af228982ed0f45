// What the spheres land on, and what follows. Each holds a state of the main game until it is done.
#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/records/game_start.h"

namespace client::legacy {

class SlotEventAnimation;
class SymbolSprite;
class VidUrOredidiSphereSpinController;

// The water sphere turns with the reels, and lands on the spin's multiplier.
class VidUrOredidiWaterSphereController : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiWaterSphereController, SlotGameStateExtend)
 public:
  Ref<VidUrOredidiSphereSpinController> controller;
  Ref<SceneObject> waterWinEffect;
  Ref<Animator> waterMultipleEffect;
  Ref<AudioSource> waterWinSound;

  Routine Exit(Ref<SlotGameStateBase> state) override;
  void WaterBonusMultipleEffect(int baseMultiplier);
  void WaterWinPlaySound();
};

// The power chance: a sphere that may bring the free symbol that the reels lack.
class VidUrOredidiFreeSphereController : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiFreeSphereController, SlotGameStateExtend)
 public:
  // --- of the design
  Vec3 centerFreeSymbolPos;
  std::vector<Vec3> destinationPos;  // by free symbol; the sphere's own is the first
  float objectMoveSpeed = 1;
  Ref<AudioSource> audioSource;

  Ref<SlotEventAnimation> slotEventAnimation;
  Ref<VidUrOredidiSphereSpinController> controller;
  Ref<AudioClip> electricSound;
  Ref<SceneObject> freeElectricObj;

  Routine Exit(Ref<SlotGameStateBase> state) override;
  void OnSpinEnd() { spinEnd = true; }
  void FreeStartBlind();
  static bool PowerChanceWinCheck(int value) { return value == 0; }  // true: it is lost

 private:
  void HideSphere();
  void FreeSymbolInstantiate();
  void FreeSymbolDestroy();  // and their arcs
  void JoinByArc(Ref<SceneObject> from, Ref<SceneObject> to);
  Routine FreeSymbolMoveStart();
  Routine FreeSymbolAnimation(Ref<SymbolSprite> symbol, Vec3 destination);

  std::vector<Ref<SymbolSprite>> symbolSprites;
  bool spinEnd = false;
};

// The fire sphere lands on a number of thrown wilds or of wild reels.
class VidUrOredidiFireSphereController : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiFireSphereController, SlotGameStateExtend)
 public:
  static constexpr int kFirstBlockFace = 13;

  Ref<SlotEventAnimation> slotEventAnimation;
  Ref<VidUrOredidiSphereSpinController> controller;
  Ref<SceneObject> spinSphereEndEffect;
  Ref<AudioSource> spinSphereEndEffetSound;

  Routine Enter(Ref<SlotGameStateBase> state) override;
  void OnSpinEnd() { spinEnd = true; }
  void FadeOutEnd();
  void ActiveCharacter(bool isShown);

 private:
  Routine OnEvent(SlotInfoGameStart result);

  bool spinEnd = false;
};

}  // namespace client::legacy
