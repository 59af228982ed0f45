// PopupFriendMsg: the tabs of friends, connected players, search results and blocked players.
#include "app/screen.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/friends/user_rows.h"

namespace client {

namespace {
using UserTab = PopupFriendMsg::UserListTapType;
constexpr int kShortestSearch = 2;
}  // namespace

// --- the list -----------------------------------------------------------------------------------

void PopupFriendMsg::SetDataList(BuddyList list, int page) {
  if (IsOn(UserTab::Msg)) return;
  const bool isFirstPage = page < 1;
  const bool isWholePage = std::ssize(list) >= MAX_RECIEVE_DATA_NUM;
  const size_t known = isFirstPage ? 0 : CurrentInfoList.size();
  if (!list.empty()) CurPage = page;
  if (isFirstPage)
    CurrentInfoList = std::move(list);
  else
    AddNewBuddies(CurrentInfoList, list);
  mayHaveMoreUsers_ = isWholePage && CurrentInfoList.size() > known;

  const std::string count = Format("{0} / 100", CurrentInfoList.size());
  if (IsOn(UserTab::FriendList)) {
    SortFriendList();
    MyFriendList = CurrentInfoList;
    TxtFriendCount->text = count;
  } else if (IsOn(UserTab::BlockList)) {
    BlockUserList = CurrentInfoList;
    TxtBlockCount->text = count;
  } else {
    if (SortDropDown->Value() == 0) SortFriendList();
    PutMeFirst();
  }

  NoMsgNotice->SetActive(false);
  btnDeleteAll->interactable = true;
  if (isFirstPage) ShowFirstPageNotices();
  ListViewUser->SetListItemCount(UserRowCount(), isFirstPage);
  ListViewUser->RefreshAllShownItem();
}

void PopupFriendMsg::ShowFirstPageNotices() {
  if (!CurrentInfoList.empty()) {
    if (IsOn(UserTab::FindUser)) FindUserNotice->SetActive(false);
  } else if (IsOn(UserTab::FriendList)) {
    ShowNotice("FRIENDMSG_UI_NOTICE_NO_FRIEND");
  } else if (IsOn(UserTab::ConnectList)) {
    ShowNotice("FRIENDMSG_UI_NOTICE_NO_FINDUSER");
  } else if (IsOn(UserTab::BlockList)) {
    ShowNotice("FRIENDMSG_UI_NOTICE_NO_BLOCKUSER");
    btnDeleteAll->interactable = false;
  }
}

void PopupFriendMsg::PutMeFirst() {
  auto me = std::ranges::find(CurrentInfoList, MyInfo::Instance().PID(), &Buddy_Info::playerId);
  if (me != CurrentInfoList.end()) std::rotate(CurrentInfoList.begin(), me, me + 1);
}

// A row of the block list holds two players.
int PopupFriendMsg::UserRowCount() const {
  const int players = static_cast<int>(CurrentInfoList.size());
  return IsOn(UserTab::BlockList) ? (players + 1) / 2 : players;
}

Ref<LoopListItem> PopupFriendMsg::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (index < 0 || index >= UserRowCount()) return {};
  const auto at = static_cast<size_t>(index);
  if (IsOn(UserTab::BlockList)) {
    Ref<LoopListItem> row = list->NewItem("BlockUserInfo");
    const size_t right = 2 * at + 1;
    row->GetComponent<BlockUserInfo>()->SetInfo(
        CurrentInfoList[2 * at],
        right < CurrentInfoList.size() ? &CurrentInfoList[right] : nullptr);
    return row;
  }
  Ref<LoopListItem> row =
      list->NewItem(IsOn(UserTab::ConnectList) ? "ConnectUserInfo" : "FriendInfo");
  row->GetComponent<VPUserInfo>()->SetInfo(CurrentInfoList[at], MyFriendList,
                                           IsManageMode && !IsOn(UserTab::FindUser));
  if (CheckUserListNextPage(index)) RequestUserPage(std::max(CurPage, 0) + 1);  // -1 is page 0 too
  return row;
}

bool PopupFriendMsg::CheckUserListNextPage(int index) const {
  return (IsOn(UserTab::ConnectList) || IsOn(UserTab::FindUser)) && CurPage == NextPage &&
         mayHaveMoreUsers_ && index + 1 == std::ssize(CurrentInfoList);
}

void PopupFriendMsg::RequestUserPage(int page) {
  NextPage = page;
  StartRoutine(FriendMsgExceptionHandler::TryCatchFriendMsgException(LoadUserPage(page)));
}

// A refused page leaves CurPage behind NextPage, which ends the paging. One that got no answer is
// asked for again.
Routine PopupFriendMsg::LoadUserPage(int page) {
  try {
    co_await (
        IsOn(UserTab::FindUser)
            ? FriendMsgTask::GetFindUserTask(searchedName, page, GetBuddySort())
            : FriendMsgTask::GetConnectUserListTask(GetDropdownGameCode(), page, GetBuddySort()));
  } catch (const FriendManageErrorException&) {
    throw;
  } catch (...) {
    NextPage = CurPage;
    throw;
  }
}

BuddySort PopupFriendMsg::GetBuddySort() const {
  return SortOfOption(SortDropDown->Value()).value_or(BuddySort::BuddySort_GameMoney);
}

// --- the controls -------------------------------------------------------------------------------

void PopupFriendMsg::OnClickFriendManage() {
  IsManageMode = !IsManageMode;
  TxtManageMode->text = LocalizeWapper::GetString(IsManageMode ? "FRIENDMSG_UI_CANCEL"
                                                               : "FRIENDMSG_UI_FRIEND_MANAGE");
  if (!IsOn(UserTab::FriendList)) return;
  for (const Ref<FriendInfo>& row : ShownRows<FriendInfo>(ListViewUser))
    row->SetManageMode(IsManageMode);
}

void PopupFriendMsg::OnClickBlockDeleteAll() {
  std::vector<std::string> pids;
  for (const Buddy_Info& info : CurrentInfoList) pids.push_back(info.playerId);
  if (!pids.empty()) StartFriendTask(FriendMsgTask::UserBlockDeleteTask(std::move(pids)));
}

void PopupFriendMsg::OnClickFindUser() {
  if (text::Length(InputFindUser->GetText()) < kShortestSearch)
    return Managers::Popup().ShowAlramPopup(
        LocalizeWapper::GetString("FRIENDMSG_FIND_USER_MIN_STRING"));
  searchedName = InputFindUser->GetText();
  CurPage = 0;
  RequestUserPage(0);
}

void PopupFriendMsg::OnValueChangedLocation() {
  CurPage = -1;
  CurrentInfoList.clear();  // a refusal must not leave the players of another game
  ListViewUser->SetListItemCount(0);
  RequestUserPage(-1);
}

void PopupFriendMsg::OnValueChangedSort(int value) {
  LogInfo(ToText(value));
  if (IsOn(UserTab::FriendList))
    SetDataList(MyFriendList, 0);
  else if (IsOn(UserTab::ConnectList))
    OnValueChangedLocation();
  else if (IsOn(UserTab::FindUser) && text::Length(InputFindUser->GetText()) >= kShortestSearch)
    OnClickFindUser();
}

void PopupFriendMsg::OnValueChangedFindUser(const std::string& text) {
  btnFindUser->interactable = !text.empty();
}

// --- changed relations --------------------------------------------------------------------------

void PopupFriendMsg::AddFriend(const BuddyList& infoList) {
  AddNewBuddies(MyFriendList, infoList);
  ShowChangedFriends();
}

void PopupFriendMsg::RemoveFriend(const std::vector<std::string>& pidList) {
  for (const std::string& pid : pidList) RemoveBuddy(MyFriendList, pid);
  ShowChangedFriends();
}

void PopupFriendMsg::AddBlockUser(const BuddyList& list) {
  AddNewBuddies(BlockUserList, list);
  for (const Buddy_Info& info : list) {
    RemoveBuddy(MyFriendList, info.playerId);
    SetRoomType(info.playerId, kMessageOfBlocked);
    if (OtherInfo && OtherInfo->playerId == info.playerId) OtherInfo->type = info.type;
  }
  if (IsOn(UserTab::BlockList))
    SetDataList(BlockUserList, 0);
  else
    ShowChangedFriends();
}

void PopupFriendMsg::RemoveBlockUser(const std::vector<std::string>& pidList) {
  for (const std::string& pid : pidList) {
    RemoveBuddy(BlockUserList, pid);
    SetRoomType(pid, 0);
    if (OtherInfo && OtherInfo->playerId == pid) OtherInfo->type = 0;
  }
  if (IsOn(UserTab::BlockList))
    SetDataList(BlockUserList, 0);
  else if (!IsOn(UserTab::FriendList))
    ShowChangedFriends();
}

void PopupFriendMsg::SetRoomType(std::string_view pid, int type) {
  if (MsgRoom room = FindRoom(pid)) room->MsgInfo.type = type;
}

void PopupFriendMsg::ShowChangedFriends() {
  if (IsOn(UserTab::FriendList)) {
    SetDataList(MyFriendList, 0);
  } else if (IsOn(UserTab::Msg)) {
    ListViewMsgRoom->RefreshAllShownItem();
    ListViewMsgItem->RefreshAllShownItem();
    SetMsgDialogue();
  } else if (!IsOn(UserTab::BlockList)) {
    ListViewUser->RefreshAllShownItem();
  }
}

}  // namespace client
