// The addresses, paths and names of the platform worker. What else it does is not built yet.
#include "app/platform.h"

#include "app/build.h"
#include "app/config.h"
#include "app/data.h"
#include "app/managers.h"
#include "engine/files.h"
#include "engine/format.h"
#include "engine/platform/device.h"
#include "engine/preferences.h"

namespace client {

FIELDS(PlatformBase)
FIELDS(AndroidPlatform)

namespace {
constexpr std::string_view kDataPathKey = "marshmallow_persistentDataPath";
std::string_view QaSuffix() { return Utils::Build::HasSymbol_QM_QA() ? "_qa" : ""; }
}  // namespace

std::string PlatformBase::GetClientConfigUrlString() {
  return Managers::Data().Config().CDNUrl + "/config";
}
std::string PlatformBase::GetConfigUrl() { return {}; }
// The version and the build together pick the file: for app version 1.2.0 the name ends in
// _1.2.0_qa.json in a QA build and in _1.2.0.json in others.
std::string AndroidPlatform::GetConfigUrl() {
  return Format("{0}/AOS/ZuzaduDorur_{1}{2}.json", GetClientConfigUrlString(),
                Device::Current().appVersion, QaSuffix());
}
std::string PlatformBase::GetGlobalConfigUrl() {
  return Format("{0}/global_config{1}.json", GetClientConfigUrlString(), QaSuffix());
}

PlatformBase::PlatformType PlatformBase::GetPlatformType() { return Type; }
std::string PlatformBase::GetPlatformName() {
  std::string name = EnumName(Type);
  // Keeps what precedes the first underscore. A name without one stays whole, because find then
  // gives npos and substr runs to the end.
  return name.substr(0, name.find('_'));
}

std::string PlatformBase::GetPersistentDataPath() { return files::DataFolder(); }
std::string PlatformBase::MakeSaveDataPath(std::string_view) { return {}; }

AndroidPlatform::AndroidPlatform() {
  Type = PlatformType::Android;
  PlatformNumberForLogData = 1;
}
void AndroidPlatform::OnCreated() {}
void AndroidPlatform::OnStarted() {}

int AndroidPlatform::GetSDKVersion() { return GetOSVersion(); }
int AndroidPlatform::GetOSVersion() { return Device::Current().apiLevel; }

// Updates of the system may move the folder; what was saved stays where it was, as long as it is.
std::string AndroidPlatform::GetPersistentDataPath() {
  const std::string& current = files::DataFolder();
  // Up to API level 22 the preferences are neither read nor written.
  if (GetSDKVersion() <= 22) return current;
  std::string remembered = Preferences::GetString(kDataPathKey);
  // A remembered path counts only while it is still a directory. Otherwise the current folder
  // takes its place and is the one found by later calls.
  if (std::filesystem::is_directory(remembered)) return remembered;
  Preferences::SetString(kDataPathKey, current);
  return current;
}

std::string AndroidPlatform::MakeSaveDataPath(std::string_view fileName) {
  std::string folder = GetPersistentDataPath() + "/Data";
  // An existing folder is left as it is. Only the folder is made here, not the file, so the
  // returned path may name a file that does not exist yet.
  std::filesystem::create_directories(folder);
  return folder + "/" + std::string(fileName);
}

}  // namespace client
