/*
 * Finds what content states by name and bundle, and builds it when it is needed. Open enters the
 * statements of a bundle when something in it is first looked up, and Close takes them out again.
 * From a statement, Make builds a template, MakeStated an asset and MakeScene a fresh set of
 * objects, using a ContentBuilder that can come back for further names. Where no bundle states a
 * name, a class can supply a default. Statements and owned assets know their bundle, so that
 * Unload can destroy what was made from it.
 */
#include "engine/content/content.h"

#include <fmt/format.h>

#include "engine/animation/animator_controller.h"
#include "engine/content/content_builder.h"
#include "engine/content/content_file.h"
#include "engine/core/screen.h"

namespace engine {

const Class& Asset::StaticClass() {
  static const Class made{.name = "Asset", .fullName = "engine::Asset"};
  return made;
}

namespace {
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// In a list such as ["Hero", "Enemy"] the entries are the names; in an object the keys are.
std::string_view AssetName(const ContentNode& node) {
  return node.parent->IsList() ? node.Text() : node.key;
}

// The text of an animator controller is given as a list of lines.
void ReadGraph(AnimatorController& graph, const ContentNode& node) {
  if (!node.IsList()) node.Fail("must be the list of the controller's lines");
  std::string text;
  // Each entry ends with a line break, so line n of the text is the nth entry. The error handling
  // below relies on that.
  for (const ContentNode& line : node) text.append(line.Text()) += '\n';
  try {
    graph.Read(text, node.file->scope);
  } catch (const AnimatorTextError& error) {
    auto line = node.begin();
    for (int i = 1; i < error.line && line != node.end(); ++i) ++line;
    (line == node.end() ? node : *line).Fail(error.what());
  }
}

// What is not stated keeps its value. This runs whenever a file is read, so opening a further
// bundle can change the screen again.
void ReadScreen(const ContentNode& node) {
  Screen& screen = Screen::Current();
  for (const ContentNode& member : node) {
    if (member.key == "width")
      screen.width = static_cast<int>(member.Integer());
    else if (member.key == "height")
      screen.height = static_cast<int>(member.Integer());
    else if (member.key == "dpi")
      screen.dpi = static_cast<float>(member.Number());
    else
      member.Fail("a screen has width, height and dpi");
  }
}

const Class* FindCreatable(std::string_view name, std::string_view scope, const Class& base) {
  const Class* type = Class::Find(name, scope);
  return type && type->create && type->Is(base) ? type : nullptr;
}

[[noreturn]] void FailTwice(const ContentNode& second, const ContentNode& first) {
  second.Fail(fmt::format("is stated in {}:{} already", first.file->name, first.line));
}
}  // namespace

// --- reading ------------------------------------------------------------------------------------

Content::Content() {
  // Files that the application holds already are shared; the folder is read only without them.
  if (auto* read = App::Current().FindState<std::shared_ptr<const ContentFiles>>()) files_ = *read;
  if (!files_) files_ = std::make_shared<ContentFiles>(App::Current().options.contentFolder);
  Open({});
}
Content::~Content() = default;

void Content::Open(std::string_view bundle) {
  if (opened_.contains(bundle)) return;
  // Must be entered before the files are read: AddGroup and AddAssets look for duplicates with
  // Find, which opens the same bundle and would otherwise recurse without end.
  opened_.emplace(bundle);
  try {
    for (const ContentFile& file : files_->files)
      if (file.bundle == bundle) Read(file);
  } catch (...) {
    Close(bundle);  // so that its next use reports the mistake again
    throw;
  }
}

// The statements go first, since they point to the nodes that the files then forget. Pointers to
// statements of this bundle are invalid afterwards.
void Content::Close(std::string_view bundle) {
  for (Statements* all : {&templateStatements_, &sceneStatements_, &assetStatements_})
    std::erase_if(*all, [&](const auto& entry) { return entry.second.bundle == bundle; });
  for (const ContentFile& file : files_->files)
    if (file.bundle == bundle) file.ForgetNodes();
  opened_.erase(std::string(bundle));
}

void Content::Read(const ContentFile& file) {
  const ContentNode& root = file.Outline();
  if (!root.IsObject()) root.Fail("a content file is an object");
  for (const ContentNode& group : root) {
    // The file knows its bundle and scope before this loop, so a value that differs here was
    // stated too late to count.
    if (group.key == "bundle" || group.key == "namespace") {
      if (group.Text() != (group.key == "bundle" ? file.bundle : file.scope))
        group.Fail("must come before templates, scenes and assets");
      continue;
    }
    if (!group.IsObject()) group.Fail("must be an object");
    if (group.key == "templates")
      AddGroup(templateStatements_, group, file.bundle);
    else if (group.key == "scenes")
      AddGroup(sceneStatements_, group, file.bundle);
    else if (group.key == "assets")
      AddAssets(group, file.bundle);
    else if (group.key == "screen")
      ReadScreen(group);
    else
      group.Fail("a content file has bundle, namespace, templates, scenes, assets and screen");
  }
}

void Content::AddGroup(Statements& to, const ContentNode& group, std::string_view bundle) {
  for (const ContentNode& member : group) {
    // Find is limited to the bundle, so different bundles can state the same name.
    if (const Statement* first = Find(to, member.key, bundle)) FailTwice(member, *first->node);
    to.emplace(member.key, Statement{.node = &member, .bundle = bundle});
  }
}

void Content::AddAssets(const ContentNode& group, std::string_view bundle) {
  for (const ContentNode& kind : group) {
    // Only Check reports an unknown class: a test program may not link every area.
    const Class* type = FindCreatable(kind.key, kind.file->scope, Asset::StaticClass());
    if (!kind.IsObject() && !kind.IsList()) kind.Fail("must be an object, or a list of names");
    for (const ContentNode& each : kind) {
      std::string_view name = AssetName(each);
      const Statement* first = type ? Find(assetStatements_, name, bundle, type) : nullptr;
      // Find also accepts a derived class, under which the same name is allowed, so the exact
      // class is compared.
      if (first && first->type == type) FailTwice(each, *first->node);
      // With an unknown class the type stays null, and lookups by class pass over the statement.
      assetStatements_.emplace(name, Statement{.node = &each, .type = type, .bundle = bundle});
    }
  }
}

// --- checking -----------------------------------------------------------------------------------

namespace {

// Searches the whole tree below the node. A "template" that names the very thing it stands in is
// left out: if Enemy with the template "Enemy" counted, it would be its own base and Check would
// not build it.
void CollectBaseTemplates(const ContentNode& node, std::set<std::string_view>& names) {
  if (node.key == "template" && node.text != node.parent->key) names.insert(node.text);
  for (const ContentNode& member : node) CollectBaseTemplates(member, names);
}

}  // namespace

void Content::Check() {
  Check({});
  for (std::string_view bundle : Bundles()) Check(bundle);
}

void Content::Check(std::string_view bundle) {
  for (Statement* stated : StatementsOf(assetStatements_, bundle)) {
    const ContentNode& kind = *stated->node->parent;
    if (!stated->type) kind.Fail(fmt::format("there is no asset class {}", kind.key));
    // A controller is really made, since its lines are checked by parsing them. For other assets
    // it is enough to check the fields.
    if (stated->type == &AnimatorController::StaticClass())
      MakeStated(*stated);
    else if (!stated->node->IsText())
      ContentBuilder(*this, stated->bundle).CheckFields(*stated->type, *stated->node);
  }
  // A template that others build on may refer to what only they have: it is built as part of them.
  std::set<std::string_view> bases;
  auto collectBases = [&](std::string_view user) {
    for (Statements* statements : {&templateStatements_, &sceneStatements_})
      for (Statement* stated : StatementsOf(*statements, user))
        CollectBaseTemplates(*stated->node, bases);
  };
  collectBases(bundle);
  // Checking the built-in content thus opens every bundle, as StatementsOf opens the one it is
  // asked for.
  if (bundle.empty())
    std::ranges::for_each(Bundles(), collectBases);  // all may use what is built in
  // CheckObject stands first in the condition, so a base is still checked, only not built by
  // itself.
  for (Statement* stated : StatementsOf(templateStatements_, bundle))
    if (ContentBuilder(*this, stated->bundle).CheckObject(*stated->node) &&
        !bases.contains(stated->node->key))
      Make(*stated);
  for (Statement* stated : StatementsOf(sceneStatements_, bundle)) {
    ContentBuilder checker(*this, stated->bundle);
    // The |= below does not stop at the first true, so every root is checked.
    bool needsBuilding = false;
    if (stated->node->IsText())
      checker.CheckObject(*stated->node);
    else
      for (const ContentNode& root : *stated->node) needsBuilding |= checker.CheckObject(root);
    if (!needsBuilding) continue;
    ContentBuilder builder(*this, stated->bundle);
    for (Ref<SceneObject> root : builder.BuildScene(*stated->node, stated->generated))
      root->DestroyNow();
  }
}

// --- lookup -------------------------------------------------------------------------------------

Content::Statement* Content::Find(Statements& in, std::string_view name, std::string_view bundle,
                                  const Class* type) {
  // Opening can add entries to the table, so it comes before the range is taken. Callers need no
  // step of their own to open a bundle: asking for a name in it is enough.
  Open(bundle);
  for (auto [at, end] = in.equal_range(name); at != end; ++at) {
    Statement& stated = at->second;
    if (stated.bundle == bundle && (!type || (stated.type && stated.type->Is(*type))))
      return &stated;
  }
  return nullptr;
}

// A copy, because building a definition may open further bundles.
std::vector<Content::Statement*> Content::StatementsOf(Statements& in, std::string_view bundle) {
  Open(bundle);
  std::vector<Statement*> found;
  // The pointers stay valid while the table grows, but not once Close removes the bundle.
  for (auto& [name, stated] : in)
    if (stated.bundle == bundle) found.push_back(&stated);
  return found;
}

// The template named after a class. A short name counts only if its file means this class by it.
Content::Statement* Content::FindClassTemplate(const Class& type, std::string_view bundle) {
  // The bundle comes before the built-in content, and in each the full name before the short one.
  // A short name in the bundle therefore beats a full name in the built-in content.
  for (std::string_view where : {bundle, std::string_view()}) {
    if (Statement* stated = Find(templateStatements_, type.fullName, where)) return stated;
    Statement* stated = Find(templateStatements_, type.name, where);
    if (stated && Class::Find(type.name, stated->node->file->scope) == &type) return stated;
  }
  return nullptr;
}

// Whether some bundle defines the name, in which case no default may stand in for it. Files of
// another namespace than the class's don't count: one machine can't hide the classes of another.
bool Content::IsDefinedInAnyBundle(Statements& in, std::string_view name, const Class* type) {
  std::string scope = type ? type->Namespace() : "";
  auto counts = [&](const ContentFile& file) { return file.scope.empty() || file.scope == scope; };
  // Mentions only picks the bundles worth opening; the loop after it decides whether the name is
  // really stated. That loop has to come second, since Open adds to the table.
  for (const ContentFile& file : files_->files)
    if (counts(file) && !opened_.contains(file.bundle) && file.Mentions(name)) Open(file.bundle);
  for (auto [at, end] = in.equal_range(name); at != end; ++at) {
    const ContentFile& file = *at->second.node->file;
    if (!type || (counts(file) && Class::Find(name, file.scope) == type)) return true;
  }
  return false;
}

const ContentNode* Content::TemplateStatement(std::string_view name, std::string_view bundle) {
  const Statement* stated = Find(templateStatements_, name, bundle);
  if (!stated) stated = Find(templateStatements_, name, {});
  return stated ? stated->node : nullptr;
}

const ContentNode* Content::TemplateStatement(const Class& type, std::string_view bundle) {
  const Statement* stated = FindClassTemplate(type, bundle);
  return stated ? stated->node : nullptr;
}

// --- building -----------------------------------------------------------------------------------

Ref<SceneObject> Content::TemplateFor(const ContentNode& name, std::string_view bundle) {
  // Template looks in one bundle only, so the choice between this one and the built-in content is
  // made here. The scope goes along so that a class name means the same as in the file that uses
  // it.
  bool inBundle = Find(templateStatements_, LastPart(name.text), bundle);
  return Template(name.text, inBundle ? bundle : "", name.file->scope);
}

Ref<SceneObject> Content::TemplateFor(const Class& type, std::string_view bundle) {
  Statement* stated = FindClassTemplate(type, bundle);
  return stated ? Make(*stated) : MakeDefault(type);
}

Ref<Asset> Content::AssetFor(std::string_view name, const Class& type, std::string_view bundle) {
  Ref<Asset> own = FindAsset(name, type, bundle);
  // An empty bundle is the built-in content itself, which need not be searched twice.
  return own || bundle.empty() ? own : FindAsset(name, type);
}

Ref<SceneObject> Content::Template(std::string_view path, std::string_view bundle,
                                   std::string_view scope) {
  std::string_view name = LastPart(path);
  if (Statement* stated = Find(templateStatements_, name, bundle)) return Make(*stated);
  if (const Class* type = FindCreatable(name, scope, Component::StaticClass()))
    return MakeDefault(*type);
  // Only a name that no bundle states is logged as an error. One stated in another bundle than the
  // one asked for just gives none.
  if (!IsDefinedInAnyBundle(templateStatements_, name, nullptr))
    LogError(fmt::format("there is no template {}", name));
  return {};
}

// If building asks for the same default again, that call gets the empty entry instead of
// recursing. The entry also stays empty where some bundle defines the name, so the files are
// searched once per class.
Ref<SceneObject> Content::MakeDefault(const Class& type) {
  auto [at, isNew] = defaultTemplates_.emplace(&type, nullptr);  // none while it is being built
  if (!isNew) return at->second;
  try {
    if (!IsDefinedInAnyBundle(templateStatements_, type.name, &type))
      at->second = ContentBuilder(*this, {}).Build(type);
  } catch (...) {
    // Leaves no empty entry behind, so that the next use builds again and meets the mistake again.
    defaultTemplates_.erase(at);
    throw;
  }
  return at->second;
}

// made holds all that Build returned, with the template in front. While making is set, a request
// from inside the building gets none instead of starting it again; the flag is cleared on failure
// too, so that a later call can retry.
Ref<SceneObject> Content::Make(Statement& stated) {
  if (stated.made.empty() && !stated.making) {
    stated.making = true;
    try {
      stated.made = ContentBuilder(*this, stated.bundle).Build(stated.node->key, *stated.node);
    } catch (...) {
      stated.making = false;
      throw;
    }
    stated.making = false;
  }
  return stated.made.empty() ? nullptr : stated.made.front();
}

bool Content::HasScene(std::string_view name) {
  // The table is asked again for each file, so no further bundle is opened once the scene is
  // found.
  for (const ContentFile& file : files_->files)
    if (!sceneStatements_.contains(name) && file.Mentions(name)) Open(file.bundle);
  return sceneStatements_.contains(name);
}

std::optional<std::vector<Ref<SceneObject>>> Content::MakeScene(std::string_view name) {
  if (!HasScene(name)) return std::nullopt;
  Statement& stated = sceneStatements_.find(name)->second;
  // Built anew for each call. generated is handed over as well, because Unload later destroys the
  // scene objects in it.
  return ContentBuilder(*this, stated.bundle).BuildScene(*stated.node, stated.generated);
}

Ref<Asset> Content::FindAsset(std::string_view path, const Class& type, std::string_view bundle) {
  std::string_view name = LastPart(path);
  // "ui/Hero" is tried as it stands and then as "Hero".
  Statement* stated = Find(assetStatements_, path, bundle, &type);
  if (!stated) stated = Find(assetStatements_, name, bundle, &type);
  if (stated) return MakeStated(*stated);
  // A data table is loaded by the name of its class, and defaults to an empty one.
  const Class* own = FindCreatable(name, type.Namespace(), type);
  if (!own || IsDefinedInAnyBundle(assetStatements_, name, own)) return {};
  Ref<Asset>& made = defaultAssets_[own];
  // One default for each class, owned under the empty bundle name, so unloading a named bundle
  // leaves it alone.
  if (!made) made = MakeAsset(*own, own->name, {});
  return made;
}

// A request that comes while the fields are being read gets the same asset, perhaps only partly
// filled: its reference can be kept, but its fields can't be relied on yet.
Ref<Asset> Content::MakeStated(Statement& stated) {
  if (stated.asset) return stated.asset;
  const ContentNode& node = *stated.node;
  // Kept before its fields are read, since assets may refer to each other.
  stated.asset =
      MakeAsset(*stated.type, LastPart(node.IsText() ? node.text : node.key), stated.bundle);
  try {
    ReadAsset(stated);
  } catch (...) {  // each use is to report the mistake, and none to get half an asset
    // Searched for and not taken from the end, since reading the fields can have added further
    // assets behind it. The reference is needed for the search, so it is cleared afterwards.
    std::erase_if(owned_,
                  [&](const OwnedAsset& owned) { return stated.asset == owned.asset.get(); });
    stated.asset = {};
    throw;
  }
  return stated.asset;
}

void Content::ReadAsset(const Statement& stated) {
  const ContentNode& node = *stated.node;
  // An asset that is only named in a list is a text and keeps its defaults. A controller reads a
  // list of lines, other assets the members of an object.
  if (auto* graph = dynamic_cast<AnimatorController*>(stated.asset.Get()))
    if (!node.IsText()) ReadGraph(*graph, node);
  if (!node.IsObject()) return;
  ContentBuilder builder(*this, stated.bundle);
  char* memory = FieldMemory(*stated.asset);
  for (const ContentNode& member : node) {
    const Field* field = stated.type->FindField(member.key);
    if (!field) member.Fail(fmt::format("{} has no such field", stated.type->name));
    builder.Set(*field->type, memory + field->offset, member, std::string(field->name));
  }
}

Ref<Asset> Content::MakeAsset(const Class& type, std::string_view name, std::string_view bundle) {
  owned_.push_back({bundle, std::unique_ptr<Asset>(static_cast<Asset*>(type.create()))});
  owned_.back().asset->name = name;
  return owned_.back().asset.get();
}

// --- whole bundles ------------------------------------------------------------------------------

std::vector<std::string_view> Content::Bundles() const {
  std::set<std::string_view> names;
  for (const ContentFile& file : files_->files)
    if (!file.bundle.empty()) names.insert(file.bundle);
  return {names.begin(), names.end()};
}

std::vector<std::string> Content::Names(std::string_view bundle) {
  // A template and assets of several classes can share a name; the set gives it once.
  std::set<std::string> names;
  EachInBundle(bundle, [&](std::string_view name, const Class*) { names.emplace(name); });
  return {names.begin(), names.end()};
}

std::vector<Ref<Asset>> Content::LoadAll(const Class& type, std::string_view bundle) {
  std::map<std::string_view, Statement*> found;
  for (Statement* stated : StatementsOf(assetStatements_, bundle))
    if (stated->type && stated->type->Is(type)) found.emplace(AssetName(*stated->node), stated);
  std::vector<Ref<Asset>> all;
  for (auto& [name, stated] : found) all.push_back(MakeStated(*stated));
  return all;
}

// Templates are visited with a null class. Scenes are left out, as are assets of an unknown class.
void Content::EachInBundle(std::string_view bundle,
                           const std::function<void(std::string_view, const Class*)>& visit) {
  for (const Statement* stated : StatementsOf(templateStatements_, bundle))
    visit(stated->node->key, nullptr);
  for (const Statement* stated : StatementsOf(assetStatements_, bundle))
    if (stated->type) visit(AssetName(*stated->node), stated->type);
}

void Content::Unload(std::string_view bundle) {
  // Without this, StatementsOf would open the bundle only to unload it again.
  if (!opened_.contains(bundle)) return;
  for (const Statement* stated : StatementsOf(templateStatements_, bundle))
    for (const Ref<SceneObject>& original : stated->made)
      if (original) original->DestroyNow();
  for (const Statement* stated : StatementsOf(sceneStatements_, bundle))
    for (const Ref<Object>& generated : stated->generated)
      if (auto* original = dynamic_cast<SceneObject*>(generated.Get())) original->DestroyNow();
  std::erase_if(owned_, [&](const OwnedAsset& owned) { return owned.bundle == bundle; });
  // Comes last because the loops above need the statements. The next use opens the bundle again
  // and builds everything afresh.
  Close(bundle);
}

}  // namespace engine
