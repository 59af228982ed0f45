/*
 * Owns the assets made at run time and opens bundles by name. Adopt enters each made asset in a
 * table of the run, and DestroyAsset frees it from there. A bundle is such an asset itself: Open
 * takes its name from the bytes of a file, and Content supplies what is inside. Names asked of a
 * bundle are looked up in lower case and turned into the spelling of content before the load.
 */
#include "engine/content/assets.h"

#include "engine/io/files.h"
#include "engine/text/text.h"

namespace engine {

FIELDS(Texture, width, height, pixels)
FIELDS(Sprite, texture, rect, pivot, pixelsPerUnit)
FIELDS(SpriteAtlas, sprites)
FIELDS(AudioClip, length)
FIELDS(TextAsset, text)
FIELDS(Shader)
FIELDS(Material, shader, color, mainTexture, mainTextureOffset, mainTextureScale, numbers, colors,
       textures)
FIELDS(AssetBundle)

// --- assets made at run time --------------------------------------------------------------------

namespace {
using MadeAssets = std::unordered_map<const Asset*, std::unique_ptr<Asset>>;
}

Ref<Asset> detail::Adopt(std::unique_ptr<Asset> made) {
  // Taken before the move below empties made; it is both the key and the result.
  Asset* asset = made.get();
  RunState<MadeAssets>().emplace(asset, std::move(made));
  return asset;
}

// An asset that is not in the table, such as one owned by Content, is left alone.
void DestroyAsset(Ref<Asset> made) {
  if (made) RunState<MadeAssets>().erase(made.Get());
}

// --- the kinds ----------------------------------------------------------------------------------

Ref<Sprite> Sprite::Of(Ref<Texture> texture) {
  // The texture must not be none. One of 64 by 32 pixels gives a rect 64 wide and 32 high.
  Ref<Sprite> sprite = MakeAsset<Sprite>(texture->name);
  sprite->texture = texture;
  sprite->rect.width = static_cast<float>(texture->width);
  sprite->rect.height = static_cast<float>(texture->height);
  return sprite;
}

Ref<Sprite> SpriteAtlas::GetSprite(std::string_view wanted) const {
  for (const Ref<Sprite>& sprite : sprites)
    if (sprite && sprite->name == wanted) return sprite;
  return {};
}

// --- bundles ------------------------------------------------------------------------------------

namespace {
// A bundle's file only names it: what is inside, content states.
constexpr std::string_view kBundleMark = "bundle:";
constexpr size_t kLongestBundleName = 255;  // the name stays in memory while the bundle is loaded
}  // namespace

std::string AssetBundle::MakeFile(std::string_view bundle) {
  return std::string(kBundleMark).append(bundle);
}

Ref<AssetBundle> AssetBundle::Open(std::string_view bytes) {
  if (!bytes.starts_with(kBundleMark)) return {};
  std::string_view bundleName = bytes.substr(kBundleMark.size());
  if (bundleName.empty() || bundleName.size() > kLongestBundleName) return {};
  auto bundle = MakeAsset<AssetBundle>(std::string(bundleName));
  // Asking for the names opens the bundle in Content, so a mistake in its files can throw here.
  // They come sorted and emplace keeps the first, so with both "Hero" and "hero" stated, the key
  // "hero" leads to "Hero".
  for (std::string& stated : Content::Current().Names(bundle->name)) {
    std::string lower = text::ToLower(stated);
    bundle->names_.emplace(std::move(lower), std::move(stated));
  }
  return bundle;
}

AssetLoad<AssetBundle> AssetBundle::LoadFromFile(std::string path) {
  return AssetLoad<AssetBundle>::Start([path = std::move(path)]() -> Ref<AssetBundle> {
    std::optional<std::string> bytes = files::Read(path);
    return bytes ? Open(*bytes) : Ref<AssetBundle>();
  });
}

// With "Hero" stated, "UI/hero" gives "Hero". An unknown name goes on unchanged, folders included,
// since Content may still have a default for it.
std::string AssetBundle::Spelled(std::string_view asset) const {
  auto found = names_.find(text::ToLower(asset.substr(asset.rfind('/') + 1)));
  return found == names_.end() ? std::string(asset) : found->second;
}

std::vector<std::string> AssetBundle::AssetNames() const {
  std::vector<std::string> names;
  for (const auto& [lower, stated] : names_) names.push_back(lower);
  return names;
}

std::vector<Ref<Sprite>> AssetBundle::LoadSprites(std::string_view asset) const {
  if (Ref<SpriteAtlas> atlas = Load<SpriteAtlas>(asset)) return atlas->sprites;
  Ref<Sprite> sprite = Load<Sprite>(asset);
  return sprite ? std::vector{sprite} : std::vector<Ref<Sprite>>();
}

void AssetBundle::Unload(bool destroyLoaded) {
  // Has to come before DestroyAsset, which frees this bundle together with its name. No member may
  // be used after that.
  if (destroyLoaded) Content::Current().Unload(name);
  DestroyAsset(this);
}

}  // namespace engine
