#pragma once
// Log records for the platform's log service. Each is an event of telemetry and of marketing
// attribution as well. What stands in the engine's log is told to telemetry.
#include "platform_sdk/core/mono_singleton.h"
#include "platform_sdk/result.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

enum class LogPlatform : int { UNKNOWN, Playfab, Tamsel };
ENUM_NAMES(LogPlatform, UNKNOWN, Playfab, Tamsel)

struct LogResult : Result {
  LogPlatform Platform = LogPlatform::UNKNOWN;
  std::string ToString() const;
};

class Log : public MonoSingleton<Log> {
  COMPONENT(Log, MonoSingleton<Log>)
 public:
  enum class VyrexLogType : int { Vyrex, Project };

  // A record captures the state at the call and is sent later; await the result to learn whether it
  // was delivered. Before the platform has started, records are dropped and complete at once.
  static Completion<LogResult> SendVyrexLog(std::string_view logId, std::string_view detailId,
                                            const Json& fields);
  static Completion<LogResult> SendGameLog(std::string_view logId, std::string_view detailId,
                                           const Json& fields);
  static Completion<LogResult> SendLog(VyrexLogType type, const std::string& url,
                                       std::string_view logId, std::string_view detailId,
                                       const Json& fields);

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ApplicationLogMessageReceived(LogLevel level, const std::string& text);
};
ENUM_NAMES(Log::VyrexLogType, Vyrex, Project)

}  // namespace vyrex
