#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/describable.h"
#include "slots/machines/1005/wheel_grade.h"

namespace slots::s1005 {

// A carousel of the three badges, with that of the wheel's grade in front.
class WheelView1005 : public Component, public Describable {
  COMPONENT(WheelView1005, Component)
 public:
  float duration = 0.5f;  // of one step
  Curve animationCurve = Curve::Linear();
  Color disableColor;
  Ref<SceneObject> centerPos, rightPos, leftPos;
  Ref<SpriteRenderer> bronze, silver, gold;

  WheelGrade GetCurrentGrade() const { return gradeInfoList_.front().wheelGrade; }
  void Show(WheelGrade wheelGrade) { SetTarget(wheelGrade, false); }
  void ShowImmediately(WheelGrade wheelGrade) { SetTarget(wheelGrade, true); }

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override { view_ = StartRoutine(View()); }
  void OnDisabled() override { view_.Stop(); }

 private:
  struct GradeInfo {
    WheelGrade wheelGrade = WheelGrade::None;
    Ref<SpriteRenderer> sprite;
  };

  void SetTarget(WheelGrade wheelGrade, bool immediately);
  Routine View();
  void Arrange(bool animated);

  std::array<GradeInfo, 3> gradeInfoList_;  // at the centre, on the right, on the left
  WheelGrade targetGrade_ = WheelGrade::None;
  bool showImmediately_ = false;
  RoutineHandle view_;
};

// Shows the pot and what the next grade needs: one layout beside the reels, one beside the wheel.
class GameHud1005 : public Component {
  COMPONENT(GameHud1005, Component)
 public:
  float duration = 0.3f;
  Ref<SlotMachine> slotMachine;
  Ref<CanvasGroup> normal, feature;
  Ref<Text> normalSevenPotText, normalUpgradePotText, featureSevenPotText;
  Ref<SceneObject> normalSevenPotPos, featureSevenPotPos;
  Ref<SceneObject> normalUpgradeRoot, normalUpgradeMaxRoot;

  void ShowNormal() { Show(normal, feature, duration); }
  void ShowFeature() { Show(feature, normal, duration); }
  Vec2 GetSevenPotPos() const;
  void SetSevenPotText(int64_t points, float animationTime);
  void SetUpgradePotText(int64_t points, float animationTime);  // below 0: no grade is higher

 protected:
  void OnStarted() override;

 private:
  void Show(Ref<CanvasGroup> show, Ref<CanvasGroup> hide, float time);
  Routine ChangeCanvasGroups(Ref<CanvasGroup> show, Ref<CanvasGroup> hide, float time);
  void SetText(Ref<Text> text, int64_t value, float animationTime) const;
};

}  // namespace slots::s1005
