/*
 * Settles which store this copy belongs to and supplies that store's names, asset address and
 * platform worker. The manager owns one publisher, made on demand with Google Play as the default,
 * and the publisher looks for its platform on demand from the name the device reports. Neither
 * step replaces an object that exists, so CreateController has to run before OnCreated or
 * CurrentPublisher to choose another store.
 */
#include "app/device/publisher.h"

#include "app/base/log.h"
#include "app/base/settings.h"
#include "app/data/config.h"
#include "app/device/build.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"

namespace client {

FIELDS(PublisherManager)

// --- publishers ---------------------------------------------------------------------------------

std::string PublisherBase::GetAssetBundleUrl() {
  const ConfigDatas& config = Managers::Data().Config();
  // {0} is the slash. The folder constant brings its own, so none stands between {2} and {3}: with
  // CDN "C", platform "P" and version 7 a build without the QA symbol gets
  // "C/assetbundle/P/real/7/".
  std::string url =
      Format("{1}{0}{2}{3}{0}{4}{0}{5}{0}", Slash, config.CDNUrl, AsaetBundleFolder,
             Platform()->GetPlatformName(), Utils::Build::HasSymbol_QM_QA() ? "qa" : "real",
             config.ConfigData->AssetbundleVersion);
  DebugLog::KELog("AssetBundle" + url);
  return url;
}

Ref<PlatformBase> PublisherBase::Platform() {
  if (!ActivePlatform) Initialize();
  return ActivePlatform;
}
void PublisherBase::Initialize() {
  if (!ActivePlatform) CreatePlatformWorker(GetPlatformType());
}
PlatformBase::PlatformType PublisherBase::GetPlatformType() const {
  using enum PlatformBase::PlatformType;
  const std::string& platform = Device::Current().platform;
  if (platform == "Android") return Android;
  if (platform == "iOS") return iOS;
  if (platform == "Windows") return Standalone;
  // An unknown name is logged and then treated as the editor, which CreatePlatformWorker accepts
  // without making a worker.
  DebugLog::KELog("PlatformBase Initialize - Invalid Platform : " + platform);
  return LudraEditor;
}

bool PublisherBase::CreatePlatformWorker(PlatformBase::PlatformType type) {
  // An existing worker is kept, and the caller learns from false that nothing was made.
  if (ActivePlatform) return false;
  using enum PlatformBase::PlatformType;
  // Success here leaves ActivePlatform empty, so a later Initialize comes through this branch
  // again.
  if (type == LudraEditor || type == iOS || type == Standalone) return true;
  if (type != Android) {
    DebugLog::KELog("PublisherBase :: CreatePlatformWorker Invalid Parameter. type :: " +
                    EnumName(type));
    return false;
  }
  // The worker is a component and therefore needs a scene object to live on.
  ActivePlatform = SceneObject::Create("AndroidController", Managers::Publisher().object)
                       ->AddComponent<AndroidPlatform>();
  return true;
}

std::string GooglePlayPublisher::MarketName() const { return "googleplay"; }
std::string AppStorePublisher::MarketName() const { return "appstore"; }
std::string OneStorePublisher::MarketName() const { return "onestore"; }
std::string PortalPublisher::MarketName() const { return "paylumen"; }
std::string APKPublisher::MarketName() const { return "xsolla"; }

std::string GooglePlayPublisher::PackageName() const { return Settings::Current().packageName; }
std::string AppStorePublisher::PackageName() const { return Settings::Current().packageName; }
// Static, so that both the current and the old name can be read without a publisher object;
// PackageName forwards to the current one.
std::string OneStorePublisher::PACKAGE_NAME() { return Settings::Current().oneStorePackageName; }
std::string OneStorePublisher::PACKAGE_NAME_OLD() {
  return Settings::Current().oldOneStorePackageName;
}
std::string OneStorePublisher::PackageName() const { return PACKAGE_NAME(); }
std::string PortalPublisher::PackageName() const { return Settings::Current().packageName; }
std::string APKPublisher::PackageName() const { return Settings::Current().packageName; }

// --- the service --------------------------------------------------------------------------------

void PublisherManager::OnCreated() {
  // A publisher chosen before this component was created is kept.
  if (!ActivePublisher) Initialize();
}
void PublisherManager::Initialize() { CreateController(PublisherBase::PublisherType::GooglePlay); }

bool PublisherManager::CreateController(PublisherBase::PublisherType type) {
  using enum PublisherBase::PublisherType;
  // Refusing a second publisher keeps references handed out by CurrentPublisher valid.
  if (ActivePublisher) {
    DebugLog::KELog("CreateController - publisher is not null - type :: " + EnumName(type));
    return false;
  }
  DebugLog::KELog("PublisherManager.CreateController type :: " + EnumName(type));
  if (type == GooglePlay)
    ActivePublisher = std::make_unique<GooglePlayPublisher>();
  else if (type == OneStore)
    ActivePublisher = std::make_unique<OneStorePublisher>();
  else if (type == AppStore)
    ActivePublisher = std::make_unique<AppStorePublisher>();
  else if (type == Portal)
    ActivePublisher = std::make_unique<PortalPublisher>();
  else if (type == APK)
    ActivePublisher = std::make_unique<APKPublisher>();
  else
    DebugLog::KELog("CreateController - invalid parameter. type :: " + EnumName(type));
  // Unknown and Max match no branch above, so the pointer stays empty and the result is false.
  return ActivePublisher != nullptr;
}

PublisherBase& PublisherManager::CurrentPublisher() {
  // Initialize asks for GooglePlay, which has a branch in CreateController, so the pointer is set
  // before it is dereferenced.
  if (!ActivePublisher) Initialize();
  return *ActivePublisher;
}
PlatformBase& PublisherManager::CurrentPlatform() { return *CurrentPublisher().Platform(); }

}  // namespace client
