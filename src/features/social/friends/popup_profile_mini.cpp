/*
 * Fetches a player's profile and shows it as a card whose name, amounts and buttons depend on the
 * relation to that player. The answer is kept in _ans, which the click handlers read and a later
 * change of relation updates before the card is drawn again. Blocking and friend changes are sent
 * through FriendMsgTask, while a message closes the card and leads to the friends popup.
 */
#include "features/social/friends/popup_profile_mini.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "protocol/Kavrin/Lobby/MiniProfile_Info_Req.h"

namespace client {

using enum Kavrin::Lobby::BuddyType;

FIELDS(PopupProfileMini, _txtNickName, _imgVip, _txtVip, _txtFyxcoin, _txtPokerchip, _btnMessage,
       _btnBlock, _btnUnBlock, _btnAddFriend, _btnDelFriend)

void PopupProfileMini::Open(std::string pid, ForceDisableButtonType buttonType) {
  StartFriendTask(OpenAsync(std::move(pid), buttonType));  // tells of a silent server
}

Routine PopupProfileMini::OpenAsync(std::string pid, ForceDisableButtonType buttonType) {
  BusyScope busy;
  Kavrin::Lobby::MiniProfile_Info_Req request;
  request.targetPID = std::move(pid);
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0) co_return Dialogs::ShowErrorCode(answer->errorCode);
  const auto fill = [answer, buttonType](PopupProfileMini& card) {
    // The flags must be in place before SetData, which applies them to the buttons.
    card.disableButtonType = buttonType;
    card.SetData(*answer);
  };
  co_await OpenPopup<PopupProfileMini>(POPUP_DEPTH::DIALOG, fill);
}

void PopupProfileMini::OnStarted() {
  Base::OnStarted();
  _btnMessage->onClick.Add(this, &PopupProfileMini::OnBtnMessageClicked);
  _btnBlock->onClick.Add(this, &PopupProfileMini::OnBtnBlockClicked);
  _btnUnBlock->onClick.Add(this, &PopupProfileMini::OnBtnUnBlockClicked);
  _btnDelFriend->onClick.Add(this, &PopupProfileMini::OnBtnDelFriendClicked);
  _btnAddFriend->onClick.Add(this, &PopupProfileMini::OnBtnAddFriendClicked);
}

void PopupProfileMini::SetData(const Kavrin::Lobby::MiniProfile_Info_Ans& ans) {
  _ans = ans;
  _imgVip->sprite =
      Managers::AssetBundle().GetSprite("VPX_VIP_Icon", Format("Vip_Icon_{0}", ans.vipGrade));
  _txtVip->text = Format("VIP {0}", ans.vipGrade);
  // For a relation outside this range the name, the amounts and the relation's buttons are left as
  // they stand.
  if (Relation() >= BuddyType_None && Relation() <= BuddyType_Block) ShowRelation();

  // The flags can be combined: Message and Friend together are 5, and 5 & 1 and 5 & 4 are not zero
  // while 5 & 2 is, so the block button is left alone. This must come after ShowRelation, which
  // would enable the buttons again.
  auto isForcedOff = [&](ForceDisableButtonType flag) {
    return (static_cast<int>(disableButtonType) & static_cast<int>(flag)) != 0;
  };
  if (isForcedOff(ForceDisableButtonType::Message)) _btnMessage->interactable = false;
  if (isForcedOff(ForceDisableButtonType::Block)) _btnBlock->interactable = false;
  if (isForcedOff(ForceDisableButtonType::Friend))
    _btnAddFriend->interactable = _btnDelFriend->interactable = false;
}

void PopupProfileMini::SetData(std::string_view pid, Kavrin::Lobby::BuddyType buddyType) {
  // A change that concerns another player than the one on the card is ignored.
  if (_ans.playerId != pid) return;
  _ans.buddyType = static_cast<int>(buddyType);
  SetData(_ans);
}

// A stranger can be blocked, added or written to. A friend can be removed or written to, with the
// block button visible but disabled. For a blocked player only unblocking is enabled, and the add
// button is visible but disabled.
void PopupProfileMini::ShowRelation() {
  const bool isStranger = Relation() == BuddyType_None, isFriend = Relation() == BuddyType_Buddy,
             isBlocked = Relation() == BuddyType_Block;
  auto show = [](const Ref<Button>& button, bool isShown, bool isEnabled) {
    button->object->SetActive(isShown);
    if (isShown) button->interactable = isEnabled;
  };
  show(_btnBlock, !isBlocked, isStranger);
  show(_btnUnBlock, isBlocked, true);
  show(_btnAddFriend, !isFriend, isStranger);
  show(_btnDelFriend, isFriend, true);
  _btnMessage->interactable = isStranger || isFriend;

  // Strangers and blocked players appear with an altered name and dashes for both amounts; a
  // friend's are shown in full.
  const bool isMasked = isStranger || isBlocked;
  _txtNickName->text = isMasked ? Utils::String::GetNameChange(_ans.nickName) : _ans.nickName;
  _txtFyxcoin->text = isMasked ? "-" : Utils::Money::GetMoneyMarkString(_ans.money);
  _txtPokerchip->text = isMasked ? "-" : Utils::Money::GetMoneyMarkString(_ans.gold);
}

void PopupProfileMini::OnBtnMessageClicked() {
  if (Relation() == BuddyType_My || Relation() == BuddyType_Block) return;
  // The partner is built from the card's own answer, so the conversation can open without another
  // profile request. It is a local copy, and nothing is read from the card after it closes.
  Buddy_Info partner;
  partner.playerId = _ans.playerId;
  partner.nickName = _ans.nickName;
  partner.gold = _ans.gold;
  partner.gameMoney = _ans.money;
  partner.type = _ans.buddyType;
  ClosePopup();
  // An open friends popup is turned to this partner; otherwise a new one is loaded and receives
  // him once it is ready.
  if (auto popup = PopupFriendMsg::Find())
    popup->InitSendMsgMode(partner);
  else
    PopupFriendMsg::Open(partner);
}

void PopupProfileMini::OnBtnBlockClicked() {
  // The handlers check the stored relation again, so a click that no longer fits it sends no
  // request.
  if (Relation() == BuddyType_None || Relation() == BuddyType_Buddy)
    StartFriendTask(FriendMsgTask::UserBlockAddTask({_ans.playerId}));
}

void PopupProfileMini::OnBtnUnBlockClicked() {
  if (Relation() == BuddyType_Block)
    StartFriendTask(FriendMsgTask::UserBlockDeleteTask({_ans.playerId}));
}

void PopupProfileMini::OnBtnAddFriendClicked() {
  if (Relation() == BuddyType_None) StartFriendTask(FriendMsgTask::FriendAddTask({_ans.playerId}));
}

void PopupProfileMini::OnBtnDelFriendClicked() {
  if (Relation() == BuddyType_Buddy)
    StartFriendTask(FriendMsgTask::FriendDeleteTask({_ans.playerId}));
}

}  // namespace client
