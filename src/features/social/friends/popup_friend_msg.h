#pragma once
#include "app/popups/popup_base.h"
#include "engine/ui/loop_list_view.h"
#include "features/social/friends/buddy_list.h"
#include "features/social/friends/message_rows.h"
#include "protocol/Kavrin/MessageAdminInfo.h"

namespace Kavrin::Lobby {
struct Message_Send_Ntf;
}

namespace client {

class UITabGroup;

// Friends, messages, connected players, search and the block list, a tab for each. The requests of
// FriendMsgTask find the open popup and hand it their results.
class PopupFriendMsg : public PopupBase {
  COMPONENT(PopupFriendMsg, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupFriendMsg";
  enum class UserListTapType : int { FriendList, Msg, ConnectList, FindUser, BlockList };

  Ref<UITabGroup> TapGroup;
  Ref<SceneObject> UserListContens, MsgContents, NoMsgNotice;
  Ref<Text> txtNoMessageNotice, TxtFriendCount, TxtBlockCount, TxtManageMode;
  Ref<Text> TxtOtherNickName, TxtMsgInputField, TxtMsgSendBtn;
  Ref<Image> ImgFriendIcon;
  Ref<SceneObject> FriendManageRoot, MsgRoomDeleteModeRoot, MsgRoomDeleteBtn, BlockDeleteAllRoot;
  Ref<SceneObject> MsgReportBtn, MsgReportBtnCancel, MsgBlockBtn, MsgBlockCancelBtn;
  Ref<SceneObject> MsgNotice, MsgReportNotice, MsgSendBoxRoot, FindUserField, FindUserNotice;
  Ref<Button> btnDeleteAll, btnFindUser, btnMessageSend;
  Ref<InputField> InputFindUser, InputChatMsg;
  Ref<Dropdown> LocationDropDown, SortDropDown;
  Ref<LoopListView> ListViewUser, ListViewMsgRoom, ListViewMsgItem;
  Ref<Toggle> DeleteAllSelect;

  UserListTapType ListTapType = UserListTapType::FriendList;
  BuddyList CurrentInfoList;  // of the tab that is shown
  BuddyList MyFriendList, BlockUserList;
  std::vector<MsgRoom> MsgRoomDataList;   // the administrator's room comes first
  std::vector<Message_Info> MsgItemList;  // of the open conversation, the oldest first
  std::optional<Buddy_Info> OtherInfo;    // its partner; none in the administrator's room

  // --- the frame (popup_friend_msg.cpp)
  static void Open(std::optional<Buddy_Info> otherInfo = {});  // with a partner: on his messages
  static Ref<PopupFriendMsg> Find();                           // none: it is not open
  void Init(int remainFreeMsgCount);
  void InitSendMsgMode(const Buddy_Info& receiveBuddyInfo);
  void OnClickListTap(int num);
  void OnClickClose() override;

  // --- the four lists of players (user_tabs.cpp)
  void SetDataList(BuddyList list, int page);  // pages from 1 on are appended
  void AddFriend(const BuddyList& infoList);
  void RemoveFriend(const std::vector<std::string>& pidList);
  void AddBlockUser(const BuddyList& list);
  void RemoveBlockUser(const std::vector<std::string>& pidList);
  bool IsBlock(std::string_view pid) const { return HasBuddy(BlockUserList, pid); }
  bool IsFriend(std::string_view pid) const { return HasBuddy(MyFriendList, pid); }
  void SortFriendList() { SortBuddies(CurrentInfoList, GetBuddySort()); }
  BuddySort GetBuddySort() const;
  int GetDropdownGameCode() const;
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  bool CheckUserListNextPage(int index) const;
  void OnClickFriendManage();
  void OnClickBlockDeleteAll();
  void OnClickFindUser();
  void OnValueChangedLocation();
  void OnValueChangedSort(int value);
  void OnValueChangedFindUser(const std::string& text);

  // --- the rooms and the conversation (message_lists.cpp)
  MsgRoom AddMsgRoom(const Message_Info& info, bool isFirstInsert);  // null: the partner has one
  MsgRoom AddMsgRoom(const Kavrin::MessageAdminInfo& info);
  MsgRoom UpdateMsgRoom(const Message_Info& info);  // null: the partner has none
  void DeleteMsgRoom(std::string_view pid);
  void DeleteAdminMsgRoom();
  void UpdateMessageRoomBg(const MsgRoom& roomData);  // makes it the selected room
  Ref<LoopListItem> OnGetItemByIndexChatRoom(Ref<LoopListView> list, int index);
  bool CheckMessageRoomListNextPage(int index) const;
  Task<int> LoadMessageRoomList(int recieveMessageRoom);  // the page after so many; gives its size
  void AddMessageItems(const std::vector<Message_Info>& messages, bool isMoveScroll);  // older ones
  void AddMessageItem(const Message_Info& info);
  Ref<LoopListItem> OnGetItemByIndexChatItem(Ref<LoopListView> list, int index);
  Routine ReloadMessages(std::string pid);
  void OnEndDrag_Messages();
  Message_Info* FindMessageData(int64_t seq);
  int FindMessageDataIndex(int64_t seq) const;  // -1: none
  void UpdateMessageItem(int64_t seq);

  // --- reading and writing (message_tab.cpp)
  void InitMsgModeAsync();
  void SelectMessageRoom(MsgRoom RoomData);
  void Message_Send_Ntf(const Kavrin::Lobby::Message_Send_Ntf& ntf);
  void SetMsgDialogue();
  void OnClickBlockAdd();
  void OnClickBlockDelete();
  void OnCliCkReportMode();
  void SetMsgSendInfo();
  void UpdateMessageSendButton(bool isEnable);
  void OnValueChanged(const std::string& text) { UpdateMessageSendButton(!text.empty()); }
  void OnClickSendMsg() { Forget(SendMsgAsync()); }  // its price counts also after closing

  // --- deleting (message_deletion.cpp)
  void OnClickMsgRoomDeleteMode();
  void OnClickMsgRoomAllSelect(bool isOn);
  void OnClickMsgRoomDeleteModeCancel();
  void OnClickMsgRoomDelete() { StartRoutine(MsgRoomDeleteAsync()); }
  void OnClickMsgDeleteAll() { StartRoutine(MsgDeleteAllAysnc()); }

 protected:
  void OnEnabled() override;

 private:
  template <class Row>
  static std::vector<Ref<Row>> ShownRows(const Ref<LoopListView>& list) {
    std::vector<Ref<Row>> rows;
    for (const Ref<LoopListItem>& item : list->ShownItems())
      if (Ref<Row> row = item->GetComponent<Row>()) rows.push_back(row);
    return rows;
  }
  bool IsOn(UserListTapType tab) const { return ListTapType == tab; }

  static Routine OpenAsync(std::optional<Buddy_Info> otherInfo);
  void InitUIText();
  void ResetForTab();
  void ShowNotice(std::string_view key);
  void ReportPendingRead();

  int UserRowCount() const;
  void ShowFirstPageNotices();
  void PutMeFirst();
  void RequestUserPage(int page);
  Routine LoadUserPage(int page);
  void ShowChangedFriends();
  void SetRoomType(std::string_view pid, int type);

  MsgRoom FindRoom(std::string_view pid) const;
  MsgRoom InsertRoom(const Message_Info& info, bool isFirstInsert);
  void ResetRoomListView();
  void ClearConversation();
  static std::vector<Message_Info> AsMessages(const std::vector<Kavrin::MessageAdminInfo>& infos);

  Routine LoadMessageTab(RoutineHandle former);
  Routine OpenPartnerConversation();
  Routine LoadAdminRoom(MsgRoom room);
  Routine LoadPartnerRoom(MsgRoom room);
  void SetAdminMessages(std::vector<Kavrin::MessageAdminInfo> infos);
  void ShowAdminConversation();
  void SetPartner(const MessagePartner& partner);
  void ShowMessageTabEmpty(bool isEmpty);
  void SetReportMode(bool isOn);
  Routine SendMsgAsync();
  void ShowSentMessage(const Message_Info& sent);

  void SetRoomDeleteMode(bool isOn);
  Routine MsgRoomDeleteAsync();
  MsgRoom RemoveDeletedRooms(const std::vector<std::string>& pids);
  Routine MsgDeleteAllAysnc();

  bool IsManageMode = false, IsReportMode = false, IsMsgRoomDeleteMode = false;
  int CurPage = 0, NextPage = 0;  // of the players: received, and requested
  bool mayHaveMoreUsers_ = false;
  std::string searchedName;  // whose further pages are asked for
  int CurFreeMsgCount = 0;   // left today; -1: no limit
  int MaxFreeMsgCount = 0;
  bool isRecieveMessageRoomData = true;  // there may be further rooms
  RoutineHandle loadingTab_, loadingRooms_;
  int recieveMessageRoomDataCnt = 0;  // without those that were added here
  int messageCurPage = 0, messageNextPage = 0;
  int messagesPerPage_ = 0;     // of the open conversation; 0: it has no older ones
  std::string lastReadUserPid;  // whose messages have yet to be reported as read
  std::vector<Kavrin::MessageAdminInfo> MessageAdminInfos;  // the newest first
};

}  // namespace client
