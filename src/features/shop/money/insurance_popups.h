#pragma once
#include "app/base/held.h"
#include "app/popups/popup_base.h"

namespace Kavrin::Lobby {
struct MoneyInsurance_Ntf;
}

namespace client {

// Tells that a currency has been insured, or that its insurance has paid out.
class PopupMoneyInsurance : public PopupBase {
  COMPONENT(PopupMoneyInsurance, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_MoneyInsurance";
  Ref<Text> TxtTitle, TxtDesc;

  // Takes the notice off the queue once its popup is made, and ends when that has closed.
  static Routine OpenAsync(Held<Kavrin::Lobby::MoneyInsurance_Ntf> notice);
  void Init(const Kavrin::Lobby::MoneyInsurance_Ntf& notice);
};

// Explains the insurance.
class PopupInsuranceInfo : public PopupBase {
  COMPONENT(PopupInsuranceInfo, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupInsuranceInfo";
  static void Open();
};

// A confirmation at the Blackjack table, which holds back the message boxes while it is open.
class Popup_Insurance : public PopupBase {
  COMPONENT(Popup_Insurance, PopupBase)
 public:
  Ref<Text> txtTitle, txtMsg;
  Ref<Button> btnConfirm;

  void OnClickConfirm();

 protected:
  void OnDestroyed() override;
};

}  // namespace client
