#pragma once
// The log of the older slot machines, with one switch for all of it.
#include <fstream>
#include <string>
#include <string_view>

#include "engine/engine.h"

namespace client::zq {

namespace zqDebug {

bool& ActiveLog();  // on from the start
bool IsDebugBuild();

// A context is named behind the message.
void Log(std::string_view message, Ref<SceneObject> context = {});
void LogWarning(std::string_view message, Ref<SceneObject> context = {});
void LogError(std::string_view message, Ref<SceneObject> context = {});

}  // namespace zqDebug

// Writes a line of each level when the key 1, 2 or 3 is released.
class zqDebugTest : public Component {
  COMPONENT(zqDebugTest, Component)
 protected:
  void OnFrame() override;
};

// Writes lines into a text file below the working folder, which stays open from its start on.
class zqFileWriter : public Component {
  COMPONENT(zqFileWriter, Component)
 public:
  bool enable = true;
  std::string filePath;
  std::string fileName = "log";  // without ".txt"
  bool append = false;

  void Write(std::string_view text);
  void Write(const Component& source, std::string_view text);
  static std::string GetObjectInfo(const Component& source);
  void Clear();

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void Open();

  std::ofstream fileWriter;
  std::string fullPath;
};

}  // namespace client::zq
