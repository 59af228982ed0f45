#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1021 {

// The gauge of the free spins: each golden buffalo fills a circle, and four circles open a panel.
class GoldenCollect1021 : public Component, public Describable {
  COMPONENT(GoldenCollect1021, Component)
 public:
  static constexpr std::string_view PANNEL_TRIGGER_OPEN = "Open", PANNEL_TRIGGER_CHANGE = "Change",
                                    CIRCLE_TRIGGER = "On";
  static constexpr int MAX_COUNT = 4;  // of circles, and of panels

  Ref<Animator> pannelAnimator, circleAnimator;
  float circleOnTime = 0, pannelOnTime = 0, holeFadeTime = 0;
  Ref<CanvasGroup> holeCanvasGroup;
  std::vector<Ref<SceneObject>> circleHole;
  Ref<SoundPlayer> free_gauge_sound, free_gauge_buffalo_sound;

  void Initialize();
  Vec3 GetCircleTargetPos() const;  // of the next circle
  Routine Collecting_Open();
  void Collecting_Change();
  void RestoreCollect(int collectCount);
  int PannelCount() const { return pannelCount_; }
  bool IsCollected() const { return isCollected_; }  // a panel has opened, and waits to be shown
  void SetIsCollected(bool isCollected);

  void Describe(Description& out) override;

 private:
  int circleCount_ = 0, pannelCount_ = 0;
  bool isCollected_ = false;
};

}  // namespace slots::s1021
