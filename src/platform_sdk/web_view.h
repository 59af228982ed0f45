#pragma once
// The platform's web pages. Not built yet, apart from what sign-in and start-up share with them.
#include <functional>
#include <string>
#include <vector>

#include "platform_sdk/user_info.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

struct WebView {
  static WebView& Current() { return RunState<WebView>(); }

  std::string webViewLocaleCode = "en-us";
  // The promotion pages that are still to be shown; the first is on the screen.
  std::vector<PromotionInfoData> PromotionURLs;
  int PromotionCallBackNum = -1;  // of the request that opened them; -1: none
  WebViewSettings PromotionSettings;

  // Calls back for every state that the page reports.
  using WebViewDelegate = std::function<void(WebState)>;
  using WebViewDelegateWithTokens =
      std::function<void(WebState, std::string idToken, std::string accessToken)>;
  static void ShowSocialLoginWebView(std::string url, WebViewSettings settings,
                                     WebViewDelegateWithTokens callback);
  static void ShowPromotion(WebViewDelegate callback, WebViewSettings settings);
};

}  // namespace vyrex
