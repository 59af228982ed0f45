#include "engine/content/content.h"

#include <fmt/format.h>

#include "engine/animation/animator_controller.h"
#include "engine/content/content_builder.h"
#include "engine/core/screen.h"

namespace engine {

const Class& Asset::StaticClass() {
  static const Class made{.name = "Asset", .fullName = "engine::Asset"};
  return made;
}

namespace {
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// Its text stands in a list, line by line.
void ReadGraph(AnimatorController& graph, const ContentNode& node) {
  if (!node.IsList()) node.Fail("must be the list of the controller's lines");
  std::string text;
  for (const ContentNode& line : node) text.append(line.Text()) += '\n';
  try {
    graph.Read(text);
  } catch (const AnimatorTextError& error) {
    auto line = node.begin();
    for (int i = 1; i < error.line && line != node.end(); ++i) ++line;
    (line == node.end() ? node : *line).Fail(error.what());
  }
}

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

[[noreturn]] void FailTwice(const ContentNode& second, const ContentNode& first) {
  second.Fail(fmt::format("is stated in {}:{} already", first.file->name, first.line));
}
}  // namespace

// --- reading ------------------------------------------------------------------------------------

Content::Content() {
  if (auto* read = App::Current().FindState<std::shared_ptr<const ContentFiles>>()) files_ = *read;
  if (!files_) files_ = std::make_shared<ContentFiles>(App::Current().options.contentFolder);
  for (const ContentFile& file : files_->files) Read(file.Root());
}
Content::~Content() = default;

void Content::Read(const ContentNode& root) {
  if (!root.IsObject()) root.Fail("a content file is an object");
  const ContentNode* in_ = root.Find("bundle");
  std::string_view bundle = in_ ? in_->Text() : std::string_view();
  for (const ContentNode& group : root) {
    if (group.key == "bundle") continue;
    if (!group.IsObject()) group.Fail("must be an object");
    if (group.key == "templates")
      AddGroup(templateStatements_, group, bundle);
    else if (group.key == "scenes")
      AddGroup(sceneStatements_, group, bundle);
    else if (group.key == "assets")
      AddAssets(group, bundle);
    else if (group.key == "screen")
      ReadScreen(group);
    else
      group.Fail("a content file has templates, scenes, assets, screen and bundle");
  }
}

void Content::AddGroup(Statements& to, const ContentNode& group, std::string_view bundle) {
  for (const ContentNode& member : group) {
    if (const Statement* first = Find(to, member.key, bundle)) FailTwice(member, *first->node);
    to.emplace(member.key, Statement{.node = &member, .bundle = bundle});
  }
}

void Content::AddAssets(const ContentNode& group, std::string_view bundle) {
  for (const ContentNode& kind : group) {
    const Class* type = Class::Find(kind.key);
    if (!type || !type->create || !type->Is(Asset::StaticClass()))
      kind.Fail(fmt::format("there is no asset class {}", kind.key));
    if (!kind.IsObject() && !kind.IsList()) kind.Fail("must be an object, or a list of names");
    for (const ContentNode& each : kind) {
      std::string_view name = kind.IsList() ? each.Text() : each.key;
      if (const Statement* first = Find(assetStatements_, name, bundle, type);
          first && first->type == type)
        FailTwice(each, *first->node);
      assetStatements_.emplace(name, Statement{.node = &each, .type = type, .bundle = bundle});
    }
  }
}

void Content::Check() {
  for (auto& [name, statement] : templateStatements_)
    if (ContentBuilder(*this, statement.bundle).CheckObject(*statement.node)) Make(statement);
  for (auto& [name, statement] : sceneStatements_) {
    ContentBuilder builder(*this, statement.bundle);
    bool needs = false;
    if (statement.node->IsText())
      builder.CheckObject(*statement.node);
    else
      for (const ContentNode& root : *statement.node) needs |= builder.CheckObject(root);
    if (!needs) continue;
    std::vector<Ref<SceneObject>> roots = *MakeScene(name);
    for (const Ref<SceneObject>& root : roots) root->DestroyNow();
  }
  for (auto& [name, statement] : assetStatements_)
    if (statement.type == &AnimatorController::StaticClass())
      MakeStated(statement);
    else if (!statement.node->IsText())
      ContentBuilder(*this, statement.bundle).CheckFields(*statement.type, *statement.node);
}

// --- making -------------------------------------------------------------------------------------

const Content::Statement* Content::Find(const Statements& in, std::string_view name,
                                        std::string_view bundle, const Class* type) {
  auto [at, end] = in.equal_range(name);
  for (; at != end; ++at)
    if (at->second.bundle == bundle && (!type || at->second.type->Is(*type))) return &at->second;
  return nullptr;
}

const ContentNode* Content::TemplateStatement(std::string_view name,
                                              std::string_view bundle) const {
  const Statement* stated = Find(templateStatements_, name, bundle);
  if (!stated) stated = Find(templateStatements_, name, {});
  return stated ? stated->node : nullptr;
}

Ref<SceneObject> Content::TemplateFor(std::string_view name, std::string_view bundle) {
  return Template(name, Find(templateStatements_, LastPart(name), bundle) ? bundle : "");
}

Ref<Asset> Content::AssetFor(std::string_view name, const Class& type, std::string_view bundle) {
  Ref<Asset> own = FindAsset(name, type, bundle);
  return own || bundle.empty() ? own : FindAsset(name, type);
}

Ref<SceneObject> Content::Template(std::string_view path, std::string_view bundle) {
  std::string_view name = LastPart(path);
  if (Statement* stated = Find(templateStatements_, name, bundle)) return Make(*stated);
  if (templateStatements_.contains(name)) return {};
  auto [at, isNew] = madeUpTemplates_.emplace(name, nullptr);  // none while it is being made
  if (!isNew) return at->second;
  try {
    const Class* type = Class::Find(name);
    if (type && type->create && type->Is(Component::StaticClass()))
      at->second = ContentBuilder(*this, {}).Build(*type);
    else
      LogWarning(fmt::format("there is no template {}", name));
  } catch (...) {
    madeUpTemplates_.erase(at);
    throw;
  }
  return at->second;
}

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

std::optional<std::vector<Ref<SceneObject>>> Content::MakeScene(std::string_view name) {
  auto stated = sceneStatements_.find(name);
  if (stated == sceneStatements_.end()) return std::nullopt;
  return ContentBuilder(*this, stated->second.bundle).BuildScene(*stated->second.node);
}

Ref<Asset> Content::FindAsset(std::string_view path, const Class& type, std::string_view bundle) {
  std::string_view name = LastPart(path);
  Statement* stated = Find(assetStatements_, path, bundle, &type);
  if (!stated) stated = Find(assetStatements_, name, bundle, &type);
  if (stated) return MakeStated(*stated);
  if (assetStatements_.contains(name)) return {};
  // Tables are asked for by the name of their class.
  const Class* own = Class::Find(name);
  if (!own || !own->create || !own->Is(Asset::StaticClass()) || !own->Is(type)) return {};
  Ref<Asset>& made = madeUpAssets_[own];
  if (!made) made = MakeAsset(*own, own->name, {});
  return made;
}

Ref<Asset> Content::MakeStated(Statement& stated) {
  if (stated.asset) return stated.asset;
  const ContentNode& node = *stated.node;
  stated.asset =
      MakeAsset(*stated.type, LastPart(node.IsText() ? node.text : node.key), stated.bundle);
  if (auto* graph = dynamic_cast<AnimatorController*>(stated.asset.Get()))
    if (!node.IsText()) ReadGraph(*graph, node);
  if (!node.IsObject()) return stated.asset;
  ContentBuilder builder(*this, stated.bundle);
  char* memory = static_cast<char*>(dynamic_cast<void*>(stated.asset.Get()));
  for (const ContentNode& member : node) {
    const Field* field = stated.type->FindField(member.key);
    if (!field) member.Fail(fmt::format("{} has no such field", stated.type->name));
    builder.Set(*field->type, memory + field->offset, member, std::string(field->name));
  }
  return stated.asset;
}

Ref<Asset> Content::MakeAsset(const Class& type, std::string_view name, std::string_view bundle) {
  owned_.push_back({bundle, std::unique_ptr<Asset>(static_cast<Asset*>(type.create()))});
  owned_.back().asset->name = name;
  return owned_.back().asset.get();
}

// --- whole bundles ------------------------------------------------------------------------------

std::vector<std::string> Content::Names(std::string_view bundle) const {
  std::set<std::string> names;
  for (const Statements* all : {&templateStatements_, &assetStatements_})
    for (const auto& [name, stated] : *all)
      if (stated.bundle == bundle) names.emplace(name);
  return {names.begin(), names.end()};
}

std::vector<Ref<Asset>> Content::LoadAll(const Class& type, std::string_view bundle) {
  std::map<std::string_view, Statement*> found;
  for (auto& [name, stated] : assetStatements_)
    if (stated.bundle == bundle && stated.type->Is(type)) found.emplace(name, &stated);
  std::vector<Ref<Asset>> all;
  for (auto& [name, stated] : found) all.push_back(MakeStated(*stated));
  return all;
}

void Content::EachInBundles(
    const std::function<void(std::string_view, std::string_view, const Class*)>& visit) const {
  for (const Statements* all : {&templateStatements_, &assetStatements_})
    for (const auto& [name, stated] : *all)
      if (!stated.bundle.empty()) visit(stated.bundle, name, stated.type);
}

void Content::Unload(std::string_view bundle) {
  for (auto& [name, stated] : templateStatements_)
    if (stated.bundle == bundle)
      for (const Ref<SceneObject>& object : std::exchange(stated.made, {}))
        if (object) object->DestroyNow();
  std::erase_if(owned_, [&](const OwnedAsset& owned) { return owned.bundle == bundle; });
}

}  // namespace engine
