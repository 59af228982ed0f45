#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1054/types_1054.h"

namespace slots {
class AnimatorParser;
class SetNumberPlayer;
}  // namespace slots

namespace slots::s1054 {

// Counts the base spins up to the frame spin.
class BaseCountHUD1054 : public Component, public Describable {
  COMPONENT(BaseCountHUD1054, Component)
 public:
  Ref<Text> countText;
  Ref<Animator> animator;
  float disappearTime = 0.5f;

  void Appear();
  void Disappear();
  void Counting(int64_t count, bool isTrigger);
  void Describe(Description& out) override;

 private:
  bool isAppear = true;
};

// The respins that the link feature has left.
class LinkCountHUD1054 : public Component, public Describable {
  COMPONENT(LinkCountHUD1054, Component)
 public:
  static constexpr int FULL_COUNT = 3;

  Ref<Text> countText;
  Ref<SceneObject> single, plural;
  Ref<SoundPlayer> sfxRecharge;
  Ref<Animator> animator;
  float disappearTime = 0.3f;

  void InitCount(int count);
  void Appear();
  void Disappear();
  void Counting();  // a respin begins
  void Recharge();
  void Describe(Description& out) override;

 private:
  void Show(int count, std::string_view trigger);

  bool isAppear = false;
  int currentCount = 0;
};

// Explains the frames when the machine is entered. Its closing animation ends with Unactive.
class StartToolTip1054 : public Component {
  COMPONENT(StartToolTip1054, Component)
 public:
  Ref<Animator> animator;
  Ref<Button> button;
  Ref<AnimatorParser> startAnimationParser, endAnimationParser;
  float termDelay = 0;  // by which the machine goes on before the animations end

  Routine Open();
  void Close();
  void Active() { object->SetActive(true); }
  void Unactive() { object->SetActive(false); }

 protected:
  void OnCreated() override;

 private:
  float duration = 0;
  bool isClose = false;
};

// Adds up the link symbols while they are paid.
class LinkWinPannel1054 : public Component, public Describable {
  COMPONENT(LinkWinPannel1054, Component)
 public:
  Ref<Animator> animator;
  Ref<SetNumberPlayer> numberPlayer;
  int64_t coins = 0;

  void Hit(int64_t value, float duration);
  void ResetWinPanel();
  void Appear() { object->SetActive(true); }
  void Disappear() { object->SetActive(false); }
  void Describe(Description& out) override;
};

}  // namespace slots::s1054
