/*
 * Declares the bonus wheel and the popups for its coin and jackpot prizes. The wheel is driven
 * from outside: StartSpin is awaited to the end of the hit, and EndBonus then returns the wheel to
 * its idle look. The popups are separate from it and get their amounts through Open, so the wheel
 * itself knows a wedge and whether it is a jackpot, but no win.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/wheel.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1050 {

// Turns slowly while the machine idles, and in the bonus stops on the server's wedge.
class WheelBonus1050 : public Component, public Describable {
  COMPONENT(WheelBonus1050, Component)
 public:
  using Sounds = std::vector<Ref<SoundPlayer>>;

  static constexpr std::string_view ANIM_START = "Start", ANIM_SPIN = "Spin", ANIM_IDLE = "Idle";
  static constexpr std::string_view ANIM_RESULT_JACKPOT = "JackpotResult";
  static constexpr std::string_view ANIM_RESULT_DP = "DpResult";

  Ref<Animator> anim;
  Ref<Wheel> wheel;
  float wheelIdleSpin = 0.3f;
  std::vector<Ref<WheelVariation>> variations;
  int forceVariation = -1;  // below 0: any
  // spinDuration ends when the stop is requested, so the time the wheel needs to come to rest is
  // added to it.
  float spinDuration = 0, hitDuration = 0;
  int wheelSpriteOrderNormal = 1, wheelSpriteOrderResult = 21;
  std::vector<Ref<SpriteRenderer>> wheelSpriteList;  // by wedge
  Sounds wheelVariationSfxList, wheelStopNormalVoiceSfxList, wheelStopJackpotVoiceSfxList;

  // True from StartSpin until the wheel reports its stop, so it is already false while hitDuration
  // runs.
  bool isSpinning = false;
  int stopIndex = -1;  // -1 outside of the bonus

  // Leaves isSpinning and stopIndex alone, so idle turning does not count as a bonus spin.
  void IdleSpin() { wheel->Spin(wheelIdleSpin); }
  void Ready();
  Routine StartSpin(int wedge, bool isJackpot, std::function<void()> onHit);
  void EndBonus();
  void SetOrderAllWheelSprites(int order);
  void SetOrderWheelSprite(int order, int wedge);
  static void PlayRandomSound(const Sounds& list);
  void HitWedge(int /*wedge*/, const std::vector<Ref<Animator>>& /*animators*/) {}
  void TestSpin();
  void Describe(Description& out) override;
};

// The prize of a wedge that pays coins.
class BonusDPPopup1050 : public FeaturePopup, public Describable {
  COMPONENT(BonusDPPopup1050, FeaturePopup)
 public:
  struct WedgeObject {
    RECORD(WedgeObject)
    Ref<SceneObject> coin, bg;
  };

  float valueDelay = 1, winValueDuration = 1;
  Ref<Text> betValue, winValue;
  int betValueMaxLength = 4, winValueMaxLength = 6;  // digits that are written in full
  std::vector<WedgeObject> wedgeObjects;

  void Open(int64_t bet, int64_t win, int wedge);
  void InitWedge(int wedge);
  static KMBOption GetKMBOption(int64_t value, int maxLength);
  void OnTimesUp() override { Close(); }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine ShowValues(int64_t bet, int64_t win);
};

// Unlike the coin popup, it has no delay before the count: Open sets 0 and starts counting in the
// same call.
class JackpotPopup1050 : public FeaturePopup {
  COMPONENT(JackpotPopup1050, FeaturePopup)
 public:
  Ref<Text> jackpotValue;
  float jackpotValueDuration = 1;
  int maxLength = 10;  // digits that are written in full

  void Open(int64_t value);
  void OnTimesUp() override { Close(); }
};

}  // namespace slots::s1050
