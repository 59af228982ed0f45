/*
 * Loads and unloads scenes by name, as work posted to the app instead of done inside the call.
 * Each request returns its SceneOperation at once; the posted function later changes the World,
 * raises OnLoaded through Fill if it added a scene, and sets done_ as its last step.
 */
#include "engine/scenes.h"

#include "engine/content.h"

namespace engine {

SceneOperation Scenes::Load(std::string name) {
  SceneOperation operation;
  App::Current().Post([this, operation, name] {
    World& world = World::Current();
    // Listed before the new scene is added, so that the loop below removes only the old ones,
    // after the new scene has become the active one.
    std::vector<Scene*> former = world.Scenes();
    Scene& scene = world.AddScene(name);
    world.SetActiveScene(scene);
    for (Scene* each : former) world.RemoveScene(*each);
    Fill(name, false);
    operation.done_.Set();
  });
  return operation;
}

SceneOperation Scenes::LoadOnTop(std::string name) {
  SceneOperation operation;
  App::Current().Post([this, operation, name] {
    World::Current().AddScene(name);
    Fill(name, true);
    operation.done_.Set();
  });
  return operation;
}

SceneOperation Scenes::Unload(std::string name) {
  SceneOperation operation;
  App::Current().Post([operation, name] {
    World& world = World::Current();
    // A name that matches no scene removes nothing, and the operation still completes.
    if (Scene* scene = world.FindScene(name)) world.RemoveScene(*scene);
    operation.done_.Set();
  });
  return operation;
}

bool Scenes::IsLoaded(std::string_view name) const { return World::Current().FindScene(name); }

const std::string& Scenes::ActiveName() const { return World::Current().ActiveScene().name; }

void Scenes::Fill(std::string name, bool onTop) { OnLoaded.Raise(name, onTop); }

}  // namespace engine
