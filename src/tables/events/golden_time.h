#pragma once

namespace client {

// The room's daily golden stage, and the player's golden gauge.
class GoldenTime : public Component {
  COMPONENT(GoldenTime, Component)
 public:
  Ref<SceneObject> GTimeOn, GTimeOff;  // the looks inside and outside the stage's hours
  Ref<Text> TextOn, TextOff;
  Ref<SceneObject> GGage;
  Ref<SceneObject> GBonusPopup;
  Ref<Text> TextBonus;
  Ref<Image> GStartGage;
  Ref<ParticleSystem> GStartGageEffect;  // follows the gauge's fill level
  Ref<Text> GTextGoldRatio;
  Ref<Button> BtnGoldGage;
  Ref<SceneObject> Eft_Gold, Eft_100Gage;
  Ref<Text> GoldText;
  bool bShow = false;  // the gauge's tab is slid out

  // In minutes of the day. Both ends count as closed, and so does midnight.
  static bool IsWindowOpen(int start, int end, int now);

  void InitGoldTime();
  void InitGoldGage();
  void StartGage(float fraction, float seconds);
  void SetGoldRatio(float fraction);
  void ShowStageBonus();
  void OnShowOrHideShowOrHide();
  void GageShow(bool isShown, float seconds);
  void ShoweftGold(int64_t amount);
  void ShoweftGold100();
};

// Lets the clips of the golden stage play a preloaded sound.
class GoldenStageEvent : public Component {
  COMPONENT(GoldenStageEvent, Component)
 public:
  void PlaySound(int soundId);
};

}  // namespace client
