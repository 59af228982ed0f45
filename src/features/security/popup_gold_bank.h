#pragma once

#include "app/popups/popup_base.h"

namespace client {

// Takes poker chips out of their bank. The lobby's network handler applies the answer.
class PopupGoldBank : public PopupBase {
  COMPONENT(PopupGoldBank, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_GoldBank";
  static constexpr std::array<int, 6> GoldType{100'000,   300'000,   500'000,
                                               1'000'000, 2'000'000, 5'000'000};

  Ref<Text> GoldBank, AfterGold;
  Ref<InputField> ShowGold;
  std::vector<Ref<Button>> btn;  // one for each of GoldType
  std::vector<Ref<Text>> textBtn;
  Ref<Button> BtnReset, BtnMax, BtnConfirm;

  static void CreatePopup();
  void OnSelButtonGold(int goldType);  // from 1
  void OnButtonInit() { Take(0); }
  void OnButtonMax() { Take(_BeforeGold); }
  void onChangeValueMoney();
  void OnButtonTakeGold();
  void SetTakeGold();
  void ChangeButton();

 protected:
  void OnStarted() override;

 private:
  void Take(int64_t amount);

  int64_t _BeforeGold = 0, _AfterGold = 0, _TakeGold = 0;
};

}  // namespace client
