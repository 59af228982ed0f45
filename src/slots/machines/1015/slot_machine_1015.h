#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1015 {

class CloneReelEffect;
class DotEffect;

// While the reels spin, some of them become clones of one, and all of these stop together on the
// same symbols.
class SlotMachine1015 : public SlotMachine {
  COMPONENT(SlotMachine1015, SlotMachine)
 public:
  struct CloneReelZoomInEffect {
    RECORD(CloneReelZoomInEffect)
    float ratio = 1;
    float inTime = 0;
    Ease inEase = Ease::Unset;
    float outTime = 0;
    Ease outEase = Ease::Unset;
  };

  Ref<SceneObject> root;  // what the clones zoom
  Ref<SceneObject> intro;
  float introBgmDelay = 2.7f;
  Ref<SoundPlayer> introSFX, introCabinetSFX, regularBgm, freeBgm;
  std::vector<Ref<SceneObject>> normalReelShadows, freeReelShadows;  // by reel
  Ref<SceneObject> normalLights, freeLights, bigwinEffect;
  std::vector<Ref<SpriteRenderer>> bgList;  // at least three layers
  Ref<DotEffect> dotEffect;

  // The numbers are those of the reels in the set.
  Ref<CloneReelEffect> cloneReelEffect;
  float cloneReelDelay2 = 0.4f, cloneReelDelay3 = 1, cloneReelDelay4 = 1.5f, cloneReelDelay5 = 3;
  CloneReelZoomInEffect cloneReelZoom3, cloneReelZoom4, cloneReelZoom5;
  Ref<SoundPlayer> cloneReelAppearedSFX, cloneReelAcc3, cloneReelAcc4, cloneReelAcc5;
  Ref<SoundPlayer> reelStopSFX, cloneReelStopSFX3, cloneReelStopSFX4, cloneReelStopSFX5;

  float freeSpinDropSymbolDuration = 1.2f;
  float freeSpinDropSYmbolExtraDuration = 0.01f;  // more for each further symbol
  float freeSpinDropSymbolInterval = 0.01f;
  Ease freeSpinDropSymbolOutEase = Ease::OutQuint, freeSpinDropSymbolInEase = Ease::OutQuint;
  float freeSpinDropSymbolOffset = 720;

  int GetCloneReelCount() const { return static_cast<int>(cloneReelIndexList_.size()); }

  void OnSlotMachineAwake() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine HitBigwinState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  void OnReelModeChanged(ReelMode mode) override;

 protected:
  void OnCreated() override;

 private:
  using SymbolPlaces = std::vector<std::pair<Ref<SceneObject>, Vec3>>;

  Routine Intro();
  void SetLights(bool on);
  void SetReelShadow(int reelIndex, bool on);
  void SetAllReelsShadow(bool on);
  void SetBigwinEffect(bool on);
  Routine BgMovement();
  Routine DropSymbols(SymbolPlaces places, float fromOffset, float toOffset, Ease ease);

  std::vector<int> ReadCloneReels() const;
  Routine ShowCloneEffect();
  float AnnounceClone();  // returns the seconds until the next
  void Zoom(const CloneReelZoomInEffect& zoom);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);

  std::vector<int> cloneReelIndexList_;  // the source first
  Ref<SoundPlayer> currentAccSfxPlayer_;
  Vec3 originalReelGroupPos_, originalRootSize_;
  float originalBgmDelay_ = 0;
  float bgMoveTime_ = 1;
  RoutineHandle bgMovement_;
};

}  // namespace slots::s1015
