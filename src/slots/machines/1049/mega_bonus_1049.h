/*
 * A pick-a-box bonus played floor by floor, with a component for a single box and another that
 * runs the whole climb. A click reaches a box's OnClick, which raises its onClick event. IdleState
 * yields the number of the picked box, and SelectState takes that number together with what was
 * dealt for the floor and tells whether to go on. Play receives the floors as one list, so the
 * outcome is settled before the first pick. The running coin and multiplier totals belong to the
 * game, not to the boxes.
 */
#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/describable.h"
#include "engine/ui/graphic.h"
#include "slots/machines/1049/feature_info_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

// One box of the mega bonus.
class MegaBonusGameItem1049 : public Component {
  COMPONENT(MegaBonusGameItem1049, Component)
 public:
  struct BonusInfo {
    RECORD(BonusInfo)
    MegaBonusType megaBonusType = MegaBonusType::None;
    Ref<SceneObject> target;
    Ref<Text> text;  // optional
  };
  static constexpr std::string_view NORMAL_ANIM_TRIGGER_ON = "On", NORMAL_ANIM_TRIGGER_OFF = "Off";

  Ref<SceneObject> bonusRoot, normalObject, openedObject;
  Ref<Animator> normalAnimator;
  std::vector<BonusInfo> bonusInfoList;
  Color dimOnColor, dimOnOpenedColor, dimOffColor;
  Ref<Button> button;

  Event<> onClick;
  bool IsBonusOpen = false;

  void Initialize();
  void Reset();
  void SetInteractable(bool on);
  void Dim(bool on, bool opened, float duration = 0);
  // The text may be left out. It is a view, so its characters must last until the call returns,
  // and anything kept for later needs a copy.
  void OpenBonus(MegaBonusType type, std::string_view text = {});
  void SetNormalItemAnimation(bool on);
  // Passes the click on without a look at IsBonusOpen, so telling an open box from a closed one is
  // up to the button's state or the listener.
  void OnClick() { onClick(); }
  const std::string& PrizeInWords() const { return prizeInWords_; }

 protected:
  void OnCreated() override { Initialize(); }

 private:
  std::vector<Ref<Graphic>> graphics_;
  std::string prizeInWords_;
};

// The player picks one box on each floor, from the bottom up. The picked box always holds the
// prize that the server has chosen.
class MegaBonusGame1049 : public Component, public Describable {
  COMPONENT(MegaBonusGame1049, Component)
 public:
  struct FloorInfo {
    RECORD(FloorInfo)
    Ref<SceneObject> target;
    std::vector<Ref<MegaBonusGameItem1049>> itemList;
    std::vector<Vec3> originLocalPositions;  // run-time state
  };
  struct ChapterBG {
    RECORD(ChapterBG)
    Ref<SceneObject> indicator, frame;
  };
  // Each string repeats the name of one of the state routines below, so keep the two spellings in
  // step.
  static constexpr std::string_view STATE_IDLE = "IdleState", STATE_NEXT = "NextState";
  static constexpr std::string_view STATE_SELECT = "SelectState", STATE_END = "EndState";

  float multipleIncreaseDuration = 0.5f, coinIncreaseDuration = 1.5f;
  float totalCoinIncreaseDuration = 4;
  float indicatorMoveDuration = 0.3f, stageOnScaleDuration = 0.5f;
  float autoPlayWaitingTime = 10, autoPlaySelectDelay = 1;
  float itemOpenDuration = 0.3f, floorResultDelay = 0.5f, endDelay = 2;
  float stageOnScale = 1, stageOffScale = 0.6f;
  Vec3 stageItemOffset, multipleTrailOffset, coinTrailOffset;
  Curve stageOnScaleAnimCurve = Curve::Linear(), indicatorMoveCurve = Curve::Linear();
  Ref<SkeletonGraphic> character;
  Ref<Text> multipleText, coinText;
  Ref<Animator> multipleAnim, pickOne;
  Ref<SceneObject> stage, indicator, poolRoot;
  std::vector<FloorInfo> floorInfoList;  // from the bottom
  std::vector<ChapterBG> chapterBgList;
  Ref<MovableEffect> bonusTrailEffectRef;
  Ref<SoundPlayer> pickOneSFX, pickRandomSFX1, pickRandomSFX2, pickEndSFX;
  Ref<SoundPlayer> trailStartSFX, trailEndSFX, trailEndCoinSFX, trailEndMultipleSFX;
  Ref<SoundPlayer> resultMultipleStartSFX, resultMultipleMoveSFX, resultCoinSFX;

  bool IsPlaying = false;

  void Initialize();
  void Show(int chapter);
  void Play(bool requestAutoPlay, std::vector<MegaBonusFloorInfo1049> floors);
  void Hide();

  // --- called by the multiplier's animation
  void MoveMultipleAnimation();
  void EndMultipleAnimation() { isMultipleAnimationPlay_ = false; }

  void Describe(Description& out) override;

 protected:
  // The machine's EnterState calls Initialize too, so one object can get the call twice and the
  // set-up has to allow for that.
  void OnStarted() override { Initialize(); }

 private:
  // Takes the list by value because a coroutine keeps its parameters in its own frame; a reference
  // could dangle if the caller returned while the climb was suspended.
  Routine Climb(std::vector<MegaBonusFloorInfo1049> floors);
  Routine NextState(size_t floor);
  Task<int> IdleState(size_t floor);  // the box that is picked
  // Whether the game goes on.
  Task<bool> SelectState(size_t floor, MegaBonusFloorInfo1049 dealt, int pick);
  Routine EndState();
  Routine Collect(Ref<MegaBonusGameItem1049> box, MegaBonusItemInfo1049 prize);
  void ShowCollected(bool isCoin);
  void PutBoxesBack();
  void PutOnStage(size_t floor);
  void MoveIndicator(size_t floor, float duration);

  bool isInit_ = false;
  bool requestAutoPlay_ = false, enableAutoPlay_ = false;
  bool isMultipleAnimationPlay_ = false;
  int64_t currentCoin_ = 0, currentMultiple_ = 0;
  EffectPool bonusTrailEffectPool_;
};

}  // namespace slots::s1049
