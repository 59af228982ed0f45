#pragma once
// The usual ways to tell the player something, to ask him and to show a popup.

#include "app/hub/managers.h"
#include "app/popups/busy_scope.h"
#include "app/popups/open_popup.h"
#include "app/popups/popup.h"
#include "app/popups/popup_base.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"

namespace client {

namespace Dialogs {

inline constexpr std::string_view kAlarmTitle = "COMMON_POPUP_TITLE_ALARM";

// A one-button box, by the keys of its texts. True if its button was pressed.
Task<bool> Tell(std::string_view titleKey, std::string_view textKey);
Task<bool> TellErrorCode(int errorCode);
// Announces the identity check that follows; true if the player goes on.
Task<bool> AskForCertification();
void Toast(std::string text);
// For a game, and above a text that is being written: nothing is covered.
void ToastInGame(std::string text);
void ToastErrorCode(int errorCode);
// A refusal where a screen can be open in the lobby or in a game.
void ShowErrorCode(int errorCode);

// A page of the customer service. Its forms take pictures, so it needs the gallery permission.
using SupportPage = Task<vyrex::WebState> (VyrexWebViewWrapper::*)(std::string,
                                                                   VyrexWebViewWrapper::Settings);
Routine OpenSupport(SupportPage page = &VyrexWebViewWrapper::ShowCustomerInquiry);

// For a notice that has gone unread: ends once the next scene is ready. False if no change of scene
// begins within the time that a game takes to leave, after it has closed all popups.
Task<bool> WaitForNextScene();

// Keeps the busy indicator up until the popup exists.
template <class T>
Routine OpenBusy(POPUP_DEPTH depth, std::function<void(T&)> onCreate = nullptr) {
  BusyScope busy;
  co_await OpenPopup<T>(depth, std::move(onCreate));
}

// These end when the popup is gone, also if it was replaced or could not be made.
Routine ShowUntilGone(std::string name, std::shared_ptr<Popup_Param> param,
                      POPUP_DEPTH depth = POPUP_DEPTH::DIALOG);
template <class T>
Routine ShowUntilGone(std::shared_ptr<Popup_Param> param,
                      std::function<void(T&)> onCreate = nullptr) {
  if (onCreate)
    param->OnCreate = [onCreate](PopupBase& popup) { onCreate(dynamic_cast<T&>(popup)); };
  return ShowUntilGone(std::string(T::PopupName), std::move(param));
}
template <class T>
Routine ShowUntilGone(std::function<void(T&)> onCreate, POPUP_DEPTH depth = POPUP_DEPTH::DIALOG) {
  co_await RequestPopup<T>(depth, std::move(onCreate))->Gone;
}

}  // namespace Dialogs

}  // namespace client
