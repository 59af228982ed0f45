#pragma once

namespace client {

// The device at the moment this is made, for reports.
struct DeviceInfo {
  RECORD(DeviceInfo)
  DeviceInfo();

  std::string AppVersion;
  std::string platform;
  std::string systemLanguage;
  std::string internetReachability;
  std::string operatingSystem;
  std::string operatingSystemFamily;
  std::string deviceModel;
  std::string deviceName;
  std::string deviceType;
  int systemMemorySize = 0;  // MB
  int screenWidth = 0, screenHeight = 0;
  int screenDpi = 0;
  int graphicsDeviceID = 0;
  std::string graphicsDeviceName;
  std::string graphicsDeviceType;
  std::string graphicsDeviceVendor;
  int graphicsDeviceVendorID = 0;
  std::string graphicsDeviceVersion;
  int graphicsMemorySize = 0;
  bool graphicsMultiThreaded = false;
  int graphicsShaderLevel = 0;
  bool supportsGyroscope = false;
  bool supportsVibration = false;
  bool supportsAccelerometer = false;
  bool supportsLocationService = false;
  bool supportsARGB32RenderTexture = false;
  bool supportsAlpha8Texture = false;
};

}  // namespace client
