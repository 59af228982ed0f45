/*
 * Turns the nodes of content files into object trees in two phases. StateObject walks a node and
 * makes the objects and components it states, while each component's field nodes are just
 * collected in parts_. Complete then runs CompletePart over that growing list, which writes stated
 * values and generates missing ones, and afterwards resolves the names collected in links_ and
 * adds buttons. Guard wraps both phases and destroys the roots if either throws. CheckObject and
 * CheckFields pass null for the object or slot, so the same code finds mistakes without a tree,
 * and return whether a build must finish the check.
 */
#include "engine/content/content_builder.h"

#include <fmt/format.h>

#include "engine/content/assets.h"
#include "engine/content/word_table.h"
#include "engine/ui/caption.h"
#include "engine/ui/text_mesh.h"

namespace engine {

namespace {

// Bounds the components of one build. A generated component can need further generated ones, and
// Complete runs until none are left, so a cycle of classes would otherwise never end.
constexpr size_t kMaxParts = 20'000;

// Keys that belong to the object itself. Any other key in an object's node is taken for a
// component class, so a new word must be added here as well as in StateWord.
constexpr std::string_view kObjectWords[] = {"template", "children", "tag",    "layer",
                                             "active",   "position", "angles", "scale",
                                             "size",     "anchors",  "pivot",  "grid"};

// Accepts null, so that the result of Class::Find can be passed without a test.
bool IsComponent(const Class* type) { return type && type->Is(Component::StaticClass()); }

// The engine's classes work with unset fields; the client's get generated defaults.
bool IsEngineClass(const Class& type) {
  // The prefix has 8 characters. The length test demands that it is all that fullName adds to
  // name: "engine::Button" has 6 + 8 = 14 and passes, while a class in a further nested namespace
  // doesn't.
  return type.fullName.size() == type.name.size() + 8 && type.fullName.starts_with("engine::");
}

// Tells from a field's name that it wants an original to clone, not a part of this tree. MakeUpRef
// passes the whole path of the field, so "enemyPrefab" counts, and so does an element such as
// "prefabs[0]".
bool IsOriginalName(std::string_view name) {
  std::string lower(name);
  // std::tolower is undefined for negative values, which a plain char can have.
  for (char& c : lower) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return lower.find("prefab") != lower.npos || lower.find("template") != lower.npos;
}

// Resolves a class name from the scope of the node's file. Callers can rely on a component class
// that can be created, since everything else fails with the position of the node.
const Class& ComponentClass(const ContentNode& node, std::string_view name) {
  const Class* type = Class::Find(name, node.file->scope);
  if (!IsComponent(type)) node.Fail(fmt::format("there is no component class {}", name));
  if (!type->create) node.Fail(fmt::format("{} is abstract", name));
  return *type;
}

// Visits the fields of a record with what `node` states for each, or null. A record may be written
// as a list, in the order of its fields; what follows the last one is returned.
template <class F>
const ContentNode* EachStated(const Class& record, const ContentNode& node, const F& visit) {
  // Keys that match no field go unnoticed here; SetRecord reports them before it calls this.
  if (node.IsObject()) {
    record.EachField([&](const Field& field) { visit(field, node.Find(field.name)); });
    return nullptr;
  }
  auto next = node.begin();
  auto take = [&]() -> const ContentNode* {
    if (next == node.end()) return nullptr;
    const ContentNode* taken = &*next;
    ++next;
    return taken;
  };
  // For fields x, y and z, the list [3, 4] visits x with 3, y with 4 and z with null. The list [1,
  // 2, 3, 4] fills all three, and the node of the 4 is returned as left over.
  record.EachField([&](const Field& field) { visit(field, take()); });
  return take();
}

// Visits the references that a value states by name, also within its lists and records.
template <class F>
void EachReference(const Type& type, const ContentNode& value, const F& visit) {
  // An object written in place of a name is no reference by name, so only text is visited.
  if (type.kind == Kind::Ref) {
    if (value.IsText()) visit(type, value.text);
  } else if (type.kind == Kind::Optional) {
    // An optional adds no level to the content: its value stands directly in the node.
    EachReference(*type.element, value, visit);
  } else if (type.kind == Kind::Record) {
    EachStated(type.record(), value, [&](const Field& field, const ContentNode* part) {
      if (part) EachReference(*field.type, *part, visit);
    });
  } else if (type.element) {
    for (const ContentNode& part : value) EachReference(*type.element, part, visit);
  }
}

// --- how the component classes refer to each other ----------------------------------------------

// A field that refers to a component, directly or from inside a record or a list.
struct ClassEdge {
  // The class named by the field, which may be a base of the component that it will hold.
  const Class* to;
  // Whether a list, array or map lies between the owner and the reference.
  bool list;
};

void AddEdges(const Type& type, bool list, std::vector<ClassEdge>& edges) {
  if (type.kind == Kind::Ref) {
    // References to objects and assets make no edge.
    if (type.record && IsComponent(&type.record())) edges.push_back({&type.record(), list});
  } else if (type.kind == Kind::Record) {
    type.record().EachField([&](const Field& field) { AddEdges(*field.type, list, edges); });
  } else if (type.element) {
    // An optional holds at most one component, so it doesn't count as a list. A list of references
    // to Tab gives {Tab, true}, an optional one gives {Tab, false}. Once set, the flag stays set
    // for everything inside.
    AddEdges(*type.element, list || type.kind != Kind::Optional, edges);
  }
}

const std::vector<ClassEdge>& EdgesOf(const Class& type) {
  // The edges depend on the class alone, so they are worked out once per run. References into an
  // unordered_map survive later insertions, so the returned one stays valid while edges of other
  // classes are added.
  auto [at, isNew] =
      RunState<std::unordered_map<const Class*, std::vector<ClassEdge>>>().try_emplace(&type);
  if (isNew) type.EachField([&](const Field& field) { AddEdges(*field.type, false, at->second); });
  return at->second;
}

// Whether `owner` reaches `item` through a chain of fields that includes a list.
bool HoldsListOf(const Class& owner, const Class& item) {
  // The flag is part of the key, because a class first reached without a list must be followed
  // again when it is reached through one. With at most two entries per class, the search ends even
  // if classes refer to each other in a circle.
  std::set<std::pair<const Class*, bool>> seen;
  std::vector<std::pair<const Class*, bool>> open{{&owner, false}};
  while (!open.empty()) {
    auto [at, viaList] = open.back();
    open.pop_back();
    for (const ClassEdge& edge : EdgesOf(*at)) {
      std::pair next(edge.to, viaList || edge.list);
      // A field of a base class can hold the item too. If A refers to B and B has a list of C,
      // then (B, false) is followed and its edge to C gives true. A match without a list ends that
      // branch.
      if (item.Is(*edge.to)) {
        if (next.second) return true;
      } else if (seen.insert(next).second) {
        open.push_back(next);
      }
    }
  }
  return false;
}

}  // namespace

// --- trees --------------------------------------------------------------------------------------

template <class F>
std::vector<Ref<SceneObject>> ContentBuilder::Guard(F&& build) {
  // The objects are already in the world while they are built, so a mistake found halfway must
  // remove them before the error goes on to the caller.
  try {
    build();
    Complete();
  } catch (...) {
    for (SceneObject* root : roots_) root->DestroyNow();
    throw;
  }
  return {roots_.begin(), roots_.end()};
}

// The first root is the template itself; any after it are originals that were generated for its
// fields.
std::vector<Ref<SceneObject>> ContentBuilder::Build(std::string_view name,
                                                    const ContentNode& statement) {
  return Guard([&] { StateObject(AddRoot(name), statement); });
}

// Uses AddPart and not AddLike, so the object gets the bare component and no template of that
// class is applied. Generated originals come later in the list, so front() is the requested
// object.
Ref<SceneObject> ContentBuilder::Build(const Class& type) {
  return Guard([&] { AddPart(AddRoot(type.name), type); }).front();
}

std::vector<Ref<SceneObject>> ContentBuilder::BuildScene(const ContentNode& statement,
                                                         std::vector<Ref<Object>>& generated) {
  // The list belongs to the caller and outlives this builder. Generate reads and extends it, which
  // is how a second build of the scene gets the same originals.
  generated_ = &generated;
  size_t stated = 0;
  std::vector<Ref<SceneObject>> roots = Guard([&] {
    if (statement.IsText())
      AddLike(AddRoot(statement.text), ComponentClass(statement, statement.text));
    else
      for (const ContentNode& root : statement) StateObject(AddRoot(root.key), root);
    // Must be taken before Guard goes on to Complete, which can append generated originals. With 3
    // stated roots and 2 originals, roots_ ends with 5 entries and the result is cut to the first
    // 3.
    stated = roots_.size();
  });
  roots.resize(stated);  // originals to be cloned stay among the templates
  return roots;
}

// Each root goes below the world's templates and to the end of roots_. That order matters:
// FindObject and MakeUpRef search the roots from first to last.
SceneObject& ContentBuilder::AddRoot(std::string_view name) {
  Ref<SceneObject> made = SceneObject::Create(std::string(name), World::Current().Templates());
  roots_.push_back(made.Get());
  return *made;
}

SceneObject& ContentBuilder::AddChild(SceneObject& parent, std::string_view name) {
  return *SceneObject::Create(std::string(name), &parent);
}

namespace {

// Numbers left out stay 0, so the position [4, 5] reads as (4, 5, 0). `most` must not exceed 3,
// the size of the array.
Vec3 ReadVector(const ContentNode& node, size_t least, size_t most) {
  if (!node.IsList() || node.Count() < least || node.Count() > most)
    node.Fail(fmt::format("must be a list of {} numbers", most));
  float parts[3] = {};
  size_t i = 0;
  for (const ContentNode& part : node) parts[i++] = static_cast<float>(part.Number());
  return {parts[0], parts[1], parts[2]};
}

// How far "grid" moves an object from its "position", given its index among the copies of "$each".
Vec2 GridOffset(const ContentNode& grid) {
  const ContentNode *columns = grid.Find("columns"), *rows = grid.Find("rows");
  const ContentNode* step = grid.Find("step");
  // `!columns == !rows` is true if both or neither are given. Together with the count of 2, this
  // also rejects unknown keys.
  if (!step || !columns == !rows || grid.Count() != 2)
    grid.Fail("must have step, and either columns or rows");
  // The test for at least 1 also keeps zero out of the divisions below.
  int64_t length = (columns ? columns : rows)->Integer();
  if (length < 1) grid.Fail("must have at least one column or row");
  int64_t index = grid.parent->copyIndex;
  // With 3 columns, step [10, -20] and index 5, along is 5 % 3 = 2 and across is 5 / 3 = 1, so the
  // offset is (20, -20). With 3 rows instead, the two swap places and it is (10, -40).
  auto along = static_cast<float>(index % length), across = static_cast<float>(index / length);
  return Vec2(ReadVector(*step, 2, 2)) * (columns ? Vec2{along, across} : Vec2{across, along});
}

// Applies a property of the object itself, or only checks it if `object` is null. Returns false if
// the node is not such a property.
bool StateWord(SceneObject* object, const ContentNode& node) {
  // "template" and "children" are words without a branch below. They return true too, so that
  // StateObject, which applies the template beforehand, doesn't take it for a component class.
  if (std::ranges::find(kObjectWords, node.key) == std::end(kObjectWords)) return false;
  // Each branch reads the value before it tests `object`, so that a check reports the same
  // mistakes as a build.
  if (node.key == "tag") {
    std::string_view tag = node.Text();
    if (object) object->tag = tag;
  } else if (node.key == "layer") {
    auto layer = static_cast<int>(node.Integer());
    if (object) object->layer = layer;
  } else if (node.key == "active") {
    bool active = node.Bool();
    if (object) object->SetActive(active);
  } else if (node.key == "position") {
    Vec3 place = ReadVector(node, 2, 3);
    if (object) object->SetLocalPosition(place), object->SetAnchoredPosition(place);
  } else if (node.key == "angles") {
    Vec3 angles = ReadVector(node, 3, 3);
    if (object) object->SetLocalAngles(angles);
  } else if (node.key == "scale") {
    Vec3 scale = ReadVector(node, 3, 3);
    if (object) object->SetLocalScale(scale);
  } else if (node.key == "size") {
    Vec2 size = ReadVector(node, 2, 2);
    if (object) object->SetSizeDelta(size);
  } else if (node.key == "pivot") {
    Vec2 pivot = ReadVector(node, 2, 2);
    if (object) object->SetPivot(pivot);
  } else if (node.key == "anchors") {
    if (!node.IsList() || node.Count() != 2) node.Fail("must be a list of two corners");
    Vec2 min = ReadVector(*node.begin(), 2, 2), max = ReadVector(*++node.begin(), 2, 2);
    if (object) object->SetAnchors(min, max);
  } else if (node.key == "grid") {
    // Read here just for its mistakes. If the offset were applied now, a "position" standing after
    // "grid" would overwrite it.
    GridOffset(node);  // StateObject applies it, after the position
  }
  return true;
}

// The abstract class that `member` names, if the template that holds it is named after that class.
const Class* AbstractClassOfTemplate(const ContentNode& member) {
  // Matches a member "Enemy" of the template "Enemy" if that class is abstract. ComponentClass
  // would reject it, but such a template is legitimate: CompletePart takes fields from it for
  // derived classes.
  const ContentNode& holder = *member.parent;
  if (member.key != holder.key || !holder.parent || holder.parent->key != "templates")
    return nullptr;
  const Class* type = Class::Find(member.key, member.file->scope);
  return type && !type->create ? type : nullptr;
}

}  // namespace

void ContentBuilder::StateObject(SceneObject& object, const ContentNode& node) {
  // stating_ is the stack of nodes being applied. A template that names itself as its base,
  // directly or through others, comes back to a node on the stack and fails here instead of
  // recursing without end.
  if (std::ranges::find(stating_, &node) != stating_.end()) node.Fail("contains itself");
  stating_.push_back(&node);
  if (node.IsText()) {
    AddLike(object, ComponentClass(node, node.text));
  } else {
    if (!node.IsObject()) node.Fail("must be an object or the name of a component class");
    // Apply the base template first, wherever the member stands.
    if (const ContentNode* base = node.Find("template")) {
      // The base is stated on the same object, and its own base before it, so the farthest one
      // comes first.
      const ContentNode* statement = content_.TemplateStatement(base->Text(), bundle_);
      if (!statement) base->Fail(fmt::format("there is no template {}", base->text));
      StateObject(object, *statement);
    }
    // Since these members follow those of the base, words overwrite what the base set, and nodes
    // for a component are appended after the base's, where CompletePart lets the later one win.
    for (const ContentNode& member : node) {
      if (member.key == "children")
        StateChildren(object, member);
      else if (!StateWord(&object, member))
        StateComponent(object, member);
    }
    // Adds to the position that has resulted from base and node together, so a copy can state a
    // grid and take its starting point from the template.
    if (const ContentNode* grid = node.Find("grid"))
      object.SetAnchoredPosition(object.AnchoredPosition() + GridOffset(*grid));
  }
  stating_.pop_back();
}

void ContentBuilder::StateChildren(SceneObject& object, const ContentNode& node) {
  if (!node.IsObject()) node.Fail("must be an object");
  // Only children that existed before this node can be matched by name. A member "Row" changes the
  // base's child Row if there is one; otherwise two members with that key add two separate
  // children.
  size_t based = object.ChildCount();
  for (const ContentNode& member : node) {
    SceneObject* child = nullptr;
    // If several children of the base share the name, the first one is taken.
    for (size_t i = 0; i < based && !child; ++i)
      if (object.Child(i)->name == member.key) child = object.Child(i).Get();
    StateObject(child ? *child : AddChild(object, member.key), member);
  }
}

void ContentBuilder::StateComponent(SceneObject& object, const ContentNode& node) {
  const Class& type = ComponentClass(node, node.key);
  if (node.IsList()) {
    // Each item of a list adds a component, even if the object already has one of that class. A
    // list therefore extends what the base template states and doesn't change it.
    for (const ContentNode& each : node) AddPart(object, type).stated.push_back(&each);
    return;
  }
  // A single object continues the component that a base has added. Its node is just remembered:
  // the fields are set in CompletePart, when the stated tree is in place and can be searched.
  Part* part = FindPart(object, type);
  (part ? *part : AddPart(object, type)).stated.push_back(&node);
}

// Adds a component the way its class template describes it, with whatever else that template
// states, and returns the component.
Component* ContentBuilder::AddLike(SceneObject& object, const Class& type) {
  const ContentNode* statement = content_.TemplateStatement(type, bundle_);
  // A template may consist of just the name of its own class. StateObject then calls this while
  // that node is on the stack, and stating it again would fail as containing itself, so the bare
  // component is added.
  if (statement && std::ranges::find(stating_, statement) == stating_.end())
    StateObject(object, *statement);
  // The class template may or may not have added the component itself, and the object may have had
  // one before.
  Part* part = FindPart(object, type);
  return (part ? *part : AddPart(object, type)).component;
}

ContentBuilder::Part& ContentBuilder::AddPart(SceneObject& object, const Class& type) {
  // Checked before the component is made, so the list never grows beyond the limit.
  if (parts_.size() == kMaxParts)
    throw ContentError(fmt::format("{} has more than {} components: does it contain itself?",
                                   roots_.front()->name, kMaxParts));
  // The first component of a class decides which classes count as repeated: those it holds in a
  // list and those that two or more of its fields refer to. With the fields leftWheel and
  // rightWheel, Wheel is repeated, and MakeUpRef won't point both at the same nearby one.
  if (classes_.insert(&type).second) {
    std::set<const Class*> once;
    for (const ClassEdge& edge : EdgesOf(type))
      if (edge.list || !once.insert(edge.to).second) repeated_.insert(edge.to);
  }
  return parts_.emplace_back(Part{object.AddComponent(type), {}});
}

// Matches the exact class, so a derived component isn't continued by statements for its base.
// Components that have no entry in parts_ are passed over.
ContentBuilder::Part* ContentBuilder::FindPart(const SceneObject& object, const Class& type) {
  for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
    if (&c->GetClass() != &type) continue;
    // Runs from the end, where the parts added last are.
    for (size_t i = parts_.size(); i-- > 0;)
      if (parts_[i].component == c) return &parts_[i];
  }
  return nullptr;
}

// --- completing ---------------------------------------------------------------------------------

void ContentBuilder::Complete() {
  // Breadth first, so that generated components can share what their owners already have.
  for (size_t i = 0; i < parts_.size(); ++i) CompletePart(i);
  // Names can refer to objects generated for any part, so links wait until all parts are complete.
  // Buttons come last, because Bind records which methods already have a listener.
  SetLinks();
  MakeButtons();
}

namespace {

// What a layout says in English. Names and amounts come only later, and are never looked up.
void SayWords(Component& part) {
  // Classes that show text need a line below; the text of any other class stays as the content has
  // it.
  auto say = [](std::string& words) { words = Say(std::move(words)); };
  if (auto* text = detail::As<Text>(&part)) say(text->text);
  if (auto* mesh = detail::As<TextMesh>(&part)) say(mesh->text);
  if (auto* heading = detail::As<Heading>(&part)) say(heading->words);
  if (auto* caption = detail::As<Caption>(&part)) say(caption->words), say(caption->hint);
}

}  // namespace

void ContentBuilder::CompletePart(size_t index) {
  // The component that Set, MakeUp and their helpers work for: new children go below its object,
  // and links remember it as the place to search from.
  self_ = parts_[index].component;
  const Class& type = self_->GetClass();
  // Taken out first, because setting the fields can append to parts_. A node added to this part
  // after this point is not read any more.
  std::vector<const ContentNode*> stated = std::move(parts_[index].stated);
  // Fields set by the template of a base class are inherited, except references to objects that
  // this template doesn't have.
  size_t inherited = 0;
  // Goes from the nearest base to the farthest and inserts each at the front. For Boss derived
  // from Enemy derived from Unit, the list becomes Unit, Enemy, then Boss's own nodes, and
  // inherited is 2.
  for (const Class* base = type.base; base; base = base->base) {
    const ContentNode* statement = content_.TemplateStatement(*base, bundle_);
    if (!statement || !statement->IsObject()) continue;
    const ContentNode* fields = statement->Find(base->name);
    if (!fields) fields = statement->Find(base->fullName);
    if (fields && fields->IsObject()) stated.insert(stated.begin(), fields), ++inherited;
  }
  CheckNames(type, stated);
  bool complete = !IsEngineClass(type);
  char* memory = FieldMemory(*self_);
  // The last node that states a field wins: with speed 2 from Enemy and 5 from Boss, it is 5. An
  // inherited value that CanInherit rejects is passed over, leaving an earlier one or none.
  type.EachField([&](const Field& field) {
    const ContentNode* value = nullptr;
    for (size_t i = 0; i < stated.size(); ++i)
      if (const ContentNode* found = stated[i]->Find(field.name))
        if (i >= inherited || CanInherit(*field.type, *found)) value = found;
    // A stated null counts as a value, so it keeps MakeUp from generating something for the field.
    if (value)
      Set(*field.type, memory + field.offset, *value, std::string(field.name));
    else if (complete)
      MakeUp(*field.type, memory + field.offset, std::string(field.name));
  });
  // Comes after the fields, so that inherited words are covered as well as stated ones.
  if (WordTable::IsUsed()) SayWords(*self_);
}

// A list or record of which only some objects exist is inherited, so that the others are reported.
bool ContentBuilder::CanInherit(const Type& type, const ContentNode& value) {
  bool hasFound = false, hasMissed = false;
  EachReference(type, value, [&](const Type& target, std::string_view path) {
    // "." is the object itself and exists everywhere, and assets aren't part of the tree. Neither
    // says anything about whether this object resembles the base's.
    if (path == "." || (target.record && target.record().Is(Asset::StaticClass()))) return;
    if (FindObject(path, *self_->object))
      hasFound = true;
    else if (!content_.TemplateStatement(path, bundle_))
      hasMissed = true;
  });
  // A value without such references is inherited. If ["Icon", "Label"] finds only Icon, it is
  // inherited and SetLinks then fails on Label; if it finds neither, and no templates of those
  // names, the field counts as unstated.
  return hasFound || !hasMissed;
}

// For inherited nodes `type` is the derived class, which has the fields of its bases too.
void ContentBuilder::CheckNames(const Class& type, const std::vector<const ContentNode*>& stated) {
  for (const ContentNode* node : stated) {
    if (!node->IsObject()) node->Fail("must be an object with fields");
    for (const ContentNode& member : *node) {
      if (type.FindField(member.key)) continue;
      // "OnClickSkip": null, suppresses the generated button.
      const Method* method = member.IsNull() ? type.FindMethod(member.key) : nullptr;
      if (!method) member.Fail(fmt::format("{} has no such field", type.name));
      // Marks the method as bound, so MakeButtons skips it. In a check there is no component to
      // mark.
      if (self_) bound_.emplace(self_, method->name);
    }
  }
}

// Generates what references need, going into records, lists and arrays. Numbers, text and enums
// keep the values they were constructed with. `name` grows into a path such as "slots[0].icon",
// which later names the generated object.
void ContentBuilder::MakeUp(const Type& type, void* slot, const std::string& name) {
  switch (type.kind) {
    case Kind::Ref: MakeUpRef(type, slot, name); break;
    case Kind::Record:
      type.record().EachField([&](const Field& field) {
        MakeUp(*field.type, static_cast<char*>(slot) + field.offset,
               name + "." + std::string(field.name));
      });
      break;
    case Kind::List:
    case Kind::Array:
      // Relies on the order of Kind: elements of a kind before Record have nothing to generate. A
      // new kind that can hold references must come after it.
      if (type.element->kind < Kind::Record) break;
      // Fills just the elements that exist, so an empty list stays empty.
      for (size_t i = 0, n = type.count(slot); i < n; ++i)
        MakeUp(*type.element, type.at(slot, i), name + "[" + std::to_string(i) + "]");
      break;
    default: break;
  }
}

namespace {

// Finds a descendant by name, without looking inside objects that have a client component: their
// children belong to that component.
SceneObject* FindOwn(const SceneObject& object, std::string_view name) {
  // Direct children go first, so one of them is preferred to a deeper object of the same name. An
  // object with a client component can itself be found; only its inside is closed.
  for (SceneObject* child : object.Children())
    if (child->name == name) return child;
  for (SceneObject* child : object.Children()) {
    bool closed = false;
    for (Component* c = child->FirstComponent(); c; c = SceneObject::NextComponent(*c))
      closed |= !IsEngineClass(c->GetClass());
    if (SceneObject* found = closed ? nullptr : FindOwn(*child, name)) return found;
  }
  return nullptr;
}

// Points the reference in `slot` to the component if the types match, and returns whether they do.
bool Takes(const Type& type, void* slot, Component* component) {
  // Not every reference type names a class. Without one, the test is whether the slot holds a
  // target after point. The slot may be written, so conditions that exclude a component must be
  // tested before this call.
  if (type.record && !component->GetClass().Is(type.record())) return false;
  type.point(slot, component);
  return type.target(slot) != nullptr;
}

// Returns the first match in component order. `fits` may write to a slot, so the search must stop
// there.
template <class F>
Component* FindOn(const SceneObject& object, F&& fits) {
  for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c))
    if (fits(c)) return c;
  return nullptr;
}

}  // namespace

// Searches the descendants of `object`, but not the inside of components that are repeated.
template <class F>
Component* ContentBuilder::FindShared(const SceneObject& object, const SceneObject* except,
                                      F&& fits) const {
  for (SceneObject* child : object.Children()) {
    // `except` is the branch that the caller has already searched on its way up.
    if (child == except) continue;
    if (Component* found = FindOn(*child, fits)) return found;
    // The child's own components were tried above, but its descendants are skipped if it has a
    // repeated class. Otherwise an owner's missing label could be pointed at the label inside the
    // first of its many rows.
    bool closed = FindOn(*child, [&](Component* c) { return repeated_.contains(&c->GetClass()); });
    if (Component* found = closed ? nullptr : FindShared(*child, nullptr, fits)) return found;
  }
  return nullptr;
}

// Calls `make`, unless an earlier build of the scene has made that original or asset. It is found
// by its position in the list, since every build generates the same ones in the same order.
template <class F>
Object* ContentBuilder::Generate(F&& make) {
  // Outside of scenes nothing is shared between builds, so each call makes a new one.
  if (!generated_) return make();
  if (nextGenerated_ == generated_->size()) generated_->emplace_back();
  // A reference into a vector, so `make` must not call Generate itself: growing the list would
  // leave it dangling. An empty entry is filled in place, which keeps the positions of those after
  // it.
  Ref<Object>& kept = (*generated_)[nextGenerated_++];
  if (!kept) kept = make();
  return kept.Get();
}

Object* ContentBuilder::GenerateAsset(const Class& type, std::string_view name) {
  return Generate([&] { return content_.MakeAsset(type, name, bundle_).Get(); });
}

// Tries the choices in order: an asset, an original to clone, a child with the field's name, a
// component shared with the rest of the tree, and last a new child. The first that applies ends
// the search.
void ContentBuilder::MakeUpRef(const Type& type, void* slot, const std::string& name) {
  SceneObject& object = *self_->object;
  const Class* wanted = type.record ? &type.record() : nullptr;
  // The type of a reference to an object is recognized by its identity.
  bool isObject = &type == &TypeOf<Ref<SceneObject>>();
  bool canMake = isObject || (wanted && wanted->create);
  if (wanted && wanted->Is(Asset::StaticClass())) {
    // A reference to an abstract asset class stays unset.
    if (canMake) type.point(slot, GenerateAsset(*wanted, name));
    return;
  }
  if (IsOriginalName(name) && canMake) {
    if (isObject) {
      // AddRoot puts a new original at the end of roots_, so if the last root is a different one,
      // this original came from an earlier build.
      auto* original = static_cast<SceneObject*>(Generate([&] { return &AddRoot(name); }));
      // A reused original must be found by its name, like a new one.
      if (roots_.back() != original) roots_.push_back(original);
      type.point(slot, original);
    } else if (Ref<SceneObject> original = content_.TemplateFor(*wanted, bundle_)) {
      // Points at the component on the class's template, not at the object. If there is no such
      // template or component, the reference stays unset.
      FindOn(*original, [&](Component* c) { return Takes(type, slot, c); });
    }
    return;
  }
  // A child stated with the name of the field is meant for it. If it lacks the component, one is
  // added there, unless the class can't be created, in which case the search goes on.
  if (SceneObject* own = FindOwn(object, name)) {
    if (isObject) return type.point(slot, own);
    if (FindOn(*own, [&](Component* c) { return Takes(type, slot, c); })) return;
    if (canMake) return type.point(slot, AddLike(*own, *wanted));
  }
  if (isObject) return type.point(slot, &AddChild(object, name));

  // Engine components are not shared: two classes that each need a text get one each. Client
  // classes, and references that name no class, look for an existing component first.
  if (!wanted || !IsEngineClass(*wanted)) {
    // Leaves out the component itself, or a field of its own class would point back at its owner.
    auto fits = [&](Component* c) { return c != self_ && Takes(type, slot, c); };
    // The nearest object upwards wins, starting with the component's own object. This applies to
    // repeated classes too, since an item can refer to its owner.
    for (SceneObject* at = &object; at; at = at->Parent())
      if (FindOn(*at, fits)) return;
    if (!wanted || !repeated_.contains(wanted)) {
      SceneObject* from = nullptr;
      // Widens the search step by step: below the object, then below its parent without the branch
      // just searched, and so on. Close relatives are found before distant ones.
      for (SceneObject* at = &object; at; from = at, at = at->Parent())
        if (FindShared(*at, from, fits)) return;
      // `from` is now the topmost object reached, whose descendants have been searched. The other
      // roots include generated originals.
      for (SceneObject* root : roots_)
        if (root != from && (FindOn(*root, fits) || FindShared(*root, nullptr, fits))) return;
    }
    // A class that holds a list of these components owns them: don't generate one owner per item.
    if (!wanted || self_->GetClass().Is(*wanted) || HoldsListOf(*wanted, self_->GetClass()))
      return type.point(slot, nullptr);
  }
  // Appends a part, which Complete's loop reaches later. The test above ends chains of client
  // classes: a field `next` of a class Node would otherwise generate a Node that needs another, up
  // to kMaxParts. Abstract classes stay unset.
  if (canMake) type.point(slot, AddLike(AddChild(object, name), *wanted));
}

// --- stated values ------------------------------------------------------------------------------

namespace {

template <class T>
void Store(void* slot, const auto& value) {
  // A null slot means a check: the caller has read and converted the value by then, so mistakes
  // have been reported.
  if (slot) *static_cast<T*>(slot) = static_cast<T>(value);
}

void StoreNumber(const Type& type, void* slot, double value) {
  // The size tells float from double, which share one kind.
  type.size == sizeof(float) ? Store<float>(slot, value) : Store<double>(slot, value);
}

void StoreWhole(const Type& type, void* slot, const ContentNode& node, int64_t value) {
  // Tested before the slot, so a check also finds a number that is out of range, such as 300 for a
  // field of one byte.
  if (!Fits(type, value)) node.Fail(fmt::format("{} does not fit the field", value));
  if (slot) StoreInteger(type, slot, value);
}

int64_t EnumValue(const Type& type, const ContentNode& node) {
  // A number is accepted without comparing it to the names; StoreWhole tests only whether it fits.
  if (!node.IsText()) return node.Integer();
  std::optional<int64_t> value = FindEnumValue(type.names, node.text);
  if (!value) node.Fail(fmt::format("{} is none of its names", node.text));
  return *value;
}

}  // namespace

void ContentBuilder::Set(const Type& type, void* slot, const ContentNode& node,
                         const std::string& name) {
  // The slot may be null throughout, which validates the node without storing. `name` is used for
  // objects that are generated on the way.
  switch (type.kind) {
    case Kind::Bool: return Store<bool>(slot, node.Bool());
    case Kind::Int: return StoreWhole(type, slot, node, node.Integer());
    case Kind::Float: return StoreNumber(type, slot, node.Number());
    case Kind::String: return Store<std::string>(slot, node.Text());
    case Kind::Enum: return StoreWhole(type, slot, node, EnumValue(type, node));
    case Kind::Record: return SetRecord(type.record(), slot, node, name);
    case Kind::List:
      // For a list, a plain number is its length and not an element.
      if (node.kind == ContentKind::Number) return SetLength(type, slot, node, name);
      [[fallthrough]];
    case Kind::Array: return SetItems(type, slot, node, name);
    case Kind::Map: return SetMap(type, slot, node, name);
    case Kind::Optional:
      // The element must exist before its address is taken, so the size is set to 1 first. Null
      // empties the optional.
      if (slot) type.resize(slot, node.IsNull() ? 0 : 1);
      if (!node.IsNull()) Set(*type.element, slot ? type.at(slot, 0) : nullptr, node, name);
      return;
    case Kind::Ref: return SetRef(type, slot, node, name);
    case Kind::Event: return SetEvent(type, slot, node);
  }
}

void ContentBuilder::SetRecord(const Class& record, void* slot, const ContentNode& node,
                               const std::string& name) {
  // Only the object form has keys to compare with the fields. In the list form, too many values
  // show up as the rest below.
  if (!node.IsObject() && !node.IsList()) node.Fail("must be an object or a list");
  for (const ContentNode& member : node)
    if (node.IsObject() && !record.FindField(member.key))
      member.Fail(fmt::format("{} has no such field", record.name));
  // Fields left out are generated under the same condition as in CompletePart: there is a slot,
  // and the component is of a client class.
  const ContentNode* rest =
      EachStated(record, node, [&](const Field& field, const ContentNode* value) {
        void* member = slot ? static_cast<char*>(slot) + field.offset : nullptr;
        std::string memberName = name + "." + std::string(field.name);
        if (value)
          Set(*field.type, member, *value, memberName);
        else if (slot && self_ && !IsEngineClass(self_->GetClass()))
          MakeUp(*field.type, member, memberName);
      });
  if (rest) rest->Fail(fmt::format("{} has fewer fields", record.name));
}

void ContentBuilder::SetLength(const Type& list, void* slot, const ContentNode& node,
                               const std::string& name) {
  int64_t length = node.Integer();
  // Tested while still signed, as a negative length would turn into a huge size_t.
  if (length < 0 || length > 10'000) node.Fail("is no sensible length");
  if (!slot) return;
  list.resize(slot, static_cast<size_t>(length));
  // Done for engine components too, unlike for fields left out: whoever states a length wants
  // elements that can be used.
  if (self_) MakeUp(list, slot, name);
}

void ContentBuilder::SetItems(const Type& type, void* slot, const ContentNode& node,
                              const std::string& name) {
  if (!node.IsList()) node.Fail(type.resize ? "must be a list or its length" : "must be a list");
  // The size must be final before elements are set, because links keep pointers to them until
  // SetLinks runs.
  if (type.resize && slot) type.resize(slot, node.Count());
  // An array can't grow, but it may get fewer values than it has elements; the others are left as
  // they are.
  if (!type.resize && node.Count() > type.count(slot)) node.Fail("has too many elements");
  size_t i = 0;
  for (const ContentNode& item : node) {
    Set(*type.element, slot ? type.at(slot, i) : nullptr, item,
        name + "[" + std::to_string(i) + "]");
    ++i;
  }
}

void ContentBuilder::SetMap(const Type& type, void* slot, const ContentNode& node,
                            const std::string& name) {
  if (!node.IsObject()) node.Fail("must be an object");
  // Insert all keys first: pending links keep pointers to the elements.
  for (const ContentNode& member : node)
    if (slot) type.insert(slot, member.key);
  // Every key exists by now, so insert just gives back the address of its element.
  for (const ContentNode& member : node)
    Set(*type.element, slot ? type.insert(slot, member.key) : nullptr, member,
        name + "." + std::string(member.key));
}

// Checks that the listeners are text and leaves their meaning to Bind. Whether the target has the
// method can't be seen before there is a tree, hence needsBuilding_.
void ContentBuilder::SetEvent(const Type& type, void* slot, const ContentNode& node) {
  if (node.IsNull()) return;
  if (node.IsList())
    for (const ContentNode& each : node) each.Text();
  else
    node.Text();
  needsBuilding_ = true;
  if (slot) links_.push_back({&type, slot, &node, self_});
}

void ContentBuilder::SetRef(const Type& type, void* slot, const ContentNode& node,
                            const std::string& name) {
  if (node.IsNull()) return;
  const Class* wanted = type.record ? &type.record() : nullptr;
  if (wanted && wanted->Is(Asset::StaticClass())) {
    // Assets don't depend on the tree, so they are looked up at once, without a link.
    Ref<Asset> asset = content_.AssetFor(node.Text(), *wanted, bundle_);
    // A list of sprites, such as an atlas has, defines those that are stated nowhere else.
    if (!asset && wanted == &Sprite::StaticClass() && node.parent->key == "sprites") {
      if (slot) type.point(slot, GenerateAsset(*wanted, node.Text()));
      return;
    }
    if (!asset) node.Fail(fmt::format("there is no {} {}", wanted->name, node.text));
    if (slot) type.point(slot, asset.Get());
    return;
  }
  if (node.IsText()) {
    // The name may belong to an object that is stated or generated later, so it is resolved in
    // SetLinks.
    needsBuilding_ = true;
    if (slot) links_.push_back({&type, slot, &node, self_});
    return;
  }
  if (!node.IsObject()) node.Fail("must be null, the path of an object or an object");
  bool isObject = &type == &TypeOf<Ref<SceneObject>>();
  if (!isObject && (!wanted || !wanted->create))
    node.Fail("can't be made here: name one by its path");
  if (!slot) {
    // The object would be built in place, so a check goes into it and passes on whether it needs
    // building.
    needsBuilding_ |= isObject ? CheckObject(node) : CheckFields(*wanted, node);
    return;
  }
  // The new object becomes a child of the component's object, so there must be one.
  if (!self_) node.Fail("only a component can have this");
  SceneObject& child = AddChild(*self_->object, name);
  if (isObject) {
    StateObject(child, node);
    type.point(slot, &child);
  } else {
    Component* made = AddLike(child, *wanted);
    // Added after the nodes of the class template that AddLike may have stated, so the fields
    // written here win. The new part comes later in parts_ than the current one and is still to be
    // completed.
    FindPart(child, *wanted)->stated.push_back(&node);
    type.point(slot, made);
  }
}

// --- references and listeners by name -----------------------------------------------------------

SceneObject* ContentBuilder::FindObject(std::string_view path, const SceneObject& from) const {
  if (path == ".") return const_cast<SceneObject*>(&from);
  // Looks below each object and then at its own name, from `from` upwards, so the nearest match
  // wins over the same name elsewhere.
  for (const SceneObject* at = &from; at; at = at->Parent()) {
    if (Ref<SceneObject> found = at->Find(path)) return found.Get();
    if (at->name == path) return const_cast<SceneObject*>(at);
  }
  for (SceneObject* root : roots_) {
    if (root->name == path) return root;
    // The name must be followed by a slash: the root Menu answers to "Menu/Panel" by searching for
    // "Panel", but not to "MenuBar/Panel".
    if (path.starts_with(root->name) && path.substr(root->name.size()).starts_with('/'))
      if (Ref<SceneObject> found = root->Find(path.substr(root->name.size() + 1)))
        return found.Get();
  }
  return nullptr;
}

void ContentBuilder::SetLinks() {
  for (const Link& link : links_) {
    if (link.type->kind == Kind::Event) {
      if (link.node->IsText())
        Bind(link, link.node->text);
      else
        for (const ContentNode& each : *link.node) Bind(link, each.text);
      continue;
    }
    // An object in the trees being built hides a template of the same name.
    Ref<SceneObject> found = FindObject(link.node->text, *link.from->object);
    if (!found) found = content_.TemplateFor(*link.node, bundle_);
    if (!found) link.node->Fail(fmt::format("there is no object or template {}", link.node->text));
    link.type->point(link.slot, found.Get());
    // Pointing at the object itself succeeds only for a reference to objects. For a component the
    // slot is still empty, and the first component that fits is taken.
    if (!link.type->target(link.slot) &&
        !FindOn(*found, [&](Component* c) { return Takes(*link.type, link.slot, c); }))
      link.node->Fail(fmt::format("{} has no such component", found->name));
  }
}

// "Panel/Tabs.Select(2)": without an object, the target is the nearest component upwards that has
// the method; without an argument, the method gets the event's.
void ContentBuilder::Bind(const Link& link, std::string_view text) {
  EventBinding binding;
  // "Panel/Tabs.Select(2)" gives the argument "2" and leaves "Panel/Tabs.Select". The argument is
  // cut off first, since it may contain a dot of its own.
  if (size_t open = text.find('('); open != text.npos && text.ends_with(')')) {
    std::string_view argument = text.substr(open + 1, text.size() - open - 2);
    text = text.substr(0, open);
    int64_t integer;
    double number;
    const char* end = argument.data() + argument.size();
    // The order matters: "2" would also parse as a double, so integers go first, and "2.5" stops
    // the integer parser at the dot. Both parsers end at once on an empty argument, which is why
    // emptiness is tested too; it becomes text.
    if (argument == "true" || argument == "false")
      binding.argument = Value(argument == "true");
    else if (std::from_chars(argument.data(), end, integer).ptr == end && !argument.empty())
      binding.argument = Value(integer);
    else if (std::from_chars(argument.data(), end, number).ptr == end && !argument.empty())
      binding.argument = Value(number);
    else
      binding.argument = Value(argument);
  }
  size_t dot = text.rfind('.');
  // Without a dot, rfind gives npos, and npos + 1 wraps to 0, so the whole text is the method.
  binding.method = text.substr(dot + 1);
  auto hasMethod = [&](Component* c) { return c->GetClass().FindMethod(binding.method); };
  Component* target = nullptr;
  if (dot != text.npos) {
    // With an object given, only its own components are tried and not those of its parents.
    SceneObject* object = FindObject(text.substr(0, dot), *link.from->object);
    if (!object) link.node->Fail(fmt::format("there is no object {}", text.substr(0, dot)));
    target = FindOn(*object, hasMethod);
  } else {
    for (SceneObject* at = link.from->object.Get(); at && !target; at = at->Parent())
      target = FindOn(*at, hasMethod);
  }
  if (!target) link.node->Fail(fmt::format("nobody has a method {}", binding.method));
  binding.target = target;
  // Tells MakeButtons that the method has a listener. It must stand before the move below, which
  // takes binding.method away.
  bound_.emplace(target, target->GetClass().FindMethod(binding.method)->name);
  static_cast<EventBase*>(link.slot)->bindings.push_back(std::move(binding));
}

void ContentBuilder::MakeButtons() {
  const Class* button = Class::Find("engine::Button");
  const Field* onClick = button ? button->FindField("onClick") : nullptr;
  if (!onClick) return;
  // The count is fixed beforehand, since each button adds at least one part, and those need no
  // buttons of their own.
  for (size_t i = 0, n = parts_.size(); i < n; ++i) {
    Component* component = parts_[i].component;
    for (const Class* type = &component->GetClass(); type; type = type->base)
      for (const Method& method : type->methods) {
        // Tests and marks in one step. A method that was suppressed with null, bound by name, or
        // already met in a derived class is skipped, so each name gets one button at most.
        if (!method.name.starts_with("OnClick") || !bound_.emplace(component, method.name).second)
          continue;
        Component* made = AddLike(AddChild(*component->object, method.name), *button);
        auto* event = reinterpret_cast<EventBase*>(FieldMemory(*made) + onClick->offset);
        // The child is named after the method, and its button calls that method without a stated
        // argument.
        event->bindings.push_back({component, std::string(method.name), {}});
      }
  }
}

// --- checking -----------------------------------------------------------------------------------

bool ContentBuilder::CheckFields(const Class& type, const ContentNode& node) {
  CheckNames(type, {&node});
  // Set reports through this member, so what an earlier check left there is cleared.
  needsBuilding_ = false;
  bool needs = false;
  for (const ContentNode& member : node) {
    const Field* field = type.FindField(member.key);
    // CheckNames has let this through, so it is a null for a method.
    if (!field) continue;
    Set(*field->type, nullptr, member, std::string(field->name));
    needs |= needsBuilding_;
  }
  // What it inherits may refer to objects too.
  for (const Class* base = type.base; base && !needs; base = base->base)
    needs = content_.TemplateStatement(*base, bundle_) != nullptr;
  return needs;
}

bool ContentBuilder::CheckObject(const ContentNode& node) {
  // A class name on its own has no references to resolve, so finding the class completes the
  // check.
  if (node.IsText()) {
    ComponentClass(node, node.text);
    return false;
  }
  if (!node.IsObject()) node.Fail("must be an object or the name of a component class");
  bool needs = false;
  for (const ContentNode& member : node) {
    if (member.key == "template") {
      if (!content_.TemplateStatement(member.Text(), bundle_))
        member.Fail(fmt::format("there is no template {}", member.text));
      needs = true;  // it may contain itself
    } else if (member.key == "children") {
      if (!member.IsObject()) member.Fail("must be an object");
      // `|=` doesn't skip its right side, so every child is checked even when a build is already
      // known to be needed.
      for (const ContentNode& child : member) needs |= CheckObject(child);
    } else if (const Class* base = AbstractClassOfTemplate(member)) {
      // Tested before the general case, where the abstract class would be an error. The result is
      // dropped, since this template can't be built on its own.
      CheckFields(*base, member);  // built only as part of a derived class
    } else if (!StateWord(nullptr, member)) {
      // Whatever is neither a word nor abstract must be a component class, as in StateObject.
      const Class& type = ComponentClass(member, member.key);
      if (member.IsList())
        for (const ContentNode& each : member) needs |= CheckFields(type, each);
      else
        needs |= CheckFields(type, member);
    }
  }
  return needs;
}

}  // namespace engine
