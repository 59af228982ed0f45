#include "slots/framework/foundation/file_io.h"

#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"

namespace slots {

namespace {

std::string FirstLine(std::string_view text) {
  return std::string(text.substr(0, text.find_first_of("\r\n")));
}

std::string PathInDataFolder(std::string_view subfolder, std::string_view fileName) {
  auto path = files::Join(files::DataFolder() + std::string(subfolder), fileName);
  if (!path) throw std::invalid_argument("not a file name: " + std::string(fileName));
  return *path;
}

struct CachedDeviceInfo {
  std::optional<SlotGame::Device::DeviceInfo> info;
};

}  // namespace

std::string GeneralFileIO::LoggedPath(std::string_view operation, std::string_view fileName) const {
  std::string path = PathForDocumentsFile(fileName);
  LogInfo(std::string(operation) + " : " + path);
  return path;
}

void GeneralFileIO::DeleteFile(std::string_view fileName) {
  std::string path = LoggedPath("DeleteFile", fileName);
  if (files::Exists(path)) files::Delete(path);
}

bool GeneralFileIO::IsFileValid(std::string_view fileName) {
  std::string path = PathForDocumentsFile(fileName);
  return files::Exists(path) && files::Size(path) > 5;
}

void GeneralFileIO::WriteStringToFile(std::string_view str, std::string_view fileName) {
  files::Write(LoggedPath("WriteStringToFile", fileName), std::string(str) + "\n");
}

std::optional<std::string> GeneralFileIO::ReadStringFromFile(std::string_view fileName) {
  auto bytes = files::Read(LoggedPath("ReadStringFromFile", fileName));
  return bytes ? std::optional(FirstLine(*bytes)) : std::nullopt;
}

// A record is stored as the name of its type, a line break, and its JSON.
void GeneralFileIO::WriteRecordText(std::string_view type, std::string_view json,
                                    std::string_view fileName, bool useBase64) {
  std::string bytes = std::string(type).append("\n").append(json);
  files::Write(LoggedPath("WriteSerializeClassToFile", fileName),
               useBase64 ? crypto::Base64(bytes) : bytes);
}

std::optional<std::string> GeneralFileIO::ReadRecordText(std::string_view type,
                                                         std::string_view fileName,
                                                         bool useBase64) {
  std::string path = LoggedPath("ReadSerializeClassFromFile", fileName);
  std::optional<std::string> bytes = files::Read(path);
  if (!bytes) return {};
  if (useBase64)
    bytes = crypto::ToString(crypto::FromBase64(FirstLine(*bytes)).value_or(crypto::Bytes()));
  size_t lineEnd = bytes->find('\n');
  if (lineEnd == std::string::npos) throw std::runtime_error("not a stored record: " + path);
  if (bytes->substr(0, lineEnd) != type) return {};
  return bytes->substr(lineEnd + 1);
}

AndroidFileIO::AndroidFileIO() { LogInfo("AndroidFileIO Init"); }
std::string AndroidFileIO::PathForDocumentsFile(std::string_view fileName) const {
  return PathInDataFolder("", fileName);
}

IosFileIO::IosFileIO() { LogInfo("IosFileIO Init"); }
std::string IosFileIO::PathForDocumentsFile(std::string_view fileName) const {
  return PathInDataFolder("/Documents", fileName);
}

EditorFileIO::EditorFileIO() { LogInfo("EditorFileIO Init"); }
std::string EditorFileIO::PathForDocumentsFile(std::string_view fileName) const {
  return PathInDataFolder("/SaveFiles", fileName);
}

// --- the device record

FIELDS(SlotGame::Device::DeviceInfo, uuid)

auto SlotGame::Device::GetDeviceInfo() -> DeviceInfo {
  std::optional<DeviceInfo>& info = RunState<CachedDeviceInfo>().info;
  if (!info) try {
      info = FileIO::ReadSerializeClassFromFile<DeviceInfo>(INFO_FILE_NAME);
    } catch (const std::runtime_error& damage) {
      LogWarning("The device record can't be read and begins anew: " + std::string(damage.what()));
    }
  if (!info) SetDeviceInfo({engine::Device::Current().id});
  return *info;
}

void SlotGame::Device::SetDeviceInfo(const DeviceInfo& info) {
  RunState<CachedDeviceInfo>().info = info;
  Try("device record", [&] { FileIO::WriteSerializeClassToFile(info, INFO_FILE_NAME); });
}

}  // namespace slots
