#pragma once
// Inviting friends to the table: first a check of the friend's connection, then the invitation,
// whose time the row counts down.
#include "app/ui/massive_scroll_rect.h"
#include "engine/ui/describable.h"
#include "features/social/buddy_info_extention.h"
#include "features/social/table_invitation.h"
#include "tables/holdem/holdem_messages.h"

namespace Kavrin::Lobby {
struct Buddy_ConnectCheck_Ans;
struct InviteFriendlyGame_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

// A friend, and the course of his invitation, which goes on while his row is scrolled away.
struct HoldemBuddy : Buddy_InfoExtention {
  enum State { kIdle, kFailed, kArrived, kRunning };

  State InviteState() const;
  void Invite();
  void SetOnline() { TableInvitation::InviteIfAsked(*this); }
  void SetOffline();
  void FailInvite() { End(kFailed); }
  void EnterComplete() { End(kArrived); }
  void DropInvitation() { End(kIdle); }  // it can be sent again

 private:
  void End(State state);
};

// Shows a friend who is in view.
class HoldemBuddyInfoItem : public Component, public IScrollItem {
  COMPONENT(HoldemBuddyInfoItem, Component)
 public:
  std::shared_ptr<HoldemBuddy> ItemData;
  Ref<Image> ImgOnGreen;
  Ref<Text> TxtName, TxtMoney, TxtTimer;
  Ref<SceneObject> InviteBtn;
  std::vector<Ref<SceneObject>> BuddyStateArr;   // offline, online, in a game
  std::vector<Ref<SceneObject>> InviteStateArr;  // failed, arrived, running

  client::ItemData GetData() override { return ItemData; }
  void SetData(client::ItemData data) override;
  void UpdateInfo();
  void OnClickInvite() { ItemData->Invite(); }

 protected:
  void OnFrame() override;

 private:
  void ShowInvitation();
  void ShowConnection();
};

// The side panel with the player's two-way friends.
class HoldemInvitePopup : public Component, public Describable {
  COMPONENT(HoldemInvitePopup, Component)
 public:
  static constexpr float PopupMoveTime = 0.5f;

  Ref<SceneObject> ContainerTrans;
  Ref<Button> Button_reset;
  Ref<SceneObject> empty;
  Ref<Text> FriendTitle;
  Ref<CustomMassiveScrollRect> scrollView;
  bool bEndAni = false;         // the last slide has ended
  bool IsGetBuddyList = false;  // the rows show the server's list
  bool IsPopupOpen = false;

  void OpenInvitePopup(const std::vector<Kavrin::Buddy_Info>& buddyList);
  void OnButtonClose();
  void OnButtonRefresh();  // loads the list anew
  void ConnectionCheck(std::string playerId);
  void Buddy_ConnectCheck_Ans(const Kavrin::Lobby::Buddy_ConnectCheck_Ans& m);
  void InviteFriendlyGame_Ntf(const Kavrin::Lobby::InviteFriendlyGame_Ntf& m);

  Ref<HoldemBuddyInfoItem> TargetItem(std::string_view playerId) const;  // none: not in view
  std::shared_ptr<HoldemBuddy> IsExistBuddy(std::string_view playerId) const;
  void Describe(Description& out) override;
  // Of those who were listed before, the running invitations stay.
  void ConvertBuddyInfoList(const std::vector<Kavrin::Buddy_Info>& buddyList);

 private:
  std::vector<Ref<HoldemBuddyInfoItem>> Rows() const;
  void RefreshList();
  Routine CorSlide(float toX);

  std::vector<std::shared_ptr<HoldemBuddy>> BuddyInfoExList;  // kept across openings
};

}  // namespace client
