/*
 * Sends log lines to the engine's log behind one switch, and separately writes lines to a text
 * file. The three log functions differ only in the level they pass to WriteLog. The file writer
 * builds its path and opens the stream in OnStarted, which has to come before Write or Clear.
 */
#include "zqlibs/debug.h"

#include "app/device/build.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"

namespace client::zq {

FIELDS(zqDebugTest)
FIELDS(zqFileWriter, enable, filePath, fileName, append)

namespace {

struct LogSwitch {
  bool isOn = true;
};

void WriteLog(LogLevel level, std::string_view message, Ref<SceneObject> context) {
  // The switch silences errors too.
  if (!zqDebug::ActiveLog()) return;
  if (context)
    Log(level, Format("{0} ({1})", message, context->Path()));
  else
    Log(level, message);
}

}  // namespace

// The reference lets callers flip the switch by assignment.
bool& zqDebug::ActiveLog() { return RunState<LogSwitch>().isOn; }
bool zqDebug::IsDebugBuild() { return Utils::Build::IsDevBuild(); }

void zqDebug::Log(std::string_view message, Ref<SceneObject> context) {
  WriteLog(LogLevel::Info, message, context);
}
void zqDebug::LogWarning(std::string_view message, Ref<SceneObject> context) {
  WriteLog(LogLevel::Warning, message, context);
}
void zqDebug::LogError(std::string_view message, Ref<SceneObject> context) {
  WriteLog(LogLevel::Error, message, context);
}

void zqDebugTest::OnFrame() {
  const Input& input = Input::Current();
  if (input.WentUp(Key('1'))) zqDebug::Log("Log zqDebugTest~!!");
  if (input.WentUp(Key('2'))) zqDebug::LogWarning("LogWarning zqDebugTest~!!");
  if (input.WentUp(Key('3'))) zqDebug::LogError("LogError zqDebugTest~!!");
}

void zqFileWriter::OnStarted() {
  if (!filePath.empty() && !filePath.ends_with('/')) filePath += '/';
  // The path "logs" with the name "log" gives "./logs/log.txt"; an empty path gives "./log.txt".
  fullPath = "./" + filePath + fileName + ".txt";
  // Set before Open, so a failed open throws, as with a missing folder, which the stream does not
  // create.
  fileWriter.exceptions(std::ios::failbit | std::ios::badbit);
  Open();
}

void zqFileWriter::OnDestroyed() {
  // Closing a stream that is not open would set failbit and so throw.
  if (fileWriter.is_open()) fileWriter.close();
}

void zqFileWriter::Open() { fileWriter.open(fullPath, append ? std::ios::app : std::ios::trunc); }

void zqFileWriter::Write(std::string_view text) {
  if (enable) fileWriter << text << '\n';
}

std::string zqFileWriter::GetObjectInfo(const Component& source) {
  return Format("[{0}][{1}]", source.GetClass().name, source.object ? source.object->name : "null");
}

void zqFileWriter::Clear() {
  fileWriter.close();
  // Append mode would keep the old lines on reopening, so the file itself has to go.
  std::filesystem::remove(fullPath);
  Open();
}

}  // namespace client::zq
