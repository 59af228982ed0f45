#include "engine/platform/device.h"

#include <fmt/format.h>

#include "engine/io/files.h"

namespace engine {

namespace {
bool IsUpright(ScreenOrientation o) {
  return o == ScreenOrientation::Portrait || o == ScreenOrientation::PortraitUpsideDown;
}
}  // namespace

Device::Device() {
  std::string path = files::DataFolder() + "/device_id";
  if (auto known = files::Read(path); known && !known->empty()) {
    id = *known;
    return;
  }
  std::random_device chance;  // two devices must differ, whatever the seed of the run
  for (int i = 0; i < 2; ++i) id += fmt::format("{:08x}", chance());
  files::Write(path, id, files::Durable::Yes);  // a guest's account hangs on it
}

void Device::Show(ScreenOrientation orientation) {
  Screen& screen = Screen::Current();
  if (IsUpright(orientation) != (screen.width < screen.height)) {
    std::swap(screen.width, screen.height);
    if (screen.cutout)
      screen.cutout =
          Rect{screen.cutout->y, screen.cutout->x, screen.cutout->height, screen.cutout->width};
  }
  orientation_ = orientation;
}

void Device::Follow() {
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
  physical_ = held;
  Follow();
}

void Device::OpenAddress(const std::string& address) {
  openedAddresses.push_back(address);
  OnOpenAddress.Raise(address);
}

}  // namespace engine
