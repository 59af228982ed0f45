#pragma once
// A connection over a TCP socket, and what accepts such connections.

#include "net/connector.h"

namespace client::BaseConnector {

// Packets of one frame leave together; what arrives is cut into packets, however it was split.
class RawSocketConnector final : public Connector {
 public:
  // Far above any real message. A longer body ends the connection, like any malformed packet.
  static constexpr int32_t kLongestBody = 4 << 20;

  RawSocketConnector();
  ~RawSocketConnector() override;

  // False if that can be no host or port, or if it was called before. A name that is not found is
  // logged, and nothing else is heard of it.
  bool Connect(const std::string& ip, int32_t port) override;
  // The addresses of one server, as the look-up of its name gives them. The last is tried first,
  // the one before it after a refusal or 3 seconds of silence. On the I/O loop.
  void ConnectToOneOf(const std::vector<std::string>& addresses, int32_t port);
  void Disconnect() override;
  bool Send(const IRuxMsg& message) override;
  bool IsConnected() const override { return connected_; }
  bool IsStuck() const override;
  void ReportQueueEmpty() override;
  std::string GetRemoteIP() const override;
  int32_t GetRemotePort() const override;

  // For a connection that was accepted: what arrives is taken in from here on.
  void Start();

 private:
  friend class SocketListener;
  struct Socket;
  explicit RawSocketConnector(std::unique_ptr<Socket> socket);

  // Pending operations hold this pointer to keep the connector alive.
  std::shared_ptr<RawSocketConnector> Self() {
    return std::static_pointer_cast<RawSocketConnector>(shared_from_this());
  }
  void Resolve(const std::string& host, int32_t port);
  void TryNextAddress();  // under cs_
  void ConnectComplete(const std::error_code& error);
  void BeginRecv();
  void RecvComplete(const std::error_code& error, size_t size);
  void _OnReceived();
  void Flush();
  void SendComplete(const std::error_code& error);
  void Close();

  std::unique_ptr<Socket> m_clSocket;
  bool begun_ = false;
  std::atomic<bool> connected_ = false;
  bool disconnected_ = false;  // by this side; under cs_
  // Roughly the memory of the messages since ReportQueueEmpty; none before its first call.
  std::optional<size_t> queuedBytes_;  // under cs_
  bool paused_ = false;                // under cs_
};

// Accepts connections on this machine: the server's end, as the practice operator needs it.
class SocketListener {
 public:
  // Port 0: any that is free. Each connection is handed over on the main thread, to be started.
  explicit SocketListener(std::function<void(std::shared_ptr<RawSocketConnector>)> onAccepted,
                          int32_t port = 0);
  ~SocketListener();

  int32_t Port() const { return port_; }

 private:
  struct State;
  std::shared_ptr<State> state_;
  int32_t port_ = 0;
};

}  // namespace client::BaseConnector
