/*
 * Declares the money tab, which shows two parallel sets of texts, one per currency, from a single
 * answer. OnEnabled calls AskForBalances, which stores the answer and then calls Refresh.
 */
#pragma once

#include "app/base/held.h"
#include "features/profile/tabs/profile_view.h"
#include "protocol/Kavrin/Lobby/MyProfileMoney_Ans.h"

namespace client {

// Balances, limits, the safe, insurance and free charges of both currencies.
class CurrencyProfileView : public AProfileView {
  COMPONENT(CurrencyProfileView, AProfileView)
 public:
  // Off until Refresh has an answer to show.
  Ref<SceneObject> _goContainer;
  Ref<Text> _txtFyxcoin, _txtFyxcoinLimit, _txtFyxcoinSafe, _txtFyxcoinSafeLimit;
  Ref<Text> _txtPokerchip, _txtPokerchipLimit, _txtPokerchipSafe, _txtPokerchipSafeLimit;
  Ref<Text> _txtFyxcoinInsurance, _txtFyxcoinInsuranceType, _txtFyxcoinFreeChargeMaxCount,
      _txtFyxcoinFreeChargeCount;
  Ref<Text> _txtPokerchipInsurance, _txtPokerchipInsuranceType, _txtPokerchipFreeChargeMaxCount,
      _txtPokerchipFreeChargeCount;

  void Refresh();
  static std::string GetFyxcoinInsuranceCode(int code);
  static std::string GetPokerchipInsuranceCode(int code);
  void OnBtnHelpInsuranceClicked();
  void OnBtnHelpSafeRankClicked();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void AskForBalances();

  // Must be set before Refresh runs. It keeps the last answer while the tab is hidden.
  Held<const Kavrin::Lobby::MyProfileMoney_Ans> _ans;
};

}  // namespace client
