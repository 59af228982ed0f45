#pragma once
// Pages as the Android library shows them: each request carries a number, and so does each answer.
#include "platform_sdk/core/native_callback.h"
#include "platform_sdk/web_view/web_view.h"

namespace vyrex {

// Turns the library's answers into calls of a page's callback. One serves all pages of its view.
class WebViewCallBack {
 public:
  // Each returns the number for the request; 0 for an empty callback.
  int SetCallBack(WebViewDelegate callBack);
  int SetCallBackWithTokens(WebViewDelegateWithTokens callBack);
  int SetCallBackWithOptString(WebViewDelegateWithOptStrings callBack);
  int GetCurrentCallBackNum() const { return callBackNum; }
  void SetCallBackData(const VyrexNativeCallBack& answer);

 private:
  template <class Deliver>  // one allocation for each page: the handlers are never removed
  int Register(Deliver deliver);
  void LogState(std::string_view detailId) const;

  int callBackNum = 0;
  // Of the latest answer.
  int webViewStateValue = 0;
  WebState webViewState = WebState::Open;
  std::string location, idToken, accessToken, optString;
};

class AndroidWebView : public IWebView, public ISocialLoginWebView {
 public:
  AndroidWebView();
  bool IsSupportLibrary() const { return true; }

  void ShowWebView(const std::string& url, WebViewDelegate callBack);
  void ShowWebView(const std::string& url, const WebViewSettings& settings,
                   WebViewDelegate callBack) override;
  void ShowWebView(const std::string& url, const WebViewSettings& settings,
                   WebViewDelegateWithOptStrings callBack) override;
  void ShowWebView(const std::string& url, const WebViewSettings& settings,
                   WebViewDelegateWithTokens callBack) override;
  void ShowWebView(WebViewMode mode, const WebViewSettings& settings,
                   WebViewDelegate callBack) override;
  void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                           const PostData& postData, const WebViewSettings& settings,
                           WebViewDelegate callBack) override;
  void ShowWebViewFromHTML(const std::string& method, const std::string& url,
                           const PostData& postData, const WebViewSettings& settings,
                           WebViewDelegateWithOptStrings callBack) override;
  void SetWebViewLanguage(const std::string& isoCode) override;
  void CloseWebView() override;

 private:
  WebViewCallBack CallBack;
};

}  // namespace vyrex
