#pragma once
// One connection to one server, used once. The callbacks run on the I/O thread, one at a time and
// never after Disconnect; they must not call back into the connector. Set them, and the messages it
// understands, before it connects.

#include "net/rux7_dispatcher.h"

namespace client::BaseConnector {

using OnConnectedDelegate = std::function<void(Connector& conn, bool bConnectSuccess)>;
using OnDisconnectedDelegate = std::function<void(Connector& conn)>;
using OnDisconnect_SocketException_Delegate =
    std::function<void(Connector& conn, std::exception_ptr e)>;
using OnReceiveErrorDelegate = std::function<void(Connector& conn, std::exception_ptr e)>;
using OnSendErrorDelegate = std::function<void(Connector& conn, std::exception_ptr e)>;
using OnDispatchDelegate = std::function<void(Connector& conn, uint32_t msgId)>;

class Connector : public std::enable_shared_from_this<Connector> {
 public:
  virtual ~Connector() = default;

  // False: the attempt could not begin, and no callback follows.
  virtual bool Connect(const std::string& ip, int32_t port) = 0;
  virtual void Disconnect() = 0;
  // False without a connection.
  virtual bool Send(const IRuxMsg& message) = 0;
  virtual bool IsConnected() const = 0;
  // Connected, but what was sent doesn't reach the server's machine.
  virtual bool IsStuck() const { return false; }
  // For a receiver that queues messages: it has handled all of them. From the first call on, the
  // connector stops reading while too much has arrived since the last.
  virtual void ReportQueueEmpty() {}
  // For a kind of connector that has to be polled for input; a socket need not be.
  virtual void PumpingNetwork() {}
  virtual std::string GetRemoteIP() const { return "not defined"; }
  virtual int32_t GetRemotePort() const { return 0; }

  // An attempt to connect has ended.
  void SetOnConnectedCallback(OnConnectedDelegate f) { onConnected_ = std::move(f); }
  // The other side has closed the connection, or this side has after a receive error.
  void SetOnDisconnectedCallback(OnDisconnectedDelegate f) { onDisconnected_ = std::move(f); }
  // The connection broke.
  void SetOnDisconnect_SocketException_Callback(OnDisconnect_SocketException_Delegate f) {
    onSocketException_ = std::move(f);
  }
  // Received bytes could not be decoded.
  void SetOnReceivedErrorCallback(OnReceiveErrorDelegate f) { onReceiveError_ = std::move(f); }
  // Also called inside of Send, on its thread.
  void SetOnSendErrorCallback(OnSendErrorDelegate f) { onSendError_ = std::move(f); }
  // A packet is complete; its message is made next.
  void SetOnDispatchCallback(OnDispatchDelegate f) { onDispatch_ = std::move(f); }

  void CopyDispatchFunc(std::shared_ptr<const DispatchMap> map) {
    m_clDispatcher.DispatchItemCopy(std::move(map));
  }
  bool AddDispatchFunc(const MessageClass& messageClass, DispatcherDelegate function) {
    return m_clDispatcher.AddDispatchFunc(messageClass, std::move(function));
  }
  int DispatchItemSize() const { return m_clDispatcher.DispatchItemSize(); }
  void DoManualDispatch(Msg<IRuxMsg> message) {
    m_clDispatcher.DoDispatch(*this, std::move(message));
  }

  std::chrono::system_clock::time_point GetLastRecvTime() const {
    std::lock_guard lock(cs_);
    return lastRecvTime;
  }

 protected:
  // The receive lock: held while bytes are taken in and while a callback runs.
  mutable std::mutex cs_;
  Rux7Dispatcher m_clDispatcher;
  std::chrono::system_clock::time_point lastRecvTime;
  OnConnectedDelegate onConnected_;
  OnDisconnectedDelegate onDisconnected_;
  OnDisconnect_SocketException_Delegate onSocketException_;
  OnReceiveErrorDelegate onReceiveError_;
  OnSendErrorDelegate onSendError_;
  OnDispatchDelegate onDispatch_;
};

// For logs; empty without an error.
std::string ErrorText(const std::exception_ptr& error);

}  // namespace client::BaseConnector
