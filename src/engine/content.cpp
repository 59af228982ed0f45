#include "engine/content.h"

namespace engine {

const Class& Asset::StaticClass() {
  static const Class made{.name = "Asset", .fullName = "engine::Asset"};
  return made;
}

namespace {
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }
}  // namespace

Content::Content() = default;
Content::~Content() = default;

Ref<SceneObject> Content::Template(std::string_view path, std::string_view) {
  std::string_view name = LastPart(path);
  if (auto found = templates_.find(name); found != templates_.end()) return found->second;
  Ref<SceneObject> made;
  const Class* type = Class::Find(name);
  if (type && type->create && type->Is(Component::StaticClass())) {
    World& world = World::Current();
    Scene& active = world.ActiveScene();
    world.SetActiveScene(world.Templates());
    made = SceneObject::Create(std::string(name));
    world.SetActiveScene(active);
    made->AddComponent(*type);
  } else {
    LogWarning("There is no template " + std::string(name));
  }
  templates_.emplace(name, made);
  return made;
}

Ref<Asset> Content::FindAsset(std::string_view path, const Class& type, std::string_view) {
  std::string_view name = LastPart(path);
  auto found = assets_.find(name);
  if (found == assets_.end()) {
    const Class* own = Class::Find(name);
    if (!own || !own->create || !own->Is(Asset::StaticClass())) return {};
    std::unique_ptr<Asset> made(static_cast<Asset*>(own->create()));
    made->name = name;
    found = assets_.emplace(name, std::move(made)).first;
  }
  return found->second->GetClass().Is(type) ? found->second.get() : nullptr;
}

}  // namespace engine
