#pragma once
// What the platform's web pages take and answer.
#include <string>

#include "engine/type.h"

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
