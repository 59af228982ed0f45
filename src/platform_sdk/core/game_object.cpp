/*
 * Receives the Android library's JSON answers and passes each to the handler registered under its
 * number, and runs the timed work of token renewal and order polling. Callback is the main entry:
 * accepted terms are saved before their handler hears of them, and a closed promotion page gives
 * way to the next in the queue. Order polling ends in Callback too, so its handlers see the same
 * kind of answer. Pausing stops the renewal and resuming starts it again.
 */
#include "platform_sdk/core/game_object.h"

#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/web_view/web_view.h"

namespace vyrex {

FIELDS(VyrexGameObject)
METHODS(VyrexGameObject, Callback, OnRegisterLocalPush)

// --- numbered answers

VyrexNativeCallBack::VyrexNativeCallBack(std::string_view json)
    : Msg(json), MsgDictionary(Json::Parse(json)) {
  // Json::Parse rejects broken text; this also rejects valid JSON such as [1], which has no
  // members to look up.
  if (!MsgDictionary.IsObject()) throw JsonError("an answer of the library is no object");
}

// Returns the number under which an answer finds the handler, or 0 for an empty handler, which is
// not stored.
int VyrexNativeCallBackManager::AddReturnMessage(OnReturnMessage handler) {
  if (!handler) return 0;
  CallBackDic.emplace(++CallBackNum, std::move(handler));
  return CallBackNum;
}
// False means that no handler has this number. A handler stays registered after its call, so one
// number can be answered more than once.
bool VyrexNativeCallBackManager::InvokeMessage(const VyrexNativeCallBack& answer) const {
  auto found = CallBackDic.find(answer.GetCallBackNum());
  if (found == CallBackDic.end()) return false;
  // The copy keeps the function alive even if its entry changes during the call.
  OnReturnMessage handler = found->second;  // may add others
  handler(answer);
  return true;
}

// --- the object

void VyrexGameObject::OnCreated() {
  Base::OnCreated();
  engine::Platform::Current().attribution->Start();
  Util::VyrexDebug("VyrexGameObject Create");
  App::Current().OnPause.Add(this, &VyrexGameObject::OnPause);
  App::Current().OnQuit.Add(this, &VyrexGameObject::StopVTRefresh);
}
void VyrexGameObject::OnStarted() { StartVTRefresh(); }

void VyrexGameObject::OnPause(bool paused) {
  if (paused)
    StopVTRefresh();
  else
    StartVTRefresh();
  Log::SendVyrexLog("vyrex_util", paused ? "pause" : "unpause",
                    Json::Object({{"GameCode", Util::TitleId()}}));
}

void VyrexGameObject::StartVTRefresh() {
  const auto& user = Vyrex::Instance().UserInfo;
  // Makes repeated calls harmless: nothing starts while a renewal is running, or without a user, a
  // VanTry provider or a stored VanTry key.
  if (refreshVTCoroutine || !user || !user->ContainsProvider(AuthPlatform::VanTry) ||
      LoginKeyStore::GetSocialLoginKey(Platform::VanTry).empty())
    return;
  refreshVTCoroutine = StartRoutine(RefreshVT());
}
// VTRefreshTime is left alone, so a later start counts the paused time too.
void VyrexGameObject::StopVTRefresh() { refreshVTCoroutine.Stop(); }

Routine VyrexGameObject::RefreshVT() {
  constexpr int64_t kSecond = 1'000'000, kPeriod = 1800 * kSecond;
  // With no earlier request on record, the first wait is a full period.
  if (VTRefreshTime == 0) VTRefreshTime = Clock::WallMicroseconds();
  for (;;) {
    const int64_t left = VTRefreshTime + kPeriod - Clock::WallMicroseconds();
    // After 10 minutes, 1,200,000,000 microseconds are left, so it waits 1200 seconds; after 35
    // minutes left is negative and the wait is 0. The upper bound keeps a clock that was set back
    // from stretching the wait beyond half an hour.
    co_await RealSeconds(static_cast<double>(std::clamp<int64_t>(left, 0, kPeriod)) / kSecond);
    Forget(Auth::RefreshVantryAccessToken());  // stops this if the platform refuses
  }
}

// --- answers of the Android library

void VyrexGameObject::Callback(std::string json) {
  VyrexNativeCallBack answer(json);
  auto state = static_cast<WebState>(answer.GetInt("WebViewState"));
  std::string location = answer.GetString("WebLocation");
  // The other values are tokens, consents and orders.
  Util::VyrexDebug("Callback :: " + std::to_string(answer.GetCallBackNum()) + ", " +
                   EnumName(state) + ", " + location);

  // Matches "TermsInfo" anywhere in the location. SaveTerms calls the handler itself, hence the
  // return.
  if (state == WebState::Success && location.find("TermsInfo") != location.npos) {
    Forget(SaveTerms(std::move(answer)));
    return;
  }
  if (state == WebState::Close && (location == "Promotion" || location == "PCWeb_Promotion")) {
    WebView& view = WebView::Current();
    // The first entry is the page just closed. With two URLs, the first close shows the second
    // page and calls no handler; the second close finds one entry, clears the list and answers.
    if (view.PromotionURLs.size() >= 2) {  // the next page takes its place
      view.PromotionURLs.erase(view.PromotionURLs.begin());
      WebView::ShowPromotion({}, view.PromotionSettings);
      return;
    }
    view.PromotionURLs.clear();
    VyrexNativeCallBackManager::Current().InvokeMessage(answer);
    view.PromotionCallBackNum = -1;
    return;
  }
  VyrexNativeCallBackManager::Current().InvokeMessage(answer);
}

// answer is taken by value because the coroutine still needs it after waiting for the save.
Routine VyrexGameObject::SaveTerms(VyrexNativeCallBack answer) {
  std::vector<std::string> names;  // the values are consents and tokens
  for (auto& [name, value] : answer.MsgDictionary.GetMembers()) names.push_back(name);
  Util::VyrexDebug("NativeCallBack :: " + text::Join(names, ", "));
  TermsResult result = co_await Util::UpsertTermsInfo(answer.MsgDictionary);
  if (result.IsSuccess()) {
    // Marked as agreed only once the save has succeeded, and before the handler runs.
    Util::SetTermsAgree();
    VyrexNativeCallBackManager::Current().InvokeMessage(answer);
    co_return;
  }
  Log::SendVyrexLog("termsInfo", "saveDB_Fail",
                    Json::Object({{"error", "fail"},
                                  {"code", std::to_string(result.detailCode)},
                                  {"message", result.message}}));
  // Tell the page's caller that nothing was agreed to.
  Json failed = answer.MsgDictionary;
  // Only the state is replaced. The call number stays, so the same handler gets the failure.
  failed.Set("WebViewState", std::to_string(static_cast<int>(WebState::Fail)));
  VyrexNativeCallBackManager::Current().InvokeMessage(VyrexNativeCallBack(failed.Write()));
}

void VyrexGameObject::OnRegisterLocalPush(std::string json) {
  VyrexNativeCallBackManager::Current().InvokeMessage(VyrexNativeCallBack(json));
}

// --- orders of the web shop

void VyrexGameObject::VPLWebPolling(std::string orderUrl, int callBackNum) {
  // One poll runs at a time; a new order replaces the one still being asked about.
  VPLWebPolling_C.Stop();
  VPLWebPolling_C = StartRoutine(PollOrder(std::move(orderUrl), callBackNum));
}

Routine VyrexGameObject::PollOrder(std::string orderUrl, int callBackNum) {
  std::string orderId;
  for (int attempt = 0; attempt < 3; ++attempt) {
    HttpAnswer answer = co_await Http::Send({.url = orderUrl, .timeout = 100});
    const auto order = Json::TryParse(answer.body);
    // Only a failed request or unreadable JSON uses up an attempt and asks again. A readable
    // answer ends the loop even without an order id, and then counts as Fail.
    if (!answer.Ok() || !order) continue;
    orderId = (*order)["info"]["orderId"].Text();
    break;
  }
  WebState state = orderId.empty() ? WebState::Fail : WebState::WebPurchaseSuccess;
  // Numbers are written as text, as SaveTerms does with the state.
  Callback(Json::Object({{"callBackNum", std::to_string(callBackNum)},
                         {"WebLocation", "PCWebVPLStore"},
                         {"WebViewState", std::to_string(static_cast<int>(state))},
                         {"OptString", orderId}})
               .Write());
}

}  // namespace vyrex
