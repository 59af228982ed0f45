#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots {
class Wheel;
}

namespace slots::s1038 {

class SlotMachineHUD1038;
class SlotPopups1038;

// One stop of a wheel.
struct WheelSpinData {
  int level = 1;  // the wheel, up to 3
  int stopIndex = 0;
  int jackpot = -1;  // grade
  int64_t pay = 0, tb = 0;

  bool IsLevelUp() const {
    return level == 1 ? stopIndex == 3 || stopIndex == 9 : level == 2 && stopIndex == 4;
  }
  bool IsJackpot() const { return jackpot >= 0; }
  bool IsJackpotSpin() const { return level == 3; }
  int Mul() const { return tb == 0 ? 0 : static_cast<int>(pay / tb); }
  std::string ToString() const;
};

// Replays the server's stops on three wheels. A level-up gives its spin back; after a stop on the
// third wheel, which has the jackpots, the second follows again.
class WheelBonus1038 : public Component, public Describable {
  COMPONENT(WheelBonus1038, Component)
 public:
  static constexpr std::string_view ANIM_LEVEL = "Level", ANIM_OUT = "Out", ANIM_HIT = "Hit";
  static constexpr std::string_view ANIM_IDLE = "Idle", ANIM_SPIN = "Spin";
  static constexpr int kSegments = 12;
  // Chances in percent of the first curve of deceleration, by level and segment.
  static constexpr std::array<std::array<int, kSegments>, 3> weightsByLevel{
      {{50, 50, 20, 50, 80, 50, 50, 50, 20, 50, 80, 50},
       {50, 50, 50, 20, 50, 80, 50, 50, 50, 20, 50, 80},
       {50, 20, 50, 80, 50, 20, 50, 80, 50, 20, 50, 80}}};

  Ref<Animator> wheelAnim, indicator, dotAnim;
  std::vector<Ref<Wheel>> wheels;
  std::vector<float> wheelSpeeds;  // the last serves all further levels
  float wheelDuration = 0, wheelLastDuration = 0;
  Ref<SceneObject> wheelBGFX, WheelUpText;
  Ref<ParticleSystem> indicatorParticle, dotSpinParticle, dotHitParticle;
  float hitBeforeDelay = 0.5f, indicatorAnimDuration = 0.5f, hitEndDelay = 1;
  float hitScoreDuration = 0.5f;
  float WheelUpDuration = 3, levelUpInterval = 1, levelDownDuration = 1;
  std::vector<Ref<SceneObject>> frameRoots;  // zoomed during the last spin
  float zoomInValue = 1, zoomInTime = 0, movePosY = 0, zoomOutValue = 1, zoomOutTime = 0;
  Ease zoomInEase = Ease::Linear, zoomOutEase = Ease::Linear;
  std::vector<Curve> decelerateAnimation{Curve::EaseInOut(), Curve::EaseInOut()};
  Ref<SoundPlayer> spinSound, lastSpinSound, indicatorSound1, indicatorSound2, indicatorSound3;
  Ref<SoundPlayer> coinCoutingSound, wheelChangeSound, wheelUpSound;

  int currentLevel = 0;  // 0 outside of the bonus

  void Init(Ref<SlotMachineHUD1038> hud, Ref<SlotPopups1038> popups);
  void Setup(int spinCount, std::vector<WheelSpinData> wheelSpinDatas,
             std::function<void()> dispatchJackpotCoins);
  void SetLevel(int level, int startIndex);
  Routine StartWheel();
  void Close();

  void StartSpin();
  void StopSpin();
  Routine HitNormal();
  Routine HitJackpot();
  Routine LevelUp();
  Routine LevelDown();
  const Curve& GetAnimationCurve() const;
  const WheelSpinData& GetSpinData(int index) const { return wheelSpinDatas_.at(index); }
  Ref<Wheel> GetWheel(int level) const { return wheels.at(level - 1); }
  float GetSpeed(int level) const;
  void UpdateLeftSpinCount();
  void Describe(Description& out) override;

 private:
  enum class Pointer { Spinning = 1, Stopped, Hit, JackpotPaid };
  void ShowPointer(Pointer state);
  Routine TurnWhenShown();

  Ref<SlotMachineHUD1038> hud_;
  Ref<SlotPopups1038> popups_;
  std::vector<WheelSpinData> wheelSpinDatas_;
  std::function<void()> dispatchJackpotCoins_;
  WheelSpinData currentSpinData_;
  int remainCount_ = 0, currentSpinIndex_ = 0;
  bool isSpinning_ = false, showsStop_ = false;
  RoutineHandle turning_;
};

}  // namespace slots::s1038
