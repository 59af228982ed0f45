#pragma once
// The platform's addresses. All come with the endpoint list that is downloaded at the start. Pages
// are also made known to the Android library, which opens them by their mode.
#include "platform_sdk/sdk.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

struct VyrexURLS {
  static VyrexURLS& Current() { return RunState<VyrexURLS>(); }

  // --- services
  std::string GatrenURL;                         // sign-in, player data, payment
  std::string VyrexTamselURL, ProjectTamselURL;  // log records of the platform and of the game
  std::string VanTryAuthURL, VanTryCoinURL, VanTryWebLoginURL, VanTryCoinAuthURL;
  std::string OpenIDConnectionString;
  std::string QMTransferURL, QMPCTransferURL, QMServiceURL, QMAgreementURL, QMTermsInfoURL;
  std::string VPLWebShopURL, PCOrbitShopURL, OneStoreQBURL, OneStoreQBRemainURL;
  std::string VantryURL, VyrexChatURL, VyrexProfileCDNURL, VyrexQBURL;
  // --- pages without blanks to fill
  std::string couponURL, termsInfoURL, uPPInfoURL, gameGuideURL, accessAuthority;
  // --- pages with blanks such as {pid}
  std::string originalNoticeURL, originalCustomerServiceURL, originalCustomerInquiryURL,
      originalVIPCustomerServiceURL, originalVIPCustomerInquiryURL, originalLimitLoseURL,
      originalSetLimitLoseURL, originalUPPTestURL;
  // --- the same, as last filled
  std::string noticeURL, selfAuthURL, setLimitLoseURL, limitLoseURL, uPPTestURL, customerServiceURL,
      vipCustomerServiceURL, customerInquiryURL, vipCustomerInquiryURL, certificationForUnresistURL,
      certificationForReleaseDormancyURL, certificationForCertOnlyURL;

  void ParseURL(const Json& endpoints);
  static void UpdateURL(WebViewMode mode, const std::string& url);

  // Each fills a page and makes it known, just before it is opened.
  void UpdateNoticeURL();
  void UpdateSelfAuthURL(std::string_view pid);
  void UpdateSetLimitLoseURL(std::string_view gameName, std::string_view pid);
  void UpdateLimitLoseURL(std::string_view gameName, std::string_view pid);
  void UpdateUPPTestURL(int gameCode, std::string_view pid);
  void UpdateCustomerServiceURL(std::string_view pid);
  void UpdateVIPCustomerServiceURL(std::string_view pid);
  void UpdateCustomerInquiryURL(std::string_view pid);
  void UpdateVIPCustomerInquiryURL(std::string_view pid);
  void UpdateCertificationForUnresistURL(std::string_view pid);
  void UpdateCertificationForReleaseDormancyURL(std::string_view pid);
  void UpdateCertificationForCertOnlyURL(std::string_view pid);
};

}  // namespace vyrex
