/*
 * Reads, writes, deletes and hashes files for downloads and caches, without any state of its own.
 * The Try functions log file system errors and turn them into false, except for refused access
 * while saving. The functions of Utils::FilePath let such errors reach the caller.
 */
#include "app/assets/file_path.h"

#include "app/base/log.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"

namespace client {

namespace AssetBundles::Utility {

// The flag is cleared first, so it is true only if this very call failed for lack of space.
// Refused access is thrown on before anything is logged.
bool TrySaveFile(const std::string& path, std::string_view bytes, bool* diskFull) {
  if (diskFull) *diskFull = false;
  try {
    files::Write(path, bytes);
    return true;
  } catch (const std::filesystem::filesystem_error& error) {
    if (error.code() == std::errc::permission_denied ||
        error.code() == std::errc::operation_not_permitted)
      throw;
    if (diskFull) *diskFull = error.code() == std::errc::no_space_on_device;
    DebugLog::KELog(error.what());
    return false;
  }
}

// Check the result before using the text: after an I/O error it holds the error message, and it is
// empty if there was no content to read.
bool TryReadTextFile(const std::string& path, std::string& text) {
  text.clear();
  try {
    std::optional<std::string> content = files::Read(path);
    if (content) text = std::move(*content);
    return content.has_value();
  } catch (const std::filesystem::filesystem_error& error) {
    DebugLog::KELog(error.what());
    text = error.what();
    return false;
  }
}

// A file that isn't there also gives false, so false does not prove that a file is left.
bool TryDeleteFile(const std::string& path) {
  if (!files::Exists(path)) {
    DebugLog::KELog("File don't exists! Path : " + path);
    return false;
  }
  try {
    return files::Delete(path);
  } catch (const std::filesystem::filesystem_error& error) {
    DebugLog::KELog(error.what());
    return false;
  }
}

bool Exists(const std::string& path) { return files::Exists(path); }
std::string GetFileSize(const std::string& path) { return std::to_string(files::Size(path)); }
std::string GetFileHash(const std::string& path) { return files::Md5(path); }

void ShowLog(std::string_view message, bool) { DebugLog::KELog(message); }

}  // namespace AssetBundles::Utility

namespace Utils::FilePath {

std::string GetDataPath(std::string_view subPath) {
  return files::DataFolder() + "/" + std::string(subPath);
}

bool IsExist(const std::string& path) { return files::Exists(path); }

void FileDelete(const std::string& path, std::function<void(const std::exception&)> onError) {
  try {
    if (files::Exists(path)) files::Delete(path);
  } catch (const std::filesystem::filesystem_error& error) {
    // The callback is only told of the error. The exception still goes on to the caller, with or
    // without a callback.
    if (onError) onError(error);
    throw;
  }
}

// The folder is not derived from the path, so the caller must pass the one that the file lies in.
// A folder that exists already is no error.
void WriteFile(const std::string& path, const std::string& folder, std::string_view bytes) {
  std::filesystem::create_directories(folder);
  files::Write(path, bytes);
}

std::string GetMD5FromFile(const std::string& path) { return files::Md5(path); }
std::string GetMD5FromText(std::string_view text) { return crypto::Hex(crypto::Md5(text)); }

}  // namespace Utils::FilePath
}  // namespace client
