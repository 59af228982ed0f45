#pragma once
// The templates, scenes and assets that the content files define. content/README.md describes the
// file format and the defaults for what the files leave out.
//
// The files of a bundle are indexed when the bundle is first used, and a definition is parsed and
// checked when it is first built. Any function here may therefore throw ContentError.
#include "engine/core/asset.h"

namespace engine {

class ContentFile;
class ContentNode;
struct ContentFiles;

// A mistake in a content file. The message begins with the file name and line.
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Content {
 public:
  static Content& Current() { return RunState<Content>(); }
  Content();
  ~Content();

  // Checks the definitions of all bundles, or of one, without waiting for their first use.
  void Check();
  void Check(std::string_view bundle);

  // Loads from the built-in content or from a bundle. Only the part of the path after the last "/"
  // counts. T is SceneObject for a template, a component class for that component of a template, or
  // an asset class. If no file defines the name but a class has it, a default is generated. The
  // result is built once and then shared; it is none if nothing has that name and type.
  template <class T>
  Ref<T> Load(std::string_view path, std::string_view bundle = {});

  // The original of a template. It is never active: clone it with Instantiate. `scope` is the
  // namespace in which to look for a class of that name.
  Ref<SceneObject> Template(std::string_view path, std::string_view bundle = {},
                            std::string_view scope = {});
  Ref<Asset> FindAsset(std::string_view path, const Class& type, std::string_view bundle = {});

  // The names of all bundles, in alphabetical order. Parses none of them.
  std::vector<std::string_view> Bundles() const;
  // The names of a bundle's templates and assets, in alphabetical order.
  std::vector<std::string> Names(std::string_view bundle);
  std::vector<Ref<Asset>> LoadAll(const Class& type, std::string_view bundle);
  // Visits a bundle's templates (with a null type) and assets.
  void EachInBundle(std::string_view bundle,
                    const std::function<void(std::string_view name, const Class* type)>& visit);
  // Destroys the bundle's templates and assets and frees its definitions; its next use parses it
  // again. Copies of the templates stay.
  void Unload(std::string_view bundle);

  bool HasScene(std::string_view name);
  // Builds the root objects of a scene, inactive until the caller moves them into one. Returns
  // nothing if no file defines the scene.
  std::optional<std::vector<Ref<SceneObject>>> MakeScene(std::string_view name);

  // --- for ContentBuilder. These look in the bundle first, then in the built-in content.
  const ContentNode* TemplateStatement(std::string_view name, std::string_view bundle);
  const ContentNode* TemplateStatement(const Class& type, std::string_view bundle);
  Ref<SceneObject> TemplateFor(const ContentNode& name, std::string_view bundle);
  Ref<SceneObject> TemplateFor(const Class& type, std::string_view bundle);
  Ref<Asset> AssetFor(std::string_view name, const Class& type, std::string_view bundle);
  Ref<Asset> MakeAsset(const Class& type, std::string_view name, std::string_view bundle);

 private:
  // One definition in a content file.
  struct Statement {
    const ContentNode* node = nullptr;
    const Class* type = nullptr;  // of an asset; null if this program has no such class
    std::string_view bundle;
    Ref<Asset> asset;                    // set once it is built
    std::vector<Ref<SceneObject>> made;  // the template, then the originals that it refers to
    std::vector<Ref<Object>> generated;  // the originals and assets that a scene's loads share
    bool making = false;
  };
  using Statements = std::unordered_multimap<std::string_view, Statement>;
  struct OwnedAsset {
    std::string_view bundle;
    std::unique_ptr<Asset> asset;
  };

  void Open(std::string_view bundle);  // indexes the bundle's files, once
  void Close(std::string_view bundle);
  void Read(const ContentFile& file);
  void AddGroup(Statements& to, const ContentNode& group, std::string_view bundle);
  void AddAssets(const ContentNode& group, std::string_view bundle);
  // Looks in that bundle only. With a type, finds an asset of that class or of a derived one.
  Statement* Find(Statements& in, std::string_view name, std::string_view bundle,
                  const Class* type = nullptr);
  Statement* FindClassTemplate(const Class& type, std::string_view bundle);
  bool IsDefinedInAnyBundle(Statements& in, std::string_view name, const Class* type);
  std::vector<Statement*> StatementsOf(Statements& in, std::string_view bundle);
  Ref<SceneObject> Make(Statement& stated);
  Ref<SceneObject> MakeDefault(const Class& type);
  Ref<Asset> MakeStated(Statement& stated);
  void ReadAsset(const Statement& stated);

  std::shared_ptr<const ContentFiles> files_;
  std::set<std::string, std::less<>> opened_;
  Statements templateStatements_, sceneStatements_, assetStatements_;
  std::map<const Class*, Ref<SceneObject>> defaultTemplates_;
  std::map<const Class*, Ref<Asset>> defaultAssets_;
  std::vector<OwnedAsset> owned_;
};

template <class T>
Ref<T> Content::Load(std::string_view path, std::string_view bundle) {
  if constexpr (std::is_same_v<T, SceneObject>) {
    return Template(path, bundle);
  } else if constexpr (std::derived_from<T, Asset>) {
    static_assert(DeclaresItsClass<T>, "an asset class needs its own ASSET line");
    return static_cast<T*>(FindAsset(path, T::StaticClass(), bundle).Get());
  } else {
    std::string scope;
    if constexpr (DeclaresItsClass<T>) scope = T::StaticClass().Namespace();
    Ref<SceneObject> found = Template(path, bundle, scope);
    return found ? found->GetComponent<T>() : Ref<T>();
  }
}

}  // namespace engine
