#pragma once

namespace client {

// The balances in a popup's header; each leads to where more of it can be had.
class CurrencyView : public Component {
  COMPONENT(CurrencyView, Component)
 public:
  Ref<Text> _txtMoney, _txtCoin, _txtCrystal, _txtBank;
  Ref<Button> _btnMoney, _btnCoin, _btnCrystal, _btnBank;

  void RefreshUserInfo();

 protected:
  void OnEnabled() override;
  void OnStarted() override { RefreshUserInfo(); }

 private:
  void OnMoney();
  void OnCoin();
  void OnCrystal();
  void OnBank();
};

}  // namespace client
