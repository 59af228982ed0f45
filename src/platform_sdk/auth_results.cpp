#include "platform_sdk/auth_results.h"

#include "platform_sdk/core/util.h"

namespace vyrex {

FIELDS(RestrictResponse, pid, registrationDate, unlockTimeToSecond)
FIELDS(VyrexAuthFailResponse, errorcode, message, detail)

Json ReadAnswer(std::string_view text) {
  if (text.empty()) return {};
  try {
    Json answer = Json::Parse(text);
    if (answer.IsObject() || answer.IsNull()) return answer;
    Util::VyrexError("the answer is no object");
  } catch (const JsonError& error) {
    Util::VyrexError(error.what());
  }
  return Json::Object({{"errorcode", EnumName(DetailCode::NotDefined)}, {"message", text}});
}

void VyrexLoginResult::InitWithJsonDict(const Json& answer) {
  PID = answer["pid"].Text();
  AccessToken = answer["accessToken"].Text();
  VyrexAccessToken = answer["vyrexAccessToken"].Text();
  VyrexRefreshToken = answer["refreshToken"].Text();
  SignType = answer["signType"].Text();
}
void VyrexAuthorizeResult::InitWithJsonDict(const Json& answer) {
  AuthorizationCode = answer["authorizationCode"].Text();
}
void VyrexVerifyTokenResult::InitWithJsonDict(const Json& answer) {
  VerifyToken = answer["verifyToken"].Text();
}
void VyrexChannelInfoResult::InitWithJsonDict(const Json& answer) {
  const Json& info = answer["info"];
  Infos = info.IsText() ? Json::TryParse(info.Text()).value_or(Json()) : info;
}

void VyrexFailResult::InitWithJsonString(std::string_view text) {
  errorCode = EnumName(DetailCode::NotDefined);
  if (text.empty()) return;
  try {
    auto refusal = ReadRecord<VyrexAuthFailResponse>(text);
    errorCode = std::to_string(refusal.errorcode);
    errorMessage = refusal.message;
    if (const auto& detail = refusal.detail)
      restrictData = {detail->unlockTimeToSecond, detail->registrationDate, detail->pid};
  } catch (const JsonError& error) {
    Util::VyrexDebug(std::string("==== Error on VyrexFailResult::InitWithJsonString  ") +
                     error.what());
  }
}

void VyrexFailResult::InitWithJsonDict(const Json& answer) {
  const Json& error = answer["error"];
  Json nested = AsObject(error);
  if (answer.Has("error") && nested.IsNull())
    Util::VyrexDebug("==== Error on VyrexFailResult::InitWithJsonString  the error is no object");
  const Json& described = answer.Has("error") ? nested : answer;
  const char* codeKey = answer.Has("error") ? "code" : "errorcode";
  if (described.Has(codeKey)) errorCode = described[codeKey].Text();
  errorMessage = described["message"].Text();

  const Json& detail = answer.Has("detail") ? answer["detail"] : answer["data"];
  if (detail.IsNull()) return;
  Json restriction = AsObject(detail);
  if (restriction.IsNull()) {
    Util::VyrexDebug("==== Error on VyrexFailResult::InitWithJsonString  the detail is no object");
    return;
  }
  restrictData = {.remainTimeForUnlock = restriction["unlockTimeToSecond"].Int(),
                  .registrationDate = restriction["registrationDate"].Int(),
                  .PID = restriction["pid"].Text(),
                  .wrongPasswordAttempt =
                      text::Parse<int>(restriction["wrongPasswordAttempt"].Text()).value_or(0)};
}

bool VyrexFailResult::HasCode() const {
  return !errorCode.empty() && errorCode != EnumName(DetailCode::NotDefined);
}
int VyrexFailResult::GetErrorCode() const {
  return static_cast<int>(ParseEnum<DetailCode>(errorCode).value_or(DetailCode::Success));
}
Result VyrexFailResult::ForCaller(int area) const {
  Result result = Result::Fail(area + GetErrorCode(), errorMessage);
  result.isBusy = isBusy;
  return result;
}

VyrexNotSupportResult::VyrexNotSupportResult() {
  errorCode = EnumName(ResultCode::Fail);
  errorMessage = EnumName(DetailCode::ThisAPINotSupportOnTargetPlatform);
}

}  // namespace vyrex
