#pragma once
// Buttons, labels and the sliding bar of the Blackjack table.
#include "engine/ui/describable.h"
#include "tables/blackjack/declarations.h"

namespace client {

class BlackjackHandBettingRoot;

// Switches the automatic bet ("AutoBeting") or the play by the dealer's rule ("DealerRule").
class BlackjackAutoButton : public Component {
  COMPONENT(BlackjackAutoButton, Component)
 public:
  Ref<Button> autoButton;
  Ref<Image> onTargetImage, offTargetImage;
  std::string btnName;
  Ref<BlackjackHandBettingRoot> handRoot;

  void SetOn(bool isOn);  // the automatic bet stays off while there is no bet to repeat
  bool IsOn() const;
  void OnClickAutoButton() { SetOn(!IsOn()); }
};

// A button with optional marks of its state.
class BlackjackDecoButton : public Component {
  COMPONENT(BlackjackDecoButton, Component)
 public:
  Ref<Button> button;
  Ref<SceneObject> goDisable, goEnable, goMoneylack;

  bool Interactable() const;
  void SetInteractable(bool interactable);
  void ShowMoneylack(bool show);
};

class BlackjackBetSign : public Component {
  COMPONENT(BlackjackBetSign, Component)
 public:
  Ref<Text> betSign;

  void SetMoneyText(std::string text);
};

// What was won or lost.
class BlackjackChangeGold : public Component {
  COMPONENT(BlackjackChangeGold, Component)
 public:
  Ref<Animator> animator;
  Ref<Text> chipText;

  void SetChangeChip(int64_t change, bool showZero = false);
};

// A row of buttons that slides in from the lower edge of the screen.
class BlackjackBottomBar : public Component, public Describable {
  COMPONENT(BlackjackBottomBar, Component)
 public:
  Ref<Animator> ani;

  void Show(bool show, bool noAnimation);
  void Describe(Description& out) override;

 private:
  bool isShown_ = false;
};

}  // namespace client
