#pragma once
// The steps of a login. The login managers run them in the order of their scenes and turn what they
// throw into popups. Requests throw TimeoutError, and CancelledError when the connection is lost.

#include "protocol/irux_msg.h"

namespace Kavrin {
enum class ErrorCode : int32_t;
struct CIDInfo;
struct GSReconnectInfo;
namespace Lobby {
struct Login_Ans;
}
}  // namespace Kavrin

namespace client {

struct GetLobbyServerInfoException : std::runtime_error {
  GetLobbyServerInfoException() : runtime_error("the lobby server could not be looked up") {}
};
struct GetOneTimeTokenException : std::runtime_error {
  GetOneTimeTokenException() : runtime_error("the lobby server gave no one-time token") {}
};

namespace LoginTasks {

using LoginAnswer = Msg<Kavrin::Lobby::Login_Ans>;

// So the server refuses while its database fails, during maintenance, or as long as it counts the
// player's last connection.
bool SaysNothingOfAccount(Kavrin::ErrorCode code);

// Throws GetLobbyServerInfoException if it is refused, and TimeoutError while the service is busy.
Routine GetLobbyServerInfo(std::string pid);
Routine ConnectLobbyServer();  // throws TimeoutError after 10 seconds
// In these two a refusal that says nothing of the account counts as no answer: TimeoutError.
Routine GetOneTimeToken(std::string pid);  // throws GetOneTimeTokenException
Routine GetConnectorVersion();             // the server judges it: a refusal ends the application
Routine GetSelfVerifyComplete(std::string pid);
Task<std::string> GetPidAfterPlayerIDConvertCheck(std::string pid);

// These two store what the answer says, or throw LobbyServerException.
Task<LoginAnswer> LoginLobbyServer(std::string pid, std::vector<Kavrin::CIDInfo> cidInfos);
Task<LoginAnswer> LoginLobbyServerForDummy(std::string pid);
void OnLoginSuccess(const Kavrin::Lobby::Login_Ans& answer);

Routine DownloadAssetBundels();
Routine LoginThirdPassword();
Routine UpdateNickname();
Routine ReconnectGameServer(Kavrin::GSReconnectInfo reconnectInfo);

Routine EndLoginAndMoveLobby();
Routine MoveLobbyAfterNotice();  // once no message is open any more
Routine EndFindCardManager();    // lets the player finish the mini game
void MoveLobby();

}  // namespace LoginTasks
}  // namespace client
