#pragma once
// Files of downloads and caches.

namespace client {

// For the asset bundles.
namespace AssetBundles::Utility {
// Returns false after an I/O error. Throws if access is refused.
bool TrySaveFile(const std::string& path, std::string_view bytes, bool* diskFull = nullptr);
bool TryReadTextFile(const std::string& path, std::string& text);
bool TryDeleteFile(const std::string& path);
bool Exists(const std::string& path);
std::string GetFileSize(const std::string& path);
std::string GetFileHash(const std::string& path);              // MD5
void ShowLog(std::string_view message, bool isError = false);  // errors are logged like the rest
// These two take no size to convert, and always answer 0.
inline int ByteToKiloByte() { return 0; }
inline int ByteToMegaByte() { return 0; }
}  // namespace AssetBundles::Utility

namespace Utils::FilePath {
std::string GetDataPath(std::string_view subPath);  // below the persistent data folder
bool IsExist(const std::string& path);
void FileDelete(const std::string& path,
                std::function<void(const std::exception&)> onError = nullptr);
void WriteFile(const std::string& path, const std::string& folder, std::string_view bytes);
std::string GetMD5FromFile(const std::string& path);
std::string GetMD5FromText(std::string_view text);
}  // namespace Utils::FilePath

}  // namespace client
