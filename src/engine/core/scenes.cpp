/*
 * Loads and unloads scenes by posting the work to the app and returning an operation that the
 * posted work completes. Fill makes the objects first, then adds the scene, removes the former
 * ones unless loading on top, and moves the objects in.
 */
#include "engine/core/scenes.h"

#include "engine/content/content.h"

namespace engine {

SceneOperation Scenes::Load(std::string name) { return Start(std::move(name), false); }
SceneOperation Scenes::LoadOnTop(std::string name) { return Start(std::move(name), true); }

SceneOperation Scenes::Start(std::string name, bool onTop) {
  SceneOperation operation;
  // The lambda holds a copy of the operation, which shares its state with the caller's.
  App::Current().Post([this, operation, name, onTop] {
    Try("scene " + name, [&] { Fill(name, onTop); });
    operation.done_.Set();
  });
  return operation;
}

void Scenes::Fill(const std::string& name, bool onTop) {
  auto roots = Content::Current().MakeScene(name);
  // Thrown before the world is touched, so the loaded scenes remain.
  if (!roots) throw ContentError("content states no such scene");
  World& world = World::Current();
  // Taken before AddScene, so that the new scene isn't among those removed.
  std::vector<Scene*> former = world.Scenes();
  Scene& scene = world.AddScene(name);
  if (!onTop) {
    world.SetActiveScene(scene);
    for (Scene* each : former) world.RemoveScene(*each);
  }
  SceneObject::MoveToScene(*roots, scene);
  OnLoaded.Raise(name, onTop);
}

SceneOperation Scenes::Unload(std::string name) {
  SceneOperation operation;
  App::Current().Post([operation, name] {
    World& world = World::Current();
    if (Scene* scene = world.FindScene(name)) world.RemoveScene(*scene);
    operation.done_.Set();
  });
  return operation;
}

bool Scenes::IsLoaded(std::string_view name) const { return World::Current().FindScene(name); }

const std::string& Scenes::ActiveName() const { return World::Current().ActiveScene().name; }

}  // namespace engine
