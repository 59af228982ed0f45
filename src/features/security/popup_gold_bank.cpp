/*
 * Lets the player choose how many chips to take out of the bank and sends that amount to the lobby
 * server. Presets, reset, max and typing all go through Take, which clamps the amount, works out
 * what would stay in the bank and refreshes the buttons. The request goes out on confirm, and the
 * popup closes without waiting for the answer.
 */
#include "features/security/popup_gold_bank.h"

#include "app/hub/msg_box.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/GoldBank_Req.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(PopupGoldBank, GoldBank, AfterGold, ShowGold, btn, textBtn, BtnReset, BtnMax, BtnConfirm)
METHODS(PopupGoldBank, OnSelButtonGold, OnButtonInit, OnButtonMax, onChangeValueMoney,
        OnButtonTakeGold)

void PopupGoldBank::CreatePopup() {
  Managers::Popup().CreatePopup<PopupGoldBank>(PopupName, POPUP_DEPTH::STAGE_01);
}

void PopupGoldBank::OnStarted() {
  // Has to come first: it fills _BeforeGold, which the balance text below shows.
  Take(0);
  for (size_t i = 0; i < std::min(textBtn.size(), GoldType.size()); ++i)
    if (textBtn[i]) textBtn[i]->text = Utils::Money::GetMoneyMarkShort(GoldType[i]);
  GoldBank->text = Utils::Money::GetCommaNumber(_BeforeGold);
  if (auto animator = BtnMax->GetComponent<Animator>()) animator->SetBool("Normal", true);
}

void PopupGoldBank::Take(int64_t amount) {
  // The lower bound is applied last, so a negative amount gives 0. With 250,000 in the bank,
  // asking for 300,000 takes 250,000.
  _TakeGold = std::max<int64_t>(std::min(amount, MyInfo::Instance().userInfo_client.goldBank), 0);
  SetTakeGold();
  ChangeButton();
}

void PopupGoldBank::SetTakeGold() {
  _BeforeGold = MyInfo::Instance().userInfo_client.goldBank;
  _AfterGold = _BeforeGold - _TakeGold;
  AfterGold->text = Utils::Money::GetCommaNumber(_AfterGold);
  // The write raises no change event, so it cannot lead back into Take.
  ShowGold->SetTextWithoutNotify(std::to_string(_TakeGold));
}

void PopupGoldBank::ChangeButton() {
  for (const Ref<Button>& button : {BtnMax, BtnReset, BtnConfirm}) button->object->SetActive(true);
  // A preset stays open while the remainder covers it: with 400,000 left, 300,000 can be pressed
  // and 500,000 cannot.
  for (size_t i = 0; i < std::min(btn.size(), GoldType.size()); ++i)
    if (btn[i]) btn[i]->interactable = _AfterGold >= GoldType[i];
  BtnMax->interactable = _AfterGold > 0;
  BtnConfirm->interactable = BtnReset->interactable = _TakeGold > 0;
  if (!ShowGold->IsFocused()) Pointer::Current().Select(nullptr);  // the player types on
}

// Presets add up: 100,000 pressed twice asks for 200,000. at() throws for a goldType outside 1 to
// 6.
void PopupGoldBank::OnSelButtonGold(int goldType) { Take(_TakeGold + GoldType.at(goldType - 1)); }

void PopupGoldBank::onChangeValueMoney() {
  // Text that is not a number counts as 0, and Take writes the clamped amount back into the field.
  Take(text::Parse<int64_t>(ShowGold->GetText()).value_or(0));
}

void PopupGoldBank::OnButtonTakeGold() {
  BtnConfirm->interactable = false;  // the popup is still there while it closes
  Managers::Indicator().ShowLoading(true, true, false, true);
  GoldBank_Req request;
  request.getGoldBank = _TakeGold;
  Managers::LobbyNetwork().LobbySend(request);
  OnClickClose();
  Managers::MsgBox().SetReady();
}

}  // namespace client
