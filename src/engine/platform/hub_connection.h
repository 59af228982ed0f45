#pragma once
// A connection to a real-time hub that speaks JSON. Without a hub client it stays closed.
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine::platform {

enum class HubState : uint8_t {
  Initial,
  Authenticating,
  Negotiating,
  Redirected,
  Reconnecting,
  Connected,
  CloseInitiated,
  Closed
};

class HubConnection {
 public:
  virtual ~HubConnection() = default;

  // Called on the main thread.
  std::function<void()> OnConnected, OnClosed;
  std::function<void(std::string error)> OnError;
  std::function<void(std::string state, std::string reason, std::string event)> OnTransportEvent;
  std::function<void(std::string oldUrl, std::string newUrl)> OnRedirected;
  // May add headers to each request of the connection.
  std::function<void(std::map<std::string, std::string>& headers)> PrepareRequest;
  std::string negotiatedToken;  // from the hub's negotiation answer; may be empty
  int redirectCount = 0;

  virtual void Connect() {}
  virtual void Close() {}
  virtual HubState State() const { return HubState::Closed; }
  virtual void Send(std::string /*method*/, std::vector<std::string> /*argumentsJson*/) {}
  // Registers a handler for a call from the hub, whose argument arrives as JSON.
  void On(std::string method, std::function<void(std::string json)> handler) {
    handlers_[std::move(method)] = std::move(handler);
  }

 protected:
  std::map<std::string, std::function<void(std::string)>> handlers_;
};

}  // namespace engine::platform
