#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/converters/big_symbol_reel_maker.h"

namespace slots::s1019 {

class ExpandingLazer1019;

// A walking wild as it is shown.
struct WalkingWildInfo {
  Ref<Symbol> symbol;
  int currentReelIndex = 0, mainIndex = 0;
  int startingReelIndex = 0;  // the reel that made its symbol

  std::string ToString() const;
};

// In regular spins a laser joins two or three reels into one with big symbols. In free spins wilds
// stay, and walk one reel to the left with every spin.
class SlotMachine1019 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1019, SlotMachine)
 public:
  static constexpr std::string_view SYMBOL_ID_WALKING = "10f", SYMBOL_ID_WILD = "10";
  static constexpr int ALL_SYMBOL_LENGTH = 10;  // of a reel
  static constexpr int SUM_SYMBOL_LENGTH = 3;   // of them below the window, and above it
  static constexpr std::string_view TRANSITION_INTRO = "Intro", TRANSITION_ISFREE = "IsFree",
                                    TRANSITION_TRANCE = "trance";

  Ref<SceneObject> root;
  Ref<ReelEffect> reelEffect;
  Ref<SoundPlayer> regularBGM, paylineSFX;
  Ref<SoundPlayer> reelAcc1, reelAcc2;  // of the first level of anticipation, and of higher ones

  Ref<Animator> introTitleAnimator, bgAnimator, bgMoveAnimator, topAnimator;
  float introTitleDuration = 0.5f;
  Ref<SoundPlayer> introTitleSound, introTitleSoundReel;
  float rootMoveDelay = 2, rootMoveDuration = 0.4f;
  Ease rootMoveEase = Ease::InOutCirc;

  // The symbols outside of the window.
  float hideDuration = 0.2f, showDuration = 0.2f;
  Ease hideEase = Ease::OutExpo, showEase = Ease::OutExpo;
  Vec3 subSymbolHideScale;

  std::string symbolChunks2X, symbolChunks3X;  // the strips of blocks: ids with commas
  std::string nullSymbolID;                    // of cells that are covered
  std::vector<Ref<DisplayToggle>> reelLines;   // each at the left edge of its reel
  Ref<ExpandingLazer1019> expandingLazer;
  std::vector<float> expandingDelays;  // before two reels, after two, after three
  Ref<SoundPlayer> expandingSFX2, expandingSFX3, expandingStopSFX;
  Vec3 rootDefaltScale{1, 1, 1}, rootZoomScale{1, 1, 1};
  float inDuration = 0.3f, outDuration = 0.3f;
  Ease inEase = Ease::OutCubic, outEase = Ease::OutCubic;

  float walkingWildMoveTime = 1, walkingWildDisappearTime = 0.5f;
  float walkingWildDisapparDistance = 1;
  Ease walkingWildMoveEase = Ease::OutQuint;
  Ref<SoundPlayer> walkingWildAppearSFX, walkingWildMoveSFX, walkingWildOutSFX;

  void PlayRegularBGM();
  void PlayPaylineSound();

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultEndState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine HitSymbols(float delayTime) override;
  void StopSpin(const SpinData& spinData) override;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine Intro();
  void SetFreeBackground(bool isFree);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void ChangeSubSymbols(BaseReel& reel, float duration, Vec3 targetScale, Ease ease, bool top,
                        bool bottom);
  void ReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void ReelEffectDisappear();

  // --- blocks of reels
  bool HasBigSymol() const;
  Routine ExtendReels();
  void Widen(int size);
  void DisplayReelLine(int startIndex, int size);
  void HideExpanding(int reelIndex);
  void ZoomEffect();

  // --- walking wilds
  int WalkingWildMask() const;
  std::vector<SymbolPosition> WalkingWildCells() const;
  void StartWalkingWild();
  void StopWalkingWild();
  void AddWalkingWild(SymbolPosition cell);
  void AddReservedWalkingWild();
  void RemoveAllWalkingWild();
  void FadeOutWalkingWild();
  Routine DisappearWild(WalkingWildInfo info);
  Routine WalkWild();
  WalkingWildInfo* GetWalkingWild(int reelIndex, int mainIndex);
  Vec3 GetSymbolPosition(const WalkingWildInfo& info) const;  // with its depth
  Tween Walk(const WalkingWildInfo& info, Vec3 to);
  void Detach(const WalkingWildInfo& info);
  void ReturnToPool(const WalkingWildInfo& info);
  void HideSymbolBelowSticky(BaseReel& reel);
  void AppearWildSound(BaseReel& reel);

  Vec3 originalRootPos_;
  bool introComplete_ = false;
  Ref<SoundPlayer> currentReelAccSFX_;
  std::optional<BigSymbolReelMaker> bigMaker_;
  int startIndex_ = -1, bigSize_ = -1;  // the block of this spin
  Ref<SoundPlayer> expandingSFX_;       // while the laser is on
  std::vector<WalkingWildInfo> wlkWildInfoList_;
  std::vector<SymbolPosition> reservedWalkingWildPosList_;  // they stick after the result
};

}  // namespace slots::s1019
