// Orders that are paid but not delivered. Two services keep them, each for some of the stores.
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/iap/base_iap.h"

namespace vyrex {

// The web shops' answer.
struct QBRemainData {
  // All three are texts, the price in amtPay included; ReadWebOrders turns it into a number.
  RECORD(QBRemainData)
  std::string orderId, itemCD, amtPay;
};
// ReadWebOrders checks ResultCode on the raw answer first, so ResultMsg is converted only for 200.
struct QBRemainList {
  RECORD(QBRemainList)
  int ResultCode = 0;  // 200: success
  std::vector<QBRemainData> ResultMsg;
};
FIELDS(QBRemainData, orderId, itemCD, amtPay)
FIELDS(QBRemainList, ResultCode, ResultMsg)

namespace {

constexpr double kQuerySeconds = 10;  // a purchase may wait for it

// Decides which service GetRemainTransactions asks, and whether ConsumeTestItem sends anything at
// all.
bool IsOfPaymentService(StoreOption store) {
  return store == StoreOption::GooglePlayStore || store == StoreOption::AppleInAppStore ||
         store == StoreOption::Xsolla || store == StoreOption::OneStoreSDK;
}

// The outcome also picks the key of the answer: success 1 goes with remainTransactionIDList,
// success 0 with kobalFailReason.
void LogOrders(std::string_view detailId, bool success, const std::string& answer) {
  Log::SendVyrexLog(
      "vyrex_buy", detailId,
      Json::Object({{"success", success ? 1 : 0},
                    {success ? "remainTransactionIDList" : "kobalFailReason", answer}}));
}

// Both throw JsonError.
KobAlRemainTransaction ReadOrders(const std::string& text) {
  Util::VyrexDebug(text);
  Json answer = Json::Parse(text);
  // An array or a bare value is valid JSON too, but has no members to go through.
  if (!answer.IsObject()) throw JsonError("the answer is no object");
  KobAlRemainTransaction remain;
  // A member counts as a list of orders if its name contains "purchases", and several such lists
  // add up. So {"purchases":[a,b]} gives Success with two items, while {"error":{"code":"X"}}
  // gives Fail with the message X. An object with neither leaves the list empty and logs nothing.
  for (auto& [name, value] : answer.GetMembers()) {
    if (name.find("purchases") != name.npos) {
      auto orders = ReadRecord<std::vector<KobAlRestData>>(value);
      Util::VyrexDebug("RemainItemDic :: " + std::to_string(orders.size()));
      remain.ResultCode = ResultCode::Success;
      for (const KobAlRestData& order : orders)
        remain.RemainTransactionList.push_back(order.ToItem());
      LogOrders("KobAl_remainTransaction", true, text);
    } else if (answer.Has("error")) {
      remain.ResultCode = ResultCode::Fail;
      remain.ErrorMessage = AsObject(answer["error"])["code"].Text();
      LogOrders("KobAl_remainTransaction_fail", false, text);
    }
  }
  return remain;
}

KobAlRemainTransaction ReadWebOrders(const std::string& text) {
  Util::VyrexDebug("GetNonVerifyOrderIdList: " + text);
  Json answer = Json::Parse(text);
  // Any other code is logged and ends as Fail, without a look at the orders.
  if (answer["ResultCode"].Int() != 200) {
    LogOrders("KobAl_remainTransaction_fail_QB", false, text);
    return {ResultCode::Fail};
  }
  KobAlRemainTransaction remain;
  for (const QBRemainData& order : ReadRecord<QBRemainList>(answer).ResultMsg) {
    // An amtPay of "1200" becomes the price 1200, with time 0, amount 1 and KRW filled in, since
    // the record holds none of these. A text that is no number throws, so one such order fails the
    // whole list.
    std::optional<double> price = text::Parse<double>(order.amtPay);
    if (!price) throw JsonError("amtPay is no number");
    remain.RemainTransactionList.push_back({order.orderId, 0, order.itemCD, 1, "KRW", *price});
  }
  LogOrders("KobAl_remainTransaction_QB", true, text);
  return remain;
}

}  // namespace

Task<KobAlRemainTransaction> IAP::GetRemainTransactions() {
  if (!IsInitialized()) co_return KobAlRemainTransaction{ResultCode::Fail, "Call Initialize First"};
  // Receipts left open are sent again first, so that the list is asked for only after they have
  // been dealt with. The temporary shared_ptr lives until the wait is over and keeps the layer
  // alive, should another store be chosen meanwhile.
  co_await std::shared_ptr(Current().iapInstance)->VerifyUnsettled();
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  try {
    if (IsOfPaymentService(GetMarketStore()))
      co_return ReadOrders(co_await VyrexHttp::MakeApiCallForText(
          {.url = PaymentUrl(Util::TitleId() + "/" + user->pid + "/payment"),
           .headers = {user->Authorization()},
           .timeout = kQuerySeconds}));
    co_return ReadWebOrders(VyrexHttp::TextOf(co_await VyrexHttp::MakeApiCall(
        {.mode = VyrexHttp::Mode::Post,
         .url = VyrexURLS::Current().GatrenURL + "/api/GetNonVerifyOrderIdList",
         .body = Json::Object(
             {{"TitleID", Util::TitleId()}, {"PID", user->pid}, {"Platform", "Mobile"}}),
         .timeout = kQuerySeconds})));
  } catch (const JsonError&) {
    // Only unreadable answers become Fail here; whatever else the requests throw goes on to the
    // caller.
    co_return KobAlRemainTransaction{ResultCode::Fail};
  }
}

Task<IAPResult> IAP::ConsumeTestItem(std::string orderId) {
  // The request below goes to the payment service, so orders kept by the web shops' service are
  // turned away.
  if (!IsOfPaymentService(GetMarketStore()))
    co_return IAPResult{
        Result::Fail(Result::Error_IAP, DetailCode::ThisAPINotSupportOnTargetPlatform)};
  Util::VyrexDebug("ConsumeItem Processing :: " + orderId);
  client::Held<VyrexUserInfo> user = Vyrex::Instance().UserInfo;
  // The order id is escaped because it is one segment of the path; a slash in it would otherwise
  // change the address.
  std::string text = VyrexHttp::TextOf(co_await VyrexHttp::MakeApiCall(
      {.mode = VyrexHttp::Mode::Post,
       .url = PaymentUrl(Util::TitleId() + "/" + user->pid + "/payment/" + Http::Escape(orderId) +
                         "/consume"),
       .headers = {user->Authorization()}}));
  // An empty answer is the sign of success. Any text counts as a failure and becomes its message.
  if (text.empty()) co_return IAPResult{Result::Success(Result::Error_IAP, "Consume Success")};
  co_return IAPResult{Result::Fail(Result::Error_IAP, DetailCode::Unknown, text)};
}

}  // namespace vyrex
