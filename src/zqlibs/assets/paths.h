#pragma once
// Where bundles and files are on the running platform, which is Android.

namespace client::zq {

enum class RuntimePlatform { Editor, MacOS, Windows, IPhone, Android, Other };
inline constexpr RuntimePlatform kPlatform = RuntimePlatform::Android;

// One folder for each platform.
struct zqPlatformPath {
  RECORD(zqPlatformPath)
  std::string defaultPath;  // of other platforms, and where that of a phone is empty
  std::string webplayer, windows, macosx, iphone, android, editor;

  // For those who fill it in.
  static constexpr std::string_view Help =
      "에디터, Windows, macOS, 웹: 데이터 폴더 아래의 경로입니다.\n"
      "Android(내부 및 외부 저장소): 영구 데이터 폴더 아래의 경로입니다.\n"
      "iOS: 임시 캐시 폴더 아래의 경로입니다.";
  static constexpr std::string_view HelpLudraPath =
      "Android와 iOS의 경로가 비어 있으면 defaultPath를 사용합니다.\n"
      "file://, http://, https:// 로 시작하는 경로는 그대로 사용합니다.";

  std::string GetPlatformPath(RuntimePlatform platform = kPlatform) const;
  static std::string GetDataPath(std::string_view subPath);
  // Both leave a whole address as it is.
  std::string GetPersistentDataPath(std::string_view path) const;
  std::string GetTemporaryCachePath(std::string_view path) const;
};

namespace zqResourceUtils {

using SendMessage = std::function<void(const std::string& message)>;  // reports a failure

bool IsHttpPath(std::string_view path);
bool IsEntirePath(std::string_view path);  // an address on the web or of a file
// The address of a bundle that is not installed. Empty where the platform has none.
std::string GetEntireUrl(std::string defaultPath, std::string_view url, bool usePlatformPath,
                         RuntimePlatform platform = kPlatform);

}  // namespace zqResourceUtils
}  // namespace client::zq
