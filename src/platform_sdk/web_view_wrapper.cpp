/*
 * Turns the callbacks of WebView's pages into tasks that can be awaited. Most of the Show methods
 * hand a static WebView function to EndOfPage, which calls it with a callback of its own and
 * resumes on the first state other than Open. The page that gives back a text waits on its own
 * completion, because its callback carries more than a state, and certification narrows the state
 * that it passes on. Setting or reading the locale and closing a page go straight through.
 */
#include "platform_sdk/web_view/web_view.h"
#include "platform_sdk/wrappers.h"

namespace client {

FIELDS(VyrexWebViewWrapper)

using vyrex::WebState;
using vyrex::WebView;

namespace {

// Opens a page by `show(leading..., callback, settings)` and waits for its first state but Open.
template <class Show, class... Leading>
Task<WebState> EndOfPage(Show show, WebView::Framing settings, Leading... leading) {
  // The platform keeps every callback for the rest of the run, so this one owns nothing.
  struct Page : Object {
    // The completion sits in this coroutine's frame. The callback reaches it through a Ref that it
    // tests first, so a report that comes after the frame is gone finds nothing to set.
    Completion<WebState> ended;
  } page;
  show(
      leading...,
      [waiting = Ref(&page)](WebState state) {
        // Open only says that the page is up, so Open followed by Close ends the wait with Close.
        if (waiting && state != WebState::Open) waiting->ended.Set(state);
      },
      settings);
  co_return co_await page.ended;
}

// WebView::ShowWebView is overloaded and takes the settings before the callback; this gives
// EndOfPage a single function with the order of arguments that it uses.
void ShowAddress(const std::string& url, vyrex::WebViewDelegate callBack,
                 WebView::Framing settings) {
  WebView::ShowWebView(url, settings, std::move(callBack));
}

}  // namespace

Task<WebState> VyrexWebViewWrapper::ShowWebView(std::string url, Settings settings) {
  return EndOfPage(ShowAddress, settings, std::move(url));
}
Task<vyrex::WebViewOptStringResult> VyrexWebViewWrapper::ShowWebViewForOptString(
    std::string url, Settings settings) {
  Completion<vyrex::WebViewOptStringResult> ended;
  // A lambda with two parameters fits only the delegate that passes a text. It holds a copy of the
  // completion, and setting that copy wakes the wait below.
  WebView::ShowWebView(url, settings, [ended](WebState state, std::string text) {
    if (state != WebState::Open) ended.Set(vyrex::WebViewOptStringResult{state, std::move(text)});
  });
  co_return co_await ended;
}
Task<WebState> VyrexWebViewWrapper::ShowNotice(Settings settings) {
  return EndOfPage(WebView::ShowNotice, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowCoupon(Settings settings) {
  return EndOfPage(WebView::ShowCoupon, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowGameGuide(Settings settings) {
  return EndOfPage(WebView::ShowGameGuide, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowTermsInfo(Settings settings) {
  return EndOfPage(WebView::ShowTermsInfo, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowPromotion(Settings settings) {
  return EndOfPage(WebView::ShowPromotion, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowWebViewCertification(vyrex::CertificationCallType callType,
                                                             std::string pid, Settings settings) {
  // NotCertificated or NotSupported, for example, comes out as Fail, while Success and Close pass
  // unchanged.
  WebState end = co_await EndOfPage(WebView::ShowCertification, settings, callType, pid);
  // Nobody who asks for an identity can go on with any other end.
  co_return end == WebState::Success || end == WebState::Close ? end : WebState::Fail;
}
Task<WebState> VyrexWebViewWrapper::ShowUPPInfo(Settings settings) {
  return EndOfPage(WebView::ShowUPPInfo, settings);
}
Task<WebState> VyrexWebViewWrapper::ShowUPPTest(std::string pid, int gameCode, Settings settings) {
  // The platform takes the game code first, the reverse of this method's own order.
  return EndOfPage(WebView::ShowUPPTest, settings, gameCode, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowCustomerInquiry(std::string pid, Settings settings) {
  return EndOfPage(WebView::ShowCustomerInquiry, settings, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowCustomerservice(std::string pid, Settings settings) {
  return EndOfPage(WebView::ShowCustomerservice, settings, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowVIPCustomerInquiry(std::string pid, Settings settings) {
  return EndOfPage(WebView::ShowVIPCustomerInquiry, settings, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowVIPCustomerservice(std::string pid, Settings settings) {
  return EndOfPage(WebView::ShowVIPCustomerservice, settings, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowFirstSetLimitLoss(int gameCode, std::string pid,
                                                          Settings settings) {
  return EndOfPage(WebView::ShowSetLimitLose, settings, gameCode, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowLimitLoss(int gameCode, std::string pid,
                                                  Settings settings) {
  return EndOfPage(WebView::ShowLimitLose, settings, gameCode, pid);
}
Task<WebState> VyrexWebViewWrapper::ShowAccessAuthority() {
  // With no settings given, the page is framed by the platform's defaults.
  return EndOfPage(WebView::ShowAccessAuthority, std::nullopt);
}

void VyrexWebViewWrapper::SetWebViewLocale(vyrex::WebViewLocaleCode code) {
  WebView::SetWebViewLocale(code);
}
std::string VyrexWebViewWrapper::GetWebViewLocale() const { return WebView::GetWebViewLocale(); }
void VyrexWebViewWrapper::CloseWebView() { WebView::CloseWebView(); }

}  // namespace client
