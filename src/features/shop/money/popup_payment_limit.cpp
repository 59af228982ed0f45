/*
 * Shows the month's payment limit, what has been spent and what is left, using the amounts handed
 * over in the popup's parameter.
 */
#include "features/shop/money/popup_payment_limit.h"

#include "app/popups/busy_scope.h"
#include "app/screen.h"

namespace client {

FIELDS(Popup_PaymentLimit, txtMonthlyPayment, txtUsedPayment, txtRemainPayment)

namespace {

Routine CreatePaymentLimit(std::shared_ptr<Popup_PaymentLimit_Param> param) {
  BusyScope busy;
  Completion<> created;
  Managers::Popup().CreatePopup<Popup_PaymentLimit>(Popup_PaymentLimit::PopupName,
                                                    POPUP_DEPTH::DIALOG, param,
                                                    [created](PopupBase&) { created.Set(); });
  // Ends also when the popup has gone without reporting its creation; otherwise the busy scope
  // would stay up for good.
  co_await Until([&] { return created.IsDone() || param->Gone.IsDone(); });
}

std::string PaymentText(int64_t amount) {
  return LocalizeWapper::Format("POPUP_PAYMENTLIMIT_MONEY_UNIT",
                                Utils::Money::GetMoneyMarkString(amount, 0));
}

}  // namespace

void Popup_PaymentLimit::Open(std::shared_ptr<Popup_PaymentLimit_Param> param) {
  Forget(CreatePaymentLimit(std::move(param)));
}

void Popup_PaymentLimit::OnStarted() {
  const auto param = GetPopupParam<Popup_PaymentLimit_Param>();
  // Without a parameter the template's texts stay as they are.
  if (!param) return;
  txtMonthlyPayment->text = PaymentText(param->MonthlyMaxPlayment);
  txtUsedPayment->text = PaymentText(param->UsedPayment);
  // Widened before subtracting, so the difference cannot overflow an int. A limit of 500000 with
  // 420000 used leaves 80000.
  txtRemainPayment->text = PaymentText(int64_t{param->MonthlyMaxPlayment} - param->UsedPayment);
}

}  // namespace client
