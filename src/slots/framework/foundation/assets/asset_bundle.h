#pragma once
#include "engine/content/assets.h"
#include "slots/framework/types.h"

namespace slots {

// A loaded bundle, read by the short names of its assets in any letter case. None once the bundle
// is unloaded.
class AssetBundle : public Object {
 public:
  AssetBundle(std::string name, Ref<engine::AssetBundle> loaded)
      : Name(std::move(name)), loaded_(loaded) {}

  std::string Name;

  // T as for engine::AssetBundle: an asset class, SceneObject, or a component of a template. None
  // where there is nothing of that name and type.
  template <class T>
  Ref<T> GetAsset(std::string_view name) const {
    return loaded_ ? loaded_->Load<T>(name) : Ref<T>();
  }
  template <class T>
  AssetLoad<T> GetAssetAsync(std::string name) const {
    return AssetLoad<T>::Start([self = Ref<const AssetBundle>(this), name = std::move(name)] {
      return self ? self->template GetAsset<T>(name) : Ref<T>();
    });
  }
  Ref<Sprite> GetSprite(std::string_view name) const;
  Ref<Texture> GetTexture(std::string_view name) const;
  Ref<AudioClip> GetAudioClip(std::string_view name) const;
  Ref<Material> GetMaterial(std::string_view name) const;
  std::vector<Ref<Sprite>> GetMultipleSprite(std::string_view name) const;
  Ref<Sprite> GetMultipleSprite(std::string_view name, int index) const;
  Ref<Sprite> GetMultipleSprite(std::string_view name, std::string_view spriteName) const;

  Ref<SceneObject> GetGameObject(std::string_view name) const;  // the template itself
  // A new copy of a template.
  Ref<SceneObject> Instantiate(std::string_view name, Ref<SceneObject> parent = {}) const;
  bool ContainsAssetName(std::string_view name) const;

 private:
  Ref<engine::AssetBundle> loaded_;
};

}  // namespace slots
