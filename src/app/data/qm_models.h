/*
 * Plain text records: each field is a std::string, flags such as guest_yn and versions too, so
 * whoever reads one must interpret the text, and an unset field is empty.
 */
#pragma once
// Records of the publisher's own configuration files.

namespace client {

struct QMClientConfigModel {
  RECORD(QMClientConfigModel)
  std::string clientVer, coupon_yn, customConfig, customerSupport_yn, gameZone, gift_yn, guest_yn,
      invitationReward_yn, market, marketUrl, quellmarkSZone, notice_yn, noticeMessage,
      patchListVer;
};

struct QMConfigInputModel {
  RECORD(QMConfigInputModel)
  std::string clientVersion, market, cn;
};

struct QMZoneModel {
  RECORD(QMZoneModel)
  std::string clientMaxVer, clientMinVer, clientTestVer, gameZone, language, market;
};

}  // namespace client
