/*
 * Defines the exception types for failed service calls, grouped by service, on top of a template
 * that holds the call's result and derives what() from the type's own name. Most of them come from
 * a macro that adds nothing but a name and a result type; the three written out also carry a
 * platform or a link's result. A handler can catch one type and read its Result, or catch
 * std::exception and log the text.
 */
#pragma once
// What the platform's services throw when a call has failed. Each carries the result.

#include "app/base/held.h"
#include "platform_sdk/auth_types.h"

namespace vyrex {
struct AuthResult;
struct IAPResult;
struct KobAlRemainTransaction;
struct LinkResult;
struct PushResult;
struct TermsResult;
struct VyrexInitResult;
}  // namespace vyrex

namespace client::VyrexException {

// "Exception of type 'VyrexException.Auth.LinkException' was thrown."
std::string Describe(std::string_view typeName);

// Self is the deriving type itself. This gives each exception type its own instantiation, and so
// its own static text in what().
template <class Self, class R>
struct Thrown : std::exception {
  Held<R> Result;

  explicit Thrown(Held<R> result) : Result(std::move(result)) {}
  const char* what() const noexcept override {
    // Built on the first call and kept for the rest of the run, so the returned pointer stays
    // valid after the exception is gone.
    static const std::string text = Describe(engine::TypeName<Self>());
    return text.c_str();
  }
};

// The inherited constructor makes the Held result the one argument needed to throw such a type.
#define VYREX_EXCEPTION(Name, R)                  \
  struct Name : VyrexException::Thrown<Name, R> { \
    using Thrown::Thrown;                         \
  };

namespace Auth {
VYREX_EXCEPTION(InitializeException, vyrex::VyrexInitResult)
VYREX_EXCEPTION(LogoutException, vyrex::AuthResult)
VYREX_EXCEPTION(UnlinkException, vyrex::LinkResult)
VYREX_EXCEPTION(SignUpEmailException, vyrex::AuthResult)
VYREX_EXCEPTION(ChangeEmailPasswordException, vyrex::AuthResult)
VYREX_EXCEPTION(SendVerifyEmailException, vyrex::AuthResult)
VYREX_EXCEPTION(CheckVerifyCodeException, vyrex::AuthResult)
VYREX_EXCEPTION(UpdateTermsInfoException, vyrex::TermsResult)
VYREX_EXCEPTION(GetTermsInfoException, vyrex::TermsResult)
VYREX_EXCEPTION(GetTermsInfoAllException, vyrex::TermsResult)

struct AuthLoginException : Thrown<AuthLoginException, vyrex::AuthResult> {
  vyrex::AuthPlatform AuthPlatform;
  AuthLoginException(vyrex::AuthPlatform platform, Held<vyrex::AuthResult> result)
      : Thrown(std::move(result)), AuthPlatform(platform) {}
};
struct LinkLoginException : Thrown<LinkLoginException, vyrex::AuthResult> {
  // Kept beside the inherited Result, which is an AuthResult here. AuthPlatform() dereferences it,
  // so it has to be set.
  Held<vyrex::LinkResult> LinkResult;
  LinkLoginException(Held<vyrex::LinkResult> link, Held<vyrex::AuthResult> result)
      : Thrown(std::move(result)), LinkResult(std::move(link)) {}
  vyrex::AuthPlatform AuthPlatform() const;  // of the link
};
struct LinkException : Thrown<LinkException, vyrex::LinkResult> {
  // Passed in by whoever throws, whereas LinkLoginException works its platform out from the link's
  // result.
  vyrex::AuthPlatform AuthPlatfrom;
  LinkException(vyrex::AuthPlatform platform, Held<vyrex::LinkResult> result)
      : Thrown(std::move(result)), AuthPlatfrom(platform) {}
};
}  // namespace Auth

namespace IAP {
VYREX_EXCEPTION(InitializeIAPException, vyrex::IAPResult)
VYREX_EXCEPTION(BuyProductIDException, vyrex::IAPResult)
VYREX_EXCEPTION(OpenWebShopException, vyrex::IAPResult)
VYREX_EXCEPTION(GetRemainTransactionsException, vyrex::KobAlRemainTransaction)
}  // namespace IAP

namespace Push {
VYREX_EXCEPTION(InitializePushException, vyrex::PushResult)
VYREX_EXCEPTION(GetPushTokenException, vyrex::PushResult)
VYREX_EXCEPTION(SendTargetPushNotificationException, vyrex::PushResult)
VYREX_EXCEPTION(SetTagException, vyrex::PushResult)
VYREX_EXCEPTION(GetTagException, vyrex::PushResult)
}  // namespace Push

#undef VYREX_EXCEPTION

}  // namespace client::VyrexException
