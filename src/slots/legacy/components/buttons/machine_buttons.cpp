/*
 * Tells a click from a long press, and runs the list of bets and the list of auto spin counts. A
 * chosen bet goes to the button controller first and then to the display through UpdateBetMoney.
 * Auto spin goes to the same controller, while the animator director gets the parameters that move
 * the lists and the stop control. InitBetListBox has to run before the bet list is first moved,
 * because it records the place to which the list returns.
 */
#include "slots/legacy/components/buttons/machine_buttons.h"

#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/localize.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/host/animator_director.h"

namespace client::legacy {

FIELDS(SlotMachineLongPressButton, durationThreshold, onClick, onLongPress)
FIELDS(SlotMachineButtonBet)
METHODS(SlotMachineButtonBet, SelectedListBox, RepressListBoxButton, BetListOff, MaxBet)
FIELDS(SlotMachineButtonAutoSpin)
METHODS(SlotMachineButtonAutoSpin, SelectedListBox, ListOuttro, QuitAutoSpin, ChangeText,
        OnStartAutoSpin, OnListOuttroEnd, ButtonIntro, ButtonOuttro)

// --- the press

void SlotMachineLongPressButton::OnPointerDown(PointerEvent&) {
  isClickValid = true;
  // The timer of an earlier press must go: it would find isClickValid set again and end this press
  // by the old start time.
  timer_.Stop();
  timer_ = StartRoutine(PressEventTimer(Clock::Game()));
}

Routine SlotMachineLongPressButton::PressEventTimer(double startTime) {
  // Wakes when the press has ended or has rested too long. With a threshold of 0.5, a finger still
  // down at 0.6 seconds raises onLongPress.
  co_await Until([&] { return !isClickValid || Clock::Game() - startTime > durationThreshold; });
  if (std::exchange(isClickValid, false)) onLongPress.Raise();
}

void SlotMachineLongPressButton::OnPointerUp(PointerEvent&) {
  // Whoever clears the flag first raises its event. After a long press it is already false, so
  // lifting the finger raises nothing.
  if (std::exchange(isClickValid, false)) onClick.Raise();
}

// Leaving the control cancels both outcomes; the timer wakes, finds the flag cleared and ends
// quietly.
void SlotMachineLongPressButton::OnPointerExit(PointerEvent&) { isClickValid = false; }

// --- the bet

void SlotMachineButtonBet::InitBetListBox() {
  // Read before HideListBox can move the list away, since ShowListBox puts it back here.
  showBetListPos = betList->LocalPosition();
  if (!useAnimator) HideListBox();
}

void SlotMachineButtonBet::SetBetMoney() {
  textPoints.clear();
  textBets.clear();
  for (Ref<CasinoString> text : betList->GetComponentsInChildren<CasinoString>(true)) {
    if (text->object->name == "Point") textPoints.push_back(text);
    if (text->object->name == "Bet") textBets.push_back(text);
  }
  const std::vector<int>& bets = OfferedBets();
  // Buttons and bets are paired by index up to the shorter of the two. Each handler keeps its own
  // copy of the bet, so it does not depend on the list afterwards.
  for (size_t i = 0; i < betButtons.size() && i < bets.size(); ++i) {
    betButtons[i]->onClick.RemoveAllOf(this);  // a restore sets the list up a second time
    betButtons[i]->onClick.Add(this,
                               [this, bet = bets[i]] { SelectedListBox(std::to_string(bet)); });
  }
  SetTextPoint();
  SetTextBet();
  UseRecommendedBet(*Hub().money);
  // Comes last, so that the display is refreshed after UseRecommendedBet.
  slotMachineGameButton->UpdateBetMoney();
}

void SlotMachineButtonBet::SetTextPoint() {
  const std::vector<int>& bets = OfferedBets();
  for (size_t i = 0; i < textPoints.size() && i < bets.size(); ++i) {
    // The number has to be set first: the next line reads the resulting text back and wraps it in
    // the localized one.
    textPoints[i]->SetNumValue(BetInChips(bets[i]));
    textPoints[i]->SetText(LocalizeWapper::Format("TEXT_SLMACHINE_01", textPoints[i]->Text()));
  }
}

void SlotMachineButtonBet::SetTextBet() {
  const std::vector<int>& bets = OfferedBets();
  for (size_t i = 0; i < textBets.size() && i < bets.size(); ++i)
    textBets[i]->SetText(BetLabel("TEXT_BTNBL_BET", bets[i]));
}

void SlotMachineButtonBet::SelectedListBox(std::string_view betPerLine) {
  slotGameControllerButton->SetBetPerLine(Value(betPerLine).As<int>());
  slotMachineGameButton->UpdateBetMoney();
  BetListOnOff(false);
}

void SlotMachineButtonBet::BetListOnOff(bool active) {
  // The labels are written again at each opening.
  if (active) SetTextBet();
  if (useAnimator)
    slotMachineAnimatorDirector->SlotMachineSetTrigger(active ? "bet_show" : "bet_hide");
  else
    active ? ShowListBox() : HideListBox();
  // Changes at once, without waiting for the animation, so a second press of the list button
  // reverses the first.
  listOn = active;
}

void SlotMachineButtonBet::ShowListBox() { betList->SetLocalPosition(showBetListPos); }
void SlotMachineButtonBet::HideListBox() { betList->SetLocalPosition(kParkedList); }

bool SlotMachineButtonBet::CloseBetList() {
  // A closed list is left alone, so no "bet_hide" trigger is set for it.
  if (!listOn) return false;
  BetListOnOff(false);
  return true;
}

void SlotMachineButtonBet::HideBetEffect() {
  if (buttonBetEffect) buttonBetEffect->SetActive(false);
}

void SlotMachineButtonBet::MaxBet() {
  constexpr int kHighestAffordable = 99;
  int64_t bet =
      Managers::Data()
          .SlotGame()
          .GetSlotBetPerLine(SlotGameProcess::Instance().GameID(), kHighestAffordable, true)
          .second;
  // The bet has to be set before the spin below, which is meant to be played with it.
  slotGameControllerButton->SetBetPerLine(static_cast<int>(bet));
  slotMachineGameButton->UpdateBetMoney();
  slotMachineGameButton->SpinButtonTouch();
}

// --- auto spin

void SlotMachineButtonAutoSpin::SelectCount(int count) {
  animatorAutoSpin->SlotMachineSetInteger("autospin_select", count);
}

void SlotMachineButtonAutoSpin::QuitAutoSpinSetActive(bool active) {
  for (Ref<SceneObject> control : buttonQuitAutoSpin) control->SetActive(active);
}

void SlotMachineButtonAutoSpin::ShowList(bool isShown) {
  // Puts the spin control back to its normal look before the list appears.
  if (Ref<Animator> look = buttonSpin->GetComponent<Animator>(); look && isShown)
    look->SetTrigger("Normal");
  animatorAutoSpin->SlotMachineSetBool("autospin_list", isShown);
}

void SlotMachineButtonAutoSpin::TakePick(int index) {
  buttonSpin->interactable = false;
  // Hides the picked count; OnStartAutoSpin shows all counts again for the next opening.
  buttonAutoSpins.at(index)->object->SetActive(false);
}

void SlotMachineButtonAutoSpin::OnStartAutoSpin(int count) {
  slotGameControllerButton->OnClickAutoSpin(count);
  for (Ref<Button> button : buttonAutoSpins) button->object->SetActive(true);
}

void SlotMachineButtonAutoSpin::ShowStopControl(bool isShown) {
  animatorAutoSpin->SlotMachineSetTrigger(isShown ? "autospin_start" : "autospin_hide");
}

void SlotMachineButtonAutoSpin::OnStartAutoSpinClassic() {
  if (!UseFunc(Flag::CLASSIC)) return;
  animatorAutoSpin->SlotMachineSetBool("autospin_list", true);
  slotMachineGameButtonState->OnHelpButton(false);
  // -1 asks for spins without an end; OnEndAutoSpinClassic stops them and resets the same animator
  // flag.
  slotGameControllerButton->OnClickAutoSpin(-1);
}

void SlotMachineButtonAutoSpin::OnEndAutoSpinClassic() {
  if (!UseFunc(Flag::CLASSIC)) return;
  slotGameControllerButton->OnClickAutoStop();
  animatorAutoSpin->SlotMachineSetBool("autospin_list", false);
}

}  // namespace client::legacy
