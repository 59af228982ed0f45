/*
 * Shows a warning or a restriction on the account and sends the player on according to its kind.
 * Open lets a newer notice replace an older one, ends the session for a notice with period 0, and
 * shows any other until it is read. Open and the popup share one Completion: closing the popup
 * sets it, and that ends the loop in Open. The notice stored in the login data is cleared once it
 * has been dealt with.
 */
#include "features/security/popup_restriction.h"

#include "app/base/held.h"
#include "app/device/publisher.h"
#include "app/hub/msg_box.h"
#include "app/navigation/login_scene_param.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "features/profile/sign_out.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/RestrictionType.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "startup/login_datas.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(Popup_Restriction, txtTitle, txtInfo, txtWarningtReason, txtRestrctionReason, txtPeriod,
       txtLeftButtonCaption, txtRightButtonCaption, goWarningGroup, goRestrctionGroup, btnClose,
       btnLeft, btnRight)
METHODS(Popup_Restriction, OnClickQuit)

namespace {

// Holds the read mark of the latest notice, so that the next Open can end the loop of the one
// before.
struct LatestNotice {
  Completion<> read;
};

// Returns to the login however the message is dismissed.
Routine EndRestrictedSession() {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  // Raised before the disconnect and lowered only after the message is dismissed, so it covers
  // both disconnects.
  lobby.dontDispatchMsg = true;
  lobby.Disconnect();
  // The same notice makes a table ask for the way out, which would cover the message.
  co_await EndOfFrame();
  Managers::GameNetwork().Disconnect();
  Managers::Indicator().ShowLoading(false);
  MsgPopupOptions options{.autoClose = true};
  co_await Managers::Popup().OpenConfirmPopupWithOneBtn(
      LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
      LocalizeWapper::GetString("TEXT_MSGMANAGER_R_S_NTF"), options);
  // The stored notice is dropped and the flag lowered before the login scene, so that neither
  // carries over into it.
  Managers::Data().Login().RestrictionStatusNtf = nullptr;
  lobby.dontDispatchMsg = false;
  GoToLoginScene();
}

std::string RestrictionPeriod(const Restriction_Status_Ntf& notice) {
  using namespace Utils::Time;
  // A period of -1 means there is no end. A period of 0 does not get here, since Open has already
  // turned it away.
  if (notice.period == -1) return LocalizeWapper::GetString("POPUP_RESTRICTION_ETERNITY");
  auto end = TryReadServerDate(notice.endDate);
  // An end date that cannot be read is shown just as the server wrote it.
  return LocalizeWapper::Format(
      "POPUP_RESTRICTION_PERIOD_TO_DATE",
      end ? GetTimeStringSimple(*end, TIME_YEAR | TIME_MONTH | TIME_DAY) : notice.endDate);
}

}  // namespace

Routine Popup_Restriction::Open(Held<Restriction_Status_Ntf> restrictionstatus) {
  if (!restrictionstatus) co_return;
  // The notice before it gives way, and must not come back.
  Completion<>& latest = RunState<LatestNotice>().read;
  latest.Set();
  if (restrictionstatus->period == 0) co_return co_await EndRestrictedSession();
  // The slot gets a fresh, unset state and read shares it. A later Open then sets the mark of this
  // notice, while the older notice keeps the one set above.
  const Completion<> read = latest = {};
  std::function<void(Popup_Restriction&)> show = [restrictionstatus, read](auto& popup) {
    popup.read_ = read;
    popup.Show(*restrictionstatus);
  };
  // A popup that vanishes unread, as in a change of scene, is shown again in the next scene. Once
  // the notice is read or replaced, the check on read ends the loop without waiting for a scene.
  do {
    Managers::LobbyNetwork().dontDisconnectMsg = true;
    co_await Dialogs::ShowUntilGone(show);
    Managers::LobbyNetwork().dontDisconnectMsg = false;
    // The same notice ends the game, and with its scene all popups.
  } while (!read.IsDone() && co_await Dialogs::WaitForNextScene());
}

void Popup_Restriction::Show(const Restriction_Status_Ntf& notice) {
  using LocalizeWapper::GetString;
  // Open raised this flag for the time until the popup is up.
  Managers::LobbyNetwork().dontDisconnectMsg = false;
  bool isWarning = notice.type == RestrictionType::Warning_OnLogin;
  goWarningGroup->SetActive(isWarning);
  goRestrctionGroup->SetActive(!isWarning);
  if (isWarning) {
    txtTitle->text = GetString("POPUP_RESTRICTION_WARNING_TITLE");
    txtInfo->text = GetString("POPUP_RESTRICTION_WARNING_DESC");
    txtWarningtReason->text = notice.reason;
    txtRightButtonCaption->text = GetString("POPUP_RESTRICTION_WARNING_CONFIRM");
  } else {
    txtTitle->text = GetString("POPUP_RESTRICTION_TITLE");
    txtInfo->text =
        GetString(notice.type == RestrictionType::Block_Connection ? "POPUP_RESTRICTION_DESC1"
                                                                   : "POPUP_RESTRICTION_DESC2");
    txtRestrctionReason->text = notice.reason;
    txtPeriod->text = RestrictionPeriod(notice);
    txtRightButtonCaption->text = GetString("POPUP_RESTRICTION_ANOTHER_LOGIN");
  }
  // The close button does the same as the right one, so closing a restriction also signs the
  // player out.
  for (const Ref<Button>& button : {btnRight, btnClose})
    button->onClick.Add(this, isWarning ? &Popup_Restriction::OnClickConfirm
                                        : &Popup_Restriction::OnClickOtherLogin);
  btnLeft->onClick.Add(this, &Popup_Restriction::OnClickCustomerInquiry);
  txtLeftButtonCaption->text = GetString("POPUP_RESTRICTION_WARNING_CS");
}

void Popup_Restriction::OnClickClose() {
  // Set before the popup closes, because Open checks it as soon as the popup is gone.
  read_.Set();
  Base::OnClickClose();
  Managers::LobbyNetwork().dontDisconnectMsg = false;
  Managers::Data().Login().RestrictionStatusNtf = nullptr;
}

void Popup_Restriction::OnClickConfirm() {
  Managers::MsgBox().SetReady();
  OnClickClose();
}

void Popup_Restriction::OnClickOtherLogin() {
  MyInfo::Instance().Reset();
  // The notice has to be marked as read before the sign-out changes the scene, or the loop in Open
  // would show it again there.
  OnClickClose();
  Forget(SignOutToLoginScene());
}

// The notice stays open and unread, so the player still has to answer it afterwards.
void Popup_Restriction::OnClickCustomerInquiry() { Forget(Dialogs::OpenSupport()); }

void Popup_Restriction::OnClickQuit() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

}  // namespace client
