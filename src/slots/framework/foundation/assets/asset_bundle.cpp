#include "slots/framework/foundation/assets/asset_bundle.h"

#include <algorithm>

#include "engine/text/text.h"

namespace slots {

Ref<Sprite> AssetBundle::GetSprite(std::string_view name) const { return GetAsset<Sprite>(name); }
Ref<Texture> AssetBundle::GetTexture(std::string_view name) const {
  return GetAsset<Texture>(name);
}
Ref<AudioClip> AssetBundle::GetAudioClip(std::string_view name) const {
  return GetAsset<AudioClip>(name);
}
Ref<Material> AssetBundle::GetMaterial(std::string_view name) const {
  return GetAsset<Material>(name);
}

std::vector<Ref<Sprite>> AssetBundle::GetMultipleSprite(std::string_view name) const {
  return loaded_ ? loaded_->LoadSprites(name) : std::vector<Ref<Sprite>>();
}
Ref<Sprite> AssetBundle::GetMultipleSprite(std::string_view name, int index) const {
  std::vector<Ref<Sprite>> sprites = GetMultipleSprite(name);
  return index >= 0 && index < std::ssize(sprites) ? sprites[static_cast<size_t>(index)]
                                                   : Ref<Sprite>();
}
Ref<Sprite> AssetBundle::GetMultipleSprite(std::string_view name,
                                           std::string_view spriteName) const {
  for (const Ref<Sprite>& sprite : GetMultipleSprite(name))
    if (sprite->name == spriteName) return sprite;
  return {};
}

Ref<SceneObject> AssetBundle::GetGameObject(std::string_view name) const {
  return GetAsset<SceneObject>(name);
}
Ref<SceneObject> AssetBundle::Instantiate(std::string_view name, Ref<SceneObject> parent) const {
  Ref<SceneObject> original = GetGameObject(name);
  return original ? engine::Instantiate(original, parent) : original;
}
bool AssetBundle::ContainsAssetName(std::string_view name) const {
  return loaded_ && std::ranges::binary_search(loaded_->AssetNames(), text::ToLower(name));
}

}  // namespace slots
