#pragma once
namespace Kavrin::Lobby {
struct Buddy_ConnectCheck_Ans;
struct InviteFriendlyGame_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

struct Buddy_InfoExtention;
class HorizontalMassiveScrollRect;
class item_friendsSide;
class PopupAnimatorHandler;

// The panel from which the player invites friends to his card table. The table shows it by
// activating its object, and passes on what the server says of the invitations.
class popup_Friends_side : public Component {
  COMPONENT(popup_Friends_side, Component)
 public:
  float disableTime = 5;  // of the refresh button after a press
  Ref<Button> Button_reset;
  Ref<SceneObject> empty;
  Ref<HorizontalMassiveScrollRect> scrollView;

  void Buddy_ConnectCheck_Ans(const Kavrin::Lobby::Buddy_ConnectCheck_Ans& m);
  void ConnectionCheck(std::string_view pid);
  // These do nothing for one who is not listed.
  void SendInviteReq(std::string_view pid);
  void UpdateItemState(const Kavrin::Lobby::InviteFriendlyGame_Ntf& m);
  void InitItemState(std::string_view pid);
  Ref<item_friendsSide> TargetItem(std::string_view pid) const;  // none: not in view
  void OnButtonRefresh();
  void OnButtonClose();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  // Changes a friend's entry, which his row then shows if he is in view.
  void Change(std::string_view pid, const std::function<void(Buddy_InfoExtention&)>& change);
  void Reload();
  Routine FillList();
  Routine LoadNextPage();
  Routine CheckResetBtnTerm();

  double timestampClickResetBtn = 0;
  bool bEndAni = false;  // the first page is shown
  Ref<PopupAnimatorHandler> popupAnimator;
  RoutineHandle filling_;
};

}  // namespace client
