/*
 * Turns presses on the action buttons into requests to the server, or into a reservation while it
 * is not the player's turn. Offer and DisableAll decide which buttons can be used; a press then
 * either goes to Act or toggles the reservation through the bar. The bar's reserverBtn and a
 * button's isCheckEnable record the same reservation and are updated side by side. _isSendPacket
 * holds a button back after its request until a usable offer or AllowPress clears it. Init must
 * run first, because it sets _sceneRoot.
 */
#include "tables/blackjack/controls/hand_buttons.h"

#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackHandButton, btnDisable, noGold, checkEnable, checkDisable, buttonType)
METHODS(BlackjackHandButton, OnClick)
FIELDS(BlackjackHandBettingRoot, handButtons)

// --- a button -----------------------------------------------------------------------------------

void BlackjackHandButton::Init() {
  // The parts are looked for in this order, case-sensitively, and the first match wins: an object
  // named "btn_split" gets TBET_TYPE_SPLIT. A name without a match keeps the buttonType it had.
  constexpr std::pair<std::string_view, bj::TURNBET_BUTTONTYPE> kNames[] = {
      {"hit", TBET_TYPE_HIT},
      {"stand", TBET_TYPE_STAND},
      {"split", TBET_TYPE_SPLIT},
      {"doubledown", TBET_TYPE_DOUBLEDOWN},
      {"surrender", TBET_TYPE_SURRENDER}};
  _sceneRoot = Managers::Context().BlackjackScene();
  for (auto [part, type] : kNames)
    if (object->name.find(part) != std::string::npos) {
      buttonType = type;
      break;
    }
  SetHandButton(nullptr);
}

void BlackjackHandButton::SetHandButton(const bj::TurnButtonInfo* info) {
  bool isUsable = info && info->bUse == 1;
  SetShown(btnDisable, !isUsable);
  // The mark needs an offer that was refused for lack of money; a button disabled with null shows
  // none.
  SetShown(noGold, !isUsable && info &&
                       info->comment ==
                           bj::EBlackJackTurnBtnComment::EBlackJackTurnBtnCommentNotEnoughMoney);
  if (auto button = GetComponent<Button>()) button->interactable = isUsable;
  // A usable offer is a new chance to act, so the block left by an earlier request is lifted.
  if (isUsable)
    _isSendPacket = false;
  else
    SetCheckBtnActive(false);
}

bool BlackjackHandButton::IsInteractable() const { return !btnDisable->IsActive(); }

void BlackjackHandButton::SetCheckBtnActive(bool isActive) {
  SetShown(checkEnable, isActive);
  SetShown(checkDisable, isActive);
}

void BlackjackHandButton::SetCheckBtnEnable(bool isReserved) {
  // A button that cannot be pressed does not count as reserved, even when the bar asks for it.
  isCheckEnable = isReserved && IsInteractable();
  checkEnable->SetEnabled(isCheckEnable);
  checkDisable->SetEnabled(!isCheckEnable);
  if (!IsInteractable()) return SetCheckBtnActive(false);
  if (!_sceneRoot->IsMyTurn()) SetCheckBtnActive(true);
  // A reservation and the dealer's rule exclude each other. SetOn(false) returns before it touches
  // the buttons, and SetOn(true) calls back here only with false, so the two do not call each
  // other in a circle.
  if (isReserved) _sceneRoot->dealerRuleAutoButton->SetOn(false);
}

void BlackjackHandButton::OnClick() {
  if (!IsInteractable() || _isSendPacket ||
      _sceneRoot->CurGameState < TBLACKJACKT_GAME_STATE_USERTURN)
    return;
  if (!_sceneRoot->IsMyTurn()) return ToggleReservation();
  _sceneRoot->dealerRuleAutoButton->SetOn(false);
  Act(buttonType);
}

void BlackjackHandButton::OnDealerRuleClick() {
  if (!IsInteractable()) return;
  if (!_sceneRoot->IsMyTurn() || _isSendPacket) return ToggleReservation();
  bool isByRule = _sceneRoot->dealerRuleAutoButton->IsOn();
  // Only hit and stand have a variant by the dealer's rule; with the switch on, a hit goes out as
  // TBET_TYPE_DEALERRULE_HIT. The other actions are sent as they are.
  Act(isByRule && buttonType == TBET_TYPE_HIT     ? TBET_TYPE_DEALERRULE_HIT
      : isByRule && buttonType == TBET_TYPE_STAND ? TBET_TYPE_DEALERRULE_STAND
                                                  : buttonType);
}

// Takes the seat from CurTurnPlayer, so both callers make sure first that it is the player's turn.
void BlackjackHandButton::Act(bj::TURNBET_BUTTONTYPE type) {
  Ref<BlackjackPlayer> seat = _sceneRoot->CurTurnPlayer;
  Request_BJUserTurn(type, seat->SeatNum);
  seat->StopTurnTime();
  _sceneRoot->ActingSeat = seat;
  _isSendPacket = true;
  PlayFx("FX_BJ_BJ_bet_botton");
}

void BlackjackHandButton::ToggleReservation() {
  BlackjackHandBettingRoot& bar = *_sceneRoot->handBettingRoot;
  // A first press goes through the bar, which has to clear the mark of the button reserved before;
  // a second press on the same button takes the reservation back.
  if (!isCheckEnable) return bar.SetReserveBtn(buttonType);
  SetCheckBtnEnable(false);
  bar.reserverBtn = nullptr;
}

void BlackjackHandButton::Request_BJUserTurn(bj::TURNBET_BUTTONTYPE type, int seat) {
  bj::BlackJackUserTurn_Req request;
  request.seatNum = static_cast<int16_t>(seat);
  request.buttonType = type;
  SendToGame(request);
}

void BlackjackHandButton::Describe(Description& out) {
  if (IsShown(noGold))
    out.Hint(GetComponent<Button>(), "not enough chips");
  else if (IsShown(checkEnable))
    out.Hint(GetComponent<Button>(), isCheckEnable ? "reserved" : "ahead");
}

// --- the bar ------------------------------------------------------------------------------------

void BlackjackHandBettingRoot::InitHandButton() {
  for (const auto& button : handButtons) button->Init();
  ClearReservation();
}

Ref<BlackjackHandButton> BlackjackHandBettingRoot::GetHandBettingButton(
    bj::TURNBET_BUTTONTYPE type) const {
  for (const auto& button : handButtons)
    if (button->buttonType == type) return button;
  return {};
}

// A button that no offer names keeps its earlier state, so stale ones have to be switched off with
// DisableAll.
std::vector<Ref<BlackjackHandButton>> BlackjackHandBettingRoot::Offer(
    const bj::TurnButtonInfoList& offers) {
  std::vector<Ref<BlackjackHandButton>> offered;
  for (const bj::TurnButtonInfo& offer : offers.lists)
    for (const auto& button : handButtons)
      if (button->buttonType == offer.buttonType)
        offered.emplace_back(button)->SetHandButton(&offer);
  return offered;
}

void BlackjackHandBettingRoot::DisableAll() {
  for (const auto& button : handButtons) button->SetHandButton(nullptr);
}

void BlackjackHandBettingRoot::AllowPress() {
  for (const auto& button : handButtons) button->AllowPress();
}

void BlackjackHandBettingRoot::SetReserveBtn(bj::TURNBET_BUTTONTYPE type) {
  for (const auto& button : handButtons) button->SetCheckBtnEnable(button->buttonType == type);
  reserverBtn = GetHandBettingButton(type);
}

void BlackjackHandBettingRoot::ClearReservation() {
  Ref<BlackjackHandButton> reserved = std::exchange(reserverBtn, nullptr);
  if (!reserved) return;
  reserved->SetCheckBtnEnable(false);
  reserved->SetCheckBtnActive(false);
}

}  // namespace client
