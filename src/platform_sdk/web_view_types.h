#pragma once
// What the platform's web pages take and answer.

namespace vyrex {

// How a page ended. Numbers that are none of these read as Unknown.
enum class WebState : int {
  Open,
  Close,
  Fail,
  Success,
  WebPurchaseSuccess,
  WebPurchaseFail,
  NotSupported,
  NotCertificated,
  VanTryLogin,
  SuccessAll,
  VyrexAuthWebSocialLogin,
  Unknown = 9999
};
ENUM_NAMES(WebState, Open, Close, Fail, Success, WebPurchaseSuccess, WebPurchaseFail, NotSupported,
           NotCertificated, VanTryLogin, SuccessAll, VyrexAuthWebSocialLogin, Unknown)

// The platform's pages. The Android library opens them by these numbers.
enum class WebViewMode : int {
  Notice,
  Coupon,
  Certification,
  TermsInfo,
  Promotion,
  SetLimitLose,
  LimitLose,
  UPPTest,
  Customerservice,
  UPPInfo,
  CustomerInquiry,
  GameGuide,
  CertificationForUnresist,
  CertificationForReleaseDormancy,
  CertificationForCertOnly,
  VIPCustomerservice,
  VIPCustomerInquiry,
  AccessAuthority,
  None
};
ENUM_NAMES(WebViewMode, Notice, Coupon, Certification, TermsInfo, Promotion, SetLimitLose,
           LimitLose, UPPTest, Customerservice, UPPInfo, CustomerInquiry, GameGuide,
           CertificationForUnresist, CertificationForReleaseDormancy, CertificationForCertOnly,
           VIPCustomerservice, VIPCustomerInquiry, AccessAuthority, None)

// How a page is framed.
struct WebViewSettings {
  bool isShowFullScreen = true;
  bool isShowControlBar = true;
  bool isShowNotToday = true;
  bool isShowFloatingBackButton = true;
  bool isShowClose = true;
  bool isShowTitleBar = true;
  bool isShowURL = true;
  float PCSmallScreenWidth = 100;
  float PCSmallScreenHeight = 100;

  static WebViewSettings GetDefaultSettings() {
    return {.isShowControlBar = false,
            .isShowNotToday = false,
            .isShowFloatingBackButton = false,
            .isShowTitleBar = false};
  }
  // What the Android library is told of them.
  engine::Json ToDic() const;
  std::string ToJson() const;
};

// The platform's numbers of the games that have pages of their own. The pages about loss limits
// take the name.
enum class GameCode : int {
  Poker = 1001,
  Baduki,
  NewPoker,
  Holdem = 1008,
  Baccarat = 2001,
  Blackjack,
  Taisai,
  Slot
};
ENUM_NAMES(GameCode, Poker, Baduki, NewPoker, Holdem, Baccarat, Blackjack, Taisai, Slot)

struct WebViewData {
  std::string PID;
  vyrex::GameCode GameCode = vyrex::GameCode::Baccarat;
};

enum class CertificationCallType : int {
  Certification,
  Unresist,  // to withdraw
  ReleaseDormancy,
  CertOnly
};

enum class WebViewLocaleCode : int {
  ar_AR,
  de_DE,
  es_ES,
  fr_FR,
  id_ID,
  it_IT,
  ja_JP,
  ko_KR,
  nl_NL,
  pt_PT,
  ru_RU,
  th_TH,
  tr_TR,
  vi_VN,
  zh_CN,
  zh_TW,
  en_US
};
ENUM_NAMES(WebViewLocaleCode, ar_AR, de_DE, es_ES, fr_FR, id_ID, it_IT, ja_JP, ko_KR, nl_NL, pt_PT,
           ru_RU, th_TH, tr_TR, vi_VN, zh_CN, zh_TW, en_US)

struct WebViewOptStringResult {
  vyrex::WebState WebState = vyrex::WebState::Open;
  std::string OptString;  // what the page gave back
};

}  // namespace vyrex
