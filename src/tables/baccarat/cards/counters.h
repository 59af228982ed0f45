#pragma once
#include "engine/ui/describable.h"

namespace client {

class SpriteSetter;

// The score of a hand. It jumps up or down with each new value.
class Eft_bct_cardnumber : public Component, public Describable {
  COMPONENT(Eft_bct_cardnumber, Component)
 public:
  Ref<Animator> animator;
  Ref<SpriteSetter> Image_number, Image_light;
  int preScore = -1;  // -1: nothing shown yet

  void Init();
  void SetNumber(int value);  // without sound or animation
  void SetScore(int value, bool forceEnd);
  int GetScore() const { return preScore; }

  void Describe(Description& out) override;
};

// The countdown of the betting time, which is over when the gauge's clip has ended.
class Eft_bct_timer : public Component, public Describable {
  COMPONENT(Eft_bct_timer, Component)
 public:
  Ref<Animator> timer_gauge, timer_number;
  float totalTime = -1, remainTime = -1;
  float gaugeTime = 0, numberTime = 0;  // the lengths of the clips

  void ShowTimer(float time, float remainSec);
  float GetRemainAniTime() const { return remainTime; }

  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  void ShowRemainTime();
};

}  // namespace client
