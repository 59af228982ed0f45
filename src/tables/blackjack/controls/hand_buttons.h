#pragma once
// Hit, stand, double down, split and surrender. Before the player's turn a press reserves the
// action, which is then taken when the turn comes.
#include "engine/ui/describable.h"
#include "tables/blackjack/controls/small_controls.h"

namespace client {

class BlackjackHandButton : public Component, public Describable {
  COMPONENT(BlackjackHandButton, Component)
 public:
  Ref<SceneObject> btnDisable, noGold;
  Ref<Image> checkEnable, checkDisable;  // the looks of a reserved button, and of another
  bj::TURNBET_BUTTONTYPE buttonType{};
  bool isCheckEnable = false;  // it is reserved

  void Init();                                         // the object's name tells the action
  void SetHandButton(const bj::TurnButtonInfo* info);  // null disables it
  void SetCheckBtnEnable(bool isReserved);
  void SetCheckBtnActive(bool isActive);
  bool IsInteractable() const;
  void AllowPress() { _isSendPacket = false; }
  void OnClick();
  void OnDealerRuleClick();
  static void Request_BJUserTurn(bj::TURNBET_BUTTONTYPE type, int seat);

  void Describe(Description& out) override;

 private:
  void Act(bj::TURNBET_BUTTONTYPE type);
  void ToggleReservation();

  bool _isSendPacket = false;  // in this turn
  Ref<BlackjackGameSceneRoot> _sceneRoot;
};

class BlackjackHandBettingRoot : public BlackjackBottomBar {
  COMPONENT(BlackjackHandBettingRoot, BlackjackBottomBar)
 public:
  std::vector<Ref<BlackjackHandButton>> handButtons;
  Ref<BlackjackHandButton> reserverBtn;

  void InitHandButton();
  Ref<BlackjackHandButton> GetHandBettingButton(bj::TURNBET_BUTTONTYPE type) const;
  const std::vector<Ref<BlackjackHandButton>>& GetHandBettingButtons() const { return handButtons; }
  // Gives each button its record; returns the buttons that got one.
  std::vector<Ref<BlackjackHandButton>> Offer(const bj::TurnButtonInfoList& offers);
  void DisableAll();
  void AllowPress();  // again in this turn, after the server has refused one
  void SetReserveBtn(bj::TURNBET_BUTTONTYPE type);
  void ClearReservation();
};

}  // namespace client
