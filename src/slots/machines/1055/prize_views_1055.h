#pragma once
// What follows when an offer is taken: the card pick, the wheel and the result.
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/wheel.h"
#include "slots/machines/1055/top_dollar_1055.h"

namespace slots::s1055 {

// Whichever card the player picks shows the first value, which the server has paid.
class CardPick1055 : public Component, public Describable {
  COMPONENT(CardPick1055, Component)
 public:
  struct CardInfo {
    RECORD(CardInfo)
    Ref<Button> button;
    Ref<Text> value;
  };
  static constexpr std::string_view TRIGGER_PICK = "Pick";

  Ref<Animator> anim;
  std::vector<CardInfo> cardInfo;
  Ref<SoundPlayer> cardClickedSound, cardAllOpenSound, cardOutroSound, cardIntroSound,
      cardShowSound;

  Routine OnPlay(std::vector<int64_t> cardValues);
  void OnClickedBtn(int index);
  void OnClosed() { isClosed = true; }
  void OnSoundCardAllOpen();
  void OnSoundCardOutro();
  void OnSoundCardIntro();
  void OnSoundCardShow();
  void Describe(Description& out) override;

 private:
  std::vector<std::string> cardValuesBuffer;
  std::optional<int> picked_;
  bool isClosed = false;
};

// The multiplier on its way from the wheel to a tile.
class WheelWin1055 : public Component {
  COMPONENT(WheelWin1055, Component)
 public:
  static constexpr std::string_view TRIGGER_Trail = "Trail";
  static constexpr std::array mulIndexes{5, 6, 2, 7, 4, 3};  // what each of mulObjects shows

  Ref<Animator> anim;
  std::vector<Ref<SceneObject>> mulObjects;
  Ref<TopDollar1055> TargetDollar;

  void SetActiveMultiplierObject(int64_t mul);
  void Active(int64_t mul, Ref<TopDollar1055> targetDollar);
  void OnPlay();
};

class Wheel1055 : public Component, public Describable {
  COMPONENT(Wheel1055, Component)
 public:
  static constexpr std::string_view TRIGGER_CLOSE = "Close";

  Ref<Wheel> wheel;
  Ref<Animator> anim;
  std::vector<int> multiOrders;  // by segment
  Ref<WheelWin1055> wheelWinTemplate;
  Ref<SceneObject> winRoot;
  float spinDuration = 1.5f, spinSpeed = 0.6f, resultDuration = 1, wheelUpgradeTime = 1;
  Ref<SoundPlayer> wheelOpenSound, wheelSpinSound, WheelShowSound;

  Routine OnPlay(int64_t multiValue);
  Routine OnResult(Tiles rewards, int64_t mul, std::function<void(TopDollar1055&)> onUpgrade);
  int GetStopIndex(int64_t multiValue) const;  // 0 for one that no segment has
  void StartSpin();
  void OnReadyToSpin() { isReadySpin = true; }
  void OnSoundIntro();
  void OnClose() {}
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  GameObjectPool<WheelWin1055> wheelWinOP;
  bool isReadySpin = false, isSpinning = false;
  std::optional<int> restsOn_;
};

class TopDollarResultPopup1055 : public Component {
  COMPONENT(TopDollarResultPopup1055, Component)
 public:
  struct Bonus {
    RECORD(Bonus)
    Ref<SceneObject> bonusObject;
    Ref<Text> valueText;
  };
  static constexpr std::string_view TRIGGER_BONUS_COUNT = "BonusCount";

  Ref<Animator> anim;
  Ref<Text> winCoinText;
  float winCoinDuration = 1;
  Bonus card;
  std::vector<Bonus> dollars;  // by the number in the name of a tile's kind
  int kiloStartingPoint = 1;

  Routine OnPlay(Tiles rewards, int64_t winCoins);
  void OnClose() { isClosed = true; }

 protected:
  void OnEnabled() override;

 private:
  void ShowReward(const TopDollar1055& tile);
  bool isClosed = false;
};

}  // namespace slots::s1055
