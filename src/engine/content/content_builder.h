#pragma once
// Makes one tree of scene objects from its statement and completes it from the field tables.
#include "engine/content/content.h"

namespace engine {

class ContentBuilder {
 public:
  // For what is stated in that bundle.
  ContentBuilder(Content& content, std::string_view bundle) : content_(content), bundle_(bundle) {}

  // Roots are made among the templates. Throws ContentError, and leaves nothing behind then. The
  // template comes first, then the originals that its components clone.
  std::vector<Ref<SceneObject>> Build(std::string_view name, const ContentNode& statement);
  Ref<SceneObject> Build(const Class& type);  // stated nowhere: an object with that component
  std::vector<Ref<SceneObject>> BuildScene(const ContentNode& statement);

  // The value of a field. Without memory it is only checked.
  void Set(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  // Checks a statement without making anything. Answers whether it names objects or methods, which
  // only building can find.
  bool CheckObject(const ContentNode& node);
  bool CheckFields(const Class& type, const ContentNode& node);

 private:
  // A component that is to be completed.
  struct Part {
    Component* component;
    std::vector<const ContentNode*> stated;  // the last one wins
  };
  // A reference or listener that is looked up when everything is there.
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
  // As stated by the template of the class's name, if there is one.
  Component* AddLike(SceneObject& object, const Class& type);
  Part& AddPart(SceneObject& object, const Class& type);
  Part* FindPart(const SceneObject& object, const Class& type);

  void Complete();
  void CompletePart(size_t index);
  void CheckNames(const Class& type, const std::vector<const ContentNode*>& stated);
  void MakeUp(const Type& type, void* slot, const std::string& name);
  void MakeUpRef(const Type& type, void* slot, const std::string& name);
  template <class F>
  Component* FindShared(const SceneObject& object, const SceneObject* except, F&& fits) const;
  void SetRef(const Type& type, void* slot, const ContentNode& node, const std::string& name);
  void SetLinks();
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
  std::vector<const ContentNode*> stating_;  // templates that are being gone through
  std::set<std::pair<const Component*, std::string_view>> bound_;
  Component* self_ = nullptr;  // whose fields are being set
  bool needsBuilding_ = false;
};

}  // namespace engine
