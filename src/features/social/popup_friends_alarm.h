#pragma once
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/ResponseOfInvite.h"

namespace Kavrin::Lobby {
struct ConfirmInviteFriendlyGame_Ans;
}

namespace client {

struct Popup_Friends_Alarm_Param : Popup_Param {
  Kavrin::InvitationCard Invitation;
  CancellationSource cts;  // cancelled when an invitation is accepted
};

// Invitations to friends' tables, one after another on a panel that slides into view.
class Popup_Friends_Alarm : public PopupBase {
  COMPONENT(Popup_Friends_Alarm, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_Friends_Alarm";
  Ref<SceneObject> Alram;
  Ref<Text> Text_Msg, Text_Game, Text_RoomNum;
  Ref<SceneObject> Image_BlockCheck;

  // Ends when the invitation is shown or queued, without waiting for its answer.
  static Routine Open(Kavrin::InvitationCard invitation, CancellationSource cts = {});
  void AddInvitation(Kavrin::InvitationCard invitation);
  void SetInfo(const Kavrin::InvitationCard& invitation);

  void OnButtonOk();
  void OnButtonCancel() { Decline(Kavrin::ResponseOfInvite::INVITE_REJECT); }
  void OnButtonBlock();
  void SendPostPone() { Decline(Kavrin::ResponseOfInvite::INVITE_POSTPONE); }
  bool ProcessBackButton() override;
  static void ConfirmInviteFriendlyGame_Ans(
      const Kavrin::Lobby::ConfirmInviteFriendlyGame_Ans& ans);

 protected:
  void OnStarted() override;

 private:
  Routine ShowAlramTask();
  bool CanAnswer() const { return _currentInvitationCard && !answering_; }
  Routine Accept(Kavrin::InvitationCard invitation);
  void Decline(Kavrin::ResponseOfInvite response);
  Routine SendRefusal(Kavrin::ResponseOfInvite response);

  std::optional<Kavrin::InvitationCard> _currentInvitationCard;  // none once it is answered
  std::deque<Kavrin::InvitationCard> _InvitationQueue;
  double patienceEnd_ = 0;
  RoutineHandle answering_;
};

}  // namespace client
