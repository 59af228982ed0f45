#pragma once
// The platform's web pages. Every Show returns at once; its callback, which may be empty, gets each
// state that the page reports. A page that cannot be opened reports Fail.

#include "platform_sdk/core/user_info.h"
#include "platform_sdk/result.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

using WebViewDelegate = std::function<void(WebState)>;
using WebViewDelegateWithOptStrings = std::function<void(WebState, std::string text)>;
using WebViewDelegateWithTokens =
    std::function<void(WebState, std::string idToken, std::string accessToken)>;
using PostData = std::vector<std::pair<std::string, std::string>>;  // the fields of a form

// What shows pages on a kind of device.
class IWebView {
 public:
  virtual ~IWebView() = default;
  virtual void ShowWebView(const std::string& url, const WebViewSettings& settings,
                           WebViewDelegate callBack) = 0;
  virtual void ShowWebView(const std::string& url, const WebViewSettings& settings,
                           WebViewDelegateWithOptStrings callBack) = 0;
  virtual void ShowWebView(WebViewMode mode, const WebViewSettings& settings,
                           WebViewDelegate callBack) = 0;
  virtual void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                   const PostData& postData, const WebViewSettings& settings,
                                   WebViewDelegate callBack) = 0;
  virtual void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                   const PostData& postData, const WebViewSettings& settings,
                                   WebViewDelegateWithOptStrings callBack) = 0;
  virtual void SetWebViewLanguage(const std::string& isoCode) = 0;
  virtual void CloseWebView() = 0;
};
class ISocialLoginWebView {
 public:
  virtual ~ISocialLoginWebView() = default;
  virtual void ShowWebView(const std::string& url, const WebViewSettings& settings,
                           WebViewDelegateWithTokens callBack) = 0;
};

class AndroidWebView;

struct WebView {
  static WebView& Current() { return RunState<WebView>(); }
  using Framing = std::optional<WebViewSettings>;  // none: the default settings

  WebViewLocaleCode localeCode = WebViewLocaleCode::en_US;
  std::string webViewLocaleCode = "en-us", webViewLanguageCode = "en", webViewCountryCode = "us";
  // The promotion pages that are still to be shown; the first is on the screen.
  std::vector<PromotionInfoData> PromotionURLs;
  int PromotionCallBackNum = -1;  // of the request that opened them; -1: none
  WebViewSettings PromotionSettings;
  // Made at their first use.
  std::shared_ptr<IWebView> WebViewInterface;
  std::shared_ptr<ISocialLoginWebView> SocialLoginWebViewInterface;
  static std::shared_ptr<AndroidWebView> GetTargetClass();

  static std::string GetWebViewLocale() { return Current().webViewLocaleCode; }
  static void SetWebViewLocale(WebViewLocaleCode code);
  static void CloseWebView();

  // --- pages by their address
  static void ShowWebView(const std::string& url, Framing settings, WebViewDelegate callBack);
  static void ShowWebView(const std::string& url, Framing settings,
                          WebViewDelegateWithOptStrings callBack);
  static void ShowSocialLoginWebView(const std::string& url, Framing settings,
                                     WebViewDelegateWithTokens callBack);
  // The answer to a form, which a page of our own sends as soon as it is loaded.
  static void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                  const PostData& postData, Framing settings,
                                  WebViewDelegate callBack);
  static void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                  const PostData& postData, Framing settings,
                                  WebViewDelegateWithOptStrings callBack);
  static std::string GetVyrexHTML(std::string_view url, std::string_view method,
                                  const PostData& postData);

  // --- the platform's own pages
  static void ShowWebView(WebViewMode mode, Framing settings, WebViewDelegate callBack,
                          const std::string& pid = {},
                          int gameCode = static_cast<int>(GameCode::Baccarat));
  static void ShowNotice(WebViewDelegate callBack, Framing settings);
  static void ShowCoupon(WebViewDelegate callBack, Framing settings);
  static void ShowGameGuide(WebViewDelegate callBack, Framing settings);
  static void ShowUPPInfo(WebViewDelegate callBack, Framing settings);
  static void ShowCustomerservice(std::string pid, WebViewDelegate callBack, Framing settings);
  static void ShowVIPCustomerservice(std::string pid, WebViewDelegate callBack, Framing settings);
  static void ShowCustomerInquiry(std::string pid, WebViewDelegate callBack, Framing settings);
  static void ShowVIPCustomerInquiry(std::string pid, WebViewDelegate callBack, Framing settings);
  // These four need a pid.
  static void ShowUPPTest(int gameCode, std::string pid, WebViewDelegate callBack,
                          Framing settings);
  static void ShowSetLimitLose(int gameCode, std::string pid, WebViewDelegate callBack,
                               Framing settings);
  static void ShowLimitLose(int gameCode, std::string pid, WebViewDelegate callBack,
                            Framing settings);
  static void ShowCertification(CertificationCallType callType, std::string pid,
                                WebViewDelegate callBack, Framing settings);
  // These three report Close without a page when there is nothing to show.
  static void ShowTermsInfo(WebViewDelegate callBack, Framing settings);
  static void ShowPromotion(WebViewDelegate callBack, Framing settings);
  static void ShowAccessAuthority(WebViewDelegate callBack, Framing settings);

  // Carries the consents that the player gave to an earlier version over to this device.
  static Task<TermsResult> TermsMigration(Json body = Json::Object());
};

}  // namespace vyrex
