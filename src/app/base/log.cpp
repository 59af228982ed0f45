#include "app/base/log.h"

#include "app/data/log_datas.h"
#include "app/diagnostics/reporter.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "engine/text/format.h"

namespace client {

FIELDS(LogDatas)
FIELDS(Reporter)

void Reporter::OnCreated() {
  App::Current().OnLog.Add(this, [this](LogLevel, const std::string& text) {
    if (lines.size() == kMaxLines) lines.pop_front();
    lines.push_back(text);
  });
}

namespace DebugLog {
namespace {

void Write(LogLevel level, std::string_view tag, std::string_view text) {
  if (IsLogged(level)) Log(level, Format("{0} : {1} {2}", DateTime::Now(), tag, text));
}

void WriteDump(std::string_view color, std::string_view tag, std::string_view dump,
               std::string_view messageName, bool bLobby) {
  if (!IsDumping()) return;
  LogInfo(Format("{0} : <color={1}>[>{2}<][{3}]</color> {4}\n{5}", DateTime::Now(), color, tag,
                 bLobby ? "Lobby" : "Game", messageName, dump));
}

}  // namespace

void KELog(std::string_view text) { Write(LogLevel::Info, "[>KELOG<]", text); }
void KELogProc(std::string_view text) { Write(LogLevel::Info, "[>PROC<]", text); }
void KELogError(std::string_view text) { Write(LogLevel::Error, "[>ERROR<]", text); }
void KELogResources(std::string_view text) { Write(LogLevel::Info, "[>RESOURCES<]", text); }

bool IsDumping() { return static_cast<bool>(Managers::Reporter()); }
void KESendLog(std::string_view dump, std::string_view messageName, bool bLobby) {
  WriteDump("red", "SEND", dump, messageName, bLobby);
}
void KERecvLog(std::string_view dump, std::string_view messageName, bool bLobby) {
  WriteDump("green", "RECV", dump, messageName, bLobby);
}

void SendApplicationInsightLog(std::string_view name, std::string_view value) {
  Platform::Current().telemetry->TrackEvent(
      std::string(name),
      {{"LogType", "Project"},
       {"detail", value.empty() ? MyInfo::Instance().PID() : std::string(value)}});
}

}  // namespace DebugLog
}  // namespace client
