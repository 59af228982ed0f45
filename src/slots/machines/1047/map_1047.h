/*
 * Shows the player's position on a map that scrolls sideways: a strip of UIStep1047 places and a
 * UIMap1047 that holds the scroll position and the marker. The machine passes in a step order
 * through Setup or SetStepOrder, and that number then indexes the list of places. To scroll is to
 * change the content's anchored x, which the clamp helper bounds between contentMinX_ and 0. The
 * pot bonus routines return coroutines, so the caller has to await or start them.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "engine/ui/scroll_rect.h"
#include "slots/framework/ui/touch_events.h"
#include "slots/machines/1047/map_progress_1047.h"

namespace slots::s1047 {

class SlotMachine1047;

// One place on the map.
class UIStep1047 : public Component {
  COMPONENT(UIStep1047, Component)
 public:
  StepType stepType = StepType::Empty;
  Ref<SceneObject> naviTarget, rectTransorm;
  Ref<Text> stepNum, freeSpinCount;
  Ref<Animator> animator;
  Ref<Image> stikcyImage;
  std::vector<Ref<Sprite>> stikcySprites;  // by stage
  Ref<SceneObject> normalObject, multiplierObject;

  int freeSpinCountValue = 0;

  void SetStepOrder(int number);
  void SetStage(int stage);
  void UpdateMultiplierWheel(int value, bool playAnimation);
  // Adds the two local positions without the step's own rotation or scale, so the sum is a point
  // in the space of the step's parent as long as the step is unrotated and at scale 1.
  Vec3 NaviPos() const { return object->LocalPosition() + naviTarget->LocalPosition(); }
  float AnchoredX() const { return rectTransorm->AnchoredPosition().x; }
  // MapProgress1047::GetStepType yields Mega for orders 3, 7, 12 and 18, and Epic for 25.
  bool GivesFreeSpins() const { return stepType == StepType::Mega || stepType == StepType::Epic; }

  void SetFreeSpin(int value, float duration);
  void UpdateFreeSpin(int value) { SetFreeSpin(value, 0); }
  void AddFreeSpin(int value, float duration);

  // The three looks share SetLook(isNow, isCollect); no caller here sets both flags, so a place is
  // either the current one, a collected one or neither.
  void Collect() { SetLook(false, true); }
  void Idle() { SetLook(false, false); }
  void Now() { SetLook(true, false); }
  void AddCount();
  void Multiplier();
  void Highlight();
  void ResetMap();

  std::string InWords() const;

 private:
  void SetLook(bool isNow, bool isCollect);

  // Starts at 1, the same value that GetMultiplierValue returns for a place without a multiplier.
  int multiplier_ = 1;
};

// The scrolling strip of places, and the marker ("navi") that stands on one of them.
class UIMap1047 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(UIMap1047, Component)
 public:
  // A layer that scrolls at a speed of its own.
  struct ParallelChild {
    RECORD(ParallelChild)
    Ref<SceneObject> target;
    float ratio = 1;
    float maxDistance = 0;  // computed
  };

  Ref<Animator> anim, naviAnim;
  Ref<ScrollRect> scrollRect;
  // Index 0 is the start place, so the orders 0 to 25 need 26 entries; with fewer, the at() in
  // CurrentStep throws.
  std::vector<Ref<UIStep1047>> steps;  // by step order
  Ref<SceneObject> viewPort, content, naviTransform, resetAnimator;
  Ref<UIHoldButton> leftArrow, rightArrow;
  Ref<Text> txtAverageBet;
  std::vector<ParallelChild> parallelChilds;
  Ref<SoundPlayer> sfxMapResetCastle, sfxMapResetPurple, sfxMapResetDia, sfxMapReset2X;
  Event<> OnOpen, OnClose;

  float arrowMoveDuration = 1, arrowMoveRatio = 0.5f, arrowHoldMoveSpeed = 100;
  float naviMoveDelay = 0, naviBounceMoveDuration = 0, naviMoveDuration = 0;
  float naviNowWheelDuration = 2, naviNowMegaDuration = 2, naviNowEpickDuration = 3;
  float mapMoveDurationViaNavi = 0.75f;
  float moveToMegaOrEpickHalfWidth = 150;
  float moveToMegaOrEpickDelay = 0.6f, moveToMegaOrEpickDuration = 0.2f;
  float addExtraTextCountDuration = 0.4f;
  float resetMapDelay = 0, resetMapAnimDuration = 0;
  float resetAnimationDuration = 2, resetTransitionTime = 0.5f, multiplierChangeAllDuration = 2.5f;
  Curve arrowMoveCurve = Curve::Linear(), naviMoveCurve = Curve::Linear();
  Curve mapMoveCurve = Curve::Linear(), moveToMegaOrEpickCurve = Curve::Linear();

  // Set in SlotMachine1047::OnSlotMachineAwake and unset before that.
  Ref<SlotMachine1047> machine;
  int currentStepOrder = 0;  // where the marker stands
  bool IsOpen = false, isNaviMoving = false;

  void Setup(int stepOrder);
  // Stores the number alone; the marker and the scroll position stay where they are.
  void SetStepOrder(int stepOrder) { currentStepOrder = stepOrder; }
  Ref<UIStep1047> CurrentStep() const { return steps.at(currentStepOrder); }
  void Open();
  void Close(bool direct);
  void OnCloseAnimComplete();
  void UpdateSteps();
  void UpdateAverageBet();

  // --- the pot bonus
  Routine StartMapBonus(int nextStepOrder);
  Routine MoveNavi(int stepCount, std::optional<float> nowDuration);
  float GetStepNowDuration(StepType type) const;
  Ref<UIStep1047> GetNearestMegaOrEpickStep() const;  // ahead of the marker
  // Brings that step into view, and returns its distance from the view's centre.
  float MoveToMegaOrEpickForExtraSpin();
  void AddExtraSpinCount(int extraCount);
  Routine EpickToStart(std::function<void()> onTransition);
  Routine ResetMultiplierStep();
  void ResetAllMultiplier();

  // --- scrolling
  void MapMoveTo(const UIStep1047& step);
  void MapMoveTo(const UIStep1047& step, float duration, const Curve& curve);
  void MapMoveTo(float targetX, float duration, const Curve& curve, float delay);
  void UpdatParallelObjects();
  void LockScroll();
  void UnlockScroll() { scrollRect->SetEnabled(true); }
  void MapMove(int direction);
  // Ends the routine of a held arrow; a tween already running in contentMove_ is left alone.
  void StopMapMove() { holdScroll_.Stop(); }
  // The sign follows the content's x: a larger x brings places further left into view, a smaller
  // one places further right.
  void OnLeftHold() { OnArrowHold(1); }
  void OnRightHold() { OnArrowHold(-1); }
  void OnLeftClick() { OnArrowClick(*leftArrow, 1); }
  void OnRightClick() { OnArrowClick(*rightArrow, -1); }

  void OnSlotMachineAwake() override;
  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  void ShowMultipliers(bool playAnimation);
  void OnArrowHold(int direction);
  void OnArrowClick(const UIHoldButton& arrow, int direction);
  Routine HoldScroll(int direction);
  float ContentX() const { return content->AnchoredPosition().x; }
  void SetContentX(float x) { content->SetAnchoredPosition({x, content->AnchoredPosition().y}); }
  // std::clamp needs contentMinX_ to be at most 0. While it still has its initial 0, the result is
  // 0 for any input.
  float ClampContentX(float x) const { return std::clamp(x, contentMinX_, 0.f); }
  // Puts the step in the middle of the view unless the strip would end inside it. With a view 800
  // wide, a step at 1000 gives 400 - 1000 = -600, while a step at 100 gives 300, which is clamped
  // to 0.
  float ContentXToCentre(const UIStep1047& step) const {
    return ClampContentX(viewPortW_ / 2 - step.AnchoredX());
  }

  float viewPortW_ = 0, contentMinX_ = 0, lastContentX_ = 0;
  Tween contentMove_;
  RoutineHandle holdScroll_;
};

}  // namespace slots::s1047
