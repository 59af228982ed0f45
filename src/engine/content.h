#pragma once
// What the files below the content folder state, and what is made up around it. content/README.md
// has the form of the files and the rules.
#include "engine/asset.h"
#include "engine/content_file.h"

namespace engine {

class Content {
 public:
  static Content& Current() { return RunState<Content>(); }
  Content();  // reads the files; throws ContentError
  ~Content();

  // Goes through everything stated. Throws ContentError.
  void Check();

  // From the built-in resources or a bundle. Names count from the last "/" on. T is SceneObject for
  // an object template, a component class for that component of one, or an asset class. What
  // content states nowhere is made up if a class has its name, whatever the bundle. Made at first
  // use, then shared; none if there is nothing of that name and type.
  template <class T>
  Ref<T> Load(std::string_view path, std::string_view bundle = {});

  // The original of a template, never active: to be cloned.
  Ref<SceneObject> Template(std::string_view path, std::string_view bundle = {});
  Ref<Asset> FindAsset(std::string_view path, const Class& type, std::string_view bundle = {});

  // The root objects of a scene, still among the templates; none if no such scene is stated.
  std::optional<std::vector<Ref<SceneObject>>> MakeScene(std::string_view name);

  // --- for the builder
  const ContentNode* TemplateStatement(std::string_view name) const;
  Ref<Asset> MakeAsset(const Class& type, std::string_view name);

 private:
  struct Statement {
    const ContentNode* node = nullptr;
    const Class* type = nullptr;  // of an asset
    std::string_view bundle;
    Ref<Asset> asset;  // once it is made
  };
  using Statements = std::unordered_map<std::string_view, Statement>;

  void Read(const std::filesystem::path& path);
  void AddGroup(Statements& to, const ContentNode& group, std::string_view bundle);
  void AddAssets(const ContentNode& group, std::string_view bundle);
  Statement* FindStated(std::string_view name, const Class& type);

  std::deque<ContentFile> files_;
  Statements templateStatements_, sceneStatements_;
  std::unordered_multimap<std::string_view, Statement> assetStatements_;
  std::map<std::string, Ref<SceneObject>, std::less<>> templates_;
  std::map<const Class*, Ref<Asset>> madeUp_;
  std::vector<std::unique_ptr<Asset>> owned_;
};

template <class T>
Ref<T> Content::Load(std::string_view path, std::string_view bundle) {
  if constexpr (std::is_same_v<T, SceneObject>) {
    return Template(path, bundle);
  } else if constexpr (std::derived_from<T, Asset>) {
    return static_cast<T*>(FindAsset(path, T::StaticClass(), bundle).Get());
  } else {
    Ref<SceneObject> found = Template(path, bundle);
    return found ? found->GetComponent<T>() : Ref<T>();
  }
}

}  // namespace engine
