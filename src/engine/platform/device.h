#pragma once
// The device as the client sees it. Tests change the values.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/screen.h"

namespace engine {

enum class ScreenOrientation : uint8_t {
  Unknown,
  Portrait,
  PortraitUpsideDown,
  LandscapeLeft,
  LandscapeRight,
  AutoRotation  // can be requested, but is never reported
};
ENUM_NAMES(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight,
           AutoRotation)

enum class Reachability : uint8_t { NotReachable, ReachableViaCarrier, ReachableViaLocalNetwork };
ENUM_NAMES(Reachability, NotReachable, ReachableViaCarrier, ReachableViaLocalNetwork)

class Device {
 public:
  static Device& Current() { return RunState<Device>(); }
  Device();

  // --- the application, as the store knows it
  std::string appVersion = "1.0.0";
  std::string appIdentifier = "com.kavrin.zuzadudorur";
  std::string productName = "ZuzaduDorur";

  // --- the machine
  std::string id;  // the same on every run with this data folder
  std::string name = "Headless", model = "Headless";
  std::string platform = "Android";
  std::string operatingSystem = "Android OS 13 / API-33";
  int memoryMegabytes = 4096;
  std::string language = "ko", country = "KR";

  // --- the network
  Reachability reachability = Reachability::ReachableViaLocalNetwork;
  // This machine's own address in what it sends to that one; empty without a network. Both IPv4.
  std::function<std::string(const std::string& host)> addressTowards;
  // Whether this machine still has that address. The one above can't tell: towards the second of
  // two in one network it names the first.
  std::function<bool(const std::string& address)> hasAddress;
  // Whether something must be sent again through this TCP socket. The other machine acknowledges
  // what arrives even while its program stands still, so the way to it is gone or loses much.
  std::function<bool(int socket)> sendsAgain;

  // --- how the screen is held. Turning it between upright and across swaps the sides of Screen.
  ScreenOrientation Orientation() const { return orientation_; }  // as it is shown
  // AutoRotation follows the device as far as it is allowed.
  void SetOrientation(ScreenOrientation wanted);
  void AllowRotation(ScreenOrientation to, bool allowed);
  ScreenOrientation Physical() const { return physical_; }
  void SetPhysical(ScreenOrientation held);

  float brightness = 1;
  int sleepTimeout = 30;  // seconds; -1: never

  // --- what the client does with it
  std::string clipboard;
  int vibrations = 0;  // number of vibrations so far
  void Vibrate() { ++vibrations; }
  // Opens the address in the system's browser.
  void OpenAddress(const std::string& address);
  std::vector<std::string> openedAddresses;
  Event<const std::string&> OnOpenAddress;

 private:
  void Show(ScreenOrientation orientation);
  void Follow();

  ScreenOrientation orientation_ = ScreenOrientation::LandscapeLeft;
  ScreenOrientation physical_ = ScreenOrientation::LandscapeLeft;
  bool automatic_ = false;
  bool forbidden_[6] = {};  // by orientation, for the automatic rotation
};

}  // namespace engine
