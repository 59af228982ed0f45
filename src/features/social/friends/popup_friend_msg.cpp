/*
 * Opens the friends popup, wires its lists and inputs, and moves it from tab to tab. The friend
 * list and the count of free messages are fetched before the popup is requested, so Init and the
 * first tab start with real data. A tab change runs in a fixed order: report the conversation that
 * was read, store the new tab, reset the shared state, then show the tab's own parts and load its
 * list. OtherInfo carries a chosen partner across that change and is dropped on the tabs other
 * than messages.
 */
#include "features/social/friends/popup_friend_msg.h"

#include "app/data/game_code.h"
#include "app/popups/busy_scope.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "features/shop/vip_datas.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ntf.h"
#include "protocol/Kavrin/Lobby/UserRemainDailyFreeMessageCount_Req.h"

namespace client {

FIELDS(PopupFriendMsg, TapGroup, UserListContens, MsgContents, NoMsgNotice, txtNoMessageNotice,
       TxtFriendCount, TxtBlockCount, TxtManageMode, TxtOtherNickName, TxtMsgInputField,
       TxtMsgSendBtn, ImgFriendIcon, FriendManageRoot, MsgRoomDeleteModeRoot, MsgRoomDeleteBtn,
       BlockDeleteAllRoot, btnDeleteAll, MsgReportBtn, MsgReportBtnCancel, MsgBlockBtn,
       MsgBlockCancelBtn, MsgNotice, MsgReportNotice, MsgSendBoxRoot, InputFindUser, btnFindUser,
       LocationDropDown, SortDropDown, FindUserField, FindUserNotice, InputChatMsg, btnMessageSend,
       ListViewUser, ListViewMsgRoom, ListViewMsgItem, DeleteAllSelect)
METHODS(PopupFriendMsg, OnClickListTap, OnClickFriendManage, OnClickBlockDeleteAll, OnClickFindUser,
        OnValueChangedLocation, OnValueChangedSort, OnClickBlockAdd, OnClickBlockDelete,
        OnCliCkReportMode, OnClickSendMsg, OnClickMsgRoomDeleteMode, OnClickMsgRoomAllSelect,
        OnClickMsgRoomDeleteModeCancel, OnClickMsgRoomDelete, OnClickMsgDeleteAll)

namespace {

// The options of the game filter, with the codes that the server takes for them.
constexpr std::pair<std::string_view, int> kLocations[] = {
    {"FRIENDMSG_UI_LOBBY", 0},
    {"FRIENDMSG_UI_SLOT", GAME_CODE_SLOT},
    {"FRIENDMSG_UI_BACCARAT", GAME_CODE_BACCARAT},
    {"FRIENDMSG_UI_BLACKJACK", GAME_CODE_BLACKJACK},
    {"FRIENDMSG_UI_TAISAI", GAME_CODE_TAISAI},
    {"FRIENDMSG_UI_BADDUCKI", GAME_CODE_BADUKI},
    {"FRIENDMSG_UI_7POKER", GAME_CODE_POKER},
    {"FRIENDMSG_UI_NEWPOKER", GAME_CODE_NEWPOKER},
    {"FRIENDMSG_UI_HOLDEM", GAME_CODE_HOLDEM}};

}  // namespace

void PopupFriendMsg::Open(std::optional<Buddy_Info> otherInfo) {
  StartFriendTask(OpenAsync(std::move(otherInfo)));
}

Routine PopupFriendMsg::OpenAsync(std::optional<Buddy_Info> otherInfo) {
  BusyScope busy;
  const BuddyList friends = co_await FriendMsgTask::LoadAllFriends();
  auto free = co_await NetworkHelper::SendToLobbyServer(
      Kavrin::Lobby::UserRemainDailyFreeMessageCount_Req());
  // The popup is requested, not awaited, so this routine may end before the callback runs. The
  // callback therefore holds copies of the friends, the answer and the partner.
  RequestPopup<PopupFriendMsg>(POPUP_DEPTH::STAGE_00, [=](PopupFriendMsg& popup) {
    popup.Init(free->remainCount);
    popup.SetDataList(friends, 0);
    // The block list is not waited for. Until its answer fills BlockUserList, IsBlock says false
    // for a blocked player too.
    StartFriendTask(FriendMsgTask::GetBlockUserListTask());
    // This has to follow Init, because the switch to the message tab reaches OnClickListTap
    // through the listener that Init adds.
    if (otherInfo) popup.InitSendMsgMode(*otherInfo);
  });
}

Ref<PopupFriendMsg> PopupFriendMsg::Find() {
  return Managers::Popup().GetPopupScrpit<PopupFriendMsg>(PopupName);
}

void PopupFriendMsg::Init(int remainFreeMsgCount) {
  const auto* benefit = Managers::Data().VIP().GetVIPGradeBenefit(MyInfo::Instance().GetVipGrade());
  CurFreeMsgCount = remainFreeMsgCount;
  // A grade without a benefit entry gets a maximum of 20 free messages.
  MaxFreeMsgCount = benefit ? benefit->freeMessageCount : 20;
  CurrentInfoList.clear();
  // The three lists start with no rows. Their callbacks build a row by index once a count has been
  // set.
  ListViewUser->Init(0, this, &PopupFriendMsg::OnGetItemByIndex);
  ListViewMsgRoom->Init(0, this, &PopupFriendMsg::OnGetItemByIndexChatRoom);
  ListViewMsgItem->Init(0, this, &PopupFriendMsg::OnGetItemByIndexChatItem);
  InitUIText();
  ListViewMsgItem->onEndDrag.Add(this, &PopupFriendMsg::OnEndDrag_Messages);
  InputChatMsg->onValueChanged.Add(this, &PopupFriendMsg::OnValueChanged);
  InputFindUser->onValueChanged.Add(this, &PopupFriendMsg::OnValueChangedFindUser);
  // The tab is set before the listener is added, so this first setting loads nothing. The caller
  // fills the friend list itself with SetDataList.
  TapGroup->SetTabState(static_cast<int>(ListTapType));
  TapGroup->AddTabChangeEventListener([this](int tab, int) { OnClickListTap(tab); });
}

void PopupFriendMsg::InitUIText() {
  LocationDropDown->ClearOptions();
  // The options are added in the order of kLocations, because GetDropdownGameCode uses the chosen
  // position as an index into that table.
  for (const auto& [key, gameCode] : kLocations)
    LocationDropDown->AddOptions({LocalizeWapper::GetString(key)});
  SetSortOptions(*SortDropDown);
  TxtManageMode->text = LocalizeWapper::GetString("FRIENDMSG_UI_FRIEND_MANAGE");
  TxtOtherNickName->text.clear();
}

int PopupFriendMsg::GetDropdownGameCode() const {
  const int option = LocationDropDown->Value();
  // Option 1 gives GAME_CODE_SLOT. The table has nine entries, so a value of 9 or more falls back
  // to 0, the same code as the lobby option.
  return option < std::ssize(kLocations) ? kLocations[option].second : 0;
}

void PopupFriendMsg::OnEnabled() {
  Base::OnEnabled();
  NetworkBroadcaster::On<Kavrin::Lobby::Message_Send_Ntf>().AddUntilDisabled(
      this, [this](client::Msg<Kavrin::Lobby::Message_Send_Ntf> ntf) { Message_Send_Ntf(*ntf); });
}

// OtherInfo must be set before the tab is loaded. With the message tab already shown,
// OnClickListTap would return at once, so the conversation is reloaded directly and the read
// report is sent here. From another tab, the tab change does both.
void PopupFriendMsg::InitSendMsgMode(const Buddy_Info& receiveBuddyInfo) {
  const bool isOpen = IsOn(UserListTapType::Msg);  // a message has brought the tab meanwhile
  if (isOpen) ReportPendingRead();
  OtherInfo = receiveBuddyInfo;
  if (isOpen)
    InitMsgModeAsync();
  else
    TapGroup->SetTabIndex(static_cast<int>(UserListTapType::Msg));
}

void PopupFriendMsg::OnClickListTap(int num) {
  // Choosing the current tab again changes nothing, so its list and an open conversation stay as
  // they are.
  if (IsOn(UserListTapType{num})) return;
  ReportPendingRead();
  ListTapType = UserListTapType{num};
  ResetForTab();
  // The message tab keeps OtherInfo, since InitSendMsgMode may just have set it. The sort order
  // goes back to the first option silently, so that no handler sorts a list about to be replaced.
  if (!IsOn(UserListTapType::Msg)) {
    OtherInfo.reset();
    SortDropDown->SetValueWithoutNotify(0);
  }
  switch (ListTapType) {
    case UserListTapType::FriendList:
      FriendManageRoot->SetActive(true);
      // The friends are already held in MyFriendList, so this tab needs no request.
      SetDataList(MyFriendList, 0);
      return OnClickFriendManage();  // turns the manage mode off
    case UserListTapType::Msg:
      UpdateMessageSendButton(false);
      UserListContens->SetActive(false);
      SetReportMode(false);
      SetRoomDeleteMode(false);
      return InitMsgModeAsync();
    case UserListTapType::ConnectList:
      // The filter is reset without a notification and its handler is called by hand, so the
      // handler also runs when the value was 0 before.
      LocationDropDown->SetValueWithoutNotify(0);
      LocationDropDown->object->SetActive(true);
      return OnValueChangedLocation();
    case UserListTapType::FindUser:
      FindUserField->SetActive(true);
      return FindUserNotice->SetActive(true);
    case UserListTapType::BlockList:
      SortDropDown->object->SetActive(false);
      BlockDeleteAllRoot->SetActive(true);
      return StartFriendTask(FriendMsgTask::GetBlockUserListTask());
  }
}

void PopupFriendMsg::ResetForTab() {
  IsMsgRoomDeleteMode = IsReportMode = false;
  // The manage mode starts as true because the friend tab then calls OnClickFriendManage, which is
  // to leave it off.
  IsManageMode = isRecieveMessageRoomData = true;
  CurPage = NextPage = recieveMessageRoomDataCnt = 0;
  // Until the tab's own list arrives, "unblock all" must not act on the former tab's players.
  CurrentInfoList.clear();
  InputFindUser->SetText("");
  btnFindUser->interactable = false;
  TxtFriendCount->text = TxtBlockCount->text = "0 / 100";
  for (const Ref<SceneObject>& part : {MsgContents, FriendManageRoot, BlockDeleteAllRoot,
                                       FindUserField, NoMsgNotice, LocationDropDown->object})
    part->SetActive(false);
  UserListContens->SetActive(true);
  SortDropDown->object->SetActive(true);
  // The view must drop its rows together with CurrentInfoList, or it could ask for an index that
  // the emptied list no longer has.
  ListViewUser->SetListItemCount(0);
}

void PopupFriendMsg::ShowNotice(std::string_view key) {
  NoMsgNotice->SetActive(true);
  txtNoMessageNotice->text = LocalizeWapper::GetString(key);
}

// The pid is taken out before the request starts, so a second call sends nothing: leaving a
// conversation for another tab and then closing the popup gives one report. The request is
// detached because the popup may be gone before it ends.
void PopupFriendMsg::ReportPendingRead() {
  if (!lastReadUserPid.empty())
    Forget(FriendMsgTask::MessageReadTask(std::exchange(lastReadUserPid, {})));
}

void PopupFriendMsg::OnClickClose() {
  ReportPendingRead();
  Base::OnClickClose();
}

}  // namespace client
