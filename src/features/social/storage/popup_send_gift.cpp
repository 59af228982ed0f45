/*
 * Lets the player choose a friend for a gift, confirm the choice and see the result. Open loads
 * the friends and shows the list; a click on a row starts OnSendGift, which asks for confirmation,
 * sends the request and then shows the notice. Each step runs only if the one before succeeded, so
 * a declined question or a refused request leaves the list open for another choice. The two
 * dialogs share their layout through SendGiftDialog and differ in how they report being closed.
 */
#include "features/social/storage/popup_send_gift.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/loop_list_view.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/storage/inventory_exception_handler.h"
#include "features/social/storage/inventory_tasks.h"
#include "protocol/Kavrin/Lobby/SendGift_Req.h"

namespace client {

// --- the list of friends ------------------------------------------------------------------------

FIELDS(PopupSendGift, _txtTitle, _txtDetail, _sortDropDown, _listViewUser, _closeButton)

Routine PopupSendGift::Open(int64_t itemSeq, std::string itemName) {
  BuddyList friends;
  {
    // The inner block ends the busy state as soon as the friends are loaded, before the wait for
    // the popup to close.
    BusyScope busy;
    friends = co_await FriendMsgTask::LoadAllFriends();
  }
  RemoveBuddy(friends, MyInfo::Instance().PID());
  auto fill = [=](PopupSendGift& popup) { popup.SetData(friends, itemSeq, itemName); };
  co_await Dialogs::ShowUntilGone<PopupSendGift>(fill, POPUP_DEPTH::STAGE_00);
}

void PopupSendGift::SetData(BuddyList list, int64_t itemSeq, std::string itemName) {
  CurrentInfoList = std::move(list);
  _itemSequence = itemSeq;
  _itemName = std::move(itemName);
}

void PopupSendGift::OnStarted() {
  Base::OnStarted();
  _closeButton->onClick.Add(this, &PopupSendGift::OnClickClose);
  _sortDropDown->onValueChanged.Add(this, &PopupSendGift::OnValueChangedSort);
  _txtTitle->text = LocalizeWapper::GetString("INVENTORY_ITEM_SEND_GIFT_TITLE");
  _txtDetail->text = LocalizeWapper::Format("INVENTORY_ITEM_SEND_GIFT_FRIEND_LIST_DESC", _itemName);
  SetSortOptions(*_sortDropDown);
  // Starts with no rows; RefreshListView sets the real count once the friends are sorted, so the
  // sort options must be in place before it.
  _listViewUser->Init(0, this, &PopupSendGift::OnGetItemByIndex);
  RefreshListView();
}

BuddySort PopupSendGift::SortCategory() const {
  return SortOfOption(_sortDropDown->Value()).value_or(BuddySort::BuddySort_Update);
}

void PopupSendGift::RefreshListView(const BuddyList& list) {
  // With the default empty list nothing is added and the call just sorts and counts again, which
  // is what a change of the sort option needs.
  AddNewBuddies(CurrentInfoList, list);
  SortFriendList(SortCategory());
  _listViewUser->SetListItemCount(static_cast<int>(CurrentInfoList.size()));
}

Ref<LoopListItem> PopupSendGift::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (index < 0 || index >= std::ssize(CurrentInfoList)) return {};
  const Buddy_Info& info = CurrentInfoList[index];
  if (info.playerId == MyInfo::Instance().PID()) return {};
  Ref<LoopListItem> row = list->NewItem("PopupSendGiftItem");
  row->GetComponent<PopupSendGiftItem>()->SetInfo(
      info, CurrentInfoList, [this](const std::string& id, const std::string& nickName) {
        Forget(OnSendGift(id, nickName));
      });
  return row;
}

Routine PopupSendGift::OnSendGift(std::string id, std::string nickName) {
  // Sequence and name are copied before the first wait, because the list popup may be gone by the
  // time a dialog is answered. No member is read after that.
  const int64_t seq = _itemSequence;
  const std::string itemName = _itemName;
  // The reference is tested when the notice closes, so a list that has already gone is left alone.
  const std::function<void()> closeList = [self = Ref<PopupSendGift>(this)] {
    if (self) self->ClosePopup();
  };
  if (!co_await PopupSendGiftConfirm::Open(seq, itemName, nickName)) co_return;
  if (!co_await ConfirmSendGift(seq, id)) co_return;
  co_await PopupSendGiftResult::Open(nickName, itemName, closeList);
}

Task<Msg<Kavrin::Lobby::SendGift_Ans>> PopupSendGift::ConfirmSendGift(int64_t seq,
                                                                      std::string playerId) {
  Kavrin::Lobby::SendGift_Req request;
  request.seq = seq;
  request.receiver_PlayerID = std::move(playerId);
  auto answer = co_await AskLobby(request);
  if (answer->errorCode == 0) co_return answer;
  InventoryExceptionHandler::OnSendGiftErrorException(SendGiftErrorException(answer->errorCode));
  co_return nullptr;
}

FIELDS(PopupSendGiftItem, SendGiftBtn)
METHODS(PopupSendGiftItem, OnClickSendGift)

void PopupSendGiftItem::SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool) {
  ShowPlayer(info, info.avatarCode);
  if (IsMyFriend(info.playerId, myFriendList)) ShowRelation(true);
  SendGiftBtn->SetActive(true);
}

void PopupSendGiftItem::SetInfo(const Buddy_Info& info, const BuddyList& myFriendList,
                                SendCallback onSendGift) {
  // The other overload fills the row; the flag is ignored there. The callback is replaced each
  // time, so a row used again calls the current one.
  SetInfo(info, myFriendList, false);
  _onClickSendGift = std::move(onSendGift);
}

void PopupSendGiftItem::OnClickSendGift() {
  if (_onClickSendGift) _onClickSendGift(Info->playerId, Info->nickName);
}

// --- the dialogs --------------------------------------------------------------------------------

FIELDS(SendGiftDialog, _txtTitle, _txtDetail, _confirmButton, _closeButton)
FIELDS(PopupSendGiftConfirm)
FIELDS(PopupSendGiftResult)

void SendGiftDialog::Show(std::string detail) {
  _txtTitle->text = LocalizeWapper::GetString("INVENTORY_ITEM_SEND_GIFT_TITLE");
  _txtDetail->text = std::move(detail);
  _confirmButton->onClick.Add(this, &SendGiftDialog::OnClick_Confirm);
  _closeButton->onClick.Add(this, &SendGiftDialog::OnClickClose);
}

Task<bool> PopupSendGiftConfirm::Open(int64_t seq, std::string itemName, std::string nickName) {
  // The popup receives a copy, and the wait below relies on both copies sharing one result.
  Completion<bool> isConfirmed;
  auto param = RequestPopup<PopupSendGiftConfirm>(POPUP_DEPTH::STAGE_03, [=](auto& popup) {
    popup.Init(nickName, itemName);
    popup._isConfirmed = isConfirmed;
    LogInfo(Format("SEQ = {0}", seq));
  });
  // Waiting for the answer alone would never end if the popup went away by some path other than
  // its two buttons.
  co_await Until([&] { return isConfirmed.IsDone() || param->Gone.IsDone(); });
  // Relies on the first value being kept: after a confirmation this must not turn true into false.
  isConfirmed.Set(false);  // closed without an answer
  co_return co_await isConfirmed;
}

void PopupSendGiftConfirm::Init(std::string_view nickName, std::string_view itemName) {
  Show(LocalizeWapper::Format("TEXT_SERVER_SEND_GIFT_CONFIRM", nickName, itemName));
}

void PopupSendGiftConfirm::OnClickClose() {
  _isConfirmed.Set(false);
  PopupBase::OnClickClose();
}

void PopupSendGiftConfirm::OnClick_Confirm() {
  _isConfirmed.Set(true);
  // Calls the base version on purpose: this class's own OnClickClose would report a refusal.
  PopupBase::OnClickClose();
}

Routine PopupSendGiftResult::Open(std::string nickName, std::string itemName,
                                  std::function<void()> onClose) {
  return OpenPopup<PopupSendGiftResult>(POPUP_DEPTH::STAGE_03, [=](auto& popup) {
    popup.Init(nickName, itemName);
    popup._onClose = onClose;
  });
}

void PopupSendGiftResult::Init(std::string_view nickName, std::string_view itemName) {
  Show(LocalizeWapper::Format("TEXT_SERVER_SEND_GIFT_RESULT", nickName, itemName));
}

void PopupSendGiftResult::OnClickClose() {
  // The callback is taken out before closing, so it runs at most once and is held locally,
  // independent of the popup's own state once that closes.
  const auto onClose = std::exchange(_onClose, nullptr);
  PopupBase::OnClickClose();
  if (onClose) onClose();
}

void PopupSendGiftResult::OnClick_Confirm() {
  // Same order as in OnClickClose: take the callback, close the notice, then call it, which closes
  // the list beneath.
  const auto onClose = std::exchange(_onClose, nullptr);
  Managers::Popup().ClosePopup(this);
  if (onClose) onClose();
}

}  // namespace client
