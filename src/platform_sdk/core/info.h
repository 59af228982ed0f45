#pragma once
// Records of the platform's interface about players and their devices.

#include "platform_sdk/auth_types.h"

namespace vyrex {

// How a sign-in to the device's game services ended.
struct DeviceLoginInfo {
  Platform DevicePlatform = Platform::Google;
  bool IsLoginSuccess = false;
  std::string Error;
};

struct PlayerDeviceIDInfo {
  std::string AndroidDeviceID, IOSDeviceID;
};

// A player's id at each provider.
struct PlayerCIDInfo {
  std::string PID, DeviceID, EmailID, FaceBookID, GoogleID, QMGoogleID, IosGameCenterID,
      IosGoogleID, IosAppleID, UserID, VAnTryID;
  PlayerDeviceIDInfo DeviceIDInfo;

  std::string GetCID(Platform platform) const {  // empty for a provider that has none here
    switch (platform) {
      case Platform::Google: return GoogleID;
      case Platform::FaceBook: return FaceBookID;
      case Platform::Email: return EmailID;
      case Platform::Device: return DeviceID;
      case Platform::IosGameCenter: return IosGameCenterID;
      case Platform::UserID: return UserID;
      case Platform::IosGoogle: return IosGoogleID;
      case Platform::IosApple: return IosAppleID;
      case Platform::VanTry: return VAnTryID;
      default: return {};
    }
  }
};

struct SegmentData {
  std::string SegmentKey;
  int SegmentValue = 0;
};

// A player's ids at the publisher's former account service.
struct QMPlayerInfo {
  std::string QMPID, QMDeviceID, QMGoogleCID, QMFaceBookCID, QMFaceBookBusinessCID,
      QMFaceBookLinkCID, QMQuellmarkCID, QMiOSGameCenterCID, QMiOSAppleCID, QMiOSAppleIDToken,
      QMPcCID;
};

struct VyrexInfo {};

}  // namespace vyrex
