#include "net/raw_socket_connector.h"

#include <fmt/format.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>

#include "app/base/log.h"
#include "engine/io/io.h"
#include "engine/platform/device.h"
#include "net/buffer_pool.h"
#include "net/packet_header.h"

namespace client::BaseConnector {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

namespace {

constexpr size_t kReceiveSize = 4096, kLongestRead = 64 << 10;
// A queue counts as full at this many bytes; a message counts with its body and this overhead.
constexpr size_t kFullQueue = 4 << 20, kMessageOverhead = 256;
// A login waits 10 s for its connection: enough for three addresses.
constexpr std::chrono::seconds kLongestSilence{3};

// Logs what can be no host.
bool IsHost(const std::string& host) {
  auto fail = [](std::string_view kind, std::string_view message) {
    DebugLog::KELog(fmt::format("{} {}", kind, message));
    return false;
  };
  if (host.empty()) return fail("ArgumentNullException", "no host given");
  if (host.size() > 255) return fail("ArgumentOutOfRangeException", "host name too long");
  error_code error;
  if (host.find(':') != host.npos && (asio::ip::make_address(host, error), error))
    return fail("ArgumentException", "malformed address " + host);
  return true;
}

}  // namespace

std::string ErrorText(const std::exception_ptr& error) {
  if (!error) return {};
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown error";
  }
}

// ------------------------------------------------------------------------------------------------

// All of it belongs to the I/O thread, but for what the send lock guards.
struct RawSocketConnector::Socket {
  Socket(std::shared_ptr<BufferPool> pool, App& app, Io& io)
      : pool(std::move(pool)), app(app), io(io), socket(io.Context()) {}

  std::shared_ptr<BufferPool> pool;
  App& app;
  Io& io;
  tcp::resolver resolver{io.Context()};
  std::vector<tcp::endpoint> untried;  // from the back
  asio::steady_timer patience{io.Context()};
  tcp::socket socket;
  tcp::endpoint remote;

  // The receive stream: what has arrived and is not yet dispatched lies between begin and end.
  std::vector<uint8_t> received = std::vector<uint8_t>(kReceiveSize);
  size_t begin = 0, end = 0;

  // Packets are written behind each other into the last buffer while there is room.
  std::mutex sendLock;
  std::vector<BodyWriter> pending;
  bool sending = false;
  std::vector<BodyWriter> leaving;
  std::vector<asio::const_buffer> leavingBytes;

  asio::mutable_buffer Room();
};

// Makes room at the end of the buffer by moving its data to the front, or by growing if it is
// mostly full. The buffer is thus at most twice the size of what has arrived, regardless of the
// length that a header claims.
asio::mutable_buffer RawSocketConnector::Socket::Room() {
  if (begin == end) begin = end = 0;
  if (received.size() - end < kReceiveSize / 2) {
    std::memmove(received.data(), received.data() + begin, end - begin);
    end -= std::exchange(begin, 0);
    if (end > received.size() / 2) received.resize(received.size() * 2);
  }
  return {received.data() + end, std::min(received.size() - end, kLongestRead)};
}

RawSocketConnector::RawSocketConnector()
    : RawSocketConnector(
          std::make_unique<Socket>(BufferPool::Instance(), App::Current(), RunState<Io>())) {}
RawSocketConnector::RawSocketConnector(std::unique_ptr<Socket> socket)
    : m_clSocket(std::move(socket)) {}
RawSocketConnector::~RawSocketConnector() = default;

bool RawSocketConnector::Connect(const std::string& ip, int32_t port) {
  if (!IsHost(ip) || port < 0 || port > 65535 || std::exchange(begun_, true)) return false;
  m_clSocket->io.Post([self = Self(), ip, port] { self->Resolve(ip, port); });
  return true;
}

// A name server that doesn't answer must hold up neither the client nor its other connections.
void RawSocketConnector::Resolve(const std::string& host, int32_t port) {
  Socket& s = *m_clSocket;
  auto resolved = [self = Self(), port](const error_code& error,
                                        const tcp::resolver::results_type& found) {
    if (error)
      return self->m_clSocket->app.Post(
          [error] { DebugLog::KELog("SocketException " + error.message()); });
    std::vector<std::string> addresses;
    for (const auto& entry : found) addresses.push_back(entry.endpoint().address().to_string());
    self->ConnectToOneOf(addresses, port);
  };
  if (s.io.HasThread()) return s.resolver.async_resolve(tcp::v4(), host, "", resolved);
  // Under virtual time the frame waits for the answer.
  error_code error;
  auto found = s.resolver.resolve(tcp::v4(), host, "", error);
  resolved(error, found);
}

void RawSocketConnector::ConnectToOneOf(const std::vector<std::string>& addresses, int32_t port) {
  for (const std::string& address : addresses)
    m_clSocket->untried.emplace_back(asio::ip::make_address_v4(address),
                                     static_cast<uint16_t>(port));
  std::lock_guard lock(cs_);
  TryNextAddress();
}

void RawSocketConnector::TryNextAddress() {
  if (disconnected_) return;
  Socket& s = *m_clSocket;
  s.remote = s.untried.back();
  s.untried.pop_back();
  s.app.Post([text = fmt::format("AddressFamily [IPv4] = {} : {}", s.remote.address().to_string(),
                                 s.remote.port())] { DebugLog::KELog(text); });
  error_code error;
  s.socket.close(error);
  s.socket.open(tcp::v4(), error);
  // Requests are small and latency matters, so don't batch them.
  s.socket.set_option(tcp::no_delay(true), error);
  s.socket.async_connect(
      s.remote, [self = Self()](const error_code& error) { self->ConnectComplete(error); });
  if (s.untried.empty()) return;
  s.patience.expires_after(kLongestSilence);
  s.patience.async_wait([self = Self()](const error_code&) {
    Socket& s = *self->m_clSocket;
    if (s.patience.expiry() <= std::chrono::steady_clock::now()) s.socket.cancel();
  });
}

void RawSocketConnector::ConnectComplete(const std::error_code& error) {
  std::lock_guard lock(cs_);
  Socket& s = *m_clSocket;
  s.patience.expires_at(std::chrono::steady_clock::time_point::max());
  if (disconnected_) return;
  if (error && !s.untried.empty()) return TryNextAddress();
  connected_ = !error;
  if (connected_) BeginRecv();
  if (onConnected_) onConnected_(*this, connected_);
}

void RawSocketConnector::Start() {
  m_clSocket->io.Post([self = Self()] { self->BeginRecv(); });
}

void RawSocketConnector::Disconnect() {
  {
    std::lock_guard lock(cs_);
    disconnected_ = true;
    connected_ = false;
    onConnected_ = {};
    onDisconnected_ = {};
    onSocketException_ = {};
    onReceiveError_ = {};
    onSendError_ = {};
    onDispatch_ = {};
    m_clDispatcher.ClearDispatchFunc();
  }
  m_clSocket->io.Post([self = Self()] { self->Close(); });
}

void RawSocketConnector::Close() {
  connected_ = false;
  m_clSocket->resolver.cancel();
  m_clSocket->patience.cancel();
  error_code ignored;
  m_clSocket->socket.shutdown(tcp::socket::shutdown_both, ignored);
  m_clSocket->socket.close(ignored);
}

// While it counts as connected, the socket is closed only under the lock.
bool RawSocketConnector::IsStuck() const {
  std::lock_guard lock(cs_);
  return connected_ && Device::Current().sendsAgain(m_clSocket->socket.native_handle());
}

std::string RawSocketConnector::GetRemoteIP() const {
  if (!connected_) return Connector::GetRemoteIP();
  return m_clSocket->remote.address().to_string();
}
int32_t RawSocketConnector::GetRemotePort() const {
  return connected_ ? m_clSocket->remote.port() : 0;
}

// --- receiving ----------------------------------------------------------------------------------

void RawSocketConnector::ReportQueueEmpty() {
  std::lock_guard lock(cs_);
  queuedBytes_ = 0;
  if (std::exchange(paused_, false)) Start();
}

void RawSocketConnector::BeginRecv() {
  m_clSocket->socket.async_read_some(
      m_clSocket->Room(),
      [self = Self()](const error_code& error, size_t size) { self->RecvComplete(error, size); });
}

void RawSocketConnector::RecvComplete(const std::error_code& error, size_t size) {
  std::lock_guard lock(cs_);
  if (disconnected_) return;
  if (error) {
    Close();
    if (error == error_code(asio::error::eof)) {
      if (onDisconnected_) onDisconnected_(*this);
    } else if (onSocketException_) {
      onSocketException_(*this, std::make_exception_ptr(std::system_error(error)));
    }
    return;
  }
  try {
    m_clSocket->end += size;
    _OnReceived();
    lastRecvTime = std::chrono::system_clock::now();
    paused_ = queuedBytes_ >= kFullQueue;
    if (!paused_) BeginRecv();
  } catch (...) {
    // The start of the next packet is unknown now, so the stream can't be read further.
    Close();
    if (onReceiveError_) onReceiveError_(*this, std::current_exception());
    if (onDisconnected_) onDisconnected_(*this);
  }
}

void RawSocketConnector::_OnReceived() {
  constexpr size_t headerLength = PacketHeader::PACKET_HEADER_LEN;
  Socket& s = *m_clSocket;
  while (s.end - s.begin >= headerLength) {
    std::span bytes(s.received.data() + s.begin, s.end - s.begin);
    PacketHeader header;
    header.InitHeader(bytes.first(headerLength));

    int32_t length = header.GetPacketBodyLength();
    if (length < 0 || length > kLongestBody)
      throw PacketError(fmt::format("packet body length check fail. length({})", length));
    if (bytes.size() < headerLength + static_cast<size_t>(length)) return;
    if (header.GetVERSION() < PacketHeader::GetSystemVERSION()) {
      s.begin = s.end;  // an outdated peer: all it has sent so far is dropped, which is no error
      return;
    }
    if (onDispatch_) onDispatch_(*this, header.GetPacketMsgId());
    BodyReader body(bytes.subspan(headerLength));
    m_clDispatcher.DoDispatch(*this, header, body, length);
    s.begin += headerLength + static_cast<size_t>(length);
    if (queuedBytes_) *queuedBytes_ += kMessageOverhead + static_cast<size_t>(length);
  }
}

// --- sending ------------------------------------------------------------------------------------

bool RawSocketConnector::Send(const IRuxMsg& message) {
  if (!connected_) return false;
  Socket& s = *m_clSocket;
  try {
    size_t size = PacketHeader::PACKET_HEADER_LEN + static_cast<size_t>(message.GetLength());
    std::lock_guard lock(s.sendLock);
    if (s.pending.empty() || s.pending.back().Bytes().size() + size > BufferPool::BUFFER_SIZE)
      s.pending.push_back(s.pool->Checkout(size));
    PacketHeader::MakeHeader(message, s.pending.back());
    message.Save(s.pending.back());
    if (std::exchange(s.sending, true)) return true;
  } catch (...) {
    if (onSendError_) onSendError_(*this, std::current_exception());
    return false;
  }
  s.io.Post([self = Self()] { self->Flush(); });
  return true;
}

void RawSocketConnector::Flush() {
  Socket& s = *m_clSocket;
  {
    std::lock_guard lock(s.sendLock);
    if (s.pending.empty()) {
      s.sending = false;
      return;
    }
    std::swap(s.pending, s.leaving);
  }
  for (const BodyWriter& buffer : s.leaving)
    s.leavingBytes.emplace_back(buffer.Bytes().data(), buffer.Bytes().size());
  asio::async_write(
      s.socket, std::span<const asio::const_buffer>(s.leavingBytes),
      [self = Self()](const error_code& error, size_t) { self->SendComplete(error); });
}

void RawSocketConnector::SendComplete(const std::error_code& error) {
  Socket& s = *m_clSocket;
  for (BodyWriter& buffer : s.leaving) s.pool->Checkin(std::move(buffer));
  s.leaving.clear();
  s.leavingBytes.clear();
  if (!error) return Flush();
  std::lock_guard lock(cs_);
  connected_ = false;
  if (onSendError_) onSendError_(*this, std::make_exception_ptr(std::system_error(error)));
}

// ------------------------------------------------------------------------------------------------

struct SocketListener::State : std::enable_shared_from_this<State> {
  App& app = App::Current();
  std::shared_ptr<BufferPool> pool = BufferPool::Instance();
  Io& io = RunState<Io>();
  tcp::acceptor acceptor{io.Context()};
  std::function<void(std::shared_ptr<RawSocketConnector>)> onAccepted;  // none: closed

  void Accept() {
    std::shared_ptr<RawSocketConnector> connector(
        new RawSocketConnector(std::make_unique<RawSocketConnector::Socket>(pool, app, io)));
    RawSocketConnector::Socket& s = *connector->m_clSocket;
    acceptor.async_accept(s.socket, s.remote,
                          [self = shared_from_this(), connector](error_code error) {
                            if (error) return;  // closed
                            self->Accept();
                            connector->m_clSocket->socket.set_option(tcp::no_delay(true), error);
                            connector->connected_ = true;
                            self->app.Post([self, connector] {
                              if (self->onAccepted) self->onAccepted(connector);
                            });
                          });
  }
};

SocketListener::SocketListener(std::function<void(std::shared_ptr<RawSocketConnector>)> onAccepted,
                               int32_t port)
    : state_(std::make_shared<State>()) {
  state_->onAccepted = std::move(onAccepted);
  tcp::acceptor& acceptor = state_->acceptor;
  acceptor.open(tcp::v4());
  acceptor.set_option(tcp::acceptor::reuse_address(true));
  acceptor.bind({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
  acceptor.listen();
  port_ = acceptor.local_endpoint().port();
  state_->io.Post([state = state_] { state->Accept(); });
}

SocketListener::~SocketListener() {
  state_->onAccepted = {};
  state_->io.Post([state = state_] { state->acceptor.close(); });
}

}  // namespace client::BaseConnector
