/*
 * Fills, opens and closes the lists that the older machines offer: bets on sprite buttons, bets on
 * a canvas, and counts of auto spin. Both bet lists pair their buttons by index with OfferedBets,
 * write chips and labels through the shared templates, settle the bet and only then ask for the
 * bet display to be refreshed. The canvas list opens and closes by moving between its own place
 * and a parked one. The auto-spin list runs on animator triggers and relies on SlotGameButtonState
 * to close the bet lists and to disable the spin control.
 */
#include "slots/legacy/components/buttons/button_lists.h"

#include "app/texts/localize.h"
#include "app/ui/touch_buttons.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

FIELDS(ButtonBet)
FIELDS(ButtonBetList)
METHODS(ButtonBetList, RepressBetList, SelectedBetList, SelectedBetListQA)
FIELDS(ButtonAutoSpin)
METHODS(ButtonAutoSpin, QuitAutoSpin, ChangeText, OnStartAutoSpin, OnListOuttroEnd, ButtonIntro,
        ButtonOuttro)

namespace {

// The text of that name below each button that has a bet.
template <class TextType, class ButtonType, class F>
void EachBetText(const std::vector<Ref<ButtonType>>& buttons, std::string_view name, F write) {
  const std::vector<int>& bets = OfferedBets();
  // Button i shows bet i, and the loop ends with the shorter of the two: with 5 buttons and 3
  // bets, the last 2 keep their old text. A button without the named child or its text component
  // is skipped.
  for (size_t i = 0; i < buttons.size() && i < bets.size(); ++i)
    if (Ref<SceneObject> holder = buttons[i]->object->Find(name))
      if (Ref<TextType> text = holder->GetComponent<TextType>()) write(*text, bets[i]);
}

template <class ButtonType>
void ShowChips(const std::vector<Ref<ButtonType>>& buttons) {
  EachBetText<CasinoText>(buttons, "Point", [](CasinoText& text, int bet) {
    // The number has to be set first, because the next line puts the resulting TextOut into the
    // localized pattern.
    text.SetNumValue(BetInChips(bet));
    text.SetTextOut(LocalizeWapper::Format("TEXT_BTNBET_01", text.TextOut()));
  });
}

template <class ButtonType>
void ShowBets(const std::vector<Ref<ButtonType>>& buttons, std::string_view key) {
  EachBetText<zqLudraText>(buttons, "Bet",
                           [&](zqLudraText& text, int bet) { text.SetText(BetLabel(key, bet)); });
}

}  // namespace

// --- bets on sprite buttons

void ButtonBet::SetBetMoney(Ref<SlotGameMoneyBase> money) {
  SetTextPoint();
  SetTextBet();
  // Settled before the message goes out, so that its receivers read the bet that will be played.
  UseRecommendedBet(*money);
  sendMessageTarget->SendMessage("UpdateBetMoney");
}

// A button beyond the bets would send its own number as one, so it is switched off.
void ButtonBet::SetTextPoint() {
  ShowChips(betButtons);
  const std::vector<int>& bets = OfferedBets();
  for (size_t i = 0; i < betButtons.size(); ++i) {
    if (i < bets.size())
      betButtons[i]->sendMessageValue = std::to_string(bets[i]);
    else
      betButtons[i]->SetDISABLED(true);
  }
}

void ButtonBet::SetTextBet() { ShowBets(betButtons, "TEXT_BTNBET_02"); }

void ButtonBet::RepressListBoxButton() {
  // Only a closed list is about to open, so only then are the labels made anew; they depend on the
  // lines selected at that moment.
  if (!IsActive) SetTextBet();
  Base::RepressListBoxButton();
}

bool ButtonBet::CloseBetList() {
  if (!IsActive) return false;
  CloseListBox();
  return true;
}

void ButtonBet::HideBetEffect() {
  if (buttonBetEffect) buttonBetEffect->SetActive(false);
}

// --- bets on a canvas

void ButtonBetList::OnCreated() { slotGameButton = FindInScene<SlotGameButton>(); }

void ButtonBetList::InitListBox(Ref<SlotGameController> hub) {
  if (!IsActive) return;
  // Taken before CloseListBox parks the list, since OpenListBox needs this place to bring it back.
  // IsActive starts as true, which lets the first call through; once the list is closed, another
  // call returns above.
  listBoxDefaultPosition = listBox->LocalPosition();
  // SetBetMoney reads the money through this reference, so it must be stored first.
  slotGameController = hub;
  SetBetMoney();
  CloseListBox();
}

void ButtonBetList::SetBetMoney() {
  SetTextPoint();
  SetTextBet();
  UseRecommendedBet(*slotGameController->money);
  slotGameButton->UpdateBetMoney();
}

void ButtonBetList::SetTextPoint() {
  ShowChips(betButtons);
  for (size_t i = OfferedBets().size(); i < betButtons.size(); ++i)
    betButtons[i]->interactable = false;
}

void ButtonBetList::SetTextBet() { ShowBets(betButtons, "TEXT_BTNBL_BET"); }

void ButtonBetList::OpenListBox() {
  listBox->SetLocalPosition(listBoxDefaultPosition);
  IsActive = true;
}

void ButtonBetList::CloseListBox() {
  listBox->SetLocalPosition(kParkedList);
  IsActive = false;
}

void ButtonBetList::RepressBetList() {
  if (IsActive) return CloseListBox();
  SetTextBet();
  OpenListBox();
}

// An index without a bet throws here, which is why SetTextPoint makes the surplus buttons not
// interactable.
int ButtonBetList::GetBetPerLine(int index) { return OfferedBets().at(index); }

void ButtonBetList::SelectedBetListQA(int betPerLine) {
  CloseListBox();
  // The new bet goes in before the refresh, which would otherwise show the previous one.
  slotGameController->button->SetBetPerLine(betPerLine);
  slotGameButton->UpdateBetMoney();
}

void ButtonBetList::HideBetEffect() {
  if (buttonBetEffect) buttonBetEffect->SetActive(false);
}

// --- auto spin

void ButtonAutoSpin::Init() {
  slotGameButtonState = FindInScene<SlotGameButtonState>();
  autoSpin = GetComponent<Animator>();
  if (quitAutoSpin) quitAutoSpin->SetACTIVE(false);
}

void ButtonAutoSpin::QuitAutoSpinSetActive(bool active) {
  if (gameCameraTouch) gameCameraTouch->SetEnabled(!active);
  if (quitAutoSpin) quitAutoSpin->SetACTIVE(active);
}

void ButtonAutoSpin::ShowList(bool isShown) {
  // The bet lists close first, so that they and the auto-spin list are not open together.
  if (isShown) slotGameButtonState->CloseBetLists();
  autoSpin->SetTrigger(isShown ? "ListIntro" : "ListOuttro");
}

void ButtonAutoSpin::TakePick(int index) {
  slotGameButtonState->OnDisableSpin();
  // The picked button stays hidden until OnStartAutoSpin shows them all again for the next use of
  // the list.
  autoSpinButtons.at(index)->SetACTIVE(false);
}

void ButtonAutoSpin::OnStartAutoSpin(int count) {
  sendMessageTarget->SendMessage(sendMessageName, count, kRequireReceiver);
  for (Ref<ButtonBase> button : autoSpinButtons) button->SetACTIVE(true);
}

void ButtonAutoSpin::ShowStopControl(bool isShown) {
  autoSpin->SetTrigger(isShown ? "ButtonIntro" : "ButtonOuttro");
}

}  // namespace client::legacy
