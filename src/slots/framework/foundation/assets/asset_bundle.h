#pragma once
#include "engine/content/assets.h"
#include "slots/framework/types.h"

namespace slots {

// 32 hexadecimal digits that identify the content of a bundle; empty where there are none.
using BundleHash = std::string;

// A loaded bundle, read by the short names of its assets in any letter case. None once the bundle
// is unloaded.
class AssetBundle : public Object {
 public:
  template <class T>
  using OnLoaded = std::function<void(Ref<T>)>;

  // Loads with a callback run on `owner`. `loaded` is none after a download-only load.
  AssetBundle(Ref<Component> owner, std::string name, BundleHash hash,
              Ref<engine::AssetBundle> loaded, std::vector<std::string> assetNames)
      : Name(std::move(name)),
        Hash(std::move(hash)),
        Assets(std::move(assetNames)),
        owner_(owner),
        loaded_(loaded) {}
  // Outside the bundle service: loads with a callback have no owner.
  AssetBundle(std::string name, Ref<engine::AssetBundle> loaded)
      : AssetBundle({}, std::move(name), {}, loaded,
                    loaded ? loaded->AssetNames() : std::vector<std::string>()) {}

  std::string Name;
  BundleHash Hash;
  const std::vector<std::string> Assets;  // short names, in lower case and alphabetical order
  bool IsAddressable = false;             // such lookups are not implemented: they find nothing

  // T as for engine::AssetBundle: an asset class, SceneObject, or a component of a template. None
  // where there is nothing of that name and type.
  template <class T>
  Ref<T> GetAsset(std::string_view name) const {
    return loaded_ && !IsAddressable ? loaded_->Load<T>(name) : Ref<T>();
  }
  template <class T>
  AssetLoad<T> GetAssetAsync(std::string name) const {
    return AssetLoad<T>::Start([self = Ref<const AssetBundle>(this), name = std::move(name)] {
      return self ? self->template GetAsset<T>(name) : Ref<T>();
    });
  }
  // Calls back in the next frame; with none, and at once, where there is no such asset.
  template <class T>
  void GetAssetAsync(std::string_view name, OnLoaded<T> callback) const {
    Ref<T> asset = GetAsset<T>(name);
    if (!asset) return callback(asset);
    Routine call = CallNextFrame([asset, callback] { callback(asset); });
    owner_ ? owner_->StartRoutine(std::move(call)) : Forget(std::move(call));
  }
  Ref<Sprite> GetSprite(std::string_view name) const;
  Ref<Texture> GetTexture(std::string_view name) const;
  Ref<AudioClip> GetAudioClip(std::string_view name) const;
  Ref<Material> GetMaterial(std::string_view name) const;
  Ref<Shader> GetShader(std::string_view name) const;
  void GetSpriteAsync(std::string_view name, OnLoaded<Sprite> callback) const;
  std::vector<Ref<Sprite>> GetMultipleSprite(std::string_view name) const;
  Ref<Sprite> GetMultipleSprite(std::string_view name, int index) const;
  Ref<Sprite> GetMultipleSprite(std::string_view name, std::string_view spriteName) const;

  // --- object templates. The forms with `instantiate` or a parent give a new copy.
  Ref<SceneObject> GetGameObject(std::string_view name) const;
  Ref<SceneObject> GetGameObject(std::string_view name, std::same_as<bool> auto instantiate) const {
    return instantiate ? Instantiate(name) : GetGameObject(name);
  }
  Ref<SceneObject> GetGameObject(std::string_view name, Ref<SceneObject> parent) const {
    return Instantiate(name, parent);
  }
  Ref<SceneObject> Instantiate(std::string_view name, Ref<SceneObject> parent = {}) const;
  void GetGameObjectAsync(std::string_view name, OnLoaded<SceneObject> callback) const;
  void GetGameObjectAsync(std::string_view name, OnLoaded<SceneObject> callback,
                          std::same_as<bool> auto instantiate) const {
    instantiate ? GetGameObjectAsync(name, callback, Ref<SceneObject>())
                : GetGameObjectAsync(name, callback);
  }
  void GetGameObjectAsync(std::string_view name, OnLoaded<SceneObject> callback,
                          Ref<SceneObject> parent) const;

  bool ContainsAssetName(std::string_view name) const;

 private:
  static Routine CallNextFrame(std::function<void()> call);
  std::vector<Ref<Sprite>> SpritesToPickFrom(std::string_view name) const;

  Ref<Component> owner_;
  Ref<engine::AssetBundle> loaded_;
};

}  // namespace slots
