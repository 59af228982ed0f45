/*
 * Sends page requests to the Android library and brings its answers back to the callers. A request
 * first registers its callback and gets a number, then goes to the library with that number and,
 * in nearly all forms, the settings as JSON. When an answer with the number arrives, its fields
 * are stored in the view's WebViewCallBack and the callback is called with them. All pages of a
 * view share these fields, so they describe the latest answer only.
 */
#include "platform_sdk/web_view/android_web_view.h"

#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/util.h"

namespace vyrex {

// --- answers

void WebViewCallBack::SetCallBackData(const VyrexNativeCallBack& answer) {
  // The raw number is kept beside the enum: a state that this code does not know becomes Unknown
  // for the caller, while the log still shows the number that came.
  webViewStateValue = answer.GetInt("WebViewState");
  bool isKnown = !FindEnumName(EnumEntries<WebState>(), webViewStateValue).empty();
  webViewState = isKnown ? static_cast<WebState>(webViewStateValue) : WebState::Unknown;
  location = answer.GetString("WebLocation");
  idToken = answer.GetString("IDToken");
  accessToken = answer.GetString("AccessToken");
  optString = answer.GetString("OptString");
}

template <class Deliver>
int WebViewCallBack::Register(Deliver deliver) {
  // The handler keeps a plain pointer to this object and is never removed, so the object has to
  // live as long as answers can arrive and must not be moved.
  return callBackNum = VyrexNativeCallBackManager::Current().AddReturnMessage(
             [this, deliver = std::move(deliver)](const VyrexNativeCallBack& answer) {
               // The fields have to be filled first, because the deliver functions read them from
               // this object and not from the answer.
               SetCallBackData(answer);
               deliver();
             });
}

void WebViewCallBack::LogState(std::string_view detailId) const {
  Log::SendVyrexLog("vyrex_webview", detailId,
                    Json::Object({{"gamecode", Util::TitleId()},
                                  {"webViewState", std::to_string(webViewStateValue)},
                                  {"location", location}}));
  Util::VyrexDebug("Location :: " + location + ", State :: " + EnumName(webViewState));
}

int WebViewCallBack::SetCallBack(WebViewDelegate callBack) {
  if (!callBack) return 0;
  return Register([this, callBack = std::move(callBack)] {
    // Gives the log's detail id an underscore after the prefix: a state named WebPurchaseDone
    // would be logged as webpurchase_done.
    LogState(text::Replace(text::ToLower(EnumName(webViewState)), "webpurchase", "webpurchase_"));
    callBack(webViewState);
  });
}
int WebViewCallBack::SetCallBackWithTokens(WebViewDelegateWithTokens callBack) {
  if (!callBack) return 0;
  return Register([this, callBack = std::move(callBack)] {
    // Only the location and the state are logged; the tokens go to the callback alone.
    LogState(text::ToLower(EnumName(webViewState)));
    callBack(webViewState, idToken, accessToken);
  });
}
int WebViewCallBack::SetCallBackWithOptString(WebViewDelegateWithOptStrings callBack) {
  if (!callBack) return 0;
  return Register([this, callBack = std::move(callBack)] {
    // The text itself may be worth money.
    Util::VyrexDebug("Location :: " + location + ", State :: " + EnumName(webViewState));
    callBack(webViewState, optString);
  });
}

// --- requests

namespace {

// Dereferences the library without a test, so it has to be set before any page is asked for.
platform::PlatformLibrary& WebViewNative() { return *engine::Platform::Current().library; }

std::string Traced(const WebViewSettings& settings) {
  std::string json = settings.ToJson();
  Util::VyrexDebug("Webview Settings :: " + json);
  return json;
}

}  // namespace

AndroidWebView::AndroidWebView() { Util::VyrexDebug("WebViewNative call Success"); }

void AndroidWebView::ShowWebView(const std::string& url, WebViewDelegate callBack) {
  // This form sends no settings, so the framing is left to the library.
  WebViewNative().ShowWebView(url, CallBack.SetCallBack(std::move(callBack)));
}
void AndroidWebView::ShowWebView(const std::string& url, const WebViewSettings& settings,
                                 WebViewDelegate callBack) {
  // The callback is registered while the arguments are evaluated, so its handler is in place
  // before the library can answer.
  WebViewNative().ShowWebView(url, Traced(settings), CallBack.SetCallBack(std::move(callBack)));
}
void AndroidWebView::ShowWebView(const std::string& url, const WebViewSettings& settings,
                                 WebViewDelegateWithOptStrings callBack) {
  WebViewNative().ShowWebView(url, Traced(settings),
                              CallBack.SetCallBackWithOptString(std::move(callBack)));
}
void AndroidWebView::ShowWebView(const std::string& url, const WebViewSettings& settings,
                                 WebViewDelegateWithTokens callBack) {
  WebViewNative().ShowWebView(url, Traced(settings),
                              CallBack.SetCallBackWithTokens(std::move(callBack)));
}

void AndroidWebView::ShowWebView(WebViewMode mode, const WebViewSettings& settings,
                                 WebViewDelegate callBack) {
  // Each page registers a handler, but in a chain only the first one's number is sent. If the
  // first page gets 7, PromotionCallBackNum goes from -1 to 7; the second page registers 8 and is
  // still sent with 7, so its answer reaches the first handler.
  int number = CallBack.SetCallBack(std::move(callBack));
  std::string url;
  if (mode == WebViewMode::Promotion) {
    // All pages of a chain carry the first page's number, so the caller gets the last page's
    // result.
    WebView& view = WebView::Current();
    if (view.PromotionCallBackNum == -1) view.PromotionCallBackNum = number;
    number = view.PromotionCallBackNum;
    // Throws on an empty list; WebView::ShowWebView turns such a request away before it gets here.
    url = view.PromotionURLs.at(0).url;
  }
  // For the other modes the address stays empty and the library gets only the mode's number.
  WebViewNative().ShowWebView(static_cast<int>(mode), Traced(settings), number, url);
  Util::VyrexDebug("ShowWebView :: " + std::to_string(static_cast<int>(mode)));
}

void AndroidWebView::ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                         const PostData& postData, const WebViewSettings& settings,
                                         WebViewDelegate callBack) {
  // The library gets both the address and a page that posts the form to it as soon as it loads.
  WebViewNative().ShowWebViewWithHTML(url, WebView::GetVyrexHTML(url, method, postData),
                                      Traced(settings), CallBack.SetCallBack(std::move(callBack)));
}
void AndroidWebView::ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                         const PostData& postData, const WebViewSettings& settings,
                                         WebViewDelegateWithOptStrings callBack) {
  Util::VyrexDebug("Start ShowWebViewFromHTML");
  WebViewNative().ShowWebViewWithHTML(url, WebView::GetVyrexHTML(url, method, postData),
                                      Traced(settings),
                                      CallBack.SetCallBackWithOptString(std::move(callBack)));
}

void AndroidWebView::SetWebViewLanguage(const std::string& isoCode) {
  // Android writes a region with an r before it and uses ja for Japanese. The comparison ignores
  // case, so ZH-TW becomes zh-rTW, while a code that is not in the table, such as en, is passed on
  // as it is.
  constexpr std::pair<const char*, const char*> kAndroidNames[] = {
      {"jp", "ja"}, {"zh-cn", "zh-rCN"}, {"zh-tw", "zh-rTW"}};
  for (auto [ours, theirs] : kAndroidNames)
    if (text::EqualsIgnoreCase(isoCode, ours)) return WebViewNative().SetLanguage(theirs);
  WebViewNative().SetLanguage(isoCode);
}

void AndroidWebView::CloseWebView() { WebViewNative().CloseWebView(); }

}  // namespace vyrex
