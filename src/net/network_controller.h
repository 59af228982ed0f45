#pragma once
// What the lobby connection and the game connection have in common: messages arrive on the I/O
// thread, wait in a queue, and are dispatched on the main thread in order, once a frame up to the
// first answer.

#include "net/rux7_dispatcher.h"

namespace client {

class NetworkBroadcaster;

class NetworkController : public Component {
  COMPONENT(NetworkController, Component)
 public:
  bool IsConnected = false;      // at the beginning of this frame, or when it was last asked
  bool dontDispatchMsg = false;  // received messages wait, as they do while scenes change
  float alivePacketTime = 3;     // real seconds between two signs of life
  float aliveLimitTime = 60;     // game seconds without a message after which a connection is dead
  Ref<client::NetworkBroadcaster> _networkBroadcaster;

  client::NetworkBroadcaster& NetworkBroadcaster() const { return *_networkBroadcaster; }
  virtual void Disconnect() = 0;
  // Without a connection that is open to it the message is dropped with a log line: false.
  bool Send(const IRuxMsg& message);
  std::shared_ptr<BaseConnector::Connector> GetConnector() const { return _connector; }
  // Connected, or what came before the end still waits to be dispatched.
  bool CanBringAnswers() const;
  // What was sent doesn't reach the server's machine, as in a tunnel. Never during a login, which
  // doesn't wait for the tunnel's end: it can begin anew over another connection.
  bool IsStuck() const;
  // Whether an answer that is due at that game time has timed out; to be asked every frame. While
  // the connection is stuck, this puts the time off: the answer may yet come.
  bool IsOverdue(double& due) const;
  void ResetAliveTime() { _aliveAccTime = 0; }
  // Every frame.
  void DispatchQueuedMessage();
  // True for an answer.
  bool DispatchMessage(const Msg<IRuxMsg>& message);

 protected:
  using Connector = BaseConnector::Connector;

  // What differs between the two.
  struct Traits {
    bool isLobby;
    std::span<const std::string_view> families;  // the namespaces whose messages it understands
    std::string_view notConnected;               // what is logged for a message that is dropped
    std::string_view silence;                    // and for a connection that is dead
    uint32_t aliveRequest, aliveAnswer;          // left out of the dumps
  };
  virtual const Traits& GetTraits() const = 0;
  virtual std::unique_ptr<IRuxMsg> MakeAliveRequest() const = 0;
  virtual Msg<IRuxMsg> MakeError(std::exception_ptr error) const = 0;
  virtual bool HandleControlMsg(const IRuxMsg& message) = 0;  // false if it is none
  virtual void LogProtocolError(const std::string& text) const = 0;
  virtual bool IsSilenceWatched() const { return true; }
  virtual bool IsOpenTo(const IRuxMsg&) const { return true; }

  void OnCreated() override;
  void OnStarted() override { AddDispatchFunc(); }
  void OnFrame() override;
  void OnDestroyed() override;

  void AddDispatchFunc();
  // Creates the connector and makes it the current one. If no messages are registered, returns null
  // and opens a popup that ends the application.
  std::shared_ptr<Connector> MakeConnector();
  void DropConnector();
  void ClearQueues();
  bool HasConnector() const { return _connector != nullptr; }
  bool RefreshConnected();
  Routine SendAliveCheck();

  // --- from any thread. Reports of a connector that is no longer the current one are ignored.
  void Queue(const Connector& from, Msg<IRuxMsg> message);
  // Queues the message once all earlier messages have been dispatched.
  void QueueWhenEmpty(Connector& from, Msg<IRuxMsg> message);
  void OnMainThread(std::function<void()> call) const;

  std::deque<Msg<IRuxMsg>> _msgList;              // main thread
  std::vector<Msg<IRuxMsg>> _asyncSocketMsgList;  // under the lock
  mutable std::mutex lockMessageObj;

 private:
  Routine WaitAndQueue(std::weak_ptr<Connector> from, Msg<IRuxMsg> message);
  void Dump(const IRuxMsg& message, bool isSent) const;

  App& app_ = App::Current();
  std::shared_ptr<Connector> _connector;  // changed on the main thread, under the lock
  std::shared_ptr<const DispatchMap> m_dispatcherMap;
  float _aliveAccTime = 0;  // since the last message
};

}  // namespace client
