#pragma once
// Builds one tree of scene objects from its definition in a content file, and generates defaults
// for the fields that the definition leaves out.
#include "engine/content/content.h"
#include "engine/content/content_file.h"

namespace engine {

class ContentBuilder {
 public:
  // Names in the definition are looked up in `bundle`, then in the built-in content.
  ContentBuilder(Content& content, std::string_view bundle) : content_(content), bundle_(bundle) {}

  // Returns the template, followed by the originals generated for its "prefab" fields; all are
  // roots in World::Templates(). On a ContentError, everything built so far is destroyed.
  std::vector<Ref<SceneObject>> Build(std::string_view name, const ContentNode& statement);
  Ref<SceneObject> Build(const Class& type);  // the default template: an object with that component
  // The originals and assets generated for a scene outlive it, since an object that is made
  // persistent may refer to them. The first build lists them in `generated`; later ones reuse them.
  std::vector<Ref<SceneObject>> BuildScene(const ContentNode& statement,
                                           std::vector<Ref<Object>>& generated);

  // Sets a field from `node`, or only checks the node if `slot` is null.
  void Set(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  // Check a definition without building it. They return whether it refers to objects or methods by
  // name, which can only be checked by building it.
  bool CheckObject(const ContentNode& node);
  bool CheckFields(const Class& type, const ContentNode& node);

 private:
  // A component whose fields are yet to be set.
  struct Part {
    Component* component;
    std::vector<const ContentNode*> stated;  // the last one wins
  };
  // A reference or listener that is resolved once the whole tree exists.
  struct Link {
    const Type* type;
    void* slot;
    const ContentNode* node;
    Component* from;
  };

  template <class F>
  std::vector<Ref<SceneObject>> Guard(F&& build);
  SceneObject& AddRoot(std::string_view name);
  SceneObject& AddChild(SceneObject& parent, std::string_view name);
  void StateObject(SceneObject& object, const ContentNode& node);
  void StateChildren(SceneObject& object, const ContentNode& node);
  void StateComponent(SceneObject& object, const ContentNode& node);
  // Adds a component, and applies the template named after its class if there is one.
  Component* AddLike(SceneObject& object, const Class& type);
  Part& AddPart(SceneObject& object, const Class& type);
  Part* FindPart(const SceneObject& object, const Class& type);

  void Complete();
  void CompletePart(size_t index);
  void CheckNames(const Class& type, const std::vector<const ContentNode*>& stated);
  void MakeUp(const Type& type, void* slot, const std::string& name);
  void MakeUpRef(const Type& type, void* slot, const std::string& name);
  template <class F>
  Object* Generate(F&& make);
  Object* GenerateAsset(const Class& type, std::string_view name);
  template <class F>
  Component* FindShared(const SceneObject& object, const SceneObject* except, F&& fits) const;
  void SetRecord(const Class& record, void* slot, const ContentNode& node, const std::string& name);
  void SetLength(const Type& list, void* slot, const ContentNode& node, const std::string& name);
  void SetItems(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  void SetMap(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  void SetEvent(const Type& type, void* slot, const ContentNode& node);
  void SetRef(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  void SetLinks();
  bool CanInherit(const Type& type, const ContentNode& value);
  SceneObject* FindObject(std::string_view path, const SceneObject& from) const;
  void Bind(const Link& link, std::string_view text);
  void MakeButtons();

  Content& content_;
  std::string_view bundle_;
  std::vector<SceneObject*> roots_;
  std::vector<Part> parts_;
  std::set<const Class*> classes_;   // of the components added so far
  std::set<const Class*> repeated_;  // classes that one of those refers to more than once
  std::vector<Link> links_;
  std::vector<const ContentNode*> stating_;  // definitions being applied, to detect cycles
  std::set<std::pair<const Component*, std::string_view>> bound_;
  std::vector<Ref<Object>>* generated_ = nullptr;  // of a scene, in the order of their generation
  size_t nextGenerated_ = 0;
  Component* self_ = nullptr;  // the component whose fields are being set
  bool needsBuilding_ = false;
};

}  // namespace engine
