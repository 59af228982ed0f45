/*
 * Drives the small parts of the table's controls: switches, marked buttons, labels and the sliding
 * bar. A switch has no flag of its own: whether onTargetImage is shown is its state, which SetOn
 * writes and IsOn reads. The bar does keep a flag, isShown_, and slides only when it changes.
 */
#include "tables/blackjack/controls/small_controls.h"

#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/hand_buttons.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackAutoButton, autoButton, onTargetImage, offTargetImage, btnName, handRoot)
METHODS(BlackjackAutoButton, OnClickAutoButton)
FIELDS(BlackjackDecoButton, button, goDisable, goEnable, goMoneylack)
FIELDS(BlackjackBetSign, betSign)
FIELDS(BlackjackChangeGold, animator, chipText)
FIELDS(BlackjackBottomBar, ani)

void BlackjackAutoButton::SetOn(bool isOn) {
  if (btnName == "AutoBeting" &&
      Managers::Context().BlackjackScene()->Data.bljTotalSameBetMoney < 1)
    isOn = false;
  autoButton->targetGraphic = isOn ? onTargetImage : offTargetImage;
  SetShown(onTargetImage, isOn);
  SetShown(offTargetImage, !isOn);
  // Turning the dealer's rule on also drops the reservation, since both would decide the same
  // turn.
  if (!isOn || btnName != "DealerRule") return;
  handRoot->reserverBtn = nullptr;
  for (const auto& button : handRoot->handButtons) button->SetCheckBtnEnable(false);
}

bool BlackjackAutoButton::IsOn() const { return IsShown(onTargetImage); }

bool BlackjackDecoButton::Interactable() const { return button->interactable; }

void BlackjackDecoButton::SetInteractable(bool interactable) {
  SetShown(goDisable, !interactable);
  SetShown(goEnable, interactable);
  button->interactable = interactable;
}

void BlackjackDecoButton::ShowMoneylack(bool show) { SetShown(goMoneylack, show); }

void BlackjackBetSign::SetMoneyText(std::string text) { betSign->text = std::move(text); }

void BlackjackChangeGold::SetChangeChip(int64_t change, bool showZero) {
  object->SetActive(change != 0 || showZero);
  animator->Play("Eft_Bj_Money_updown", 0, 0);
  chipText->text = change == 0 ? "+0"
                               : (change > 0 ? "<color=#F7FF17FF>+" : "<color=#CC0000FF>") +
                                     MoneyText(change) + "</color>";
}

void BlackjackBottomBar::Show(bool show, bool noAnimation) {
  // Reads the old state and stores the new one in one step, so a repeated call starts no second
  // slide.
  bool isChange = std::exchange(isShown_, show) != show;
  if (noAnimation) {
    // The bar jumps to y 0 when shown and to -150 when hidden, with the animator off so that it
    // does not move the bar again.
    ani->SetEnabled(false);
    object->SetLocalPosition({0, show ? 0.f : -150.f, 0});
  } else if (isChange) {
    PlayFromStart(ani, show ? "Underbutton_up" : "Underbutton_down");
  }
}

void BlackjackBottomBar::Describe(Description& out) {
  if (isShown_) return;
  out.HideChildren();
  // A hidden bar is only moved away and its buttons stay in place, so their labels are blanked
  // here.
  for (const auto& button : object->GetComponentsInChildren<Button>()) out.Label(button, "");
}

}  // namespace client
