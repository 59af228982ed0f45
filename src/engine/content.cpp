/*
 * Reads every .jsonc file below the content folder into tables of templates, scenes and assets by
 * name, and builds what they state on demand. The constructor parses and enters all files, so a
 * mistake in their form throws before the first lookup. A lookup goes from a name to its
 * statement, which points to a node of a parsed file, and hands that node to a ContentBuilder.
 * Templates and assets are built at first use and then shared; a scene is built anew for each
 * call. Building can ask for further names here, so templates and assets are entered before they
 * are complete.
 */
#include "engine/content.h"

#include <fmt/format.h>

#include "engine/content_builder.h"

namespace engine {

const Class& Asset::StaticClass() {
  static const Class made{.name = "Asset", .fullName = "engine::Asset"};
  return made;
}

namespace {
// Without a "/" rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name;
// "ui/Button" gives "Button".
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }
}  // namespace

// --- reading ------------------------------------------------------------------------------------

Content::Content() {
  namespace fs = std::filesystem;
  const fs::path folder = App::Current().options.contentFolder;
  if (!fs::is_directory(folder))
    throw ContentError(fmt::format("there is no content folder {}", folder.string()));
  std::vector<fs::path> paths;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".jsonc") paths.push_back(entry.path());
  // The directory iterator promises no order. Sorting keeps the order of reading the same, so of
  // two equal names the same one is reported as the second.
  std::ranges::sort(paths);
  for (const fs::path& path : paths) Read(path);
}
Content::~Content() = default;

void Content::Read(const std::filesystem::path& path) {
  std::ifstream in(path, std::ios::binary);
  std::string text{std::istreambuf_iterator<char>(in), {}};
  // Buffer iterators leave the state of the stream alone, so reaching the end is no failure here,
  // while a file that did not open is.
  if (!in) throw ContentError(fmt::format("{} can't be read", path.string()));
  // Statements keep pointers to the nodes of this file, so a stored file has to stay where it is.
  // A deque does not move its elements when it grows at the end.
  const ContentNode& root = files_.emplace_back(path.string(), std::move(text)).Root();
  if (!root.IsObject()) root.Fail("a content file is an object");
  // Looked up before the loop, so that it counts for every group of the file wherever it stands.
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
    else
      group.Fail("a content file has templates, scenes, assets and the bundle they are in");
  }
}

// emplace leaves an existing entry alone and returns it, which gives the message the place of the
// first statement. The key is the bare name, so two bundles can't state the same template or the
// same scene.
void Content::AddGroup(Statements& to, const ContentNode& group, std::string_view bundle) {
  for (const ContentNode& member : group) {
    auto [at, isNew] = to.emplace(member.key, Statement{&member, nullptr, bundle, {}});
    if (!isNew) {
      const ContentNode& first = *at->second.node;
      member.Fail(fmt::format("is stated in {}:{} already", first.file->name, first.line));
    }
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
      // The same name under another class is no duplicate: a Texture and a Sprite can both be
      // called Hero.
      if (Statement* first = FindStated(name, *type); first && first->type == type)
        each.Fail(
            fmt::format("is stated in {}:{} already", first->node->file->name, first->node->line));
      assetStatements_.emplace(name, Statement{&each, type, bundle, {}});
    }
  }
}

void Content::Check() {
  ContentBuilder builder(*this);
  for (auto& [name, statement] : templateStatements_)
    if (builder.CheckObject(*statement.node)) Template(name, statement.bundle);
  for (auto& [name, statement] : sceneStatements_) {
    // Gathered with |=, which does not stop at the first true, so every root is checked. A scene
    // that is a text is checked but not built here.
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
    if (statement.node->IsObject()) builder.CheckFields(*statement.type, *statement.node);
}

// --- making -------------------------------------------------------------------------------------

const ContentNode* Content::TemplateStatement(std::string_view name) const {
  auto found = templateStatements_.find(name);
  return found == templateStatements_.end() ? nullptr : found->second.node;
}

// A statement wins over a component class of the same name, but is given only to its own bundle.
// The table goes by the last part of the path, so "ui/Button" and "menu/Button" share one
// template.
Ref<SceneObject> Content::Template(std::string_view path, std::string_view bundle) {
  std::string_view name = LastPart(path);
  auto stated = templateStatements_.find(name);
  if (stated != templateStatements_.end() && stated->second.bundle != bundle) return {};
  auto [at, isNew] = templates_.emplace(name, nullptr);  // none while it is being made
  // This also ends a circle: a template that asks for itself while it is built gets none instead
  // of recursing without end. A name found nowhere keeps its empty entry too, so the warning comes
  // once.
  if (!isNew) return at->second;
  try {
    const Class* type = Class::Find(name);
    if (stated != templateStatements_.end())
      at->second = ContentBuilder(*this).Build(name, *stated->second.node);
    else if (type && type->create && type->Is(Component::StaticClass()))
      at->second = ContentBuilder(*this).Build(*type);
    else
      LogWarning(fmt::format("there is no template {}", name));
  } catch (...) {
    // If the empty entry stayed, later calls would quietly get none; without it they build again
    // and meet the mistake again.
    templates_.erase(at);
    throw;
  }
  return at->second;
}

std::optional<std::vector<Ref<SceneObject>>> Content::MakeScene(std::string_view name) {
  auto stated = sceneStatements_.find(name);
  if (stated == sceneStatements_.end()) return std::nullopt;
  return ContentBuilder(*this).BuildScene(*stated->second.node);
}

// A request for a base class also finds an asset of a derived one.
Content::Statement* Content::FindStated(std::string_view name, const Class& type) {
  auto [at, end] = assetStatements_.equal_range(name);
  for (; at != end; ++at)
    if (at->second.type->Is(type)) return &at->second;
  return nullptr;
}

Ref<Asset> Content::FindAsset(std::string_view path, const Class& type, std::string_view bundle) {
  Statement* stated = FindStated(path, type);
  if (!stated) stated = FindStated(LastPart(path), type);
  if (stated) {
    // A statement of another bundle ends the search with none, even if a class has that name.
    if (stated->bundle != bundle) return {};
    if (!stated->asset) {
      // Kept before its fields are set, so that assets which refer to each other find this one
      // instead of making it again.
      stated->asset = MakeAsset(*stated->type, LastPart(path));
      if (stated->node->IsObject()) {
        ContentBuilder builder(*this);
        // A dynamic_cast to void* gives the start of the most derived object, from which the field
        // offsets count; its Asset part need not begin there.
        char* memory = static_cast<char*>(dynamic_cast<void*>(stated->asset.Get()));
        for (const ContentNode& member : *stated->node) {
          const Field* field = stated->type->FindField(member.key);
          if (!field) member.Fail(fmt::format("{} has no such field", stated->type->name));
          builder.Set(*field->type, memory + field->offset, member, std::string(field->name));
        }
      }
    }
    return stated->asset;
  }
  // Tables are asked for by the name of their class.
  const Class* own = Class::Find(LastPart(path));
  if (!own || !own->create || !own->Is(Asset::StaticClass()) || !own->Is(type)) return {};
  // Kept by class and not by path, so "a/Prices" and "b/Prices" give the same asset.
  Ref<Asset>& made = madeUp_[own];
  if (!made) made = MakeAsset(*own, own->name);
  return made;
}

// The type must be an asset class with a create function, which AddAssets and FindAsset test
// beforehand. owned_ keeps the asset alive, not the Ref that is returned.
Ref<Asset> Content::MakeAsset(const Class& type, std::string_view name) {
  owned_.emplace_back(static_cast<Asset*>(type.create()));
  owned_.back()->name = name;
  return owned_.back().get();
}

}  // namespace engine
