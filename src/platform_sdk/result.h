#pragma once
// How a call of the platform ended.
#include <map>
#include <string>

#include "platform_sdk/auth_types.h"

namespace vyrex {

enum class ResultCode : int { Success, Fail };
ENUM_NAMES(ResultCode, Success, Fail)

struct Result {
  ResultCode resultCode = ResultCode::Success;
  int detailCode = 0;
  std::string message;

  bool IsSuccess() const { return resultCode == ResultCode::Success; }
};

struct TermsResult : Result {
  std::map<TermsType, bool> DicTermsInfo;  // what the player agreed to, after a reading
};

}  // namespace vyrex
