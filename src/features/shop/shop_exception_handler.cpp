/*
 * Turns the refusals of a purchase into popups. ShowOrRethrow picks the popup by the type of the
 * exception in flight, and the refusals that carry many error codes are sorted further by code.
 * Some popups lead on to something else: a certification page, the payment limit or a tab of the
 * shop. Those that wait for the player's answer are coroutines started through Forget, so the
 * handlers return before the answer is there.
 */
#include "features/shop/shop_exception_handler.h"

#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_common_msg.h"
#include "app/screen.h"
#include "features/shop/money/popup_payment_limit.h"
#include "features/shop/popup_shop.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/PurchaseCancel_Req.h"
#include "protocol/Kavrin/Lobby/Purchase_Ans.h"
#include "protocol/Kavrin/Lobby/VerifyTransactions_Ans.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "protocol/Kavrin/PRICE_TYPE.h"

namespace client {

using DebugLog::SendApplicationInsightLog;
using Kavrin::ShopGroupCode;
using LocalizeWapper::GetString;

// The report is sent by the constructor, so building the exception is enough to log it, even if
// nobody throws it. Copies do not report again, since the implicit copy constructor skips this
// body.
PurchaseCancelException::PurchaseCancelException() {
  SendApplicationInsightLog("PurchaseCancelException : ", "-1");
}
LimitMoneyOverException::LimitMoneyOverException() {
  SendApplicationInsightLog("LimitMoneyOverException : ", "-1");
}
PurchaseRestrictedCountryException::PurchaseRestrictedCountryException() {
  SendApplicationInsightLog("PurchaseRestrictedCountryException : ", "-1");
}
NotEnoughCurrencyException::NotEnoughCurrencyException(int priceType) : PriceType(priceType) {
  SendApplicationInsightLog("NotEnoughCurrencyException : ", std::to_string(priceType));
}
PurchaseException::PurchaseException(Msg<Kavrin::Lobby::Purchase_Ans> result)
    : Result(std::move(result)) {
  // Reads the member, because the parameter has been moved from by now. The answer must not be
  // null.
  SendApplicationInsightLog("PurchaseException : ", std::to_string(Result->errorCode));
}
VerifyTransactionsAnsException::VerifyTransactionsAnsException(
    Msg<Kavrin::Lobby::VerifyTransactions_Ans> result)
    : Result(std::move(result)) {
  SendApplicationInsightLog("VerifyTransactionsAnsException : ", std::to_string(Result->errorCode));
}
BuyItemAnsErrorException::BuyItemAnsErrorException(Kavrin::ErrorCode errorCode)
    : ErrorCode(errorCode) {
  SendApplicationInsightLog("BuyItemAnsErrorException : ", Format("{0}", errorCode));
}

namespace {

std::string AlarmTitle() { return GetString("COMMON_POPUP_TITLE_ALARM"); }

// Starts the popup and does not wait for it, so nothing can depend on how the player closes it.
void ShowAlarm(std::string message) {
  Forget(Managers::Popup().OpenConfirmPopupWithOneBtn(AlarmTitle(), std::move(message)));
}

// Whether the button was pressed; none if another message has taken the place of this one.
Task<std::optional<bool>> ShowTitled(std::string_view titleKey, std::string_view messageKey) {
  return AskWithOneButton(GetString(titleKey), GetString(messageKey));
}

// Picks the text for a purchase that the server refused. A code without a text of its own ends in
// the general message, which is given the code to show.
std::string RegistrationRefusal(Kavrin::ErrorCode code) {
  using enum Kavrin::ErrorCode;
  switch (code) {
    case ErrorCode_Inspect: return GetString("NETWORK_ERROR_INSPECT");
    case ErrorCode_Shop_AnotherPurchase: return GetString("SHOP_ERROR_SHOP_ANOTHER_PURCHASE");
    case ErrorCode_Shop_OverDayForPurchase:
      return GetString("SHOP_ERROR_SHOP_OVER_DAY_FOR_PURCHASE");
    case Errorcode_Billing_OverRecvPresent:
      return GetString("SHOP_ERROR_BILLING_OVER_RECV_PRESENT");
    case ErrorCode_Billing_OverPresent: return GetString("SHOP_ERROR_BILLING_OVER_PRESENT");
    default: return LocalizeWapper::Format("SHOP_ERROR_UNKNOWN", code);
  }
}

// Tells the lobby server that the purchase is given up. Only a time-out is swallowed here; another
// failure leaves the coroutine.
Routine AbandonPurchase() {
  try {
    co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::PurchaseCancel_Req());
  } catch (const TimeoutError&) {  // the player has been told already, and nothing depends on it
  }
}

// Asks first and opens the certification page only on a yes. Success and failure each get a
// closing message; if the page ends in another state, the player sees nothing more.
Routine OfferCertification() {
  PopupMgr& popups = Managers::Popup();
  if (!co_await popups.OpenConfirmPopupWithTwoBtn(AlarmTitle(),
                                                  GetString("VYREX_AUTH_CERTIFICATION")))
    co_return;
  vyrex::WebState end = co_await Managers::VyrexWebView().ShowWebViewCertification(
      vyrex::CertificationCallType::Certification, Managers::VyrexAuth().GetPID(), std::nullopt);
  if (end == vyrex::WebState::Fail)
    popups.CreateMsgOneBtnPopup(AlarmTitle(), GetString("VYREX_AUTH_CERTIFICATION_FAIL"));
  else if (end == vyrex::WebState::Success)
    popups.CreateMsgOneBtnPopup(AlarmTitle(), GetString("VYREX_AUTH_CERTIFICATION_SUCCESS"));
}

// Closes the popups at dialog depth, then shows the given tab. A shop that is already open is only
// switched to it, which spares a second shop and a new fetch of the catalogue.
void LeaveDialogsFor(ShopGroupCode tab) {
  Managers::Popup().ClosePopupByDepth(POPUP_DEPTH::DIALOG);
  if (auto shop = Managers::Popup().FindPopup<PopupShop>(PopupShop::PopupName))
    shop->SetCatetoryType(tab);
  else
    PopupShop::Open(tab);
}

Routine TellOfTooFewCrystals() {
  auto answer =
      co_await ShowTitled("SHOP_ERROR_NOT_ENOUGH_CRYSTAL_TITLE", "SHOP_ERROR_NOT_ENOUGH_CRYSTAL");
  // No answer, because another message took over, counts like a button that was not pressed: the
  // player stays where he is. Only a press leads to the crystals.
  if (answer.value_or(false)) LeaveDialogsFor(ShopGroupCode::SHOPGROUP_DIA);
}
Routine TellOfTooLittleMoney() {
  if (co_await ShowTitled("SHOP_ERROR_NOT_ENOUGH_MONEY_TITLE", "SHOP_ERROR_NOT_ENOUGH_MONEY"))
    LeaveDialogsFor(ShopGroupCode::SHOPGROUP_AVATAR);
}
// Unlike its two neighbours, this one leads to no tab of the shop; only the dialogs are closed.
Routine TellOfTooFewChips() {
  if (co_await ShowTitled("SHOP_ERROR_NOT_ENOUGH_POKERCHIP_TITLE",
                          "SHOP_ERROR_NOT_ENOUGH_POKERCHIP"))
    Managers::Popup().ClosePopupByDepth(POPUP_DEPTH::DIALOG);
}

}  // namespace

// May be called only while an exception is being handled, as in the catch block of TryCatchOnShop.
// With none in flight, the bare throw below would end the program.
void ShopExceptionHandler::ShowOrRethrow(const ShopCancellation& cts) {
  try {
    // Throwing the current exception again lets the catch clauses below sort it by type, which
    // keeps that list out of the template in the header. A type that none of them names simply
    // leaves this function and reaches the caller of TryCatchOnShop.
    throw;
  } catch (const PurchaseRestrictedCountryException&) {
    OpenPurchaseRestrictedCountryPopup();
  } catch (const NotEnoughCurrencyException& e) {
    using enum Kavrin::PRICE_TYPE;
    switch (static_cast<Kavrin::PRICE_TYPE>(e.PriceType)) {
      case PRICE_TYPE_MONEY: OpenPopupForNotEnoughMoney(); break;
      case PRICE_TYPE_GOLD: OpenPopupForNotEnoughPokerChip(); break;
      case PRICE_TYPE_CRYSTAL: OpenPopupForNotEnoughCrystal(); break;
      // A price type without a popup shows nothing, yet the refusal still counts as handled and
      // the source below is still cancelled.
      default: break;
    }
    // The only refusal that cancels the caller's source. The popup has merely been started at this
    // point, so the cancellation does not wait for the player's answer. The source is optional,
    // hence the test.
    if (cts) cts->Cancel();
  } catch (const PurchaseCancelException&) {
    OpenPurchaseCancelPopup();
  } catch (const LimitMoneyOverException&) {
    OpenLimitMoneyPopup();
  } catch (const BuyItemAnsErrorException& e) {
    OnBuyItemAnsErrorException(e);
  } catch (const PurchaseException& e) {
    OnPurchaseException(e);
  } catch (const VerifyTransactionsAnsException& e) {
    OpenPopupForVerifyTransactionsAnsException(e);
  } catch (const TimeoutError&) {
    // A claim at a table runs through here, too. By now it may be the player's turn.
    if (LocatorHelper::IsInGame())
      Dialogs::ToastInGame(GetString("NETWORK_ERROR_TIMEOUT"));
    else
      ShowAlarm(GetString("NETWORK_ERROR_TIMEOUT"));
    // Being told is not enough here: the caller must still learn that the outcome is unknown, so
    // the time-out goes on instead of becoming an empty result.
    throw;
  }
}

void ShopExceptionHandler::OnPurchaseException(const PurchaseException& e) {
  using enum Kavrin::ErrorCode;
  // The answer carries its code as a plain number; the cast lets it be compared with the named
  // codes.
  switch (const auto code = static_cast<Kavrin::ErrorCode>(e.Result->errorCode)) {
    case ErrorCode_InvalidSelfVerifyNoData:
    case ErrorCode_InvalidSelfVerifyExpired: OnInvalidSelfVerify(); break;
    case ErrorCode_Billing_OverPurchase:
    case ErrorCode_Billing_OverPurchase_IOS:
      // This popup gets two amounts from the server's answer, the limit and what has been paid,
      // both narrowed to int.
      Popup_PaymentLimit::Open(std::make_shared<Popup_PaymentLimit_Param>(
          static_cast<int>(e.Result->amtBuyPayLimit), static_cast<int>(e.Result->amtBuyPay)));
      break;
    // Besides showing the text, this branch sends the cancellation of the purchase, without
    // waiting for the message to be closed or for the server's reply.
    default: ShowAlarm(RegistrationRefusal(code)); Forget(AbandonPurchase());
  }
}

void ShopExceptionHandler::OnBuyItemAnsErrorException(const BuyItemAnsErrorException& e) {
  using enum Kavrin::ErrorCode;
  PopupMgr& popups = Managers::Popup();
  // Takes the text by value and moves it on, so each case below can hand over a temporary string.
  auto tell = [&](std::string text) { popups.CreateMsgOneBtnPopup(AlarmTitle(), std::move(text)); };
  switch (e.ErrorCode) {
    case ErrorCode_Inspect: return tell(GetString("NETWORK_ERROR_INSPECT"));
    // The same shortage as in OpenPopupForNotEnoughCrystal, but here it is only a message and does
    // not lead to the crystal tab.
    case ErrorCode_NotEnoughCrystal: return tell(GetString("SHOP_ERROR_NOT_ENOUGH_CRYSTAL"));
    case ErrorCode_UserNotFound: return tell(GetString("SHOP_ERROR_USER_NOT_FOUND"));
    case ErrorCode_InvalidSelfVerifyNoData:
    case ErrorCode_InvalidSelfVerifyExpired: return OnInvalidSelfVerify();
    case ErrorCode_OverMoney:
      return popups.CreateBasicMsgPopup(AlarmTitle(), GetString("SHOP_ERROR_OVER_MONEY"),
                                        {.txtConfirm = GetString("TEXT_POPUP_OK")});
    default: return tell(LocalizeWapper::Format("SHOP_ERROR_UNKNOWN", e.ErrorCode));
  }
}

void ShopExceptionHandler::OnInvalidSelfVerify() { Forget(OfferCertification()); }

void ShopExceptionHandler::OpenPurchaseCancelPopup() {
  ShowAlarm(GetString("SHOP_ERROR_USER_CANCELLED"));
}

void ShopExceptionHandler::OpenLimitMoneyPopup() {
  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  const std::string title = GetString("POPUP_OVERMONEY_TITLE"), ok = GetString("TEXT_POPUP_OK");
  const std::string limit = Utils::Money::GetMoneyMarkString(account.members_limitMoney, 0);
  // A premium member gets a single OK button. Other grades get two, and there the OK label moves
  // to the cancel side, while the confirm button leads to the memberships.
  if (account.members_grade == static_cast<int>(Kavrin::MEMBERS_GRADE::MEMBERS_GRADE_PREMIUM))
    Managers::Popup().CreateMsgOneBtnPopup(
        title, LocalizeWapper::Format("SHOP_CANNOT_BUY_ITEM_MEMBERS", limit), {.txtConfirm = ok});
  else
    Managers::Popup().CreateTwoBtnMsgPopup(title,
                                           LocalizeWapper::Format("SHOP_CANNOT_BUY_ITEM", limit),
                                           {.txtConfirm = GetString("POPUP_OVERMONEY_BUYBTN"),
                                            .txtCancel = ok,
                                            .onConfirm = OpenMembersPopup});
}

// Runs as the confirm callback of the popup above. BringUp prefers a shop that is already open,
// from which the purchase may well have come.
void ShopExceptionHandler::OpenMembersPopup() {
  PopupShop::BringUp(ShopGroupCode::SHOPGROUP_MEMBERSHIP);
}

void ShopExceptionHandler::OpenPurchaseRestrictedCountryPopup() {
  Forget(ShowTitled("SHOP_ERROR_PURCHASE_RESTRICTED_COUNTRY_TITLE",
                    "SHOP_ERROR_PURCHASE_RESTRICTED_COUNTRY"));
}

void ShopExceptionHandler::OpenPopupForNotEnoughCrystal() { Forget(TellOfTooFewCrystals()); }
void ShopExceptionHandler::OpenPopupForNotEnoughPokerChip() { Forget(TellOfTooFewChips()); }
void ShopExceptionHandler::OpenPopupForNotEnoughMoney() { Forget(TellOfTooLittleMoney()); }

void ShopExceptionHandler::OpenPopupForVerifyTransactionsAnsException(
    const VerifyTransactionsAnsException& e) {
  // The error code becomes part of the text, so the player can quote it.
  ShowAlarm(LocalizeWapper::Format("SHOP_ERROR_VERIFY_TRANSACTIONS_FAIL", e.Result->errorCode));
}

}  // namespace client
