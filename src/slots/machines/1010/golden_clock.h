#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1010/golden_time.h"

namespace slots::s1010 {

// The face of the golden time: a minute hand, the time in digits, and a gauge that drains during
// each golden period.
class GoldenClock1010 : public Component, public Describable {
  COMPONENT(GoldenClock1010, Component)
 public:
  static constexpr std::string_view BOOL_ISGOLDEN = "isGolden", BOOL_ISACTIVE = "isActive",
                                    PARAM_MODE = "mode", PARAM_MOVE = "move";
  static constexpr float TICKING_TIME_BOMB = 5000;  // milliseconds before the end of a period

  Ref<GoldenTime1010> time;
  Ref<Animator> clockAnim, coverAnim, gaugeAnim;
  Ref<SceneObject> minuteHand;
  Ref<Text> timeText;  // may be none
  Ref<Image> gaugeGolden, gaugeSuperGolden;
  Ref<SoundPlayer> coverResumeSFX, gaugeSFX, tickingTimeSFX, scatterTimeAddSFX;
  Ref<SceneObject> flashTemplate, flashParent;  // of the flash for each minute that is added
  float scatterEffectDuration = 0.7f;
  float scatterEffectMinuteDelay = 0.4f, scatterEffectMinuteDuration = 0.4f;

  bool ManualMove = false;  // a sweep owns the hand and the gauge

  void UpdateMinuteHand(float angle);
  void UpdateMode(GoldenMode mode);
  void Pause();
  void Resume();
  void StartAtFreeSpin();
  void ManualMoveStart();
  void StartGaugeProgress(Ref<Image> gauge);
  void StopGaugeProgress();
  void DisplayGauge(Ref<GoldenTime1010>);
  void DisplayTime(Ref<GoldenTime1010>);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void SetPause(bool isPause);
  Routine FillGauge(Ref<Image> gauge);
  Routine Flash();
  Routine SweepHand();

  GameObjectPool<SceneObject> effectPool_;
  Ref<Image> currentGauge_;
  GoldenMode mode_ = GoldenMode::None;
  bool isPause_ = true, isTickingBomb_ = false;
  float lastProgress_ = 0;
  RoutineHandle gaugeRoutine_, sweep_;
};

}  // namespace slots::s1010
