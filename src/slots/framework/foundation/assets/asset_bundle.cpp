/*
 * Looks up assets of one engine bundle by name and makes new objects from templates. The typed
 * getters go through GetAsset, and those with a callback through GetAssetAsync. Picking one sprite
 * out of several goes through SpritesToPickFrom, which finds nothing in an addressable bundle.
 * Without a loaded engine bundle the results are empty.
 */
#include "slots/framework/foundation/assets/asset_bundle.h"

#include "engine/text/text.h"

namespace slots {

// The parameter is taken by value, so the coroutine keeps its own copy while it is suspended.
Routine AssetBundle::CallNextFrame(std::function<void()> call) {
  co_await NextFrame();
  call();
}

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
Ref<Shader> AssetBundle::GetShader(std::string_view name) const { return GetAsset<Shader>(name); }
void AssetBundle::GetSpriteAsync(std::string_view name, OnLoaded<Sprite> callback) const {
  GetAssetAsync<Sprite>(name, std::move(callback));
}

std::vector<Ref<Sprite>> AssetBundle::GetMultipleSprite(std::string_view name) const {
  return loaded_ ? loaded_->LoadSprites(name) : std::vector<Ref<Sprite>>();
}
std::vector<Ref<Sprite>> AssetBundle::SpritesToPickFrom(std::string_view name) const {
  if (!IsAddressable) return GetMultipleSprite(name);
  LogInfo("Addressable 현재 미구현 기능.");
  return {};
}
Ref<Sprite> AssetBundle::GetMultipleSprite(std::string_view name, int index) const {
  std::vector<Ref<Sprite>> sprites = SpritesToPickFrom(name);
  return index >= 0 && index < std::ssize(sprites) ? sprites[index] : Ref<Sprite>();
}
Ref<Sprite> AssetBundle::GetMultipleSprite(std::string_view name,
                                           std::string_view spriteName) const {
  for (const Ref<Sprite>& sprite : SpritesToPickFrom(name))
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
void AssetBundle::GetGameObjectAsync(std::string_view name, OnLoaded<SceneObject> callback) const {
  GetAssetAsync<SceneObject>(name, std::move(callback));
}
void AssetBundle::GetGameObjectAsync(std::string_view name, OnLoaded<SceneObject> callback,
                                     Ref<SceneObject> parent) const {
  // A missing asset reaches this lambda at once, as none, and is passed on as it is. Otherwise the
  // object is made in the next frame, just before the callback.
  GetGameObjectAsync(name, [callback, parent](Ref<SceneObject> original) {
    callback(original ? engine::Instantiate(original, parent) : original);
  });
}

bool AssetBundle::ContainsAssetName(std::string_view name) const {
  // The binary search relies on Assets being sorted and in lower case. It needs only the names, so
  // it also answers after a download-only load, when loaded_ is none.
  return std::ranges::binary_search(Assets, text::ToLower(name));
}

}  // namespace slots
