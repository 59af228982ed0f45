#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/types.h"

namespace slots::s1028 {

// Shows a symbol's amount: from ten total bets on, on a text of its own.
class CoinVisual1028 : public Component {
  COMPONENT(CoinVisual1028, Component)
 public:
  Ref<TextMesh> coinText1, coinText2;
  Ref<SortingGroup> sortingGroup;
  int idleOrder = 0, hitOrder = 1;

  static Ref<SlotMachine>& slotMachine();  // the running one, for its bet

  void Show(const std::string& value);
  void HideAll();
  void SetOrder(int order);
  void ChangeVisualColor(Color color);

 protected:
  void OnCreated() override;

 private:
  void onVisualActivationChangeHandler(Ref<Symbol> symbol, SymbolVisualType type, bool active);

  Ref<TextMesh> currentText_;
};

// The looks of a coin or a lantern in the steps of the link feature.
class LinkSymbol1028 : public Component {
  COMPONENT(LinkSymbol1028, Component)
 public:
  Color onTextColor, offTextColor{0.5f, 0.5f, 0.5f, 1};
  Ref<CoinVisual1028> coinVisual;
  Ref<Symbol> symbol;
  Ref<SceneObject> fontTransform;
  Ref<ParticleSystem> appearPtc, absorbPtc;  // either may be none
  float fontColorDisableDelay = 0.5f;
  float coinVisualStartScale = 0.7f, coinVisualScale = 1.3f;
  float coinVisualScaleDuration = 0.3f, coinVisualScaleDurationBack = 0.2f;
  Ease coinVisualScaleEase = Ease::OutCubic, coinVisualScaleEaseBack = Ease::OutCirc;

  void Appear();
  void Loop();
  void Give();  // its value goes to a lantern
  void Receive(std::string_view value);
  Routine TurnOff();
  void TurnOn();

 protected:
  void OnDisabled() override;
};

}  // namespace slots::s1028
