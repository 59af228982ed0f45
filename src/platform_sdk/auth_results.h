#pragma once
// What the platform's sign-in service answers, and what becomes of it for the caller.

#include "engine/text/datetime.h"
#include "platform_sdk/result.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

// Why an account cannot be used for now.
struct RestrictData {
  int64_t remainTimeForUnlock = 0;  // seconds
  int64_t registrationDate = 0;
  std::string PID;
  int wrongPasswordAttempt = 0;
};

// --- answers of the service. What an answer lacks is empty.
struct VyrexAuthResult {
  virtual ~VyrexAuthResult() = default;
  virtual void InitWithJsonString(std::string_view) {}
  virtual void InitWithJsonDict(const Json&) {}
};
struct VyrexLoginResult : VyrexAuthResult {
  std::string PID;
  std::string AccessToken;                          // for the platform's services
  std::string VyrexAccessToken, VyrexRefreshToken;  // for signing in again
  std::string SignType;                             // "signup" for a new account
  void InitWithJsonDict(const Json& answer) override;
};
struct VyrexAuthorizeResult : VyrexAuthResult {
  std::string AuthorizationCode;
  void InitWithJsonDict(const Json& answer) override;
};
struct VyrexVerifyTokenResult : VyrexAuthResult {
  std::string VerifyToken;
  void InitWithJsonDict(const Json& answer) override;
};
struct VyrexChannelInfoResult : VyrexAuthResult {
  Json Infos;  // a list of objects with "name" and "id"
  void InitWithJsonDict(const Json& answer) override;
};
struct VyrexLinkResult : VyrexAuthResult {};
struct VyrexUnlinkResult : VyrexAuthResult {};
struct VyrexTFAResult : VyrexAuthResult {};  // of a request for a text message

// A refusal as the service writes it.
struct RestrictResponse {
  RECORD(RestrictResponse)
  std::string pid;
  int64_t registrationDate = 0, unlockTimeToSecond = 0;
};
struct VyrexAuthFailResponse {
  RECORD(VyrexAuthFailResponse)
  int errorcode = 0;
  std::string message;
  std::optional<RestrictResponse> detail;
};

struct VyrexFailResult : VyrexAuthResult {
  std::string errorCode = "NotDefined", errorMessage;
  std::optional<RestrictData> restrictData;
  bool isBusy = false;  // see Result
  void InitWithJsonString(std::string_view text) override;
  void InitWithJsonDict(const Json& answer) override;
  int GetErrorCode() const;  // a member of DetailCode by its name, or any number; else 0
  bool HasCode() const;      // of the service's own
  Result ForCaller(int area = 0) const;
};
struct VyrexNotSupportResult : VyrexFailResult {
  VyrexNotSupportResult();
};

// Either the value or a failure.
template <class T>
struct Answer {
  std::shared_ptr<T> success;
  std::shared_ptr<VyrexFailResult> fail;
  std::shared_ptr<VyrexAuthResult> Either() const {
    if (success) return success;
    return fail;
  }
};
Json ReadAnswer(std::string_view text);
template <class T>
Answer<T> ParseResult(std::string_view text) {
  Json answer = ReadAnswer(text);
  Answer<T> result;
  if (answer.Has("error") || answer.Has("errorcode")) {
    result.fail = std::make_shared<VyrexFailResult>();
    result.fail->InitWithJsonDict(answer);
  } else {
    result.success = std::make_shared<T>();
    result.success->InitWithJsonDict(answer);
  }
  return result;
}

// --- for the caller
struct AuthResult : Result {
  std::string PlayFabId;      // the player's id on the platform
  std::string SessionTicket;  // the access token for its services
  std::optional<vyrex::RestrictData> RestrictData;
  std::optional<DateTime> LastLoginTime;  // the service does not tell it
};
struct LinkResult : AuthResult {
  Platform linkPlatform = Platform::None;  // what was linked, or unlinked
  Platform GetLinkPlatform() const { return linkPlatform; }
};

struct VyrexInitResult : Result {
  std::optional<AuthResult> _AuthResult;  // of the automatic sign-in, if there was one
  const std::optional<AuthResult>& GetAuthResult() const { return _AuthResult; }
};

}  // namespace vyrex
