#pragma once
// Loading and unloading of scenes. The work is done at the beginning of the next frame; whoever
// awaits the operation goes on in that frame. A scene that can't be loaded is logged and changes
// nothing; its operation ends all the same.
#include "engine/engine.h"

namespace engine {

// Copies share one state.
class SceneOperation {
 public:
  bool IsDone() const { return done_.IsDone(); }
  float Progress() const { return IsDone() ? 1.f : 0.f; }
  auto operator co_await() const { return done_.operator co_await(); }

 private:
  friend class Scenes;
  Completion<> done_;
};

class Scenes {
 public:
  static Scenes& Current() { return RunState<Scenes>(); }

  // In place of all others. What is marked with KeepOnLoad stays.
  SceneOperation Load(std::string name);
  // Beside those that are loaded; the active scene stays the active one.
  SceneOperation LoadOnTop(std::string name);
  SceneOperation Unload(std::string name);
  bool IsLoaded(std::string_view name) const;
  const std::string& ActiveName() const;

  // The scene's objects are there and created, not yet started. True: it was loaded on top.
  Event<const std::string&, bool> OnLoaded;

 private:
  SceneOperation Start(std::string name, bool onTop);
  void Fill(const std::string& name, bool onTop);
};

}  // namespace engine
