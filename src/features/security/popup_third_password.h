#pragma once
// The second password, which the server may want after every sign-in.

#include "app/popups/popup_base.h"

namespace client {

// Base of the popups that ask for the second password.
class ThirdPasswordPopup : public PopupBase {
  COMPONENT(ThirdPasswordPopup, PopupBase)
 public:
  Ref<InputField> passwordInput;

 protected:
  void OnStarted() override;
  // Notes a success in a box, after which the popup closes.
  Routine Finish(std::string messageKey);
};

// Registers a second password.
class Popup_ThirdPassword_Join : public ThirdPasswordPopup {
  COMPONENT(Popup_ThirdPassword_Join, ThirdPasswordPopup)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Join";

  Ref<InputField> PasswordConfirmInput;

  static void Open();
  void OnClickConfirm() { Forget(Confirm()); }

 private:
  Routine Confirm();
};

// Asks for the second password at the login. Only an accepted password closes the popup.
class Popup_ThirdPassword_Login : public ThirdPasswordPopup {
  COMPONENT(Popup_ThirdPassword_Login, ThirdPasswordPopup)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Login";

  static void Open();
  // Whether the lobby server has accepted the signed-in player's second password in this run.
  static bool isLoginComplete();
  static void ForgetLogin();  // for a sign-out
  void OnClickConfirm() { Forget(Confirm()); }
  void OnClickHelpDesk();
  bool ProcessBackButton() override { return true; }

 private:
  Routine Confirm();
};

// The choice between changing and removing the second password.
class Popup_ThirdPassword_Modify : public PopupBase {
  COMPONENT(Popup_ThirdPassword_Modify, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Modify";

  Ref<Text> userState;

  static void Open();
  void OnClickChangePassword();
  void OnClickTerminateService();

 protected:
  void OnStarted() override;
};

class Popup_ThirdPassword_Change : public ThirdPasswordPopup {
  COMPONENT(Popup_ThirdPassword_Change, ThirdPasswordPopup)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Change";

  Ref<InputField> newPasswordInput, newPasswordConfirmInput;

  static void Open();
  void OnClickConfirm() { Forget(Confirm()); }

 private:
  Routine Confirm();
};

class Popup_ThirdPassword_Terminate : public ThirdPasswordPopup {
  COMPONENT(Popup_ThirdPassword_Terminate, ThirdPasswordPopup)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Terminate";

  Ref<SceneObject> goCheckState;  // shown once the player agrees

  static void Open();
  void OnClickCheck();
  void OnClickConfirm() { Forget(Confirm()); }

 protected:
  void OnStarted() override;

 private:
  Routine Confirm();
};

}  // namespace client
