#pragma once
// Passing a gift of the storage box on to a friend. All limits are the server's.
#include "app/popups/popup_base.h"
#include "features/social/friends/buddy_list.h"
#include "features/social/friends/user_rows.h"

namespace Kavrin::Lobby {
struct SendGift_Ans;
}

namespace client {

// The friends to choose from.
class PopupSendGift : public PopupBase {
  COMPONENT(PopupSendGift, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupSendGift";
  Ref<Text> _txtTitle, _txtDetail;
  Ref<Dropdown> _sortDropDown;
  Ref<LoopListView> _listViewUser;
  Ref<Button> _closeButton;
  BuddyList CurrentInfoList;

  static Routine Open(int64_t itemSeq, std::string itemName);  // ends when it has closed
  void SetData(BuddyList list, int64_t itemSeq, std::string itemName);
  void RefreshListView(const BuddyList& list = {});  // adds those that are not listed yet
  BuddySort SortCategory() const;
  void SortFriendList(BuddySort sort) { SortBuddies(CurrentInfoList, sort); }
  void OnValueChangedSort(int) { RefreshListView(); }
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  Routine OnSendGift(std::string id, std::string nickName);
  // Null after a refusal, which it has shown.
  static Task<Msg<Kavrin::Lobby::SendGift_Ans>> ConfirmSendGift(int64_t seq, std::string playerId);

 protected:
  void OnStarted() override;

 private:
  int64_t _itemSequence = 0;
  std::string _itemName;
};

class PopupSendGiftItem : public UserRow {
  COMPONENT(PopupSendGiftItem, UserRow)
 public:
  using SendCallback = std::function<void(const std::string& id, const std::string& nickName)>;
  Ref<SceneObject> SendGiftBtn;

  void SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool isManageMode) override;
  void SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, SendCallback onSendGift);
  void OnClickSendGift();

 private:
  SendCallback _onClickSendGift;
};

// What the question before sending and the notice after it have in common.
class SendGiftDialog : public PopupBase {
  COMPONENT(SendGiftDialog, PopupBase)
 public:
  Ref<Text> _txtTitle, _txtDetail;
  Ref<Button> _confirmButton, _closeButton;

  virtual void OnClick_Confirm() = 0;

 protected:
  void Show(std::string detail);
};

class PopupSendGiftConfirm : public SendGiftDialog {
  COMPONENT(PopupSendGiftConfirm, SendGiftDialog)
 public:
  static constexpr char PopupName[] = "PopupSendGiftConfirm";

  // Whether the player has confirmed.
  static Task<bool> Open(int64_t seq, std::string itemName, std::string nickName);
  void Init(std::string_view nickName, std::string_view itemName);
  void OnClickClose() override;
  void OnClick_Confirm() override;

 private:
  Completion<bool> _isConfirmed;
};

class PopupSendGiftResult : public SendGiftDialog {
  COMPONENT(PopupSendGiftResult, SendGiftDialog)
 public:
  static constexpr char PopupName[] = "PopupSendGiftResult";

  // Ends as soon as the popup is there.
  static Routine Open(std::string nickName, std::string itemName, std::function<void()> onClose);
  void Init(std::string_view nickName, std::string_view itemName);
  void OnClickClose() override;
  void OnClick_Confirm() override;

 private:
  std::function<void()> _onClose;
};

}  // namespace client
