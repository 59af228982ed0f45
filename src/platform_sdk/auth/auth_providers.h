#pragma once
// The ways to sign in. Each gets the player's credential in its own way and hands it to the
// platform. One object serves one operation.
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/web_view_types.h"

namespace vyrex {

class BaseAuth {
 public:
  virtual ~BaseAuth() = default;
  virtual Platform GetPlatform() const = 0;
  virtual Task<AuthResult> Login();
  virtual Task<AuthResult> AutoLogin();
  virtual Task<LinkResult> LinkPlatform();
  virtual Task<LinkResult> UnlinkPlatform();
  virtual Task<std::shared_ptr<VyrexAuthResult>> GetChannelInfo();
  virtual void Logout();  // forgets its tokens
};

// A provider whose token can be revoked on the platform.
class IRevokeAuth {
 public:
  virtual ~IRevokeAuth() = default;
  virtual Routine RevokeAccessToken() = 0;
};

// The guest account, known by the device.
class DeviceAuth : public BaseAuth {
 public:
  Platform GetPlatform() const override { return Platform::Device; }
  Task<AuthResult> Login() override;
};

class EmailAuth : public BaseAuth {
 public:
  Platform GetPlatform() const override { return Platform::Email; }
  Task<AuthResult> Login(std::string email, std::string password);
  // Each step proves the one before by a token that the service gave.
  Task<Answer<VyrexVerifyTokenResult>> SendEmailVerifyCode(std::string email, VerifyCallType type);
  Task<Answer<VyrexVerifyTokenResult>> CheckEmailVerifyCode(std::string code, VerifyCallType type);
  Task<Answer<VyrexLoginResult>> EmailSignUp(std::string password);
  Task<Answer<VyrexVerifyTokenResult>> ChangePassword(std::string password);

 private:
  using BaseAuth::Login;
};

// Providers with a sign-in of their own.
class SocialAuth : public BaseAuth {
 public:
  Task<AuthResult> Login() override;
  Task<AuthResult> AutoLogin() override;
  Task<LinkResult> LinkPlatform() override;  // signs in to the provider afresh
  Task<LinkResult> UnlinkPlatform() override;
  Task<std::shared_ptr<VyrexAuthResult>> GetChannelInfo() override;

 protected:
  struct State {
    enum Kind { NotLoggedIn, LoggedIn, LoginFailed } kind = NotLoggedIn;
    std::string text;  // why
    std::string ToString() const;
  };
  using Failure = std::optional<SocialFailure>;
  virtual Routine Initialize();               // prepares the provider's own library
  virtual Task<State> LoginState() = 0;       // asks the player nothing
  virtual Task<Failure> LoginToSocial() = 0;  // none: signed in
  virtual std::string GetProviderToken();
  virtual Json MakeAPIBody();
};

class GoogleAuth : public SocialAuth {
 public:
  Platform GetPlatform() const override { return Platform::Google; }
  void Logout() override;

 protected:
  Routine Initialize() override;
  Task<State> LoginState() override;
  Task<Failure> LoginToSocial() override;
  std::string GetProviderToken() override;
};

class FaceBookAuth : public SocialAuth {
 public:
  Platform GetPlatform() const override { return Platform::FaceBook; }
  void Logout() override;

 protected:
  Routine Initialize() override;
  Task<State> LoginState() override;
  Task<Failure> LoginToSocial() override;
  std::string GetProviderToken() override;
};

class IosAppleAuth : public SocialAuth, public IRevokeAuth {
 public:
  Platform GetPlatform() const override { return Platform::IosApple; }
  Routine RevokeAccessToken() override;

 protected:
  Task<State> LoginState() override;
  Task<Failure> LoginToSocial() override;
  std::string GetProviderToken() override { return IosAppleIdToken; }

 private:
  std::string IosAppleIdToken;
};

class IosGameCenterAuth : public SocialAuth {
 public:
  Platform GetPlatform() const override { return Platform::IosGameCenter; }

 protected:
  Task<State> LoginState() override;
  Task<Failure> LoginToSocial() override;
  std::string GetProviderToken() override;
};

// Providers whose sign-in is a page of the platform.
class WebAuth : public SocialAuth {
 public:
  explicit WebAuth(Platform platform) : platform_(platform) {}
  Platform GetPlatform() const override { return platform_; }
  Task<AuthResult> Login(std::string tokens);  // that a page gave: "at=...&it=..."

 protected:
  using SocialAuth::Login;
  Task<State> LoginState() override;
  Task<Failure> LoginToSocial() override;

 private:
  Platform platform_;
};

struct WebAppleAuth : WebAuth {
  WebAppleAuth() : WebAuth(Platform::WebApple) {}
};
struct WebFaceBookAuth : WebAuth {
  WebFaceBookAuth() : WebAuth(Platform::WebFaceBook) {}
};
struct WebGoogleAuth : WebAuth {
  WebGoogleAuth() : WebAuth(Platform::WebGoogle) {}
};
struct TwitterAuth : WebAuth {
  TwitterAuth() : WebAuth(Platform::Twitter) {}
  Json MakeAPIBody() override;
};
struct VanTryAuth : WebAuth {
  VanTryAuth() : WebAuth(Platform::VanTry) {}
  void Logout() override;
};

}  // namespace vyrex
