#pragma once
// The fields that every log record of the platform has, in the order of the record.
#include "platform_sdk/auth_types.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

enum class StoreOption : int;

class VyrexDefaultLogData {
 public:
  static VyrexDefaultLogData& Current() { return RunState<VyrexDefaultLogData>(); }
  VyrexDefaultLogData();

  void InitBaseLogData();  // what the device and the application say
  void SetLogData(std::string_view key, std::string value);  // unknown keys are ignored
  void SetLogData(std::string logId, std::string detailId, std::string description);
  std::string GetLogDictData(std::string_view key) const { return fields_[key].Text(); }
  std::string DicToJsonString() const { return fields_.Write(); }
  std::map<std::string, std::string> GetApplicationInsightsStaticProperties() const;
  std::string ForTrace() const;  // the same without what tells one device from another

  static std::string GetChannelCode(Platform platform);
  void SetLogChannelCode(Platform platform) {
    SetLogData("I_ChannelType", GetChannelCode(platform));
  }
  void SetPaymentPlatform(StoreOption store);

 private:
  Json fields_;
};

}  // namespace vyrex
