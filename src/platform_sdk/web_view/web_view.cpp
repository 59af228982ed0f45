/*
 * Opens the platform's web pages and decides whether a page may be shown at all. A request passes
 * the checks for start-up, sign-in or player id that apply to it, then the address of its mode is
 * refreshed, and then the view, made on first use, shows it. A request that is refused still
 * answers its callback, with Fail or Close. The locale, the promotion list and the views are
 * shared through WebView::Current, and the terms and promotion pages may first run a background
 * routine that comes back to the same method.
 */
#include "platform_sdk/web_view/web_view.h"

#include <fmt/format.h>

#include "engine/io/preferences.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"
#include "platform_sdk/web_view/android_web_view.h"

namespace vyrex {

Json WebViewSettings::ToDic() const {
  // The keys are the names that the receiver of the JSON reads, so they can't follow a renamed
  // field. SetShowDim is the inverse of isShowFullScreen; the others are copied as they are.
  return Json::Object({{"SetShowDim", !isShowFullScreen},
                       {"SetShowControlPanel", isShowControlBar},
                       {"SetNotShowToday", isShowNotToday},
                       {"SetFloatingBack", isShowFloatingBackButton},
                       {"SetShowTitleBar", isShowTitleBar},
                       {"SetClose", isShowClose}});
}
std::string WebViewSettings::ToJson() const { return ToDic().Write(); }

namespace {

using Framing = WebView::Framing;

// A format text for fmt: the single braces are the named arguments of GetVyrexHTML and the doubled
// ones come out as one brace of the script. A new brace in the script has to be doubled as well,
// or formatting fails.
constexpr std::string_view DefaultHTML = R"(<!DOCTYPE html>
<html lang="en">
<head><meta charset="UTF-8"></head>
<body>
<script type="text/javascript">
	function submitData() {{
		var form = document.createElement("form")
		form.method = "{inputMethod}"
		form.action = "{inputURL}"
		{inputs}document.body.appendChild(form)
		form.submit()
	}}
	submitData()
</script>
</body>
</html>
)";

IWebView& View() {
  std::shared_ptr<IWebView>& view = WebView::Current().WebViewInterface;
  // Made on first use and then kept, so later pages go through the same object and its registered
  // callbacks.
  if (!view) view = WebView::GetTargetClass();
  return *view;
}

WebViewSettings OrDefault(const Framing& settings) {
  return settings.value_or(WebViewSettings::GetDefaultSettings());
}

template <class... Texts>
void Report(const std::function<void(WebState, Texts...)>& callBack, WebState state) {
  // Fills the callback's further arguments with empty texts, so one function serves the plain, the
  // token and the text callbacks. An empty callback is skipped.
  if (callBack) callBack(state, Texts()...);
}

// Before the platform has started, no address is known and a page's answers can't be delivered.
template <class Callback>
bool CanOpen(const Callback& callBack) {
  if (!Vyrex::Instance().IsInitialize) Report(callBack, WebState::Fail);
  return Vyrex::Instance().IsInitialize;
}
// The forms carry the player's tokens.
template <class Callback>
bool CanPostTo(const std::string& url, const Callback& callBack) {
  // CanOpen has already reported the failure, so returning here keeps the callback from being
  // called twice.
  if (!CanOpen(callBack)) return false;
  const bool isPrivate = Http::IsPrivate(url);
  if (!isPrivate) {
    // The address is cut at the question mark to keep its query out of the log. Without one, find
    // gives npos and substr returns the whole address.
    LogWarning("no form goes to " + url.substr(0, url.find('?')) + ", which is not https");
    Report(callBack, WebState::Fail);
  }
  return isPrivate;
}

void ShowOfPlayer(WebViewMode mode, const std::string& pid, int gameCode, WebViewDelegate callBack,
                  const Framing& settings) {
  // For pages that make no sense without a player: an empty id is reported as Fail before any
  // address is built.
  if (!pid.empty()) return WebView::ShowWebView(mode, settings, std::move(callBack), pid, gameCode);
  LogError("PID not found. please set PID");
  Report(callBack, WebState::Fail);
}

void RefreshAddress(WebViewMode mode, const std::string& pid, int gameCode) {
  using enum WebViewMode;
  VyrexURLS& urls = VyrexURLS::Current();
  // Only the two LimitLose pages name the game by text; UPPTest takes the number itself.
  std::string gameName = EnumName(static_cast<GameCode>(gameCode));
  switch (mode) {
    case Notice: return urls.UpdateNoticeURL();
    case Certification: return urls.UpdateSelfAuthURL(pid);
    case CertificationForUnresist: return urls.UpdateCertificationForUnresistURL(pid);
    case CertificationForReleaseDormancy: return urls.UpdateCertificationForReleaseDormancyURL(pid);
    case CertificationForCertOnly: return urls.UpdateCertificationForCertOnlyURL(pid);
    case SetLimitLose: return urls.UpdateSetLimitLoseURL(gameName, pid);
    case LimitLose: return urls.UpdateLimitLoseURL(gameName, pid);
    case UPPTest: return urls.UpdateUPPTestURL(gameCode, pid);
    case Customerservice: return urls.UpdateCustomerServiceURL(pid);
    case VIPCustomerservice: return urls.UpdateVIPCustomerServiceURL(pid);
    case CustomerInquiry: return urls.UpdateCustomerInquiryURL(pid);
    case VIPCustomerInquiry: return urls.UpdateVIPCustomerInquiryURL(pid);
    // Modes without a case, such as Coupon, TermsInfo or Promotion, have no address to refresh
    // here.
    default: return;
  }
}

// The key contains the player's id, so each player on a device has a migration of their own.
// UserInfo has to be set, which is why ShowTermsInfo tests the sign-in first.
std::string MigrationKey() { return "VyrexTermsMigration" + Vyrex::Instance().UserInfo->pid; }

Routine MigrateOrAsk(WebViewDelegate callBack, Framing settings) {
  // Built before the wait, so the mark belongs to the player who started the migration even if
  // another one has signed in meanwhile.
  std::string key = MigrationKey();
  TermsResult result = co_await WebView::TermsMigration();
  // Written whatever the outcome, so the migration is tried once for a player on this device and
  // not at each call.
  Preferences::SetString(key, "1");
  if (result.IsSuccess()) co_return Report(callBack, WebState::Close);
  // The stored agreement has to go before the page is asked for. With it still there and the key
  // now set, ShowTermsInfo would answer Close without showing anything.
  Util::RemoveTermsAgree();
  WebView::ShowTermsInfo(std::move(callBack), settings);
}

Routine FetchPromotions(WebViewDelegate callBack, Framing settings) {
  WebView& view = WebView::Current();
  auto pages = co_await Util::GetPromotionURL(view.localeCode, "");
  // No answer and an empty list both end as Close, so a caller goes on as if the pages had been
  // read. It also stops the loop with ShowPromotion, which would fetch again for an empty list.
  if (!pages || pages->empty()) co_return Report(callBack, WebState::Close);
  std::vector<std::string> described;
  for (const PromotionInfoData& page : *pages) {
    view.PromotionURLs.push_back(page);
    described.push_back(page.ToString());
  }
  Log::SendVyrexLog(
      "vyrex", "_openURLSuccess",
      Json::Object({{"mode", "Promotion"}, {"URLList", text::Join(described, ", ")}}));
  // The list has entries now, so this second call opens the first page instead of fetching.
  WebView::ShowPromotion(std::move(callBack), settings);
}

}  // namespace

std::shared_ptr<AndroidWebView> WebView::GetTargetClass() {
  Util::VyrexDebug("WebViewClassName :: vyrex.Client.WebView.AndroidWebView");
  Util::LogKit("WebViewKit");
  return std::make_shared<AndroidWebView>();
}

void WebView::SetWebViewLocale(WebViewLocaleCode code) {
  WebView& self = Current();
  self.localeCode = code;
  const PageLocale page(code);
  self.webViewLocaleCode = page.code;
  self.webViewLanguageCode = page.language;
  self.webViewCountryCode = page.country;
  // The view is made here if there is none yet, so the language reaches it before its first page.
  View().SetWebViewLanguage(self.webViewLanguageCode);
}

void WebView::CloseWebView() {
  // Tests the pointer itself, because View would make a view only to close it.
  if (Current().WebViewInterface) View().CloseWebView();
}

// --- pages by their address

void WebView::ShowWebView(const std::string& url, Framing settings, WebViewDelegate callBack) {
  if (CanOpen(callBack)) View().ShowWebView(url, OrDefault(settings), std::move(callBack));
}
void WebView::ShowWebView(const std::string& url, Framing settings,
                          WebViewDelegateWithOptStrings callBack) {
  if (CanOpen(callBack)) View().ShowWebView(url, OrDefault(settings), std::move(callBack));
}
void WebView::ShowSocialLoginWebView(const std::string& url, Framing settings,
                                     WebViewDelegateWithTokens callBack) {
  if (!CanOpen(callBack)) return;
  // Sign-in pages have a view object of their own, so their tokens and states are not stored among
  // the answers of the other pages.
  std::shared_ptr<ISocialLoginWebView>& view = Current().SocialLoginWebViewInterface;
  if (!view) view = GetTargetClass();
  view->ShowWebView(url, OrDefault(settings), std::move(callBack));
}
void WebView::ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                  const PostData& postData, Framing settings,
                                  WebViewDelegate callBack) {
  // Stricter than the pages opened by address: the target itself is checked too, since the form is
  // posted without a further question.
  if (CanPostTo(url, callBack))
    View().ShowWebViewFromHTML(method, url, postData, OrDefault(settings), std::move(callBack));
}
void WebView::ShowWebViewFromHTML(const std::string& method, const std::string& url,
                                  const PostData& postData, Framing settings,
                                  WebViewDelegateWithOptStrings callBack) {
  if (CanPostTo(url, callBack))
    View().ShowWebViewFromHTML(method, url, postData, OrDefault(settings), std::move(callBack));
}

// The script carries the player's token, so everything that goes into it is escaped.
std::string WebView::GetVyrexHTML(std::string_view url, std::string_view method,
                                  const PostData& postData) {
  constexpr auto escape = Util::EscapeToJavascriptString;
  std::string inputs;
  // The index keeps the script's variables apart: the first pair becomes elem0, the second elem1.
  // With no data the form is posted without fields.
  for (size_t i = 0; i < postData.size(); ++i)
    inputs += fmt::format(
        "\n\t\tvar elem{0} = document.createElement(\"input\")\n"
        "\t\t\telem{0}.type = \"hidden\"\n"
        "\t\t\telem{0}.name = \"{1}\"\n"
        "\t\t\telem{0}.value = \"{2}\"\n"
        "\t\t\tform.appendChild(elem{0})\n\n",
        i, escape(postData[i].first), escape(postData[i].second));
  // The inputs are passed as an argument, and fmt does not parse arguments again, so braces in a
  // player's data can't be taken for placeholders. They were escaped piece by piece above and must
  // not be escaped as a whole, or the script's own quotes would break.
  return fmt::format(fmt::runtime(DefaultHTML), fmt::arg("inputMethod", escape(method)),
                     fmt::arg("inputURL", escape(url)), fmt::arg("inputs", inputs));
}

// --- the platform's own pages

void WebView::ShowWebView(WebViewMode mode, Framing settings, WebViewDelegate callBack,
                          const std::string& pid, int gameCode) {
  if (!CanOpen(callBack)) return;
  if (mode == WebViewMode::Promotion) {
    // An empty list is refused here because the Android view reads the first entry without a test.
    if (Current().PromotionURLs.empty()) return Report(callBack, WebState::Fail);
    // Kept in the shared state, since the further pages of the chain are opened after this call
    // has returned.
    Current().PromotionSettings = OrDefault(settings);
  }
  // Has to come before the view is called: the request itself carries the mode and no address,
  // except for promotions.
  RefreshAddress(mode, pid, gameCode);
  View().ShowWebView(mode, OrDefault(settings), std::move(callBack));
}

void WebView::ShowNotice(WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::Notice, settings, std::move(callBack));
}
void WebView::ShowCoupon(WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::Coupon, settings, std::move(callBack));
}
void WebView::ShowGameGuide(WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::GameGuide, settings, std::move(callBack));
}
void WebView::ShowUPPInfo(WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::UPPInfo, settings, std::move(callBack));
}
void WebView::ShowCustomerservice(std::string pid, WebViewDelegate callBack, Framing settings) {
  // Unlike ShowOfPlayer, the four customer pages don't insist on an id; an empty one is passed on
  // to the address.
  ShowWebView(WebViewMode::Customerservice, settings, std::move(callBack), pid);
}
void WebView::ShowVIPCustomerservice(std::string pid, WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::VIPCustomerservice, settings, std::move(callBack), pid);
}
void WebView::ShowCustomerInquiry(std::string pid, WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::CustomerInquiry, settings, std::move(callBack), pid);
}
void WebView::ShowVIPCustomerInquiry(std::string pid, WebViewDelegate callBack, Framing settings) {
  ShowWebView(WebViewMode::VIPCustomerInquiry, settings, std::move(callBack), pid);
}
void WebView::ShowUPPTest(int gameCode, std::string pid, WebViewDelegate callBack,
                          Framing settings) {
  ShowOfPlayer(WebViewMode::UPPTest, pid, gameCode, std::move(callBack), settings);
}
void WebView::ShowSetLimitLose(int gameCode, std::string pid, WebViewDelegate callBack,
                               Framing settings) {
  ShowOfPlayer(WebViewMode::SetLimitLose, pid, gameCode, std::move(callBack), settings);
}
void WebView::ShowLimitLose(int gameCode, std::string pid, WebViewDelegate callBack,
                            Framing settings) {
  ShowOfPlayer(WebViewMode::LimitLose, pid, gameCode, std::move(callBack), settings);
}

void WebView::ShowCertification(CertificationCallType callType, std::string pid,
                                WebViewDelegate callBack, Framing settings) {
  using enum WebViewMode;
  // The order has to match the values of CertificationCallType, which serves as the index: 0 opens
  // Certification and 3 CertificationForCertOnly.
  constexpr std::array kModes{Certification, CertificationForUnresist,
                              CertificationForReleaseDormancy, CertificationForCertOnly};
  auto index = static_cast<size_t>(callType);
  // Catches 4 and above, and negative values too, which become huge when converted to size_t.
  if (index >= kModes.size()) return Report(callBack, WebState::Fail);
  // The game code is 0 because the addresses of these four modes use the player's id only.
  ShowOfPlayer(kModes[index], pid, 0, std::move(callBack), settings);
}

void WebView::ShowTermsInfo(WebViewDelegate callBack, Framing settings) {
  // The order matters. Without a sign-in there is no player to ask about; without an agreement the
  // page is shown; an agreement with the migration mark is finished and gives Close; an agreement
  // without the mark is migrated in the background, and the callback is answered after that.
  if (!Vyrex::Instance().IsLoggedIn())
    Report(callBack, WebState::Fail);
  else if (!Util::IsTermsAgree())
    ShowWebView(WebViewMode::TermsInfo, settings, std::move(callBack));
  else if (Preferences::Has(MigrationKey()))
    Report(callBack, WebState::Close);
  else
    Forget(MigrateOrAsk(std::move(callBack), settings));
}

Task<TermsResult> WebView::TermsMigration(Json body) {
  // The body goes through AddDevice before it is sent; if that fails, its error is returned and no
  // request is made.
  if (Result added = co_await Util::AddDevice(body); !added.IsSuccess())
    co_return TermsResult{added};
  HttpAnswer answer =
      co_await VyrexHttp::MakeApiCall({.mode = VyrexHttp::Mode::Post,
                                       .url = Util::PlayerDataUrl("v2/TermsMigration"),
                                       .headers = {Vyrex::Instance().UserInfo->Authorization()},
                                       .body = std::move(body)});
  // Both 200 and 204 count as success, so an empty answer is fine.
  if (answer.status == 200 || answer.status == 204) co_return TermsResult{Result::Success()};
  co_return TermsResult{
      Util::ReadError(Json::TryParse(answer.body).value_or(Json()), Result::Error_Vyrex)};
}

// VyrexGameObject::Callback opens each further page when the one before is closed.
void WebView::ShowPromotion(WebViewDelegate callBack, Framing settings) {
  if (!Vyrex::Instance().IsLoggedIn()) return Report(callBack, WebState::Fail);
  // With nothing to show, the list is fetched first and FetchPromotions calls this method again;
  // the callback moves along with it and is not answered yet.
  if (Current().PromotionURLs.empty()) {
    Forget(FetchPromotions(std::move(callBack), settings));
    return;
  }
  ShowWebView(WebViewMode::Promotion, settings, [callBack = std::move(callBack)](WebState state) {
    // A failed page ends the chain too; the next one must not answer to this caller.
    if (state == WebState::Fail) Current().PromotionCallBackNum = -1;
    Report(callBack, state);
  });
}

void WebView::ShowAccessAuthority(WebViewDelegate callBack, Framing settings) {
  // Permission that was already given counts as a page that was shown and closed, so the caller
  // needs no case of its own for it.
  if (Util::GetAccessAuthorized() == 1) return Report(callBack, WebState::Close);
  ShowWebView(WebViewMode::AccessAuthority, settings,
              [callBack = std::move(callBack)](WebState state) {
                // Only Close records the permission, so a page that failed is shown again at the
                // next call. It is stored before the callback runs, which can therefore already
                // rely on it.
                if (state == WebState::Close) Util::SetAccessAuthorized();
                Report(callBack, state);
              });
}

}  // namespace vyrex
