/*
 * Turns presses on the betting buttons into requests to the server and shows which actions are on
 * offer. SetButton applies a list of actions; a press then either sends at once, through
 * BettingSend, or makes the button the own seat's ReservBetBtn, to be sent by ReservBettingSend
 * when the turn comes. The buttons share two things on that seat: the one reservation, and
 * IsSendPacket, which blocks new actions after a request until it is reset. Init must run first,
 * since it fills the dictionary behind the look-ups.
 */
#include "tables/holdem/table/holdem_bet_buttons.h"

#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "tables/holdem/holdem_common.h"

namespace client {

using namespace holdem;

FIELDS(HoldemBetButton, BtnType, AniRoot, TxtBetChip, BetChipText)
METHODS(HoldemBetButton, OnClickBetButton)
FIELDS(HoldemBetButtonArea, betIndex)
FIELDS(HoldemBetButtonManager, DisableRoot, NormalRoot, ActiveRoot, BtnPositionList)
FIELDS(UIBetHotKeyBtnText, text)

// --- one button ---------------------------------------------------------------------------------

bool HoldemBetButton::IsReserved() const { return MySeat().ReservBetBtn == this; }

void HoldemBetButton::OnClickBetButton() {
  HoldemMyPlayer& me = MySeat();
  // Withdrawing comes before the IsSendPacket test, so a second press on the reserved button is
  // answered even while that flag is set. Clear also resets the flag.
  if (IsReserved()) {
    Clear();
    me.ReservBetBtn = nullptr;
    return;
  }
  if (me.IsSendPacket) return;
  if (Manager().CurTurnPlayer == &me) {
    AniRoot->Play("HD_Btn_Press");
    BettingSend(false);
    ResetChipText();
  } else {
    // Called while ReservBetBtn still names the former button, because it plays that one's
    // animation back.
    ReservBetBtnAni();
    me.ReservBetBtn = this;
    // Kept apart from BtnType because RefreshBtnList may move the reservation from check to call,
    // and DropCheckThatCosts must still know how it began.
    me.HasReservedCheck = BtnType == TBET_BUTTONTYPE_CHECK;
  }
  PlaySound(SND_HD_ClickBetBtn);
}

void HoldemBetButton::BettingSend(bool isReserve) {
  // TakeOwnTurn uses up the turn, so it is tested last: a call stopped by IsSendPacket leaves the
  // turn open.
  if (MySeat().IsSendPacket || !Manager().TakeOwnTurn()) return;
  Holdem::HoldemUserBetting_Req request;
  request.buttonType = BtnType;
  request.isReserve = isReserve;
  SendToGame(request);
  MySeat().IsSendPacket = true;
  MySeat().ReservBetBtn = nullptr;  // or a repeated notice of the turn would send it again
  MySeat().StopCheckTurnTime();
  if (BtnType == TBET_BUTTONTYPE_CHECK) PlaySound(SND_HD_ClickCheck);
}

void HoldemBetButton::ReservBettingSend() {
  SetNormalState();
  BettingSend(true);
}

void HoldemBetButton::ReservBetBtnAni() {
  AniRoot->Play("HD_Btn_Reserve");
  if (Ref<HoldemBetButton> former = MySeat().ReservBetBtn) former->AniRoot->Play("HD_Btn_In");
}

// An amount already on show is left alone, so that a repeated list doesn't restart the animation.
// A reserved button gets the new amount but keeps its reserved pose.
void HoldemBetButton::SetChipText(int64_t amount) {
  if (!TxtBetChip || (amount == Chip && IsShown(BetChipText))) return;
  Chip = amount;
  TxtBetChip->text = MoneyText(amount);
  SetShown(BetChipText, true);
  if (!IsReserved()) AniRoot->Play("HD_Btn_In");
}

void HoldemBetButton::ResetChipText() {
  if (!TxtBetChip) return;
  TxtBetChip->text.clear();
  Chip = -1;
  HideAll(BetChipText);
}

void HoldemBetButton::SetNormalState() { AniRoot->Play("HD_Btn_Normal"); }

// The flag belongs to the seat, so clearing one button lets the others be pressed again too. The
// reservation itself stays; callers that end it set ReservBetBtn to null themselves.
void HoldemBetButton::Clear() {
  SetNormalState();
  MySeat().IsSendPacket = false;
}

void HoldemBetButton::Describe(Description& out) {
  if (IsReserved())
    out.Hint(GetComponent<Button>(), "reserved");
  else if (Manager().CurTurnPlayer != &MySeat())
    out.Hint(GetComponent<Button>(), "ahead");
}

// --- all buttons --------------------------------------------------------------------------------

void HoldemBetButtonManager::Init() {
  for (const auto& button : ActiveRoot->GetComponentsInChildren<HoldemBetButton>(true))
    ActiveBetBtnDic[button->BtnType] = button;
  // After the dictionary is filled, since Clear walks it to hide the buttons.
  Clear();
  SetShown(DisableRoot, true);
  HideAll(NormalRoot);

  for (const Ref<SceneObject>& root : {DisableRoot, NormalRoot, ActiveRoot}) {
    auto areas = root->GetComponentsInChildren<HoldemBetButtonArea>(true);
    // Counts only the areas found, so an index without an area under this root leaves no gap: of
    // an order A, B, C without B, A gets 0 and C gets 1.
    int place = 0;
    for (Kavrin::BETBUTTON_INDEX index : Managers::Data().Settings().BetButtonOrderHoldem)
      if (auto area = std::ranges::find_if(areas, [=](auto& a) { return a->betIndex == index; });
          area != areas.end())
        (*area)->object->SetSiblingIndex(place++);
  }
}

Ref<HoldemBetButton> HoldemBetButtonManager::GetBetBtn(TBET_BUTTONTYPE type) const {
  auto found = ActiveBetBtnDic.find(type);
  return found == ActiveBetBtnDic.end() ? nullptr : found->second;
}

Ref<HoldemBetButton> HoldemBetButtonManager::FindOrLog(TBET_BUTTONTYPE type) const {
  Ref<HoldemBetButton> button = GetBetBtn(type);
  if (!button) KELog("Holdem active BetBtn null : " + EnumName(type));
  return button;
}

void HoldemBetButtonManager::SetButton(const Holdem::BattingButtonInfoList& list) {
  for (const Holdem::BattingButtonInfo& entry : list.lists)
    if (entry.bUse == 1)
      ActiveButton(entry.buttonType, entry.chips);
    else
      DisableButton(entry.buttonType);
}

void HoldemBetButtonManager::ActiveButton(TBET_BUTTONTYPE type, int64_t amount) {
  Ref<HoldemBetButton> button = FindOrLog(type);
  if (!button) return;
  button->SetChipText(amount);
  if (button->IsReserved()) return;
  ResetSendPacket();
  SetShown(button, true);
  // These two share a place.
  if (type == TBET_BUTTONTYPE_ALLIN) HideAll(GetBetBtn(TBET_BUTTONTYPE_FULL));
  if (type == TBET_BUTTONTYPE_FULL) HideAll(GetBetBtn(TBET_BUTTONTYPE_ALLIN));
}

void HoldemBetButtonManager::DisableButton(TBET_BUTTONTYPE type) {
  Ref<HoldemBetButton> button = FindOrLog(type);
  if (!button) return;
  button->ResetChipText();  // with its amount, or the same one would not be written again
  HideAll(button);
  // A hidden button can't be pressed again to withdraw it, so its reservation ends here.
  if (button->IsReserved()) MySeat().ReservBetBtn = nullptr;
}

void HoldemBetButtonManager::Clear() {
  for (auto& [type, button] : ActiveBetBtnDic) {
    button->Clear();
    HideAll(button);
  }
}

void HoldemBetButtonManager::ResetBetChipText() {
  for (auto& [type, button] : ActiveBetBtnDic) button->ResetChipText();
}

void HoldemBetButtonManager::ResetSendPacket() { MySeat().IsSendPacket = false; }

void HoldemBetButtonManager::TurnTimeOverFold() {
  if (Ref<HoldemBetButton> fold = GetBetBtn(TBET_BUTTONTYPE_FOLD)) fold->OnClickBetButton();
}

// --- hot keys -----------------------------------------------------------------------------------

void UIBetHotKeyBtnText::OnCreated() {
  if (!text) text = GetComponent<Text>();
}

void UIBetHotKeyBtnText::SetHotKey(KEYMAP_TYPE primary, KEYMAP_TYPE secondary) {
  primaryKey = primary;
  secondaryKey = secondary;
  UpdateHotKeyText();
}

void UIBetHotKeyBtnText::UpdateHotKeyText() { HideAll(text); }

}  // namespace client
