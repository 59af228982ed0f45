#pragma once

namespace client {

class MoneyReceiver;
class MoneyShooter;
class SpriteSetter;

// One chip of Blackjack or Baccarat: its picture by its value, its text and its effects.
class ChipSetter : public Component {
  COMPONENT(ChipSetter, Component)
 public:
  Ref<SpriteSetter> Image_BctCoin;  // its index is the chip's denomination
  Ref<Image> bctImage;
  Ref<SpriteSetter> Image_ResultAniCoin;
  Ref<Text> Text_Val;
  int64_t coinVal = 0;
  // --- of the shooter that throws it; all but the digit are forgotten when it is disabled
  int digitIndex = 0;
  Value param;
  Ref<MoneyShooter> _shooter;
  Ref<MoneyReceiver> _receiver;
  Ref<SceneObject> _particle;
  // --- effects
  Ref<Animator> Eft_bct_resultcoin, Eft_bct_maxbetting;
  Ref<SceneObject> Eft_bct_maxchip_me, Eft_bct_maxchip_user;
  Ref<SceneObject> Eft_CoinBottom;

  // 0 for 1 to 9, and so on up to 7; none for a value that has no picture.
  static std::optional<int> DenominationOf(int64_t value);

  void SetChip(int64_t value);
  void SetCoin();  // pictures and text, by coinVal
  void PlayResultAni() { StartRoutine(ResultAni()); }
  void PlayMaxBetEftAni() { StartRoutine(MaxBetAni()); }
  void PlayMaxBetEftAni(bool bMe);
  void SetEffectCoinBottom(bool show);

 protected:
  void OnDisabled() override;

 private:
  Routine ResultAni();
  Routine MaxBetAni();
  Routine HideMaxBetAtItsEnd();
};

}  // namespace client
