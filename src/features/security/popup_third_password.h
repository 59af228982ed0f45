#pragma once
// The second password, which the server may want after every sign-in.

#include "app/popups/popup_base.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace client {

// What the popups that ask for it share.
class ThirdPasswordPopup : public PopupBase {
  COMPONENT(ThirdPasswordPopup, PopupBase)
 public:
  Ref<InputField> passwordInput;

 protected:
  void OnStarted() override;
  // Notes a success in a box, after which the popup closes.
  Routine Finish(std::string messageKey);
};

// Registers one.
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

// Asks for it at the login. Only an accepted password closes it.
class Popup_ThirdPassword_Login : public ThirdPasswordPopup {
  COMPONENT(Popup_ThirdPassword_Login, ThirdPasswordPopup)
 public:
  static constexpr char PopupName[] = "Popup_ThirdPassword_Login";

  static void Open();
  // The lobby server has accepted it in this run, from the player who is signed in.
  static bool isLoginComplete();
  void OnClickConfirm() { Forget(Confirm()); }
  void OnClickHelpDesk();
  bool ProcessBackButton() override { return true; }

 private:
  Routine Confirm();
};

// The choice between changing and ending it.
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
