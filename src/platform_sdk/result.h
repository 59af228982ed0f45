#pragma once
// How a call of the platform ended.

#include "platform_sdk/auth_types.h"
#include "platform_sdk/detail_code.h"

namespace vyrex {

enum class ResultCode : int { Success, Fail };
ENUM_NAMES(ResultCode, Success, Fail)

struct Result {
  // Each area of the platform adds a number of its own to the detail code.
  static constexpr int Error_Vyrex = 100000, Error_PlayFab = 200000, Error_Google = 300000,
                       Error_FaceBook = 400000, Error_Push = 500000, Error_IAP = 600000,
                       Error_Log = 700000, Error_WebView = 800000, Error_QMService = 900000,
                       Error_LINE = 1000000, Error_iOS = 1100000, Error_Ads = 1200000;

  ResultCode resultCode = ResultCode::Success;
  int detailCode = 0;
  std::string message;
  bool isBusy = false;  // a failure that says nothing but that the service may answer later

  static Result Success(int detailCode = Error_Vyrex, std::string message = {}) {
    return {ResultCode::Success, detailCode, std::move(message)};
  }
  static Result Fail(int detailCode, std::string message) {
    return {ResultCode::Fail, detailCode, std::move(message)};
  }
  // Without a message of its own, the code's name is the message.
  static Result Fail(int area, DetailCode code);
  static Result Fail(int area, DetailCode code, std::string message) {
    return Fail(area + static_cast<int>(code), std::move(message));
  }

  ResultCode GetResultCode() const { return resultCode; }
  int GetDetailCode() const { return detailCode; }
  const std::string& GetMessage() const { return message; }
  bool IsSuccess() const { return resultCode == ResultCode::Success; }
  DetailCode GetErrorCode() const;  // without the area; Unknown if that is no member
  std::string ToString() const;
};

struct TermsResult : Result {
  std::map<TermsType, bool> DicTermsInfo;  // what the player agreed to, after a reading
  const std::map<TermsType, bool>& GetTermsInfo() const { return DicTermsInfo; }
};

}  // namespace vyrex
