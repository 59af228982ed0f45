#pragma once
// The other end of a connection, byte by byte: what no sound server or client would do.
#include <arpa/inet.h>
#include <fcntl.h>
#include <linux/filter.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/io/io.h"
#include "net/packet_header.h"
#include "protocol/stream_helper.h"

namespace client {

class RawPeer {
 public:
  explicit RawPeer(in_addr_t host = INADDR_LOOPBACK) : host_(host) {}
  RawPeer(const RawPeer&) = delete;
  ~RawPeer() {
    Close();
    if (listener_ >= 0) close(listener_);
  }

  // --- as a server
  int32_t Listen(int backlog = 8, int32_t port = 0) {
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in here = Address(port);
    socklen_t size = sizeof(here);
    timeval patience{.tv_sec = 10};  // of Accept, so that a test fails and doesn't hang
    setsockopt(listener_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
    if (bind(listener_, reinterpret_cast<sockaddr*>(&here), size) != 0 ||
        listen(listener_, backlog) != 0 ||
        getsockname(listener_, reinterpret_cast<sockaddr*>(&here), &size) != 0)
      throw std::runtime_error("cannot listen");
    return ntohs(here.sin_port);
  }
  void Accept() {
    socket_ = accept(listener_, nullptr, nullptr);
    if (socket_ < 0) throw std::runtime_error("nobody connects");
    SendAtOnce();
  }

  // --- as a client
  void Connect(int32_t port) {
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in there = Address(port);
    if (connect(socket_, reinterpret_cast<sockaddr*>(&there), sizeof(there)) != 0)
      throw std::runtime_error("cannot connect");
    SendAtOnce();
    Announce();
  }

  void Send(std::span<const uint8_t> bytes) {
    if (send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) !=
        static_cast<ssize_t>(bytes.size()))
      throw std::runtime_error("cannot send");
    Announce();
  }
  // What has arrived, up to so many bytes.
  std::vector<uint8_t> Receive(size_t size) {
    std::vector<uint8_t> bytes(size);
    ssize_t got = recv(socket_, bytes.data(), size, MSG_DONTWAIT);
    bytes.resize(static_cast<size_t>(std::max<ssize_t>(got, 0)));
    Announce();
    return bytes;
  }
  // A dead path: what comes in is lost before this end's system acknowledges it.
  void LoseWhatArrives(bool isLost) {
    sock_filter nothing = BPF_STMT(BPF_RET | BPF_K, 0);
    sock_fprog program{.len = 1, .filter = &nothing};
    if (setsockopt(socket_, SOL_SOCKET, isLost ? SO_ATTACH_FILTER : SO_DETACH_FILTER, &program,
                   sizeof(program)) != 0)
      throw std::runtime_error("cannot filter");
  }
  void Close() {
    if (socket_ >= 0) close(std::exchange(socket_, -1));
    Announce();
  }
  // The other end sees a broken connection.
  void Reset() {
    linger hard{.l_onoff = 1, .l_linger = 0};
    setsockopt(socket_, SOL_SOCKET, SO_LINGER, &hard, sizeof(hard));
    Close();
  }

 private:
  // Has the run look at its sockets in the next frame, as it does for its own traffic.
  static void Announce() {
    if (App::IsRunning()) RunState<Io>().Post([] {});
  }
  sockaddr_in Address(int32_t port) const {
    return {.sin_family = AF_INET,
            .sin_port = htons(static_cast<uint16_t>(port)),
            .sin_addr = {htonl(host_)}};
  }
  void SendAtOnce() {
    int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
  }

  in_addr_t host_;
  int listener_ = -1;
  int socket_ = -1;
};

inline std::vector<uint8_t> Packet(const IRuxMsg& message) {
  BodyWriter packet;
  PacketHeader::MakeHeader(message, packet);
  message.Save(packet);
  return {packet.Bytes().begin(), packet.Bytes().end()};
}

}  // namespace client
