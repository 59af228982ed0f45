/*
 * Turns configured folders and bundle names into full paths and addresses for a platform.
 * zqPlatformPath picks the entry of the platform and puts it below the data folder or its cache,
 * while GetEntireUrl builds the address of a bundle. Both rely on IsEntirePath to let whole
 * addresses through.
 */
#include "zqlibs/assets/paths.h"

#include "engine/io/files.h"
#include "engine/text/format.h"

namespace client::zq {

FIELDS(zqPlatformPath, defaultPath, webplayer, windows, macosx, iphone, android, editor)

std::string zqPlatformPath::GetPlatformPath(RuntimePlatform platform) const {
  // Only the two phone entries may be whole addresses or fall back to defaultPath. The others are
  // put below the data folder as they are.
  switch (platform) {
    case RuntimePlatform::Editor: return GetDataPath(editor);
    case RuntimePlatform::MacOS: return GetDataPath(macosx);
    case RuntimePlatform::Windows: return GetDataPath(windows);
    case RuntimePlatform::IPhone: return GetTemporaryCachePath(iphone);
    case RuntimePlatform::Android: return GetPersistentDataPath(android);
    default: return GetDataPath(defaultPath);
  }
}

std::string zqPlatformPath::GetDataPath(std::string_view subPath) {
  return Format("{0}/{1}", files::DataFolder(), subPath);
}

std::string zqPlatformPath::GetPersistentDataPath(std::string_view path) const {
  if (zqResourceUtils::IsEntirePath(path)) return std::string(path);
  return GetDataPath(path.empty() ? defaultPath : path);
}

std::string zqPlatformPath::GetTemporaryCachePath(std::string_view path) const {
  if (zqResourceUtils::IsEntirePath(path)) return std::string(path);
  return Format("{0}/{1}", files::DataFolder() + "/Cache", path.empty() ? defaultPath : path);
}

namespace zqResourceUtils {

bool IsHttpPath(std::string_view path) {
  return path.starts_with("http://") || path.starts_with("https://");
}
bool IsEntirePath(std::string_view path) { return path.starts_with("file://") || IsHttpPath(path); }

std::string GetEntireUrl(std::string defaultPath, std::string_view url, bool usePlatformPath,
                         RuntimePlatform platform) {
  using enum RuntimePlatform;
  if (usePlatformPath)
    defaultPath += platform == Android ? "/Android" : platform == IPhone ? "/IPhone" : "/WebPlayer";
  if (IsEntirePath(url)) return std::string(url);
  if (IsEntirePath(defaultPath)) return Format("{0}/{1}", defaultPath, url);
  const std::string& application = App::Current().options.contentFolder;
  if (platform == Android) return Format("jar:file://{0}!/assets/{1}", application, url);
  if (platform == IPhone || platform == Other) return {};
  return Format("file://{0}/{1}/{2}", application, defaultPath, url);
}

}  // namespace zqResourceUtils
}  // namespace client::zq
