#pragma once
// The log of the older slot machines, with one switch for all of it.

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
  template <class T>
  void Write(const T& source, std::string_view text) {
    Write(GetObjectInfo(source).append(" > ").append(text));
  }
  // "[class][object]"; what is no component has the object "null".
  static std::string GetObjectInfo(const Component& source);
  template <class T>
    requires(!std::derived_from<T, Component>)
  static std::string GetObjectInfo(const T&) {
    const std::string name(TypeName<T>());
    return "[" + name.substr(name.rfind(':') + 1) + "][null]";
  }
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
