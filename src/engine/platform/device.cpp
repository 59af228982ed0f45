/*
 * Models the device: an id that lasts across runs, questions to the system about its network, and
 * the way the screen is held. The constructor puts the real network functions into replaceable
 * members. Changes of orientation end in Show, either directly or through Follow, which applies
 * the automatic rotation and its prohibitions.
 */
#include "engine/platform/device.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/io/files.h"

namespace engine {

namespace {
bool IsUpright(ScreenOrientation o) {
  return o == ScreenOrientation::Portrait || o == ScreenOrientation::PortraitUpsideDown;
}

sockaddr_in ToSocketAddress(const std::string& address) {
  // The port stays 0. In HasAddress this lets bind take any free port, so a port in use can't be
  // mistaken for a missing address.
  sockaddr_in result{.sin_family = AF_INET};
  inet_pton(AF_INET, address.c_str(), &result.sin_addr);
  return result;
}

// Connecting a datagram socket only looks up the route.
std::string AddressTowards(const std::string& host) {
  sockaddr_in there = ToSocketAddress(host), here{};
  int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  socklen_t size = sizeof(here);
  bool isFound = connect(probe, reinterpret_cast<sockaddr*>(&there), sizeof(there)) == 0 &&
                 getsockname(probe, reinterpret_cast<sockaddr*>(&here), &size) == 0;
  close(probe);
  char text[INET_ADDRSTRLEN];
  return isFound ? inet_ntop(AF_INET, &here.sin_addr, text, sizeof(text)) : "";
}

// Any other failure says nothing of the address.
bool HasAddress(const std::string& address) {
  sockaddr_in here = ToSocketAddress(address);
  int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  // errno is read before close, which could overwrite it.
  bool isGone =
      bind(probe, reinterpret_cast<sockaddr*>(&here), sizeof(here)) != 0 && errno == EADDRNOTAVAIL;
  close(probe);
  return !isGone;
}

// Looks at what is unacknowledged now, not at the total since the connection began. A failed query
// counts as no.
bool SendsAgain(int socket) {
  tcp_info info{};
  socklen_t size = sizeof(info);
  return getsockopt(socket, IPPROTO_TCP, TCP_INFO, &info, &size) == 0 &&
         (info.tcpi_retransmits > 0 || info.tcpi_probes > 0);
}
}  // namespace

Device::Device() : addressTowards(AddressTowards), hasAddress(HasAddress), sendsAgain(SendsAgain) {
  std::string path = files::DataFolder() + "/device_id";
  if (auto known = files::Read(path); known && !known->empty()) {
    id = *known;
    return;
  }
  std::random_device chance;  // two devices must differ, whatever the seed of the run
  // Each draw gives eight hex digits with leading zeros, so 0xab becomes "000000ab" and the id has
  // 16.
  for (int i = 0; i < 2; ++i) id += fmt::format("{:08x}", chance());
  files::Write(path, id, files::Durable::Yes);  // a guest's account hangs on it
}

void Device::Show(ScreenOrientation orientation) {
  Screen& screen = Screen::Current();
  // Compares with the present shape of the screen, so showing the same orientation twice doesn't
  // swap twice. Portrait on 1920 x 1080 gives 1080 x 1920, while a change from LandscapeLeft to
  // LandscapeRight leaves the sides alone.
  if (IsUpright(orientation) != (screen.width < screen.height)) {
    std::swap(screen.width, screen.height);
    if (screen.cutout)
      screen.cutout =
          Rect{screen.cutout->y, screen.cutout->x, screen.cutout->height, screen.cutout->width};
  }
  orientation_ = orientation;
}

void Device::Follow() {
  // If the physical orientation is forbidden, the screen stays as it was last shown, even if that
  // orientation is the one just forbidden.
  if (automatic_ && !forbidden_[static_cast<size_t>(physical_)]) Show(physical_);
}

void Device::SetOrientation(ScreenOrientation wanted) {
  automatic_ = wanted == ScreenOrientation::AutoRotation;
  if (automatic_)
    Follow();
  else
    Show(wanted);
}

void Device::AllowRotation(ScreenOrientation to, bool allowed) {
  forbidden_[static_cast<size_t>(to)] = !allowed;
  Follow();
}

void Device::SetPhysical(ScreenOrientation held) {
  // Remembered without automatic rotation too, so that a later AutoRotation can take it up.
  physical_ = held;
  Follow();
}

void Device::OpenAddress(const std::string& address) {
  openedAddresses.push_back(address);
  OnOpenAddress.Raise(address);
}

}  // namespace engine
