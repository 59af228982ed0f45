/*
 * Describes the device as a record of named fields. The constructor copies the state of Device and
 * Screen once, so a later change of the screen size or the network shows only in a newly made
 * DeviceInfo. Listed fields that it does not assign, such as supportsGyroscope, keep their initial
 * values.
 */
#include "app/device/device_info.h"

#include "engine/content/localization.h"
#include "engine/platform/device.h"

namespace client {

FIELDS(DeviceInfo, AppVersion, platform, systemLanguage, internetReachability, operatingSystem,
       operatingSystemFamily, deviceModel, deviceName, deviceType, systemMemorySize, screenWidth,
       screenHeight, screenDpi, graphicsDeviceID, graphicsDeviceName, graphicsDeviceType,
       graphicsDeviceVendor, graphicsDeviceVendorID, graphicsDeviceVersion, graphicsMemorySize,
       graphicsMultiThreaded, graphicsShaderLevel, supportsGyroscope, supportsVibration,
       supportsAccelerometer, supportsLocationService, supportsARGB32RenderTexture,
       supportsAlpha8Texture)

DeviceInfo::DeviceInfo() {
  const Device& device = Device::Current();
  const Screen& screen = Screen::Current();
  AppVersion = device.appVersion;
  platform = device.platform;
  // Goes through Localization, so the field holds its answer and not the device's own language
  // value.
  systemLanguage = Localization::Current().FindLanguage(device.language);
  // Stored as the name of the enum value, not its number.
  internetReachability = EnumName(device.reachability);
  operatingSystem = device.operatingSystem;
  operatingSystemFamily = device.platform;
  deviceModel = device.model;
  deviceName = device.name;
  deviceType = "Handheld";
  systemMemorySize = device.memoryMegabytes;
  screenWidth = screen.width;
  screenHeight = screen.height;
  // Rounds to the nearest whole number, where a plain cast would cut off: 419.6 becomes 420.
  screenDpi = static_cast<int>(std::lround(screen.dpi));
  // The engine has no graphics device.
  graphicsDeviceName = graphicsDeviceType = graphicsDeviceVendor = "None";
  supportsVibration = true;
}

}  // namespace client
