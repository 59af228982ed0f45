#pragma once
// What the files below the content folder state, and what is made up around it. content/README.md
// has the form of the files and the rules.
#include "engine/content/content_file.h"
#include "engine/core/asset.h"

namespace engine {

class Content {
 public:
  static Content& Current() { return RunState<Content>(); }
  Content();  // reads the files; throws ContentError
  ~Content();

  // Goes through everything stated. Throws ContentError.
  void Check();

  // From the built-in resources or a bundle. Names count from the last "/" on; two bundles may use
  // the same. T is SceneObject for an object template, a component class for that component of one,
  // or an asset class. What content states nowhere is made up if a class has its name, whatever the
  // bundle. Made at first use, then shared; none if there is nothing of that name and type.
  template <class T>
  Ref<T> Load(std::string_view path, std::string_view bundle = {});

  // The original of a template, never active: to be cloned.
  Ref<SceneObject> Template(std::string_view path, std::string_view bundle = {});
  Ref<Asset> FindAsset(std::string_view path, const Class& type, std::string_view bundle = {});

  // What is stated for a bundle: names in alphabetical order, and all assets of a type.
  std::vector<std::string> Names(std::string_view bundle) const;
  std::vector<Ref<Asset>> LoadAll(const Class& type, std::string_view bundle);
  // All that is stated for bundles: templates, which have no type, and assets.
  void EachInBundles(const std::function<void(std::string_view bundle, std::string_view name,
                                              const Class* type)>& visit) const;
  // Destroys all that was made from what is stated for a bundle.
  void Unload(std::string_view bundle);

  bool HasScene(std::string_view name) const { return sceneStatements_.contains(name); }
  // The root objects of a scene, still among the templates; none if no such scene is stated.
  std::optional<std::vector<Ref<SceneObject>>> MakeScene(std::string_view name);

  // --- for the builder. What a file refers to is in its own bundle or built in.
  const ContentNode* TemplateStatement(std::string_view name, std::string_view bundle) const;
  Ref<SceneObject> TemplateFor(std::string_view name, std::string_view bundle);
  Ref<Asset> AssetFor(std::string_view name, const Class& type, std::string_view bundle);
  Ref<Asset> MakeAsset(const Class& type, std::string_view name, std::string_view bundle);

 private:
  struct Statement {
    const ContentNode* node = nullptr;
    const Class* type = nullptr;  // of an asset
    std::string_view bundle;
    Ref<Asset> asset;                    // once it is made
    std::vector<Ref<SceneObject>> made;  // the template, and the originals that belong to it
    bool making = false;
  };
  using Statements = std::unordered_multimap<std::string_view, Statement>;
  struct OwnedAsset {
    std::string_view bundle;
    std::unique_ptr<Asset> asset;
  };

  void Read(const ContentNode& root);
  void AddGroup(Statements& to, const ContentNode& group, std::string_view bundle);
  void AddAssets(const ContentNode& group, std::string_view bundle);
  // In the bundle. An asset of the type, or of a derived one.
  static const Statement* Find(const Statements& in, std::string_view name, std::string_view bundle,
                               const Class* type = nullptr);
  static Statement* Find(Statements& in, std::string_view name, std::string_view bundle,
                         const Class* type = nullptr) {
    return const_cast<Statement*>(Find(std::as_const(in), name, bundle, type));
  }
  Ref<SceneObject> Make(Statement& stated);
  Ref<Asset> MakeStated(Statement& stated);

  std::shared_ptr<const ContentFiles> files_;
  Statements templateStatements_, sceneStatements_, assetStatements_;
  std::map<std::string, Ref<SceneObject>, std::less<>> madeUpTemplates_;
  std::map<const Class*, Ref<Asset>> madeUpAssets_;
  std::vector<OwnedAsset> owned_;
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
