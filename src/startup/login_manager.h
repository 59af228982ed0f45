#pragma once
// A login, first or repeated. Every scene that can lose its lobby connection has one of the three
// managers; that of the current scene is Managers::Context().LoginManager.

#include "platform_sdk/auth_types.h"
#include "protocol/Kavrin/ChannelIDType.h"

namespace Kavrin {
struct CIDInfo;
}

namespace client {

struct LobbyServerException;

class LoginManager : public Component {
  COMPONENT(LoginManager, Component)
 public:
  // At most one at a time: an earlier one ends here. What goes wrong is shown to the player.
  Routine LoginAsync(bool isIncludePatch, bool SelfVerifyComplete);
  static bool IsLoginUnderWay();
  static void StopLogin();

  virtual Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete);
  virtual void GoLoginSceneAfterLogout();
  virtual void QuitAfterLogout();
  virtual void OnLobbyServerException(const LobbyServerException& e);
  virtual void OnInvalidSelfVerifyException(const LobbyServerException& e);
  virtual void OnTimeoutException();
  void OnGetLobbyServerInfoException();
  void OnGetOneTimeTokenException();

  static Routine Patch();  // maintenance, updates and configuration
  // Initialises the publisher's platform, once. If that is refused, a popup offers to quit.
  static Task<bool> StartPlatform();

  static std::vector<Kavrin::CIDInfo> GetCIDInfos();  // the ways to sign in to this account
  static Kavrin::ChannelIDType ConvertToChannelType(vyrex::AuthPlatform provider);
  static int GetReconnectMainLobbyCode(int gameCode);

 protected:
  void OnCreated() override;

  // --- steps that the sequences share
  static Routine SignIn(std::string pid, bool SelfVerifyComplete);  // with the lobby server
  static Routine ResumeGame(std::string pid);

 private:
  static Routine TryToSignIn(std::string pid, bool SelfVerifyComplete);
  Routine RunSequence(bool isIncludePatch, bool SelfVerifyComplete, Completion<> result);
  void OnUnexpectedException(std::string_view what);
  Routine VerifyIdentity(std::string errorName);
};

// The whole way into the lobby, or back into a game.
class LoginManagerForLoginScene : public LoginManager {
  COMPONENT(LoginManagerForLoginScene, LoginManager)
 public:
  Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete) override;
};

// The player stays in the lobby.
class LoginManagerForLobbyScene : public LoginManager {
  COMPONENT(LoginManagerForLobbyScene, LoginManager)
 public:
  Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete) override;
};

// Back into the game, or to the lobby where it is over.
class LoginManagerForGameScene : public LoginManager {
  COMPONENT(LoginManagerForGameScene, LoginManager)
 public:
  Routine LoginAsyncImpl(bool isIncludePatch, bool SelfVerifyComplete) override;
};

}  // namespace client
