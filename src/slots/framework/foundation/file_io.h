#pragma once
// Small files that the slot framework keeps on the device. Failures to read or write, and contents
// that can't be decoded, are thrown to the caller.
#include "engine/text/json.h"
#include "slots/framework/types.h"

namespace slots {

class BaseFileIO {
 public:
  virtual ~BaseFileIO() = default;

  virtual void DeleteFile(std::string_view fileName) = 0;
  virtual bool IsFileValid(std::string_view fileName) = 0;  // it has more than five bytes
  virtual void WriteStringToFile(std::string_view str, std::string_view fileName) = 0;
  // The first line; none without such a file.
  virtual std::optional<std::string> ReadStringFromFile(std::string_view fileName) = 0;

  // T is a RECORD.
  template <class T>
  void WriteSerializeClassToFile(const T& data, std::string_view fileName, bool useBase64) {
    WriteRecordText(T::StaticClass().fullName, WriteRecord(data), fileName, useBase64);
  }
  // None without such a file, or where it holds a record of another type.
  template <class T>
  std::optional<T> ReadSerializeClassFromFile(std::string_view fileName, bool useBase64) {
    auto json = ReadRecordText(T::StaticClass().fullName, fileName, useBase64);
    return json ? std::optional(ReadRecord<T>(*json)) : std::nullopt;
  }

 protected:
  virtual void WriteRecordText(std::string_view type, std::string_view json,
                               std::string_view fileName, bool useBase64) = 0;
  virtual std::optional<std::string> ReadRecordText(std::string_view type,
                                                    std::string_view fileName, bool useBase64) = 0;
};

// Files in one folder, which each platform chooses below the run's data folder.
class GeneralFileIO : public BaseFileIO {
 public:
  void DeleteFile(std::string_view fileName) override;
  bool IsFileValid(std::string_view fileName) override;
  void WriteStringToFile(std::string_view str, std::string_view fileName) override;
  std::optional<std::string> ReadStringFromFile(std::string_view fileName) override;
  // Throws std::invalid_argument for a name that would leave the folder.
  virtual std::string PathForDocumentsFile(std::string_view fileName) const = 0;

 protected:
  void WriteRecordText(std::string_view type, std::string_view json, std::string_view fileName,
                       bool useBase64) override;
  std::optional<std::string> ReadRecordText(std::string_view type, std::string_view fileName,
                                            bool useBase64) override;

 private:
  std::string LoggedPath(std::string_view operation, std::string_view fileName) const;
};

class AndroidFileIO : public GeneralFileIO {
 public:
  AndroidFileIO();
  std::string PathForDocumentsFile(std::string_view fileName) const override;
};
class IosFileIO : public GeneralFileIO {
 public:
  IosFileIO();
  std::string PathForDocumentsFile(std::string_view fileName) const override;
};
class EditorFileIO : public GeneralFileIO {
 public:
  EditorFileIO();
  std::string PathForDocumentsFile(std::string_view fileName) const override;
};

// The file service of this platform.
class FileIO {
 public:
  static void DeleteFile(std::string_view fileName) { IO().DeleteFile(fileName); }
  static bool IsFileValid(std::string_view fileName) { return IO().IsFileValid(fileName); }
  static void WriteStringToFile(std::string_view str, std::string_view fileName) {
    IO().WriteStringToFile(str, fileName);
  }
  static std::optional<std::string> ReadStringFromFile(std::string_view fileName) {
    return IO().ReadStringFromFile(fileName);
  }
  template <class T>
  static void WriteSerializeClassToFile(const T& data, std::string_view fileName) {
    IO().WriteSerializeClassToFile(data, fileName, false);
  }
  template <class T>
  static void WriteSerializeClassToFileWithBase64(const T& data, std::string_view fileName) {
    IO().WriteSerializeClassToFile(data, fileName, true);
  }
  template <class T>
  static std::optional<T> ReadSerializeClassFromFile(std::string_view fileName) {
    return IO().ReadSerializeClassFromFile<T>(fileName, false);
  }
  template <class T>
  static std::optional<T> ReadSerializeClassFromFileWithBase64(std::string_view fileName) {
    return IO().ReadSerializeClassFromFile<T>(fileName, true);
  }

 private:
  static BaseFileIO& IO() { return RunState<AndroidFileIO>(); }
};

namespace SlotGame {

// The record of this installation. It is read once per run, and made where there is none.
struct Device {
  enum class DeviceType { None, Desktop, Mobile };
  struct DeviceInfo {
    RECORD(DeviceInfo)
    std::string uuid;
  };
  static constexpr std::string_view INFO_FILE_NAME = "di.sav";

  static DeviceInfo GetDeviceInfo();
  static void SetDeviceInfo(const DeviceInfo& info);
  static std::string GetUUID() { return GetDeviceInfo().uuid; }
  static DeviceType GetDeviceType() { return DeviceType::Mobile; }
};

}  // namespace SlotGame

}  // namespace slots
