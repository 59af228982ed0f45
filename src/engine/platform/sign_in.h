/*
 * Declares the sign-in services a device can offer as base classes of virtual methods, for a
 * platform to override where it has the service. The state queries default to "signed out" or an
 * empty text, and the commands that report nothing back default to doing nothing. Methods that
 * take a callback have no inline default, because their caller is waiting for an outcome.
 */
#pragma once
// Accounts that the device knows. Every callback comes once, in a later frame.
#include <functional>
#include <string>
#include <vector>

namespace engine::platform {

// The game-services account.
class GameServices {
 public:
  struct Configuration {
    bool serverAuthCode = false, idToken = false;  // what a sign-in asks for
    std::vector<std::string> scopes;
    bool debugLog = false;
  };
  virtual ~GameServices() = default;
  virtual void Activate(Configuration) {}
  virtual bool IsSignedIn() const { return false; }
  virtual void SignInSilently(
      std::function<void(std::string status)> done);  // "Success", or why not
  virtual void SignIn(std::function<void(bool ok, std::string error)> done);
  virtual std::string IdToken() const { return {}; }
  virtual void SignOut() {}
};

class SocialNetwork {
 public:
  // Cancelling has its own flag beside the error text, so look at both before using raw.
  struct Answer {
    bool cancelled = false;
    std::string error;
    std::string raw;  // the answer's text
  };
  virtual ~SocialNetwork() = default;
  virtual bool IsInitialized() const { return false; }
  virtual void Initialize(std::function<void()> done);
  virtual void RecordActivation() {}
  virtual bool IsSignedIn() const { return false; }
  virtual void SignIn(std::function<void(Answer)> done);
  virtual void GraphGet(std::string path, std::function<void(Answer)> done);
  // With no token the default is an empty text, not an error, so test for that before sending it
  // on.
  virtual std::string AccessToken() const { return {}; }
  virtual void SignOut() {}
};

// Not available on Android.
class AppleSignIn {
 public:
  // Revoked is the zero value, so a value-initialized state reads as Revoked, not as Authorized.
  enum class CredentialState : uint8_t { Revoked, Authorized, NotFound };
  struct Answer {
    std::string error, userId, idToken, authorizationCode;
  };
  virtual ~AppleSignIn() = default;
  virtual void GetCredentialState(
      std::string userId,
      std::function<void(CredentialState, std::string idToken, std::string error)> done);
  virtual void SignIn(std::function<void(Answer)> done);
};
class GameCenter {
 public:
  virtual ~GameCenter() = default;
  virtual bool IsAuthenticated() const { return false; }
  virtual void Authenticate(std::function<void(bool ok)> done);
  virtual std::string LegacyId() const { return {}; }
  virtual std::string GameId() const { return {}; }
};

}  // namespace engine::platform
