#pragma once
// The tiles of the offer board, and the panel that adds up an offer.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots::s1055 {

class TopDollar1055 : public Component {
  COMPONENT(TopDollar1055, Component)
 public:
  // Also its place on the board, row by row.
  enum class Kind {
    CardPick,
    Dollar_0,
    Wheel,
    Dollar_1,
    Dollar_2,
    Dollar_3,
    Dollar_4,
    Dollar_5,
    Dollar_6,
    Dollar_7,
    Dollar_8,
    Dollar_9,
  };
  static constexpr std::string_view WHEEL_TEXT_FORMAT = "{0}x";

  Kind kind = Kind::Dollar_0;
  Ref<Animator> anim;
  Ref<Text> valueText;  // optional
  Ref<SceneObject> takeFX;
  int kiloStartingPoint = 1;

  bool IsSelected = false;
  int64_t originalValue = 0;  // as it was offered

  bool IsDollar() const { return kind != Kind::CardPick && kind != Kind::Wheel; }
  int64_t DirectPay() const { return DPvalue; }
  void SetDirectPay(int64_t value);
  void SetValue(int64_t value);
  bool CollectValue(int64_t value) const { return value == DPvalue && !IsSelected; }
  std::string GetRewardTextValue() const;
  std::string InWords() const;

  void ResetAllTrigger();
  void OnFlash();
  void OnFlashIntro();
  void OnSelectedReady() { IsSelected = true; }
  void OnSelected();
  void OnTake();
  void OnReset() { takeFX->SetActive(false); }
  void OnCardResult(int64_t value);
  void OnWheelResult(int64_t value);
  void OnUpgrade(int64_t mul);
  void RestoreValue(float time);

 private:
  void ShowText(std::string text);

  int64_t DPvalue = 0;
  bool isRevealed_ = false;  // as a part of the offer
  bool hasResult_ = false;   // of the card pick or the wheel
};
ENUM_NAMES(TopDollar1055::Kind, CardPick, Dollar_0, Wheel, Dollar_1, Dollar_2, Dollar_3, Dollar_4,
           Dollar_5, Dollar_6, Dollar_7, Dollar_8, Dollar_9)

using Tiles = std::vector<Ref<TopDollar1055>>;

class TopDollarInfoUI1055 : public Component, public Describable {
  COMPONENT(TopDollarInfoUI1055, Component)
 public:
  enum class State { Intro, Offer_1, Offer_2, Offer_3, Offer_4, Offer_5, Outro, Idle, Scatter };
  // The panel's font draws these as a card, a card with a wheel, and an arrow upwards.
  static constexpr std::string_view TEXT_CARD = "C", TEXT_CARD_WHEEL = "W", TEXT_ARRAOW = "U";
  static constexpr int MAX_OFFER_COUNT = 5;

  Ref<Text> currentOffer, leftOffer;
  Ref<Animator> anim;
  Ref<Image> infoImage;
  std::vector<Ref<Sprite>> textSprite;  // by state
  float textAnimTime = 0.5f;

  void SetState(int index);
  void SetTriggerIntro();
  void SetTriggerOffer(int offer);
  void SetCurrentOffer(int64_t value, TopDollar1055::Kind kind);
  void SetTriggerOutro();
  void SetTriggerScatterHit() { Show(State::Scatter); }
  void Describe(Description& out) override;

 private:
  void Show(State state) { SetState(static_cast<int>(state)); }

  State state_ = State::Idle;
  int64_t totalWinCoins = 0;
  bool cardSelected = false, wheelSelected = false;
};

}  // namespace slots::s1055
