#pragma once

#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Lobby/SAFE_VERIFY_TYPE.h"

namespace client {

// A pad for the six digits of the safe's password. It shows a mark for each, never the digit.
class SafePasswordPad : public PopupBase {
  COMPONENT(SafePasswordPad, PopupBase)
 public:
  static constexpr size_t PassWardDigit = 6;

  Ref<Button> button0, button1, button2, button3, button4;
  Ref<Button> button5, button6, button7, button8, button9;
  Ref<Button> deleteBtn, resetBtn;
  std::vector<Ref<Text>> number;

  void OnButtonDigits(int digit);
  void OnButtonDelete();
  virtual void OnButtonReset() { PasswardClear(); }
  void PasswardClear();
  void UpdatePassward();

 protected:
  void OnStarted() override { PasswardClear(); }
  virtual Button& ConfirmButton() const = 0;
  virtual bool IsLocked() const { return false; }

  std::string digitsStr;
};

// Asks for the password, and opens the safe.
class PopupSafeDepositPassward : public SafePasswordPad {
  COMPONENT(PopupSafeDepositPassward, SafePasswordPad)
 public:
  static constexpr char PopupName[] = "Popup_SafeDeposit_Passward";
  static constexpr int PassWardCnt = 5;  // attempts before the lock

  Ref<Button> PasswardBtn, OKBtn;
  Ref<Text> result;

  static void Open(int passwordErrorCount);
  void Init(int errorCount);
  Routine OnButtonOK();
  Routine OnButtonPasswardChange();

 private:
  Button& ConfirmButton() const override;
  int AttemptsLeft() const { return PassWardCnt - passwordErrorCount; }
  bool IsLocked() const override { return AttemptsLeft() <= 0; }

  int passwordErrorCount = 0;
};

// Sets a password, which is entered twice.
class PopupSafeDepositPasswardSetting : public SafePasswordPad {
  COMPONENT(PopupSafeDepositPasswardSetting, SafePasswordPad)
 public:
  static constexpr char PopupName[] = "Popup_SafeDeposit_Passward_Setting";

  Ref<Button> OkBtn, InitBtn;
  Ref<Text> OkBtnTxt, TitleTxt, DescTxt;
  Kavrin::Lobby::SAFE_VERIFY_TYPE verifytype{};

  static void Open(Kavrin::Lobby::SAFE_VERIFY_TYPE type);
  void Init();
  void UpdateState();
  void OnButtonInit() { Init(); }
  void OnButtonReset() override { UpdateState(); }
  void OnButtonOK();
  Routine OnConfirm();

 protected:
  void OnStarted() override { Init(); }

 private:
  Button& ConfirmButton() const override;

  std::string firstEntry_;  // empty until the confirmation is asked for
};

}  // namespace client
