/*
 * Sends each log record to three receivers: telemetry, the queue of VyrexHttp and marketing
 * attribution. SendVyrexLog and SendGameLog differ in type and address and leave the work to
 * SendLog, whose Completion is set when the queued post has been answered. The component also
 * passes errors and warnings of the engine's log to telemetry, as the settings allow.
 */
#include "platform_sdk/core/log.h"

#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "platform_sdk/core/http.h"
#include "platform_sdk/core/log_data.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

FIELDS(Log)

namespace {

// kAnswered goes with success and refusal alike, so resultCode has to tell them apart. kUnreadable
// means that the answer could not be understood.
constexpr int kAnswered = Result::Error_Log + 2, kUnreadable = Result::Error_Log + 3;

// An empty text, as after a post without an answer, ends as kUnreadable, because it holds no
// object.
LogResult ReadAnswer(const std::string& text) {
  try {
    Json answer = Json::Parse(text);
    if (!answer.IsObject()) throw JsonError("no object");
    const Json& success = answer["success"];
    // A missing flag passes here and is left to Bool() below. One of another type, such as
    // "success":"true", makes the whole answer unreadable.
    if (answer.Has("success") && !success.IsBool()) throw JsonError("success is no flag");
    return {success.Bool() ? Result::Success(kAnswered, text) : Result::Fail(kAnswered, text)};
  } catch (const JsonError& error) {
    return {Result::Fail(kUnreadable, std::string("e: ") + error.what() + ", callback: " + text)};
  }
}

}  // namespace

std::string LogResult::ToString() const {
  return "vyrex Log Result :: " + EnumName(resultCode) +
         " DetailCode :: " + std::to_string(detailCode) + " Message :: " + message +
         " Platform :: " + EnumName(Platform) + " ";
}

Completion<LogResult> Log::SendVyrexLog(std::string_view logId, std::string_view detailId,
                                        const Json& fields) {
  return SendLog(VyrexLogType::Vyrex, VyrexURLS::Current().VyrexTamselURL, logId, detailId, fields);
}
Completion<LogResult> Log::SendGameLog(std::string_view logId, std::string_view detailId,
                                       const Json& fields) {
  return SendLog(VyrexLogType::Project, VyrexURLS::Current().ProjectTamselURL, logId, detailId,
                 fields);
}

Completion<LogResult> Log::SendLog(VyrexLogType type, const std::string& url,
                                   std::string_view logId, std::string_view detailId,
                                   const Json& fields) {
  // The callback below holds a copy of this Completion, and setting that copy completes the one
  // the caller awaits.
  Completion<LogResult> result;
  if (!Vyrex::Instance().IsInitialize) {
    result.Set(
        LogResult{Result::Fail(Result::Error_Log + static_cast<int>(DetailCode::NotInitialized),
                               EnumName(DetailCode::NotInitialized))});
    return result;
  }
  Instance();  // the first record starts telemetry
  std::string event = std::string(logId) + "_" + std::string(detailId);
  std::string description = fields.Write();
  auto& record = VyrexDefaultLogData::Current();
  // The log data is shared by all records, and the next call overwrites these fields. The payload
  // is therefore written out below before SendLog returns, and a record waiting in the queue no
  // longer changes.
  record.SetLogData(std::string(logId), std::string(detailId), description);
  Util::VyrexDebug("LogString: " + record.ForTrace());

  auto& phone = engine::Platform::Current();
  // Set anew before each event, since player, country or store may have changed since the last
  // one.
  phone.telemetry->SetCommonProperties(record.GetApplicationInsightsStaticProperties());
  phone.telemetry->TrackEvent(event, {{"LogType", EnumName(type)}, {"detail", description}});
  VyrexHttp::Instance().SendTamselLog(url, "body=" + record.DicToJsonString(),
                                      [result](std::string answer) {
                                        LogResult read = ReadAnswer(answer);
                                        Util::VyrexDebug(read.ToString());
                                        result.Set(std::move(read));
                                      });
  platform::Properties attributes;
  // Attribution gets the fields one by one, telemetry as a single text: {"item":"gem"} becomes the
  // attribute item = "gem" here, but the whole JSON in "detail" above.
  for (auto& [name, value] : fields.GetMembers()) attributes[name] = value.Text();
  phone.attribution->TrackEvent(event, std::move(attributes));
  return result;
}

// The instrumentation key is read once, here, so it must be set in Util before the component is
// created.
void Log::OnCreated() {
  Base::OnCreated();
  engine::Platform::Current().telemetry->Initialize(Util::Current().AppInsightsInstrumentationKey);
  Util::LogKit("Core_LogKit");
}
// The subscription ends with each disabling, so it is renewed at each enabling.
void Log::OnEnabled() {
  App::Current().OnProblem.AddUntilDisabled(this, &Log::ApplicationLogMessageReceived);
}

// Uncaught exceptions arrive as errors in the engine's log.
void Log::ApplicationLogMessageReceived(LogLevel level, const std::string& text) {
  const VyrexSharedSettings& settings = Util::VyrexSettings();
  bool wanted = level == LogLevel::Error     ? settings.UseErrorLog
                : level == LogLevel::Warning ? settings.UseWarningLog
                                             : false;
  if (!wanted) return;
  engine::Platform::Current().telemetry->TrackException(
      level == LogLevel::Error ? "Error" : "Warning", "", text);
}

}  // namespace vyrex
