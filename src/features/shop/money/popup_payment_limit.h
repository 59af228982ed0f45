#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct Popup_PaymentLimit_Param : Popup_Param {
  int MonthlyMaxPlayment, UsedPayment;
  explicit Popup_PaymentLimit_Param(int maxPayment = 0, int usedPayment = 0)
      : MonthlyMaxPlayment(maxPayment), UsedPayment(usedPayment) {}
};

// A purchase was refused because it would pass the month's payment limit.
class Popup_PaymentLimit : public PopupBase {
  COMPONENT(Popup_PaymentLimit, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_PaymentLimit";
  Ref<Text> txtMonthlyPayment, txtUsedPayment, txtRemainPayment;

  static void Open(std::shared_ptr<Popup_PaymentLimit_Param> param);

 protected:
  void OnStarted() override;
};

}  // namespace client
