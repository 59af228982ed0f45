#pragma once
// How this application sets the platform up, by the kind of build and by the publisher.

#include "app/device/publisher.h"
#include "platform_sdk/iap_settings.h"
#include "platform_sdk/settings.h"
#include "platform_sdk/web_view_types.h"

namespace client {

struct VyrexHelper {
  static std::string GetTitleId();
  static vyrex::Zone GetZone();
  static vyrex::DownloadPlatform GetDownloadPlatform() {
    return vyrex::DownloadPlatform::GooglePlay;
  }

  static vyrex::VyrexSettings GetVyrexSettings();
  static vyrex::VyrexIAPSettings GetVyrexIAPSettings();
  static vyrex::WebViewSettings GetWebViewSettings();
  static vyrex::WebViewSettings GetShopWebViewSettings();
  static vyrex::StoreOption GetStoreOption(
      PublisherBase::PublisherType publisherType);  // may throw
};

}  // namespace client
