/*
 * Holds the platform's addresses and hands those of web pages to the Android library, each under
 * its WebViewMode. ParseURL reads them from the endpoints' JSON and passes on at once the pages
 * that need nothing more. The others are kept as templates or bases, from which the Update methods
 * build the final address with language, player or game. ParseURL therefore has to come first, and
 * an Update method has to be called again when the endpoints or its values change.
 */
#include "platform_sdk/core/urls.h"

#include "engine/io/http.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/web_view/web_view.h"

namespace vyrex {

namespace {

using Blanks = std::initializer_list<std::pair<std::string_view, std::string_view>>;

// What goes into an address is escaped, so that a name cannot change what the address says.
std::string Fill(std::string page, const Blanks& blanks) {
  // Each blank is replaced in turn, and one that the page does not contain changes nothing:
  // "help?l={lang}" with "ko" gives "help?l=ko".
  for (auto& [blank, value] : blanks) page = text::Replace(page, blank, Http::Escape(value));
  return page;
}

// The pid is added with "?", so the page must come without a query of its own: "help/{lang}" with
// "ko" and pid "7" gives "help/ko?pid=7". Before sign-in, with an empty pid, the query is left
// out.
std::string OfPlayer(const std::string& page, std::string_view pid) {
  std::string filled = Fill(page, {{"{lang}", WebView::Current().webViewLocaleCode}});
  return pid.empty() ? filled : filled + "?pid=" + Http::Escape(pid);
}

}  // namespace

// The library receives the bare number of the mode, so the values of WebViewMode have to agree
// with those it uses.
void VyrexURLS::UpdateURL(WebViewMode mode, const std::string& url) {
  engine::Platform::Current().library->SetURL(static_cast<int>(mode), url);
}

void VyrexURLS::ParseURL(const Json& endpoints) {
  // Pairs of a JSON key and the member it fills. "terms" stands twice because its address goes
  // into two members, of which termsInfoURL is also a fixed page below.
  constexpr std::pair<const char*, std::string VyrexURLS::*> all[] = {
      {"notice", &VyrexURLS::originalNoticeURL},
      {"coupon", &VyrexURLS::couponURL},
      {"terms", &VyrexURLS::termsInfoURL},
      {"terms", &VyrexURLS::QMTermsInfoURL},
      {"vantryAuth", &VyrexURLS::VanTryAuthURL},
      {"vantryCoinShop", &VyrexURLS::VanTryCoinURL},
      {"vanTryWebLoginURL", &VyrexURLS::VanTryWebLoginURL},
      {"vanTryCoinAuth", &VyrexURLS::VanTryCoinAuthURL},
      {"openIDConnectionString", &VyrexURLS::OpenIDConnectionString},
      {"uppInfo", &VyrexURLS::uPPInfoURL},
      {"Quellmark2VyrexTransfer", &VyrexURLS::QMTransferURL},
      {"qmserviceurl", &VyrexURLS::QMServiceURL},
      {"gameguideurl", &VyrexURLS::gameGuideURL},
      {"customerserviceurl", &VyrexURLS::originalCustomerServiceURL},
      {"customerinquiryurl", &VyrexURLS::originalCustomerInquiryURL},
      {"vipCustomerserviceurl", &VyrexURLS::originalVIPCustomerServiceURL},
      {"vipCustomerinquiryurl", &VyrexURLS::originalVIPCustomerInquiryURL},
      {"qmagreementurl", &VyrexURLS::QMAgreementURL},
      {"vyrexTamselURL", &VyrexURLS::VyrexTamselURL},
      {"projectTamselURL", &VyrexURLS::ProjectTamselURL},
      {"vplwebshopurl", &VyrexURLS::VPLWebShopURL},
      {"pcorbitshopurl", &VyrexURLS::PCOrbitShopURL},
      {"oneStoreQBURL", &VyrexURLS::OneStoreQBURL},
      {"oneStoreQBRemainURL", &VyrexURLS::OneStoreQBRemainURL},
      {"gatrenURL", &VyrexURLS::GatrenURL},
      {"vantryURL", &VyrexURLS::VantryURL},
      {"vyrexchatURL", &VyrexURLS::VyrexChatURL},
      {"vyrexProfileCDNURL", &VyrexURLS::VyrexProfileCDNURL},
      {"vyrexQBURL", &VyrexURLS::VyrexQBURL},
      {"limitLoseURL", &VyrexURLS::originalLimitLoseURL},
      {"setLimitLoseURL", &VyrexURLS::originalSetLimitLoseURL},
      {"uPPTestURL", &VyrexURLS::originalUPPTestURL},
      {"accessAuthority", &VyrexURLS::accessAuthority}};
  // Pages that are opened as they are.
  constexpr std::pair<std::string VyrexURLS::*, WebViewMode> fixed[] = {
      {&VyrexURLS::couponURL, WebViewMode::Coupon},
      {&VyrexURLS::termsInfoURL, WebViewMode::TermsInfo},
      {&VyrexURLS::uPPInfoURL, WebViewMode::UPPInfo},
      {&VyrexURLS::gameGuideURL, WebViewMode::GameGuide},
      {&VyrexURLS::accessAuthority, WebViewMode::AccessAuthority}};
  for (auto& [key, field] : all) {
    const Json* value = endpoints.Find(key);
    // An absent key leaves the earlier address in place, so a partial set of endpoints can be
    // parsed over a full one. A key that is present overwrites, even with an empty text.
    if (!value) continue;
    this->*field = value->Text();
    // The member was assigned afresh just above, so parsing again does not add client_id twice. An
    // empty address stays empty, as a query alone would look like a configured page.
    // VanTryOpenClientID has to be known by now.
    if (field == &VyrexURLS::VanTryWebLoginURL && !VanTryWebLoginURL.empty())
      VanTryWebLoginURL += "?client_id=" + Util::Current().VanTryOpenClientID;
    // Pages are matched by member, not by key: "coupon" fills couponURL and is passed on as
    // WebViewMode::Coupon, while "notice" matches nothing and waits for UpdateNoticeURL.
    for (auto& [page, mode] : fixed)
      if (page == field) UpdateURL(mode, this->*field);
  }
}

// Starts from the untouched template, whose {lang} is still there when the language changes and
// this is called again.
void VyrexURLS::UpdateNoticeURL() {
  noticeURL =
      Fill(originalNoticeURL, {{"{lang}", WebView::Current().webViewLocaleCode}, {"{os}", "AOS"}});
  UpdateURL(WebViewMode::Notice, noticeURL);
}
void VyrexURLS::UpdateSelfAuthURL(std::string_view pid) {
  // The path is joined on directly, so VantryURL has to end in a slash: "base/" with pid "7" gives
  // "base/Cert/VyrexCert?Pid=7&TitleID=" and the title's id.
  selfAuthURL =
      VantryURL + "Cert/VyrexCert?Pid=" + Http::Escape(pid) + "&TitleID=" + Util::TitleId();
  UpdateURL(WebViewMode::Certification, selfAuthURL);
}
void VyrexURLS::UpdateSetLimitLoseURL(std::string_view gameName, std::string_view pid) {
  setLimitLoseURL =
      Fill(originalSetLimitLoseURL,
           {{"{pid}", pid}, {"{gamename}", gameName}, {"{titleid}", Util::TitleId()}});
  UpdateURL(WebViewMode::SetLimitLose, setLimitLoseURL);
}
void VyrexURLS::UpdateLimitLoseURL(std::string_view gameName, std::string_view pid) {
  limitLoseURL = Fill(originalLimitLoseURL,
                      {{"{pid}", pid}, {"{gamename}", gameName}, {"{titleid}", Util::TitleId()}});
  UpdateURL(WebViewMode::LimitLose, limitLoseURL);
}
void VyrexURLS::UpdateUPPTestURL(int gameCode, std::string_view pid) {
  // The list holds only views. The text made by std::to_string lives until this statement ends,
  // which is long enough for Fill but not for keeping the list.
  uPPTestURL = Fill(
      originalUPPTestURL,
      {{"{pid}", pid}, {"{gamecode}", std::to_string(gameCode)}, {"{platform}", "upp-mobile"}});
  UpdateURL(WebViewMode::UPPTest, uPPTestURL);
}
void VyrexURLS::UpdateCustomerServiceURL(std::string_view pid) {
  customerServiceURL = OfPlayer(originalCustomerServiceURL, pid);
  UpdateURL(WebViewMode::Customerservice, customerServiceURL);
}
void VyrexURLS::UpdateVIPCustomerServiceURL(std::string_view pid) {
  vipCustomerServiceURL = OfPlayer(originalVIPCustomerServiceURL, pid);
  UpdateURL(WebViewMode::VIPCustomerservice, vipCustomerServiceURL);
}
void VyrexURLS::UpdateCustomerInquiryURL(std::string_view pid) {
  customerInquiryURL = OfPlayer(originalCustomerInquiryURL, pid);
  UpdateURL(WebViewMode::CustomerInquiry, customerInquiryURL);
}
void VyrexURLS::UpdateVIPCustomerInquiryURL(std::string_view pid) {
  vipCustomerInquiryURL = OfPlayer(originalVIPCustomerInquiryURL, pid);
  UpdateURL(WebViewMode::VIPCustomerInquiry, vipCustomerInquiryURL);
}
// Rebuilds selfAuthURL first, so the pid is the current one; this also renews the page of
// WebViewMode::Certification. The two methods below work the same way with another CallType.
void VyrexURLS::UpdateCertificationForUnresistURL(std::string_view pid) {
  UpdateSelfAuthURL(pid);
  certificationForUnresistURL = selfAuthURL + "&CallType=withdraw";
  UpdateURL(WebViewMode::CertificationForUnresist, certificationForUnresistURL);
}
void VyrexURLS::UpdateCertificationForReleaseDormancyURL(std::string_view pid) {
  UpdateSelfAuthURL(pid);
  certificationForReleaseDormancyURL = selfAuthURL + "&CallType=releasedormant";
  UpdateURL(WebViewMode::CertificationForReleaseDormancy, certificationForReleaseDormancyURL);
}
void VyrexURLS::UpdateCertificationForCertOnlyURL(std::string_view pid) {
  UpdateSelfAuthURL(pid);
  // Joined with "&" because selfAuthURL already has a query. The result goes into a member of its
  // own, so the CallType of one page does not get into another.
  certificationForCertOnlyURL = selfAuthURL + "&CallType=certonly";
  UpdateURL(WebViewMode::CertificationForCertOnly, certificationForCertOnlyURL);
}

}  // namespace vyrex
