/*
 * Queues invitations to friends' tables, shows them one at a time on a sliding panel and sends the
 * player's answers to the lobby server. Open hands a card to the popup that is already there or
 * creates one, and ShowAlramTask then works through the queue until it is empty and closes the
 * popup. _currentInvitationCard links the loop to the buttons: SetInfo fills it, and an answer or
 * the end of the player's time empties it, which lets the loop go on. While answering_ is set,
 * further presses are ignored and the card on show doesn't time out.
 */
#include "features/social/popup_friends_alarm.h"

#include "app/data/room_request.h"
#include "app/hub/context_manager.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_root.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"

namespace client {

FIELDS(Popup_Friends_Alarm, Alram, Text_Msg, Text_Game, Text_RoomNum, Image_BlockCheck)
METHODS(Popup_Friends_Alarm, OnButtonOk, OnButtonCancel, OnButtonBlock, SendPostPone)

namespace {

Kavrin::Lobby::ConfirmInviteFriendlyGame_Req ResponseTo(const Kavrin::InvitationCard& invitation,
                                                        Kavrin::ResponseOfInvite response) {
  Kavrin::Lobby::ConfirmInviteFriendlyGame_Req request;
  request.status = response;
  request.invitation = invitation;
  return request;
}

}  // namespace

Routine Popup_Friends_Alarm::Open(Kavrin::InvitationCard invitation, CancellationSource cts) {
  // An invitation without a sender is dropped before any popup is made.
  if (invitation.fromPID.empty()) co_return;
  // An alarm that is still being made would be replaced by a second one, and its invitation lost.
  struct Opening {
    std::shared_ptr<Popup_Param> param;
  };
  // This refers to state shared between calls, so a call that waits below also sees a param that
  // another call has stored meanwhile.
  std::shared_ptr<Popup_Param>& latest = RunState<Opening>().param;
  auto find = [] { return Managers::Popup().FindPopup<Popup_Friends_Alarm>(PopupName); };
  // True from the request for a popup until it can be found. Gone ends the wait too, so a popup
  // that closes before it is ever found doesn't block later invitations.
  auto isBeingMade = [&] { return latest && !latest->Gone.IsDone() && !find(); };
  co_await While(isBeingMade);
  if (auto open = find()) co_return open->AddInvitation(std::move(invitation));

  auto param = std::make_shared<Popup_Friends_Alarm_Param>();
  param->Invitation = std::move(invitation);
  param->cts = std::move(cts);
  // It comes unasked, perhaps in the player's turn: it must neither cover nor close anything.
  param->IsShowBlocker = false;
  latest = param;
  Managers::Popup().CreatePopup<Popup_Friends_Alarm>(PopupName, POPUP_DEPTH::NONE, param);
  // Open ends once the popup can be found or has gone, so a caller that opens the next invitation
  // afterwards reaches AddInvitation.
  co_await While(isBeingMade);
}

void Popup_Friends_Alarm::OnStarted() {
  Base::OnStarted();
  // The card that opened the popup goes to the front, ahead of any that AddInvitation queued
  // before this ran.
  if (auto param = GetPopupParam<Popup_Friends_Alarm_Param>())
    _InvitationQueue.push_front(param->Invitation);
  // The queue must be filled first: with an empty one the task would go straight to OnClickClose.
  StartRoutine(ShowAlramTask());
}

void Popup_Friends_Alarm::AddInvitation(Kavrin::InvitationCard invitation) {
  _InvitationQueue.push_back(std::move(invitation));
}

// Storing the card is what makes CanAnswer true, so the buttons work from here on. The check mark
// is cleared because the same panel serves one invitation after another.
void Popup_Friends_Alarm::SetInfo(const Kavrin::InvitationCard& invitation) {
  _currentInvitationCard = invitation;
  Text_Msg->text = LocalizeWapper::Format("TEXT_POPUPFRIENDA_INVITE", invitation.fromNickname);
  Text_Game->text = Utils::Localize::GameCodeTo(invitation.gameCode);
  Text_RoomNum->text = LocalizeWapper::Format("TEXT_POPUPFRIENDA_GAMEROOM", invitation.roomPWD);
  Image_BlockCheck->SetActive(false);
}

Routine Popup_Friends_Alarm::ShowAlramTask() {
  constexpr double kSlide = 0.5, kPatience = 60;
  while (!_InvitationQueue.empty()) {
    // SetInfo copies the card, so the front can be popped right after it.
    SetInfo(_InvitationQueue.front());
    _InvitationQueue.pop_front();
    // The slide is added so that it doesn't use up the player's time: shown at game time 100, the
    // panel is in place at 100.5 and the card runs out at 160.5.
    patienceEnd_ = Clock::Game() + kSlide + kPatience;
    Alram->SetLocalPosition({});
    // The panel moves down by its own height plus a margin: a height of 200 gives y = -282.
    co_await Tween::LocalMove(Alram, {0, -(Alram->Size().y + 82), 0}, kSlide);
    // Ends when an answer has reset the card or time is up. A request under way holds off the
    // timeout, otherwise a postponement would be sent on top of the player's own answer.
    co_await While(
        [&] { return _currentInvitationCard && (answering_ || Clock::Game() < patienceEnd_); });
    // A card that is still here was not answered. Taking it out before the panel slides away makes
    // CanAnswer false, so a late press can't answer it a second time. The request isn't awaited,
    // so the panel leaves at once.
    if (auto ignored = std::exchange(_currentInvitationCard, {}))
      Forget(NetworkHelper::SendToLobbyServer(
          ResponseTo(*ignored, Kavrin::ResponseOfInvite::INVITE_POSTPONE)));
    co_await Tween::LocalMove(Alram, {}, kSlide);
  }
  // The queue is tested again after the slide out, so an invitation that arrives during it is
  // still shown.
  OnClickClose();
}

// At its depth the others don't take the button. The invitation counts as ignored, so the friend
// gets his answer and the next one its turn.
bool Popup_Friends_Alarm::ProcessBackButton() {
  // This makes the wait in ShowAlramTask run out at once. Pressed during the slide in, it takes
  // effect when the slide ends; while an answer is under way, that answer is still awaited.
  patienceEnd_ = 0;
  return true;
}

// --- answers ------------------------------------------------------------------------------------

void Popup_Friends_Alarm::OnButtonOk() {
  if (!CanAnswer()) return;
  // From a slot game the player can't move to the table: he gets a message, and no acceptance is
  // sent.
  if (Managers::Locator().FindLast<Location_InGame_Slot>()) {
    Managers::Popup().CreateMsgOneBtnPopup(LocalizeWapper::GetString("TEXT_POPUPFRIENDA_INSLOT_T"),
                                           LocalizeWapper::GetString("TEXT_POPUPFRIENDA_INSLOT"));
    return OnClickClose();
  }
  // A copy, because the member may be reset or hold another card by the time the warning is
  // confirmed.
  const Kavrin::InvitationCard card = *_currentInvitationCard;
  // After a warning the next invitation may be on show: this one has been answered then.
  auto accept = [self = Ref(this), card] {
    // The room counts as well as the sender: if the same friend has since invited to another room,
    // a late confirmation of the first card does nothing.
    if (self && self->CanAnswer() && self->_currentInvitationCard->fromPID == card.fromPID &&
        self->_currentInvitationCard->roomPWD == card.roomPWD)
      self->answering_ = Forget(self->Accept(card));  // the friend waits, also if the alarm closes
  };
  // Either the loss limit popup takes over and gets accept as its callback, or accept runs here
  // directly.
  if (!MyInfo::Instance().ActivateLossLimitMoneyPopup(card.gameCode, card.channelCode,
                                                      static_cast<int>(card.roomType), accept))
    accept();
}

Routine Popup_Friends_Alarm::Accept(Kavrin::InvitationCard invitation) {
  // Fetched before the wait, because the popup may be destroyed when the answer comes, and the
  // cancellation source is still needed then.
  const auto param = GetPopupParam<Popup_Friends_Alarm_Param>();
  const auto request = ResponseTo(invitation, Kavrin::ResponseOfInvite::INVITE_ACCEPT);
  // A table must not be locked: it may be the player's turn.
  auto answer = co_await (LocatorHelper::IsLobby() ? AskLobby(request)
                                                   : NetworkHelper::SendToLobbyServer(request));
  // After a refusal, one that was accepted before it still holds, and those behind it wait.
  const bool isAccepted =
      answer->errorCode == 0 && answer->status == Kavrin::ResponseOfInvite::INVITE_ACCEPT;
  // This must be stored before the next call, which does nothing for an acceptance while
  // AcceptinvitationInfo is empty.
  if (isAccepted) Managers::Data().GameRoom().AcceptinvitationInfo = invitation;
  ConfirmInviteFriendlyGame_Ans(*answer);
  // Members may be touched only while the popup exists. Clearing the queue along with the card
  // lets ShowAlramTask close the popup; after a refusal only the card goes, and the next one is
  // shown.
  if (!IsDestroyed()) {
    if (isAccepted) _InvitationQueue.clear();
    _currentInvitationCard.reset();
  }
  if (isAccepted && param) param->cts.Cancel();
}

void Popup_Friends_Alarm::ConfirmInviteFriendlyGame_Ans(
    const Kavrin::Lobby::ConfirmInviteFriendlyGame_Ans& ans) {
  Held<Kavrin::InvitationCard>& accepted = Managers::Data().GameRoom().AcceptinvitationInfo;
  if (ans.errorCode != 0) {
    DebugLog::KELog(Format("친구 초대 수락 에러 {0}", ans.errorCode));
    return Dialogs::ShowErrorCode(ans.errorCode);
  }
  // Only an acceptance with a stored invitation moves the player; other answers end here without a
  // message.
  if (ans.status != Kavrin::ResponseOfInvite::INVITE_ACCEPT || !accepted) return;
  if (LocatorHelper::IsLobby()) {
    const bool isChips =
        ans.invitation.roomType == Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD_FRIEND;
    Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveFriendInGame{
        .GameCode = ans.invitation.gameCode,
        .ChannelMode = static_cast<QuickMenuLinkMgr::ChannelSide>(isChips ? 1 : 0),
        .InvitationCardGame = ans.invitation});
    // The quick link carries the invitation from here, so the stored one is dropped. In a game it
    // stays stored when the scene gets its message.
    accepted = nullptr;
  } else if (LocatorHelper::IsInGame()) {
    Managers::Data().GameRoom().AcceptMoveRoomInfo = nullptr;  // he has chosen another room since
    Managers::Context().SceneRoot->object->SendMessage("ConfirmInviteFriendlyGame_Accept");
  }
}

void Popup_Friends_Alarm::OnButtonBlock() {
  // Tested here as well as in Decline, so that a press during a request doesn't flip the check
  // mark.
  if (!CanAnswer()) return;
  Image_BlockCheck->SetActive(!Image_BlockCheck->IsActiveSelf());
  Decline(Kavrin::ResponseOfInvite::INVITE_BLOCK);
}

void Popup_Friends_Alarm::Decline(Kavrin::ResponseOfInvite response) {
  // The handle marks the answer as under way, so a second press is dropped until the first request
  // is done.
  if (CanAnswer()) answering_ = StartRoutine(SendRefusal(response));
}

Routine Popup_Friends_Alarm::SendRefusal(Kavrin::ResponseOfInvite response) {
  // Decline has made sure there is a card, and the loop keeps it while answering_ is set. It is
  // reset whatever the server replies, which brings up the next invitation.
  co_await NetworkHelper::SendToLobbyServer(ResponseTo(*_currentInvitationCard, response));
  _currentInvitationCard.reset();
}

}  // namespace client
