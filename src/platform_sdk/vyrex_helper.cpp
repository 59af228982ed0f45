/*
 * Chooses the platform's parameters for this application from the kind of build, the publisher and
 * the device. GetVyrexSettings gathers them: it writes the title into the shared settings and
 * returns the rest as a new object.
 */
#include "platform_sdk/vyrex_helper.h"

#include "app/base/settings.h"
#include "app/device/build.h"
#include "app/hub/managers.h"
#include "engine/platform/device.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/util.h"

namespace client {

std::string VyrexHelper::GetTitleId() {
  const Settings::PlatformService& service = Settings::Current().platformService;
  // The tests run from dev to QA to review, and a build that is none of these gets the live title.
  // GetZone tests in the same order, so the title and the zone have to be changed together.
  if (Utils::Build::IsDevBuild()) return service.titleIdDev;
  if (Utils::Build::IsQABuild()) return service.titleIdQa;
  if (!Utils::Build::IsReviewBuild()) return service.titleId;
  // Only OneStore has a title of its own for review; a review build for another publisher uses the
  // QA title.
  bool isOneStore =
      Managers::Publisher().CurrentPublisher().IsSameType(PublisherBase::PublisherType::OneStore);
  return isOneStore ? service.titleIdOneStoreReview : service.titleIdQa;
}

vyrex::Zone VyrexHelper::GetZone() {
  if (Utils::Build::IsDevBuild()) return vyrex::Zone::DEV;
  if (Utils::Build::IsQABuild()) return vyrex::Zone::QA;
  return Utils::Build::IsReviewBuild() ? vyrex::Zone::REVIEW : vyrex::Zone::REAL;
}

vyrex::VyrexSettings VyrexHelper::GetVyrexSettings() {
  // A side effect on the shared settings: the title is not part of the returned object, so it has
  // to be stored here.
  vyrex::Util::VyrexSettings().TitleId = GetTitleId();
  // Players on a standalone platform are not signed in automatically.
  vyrex::VyrexSettings settings{.zone = GetZone(),
                                .bAutoLogin = !Utils::Platform::IsStandalonePlatform};
  // The setters are used instead of the initializer above because they also update the log data.
  settings.SetDownloadPlatform(GetDownloadPlatform());
  settings.SetPackageName(Device::Current().appIdentifier);
  settings.SetTimeZoneInfo(vyrex::TimeZone::VyrexTimeZoneType::KST);
  return settings;
}

vyrex::VyrexIAPSettings VyrexHelper::GetVyrexIAPSettings() {
  vyrex::VyrexIAPSettings settings;
  settings.SetMarketStore(vyrex::StoreOption::GooglePlayStore);
  return settings;
}

vyrex::WebViewSettings VyrexHelper::GetWebViewSettings() {
  return {.isShowControlBar = false,
          .isShowNotToday = false,
          .isShowTitleBar = Utils::Platform::IsStandalonePlatform};
}
vyrex::WebViewSettings VyrexHelper::GetShopWebViewSettings() {
  vyrex::WebViewSettings settings = GetWebViewSettings();
  settings.isShowControlBar = true;
  return settings;
}

vyrex::StoreOption VyrexHelper::GetStoreOption(PublisherBase::PublisherType publisherType) {
  switch (publisherType) {
    case PublisherBase::PublisherType::GooglePlay: return vyrex::StoreOption::GooglePlayStore;
    case PublisherBase::PublisherType::AppStore: return vyrex::StoreOption::AppleInAppStore;
    case PublisherBase::PublisherType::OneStore: return vyrex::StoreOption::OneStore;
    case PublisherBase::PublisherType::Portal: return vyrex::StoreOption::PCOrbit;
    default: break;
  }
  // Reached for a publisher type without a store in the switch, so a new type needs a case here
  // before its store is asked for.
  throw std::runtime_error("GetStoreOption : 정의된 StoreOption이 없습니다.");
}

}  // namespace client
