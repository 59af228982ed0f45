#pragma once
// The two questions before an account is deleted. Closing them without OK counts as a refusal.

#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Lobby/ZuzaduDorurWithdrawCheck_Ans.h"

namespace client {

struct PopupWithdraw_Param : Popup_Param {
  bool isConfirmed = false;
};

// Shows what the account holds.
class PopupWithdraw_UserStatus : public PopupBase {
  COMPONENT(PopupWithdraw_UserStatus, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupWithdraw_UserStatus";

  Ref<Text> _txtTitle, _txtVip, _txtFyxcoinLv, _txtPokerchipLv, _txtFyxcoin, _txtFyxcoinSafe,
      _txtPokerchip, _txtPokerchipSafe, _txtCrystal, _txtBank;

  static Task<bool> Open(Kavrin::Lobby::ZuzaduDorurWithdrawCheck_Ans ans);
  void SetData(const Kavrin::Lobby::ZuzaduDorurWithdrawCheck_Ans& ans);
  void OnclickOk();
  void OnclickCancel() { OnClickClose(); }
};

// Has the player type a phrase.
class PopupWithdraw_Confirm : public PopupBase {
  COMPONENT(PopupWithdraw_Confirm, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupWithdraw_Confirm";

  Ref<InputField> _inputField;
  Ref<Button> _btnWithdraw;

  static Task<bool> Open();
  bool IsValid() const;
  void OnValueChanged(const std::string&);
  void OnBtnWithdrawClicked();
  void OnBtnCancelClicked() { OnClickClose(); }

 protected:
  void OnStarted() override;
};

}  // namespace client
