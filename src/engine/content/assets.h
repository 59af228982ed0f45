#pragma once
// The kinds of assets, and where they are loaded from. A data asset is a class of its own
// (asset.h).
#include "engine/content/content.h"
#include "engine/core/math.h"

namespace engine {

// An asset made at run time lives until it is destroyed or the run ends; those of content until
// their bundle is unloaded with its objects. References do not count, so nothing is freed for want
// of them.
template <class T>
Ref<T> MakeAsset(std::string name = {});
void DestroyAsset(Ref<Asset> made);
// A new one with the same name and fields.
template <class T>
Ref<T> CopyAsset(Ref<T> original);

class Texture : public Asset {
  ASSET(Texture, Asset)
 public:
  int width = 0, height = 0;
  // Four bytes a pixel (red, green, blue, alpha), upper row first. Empty where only the size is
  // known.
  std::vector<uint8_t> pixels;

  // From the bytes of a PNG or JPEG file; none if they are broken or the picture is too large.
  static Ref<Texture> Decode(std::string_view bytes);
};

class Sprite : public Asset {
  ASSET(Sprite, Asset)
 public:
  Ref<Texture> texture;
  Rect rect;  // in the texture, in pixels
  Vec2 pivot{.5f, .5f};
  float pixelsPerUnit = 100;

  static Ref<Sprite> Of(Ref<Texture> texture);  // the whole of it
};

class SpriteAtlas : public Asset {
  ASSET(SpriteAtlas, Asset)
 public:
  std::vector<Ref<Sprite>> sprites;
  Ref<Sprite> GetSprite(std::string_view name) const;  // none if it has no such sprite
};

class AudioClip : public Asset {
  ASSET(AudioClip, Asset)
 public:
  float length = 0;  // seconds
};

class TextAsset : public Asset {
  ASSET(TextAsset, Asset)
 public:
  std::string text;
};

class Shader : public Asset {
  ASSET(Shader, Asset)
};

class Material : public Asset {
  ASSET(Material, Asset)
 public:
  Ref<Shader> shader;
  Color color;
  Ref<Texture> mainTexture;
  Vec2 mainTextureOffset, mainTextureScale{1, 1};
  // Further properties by name.
  std::map<std::string, float> numbers;
  std::map<std::string, Color> colors;
  std::map<std::string, Ref<Texture>> textures;
};

// --- loading. T is an asset class, SceneObject for an object template, or a component class for
// that component of one.

// A load that ends in a later frame. Await it for what was loaded, or look at it each frame.
template <class T>
class AssetLoad {
  using Result = std::shared_ptr<std::optional<Ref<T>>>;
  struct IsSet {
    Result result;
    bool operator()() const { return result->has_value(); }
  };
  struct Awaiter : detail::ConditionWait<IsSet> {
    explicit Awaiter(Result result) : detail::ConditionWait<IsSet>(IsSet{std::move(result)}) {}
    Ref<T> await_resume() const { return **this->condition.result; }
  };

 public:
  // Runs the load at the beginning of the next frame.
  template <class F>
  static AssetLoad Start(F load) {
    AssetLoad started;
    App::Current().Post([result = started.result_, load = std::move(load)] {
      result->emplace();  // a load that throws ends with none
      *result = load();
    });
    return started;
  }

  bool IsDone() const { return result_->has_value(); }
  float Progress() const { return IsDone() ? 1.f : 0.f; }
  Ref<T> Get() const { return result_->value_or(Ref<T>()); }  // none until it is done
  Awaiter operator co_await() const { return Awaiter(result_); }

 private:
  Result result_ = std::make_shared<std::optional<Ref<T>>>();
};

namespace detail {
template <class T>
std::vector<Ref<T>> LoadAll(std::string_view bundle) {
  std::vector<Ref<T>> all;
  for (const Ref<Asset>& each : Content::Current().LoadAll(T::StaticClass(), bundle))
    all.push_back(static_cast<T*>(each.Get()));
  return all;
}
}  // namespace detail

// What is built into the application, by path. A path asked as another type gives none.
struct Resources {
  template <class T>
  static Ref<T> Load(std::string_view path) {
    return Content::Current().Load<T>(path);
  }
  template <class T>
  static AssetLoad<T> LoadAsync(std::string path) {
    return AssetLoad<T>::Start([path = std::move(path)] { return Load<T>(path); });
  }
  // All assets of a class that content states, in alphabetical order.
  template <class T>
  static std::vector<Ref<T>> LoadAll() {
    return detail::LoadAll<T>({});
  }
};

// A bundle of assets that was loaded from a file. Assets are asked for by name, in any case and
// with or without folders in front.
class AssetBundle final : public Asset {
  ASSET(AssetBundle, Asset)
 public:
  // None where the file is missing or is no bundle.
  static AssetLoad<AssetBundle> LoadFromFile(std::string path);
  static Ref<AssetBundle> Open(std::string_view bytes);
  // The bytes of the file of a bundle.
  static std::string MakeFile(std::string_view bundle);

  std::vector<std::string> AssetNames() const;  // in lower case and alphabetical order
  template <class T>
  Ref<T> Load(std::string_view asset) const {
    return Content::Current().Load<T>(Spelled(asset), name);
  }
  template <class T>
  AssetLoad<T> LoadAsync(std::string asset) const {
    return AssetLoad<T>::Start([self = Ref<const AssetBundle>(this), asset = std::move(asset)] {
      return self ? self->template Load<T>(asset) : Ref<T>();
    });
  }
  template <class T>
  std::vector<Ref<T>> LoadAll() const {
    return detail::LoadAll<T>(name);
  }
  std::vector<Ref<Sprite>> LoadSprites(std::string_view asset) const;  // of an atlas; or the one

  // It is none from here on; what was loaded from it stays, or goes with it.
  void Unload(bool destroyLoaded);

 private:
  std::string Spelled(std::string_view asset) const;       // as content states it
  std::map<std::string, std::string, std::less<>> names_;  // by their lower case
};

// ------------------------------------------------------------------------------------------------

namespace detail {
Ref<Asset> Adopt(std::unique_ptr<Asset> made);
}  // namespace detail

template <class T>
Ref<T> MakeAsset(std::string name) {
  auto made = std::make_unique<T>();
  made->name = std::move(name);
  return static_cast<T*>(detail::Adopt(std::move(made)).Get());
}

template <class T>
Ref<T> CopyAsset(Ref<T> original) {
  std::unique_ptr<Asset> copy(static_cast<Asset*>(original->GetClass().create()));
  copy->name = original->name;
  CopyFields(original->GetClass(), FieldMemory(*original), FieldMemory(*copy));
  return static_cast<T*>(detail::Adopt(std::move(copy)).Get());
}

}  // namespace engine
