/*
 * Keeps the single live chat connection: Init builds a hub and wires its events to the caller's
 * callbacks, Connect opens it, and the sending methods pass through Invoke. The hub and token sit
 * in the shared VyrexChat object, so Init must come first; without a hub, sending does nothing.
 * When the hub closes, its handler drops it, and a new Init is needed.
 */
#include <fmt/format.h>

#include "engine/platform/platform.h"
#include "platform_sdk/chat/chat.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"

namespace vyrex {

void VyrexAzureChatAuthenticator::operator()(std::map<std::string, std::string>& headers) const {
  // Read on every request, because the connection may receive a negotiated token later. Until then
  // the token given to Init is sent.
  const std::string& negotiated = _connection.negotiatedToken;
  headers["Authorization"] = "Bearer " + (negotiated.empty() ? _credentials : negotiated);
  headers["x-redirect-count"] = std::to_string(_connection.redirectCount);
}

namespace {

// Lets the hub call `callback` by that name.
template <class T>
void Bind(
    platform::HubConnection& hub, std::string method, std::function<void(T)> callback,
    T (*read)(const Json&) = [](const Json& argument) { return ReadRecord<T>(argument); }) {
  // Without a callback the method is not registered at all.
  if (!callback) return;
  hub.On(method, [method, callback = std::move(callback), read](std::string json) {
    try {
      // Reading and callback share the try block, so a malformed message, or a JsonError from the
      // callback itself, is logged and goes no further.
      callback(read(Json::Parse(json)));
    } catch (const JsonError& error) {
      Util::VyrexWarning("==== Chat error: " + method + ": " + error.what());
    }
  });
}

const char* MessageType(bool isImg) { return isImg ? "img" : "txt"; }

}  // namespace

void VyrexChat::Init(std::string accessToken, Callbacks on) {
  VyrexChat& chat = Current();
  // Copied here because the authenticator below takes the original; Connect and the service calls
  // read this copy.
  chat._accessToken = accessToken;
  chat.HubInstance =
      engine::Platform::Current().makeHub(VyrexURLS::Current().VyrexChatURL + "/ChatHub");
  platform::HubConnection& hub = *chat.HubInstance;
  hub.PrepareRequest = VyrexAzureChatAuthenticator(hub, std::move(accessToken));

  hub.OnConnected = [told = std::move(on.onConnected)] {
    if (told) told();
    Util::VyrexDebug("==== Chat connect");
  };
  hub.OnError = [told = std::move(on.onError)](std::string error) {
    if (told) told(error);
    Util::VyrexDebug("==== Chat error: " + error);
  };
  // The hub owns this handler, so a shared pointer to itself would keep it alive for good; hence
  // the weak one. The caller is told first and may call Init from there. HubInstance then differs
  // from the closed hub and is kept.
  hub.OnClosed = [told = std::move(on.onClosed), closed = std::weak_ptr(chat.HubInstance)] {
    if (told) told();
    if (Current().HubInstance == closed.lock())  // a later Init has made another
      Current().HubInstance = nullptr;
  };
  hub.OnTransportEvent = [](std::string state, std::string reason, std::string event) {
    Util::VyrexDebug(fmt::format("====  OnTransportEvent: {}, {}, {}", state, reason, event));
  };
  hub.OnRedirected = [](std::string oldUrl, std::string newUrl) {
    Util::VyrexDebug(fmt::format("==== OnRedirected: {} -> {}", oldUrl, newUrl));
  };

  // These names must match the hub's letter for letter.
  Bind(hub, "FullGroupAddMember", std::move(on.onEnterFullGroupMember));
  Bind(hub, "FullGroupOutMember", std::move(on.onLeaveFullGroupMember));
  Bind(hub, "ReceivedMessage", std::move(on.onReceivedMessage));
  Bind(hub, "CallerReceivedMessage", std::move(on.onCallerReceivedMessage));
  // This model has no RECORD declaration, so it needs its own reader.
  Bind(hub, "OnErrorChat", std::move(on.onChatError), ReadChatResult<OnErrorChatModel>);
  Bind(hub, "GameGroupReceviedMessage", std::move(on.onGameGroupMessage));
  Bind(hub, "ChatConnectedChangeResult", std::move(on.onChatConnectedChange));
}

void VyrexChat::Connect() {
  // With an empty token, such as a failed ChatUserSync returns, this does nothing.
  if (auto hub = Current().HubInstance; hub && !StoredToken().empty()) hub->Connect();
}
void VyrexChat::Release() {
  // The local copy holds the hub while Close runs, even if OnClosed clears HubInstance meanwhile.
  if (auto hub = Current().HubInstance) hub->Close();
}
platform::HubState VyrexChat::State() {
  return Current().HubInstance ? Current().HubInstance->State() : platform::HubState::Closed;
}

void VyrexChat::Invoke(std::string method, const Json::List& arguments) {
  if (!Current().HubInstance) return;
  std::vector<std::string> written;
  // Each argument becomes a JSON text of its own, so Json(true) is sent as "true".
  for (const Json& argument : arguments) written.push_back(argument.Write());
  Current().HubInstance->Send(std::move(method), std::move(written));
}

void VyrexChat::SendMessage(std::string_view pid, std::string_view msg, std::string_view groupKey,
                            bool isImg) {
  if (msg.empty()) return;
  Util::VyrexDebug(groupKey.empty() ? fmt::format("PID{} has no group!", pid)
                                    : fmt::format("PID{} -> group{}", pid, groupKey));
  // Arguments go by position. An empty groupKey is still sent, as for a partner with no group yet.
  Invoke("SendMessage", {pid, msg, MessageType(isImg), groupKey});
}
void VyrexChat::SendFullGroupMessage(std::string_view msg, bool isImg) {
  if (!msg.empty()) Invoke("FullGroupSendMessage", {msg, MessageType(isImg)});
}
void VyrexChat::OpenChat() { Invoke("ChatConnectedChange", {Json(true)}); }
void VyrexChat::CloseChat() { Invoke("ChatConnectedChange", {Json(false)}); }
void VyrexChat::ReadMessage(std::string_view text) {
  if (!text.empty()) Invoke("ReadMessage", {Json(text)});
}

}  // namespace vyrex
