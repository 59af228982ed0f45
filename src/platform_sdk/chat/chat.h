#pragma once
// The platform's chat: a connection to its hub for what happens now, and calls to its service for
// the groups and their history.
//
//   std::string token = co_await VyrexChat::ChatUserSync(player);
//   VyrexChat::Init(token, {.onReceivedMessage = ...});
//   VyrexChat::Connect();

#include "engine/platform/hub_connection.h"
#include "platform_sdk/chat/chat_models.h"

namespace vyrex {

struct VyrexChatCommon {
  enum class eEvent : int {
    CANNOT_CONNECT_FOR_INVALID_AUTHORIZATION,
    CANNOT_CONNECT_FOR_HUB_NOT_AVAILABLE
  };
};

// Proves on every request of a connection who is asking. It needs no step before connecting.
class VyrexAzureChatAuthenticator {
 public:
  VyrexAzureChatAuthenticator(const platform::HubConnection& connection, std::string accessToken)
      : _connection(connection), _credentials(std::move(accessToken)) {}
  void operator()(std::map<std::string, std::string>& headers) const;

 private:
  const platform::HubConnection& _connection;  // which owns this
  std::string _credentials;
};

class VyrexChat {
 public:
  struct Callbacks {  // any may be empty
    std::function<void()> onConnected, onClosed;
    std::function<void(std::string error)> onError;
    std::function<void(ChatPartnerInfoModel)> onEnterFullGroupMember;
    std::function<void(std::string pid)> onLeaveFullGroupMember;
    std::function<void(ChatReceivedMessageModel)> onCallerReceivedMessage;  // the player's own
    std::function<void(ChatReceivedMessageModel)> onReceivedMessage;
    std::function<void(std::string)> onGameGroupMessage;
    std::function<void(bool)> onChatConnectedChange;
    std::function<void(OnErrorChatModel)> onChatError;
  };

  // --- the hub. A closed connection is gone until the next Init; without one nothing is sent.
  static void Init(std::string accessToken, Callbacks callbacks);  // does not connect
  static void Connect();
  static void Release();
  static platform::HubState State();
  static void SendMessage(std::string_view pid, std::string_view msg,
                          std::string_view groupKey = {}, bool isImg = false);
  static void SendFullGroupMessage(std::string_view msg, bool isImg = false);
  static void OpenChat();
  static void CloseChat();
  static void ReadMessage(std::string_view text);

  // --- the service. These two answer a chat token, or an empty text.
  static Task<std::string> ChatUserSync(Json data);  // registers the player first
  static Task<std::string> GenerateToken(Json data = {});

  // Without an answer that can be read, ResultNo is SystemError. Calls that name no token use the
  // one of Init.
  static Task<VyrexChatGetFullGroupUserListResult> GetFullGroupUserList(
      std::string accessToken = StoredToken());
  static Task<VyrexChatGetMyGroupListResult> GetMyGroupList(
      std::string accessToken = StoredToken());
  static Task<VyrexChatGetGroupKeyByPidResult> GetGroupKeyByPid(std::string accessToken,
                                                                std::string pid);
  static Task<VyrexChatGetGroupKeyByPidResult> GetGroupKeyByPid(std::string pid) {
    return GetGroupKeyByPid(StoredToken(), std::move(pid));
  }
  static Task<VyrexChatGetGroupDetailResult> GetGroupDetail(std::string groupKey);
  static Task<VyrexChatGetPrevFullGroupMessageResult> GetPrevFullGroupMessage();
  static Task<VyrexChatSetGroupRemoveResult> SetGroupRemove(std::string groupKey);
  static Task<VyrexChatSetOverGroupRemoveResult> SetOverGroupRemove();

 private:
  static VyrexChat& Current() { return RunState<VyrexChat>(); }
  static std::string StoredToken() { return Current()._accessToken; }
  static void Invoke(std::string method, const Json::List& arguments);

  std::shared_ptr<platform::HubConnection> HubInstance;
  std::string _accessToken;
};

}  // namespace vyrex
