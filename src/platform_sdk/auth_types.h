#pragma once

namespace vyrex {

// A way to sign in, as the player chooses it.
enum class AuthPlatform : int {
  None,
  Google,
  Apple,
  FaceBook,
  GameCenter,
  VanTry,
  Line,
  Twitter,
  Email,
  Device  // the guest account
};
ENUM_NAMES(AuthPlatform, None, Google, Apple, FaceBook, GameCenter, VanTry, Line, Twitter, Email,
           Device)

// The identity provider.
enum class Platform : int {
  Google,
  FaceBook,
  Email,
  Device,  // the guest account
  IosGameCenter,
  UserID,
  IosGoogle,
  IosApple,
  VanTry,
  QMPCAuth,
  WebFaceBook,
  Line,
  WebGoogle,
  WebApple,
  Twitter = 16,
  None = 99
};
ENUM_NAMES(Platform, Google, FaceBook, Email, Device, IosGameCenter, UserID, IosGoogle, IosApple,
           VanTry, QMPCAuth, WebFaceBook, Line, WebGoogle, WebApple, Twitter, None)

// What the player agreed to.
enum class TermsType : int {
  requiredCheck,
  marketingAgreement,
  smsAgreement,
  pushAgreement,
  nightPushAgreement,
  gamePushAgreement
};
ENUM_NAMES(TermsType, requiredCheck, marketingAgreement, smsAgreement, pushAgreement,
           nightPushAgreement, gamePushAgreement)

}  // namespace vyrex
