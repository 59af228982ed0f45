#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/describable.h"
#include "slots/framework/machine/wheel.h"
#include "slots/machines/1005/wheel_grade.h"

namespace slots::s1005 {

// The prize wheel with a button for each grade, a spin button and a count-down. One use:
// Initialize, ShowOpening, the player's spin, StopSpin.
class WheelFeature : public Component, public Describable {
  COMPONENT(WheelFeature, Component)
 public:
  struct GradeItem {
    RECORD(GradeItem)
    static constexpr std::string_view ANIM_CORRECT_CHOICE = "CorrectChoice",
                                      ANIM_INCORRECT_CHOICE = "IncorrectChoice",
                                      ANIM_READY = "Ready";
    std::string name;
    Ref<Text> pointText;            // may be none
    Ref<SceneObject> wheel, frame;  // shown while it is selected
    Ref<Animator> buttonAnim;
    int startIndex = 0;

    int64_t point = 0;  // run-time state: what the pot must reach, and whether it does
    bool isEnabled = false;
  };

  float openingGradeInterval = 1;
  Ref<Wheel> wheel;
  Ref<Image> wheelDim;
  float wheelDimAlpha = 0.7f, wheelDimDuration = 0.3f;
  std::vector<GradeItem> GradeItemList;
  float spinSpeed = 0.5f;
  Ref<CanvasGroup> frameGradeCanvasGroup;
  Ref<Text> totalBetText, gradeText;
  int startCountDownValue = 30;
  Ref<SceneObject> countDownRoot;
  Ref<Text> countDownText;
  Ref<CanvasGroup> spinButton;
  Ref<Image> spinButtonImage;
  Curve spinButtonAnimCurve = Curve::Linear();
  float spinButtonAnimDuration = 0.5f;
  Ref<Image> needMorePointsTooltip;
  Ref<SkeletonGraphic> gradeSkel, hitSkel;
  Ref<SoundPlayer> spinSFX, stopSFX, winSFX, correctSFX, incorrectSFX;

  void Initialize(WheelGrade wheelGrade, bool autoFreeGameAndFeature, int64_t myPoint,
                  int64_t totalBet, std::function<void(int)> onSelectd,
                  std::function<void()> onStop);
  void ShowOpening() { StartRoutine(Opening()); }
  void SelectGrade(int index) { Select(index, false); }
  void StartSpin();
  void StopSpin(int stopWheelIndex);
  void SetEnableSpinButton(bool isOn);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void SetupGradeList(int64_t myPoint, int64_t totalBet);
  const GradeItem* Selected() const;
  void Select(int index, bool ignoreSound);
  Routine Opening();
  Routine CountDown();
  void OnStop();
  Routine ShowTooltip();
  void HideTooltip();

  WheelGrade wheelGrade_ = WheelGrade::None;  // the highest that the pot affords
  bool autoFreeGameAndFeature_ = false;
  std::function<void(int)> onSelectd_;
  std::function<void()> onStop_;
  int currentIndex_ = -1;
  bool isSpin_ = false;  // until the next Initialize
  Vec3 needMorePointsTooltipDefaultPos_;
  RoutineHandle countDown_, tooltip_;
};

}  // namespace slots::s1005
