/*
 * Makes a deep copy of a scene object with its components, their fields and its children. The
 * first pass builds the clones and notes each one in its original's copy_; the second walks the
 * originals again and turns references within the tree towards the clones. The notes are then
 * cleared, and last the new root is placed under its parent or in the active scene and activated.
 */
#include "engine/core/scene_object.h"

namespace engine {

// Copies trees. During a copy, each original points to its clone so that references can be
// redirected.
class Cloner {
 public:
  static Ref<SceneObject> Clone(SceneObject& original, SceneObject* parent) {
    SceneObject* made = CopyTree(original);
    RedirectTree(original);
    World& world = World::Current();
    made->name += "(Clone)";
    made->parent_ = parent;
    if (!parent) made->scene_ = world.active_;
    made->Siblings().push_back(made);
    // Comes after redirecting, so that life-cycle methods run by the activation find references
    // that already lead into the clone.
    made->RefreshActive();
    return made;
  }

 private:
  static SceneObject* CopyTree(SceneObject& from) {
    auto* to = new SceneObject(from.name);
    ++World::Current().objectCount_;
    from.copy_ = to;
    to->tag = from.tag;
    to->layer = from.layer;
    to->activeSelf_ = from.activeSelf_;
    to->z_ = from.z_;
    to->angles_ = from.angles_;
    to->scale_ = from.scale_;
    to->anchorMin_ = from.anchorMin_;
    to->anchorMax_ = from.anchorMax_;
    to->pivot_ = from.pivot_;
    to->anchored_ = from.anchored_;
    to->sizeDelta_ = from.sizeDelta_;

    // Points at the link to fill next, which keeps the components in their original order.
    Component** last = &to->components_;
    for (Component* c = from.components_; c; c = c->nextOnObject_) {
      const Class& type = c->GetClass();
      auto* copy = static_cast<Component*>(type.create());
      copy->object = to;
      // Set directly, as SetEnabled could run life-cycle methods on a half-built copy. created_
      // and awake_ aren't copied, so the clone goes through its own OnCreated.
      copy->enabled_ = c->enabled_;
      CopyFields(type, FieldMemory(*c), FieldMemory(*copy));
      c->copy_ = copy;
      *last = copy;
      last = &copy->nextOnObject_;
    }
    to->children_.reserve(from.children_.size());
    for (SceneObject* child : from.children_) {
      SceneObject* copy = CopyTree(*child);
      copy->parent_ = to;
      to->children_.push_back(copy);
    }
    return to;
  }

  static void RedirectTree(SceneObject& from) {
    for (Component* c = from.components_; c; c = c->nextOnObject_)
      RedirectFields(c->GetClass(), FieldMemory(*c->copy_));
    // A child's parent still has its copy_ here, so the recursion doesn't reach Forget below the
    // root. Clearing earlier would lose the clones that later siblings refer to.
    for (SceneObject* child : from.children_) RedirectTree(*child);
    // Clear the pointers to the clones only at the root, when all references are redirected.
    if (!from.parent_ || !from.parent_->copy_) Forget(from);
  }
  static void Forget(SceneObject& from) {
    from.copy_ = nullptr;
    for (Component* c = from.components_; c; c = c->nextOnObject_) c->copy_ = nullptr;
    for (SceneObject* child : from.children_) Forget(*child);
  }

  static void RedirectFields(const Class& type, void* memory) {
    type.EachField([&](const Field& field) {
      Redirect(*field.type, static_cast<char*>(memory) + field.offset);
    });
  }

  static void Redirect(const Type& type, void* value) {
    switch (type.kind) {
      case Kind::Ref: type.redirect(value); break;
      case Kind::List:
      case Kind::Array:
      case Kind::Map:
      case Kind::Optional:
        if (!MayRefer(*type.element)) break;
        for (size_t i = 0, n = type.count(value); i < n; ++i)
          Redirect(*type.element, type.at(value, i));
        break;
      case Kind::Record: RedirectFields(type.record(), value); break;
      case Kind::Event:
        // A target outside the copied tree has no copy and stays as it is.
        for (EventBinding& binding : static_cast<EventBase*>(value)->bindings)
          if (binding.target && binding.target->Copy())
            binding.target = static_cast<Component*>(binding.target->Copy());
        break;
      default: break;
    }
  }
  // Relies on the order of Kind: whatever can hold a reference must stand at Record or after it. A
  // list of plain numbers is thus skipped without visiting its elements.
  static bool MayRefer(const Type& type) { return type.kind >= Kind::Record; }
};

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent) {
  return Cloner::Clone(*original, parent.GetIfSet());
}

}  // namespace engine
